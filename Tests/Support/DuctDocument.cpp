/*
 * Sets up a project with a round and a rectangular type of ducts, makes inputs for ducts of
 * either, and places and lists duct fittings. The constructor loads the fittings and creates both
 * types in one transaction, and the Make methods rely on the type ids it stores. AddFitting takes
 * a type id from the caller and puts the fitting on the document's level.
 */
#include "Support/DuctDocument.h"

#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/IDuctType.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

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
                // Round and rectangular types get rules of their own from the same loaded
                // fittings, before Create gets the input.
                host::AddDuctFittingRules(FittingTypes, isRound, input.RoutingPreferenceInput);
                (isRound ? RoundTypeId : RectangularTypeId) = IDuctType::Create(input)->GetElementId();
            }
        });
    }

    DuctInput DuctDocument::MakeRectangular(const Vector3d& start, const Vector3d& end, double width, double height) const
    {
        DuctInput input = MakeCurveInput<DuctInput>(RectangularTypeId, TavoCategoryUniIdentities::BICU_HVAC_DUCT, start, end);
        input.Width = width;
        input.Height = height;
        return input;
    }

    DuctInput DuctDocument::MakeRound(const Vector3d& start, const Vector3d& end, double diameter) const
    {
        // A round duct is given a diameter only; width and height stay as MakeCurveInput left
        // them.
        DuctInput input = MakeCurveInput<DuctInput>(RoundTypeId, TavoCategoryUniIdentities::BICU_HVAC_DUCT, start, end);
        input.Diameter = diameter;
        return input;
    }

    // Joins the fitting to nothing, even if a duct ends at the point.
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
        // The category can also hold elements that don't convert to a fitting, and transient ones;
        // both are left out, so tests count only lasting fittings.
        for (IElement* const element : (*this)->GetElementsByCategory(TavoCategoryUniIdentities::BICU_HVAC_DUCT_FITTING))
            if (IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(element); fitting && !element->IsTransient())
                fittings.push_back(fitting);
        return fittings;
    }
} // namespace sample
