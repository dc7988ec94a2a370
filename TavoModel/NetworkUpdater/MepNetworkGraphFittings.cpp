// How fittings will look after the move: those that are still to be made, and those that take other sizes or turn.
#include <algorithm>

#include "TavoModel/Device/DeviceWithinRun.h"
#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"
#include "TavoModel/PipingFitting/TransitionManager.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingGeometry.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/ITavoFittingConnectFactory.h"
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
        // Without a section on either side the answer is no, even when both lack one. A caller
        // that wants two missing sections to count as alike has to test for that itself, as
        // GetNewFitting does.
        bool IsOfOneSize(const FittingJoint& first, const FittingJoint& second)
        {
            // Ups more than 60 degrees apart count as a quarter turn, so that width is held
            // against height. Opposite ups give -1, whose absolute value is 1, and so don't count
            // as turned.
            const bool isTurned = std::abs(first.SectionUp.Dot(second.SectionUp)) < 0.5;
            return first.Section && second.Section && TavoFittingUtils::AreSectionsEqual(*first.Section, *second.Section, isTurned);
        }

        // Works on its own copy, so the caller's joint stays as it was. The point takes the shift
        // and the turn, the directions only the turn, and the section's sizes aren't scaled.
        FittingJoint Transform(FittingJoint joint, const Matrix4d& motion)
        {
            joint.Point = Vector3dUtils::TransformPoint(joint.Point, motion);
            joint.Away = Vector3dUtils::TransformVector(joint.Away, motion);
            joint.Up = joint.SectionUp = Vector3dUtils::TransformVector(joint.Up, motion);
            return joint;
        }

        // Whether the connector keeps its curve, or gets one like it, and has it on the same side.
        bool IsKept(const IConnector& connector, const MepNetworkEdge& edge, const FittingJoint& joint)
        {
            // Looks past transitions, so a curve that hangs on the connector by way of one still
            // counts as its curve.
            const IConnector* const curveEnd = ConnectorUtils::GetConnectedConnectorSkipTransition(&connector);
            // An edge with a model curve takes that curve's section, so even the same curve can't
            // be taken as unchanged then.
            const bool isSameCurve = curveEnd && curveEnd->GetOwnerElement()->GetElementId() == edge.GetCurveId() && !edge.GetModelCurveId().IsValid();
            // Another curve will do only where no transition lies between, as the comparison of
            // the two connectors shows, and where the connector already has the size to come.
            const bool isLikeIt = connector.GetConnectedConnector() == curveEnd && IsOfOneSize(FittingJoint::Of(connector), joint);
            // The angle is tested in both cases: a curve that now leaves on the other side of the
            // fitting makes it turn, even if its size is right.
            return (isSameCurve || isLikeIt) && Vector3dUtils::GetAngle(connector.GetCoordinate().GetZ(), joint.Away) <= TavoConstants::MaxJointAngle;
        }

        // What takes other sizes, or curves of other sizes.
        bool IsToSuitCurves(const IMepInstance* instance)
        {
            const IMepFitting* const fitting = instance ? Converter::ToMepFitting(instance->GetElement()) : nullptr;
            // An instance that is no fitting, such as a device, counts too. For a fitting of some
            // other part type that stays, GetNewFitting stops early and leaves it as it is.
            return (instance && !fitting) || FittingPartTypeUtils::IsTapFitting(fitting) || FittingPartTypeUtils::IsElbowFitting(fitting) ||
                   FittingPartTypeUtils::IsTeeFitting(fitting) || FittingPartTypeUtils::IsCrossFitting(fitting) ||
                   FittingPartTypeUtils::IsTransitionOrCapFitting(fitting) || FittingPartTypeUtils::IsUnionFitting(fitting);
        }

        // From the section's middle to its edge.
        double GetReach(const FittingJoint& joint, const Vector3d& direction)
        {
            // A round section reaches equally far in all directions, and a joint without a section
            // has no reach.
            if (!joint.Section || joint.Section->GetSectionType() == SectionType::Round)
                return joint.Section ? joint.Section->GetDiameter() / 2 : 0;
            // Along the section's up it is half the height, otherwise half the width. A section
            // 400 wide and 200 high reaches 100 upwards and 200 sideways.
            return (std::abs(joint.SectionUp.Dot(direction)) > 0.5 ? joint.Section->GetHeight() : joint.Section->GetWidth()) / 2;
        }

        // Those between the connector and its curve.
        void AddTransitionsAt(const IConnector& connector, std::set<ElementId>& ids)
        {
            const IConnector* end = &connector;
            // Goes from transition to transition, away from the fitting, until an open end or some
            // other element comes.
            while (const IConnector* const partner = end ? end->GetConnectedConnector() : nullptr)
            {
                const IElement* const element = partner->GetOwnerElement();
                // The insertion fails for an id that is already in the set, which also keeps the
                // walk from going round for ever.
                if (!FittingPartTypeUtils::IsTransitionFitting(Converter::ToMepFitting(element)) || !ids.insert(element->GetElementId()).second)
                    return;
                // Relies on a transition having just the connectors 0 and 1: entered by 1, it is
                // left by 0, and the other way round.
                end = ConnectorUtils::GetConnectorManager(element)->GetConnectorById(1 - partner->GetConnectorId());
            }
        }

        // The one that the edge's curve is to have.
        const IMepCurveType* GetCurveType(const IDocument& document, const MepNetworkEdge& edge)
        {
            // The model curve goes before the edge's own, as it does for the section in GetJoint,
            // so that type and size come from the same curve.
            const IMepCurve* const curve =
                Converter::ToMepCurve(document.GetElement(edge.GetModelCurveId().IsValid() ? edge.GetModelCurveId() : edge.GetCurveId()));
            return curve ? curve->GetMepCurveType() : nullptr;
        }

        // Cable trays have to open to one side.
        bool DoSectionsFit(const FittingJoint& curveEnd, const FittingJoint& connector)
        {
            // The dot product has to be positive, so a tray that is turned by a quarter (0) or
            // lies upside down (-1) is refused. Other curves pass in any position.
            return !curveEnd.IsOfTray || curveEnd.SectionUp.Dot(connector.SectionUp) > 0;
        }

        // Empty places stay empty, so that each index still stands for the same connector.
        FittingJoints Transform(FittingJoints joints, const Matrix4d& motion)
        {
            for (std::optional<FittingJoint>& joint : joints)
                if (joint)
                    joint = Transform(*joint, motion);
            return joints;
        }
    } // namespace

    // Describes the curve's end as it will be after the move: the section comes from the document,
    // place and direction from the graph.
    FittingJoint MepNetworkGraph::GetJoint(const MepNetworkEdge& edge, const MepNetworkVertex& vertex) const
    {
        // Any end of the curve will do, since place and direction are overwritten below. A curve
        // without connectors gives null, and the joint then keeps its default section unless there
        // is a model curve.
        const auto getEnd = [&](const ElementId& id) {
            const IElement* const curve = m_pDocument->GetElement(id);
            const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(curve);
            return connectors.empty() ? nullptr : connectors.front();
        };
        FittingJoint joint;
        if (const IConnector* const end = getEnd(edge.GetCurveId()))
            joint = FittingJoint::To(*end);
        // Only the section is taken from the model curve. How it is turned still comes from the
        // edge's own curve.
        if (const IConnector* const model = edge.GetModelCurveId().IsValid() ? getEnd(edge.GetModelCurveId()) : nullptr)
            joint.Section = model->GetSectionData();
        const Vector3d curveEnd = edge.GetStartVertex() == &vertex ? edge.GetStartPoint() : edge.GetEndPoint();
        // At other vertices the curves are taken to meet in the one position, even if their
        // present ends stop short of it.
        joint.Point = vertex.IsTransition() || vertex.IsDevice() ? curveEnd : vertex.GetPosition(); // their ends may lie aside
        joint.Away = edge.GetWayOut(vertex);
        // These would speak of the end as it is now, while the joint stands for what the graph
        // plans.
        joint.IsLoose = joint.IsFixed = joint.KeepsSize = false;
        return joint;
    }

    // Of a fitting that stays, a curve can also lie behind its connector: there the fitting turns. Null where no curve is joined.
    std::vector<const MepNetworkEdge*> MepNetworkGraph::GetEdgesByConnector(const MepNetworkVertex& vertex) const
    {
        // The edges that have no connector yet. Each is taken out once it is given to one, so no
        // edge can serve two connectors.
        std::vector<const MepNetworkEdge*> waiting(vertex.GetEdges().begin(), vertex.GetEdges().end());
        // There are no connectors to match yet, so the edges come in the vertex's own order and
        // none of them is null.
        if (vertex.NeedsNewFitting())
            return waiting;
        const IElement* const fitting = m_pDocument->GetElement(vertex.GetOwnerId());
        const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(fitting);
        // From here on the index is that of the connector. The callers rely on this and use one
        // index for edges, joints and connectors.
        std::vector<const MepNetworkEdge*> edges(connectors.size());
        for (size_t i = 0; i < connectors.size(); ++i) // several may lead the same way
        {
            const IConnector* const end = connectors[i] ? ConnectorUtils::GetConnectedConnectorSkipTransition(connectors[i]) : nullptr;
            // The first round goes by the curve that is joined now, provided that it still leads
            // the connector's way. It has to be over for all connectors before direction alone
            // decides, or a connector could take the curve of its neighbour.
            const auto found = std::ranges::find_if(waiting, [&](const MepNetworkEdge* edge) {
                return end && end->GetOwnerElement()->GetElementId() == edge->GetCurveId() &&
                       Vector3dUtils::GetAngle(edge->GetWayOut(vertex), connectors[i]->GetCoordinate().GetZ()) <= TavoConstants::MaxJointAngle;
            });
            if (found == waiting.end())
                continue;
            edges[i] = *found;
            // Comes after the copy into the result, as erasing makes the iterator invalid.
            waiting.erase(found);
        }
        // What is left goes by direction alone, first to connectors that look the same way and
        // only then to those that look the opposite way. If a tee's branch curve moves to the
        // other side, the angle to the branch connector is 180 degrees in the first turn and 0 in
        // the second, so it is still found there.
        for (const double side : {1, -1})
            for (size_t i = 0; i < connectors.size(); ++i)
            {
                const auto found = std::ranges::find_if(waiting, [&](const MepNetworkEdge* edge) {
                    return connectors[i] &&
                           Vector3dUtils::GetAngle(edge->GetWayOut(vertex), connectors[i]->GetCoordinate().GetZ() * side) <= TavoConstants::MaxJointAngle;
                });
                // Connectors that already have their edge are passed over, so the later rounds
                // never overrule the earlier ones.
                if (edges[i] || found == waiting.end())
                    continue;
                edges[i] = *found;
                waiting.erase(found);
            }
        return edges;
    }

    // Of a fitting: to another, or to a device.
    bool MepNetworkGraph::IsJoinedDirectly(const IConnector& connector) const
    {
        const IConnector* const partner = ConnectorUtils::GetPartner(&connector, Joined::InNetwork);
        const IMepFitting* const fitting = Converter::ToMepFitting(connector.GetOwnerElement());
        // Transitions, caps and taps are left out although they too may sit right at another
        // fitting. The owner must be a fitting, so for a device's connector the answer is no.
        return partner && fitting && !FittingPartTypeUtils::IsTransitionOrCapFitting(fitting) && !FittingPartTypeUtils::IsTapFitting(fitting) &&
               ConnectorUtils::IsJoinedDirectly(connector);
    }

    // At all that is joined to the vertex without a curve between: those that will end there, as far as the graph knows them.
    FittingSizeSource::CurveJoints MepNetworkGraph::GetCurvesAround(const MepNetworkVertex& vertex) const
    {
        FittingSizeSource::CurveJoints curves;
        for (const ElementId& id : vertex.GetRelatedMepInstanceIds())
        {
            const MepNetworkVertex* const other = GetVertex(id);
            // A vertex that is to get a new fitting has no connectors yet under which its curves
            // could be entered.
            if (!other || other->NeedsNewFitting())
                continue;
            const IElement* const element = m_pDocument->GetElement(id);
            const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(element);
            const std::vector<const MepNetworkEdge*> edges = GetEdgesByConnector(*other);
            for (size_t i = 0; i < connectors.size(); ++i)
            {
                // There are three outcomes: a joint where a curve will end, an empty entry where
                // the present curve is known to the graph but no edge falls to this connector any
                // more, and no entry where the graph knows nothing of it. Deleted edges are asked
                // for as well, since otherwise a curve that goes away would look like one that the
                // graph doesn't know.
                const IConnector* const end = connectors[i] ? ConnectorUtils::GetConnectedConnectorSkipTransition(connectors[i]) : nullptr;
                if (edges[i])
                    curves[connectors[i]] = GetJoint(*edges[i], *other);
                else if (end && GetEdgeIncludeDeleted(end->GetOwnerElement()->GetElementId()))
                    curves[connectors[i]] = std::nullopt;
            }
        }
        return curves;
    }

    // Gives one joint for each place in edges, in the same order. For a fitting that stays, a
    // place remains empty only where the connector itself is null.
    FittingJoints MepNetworkGraph::GetJoints(const MepNetworkVertex& vertex, const std::vector<const MepNetworkEdge*>& edges) const
    {
        FittingJoints joints;
        for (const MepNetworkEdge* const edge : edges)
            joints.push_back(edge ? std::optional(GetJoint(*edge, vertex)) : std::nullopt);
        if (vertex.NeedsNewFitting())
            return joints;
        const IElement* const fitting = m_pDocument->GetElement(vertex.GetOwnerId());
        const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(fitting);
        const FittingSizeSource::CurveJoints curves = GetCurvesAround(vertex);
        for (size_t i = 0; i < joints.size(); ++i)
            if (!joints[i] && connectors[i])
            {
                // A connector that sits right at another fitting has no curve of its own to give
                // its size, so the size is worked out from the curves around. Otherwise the
                // connector is taken as it is now.
                joints[i] = IsJoinedDirectly(*connectors[i]) ? FittingSizeSource::GetOwnJoint(*Converter::ToMepFitting(fitting), i, curves)
                                                             : FittingJoint::Of(*connectors[i]);
                // The ends of a transition lie apart, so each moves along with the fitting: if it
                // goes from x = 2 to x = 5, an end at 2.3 comes to 5.3. For the others all joints
                // meet in the vertex.
                joints[i]->Point =
                    vertex.IsTransition() ? joints[i]->Point + vertex.GetPosition() - fitting->GetElementPosition()->GetPointByIndex(0) : vertex.GetPosition();
                if (!connectors[i]->IsConnected())
                    joints[i]->Section = nullptr; // a free end takes the size of the others
            }
        return joints;
    }

    // By the routing preferences of the first curve, or that of the fitting that stays.
    const IInstanceType* MepNetworkGraph::FindFittingType(const MepNetworkVertex& vertex, const FittingJoints& joints) const
    {
        const IDocument& document = *m_pDocument;
        // A fitting that stays keeps its type, whatever the routing preferences say now.
        if (!vertex.NeedsNewFitting())
            return ObjectCast<IInstanceType>(document.GetElement(document.GetElement(vertex.GetOwnerId())->GetBasicInformation()->GetTypeId()));
        const IMepCurveType* const type = GetCurveType(document, *vertex.GetEdges().front());
        // Only two, three or four ends have a rule group here. Without a type PlaceNewFitting
        // gives nothing, and for a new fitting GetNewFitting then fails.
        if (!type || joints.size() < 2 || joints.size() > 4)
            return nullptr;
        std::vector<FittingJoint> ends;
        // Every place has to be filled here. That holds for a new fitting, since GetJoints makes a
        // joint for each of its edges.
        for (const std::optional<FittingJoint>& joint : joints)
            ends.push_back(*joint);
        const Group group = joints.size() == 2 ? Group::Elbows : joints.size() == 3 ? Group::Junctions : Group::Crosses;
        // The order of the result matters, as the first type is the one that is used.
        const std::vector<ElementId> typeIds = TavoFittingUtils::ChooseTypes(*type, group, ends);
        return typeIds.empty() ? nullptr : ObjectCast<IInstanceType>(document.GetElement(typeIds.front()));
    }

    // The curve on which the tap sits then, and whether that is as the present one.
    std::pair<FittingJoint, bool> MepNetworkGraph::GetMainOfTap(const MepNetworkVertex& vertex, const IConnector& connector) const
    {
        const IConnector* const former = connector.GetConnectedConnector();
        // An open tap has no main curve, so its own connector stands in for it.
        FittingJoint present = FittingJoint::To(former ? *former : connector);
        const IMepCurve* const curve = former ? Converter::ToMepCurve(former->GetOwnerElement()) : nullptr;
        // A new main is looked for only if the tap sits on the side of a curve. One that is joined
        // in another way, or for which no edge is found, keeps what it has and counts as
        // unchanged.
        const MepNetworkEdge* const edge = curve && former->GetConnectorType() == ConnectorType::Curve ? FindNewMain(*curve, vertex.GetPosition()) : nullptr;
        if (!edge)
            return {std::move(present), true};
        FittingJoint joint = GetJoint(*edge, *edge->GetStartVertex());
        // GetJoint may have given the vertex's position, but the axis has to go through the
        // curve's own start.
        joint.Point = edge->GetStartPoint();
        const Vector3d move = vertex.GetPosition() - connector.GetOwnerElement()->GetElementPosition()->GetPointByIndex(0);
        // How far the tap's connector, once moved along with the vertex, lies off the new axis. If
        // it is no longer on the axis, the tap has to be made anew even when the size is the same.
        const Vector3d aside = DeviceWithinRun::GetMoveOntoAxis(connector.GetCoordinate().GetOrigin() + move, joint);
        const bool isLikeIt = IsOfOneSize(present, joint) && aside.IsZero(TavoConstants::TavoLengthTolerance);
        return {std::move(joint), isLikeIt};
    }

    // A new one, or the present one with other sizes and angles: where its connectors are.
    std::optional<FittingJoints> MepNetworkGraph::PlaceNewFitting(const MepNetworkVertex& vertex, const FittingJoints& joints, MepNetworkFitting& fitting) const
    {
        const IInstanceType* const type = FindFittingType(vertex, joints);
        // Null for a new fitting. For one that stays it goes along to the factory, so that its
        // shape can be derived from the present instance.
        const IMepInstance* const present =
            vertex.NeedsNewFitting() ? nullptr : Converter::ToMepInstance(std::as_const(*m_pDocument).GetElement(vertex.GetOwnerId()));
        const TavoFittingGrep* const grep = type ? TavoFittingGrepFactory::Get()->GetFittingGRep(type, joints, present) : nullptr;
        const IMepFittingType* const fittingType = Converter::ToMepFittingType(type);
        // The shape comes in its own coordinates. The motion brings its connectors to the wanted
        // joints, and where there is none, nothing has been added to the fitting yet.
        const std::optional<Matrix4d> motion =
            grep && fittingType ? FittingGeometry::GetMotion(fittingType->GetPartType(), grep->Connectors, joints) : std::nullopt;
        if (!motion)
            return std::nullopt;
        fitting.Parts.emplace_back(grep, *motion);
        // The connectors are given back in the model's coordinates, where GetNewFitting compares
        // them with the curves' ends.
        return Transform(grep->Connectors, *motion);
    }

    // Taps and devices don't turn.
    std::optional<FittingJoints> MepNetworkGraph::Resize(const MepNetworkVertex& vertex, const std::vector<const MepNetworkEdge*>& edges,
                                                         const FittingJoints& joints, MepNetworkFitting& fitting) const
    {
        const IMepInstance& present = *Converter::ToMepInstance(std::as_const(*m_pDocument).GetElement(vertex.GetOwnerId()));
        const IMepFitting* const tap = Converter::ToMepFitting(present.GetElement());
        const IMepDevice* const device = Converter::ToMepDevice(present.GetElement());
        const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(present.GetElement());
        // To begin with just the shift of the vertex. If no sizes change, this is all that
        // happens.
        Matrix4d motion = Matrix4d::MakeTranslate(vertex.GetPosition() - present.GetElement()->GetElementPosition()->GetPointByIndex(0));
        size_t main = 0; // the connector whose curve's axis holds
        FittingSizes sizes;
        // For a tap main stays 0: its first connector is the one on the main curve, whose joint
        // GetNewFitting has filled in from GetMainOfTap.
        if (tap)
            sizes = FittingSizes::For(*tap, joints);
        else if (device && DeviceWithinRun::TakesSizeOfRun(*device))
        {
            std::vector<DeviceWithinRun::Curve> curves;
            for (size_t i = 0; i < edges.size(); ++i)
                if (edges[i])
                    curves.push_back({edges[i]->GetCurveId(), connectors[i], *joints[i]});
            // Where the curves of the run differ, the larger one gives the device its size, and
            // its axis is the one that is held.
            if (const std::optional<DeviceWithinRun::Curve> larger = DeviceWithinRun::FindLarger(std::move(curves)))
            {
                main = static_cast<size_t>(std::ranges::find(connectors, larger->OfDevice) - connectors.begin());
                sizes.Sections = {DeviceWithinRun::GetSize(*device, *larger)};
            }
        }
        // No part is added here, and by that GetNewFitting sees that the present element stays and
        // isn't to be replaced.
        if (sizes.Sections.empty())
            return Transform(FittingJoint::OfAll(present), motion);
        sizes.IsMirrored = false; // as it is placed
        const TavoFittingGrep* const grep = TavoFittingGrepFactory::Get()->GetResizedGRep(present, sizes);
        // The connectors are matched by index, so a shape with another number of them can't be
        // used.
        if (!grep || grep->Connectors.size() != connectors.size())
            return std::nullopt;
        // The family's placement has to come first and the shift after it, because the shift is
        // given in the model's coordinates.
        motion = present.GetInstance()->ComputeFamilyToWorldMatrix() * motion;
        // With other sizes the main connector may come to lie elsewhere in the shape, so the whole
        // is pushed until that connector is on its curve's axis again. The connector's place is
        // worked out with the motion as it was before this push.
        motion *=
            Matrix4d::MakeTranslate(DeviceWithinRun::GetMoveOntoAxis(Vector3dUtils::TransformPoint(grep->Connectors[main]->Point, motion), *joints[main]));
        fitting.Parts.emplace_back(grep, motion);
        return Transform(grep->Connectors, motion);
    }

    // True also means that there is nothing to do, and then the fitting stays as it was passed in.
    // After false it may be partly filled, since parts are added before the curves' ends are
    // checked.
    bool MepNetworkGraph::GetNewFitting(const MepNetworkVertex& vertex, MepNetworkFitting& fitting) const
    {
        const IElement* const present = std::as_const(*m_pDocument).GetElement(vertex.GetOwnerId());
        if (!vertex.IsMepInstance() || (!vertex.NeedsNewFitting() && !IsToSuitCurves(Converter::ToMepInstance(present))))
            return true;
        const std::vector<const MepNetworkEdge*> edges = GetEdgesByConnector(vertex);
        FittingJoints joints = GetJoints(vertex, edges);
        const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(present);
        const bool isTap = !vertex.NeedsNewFitting() && FittingPartTypeUtils::IsTapFitting(Converter::ToMepFitting(present));
        bool isKept = !vertex.NeedsNewFitting();
        // The first joint of a tap is that of its main curve, and whether that is still as before
        // is the starting point for the checks below.
        if (isTap)
            std::tie(joints.front(), isKept) = GetMainOfTap(vertex, *connectors.front());
        // One connector that isn't kept is enough to end the loop and have the fitting made anew.
        for (size_t i = 0; i < edges.size() && isKept; ++i)
            if (edges[i])
                isKept = IsKept(*connectors[i], *edges[i], *joints[i]);
            else if (connectors[i] && IsJoinedDirectly(*connectors[i]))
            {
                // The empty map leaves out the coming curves, so this is the present size, while
                // the joint already reckons with them. Two missing sections count as no change.
                const FittingJoint former = FittingSizeSource::GetOwnJoint(*Converter::ToMepFitting(present), i, {});
                isKept = (!former.Section && !joints[i]->Section) || IsOfOneSize(former, *joints[i]);
            }
        if (isKept || IsNeedlessTransition(vertex))
            return true;

        // Has to come before the general case, which would keep the union's type although a union
        // can't join two sizes.
        if (!vertex.NeedsNewFitting() && FittingPartTypeUtils::IsUnionFitting(Converter::ToMepFitting(present)) && edges.size() == 2 &&
            !IsOfOneSize(*joints[0], *joints[1]))
            return ReplaceUnion(vertex, edges, joints, fitting);
        const std::optional<FittingJoints> own = isTap || vertex.IsDevice() ? Resize(vertex, edges, joints, fitting) : PlaceNewFitting(vertex, joints, fitting);
        if (!own)
            return !vertex.NeedsNewFitting(); // of another module: it sees to its sizes itself
        fitting.Connectors = *own;
        // Without parts the element is merely moved, so it must not be listed as replaced.
        if (!fitting.Parts.empty())
            fitting.ReplacedIds.insert(vertex.GetOwnerId());
        for (size_t i = 0; i < edges.size(); ++i)
        {
            if (!edges[i])
                continue;
            const IMepFitting* transition = nullptr;
            if (!vertex.NeedsNewFitting())
            {
                // The transitions at this connector go in any case, and AddTransition puts a new
                // one wherever the sizes still differ.
                AddTransitionsAt(*connectors[i], fitting.ReplacedIds);
                const IConnector* const end = ConnectorUtils::GetConnectedConnectorSkipTransition(connectors[i]);
                // If the connector's direct partner isn't the curve's end, a transition lies
                // between. It gives its type to the new one, but only while it still leads to the
                // same curve.
                if (end && end != connectors[i]->GetConnectedConnector() && end->GetOwnerElement()->GetElementId() == edges[i]->GetCurveId())
                    transition = Converter::ToMepFitting(connectors[i]->GetConnectedElement()); // it stays
            }
            if (!AddTransition(*edges[i], *joints[i], *(*own)[i], transition, fitting))
                return false;
        }
        return true;
    }

    // They stay on the faces of their ducts.
    void MepNetworkGraph::CollectAirTerminalMoves()
    {
        std::set<ElementId> curveIds;
        for (const auto& edge : m_Edges)
            curveIds.insert(edge->GetCurveId());
        for (const IConnector* const connector : GetTapped(std::move(curveIds)))
        {
            const IElement* const terminal = connector->GetConnectedElement();
            const Vector3d place = GetConnectorOrigin(*connector);
            // The duct at the terminal's new place may be another edge than before, so it is
            // looked up by position.
            const MepNetworkEdge* const edge =
                terminal && ConnectorUtils::IsAirTerminalOnDuct(*terminal) ? FindNewMain(*Converter::ToMepCurve(connector->GetOwnerElement()), place) : nullptr;
            if (!edge)
                continue;
            FittingJoint duct = GetJoint(*edge, *edge->GetStartVertex());
            duct.Point = edge->GetStartPoint();
            // The terminal's connector looks into the duct, so going against this direction leads
            // out of it.
            const Vector3d inwards = connector->GetConnectedConnector()->GetCoordinate().GetZ();
            // By how much the duct's face moves outwards. A round duct that goes from 200 to 300
            // gives 150 - 100 = 50, and one that gets smaller gives a negative number, which draws
            // the terminal inwards.
            const double growth = GetReach(duct, inwards) - GetReach(FittingJoint::To(*connector), inwards);
            // Three parts add up: the way the connector goes with its duct, the correction onto
            // the new axis, and the way out to the new face.
            const Vector3d move = place - connector->GetCoordinate().GetOrigin() + DeviceWithinRun::GetMoveOntoAxis(place, duct) - inwards * growth;
            if (!move.IsZero(Constants::DOUBLE_EPS))
                m_OtherMoves[terminal->GetElementId()] = move;
        }
    }

    bool MepNetworkGraph::IsNeedlessTransition(const MepNetworkVertex& vertex) const
    {
        // At the end of a run, with just one curve, there is nothing to compare.
        if (!vertex.IsTransition() || vertex.GetEdges().size() != 2)
            return false;
        const FittingJoint joints[] = {GetJoint(*vertex.GetEdges()[0], vertex), GetJoint(*vertex.GetEdges()[1], vertex)};
        return IsOfOneSize(joints[0], joints[1]) && TransitionManager::IsNeedless(joints[0], joints[1]);
    }

    void MepNetworkGraph::JoinEdgesAt(MepNetworkVertex& vertex)
    {
        // A copy, since removing an edge may change the vertex's own list. The vertex must have
        // two edges.
        const std::vector<MepNetworkEdge*> edges = vertex.GetEdges();
        RemoveEdge(edges[1]);
        RemoveVertex(&vertex);
        // The removed edge and vertex are still read here, so removing them must not destroy them.
        edges[0]->GoOnAs(*edges[1], vertex);
    }

    // The centre lines by which the installed factory would connect the curves at the vertex, where it is the one to ask: none when it can't, one more
    // than there are curves when a short extra one is needed.
    std::optional<std::vector<OwnerPtr<ILine3d>>> MepNetworkGraph::AskConnectFactory(const MepNetworkVertex& vertex) const
    {
        ITavoFittingConnectFactory* const factory = CloseAutoConnectInUpdateNetwork.IsOn ? nullptr : ITavoFittingConnectFactory::Get();
        const std::vector<MepNetworkEdge*>& edges = vertex.GetEdges();
        if (!factory || !vertex.NeedsNewFitting() || (edges.size() != 2 && edges.size() != 3))
            return std::nullopt;
        const double cosine = edges.front()->GetWayOut(vertex).Dot(edges.back()->GetWayOut(vertex));
        // Two curves are a case for the factory only if they leave less than 90 degrees apart: at
        // 60 the cosine is 0.5 and it is asked, at 135 it is -0.71 and it isn't. With three, it is
        // asked whenever the last doesn't stand at right angles to the first.
        if (edges.size() == 2 ? cosine <= Constants::DOUBLE_EPS : std::abs(cosine) <= Constants::DOUBLE_EPS)
            return std::nullopt;
        std::vector<OwnerPtr<ILine3d>> axes;
        std::vector<ITavoFittingConnectFactory::CurveEnd> ends;
        for (const MepNetworkEdge* const edge : edges)
        {
            // Each axis starts in the vertex and runs outwards, whichever way the edge itself is
            // directed.
            const Vector3d farEnd = edge->GetStartVertex() == &vertex ? edge->GetEndPoint() : edge->GetStartPoint();
            axes.push_back(ILine3d::Create(vertex.GetPosition(), farEnd));
            // The ends only point to the lines, so axes has to live until the factory is done.
            ends.emplace_back(Converter::ToMepCurve(m_pDocument->GetElement(edge->GetCurveId())), axes.back().get());
        }
        std::vector<OwnerPtr<ILine3d>> lines;
        if (ends.size() == 2)
            factory->ConnectTwo(lines, ends[0], ends[1]);
        else
            factory->ConnectThree(lines, ends[0], ends[1], ends[2]);
        return lines;
    }

    // An elbow is left by its first curve through the extra one, a tee by its branch.
    void MepNetworkGraph::ImaginaryRebuild()
    {
        // Goes by index, as AddVertex makes the list longer during the loop, which would spoil
        // iterators.
        for (size_t i = 0; i < m_Vertices.size(); ++i) // new ones join them
        {
            MepNetworkVertex& vertex = *m_Vertices[i];
            const auto lines = AskConnectFactory(vertex);
            const std::vector<MepNetworkEdge*> edges = vertex.GetEdges();
            if (!lines || lines->size() != edges.size() + 1)
                continue;
            // The factory doesn't say which line is the extra one. It is the one that runs
            // parallel to none of the curves.
            const auto extra = std::ranges::find_if(*lines, [&](const OwnerPtr<ILine3d>& line) {
                return line && std::ranges::none_of(edges, [&](const MepNetworkEdge* edge) {
                           return Vector3dUtils::IsParallel(line->GetEndPoint() - line->GetStartPoint(), edge->GetDirection(), Constants::DOUBLE_EPS);
                       });
            });
            if (extra == lines->end())
                continue;
            Vector3d onFirst = (*extra)->GetStartPoint();
            Vector3d beyond = (*extra)->GetEndPoint();
            // The extra line may come in either direction, so it is turned to start on the first
            // curve.
            if (!edges.front()->IsPointOnEdge(onFirst))
                std::swap(onFirst, beyond);
            const bool isElbow = edges.size() == 2;
            MepNetworkEdge& left = isElbow ? *edges.front() : *edges.back();
            // For an elbow the added vertex sits on the first curve and the present one moves over
            // to the second. For a tee the present one stays on the main curve and the added one
            // goes to the branch.
            MepNetworkVertex* const added = AddVertex(MepNetworkVertexType::Fitting, isElbow ? onFirst : beyond, {});
            OwnerPtr<MepNetworkEdge> rest = left.SplitAt(added);
            if (!rest)
                continue;
            rest->TakeOver(left);
            vertex.SetPosition(isElbow ? beyond : onFirst);
            added->SetNeedsNewFitting(true);
            m_Edges.push_back(std::move(rest));
        }
    }

    // Between two ends that face each other, halfway: the present one, or one by the routing preferences of the curve at the first.
    std::optional<std::pair<const TavoFittingGrep*, Matrix4d>> MepNetworkGraph::FindTransition(const MepNetworkEdge& edge, const FittingJoint& curveEnd,
                                                                                               const FittingJoint& other, const IMepFitting* present) const
    {
        const IMepCurveType* const curveType = GetCurveType(*m_pDocument, edge);
        if (!curveType)
            return std::nullopt;
        // With a present transition only its own type is tried. Otherwise the types that the
        // routing preferences offer are tried in turn, and the first that fits is taken.
        for (const ElementId& typeId : present ? std::vector{present->GetElement()->GetBasicInformation()->GetTypeId()}
                                               : TavoFittingUtils::ChooseTypes(*curveType, Group::Transitions, {curveEnd, other}))
            for (const bool isTurned : {false, true}) // its first end may have the other's shape
            {
                // The shape's first connector has to meet the first of these, so the second try
                // swaps the ends. This matters where a round end meets a rectangular one.
                const FittingJoints joints{isTurned ? other : curveEnd, isTurned ? curveEnd : other};
                const auto* const type = ObjectCast<IInstanceType>(std::as_const(*m_pDocument).GetElement(typeId));
                const TavoFittingGrep* const grep = type ? TavoFittingGrepFactory::Get()->GetFittingGRep(type, joints, present) : nullptr;
                const std::optional<Matrix4d> motion = grep ? FittingGeometry::GetMotion(FittingPartType::Transition, grep->Connectors, joints) : std::nullopt;
                // A type may not come in the sizes asked for, so the placed shape is measured
                // against both ends. This is done after the motion, because the way the section is
                // turned decides whether width is held against height.
                if (motion && IsOfOneSize(Transform(*grep->Connectors[0], *motion), *joints[0]) &&
                    IsOfOneSize(Transform(*grep->Connectors[1], *motion), *joints[1]))
                    return std::pair(grep, *motion);
            }
        return std::nullopt;
    }

    // Between the fitting's connector and its curve, where their sizes differ.
    bool MepNetworkGraph::AddTransition(const MepNetworkEdge& edge, const FittingJoint& curveEnd, const FittingJoint& connector, const IMepFitting* present,
                                        MepNetworkFitting& fitting) const
    {
        if (!DoSectionsFit(curveEnd, connector))
            return false;
        // Holds as long as no transition comes between, and is overwritten below if one does.
        fitting.CurveEnds[&edge] = connector.Point;
        if (IsOfOneSize(curveEnd, connector))
            return true;
        FittingJoint ends[] = {curveEnd, connector};
        // FindTransition wants two ends that face each other in one place. The curve's end and the
        // connector both look away from the fitting, so the connector's direction is reversed.
        ends[0].Point = connector.Point;
        ends[1].Away = -connector.Away;
        const auto transition = FindTransition(edge, ends[0], ends[1], present);
        if (!transition)
            return false;
        const auto& [grep, motion] = *transition;
        // The room that the transition takes along the curve, measured between its two connectors.
        const Vector3d length = connector.Away * (grep->Connectors[1]->Point - grep->Connectors[0]->Point).GetLength();
        // It was placed with its middle on the connector, so it is pushed out by half its length.
        // At a length of 300 it moves by 150, then reaches from 0 to 300, and the curve begins at
        // 300.
        fitting.Parts.emplace_back(grep, motion * Matrix4d::MakeTranslate(length * 0.5));
        fitting.CurveEnds[&edge] = connector.Point + length;
        return true;
    }

    // Between curves that come to have different sizes a transition takes the place of the union.
    bool MepNetworkGraph::ReplaceUnion(const MepNetworkVertex& vertex, const std::vector<const MepNetworkEdge*>& edges, const FittingJoints& joints,
                                       MepNetworkFitting& fitting) const
    {
        // The routing preferences need a curve, so the first place that has an edge is used. The
        // other end may lack one, as only its joint is needed.
        const size_t first = edges[0] ? 0 : 1;
        // No present fitting is passed on: the union's type would otherwise be the only one tried.
        const auto transition = FindTransition(*edges[first], *joints[first], *joints[1 - first], nullptr);
        if (!transition)
            return false;
        fitting.Parts.push_back(*transition);
        fitting.ReplacedIds.insert(vertex.GetOwnerId());
        // FindTransition may have swapped the ends, so index 0 of the shape needn't belong to the
        // first curve. Each connector goes to the curve that leads the same way, which a positive
        // dot product shows.
        for (const std::optional<FittingJoint>& connector : Transform(transition->first->Connectors, transition->second))
            for (size_t i = 0; i < edges.size(); ++i)
                if (edges[i] && connector->Away.Dot(joints[i]->Away) > 0)
                    fitting.CurveEnds[edges[i]] = connector->Point;
        return true;
    }
} // namespace tavo
