/*
 * Closes the gaps that deleted accessories leave in runs, working from the ways through them that
 * the document's handler noted before the deletion. Each way is followed on both sides to the end
 * of a curve, stepping over a transition if there is one. The two curves are then merged,
 * connected directly or linked by a new transition, depending on size, type and whether they can
 * be joined. The ways are handled in sequence on a copy of the handler's list, because a merge
 * removes a curve that later ways may still name. The handler empties its own list when the
 * transaction is over, so Process has to run before that.
 */
#include "TavoModel/DocumentEventHandler/AccessoryDeletionEndOfTransactionProcessor.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/Neighbours/FittingJoint.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // Where a run goes on: a curve's end, perhaps behind a transition.
        struct RunEnd
        {
            IConnector* Connector = nullptr; // of a curve; null for anything else
            // Valid only if the curve was reached through a transition, which Close deletes before
            // it brings the curves together.
            ElementId TransitionId;
        };

        // If the connector asked for belongs to transition 20, whose other side is connected to
        // connector 0 of curve 30, the result is that connector 0 together with id 20. An elbow,
        // or a transition with no curve behind it, gives an empty RunEnd, and Close then leaves
        // the gap open.
        RunEnd FindRunEnd(IDocument& document, const ElementId& elementId, int32_t connectorId)
        {
            IElement* const element = document.GetElement(elementId);
            const auto isAsked = [&](const IConnector* each) { return each && (each->GetConnectorId() == connectorId); };
            const std::vector<IConnector*> connectors = ConnectorUtils::GetAllConnectors(element);
            const auto found = std::ranges::find_if(connectors, isAsked);
            if (found == connectors.end())
                return {};
            if (Converter::ToMepCurve(element))
                return {*found, {}};
            const IMepFitting* const fitting = Converter::ToMepFitting(element);
            if (!fitting || fitting->GetFittingPartType() != FittingPartType::Transition)
                return {};
            const auto farSide = std::ranges::find_if(connectors, [&](const IConnector* each) { return each && !isAsked(each); });
            IConnector* const beyond = farSide == connectors.end() ? nullptr : (*farSide)->GetConnectedConnector();
            return beyond && Converter::ToMepCurve(beyond->GetOwnerElement()) ? RunEnd{beyond, elementId} : RunEnd{};
        }
    } // namespace

    void AccessoryDeletionEndOfTransactionProcessor::Process(IDocument* document)
    {
        AccessoryDeletionElementsChangeEventHandler* const handler = AccessoryDeletionOnCreatedDocument::Get()->GetHandler(document);
        if (!handler)
            return;
        m_AccessoryJoinDatas = handler->GetAccessoryJoinDatas();
        for (size_t i = 0; i < m_AccessoryJoinDatas.size(); ++i) // a join changes those to come
            Close(AccessoryJoinData(m_AccessoryJoinDatas[i]));
        m_AccessoryJoinDatas.clear();
    }

    void AccessoryDeletionEndOfTransactionProcessor::Close(const AccessoryJoinData& way)
    {
        const RunEnd first = FindRunEnd(*m_pDocument, way.FirstElementId, way.FirstConnectorId);
        const RunEnd second = FindRunEnd(*m_pDocument, way.SecondElementId, way.SecondConnectorId);
        // Both ends may lie on the same curve, for instance when it leads round in a loop; it
        // cannot be joined to itself.
        if (!first.Connector || !second.Connector || std::as_const(*first.Connector).GetOwnerElement() == std::as_const(*second.Connector).GetOwnerElement())
            return;
        // An end next to the deleted accessory must be free by now. An end behind a transition is
        // still connected to that transition, so it is not tested.
        for (const RunEnd& end : {first, second})
            if (!end.TransitionId.IsValid() && end.Connector->IsConnected())
                return; // to something else by now
        // The old transitions go first, so that the curve connectors they occupied are free for
        // the new connection.
        for (const ElementId& id : {first.TransitionId, second.TransitionId})
            if (id.IsValid())
                m_pDocument->DeleteElement(id);
        // Neither can be null, since FindRunEnd returns connectors of curves only.
        IMepCurve* const curve1 = Converter::ToMepCurve(first.Connector->GetOwnerElement());
        IMepCurve* const curve2 = Converter::ToMepCurve(second.Connector->GetOwnerElement());
        const bool isOneSize = FittingJoint::To(*first.Connector).HasSizeOf(FittingJoint::To(*second.Connector));
        if (isOneSize && TavoMepCurveUtils::CanJoin(*curve1, *curve2) && curve1->GetTypeId() == curve2->GetTypeId())
            return Join(*first.Connector, *second.Connector);
        // Set up before the ends of the curves move, so that PutOn can work from the state before
        // the change. A merge has already returned above.
        ThingsAlongMepCurves things1({curve1}), things2({curve2});
        if (isOneSize)
        {
            // Both ends are moved to one point before they are connected, so that the connected
            // connectors coincide.
            const Vector3d point = TavoMepCurveUtils::GetMeetingPoint(*first.Connector, *second.Connector);
            first.Connector->MoveTo(point);
            second.Connector->MoveTo(point);
            first.Connector->ConnectTo(second.Connector);
        }
        else
        {
            IMepFitting* const pFitting = TavoFittingUtils::NewTransitionFitting(first.Connector, second.Connector);
            if (!pFitting)
                return void(Warn(L"pFitting为空"));
            InternalTavoElementUtils::AdjustMepCurveWhileConnectedConnectorChanged(curve1);
            InternalTavoElementUtils::AdjustMepCurveWhileConnectedConnectorChanged(curve2);
            pFitting->Regenerate();
            curve1->Regenerate();
            curve2->Regenerate();
        }
        things1.PutOn({curve1});
        things2.PutOn({curve2});
    }

    // The longer curve stays.
    void AccessoryDeletionEndOfTransactionProcessor::Join(IConnector& first, IConnector& second)
    {
        IMepCurve* kept = Converter::ToMepCurve(first.GetOwnerElement());
        IMepCurve* absorbed = Converter::ToMepCurve(second.GetOwnerElement());
        int32_t keptConnectorId = first.GetConnectorId();
        // With lengths 2000 and 3000 the second curve is kept. Equal lengths swap as well, so the
        // second is also kept then. The connector id has to change along with the curve.
        if (!MathUtils::IsLessThan(TavoElementUtils::GetLengthOfPositionCurve(absorbed), TavoElementUtils::GetLengthOfPositionCurve(kept),
                                   Constants::DOUBLE_EPS))
        {
            std::swap(kept, absorbed);
            keptConnectorId = second.GetConnectorId();
        }
        // The ids are read before the join, since the absorbed curve need not exist after it.
        const ElementId keptId = kept->GetElementId();
        const ElementId absorbedId = absorbed->GetElementId();
        if (!TavoMepCurveUtils::Join(kept, absorbed))
            return;
        // The kept curve now ends where the other one did.
        const auto follow = [&](ElementId& elementId, int32_t& connectorId) {
            if (elementId == absorbedId)
            {
                elementId = keptId;
                connectorId = keptConnectorId;
            }
        };
        // Say valves between curves 10 and 11 and between 11 and 12 are deleted together. If 10
        // absorbs 11 at its connector 1, the second way changes from 11 to connector 1 of 10, and
        // so still leads to 12.
        for (AccessoryJoinData& way : m_AccessoryJoinDatas)
        {
            follow(way.FirstElementId, way.FirstConnectorId);
            follow(way.SecondElementId, way.SecondConnectorId);
        }
    }
} // namespace tavo
