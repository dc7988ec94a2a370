/*
 * Sets up a project with a channel and a ladder type of cable trays, and makes inputs for trays of
 * either. The constructor loads the fittings and creates both types in one transaction; the type
 * ids it stores there are what the Make methods read later. An input they return stands for no
 * tray yet: it has to be handed to AddTray.
 */
#include "Support/CableTrayDocument.h"

#include "TavoModelInterface/ICableTrayType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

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
                // The rules refer to the loaded fittings and have to be in the input before Create
                // gets it.
                host::AddCableTrayFittingRules(FittingTypes, shape, input.RoutingPreference);
                (isLadder ? LadderTypeId : ChannelTypeId) = ICableTrayType::Create(input)->GetElementId();
            }
        });
    }

    CableTrayInput CableTrayDocument::MakeInput(const ElementId& typeId, const Vector3d& start, const Vector3d& end, double width, double height) const
    {
        CableTrayInput input = MakeCurveInput<CableTrayInput>(typeId, TavoCategoryUniIdentities::BICU_CABLETRAY_CURVE, start, end);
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
} // namespace sample
