// What keeps the neighbours of a moved element with it: each project document has one.
#pragma once

#include <set>

#include "TavoModelInterface/Records.h"
#include "ZundModel/IDocument.h"

namespace zund
{
    class IUiView;
}

namespace tavo
{
    class IMepCurve;

    class IMepNetworkUpdaterObserver
    {
    public:
        virtual ~IMepNetworkUpdaterObserver() = default;
        virtual void OnMouseStatus(const MepNetworkMouseStatus& status) = 0;
    };

    // Takes moves one element at a time and settles pending networks in a separate call, so that
    // several moves can share one update.
    class IMepNetworkUpdater
    {
    public:
        static IMepNetworkUpdater* Get(const zund::IDocument* document);
        virtual ~IMepNetworkUpdater() = default;
        // The set belongs to the caller and is filled by reference; pass an empty one to tell this
        // call's curves from earlier ones.
        virtual void UpdatePendingNetworks(bool repairFlag, std::set<IMepCurve*>& unresolved) = 0;
        virtual void OnElementMove(const zund::IElement* element, const zund::Vector3d& move) = 0;
        virtual bool IsCalculatorNeedOpen(const zund::IElement* element) = 0; // whether the element is to follow its neighbours now
        virtual zund::IElement* CreateElementShadow(zund::IUiView* view, const zund::ElementId& id) = 0;
        virtual bool SetDefaultObserver(IMepNetworkUpdaterObserver* observer) = 0;
        // Observers are passed as plain pointers, so one that is about to be destroyed has to be
        // taken off with DeleteObserver first.
        virtual bool AddObserver(IMepNetworkUpdaterObserver* observer) = 0;
        virtual bool DeleteObserver(IMepNetworkUpdaterObserver* observer) = 0;
        virtual void GetRealElementMoveWhenTriggerNetwork(const std::vector<zund::ElementId>& movedIds, std::vector<zund::ElementId>& realIds) = 0;
        virtual void EnableNetworkUpdate() = 0;
        // To switch updates off for a while, read IsNetworkUpdateEnabled first and restore that
        // state afterwards, so that an outer caller's own switching off is not undone.
        virtual void DisableNetworkUpdate() = 0;
        virtual bool IsNetworkUpdateEnabled() = 0;
        virtual void CheckElementsMoveTriggerNetwork(const std::vector<zund::ElementId>& movedIds) = 0;
    };
} // namespace tavo
