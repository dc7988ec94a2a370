/*
 * Reads where elements lie, picks out the curves, fittings and devices of a document, and writes
 * parameter values. Position geometry is kept relative to the base coordinates of its position, so
 * the readers hand out curves placed in the world that belong to the caller. The overloads for
 * product objects go through the object's element to the same function.
 */
#include "TavoModelInterface/TavoElementUtils.h"

#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    // Null if the element, its position or its geometry is missing, and also if the geometry isn't
    // a single curve, such as a chain; GetPositionPath handles those.
    OwnerPtr<ICurve3d> TavoElementUtils::GetPositionCurve(const IElement* element)
    {
        const IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
        const IPositionGeometry* const geometry = position ? position->GetPositionGeometry() : nullptr;
        const ICurve3d* const local = geometry ? ObjectCast<ICurve3d>(geometry->GetGeometry()) : nullptr;
        if (!local)
            return nullptr;
        // The stored curve belongs to the element; transforming it instead of a copy would change
        // the element's own geometry.
        OwnerPtr<ICurve3d> curve = OwnerCast<ICurve3d>(local->Clone());
        curve->Transform(position->GetBaseCoordinate3d().GetWorldMatrix());
        return curve;
    }

    std::vector<OwnerPtr<ICurve3d>> TavoElementUtils::GetPositionPath(const IElement* element)
    {
        const IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
        const IPositionGeometry* const geometry = position ? position->GetPositionGeometry() : nullptr;
        // A chain in space gives its curves in world coordinates already, so no frame is applied
        // to them.
        if (const auto* const chain = ObjectCast<IMepPositionPolyCurve3d>(geometry))
            return chain->GetWorldCoordinateCurvesList();
        std::vector<OwnerPtr<ICurve3d>> path;
        if (const auto* const planPath = geometry ? ObjectCast<IPolyCurve>(geometry->GetGeometry()) : nullptr)
        {
            Coordinate3d plan = position->GetBaseCoordinate3d();
            // The plan curves are flat and know nothing of their height, so the frame is first
            // moved along its own z axis. With a level base at 3000 and an offset of 200 the path
            // lies at 3200.
            plan.Transform(Matrix4d::MakeTranslate(plan.GetZ() * position->GetBasePlaneOffset()));
            for (const PlanCurve& curve : planPath->GetPlanCurves())
                path.push_back(MakeCurve3d(curve, plan));
        }
        else if (OwnerPtr<ICurve3d> curve = GetPositionCurve(element))
            path.push_back(std::move(curve));
        return path;
    }

    OwnerPtr<ICurve3d> TavoElementUtils::GetPositionCurve(const IMepCurve* curve)
    {
        return curve ? GetPositionCurve(curve->GetElement()) : nullptr;
    }

    double TavoElementUtils::GetLengthOfPositionCurve(const IMepElement* object)
    {
        const OwnerPtr<ICurve3d> curve = object ? GetPositionCurve(object->GetElement()) : nullptr;
        // 0.0 also stands for a missing object or one without a single position curve.
        return curve ? curve->GetLength() : 0.0;
    }

    void TavoElementUtils::GetChangedElementIdsInCurrentUserTransaction(const IDocument* document, std::vector<ElementId>* created,
                                                                        std::vector<ElementId>* deleted, std::vector<ElementId>* changed)
    {
        TavoIModelFactory::GetOrNone().GetChangedElementIdsInCurrentUserTransaction(document, created, deleted, changed);
    }

    std::vector<IElement*> TavoElementUtils::GetMepElements(const IDocument* document)
    {
        std::vector<IElement*> elements = document ? document->GetAllElements() : std::vector<IElement*>();
        std::erase_if(elements, [](const IElement* element) { return !IsMepElements(element); });
        return elements;
    }

    bool TavoElementUtils::IsMepElements(const IElement* element)
    {
        // A product object of another kind, such as a space, doesn't count unless it also answers
        // to one of these three. Null gives false.
        return TavoAndZundElementConverter::ToMepCurve(element) || TavoAndZundElementConverter::ToMepFitting(element) ||
               TavoAndZundElementConverter::ToMepDevice(element);
    }

    bool TavoElementUtils::SetParameterValue(const IElement* element, const UniIdentity& definitionUid, double value)
    {
        const OwnerPtr<IParameter> parameter = element && definitionUid.IsValid() ? element->GetElementParameters()->GetParameterByUid(definitionUid) : nullptr;
        if (!IParameter::IsValidParameter(parameter))
            return false;
        // At the far end of a curve 1e7 long, the greatest length allowed, a turn by 1e-10 makes a
        // shift of 0.001, which is just TavoLengthTolerance.
        constexpr double leastDifference = 1e-10; // far from the turning point the smallest angle moves a curve
        // A value that is already there counts as success, and the element isn't written to.
        if (MathUtils::IsEqual(parameter->GetValueAsDouble(), value, leastDifference))
            return true;
        // The parameter was handed out as an object of its own, so the new value is given back to
        // the element through SetParameter, and only if the parameter has accepted it.
        return parameter->SetValueAsDouble(value) && element->GetElementParameters()->SetParameter(parameter.get());
    }
} // namespace tavo
