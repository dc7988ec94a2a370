// How a network lies after a move: what of it has to be known for that, and whether it may come to lie so.
#include <algorithm>

#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/NetworkUpdater/StraightRun.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/Neighbours/FollowingMoves.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // As much of the straight runs as decides on their new order: up to where all that lies further on stays beyond it.
        void TakeInCrossedRuns(MepNetworkGraph& graph)
        {
            for (bool isAnyNew = true; isAnyNew;)
            {
                const size_t edgeCount = graph.GetEdges().size();
                for (const StraightRun& run : GetCrossedRuns(graph))
                    for (const StraightRun::Stop& stop : run.Stops)
                        for (const ElementId& id : stop.OwnerIds)
                            if (const IElement* const element = stop.IsCrossed ? graph.GetDocument()->GetElement(id) : nullptr;
                                Converter::ToMepInstance(element))
                                graph.TakeInCurvesAt(*element);
                isAnyNew = graph.GetEdges().size() > edgeCount;
            }
        }

        // Where nothing is put in order, curves have to reach as far as what is joined along them.
        bool DoTapsKeepCurves(MepNetworkGraph& graph)
        {
            return std::ranges::all_of(graph.GetEdges(), [&](const auto& edge) {
                const std::vector<const IConnector*> lost = FindLostTaps(graph, *edge);
                return lost.empty() || graph.GetPlan().RefuseFor(*lost.front());
            });
        }

        std::optional<RefusalReason> FindRefusal(MepNetworkGraph& graph, const std::vector<const IElement*>& moved, const FollowingMoves& following)
        {
            const auto isWired = [](const IElement* element) {
                return std::ranges::any_of(ConnectorUtils::GetAllConnectors(element),
                                           [](const IConnector* connector) { return connector && Converter::ToWire(connector->GetConnectedElement()); });
            };
            const bool isRepaired = DealWithCrossFitting.IsOn;
            // Another module may put them in order, too; it gets what is left.
            const bool isOtherAsked = IMepCurveReverseProcessorManager::Get()->GetMepCurveReverseProcessor(graph.GetDocument()) != nullptr;
            std::optional<RefusalReason> refusal =
                following.FindRefusal([&](const IMepCurve& curve) { return isRepaired || isOtherAsked || graph.GetImaginaryMoves().CanTurnRound(curve); });
            if (!refusal && (isRepaired || std::ranges::none_of(moved, isWired)))
                refusal = graph.FindIllegalCrossing();
            if (refusal || (isRepaired ? graph.Adjust() : DoTapsKeepCurves(graph)) || isOtherAsked)
                return refusal;
            refusal = graph.GetPlan().Refusal;
            for (const IElement* const element : moved)
                refusal->ElementIds.insert(element->GetElementId());
            return refusal;
        }
    } // namespace

    std::optional<RefusalReason> MepNetworkGraph::InitAfterMove(const std::vector<const IElement*>& moved, const Vector3d& further)
    {
        return InitAfterMove(moved, FollowingMoves(moved, further));
    }

    std::optional<RefusalReason> MepNetworkGraph::InitAfterMove(const std::vector<const IElement*>& moved, const FollowingMoves& following)
    {
        SetImaginaryConnectorMoves(following.GetConnectorMoves());
        for (const IElement* const element : moved)
            TakeIn(*element);
        for (const auto& [element, move] : following.GetInstances())
            TakeIn(*element);
        for (const FollowingMoves::CurveMove& move : following.GetCurves())
            TakeIn(*move.Curve->GetOwnerElement());
        TakeInCrossedRuns(*this);
        std::optional<RefusalReason> refusal = FindRefusal(*this, moved, following);
        m_Plan.AddOtherMoves(*this, following.GetInstances());
        m_Plan.AddAirTerminalMoves(*this);
        SetImaginaryConnectorMoves({});
        return refusal;
    }
} // namespace tavo
