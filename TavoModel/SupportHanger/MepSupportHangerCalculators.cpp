/*
 * Computes a hanger's width and place from the first of its curves. ReportInputDataIds names the
 * data whose change calls for a new calculation, and Execute then reads the curve through
 * HostingCurve and writes to the target. Both calculators share the base's search for the hanger
 * and its walk over the curves. Each writes only on a difference, so a calculation that finds
 * nothing new changes nothing.
 */
#include "TavoModel/SupportHanger/MepSupportHangerCalculators.h"

#include "TavoModel/ElementPosition/PlaceInputs.h"
#include "TavoModel/SupportHanger/HostingCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr const wchar_t* WidthParameterName = L"B";
    }

    const IMepSupportHanger* MepSupportHangerCalculator::GetSupportHanger() const
    {
        const IElement* const pElement = GetTarget();
        if (!pElement)
            return Warn(L"pElement为空");
        const IMepSupportHanger* const pSupportHanger = TavoAndZundElementConverter::ToSupportHanger(pElement);
        // The cast gives both branches of the conditional one pointer type.
        return pSupportHanger ? pSupportHanger : static_cast<const IMepSupportHanger*>(Warn(L"pSupportHanger为空"));
    }

    void MepSupportHangerCalculator::ReportOfCurves(std::vector<RegenDataId>* ids, void (*report)(const IMepCurve& curve, std::vector<RegenDataId>* ids)) const
    {
        const IMepSupportHanger* const hanger = GetSupportHanger();
        if (!hanger)
            return;
        // Reports of the curves beyond the first as well, although Execute follows only the first.
        for (const ElementId& id : hanger->GetMepCurveIds())
        {
            const IElement* const pMepCurveEle = GetDocument()->GetElement(id);
            const IMepCurve* const pMepCurve = TavoAndZundElementConverter::ToMepCurve(pMepCurveEle);
            if (pMepCurve)
                report(*pMepCurve, ids);
            else
                Warn(pMepCurveEle ? L"pMepCurve为空" : L"pMepCurveEle为空");
        }
    }

    void MepSupportHangerDriveParameterCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        // The lambda captures nothing, as it must to be passed as a plain function pointer; the
        // list is therefore handed through as an argument.
        ReportOfCurves(ids, [](const IMepCurve& curve, std::vector<RegenDataId>* inputs) { inputs->push_back(curve.GetSectionSizeRdId()); });
    }

    void MepSupportHangerDriveParameterCalculator::Execute()
    {
        const IMepSupportHanger* const hanger = GetSupportHanger();
        const std::optional<HostingCurve> curve = hanger ? HostingCurve::Find(GetDocument(), hanger->GetMepCurveIds()) : std::nullopt;
        if (!curve)
            return;
        IElementParameters* const parameters = GetTarget()->GetElementParameters();
        for (const OwnerPtr<IParameter>& parameter : parameters->GetAllParameters())
            if (parameter && parameter->GetName() == WidthParameterName)
            {
                // A round curve gives its diameter as width. The parameter is changed first and
                // then handed back to the element, and only if it took the value.
                if (parameter->GetValueAsDouble() != curve->GetWidth() && parameter->SetValueAsDouble(curve->GetWidth()))
                    parameters->SetParameter(parameter.get());
                return;
            }
    }

    void MepSupportHangerPositionCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        ReportOfCurves(ids, [](const IMepCurve& curve, std::vector<RegenDataId>* inputs) {
            // The section's size counts for the place too, because the hanger sits half its height
            // below the axis.
            inputs->push_back(curve.GetSectionSizeRdId());
            const IElement& element = *curve.GetElement();
            if (element.GetTransformationComponent())
                inputs->push_back(IElementTransformationComponent::GetTransformedRdId(element.GetElementId()));
            else
                Warn(L"pTransformComponent为空");
            ReportPlace(element, inputs);
        });
        // Reported once, outside the walk over the curves, so it is an input even when no curve
        // could be read.
        if (const IElement* const element = GetTarget())
            ReportPlace(*element, ids);
    }

    void MepSupportHangerPositionCalculator::Execute()
    {
        const IMepSupportHanger* const hanger = GetSupportHanger();
        const std::optional<HostingCurve> curve = hanger ? HostingCurve::Find(GetDocument(), hanger->GetMepCurveIds()) : std::nullopt;
        if (!curve)
            return;
        IElementPosition* const pShPosition = GetTarget()->GetElementPosition();
        if (!pShPosition)
            return void(Warn(L"pShPosition为空"));
        const std::vector<Coordinate3d> frames = pShPosition->GetWorldCoordinateSystems();
        if (frames.empty())
            return void(Warn(L"定位信息出错"));

        // The instance's present frame, against which the new place is compared.
        const Coordinate3d& frame = frames.front();
        // From the axis down to the underside of the section: an axis at 3000 with a height of 400
        // puts the origin at 2800.
        const Vector3d origin = curve->GetPoint(hanger->GetDistanceToMepCurveStart()) - Vector3d::UnitZ * (curve->GetHeight() / 2);
        // Horizontal and at right angles to the curve: (1, 0, 0) gives (0, -1, 0). For a vertical
        // curve the product vanishes, hence the other choice below.
        Vector3d across = curve->GetDirection().Cross(Vector3d::UnitZ);
        if (across.IsZero(TavoConstants::TavoAngleRadianTolerance)) // at a riser the hanger keeps its turn
            across = Vector3dUtils::IsParallel(frame.GetX(), Vector3d::UnitZ, TavoConstants::TavoAngleRadianTolerance) ? frame.GetY()
                                                                                                                       : Vector3d(frame.GetX().Vec2d(), 0);
        // The third argument completes the frame with a horizontal axis along the curve's run: for
        // across (0, -1, 0) it is (1, 0, 0), which leaves Z pointing up.
        const Coordinate3d place(origin, across, Vector3d::UnitZ.Cross(across));
        const auto isEqual = [](const Vector3d& a, const Vector3d& b) { return Vector3dUtils::IsEqual(a, b, Constants::DOUBLE_EPS); };
        // The instance's own place is an input here, so moving it without a difference would
        // change that input for nothing. The origin, X and Z settle the whole frame, so Y needs no
        // test. The product below leads out of the old frame and into the new one.
        if (!isEqual(place.GetOrigin(), frame.GetOrigin()) || !isEqual(place.GetX(), frame.GetX()) || !isEqual(place.GetZ(), frame.GetZ()))
            pShPosition->Transform(frame.GetLocalMatrix() * place.GetWorldMatrix());
    }
} // namespace tavo
