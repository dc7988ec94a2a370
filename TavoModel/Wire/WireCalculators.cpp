/*
 * Tells the regeneration which data a wire depends on, and updates the wire when these change.
 * WireVerticesCalculator follows floors and connected instances, while WireEndCalculator follows a
 * joined wire at a single end. WireGRepCalculator takes the ids of the vertices and of both ends
 * as input, so that the wire is drawn after its points have settled. All of them find the wire
 * anew through their target and do nothing without one.
 */
#include "TavoModel/Wire/WireCalculators.h"

#include "TavoModel/Wire/WireType.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/Family.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Whatever moves the connectors of a lamp, a board or a fitting. Elements of linked documents report nothing here.
        void ReportInstance(const IConnector* partner, const IDocument* document, std::vector<RegenDataId>& ids)
        {
            const IInstance* const instance = partner ? ObjectCast<IInstance>(partner->GetOwnerElement()) : nullptr;
            if (!instance || instance->GetDocument() != document)
                return;
            ids.push_back(IElementTransformationComponent::GetTransformedRdId(instance->GetElementId()));
            if (const IMepDevice* const device = TavoAndZundElementConverter::ToMepDevice(instance))
                ids.push_back(device->GetReferencePlaneRdId());
            if (const IElementPosition* const position = instance->GetElementPosition())
                ids.insert(ids.end(), {position->GetAssociatedPlaneRdId(), position->GetAssociatedPlaneOffsetRdId(), position->GetPositionRdId()});
            ids.push_back(instance->GetElementParameters()->GetDrivenParametersRdId());
            ids.push_back(instance->GetBaseGRepComponent()->GetGraphicsShapeRdId()); // so that the instance itself is up to date
        }
    } // namespace

    Wire* WireCalculator::FindWire() const
    {
        auto* const wire = TavoAndZundElementConverter::ToWire<Wire>(GetTarget());
        return wire ? wire : static_cast<Wire*>(Warn(L"pWire为空"));
    }

    void WireGRepCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const Wire* const wire = FindWire();
        if (!wire)
            return;
        // -1 stands for the points as a whole, 0 and 1 for the ends that WireEndCalculator
        // updates. Without the latter the wire could be drawn before a joined end has moved.
        for (const int32_t end : {-1, 0, 1})
            ids->push_back(wire->GetVerticesRdId(end));
        ids->push_back(wire->GetSectionSizeRdId());
        ids->push_back(wire->GetElement()->GetBasicInformation()->GetBasicInformationRdId()); // another type may be drawn otherwise
        if (const auto* const type = ObjectCast<WireType>(wire->GetMepCurveType()))
            ids->push_back(type->GetLookRdId());
    }

    void WireGRepCalculator::Execute()
    {
        if (Wire* const wire = FindWire())
            wire->RegenGRep();
    }

    void WireVerticesCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const Wire* const wire = FindWire();
        if (!wire)
            return;
        for (const IModelView* const plan : wire->GetFloorPlans())
            if (const auto* const plane = ObjectCast<IWorkPlane>(GetDocument()->GetElement(plan->GetWorkPlaneId())))
                ids->push_back(plane->GetWorkPlaneRdId());
        // Remembers how many ids the floors gave, to see below whether an instance added some. If
        // two floors gave 2 and the size is still 2, no end hangs on an instance of this document,
        // and the connections don't matter to this calculator.
        const size_t count = ids->size();
        for (const int32_t end : {0, 1})
            ReportInstance(wire->FindPartner(end), GetDocument(), *ids);
        if (ids->size() > count)
            ids->push_back(wire->GetConnectorManager()->GetConnectedRdId());
    }

    void WireVerticesCalculator::Execute()
    {
        Wire* const wire = FindWire();
        if (!wire)
            return;
        // Floors come first: they shift the points by height, and then the held ends are put
        // exactly where their partners are. The other way round, the shift could take an end off
        // its partner again.
        wire->FollowPlans();
        wire->Follow();
    }

    void WireEndCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const Wire* const wire = FindWire();
        // The index of the calculator's own data id is the end it works for, 0 or 1.
        const IConnector* const partner = wire ? wire->FindPartner(GetRegenDataId().Index) : nullptr;
        const auto* const other = partner ? TavoAndZundElementConverter::ToWire<Wire>(partner->GetOwnerElement()) : nullptr;
        if (!other)
            return;
        ids->push_back(wire->GetConnectorManager()->GetConnectedRdId());
        ids->push_back(IElementTransformationComponent::GetTransformedRdId(other->GetElementId()));
        // A riser gets no WireEndCalculator, so depending on its points can't lead back to this
        // wire.
        if (other->IsVerticalWire())
            ids->push_back(other->GetVerticesRdId());
    }

    void WireEndCalculator::Execute()
    {
        if (Wire* const wire = FindWire())
            wire->Follow(GetRegenDataId().Index);
    }
} // namespace tavo
