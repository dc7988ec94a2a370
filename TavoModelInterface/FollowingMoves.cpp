/*
 * Works out how the elements joined to moved ones must follow, and then carries it out. The
 * constructor plans: from the moved elements it passes requests from joint to joint through a
 * queue, where curves take up what lies along them by stretching and the rest goes on, until no
 * neighbour learns anything new. From the outcome it collects the moves of rigid elements, the new
 * ends of curves and the moves of connectors. The plan is computed from the present places of the
 * connectors, so AreAllSound has to be asked before CarryOut, which alone changes elements.
 */
#include "TavoModelInterface/FollowingMoves.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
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

        // How far two joined connectors may lie apart before a move is passed on or an end is
        // drawn along. Electrical joints have a limit of their own, others only that of rounding.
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

        Vector3d GetPartAcross(const Vector3d& vector, const Vector3d& axis)
        {
            return vector - TavoMathUtils::GetProjectVector(vector, axis);
        }

        // A coil pipe keeps its path, and goes along as a whole, like a fitting.
        const IMepCurve* ToStretchingCurve(const IElement* element)
        {
            const IMepCurve* const curve = Converter::ToMepCurve(element);
            return TavoMepCurveUtils::IsStraight(curve) ? curve : nullptr;
        }

        Vector3d GetAxis(const IMepCurve& curve)
        {
            return curve.GetEndPoint() - curve.GetStartPoint();
        }

        // Sloping curves are taken by their direction in plan, so that what is lifted goes straight up. Up to 45°, which mustn't be left to rounding.
        Vector3d GetMainAxis(const Vector3d& axis)
        {
            const Vector3d inPlan(axis.GetX(), axis.GetY(), 0);
            // The tolerance favours the plan: a curve with axis (100, 0, 100) is taken as (100, 0,
            // 0), a steeper one as vertical.
            return inPlan.GetLength() * (1 + TavoConstants::TavoAngleRadianTolerance) > std::abs(axis.GetZ()) ? inPlan : Vector3d(0, 0, axis.GetZ());
        }

        // The way along the axis that goes as far in its main direction.
        Vector3d GetWayAlong(const Vector3d& axis, const Vector3d& way)
        {
            const Vector3d mainAxis = GetMainAxis(axis);
            // With axis (100, 0, 50) and way (10, 0, 0) the main axis is (100, 0, 0) and the
            // factor 0.1, giving (10, 0, 5). A way of (0, 0, 10) gives zero, so a lift isn't taken
            // up by sliding. The axis mustn't be zero, since the square of its main axis is the
            // divisor.
            return axis * (way.Dot(mainAxis) / mainAxis.Dot(mainAxis));
        }

        // What is left of the direction once its parts along the axes are taken out. The axes must
        // be of unit length and perpendicular to each other, or parts would be subtracted twice.
        Vector3d GetFreePart(const std::vector<Vector3d>& axes, const Vector3d& direction)
        {
            Vector3d free = direction;
            for (const Vector3d& axis : axes)
                free = free - axis * axis.Dot(direction);
            return free;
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

        // Of a tee or cross, or of the curve on which a tap sits, when the joint is a branch there; else zero.
        Vector3d GetRunAxis(const IConnector& joint)
        {
            const IMepFitting* const fitting = ConnectorUtils::GetFitting(&joint);
            const IConnector* const first = fitting ? fitting->GetConnectorManager()->GetConnectorById(0) : nullptr;
            // Connectors 0 and 1 of a tee or cross form its run, those from 2 on are branches. The
            // run has the direction of connector 0.
            if ((FittingPartTypeUtils::IsTeeFitting(fitting) || FittingPartTypeUtils::IsCrossFitting(fitting)) && joint.GetConnectorId() >= 2)
                return first->GetCoordinate().GetZ();
            // Connector 0 of a tap is the one on the main curve, so every other connector counts
            // as the branch.
            const IMepCurve* const main = FittingPartTypeUtils::IsTapFitting(fitting) ? Converter::ToMepCurve(first->GetConnectedElement()) : nullptr;
            return main && first != &joint ? GetAxis(*main) : Vector3d();
        }

        // Whether the end of a curve passes what is joined along it.
        bool PassesTap(const IConnector& end, const Vector3d& way)
        {
            // Looks for a joined connector that would lie beyond the new end, measured along the Z
            // direction of the end. Connectors along the curve with nothing joined to them don't
            // count.
            const Vector3d place = GetPlace(end) + way;
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(end.GetOwnerElement()), [&](const IConnector* connector) {
                return connector && connector->GetConnectorType() == ConnectorType::Curve && ConnectorUtils::GetPartner(connector, Joined::InNetwork) &&
                       (GetPlace(*connector) - place).Dot(end.GetCoordinate().GetZ()) > 0;
            });
        }

        // What a tee, cross or tap goes along its run takes the branches along as a whole, also slanted ones. So does the rest of the way where a branch
        // would be drawn off its own taps.
        Vector3d GetWayWithBranch(const IMepCurve& branch, const IConnector& branchEnd, const Vector3d& way)
        {
            const IConnector* const joint = ConnectorUtils::GetConnectedConnectorSkipTransition(&branchEnd);
            const Vector3d runAxis = joint ? GetRunAxis(*joint) : Vector3d();
            // Not a branch, so nothing has to be taken along as a whole. This also keeps a zero
            // axis from GetWayAlong.
            if (runAxis.IsZero(Eps))
                return {};
            const Vector3d alongRun = GetWayAlong(runAxis, way);
            // Tries whether the branch could take up the rest of the way by changing its length.
            // If its end would then pass one of its own taps, the branch goes along the whole way
            // instead.
            return PassesTap(branchEnd, GetWayAlong(GetAxis(branch), way - alongRun)) ? way : alongRun;
        }

        // A fitting that goes aside with one of its curves stays on the axes of the others, where it can.
        void SlideAlongCurves(const IElement& fitting, AskedMove& asked)
        {
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&fitting))
            {
                const IConnector* const partner = ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
                const IMepCurve* const curve = partner && !ConnectorUtils::IsLinked(*partner) ? ToStretchingCurve(partner->GetOwnerElement()) : nullptr;
                if (!curve)
                    continue;
                // The threshold of 0.5 lets at least one axis through as long as some direction is
                // still free: with a single free direction, the largest part of a unit axis along
                // it is at least 1/√3, about 0.58. The free part is computed anew for each axis,
                // as the one before may have been asked.
                for (const Vector3d& axis : {Vector3d::UnitX, Vector3d::UnitY, Vector3d::UnitZ})
                    if (const Vector3d free = GetFreePart(asked.GetAskedAxes(), axis); free.GetLength() > 0.5)
                        if (const Vector3d across = GetPartAcross(free, GetAxis(*curve)); across.GetLength() > std::sin(TavoConstants::MaxJointAngle))
                            asked.Ask(across, 0);
            }
        }
    } // namespace

    // --- one element ---

    AskedMove AskedMove::MakeWhole(const Vector3d& move)
    {
        // Fixes all three directions, so later requests to such an element change nothing.
        AskedMove whole;
        for (const Vector3d& axis : {Vector3d::UnitX, Vector3d::UnitY, Vector3d::UnitZ})
            whole.Ask(axis, move.Dot(axis));
        return whole;
    }

    // Demands that the move goes the given distance in this direction, and answers whether that
    // was new. Earlier requests win: a direction they already determine is refused, whatever its
    // distance. An element can accept three at most, which is what brings the passing on to an
    // end.
    bool AskedMove::Ask(const Vector3d& direction, double distance)
    {
        const Vector3d free = GetFreePart(m_Axes, direction);
        const double length = free.GetLength();
        if (length < Constants::ANGLE_EPS)
            return false;
        m_Axes.push_back(free * (1 / length));
        // The new axis is perpendicular to the earlier ones, so what they asked for stays met.
        // After 3 along (1, 0, 0), a request of 5 along (0.6, 0.8, 0) has the free part (0, 0.8,
        // 0) and adds (5 - 1.8) / 0.8 = 4 along Y; the move (3, 4, 0) then goes 0.6 · 3 + 0.8 · 4
        // = 5 that way.
        m_Move = m_Move + m_Axes.back() * ((distance - direction.Dot(m_Move)) / length);
        return true;
    }

    std::vector<Vector3d> AskedMove::GetAskedAxesAcross(const Vector3d& curveAxis) const
    {
        // The part of the curve axis that the requests cover. When there is hardly any, they all
        // lie across the curve already.
        const Vector3d along = curveAxis - GetFreePart(m_Axes, curveAxis);
        if (along.GetLength() < Constants::ANGLE_EPS * curveAxis.GetLength())
            return m_Axes;
        // Builds the same space of directions anew, beginning with the one along the curve, which
        // is dropped at the end. With X, Y and Z asked and a curve along X, Y and Z remain.
        std::vector<Vector3d> axes{Vector3d(along).Normalize()};
        for (const Vector3d& axis : m_Axes)
            if (Vector3d free = GetFreePart(axes, axis); free.GetLength() > Constants::ANGLE_EPS)
                axes.push_back(free.Normalize());
        axes.erase(axes.begin());
        return axes;
    }

    // --- all of them ---

    Vector3d FollowingMoves::GetMoveAside(const IConnector& end, const Vector3d& move)
    {
        // Takes only what the move goes across the end; the part along it is left out. Then the
        // other curves of the owner are asked to keep their axes, which may add a slide.
        AskedMove asked;
        for (const Vector3d& axis : AskedMove::MakeWhole(move).GetAskedAxesAcross(end.GetCoordinate().GetZ()))
            asked.Ask(axis, axis.Dot(move));
        SlideAlongCurves(*end.GetOwnerElement(), asked);
        return asked.GetMove();
    }

    FollowingMoves::FollowingMoves(const Moves& moved, std::set<const IElement*> held, bool isAside)
        : m_MovedCount(moved.size()), m_Held(std::move(held)), m_IsAside(isAside)
    {
        std::deque<size_t> waiting;
        for (const auto& [element, move] : moved)
        {
            // The moved elements come first, so an index below m_MovedCount tells them from those
            // that follow. IsMoved relies on that order.
            waiting.push_back(m_Elements.size());
            m_Indexes[element] = m_Elements.size();
            m_Elements.push_back({element, nullptr, AskedMove::MakeWhole(move)});
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                if (connector)
                    m_Moves[connector] = move;
        }
        // A partner is queued again whenever it has accepted a further direction, since its own
        // neighbours may have to learn of that. The lookup with at can't fail, as PassOn enters
        // the element before it returns true.
        const auto passOn = [&](size_t index, const IMepCurve* stretching) {
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(m_Elements[index].Element))
                if (const IConnector* const partner = GetPartner(connector); partner && PassOn(index, *connector, *partner, stretching))
                    waiting.push_back(m_Indexes.at(partner->GetOwnerElement()));
        };
        // What lies between several moved curves is to meet all their axes.
        for (size_t i = 0; i < m_MovedCount && (m_MovedCount > 1 || m_IsAside); ++i)
            if (const IMepCurve* const curve = ToStretchingCurve(m_Elements[i].Element))
                passOn(i, curve);
        while (!waiting.empty())
        {
            const size_t index = waiting.front();
            waiting.pop_front();
            passOn(index, nullptr);
        }
        // Both collect final moves and therefore have to wait until the queue is empty.
        CollectInstances();
        CollectCurves();
    }

    // Whether the move ends at this joint. Devices hold their place only beside what gets another size: elsewhere no transition comes.
    bool FollowingMoves::IsBridged(const IConnector& connector, const IConnector& partner) const
    {
        const IElement& element = *partner.GetOwnerElement();
        // Bridging happens only in moves aside and only between ends; what sits along a curve goes
        // with it.
        if (!m_IsAside || connector.GetConnectorType() == ConnectorType::Curve || partner.GetConnectorType() == ConnectorType::Curve)
            return false;
        if (Converter::ToMepDevice(&element))
            return IsMoved(connector.GetOwnerElement());
        // Two curves joined directly count, too. The test looks at the partner for a bridge, not
        // at the connector's own element, so the answer may differ with the arguments swapped.
        return IsBridge(element) || (Converter::ToMepCurve(&element) && Converter::ToMepCurve(connector.GetOwnerElement()));
    }

    bool FollowingMoves::IsMoved(const IElement* element) const
    {
        const auto index = m_Indexes.find(element);
        return index != m_Indexes.end() && index->second < m_MovedCount;
    }

    Vector3d FollowingMoves::GetMove(const IElement* element) const
    {
        const auto index = m_Indexes.find(element);
        // Zero for an element that the plan doesn't reach.
        return index == m_Indexes.end() ? Vector3d() : m_Elements[index->second].Asked.GetMove();
    }

    // Asks the partner to stay at the connector; one that stretches asks only for what is across it. False when the partner has
    // nothing new to pass on itself.
    bool FollowingMoves::PassOn(size_t index, const IConnector& connector, const IConnector& partner, const IMepCurve* stretching)
    {
        // Moved, held and anchored elements are fixed, and a bridged joint takes up the difference
        // itself, so the passing on ends there.
        const IElement* const element = partner.GetOwnerElement();
        if (IsMoved(element) || m_Held.contains(element) || IsBridged(connector, partner) || ConnectorUtils::IsAnchored(element))
            return false;
        const IMepCurve* const curve = ToStretchingCurve(element);
        const AskedMove& asked = m_Elements[index].Asked;
        // Either side may stretch: the partner if it is a straight curve, otherwise the curve
        // given by the first round. Requests along it are dropped, as its length takes them up.
        const IMepCurve* const along = curve ? curve : stretching;
        std::vector<Vector3d> directions = along ? asked.GetAskedAxesAcross(m_IsAside ? GetAxis(*along) : GetMainAxis(GetAxis(*along))) : asked.GetAskedAxes();
        const auto getWayAlong = [&](const IMepCurve& slid, const Vector3d& way) {
            return m_IsAside ? TavoMathUtils::GetProjectVector(way, GetAxis(slid)) : GetWayAlong(GetAxis(slid), way);
        };
        // The way that brings the partner onto the new place of the connector, including any gap
        // there is now.
        Vector3d wanted = GetPlace(connector) + asked.GetMove() - GetPlace(partner);
        const bool isKnown = m_Indexes.contains(element);
        if (curve)
        {
            // What slides along a sloping curve changes its height, too.
            wanted = wanted - getWayAlong(*curve, isKnown ? wanted : wanted - GetWayWithBranch(*curve, partner, wanted));
            // What remains of the way outside the asked directions, such as that change of height,
            // becomes a direction of its own, or it would be lost.
            Vector3d further = wanted;
            for (const Vector3d& direction : directions)
                further = further - direction * direction.Dot(wanted);
            if (further.GetLength() > TavoConstants::TavoLengthTolerance)
                directions.push_back(further.Normalize());
        }
        else if (const IMepCurve* const from = isKnown ? m_Elements[index].Curve : nullptr)
            wanted = wanted + getWayAlong(*from, GetMove(element) - wanted);
        // Only what is missing in the asked directions counts. Within the allowed gap the joint
        // holds as it is, and the chain ends here.
        const Vector3d missing = wanted - GetMove(element);
        Vector3d missingInDirections;
        for (const Vector3d& direction : directions)
            missingInDirections = missingInDirections + direction * direction.Dot(missing);
        if (missingInDirections.IsZero(GetAllowedGap(connector)))
            return false;
        // The index must be the place at which the element is appended next, so that m_Indexes and
        // m_Elements stay in step.
        const auto [known, isNew] = m_Indexes.try_emplace(element, m_Elements.size());
        if (isNew)
            m_Elements.push_back({element, curve, {}});
        bool isAnyNew = false;
        // The compound assignment makes each request even after one was accepted; a
        // short-circuiting or would leave out the rest.
        for (const Vector3d& direction : directions)
            isAnyNew |= m_Elements[known->second].Asked.Ask(direction, direction.Dot(wanted));
        // Comes after the requests, so that these win and the slide only settles what they leave
        // open. It is done once, when the element is first reached.
        if (isNew && !curve && m_IsAside)
            SlideAlongCurves(*element, m_Elements[known->second].Asked);
        return isAnyNew;
    }

    void FollowingMoves::CollectInstances()
    {
        // Whatever isn't a straight curve goes as a whole, so each of its connectors gets the same
        // move.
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
        // Starting with the held elements keeps held curves out, and the insertion sees to it that
        // a curve between two followers is added once.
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
        const Vector3d axis = GetAxis(curve);
        // Both ends begin with the move across, which stands for an end without a connector of its
        // own to say otherwise.
        CurveMove moved{&curve, across, {curve.GetStartPoint() + across, curve.GetEndPoint() + across}, {}, true};
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(curve.GetOwnerElement()))
        {
            if (!connector)
                continue;
            const Vector3d place = GetPlace(*connector);
            const Vector3d move = GetJointMove(*connector, axis, across);
            if (!move.IsZero(Eps) || m_Moves.contains(connector)) // a linked document may hold this end of a moved curve
                m_Moves[connector] = move;
            // Ends are indexed by the connector id, so the connectors at the ends must have the
            // ids 0 and 1. One along the curve is listed only if it doesn't simply go along with
            // the move across.
            if (connector->GetConnectorType() != ConnectorType::Curve)
                moved.Ends[static_cast<size_t>(connector->GetConnectorId())] = place + move;
            else if (!Vector3dUtils::IsEqual(move, across, Eps))
                moved.Slid[connector] = place + move;
        }
        // Nothing changes for this curve, so it is neither checked nor touched later.
        if (across.IsZero(Eps) && moved.Slid.empty() && Vector3dUtils::IsEqual(moved.Ends[0], curve.GetStartPoint(), Eps) &&
            Vector3dUtils::IsEqual(moved.Ends[1], curve.GetEndPoint(), Eps))
            return;
        const Vector3d after = moved.Ends[1] - moved.Ends[0];
        const double length = after.GetLength();
        // The curve has to keep its direction and a permitted length. If the end of a curve 1000
        // long is pushed back by 1200, the new axis points the other way; it is still parallel,
        // and only the dot product shows it.
        moved.IsSound = Vector3dUtils::IsParallel(after, axis, TavoConstants::TavoAngleRadianTolerance) && after.Dot(axis) > 0 &&
                        length >= TavoConstants::MinMepCurveLength && length <= TavoConstants::MaxMepCurveLength;
        m_Curves.push_back(std::move(moved));
    }

    // Of a connector on a curve: to where its partner comes to lie.
    Vector3d FollowingMoves::GetJointMove(const IConnector& connector, const Vector3d& axis, const Vector3d& across) const
    {
        const IConnector* const partner = GetPartner(&connector);
        // An end without a partner but with an existing anchor goes across with the curve, and
        // along its axis as far as the anchor asks.
        if (const std::optional<ConnectorUtils::Anchor> anchor = partner ? std::nullopt : ConnectorUtils::GetAnchor(connector); anchor && !anchor->IsNew)
            return across + TavoMathUtils::GetProjectVector(anchor->Place - GetPlace(connector) - across, axis); // the curve stretches
        if (!partner || IsBridged(connector, *partner))
            return across;
        const IElement* const element = partner->GetOwnerElement();
        // Moved and held curves won't stretch towards this one, so they are treated like rigid
        // partners.
        const IMepCurve* const curve = IsMoved(element) || m_Held.contains(element) ? nullptr : ToStretchingCurve(element);
        if (!curve)
        {
            const Vector3d move = GetPlace(*partner) + GetMove(element) - GetPlace(connector);
            // A difference within the allowed gap is dropped, or a tiny offset would turn the
            // curve out of its direction.
            return (move - across).IsZero(GetAllowedGap(connector)) ? across : move;
        }
        // Two curves without a fitting between them: where their axes meet, but for those that go on in one line, as far as joints allow.
        const Vector3d otherAxis = GetAxis(*curve);
        const Vector3d slope = GetPartAcross(axis, otherAxis);
        // The axes are parallel or nearly so, and their meeting point would lie far off or
        // nowhere.
        if (slope.GetLength() <= std::sin(TavoConstants::MaxJointAngle) * axis.GetLength())
            return across;
        const Vector3d move = GetPlace(*partner) + GetMove(element) - GetPlace(connector);
        // Goes along the own axis until the line of the other curve is met. With axis (1000, 0,
        // 0), the other along Y and a difference of (50, 30, 0), slope is (1000, 0, 0) and the
        // factor 0.05, so the end goes 50 along X. The 30 along Y is left to the other curve.
        return across + axis * (slope.Dot(move - across) / slope.Dot(slope));
    }

    // Whether nothing that is joined without a curve between goes another way: those held, or that a transition bridges, may.
    bool FollowingMoves::StaysJoined(const IElement* instance) const
    {
        return std::ranges::all_of(ConnectorUtils::GetAllConnectors(instance), [&](const IConnector* connector) {
            const IConnector* const partner = GetPartner(connector);
            const IElement* const other = partner ? partner->GetOwnerElement() : nullptr;
            // Asked in both directions, because IsBridged looks only at the second connector for a
            // bridge. Curves aren't looked at here, since AddCurve checks them.
            if (!Converter::ToMepInstance(other) || m_Held.contains(other) || IsBridged(*connector, *partner) || IsBridged(*partner, *connector))
                return true;
            const Vector3d gap = GetPlace(*partner) - GetPlace(*connector);
            // A gap that is there already may stay, but may not grow by more than the tolerance.
            const double allowed = gap.GetLength() + std::max(GetAllowedGap(*connector), TavoConstants::TavoLengthTolerance);
            return (gap + GetMove(other) - GetMove(instance)).GetLength() <= allowed;
        });
    }

    bool FollowingMoves::AreAllSound() const
    {
        // Three checks: curves keep direction and length, rigid neighbours stay together, and each
        // moved connector can lie at its new place. The last adds the move to the present place,
        // which is right only before CarryOut.
        return std::ranges::all_of(m_Curves, &CurveMove::IsSound) &&
               std::ranges::all_of(m_Instances, [&](const auto& move) { return StaysJoined(move.first); }) &&
               std::ranges::all_of(m_Moves, [](const auto& move) { return ConnectorUtils::CanLieAt(*move.first, GetPlace(*move.first) + move.second); });
    }

    void FollowingMoves::CarryOut(const std::set<ElementId>& unstretchedIds) const
    {
        // The plan holds const pointers, and const is cast away only here, where the model is
        // changed.
        for (const auto& [element, translation] : m_Instances)
            Translate(*const_cast<IElement*>(element), translation);
        for (const CurveMove& move : m_Curves)
        {
            auto* const curve = const_cast<IMepCurve*>(move.Curve);
            Translate(*curve->GetOwnerElement(), move.Across); // with the connectors along it
            // Compared after the translation, so a curve that only went aside isn't set again.
            // Curves in unstretchedIds are translated, but their ends are left as they are.
            const bool isInPlace =
                Vector3dUtils::IsEqual(curve->GetStartPoint(), move.Ends[0], Eps) && Vector3dUtils::IsEqual(curve->GetEndPoint(), move.Ends[1], Eps);
            if (!isInPlace && !unstretchedIds.contains(curve->GetElementId()))
                curve->SetStartAndEndPoint(move.Ends[0], move.Ends[1]);
            // Comes last: the places are final ones, and the translation before has already taken
            // these connectors along by the move across.
            for (const auto& [connector, place] : move.Slid)
                const_cast<IConnector*>(connector)->MoveTo(place);
        }
    }
} // namespace tavo
