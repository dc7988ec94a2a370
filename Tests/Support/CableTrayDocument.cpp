#include "Support/CableTrayDocument.h"

#include "TavoModelInterface/ICableTrayType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    CableTrayDocument::CableTrayDocument()
    {
        Change([&] {
            FittingTypes = host::LoadCableTrayFittingFamilies(*this);
            for (const CableTrayShape shape : {CableTrayShape::Channel, CableTrayShape::Ladder})
            {
                const bool isLadder = shape == CableTrayShape::Ladder;
                CableTrayTypeInput input{*this, isLadder ? L"Ladder" : L"Channel", {}, shape};
                host::AddCableTrayFittingRules(FittingTypes, shape, input.RoutingPreference);
                (isLadder ? LadderTypeId : ChannelTypeId) = ICableTrayType::Create(input)->GetElementId();
            }
        });
    }

    CableTrayInput CableTrayDocument::MakeInput(const ElementId& typeId, const Vector3d& start, const Vector3d& end, double width, double height) const
    {
        CableTrayInput input;
        input.Document = *this;
        input.TypeId = typeId;
        input.LevelId = LevelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_CABLETRAY_CURVE;
        input.StartPoint = start;
        input.EndPoint = end;
        input.Width = width;
        input.Height = height;
        return input;
    }

    CableTrayInput CableTrayDocument::MakeChannel(const Vector3d& start, const Vector3d& end, double width, double height) const
    {
        return MakeInput(ChannelTypeId, start, end, width, height);
    }

    CableTrayInput CableTrayDocument::MakeLadder(const Vector3d& start, const Vector3d& end, double width, double height) const
    {
        return MakeInput(LadderTypeId, start, end, width, height);
    }

    CableTray* CableTrayDocument::AddTray(const CableTrayInput& input)
    {
        CableTray* tray = nullptr;
        Change([&] { tray = CableTray::Create(input); });
        return tray;
    }

    CableTray* CableTrayDocument::GetTray(const ElementId& id) const
    {
        auto* const element = ObjectCast<IGenericElement>((*this)->GetElement(id));
        return element ? ObjectCast<CableTray>(element->GetExternalObject()) : nullptr;
    }

    Box3d CableTrayDocument::GetBox(const CableTray& tray)
    {
        Box3d box;
        if (tray.GetGraphicsElementShape())
            tray.GetGraphicsElementShape()->GetBox(box);
        return box;
    }
} // namespace sample
