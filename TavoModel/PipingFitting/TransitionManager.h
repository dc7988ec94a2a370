// Keeps transitions where connected ends differ in size or lie beside each other, and takes out those that joined pipes
// no longer need.
#pragma once

#include <unordered_set>

#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    struct FittingJoint;

    class TransitionManager
    {
    public:
        using ElementIds = std::unordered_set<zund::ElementId>;

        explicit TransitionManager(bool isExcludedIgnored) : m_IsExcludedIgnored(isExcludedIgnored) {} // whether excluded elements are left alone
        std::vector<zund::ElementId> AddTransitionsBetweenConnnectorsIfNeeded(zund::IDocument* document, const ElementIds& ids) const; // the new fittings
        bool DeleteTransitionsBetweenConnnectorsIfNeeded(zund::IDocument* document, const ElementIds& ids) const; // whether one was deleted

        static bool NeedAddTransition(const IConnector* connector1, const IConnector* connector2);
        static bool IsNeedless(const FittingJoint& end1, const FittingJoint& end2); // a transition with these ends
        static const zund::IElement* FindFormerTransition(const IConnector& end);   // that stood there before this transaction, and went

    private:
        bool IsIgnored(const zund::IElement& element) const;
        bool CanElementConnectedWithTransition(const zund::IElement* element) const;
        IMepFitting* ToTransitionFitting(zund::IElement* element) const;

        bool m_IsExcludedIgnored;
    };
} // namespace tavo
