/*
 * Ties a hanger instance to its curves by storing their ids and a distance along the first one.
 * The stored distance is what counts: the calculators named in GetCalculators derive the family's
 * width and the instance's place from it and the curve. When the first curve changes, by deletion
 * or by copying, HangOn measures a known point on the new one, so that the hanger stays where it
 * is. Create and HangOn mark the section size of the curve, which is an input of both calculators.
 */
#include "TavoModel/SupportHanger/MepSupportHanger.h"

#include <algorithm>

#include "TavoModel/MepInstance/CreateMepInstance.h"
#include "TavoModel/MepSystem/MepSystemMembers.h"
#include "TavoModel/SupportHanger/HostingCurve.h"
#include "TavoModel/SupportHanger/MepSupportHangerCalculators.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/Copying.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepSupportHanger)

    MepSupportHanger* MepSupportHanger::Create(const MepSupportHangerInput& input)
    {
        if (!input.Document)
            return Warn(L"pDoc为空");
        if (input.MepCurveIds.empty())
            return Warn(L"MepCurveIds为空");
        // Searched before anything is created, so that a failure here leaves the document
        // untouched.
        const std::optional<HostingCurve> curve = HostingCurve::Find(input.Document, input.MepCurveIds);
        if (!curve)
            return nullptr;
        auto created = std::make_unique<MepSupportHanger>();
        // Kept because ownership moves into CreateMepInstance below; the pointer is returned only
        // if that succeeds.
        MepSupportHanger* const hanger = created.get();
        hanger->m_MepCurveIds = input.MepCurveIds;
        // The distance is held within the curve: on a length of 4000, a point measured at 4300
        // gives 4000 and one at -50 gives 0.
        hanger->m_DistanceToMepCurveStart = std::clamp(curve->Measure(input.Position), 0.0, curve->GetLength());
        // A copy, because its position is replaced by the point on the curve's axis while the
        // caller's input stays as it is.
        MepInstanceInput instance = input;
        instance.Position = curve->GetPoint(hanger->m_DistanceToMepCurveStart);
        if (!CreateMepInstance(instance, L"MepSupportHanger实例", IInstance::GetImplementationUid(), std::move(created)))
            return nullptr;
        curve->MarkSectionSize();
        return hanger;
    }

    bool MepSupportHanger::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"无效pOwnerElement");
        m_OwnerElement = element;
        // The connector manager keeps an owner of its own, which has to follow this one.
        if (m_ConnectorManager)
            m_ConnectorManager->SetOwnerElement(element);
        return true;
    }

    IElement* MepSupportHanger::GetOwnerElement()
    {
        return FieldForWrite(this, m_OwnerElement);
    }

    IConnectorManager* MepSupportHanger::GetConnectorManager()
    {
        // The caller can change what it gets, so the field is opened for writing; the const
        // overload doesn't do this.
        return FieldForWrite(this, m_ConnectorManager).get();
    }

    void MepSupportHanger::ReportParents(IElementParentReporter& reporter) const
    {
        // Weak, so that the hanger outlives a deleted curve and can pass to the next.
        for (const ElementId& id : m_MepCurveIds)
            reporter.ReportWeak(id);
    }

    void MepSupportHanger::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        std::set<ElementId> leftIds = m_MepCurveIds;
        std::erase_if(leftIds, [&](const ElementId& id) { return deletedIds.contains(id); });
        // While the first curve stays, the distance remains valid: from 10, 20 and 30, losing 20
        // just shortens the set. Losing 10 makes 20 the first, and the distance must be measured
        // anew. The test for empty comes first because begin() can't be dereferenced then.
        if (leftIds.empty() || *leftIds.begin() == *m_MepCurveIds.begin())
            AssignField(this, m_MepCurveIds, std::move(leftIds));
        else
            HangOn(leftIds, GetPointOnMepCurve());
    }

    void MepSupportHanger::Report(const ICopyContext&, ICopyStrategyReporter& reporter) const
    {
        for (const ElementId& id : m_MepCurveIds)
            reporter.ReportToCopy(id);
    }

    // The copies of its curves may come in another order, and one that can't be copied leaves an invalid id. The hanger itself
    // still stands where it was copied from.
    void MepSupportHanger::UpdateAfterCopy(const ICopyContext&)
    {
        // With a single valid curve there is no order to change, so the copied distance still
        // holds.
        if (m_MepCurveIds.size() < 2 && !m_MepCurveIds.contains(ElementId()))
            return;
        std::set<ElementId> curveIds = m_MepCurveIds;
        curveIds.erase(ElementId());
        // Searched with the cleaned set, since an invalid id left in it could be taken for the
        // first curve.
        const std::optional<HostingCurve> curve = HostingCurve::Find(GetDocument(), curveIds);
        const IElementPosition* const position = m_OwnerElement->GetElementPosition();
        // The instance stands half the section's height below the axis, so that much is added to
        // get back to the axis: at 2800 under a height of 400, the point is at 3000. Without a
        // curve or position just the ids are cleaned.
        if (curve && position)
            HangOn(curveIds, position->GetPointByIndex(0) + Vector3d::UnitZ * (curve->GetHeight() / 2));
        else
            AssignField(this, m_MepCurveIds, std::move(curveIds));
    }

    void MepSupportHanger::GetCalculators(ICalculatorCollection* calculators) const
    {
        if (!m_OwnerElement)
            return void(Warn(L"pOwnerElement为空"));
        IDocument* const document = m_OwnerElement->GetDocument();
        // This calculator is tied to the driven parameters and the next to the instance's
        // transformation, so a missing transformation component costs the hanger its placing but
        // not its width.
        calculators->AddCalculator(
            std::make_unique<MepSupportHangerDriveParameterCalculator>(document, m_OwnerElement->GetElementParameters()->GetDrivenParametersRdId()), true);
        if (!m_OwnerElement->GetTransformationComponent())
            return void(Warn(L"pTransformComponent为空"));
        calculators->AddCalculator(
            std::make_unique<MepSupportHangerPositionCalculator>(document, IElementTransformationComponent::GetTransformedRdId(m_OwnerElement->GetElementId())),
            true);
    }

    ElementId MepSupportHanger::GetMepSystemId() const
    {
        const std::set<ElementId> ids = GetMepSystemIds();
        // The set is ordered, so its first id is the smallest; a hanger in no system gives an
        // invalid id.
        return ids.empty() ? ElementId() : *ids.begin();
    }

    std::set<ElementId> MepSupportHanger::GetMepSystemIds() const
    {
        return MepSystemMembers::GetSystemIds(*m_ConnectorManager);
    }

    bool MepSupportHanger::SetMepSystemId(const ElementId& id)
    {
        // Goes through the non-const getter, which opens the connector manager for writing.
        MepSystemMembers::SetSystemIds(*GetConnectorManager(), id);
        return true;
    }

    Vector3d MepSupportHanger::GetPointOnMepCurve() const
    {
        if (const std::optional<HostingCurve> curve = HostingCurve::Find(GetDocument(), m_MepCurveIds))
            return curve->GetPoint(m_DistanceToMepCurveStart);
        // Used when the curve can't be found: first the instance's own position, then the zero
        // vector.
        const IElementPosition* const position = m_OwnerElement ? m_OwnerElement->GetElementPosition() : nullptr;
        return position ? position->GetPointByIndex(0) : Vector3d();
    }

    void MepSupportHanger::HangOn(const std::set<ElementId>& curveIds, const Vector3d& point)
    {
        // The new ids are kept even if no curve can be found for them; the distance then keeps its
        // old value.
        AssignField(this, m_MepCurveIds, curveIds);
        const std::optional<HostingCurve> curve = HostingCurve::Find(GetDocument(), m_MepCurveIds);
        if (!curve)
            return;
        AssignField(this, m_DistanceToMepCurveStart, std::clamp(curve->Measure(point), 0.0, curve->GetLength()));
        curve->MarkSectionSize();
    }
} // namespace tavo
