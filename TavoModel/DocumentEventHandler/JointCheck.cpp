/*
 * Judges the joints of the elements in a transaction, by comparing them with the state before it.
 * IsValidConnector measures a single joint: domain, gap and angle. Whether the joint is older than
 * the transaction then decides what a bad one means: an old one that is torn is a fault that
 * FindFault reports, a new one was only tried in vain. FindFault asks for torn joints first, then
 * for twisted sections, then for sizes that nothing can bridge, and reports the first kind it
 * finds.
 */
#include "TavoModel/DocumentEventHandler/JointCheck.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_set>

#include "TavoModel/Connector/Connector.h"
#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"
#include "TavoModel/PipingFitting/TransitionManager.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/ICableTray.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/Neighbours/FittingJoint.h"
#include "TavoModelInterface/Neighbours/FollowingMoves.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Asks by document, not by connector: while a reverse processor is at work, it holds for
        // every joint in the document.
        bool IsBeingReversed(const IConnector& connector)
        {
            IMepCurveReverseProcessorManager* const pMepCurveReverseProcessorManager = IMepCurveReverseProcessorManager::Get();
            if (!pMepCurveReverseProcessorManager)
                return Warn(L"pMepCurveReverseProcessorManager为空");
            const IElement* const pOwnerElement = connector.GetOwnerElement();
            return pOwnerElement && pMepCurveReverseProcessorManager->GetMepCurveReverseProcessor(pOwnerElement->GetDocument());
        }

        // Whether the joint takes the place of an older one, in a run that was put in order.
        bool IsRejoined(const IConnector& connector)
        {
            const IElement& element = *connector.GetOwnerElement();
            const MepNetworkUpdater* const updater = MepNetworkUpdaterManager::GetNetworkUpdater(element.GetDocument());
            // Either side is enough, since the run that was put in order may lie on just one of
            // them.
            return updater && (updater->IsRejoined(element.GetElementId()) || updater->IsRejoined(connector.GetConnectedElementId()));
        }

        // Whether the joint is older than the transaction: then the edit that tears it is refused. Transitions may have come or gone with the sizes.
        bool IsFormerJoint(const IConnector& connector)
        {
            const IElement& element = *connector.GetOwnerElement();
            // These two cases come first because the partner may have changed in them, so that
            // comparing ids below would call the joint new.
            if (IsRejoined(connector) || TransitionManager::FindFormerTransition(connector))
                return true;
            const IConnector* const old = ConnectorUtils::GetFormer(connector);
            const IElement* const partner = connector.GetConnectedElement();
            // The partner is a transition without a former state, so it was made in this
            // transaction.
            const bool isBridged = FittingPartTypeUtils::IsTransitionFitting(TavoAndZundElementConverter::ToMepFitting(partner)) &&
                                   !UserTransactionUtils::GetFormerElement(element.GetDocument(), partner->GetElementId()); // it has come between
            // If pipe 10 was joined to pipe 11 and transition 30 has come between, the old partner
            // 11 isn't 30, but it is enough that there was one. Without a new transition the
            // partner must be the same as before. An element that is new has no old connector, and
            // its joints are new.
            return old && (isBridged ? old->GetConnectedElementId().IsValid() : old->GetConnectedElementId() == connector.GetConnectedElementId());
        }

        // Of what is joined: neither adapts to the other, as transitions do. Two devices are left to the designer.
        bool AreRigid(const IElement& element, const IElement& partner)
        {
            using Utils = FittingPartTypeUtils;
            const IMepFitting* const fittings[] = {TavoAndZundElementConverter::ToMepFitting(&element), TavoAndZundElementConverter::ToMepFitting(&partner)};
            // Has to come first: a pipe next to a transition would otherwise count as rigid by the
            // rule for curves below.
            if (std::ranges::any_of(fittings, [](const IMepFitting* fitting) { return Utils::IsTransitionFitting(fitting) || Utils::IsUnionFitting(fitting); }))
                return false;
            const auto isBent = [](const IMepFitting* fitting) { return Utils::IsElbowFitting(fitting) || Utils::IsTeeOrCrossFitting(fitting); };
            // Not the same from both sides. A pipe against an elbow is rigid, the elbow against
            // the pipe is not, so such a pair counts only when seen from the curve. An elbow, tee
            // or cross against a device or another fitting is rigid from either side.
            return TavoAndZundElementConverter::ToMepCurve(&element) ||
                   (!TavoAndZundElementConverter::ToMepCurve(&partner) && std::ranges::any_of(fittings, isBent));
        }

        // Connectors without a partner aren't askew. Partners outside the document count here,
        // too.
        bool IsAskew(const IConnector* connector)
        {
            const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::Anywhere);
            return partner && Connector::AreTwisted(*connector, *partner);
        }

        // Empty for all other elements, which GetDirections then describes by their placement.
        std::optional<Vector3d> FindNormal(const IElement* element) // of a duct or cable tray
        {
            const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(element);
            const auto* const duct = ObjectCast<IDuct>(curve);
            const auto* const tray = ObjectCast<ICableTray>(curve);
            return duct ? std::optional(duct->GetCurveNormal()) : tray ? std::optional(tray->GetCurveNormal()) : std::nullopt;
        }

        // Which way it lies: a curve along its axis, and where its upper side looks to; what else there is as its family is placed, perhaps mirrored.
        std::vector<Vector3d> GetDirections(const IElement& element)
        {
            const IElementPosition* const position = element.GetElementPosition();
            if (const std::optional<Vector3d> normal = FindNormal(&element))
                return {(position->GetPointByIndex(1) - position->GetPointByIndex(0)).Normalize(), *normal};
            // What is no instance gets the default matrix both before and after, and so never
            // counts as turned.
            const auto* const instance = ObjectCast<IInstance>(&element);
            const Matrix4d matrix = instance ? instance->ComputeFamilyToWorldMatrix() : Matrix4d();
            return {matrix.GetX(), matrix.GetY(), matrix.GetZ()};
        }

        // Only directions are compared, so an element that was merely moved isn't turned. A new
        // one has no former state and isn't either, which is why callers ask separately whether it
        // is new.
        bool IsTurned(const IElement& element)
        {
            const IElement* const former = UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId());
            return former && !std::ranges::equal(GetDirections(element), GetDirections(*former),
                                                 [](const Vector3d& a, const Vector3d& b) { return Vector3dUtils::IsEqual(a, b, Constants::ANGLE_EPS); });
        }

        // Whether it has come to stand askew to what it is joined to. What always stood so, in older documents, can be edited.
        bool IsTwisted(const IElement& element, bool isNew)
        {
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(&element), IsAskew) && (isNew || IsTurned(element));
        }

        // Whether it was turned by a quarter, so that the width of one end has come to lie along the other's height.
        bool IsTurnedAcross(const IConnector& connector, const IConnector& partner)
        {
            const FittingJoint own = FittingJoint::To(connector);
            FittingJoint other = FittingJoint::To(partner);
            // If the sizes fit already, or neither side was turned in this transaction, a mismatch
            // isn't the fault of a turn.
            if (own.HasSizeOf(other) || (!IsTurned(*connector.GetOwnerElement()) && !IsTurned(*partner.GetOwnerElement())))
                return false;
            // The cross product with the axis turns the section by a quarter. Say an end 400 wide
            // and 200 high meets one that is 200 wide and 400 high: they don't fit as they stand,
            // but do after this step, so the turn explains the mismatch.
            other.SectionUp = other.SectionUp.Cross(other.Away);
            return own.HasSizeOf(other);
        }

        // Whether a size was changed, a section was turned, or elements were joined, that no transition can bridge.
        bool IsSizeStranded(const IElement& element, bool isNew)
        {
            // False for an element that is neither listed as created nor has a former state; then
            // only a joint that is itself former is judged.
            const bool isKnown = isNew || UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId());
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(&element), [&](const IConnector* connector) {
                const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InDocument);
                if (!partner || connector->GetConnectorDomain() == ConnectorDomain::Electrical) // wires have no size
                    return false;
                const bool isFormerJoint = IsFormerJoint(*connector);
                // Something must have changed before a mismatch counts: the joint is new or
                // rejoined, a transition stood there, either side has a new size, or one was
                // turned across. A pipe of 100 on an elbow of 100 that is set to 150 has a new
                // size, and if the two still need a transition, it is stranded. A mismatch that
                // was there all along passes.
                return (isKnown || isFormerJoint) && AreRigid(element, *partner->GetOwnerElement()) &&
                       (!isFormerJoint || IsRejoined(*connector) || TransitionManager::FindFormerTransition(*connector) || JointCheck::HasNewSize(*connector) ||
                        JointCheck::HasNewSize(*partner) || IsTurnedAcross(*connector, *partner)) &&
                       TransitionManager::NeedAddTransition(connector, partner);
            });
        }

        // What is joined along a curve has to lie on it.
        bool IsOnCurve(const IConnector& connector)
        {
            const IConnector* const partner = connector.GetConnectedConnector();
            const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(connector.GetOwnerElement());
            // True wherever the rule doesn't apply: at ends, on wires, on what isn't a curve, and
            // without a partner.
            if (!partner || !curve || connector.GetConnectorType() != ConnectorType::Curve || TavoAndZundElementConverter::ToWire(connector.GetOwnerElement()))
                return true;
            const Vector3d start = curve->GetStartPoint();
            const Vector3d end = curve->GetEndPoint();
            // The way over the place is as long as the curve only if the place lies between its
            // ends. On a curve of 1000, a place at the middle but 30 aside gives about 1001.8, so
            // 1.8 too much; one 100 beyond the end gives 1100 + 100 - 1000 = 200.
            const Vector3d place = TavoMepCurveUtils::GetPlaceOfJoined(connector);
            return std::abs(Vector3dUtils::Distance(start, place) + Vector3dUtils::Distance(place, end) - Vector3dUtils::Distance(start, end)) <=
                   TavoConstants::TavoLengthTolerance;
        }

        // A transition whose length was typed as zero or less: its pipes would lie within each other.
        bool IsInsideOut(const IElement& element)
        {
            const IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(&element);
            const std::vector<const IConnector*> ends =
                FittingPartTypeUtils::IsTransitionFitting(fitting) ? ConnectorUtils::GetAllConnectors(&element) : std::vector<const IConnector*>();
            // Anything but a transition has no ends in the list and leaves here. So does a
            // transition that is joined to nothing, which may have any length.
            if (ends.size() != 2 || !ends[0] || !ends[1] || !ConnectorUtils::HasConnectedConnector(&element))
                return false;
            const Coordinate3d start = ends[0]->GetCoordinate();
            // Connectors look outwards, so the reversed z axis of the first end points through the
            // fitting to the other. With that axis along x, a second end at 50 gives 50 and is
            // right; one at -20 gives -20 and is inside out.
            return !((ends[1]->GetCoordinate().GetOrigin() - start.GetOrigin()).Dot(-start.GetZ()) > Constants::DOUBLE_EPS); // true for what is no number
        }

        // Where the link itself has left the joint, or a level, the joint is cut.
        bool IsTornFromLink(const IConnector& connector)
        {
            const std::optional<ConnectorUtils::Anchor> anchor = ConnectorUtils::GetAnchor(connector);
            // An anchor that is new means the joint was only just tried; IsTriedInVain deals with
            // that. An older one is torn when this connector has left the place of the anchor or
            // no longer fits its partner.
            return anchor && !anchor->IsNew && (!anchor->Holds(connector.GetCoordinate().GetOrigin()) || !JointCheck::IsValidConnector(&connector));
        }

        // Whether what a curve is joined to has grown or come so near that nothing is left between.
        bool HasNoRoom(const IElement& element)
        {
            const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(&element);
            if (!TavoMepCurveUtils::IsStraight(curve) || TavoAndZundElementConverter::ToWire(&element))
                return false;
            // Starts with the curve's own ends; below, each end that is joined is replaced by the
            // place of its partner, and a free end stays.
            std::array places{curve->GetStartPoint(), curve->GetEndPoint()};
            // Taken before the places are replaced, so that partners that have passed each other
            // give a negative length rather than a turned direction.
            const Vector3d direction = (places[1] - places[0]).Normalize();
            for (const int32_t id : {0, 1})
                if (const IConnector* const end = curve->GetConnectorManager()->GetConnectorById(id); ConnectorUtils::GetPartner(end, Joined::Anywhere))
                    places[id] = ConnectorUtils::GetConnectedCoordinate(*end).GetOrigin();
            // A curve from 0 to 1000 whose partners now stand at 700 and 650 has -50 left between
            // them. The signed length catches this case as well as one that is merely too short.
            return (places[1] - places[0]).Dot(direction) < TavoConstants::MinMepCurveLength;
        }

        // Joints made through a join element are judged by their anchor, all others by place,
        // angle and age. Electrical joints are left out of the latter, so dragging a wire away
        // isn't refused.
        bool IsTorn(const IElement& element)
        {
            return IsInsideOut(element) || std::ranges::any_of(ConnectorUtils::GetAllConnectors(&element), [](const IConnector* connector) {
                       if (connector && connector->IsConnectedViaElementJoin())
                           return IsTornFromLink(*connector);
                       const IElement* const partner = connector ? connector->GetConnectedElement() : nullptr; // a damaged document may have lost it
                       // The age is asked last: a new joint that doesn't fit is no tear, but one
                       // that was tried in vain.
                       return partner && connector->GetConnectorDomain() != ConnectorDomain::Electrical &&
                              (!JointCheck::IsValidConnector(connector) || !IsOnCurve(*connector)) && IsFormerJoint(*connector);
                   });
        }
    } // namespace

    // Tells whether the two connectors meet closely enough to stay connected. A missing partner or
    // one of another domain never does. The caller should have checked for null, which is warned
    // about.
    bool JointCheck::IsValidConnector(const IConnector* connector)
    {
        if (!connector)
            return Warn(L"pConnector为空");
        const IConnector* const partner = connector->GetConnectedConnector();
        if (!partner || partner->GetConnectorDomain() != connector->GetConnectorDomain())
            return false;
        // A connector along a curve has no end to meet, so neither gap nor angle is measured here;
        // IsOnCurve checks the place instead.
        if (connector->GetConnectorType() == ConnectorType::Curve || partner->GetConnectorType() == ConnectorType::Curve)
            return true;
        const double limit = connector->GetConnectorDomain() == ConnectorDomain::Electrical ? FollowingMoves::MaxElectricalGap : TavoConstants::MaxJointGap;
        const Coordinate3d own = connector->GetCoordinate();
        const Coordinate3d other = ConnectorUtils::GetConnectedCoordinate(*connector);
        const Vector3d gap = own.GetOrigin() - other.GetOrigin();
        // Height and direction don't count for wires: an end straight below its device, however
        // far, still belongs to it, since only x and y enter the distance.
        if (TavoAndZundElementConverter::ToWire(connector->GetOwnerElement()) || TavoAndZundElementConverter::ToWire(partner->GetOwnerElement()))
            return MathUtils::IsLessThan(std::hypot(gap.GetX(), gap.GetY()), limit, Constants::DOUBLE_EPS); // wires are drawn in plan
        if (MathUtils::IsGreaterThan(gap.GetLength(), limit, Constants::DOUBLE_EPS))
            return false;
        // Connectors that meet look at each other, so one axis is reversed first: z axes along +x
        // and -x give an angle of 0.
        const double angle = Vector3dUtils::GetAngle(own.GetZ() * -1, other.GetZ());
        // An angle of pi means that both look the same way. That is let through only while the
        // document has a reverse processor at work.
        return !MathUtils::IsGreaterThan(angle, TavoConstants::MaxJointAngle, Constants::DOUBLE_EPS) ||
               (MathUtils::IsEqual(angle, Constants::MATH_PI, Constants::DOUBLE_EPS) && IsBeingReversed(*connector));
    }

    // The counterpart of IsTorn for joints that are new. One without a partner connector doesn't
    // count as failed, since there is nothing to measure against.
    bool JointCheck::IsTriedInVain(const IConnector* connector)
    {
        if (!connector || !connector->IsConnected() || !connector->GetConnectedConnector() || IsValidConnector(connector))
            return false;
        const std::optional<ConnectorUtils::Anchor> anchor = ConnectorUtils::GetAnchor(*connector);
        // Through a join element the anchor tells whether the joint is new; otherwise the former
        // state does.
        return connector->IsConnectedViaElementJoin() ? anchor && anchor->IsNew : !IsFormerJoint(*connector);
    }

    // Finds a joint made in this transaction between two elements that were there before and kept
    // their directions, but meet at too large an angle, as two pipes would that were joined at a
    // corner without an elbow.
    bool JointCheck::IsNewAndAskew(const IConnector* connector)
    {
        const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InDocument);
        if (!partner || connector->GetConnectorDomain() == ConnectorDomain::Electrical)
            return false;
        for (const IConnector* const end : {connector, partner})
        {
            const IElement& element = *end->GetOwnerElement();
            const IConnector* const old = ConnectorUtils::GetFormer(*end);
            // Both ends have to pass. A new element, a fitting, a connector along a curve or an
            // end whose direction changed rules the case out.
            if (!old || end->GetConnectorType() == ConnectorType::Curve || TavoAndZundElementConverter::ToMepFitting(&element) ||
                !Vector3dUtils::IsEqual(old->GetBaseCoordinate().GetZ(), end->GetBaseCoordinate().GetZ(), Constants::ANGLE_EPS))
                return false;
        }
        return Vector3dUtils::GetAngle(-connector->GetCoordinate().GetZ(), partner->GetCoordinate().GetZ()) > TavoConstants::MaxJointAngle &&
               !IsBeingReversed(*connector) && !IsFormerJoint(*connector);
    }

    // Curves are compared by their own dimensions, everything else by the section of the connector
    // with the same id. Without a former state nothing counts as new, so a created element gives
    // false.
    bool JointCheck::HasNewSize(const IConnector& connector)
    {
        const IElement& element = *connector.GetOwnerElement();
        const IElement* const former = UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId());
        if (const IMepCurve* const old = TavoAndZundElementConverter::ToMepCurve(former))
        {
            // The former element was a curve, so the one that has its id now is one as well.
            const IMepCurve& curve = *TavoAndZundElementConverter::ToMepCurve(&element);
            // Compared exactly, without a tolerance: even the smallest edit of a size counts.
            return old->GetDiameter() != curve.GetDiameter() || old->GetWidth() != curve.GetWidth() || old->GetHeight() != curve.GetHeight();
        }
        const IConnector* const old = ConnectorUtils::GetConnector(former, connector.GetConnectorId());
        const OwnerPtr<ISectionData> section = old ? old->GetSectionData() : nullptr;
        // A connector that had no section before has no new size.
        return section && !section->IsEqual(connector.GetSectionData().get());
    }

    // Expects elements that are already settled, and the ids created in the transaction, as these
    // have no former state to be compared with. Empty when nothing speaks against the transaction.
    std::optional<RefusalReason> JointCheck::FindFault(const std::vector<IElement*>& elements, const std::vector<ElementId>& createdIds)
    {
        // Goes through all elements and doesn't stop at the first, so that the refusal can name
        // every one with the same fault.
        const auto find = [&](const wchar_t* reason, auto isFaulty) -> std::optional<RefusalReason> {
            std::set<ElementId> ids;
            for (const IElement* const element : elements)
                if (isFaulty(*element))
                    ids.insert(element->GetElementId());
            return ids.empty() ? std::nullopt : std::optional(RefusalReason{reason, std::move(ids)});
        };
        const auto isNew = [created = std::unordered_set(createdIds.begin(), createdIds.end())](const IElement& element) {
            return created.contains(element.GetElementId());
        };
        // Lack of room is no fault by itself; it is only asked for once something is torn, because
        // it explains the tear better. Then its own elements are named instead of the torn ones.
        if (const std::optional<RefusalReason> torn = find(L"相连的构件会脱开", IsTorn))
            return find(RefusalReason::NoRoom, HasNoRoom).value_or(*torn);
        // Comes before the sizes, as a turn by a quarter can fail both tests, and the twist is
        // then the reason that is given.
        if (const std::optional<RefusalReason> twisted = find(L"相连的截面会扭转", [&](const IElement& element) { return IsTwisted(element, isNew(element)); }))
            return twisted;
        // Reached only when nothing is torn or twisted.
        return find(L"相邻管道无法连接新的管径", [&](const IElement& element) { return IsSizeStranded(element, isNew(element)); });
    }
} // namespace tavo
