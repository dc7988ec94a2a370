/*
 * Keeps a pipe network joined when curves in it are turned, sloped, or moved aside. For turned and
 * sloped curves each end is first described as a Corner, the curve is then set between its two
 * corners by PutInPlace, and Carry has FollowingMoves bring the rest along before fittings and
 * transitions are turned. That order matters, as Carry reads the curves where they newly lie and
 * holds them there. Plain shifts go straight to FollowingMoves, which computes first and changes
 * the model in CarryOut. Checks that fail are told by a false result.
 */
#include "TavoModelInterface/NetworkUtils.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/Neighbours/FittingPlacement.h"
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
        constexpr double Eps = Constants::DOUBLE_EPS;

        Vector3d GetPlace(const IConnector& connector)
        {
            return connector.GetCoordinate().GetOrigin();
        }

        struct Line
        {
            Vector3d Point;
            Vector3d Direction; // of length 1

            // The point nearest to the other one; that to its start where both are parallel.
            Vector3d GetNearestPoint(const Line& other) const
            {
                // With directions of length 1, the square of the normal is the squared sine of the
                // angle between the lines. A line through the origin along X and another through
                // (3, 5, 2) along Y give the normal (0, 0, 1) and way x Y = (-2, 0, 3), hence 3 /
                // 1 and the point (3, 0, 0).
                const Vector3d normal = Direction.Cross(other.Direction);
                const double square = normal.Dot(normal);
                const Vector3d way = other.Point - Point;
                // Nearly parallel lines would divide by almost nothing, so there the other line's
                // point is projected onto this one instead.
                return Point + Direction * (square < Constants::ANGLE_EPS ? way.Dot(Direction) : way.Cross(other.Direction).Dot(normal) / square);
            }
        };

        // What one end of a curve leads to.
        struct Corner
        {
            Vector3d Point;                      // where the axes meet in an elbow, tee, cross or tap, also behind a transition; else the end itself
            Vector3d Aim;                        // what the curve points at
            // PutInPlace keeps this length free between the aim and the end of the curve, for the
            // body of the fitting or transition.
            double Distance = 0;                 // from there to its end
            const IConnector* Partner = nullptr; // what it is joined to; null for a free end
            IMepFitting* Fitting = nullptr;      // in which the axes meet
            // Left empty, it lets the curve leave in any direction; CanHold then agrees to
            // everything.
            std::optional<Vector3d> Direction;   // away from there, if what the curve ends at doesn't turn with it
            const IElement* Behind = nullptr;    // what is behind a transition and goes along as a whole
            // Such a corner stays or goes by a move decided for it, whereas one that isn't held
            // simply goes where the end goes.
            bool IsHeld = false;                 // there is more behind the partner, or it belongs to a linked document
            bool IsAnchored = false;             // by a linked document, perhaps behind the partner: nothing there goes along
            bool IsTransitionTurned = false;     // the partner's, with the curve
            bool IsNew = false;                  // joined in this transaction
            double GreatestBend = TavoConstants::MaxJointAngle;

            // What goes where the corner goes; a transition before it follows.
            const IElement* GetElement() const { return Fitting ? std::as_const(*Fitting).GetOwnerElement() : Partner ? Partner->GetOwnerElement() : nullptr; }
            bool CanHold(const Vector3d& direction) const { return !Direction || Vector3dUtils::GetAngle(*Direction, direction) <= GreatestBend; }
            // Slopes may bend a joint a little. Who drags an end leaves it as straight as it was.
            void KeepBend(const Vector3d& formerDirection)
            {
                // The limit can shrink but not grow. A joint that was bent by 0.01 before may be
                // bent by 0.01 plus the tolerance afterwards, even where the general limit is
                // wider. It has to be set before PutInPlace asks CanHold.
                if (Direction)
                    GreatestBend = std::min(Vector3dUtils::GetAngle(*Direction, formerDirection) + TavoConstants::TavoAngleRadianTolerance, GreatestBend);
            }
        };

        bool HasOtherJoints(const IConnector& connector)
        {
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(connector.GetOwnerElement()),
                                       [&](const IConnector* other) { return other && other != &connector && other->IsConnected(); });
        }

        // Elbows, taps and branches turn with their curve. Of a run one end decides, and turns the fitting about the other one, so that the
        // curve which goes on there keeps its place. False where the fitting doesn't turn.
        bool MeetInFitting(Corner& corner, const IMepFitting& fitting, int32_t connectorId, bool isBehindTransition)
        {
            const FittingPartType partType = fitting.GetFittingPartType();
            const bool isTap = FittingPartTypeUtils::IsTapFitting(partType);
            const bool hasRun = FittingPartTypeUtils::IsTeeOrCrossFitting(partType);
            if (!isTap && !hasRun && !FittingPartTypeUtils::IsElbowFitting(partType))
                return false;
            // Read before the aim is overwritten below: this is still where the curve's end is
            // joined.
            const Vector3d place = corner.Aim;
            const Vector3d point =
                isTap ? GetPlace(*ConnectorUtils::GetConnector(fitting, 0)) : fitting.GetOwnerElement()->GetElementPosition()->GetPointByIndex(0);
            // The part of the way that lies across the joint's direction. With the direction along
            // X and a way of (100, 30, 0) it is 30 long, so a turn about that point would not keep
            // the curve's axis running through it. The direction must be set already, which
            // GetCorner does for held ends.
            const Vector3d across = point - place - TavoMathUtils::GetProjectVector(point - place, *corner.Direction);
            if (isBehindTransition && across.GetLength() > TavoConstants::TavoLengthTolerance)
                return false; // behind an eccentric one
            // Set before the question of who decides, so they remain when false is returned for a
            // tee or cross: the corner then still moves as that fitting, and FindOtherAxis can
            // search its other curves.
            corner.Point = point;
            corner.Fitting = const_cast<IMepFitting*>(&fitting);
            const auto isConnected = [&](int32_t id) {
                const IConnector* const connector = ConnectorUtils::GetConnector(fitting, id);
                return connector && connector->IsConnected();
            };
            // Connectors 0 and 1 are the run, those from 2 on are branches.
            const bool isRun = hasRun && connectorId < 2;
            // On the run connector 1 decides, or 0 where nothing is joined to 1. Among branches it
            // is 2, or another one where 2 is free. Two curves thus don't both turn the same
            // fitting their own way.
            const bool isDecisive = connectorId == (isRun ? 1 : 2) || !isConnected(isRun ? 1 : 2);
            if (hasRun && !isDecisive)
                return false;
            const bool goesOn = isRun && isConnected(1 - connectorId);
            // Where the run goes on, the curve aims at the far end of it. With the run's ends at 0
            // and 200, the curve at 200 gets its aim at 0 and a distance of 200; its direction
            // stays set, so the bend against the curve beyond remains limited.
            corner.Aim = goesOn ? GetPlace(*ConnectorUtils::GetConnector(fitting, 1 - connectorId)) : point;
            corner.Distance = Vector3dUtils::Distance(corner.Aim, place);
            // The fitting turns about its own point then, so no direction has to be kept.
            if (!goesOn)
                corner.Direction.reset();
            return true;
        }

        bool IsNewJoint(const IConnector& end)
        {
            // An end that did not exist before counts as new, as does one that was joined to
            // another element.
            const IConnector* const former = ConnectorUtils::GetFormer(end);
            return !former || former->GetConnectedElementId() != end.GetConnectedElementId();
        }

        Corner GetCorner(const IConnector& end)
        {
            Corner corner;
            corner.Point = corner.Aim = GetPlace(end);
            // An anchored end is complete with this. It has no partner, so Carry asks nothing to
            // move there, and its direction limits how far the curve may turn. One that is joined
            // anew isn't marked as anchored, so the check for dragged ends in FollowTurnedCurves
            // lets it pass.
            if (const std::optional<ConnectorUtils::Anchor> anchor = ConnectorUtils::GetAnchor(end))
            {
                corner.Point = corner.Aim = anchor->Place;
                corner.Direction = anchor->Frame.GetZ();
                corner.IsHeld = true;
                corner.IsAnchored = !anchor->IsNew;
                corner.IsNew = anchor->IsNew;
                return corner;
            }
            const IConnector* const partner = ConnectorUtils::GetPartner(&end, Joined::Following);
            // A free end keeps its own place as aim, with distance 0 and no direction.
            if (!partner)
                return corner;
            const Coordinate3d frame = ConnectorUtils::GetConnectedCoordinate(end);
            corner.Point = corner.Aim = frame.GetOrigin();
            corner.IsHeld = HasOtherJoints(*partner);
            if (corner.IsHeld)
                corner.Direction = frame.GetZ();
            corner.IsAnchored = ConnectorUtils::IsAnchored(partner->GetOwnerElement());
            corner.Partner = partner;
            corner.IsNew = IsNewJoint(end);
            if (!corner.IsHeld) // it goes with the end; a cap, for one, turns, too, but a device doesn't
            {
                // A fitting without other joints turns freely with the end and gets no direction.
                // Anything else keeps its own, and the curve must fit to it.
                corner.Fitting = const_cast<IMepFitting*>(Converter::ToMepFitting(partner->GetOwnerElement()));
                if (!corner.Fitting)
                    corner.Direction = frame.GetZ();
                return corner;
            }
            const IConnector* const joint = ConnectorUtils::GetConnectedConnectorSkipTransition(&end);
            // Straight curves are left out because they can stretch; what is left has to move by
            // the same way as the transition, or the joint between them would open.
            if (joint && joint != partner && !ConnectorUtils::IsLinked(*joint) &&
                !TavoMepCurveUtils::IsStraight(Converter::ToMepCurve(joint->GetOwnerElement())))
                corner.Behind = joint->GetOwnerElement();
            const IMepFitting* const fitting = joint ? Converter::ToMepFitting(joint->GetOwnerElement()) : nullptr;
            const bool isTurning = fitting && MeetInFitting(corner, *fitting, joint->GetConnectorId(), joint != partner);
            // The tee or cross leaves the decision to another connector here, so it is treated
            // like something that doesn't turn.
            const bool isAtRun = !isTurning && FittingPartTypeUtils::IsTeeOrCrossFitting(fitting) && joint->GetConnectorId() < 2;
            if (joint && joint != partner && partner->GetConnectorId() == 0 && (isAtRun || !fitting))
            {
                // The transition turns about what is behind it: that keeps its place and direction.
                const Coordinate3d behind = ConnectorUtils::GetCoordinateIn(*end.GetOwnerElement()->GetDocument(), *joint);
                // Measured along the joint's axis alone. If what is behind lies 150 along and 20
                // aside, the aim is 150 ahead on the axis and the distance is 150, so an eccentric
                // transition doesn't tilt the curve.
                const Vector3d way = TavoMathUtils::GetProjectVector(behind.GetOrigin() - frame.GetOrigin(), frame.GetZ());
                corner.Aim = frame.GetOrigin() + way;
                corner.Distance = way.GetLength();
                corner.Direction = behind.GetZ();
                corner.IsTransitionTurned = true;
            }
            return corner;
        }

        // The other curve at the corner whose axis the new one can meet.
        std::optional<Line> FindOtherAxis(const Corner& corner, const IMepCurve& curve, const Vector3d& direction)
        {
            if (corner.Fitting)
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(corner.Fitting->GetOwnerElement()))
                {
                    // Transitions are passed over so that a curve of another size behind one is
                    // found as well.
                    const IConnector* const end = ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
                    const IMepCurve* const other = end && !ConnectorUtils::IsLinked(*end) ? Converter::ToMepCurve(end->GetOwnerElement()) : nullptr;
                    if (!other || other == &curve)
                        continue;
                    const Line axis{GetPlace(*end), (other->GetEndPoint() - other->GetStartPoint()).Normalize()};
                    // The length of the cross product is the sine of the angle. Axes that are
                    // nearly in line, as both sides of a run are, have no usable meeting point,
                    // and the search goes on to a branch.
                    if (axis.Direction.Cross(direction).GetLength() > std::sin(TavoConstants::MaxJointAngle))
                        return axis;
                }
            return std::nullopt;
        }

        // Of an end that was dragged along its curve, off what holds it there: that is to go along. From nearby the end comes back.
        Vector3d GetMoveAlong(const std::array<const IConnector*, 2>& ends, const std::array<Vector3d, 2>& formerEnds, size_t index)
        {
            const Vector3d former = formerEnds[1] - formerEnds[0];
            const Vector3d move = GetPlace(*ends[index]) - formerEnds[index];
            // The curve must still point the way it did, and the end must have moved along that
            // line without a part across it.
            const bool isOnAxis = Vector3dUtils::GetAngle(former, GetPlace(*ends[1]) - GetPlace(*ends[0])) <= TavoConstants::TavoAngleRadianTolerance &&
                                  (move - TavoMathUtils::GetProjectVector(move, former)).IsZero(TavoConstants::TavoLengthTolerance);
            // What the end was joined to still stands at the former place; had it moved already,
            // there would be nothing left to pull along.
            const bool isHeldThere =
                Vector3dUtils::IsEqual(ConnectorUtils::GetConnectedCoordinate(*ends[index]).GetOrigin(), formerEnds[index], TavoConstants::TavoLengthTolerance);
            // Zero means that this case doesn't apply. Shorter moves count as nearby: the corner
            // stays, and PutInPlace brings the end back to it.
            return isOnAxis && isHeldThere && move.GetLength() > TavoConstants::MaxJointGap ? move : Vector3d();
        }

        struct Turn
        {
            // Changed by PutInPlace; the corners are described before that, from the curve as it
            // was handed in.
            IMepCurve* Curve;
            std::array<Corner, 2> Corners;
            std::array<Vector3d, 2> Moves; // of what it ends at, or of a free end
        };

        std::array<const IConnector*, 2> GetEnds(const IMepCurve& curve)
        {
            return {ConnectorUtils::GetConnector(curve, 0), ConnectorUtils::GetConnector(curve, 1)};
        }

        // Puts the curve between its corners; false where it has no place there.
        bool PutInPlace(const Turn& turn)
        {
            const auto& [start, end] = turn.Corners;
            // From aim to aim, each shifted by its move. Aims 1000 apart with distances of 100 and
            // 150 leave a curve of 750.
            const Vector3d run = end.Aim + turn.Moves[1] - start.Aim - turn.Moves[0];
            const Vector3d direction = Vector3d(run).Normalize();
            // Written as a negated comparison so that a length that is not a number is refused,
            // too. Directions point away from their corner, hence the reversed one for the end.
            if (!(run.GetLength() - start.Distance - end.Distance >= TavoConstants::MinMepCurveLength) || !start.CanHold(direction) || !end.CanHold(-direction))
                return false;
            return turn.Curve->SetStartAndEndPoint(start.Aim + turn.Moves[0] + direction * start.Distance, end.Aim + turn.Moves[1] - direction * end.Distance);
        }

        // Expects the turned curves to lie in their new places already. The given moves take
        // precedence over those added here.
        bool Carry(const std::vector<Turn>& turns, FollowingMoves::Moves moves)
        {
            std::set<const IElement*> turned;
            std::vector<IMepFitting*> fittings;
            std::vector<const IConnector*> transitionEnds;
            // The first move for an element holds; later ones for the same element are dropped, so
            // that each appears once as FollowingMoves::Moves requires.
            const auto add = [&](const IElement* element, const Vector3d& move) {
                if (std::ranges::find(moves, element, &FollowingMoves::Moves::value_type::first) == moves.end())
                    moves.emplace_back(element, move);
            };
            for (const Turn& turn : turns)
            {
                turned.insert(turn.Curve->GetElement());
                for (const size_t i : {0, 1})
                {
                    const Corner& corner = turn.Corners[i];
                    if (corner.Partner)
                    {
                        // The fitting and a transition before it get the same move, which keeps
                        // them together. Without a transition both calls mean one element and the
                        // second does nothing.
                        add(corner.GetElement(), turn.Moves[i]);
                        add(corner.Partner->GetOwnerElement(), turn.Moves[i]);
                        if (corner.Behind)
                            add(corner.Behind, turn.Moves[i]);
                    }
                    // Two turned curves may meet in one fitting, which is to be turned once.
                    if (corner.Fitting && std::ranges::find(fittings, corner.Fitting) == fittings.end())
                        fittings.push_back(corner.Fitting);
                    if (corner.IsTransitionTurned)
                        transitionEnds.push_back(corner.Partner);
                }
                // Taps sit on the curve between its ends. Each goes by the gap between its joint
                // on the curve as it lies now and the tap itself, which differs along a curve that
                // was turned.
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(turn.Curve->GetElement()))
                    if (const IConnector* const tap = connector && connector->GetConnectorType() == ConnectorType::Curve
                                                          ? ConnectorUtils::GetPartner(connector, Joined::Following)
                                                          : nullptr)
                        add(tap->GetOwnerElement(), GetPlace(*connector) - GetPlace(*tap));
            }
            // Turned curves are in place: moving them again would shift them twice. They are
            // handed on as held instead, so nothing is passed on through them either.
            std::erase_if(moves, [&](const auto& move) { return turned.contains(move.first); });
            const FollowingMoves following(moves, turned);
            // Checked before anything else is moved; on false just the curves set by PutInPlace
            // differ, which SetSlope for its part undoes.
            if (!following.AreAllSound())
                return false;
            following.CarryOut();
            // Comes after the moves, so that fittings are turned where they will stay.
            FittingPlacement::Turn(fittings);
            FittingPlacement::TurnTransitions(transitionEnds);
            return true;
        }
    } // namespace

    void NetworkUtils::UpdateNetwork(const FollowingMoves& following, std::set<IMepCurve*>& unresolved, const std::set<ElementId>& unstretchedIds)
    {
        // Carried out even where a curve doesn't come out sound. Such curves are added to the
        // unresolved ones for the caller, except those whose ends are placed by others.
        following.CarryOut(unstretchedIds);
        for (const FollowingMoves::CurveMove& curve : following.GetCurves())
            if (!curve.IsSound() && !unstretchedIds.contains(curve.Curve->GetElementId()))
                unresolved.insert(const_cast<IMepCurve*>(curve.Curve));
    }

    std::map<const IConnector*, Vector3d> NetworkUtils::CollectConnectorMoves(const std::vector<const IElement*>& moved, const Vector3d& move)
    {
        // Without CarryOut this is a mere preview.
        return FollowingMoves(moved, move).GetConnectorMoves();
    }

    bool NetworkUtils::MoveAside(IMepCurve& curve, const Vector3d& move, std::map<ElementId, Vector3d>& carried)
    {
        // Creates a zero entry for a curve that wasn't carried yet. The reference stays valid
        // while entries are added below, as those of a std::map do.
        Vector3d& before = carried[curve.GetElementId()];
        // How much of the move earlier calls have done already. For a move of 100 up after being
        // carried 40 up it is 0.4, so 60 remain; after 150 up it is 1 and nothing remains. Being
        // carried the opposite way counts as 0. The move must not be zero, since it is the
        // divisor.
        const double share = std::clamp(before.Dot(move) / move.Dot(move), 0.0, 1.0);
        const FollowingMoves following({{std::as_const(curve).GetOwnerElement(), move * (1 - share)}}, {}, FollowingMoves::Bridges::AtMoved);
        if (!following.AreAllSound())
            return false;
        following.CarryOut();
        // What was credited is used up: of the 150 above, 50 are left for a later call.
        before = before - move * share;
        // Curves taken along sideways are credited with it, so that their own turn to move aside
        // adds just the rest.
        for (const FollowingMoves::CurveMove& other : following.GetCurves())
            if (other.Curve != &curve && !other.Across.IsZero(Eps))
                carried[other.Curve->GetElementId()] = carried[other.Curve->GetElementId()] + other.Across;
        return true;
    }

    bool NetworkUtils::FollowTurnedCurves(const std::vector<TurnedCurve>& turned, const std::vector<const IElement*>& moved)
    {
        FollowingMoves::Moves moves;
        // These stand where they should. A zero move keeps them there and, being listed, stops a
        // turned curve from leading them elsewhere.
        for (const IElement* const element : moved)
            moves.emplace_back(element, Vector3d());
        const auto findMove = [&](const Corner& corner) { return std::ranges::find(moves, corner.GetElement(), &FollowingMoves::Moves::value_type::first); };

        std::vector<Turn> turns;
        for (const auto& [curve, formerEnds] : turned)
        {
            const auto ends = GetEnds(*curve);
            if (!ends[0] || !ends[1])
                continue;
            Turn turn{const_cast<IMepCurve*>(curve), {GetCorner(*ends[0]), GetCorner(*ends[1])}, {}};
            if (std::ranges::none_of(turn.Corners, &Corner::IsNew)) // what is joined anew may lie a little aside
            {
                // Each corner gets the former direction as seen from itself, pointing into the
                // curve.
                turn.Corners[0].KeepBend(formerEnds[1] - formerEnds[0]);
                turn.Corners[1].KeepBend(formerEnds[0] - formerEnds[1]);
            }
            std::array<Vector3d, 2> aims;
            std::array<bool, 2> isLed{}; // to where the axis meets another one
            for (const size_t i : {0, 1})
            {
                const Corner& corner = turn.Corners[i];
                const Vector3d place = GetPlace(*ends[i]);
                // Nothing can follow there, so an end pulled off by more than the joint may gap is
                // refused.
                if (corner.IsAnchored && Vector3dUtils::Distance(place, formerEnds[i]) > TavoConstants::MaxJointGap)
                    return false;
                if (!corner.IsHeld)
                    turn.Moves[i] = place - corner.Aim;
                // The corner is led by the curve if its end was really displaced and no move is
                // known for it. As moves grow from curve to curve, the first curve to reach a
                // fitting decides for it.
                isLed[i] = corner.IsHeld && corner.Partner && !corner.IsAnchored && findMove(corner) == moves.end() &&
                           !Vector3dUtils::IsEqual(place, formerEnds[i], TavoConstants::TavoLengthTolerance);
                // The new axis runs through the places to which ends were dragged; an end that was
                // not dragged contributes its corner's aim.
                aims[i] = isLed[i] || !corner.IsHeld ? place : corner.Aim;
            }
            const Line axis{aims[0], (aims[1] - aims[0]).Normalize()};
            for (const size_t i : {0, 1})
            {
                const Corner& corner = turn.Corners[i];
                if (!isLed[i])
                    continue;
                if (Vector3dUtils::GetAngle(formerEnds[1] - formerEnds[0], GetPlace(*ends[1]) - GetPlace(*ends[0])) >
                    Constants::MATH_PI - TavoConstants::TavoAngleRadianTolerance)
                    return false; // it was dragged past the other end
                // Pulled straight off its joint, the end takes the corner along by the same way,
                // and no meeting of axes is needed.
                if (const Vector3d along = GetMoveAlong(ends, formerEnds, i); !along.IsZero(Eps))
                {
                    moves.emplace_back(corner.GetElement(), along);
                    continue;
                }
                const std::optional<Line> other = FindOtherAxis(corner, *curve, axis.Direction);
                const bool isOtherEndFree = !turn.Corners[1 - i].IsHeld; // then that one holds, and no other curve has to follow
                const auto getPassingPoint = [](const Line& line, const Line& passing) {
                    return TavoMathUtils::GetPassingPoint(line.Point, line.Direction, passing.Point, passing.Direction).value_or(line.Point);
                };
                // Without another axis the second line is parallel, which yields the foot of the
                // perpendicular: a corner at the origin and an axis along X through (50, 30, 0)
                // give (0, 30, 0). With a free other end the corner slides on the other curve's
                // axis; otherwise it goes to a point on the new axis, and the other curve may have
                // to follow.
                const Vector3d point = !other           ? axis.GetNearestPoint({corner.Point, Vector3d(axis.Direction)})
                                       : isOtherEndFree ? getPassingPoint(*other, axis)
                                                        : getPassingPoint(axis, *other);
                const Vector3d move = point - corner.Point;
                // A tiny difference is listed as zero rather than skipped, so that the corner
                // counts as decided for the curves still to come.
                moves.emplace_back(corner.GetElement(), move.IsZero(TavoConstants::TavoLengthTolerance) ? Vector3d() : move);
            }
            turns.push_back(std::move(turn));
        }
        // A second pass, because a later curve may have moved a corner at which an earlier one
        // ends.
        for (Turn& turn : turns)
            for (const size_t i : {0, 1})
                if (const auto move = findMove(turn.Corners[i]); turn.Corners[i].IsHeld && move != moves.end())
                    turn.Moves[i] = move->second;
        // All curves are set before the rest follows, since one whose neighbour is still in its
        // old place would be carried wrongly.
        return std::ranges::all_of(turns, PutInPlace) && Carry(turns, std::move(moves));
    }

    bool NetworkUtils::SetSlope(IMepCurve* curve, double rise)
    {
        const auto ends = curve ? GetEnds(*curve) : std::array<const IConnector*, 2>{};
        if (!ends[0] || !ends[1])
            return false;
        Turn turn{curve, {GetCorner(*ends[0]), GetCorner(*ends[1])}, {}};
        const Vector3d run = turn.Corners[1].Aim - turn.Corners[0].Aim;
        // The rise is per length in plan. A run of (3000, 4000, 20) is 5000 long there; at 0.01 it
        // should climb 50, so 30 are missing.
        const Vector3d lift(0, 0, rise * std::hypot(run.GetX(), run.GetY()) - run.GetZ());
        // The second end goes up or down, unless it is anchored; then the first one goes the
        // opposite way, 30 down in that example, for the same slope.
        const size_t moved = turn.Corners[1].IsAnchored ? 0 : 1;
        // Between two anchored ends a slope can be confirmed but not changed.
        if (turn.Corners[moved].IsAnchored && !lift.IsZero(Eps))
            return false;
        turn.Moves[moved] = moved == 0 ? -lift : lift;
        IPositionGeometry* const geometry = curve->GetElement()->GetElementPosition()->GetPositionGeometry();
        // Copied before the curve is set, because Carry can still fail afterwards and the old
        // geometry is put back then.
        const OwnerPtr<IGeometry> former = geometry->GetGeometry()->Clone();
        if (!PutInPlace(turn))
            return false;
        return Carry({turn}, {}) || (geometry->SetGeometry(former.get()), false);
    }

    Vector3d NetworkUtils::GetRealMove(IDocument* document, const ElementId& id, const Vector3d& wanted)
    {
        const IElement* const element = document ? document->GetElement(id) : nullptr;
        if (!element || !ConnectorUtils::IsAirTerminalOnDuct(*element))
            return wanted;
        // The first curve found on the terminal decides. It can slide along the duct but not leave
        // it: of a wanted (100, 50, 0) on a duct along X, (100, 0, 0) remains.
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
            if (const IConnector* const partner = connector ? connector->GetConnectedConnector() : nullptr)
                if (const IMepCurve* const duct = Converter::ToMepCurve(partner->GetOwnerElement()))
                    return TavoMathUtils::GetProjectVector(wanted, duct->GetEndPoint() - duct->GetStartPoint());
        return wanted;
    }
} // namespace tavo
