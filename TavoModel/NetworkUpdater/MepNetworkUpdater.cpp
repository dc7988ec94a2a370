#include "TavoModel/NetworkUpdater/MepNetworkUpdater.h"

#include <algorithm>

#include "TavoModel/DebugModes.h"
#include "TavoModel/NetworkUpdater/ElementTranslateEvent.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/NetworkUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/UserTransaction.h"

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

        // Elements of linked documents don't follow.
        const IConnector* GetPartner(const IConnector& connector)
        {
            const IConnector* const partner = connector.GetConnectedConnector();
            return partner && partner->GetOwnerElement() && !ConnectorUtils::IsInTwoDocument(&connector, partner) ? partner : nullptr;
        }

        bool IsApart(const IConnector& connector, const IConnector& partner)
        {
            return connector.GetConnectorDomain() != ConnectorDomain::Electrical && // these may lie apart
                   !Vector3dUtils::IsEqual(connector.GetCoordinate().GetOrigin(), partner.GetCoordinate().GetOrigin(), TavoConstants::TavoAngleRadianTolerance);
        }

        std::vector<ElementId> GetTouchedIds(const IElementsChangeObserver& changes)
        {
            std::vector<ElementId> touched, changed;
            changes.CollectChangedElementIds(&touched, nullptr, &changed);
            touched.insert(touched.end(), changed.begin(), changed.end());
            return touched;
        }

        // By another module, which reconnects them.
        bool ArePutInOrderWhenReversed(IDocument& document)
        {
            return IMepCurveReverseProcessorManager::Get()->GetMepCurveReverseProcessor(&document) != nullptr;
        }

        bool IsLaidBetweenItsNeighbours(const IMepCurve& curve)
        {
            return std::ranges::all_of(ConnectorUtils::GetAllConnectors(curve.GetOwnerElement()), [](const IConnector* connector) {
                const IConnector* const partner = connector ? GetPartner(*connector) : nullptr;
                return !partner || connector->GetConnectorType() == ConnectorType::Curve ||
                       (!IsApart(*connector, *partner) &&
                        Vector3dUtils::IsParallel(connector->GetCoordinate().GetZ(), partner->GetCoordinate().GetZ(), TavoConstants::TavoAngleRadianTolerance));
            });
        }
    } // namespace

    MepNetworkUpdater::MepNetworkUpdater(IDocument* document) : m_pDocument(document)
    {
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
        if (m_IsUpdating || m_pDocument->GetRegenerator()->IsRegenerating() || MathUtils::IsZero(move.GetLength(), Constants::DOUBLE_EPS))
            return;
        const auto pending = m_PendingMoves.find(element->GetElementId());
        if (pending != m_PendingMoves.end())
        {
            pending->second = pending->second + move;
            return;
        }
        if (element->GetBasicInformation()->IsExcluded() || !HasNeighbourToMove(*element))
            return;
        m_PendingMoves.emplace(element->GetElementId(), move);
        m_AreOnlyDevicesPending = m_AreOnlyDevicesPending && IsFreeDevice(element);
    }

    bool MepNetworkUpdater::HasNeighbourToMove(const IElement& element) const
    {
        if (!Converter::ToMepCurve(&element) && !Converter::ToMepInstance(&element))
            return false;
        bool hasNeighbour = false;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&element))
        {
            const IConnector* const partner = connector ? GetPartner(*connector) : nullptr;
            if (!partner)
                continue;
            const IElement& neighbour = *partner->GetOwnerElement();
            hasNeighbour = hasNeighbour || !IsAirTerminal(neighbour);
            if (connector->GetConnectorType() != ConnectorType::Curve && IsApart(*connector, *partner) && !HasPendingMove(neighbour.GetElementId()))
                return false;
            if (IsAirTerminal(element) && partner->GetConnectorType() == ConnectorType::Curve)
                return false; // it slides along its duct
        }
        return hasNeighbour;
    }

    void MepNetworkUpdater::On(ITransactionEventArgs* args)
    {
        if (args->GetEventKind() == 0 && std::exchange(m_IsRefused, false))
            UserTransactionUtils::PostTransactionError(m_pDocument, ITransactionError::CreateGeneralError(3, L"管网更新失败!"));
        if (args->GetEventKind() == 2) // after a rollback they are still there
            DropPendingMoves();
    }

    void MepNetworkUpdater::DropPendingMoves()
    {
        m_PendingMoves.clear();
        m_AreOnlyDevicesPending = true;
    }

    bool MepNetworkUpdater::SetSlope(IMepCurve& curve, double rise)
    {
        std::set<IMepCurve*> unresolved;
        if (DoNeighboursFollow()) // what was moved before
            UpdatePendingNetworks(false, unresolved);
        const OwnerPtr<IElementsChangeObserver> changes = IElementsChangeObserver::Create();
        changes->StartObserve(m_pDocument);
        const bool wasUpdating = std::exchange(m_IsUpdating, true);
        const bool isSet = NetworkUtils::SetSlope(&curve, rise);
        m_IsUpdating = wasUpdating;
        m_pDocument->GetRegenerator()->RegenerateElements(GetTouchedIds(*changes)); // the next slope starts from what stands then
        return isSet;
    }

    // --- at the end of the transaction ---

    bool MepNetworkUpdater::IsSwitchedOn() const
    {
        return m_IsEnabled && !CloseNetworkUpdater.IsOn;
    }

    // The neighbours follow one element, or any number of devices. Of what else is moved together the connections are kept by
    // the calculators of the elements.
    bool MepNetworkUpdater::DoNeighboursFollow() const
    {
        return IsSwitchedOn() && (m_PendingMoves.size() == 1 || m_AreOnlyDevicesPending);
    }

    // Until the neighbours have followed, calculators would put a moved element back, or pull the neighbours askew.
    bool MepNetworkUpdater::IsCalculatorNeedOpen(const IElement* element)
    {
        if (CloseTavoCalculator.IsOn)
            return false;
        if (m_PendingMoves.empty() || !IsSwitchedOn())
            return true;
        if (!element)
            return Warn(L"pElement为空");
        return !DoNeighboursFollow();
    }

    void MepNetworkUpdater::UpdatePendingNetworks(bool repairFlag, std::set<IMepCurve*>& unresolved)
    {
        if (m_PendingMoves.empty() || m_IsUpdating)
            return;
        m_IsUpdating = true;
        if (DoNeighboursFollow())
        {
            // All are asked before the first neighbour moves, so that a refusal leaves everything as it was.
            if (std::ranges::all_of(m_PendingMoves, [&](const auto& pending) { return IsMoveLegal(pending.first, pending.second); }))
            {
                bool isResolved = true;
                for (const auto& [id, move] : m_PendingMoves)
                    isResolved = FollowMove(id, move, repairFlag || DealWithCrossFitting.IsOn, unresolved) && isResolved;
                if (!isResolved)
                    NotificationUtils::PostNotification(2, L"管网更新失败！");
            }
            else
                TakeBackMoves();
        }
        DropPendingMoves();
        m_IsUpdating = false;
    }

    bool MepNetworkUpdater::IsMoveLegal(const ElementId& id, const Vector3d& move) const
    {
        const IElement* const element = m_pDocument->GetElement(id);
        const auto connectors = ConnectorUtils::GetAllConnectors(element);
        ConnectorMoves moves = NetworkUtils::CollectConnectorMoves(m_pDocument, id, move);
        for (const IConnector* const connector : connectors) // the element has moved already
            if (const auto own = moves.find(connector); own != moves.end())
                own->second = own->second - move;
        MepNetworkGraph graph(m_pDocument);
        graph.SetImaginaryConnectorMoves(moves);
        if (!graph.HaveMovedCurvesRoom(ArePutInOrderWhenReversed(*m_pDocument)))
            return false;
        if (!graph.DoMovesReverseCurve())
            return true; // at the cost of the neighbours, however large the network
        if (std::ranges::any_of(connectors, [](const IConnector* connector) { return connector && Converter::ToWire(connector->GetConnectedElement()); }))
            return true;
        graph.Init(element);
        return graph.IsNetworkMoveLegal(nullptr);
    }

    void MepNetworkUpdater::TakeBackMoves()
    {
        m_IsRefused = true;
        for (const auto& [id, move] : m_PendingMoves)
        {
            const IElement* const element = m_pDocument->GetElement(id);
            IElementTransformationComponent* const pTransformationComponent = element ? element->GetTransformationComponent() : nullptr;
            if (!pTransformationComponent || !pTransformationComponent->Transform(Matrix4d::MakeTranslate(-move)))
                Warn(L"pTransformationComponent为空");
        }
        MepNetworkMouseStatus status;
        status.IsDragging = false;
        NotifyMouseStatus(status);
    }

    bool MepNetworkUpdater::FollowMove(const ElementId& id, const Vector3d& move, bool repairFlag, std::set<IMepCurve*>& unresolved)
    {
        const OwnerPtr<IElementsChangeObserver> changes = IElementsChangeObserver::Create();
        changes->StartObserve(m_pDocument);
        std::set<ElementId> discarded;
        std::set<IMepCurve*> left;
        NetworkUtils::UpdateNetwork(m_pDocument, id, move, discarded, repairFlag, left);
        if (!ArePutInOrderWhenReversed(*m_pDocument)) // then the fittings at their ends turn
            std::erase_if(left, [](const IMepCurve* curve) { return IsLaidBetweenItsNeighbours(*curve); });

        std::vector<ElementId> touched = GetTouchedIds(*changes);
        if (DisableShareGRepForMEPElements.IsOn && Converter::ToMepCurve(m_pDocument->GetElement(id)))
            touched.push_back(id);
        m_pDocument->GetRegenerator()->RegenerateElements(touched);

        MepNetworkMouseStatus status;
        status.IsDragging = false;
        status.IsNetworkValid = left.empty();
        NotifyMouseStatus(status);
        unresolved.insert(left.begin(), left.end());
        return left.empty();
    }

    // --- what callers ask before they move several elements ---

    void MepNetworkUpdater::GetRealElementMoveWhenTriggerNetwork(const std::vector<ElementId>& movedIds, std::vector<ElementId>& realIds)
    {
        std::vector<ElementId> deviceIds;
        if (IsSwitchedOn() && movedIds.size() > 1)
            std::ranges::copy_if(movedIds, std::back_inserter(deviceIds), [&](const ElementId& id) { return IsFreeDevice(m_pDocument->GetElement(id)); });
        realIds = deviceIds.empty() ? movedIds : deviceIds;
    }

    void MepNetworkUpdater::CheckElementsMoveTriggerNetwork(const std::vector<ElementId>& movedIds)
    {
        m_IsEnabled = movedIds.size() == 1 || std::ranges::all_of(movedIds, [&](const ElementId& id) { return IsFreeDevice(m_pDocument->GetElement(id)); });
    }

    // --- observers ---

    bool MepNetworkUpdater::SetDefaultObserver(IMepNetworkUpdaterObserver* observer)
    {
        if (!observer)
            return Warn(L"observer为空");
        m_pDefaultObserver = observer;
        return true;
    }

    bool MepNetworkUpdater::AddObserver(IMepNetworkUpdaterObserver* observer)
    {
        if (!observer)
            return Warn(L"observer为空");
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
        for (IMepNetworkUpdaterObserver* const observer : std::vector(m_Observers)) // they may leave meanwhile
            observer->OnMouseStatus(status);
        if (m_pDefaultObserver)
            m_pDefaultObserver->OnMouseStatus(status);
    }
} // namespace tavo
