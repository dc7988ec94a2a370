// Makes the document as the graph shows it: curves change places, fittings are joined to their new neighbours, or make room for others.
#include <algorithm>

#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/PipingFitting/MepFittingInsulation.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/ITavoFittingConnectFactory.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/Neighbours/FollowingMoves.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        using Ends = std::vector<IConnector*>;

        // For unit directions: -1 where the ends face each other, 0 at a right angle, and above 0
        // where their directions are less than 90 degrees apart, as 0.5 at 60.
        double GetCosine(const IConnector* first, const IConnector* second)
        {
            return first->GetCoordinate().GetZ().Dot(second->GetCoordinate().GetZ());
        }

        bool IsSquare(const IConnector* first, const IConnector* second)
        {
            return std::abs(GetCosine(first, second)) <= Constants::DOUBLE_EPS;
        }

        // Ends that need more than one plain fitting go to the factory, where there is one.
        void ConnectByElbow(const Ends& ends, ITavoFittingConnectFactory* factory)
        {
            const ruk::PerformanceTimerScope scope(CreateElbowTimer, false);
            // A cosine of 0 or below, tolerance included, gets a single elbow. A sharper case,
            // such as 0.5, goes to the factory if there is one, and gets the single elbow as well
            // if there is none.
            if (factory && GetCosine(ends[0], ends[1]) > Constants::DOUBLE_EPS)
                factory->ConnectElbow(ends[0], ends[1]);
            else
                TavoFittingUtils::NewElbowFitting(ends[0], ends[1]);
        }

        void ConnectByTee(const Ends& ends, ITavoFittingConnectFactory* factory)
        {
            const ruk::PerformanceTimerScope scope(CreateTeeTimer, false);
            // Just the third end is measured, and against the first, so the first two are taken to
            // lie in one line. The order of the ends therefore matters.
            if (factory && !IsSquare(ends[0], ends[2]))
                factory->ConnectTee(ends[0], ends[1], ends[2]);
            else
                TavoFittingUtils::NewTeeFitting(ends[0], ends[1], ends[2]);
        }

        void ConnectByCross(const Ends& ends, ITavoFittingConnectFactory* factory)
        {
            const ruk::PerformanceTimerScope scope(CreateCrossTimer, false);
            // One skew branch of the two is enough for the factory. Both are measured against the
            // first end, while the second isn't looked at.
            if (factory && (!IsSquare(ends[0], ends[2]) || !IsSquare(ends[0], ends[3])))
                factory->ConnectCross(ends[0], ends[1], ends[2], ends[3]);
            else
                TavoFittingUtils::NewCrossFitting(ends[0], ends[1], ends[2], ends[3]);
        }

        bool SetSection(IMepCurve& curve, const MepNetworkSectionData& section)
        {
            // Nothing to set counts as done: an invalid section leaves the curve its own, and an
            // equal one spares the document a needless change.
            if (section.IsInvalid() || section == MepNetworkSectionData::Of(&curve))
                return true;
            if (section.GetSectionType() == SectionType::Round)
                return curve.SetDiameter(section.GetDiameter());
            // The result is kept for later so that a width that fails doesn't keep the height from
            // being set. Success needs both.
            const bool isWidthSet = curve.SetWidth(section.GetWidth());
            return curve.SetHeight(section.GetHeight()) && isWidthSet;
        }

        // Carries out the plan in one pass through Run: joints are cut, neighbours moved aside,
        // curves placed, fittings made, things along the curves put back, and what is left over
        // deleted. The graph and the plan stay constant; what changes on the way is the document,
        // the things and the class's own list of ids to delete. The index of an entry in m_Things
        // is also the index of its run in FormerRuns, so there mustn't be more things than runs.
        class NetworkRebuild
        {
        public:
            NetworkRebuild(const MepNetworkGraph& graph, std::vector<ThingsAlongMepCurves>& things)
                : m_Graph(graph), m_Document(*graph.GetDocument()), m_Plan(graph.GetPlan()), m_Things(things), m_DeletedIds(m_Plan.DeletedIds)
            {
            }

            // The fittings that have been replaced, and those in their place, go into the map.
            bool Run(std::map<ElementId, ElementId>& replacedIds)
            {
                const std::vector<ElementId> typeIds = GetTypeIds(); // before the first curve changes its own
                {
                    const ruk::PerformanceTimerScope scope(DisconnectTimer, false);
                    Disconnect();
                    BringAside();
                }
                bool isDone = PlaceCurves(typeIds);
                {
                    const ruk::PerformanceTimerScope scope(CreateFittingTimer, false);
                    // The call stands before the && so that fittings are made even where a curve
                    // has failed. The result tells of failure, but the work goes on to its end.
                    isDone = MakeFittings(replacedIds) && isDone;
                    PutThingsBack();
                    ResizeFittings();
                }
                const ruk::PerformanceTimerScope scope(DeleteElementsTimer, false);
                // Last, because the steps before still read what goes: MakeFittings copies
                // insulation from the former fittings, and PutThingsBack looks up the former
                // curves by their ids.
                m_Document.DeleteElements(m_DeletedIds);
                return isDone;
            }

        private:
            // Those that the curves take over; invalid where they keep their own.
            std::vector<ElementId> GetTypeIds() const
            {
                std::vector<ElementId> typeIds;
                for (const MepNetworkEdge* const edge : m_Plan.RejoinedEdges)
                {
                    const IMepCurve* const model =
                        edge->GetModelCurveId().IsValid() ? Converter::ToMepCurve(m_Document.GetElement(edge->GetModelCurveId())) : nullptr;
                    // An entry is added even where there is no model, as PlaceCurves pairs types
                    // and edges by index.
                    typeIds.push_back(model ? model->GetTypeId() : ElementId());
                }
                return typeIds;
            }

            void Disconnect()
            {
                // An end that still leads to the fitting at its vertex keeps its joint, together
                // with the transitions between them. The others are freed, so that ConnectByCurve
                // can join them to another port.
                for (const MepNetworkEdge* const edge : m_Plan.RejoinedEdges)
                    for (const MepNetworkVertex* const vertex : {edge->GetStartVertex(), edge->GetEndVertex()})
                        if (IConnector* const end = GetCurveEnd(*edge, *vertex); !IsStillJoined(*end, *vertex))
                            Disconnect(*end);
                // A new fitting needs free ends on all its curves, also on those that aren't
                // rejoined and so weren't reached by the loop above.
                for (const auto& vertex : m_Graph.GetVertexs())
                    if (vertex->NeedsNewFitting())
                        for (const MepNetworkEdge* const edge : vertex->GetEdges())
                            Disconnect(*GetCurveEnd(*edge, *vertex));
                // Former curves that are to be deleted are included here, so what sits on them is
                // kept for PutThingsBack to place on the curves that remain.
                for (size_t i = 0; i < m_Things.size(); ++i)
                    for (IMepCurve* const curve : m_Plan.GetFormerCurves(m_Document, i))
                        m_Things[i].TakeOffTaps(*curve);
                // Loops over a copy, since Disconnect may append transitions to m_DeletedIds, and
                // growth of the vector would make the loop's iterators invalid.
                for (const ElementId& id : std::vector(m_DeletedIds))
                {
                    IElement* const element = m_Document.GetElement(id);
                    // The two ends go first by way of Disconnect, which also marks the transitions
                    // behind them for deletion. DisconnectAll then parts whatever else is joined.
                    if (IMepCurve* const curve = Converter::ToMepCurve(element))
                        for (const int end : {0, 1})
                            Disconnect(*curve->GetConnectorManager()->GetConnectorById(end));
                    ConnectorUtils::DisconnectAll(element);
                }
            }

            IConnector* GetCurveEnd(const MepNetworkEdge& edge, const MepNetworkVertex& vertex) const
            {
                IMepCurve* const curve = Converter::ToMepCurve(m_Document.GetElement(edge.GetCurveId()));
                // Connector 0 is at the curve's start and 1 at its end. A vertex that isn't the
                // start is taken for the end without a check, so it has to be one of the edge's
                // two.
                return curve ? curve->GetConnectorManager()->GetConnectorById(edge.GetStartVertex() == &vertex ? 0 : 1) : nullptr;
            }

            static bool IsStillJoined(const IConnector& end, const MepNetworkVertex& vertex)
            {
                // A transition that is itself the vertex has to be tested directly, as the search
                // below passes over transitions and would find what lies behind it.
                if (!vertex.GetOwnerId().IsValid() || (vertex.IsTransition() && end.GetConnectedElementId() == vertex.GetOwnerId()))
                    return true; // bare, or to the transition itself
                const IConnector* const joint = ConnectorUtils::GetConnectedConnectorSkipTransition(&end);
                return joint && joint->GetOwnerElement()->GetElementId() == vertex.GetOwnerId();
            }

            // Also from the transitions before a fitting: where sizes still differ, new ones come.
            void Disconnect(IConnector& curveEnd)
            {
                IConnector* end = &curveEnd;
                // With a curve, a reducer and an elbow in a row, the first round parts curve and
                // reducer and marks the reducer for deletion. The second parts reducer and elbow,
                // and stops there because the elbow isn't a transition. The loop also ends where
                // nothing is joined.
                while (IConnector* const partner = end ? end->GetConnectedConnector() : nullptr)
                {
                    end->DisconnectFrom(partner);
                    IElement* const element = partner->GetOwnerElement();
                    // A transition that the graph has as a vertex is part of the new order, so it
                    // is parted from the curve but not deleted.
                    if (!FittingPartTypeUtils::IsTransitionFitting(Converter::ToMepFitting(element)) || m_Graph.GetVertex(element->GetElementId()))
                        return;
                    m_DeletedIds.push_back(element->GetElementId());
                    // Goes on from the other side of the transition, whose two connectors have the
                    // ids 0 and 1: 1 - 0 gives 1, and 1 - 1 gives 0.
                    end = ConnectorUtils::GetConnectorManager(element)->GetConnectorById(1 - partner->GetConnectorId());
                }
            }

            void BringAside() const
            {
                const IDocument& document = m_Document;
                // Repeats the moves in the order in which they were planned, as a later one may
                // start from where an earlier one has left things.
                for (const auto& [id, move, heldIds] : m_Plan.Asides)
                {
                    // The same elements are held as when the move was planned. With others,
                    // different neighbours would come along, and the document would no longer
                    // match the graph.
                    std::set<const IElement*> held;
                    for (const ElementId& heldId : heldIds)
                        held.insert(document.GetElement(heldId));
                    FollowingMoves({{document.GetElement(id), move}}, std::move(held)).CarryOut();
                }
            }

            bool PlaceCurves(const std::vector<ElementId>& typeIds)
            {
                const ruk::PerformanceTimerScope scope(CreateCurveTimer, false);
                bool isDone = true;
                // typeIds has one entry for each rejoined edge, so a single index serves both. A
                // curve that fails doesn't keep the next ones from being placed.
                for (size_t i = 0; i < typeIds.size(); ++i)
                    isDone = ConnectByCurve(*m_Plan.RejoinedEdges[i], typeIds[i]) && isDone;
                return isDone;
            }

            // Type and section are set before the points, and ports are sought last, from where
            // the ends have come to lie. The first step that fails ends the work on this curve
            // with a warning.
            bool ConnectByCurve(const MepNetworkEdge& edge, const ElementId& typeId) const
            {
                IMepCurve& curve = *Converter::ToMepCurve(m_Document.GetElement(edge.GetCurveId()));
                if (typeId.IsValid() && typeId != curve.GetTypeId())
                    curve.SetTypeId(typeId);
                if (!SetSection(curve, edge.GetSectionData()))
                    return Warn(L"设置截面尺寸失败");
                if (!curve.SetStartAndEndPoint(edge.GetStartPoint(), edge.GetEndPoint()))
                    return Warn(L"设置起末点失败");
                for (const MepNetworkVertex* const vertex : {edge.GetStartVertex(), edge.GetEndVertex()})
                {
                    IConnector* const end = GetCurveEnd(edge, *vertex);
                    // Skips an end that has kept its joint, one that MakeFittings will join, and
                    // one with no instance to join to.
                    if (end->IsConnected() || vertex->NeedsNewFitting() || !vertex->IsMepInstance())
                        continue;
                    const Coordinate3d frame = end->GetCoordinate();
                    // Connectors that are joined face each other, hence the reversed direction: an
                    // end that looks along +X seeks with -X.
                    const IConnector* const port = m_Graph.FindPort(vertex->GetOwnerId(), -frame.GetZ(), frame.GetOrigin());
                    // A port that is already taken counts as a failure, so an existing joint isn't
                    // replaced. The cast is needed because the graph hands out constant
                    // connectors, while joining changes them.
                    if (!port || port->IsConnected() || !const_cast<IConnector*>(port)->ConnectTo(end))
                        return Warn(L"pFittingConnector为空");
                }
                return true;
            }

            // Where one can't be made, the former stays.
            bool MakeFittings(std::map<ElementId, ElementId>& replacedIds)
            {
                bool isDone = true;
                for (const auto& vertex : m_Graph.GetVertexs())
                {
                    if (!vertex->NeedsNewFitting())
                        continue;
                    if (ConnectByFitting(*vertex))
                    {
                        // ConnectByFitting has found each end joined, so the first one has an
                        // element connected to it, and its id is the one passed on.
                        const ElementId id = GetCurveEnd(*vertex->GetEdges().front(), *vertex)->GetConnectedElementId();
                        replacedIds[vertex->GetOwnerId()] = id;
                        MepFittingInsulation::Copy(*Converter::ToMepFitting(m_Document.GetElement(vertex->GetOwnerId())), id);
                    }
                    else
                    {
                        isDone = false;
                        // Changes the class's own list, which DeleteElements gets at the end; the
                        // plan's list stays whole.
                        std::erase(m_DeletedIds, vertex->GetOwnerId());
                    }
                }
                return isDone;
            }

            bool ConnectByFitting(const MepNetworkVertex& vertex) const
            {
                // The ends keep the order of the vertex's edges, which decides their parts in a
                // tee or a cross.
                Ends ends;
                for (const MepNetworkEdge* const edge : vertex.GetEdges())
                    ends.push_back(GetCurveEnd(*edge, vertex));
                // Without a factory, because of the switch or because there is none, the helpers
                // make plain fittings whatever the angles are.
                ITavoFittingConnectFactory* const factory = CloseAutoConnectInUpdateNetwork.IsOn ? nullptr : ITavoFittingConnectFactory::Get();
                if (ends.size() == 2)
                    ConnectByElbow(ends, factory);
                else if (ends.size() == 3)
                    ConnectByTee(ends, factory);
                else if (ends.size() == 4)
                    ConnectByCross(ends, factory);
                // Success is read from the ends themselves, not from the calls that made the
                // fitting. With one end, or more than four, nothing is made, and ends that
                // Disconnect has freed give false.
                return std::ranges::all_of(ends, &IConnector::IsConnected);
            }

            // Once the curves end at their new fittings: hangers keep their distance from there.
            void PutThingsBack()
            {
                for (size_t i = 0; i < m_Things.size(); ++i)
                {
                    std::vector<IMepCurve*> curves = m_Plan.GetFormerCurves(m_Document, i);
                    // The former curves haven't been deleted from the document yet, so they can be
                    // looked up and then left out. What was taken off them thus goes onto the
                    // curves of the run that stay.
                    std::erase_if(curves, [&](const IMepCurve* curve) { return std::ranges::count(m_Plan.DeletedIds, curve->GetElementId()) > 0; });
                    m_Things[i].PutOn(curves);
                }
            }

            // What was brought to where they will end is to find them there.
            void ResizeFittings() const
            {
                std::vector<IMepFitting*> resized;
                for (const ElementId& id : m_Plan.ResizedIds)
                    if (IMepFitting* const fitting = Converter::ToMepFitting(m_Document.GetElement(id)))
                        resized.push_back(fitting);
                // Two loops, so that where two of these fittings are joined to each other, both
                // have been updated before the first is regenerated.
                for (IMepFitting* const fitting : resized)
                    InternalTavoElementUtils::UpdateFitting(fitting, true);
                for (IMepFitting* const fitting : resized)
                    fitting->Regenerate();
            }

            const MepNetworkGraph& m_Graph;
            IDocument& m_Document;
            const MepNetworkPlan& m_Plan;
            std::vector<ThingsAlongMepCurves>& m_Things; // by run
            // Starts as the plan's list, gains transitions in Disconnect, and loses former
            // fittings in MakeFittings where no new one could be made.
            std::vector<ElementId> m_DeletedIds;
        };
    } // namespace

    bool MepNetworkGraph::Rebuild(std::vector<ThingsAlongMepCurves>& things, std::map<ElementId, ElementId>& replacedIds) const
    {
        // Without rejoined edges the document isn't touched and the result is true; Asides and
        // ResizedIds aren't carried out then either.
        return m_Plan.RejoinedEdges.empty() || NetworkRebuild(*this, things).Run(replacedIds);
    }
} // namespace tavo
