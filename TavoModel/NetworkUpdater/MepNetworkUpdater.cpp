/*
 * Makes what is joined to a moved, turned or resized element follow it. While a transaction runs,
 * edits are only noted in m_Moves; UpdatePendingNetworks then works the notes off, either by a new
 * order from the network graph or by letting neighbours follow turned curves, and may refuse the
 * transaction. New slopes and sizes work off pending notes first, since they start from a network
 * that has settled. m_IsUpdating and m_IsEnding keep changes made during these steps from being
 * noted as new moves, and calculators stay closed while notes are pending or worked off. Observers
 * get the outcome as a mouse status.
 */
#include "TavoModel/NetworkUpdater/MepNetworkUpdater.h"

#include <algorithm>
#include <cmath>

#include "TavoModel/Connector/Connector.h"
#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/NetworkUpdater/MepNetworkShadow.h"
#include "TavoModel/PipingFitting/TransitionManager.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/Neighbours/FollowingMoves.h"
#include "TavoModelInterface/NetworkUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundGeometry/Curves.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/TransactionSteps.h"
#include "ZundModel/UserTransaction.h"
#include "ZundUiView/UiView.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // A device that stands at the ends of its pipes, not within one.
        bool IsFreeDevice(const IElement* element)
        {
            if (!element)
                return false;
            const UniIdentity& category = element->GetBasicInformation()->GetCategoryUid();
            return DeviceUtils::IsDeviceCategory(category) && !DeviceUtils::IsAccessoryOrValve(category);
        }

        bool IsAirTerminal(const IElement& element)
        {
            return element.GetBasicInformation()->GetCategoryUid() == TavoCategoryUniIdentities::BICU_HVAC_AIR_TERMINAL;
        }

        // Whether a device has another type or size by now, with which the connector lies beside its former axis. Those within a run go back onto it.
        bool IsShiftedAside(const IConnector& connector)
        {
            const IConnector* const old = IsFreeDevice(connector.GetOwnerElement()) ? ConnectorUtils::GetFormer(connector) : nullptr;
            if (!old)
                return false;
            // The cross product with the former axis leaves only the distance from it: a connector
            // that went 300 along the axis and 40 across gives 40. A device that merely became
            // longer is therefore not shifted aside.
            const Coordinate3d frame = old->GetBaseCoordinate();
            return (connector.GetBaseCoordinate().GetOrigin() - frame.GetOrigin()).Cross(frame.GetZ()).GetLength() > TavoConstants::TavoLengthTolerance;
        }

        bool IsOnChangedLevel(const IConnector& connector)
        {
            // True when the transaction knows a former state of the plane that the element is
            // associated with.
            const IElement& element = *connector.GetOwnerElement();
            return UserTransactionUtils::GetFormerElement(element.GetDocument(), IElementPosition::GetAssociatedPlaneId(&element));
        }

        bool IsApart(const IConnector& connector, const IConnector& partner)
        {
            return connector.GetConnectorDomain() != ConnectorDomain::Electrical && // these may lie apart
                   !Vector3dUtils::IsEqual(connector.GetCoordinate().GetOrigin(), partner.GetCoordinate().GetOrigin(), TavoConstants::TavoAngleRadianTolerance);
        }

        // Whether the element stays at its height above the floor when a level moves: curves that lie, devices, and fittings that are joined to such.
        // Risers and the fittings at their ends give way.
        bool HoldsHeight(const IElement& element, bool isAcrossGaps)
        {
            // The list grows while it is walked, hence the index. A lying curve or a free device
            // answers with true at once, a steep curve ends its path, and anything else passes the
            // question on to its partners. With isAcrossGaps, joints that have come apart are
            // crossed, too.
            std::vector<const IElement*> elements{&element};
            for (size_t i = 0; i < elements.size(); ++i)
            {
                if (const IMepCurve* const curve = Converter::ToMepCurve(elements[i]))
                {
                    // A curve lies if it goes farther in plan than in height: 300 by 400 in plan
                    // makes 500, so it holds with a rise of 450 but not with one of 600. At
                    // exactly 45 degrees it counts as a riser.
                    const Vector3d way = curve->GetEndPoint() - curve->GetStartPoint();
                    if (std::hypot(way.GetX(), way.GetY()) > std::abs(way.GetZ()))
                        return true;
                    continue;
                }
                if (IsFreeDevice(elements[i]))
                    return true;
                // Elements already in the list aren't added again, or a ring of fittings would be
                // walked without end.
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(elements[i]))
                    if (const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InDocument);
                        partner && (isAcrossGaps || !IsApart(*connector, *partner)) &&
                        std::ranges::find(elements, partner->GetOwnerElement()) == elements.end())
                        elements.push_back(partner->GetOwnerElement());
            }
            return false;
        }

        std::array<double, 3> GetSize(const IMepCurve& curve)
        {
            return {curve.GetDiameter(), curve.GetWidth(), curve.GetHeight()};
        }

        std::vector<ElementId> GetTouchedIds(const IElementsChangeObserver& changes)
        {
            std::vector<ElementId> touched, changed;
            changes.CollectChangedElementIds(&touched, nullptr, &changed);
            touched.insert(touched.end(), changed.begin(), changed.end());
            return touched;
        }

        std::set<ElementId> GetIds(const std::vector<const IElement*>& elements)
        {
            std::set<ElementId> ids;
            for (const IElement* const element : elements)
                ids.insert(element->GetElementId());
            return ids;
        }

        // By another module, which reconnects them.
        bool ArePutInOrderWhenReversed(IDocument& document)
        {
            return IMepCurveReverseProcessorManager::Get()->GetMepCurveReverseProcessor(&document) != nullptr;
        }

        // And once more, exactly, when the fittings there have the lengths for it.
        bool FollowTurnedCurves(std::vector<NetworkUtils::TurnedCurve> turned, const std::vector<const IElement*>& moved)
        {
            if (!NetworkUtils::FollowTurnedCurves(turned, moved))
                return false;
            // The second round takes the ends as the first one left them for the former ends, so
            // it covers only what is still to be done. The list is a copy, and the caller's former
            // ends stay untouched.
            for (auto& [curve, ends] : turned)
                ends = {curve->GetStartPoint(), curve->GetEndPoint()};
            return NetworkUtils::FollowTurnedCurves(turned, moved);
        }

        // Whether a curve that gets these ends turns, or is drawn off a joint while the other end is joined, too.
        bool NeedsNeighbours(const IMepCurve& curve, const std::array<Vector3d, 2>& ends)
        {
            // The curve still has its former ends here, and the new ones come as an argument. Both
            // are needed to tell a turn from a change of length.
            const Vector3d formerEnds[] = {curve.GetStartPoint(), curve.GetEndPoint()};
            const Vector3d axis = (formerEnds[1] - formerEnds[0]).Normalize();
            const auto isJoined = [&](int32_t end) {
                const IConnector* const connector = ConnectorUtils::GetConnector(curve, end);
                return connector && connector->IsConnected();
            };
            const bool isHeld = isJoined(0) && isJoined(1);
            return std::ranges::any_of(std::array{0, 1}, [&](int end) {
                // An end that leaves the line of the former axis means a turn. An end that only
                // slides along that line matters just where both ends are joined and it goes
                // farther than MaxJointGap; with a free other end, LeaveJoint decides about it.
                return (ends[end] - formerEnds[0]).Cross(axis).GetLength() > TavoConstants::TavoLengthTolerance ||
                       (isHeld && Vector3dUtils::Distance(ends[end], formerEnds[end]) > TavoConstants::MaxJointGap);
            });
        }
    } // namespace

    MepNetworkUpdater::MepNetworkUpdater(IDocument* document) : m_pDocument(document)
    {
        // The translate event brings the moves, and the transaction event below clears the notes.
        // Without the first, moves reach the updater only through direct calls.
        if (IElementTranslateEvent* const event = ElementTranslateEventManager::Get()->GetElementTranslateEvent(document))
            event->Add(this);
        else
            Warn(L"pElementTranslateEvent为空");
        document->GetTransactionEvent()->Add(this);
    }

    // --- gathering moves ---

    void MepNetworkUpdater::On(ElementTranslateEventArgs* args)
    {
        if (!args->GetElement())
            return void(Warn(L"pElement为空"));
        OnElementMove(args->GetElement(), args->GetMoveVector());
    }

    void MepNetworkUpdater::OnElementMove(const IElement* element, const Vector3d& move)
    {
        if (!element)
            return void(Warn(L"pElement为空"));
        // Moves that the updater makes itself, or that come with the end of the transaction or a
        // regeneration, are results. If they were noted, they would set off another round of
        // following.
        if (m_IsUpdating || m_IsEnding || m_pDocument->GetRegenerator()->IsRegenerating() || MathUtils::IsZero(move.GetLength(), Constants::DOUBLE_EPS))
            return;
        const ElementId id = element->GetElementId();
        // A move after a height was set overrides that height; otherwise HoldHeights could take
        // the curve back to it.
        m_Moves.SetHeights.erase(id);
        if (!HasPendingMove(id) && !element->GetBasicInformation()->IsExcluded() && HasNeighbourToMove(*element))
            m_Moves.PendingIds.insert(id);
    }

    // Expects to be called before the element takes the new curve: the former ends are read from
    // the element, the new ones from the curve within the given frame.
    void MepNetworkUpdater::OnCurveChange(const IElement& element, const ICurve3d& curve, const Coordinate3d& frame)
    {
        const IMepCurve* const former = Converter::ToMepCurve(&element);
        if (!former || m_IsUpdating || m_IsEnding || m_pDocument->GetRegenerator()->IsRegenerating())
            return;
        const ElementId id = element.GetElementId();
        m_Moves.SetHeights.erase(id);
        if (element.GetBasicInformation()->IsExcluded() || !ConnectorUtils::HasConnectedConnector(&element))
            return;
        // Keeps the ends from before the first change. If an end goes from 0 to 100 and then on to
        // 150, the noted one stays 0, so FollowChanges sees the whole change. They are noted even
        // if no neighbour has to move, as LeaveJoint may still have to bring an end back or part a
        // joint.
        m_Moves.FormerEnds.try_emplace(id, std::array{former->GetStartPoint(), former->GetEndPoint()});
        if (NeedsNeighbours(*former, {frame.GetWorldPoint(curve.GetStartPoint()), frame.GetWorldPoint(curve.GetEndPoint())}) && !HasPendingMove(id) &&
            HasNeighbourToMove(element))
            m_Moves.PendingIds.insert(id);
    }

    void MepNetworkUpdater::OnNeighbourMoved(const IMepCurve& curve)
    {
        if (m_IsUpdating || m_IsEnding || !IsSwitchedOn())
            return;
        const auto isMoved = [](const IConnector& connector) { return IsShiftedAside(connector) || IsOnChangedLevel(connector); };
        std::vector<const IElement*> elements{curve.GetOwnerElement()}; // and all fittings up to the next curves
        // Walked by index because fittings found on the way are appended, which would invalidate
        // iterators.
        for (size_t i = 0; i < elements.size(); ++i)
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(elements[i]))
            {
                const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InDocument);
                if (!partner)
                    continue;
                const IElement& element = *elements[i];
                const IElement& neighbour = *partner->GetOwnerElement();
                if (Converter::ToMepFitting(&neighbour) && std::ranges::find(elements, &neighbour) == elements.end())
                    elements.push_back(&neighbour);
                // A closed joint needs nothing. An open one is taken up only if a side was shifted
                // with its device or its level has changed, so other gaps stay as they are.
                if (!IsApart(*connector, *partner) || (!isMoved(*connector) && !isMoved(*partner)))
                    continue;
                // Holding a height matters only if nothing but a level is the cause. Where a
                // device has shifted its connector, the side that moved leads.
                const bool isByLevel = !IsShiftedAside(*connector) && !IsShiftedAside(*partner);
                const bool doesHold = isByLevel && HoldsHeight(element, false);
                const bool doesNeighbourHold = isByLevel && HoldsHeight(neighbour, false);
                if (isByLevel && !doesHold && !doesNeighbourHold && (HoldsHeight(element, true) || HoldsHeight(neighbour, true)))
                    continue; // the fitting here comes to what holds it
                // The leading element is noted as the moved one, and the other has to come to it.
                // If just one side holds its height, that one leads, even if only the level of the
                // other has changed: a lying pipe leads and the riser gives way. If both or
                // neither hold, the side that moved leads.
                const bool doesLead = doesHold == doesNeighbourHold ? isMoved(*connector) : doesHold;
                m_Moves.PendingIds.insert((doesLead ? element : neighbour).GetElementId());
            }
    }

    // Tells whether a move of the element has to be followed up at all. One usable joint is enough
    // for true, but two kinds of joints rule the element out at once, whatever its others are
    // like.
    bool MepNetworkUpdater::HasNeighbourToMove(const IElement& element) const
    {
        if ((!Converter::ToMepCurve(&element) && !Converter::ToMepInstance(&element)) || Converter::ToWire(&element)) // wires follow by themselves
            return false;
        bool hasNeighbour = false;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&element))
        {
            const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InDocument);
            if (!partner)
            {
                // A partner outside this document still makes the move count, but nothing further
                // is asked about it.
                hasNeighbour = hasNeighbour || ConnectorUtils::GetPartner(connector, Joined::Anywhere);
                continue;
            }
            const IElement& neighbour = *partner->GetOwnerElement();
            // An air terminal that sits on the side of this curve gives no reason to follow, so a
            // duct with nothing but such terminals has no neighbour to move.
            const bool holdsToDuct = IsAirTerminal(neighbour) && connector->GetConnectorType() == ConnectorType::Curve; // by its position
            hasNeighbour = hasNeighbour || !holdsToDuct;
            // An end joint that already lies open rules the element out, unless the neighbour has
            // a pending move itself, which explains the gap.
            if (connector->GetConnectorType() != ConnectorType::Curve && IsApart(*connector, *partner) && !HasPendingMove(neighbour.GetElementId()))
                return false;
            if (IsAirTerminal(element) && partner->GetConnectorType() == ConnectorType::Curve)
                return false; // it slides along its duct
        }
        return hasNeighbour;
    }

    void MepNetworkUpdater::On(ITransactionEventArgs* args)
    {
        if (args->GetEventKind() != ITransactionEventArgs::Over) // after a rollback they are still there
            return;
        // The copy goes as well, so that no note reaches the next transaction.
        m_Moves = m_MovesBeforeEnd = {};
        m_IsEnding = false;
    }

    bool MepNetworkUpdater::EndAnew(std::function<void()> change)
    {
        return TransactionSteps::EndAnew(m_pDocument, [this, change = std::move(change)] {
            // Working off the notes has emptied them, so a new end needs those from before the
            // first one. This and the flag come before the change: moves made by the change are
            // then added to the restored notes, while with m_IsEnding still set they would be
            // ignored.
            m_Moves = m_MovesBeforeEnd;
            m_IsEnding = false;
            change();
        });
    }

    // --- at the end of the transaction ---

    bool MepNetworkUpdater::IsSwitchedOn() const
    {
        return m_IsEnabled && !CloseNetworkUpdater.IsOn;
    }

    // Until the neighbours have followed, calculators would put a moved element back, or pull the neighbours askew.
    bool MepNetworkUpdater::IsCalculatorNeedOpen(const IElement* element)
    {
        if (CloseTavoCalculator.IsOn)
            return false;
        // Switched off, the updater moves no neighbours, so there is nothing to wait for.
        // Otherwise calculators open only when no move is pending and no update runs.
        if (!IsSwitchedOn() || (m_Moves.PendingIds.empty() && !m_IsUpdating))
            return true;
        if (!element)
            return Warn(L"pElement为空");
        return false;
    }

    // On true the caller leaves its calculation out. The id is noted, and UpdatePendingNetworks
    // marks the element's connectors when the calculators are open again.
    bool MepNetworkUpdater::PostponeIfClosed(const IElement& element)
    {
        if (IsCalculatorNeedOpen(&element))
            return false;
        m_Moves.PostponedIds.insert(element.GetElementId());
        return true;
    }

    void MepNetworkUpdater::UpdatePendingNetworks(bool, std::set<IMepCurve*>& unresolved)
    {
        // Former ends alone are reason enough to go on, since a curve may have been changed
        // without a pending move. The flag stops a call that comes from within a running update.
        if ((m_Moves.PendingIds.empty() && m_Moves.FormerEnds.empty()) || m_IsUpdating)
            return;
        m_IsUpdating = true;
        // When switched off, nothing follows, but the notes are cleared below all the same, or
        // calculators would meet them again once it is switched on.
        if (const std::optional<RefusalReason> refusal = IsSwitchedOn() ? FollowChanges(unresolved) : std::nullopt)
            Refuse(*refusal);
        // The notes and the flag must be cleared before the regenerator is told that the
        // calculators are open, because IsCalculatorNeedOpen goes by both.
        m_Moves.PendingIds.clear();
        m_Moves.FormerEnds.clear();
        m_IsUpdating = false;
        m_pDocument->GetRegenerator()->OnCalculatorsOpened();
        // The list is emptied before it is walked, so an id that is postponed again meanwhile goes
        // into a fresh list and doesn't disturb this loop.
        for (const ElementId& id : std::exchange(m_Moves.PostponedIds, {}))
            if (IConnectorManager* const connectors = ConnectorUtils::GetConnectorManager(m_pDocument->GetElement(id)))
                connectors->MarkConnectedRdId();
    }

    void MepNetworkUpdater::Refuse(const RefusalReason& refusal) const
    {
        refusal.RefuseTransaction(*m_pDocument);
        MepNetworkMouseStatus status;
        status.IsDragging = false;
        NotifyMouseStatus(status);
    }

    // A curve with a free end can be drawn off what its other end is joined to; that end comes back from nearby. One that is turned
    // about its free end keeps its length, and takes along what it is joined to.
    bool MepNetworkUpdater::LeaveJoint(IMepCurve& curve, const std::array<Vector3d, 2>& formerEnds) const
    {
        IConnectorManager* const connectors = ConnectorUtils::GetConnectorManager(curve.GetOwnerElement());
        const std::array<IConnector*, 2> ends{connectors->GetConnectorById(0), connectors->GetConnectorById(1)};
        const auto isDragged = [&](size_t i) { return !Vector3dUtils::IsEqual(ends[i]->GetCoordinate().GetOrigin(), formerEnds[i], Constants::DOUBLE_EPS); };
        for (const size_t i : {0, 1})
        {
            IConnector* const partner = ConnectorUtils::GetPartner(ends[i], Joined::Anywhere) ? ends[i]->GetConnectedConnector() : nullptr;
            // Goes on only for a curve that is joined at this end and free at the other, with this
            // end drawn away and the free one left in place. If the partner still fits the end,
            // there is nothing to part.
            if (!partner || !ends[1 - i] || ends[1 - i]->IsConnected() || !isDragged(i) || isDragged(1 - i) ||
                Connector::IsExactWithin(ends[i], TavoConstants::TavoLengthTolerance, Constants::MATH_PI)) // whichever way that was turned meanwhile
                continue;
            // A pull of up to MaxJointGap is undone by restoring both former ends. Beyond that the
            // length decides: a curve drawn from 1000 to 1400 leaves its joint, while one that is
            // still 1000 long was turned, stays joined and is later followed as a turned curve.
            if (Vector3dUtils::Distance(ends[i]->GetCoordinate().GetOrigin(), formerEnds[i]) <= TavoConstants::MaxJointGap)
                curve.SetStartAndEndPoint(formerEnds[0], formerEnds[1]);
            else if (!MathUtils::IsEqual(Vector3dUtils::Distance(curve.GetStartPoint(), curve.GetEndPoint()),
                                         Vector3dUtils::Distance(formerEnds[0], formerEnds[1]), Constants::DOUBLE_EPS))
                return ends[i]->DisconnectFrom(partner);
        }
        return false;
    }

    // Decided before the first neighbour moves, so that a refusal leaves everything as it was.
    std::optional<RefusalReason> MepNetworkUpdater::FollowMove(const std::vector<const IElement*>& moved, std::set<IMepCurve*>& unresolved,
                                                               MepNetworkMouseStatus& status)
    {
        MepNetworkGraph graph(m_pDocument);
        NetworkGraphInitTimer.BeginCalculating();
        // The moved elements already stand at their new places, so the move given here is zero;
        // only the others still have to go somewhere.
        const FollowingMoves following(moved, Vector3d());
        const std::optional<RefusalReason> refusal = graph.InitAfterMove(moved, following);
        NetworkGraphInitTimer.EndCalculating();
        if (refusal)
            return refusal;
        std::vector<ThingsAlongMepCurves> things; // until the new order they keep their place
        // One entry for each former run, in the order of the plan. They have to be gathered before
        // UpdateNetwork below moves the curves that the things lie along.
        for (size_t i = 0; i < graph.GetPlan().FormerRuns.size(); ++i)
        {
            const std::vector<IMepCurve*> curves = graph.GetPlan().GetFormerCurves(*m_pDocument, i);
            // The curves of these runs are noted as rejoined before the network is updated, which
            // takes the same set and may add to it.
            for (const IMepCurve* const curve : curves)
                m_Moves.RejoinedIds.insert(curve->GetElementId());
            things.emplace_back(curves);
        }
        NetworkUtils::UpdateNetwork(following, unresolved, m_Moves.RejoinedIds);
        if (!ArePutInOrderWhenReversed(*m_pDocument)) // then the fittings at their ends turn
            unresolved.clear();

        NetworkGraphRebuildTimer.BeginCalculating();
        std::map<ElementId, ElementId> replacedIds;
        status.IsNetworkValid = graph.Rebuild(things, replacedIds);
        NetworkGraphRebuildTimer.EndCalculating();
        // This failure shows only after neighbours have moved. The transaction is therefore
        // refused right here, while the function returns no refusal, so that the caller still
        // regenerates and passes on the status with IsNetworkValid false.
        if (!status.IsNetworkValid)
            RefusalReason{RefusalReason::NoFitting, GetIds(moved)}.RefuseTransaction(*m_pDocument);
        for (const auto& [id, newId] : replacedIds)
        {
            m_Moves.RejoinedIds.insert(newId);
            // Each new id is noted as rejoined, but observers hear only of replacements for
            // elements that had a pending move themselves.
            if (m_Moves.PendingIds.contains(id))
                status.ReplacedElementIds[id] = newId;
        }
        return std::nullopt;
    }

    // Sorts the notes into curves that were turned or drawn and elements that were only moved,
    // lets the neighbours of both follow, then regenerates what was touched and reports. A
    // returned reason makes the caller refuse the transaction.
    std::optional<RefusalReason> MepNetworkUpdater::FollowChanges(std::set<IMepCurve*>& unresolved)
    {
        const OwnerPtr<IElementsChangeObserver> changes = IElementsChangeObserver::Create();
        // Observing starts before LeaveJoint, so that ends it brings back are among the
        // regenerated elements, too.
        changes->StartObserve(m_pDocument);
        std::vector<const IElement*> moved;
        std::vector<NetworkUtils::TurnedCurve> turned;
        std::set<ElementId> turnedIds;
        for (const auto& [id, formerEnds] : m_Moves.FormerEnds)
        {
            IMepCurve* const curve = Converter::ToMepCurve(m_pDocument->GetElement(id));
            // Equal shifts at both ends mean a plain move: ends at 0 and 1000 that now lie at 50
            // and 1050 have both gone by 50. Such a curve stays among the pending ids, if it was
            // there.
            if (!curve || Vector3dUtils::IsEqual(curve->GetStartPoint() - formerEnds[0], curve->GetEndPoint() - formerEnds[1], Constants::DOUBLE_EPS))
                continue; // it was only moved
            LeaveJoint(*curve, formerEnds);
            // From here on the curve no longer counts as moved. It is taken up as turned if a
            // connector doesn't fit its partner exactly; if all fit, perhaps because LeaveJoint
            // has just settled it, nothing has to follow.
            m_Moves.PendingIds.erase(id);
            if (!std::ranges::all_of(ConnectorUtils::GetAllConnectors(std::as_const(*curve).GetOwnerElement()), Connector::IsExact))
            {
                turned.push_back({curve, formerEnds});
                turnedIds.insert(id);
            }
        }
        // Ids of elements that have been deleted since they were noted are passed over.
        for (const ElementId& id : m_Moves.PendingIds)
            if (const IElement* const element = m_pDocument->GetElement(id))
                moved.push_back(element);
        if (moved.empty() && turned.empty())
            return std::nullopt;

        MepNetworkMouseStatus status;
        status.IsDragging = false;
        // The network graph is used only if no curve was turned. Otherwise turned and moved
        // elements are followed together, and a failure there names the turned curves.
        if (turned.empty())
        {
            if (std::optional<RefusalReason> refusal = FollowMove(moved, unresolved, status))
                return refusal;
        }
        else if (!FollowTurnedCurves(turned, moved))
            return RefusalReason{L"相连的构件无法跟随", turnedIds};

        std::vector<ElementId> touched = GetTouchedIds(*changes);
        if (DisableShareGRepForMEPElements.IsOn)
            for (const IElement* const element : moved)
                if (Converter::ToMepCurve(element))
                    touched.push_back(element->GetElementId());
        m_pDocument->GetRegenerator()->RegenerateElements(touched);

        // Combined with the earlier result, so a failed rebuild stays invalid even if no curve is
        // left unresolved.
        status.IsNetworkValid &= unresolved.empty();
        NotifyMouseStatus(status);
        if (!unresolved.empty())
            NotificationUtils::PostNotification(2, L"管网更新失败！");
        return std::nullopt;
    }

    // --- at once, for new sizes and slopes ---

    bool MepNetworkUpdater::SetSlope(IMepCurve& curve, double rise)
    {
        // Has to come before the pending moves are worked off, as those already change the
        // document.
        TransactionSteps::BeforeEdit(m_pDocument);
        std::set<IMepCurve*> unresolved;
        UpdatePendingNetworks(false, unresolved); // for what was moved before
        const OwnerPtr<IElementsChangeObserver> changes = IElementsChangeObserver::Create();
        changes->StartObserve(m_pDocument);
        // The former value is put back afterwards instead of false, so that a call from within a
        // running update doesn't end it early.
        const bool wasUpdating = std::exchange(m_IsUpdating, true);
        const bool isSet = NetworkUtils::SetSlope(&curve, rise);
        if (isSet)
            NetworkUtils::SetSlope(&curve, rise); // exactly, now that the fittings at its ends have the lengths for it
        m_IsUpdating = wasUpdating;
        m_pDocument->GetRegenerator()->RegenerateElements(GetTouchedIds(*changes)); // the next slope starts from what stands then
        return isSet;
    }

    // Moves a curve aside that is to get a new size with one side held, and lets its neighbours follow. Nothing is regenerated yet: the size
    // comes next.
    bool MepNetworkUpdater::MoveAside(IMepCurve& curve, const Vector3d& move)
    {
        std::set<IMepCurve*> unresolved;
        UpdatePendingNetworks(false, unresolved);
        const bool wasUpdating = std::exchange(m_IsUpdating, true);
        // The ids of what went aside are collected in CarriedAside, from which BringIntoLine later
        // tells which side of a transition has gone.
        const bool isMoved = NetworkUtils::MoveAside(curve, move, m_Moves.CarriedAside);
        m_IsUpdating = wasUpdating;
        return isMoved;
    }

    void MepNetworkUpdater::OnHeightSet(const IMepCurve& curve, double height, bool (*setHeight)(IMepCurve&, double))
    {
        // The present size is stored along with the height, as HoldHeights goes by it. Setting a
        // height again replaces the earlier note.
        m_Moves.SetHeights[curve.GetElementId()] = {height, setHeight, GetSize(curve)};
    }

    std::array<Vector3d, 2> MepNetworkUpdater::GetEndsAfterMove(const IMepCurve& curve, const Vector3d& move) const
    {
        if (IsSwitchedOn())
        {
            // Pending elements take part with a zero move, since they stand at their new places
            // already. The forecast then counts them as moved along with the curve.
            FollowingMoves::Moves moves{{curve.GetOwnerElement(), move}};
            for (const ElementId& id : m_Moves.PendingIds)
                if (const IElement* const element = m_pDocument->GetElement(id); element && element != curve.GetOwnerElement())
                    moves.emplace_back(element, Vector3d());
            const FollowingMoves following(moves);
            const auto found = std::ranges::find(following.GetCurves(), &curve, &FollowingMoves::CurveMove::Curve);
            if (found != following.GetCurves().end())
                return found->Ends;
        }
        // Used when the updater is switched off, or when the curve isn't among those the following
        // has worked out: both ends then simply go by the move.
        return {curve.GetStartPoint() + move, curve.GetEndPoint() + move};
    }

    void MepNetworkUpdater::HoldHeights()
    {
        // The height is set again only where the size has changed since: a duct of 400 by 200 that
        // is now 400 by 300 gets the same height once more, one that kept its size is left alone.
        // The notes are taken out first, because setting a height may move the curve, and
        // OnElementMove erases from them.
        for (const auto& [id, height] : std::exchange(m_Moves.SetHeights, {}))
            if (IMepCurve* const curve = Converter::ToMepCurve(m_pDocument->GetElement(id)); curve && GetSize(*curve) != height.Size)
                height.Set(*curve, height.Height);
    }

    // Moves what stayed behind a transition onto the axis of the curve before it, when only that one has gone aside for its new size: then the
    // transition has no offset to bridge. False where nothing was moved: both or none have gone, or what has stayed can't follow.
    bool MepNetworkUpdater::BringIntoLine(const IConnector& first, const IConnector& second)
    {
        const auto hasGone = [&](const IConnector& end) { // by itself, or with a curve that ends at it
            const auto isAside = [&](const IElement* element) { return m_Moves.CarriedAside.contains(element->GetElementId()); };
            const IElement* const element = end.GetOwnerElement();
            return isAside(element) || (!Converter::ToMepCurve(element) && std::ranges::any_of(ConnectorUtils::GetAllConnectedElements(element), isAside));
        };
        const bool isFirstGone = hasGone(first);
        const IConnector& stayed = isFirstGone ? second : first;
        const IConnector& gone = isFirstGone ? first : second;
        // Equal answers mean that both sides have gone or neither has, so there is no side to
        // bring after the other. Linked ends are left alone as well.
        if (isFirstGone == hasGone(second) || ConnectorUtils::IsLinked(stayed) || ConnectorUtils::IsLinked(gone))
            return false;
        const Coordinate3d frame = gone.GetCoordinate();
        const Vector3d gap = frame.GetOrigin() - stayed.GetCoordinate().GetOrigin();
        const bool wasUpdating = std::exchange(m_IsUpdating, true);
        bool hasFollowed = false;
        // The gap is split along the axes of the side that has gone: one of 30 along X, 20 along Y
        // and 500 along Z asks for 30 first and then 20. The 500 along the axis is left for the
        // transition. Each side is tried by itself, so one can succeed where the other can't.
        for (const Vector3d& side : {frame.GetX(), frame.GetY()}) // one after the other, as the sizes took it aside
        {
            const Vector3d way = FollowingMoves::GetMoveAside(stayed, TavoMathUtils::GetProjectVector(gap, side));
            if (way.IsZero(Constants::DOUBLE_EPS))
                continue;
            // What stayed and the element joined to it go by the same way, so their joint remains
            // closed.
            const FollowingMoves following({{stayed.GetOwnerElement(), way}, {stayed.GetConnectedElement(), way}}, {gone.GetOwnerElement()},
                                           FollowingMoves::Bridges::WhereSizesDiffer);
            if (!following.AreAllSound())
                continue; // the transition goes on bridging that side
            following.CarryOut();
            hasFollowed = true;
        }
        m_IsUpdating = wasUpdating;
        return hasFollowed;
    }

    // Brings the ends of the curve into order at once: pending moves first, then regeneration,
    // then transitions added or removed by the sizes that now meet, and a second regeneration for
    // the outcome.
    void MepNetworkUpdater::SettleEnds(IMepCurve& curve)
    {
        std::set<IMepCurve*> unresolved;
        UpdatePendingNetworks(false, unresolved);
        // Set only after the pending moves are worked off; from here on, moves caused by
        // regenerating or by new transitions are not noted.
        const bool wasEnding = std::exchange(m_IsEnding, true);
        // The curve has to stay first in the list, because the transitions to be added are looked
        // for at ids.front().
        std::vector<ElementId> ids{curve.GetElementId()};
        TransitionManager::ElementIds transitionIds;
        for (const int32_t end : {0, 1})
        {
            const IElement* const partner =
                ConnectorUtils::GetConnector(curve, end) ? ConnectorUtils::GetConnector(curve, end)->GetConnectedElement() : nullptr;
            if (!partner)
                continue;
            ids.push_back(partner->GetElementId());
            const IConnector* const behind = ConnectorUtils::GetConnectedConnectorSkipTransition(ConnectorUtils::GetConnector(curve, end));
            // Looks past a transition to what lies behind it. A partner may be deleted as a
            // needless transition only if something other than a curve follows there.
            if (behind && !Converter::ToMepCurve(behind->GetOwnerElement())) // two curves may become one, but not yet
                transitionIds.insert(partner->GetElementId());
        }
        IRegenerator& regenerator = *m_pDocument->GetRegenerator();
        // Regenerated before the transitions are judged, so that the manager meets the ends as
        // they are now.
        regenerator.RegenerateElements(ids);
        const TransitionManager manager(true);
        manager.AddTransitionsBetweenConnnectorsIfNeeded(m_pDocument, {ids.front()});
        manager.DeleteTransitionsBetweenConnnectorsIfNeeded(m_pDocument, transitionIds);
        // The manager may have deleted transitions whose ids are still listed, and these must go
        // before the second regeneration.
        std::erase_if(ids, [&](const ElementId& id) { return !m_pDocument->GetElement(id); });
        regenerator.RegenerateElements(ids);
        m_IsEnding = wasEnding;
    }

    // --- while something is dragged ---

    IElement* MepNetworkUpdater::CreateElementShadow(IUiView* view, const ElementId& id)
    {
        if (!view)
            return Warn(L"pCurrentView为空");
        const IUiDocument* const pUiDoc = view->GetUiDocument();
        if (!pUiDoc)
            return Warn(L"pUiDoc为空");
        if (!view->GetModelView())
            return Warn(L"pModelView为空");
        if (!pUiDoc->GetDocument())
            return Warn(L"pDoc为空");
        const IElement* const element = std::as_const(*pUiDoc->GetDocument()).GetElement(id);
        // An air terminal that slides along its duct, or has no neighbour to take along, gets no
        // shadow.
        if (!IsSwitchedOn() || (element && IsAirTerminal(*element) && !HasNeighbourToMove(*element)))
            return nullptr; // nothing will follow
        return MepNetworkShadowTransformationComponent::CreateElementShadow(pUiDoc->GetDocument(), id);
    }

    // --- what callers ask before they move several elements ---

    void MepNetworkUpdater::GetRealElementMoveWhenTriggerNetwork(const std::vector<ElementId>& movedIds, std::vector<ElementId>& realIds)
    {
        std::vector<ElementId> deviceIds;
        // If several elements are moved and free devices are among them, only the devices are
        // returned and the rest is left to follow: two devices with three pipes between them give
        // two ids. A single element, or a choice without such devices, comes back unchanged.
        if (IsSwitchedOn() && movedIds.size() > 1)
            std::ranges::copy_if(movedIds, std::back_inserter(deviceIds), [&](const ElementId& id) { return IsFreeDevice(m_pDocument->GetElement(id)); });
        realIds = deviceIds.empty() ? movedIds : deviceIds;
    }

    // --- observers ---

    bool MepNetworkUpdater::SetDefaultObserver(IMepNetworkUpdaterObserver* observer)
    {
        if (!observer)
            return Warn(L"observer为空");
        // There is one default observer at a time, and a new one takes the place of the former. It
        // is kept apart from the list, so DeleteObserver doesn't remove it.
        m_pDefaultObserver = observer;
        return true;
    }

    bool MepNetworkUpdater::AddObserver(IMepNetworkUpdaterObserver* observer)
    {
        if (!observer)
            return Warn(L"observer为空");
        // Adding an observer twice has no effect, so it hears each status once. It still counts as
        // success.
        if (std::ranges::find(m_Observers, observer) == m_Observers.end())
            m_Observers.push_back(observer);
        return true;
    }

    bool MepNetworkUpdater::DeleteObserver(IMepNetworkUpdaterObserver* observer)
    {
        if (!observer)
            return Warn(L"observer为空");
        std::erase(m_Observers, observer);
        return true;
    }

    void MepNetworkUpdater::NotifyMouseStatus(const MepNetworkMouseStatus& status) const
    {
        // As a copy is walked, an observer removed during the round is still called in it, so it
        // has to stay alive until the round ends.
        for (IMepNetworkUpdaterObserver* const observer : std::vector(m_Observers)) // they may leave meanwhile
            observer->OnMouseStatus(status);
        // The default observer is told last, after those in the list.
        if (m_pDefaultObserver)
            m_pDefaultObserver->OnMouseStatus(status);
    }
} // namespace tavo
