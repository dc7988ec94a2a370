/*
 * Builds fittings between connector ends. Each New method tests the geometry of its ends and hands
 * them, in order, to NewFitting, which checks that they are free, asks ChooseTypes for candidates
 * and tries these one at a time in NewFittingOfType. A trial creates, sizes and places a real
 * fitting and compares its connector i with end i, so the order of the ends matters throughout.
 * Curves are moved and connected only after each pair has passed; otherwise the trial is deleted.
 * Failures end in Refuse, which hands over the reason or shows it.
 */
#include "TavoModelInterface/TavoFittingUtils.h"

#include <algorithm>
#include <set>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/ITavoFittingConnectFactory.h"
#include "TavoModelInterface/Neighbours/FittingJoint.h"
#include "TavoModelInterface/Neighbours/FittingPlacement.h"
#include "TavoModelInterface/Neighbours/RefusalReason.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;
    using Group = RoutingPreferenceRuleGroupType;
    using Ends = std::vector<IConnector*>;

    namespace
    {
        constexpr const wchar_t* NoType = L"布管系统配置中没有合适的管件";
        constexpr const wchar_t* Apart = L"轴线不相交，无法连接";

        // Null until Set is called. Only the bare pointer is kept, and nothing here deletes it, so
        // the factory has to outlive its use.
        ITavoFittingConnectFactory* s_pConnectFactory = nullptr;

        // None for one of a linked document, which keeps its place.
        IMepCurve* GetCurve(const IConnector* end)
        {
            return end->IsInLinkDocument() ? nullptr : Converter::ToMepCurve(const_cast<IElement*>(end->GetOwnerElement()));
        }

        // Where a linked end keeps its place, only what lies in line with it comes there.
        bool AreInLineAcrossLink(const IConnector& first, const IConnector& second)
        {
            const IDocument& project = ConnectorUtils::GetProject(first, second);
            // Both axes are turned into the project's coordinates first, since the raw coordinates
            // of connectors from two documents can't be compared.
            const auto getAxis = [&](const IConnector& end) { return ConnectorUtils::GetCoordinateIn(project, end).GetZ(); };
            return ConnectorUtils::GetIdIn(project, *first.GetOwnerElement()).IsValid() &&
                   ConnectorUtils::GetIdIn(project, *second.GetOwnerElement()).IsValid() &&
                   Vector3dUtils::IsParallel(getAxis(first), getAxis(second), TavoConstants::MaxJointAngle);
        }

        bool AreFree(const Ends& ends)
        {
            std::set<const IElement*> elements; // each end needs one of its own: the two of a curve would come past each other
            // The test runs from the front, so ends.front() has passed its own null test before a
            // later end is compared with it. The insert yields false for an owner already seen,
            // which turns down two ends of one element.
            return std::ranges::all_of(ends, [&](const IConnector* end) {
                return end && !end->IsConnected() && end->GetOwnerElement() && elements.insert(end->GetOwnerElement()).second &&
                       (!ConnectorUtils::IsInTwoDocument(ends.front(), end) || AreInLineAcrossLink(*ends.front(), *end));
            });
        }

        bool HaveOneShape(const std::vector<FittingJoint>& joints)
        {
            // Joints without a section don't count, so a list in which none has a section also
            // passes as one shape.
            std::set<SectionType> shapes;
            for (const FittingJoint& joint : joints)
                if (joint.Section)
                    shapes.insert(joint.Section->GetSectionType());
            return shapes.size() < 2;
        }

        std::vector<FittingJoint> GetJoints(const Ends& ends, const IDocument* project)
        {
            // Keeps the order of the ends: joint i describes end i, and the front and back joints
            // are later read as first end and branch.
            std::vector<FittingJoint> joints;
            for (const IConnector* const end : ends)
                joints.push_back(FittingJoint::To(*end, project));
            return joints;
        }

        // Of cable trays: a fitting opens to where they open, and so there is one for each way to leave the first.
        enum class Leaving
        {
            Aside,
            TowardsOpenSide,
            AwayFromOpenSide
        };

        Leaving GetLeaving(const FittingJoint& first, const FittingJoint& other)
        {
            // Compares how far the other end leaves along Up with how far it leaves sideways,
            // along Up x Away; a tie counts as Aside. With Up (0,0,1) and Away (1,0,0) the
            // sideways axis is (0,1,0). Another end going (0,0.6,0.8) has 0.8 against 0.6 and
            // leaves TowardsOpenSide; (0,0.6,-0.8) leaves AwayFromOpenSide.
            const double upwards = other.Away.Dot(first.Up);
            if (!first.IsOfTray || std::abs(upwards) <= std::abs(other.Away.Dot(first.Up.Cross(first.Away))))
                return Leaving::Aside;
            return upwards > 0 ? Leaving::TowardsOpenSide : Leaving::AwayFromOpenSide;
        }

        Group GetGroupOfLeaving(Group group, const std::vector<FittingJoint>& joints)
        {
            // Only elbows and junctions have vertical variants. Front and back are the two ends of
            // an elbow, or the first run end and the branch of a tee; the list must not be empty
            // for these groups.
            const Leaving leaving = group == Group::Elbows || group == Group::Junctions ? GetLeaving(joints.front(), joints.back()) : Leaving::Aside;
            if (leaving == Leaving::Aside)
                return group;
            const bool isUpwards = leaving == Leaving::TowardsOpenSide;
            if (group == Group::Elbows)
                return isUpwards ? Group::VerticalInsideBends : Group::VerticalOutsideBends;
            return isUpwards ? Group::VerticalUpwardJunctions : Group::VerticalDownwardJunctions;
        }

        // Whose end can be drawn out and back. An arc there would turn away from the fitting.
        const IMepCurve* GetStretchingCurve(const IConnector& end)
        {
            const IMepCurve* const curve = GetCurve(&end);
            if (!curve || TavoMepCurveUtils::IsStraight(curve))
                return curve;
            const std::vector<OwnerPtr<ICurve3d>> path = TavoElementUtils::GetPositionPath(curve->GetElement());
            // Connector 0 sits on the first piece of the path and the other end on the last. A
            // bent curve can therefore still be stretched at an end where its outermost piece is a
            // line.
            const bool isAtArc = !path.empty() && (end.GetConnectorId() == 0 ? path.front() : path.back())->GetCurveType() == ICurve3d::ArcType;
            return isAtArc ? nullptr : curve;
        }

        // Where the piece begins that leads to this end: at the curve's other end, but for a bent path.
        Vector3d GetFarEnd(const IMepCurve& curve, int32_t endId)
        {
            if (TavoMepCurveUtils::IsStraight(&curve))
                return endId == 0 ? curve.GetEndPoint() : curve.GetStartPoint();
            const std::vector<OwnerPtr<ICurve3d>> path = TavoElementUtils::GetPositionPath(curve.GetElement());
            // For a path A-B, B-C, C-D, end 0 moves A and the fixed point is B; the other end
            // moves D and the fixed point is C.
            return path.empty() ? Vector3d() : endId == 0 ? path.front()->GetEndPoint() : path.back()->GetStartPoint();
        }

        // What is joined along the curve has to stay on it.
        bool HasRoomForJoints(const IConnector& end, const Vector3d& point)
        {
            const Vector3d outwards = end.GetCoordinate().GetZ();
            return std::ranges::none_of(ConnectorUtils::GetAllConnectors(end.GetOwnerElement()), [&](const IConnector* connector) {
                // Measures along the outward axis from each connected side connector to the new
                // end. With the axis along +X, a connector at x = 500 and a new end at x = 480,
                // the result is -20: the end would be drawn in past the connector, so there is no
                // room.
                return connector && connector->GetConnectorType() == ConnectorType::Curve && connector->IsConnected() &&
                       (point - connector->GetCoordinate().GetOrigin()).Dot(outwards) < TavoConstants::MinMepCurveLength;
            });
        }

        // Whether the end can come to a connector of the fitting: a curve neither runs backwards nor gets too short. It faces the fitting, but for what
        // nobody sees, or may be bent there like any joint.
        bool CanReach(const IConnector& end, const IConnector& own, bool canBend)
        {
            // The end may belong to a linked document, so it is brought into the coordinates of
            // the fitting's document before the two are compared.
            const Coordinate3d present = ConnectorUtils::GetCoordinateIn(*own.GetOwnerElement()->GetDocument(), end);
            const Coordinate3d connector = own.GetCoordinate();
            const Vector3d point = connector.GetOrigin();
            const IMepCurve* const curve = GetStretchingCurve(end);
            // Without a curve to stretch, the far end is a made-up point one step behind the
            // connector against the end's direction. The angle test below then compares the two
            // directions alone.
            const Vector3d farEnd = curve ? GetFarEnd(*curve, end.GetConnectorId()) : point - present.GetZ();
            // For small angles, offset divided by length is the angle in radians, so a long piece
            // may deviate less than a short one for the same sideways offset. The lower bound on
            // the distance keeps the divisor from reaching zero.
            const double unseenAngle =
                curve ? TavoConstants::MaxUnseenOffset / std::max(Vector3dUtils::Distance(farEnd, point), TavoConstants::MinMepCurveLength) : 0;
            // The clamp keeps a very long curve from being refused for mere rounding, and a very
            // short one from bending more than a joint may.
            const double allowedAngle =
                canBend ? TavoConstants::MaxJointAngle : std::clamp(unseenAngle, TavoConstants::TavoAngleRadianTolerance, TavoConstants::MaxJointAngle);
            if (Vector3dUtils::GetAngle(farEnd - point, connector.GetZ()) > allowedAngle)
                return false;
            // An end that can't be stretched, such as that of a device, a linked element or an
            // arc, stays where it is, so the connector has to land on it.
            if (!curve)
                return Vector3dUtils::IsEqual(present.GetOrigin(), point, TavoConstants::TavoLengthTolerance);
            // The length is taken along the end's present direction and not as a plain distance. A
            // far end that would come to lie on the wrong side of the point gives a negative
            // length instead of passing as a long curve.
            const double length = (farEnd - point).Dot(-present.GetZ());
            return TavoMepCurveUtils::HasAllowedLength(length) && HasRoomForJoints(end, point);
        }

        bool PutEnd(const IConnector& end, const Vector3d& point)
        {
            IMepCurve* const curve = GetCurve(&end);
            // An end without an editable curve counts as done, because CanReach has already made
            // sure that the connector lies on it. An end already in place is not written again.
            if (!curve || Vector3dUtils::IsEqual(end.GetCoordinate().GetOrigin(), point, Constants::DOUBLE_EPS))
                return true;
            return end.GetConnectorId() == 0 ? curve->SetStartPoint(point) : curve->SetEndPoint(point);
        }

        const IConnector* FindCurveEnd(const Ends& ends)
        {
            // Takes the first match, so the order of the ends decides whose type and routing
            // preferences are used. GetCurve dereferences each end, so null ends have to be turned
            // down before.
            const auto ofCurve = std::ranges::find_if(ends, [](const IConnector* end) { return GetCurve(end) != nullptr; });
            return ofCurve == ends.end() ? nullptr : *ofCurve;
        }

        IMepFitting* Refuse(const wchar_t* reason, const Ends& ends, RefusalReason* taker)
        {
            RefusalReason refusal{reason, {}};
            const IDocument* document = nullptr;
            // Null ends are allowed here, since they are one of the causes for a refusal. The
            // document kept for showing the message is that of the last end with an owner.
            for (const IConnector* const end : ends)
                if (const IElement* const element = end ? end->GetOwnerElement() : nullptr)
                {
                    refusal.ElementIds.insert(element->GetElementId());
                    document = element->GetDocument();
                }
            // A caller that passes a taker gets the reason and the user sees nothing. With neither
            // a taker nor an end with an owner, the refusal is silent. The result is null in each
            // case, so that callers can return it directly.
            if (taker)
                *taker = refusal;
            else if (document)
                refusal.Show(*document);
            return nullptr;
        }

        // Null, with the reason, and nothing left of it where it doesn't suit the ends.
        IMepFitting* NewFittingOfType(const ElementId& typeId, const Ends& ends, const wchar_t*& reason)
        {
            // NewFitting has already found a curve among these ends, so neither this connector nor
            // its curve is null. It supplies the document and the associated plane.
            const IConnector* const ofCurve = FindCurveEnd(ends);
            const IMepCurve* const curve = GetCurve(ofCurve);
            IDocument* const document = ofCurve->GetOwnerElement()->GetDocument();
            const IElement* const type = document->GetElement(typeId);
            // Leaves the reason as it was, so that an id without an element doesn't hide why an
            // earlier candidate failed.
            if (!type)
                return nullptr;

            MepInstanceInput input;
            input.Document = document;
            input.InstanceTypeId = typeId;
            input.AssociatedPlaneId = curve->GetAssociatedPlaneId();
            input.CategoryUid = type->GetBasicInformation()->GetCategoryUid();
            input.Position = ends.front()->GetCoordinate().GetOrigin();
            IMepFitting* const fitting = IMepFitting::Create(input);
            if (!fitting)
                return nullptr;

            // The connectors and their places are those of the family's size.
            const std::vector<const IConnector*> partners(ends.begin(), ends.end());
            fitting->Regenerate();
            FittingPlacement::Resize(fitting, partners);
            // The connectors have to follow the new size before the fitting is placed by them and
            // before they are compared with the ends below.
            fitting->Regenerate();
            FittingPlacement::Place(fitting, partners);

            Ends own;
            // Connector i of the family is paired with end i. The families have to number their
            // connectors in the order of the ends: the run first, then the branches.
            for (size_t i = 0; i < ends.size(); ++i)
                own.push_back(ConnectorUtils::GetConnector(*fitting, static_cast<int32_t>(i)));
            const bool isStraight = !FittingPartTypeUtils::IsElbowFitting(fitting); // from its first end to the second
            // A family that lacks one of the connectors ends the trial here: with a reason set,
            // the loop below doesn't run and so doesn't dereference the null.
            reason = std::ranges::find(own, nullptr) == own.end() ? nullptr : NoType;
            // Stops at the first reason. Only the first two connectors of a fitting that isn't an
            // elbow may bend at the joint; elbows and branches have to be faced within the unseen
            // angle.
            for (size_t i = 0; i < ends.size() && !reason; ++i)
                reason = !CanReach(*ends[i], *own[i], isStraight && i < 2)     ? RefusalReason::NoRoom
                         : !TavoFittingUtils::DoSectionsFit(*ends[i], *own[i]) ? L"截面不匹配，无法连接"
                                                                               : nullptr;
            if (reason)
            {
                // No curve has been moved or connected yet, so deleting the fitting is all it
                // takes to undo the trial.
                document->DeleteElement(fitting->GetElementId());
                return nullptr;
            }
            for (size_t i = 0; i < ends.size(); ++i)
            {
                // The end is moved first, so that the two connectors meet in one point when they
                // are connected.
                PutEnd(*ends[i], own[i]->GetCoordinate().GetOrigin());
                own[i]->ConnectTo(ends[i]);
            }
            return fitting;
        }

        IMepFitting* NewFitting(Group group, const Ends& ends, RefusalReason* refusal)
        {
            // Has to come first: it turns down null ends, which the steps below dereference.
            if (!AreFree(ends))
                return Refuse(L"连接点已连接，或属于同一构件", ends, refusal);
            const IConnector* const ofCurve = FindCurveEnd(ends);
            // The edit step is announced before the first trial, because each trial already
            // changes the document by creating an element.
            if (ofCurve)
                TransactionSteps::BeforeEdit(ofCurve->GetOwnerElement()->GetDocument());
            const IMepCurveType* const curveType = ofCurve ? std::as_const(*GetCurve(ofCurve)).GetMepCurveType() : nullptr;
            // Stays as it is when there is no curve type or no candidate. Otherwise trials
            // overwrite it, and the user gets the reason of the last one that set any.
            const wchar_t* reason = NoType;
            if (!curveType)
                return Refuse(reason, ends, refusal);
            const std::vector<FittingJoint> joints = GetJoints(ends, ofCurve->GetOwnerElement()->GetDocument());
            // Candidates are tried in the order of ChooseTypes, and the first that suits the ends
            // wins.
            for (const ElementId& typeId : TavoFittingUtils::ChooseTypes(*curveType, group, joints))
            {
                if (IMepFitting* const fitting = NewFittingOfType(typeId, ends, reason))
                    return fitting;
                // If the ends are round and rectangular but the family has its rectangular
                // connector first, the trial above pairs round with rectangular and fails.
                // Swapping the ends pairs like with like.
                if (group == Group::Transitions && !HaveOneShape(joints))
                    if (IMepFitting* const fitting = NewFittingOfType(typeId, {ends[1], ends[0]}, reason)) // its first end may have the other's shape
                        return fitting;
            }
            return Refuse(reason, ends, refusal);
        }

        // All in one point, as far as one sees: where a branch leaves the run.
        bool DoAxesMeet(const Ends& ends)
        {
            if (std::ranges::find(ends, nullptr) != ends.end())
                return false;
            const Coordinate3d run = ends.front()->GetCoordinate();
            const Coordinate3d branch = ends.back()->GetCoordinate();
            // Only the first and the last end determine the point; the ends between are measured
            // against it below. Without such a point the axes don't meet.
            const std::optional<Vector3d> point = TavoMathUtils::GetNearestPoint(run.GetOrigin(), run.GetZ(), branch.GetOrigin(), branch.GetZ());
            return point && std::ranges::all_of(ends, [&](const IConnector* end) {
                       // The length of the cross product with a unit axis is the distance of the
                       // point from that axis. With the axis (1,0,0) and a difference of (300,2,0)
                       // the product is (0,0,-2): 2 off the axis, however far along it.
                       return (*point - end->GetCoordinate().GetOrigin()).Cross(end->GetCoordinate().GetZ()).GetLength() <= TavoConstants::MaxUnseenOffset;
                   });
        }
    } // namespace

    ITavoFittingConnectFactory* ITavoFittingConnectFactory::Get()
    {
        return s_pConnectFactory;
    }

    void ITavoFittingConnectFactory::Set(ITavoFittingConnectFactory* factory)
    {
        s_pConnectFactory = factory;
    }

    bool TavoFittingUtils::DoSectionsFit(const IConnector& end, const IConnector& own)
    {
        // Connectors of different domains leave the section null and so never fit, even with equal
        // shapes.
        const OwnerPtr<ISectionData> section = end.GetConnectorDomain() == own.GetConnectorDomain() ? end.GetSectionData() : nullptr;
        const OwnerPtr<ISectionData> ownSection = own.GetSectionData();
        if (!section || !ownSection || section->GetSectionType() != ownSection->GetSectionType())
            return false;
        // A round section looks the same however it is turned, so the turn is asked for other
        // shapes only. Sizes are not compared here.
        return section->GetSectionType() == SectionType::Round || ConnectorUtils::GetSectionTurn(own, end) != ConnectorUtils::SectionTurn::Twisted;
    }

    std::vector<ElementId> TavoFittingUtils::ChooseTypes(const IMepCurveType& curveType, Group group, const std::vector<FittingJoint>& joints)
    {
        const IRoutingPreferenceManager* const preferences = curveType.GetRoutingPreferenceManager();
        if (!preferences)
            return {};
        std::vector<RoutingCondition> conditions; // a diameter, or a width
        // A round 200 and a rectangular 300 x 150 give the conditions 200 and 300. Joints without
        // a section add none.
        for (const FittingJoint& joint : joints)
            if (joint.Section)
                conditions.emplace_back(joint.Section->GetSectionType() == SectionType::Round ? joint.Section->GetDiameter() : joint.Section->GetWidth());
        // One shape, or a group other than transitions, leaves the choice to the preferences and
        // gives exactly one id. NewFittingOfType turns it down if it names no element.
        if (group != Group::Transitions || HaveOneShape(joints))
            return {preferences->GetMepPartId(GetGroupOfLeaving(group, joints), RoutingConditions(conditions))};
        std::vector<ElementId> types;
        for (int32_t i = 0; i < preferences->GetNumberOfRules(group); ++i)
        {
            const IRoutingPreferenceRule* const rule = preferences->GetRule(group, i);
            const IPrimarySizeCriterion* const criterion = rule && rule->GetNumberOfCriteria() > 0 ? rule->GetCriterion(0) : nullptr;
            // Keeps each rule whose first criterion covers all sizes, limits included. For 200 and
            // 300 a range of 100 to 320 is kept and one of 100 to 250 is dropped. GetDiameter also
            // returns the widths put in above.
            if (criterion && std::ranges::all_of(conditions, [&](const RoutingCondition& condition) {
                    return condition.GetDiameter() >= criterion->GetMinimumSize() && condition.GetDiameter() <= criterion->GetMaximumSize();
                }))
                types.push_back(rule->GetMEPPartId());
        }
        return types;
    }

    // The branch goes on from the first end of the run like a bend: up it opens back to there, down away from there.
    bool TavoFittingUtils::IsRunTurned(const FittingJoint& run1, const FittingJoint& branch)
    {
        const Leaving leaving = GetLeaving(run1, branch);
        // With the run going (1,0,0), open to (0,0,1), and a branch going (0,0,1), a branch that
        // opens to (1,0,0) is in order, while one that opens to (-1,0,0) is turned. Aside, which
        // includes all that isn't a tray, is never turned.
        return leaving != Leaving::Aside && (branch.Up.Dot(run1.Away) > 0) != (leaving == Leaving::TowardsOpenSide);
    }

    IMepFitting* TavoFittingUtils::NewElbowFitting(IConnector* first, IConnector* second, RefusalReason* refusal)
    {
        // Axes that miss each other are refused here, before an edit step is announced or a
        // fitting is tried.
        return TavoMathUtils::HasIntersectPoint(first, second) ? NewFitting(Group::Elbows, {first, second}, refusal) : Refuse(Apart, {first, second}, refusal);
    }

    IMepFitting* TavoFittingUtils::NewTeeFitting(IConnector* run1, IConnector* run2, IConnector* branch, RefusalReason* refusal)
    {
        // Also false for a null end, so the dereferences below are reached with three valid
        // connectors.
        if (!DoAxesMeet({run1, run2, branch}))
            return Refuse(Apart, {run1, run2, branch}, refusal);
        // Exchanges only the local pointers. The other run end then becomes the front one, which
        // is paired with the family's first connector.
        if (IsRunTurned(FittingJoint::To(*run1), FittingJoint::To(*branch)))
            std::swap(run1, run2);
        return NewFitting(Group::Junctions, {run1, run2, branch}, refusal);
    }

    IMepFitting* TavoFittingUtils::NewCrossFitting(IConnector* run1, IConnector* run2, IConnector* branch1, IConnector* branch2, RefusalReason* refusal)
    {
        const Ends ends{run1, run2, branch1, branch2};
        // The meeting point comes from run1 and branch2; run2 and branch1 then have to pass within
        // the unseen offset of it.
        return DoAxesMeet(ends) ? NewFitting(Group::Crosses, ends, refusal) : Refuse(Apart, ends, refusal);
    }

    IMepFitting* TavoFittingUtils::NewTransitionFitting(IConnector* ofCurve, IConnector* other, RefusalReason* refusal)
    {
        // Ends of two documents skip the parallel test, as their coordinates differ; AreFree
        // compares them later in the project's coordinates. Parallel axes may still lie beside
        // each other, and CanReach decides whether the curves get to the fitting.
        if (!ofCurve || !other ||
            (!ConnectorUtils::IsInTwoDocument(ofCurve, other) &&
             !Vector3dUtils::IsParallel(ofCurve->GetCoordinate().GetZ(), other->GetCoordinate().GetZ(), TavoConstants::MaxJointAngle)))
            return Refuse(Apart, {ofCurve, other}, refusal);
        return NewFitting(Group::Transitions, {ofCurve, other}, refusal);
    }
} // namespace tavo
