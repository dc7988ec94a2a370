#include "TavoModelInterface/InternalTavoElementUtils.h"

#include <algorithm>
#include <array>
#include <optional>
#include <set>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/FollowingMoves.h"
#include "TavoModelInterface/ICableTrayFitting.h"
#include "TavoModelInterface/IConduitFitting.h"
#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundGeometry/Body.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;
    using Peers = std::vector<const IConnector*>; // by the fitting's connector ids; null where nothing is connected

    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;
        constexpr double LeastTurn = 1e-10; // radians; what is left after a greater one would add up with every regeneration

        const IMepFitting* GetFittingOf(const IConnector* connector)
        {
            return connector ? Converter::ToMepFitting(connector->GetOwnerElement()) : nullptr;
        }

        const IConnector* GetConnector(const IMepInstance& instance, size_t id)
        {
            const IConnectorManager* const connectors = instance.GetConnectorManager();
            return connectors ? connectors->GetConnectorById(static_cast<int32_t>(id)) : nullptr;
        }

        // For writing the parameters that it is bound to: the connector itself is not announced as changed.
        IConnector* GetConnector(IMepInstance& instance, size_t id)
        {
            return const_cast<IConnector*>(GetConnector(std::as_const(instance), id));
        }

        Peers GetPeers(const IMepFitting& fitting)
        {
            Peers peers;
            if (const IConnectorManager* const connectors = fitting.GetConnectorManager())
                for (const auto& owned : connectors->GetConnectors())
                {
                    const IConnector* const connector = owned.get();
                    if (!connector || connector->GetConnectorId() < 0)
                        continue;
                    const auto index = static_cast<size_t>(connector->GetConnectorId());
                    if (peers.size() <= index)
                        peers.resize(index + 1);
                    peers[index] = connector->GetConnectedConnector();
                }
            return peers;
        }

        const IConnector* GetPeer(const Peers& peers, size_t index)
        {
            return index < peers.size() ? peers[index] : nullptr;
        }

        // Whether the peer is one of a linked document: it lies where the link is placed, and nothing of it is changed here.
        bool IsLinked(const IConnector& peer)
        {
            return peer.IsConnectedViaElementJoin();
        }

        Coordinate3d GetFrame(const IConnector& peer)
        {
            const IConnector* const own = IsLinked(peer) ? peer.GetConnectedConnector() : nullptr;
            return own ? ConnectorUtils::GetConnectedCoordinate(*own) : peer.GetCoordinate();
        }

        // Devices, and what lies in another document: only at its curves a fitting can get a transition.
        bool KeepsSize(const IConnector& peer)
        {
            return IsLinked(peer) || Converter::ToMepDevice(peer.GetOwnerElement());
        }

        // --- sizes and angles ---

        // What decides a size: the end of a curve, a device, or a fitting at which nothing else does.
        struct SizeSource
        {
            std::shared_ptr<const ISectionData> Section;
            bool KeepsSize;
            Vector3d Up; // along the section's height, as it arrives here
        };

        // Whether both always have one size; nothing where they share only their widths or their heights.
        std::optional<bool> HaveOneSize(const IConnector& a, const IConnector& b)
        {
            const OwnerPtr<ISectionData> first = a.GetSectionData();
            const OwnerPtr<ISectionData> second = b.GetSectionData();
            if (!first || !second || first->GetSectionType() != second->GetSectionType())
                return false;
            if (first->GetSectionType() == SectionType::Round)
                return first->GetDiameterOrRadiusBindingParameterUid() == second->GetDiameterOrRadiusBindingParameterUid();
            const bool isWidthShared = first->GetWidthBindingParameterUid() == second->GetWidthBindingParameterUid();
            const bool isHeightShared = first->GetHeightBindingParameterUid() == second->GetHeightBindingParameterUid();
            return isWidthShared == isHeightShared ? std::optional(isWidthShared) : std::nullopt;
        }

        using CurveJoints = InternalTavoElementUtils::CurveJoints;
        std::optional<SizeSource> FindSizeSource(const IConnector* peer, std::set<const IElement*>& passed, const CurveJoints& curves);

        // Behind the fitting's other connectors that have the size of this one. As among the joints of one fitting, devices come first, then
        // the greatest.
        std::optional<SizeSource> FindSizeSourceBehind(const IMepFitting& fitting, size_t id, const Peers& peers, std::set<const IElement*>& passed,
                                                       const CurveJoints& curves)
        {
            const IConnector& connector = *GetConnector(fitting, id);
            const Coordinate3d frame = connector.GetCoordinate();
            const auto getOrder = [](const SizeSource& source) { return std::pair(source.KeepsSize, source.Section ? source.Section->GetArea() : 0); };
            std::optional<SizeSource> best;
            for (size_t i = 0; i < peers.size(); ++i)
            {
                const IConnector* const other = i != id ? GetConnector(fitting, i) : nullptr;
                const auto curve = curves.find(other);
                const bool isJoined = other && (curve == curves.end() ? peers[i] != nullptr : curve->second.has_value());
                const std::optional<bool> isShared = isJoined ? HaveOneSize(connector, *other) : false;
                if (!isShared)
                    return SizeSource{connector.GetSectionData(), false, frame.GetY()};
                const std::optional<SizeSource> source = !*isShared              ? std::nullopt
                                                         : curve == curves.end() ? FindSizeSource(peers[i], passed, curves)
                                                                                 : SizeSource{curve->second->Section, false, curve->second->SectionUp};
                if (!source || (best && getOrder(*best) >= getOrder(*source)))
                    continue;
                best = source;
                best->Up = std::abs(source->Up.Dot(other->GetCoordinate().GetY())) < 0.5 ? frame.GetX() : frame.GetY();
            }
            return best;
        }

        std::optional<SizeSource> FindSizeSource(const IConnector* peer, std::set<const IElement*>& passed, const CurveJoints& curves)
        {
            const IMepFitting* const fitting = GetFittingOf(peer);
            if (!peer || FittingPartTypeUtils::IsCapFitting(fitting))
                return std::nullopt;
            if (!fitting || IsLinked(*peer))
                return SizeSource{peer->GetSectionData(), KeepsSize(*peer), GetFrame(*peer).GetY()};
            if (!passed.insert(peer->GetOwnerElement()).second)
                return std::nullopt;
            if (!FittingPartTypeUtils::IsTransitionFitting(fitting))
                return FindSizeSourceBehind(*fitting, static_cast<size_t>(peer->GetConnectorId()), GetPeers(*fitting), passed, curves);
            const IConnector* const far = GetConnector(*fitting, static_cast<size_t>(1 - peer->GetConnectorId()));
            std::optional<SizeSource> source = FindSizeSource(far ? far->GetConnectedConnector() : nullptr, passed, curves);
            if (source)
                source->KeepsSize = false;
            return source;
        }

        // Whose section the fitting takes over at this peer; nothing where the peer takes its own from the fitting.
        std::optional<SizeSource> GetSizeSource(const IMepFitting& fitting, size_t id, const Peers& peers, const CurveJoints& curves = {})
        {
            const IConnector* const peer = peers[id];
            if (!peer || FittingPartTypeUtils::IsTransitionFitting(&fitting))
                return peer ? std::optional(SizeSource{peer->GetSectionData(), KeepsSize(*peer), GetFrame(*peer).GetY()}) : std::nullopt;
            std::set<const IElement*> passed{fitting.GetOwnerElement()};
            std::optional<SizeSource> source = FindSizeSource(peer, passed, curves);
            if (source || FittingPartTypeUtils::IsTransitionOrCapFitting(GetFittingOf(peer)))
                return source;
            passed = {fitting.GetOwnerElement()};
            return FindSizeSourceBehind(fitting, id, peers, passed, curves) ? std::nullopt
                                                                            : std::optional(SizeSource{peer->GetSectionData(), false, GetFrame(*peer).GetY()});
        }

        OwnerPtr<IParameter> GetMirrorSign(const IMepInstance& instance)
        {
            return instance.GetElement()->GetElementParameters()->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
        }

        bool IsMirrored(const IMepInstance& instance)
        {
            const OwnerPtr<IParameter> sign = GetMirrorSign(instance);
            return IParameter::IsValidParameter(sign) && sign->GetValueAsBool();
        }

        // --- places ---

        using Joint = FittingJoint;
        using Joints = FittingJoints;

        bool IsRound(const IConnector& connector)
        {
            const OwnerPtr<ISectionData> section = connector.GetSectionData();
            return !section || section->GetSectionType() == SectionType::Round;
        }

        bool IsOfTray(const IConnector& peer)
        {
            return peer.GetConnectorDomain() == ConnectorDomain::CableTray;
        }

        // Whether the peer keeps its place, and the fitting has to come to it.
        bool IsFixed(const IConnector& peer)
        {
            if (!IsLinked(peer) && Converter::ToMepCurve(peer.GetOwnerElement()))
                return false;
            const IMepFitting* const fitting = GetFittingOf(&peer);
            return !fitting || IsLinked(peer) || !FittingPartTypeUtils::IsTransitionOrCapFitting(fitting->GetFittingPartType());
        }

        Joint GetPeerJoint(const IConnector& peer)
        {
            const Coordinate3d frame = GetFrame(peer);
            return {frame.GetOrigin(), -frame.GetZ(),  frame.GetY(),   IsRound(peer), FittingPartTypeUtils::IsTransitionFitting(GetFittingOf(&peer)),
                    IsFixed(peer),     IsOfTray(peer), KeepsSize(peer)};
        }

        // Of a straight fitting: where only one end is round, the other one counts.
        const Vector3d& GetSharedUp(const Joint& first, const Joint& second)
        {
            return first.IsRound && !second.IsRound ? second.Up : first.Up;
        }

        // On the axis of the first joint, the point nearest to that of the second.
        std::optional<Vector3d> GetNearestPoint(const Joint& first, const Joint& second)
        {
            return TavoMathUtils::GetNearestPoint(first.Point, first.Away, second.Point, second.Away);
        }

        std::optional<Vector3d> GetMeetingPoint(const Joint& first, const Joint& second)
        {
            const std::optional<Vector3d> onFirst = GetNearestPoint(first, second);
            const std::optional<Vector3d> onSecond = GetNearestPoint(second, first);
            return onFirst && Vector3dUtils::IsEqual(*onFirst, *onSecond, TavoConstants::TavoLengthTolerance) ? onFirst : std::nullopt;
        }

        // The part of a direction that is square to another.
        Vector3d GetSquarePart(const Vector3d& direction, const Vector3d& axis)
        {
            return direction - axis * direction.Dot(axis);
        }

        // The end by which a tee or cross finds its run: that of a curve rather than one that can go aside.
        std::optional<size_t> GetLeadingRunEnd(const Joints& joints)
        {
            const auto has = [&](size_t index) { return index < joints.size() && joints[index].has_value(); };
            if (has(1) && (!joints[1]->IsLoose || !has(0) || joints[0]->IsLoose))
                return 1;
            return has(0) ? std::optional<size_t>(0) : std::nullopt;
        }

        Vector3d GetRunDirection(const Joints& joints, size_t leadingEnd)
        {
            return leadingEnd == 1 ? joints[1]->Away : -joints[0]->Away;
        }

        // The frame in which families are drawn: elbows with connector 0 at -X and 1 towards +Y, tees with the run along X and
        // the branch at -Y, crosses likewise, straight fittings from -X to +X, taps and caps from the origin along X.
        std::optional<Coordinate3d> GetFamilyFrame(FittingPartType partType, const Joints& joints)
        {
            const auto has = [&](size_t index) { return index < joints.size() && joints[index].has_value(); };
            const auto make = [](const Vector3d& origin, const Vector3d& x, const Vector3d& y) -> std::optional<Coordinate3d> {
                if (GetSquarePart(y, x).IsZero(Constants::ANGLE_EPS))
                    return std::nullopt;
                return Coordinate3d(origin, x, GetSquarePart(y, x));
            };
            if (FittingPartTypeUtils::IsCapFitting(partType))
                return has(0) ? make(joints[0]->Point, -joints[0]->Away, joints[0]->Up) : std::nullopt;
            if (FittingPartTypeUtils::IsTeeFitting(partType) || FittingPartTypeUtils::IsCrossFitting(partType))
            {
                // One end of the run is enough, and one branch.
                const std::optional<size_t> run = GetLeadingRunEnd(joints);
                const size_t branch = has(2) ? 2 : 3;
                if (!run || !has(branch))
                    return std::nullopt;
                const Vector3d y = branch == 2 ? -joints[2]->Away : joints[3]->Away;
                const std::optional<Vector3d> origin = GetMeetingPoint(*joints[*run], *joints[branch]);
                return origin ? make(*origin, GetRunDirection(joints, *run), y) : std::nullopt;
            }
            if (!has(0) || !has(1))
                return std::nullopt;
            if (FittingPartTypeUtils::IsElbowFitting(partType))
                if (const std::optional<Vector3d> origin = GetMeetingPoint(*joints[0], *joints[1]))
                    return make(*origin, -joints[0]->Away, joints[1]->Away);
            const Vector3d x = -joints[0]->Away;
            if (!Vector3dUtils::IsParallel(x, joints[1]->Away, TavoConstants::MaxJointAngle)) // it points along the first
                return std::nullopt;
            return make(joints[0]->Point + x * ((joints[1]->Point - joints[0]->Point).Dot(x) / 2), x, GetSharedUp(*joints[0], *joints[1]));
        }

        // What the height of a connector's section lies along when the fitting stands where it is to: in bent fittings the width lies in
        // the plane of the bend, but for those of cable trays that lead up or down; a tap's main section shows its height to the branch.
        // Nothing where that isn't known yet.
        std::optional<Vector3d> GetHeightAxis(FittingPartType partType, size_t index, const Joints& own, const Joints& targets)
        {
            if (FittingPartTypeUtils::IsTapFitting(partType))
                return targets.size() == 2 && targets[1 - index] ? std::optional(targets[1 - index]->Away) : std::nullopt;
            const std::optional<Coordinate3d> frame = GetFamilyFrame(partType, targets);
            const bool isBent = FittingPartTypeUtils::IsElbowFitting(partType) || FittingPartTypeUtils::IsTeeFitting(partType) ||
                                FittingPartTypeUtils::IsCrossFitting(partType);
            if (!frame)
                return std::nullopt;
            if (const std::optional<Coordinate3d> from = targets[index]->IsOfTray ? GetFamilyFrame(partType, own) : std::nullopt)
                return frame->GetWorldVector(from->GetLocalVector(own[index]->Up));
            return isBent ? frame->GetZ() : frame->GetY();
        }

        // Whether the section's width lies nearer to the axis than its height.
        bool IsTurned(const Joint& joint, const Vector3d& heightAxis)
        {
            return std::abs(joint.SectionUp.Dot(heightAxis)) < std::abs(joint.SectionUp.Cross(joint.Away).Dot(heightAxis));
        }

        // The end of the curve behind transitions; null when there are none, or something else is behind them.
        const IConnector* GetCurveEndBehindTransitions(const IConnector* peer)
        {
            if (IsLinked(*peer) || !FittingPartTypeUtils::IsTransitionFitting(GetFittingOf(peer)))
                return nullptr;
            const IConnector* const behind = ConnectorUtils::GetConnectedConnectorSkipTransition(peer->GetConnectedConnector());
            return behind && Converter::ToMepCurve(behind->GetOwnerElement()) ? behind : nullptr;
        }

        double GetDistanceToAxis(const Vector3d& point, const Joint& joint)
        {
            return (point - joint.Point).Cross(joint.Away).GetLength();
        }

        // Brings one joint onto another with the smallest turn.
        Matrix4d GetShortestMotion(const Joint& from, const Joint& to)
        {
            Vector3d axis = from.Away.Cross(to.Away).Normalize(LeastTurn);
            const double angle = Vector3dUtils::GetAngle(from.Away, to.Away);
            if (axis.IsZero(Eps))
                axis = from.Up;
            return Matrix4d::MakeRotate(from.Point, axis, angle) * Matrix4d::MakeTranslate(to.Point - from.Point);
        }

        // Where the connectors come to lie. A curve that was turned about its end, also one behind a transition, can miss the axes of
        // the others. Its far end holds then, and it comes to the elbow's other axis, or as a branch to the run.
        Joints GetTargets(const IMepFitting& fitting, const Peers& directPeers, const Joints& own)
        {
            Peers peers = directPeers;
            Joints targets(peers.size());
            const auto has = [&](size_t i) { return i < own.size() && own[i]; };
            const FittingPartType partType = fitting.GetFittingPartType();
            const bool isElbow = FittingPartTypeUtils::IsElbowFitting(partType);
            const bool hasBranches = FittingPartTypeUtils::IsTeeFitting(partType) || FittingPartTypeUtils::IsCrossFitting(partType);
            for (size_t i = 0; i < peers.size(); ++i)
            {
                if (!has(i))
                    continue;
                targets[i] = GetPeerJoint(*peers[i]);
                const IConnector* const end = isElbow || (hasBranches && i >= 2) ? GetCurveEndBehindTransitions(peers[i]) : nullptr;
                if (!end || Vector3dUtils::GetAngle(targets[i]->Away, -end->GetCoordinate().GetZ()) <= LeastTurn)
                    continue;
                const Joint curveEnd = GetPeerJoint(*end);
                const Matrix4d motion = GetShortestMotion(InternalTavoElementUtils::GetOwnJoint(*end->GetConnectedConnector()), curveEnd);
                const Vector3d point = Vector3dUtils::TransformPoint(targets[i]->Point, motion);
                targets[i] = curveEnd;
                targets[i]->Point = point;
                peers[i] = end;
            }
            const auto bringToAxis = [&](size_t i, size_t other) {
                const IMepCurve* const curve = IsLinked(*peers[i]) ? nullptr : Converter::ToMepCurve(peers[i]->GetOwnerElement());
                const std::optional<Vector3d> corner = GetNearestPoint(*targets[other], *targets[i]);
                if (!curve || !corner || GetMeetingPoint(*targets[i], *targets[other]))
                    return;
                const Vector3d farEnd = peers[i]->GetConnectorId() == 0 ? curve->GetEndPoint() : curve->GetStartPoint();
                targets[i]->Point = *corner;
                targets[i]->Away = (farEnd - *corner).Normalize();
            };
            if (isElbow && has(0) && has(1))
                if (const std::optional<Vector3d> corner = GetMeetingPoint(*own[0], *own[1]))
                {
                    const size_t turned = GetDistanceToAxis(*corner, *targets[0]) > GetDistanceToAxis(*corner, *targets[1]) ? 0 : 1;
                    bringToAxis(turned, 1 - turned);
                }
            if (const std::optional<size_t> run = hasBranches ? GetLeadingRunEnd(targets) : std::nullopt)
                for (const size_t branch : {2, 3})
                    if (has(branch))
                        bringToAxis(branch, *run);

            for (size_t i = 0; i < targets.size(); ++i)
                if (const std::optional<SizeSource> source = targets[i] ? GetSizeSource(fitting, i, directPeers) : std::nullopt)
                {
                    targets[i]->Section = source->Section;
                    targets[i]->SectionUp = source->Up;
                    targets[i]->KeepsSize = source->KeepsSize;
                }
            return targets;
        }

        template <class Partners> // anything that is null or empty where nothing is joined
        Joints GetJoinedConnectors(const IMepFitting& fitting, const Partners& partners)
        {
            Joints joints(partners.size());
            for (size_t i = 0; i < partners.size(); ++i)
                if (const IConnector* const connector = partners[i] ? GetConnector(fitting, i) : nullptr)
                    joints[i] = InternalTavoElementUtils::GetOwnJoint(*connector);
            return joints;
        }

        // A flat fitting of cable trays opens to where they open: where it would come to lie upside down, it is mirrored. What else it is joined to may
        // still have to be mirrored itself.
        bool LiesUpsideDown(FittingPartType partType, const Joints& own, const Joints& targets)
        {
            auto tray = std::ranges::find_if(targets, [](const auto& target) { return target && target->IsOfTray && !target->IsFixed; });
            if (tray == targets.end())
                tray = std::ranges::find_if(targets, [](const auto& target) { return target && target->IsOfTray; });
            const auto index = static_cast<size_t>(tray - targets.begin());
            const std::optional<Coordinate3d> from = GetFamilyFrame(partType, own);
            const std::optional<Coordinate3d> to = GetFamilyFrame(partType, targets);
            if (tray == targets.end() || !own[index] || !from || !to)
                return false;
            const Vector3d up = from->GetLocalVector(own[index]->Up);
            return std::abs(up.GetZ()) > 0.5 && to->GetWorldVector(up).Dot(targets[index]->Up) < 0;
        }

        void Mirror(IMepInstance& instance)
        {
            const OwnerPtr<IParameter> sign = GetMirrorSign(instance);
            if (IParameter::IsValidParameter(sign) && sign->SetValueAsBool(!sign->GetValueAsBool()))
                instance.GetElement()->GetElementParameters()->SetParameter(sign.get());
        }

        bool MoveFitting(IMepFitting& fitting, const Matrix4d& motion)
        {
            const IElement* const element = std::as_const(fitting).GetElement();
            IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
            if (!position)
                return false;
            if (!motion.IsIdentity())
                position->Transform(motion);
            return true;
        }

        // Of the ends, only those in the set. A curve would not be turned round by it.
        bool PutEndsOntoInstances(IMepCurve& curve, const std::set<int32_t>& ends)
        {
            const IConnectorManager* const connectors = std::as_const(curve).GetConnectorManager();
            if (!connectors)
                return false;
            const Vector3d start = curve.GetStartPoint();
            const Vector3d end = curve.GetEndPoint();
            const auto getPlace = [&](int32_t id, const Vector3d& present) {
                const IConnector* const connector = ends.contains(id) ? connectors->GetConnectorById(id) : nullptr;
                const IConnector* const peer = connector && !connector->IsConnectedViaElementJoin() ? connector->GetConnectedConnector() : nullptr;
                if (!peer || !ObjectCast<IInstance>(peer->GetOwnerElement()))
                    return present;
                const Vector3d place = peer->GetCoordinate().GetOrigin();
                return Vector3dUtils::IsEqual(place, present, Eps) ? present : place;
            };
            const Vector3d newStart = getPlace(0, start);
            const Vector3d newEnd = getPlace(1, end);
            const bool isStartMoved = !Vector3dUtils::IsEqual(newStart, start, Eps);
            const bool isEndMoved = !Vector3dUtils::IsEqual(newEnd, end, Eps);
            if ((!isStartMoved && !isEndMoved) || (newEnd - newStart).Dot(end - start) <= 0)
                return false;
            return isStartMoved && isEndMoved ? curve.SetStartAndEndPoint(newStart, newEnd)
                   : isStartMoved             ? curve.SetStartPoint(newStart)
                                              : curve.SetEndPoint(newEnd);
        }

        void PutCurveEndsOntoFitting(const Peers& peers)
        {
            for (const IConnector* const peer : peers)
                if (peer && !IsLinked(*peer))
                    if (IMepCurve* const curve = Converter::ToMepCurve(const_cast<IElement*>(peer->GetOwnerElement())))
                        PutEndsOntoInstances(*curve, {peer->GetConnectorId()});
        }

        // Whether a size or an angle was changed that shifts the connector within its instance.
        bool IsShifted(const IConnector& connector)
        {
            const IElement* const element = connector.GetOwnerElement();
            const IMepInstance* const former =
                Converter::ToMepInstance(UserTransactionUtils::GetFormerElement(element->GetDocument(), element->GetElementId()));
            const IConnector* const old = former ? GetConnector(*former, static_cast<size_t>(connector.GetConnectorId())) : nullptr;
            return old && !Vector3dUtils::IsEqual(old->GetBaseCoordinate().GetOrigin(), connector.GetBaseCoordinate().GetOrigin(), Eps);
        }

        // Caps, and transitions at a curve: they go to what they are joined to, and the curve ends there.
        bool FollowsByItself(const IElement& element)
        {
            const IMepFitting* const fitting = Converter::ToMepFitting(&element);
            return FittingPartTypeUtils::IsCapFitting(fitting) ||
                   (FittingPartTypeUtils::IsTransitionFitting(fitting) &&
                    std::ranges::any_of(GetPeers(*fitting), [](const IConnector* peer) { return !peer || Converter::ToMepCurve(peer->GetOwnerElement()); }));
        }

        // Of two instances that are joined directly, the one with the lower rank makes room.
        int GetRankOfPlace(const IElement& element)
        {
            const IMepFitting* const fitting = Converter::ToMepFitting(&element);
            if (!fitting)
                return DeviceUtils::IsAccessoryOrValve(element.GetBasicInformation()->GetCategoryUid()) ? 0 : 4;
            if (FittingPartTypeUtils::IsTeeFitting(fitting) || FittingPartTypeUtils::IsCrossFitting(fitting))
                return 3;
            return FittingPartTypeUtils::IsTransitionFitting(fitting) ? 2 : 1;
        }

        // Where something got longer or shorter that is joined without a curve between, one of both goes along with all behind it:
        // otherwise the fitting would leave its run.
        void MakeRoom(const IMepFitting& fitting, const Peers& peers)
        {
            const IElement* const element = fitting.GetOwnerElement();
            for (size_t i = 0; i < peers.size(); ++i)
            {
                const IConnector* const peer = peers[i];
                const IConnector* const own = peer ? GetConnector(fitting, i) : nullptr;
                if (!own || !InternalTavoElementUtils::IsJoinedDirectly(*own) || (!IsShifted(*own) && !IsShifted(*peer)))
                    continue;
                const IElement* const other = peer->GetOwnerElement();
                const Coordinate3d place = peer->GetCoordinate();
                const Vector3d way = TavoMathUtils::GetProjectVector(own->GetCoordinate().GetOrigin() - place.GetOrigin(), place.GetZ());
                if (way.IsZero(Eps))
                    continue;
                const bool isOtherFirst = GetRankOfPlace(*other) <= GetRankOfPlace(*element);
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

        // Transitions turn with the fitting that they are joined to, and the curve behind them ends where they do then.
        void TurnTransitions(const Peers& peers)
        {
            for (const IConnector* peer : peers)
                while (peer && !IsLinked(*peer) && FittingPartTypeUtils::IsTransitionFitting(GetFittingOf(peer)))
                {
                    const Joint own = InternalTavoElementUtils::GetOwnJoint(*peer);
                    const Joint target = GetPeerJoint(*peer->GetConnectedConnector());
                    if (Vector3dUtils::GetAngle(own.Away, target.Away) <= LeastTurn)
                        break;
                    auto& transition = const_cast<IMepFitting&>(*GetFittingOf(peer));
                    MoveFitting(transition, GetShortestMotion(own, target));
                    const IConnector* const far = GetConnector(std::as_const(transition), static_cast<size_t>(1 - peer->GetConnectorId()));
                    peer = far ? far->GetConnectedConnector() : nullptr;
                    PutCurveEndsOntoFitting({peer});
                }
        }
    } // namespace

    IMepFitting* InternalTavoElementUtils::CreateFitting(const MepInstanceInput& input)
    {
        const IMepFittingType* const type = input.Document ? Converter::ToMepFittingType(input.Document->GetElement(input.InstanceTypeId)) : nullptr;
        if (!type)
            return nullptr;
        if (type->QueryObject(IPipeFittingType::ClassType()))
            return IPipeFitting::Create(input);
        if (type->QueryObject(IDuctFittingType::ClassType()))
            return IDuctFitting::Create(input);
        if (type->QueryObject(ICableTrayFittingType::ClassType()))
            return ICableTrayFitting::Create(input);
        if (type->QueryObject(IConduitFittingType::ClassType()))
            return IConduitFitting::Create(input);
        return nullptr;
    }

    bool InternalTavoElementUtils::IsJoinedDirectly(const IConnector& connector)
    {
        const IConnector* const peer = connector.GetConnectedConnector();
        return peer && !IsLinked(*peer) && std::ranges::all_of(std::array{&connector, peer}, [](const IConnector* end) {
                   return Converter::ToMepInstance(end->GetOwnerElement()) && !FollowsByItself(*end->GetOwnerElement());
               });
    }

    FittingJoint InternalTavoElementUtils::GetJoint(const IConnector& peer)
    {
        FittingJoint joint = GetPeerJoint(peer);
        joint.Section = peer.GetSectionData();
        joint.SectionUp = joint.Up;
        return joint;
    }

    FittingJoint InternalTavoElementUtils::GetOwnJoint(const IConnector& connector)
    {
        const Coordinate3d frame = connector.GetCoordinate();
        FittingJoint joint{frame.GetOrigin(), frame.GetZ(), frame.GetY(), IsRound(connector)};
        joint.IsOfTray = IsOfTray(connector);
        joint.KeepsSize = connector.IsConnected() && KeepsSize(*connector.GetConnectedConnector());
        joint.Section = connector.GetSectionData();
        joint.SectionUp = joint.Up;
        return joint;
    }

    FittingJoints InternalTavoElementUtils::GetOwnJoints(const IMepInstance& instance)
    {
        FittingJoints joints;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(instance.GetOwnerElement()))
            joints.push_back(connector ? std::optional(GetOwnJoint(*connector)) : std::nullopt);
        return joints;
    }

    FittingJoint InternalTavoElementUtils::GetOwnJoint(const IMepFitting& fitting, size_t id, const CurveJoints& curves)
    {
        FittingJoint joint = GetOwnJoint(*GetConnector(fitting, id));
        const std::optional<SizeSource> source = GetSizeSource(fitting, id, GetPeers(fitting), curves);
        joint.Section = source ? source->Section : nullptr;
        joint.SectionUp = source ? source->Up : joint.Up;
        joint.KeepsSize = source && source->KeepsSize;
        return joint;
    }

    FittingSizes InternalTavoElementUtils::GetFittingSizes(const IMepFitting& fitting, const FittingJoints& joints)
    {
        const FittingPartType partType = fitting.GetFittingPartType();
        const Joints own = GetJoinedConnectors(fitting, joints);
        FittingSizes sizes;
        sizes.IsMirrored = IsMirrored(fitting) != LiesUpsideDown(partType, own, joints);

        struct Size
        {
            FittingSizes::Section Section;
            double Area;
            int Rank;
        };
        std::vector<Size> sections;
        for (size_t i = 0; i < joints.size(); ++i)
        {
            const ISectionData* const section = joints[i] ? joints[i]->Section.get() : nullptr;
            const IConnector* const connector = section ? GetConnector(fitting, i) : nullptr;
            if (!connector)
                continue;
            const auto id = static_cast<int32_t>(i);
            FittingSizes::Section size{id, section->GetSectionType(), section->GetWidth(), section->GetHeight()};
            if (size.Type == SectionType::Round)
                size = {id, size.Type, section->GetDiameter(), 0};
            else if (IsTurned(*joints[i], GetHeightAxis(partType, i, own, joints).value_or(connector->GetCoordinate().GetY())))
                std::swap(size.Width, size.Height);
            const bool isBranchOfTap = FittingPartTypeUtils::IsTapFitting(partType) && i == 1;
            sections.push_back({size, section->GetArea(), isBranchOfTap ? 2 : joints[i]->KeepsSize ? 1 : 0});
        }
        // Two connectors may be bound to one parameter: the last value written is the one that both get.
        const bool isGreatestFirst = IsUseSmallFitting(&fitting);
        std::ranges::stable_sort(sections, [&](const Size& a, const Size& b) {
            if (a.Rank != b.Rank)
                return a.Rank < b.Rank;
            return isGreatestFirst ? a.Area > b.Area : a.Area < b.Area;
        });
        for (const Size& size : sections)
            sizes.Sections.push_back(size.Section);

        const auto has = [&](size_t index) { return index < joints.size() && joints[index].has_value(); };
        const auto away = [&](size_t index) { return joints[index]->Away; };
        if (FittingPartTypeUtils::IsElbowFitting(partType) && has(0) && has(1))
            sizes.Angles[0] = Vector3dUtils::GetAngle(-away(0), away(1));
        const bool hasBranches = FittingPartTypeUtils::IsTeeFitting(partType) || FittingPartTypeUtils::IsCrossFitting(partType);
        if (const std::optional<size_t> run = hasBranches ? GetLeadingRunEnd(joints) : std::nullopt)
            for (const size_t branch : {2, 3})
                if (has(branch))
                    sizes.Angles[static_cast<int32_t>(branch)] = Vector3dUtils::GetAngle(GetRunDirection(joints, *run), away(branch));
        if (FittingPartTypeUtils::IsTransitionFitting(partType) && has(0) && has(1) &&
            Vector3dUtils::IsParallel(away(0), away(1), TavoConstants::MaxJointAngle)) // else it is to turn first
        {
            const Vector3d x = -away(0);
            // Between ends that slope against each other it stays straight: its curve comes to it.
            const bool isStraight = !Vector3dUtils::IsParallel(away(0), away(1), TavoConstants::TavoAngleRadianTolerance);
            const Vector3d aside = isStraight ? Vector3d() : GetSquarePart(joints[1]->Point - joints[0]->Point, x);
            const Vector3d& up = GetSharedUp(*joints[0], *joints[1]);
            sizes.Offset = std::pair(aside.Dot(up), aside.Dot(sizes.IsMirrored ? up.Cross(x) : x.Cross(up)));
        }
        return sizes;
    }

    void InternalTavoElementUtils::WriteSize(IConnector& connector, const FittingSizes::Section& section)
    {
        if (section.Type == SectionType::Round)
            ConnectorUtils::ModifyConnectorRadiusBindingParameter(&connector, section.Width / 2);
        else
            ConnectorUtils::ModifyConnectorWidthAndHeightBindingParameter(&connector, section.Width, section.Height);
    }

    void InternalTavoElementUtils::WriteFittingSizes(IMepInstance& instance, const FittingSizes& sizes)
    {
        if (IsMirrored(instance) != sizes.IsMirrored)
            Mirror(instance);
        for (const FittingSizes::Section& section : sizes.Sections)
            if (IConnector* const connector = GetConnector(instance, static_cast<size_t>(section.ConnectorId)))
                WriteSize(*connector, section);
        for (const auto& [id, angle] : sizes.Angles)
            if (IConnector* const connector = GetConnector(instance, static_cast<size_t>(id)))
                ModifyConnectorAngleBindingParameter(connector, angle);
        if (IConnector* const connector = sizes.Offset ? GetConnector(instance, 1) : nullptr)
            SetFittingConnectorOffset(connector, sizes.Offset->first, sizes.Offset->second);
    }

    bool InternalTavoElementUtils::SizeFitting(IMepFitting* fitting, const std::vector<const IConnector*>& peers)
    {
        if (!fitting)
            return false;
        const FittingSizes sizes = GetFittingSizes(*fitting, GetTargets(*fitting, peers, GetJoinedConnectors(*fitting, peers)));
        WriteFittingSizes(*fitting, sizes);
        return !sizes.Sections.empty();
    }

    std::optional<Matrix4d> InternalTavoElementUtils::GetFittingMotion(FittingPartType partType, const FittingJoints& own, const FittingJoints& joints)
    {
        std::optional<size_t> first;
        std::optional<size_t> fixed;
        for (size_t i = 0; i < joints.size() && i < own.size(); ++i)
        {
            if (!own[i] || !joints[i])
                continue;
            if (!first || (joints[*first]->IsLoose && !joints[i]->IsLoose))
                first = i;
            if (!fixed && joints[i]->IsFixed)
                fixed = i;
        }
        if (!first)
            return std::nullopt;

        const std::optional<Coordinate3d> from = GetFamilyFrame(partType, own);
        const std::optional<Coordinate3d> to = GetFamilyFrame(partType, joints);
        if (!from || !to)
            return GetShortestMotion(*own[fixed.value_or(*first)], *joints[fixed.value_or(*first)]);
        Matrix4d motion = from->GetLocalMatrix() * to->GetWorldMatrix();
        if (fixed)
            motion *= Matrix4d::MakeTranslate(joints[*fixed]->Point - Vector3dUtils::TransformPoint(own[*fixed]->Point, motion));
        return motion;
    }

    bool InternalTavoElementUtils::PlaceFitting(IMepFitting* fitting, const std::vector<const IConnector*>& peers)
    {
        if (!fitting)
            return false;
        const Joints own = GetJoinedConnectors(*fitting, peers);
        const std::optional<Matrix4d> motion = GetFittingMotion(fitting->GetFittingPartType(), own, GetTargets(*fitting, peers, own));
        return motion && MoveFitting(*fitting, *motion);
    }

    // All take their angles and places before the first curve end is put onto its fitting: that pulls at the other end, too.
    void InternalTavoElementUtils::TurnFittings(const std::vector<IMepFitting*>& fittings)
    {
        for (IMepFitting* const fitting : fittings)
            SizeFitting(fitting, GetPeers(*fitting));
        for (IMepFitting* const fitting : fittings)
            fitting->Regenerate();
        for (IMepFitting* const fitting : fittings)
            if (!FittingPartTypeUtils::IsTapFitting(fitting))
                PlaceFitting(fitting, GetPeers(*fitting));
        for (IMepFitting* const fitting : fittings)
        {
            const Peers peers = GetPeers(*fitting);
            if (FittingPartTypeUtils::IsTapFitting(fitting))
                TransformTapByTwoConnectors(fitting, const_cast<IConnector*>(GetPeer(peers, 0)), const_cast<IConnector*>(GetPeer(peers, 1)));
            PutCurveEndsOntoFitting(peers);
            TurnTransitions(peers);
        }
    }

    void InternalTavoElementUtils::UpdateFitting(IMepFitting* fitting, bool driveParameters)
    {
        if (!fitting)
            return;
        const Peers peers = GetPeers(*fitting);
        if (driveParameters)
            return void(SizeFitting(fitting, peers));
        MakeRoom(*fitting, peers);
        if (PlaceFitting(fitting, peers))
            PutCurveEndsOntoFitting(peers);
    }

    bool InternalTavoElementUtils::TransformCap(IMepFitting* cap)
    {
        UpdateFitting(cap, false);
        return cap != nullptr;
    }

    bool InternalTavoElementUtils::UpdateTapFittingParameters(IMepFitting* tap, IConnector* mainPeer, IConnector* branchPeer)
    {
        return SizeFitting(tap, {mainPeer, branchPeer});
    }

    bool InternalTavoElementUtils::TransformTapByTwoConnectors(IMepFitting* tap, IConnector* mainPeer, IConnector* branchPeer)
    {
        const IMepCurve* const main = mainPeer ? Converter::ToMepCurve(std::as_const(*mainPeer).GetOwnerElement()) : nullptr;
        const IConnector* const connector = tap ? GetConnector(std::as_const(*tap), 0) : nullptr;
        const IConnector* const branch = tap ? GetConnector(std::as_const(*tap), 1) : nullptr;
        if (!main || !connector || !branch || !branchPeer)
            return false;
        // On the main curve's axis, where the branch meets it or passes by: there the branch turns about its far end.
        const Vector3d along = (main->GetEndPoint() - main->GetStartPoint()).Normalize();
        Joint branchJoint = GetPeerJoint(*branchPeer);
        const Joint axis{main->GetStartPoint(), along, Vector3d()};
        const Vector3d foot = main->GetStartPoint() + along * (branchJoint.Point - main->GetStartPoint()).Dot(along);
        const Vector3d origin = GetNearestPoint(axis, branchJoint).value_or(foot);
        const IMepCurve* const branchCurve = IsLinked(*branchPeer) ? nullptr : Converter::ToMepCurve(std::as_const(*branchPeer).GetOwnerElement());
        if (branchCurve && branchPeer->GetConnectorType() == ConnectorType::End)
            branchJoint.Away = ((branchPeer->GetConnectorId() == 0 ? branchCurve->GetEndPoint() : branchCurve->GetStartPoint()) - origin).Normalize();
        const Vector3d ownAway = branch->GetCoordinate().GetZ();
        const Coordinate3d from(connector->GetCoordinate().GetOrigin(), ownAway, connector->GetCoordinate().GetY());
        const Coordinate3d to(origin, branchJoint.Away, GetSquarePart(along, branchJoint.Away));
        if (!MoveFitting(*tap, from.GetLocalMatrix() * to.GetWorldMatrix()))
            return false;
        PutCurveEndsOntoFitting({nullptr, branchPeer});
        return true;
    }

    bool InternalTavoElementUtils::TransformTrapByTwoConnectors(IConnector* peer0, IConnector* peer1, IMepFitting* trap)
    {
        return TransformTransitionByTwoConnectors(peer0, peer1, trap);
    }

    bool InternalTavoElementUtils::TransformTransitionByTwoConnectors(const IConnector* peer0, const IConnector* peer1, IMepFitting* transition)
    {
        if (!PlaceFitting(transition, {peer0, peer1}))
            return false;
        PutCurveEndsOntoFitting({peer0, peer1});
        return true;
    }

    bool InternalTavoElementUtils::ModifyFittingParameters(IMepFitting* fitting, const std::map<std::wstring, TavoParameterValue>& values)
    {
        IElement* const element = fitting ? fitting->GetElement() : nullptr;
        IElementParameters* const parameters = element ? element->GetElementParameters() : nullptr;
        if (!parameters)
            return false;
        bool isAnyWritten = false;
        for (const auto& family : parameters->GetFamilyParameters())
            if (const auto value = family ? values.find(family->GetName()) : values.end(); value != values.end())
                isAnyWritten |= TavoElementUtils::SetParameterValue(element, family->GetParameterDefinitionUid(), value->second.Value);
        return isAnyWritten;
    }

    bool InternalTavoElementUtils::ModifyConnectorAngleBindingParameter(IConnector* connector, double angle)
    {
        const OwnerPtr<ISectionData> section = connector ? connector->GetSectionData() : nullptr;
        return section && TavoElementUtils::SetParameterValue(connector->GetOwnerElement(), section->GetAngleBindingParameterUid(), angle);
    }

    bool InternalTavoElementUtils::SetFittingConnectorOffset(IConnector* connector, double widthOffset, double heightOffset)
    {
        const IElement* const element = connector ? connector->GetOwnerElement() : nullptr;
        const bool isWidthSet = TavoElementUtils::SetParameterValue(element, GetParamDef_OffsetWidthParameter()->GetUid(), widthOffset);
        const bool isHeightSet = TavoElementUtils::SetParameterValue(element, GetParamDef_OffsetHeightParameter()->GetUid(), heightOffset);
        return isWidthSet && isHeightSet;
    }

    bool InternalTavoElementUtils::DeleteTransitionFitting(IMepFitting* transition)
    {
        if (!transition)
            return false;
        const Peers peers = GetPeers(*transition);
        auto* const first = const_cast<IConnector*>(GetPeer(peers, 0));
        auto* const second = const_cast<IConnector*>(GetPeer(peers, 1));
        if (!first || !second)
            return false;
        IMepCurve* curve = Converter::ToMepCurve(first->GetOwnerElement());
        IMepCurve* other = Converter::ToMepCurve(second->GetOwnerElement());
        if (!curve && !other)
            return false;
        IDocument* const document = transition->GetDocument();
        if (curve && other)
        {
            const OwnerPtr<ISectionData> section = first->GetSectionData();
            const OwnerPtr<ISectionData> otherSection = second->GetSectionData();
            if (!section || !section->IsEqual(otherSection.get()))
                return false;
            if (TavoMepCurveUtils::CanJoin(*curve, *other))
                return document->DeleteElement(transition->GetElementId()) && TavoMepCurveUtils::Join(curve, other);
        }
        // A straight curve reaches for what lies beyond the transition.
        const bool isFirst = curve && (!other || TavoElementUtils::GetPositionCurve(curve));
        IConnector* const end = isFirst ? first : second;
        IConnector* const partner = isFirst ? second : first;
        if (!isFirst)
            curve = other;
        const Vector3d point = partner->GetCoordinate().GetOrigin();
        if (!(end->GetConnectorId() == 0 ? curve->SetStartPoint(point) : curve->SetEndPoint(point)))
            return false;
        return document->DeleteElement(transition->GetElementId()) && end->ConnectTo(partner);
    }

    bool InternalTavoElementUtils::AdjustMepCurveWhileConnectedConnectorChanged(IMepCurve* curve)
    {
        return curve && PutEndsOntoInstances(*curve, {0, 1});
    }

    bool InternalTavoElementUtils::IsFittingConnectedWithRiserCurve(const IPipeFitting* fitting, const IModelView* view, const IMepCurve*& riser)
    {
        riser = nullptr;
        const OwnerPtr<IPlane> plane = view ? view->GetWorkPlane() : nullptr;
        if (!fitting || !plane)
            return false;
        for (const IConnector* const peer : GetPeers(*fitting))
        {
            const IMepCurve* const curve = peer ? Converter::ToMepCurve(peer->GetOwnerElement()) : nullptr;
            if (curve && Vector3dUtils::IsParallel(curve->GetEndPoint() - curve->GetStartPoint(), plane->GetNormal(), TavoConstants::TavoAngleRadianTolerance))
            {
                riser = curve;
                return true;
            }
        }
        return false;
    }
} // namespace tavo
