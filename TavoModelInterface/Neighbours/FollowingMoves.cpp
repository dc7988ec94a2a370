#include "TavoModelInterface/Neighbours/FollowingMoves.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <span>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/Neighbours/FittingJoint.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;

        double GetAllowedGap(const IConnector& connector)
        {
            return connector.GetConnectorDomain() == ConnectorDomain::Electrical ? FollowingMoves::MaxElectricalGap : Eps;
        }

        // It can bridge what comes to lie aside of it, and holds its place then.
        bool IsBridge(const IElement& element)
        {
            const IMepFitting* const fitting = Converter::ToMepFitting(&element);
            return FittingPartTypeUtils::IsTransitionFitting(fitting) || FittingPartTypeUtils::IsUnionFitting(fitting);
        }

        Vector3d GetPlace(const IConnector& connector)
        {
            return connector.GetCoordinate().GetOrigin();
        }

        // A coil pipe keeps its path, and goes along as a whole, like a fitting.
        const IMepCurve* ToStretchingCurve(const IElement* element)
        {
            const IMepCurve* const curve = Converter::ToMepCurve(element);
            return TavoMepCurveUtils::IsStraight(curve) ? curve : nullptr;
        }

        Vector3d GetWay(const IMepCurve& curve)
        {
            return curve.GetEndPoint() - curve.GetStartPoint();
        }

        void Translate(IElement& element, const Vector3d& move)
        {
            IElementTransformationComponent* const component = element.GetTransformationComponent();
            if (component && !move.IsZero(Eps))
                component->Translate(*IElementMoveContext::CreateElementMoveContext(element.GetDocument(), {element.GetElementId()}, move));
        }

        const IConnector* GetPartner(const IConnector* connector)
        {
            return ConnectorUtils::GetPartner(connector, Joined::Following);
        }

        // The direction of the run off which a curve branches at this joint, in a tee, cross or tap; else zero.
        Vector3d GetRunDirection(const IConnector& joint)
        {
            const IMepFitting* const fitting = ConnectorUtils::GetFitting(&joint);
            const IConnector* const first = fitting ? fitting->GetConnectorManager()->GetConnectorById(0) : nullptr;
            if (FittingPartTypeUtils::IsTeeOrCrossFitting(fitting) && joint.GetConnectorId() >= 2)
                return first->GetCoordinate().GetZ();
            const IMepCurve* const main = FittingPartTypeUtils::IsTapFitting(fitting) ? Converter::ToMepCurve(first->GetConnectedElement()) : nullptr;
            return main && first != &joint ? GetWay(*main) : Vector3d();
        }

        // Whether the end of a curve passes what is joined along it.
        bool PassesTap(const IConnector& end, const Vector3d& way)
        {
            const Vector3d place = GetPlace(end) + way;
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(end.GetOwnerElement()), [&](const IConnector* connector) {
                return connector && connector->GetConnectorType() == ConnectorType::Curve && ConnectorUtils::GetPartner(connector, Joined::InNetwork) &&
                       (GetPlace(*connector) - place).Dot(end.GetCoordinate().GetZ()) > 0;
            });
        }

        // How far a branch goes along with its tee, cross or tap as a whole instead of being stretched: all that goes along the run, also with slanted
        // branches, unless their tee slides along them; and the rest of the way, too, where the branch would be drawn off its own taps.
        Vector3d GetWayWithBranch(const IMepCurve& branch, const IConnector& branchEnd, const Vector3d& way)
        {
            const IConnector* const joint = ConnectorUtils::GetConnectedConnectorSkipTransition(&branchEnd);
            const Vector3d run = joint ? GetRunDirection(*joint) : Vector3d();
            if (run.IsZero(Eps))
                return {};
            const CurveAxis axis(GetWay(branch));
            const Vector3d across = axis.GetPartAcross(way);
            const bool isOnLine = Vector3d(across.GetX(), across.GetY(), axis.IsLevel() ? 0 : across.GetZ()).IsZero(Eps); // the slope is a matter of height
            const Vector3d alongRun = isOnLine ? Vector3d() : CurveAxis(run).GetPartAlong(way);
            return PassesTap(branchEnd, axis.GetPartAlong(way - alongRun)) ? way : alongRun;
        }

        // The curve that is joined there, also behind transitions.
        const IMepCurve* GetCurveBehind(const IConnector* connector)
        {
            const IConnector* const partner = ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
            return partner && !ConnectorUtils::IsLinked(*partner) ? ToStretchingCurve(partner->GetOwnerElement()) : nullptr;
        }

        std::vector<const IMepCurve*> GetCurvesAt(const IElement* instance)
        {
            std::vector<const IMepCurve*> curves;
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(instance))
                if (const IMepCurve* const curve = GetCurveBehind(connector))
                    curves.push_back(curve);
            return curves;
        }

        // Behind an elbow, the curve that goes on askew from there.
        const IMepCurve* GetNextAskew(const IMepCurve& curve, int32_t end)
        {
            const IConnector* const joint = ConnectorUtils::GetConnectedConnectorSkipTransition(curve.GetConnectorManager()->GetConnectorById(end));
            if (joint && FittingPartTypeUtils::IsElbowFitting(ConnectorUtils::GetFitting(joint)))
                for (const IMepCurve* const next : GetCurvesAt(joint->GetOwnerElement()))
                    if (next != &curve && CurveAxis(GetWay(curve)).IsAskewTo(CurveAxis(GetWay(*next))))
                        return next;
            return nullptr;
        }

        // Whether it joins two parallel ones, to both of which it is askew.
        bool IsBetweenParallels(const IMepCurve& curve)
        {
            const IMepCurve* const before = GetNextAskew(curve, 0);
            const IMepCurve* const after = GetNextAskew(curve, 1);
            return before && after && Vector3dUtils::IsParallel(GetWay(*before), GetWay(*after), TavoConstants::MaxJointAngle);
        }

        // Whether a curve that is dragged along itself takes along what it is joined to. What is askew to it stays: a run when its branch is dragged, or both
        // parts of one that is offset when the piece between them is. Between two that lead different ways the curve would have no way to go then.
        bool TakesAlong(const IMepCurve& curve, const IConnector& connector)
        {
            if (connector.GetConnectorType() == ConnectorType::Curve)
                return true;
            const IConnector* const joint = ConnectorUtils::GetConnectedConnectorSkipTransition(&connector);
            if (const Vector3d run = joint ? GetRunDirection(*joint) : Vector3d(); !run.IsZero(Eps))
                return !CurveAxis(GetWay(curve)).IsAskewTo(CurveAxis(run));
            return !GetNextAskew(curve, connector.GetConnectorId()) || (GetNextAskew(curve, 1 - connector.GetConnectorId()) && !IsBetweenParallels(curve));
        }

        // The settled directions that one element passes on to the next, when this one of them stretches.
        std::vector<Vector3d> GetPassedAxes(const AskedMove& asked, const IMepCurve* stretching)
        {
            return stretching ? asked.GetAskedAxesAcross(GetWay(*stretching)) : asked.GetAskedAxes();
        }

        FollowingMoves::Moves MakeMoves(const std::vector<const IElement*>& moved, const Vector3d& move)
        {
            FollowingMoves::Moves moves;
            for (const IElement* const element : moved)
                moves.emplace_back(element, move);
            return moves;
        }
    } // namespace

    Vector3d FollowingMoves::GetMoveAside(const IConnector& end, const Vector3d& move)
    {
        const IElement* const element = end.GetOwnerElement();
        if (const IMepCurve* const curve = ToStretchingCurve(element))
            return CurveAxis(GetWay(*curve)).GetPartAcross(move);
        Element sliding{element, nullptr, AskedMove(move, AskedMove::MakeWhole(move).GetAskedAxesAcross(end.GetCoordinate().GetZ())), {}, move};
        FollowingMoves others({});
        if (const IMepCurve* const gone = GetCurveBehind(&end)) // its line is where the end is to go
            others.m_Indexes[gone->GetOwnerElement()] = 0;
        others.SlideAlongCurves(sliding);
        return sliding.Asked.GetMove();
    }

    bool FollowingMoves::GoesStraightUp(const IMepCurve& curve)
    {
        const auto isSlanted = [](const IMepCurve* other) { return other && CurveAxis(GetWay(*other)).IsSlanted(); };
        return !isSlanted(&curve) && std::ranges::none_of(std::array{0, 1}, [&](int32_t end) {
            const IConnector* const connector = ConnectorUtils::GetConnector(curve, end);
            const IConnector* const joint = ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
            return joint && (isSlanted(GetCurveBehind(connector)) || std::ranges::any_of(GetCurvesAt(joint->GetOwnerElement()), isSlanted));
        });
    }

    FollowingMoves::FollowingMoves(const std::vector<const IElement*>& moved, const Vector3d& move) : FollowingMoves(MakeMoves(moved, move)) {}

    FollowingMoves::FollowingMoves(const Moves& moved, std::set<const IElement*> held, Bridges bridges)
        : FollowingMoves(moved, std::move(held), bridges, Open::Heights)
    {
        for (const Open open : {Open::Slides, Open::Nothing})
        {
            if (DoAllFit())
                return;
            if (FollowingMoves other(moved, m_Held, m_Bridges, open); other.DoAllFit())
                *this = std::move(other);
        }
    }

    bool FollowingMoves::DoAllFit() const
    {
        constexpr double MostTurn = 1e-5;                  // less than joints allow, as it adds up
        const auto hasClimbed = [](const Element& moved) { // more than slopes do
            const double way = std::max(moved.Whole.GetLength(), moved.LineOffset.GetLength());
            return std::abs(moved.Asked.GetMove().GetZ() - moved.Whole.GetZ()) > CurveAxis::MaxSlope * way + TavoConstants::TavoLengthTolerance;
        };
        return std::ranges::none_of(std::span(m_Elements).first(m_MovedCount), hasClimbed) &&
               std::ranges::all_of(m_Curves, [](const CurveMove& move) { return move.HasLength && move.Turn <= MostTurn; }) &&
               std::ranges::none_of(m_Moves, [&](const auto& move) { return IsTorn(*move.first, move.second); });
    }

    FollowingMoves::FollowingMoves(const Moves& moved, std::set<const IElement*> held, Bridges bridges, Open open)
        : m_MovedCount(moved.size()), m_Held(std::move(held)), m_Bridges(bridges)
    {
        std::deque<size_t> waiting;
        for (const auto& [element, move] : moved)
        {
            waiting.push_back(m_Elements.size());
            m_Indexes[element] = m_Elements.size();
            m_Elements.push_back({element, ToStretchingCurve(element), AskedMove::MakeWhole(move), {}, move});
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                if (connector)
                    m_Moves[connector] = move;
        }
        for (size_t i = 0; i < m_MovedCount && open == Open::Heights; ++i)
            LeaveHeightOpen(m_Elements[i]);
        while (!waiting.empty())
        {
            const size_t index = waiting.front();
            waiting.pop_front();
            if (open != Open::Nothing)
                SlideAlongCurves(m_Elements[index]);
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(m_Elements[index].Element))
                if (const IConnector* const partner = connector ? TakeNeedlessTransition(index, *connector) : nullptr;
                    partner && PassOn(index, *connector, *partner))
                    waiting.push_back(m_Indexes.at(partner->GetOwnerElement()));
        }
        CollectInstances();
        CollectCurves();
    }

    // Whether the move ends at this joint, as a transition lies there, or will.
    bool FollowingMoves::IsBridged(const IConnector& connector, const IConnector& partner) const
    {
        const IElement& element = *partner.GetOwnerElement();
        if (m_Bridges == Bridges::None || connector.GetConnectorType() == ConnectorType::Curve || partner.GetConnectorType() == ConnectorType::Curve)
            return false;
        if (IsBridge(element))
            return true;
        const bool canBeBridged = Converter::ToMepDevice(&element) || (Converter::ToMepCurve(&element) && Converter::ToMepCurve(connector.GetOwnerElement()));
        const bool isResized = m_Bridges == Bridges::AtMoved && (IsMoved(connector.GetOwnerElement()) || IsMoved(&element));
        return canBeBridged && (isResized || !FittingJoint::Of(connector).HasSizeOf(FittingJoint::Of(partner)));
    }

    // A transition that is about to go, as there are equal sizes on both sides, just comes along. What is behind it counts.
    const IConnector* FollowingMoves::TakeNeedlessTransition(size_t index, const IConnector& connector)
    {
        const IConnector* const partner = GetPartner(&connector);
        if (!partner || m_Bridges != Bridges::WhereSizesDiffer || !FittingPartTypeUtils::IsTransitionFitting(ConnectorUtils::GetFitting(partner)))
            return partner;
        const IConnector* const behind = ConnectorUtils::GetConnectedConnectorSkipTransition(&connector);
        if (!behind || ConnectorUtils::IsLinked(*behind) || !FittingJoint::Of(connector).HasSizeOf(FittingJoint::Of(*behind)))
            return partner;
        const IElement* const transition = partner->GetOwnerElement();
        const Vector3d way = GetPlace(connector) + m_Elements[index].Asked.GetMove() - GetPlace(*partner);
        if (!way.IsZero(Eps) && m_Indexes.try_emplace(transition, m_Elements.size()).second)
            m_Elements.push_back({transition, nullptr, AskedMove::MakeWhole(way), {}, way});
        return behind;
    }

    bool FollowingMoves::IsMoved(const IElement* element) const
    {
        const auto index = m_Indexes.find(element);
        return index != m_Indexes.end() && index->second < m_MovedCount;
    }

    Vector3d FollowingMoves::GetMove(const IElement* element) const
    {
        const auto index = m_Indexes.find(element);
        return index == m_Indexes.end() ? Vector3d() : m_Elements[index->second].Asked.GetMove();
    }

    // Lets a fitting or curve that is dragged in plan go up or down with the slope of what it is joined to, so that drains stay. Among slanted curves it keeps
    // its height.
    void FollowingMoves::LeaveHeightOpen(Element& moved) const
    {
        const bool isInRun = Converter::ToMepFitting(moved.Element) || DeviceUtils::IsAccessoryOrValve(moved.Element->GetBasicInformation()->GetCategoryUid());
        if (m_Bridges != Bridges::None || !m_Held.empty() || (!moved.Curve && !isInRun))
            return;
        const Vector3d move = moved.Asked.GetMove();
        std::vector<const IMepCurve*> curves = moved.Curve ? std::vector<const IMepCurve*>() : GetCurvesAt(moved.Element);
        Vector3d offset;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(moved.Element))
            if (const IConnector* const partner = GetPartner(connector))
            {
                const Vector3d gap = GetPlace(*partner) - GetPlace(*connector);
                if (std::abs(move.GetZ() - gap.GetZ()) > TavoConstants::TavoLengthTolerance)
                    return;
                if (!IsMoved(partner->GetOwnerElement()))
                    offset = gap;
                if (moved.Curve)
                    std::ranges::copy(GetCurvesAt(partner->GetOwnerElement()), std::back_inserter(curves));
            }
        const auto has = [&](bool (CurveAxis::*isSo)() const) {
            return std::ranges::any_of(curves, [&](const IMepCurve* curve) { return (CurveAxis(GetWay(*curve)).*isSo)(); });
        };
        if (has(&CurveAxis::IsSlanted) || (moved.Curve && !has(&CurveAxis::IsSloping)))
            return;
        moved.Asked = AskedMove(move, {Vector3d::UnitX, Vector3d::UnitY});
        moved.LineOffset = offset;
    }

    // Lets a fitting or device slide along its curves that nobody has moved, as far as nobody has asked for something else, so that they can stay. Where it
    // can't keep the whole line of one, it keeps at least that in plan, or its height. Where a curve would be used up, it goes along with its other end.
    void FollowingMoves::SlideAlongCurves(Element& element) const
    {
        if (element.Curve || element.Asked.IsWhole())
            return;
        AskedMove sliding = element.Asked;
        bool isAnyKept = false, isCrowded = !HasRoom(element, sliding.GetMove());
        const auto keep = [&](const std::vector<Vector3d>& directions) {
            const std::optional<AskedMove> kept = sliding.Keep(directions, element.LineOffset);
            const bool hasRoom = kept && HasRoom(element, kept->GetMove());
            isCrowded |= kept && !hasRoom;
            if (!hasRoom)
                return false;
            sliding = *kept;
            return isAnyKept = true;
        };
        std::vector<Vector3d> parts;
        for (const IMepCurve* const curve : GetCurvesAt(element.Element))
        {
            if (m_Indexes.contains(curve->GetOwnerElement()))
                continue;
            const CurveAxis axis(GetWay(*curve));
            const auto [level, upwards] = axis.GetDirectionsAcross();
            if (keep({level, upwards}) || axis.IsUpright())
                continue;
            parts.insert(parts.end(), {level, upwards});
            if (axis.IsSlanted())
                parts.push_back(Vector3d::UnitZ);
        }
        if (isCrowded && !isAnyKept)
            sliding.Prefer(element.Whole);
        for (const Vector3d& direction : parts)
            keep({direction});
        if (!isAnyKept)
        {
            element.Asked = sliding;
            return;
        }
        // In plan that is settled now. The height that it takes stays open as long as nobody has asked for one, so that a riser can take it up.
        std::vector<Vector3d> settled = element.Asked.GetAskedAxes();
        settled.insert(settled.end(), {Vector3d::UnitX, Vector3d::UnitY});
        element.Asked = AskedMove(sliding.GetMove(), settled);
    }

    // Whether no curve is used up when a fitting or device goes so far. One that is dragged may lose as much at its other end.
    bool FollowingMoves::HasRoom(const Element& element, const Vector3d& move) const
    {
        return std::ranges::all_of(ConnectorUtils::GetAllConnectors(element.Element), [&](const IConnector* connector) {
            const IMepCurve* const curve = GetCurveBehind(connector);
            const IConnector* const end = ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
            if (!curve || end->GetConnectorType() == ConnectorType::Curve)
                return true;
            const IElement* const owner = end->GetOwnerElement();
            const double most = GetWay(*curve).GetLength() - TavoConstants::MinMepCurveLength;
            const Vector3d inwards = connector->GetCoordinate().GetZ();
            if (IsMoved(owner) && IsBetweenParallels(*curve)) // it keeps its length
                return true;
            if (m_Indexes.contains(owner))
                return (move - element.Whole).Dot(inwards) <= (IsMoved(owner) ? most / 2 : most);
            const Vector3d way = move - element.LineOffset;
            return way.Dot(inwards) <= most && !PassesTap(*end, way);
        });
    }

    bool FollowingMoves::CanBeAsked(const IConnector& connector, const IConnector& partner) const
    {
        const IElement* const element = partner.GetOwnerElement();
        return !m_Held.contains(element) && !IsBridged(connector, partner) && !ConnectorUtils::IsAnchored(element);
    }

    // Asks the partner to stay at the connector. A curve stretches: it asks only for what is across it, and is asked only for that. False when the partner has
    // nothing new to pass on itself.
    bool FollowingMoves::PassOn(size_t index, const IConnector& connector, const IConnector& partner)
    {
        if (!CanBeAsked(connector, partner))
            return false;
        Vector3d wanted = GetPlace(connector) + m_Elements[index].Asked.GetMove() - GetPlace(partner);
        if (partner.GetConnectedConnector() != &connector) // behind a transition: only as far as this move hasn't brought both into line
            wanted = TavoMathUtils::GetProjectVector(wanted, m_Elements[index].Asked.GetMove());
        const auto known = m_Indexes.find(partner.GetOwnerElement());
        if (known == m_Indexes.end())
            return AddFollower(index, connector, partner, wanted);

        const Element& from = m_Elements[index];
        Element& follower = m_Elements[known->second];
        AskedMove& asked = follower.Asked;
        const IMepCurve* const stretching = follower.Curve ? follower.Curve : from.Curve;
        const auto getMissing = [&] {
            const Vector3d missing = wanted - asked.GetMove();
            return stretching ? CurveAxis(GetWay(*stretching)).GetPartAcross(missing) : missing;
        };
        const Vector3d missing = getMissing();
        if (missing.IsZero(GetAllowedGap(connector)))
            return false;
        const Vector3d target = asked.GetMove() + missing, lifted = asked.GetMove() + Vector3d(0, 0, missing.GetZ());
        bool isAnyNew = false;
        for (const Vector3d& direction : GetPassedAxes(from.Asked, stretching))
            isAnyNew |= asked.Ask(direction, direction.Dot(target));
        if (const Vector3d rest = getMissing(); !rest.IsZero(GetAllowedGap(connector))) // what nobody has asked for on either side
            isAnyNew |= asked.Ask(Vector3d(rest).Normalize(), Vector3d(rest).Normalize().Dot(asked.GetMove() + rest));
        if (isAnyNew && !follower.Curve && from.Curve && CurveAxis(GetWay(*from.Curve)).IsLevel())
            asked.Prefer(lifted); // straight up: square to a sloping curve it would slide along that by a hair, and what hangs there would lean
        return isAnyNew;
    }

    // False when the partner can stay.
    bool FollowingMoves::AddFollower(size_t index, const IConnector& connector, const IConnector& partner, const Vector3d& wanted)
    {
        const Element& from = m_Elements[index];
        const IElement* const element = partner.GetOwnerElement();
        Element follower{element, ToStretchingCurve(element), AskedMove(wanted, {}), {}, wanted};
        if (!(follower.Curve ? BeginCurve(from, partner, follower) : BeginInstance(from, connector, follower)))
            return false;
        m_Indexes[element] = m_Elements.size();
        m_Elements.push_back(std::move(follower));
        return true;
    }

    // A curve goes along across itself, and with its tee.
    bool FollowingMoves::BeginCurve(const Element& from, const IConnector& end, Element& curve)
    {
        const CurveAxis axis(GetWay(*curve.Curve));
        const Vector3d withBranch = GetWayWithBranch(*curve.Curve, end, curve.Whole), along = axis.GetPartAlong(withBranch);
        if (!along.IsZero(Eps))
            curve.LineOffset = withBranch; // what hangs there goes along, too, instead of drawing it out
        curve.Asked = AskedMove(axis.GetPartAcross(curve.Whole) + along, GetPassedAxes(from.Asked, curve.Curve));
        return !curve.Asked.GetMove().IsZero(GetAllowedGap(end));
    }

    // A fitting or device begins with the whole move that fits at the joint.
    bool FollowingMoves::BeginInstance(const Element& from, const IConnector& joint, Element& instance) const
    {
        const Vector3d wanted = instance.Whole;
        const bool isFromMoved = IsMoved(from.Element);
        if (!isFromMoved)
            instance.LineOffset = from.LineOffset;
        const double gap = GetAllowedGap(joint);
        if (!from.Curve)
        {
            instance.Asked = AskedMove(wanted, from.Asked.GetAskedAxes());
            return !wanted.IsZero(gap) || !instance.LineOffset.IsZero(gap);
        }
        const CurveAxis axis(GetWay(*from.Curve));
        const Vector3d along = axis.GetPartAlong(wanted);
        if (isFromMoved && m_Bridges == Bridges::None && !along.IsZero(gap) && TakesAlong(*from.Curve, joint))
        {
            instance.Asked = AskedMove(wanted, from.Asked.GetAskedAxes());
            return true;
        }
        Vector3d move = wanted;
        if (!isFromMoved)
        {
            instance.Whole = from.Whole;
            if (axis.IsSlanted())
                move = wanted - axis.GetWay() * (wanted.GetZ() / axis.GetWay().GetZ()); // what hangs there keeps its height
        }
        instance.Asked = AskedMove(move, GetPassedAxes(from.Asked, from.Curve));
        return !(wanted - along).IsZero(gap) || !instance.LineOffset.IsZero(gap);
    }

    void FollowingMoves::CollectInstances()
    {
        for (const Element& element : m_Elements)
        {
            if (ToStretchingCurve(element.Element))
                continue;
            m_Instances.emplace_back(element.Element, element.Asked.GetMove());
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element.Element))
                if (connector)
                    m_Moves[connector] = element.Asked.GetMove();
        }
    }

    // Those that move, and those of which only an end is moved along.
    void FollowingMoves::CollectCurves()
    {
        std::set<const IElement*> collected(m_Held);
        const auto collect = [&](const IElement* element) {
            const IMepCurve* const curve = ToStretchingCurve(element);
            if (curve && collected.insert(element).second)
                AddCurve(*curve, GetMove(element));
        };
        for (const Element& element : m_Elements)
        {
            collect(element.Element);
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element.Element))
                if (const IConnector* const partner = GetPartner(connector))
                    collect(partner->GetOwnerElement());
        }
    }

    void FollowingMoves::AddCurve(const IMepCurve& curve, const Vector3d& across)
    {
        const Vector3d axis = GetWay(curve);
        CurveMove moved{&curve, across, {curve.GetStartPoint() + across, curve.GetEndPoint() + across}, {}};
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(curve.GetOwnerElement()))
        {
            if (!connector)
                continue;
            const Vector3d place = GetPlace(*connector);
            const Vector3d move = GetJointMove(*connector, axis, across);
            if (!move.IsZero(Eps) || m_Moves.contains(connector)) // a linked document may hold this end of a moved curve
                m_Moves[connector] = move;
            if (connector->GetConnectorType() != ConnectorType::Curve)
                moved.Ends[static_cast<size_t>(connector->GetConnectorId())] = place + move;
            else if (!Vector3dUtils::IsEqual(move, across, Eps))
                moved.Slid[connector] = place + move;
        }
        if (across.IsZero(Eps) && moved.Slid.empty() && Vector3dUtils::IsEqual(moved.Ends[0], curve.GetStartPoint(), Eps) &&
            Vector3dUtils::IsEqual(moved.Ends[1], curve.GetEndPoint(), Eps))
            return;
        const Vector3d after = moved.Ends[1] - moved.Ends[0];
        moved.Turn = Vector3dUtils::GetAngle(axis, after);
        moved.HasLength = TavoMepCurveUtils::HasAllowedLength(after.GetLength());
        m_Curves.push_back(std::move(moved));
    }

    // Of a connector on a curve: to where its partner comes to lie.
    Vector3d FollowingMoves::GetJointMove(const IConnector& connector, const Vector3d& axis, const Vector3d& across) const
    {
        const IConnector* const partner = GetPartner(&connector);
        if (const std::optional<ConnectorUtils::Anchor> anchor = partner ? std::nullopt : ConnectorUtils::GetAnchor(connector); anchor && !anchor->IsNew)
            return across + TavoMathUtils::GetProjectVector(anchor->Place - GetPlace(connector) - across, axis); // the curve stretches
        if (!partner || IsBridged(connector, *partner))
            return across;
        const IElement* const element = partner->GetOwnerElement();
        const IMepCurve* const curve = IsMoved(element) || m_Held.contains(element) ? nullptr : ToStretchingCurve(element);
        if (!curve)
        {
            const Vector3d move = GetPlace(*partner) + GetMove(element) - GetPlace(connector);
            return (move - across).IsZero(GetAllowedGap(connector)) ? across : move;
        }
        // Two curves without a fitting between them: where their axes meet, but for those that go on in one line, as far as joints allow.
        const Vector3d otherAxis = GetWay(*curve);
        const Vector3d slope = axis - TavoMathUtils::GetProjectVector(axis, otherAxis);
        if (slope.GetLength() <= std::sin(TavoConstants::MaxJointAngle) * axis.GetLength())
            return across;
        const Vector3d move = GetPlace(*partner) + GetMove(element) - GetPlace(connector);
        return across + axis * (slope.Dot(move - across) / slope.Dot(slope));
    }

    // Whether it goes another way than what it is joined to. What is held, or bridged by a transition, may.
    bool FollowingMoves::IsTorn(const IConnector& connector, const Vector3d& move) const
    {
        if (!ConnectorUtils::CanLieAt(connector, GetPlace(connector) + move))
            return true;
        const IConnector* const partner = GetPartner(&connector);
        if (!partner || connector.GetConnectorType() == ConnectorType::Curve || partner->GetConnectorType() == ConnectorType::Curve ||
            m_Held.contains(partner->GetOwnerElement()) || IsBridged(connector, *partner) || IsBridged(*partner, connector))
            return false;
        const auto other = m_Moves.find(partner);
        const Vector3d gap = GetPlace(*partner) - GetPlace(connector);
        const double allowed = gap.GetLength() + std::max(GetAllowedGap(connector), TavoConstants::TavoLengthTolerance);
        return !((gap + (other == m_Moves.end() ? Vector3d() : other->second) - move).GetLength() <= allowed);
    }

    bool FollowingMoves::CurveMove::IsSound() const
    {
        return HasLength && Turn <= TavoConstants::TavoAngleRadianTolerance;
    }

    std::optional<RefusalReason> FollowingMoves::FindRefusal(const std::function<bool(const IMepCurve&)>& canTurnRound) const
    {
        std::set<ElementId> torn, leaning, cramped;
        for (const auto& [connector, move] : m_Moves)
            if (IsTorn(*connector, move))
                torn.insert({connector->GetOwnerElement()->GetElementId(), connector->GetConnectedElementId()});
        for (const CurveMove& move : m_Curves)
        {
            const bool isReversed = move.Turn > Constants::MATH_PI / 2;
            if (!((isReversed ? Constants::MATH_PI - move.Turn : move.Turn) <= TavoConstants::TavoAngleRadianTolerance))
                leaning.insert(move.Curve->GetElementId());
            else if (!move.HasLength || (isReversed && !(canTurnRound && canTurnRound(*move.Curve))))
                cramped.insert(move.Curve->GetElementId());
        }
        const std::pair<const wchar_t*, std::set<ElementId>&> reasons[] = {
            {L"相连的构件会脱开", torn}, {L"相连的管道会倾斜", leaning}, {RefusalReason::NoRoom, cramped}};
        for (const auto& [text, ids] : reasons)
            if (!ids.empty())
                return RefusalReason{text, std::move(ids)};
        return std::nullopt;
    }

    void FollowingMoves::CarryOut(const std::set<ElementId>& unstretchedIds) const
    {
        for (const auto& [element, translation] : m_Instances)
            Translate(*const_cast<IElement*>(element), translation);
        for (const CurveMove& move : m_Curves)
        {
            auto* const curve = const_cast<IMepCurve*>(move.Curve);
            Translate(*curve->GetOwnerElement(), move.Across); // with the connectors along it
            const bool isInPlace =
                Vector3dUtils::IsEqual(curve->GetStartPoint(), move.Ends[0], Eps) && Vector3dUtils::IsEqual(curve->GetEndPoint(), move.Ends[1], Eps);
            if (!isInPlace && !unstretchedIds.contains(curve->GetElementId()))
                curve->SetStartAndEndPoint(move.Ends[0], move.Ends[1]);
            for (const auto& [connector, place] : move.Slid)
                const_cast<IConnector*>(connector)->MoveTo(place);
        }
    }
} // namespace tavo
