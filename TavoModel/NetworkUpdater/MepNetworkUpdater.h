// Keeps the neighbours of moved and turned elements with them. What a transaction moves is gathered while it runs; at its end
// the neighbours follow, or the transaction is refused and the user is told. Each project document has one updater.
#pragma once

#include <array>
#include <functional>
#include <optional>

#include "TavoModel/ElementPosition/NeighbourUpdater.h"
#include "TavoModelInterface/IElementTranslateEvent.h"
#include "TavoModelInterface/Neighbours/RefusalReason.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class MepNetworkUpdater final : public NeighbourUpdater, public IElementTranslateEventHandler, public zund::ITransactionEventHandler
    {
    public:
        explicit MepNetworkUpdater(zund::IDocument* document);

        void UpdatePendingNetworks(bool repairFlag, std::set<IMepCurve*>& unresolved) override;
        void OnElementMove(const zund::IElement* element, const zund::Vector3d& move) override;
        bool IsCalculatorNeedOpen(const zund::IElement* element) override;
        zund::IElement* CreateElementShadow(zund::IUiView* view, const zund::ElementId& id) override;
        bool SetDefaultObserver(IMepNetworkUpdaterObserver* observer) override;
        bool AddObserver(IMepNetworkUpdaterObserver* observer) override;
        bool DeleteObserver(IMepNetworkUpdaterObserver* observer) override;
        void GetRealElementMoveWhenTriggerNetwork(const std::vector<zund::ElementId>& movedIds, std::vector<zund::ElementId>& realIds) override;
        void EnableNetworkUpdate() override { m_IsEnabled = true; }
        void DisableNetworkUpdate() override { m_IsEnabled = false; }
        bool IsNetworkUpdateEnabled() override { return m_IsEnabled; }
        void CheckElementsMoveTriggerNetwork(const std::vector<zund::ElementId>&) override { EnableNetworkUpdate(); }

        void OnCurveChange(const zund::IElement& element, const zund::ICurve3d& curve, const zund::Coordinate3d& frame) override;
        void OnNeighbourMoved(const IMepCurve& curve) override;
        bool SetSlope(IMepCurve& curve, double rise) override;
        bool MoveAside(IMepCurve& curve, const zund::Vector3d& move) override;
        bool BringIntoLine(const IConnector& first, const IConnector& second) override;
        void SettleEnds(IMepCurve& curve) override;
        void OnHeightSet(const IMepCurve& curve, double height, bool (*setHeight)(IMepCurve&, double)) override;
        std::array<zund::Vector3d, 2> GetEndsAfterMove(const IMepCurve& curve, const zund::Vector3d& move) const override;
        void HoldHeights(); // that were set before the size
        bool HasPendingMove(const zund::ElementId& id) const override { return m_Moves.PendingIds.contains(id); }
        const std::set<zund::ElementId>& GetPendingIds() const { return m_Moves.PendingIds; }
        bool PostponeIfClosed(const zund::IElement& element) override;

        bool IsRejoined(const zund::ElementId& id) const { return m_Moves.RejoinedIds.contains(id); } // a curve that has new neighbours
        bool IsSwitchedOn() const;
        void KeepMoves() { m_MovesBeforeEnd = m_Moves; }
        bool EndAnew(std::function<void()> change);       // the transaction, with the moves that were kept; false where that isn't possible
        void OnTransactionEnding() { m_IsEnding = true; } // what is still put right moves nothing else
        void Refuse(const RefusalReason& refusal) const;  // the transaction, and tells the user
        void NotifyMouseStatus(const MepNetworkMouseStatus& status) const;

        void On(ElementTranslateEventArgs* args) override;
        void On(zund::ITransactionEventArgs* args) override;

    private:
        struct SetHeight
        {
            double Height;
            bool (*Set)(IMepCurve&, double);
            std::array<double, 3> Size; // of the curve at that time
        };

        struct Moves // since the transaction's present step began
        {
            std::set<zund::ElementId> PendingIds;                                // of elements whose neighbours are still to follow
            std::map<zund::ElementId, std::array<zund::Vector3d, 2>> FormerEnds; // of joined curves, before their first change
            std::set<zund::ElementId> PostponedIds;
            std::map<zund::ElementId, SetHeight> SetHeights; // unless the curve has moved since
            std::set<zund::ElementId> RejoinedIds;
            // How far curves have gone aside for new sizes, their own or those of others that took them along. When a size of theirs is set next, they
            // go only the rest of the way.
            std::map<zund::ElementId, zund::Vector3d> CarriedAside;
        };

        bool HasNeighbourToMove(const zund::IElement& element) const;
        bool LeaveJoint(IMepCurve& curve, const std::array<zund::Vector3d, 2>& formerEnds) const;
        std::optional<RefusalReason> FollowMove(const std::vector<const zund::IElement*>& moved, std::set<IMepCurve*>& unresolved,
                                                MepNetworkMouseStatus& status);
        std::optional<RefusalReason> FollowChanges(std::set<IMepCurve*>& unresolved);

        zund::IDocument* m_pDocument;
        Moves m_Moves;
        Moves m_MovesBeforeEnd;
        bool m_IsUpdating = false; // what moves now are the neighbours
        bool m_IsEnding = false;
        bool m_IsEnabled = true;
        IMepNetworkUpdaterObserver* m_pDefaultObserver = nullptr; // told last
        std::vector<IMepNetworkUpdaterObserver*> m_Observers;
    };
} // namespace tavo
