/*
 * Keeps an index for each open main document from a linked element, named by dataset id and
 * element id, to the proxies that stand for it there. Document events create and drop a document's
 * index. In between, commits, undo and redo add the proxies that an observer has collected, and
 * the event before a deletion takes proxies out. GetProxy only reads the index, so a proxy created
 * in a transaction is found once that has been committed.
 */
#include "TavoModel/MepElementJoin/LinkElementToProxyMap.h"

#include "TavoModel/MepElement/ServedDocument.h"
#include "ZundModel/Categories.h"

using namespace zund;

namespace tavo
{
    LinkElementToProxyMap* LinkElementToProxyMap::Get()
    {
        static LinkElementToProxyMap map;
        return &map;
    }

    ElementId LinkElementToProxyMap::GetProxy(int32_t mainDocumentId, LinkedElementKey key) const
    {
        if (mainDocumentId < 0)
            return Warn(L"mainDocId无效");
        if (key.first.empty())
            return Warn(L"datasetId无效");
        if (!key.second.IsValid())
            return Warn(L"elemId无效");
        // A document without an index is no error: the answer is an invalid id, without a warning.
        const auto data = m_Data.find(mainDocumentId);
        if (data == m_Data.end())
            return {};
        const auto proxies = data->second.Proxies.find(key);
        // Taking the first id needs no check, because a key is dropped together with its last
        // proxy. With proxies 12 and 40 under one key, the answer is 12.
        return proxies == data->second.Proxies.end() ? ElementId() : *proxies->second.begin();
    }

    ILinkElementToProxyMap::LinkedElementKey LinkElementToProxyMap::FromProxy(const ILinkElementProxy* proxy)
    {
        if (!proxy)
            return Warn(L"pProxyElement为空");
        if (!proxy->GetLinkedElementId().IsValid())
            return Warn(L"linkElementId无效");
        const ILinkDocumentElement* const pLinkDocumentElement = proxy->GetLinkDocumentElement();
        if (!pLinkDocumentElement)
            return Warn(L"pLinkDocumentElement为空");
        const auto* const pLinkDocType = ObjectCast<ILinkDocumentType>(pLinkDocumentElement->GetBasicInformation()->GetTypeElement());
        if (!pLinkDocType)
            return Warn(L"pLinkDocType is null");
        // The dataset belongs to the type of the link, not to the link itself, so two links of one
        // dataset give the same key for the same element, and their proxies share one set.
        return {pLinkDocType->GetDatasetId(), proxy->GetLinkedElementId()};
    }

    void LinkElementToProxyMap::Add(Data& data, const ILinkElementProxy* proxy)
    {
        // Callers pass the result of a cast, which is null for elements that aren't proxies.
        // Adding a proxy twice is harmless, since its id sits in a set.
        if (proxy)
            data.Proxies[FromProxy(proxy)].insert(proxy->GetElementId());
    }

    void LinkElementToProxyMap::SetUp(IDocument& document, bool isOpened)
    {
        Data& data = m_Data[document.GetRuntimeId()];
        // The observer doubles as the mark that this document is set up; without this check a
        // second event would register the handlers twice.
        if (data.Observer)
            return;
        document.AddElementsChangeEventHandler(IElementsChangeEvent::BeforeDeletion, this);
        document.GetTransactionEvent()->Add(static_cast<ITransactionEventHandler*>(this));
        document.GetUndoRedoEvent()->Add(static_cast<IUndoRedoEventHandler*>(this));
        data.Observer = IElementsChangeObserver::Create();
        data.Observer->StartObserve(&document);
        // A new document starts with an empty index, and its proxies arrive through the observer.
        if (!isOpened)
            return;
        // Proxies that were loaded with the file came before the observer, so they are gathered
        // from the links that own them.
        for (const IElement* const element : document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_LINK_DOCUMENT_ELEMENT))
            if (const auto* const link = ObjectCast<ILinkDocumentElement>(element))
                for (const ElementId& id : link->GetProxyElementIds())
                    Add(data, ObjectCast<ILinkElementProxy>(document.GetElement(id)));
    }

    void LinkElementToProxyMap::TearDown(IDocument& document)
    {
        const auto data = m_Data.find(document.GetRuntimeId());
        if (data == m_Data.end())
            return void(Warn(L"数据不存在?"));
        // Undoes SetUp step by step. The observer is stopped before the erase, which destroys it
        // along with the index.
        document.RemoveElementsChangeEventHandler(IElementsChangeEvent::BeforeDeletion, this);
        document.GetTransactionEvent()->Delete(static_cast<ITransactionEventHandler*>(this));
        document.GetUndoRedoEvent()->Delete(static_cast<IUndoRedoEventHandler*>(this));
        data->second.Observer->StopObserve();
        m_Data.erase(data);
    }

    void LinkElementToProxyMap::AddToProxyMap(const IDocument* document)
    {
        if (!document)
            return void(Warn(L"pDoc为空"));
        const auto data = m_Data.find(document->GetRuntimeId());
        if (data == m_Data.end())
            return;
        std::vector<ElementId> created;
        // Only created elements are asked for; deletions are handled by their own event.
        data->second.Observer->CollectChangedElementIds(&created, nullptr, nullptr);
        for (const ElementId& id : created)
            Add(data->second, ObjectCast<ILinkElementProxy>(document->GetElement(id)));
        // Without this, the next commit or undo would go through the same ids again.
        data->second.Observer->ClearChangedElementIds();
    }

    void LinkElementToProxyMap::On(IDocumentEventArgs* args)
    {
        IDocument* const pDoc = GetNonFamilyDocument(args);
        if (!pDoc)
            return;
        if (IsNewOrOpened(*args))
            SetUp(*pDoc, args->GetEventKind() == IDocumentEventArgs::Opened);
        else if (args->GetEventKind() == IDocumentEventArgs::ClosingLast)
            TearDown(*pDoc);
    }

    void LinkElementToProxyMap::On(IElementsChangeEventArgs* args)
    {
        const auto* const event = args ? ObjectCast<IElementsChangeEvent>(args->GetEvent()) : nullptr;
        if (!event || event->GetChangeKind() != IElementsChangeEvent::BeforeDeletion)
            return;
        if (!event->GetDocument())
            return void(Warn(L"pDoc为空"));
        const auto data = m_Data.find(event->GetDocument()->GetRuntimeId());
        if (data == m_Data.end())
            return;
        // This has to happen before the deletion, while the proxy can still be asked for its link
        // and the link's type, from which the key is built.
        for (const IElement* const element : args->GetChangedElements())
            if (const auto* const proxy = ObjectCast<ILinkElementProxy>(element))
            {
                const auto proxies = data->second.Proxies.find(FromProxy(proxy));
                // The order of the conditions matters: the id is erased first, and only if that
                // leaves the set empty does the key go, which GetProxy relies on.
                if (proxies != data->second.Proxies.end() && proxies->second.erase(proxy->GetElementId()) && proxies->second.empty())
                    data->second.Proxies.erase(proxies);
            }
    }

    void LinkElementToProxyMap::On(ITransactionEventArgs* args)
    {
        if (!args || args->GetEventKind() != ITransactionEventArgs::AfterCommit)
            return;
        if (const auto* const pEvent = ObjectCast<ITransactionEvent>(args->GetEvent()))
            AddToProxyMap(pEvent->GetDocument());
        else
            Warn(L"pEvent为空");
    }

    void LinkElementToProxyMap::On(IUndoRedoEventArgs* args)
    {
        if (!args)
            return;
        // Undo and redo can bring back proxies whose ids were dropped at their deletion, so the
        // observer's list is taken in here as well.
        if (const auto* const pEvent = ObjectCast<IUndoRedoEvent>(args->GetEvent()))
            AddToProxyMap(pEvent->GetDocument());
        else
            Warn(L"pEvent为空");
    }
} // namespace tavo
