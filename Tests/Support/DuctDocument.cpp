#include "Support/DuctDocument.h"

#include "TavoModelInterface/IDuctType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    DuctDocument::DuctDocument()
    {
        Change([&] {
            RoundTypeId = IDuctType::Create({*this, L"Round", 0, {}, {}})->GetElementId();
            RectangularTypeId = IDuctType::Create({*this, L"Rectangular", 1, {}, {}})->GetElementId();
        });
    }

    DuctInput DuctDocument::MakeInput(const ElementId& typeId, const Vector3d& start, const Vector3d& end) const
    {
        DuctInput input;
        input.Document = *this;
        input.TypeId = typeId;
        input.LevelId = LevelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_HVAC_DUCT;
        input.StartPoint = start;
        input.EndPoint = end;
        return input;
    }

    DuctInput DuctDocument::MakeRectangular(const Vector3d& start, const Vector3d& end, double width, double height) const
    {
        DuctInput input = MakeInput(RectangularTypeId, start, end);
        input.Width = width;
        input.Height = height;
        return input;
    }

    DuctInput DuctDocument::MakeRound(const Vector3d& start, const Vector3d& end, double diameter) const
    {
        DuctInput input = MakeInput(RoundTypeId, start, end);
        input.Diameter = diameter;
        return input;
    }

    Duct* DuctDocument::AddDuct(const DuctInput& input)
    {
        Duct* duct = nullptr;
        Change([&] { duct = Duct::Create(input); });
        return duct;
    }

    Duct* DuctDocument::GetDuct(const ElementId& id) const
    {
        auto* const element = ObjectCast<IGenericElement>((*this)->GetElement(id));
        return element ? ObjectCast<Duct>(element->GetExternalObject()) : nullptr;
    }

    Box3d DuctDocument::GetBox(const Duct& duct)
    {
        Box3d box;
        if (duct.GetGraphicsElementShape())
            duct.GetGraphicsElementShape()->GetBox(box);
        return box;
    }
} // namespace sample
