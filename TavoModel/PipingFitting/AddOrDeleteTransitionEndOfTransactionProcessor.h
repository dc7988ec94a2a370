// At the end of a transaction, looks at the transitions around all curves, fittings and devices whose shape has changed.
#pragma once

#include <unordered_set>

#include "ZundModel/DocumentEvents.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class AddOrDeleteTransitionEndOfTransactionProcessor final : public zund::IEndOfTransactionProcessor,
                                                                 public zund::IElementModelShapeChangeEventHandler,
                                                                 public zund::IElementsChangeEventHandler
    {
    public:
        explicit AddOrDeleteTransitionEndOfTransactionProcessor(zund::IDocument* document);
        ~AddOrDeleteTransitionEndOfTransactionProcessor() override;
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument* document) override;
        void On(zund::IElementModelShapeChangeEventArgs* args) override;
        void On(zund::IElementsChangeEventArgs* args) override; // forgets deleted elements

    private:
        int64_t m_Id;
        zund::IDocument* m_pDocument;
        std::unordered_set<zund::ElementId> m_ChangedIds;
    };
} // namespace tavo
