/*
 * Names the data that a grip's position depends on, so that it is worked out again when they
 * change, and then leaves the placing to the behaviour of the handle itself.
 */
#include "TavoModel/MepElement/GripPointPositionCalculator.h"

#include "ZundFoundation/Debug.h"
#include "ZundModel/IElementShapeHandle.h"

using namespace zund;

namespace tavo
{
    void GripPointPositionCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const auto* const pElementShapeHandle = ObjectCast<IElementShapeHandle>(GetTarget());
        const IElement* const pMasterElement = pElementShapeHandle ? GetDocument()->GetElement(pElementShapeHandle->GetMasterElementId()) : nullptr;
        // Reached both when the target is no shape handle and when its master is not in the
        // document; no input is reported then.
        if (!pMasterElement)
            return void(Warn(L"pMasterElement为空"));
        ids->push_back(pElementShapeHandle->GetMasterRdId());
        ids->push_back(pElementShapeHandle->GetIndexRdId());
        ids->push_back(IElementTransformationComponent::GetTransformedRdId(pMasterElement->GetElementId()));
        // Not every element has position points. Where it has, just the control point with this
        // handle's index counts, not its neighbours.
        if (const IElementPositionPoints* const points = pMasterElement->GetElementPositionPoints())
            ids->push_back(points->GetControlPointRdId(pElementShapeHandle->GetIndexInMasterElement()));
        ids->push_back(pMasterElement->GetElementModelShape()->GetGraphicsShapeRdId());
    }

    void GripPointPositionCalculator::Execute()
    {
        const auto* const pElementShapeHandle = ObjectCast<IElementShapeHandle>(GetTarget());
        if (!pElementShapeHandle || !pElementShapeHandle->GetElementShapeHandleBehavior())
            return void(Warn(L"pElementShapeHandle为空"));
        // The behaviour knows which point the grip stands for, so this calculator serves different
        // kinds of element unchanged.
        pElementShapeHandle->GetElementShapeHandleBehavior()->UpdatePosition();
    }
} // namespace tavo
