/*
 * Works out what stands at one vertex once its curves have new sizes and places. The vertex's
 * edges and joints are gathered by connector first, and where the present instance still suits
 * them nothing is made. Otherwise the instance is resized, or a fitting is placed on the joints,
 * and transitions go in where its connectors and curves differ in size. The result gathers parts
 * with their motions, the ids they replace and the points where the curves are to end. Edges,
 * joints and connectors share one index throughout.
 */
#include "TavoModel/NetworkUpdater/MepNetworkFitting.h"

#include <algorithm>

#include "TavoModel/Device/DeviceWithinRun.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"
#include "TavoModel/NetworkUpdater/VertexJoints.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/Neighbours/FittingGeometry.h"
#include "TavoModelInterface/Neighbours/FittingSizes.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/Family.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;
    using Group = RoutingPreferenceRuleGroupType;

    namespace
    {
        // The point takes the whole motion, the directions only its turn.
        FittingJoint Transform(FittingJoint joint, const Matrix4d& motion)
        {
            joint.Point = Vector3dUtils::TransformPoint(joint.Point, motion);
            joint.Away = Vector3dUtils::TransformVector(joint.Away, motion);
            // Both are set from Up, so a SectionUp that differed from it is not carried over.
            joint.Up = joint.SectionUp = Vector3dUtils::TransformVector(joint.Up, motion);
            return joint;
        }

        // Whether the connector keeps its curve, or gets one like it, and has it on the same side.
        bool IsCurveKept(const IConnector& connector, const MepNetworkEdge& edge, const FittingJoint& joint)
        {
            // Looks past transitions, so the same curve is recognized behind one. It counts as
            // kept only while it has no model curve, since with one it gets other sizes.
            const IConnector* const curveEnd = ConnectorUtils::GetConnectedConnectorSkipTransition(&connector);
            const bool isSameCurve = curveEnd && curveEnd->GetOwnerElement()->GetElementId() == edge.GetCurveId() && !edge.GetModelCurveId().IsValid();
            // A different curve will do, too, but only if nothing stands between it and the
            // connector, and the sizes agree.
            const bool isLikeIt = connector.GetConnectedConnector() == curveEnd && joint.HasSizeOf(FittingJoint::Of(connector));
            // Holds for both cases: even the same curve isn't kept once it leaves at too great an
            // angle to the connector's axis.
            return (isSameCurve || isLikeIt) && Vector3dUtils::GetAngle(connector.GetCoordinate().GetZ(), joint.Away) <= TavoConstants::MaxJointAngle;
        }

        // What takes other sizes, or curves of other sizes.
        bool IsToSuitCurves(const IMepInstance* instance)
        {
            // Null for an instance that is no fitting, such as a device; that counts as suiting
            // curves. Fittings do so only if they are of one of the kinds below.
            const IMepFitting* const fitting = instance ? Converter::ToMepFitting(instance->GetElement()) : nullptr;
            return (instance && !fitting) || FittingPartTypeUtils::IsTapFitting(fitting) || FittingPartTypeUtils::IsElbowFitting(fitting) ||
                   FittingPartTypeUtils::IsTeeOrCrossFitting(fitting) || FittingPartTypeUtils::IsTransitionOrCapFitting(fitting) ||
                   FittingPartTypeUtils::IsUnionFitting(fitting);
        }

        // Those between the connector and its curve.
        void AddTransitionsAt(const IConnector& connector, std::set<ElementId>& ids)
        {
            const IConnector* end = &connector;
            while (const IConnector* const partner = end ? end->GetConnectedConnector() : nullptr)
            {
                const IElement* const element = partner->GetOwnerElement();
                // An id that is in the set already ends the walk as well, so it can't go round in
                // a ring of transitions.
                if (!FittingPartTypeUtils::IsTransitionFitting(Converter::ToMepFitting(element)) || !ids.insert(element->GetElementId()).second)
                    return;
                // A transition's connectors have the ids 0 and 1, so this is its far side: entered
                // at 0, it is left at 1.
                end = ConnectorUtils::GetConnectorManager(element)->GetConnectorById(1 - partner->GetConnectorId());
            }
        }

        // The one that the edge's curve is to have.
        const IMepCurveType* GetCurveType(const IDocument& document, const MepNetworkEdge& edge)
        {
            // The model curve goes before the edge's own, because its type is what the edge takes
            // over.
            const IMepCurve* const curve =
                Converter::ToMepCurve(document.GetElement(edge.GetModelCurveId().IsValid() ? edge.GetModelCurveId() : edge.GetCurveId()));
            return curve ? curve->GetMepCurveType() : nullptr;
        }

        // Cable trays have to open to one side.
        bool DoSectionsFit(const FittingJoint& curveEnd, const FittingJoint& connector)
        {
            // Only trays are looked at; other curves fit whichever way they are turned. Sections
            // at right angles give 0 and are refused, like opposite ones.
            return !curveEnd.IsOfTray || curveEnd.SectionUp.Dot(connector.SectionUp) > 0;
        }

        // Joints that are empty stay empty, so that the indices still match those of the edges.
        FittingJoints Transform(FittingJoints joints, const Matrix4d& motion)
        {
            for (std::optional<FittingJoint>& joint : joints)
                if (joint)
                    joint = Transform(*joint, motion);
            return joints;
        }

        // Between two ends that face each other, halfway: the former one, or a new one by the routing preferences of the curve at the first, as long as
        // the former.
        std::optional<std::pair<const TavoFittingGrep*, Matrix4d>> FindTransition(const IDocument& document, const MepNetworkEdge& edge,
                                                                                  const FittingJoint& curveEnd, const FittingJoint& other,
                                                                                  const IMepFitting* former, bool isFormerKept)
        {
            // The curve's type is needed even where the former transition's type stays, so without
            // it none is found.
            const IMepCurveType* const curveType = GetCurveType(document, edge);
            if (!curveType)
                return std::nullopt;
            const ElementId formerTypeId = former ? former->GetElement()->GetBasicInformation()->GetTypeId() : ElementId();
            // A former type that has to stay is the only one tried. Otherwise the order is first
            // type, first type turned, second type, second type turned, and so on; the first that
            // fits is taken.
            for (const ElementId& typeId :
                 isFormerKept ? std::vector{formerTypeId} : TavoFittingUtils::ChooseTypes(*curveType, Group::Transitions, {curveEnd, other}))
                for (const bool isTurned : {false, true}) // its first end may have the other's shape
                {
                    const FittingJoints joints{isTurned ? other : curveEnd, isTurned ? curveEnd : other};
                    const auto* const type = ObjectCast<IInstanceType>(document.GetElement(typeId));
                    // The former transition is handed on only for its own type; one of another
                    // type is made without it.
                    const TavoFittingGrep* const grep =
                        type ? TavoFittingGrepFactory::Get()->GetFittingGRep(type, joints, typeId == formerTypeId ? former : nullptr) : nullptr;
                    const std::optional<Matrix4d> motion =
                        grep ? FittingGeometry::GetMotion(FittingPartType::Transition, grep->Connectors, joints) : std::nullopt;
                    // A type needn't be able to take the sizes asked for, so both ends are
                    // compared once it is in place. When turned, the first connector lies at the
                    // other end, and callers can't rely on the order of the connectors.
                    if (motion && joints[0]->HasSizeOf(Transform(*grep->Connectors[0], *motion)) &&
                        joints[1]->HasSizeOf(Transform(*grep->Connectors[1], *motion)))
                        return std::pair(grep, *motion);
                }
            return std::nullopt;
        }

        // Serves one vertex and a single call of Make, which fills the fields that the other
        // methods read and moves the result out at the end.
        class FittingMaker
        {
        public:
            FittingMaker(const MepNetworkGraph& graph, const MepNetworkVertex& vertex)
                : m_Graph(graph), m_Document(*graph.GetDocument()), m_Vertex(vertex),
                  m_Present(vertex.NeedsNewFitting() ? nullptr : Converter::ToMepInstance(m_Document.GetElement(vertex.GetOwnerId()))),
                  m_PresentFitting(m_Present ? Converter::ToMepFitting(m_Present->GetElement()) : nullptr),
                  m_IsTap(FittingPartTypeUtils::IsTapFitting(m_PresentFitting))
            {
            }

            std::optional<MepNetworkFitting> Make()
            {
                // An instance that doesn't suit itself to curves is left alone, unless the vertex
                // asks for a new fitting anyway.
                if (!m_Vertex.IsMepInstance() || (!m_Vertex.NeedsNewFitting() && !IsToSuitCurves(m_Present)))
                    return MepNetworkFitting();
                // The joints are worked out from the edges, and both are needed by all that
                // follows.
                m_Edges = GetEdgesByConnector(m_Document, m_Vertex);
                m_Joints = GetJoints(m_Graph, m_Vertex, m_Edges);
                if (m_Present)
                    m_Connectors = ConnectorUtils::GetAllConnectors(m_Present->GetElement());
                // IsPresentKept has to be asked first, and even if its answer is no: for a tap it
                // also puts the main curve's joint in m_Joints, on which the resizing relies.
                if (IsPresentKept() || IsNeedlessTransition(m_Document, m_Vertex))
                    return MepNetworkFitting();
                // A union has the same size at both ends. If its curves come to differ, say 100
                // and 80, it gives way to a transition; if both become 80, it is made anew in that
                // size.
                const bool isUnion = FittingPartTypeUtils::IsUnionFitting(m_PresentFitting) && m_Edges.size() == 2;
                if (isUnion && !m_Joints[0]->HasSizeOf(*m_Joints[1]) ? !ReplaceUnion() : !MakeWithTransitions())
                    return std::nullopt;
                return std::move(m_Fitting);
            }

        private:
            bool IsPresentKept()
            {
                // Without a present instance there is nothing to keep, and the loop below is
                // skipped.
                bool isKept = m_Present != nullptr;
                // A tap's first connector sits on the side of its main curve, so its joint comes
                // from there and replaces what was gathered before.
                if (m_IsTap)
                    std::tie(m_Joints.front(), isKept) = GetMainOfTap();
                for (size_t i = 0; i < m_Edges.size() && isKept; ++i)
                    if (m_Edges[i])
                        isKept = IsCurveKept(*m_Connectors[i], *m_Edges[i], *m_Joints[i]);
                    else if (m_Connectors[i] && IsJoinedDirectly(*m_Connectors[i]))
                    {
                        // Something is joined here that the graph has no edge for. Its size is
                        // compared with the one the fitting has now; if neither has a section,
                        // that counts as unchanged.
                        const FittingJoint former = FittingSizeSource::GetOwnJoint(*m_PresentFitting, i, {});
                        isKept = (!former.Section && !m_Joints[i]->Section) || m_Joints[i]->HasSizeOf(former);
                    }
                return isKept;
            }

            // The curve on which the tap sits then, and whether that is as the present one.
            std::pair<FittingJoint, bool> GetMainOfTap() const
            {
                const IConnector& connector = *m_Connectors.front();
                const IConnector* const former = connector.GetConnectedConnector();
                // If the tap isn't joined to anything, its own connector stands in for the main
                // curve.
                FittingJoint present = FittingJoint::To(former ? *former : connector);
                const IMepCurve* const curve = former ? Converter::ToMepCurve(former->GetOwnerElement()) : nullptr;
                // The plan is asked only if the tap sits on the side of a curve. It is asked for
                // the vertex's position, where the tap will be after the move.
                const MepNetworkEdge* const edge = curve && former->GetConnectorType() == ConnectorType::Curve
                                                       ? m_Graph.GetPlan().FindNewMain(m_Graph, *curve, m_Vertex.GetPosition())
                                                       : nullptr;
                // The main curve stays as it is, so it is no reason to replace the tap.
                if (!edge)
                    return {std::move(present), true};
                FittingJoint joint = GetJoint(m_Document, *edge, *edge->GetStartVertex());
                // Any point on the curve's own axis will do, as the tap's distance is measured
                // from that axis; the vertex itself may lie beside it.
                joint.Point = edge->GetStartPoint();
                const Vector3d aside = DeviceWithinRun::GetMoveOntoAxis(connector.GetCoordinate().GetOrigin() + GetMove(), joint);
                // Size alone isn't enough: if a main of the same size shifts 50 to the side and
                // the tap doesn't follow, the tap has to be made anew.
                const bool isLikeIt = joint.HasSizeOf(present) && aside.IsZero(TavoConstants::TavoLengthTolerance);
                return {std::move(joint), isLikeIt};
            }

            // How far the instance is to go from where it stands now. There has to be a present
            // one.
            Vector3d GetMove() const { return m_Vertex.GetPosition() - m_Present->GetElement()->GetElementPosition()->GetPointByIndex(0); }

            bool MakeWithTransitions()
            {
                // Place fits connectors to the joints and may turn the fitting; Resize keeps the
                // present orientation.
                const std::optional<FittingJoints> connectors = m_IsTap || m_Vertex.IsDevice() ? Resize() : Place();
                if (!connectors)
                    return m_Present != nullptr; // of another module: it sees to its sizes itself
                m_Fitting.Connectors = *connectors;
                // Only the instance itself can be among the parts so far. If it just moves, there
                // is no part, and it must not be listed as replaced.
                if (!m_Fitting.Parts.empty())
                    m_Fitting.ReplacedIds.insert(m_Vertex.GetOwnerId());
                // Connectors without an edge need no transition. One curve that can't be joined
                // makes the whole fitting fail. A new fitting has no transitions of its own to
                // replace.
                for (size_t i = 0; i < m_Edges.size(); ++i)
                    if (m_Edges[i] && !AddTransition(i, m_Present && ReplaceTransitions(i)))
                        return false;
                return true;
            }

            // By the routing preferences of the first curve, or that of the fitting that stays.
            const IInstanceType* FindType() const
            {
                if (m_Present)
                    return ObjectCast<IInstanceType>(m_Document.GetElement(m_Present->GetElement()->GetBasicInformation()->GetTypeId()));
                const IMepCurveType* const type = GetCurveType(m_Document, *m_Vertex.GetEdges().front());
                // Two ends make an elbow, three a junction, four a cross; for other numbers there
                // is no group to choose from.
                if (!type || m_Joints.size() < 2 || m_Joints.size() > 4)
                    return nullptr;
                std::vector<FittingJoint> ends;
                // Each joint has to be there, as a new fitting is made from the ends of its curves
                // alone.
                for (const std::optional<FittingJoint>& joint : m_Joints)
                    ends.push_back(*joint);
                const Group group = m_Joints.size() == 2 ? Group::Elbows : m_Joints.size() == 3 ? Group::Junctions : Group::Crosses;
                const std::vector<ElementId> typeIds = TavoFittingUtils::ChooseTypes(*type, group, ends);
                // Only the first choice is tried, unlike with transitions, where the next type
                // gets its turn.
                return typeIds.empty() ? nullptr : ObjectCast<IInstanceType>(m_Document.GetElement(typeIds.front()));
            }

            // A new one, or the present one with other sizes and angles: where its connectors are.
            std::optional<FittingJoints> Place()
            {
                const IInstanceType* const type = FindType();
                // The present instance is null for a new fitting.
                const TavoFittingGrep* const grep = type ? TavoFittingGrepFactory::Get()->GetFittingGRep(type, m_Joints, m_Present) : nullptr;
                const IMepFittingType* const fittingType = Converter::ToMepFittingType(type);
                // The motion that brings the connectors of the made geometry onto the joints; if
                // there is none, the fitting can't be placed.
                const std::optional<Matrix4d> motion =
                    grep && fittingType ? FittingGeometry::GetMotion(fittingType->GetPartType(), grep->Connectors, m_Joints) : std::nullopt;
                if (!motion)
                    return std::nullopt;
                m_Fitting.Parts.emplace_back(grep, *motion);
                return Transform(grep->Connectors, *motion);
            }

            // Taps and devices don't turn.
            std::optional<FittingJoints> Resize()
            {
                // Enough by itself as long as the size stays, since the present connectors are in
                // place already and only move along.
                Matrix4d motion = Matrix4d::MakeTranslate(GetMove());
                size_t main = 0; // the connector whose curve's axis holds
                FittingSizes sizes;
                const IMepDevice* const device = Converter::ToMepDevice(m_Present->GetElement());
                if (m_PresentFitting)
                    sizes = FittingSizes::For(*m_PresentFitting, m_Joints);
                else if (device && DeviceWithinRun::TakesSizeOfRun(*device))
                {
                    std::vector<DeviceWithinRun::Curve> curves;
                    for (size_t i = 0; i < m_Edges.size(); ++i)
                        if (m_Edges[i])
                            curves.push_back({m_Edges[i]->GetCurveId(), m_Connectors[i], *m_Joints[i]});
                    if (const std::optional<DeviceWithinRun::Curve> larger = DeviceWithinRun::FindLarger(std::move(curves)))
                    {
                        // If the curve picked is at connector 1, main becomes 1, and the device is
                        // later lined up with that curve and not with the one at connector 0.
                        main = static_cast<size_t>(std::ranges::find(m_Connectors, larger->OfDevice) - m_Connectors.begin());
                        sizes.Sections = {DeviceWithinRun::GetSize(*device, *larger)};
                    }
                }
                // Nothing takes another size: the connectors move with the instance, and no part
                // is added.
                if (sizes.Sections.empty())
                    return Transform(FittingJoint::OfAll(*m_Present), motion);
                sizes.IsMirrored = false; // as it is placed
                const TavoFittingGrep* const grep = TavoFittingGrepFactory::Get()->GetResizedGRep(*m_Present, sizes);
                // Connectors are matched with edges by index, so a different number of them can't
                // be used.
                if (!grep || grep->Connectors.size() != m_Connectors.size())
                    return std::nullopt;
                // The left factor applies first: from the family's own coordinates to where the
                // instance stands, and then along with the move.
                motion = m_Present->GetInstance()->ComputeFamilyToWorldMatrix() * motion;
                // Another size can shift the connector off its curve's axis. How far is measured
                // with the motion so far, so this has to come after it.
                motion *= Matrix4d::MakeTranslate(
                    DeviceWithinRun::GetMoveOntoAxis(Vector3dUtils::TransformPoint(grep->Connectors[main]->Point, motion), *m_Joints[main]));
                m_Fitting.Parts.emplace_back(grep, motion);
                return Transform(grep->Connectors, motion);
            }

            // The present ones before that curve. Whether the first of them stays, and takes another size.
            bool ReplaceTransitions(size_t index)
            {
                const IConnector* const connector = m_Connectors[index];
                // All transitions up to the curve are listed as replaced, whatever is returned;
                // AddTransition puts in a new one if the sizes still differ.
                AddTransitionsAt(*connector, m_Fitting.ReplacedIds);
                const IConnector* const end = ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
                const bool isSameCurve = end && end->GetOwnerElement()->GetElementId() == m_Edges[index]->GetCurveId();
                // True only if the curve is the same and something stands between it and the
                // connector. Then the new transition has to be of the former one's type.
                return isSameCurve && end != connector->GetConnectedConnector();
            }

            const IMepFitting* FindFormerTransition(size_t index) const
            {
                const IMepCurve* const curve = Converter::ToMepCurve(m_Document.GetElement(m_Edges[index]->GetCurveId()));
                // A curve's connector 0 is at the start of its edge, and 1 at the end.
                const IConnector* const curveEnd =
                    curve ? ConnectorUtils::GetConnector(*curve, m_Edges[index]->GetStartVertex() == &m_Vertex ? 0 : 1) : nullptr;
                // The transition next to the curve goes before the one next to the fitting. One
                // that has a vertex of its own in the graph is passed over here.
                for (const IConnector* const end : {curveEnd, m_Present ? m_Connectors[index] : nullptr})
                    if (const IElement* const partner = end ? end->GetConnectedElement() : nullptr;
                        FittingPartTypeUtils::IsTransitionFitting(Converter::ToMepFitting(partner)) && !m_Graph.GetVertex(partner->GetElementId()))
                        return Converter::ToMepFitting(partner);
                return nullptr;
            }

            // Between the fitting's connector and its curve, where their sizes differ.
            bool AddTransition(size_t index, bool isFormerKept)
            {
                const MepNetworkEdge& edge = *m_Edges[index];
                const FittingJoint& curveEnd = *m_Joints[index];
                const FittingJoint& connector = *m_Fitting.Connectors[index];
                if (!DoSectionsFit(curveEnd, connector))
                    return false;
                // Holds if the curve joins the connector directly; a transition moves it further
                // out below.
                m_Fitting.CurveEnds[&edge] = connector.Point;
                if (connector.HasSizeOf(curveEnd))
                    return true;
                // The transition lies between the two: towards the curve at one end, and towards
                // the fitting at the other, which is why the connector's direction is reversed.
                // Both points are the connector's, so it is first found centred there.
                FittingJoint ends[] = {curveEnd, connector};
                ends[0].Point = connector.Point;
                ends[1].Away = -connector.Away;
                const auto transition = FindTransition(m_Document, edge, ends[0], ends[1], FindFormerTransition(index), isFormerKept);
                if (!transition)
                    return false;
                const auto& [grep, motion] = *transition;
                const Vector3d length = connector.Away * (grep->Connectors[1]->Point - grep->Connectors[0]->Point).GetLength();
                // Moved out by half its length, it begins at the connector instead of straddling
                // it. With a length of 200 it reaches from -100 to 100 at first, then from 0 to
                // 200, and the curve ends at 200.
                m_Fitting.Parts.emplace_back(grep, motion * Matrix4d::MakeTranslate(length * 0.5));
                m_Fitting.CurveEnds[&edge] = connector.Point + length;
                return true;
            }

            // Between curves that come to have different sizes a transition takes the place of the union.
            bool ReplaceUnion()
            {
                // One of the two edges may be missing; the routing preferences then come from the
                // curve that is there.
                const size_t first = m_Edges[0] ? 0 : 1;
                const auto transition = FindTransition(m_Document, *m_Edges[first], *m_Joints[first], *m_Joints[1 - first], nullptr, false);
                if (!transition)
                    return false;
                m_Fitting.Parts.push_back(*transition);
                m_Fitting.ReplacedIds.insert(m_Vertex.GetOwnerId());
                // The transition may be turned, so its connectors are matched with the curves by
                // direction and not by index.
                for (const std::optional<FittingJoint>& connector : Transform(transition->first->Connectors, transition->second))
                    for (size_t i = 0; i < m_Edges.size(); ++i)
                        if (m_Edges[i] && connector->Away.Dot(m_Joints[i]->Away) > 0)
                            m_Fitting.CurveEnds[m_Edges[i]] = connector->Point;
                return true;
            }

            const MepNetworkGraph& m_Graph;
            const IDocument& m_Document;
            const MepNetworkVertex& m_Vertex;
            // This and the next two are initialized from one another, and from the document and
            // the vertex above, so the order of declaration matters.
            const IMepInstance* m_Present; // null where a new one is needed
            const IMepFitting* m_PresentFitting;
            bool m_IsTap;
            std::vector<const IConnector*> m_Connectors; // of the present one
            std::vector<const MepNetworkEdge*> m_Edges;  // by connector, and
            FittingJoints m_Joints;                      // what is joined there
            MepNetworkFitting m_Fitting;
        };
    } // namespace

    // No value means that no fitting could be made to suit the curves. A value without parts means
    // that no geometry has to be made.
    std::optional<MepNetworkFitting> GetNewFitting(const MepNetworkGraph& graph, const MepNetworkVertex& vertex)
    {
        return FittingMaker(graph, vertex).Make();
    }
} // namespace tavo
