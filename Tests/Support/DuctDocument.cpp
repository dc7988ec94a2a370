#include "Support/DuctDocument.h"

#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/IDuctType.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    DuctDocument::DuctDocument()
    {
        Change([&] {
            FittingTypes = host::LoadDuctFittingFamilies(*this);
            for (const bool isRound : {true, false})
            {
                DuctTypeInput input{*this, isRound ? L"Round" : L"Rectangular", isRound ? 0 : 1, {}, {}};
                host::AddDuctFittingRules(FittingTypes, isRound, input.RoutingPreferenceInput);
                (isRound ? RoundTypeId : RectangularTypeId) = IDuctType::Create(input)->GetElementId();
            }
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

    IMepFitting* DuctDocument::AddFitting(const ElementId& typeId, const Vector3d& point)
    {
        DuctFittingInput input;
        input.Document = *this;
        input.InstanceTypeId = typeId;
        input.AssociatedPlaneId = LevelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_HVAC_DUCT_FITTING;
        input.Position = point;
        IMepFitting* fitting = nullptr;
        Change([&] { fitting = IDuctFitting::Create(input); });
        return fitting;
    }

    std::vector<IMepFitting*> DuctDocument::GetFittings() const
    {
        std::vector<IMepFitting*> fittings;
        for (IElement* const element : (*this)->GetElementsByCategory(TavoCategoryUniIdentities::BICU_HVAC_DUCT_FITTING))
            if (IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(element); fitting && !element->IsTransient())
                fittings.push_back(fitting);
        return fittings;
    }

    Box3d DuctDocument::GetBox(const Duct& duct)
    {
        Box3d box;
        if (duct.GetGraphicsElementShape())
            duct.GetGraphicsElementShape()->GetBox(box);
        return box;
    }
} // namespace sample
