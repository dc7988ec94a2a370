/*
 * Brings fittings to what they are joined to, and then brings curves, transitions and neighbours
 * to the fittings. For each connector a target is worked out first, with allowance for curves that
 * were turned about their ends; sizes and motion both come from these targets. Nothing is
 * remembered between calls: each step reads the elements as they are, so sizes have to be written
 * and regenerated before a fitting is placed, and curve ends follow after that. Partners are
 * listed by the fitting's connector ids, with null where nothing is joined.
 */
#include "TavoModelInterface/Neighbours/FittingPlacement.h"

#include <algorithm>
#include <cmath>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/ICoilPipe.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/Neighbours/FittingGeometry.h"
#include "TavoModelInterface/Neighbours/FittingSizeSource.h"
#include "TavoModelInterface/Neighbours/FittingSizes.h"
#include "TavoModelInterface/Neighbours/FollowingMoves.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        using Partners = FittingPlacement::Partners;

        // The end of the curve behind transitions; null when there are none, or something else is behind them.
        const IConnector* GetCurveEndBehindTransitions(const IConnector* partner)
        {
            if (ConnectorUtils::IsLinked(*partner) || !FittingPartTypeUtils::IsTransitionFitting(ConnectorUtils::GetFitting(partner)))
                return nullptr;
            // The partner's own partner is the fitting's connector. Starting there passes the
            // whole row of transitions, not only the first.
            const IConnector* const behind = ConnectorUtils::GetConnectedConnectorSkipTransition(partner->GetConnectedConnector());
            return behind && Converter::ToMepCurve(behind->GetOwnerElement()) ? behind : nullptr;
        }

        double GetDistanceToAxis(const Vector3d& point, const FittingJoint& joint)
        {
            // The direction has unit length, so the cross product is the distance aside: a point 3
            // along and 4 aside gives 4.
            return (point - joint.Point).Cross(joint.Away).GetLength();
        }

        Vector3d GetFarEnd(const IMepCurve& curve, const IConnector& end)
        {
            return end.GetConnectorId() == 0 ? curve.GetEndPoint() : curve.GetStartPoint();
        }

        // Puts the joint of a transition with a straight curve where that will come to from what keeps its place at the other end: by the curve's
        // present direction the transition would swing to and fro.
        void AlignWithFixedEnd(FittingJoint& joint, const IConnector& curveEnd, const FittingJoint& fixed)
        {
            const IMepCurve* const curve = ConnectorUtils::IsLinked(curveEnd) ? nullptr : Converter::ToMepCurve(curveEnd.GetOwnerElement());
            // Only a curve that can still give way is aligned, and only to an end that is fixed.
            // That makes at most one of a transition's two joints change.
            if (!curve || joint.IsFixed || !fixed.IsFixed || Vector3dUtils::IsParallel(joint.Away, fixed.Away, FittingGeometry::LeastTurn) ||
                GetDistanceToAxis(joint.Point, fixed) > TavoConstants::MaxUnseenOffset) // the transition bridges that
                return;
            // The line that the curve will take once it ends at the fixed joint. If its far end
            // lies behind the joint, the direction would flip, and the joint stays as it is.
            const Vector3d way = (GetFarEnd(*curve, curveEnd) - fixed.Point).Normalize();
            if (way.Dot(joint.Away) <= 0)
                return;
            joint.Away = way;
            joint.Point = fixed.Point + TavoMathUtils::GetProjectVector(joint.Point - fixed.Point, way);
        }

        // Coil pipes keep their path beside a transition. Of curves that are bent at their joint the first takes it up, so that the other one stays.
        void HoldCurve(FittingJoints& targets, const Partners& partners)
        {
            const auto isCoilPipe = [&](size_t i) { return Converter::ToCoilPipe(partners[i]->GetOwnerElement()) != nullptr; };
            const bool isBent = Converter::ToMepCurve(partners[0]->GetOwnerElement()) && Converter::ToMepCurve(partners[1]->GetOwnerElement()) &&
                                !Vector3dUtils::IsParallel(targets[0]->Away, targets[1]->Away, TavoConstants::TavoAngleRadianTolerance);
            // A fixed joint decides the motion later on, and AlignWithFixedEnd turns the other one
            // towards it. A coil pipe at joint 0 goes before one at joint 1. Straight curves in
            // line leave both joints free.
            if (isCoilPipe(0))
                targets[0]->IsFixed = true;
            else if (isBent || isCoilPipe(1))
                targets[1]->IsFixed = true;
        }

        // Where the connectors come to lie. A curve that was turned about its end, also one behind a transition, can miss the axes of
        // the others. Its far end holds then, and it comes to the elbow's other axis, or as a branch to the run.
        FittingJoints GetTargets(const IMepFitting& fitting, const Partners& directPartners)
        {
            // A copy, since entries are replaced by curve ends behind transitions. The sections at
            // the end still need the direct partners.
            Partners partners = directPartners;
            FittingJoints targets(partners.size());
            const auto has = [&](size_t i) { return i < targets.size() && targets[i]; };
            const FittingPartType partType = fitting.GetFittingPartType();
            const bool isElbow = FittingPartTypeUtils::IsElbowFitting(partType);
            const bool isTransition = FittingPartTypeUtils::IsTransitionFitting(partType);
            const bool hasBranches = FittingPartTypeUtils::IsTeeOrCrossFitting(partType);
            for (size_t i = 0; i < partners.size(); ++i)
            {
                // Such entries stay empty, and the later steps have to ask before they use them.
                if (!partners[i] || !ConnectorUtils::GetConnector(fitting, i))
                    continue;
                targets[i] = FittingJoint::To(*partners[i], fitting.GetOwnerElement()->GetDocument());
                if (ConnectorUtils::IsLinked(*partners[i]))
                    if (const std::optional<ConnectorUtils::Anchor> anchor = ConnectorUtils::GetAnchor(*ConnectorUtils::GetConnector(fitting, i)))
                        targets[i]->Point = anchor->Place;
                const IConnector* const end = isElbow || hasBranches ? GetCurveEndBehindTransitions(partners[i]) : nullptr;
                // Both directions lead from the fitting into the curve, so a transition in line
                // with its curve gives 0. So does a missing curve end, which is why the end can be
                // used freely after the check.
                const double turn = end ? Vector3dUtils::GetAngle(targets[i]->Away, -end->GetCoordinate().GetZ()) : 0;
                if (turn <= FittingGeometry::LeastTurn)
                    continue;
                // Both describe the place where transition and curve touch, once as the curve has
                // it and once as the transition does. The motion between them is what the
                // transition still has to do.
                const FittingJoint curveEnd = FittingJoint::To(*end), behind = FittingJoint::Of(*end->GetConnectedConnector());
                if (turn <= TavoConstants::MaxUnseenTurn && GetDistanceToAxis(behind.Point, curveEnd) > TavoConstants::MaxUnseenOffset)
                    continue; // it wasn't turned, but went aside, which the transition bridges
                const Matrix4d motion = FittingGeometry::GetShortestMotion(behind, curveEnd);
                // The transition hasn't moved yet. Its side towards the fitting is carried along
                // in advance, so that the fitting goes where the transition will be.
                const Vector3d point = Vector3dUtils::TransformPoint(targets[i]->Point, motion);
                targets[i] = curveEnd;
                targets[i]->Point = point;
                targets[i]->IsLoose = true;
                // From here on the curve stands for the transition, and its far end can be found.
                partners[i] = end;
            }
            if (isTransition && has(0) && has(1) && !targets[0]->IsFixed && !targets[1]->IsFixed)
                HoldCurve(targets, partners);
            const auto bringToAxis = [&](size_t i, const FittingJoint& other) {
                const IMepCurve* const curve = ConnectorUtils::IsLinked(*partners[i]) ? nullptr : Converter::ToMepCurve(partners[i]->GetOwnerElement());
                const std::optional<Vector3d> corner = TavoMathUtils::GetPassingPoint(other.Point, other.Away, targets[i]->Point, targets[i]->Away);
                // Linked partners and instances can't be turned about a far end, and axes that
                // already meet need no correction.
                if (!curve || !corner || FittingGeometry::GetMeetingPoint(*targets[i], other))
                    return;
                const Vector3d farEnd = GetFarEnd(*curve, *partners[i]);
                targets[i]->Point = *corner;
                // The curve is seen as already turned about its far end: with the corner at (0, 0,
                // 0) and the far end at (30, 40, 0) it leads along (0.6, 0.8, 0).
                targets[i]->Away = (farEnd - *corner).Normalize();
            };
            const auto getOwn = [&](size_t i) { return FittingJoint::Of(*ConnectorUtils::GetConnector(fitting, i)); };
            if (isElbow && has(0) && has(1))
                if (const std::optional<Vector3d> corner = FittingGeometry::GetMeetingPoint(getOwn(0), getOwn(1)))
                {
                    // The present corner still lies on the axis that didn't change, so the joint
                    // whose axis is farther from it is the turned one. With distances 0 and 3 that
                    // is joint 1, and joint 0 keeps its axis. Equal distances also choose joint 1.
                    const size_t turned = GetDistanceToAxis(*corner, *targets[0]) > GetDistanceToAxis(*corner, *targets[1]) ? 0 : 1;
                    bringToAxis(turned, *targets[1 - turned]);
                }
            if (const std::optional<FittingJoint> run = hasBranches ? FittingGeometry::GetRun(targets) : std::nullopt)
                for (const size_t branch : {2, 3})
                    if (has(branch))
                        bringToAxis(branch, *run);
            // It has to come after HoldCurve, which may have fixed one of the joints.
            if (isTransition && has(0) && has(1))
                for (const size_t i : {0, 1})
                    AlignWithFixedEnd(*targets[i], *partners[i], *targets[1 - i]);

            // Sections come last, because the steps above replace whole joints.
            for (size_t i = 0; i < targets.size(); ++i)
                if (targets[i])
                    FittingSizeSource::SetSection(*targets[i], fitting, i, directPartners);
            return targets;
        }

        bool MoveFitting(IMepFitting& fitting, const Matrix4d& motion)
        {
            const IElement* const element = std::as_const(fitting).GetElement();
            IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
            if (!position)
                return false;
            // A fitting that is already in place counts as moved successfully; only one without a
            // position fails.
            if (!motion.IsIdentity())
                position->Transform(motion);
            return true;
        }

        // Whether a size or an angle was changed that shifts the connector within its instance.
        bool IsShifted(const IConnector& connector)
        {
            const IConnector* const old = ConnectorUtils::GetFormer(connector);
            return old && !Vector3dUtils::IsEqual(old->GetBaseCoordinate().GetOrigin(), connector.GetBaseCoordinate().GetOrigin(), Constants::DOUBLE_EPS);
        }

        // Whether one of both was free when the transaction began. Either may have no former state: one that is drawn in the same transaction.
        bool IsBeingJoined(const IConnector& connector, const IConnector& partner)
        {
            return std::ranges::any_of(std::array{&connector, &partner}, [](const IConnector* end) {
                const IConnector* const old = ConnectorUtils::GetFormer(*end);
                return old && !old->GetConnectedElementId().IsValid();
            });
        }

        // From its middle to where its section ends at the latest.
        double GetReach(const IConnector& connector)
        {
            const OwnerPtr<ISectionData> section = connector.GetSectionData();
            // Half the diagonal: 300 x 400 without a diameter gives 250.
            return section ? std::hypot(section->GetDiameter(), section->GetWidth(), section->GetHeight()) / 2 : 0;
        }

        // Whether a transition makes up for it that the partner lies that far aside of a curve's end. Else the curve is to end there.
        bool IsLeftToTransition(const IConnector& end, const IConnector& partner, double aside)
        {
            const bool isEqual = FittingJoint::Of(end).HasSizeOf(FittingJoint::To(partner));
            // Beside anything but a device only the size counts. Different sizes get a transition
            // however far aside the partner lies, and with equal ones the curve ends at the
            // partner.
            if (!Converter::ToMepDevice(partner.GetOwnerElement()))
                return !isEqual;
            // While a device is being joined, the offset must also be small enough for the
            // sections to touch: with reaches of 250 and 100 it may be up to 350.
            if (IsBeingJoined(end, partner)) // who joins them is told where the curve can't end there
                return !isEqual && aside <= GetReach(end) + GetReach(partner);
            // At a joint with a device that existed before, a visible offset is left to a
            // transition even between equal sizes.
            return !isEqual || aside > TavoConstants::MaxUnseenOffset;
        }

        // A tee or cross gets longer or shorter when its run is bent in it. It moves then so that what is joined to its first end keeps its axis.
        void KeepFirstAxis(IMepFitting& fitting, const Partners& partners)
        {
            const FittingPartType partType = fitting.GetFittingPartType();
            const bool hasRun = FittingPartTypeUtils::IsTeeOrCrossFitting(partType);
            const IConnector* const end = ConnectorUtils::GetConnector(std::as_const(fitting), 0);
            if (!hasRun || !end || partners.size() < 2 || !partners[0] || !partners[1])
                return;
            const FittingJoint joint = FittingJoint::To(*partners[0], fitting.GetDocument());
            const Vector3d aside = FittingGeometry::GetSquarePart(joint.Point - end->GetCoordinate().GetOrigin(), joint.Away);
            // A fixed joint was already met by the motion. A greater offset is no mere change of
            // length, and the fitting stays where it was placed.
            if (!joint.IsFixed && aside.GetLength() <= TavoConstants::MaxUnseenOffset)
                MoveFitting(fitting, Matrix4d::MakeTranslate(aside));
        }

        // Of two instances that are joined directly, the one with the lower rank makes room.
        int GetRankOfPlace(const IElement& element)
        {
            const IMepFitting* const fitting = Converter::ToMepFitting(&element);
            // Accessories and valves give way to everything, other devices to nothing of lower
            // rank. Between them come plain fittings, transitions, and tees and crosses, in this
            // order.
            if (!fitting)
                return DeviceUtils::IsAccessoryOrValve(element.GetBasicInformation()->GetCategoryUid()) ? 0 : 4;
            if (FittingPartTypeUtils::IsTeeOrCrossFitting(fitting))
                return 3;
            return FittingPartTypeUtils::IsTransitionFitting(fitting) ? 2 : 1;
        }
    } // namespace

    bool FittingPlacement::Resize(IMepFitting* fitting, const Partners& partners)
    {
        if (!fitting)
            return false;
        const FittingSizes sizes = FittingSizes::For(*fitting, GetTargets(*fitting, partners));
        sizes.WriteTo(*fitting);
        // Tells whether there were sections to take over. The sizes are written in either case.
        return !sizes.Sections.empty();
    }

    bool FittingPlacement::Place(IMepFitting* fitting, const Partners& partners)
    {
        if (!fitting)
            return false;
        const FittingJoints targets = GetTargets(*fitting, partners);
        // Read from the connectors as they lie now, so after a change of size the fitting must be
        // regenerated before this.
        const FittingJoints own = FittingJoint::OfJoined(*fitting, targets);
        const std::optional<Matrix4d> motion = FittingGeometry::GetMotion(fitting->GetFittingPartType(), own, targets);
        return motion && MoveFitting(*fitting, *motion);
    }

    bool FittingPlacement::PlaceTap(IMepFitting* tap, const IConnector* mainPartner, const IConnector* branchPartner)
    {
        const IMepCurve* const main = mainPartner ? Converter::ToMepCurve(mainPartner->GetOwnerElement()) : nullptr;
        const IConnector* const connector = tap ? ConnectorUtils::GetConnector(std::as_const(*tap), 0) : nullptr;
        const IConnector* const branch = tap ? ConnectorUtils::GetConnector(std::as_const(*tap), 1) : nullptr;
        if (!main || !connector || !branch)
            return false;
        const Vector3d along = (main->GetEndPoint() - main->GetStartPoint()).Normalize();
        const Vector3d place = connector->GetCoordinate().GetOrigin();
        // Without a branch the tap keeps its place along the main curve and its direction, and is
        // only shifted square to the curve onto its axis.
        if (!branchPartner)
            return MoveFitting(*tap, Matrix4d::MakeTranslate(FittingGeometry::GetSquarePart(main->GetStartPoint() - place, along)));
        // On the main curve's axis, where the branch meets it or passes by: there the branch turns about its far end.
        FittingJoint branchJoint = FittingJoint::To(*branchPartner, std::as_const(*tap).GetOwnerElement()->GetDocument());
        const FittingJoint axis{main->GetStartPoint(), along, Vector3d()};
        // Serves where branch and main curve have no single nearest point. With the main curve
        // along X from (0, 0, 0), a branch joint at (7, 5, 0) gives (7, 0, 0).
        const Vector3d foot = main->GetStartPoint() + along * (branchJoint.Point - main->GetStartPoint()).Dot(along);
        const Vector3d origin = FittingGeometry::GetNearestPoint(axis, branchJoint).value_or(foot);
        const IMepCurve* const branchCurve = ConnectorUtils::IsLinked(*branchPartner) ? nullptr : Converter::ToMepCurve(branchPartner->GetOwnerElement());
        // A curve that ends at the tap will turn about its far end, so the tap already takes the
        // direction it will have then. Other partners keep their own.
        if (branchCurve && branchPartner->GetConnectorType() == ConnectorType::End)
            branchJoint.Away = (GetFarEnd(*branchCurve, *branchPartner) - origin).Normalize();
        const Vector3d ownAway = branch->GetCoordinate().GetZ();
        const Coordinate3d from(place, ownAway, connector->GetCoordinate().GetY());
        // The tap leads along the branch, and the Y axis of its connector 0 comes to lie along the
        // main curve, as far as that is square to the branch.
        const Coordinate3d to(origin, branchJoint.Away, FittingGeometry::GetSquarePart(along, branchJoint.Away));
        if (!MoveFitting(*tap, from.GetLocalMatrix() * to.GetWorldMatrix()))
            return false;
        // The main curve isn't pulled, hence the null in its place.
        PutCurveEndsOntoFitting({nullptr, branchPartner});
        return true;
    }

    // All take their angles and places before the first curve end is put onto its fitting: that pulls at the other end, too.
    void FittingPlacement::Turn(const std::vector<IMepFitting*>& fittings)
    {
        for (IMepFitting* const fitting : fittings)
            Resize(fitting, ConnectorUtils::GetPartners(*fitting));
        // Placing reads the fittings' own connectors, and these follow the new sizes and angles
        // only after regeneration.
        for (IMepFitting* const fitting : fittings)
            fitting->Regenerate();
        // Taps wait for the last pass: they depend on the axis of the main curve, not on a frame
        // of their joints.
        for (IMepFitting* const fitting : fittings)
            if (const Partners partners = ConnectorUtils::GetPartners(*fitting); !FittingPartTypeUtils::IsTapFitting(fitting) && Place(fitting, partners))
                KeepFirstAxis(*fitting, partners);
        for (IMepFitting* const fitting : fittings)
        {
            const Partners partners = ConnectorUtils::GetPartners(*fitting);
            if (FittingPartTypeUtils::IsTapFitting(fitting) && partners.size() == 2)
                PlaceTap(fitting, partners[0], partners[1]);
            PutCurveEndsOntoFitting(partners);
            TurnTransitions(partners);
        }
    }

    void FittingPlacement::TurnTransitions(const Partners& partners)
    {
        // Transitions joined in a ring would otherwise be walked round without end.
        std::set<const IConnector*> passed;
        for (const IConnector* partner : partners)
            while (partner && !ConnectorUtils::IsLinked(*partner) && FittingPartTypeUtils::IsTransitionFitting(ConnectorUtils::GetFitting(partner)))
            {
                const IConnector* const joined = partner->GetConnectedConnector();
                if (!joined || !passed.insert(partner).second)
                    break;
                const FittingJoint own = FittingJoint::Of(*partner);
                const FittingJoint target = FittingJoint::To(*joined);
                // A transition that already lies in line needs no turn, and the walk ends there.
                if (Vector3dUtils::GetAngle(own.Away, target.Away) <= FittingGeometry::LeastTurn)
                    break;
                auto& transition = const_cast<IMepFitting&>(*ConnectorUtils::GetFitting(partner));
                MoveFitting(transition, FittingGeometry::GetShortestMotion(own, target));
                // A transition has connectors 0 and 1, so this is the other side. What is joined
                // there comes next: a curve gets its end put on, a further transition is turned in
                // the next round.
                const IConnector* const far = ConnectorUtils::GetConnector(std::as_const(transition), 1 - partner->GetConnectorId());
                partner = far ? far->GetConnectedConnector() : nullptr;
                PutCurveEndsOntoFitting({partner});
            }
    }

    void FittingPlacement::MakeRoom(const IMepFitting& fitting, const Partners& partners)
    {
        const IElement* const element = fitting.GetOwnerElement();
        for (size_t i = 0; i < partners.size(); ++i)
        {
            const IConnector* const partner = partners[i];
            const IConnector* const own = partner ? ConnectorUtils::GetConnector(fitting, i) : nullptr;
            // Room is made only where two instances touch without a curve between them, and where
            // a size or angle has shifted one of the connectors.
            if (!own || !ConnectorUtils::IsJoinedDirectly(*own) || (!IsShifted(*own) && !IsShifted(*partner)))
                continue;
            const IElement* const other = partner->GetOwnerElement();
            const Coordinate3d place = partner->GetCoordinate();
            // Only the part along the partner's axis counts: from (10, 0, 0) to (12, 3, 0) along X
            // the way is (2, 0, 0).
            const Vector3d way = TavoMathUtils::GetProjectVector(own->GetCoordinate().GetOrigin() - place.GetOrigin(), place.GetZ());
            if (way.IsZero(Constants::DOUBLE_EPS))
                continue;
            const bool isOtherFirst = GetRankOfPlace(*other) <= GetRankOfPlace(*element);
            // The lower rank tries first, and at equal rank the partner. If its moves aren't
            // sound, the other one goes the opposite way, which closes the same gap. If neither
            // can, both stay.
            for (const bool isOther : {isOtherFirst, !isOtherFirst})
            {
                const FollowingMoves following({{isOther ? other : element, isOther ? way : -way}}, {isOther ? element : other});
                if (!following.AreAllSound())
                    continue;
                following.CarryOut();
                break;
            }
        }
    }

    void FittingPlacement::BringPartnersAside(const IMepFitting& fitting, const Partners& partners)
    {
        // Only a linked partner makes this necessary: it can't come to the fitting, so the other
        // partners have to follow.
        if (std::ranges::none_of(partners, [](const IConnector* partner) { return partner && ConnectorUtils::IsLinked(*partner); }))
            return;
        for (size_t i = 0; i < partners.size(); ++i)
        {
            const IConnector* const partner = partners[i];
            // A partner that is joined along its length, not at an end, is left alone as well.
            if (!partner || ConnectorUtils::IsLinked(*partner) || partner->GetConnectorType() == ConnectorType::Curve)
                continue;
            const Coordinate3d place = partner->GetCoordinate();
            Vector3d way = ConnectorUtils::GetConnector(fitting, i)->GetCoordinate().GetOrigin() - place.GetOrigin();
            // A curve only goes aside. What remains along its axis is a matter of its length.
            if (Converter::ToMepCurve(partner->GetOwnerElement()))
                way = way - TavoMathUtils::GetProjectVector(way, place.GetZ());
            const FollowingMoves following({{partner->GetOwnerElement(), way}}, {fitting.GetOwnerElement()});
            if (!way.IsZero(TavoConstants::TavoLengthTolerance) && following.AreAllSound())
                following.CarryOut();
        }
    }

    void FittingPlacement::PutCurveEndsOntoFitting(const Partners& partners)
    {
        // Only the end at the fitting is moved, and the far end holds. Linked curves and partners
        // that aren't curves are passed over.
        for (const IConnector* const partner : partners)
            if (partner && !ConnectorUtils::IsLinked(*partner))
                if (IMepCurve* const curve = Converter::ToMepCurve(const_cast<IElement*>(partner->GetOwnerElement())))
                    PutEndsOntoInstances(*curve, {partner->GetConnectorId()});
    }

    bool FittingPlacement::PutEndsOntoInstances(IMepCurve& curve, const std::set<int32_t>& ends)
    {
        const Vector3d start = curve.GetStartPoint();
        const Vector3d end = curve.GetEndPoint();
        // An end stays as it is when it wasn't asked for, is free, or is joined to something other
        // than an instance of this document.
        const auto getPlace = [&](int32_t id, const Vector3d& present) {
            const IConnector* const partner =
                ends.contains(id) ? ConnectorUtils::GetPartner(ConnectorUtils::GetConnector(curve, id), Joined::InDocument) : nullptr;
            if (!partner || !ObjectCast<IInstance>(partner->GetOwnerElement()))
                return present;
            Vector3d place = partner->GetCoordinate().GetOrigin();
            const Vector3d onAxis = present + TavoMathUtils::GetProjectVector(place - present, end - start);
            // Left to a transition, the end only moves along the curve: for one from (0, 0, 0) to
            // (10, 0, 0) and a partner at (12, 1, 0) it comes to (12, 0, 0), so that the curve
            // keeps its direction.
            if (IsLeftToTransition(*ConnectorUtils::GetConnector(curve, id), *partner, Vector3dUtils::Distance(place, onAxis)))
                place = onAxis;
            return Vector3dUtils::IsEqual(place, present, Constants::DOUBLE_EPS) ? present : place;
        };
        const Vector3d newStart = getPlace(0, start);
        const Vector3d newEnd = getPlace(1, end);
        const bool isStartMoved = !Vector3dUtils::IsEqual(newStart, start, Constants::DOUBLE_EPS);
        const bool isEndMoved = !Vector3dUtils::IsEqual(newEnd, end, Constants::DOUBLE_EPS);
        // A curve must not shrink to nothing or turn round: with its end at 10, a start that would
        // come to 12 is refused, and neither end is changed.
        if ((!isStartMoved && !isEndMoved) || (newEnd - newStart).Dot(end - start) <= 0)
            return false;
        // Both ends go in one call, so that the curve never lies between an old end and a new one.
        return isStartMoved && isEndMoved ? curve.SetStartAndEndPoint(newStart, newEnd)
               : isStartMoved             ? curve.SetStartPoint(newStart)
                                          : curve.SetEndPoint(newEnd);
    }
} // namespace tavo
