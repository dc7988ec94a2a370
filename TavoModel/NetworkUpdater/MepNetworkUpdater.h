// Keeps the neighbours of moved elements with them. The moves of a transaction are gathered while it runs; at its end the
// neighbours follow, or the moves are taken back and the user is told. Each project document has one updater.
#pragma once

#include "TavoModelInterface/IElementTranslateEvent.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class MepNetworkUpdater final : public IMepNetworkUpdater, public IElementTranslateEventHandler, public zund::ITransactionEventHandler
    {
    public:
        explicit MepNetworkUpdater(zund::IDocument* document);

        void UpdatePendingNetworks(bool repairFlag, std::set<IMepCurve*>& unresolved) override;
        void OnElementMove(const zund::IElement* element, const zund::Vector3d& move) override;
        bool IsCalculatorNeedOpen(const zund::IElement* element) override;
        zund::IElement* CreateElementShadow(zund::IUiView*, const zund::ElementId&) override { return nullptr; } // nothing shows while dragging
        bool SetDefaultObserver(IMepNetworkUpdaterObserver* observer) override;
        bool AddObserver(IMepNetworkUpdaterObserver* observer) override;
        bool DeleteObserver(IMepNetworkUpdaterObserver* observer) override;
        void GetRealElementMoveWhenTriggerNetwork(const std::vector<zund::ElementId>& movedIds, std::vector<zund::ElementId>& realIds) override;
        void EnableNetworkUpdate() override { m_IsEnabled = true; }
        void DisableNetworkUpdate() override { m_IsEnabled = false; }
        bool IsNetworkUpdateEnabled() override { return m_IsEnabled; }
        void CheckElementsMoveTriggerNetwork(const std::vector<zund::ElementId>& movedIds) override;

        bool SetSlope(IMepCurve& curve, double rise); // the neighbours follow at once
        bool MoveAside(IMepCurve& curve, const zund::Vector3d& move); // likewise
        bool HasPendingMove(const zund::ElementId& id) const { return m_PendingMoves.contains(id); }
        void NotifyMouseStatus(const MepNetworkMouseStatus& status) const;

        void On(ElementTranslateEventArgs* args) override;
        void On(zund::ITransactionEventArgs* args) override;

    private:
        bool IsSwitchedOn() const;
        bool HasNeighbourToMove(const zund::IElement& element) const;
        bool IsMoveLegal(const std::vector<const zund::IElement*>& moved) const;
        void TakeBackMoves();
        void FollowMove(const std::vector<const zund::IElement*>& moved, std::set<IMepCurve*>& unresolved);

        zund::IDocument* m_pDocument;
        std::map<zund::ElementId, zund::Vector3d> m_PendingMoves; // each moved element once, with all its moves together
        std::map<zund::ElementId, zund::Vector3d> m_OtherMoves;   // nothing follows those; a refusal takes them back with the others
        zund::OwnerPtr<zund::IElementsChangeObserver> m_Changes;  // of the transaction
        bool m_IsUpdating = false;                                // what moves now are the neighbours
        bool m_IsRefused = false;                                 // the user is still to be told
        bool m_IsEnabled = true;
        IMepNetworkUpdaterObserver* m_pDefaultObserver = nullptr; // told last
        std::vector<IMepNetworkUpdaterObserver*> m_Observers;
    };
} // namespace tavo
