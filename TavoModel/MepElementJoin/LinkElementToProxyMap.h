// Knows the proxies of each open document, so that a linked element's can be found at once.
#pragma once

#include "TavoModelInterface/IMepElementJoin.h"
#include "ZundModel/LinkedDocuments.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    // A single instance serves all documents. It registers itself as a handler with each one it
    // sets up and has to be removed from it again at closing, which TearDown does.
    class LinkElementToProxyMap final : public ILinkElementToProxyMap,
                                        public zund::IDocumentEventHandler,
                                        public zund::IElementsChangeEventHandler,
                                        public zund::ITransactionEventHandler,
                                        public zund::IUndoRedoEventHandler
    {
    public:
        static LinkElementToProxyMap* Get();
        zund::ElementId GetProxy(int32_t mainDocumentId, LinkedElementKey key) const override; // of several, the oldest
        void On(zund::IDocumentEventArgs* args) override;
        void On(zund::IElementsChangeEventArgs* args) override;
        void On(zund::ITransactionEventArgs* args) override;
        void On(zund::IUndoRedoEventArgs* args) override;

        // Builds the key under which a proxy is filed, the same pair that GetProxy takes.
        static LinkedElementKey FromProxy(const zund::ILinkElementProxy* proxy);

    private:
        // Lives from SetUp to TearDown of its document.
        struct Data
        {
            // Set once the handlers are registered, and therefore also the sign that SetUp has
            // run.
            zund::OwnerPtr<zund::IElementsChangeObserver> Observer;
            std::map<LinkedElementKey, std::set<zund::ElementId>> Proxies; // by age, as ids grow
        };
        void SetUp(zund::IDocument& document, bool isOpened);
        void TearDown(zund::IDocument& document);
        void AddToProxyMap(const zund::IDocument* document);
        static void Add(Data& data, const zund::ILinkElementProxy* proxy);

        // Documents without an entry are passed over by the handlers and lookups.
        std::map<zund::RuntimeId, Data> m_Data;
    };
} // namespace tavo
