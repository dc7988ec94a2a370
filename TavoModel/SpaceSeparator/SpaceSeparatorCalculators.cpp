/*
 * Ties a separator's drawing to the data it is made from: ReportInputDataIds names that data, and
 * Execute finds the separator on the target element and lets it rebuild its shape through
 * RegenGRep.
 */
#include "TavoModel/SpaceSeparator/SpaceSeparatorCalculators.h"

#include "TavoModel/ElementPosition/PlaceInputs.h"
#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/SpaceSeparator/SpaceSeparator.h"

using namespace zund;

namespace tavo
{
    void SpaceSeparatorGRepCalculator::Execute()
    {
        if (SpaceSeparator* const separator = FindObjectOn<SpaceSeparator>(GetTarget()))
            separator->RegenGRep();
    }

    void SpaceSeparatorGRepCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IElement* const pTargetElement = GetTarget();
        if (!pTargetElement)
            return void(Warn(L"pTargetElement为空"));
        ids->push_back(IElementTransformationComponent::GetTransformedRdId(pTargetElement->GetElementId()));
        const IElementPosition* const position = pTargetElement->GetElementPosition();
        // Without a position only the transformed id is reported.
        if (!position)
            return;
        ids->insert(ids->end(), {position->GetPositionRdId(), position->GetAssociatedPlaneRdId(), position->GetAssociatedPlaneOffsetRdId()});
        // The plane element is reported as well, so that a change of the level reaches the
        // separators on it.
        ReportPlane(GetDocument()->GetElement(position->GetPlaneElementId()), ids);
    }
} // namespace tavo
