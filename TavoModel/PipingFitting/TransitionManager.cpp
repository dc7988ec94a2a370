/*
 * Adds, replaces and deletes the transition fittings between connected ends. The adding pass walks
 * the connectors of the given elements, asks NeedAddTransition about the joined pairs that qualify
 * and, where a fitting is needed, frees the two ends and has JoinByTransition build it. The
 * deleting pass hands the transitions and unions among the given elements to ReviewTransition,
 * which keeps, replaces or deletes them. Both passes share the tests for parallel axes, offset and
 * section, and both reconnect the ends when no new fitting can be made. Offsets are judged with
 * the document's NeighbourUpdater in mind, since a move may still be pending.
 */
#include "TavoModel/PipingFitting/TransitionManager.h"

#include "TavoModel/ElementPosition/NeighbourUpdater.h"
#include "TavoModel/PipingFitting/MepFittingInsulation.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/ICoilPipe.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/Neighbours/FittingJoint.h"
#include "TavoModelInterface/Neighbours/RefusalReason.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        bool AreAxesParallel(const IConnector& a, const IConnector& b)
        {
            // The connectors may sit in different documents, so both frames are expressed in one
            // project before their Z axes are compared.
            const IDocument& project = ConnectorUtils::GetProject(a, b);
            return Vector3dUtils::IsParallel(ConnectorUtils::GetCoordinateIn(project, a).GetZ(), ConnectorUtils::GetCoordinateIn(project, b).GetZ(),
                                             TavoConstants::MaxJointAngle);
        }

        bool IsBesideAxis(const Vector3d& point, const Vector3d& pointOnAxis, const Vector3d& axis)
        {
            // With an axis of unit length, the length of the cross product is the distance from
            // the axis. For the point (3, 4, 10) and the Z axis through the origin it is the
            // length of (-4, 3, 0), which is 5; the 10 along the axis does not count.
            return (pointOnAxis - point).Cross(axis).GetLength() > TavoConstants::MaxUnseenOffset;
        }

        bool IsBesideAxis(const IConnector& a, const IConnector& b)
        {
            const IDocument& project = ConnectorUtils::GetProject(a, b);
            // The axis is that of a, and of b only the origin is measured, so the direction of b
            // plays no part. NeedAddTransition has checked for parallel axes before it asks.
            const Coordinate3d frame = ConnectorUtils::GetCoordinateIn(project, a);
            return IsBesideAxis(ConnectorUtils::GetCoordinateIn(project, b).GetOrigin(), frame.GetOrigin(), frame.GetZ());
        }

        // Whether its neighbours are still to be put in place.
        bool IsMoving(const IElement& element)
        {
            // Without an updater for the document, nothing counts as moving.
            const NeighbourUpdater* const updater = NeighbourUpdater::Get(element.GetDocument());
            return updater && updater->HasPendingMove(element.GetElementId());
        }

        bool DoSectionsDiffer(const IConnector& connector1, const IConnector& connector2)
        {
            const IDocument& project = ConnectorUtils::GetProject(connector1, connector2);
            const FittingJoint end1 = FittingJoint::To(connector1, &project);
            const FittingJoint end2 = FittingJoint::To(connector2, &project);
            if (!end1.Section || !end2.Section)
                return Warn(end1.Section ? L"sectionData2为空" : L"sectionData1为空");
            const SectionType type = end1.Section->GetSectionType();
            // A turn about the axis matters only between two sections of the same shape that are
            // not round, as a round one looks the same at any turn.
            const bool canTwist = type == end2.Section->GetSectionType() && type != SectionType::Round;
            if (canTwist && ConnectorUtils::GetSectionTurn(connector1, connector2) == ConnectorUtils::SectionTurn::Twisted)
                return false; // no transition joins them
            return !end1.HasSizeOf(end2);
        }

        // Whether the fitting is to lie in line with it: with a curve, and not with a coil pipe where the other one can turn.
        bool LeadsTransition(const IConnector& end, const IConnector& other)
        {
            const auto isOwnCurve = [](const IConnector& of) { return Converter::ToMepCurve(of.GetOwnerElement()) && !of.IsInLinkDocument(); };
            // Take a coil pipe and an ordinary pipe, both of this document: the coil pipe gives
            // false and the pipe gives true, so the fitting follows the pipe. A coil pipe does
            // lead when the other end belongs to a device or to another coil pipe.
            return isOwnCurve(end) && (!Converter::ToCoilPipe(end.GetOwnerElement()) || !isOwnCurve(other) || Converter::ToCoilPipe(other.GetOwnerElement()));
        }

        // The curve's end first. Null, and the ends connected as before, when no fitting can be made. One that is made anew is as long as the former.
        IMepFitting* JoinByTransition(IConnector& end1, IConnector& end2)
        {
            // Only end1 is tested; when it does not lead, end2 takes the first place without a
            // test of its own. Between two ordinary pipes end1 leads.
            const bool isFirst = LeadsTransition(end1, end2);
            IConnector& ofCurve = isFirst ? end1 : end2;
            IConnector& other = isFirst ? end2 : end1;
            RefusalReason refusal; // where it matters, the joint is refused
            IMepFitting* const fitting = TavoFittingUtils::NewTransitionFitting(&ofCurve, &other, &refusal);
            // The former transition is looked up at the leading end first, and at the other end
            // only if nothing was found there. Without a new fitting both pointers stay null, so
            // no length is carried over.
            const IElement* const atCurve = fitting ? TransitionManager::FindFormerTransition(ofCurve) : nullptr;
            const IElement* const former = atCurve || !fitting ? atCurve : TransitionManager::FindFormerTransition(other);
            // The length is taken over only from a fitting of the same type; a fitting of another
            // type keeps the length it was created with.
            if (former && former->GetBasicInformation()->GetTypeId() == fitting->GetElement()->GetBasicInformation()->GetTypeId())
            {
                const UniIdentity& lengthUid = GetParamDef_TransitionLengthParameter()->GetUid();
                if (const OwnerPtr<IParameter> length = former->GetElementParameters()->GetParameterByUid(lengthUid); IParameter::IsValidParameter(length))
                    TavoElementUtils::SetParameterValue(fitting->GetElement(), lengthUid, length->GetValueAsDouble());
            }
            return fitting;
        }

        // A new transition in place of a fitting; the old one stays where none can be made.
        void UpdateTransition(IMepFitting& old, const std::vector<IConnector*>& own, const std::vector<IConnector*>& partners)
        {
            // Both partners are freed before the new fitting is made. If that fails, the loop at
            // the end joins them to the old fitting again.
            for (const size_t i : {0, 1})
                partners[i]->DisconnectFrom(own[i]);
            if (IMepFitting* const fitting = JoinByTransition(*partners[0], *partners[1]))
            {
                // The insulation is copied while the old fitting still exists, because Copy takes
                // it as its source. After the delete, old must not be used any more.
                MepFittingInsulation::Copy(old, fitting->GetElementId());
                old.GetDocument()->DeleteElement(old.GetElementId());
                fitting->Regenerate();
                return;
            }
            for (const size_t i : {0, 1})
                partners[i]->ConnectTo(own[i]);
            Warn(L"newTransitionFitting为空");
        }

        bool DeleteTransition(IMepFitting& fitting, const std::vector<IConnector*>& partners)
        {
            // Partners whose axes are not parallel keep their fitting, since they could not meet
            // in a straight joint without it.
            return AreAxesParallel(*partners[0], *partners[1]) && InternalTavoElementUtils::DeleteTransitionFitting(&fitting);
        }

        // True when it was deleted.
        bool ReviewTransition(IMepFitting& fitting)
        {
            // A result of true means that the fitting went without a successor; a replacement by
            // UpdateTransition still gives false.
            const std::vector<IConnector*> own = ConnectorUtils::GetAllConnectors(fitting.GetOwnerElement());
            if (own.size() != 2 || !own[0] || !own[1])
                return Warn(L"变径应该有两个连接点");
            // With an open end there is no second neighbour to compare, so the fitting stays as it
            // is.
            const std::vector<IConnector*> partners{own[0]->GetConnectedConnector(), own[1]->GetConnectedConnector()};
            if (!partners[0] || !partners[1])
                return false;
            // A union is not deleted here: it gives way to a transition once its partners need
            // one, and otherwise stays.
            if (FittingPartTypeUtils::IsUnionFitting(&fitting))
            {
                if (TransitionManager::NeedAddTransition(partners[0], partners[1]))
                    UpdateTransition(fitting, own, partners);
                return false;
            }
            const OwnerPtr<ISectionData> sections[] = {own[0]->GetSectionData(), own[1]->GetSectionData()};
            const OwnerPtr<ISectionData> partnerSections[] = {partners[0]->GetSectionData(), partners[1]->GetSectionData()};
            if (!sections[0] || !sections[1] || !partnerSections[0] || !partnerSections[1])
                return Warn(L"opSectionData为空");
            NeighbourUpdater* const updater = NeighbourUpdater::Get(fitting.GetDocument());
            // Two ends of equal size with an offset between them may only need their neighbours
            // moved. If the updater brings those into line, the fitting is regenerated at once, so
            // that the test below reads the new position of its ends.
            if (updater && FittingJoint::Of(*own[0]).HasSizeOf(FittingJoint::Of(*own[1])) && IsBesideAxis(*own[0], *own[1]) &&
                updater->BringIntoLine(*partners[0], *partners[1]))
                fitting.Regenerate();
            if (TransitionManager::IsNeedless(FittingJoint::Of(*own[0]), FittingJoint::Of(*own[1])))
                return DeleteTransition(fitting, partners);
            if (sections[0]->GetSectionType() == partnerSections[0]->GetSectionType() && sections[1]->GetSectionType() == partnerSections[1]->GetSectionType())
                return false; // it takes over its neighbours' sizes by itself
            // At this point the shape has changed at one joint or both, for example when the round
            // neighbour of a rectangular-to-round transition became rectangular. If the neighbours
            // now match in size and line, the fitting is put up for deletion; if their sizes
            // differ, a new transition replaces it. If their axes are not parallel,
            // NeedAddTransition gives false and DeleteTransition refuses as well, so the fitting
            // stays.
            if (!TransitionManager::NeedAddTransition(partners[0], partners[1]))
                return DeleteTransition(fitting, partners);
            UpdateTransition(fitting, own, partners);
            return false;
        }
    } // namespace

    // Ends that are electrical, of the curve type or not parallel are ruled out first; only then
    // do offset and section decide.
    bool TransitionManager::NeedAddTransition(const IConnector* pConnector1, const IConnector* pConnector2)
    {
        if (!pConnector1 || !pConnector2)
            return Warn(pConnector1 ? L"pConnector2为空" : L"pConnector1为空");
        // One cable tray end is enough to switch off the offset test below, while the sections are
        // still compared.
        bool isCableTray = false;
        for (const IConnector* const connector : {pConnector1, pConnector2})
        {
            if (connector->GetConnectorDomain() == ConnectorDomain::Electrical || connector->GetConnectorType() == ConnectorType::Curve)
                return false;
            isCableTray |= connector->GetConnectorDomain() == ConnectorDomain::CableTray;
        }
        if (!AreAxesParallel(*pConnector1, *pConnector2))
            return false;
        const IElement* const owner1 = pConnector1->GetOwnerElement();
        const IElement* const owner2 = pConnector2->GetOwnerElement();
        if (!owner1 || !owner2)
            return Warn(owner1 ? L"pConnector2OwnerElement为空" : L"pConnector1OwnerElement为空");
        // An offset alone calls for a transition, whatever the sections are. It does not count
        // while either owner has a pending move, because the neighbours are still to be put in
        // place. Two pipes of equal section that lie further off axis than MaxUnseenOffset thus
        // give true, but with one of them moving the sections decide and the answer is false.
        if (!isCableTray && !ConnectorUtils::IsInTwoDocument(pConnector1, pConnector2) && IsBesideAxis(*pConnector1, *pConnector2) && !IsMoving(*owner1) &&
            !IsMoving(*owner2))
            return true;
        return DoSectionsDiffer(*pConnector1, *pConnector2);
    }

    const IElement* TransitionManager::FindFormerTransition(const IConnector& end)
    {
        const IDocument* const document = end.GetOwnerElement()->GetDocument();
        // The end is looked up in its former state, because its present connection no longer leads
        // to the fitting that went.
        const IConnector* const formerEnd = ConnectorUtils::GetFormer(end);
        const ElementId id = formerEnd ? formerEnd->GetConnectedElementId() : ElementId();
        // An element that is still in the document is not a former one, so it gives null; only one
        // that is gone is fetched from the transaction.
        const IElement* const former = document->GetElement(id) ? nullptr : UserTransactionUtils::GetFormerElement(document, id);
        return FittingPartTypeUtils::IsTransitionFitting(Converter::ToMepFitting(former)) ? former : nullptr;
    }

    bool TransitionManager::IsNeedless(const FittingJoint& end1, const FittingJoint& end2)
    {
        // Equal size is not enough: ends that lie beside each other still need the fitting. The
        // axis runs through the point of end1 along its Away direction.
        return end1.HasSizeOf(end2) && !IsBesideAxis(end2.Point, end1.Point, end1.Away);
    }

    bool TransitionManager::IsIgnored(const IElement& element) const
    {
        return m_IsExcludedIgnored && element.GetBasicInformation()->IsExcluded();
    }

    bool TransitionManager::CanElementConnectedWithTransition(const IElement* element) const
    {
        if (!element || IsIgnored(*element))
            return false;
        // Insulation and lining can also be seen as curves, so they are sorted out here.
        if (const IMepCurve* const curve = Converter::ToMepCurve(element))
            return !ObjectCast<IInsulationLiningBase>(curve);
        // Transitions and unions are left out, so that no further transition is put next to one of
        // them.
        const IMepFitting* const fitting = Converter::ToMepFitting(element);
        return fitting ? !FittingPartTypeUtils::IsTransitionFitting(fitting) && !FittingPartTypeUtils::IsUnionFitting(fitting)
                       : Converter::ToMepDevice(element) != nullptr;
    }

    IMepFitting* TransitionManager::ToTransitionFitting(IElement* element) const
    {
        // A null or ignored element, or one that is no fitting, ends up as null here, and the
        // result is then null whatever the tests below say.
        IMepFitting* const fitting = element && !IsIgnored(*element) ? Converter::ToMepFitting(element) : nullptr;
        return FittingPartTypeUtils::IsTransitionFitting(fitting) || FittingPartTypeUtils::IsUnionFitting(fitting) ? fitting : nullptr;
    }

    std::vector<ElementId> TransitionManager::AddTransitionsBetweenConnnectorsIfNeeded(IDocument* document, const ElementIds& ids) const
    {
        if (!document)
            return Warn(L"pDoc为空");
        std::vector<ElementId> created;
        std::set<const IConnector*> tried; // each connection is looked at from one side
        for (const ElementId& id : ids)
        {
            IElement* const element = document->GetElement(id);
            if (!CanElementConnectedWithTransition(element))
                continue;
            for (IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
            {
                IConnector* const other = connector ? connector->GetConnectedConnector() : nullptr;
                if (!other || !ConnectorUtils::GetPartner(connector, Joined::Anywhere) ||
                    !CanElementConnectedWithTransition(std::as_const(*other).GetOwnerElement()))
                    continue;
                // At least one side has to be a curve, and a curve on the other side does not
                // count when it comes from a linked document.
                const bool isAnyCurve =
                    Converter::ToMepCurve(element) || (!ConnectorUtils::IsLinked(*other) && Converter::ToMepCurve(std::as_const(*other).GetOwnerElement()));
                if (!isAnyCurve || tried.contains(connector) || !NeedAddTransition(connector, other))
                    continue;
                // The mark on the far end matters when no fitting can be made: the pair is then
                // connected again, and when the owner of the far end comes up in ids, the same
                // attempt is not repeated.
                tried.insert(other);
                // The ends are parted before the fitting is made, and the else branch joins them
                // again, so a failed attempt leaves the connection in place and adds nothing to
                // the result.
                connector->DisconnectFrom(other);
                if (IMepFitting* const fitting = JoinByTransition(*connector, *other))
                {
                    fitting->Regenerate();
                    created.push_back(fitting->GetElementId());
                }
                else
                    connector->ConnectTo(other);
            }
        }
        return created;
    }

    bool TransitionManager::DeleteTransitionsBetweenConnnectorsIfNeeded(IDocument* document, const ElementIds& ids) const
    {
        // Empty input returns before the document is checked, so it gives no warning even with a
        // null document.
        if (ids.empty())
            return false;
        if (!document)
            return Warn(L"pDoc为空");
        bool isAnyDeleted = false;
        for (const ElementId& id : ids) // one may go with another
            if (IMepFitting* const fitting = ToTransitionFitting(document->GetElement(id)))
                isAnyDeleted |= ReviewTransition(*fitting);
        return isAnyDeleted;
    }
} // namespace tavo
