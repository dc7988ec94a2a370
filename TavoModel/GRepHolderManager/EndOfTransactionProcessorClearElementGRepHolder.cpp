/*
 * Keeps count of which elements draw which shared shape and deletes the holders that are left
 * over. One object per document serves both as processor after the regeneration and as handler of
 * transaction events, so Process can run again before the commit. FindReleasedHolders brings the
 * counts up to date from the observed changes and answers candidates; Process spares those that
 * are still needed and deletes the others together. The counts are right only if every run goes
 * through FindReleasedHolders, since it also clears the observed changes.
 */
#include "TavoModel/GRepHolderManager/EndOfTransactionProcessorClearElementGRepHolder.h"

#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolder.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Whether anything but a table refers to the holder.
        bool IsInUse(const IDocument& document, const IElementRelationships& relationships, const ElementId& holderId)
        {
            // A table reports the holders it lists as its weak parents. If that counted as use,
            // being listed could keep a holder for good.
            for (const ElementId& id : relationships.GetRelatedElementIds(holderId))
                if (id != holderId && !FindCacheObject<GraphicsElementShapeHolderTable>(&document, id))
                    return true;
            return false;
        }
    } // namespace

    void EndOfTransactionProcessorClearElementGRepHolder::Register(IDocument* document)
    {
        for (const IEndOfTransactionProcessor* const processor : UserTransactionUtils::GetEndOfProcessors(document))
            if (dynamic_cast<const EndOfTransactionProcessorClearElementGRepHolder*>(processor))
                return;
        auto cleaner = std::make_unique<EndOfTransactionProcessorClearElementGRepHolder>();
        // The event gets a plain pointer while the processors take ownership, so this has to come
        // before the move, which leaves cleaner empty.
        document->GetTransactionEvent()->Add(cleaner.get());
        UserTransactionUtils::AddEndOfProcessorAfterRegenerateAll(document, std::move(cleaner), false);
    }

    void EndOfTransactionProcessorClearElementGRepHolder::On(ITransactionEventArgs* args)
    {
        const auto* const event = ObjectCast<ITransactionEvent>(args->GetEvent());
        if (event && args->GetEventKind() == ITransactionEventArgs::BeforeCommit)
            Process(event->GetDocument());
    }

    // Those that are new, and those whose last user went or draws another one now.
    std::set<ElementId> EndOfTransactionProcessorClearElementGRepHolder::FindReleasedHolders(IDocument& document)
    {
        std::vector<ElementId> changedIds;
        if (m_pChanges)
        {
            // New, changed and deleted elements go into one list, as all are treated alike below.
            // An id that occurs twice does no harm: the second pass takes back what the first one
            // counted.
            m_pChanges->CollectChangedElementIds(&changedIds, &changedIds, &changedIds);
            m_pChanges->ClearChangedElementIds();
        }
        else
        {
            for (const IElement* const element : document.GetAllElements())
                changedIds.push_back(element->GetElementId());
            m_pChanges = IElementsChangeObserver::Create();
            m_pChanges->StartObserve(&document);
        }

        std::set<ElementId> releasedIds;
        for (const ElementId& id : changedIds)
        {
            // What the element drew before is taken back first, then what it draws now is counted.
            // If it changes from holder A to B, A falls from 1 to 0 and is released, and B rises
            // by 1. A deleted element only gives back.
            const auto [first, last] = m_DrawnHolderIds.equal_range(id);
            for (auto drawn = first; drawn != last; ++drawn)
                if (--m_UserCounts[drawn->second] == 0)
                    releasedIds.insert(drawn->second);
            m_DrawnHolderIds.erase(first, last);

            // A new holder that nobody has drawn yet has no count that could fall to zero, so it
            // becomes a candidate by itself.
            if (FindCacheObject<GraphicsElementShapeHolder>(&document, id))
                releasedIds.insert(id);
            const IElement* const element = document.GetElement(id);
            const IGraphicsElementShape* const shape = element ? element->GetElementModelShape()->GetGraphicsElementShape() : nullptr;
            // As a set, it counts a holder once for an element that shows it several times, which
            // matches the single entry in m_DrawnHolderIds.
            std::set<ElementId> shownIds;
            if (shape)
                shape->CollectReferencedElementIds(shownIds);
            for (const ElementId& shownId : shownIds)
                if (FindCacheObject<GraphicsElementShapeHolder>(&document, shownId))
                {
                    m_DrawnHolderIds.emplace(id, shownId);
                    ++m_UserCounts[shownId];
                }
        }
        // An element that still draws the same holder takes its count from 1 to 0 and back to 1;
        // such holders drop out here. The lookup creates a zero entry for holders without a count,
        // which the loop below removes again.
        std::erase_if(releasedIds, [&](const ElementId& id) { return m_UserCounts[id] > 0; });
        for (const ElementId& id : releasedIds)
            m_UserCounts.erase(id);
        return releasedIds;
    }

    void EndOfTransactionProcessorClearElementGRepHolder::Process(IDocument* document)
    {
        if (!document)
            return void(Warn(L"文档为空"));
        const IElementRelationships* const pElementRelationships = IElementRelationships::GetElementRelationshipsFW(document);
        if (!pElementRelationships)
            return void(Warn(L"pElementRelationships为空"));
        std::vector<ElementId> unusedIds;
        for (const ElementId& id : FindReleasedHolders(*document))
        {
            const auto* const holder = FindCacheObject<GraphicsElementShapeHolder>(document, id);
            const IGraphicsElementShapeHolderKey* const key = holder ? holder->GetHolderKey() : nullptr;
            // A candidate may already have been deleted, and then no holder is found. Holders
            // whose key is drawn by single views stay, whatever the counts say.
            if (!holder || (key && key->IsDrawnBySingleViews()) || IsInUse(*document, *pElementRelationships, id))
                continue;
            unusedIds.push_back(id);
            const auto* const table = FindCacheObject<GraphicsElementShapeHolderTable>(document, holder->GetTableElementId());
            // The table goes along when this holder is its one entry; with two entries it stays.
            if (table && table->GetHolderCount() == 1 && table->GetGraphicsElementShapeHolderId(key) == id)
                unusedIds.push_back(holder->GetTableElementId());
        }
        if (!unusedIds.empty())
            document->DeleteElements(unusedIds);
    }
} // namespace tavo
