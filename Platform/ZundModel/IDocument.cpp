/*
 * Keeps the elements of an open document and takes additions, changes and deletions through the
 * store, the records kept while recording, the report of changes and the regenerator. A change has
 * to be announced before it is made, because the record takes the state it finds at that moment. A
 * deletion first gathers what goes along, lets handlers tie more to it, tells the elements that
 * stay, and only then empties the store. All of this works on one State, which DocumentAccess
 * shares with the code for transactions, undo and files.
 */
#include "ZundModel/IDocument.h"

#include <algorithm>

#include "ZundModel/DocumentState.h"
#include "ZundModel/TransactionSteps.h"
#include "ZundModel/UserTransaction.h"

namespace zund
{
    namespace
    {
        // The counter lives as long as the process: the first document gets 0, the next 1, and
        // closing a document gives no number back.
        RuntimeId TakeRuntimeId()
        {
            static RuntimeId next = 0;
            return next++;
        }
    } // namespace

    // Runs while the document's own m_State is still empty. The address of the document may be
    // handed on here, but none of its methods that read m_State may be called yet.
    IDocument::State::State(IDocument& document, EnKind kind)
        : Document(document), Kind(kind), Number(TakeRuntimeId()), Regenerator(&document), TransactionEvent(L"TransactionEvent", &document),
          UndoRedoEvent(L"UndoRedoEvent", &document), DbElementEvent(L"SpecificDbElementEvent", &document),
          ModelShapeChangeEvent(L"ElementModelShapeChangeEvent", &document)
    {
        using Event = IElementsChangeEvent;
        // A kind without an entry here is refused when a handler is added or removed, and makes
        // at() throw in RaiseElementsChange.
        for (const int changeKind : {Event::Added, Event::BeforeDeletion, Event::Deleted, Event::Changed})
            ElementsChangeEvents.try_emplace(changeKind, &document, changeKind);
    }

    void IDocument::State::RaiseElementsChange(int kind, const std::vector<IElement*>& elements)
    {
        // Handlers are never called with an empty list, so callers needn't check for one.
        if (elements.empty())
            return;
        ElementsChangeEventArgs args(elements);
        ElementsChangeEvents.at(kind).Dispatch(&args);
    }

    std::vector<IElement*> IDocument::State::FindAll(const std::unordered_set<ElementId>& ids) const
    {
        // Sorted by id first, so that the result doesn't hang on the order of the hash set. Ids
        // that have no element any more drop out below.
        const std::set<ElementId> ordered(ids.begin(), ids.end());
        std::vector<IElement*> elements;
        for (const ElementId& id : ordered)
            if (IElement* const element = Elements.Find(id))
                elements.push_back(element);
        return elements;
    }

    IDocument::IDocument(EnKind kind) : m_State(std::make_unique<State>(*this, kind))
    {
        // The settings are an element that stands outside the store. They get their document here,
        // and OnChange and LoadElements treat them apart.
        m_State->Settings = std::make_unique<DocumentSettings>();
        DocumentAccess::SetDocument(*m_State->Settings, *this);
    }

    // --- what it is and what it has ---

    RuntimeId IDocument::GetRuntimeId() const
    {
        return m_State->Number;
    }

    bool IDocument::IsFamilyDocument() const
    {
        return m_State->Kind == EnKind::Family;
    }

    bool IDocument::IsProjectDocument() const
    {
        // A linked project counts as a project, too: only the family kind answers false.
        return m_State->Kind != EnKind::Family;
    }

    bool IDocument::IsLinkedDocument() const
    {
        return m_State->Kind == EnKind::LinkedProject;
    }

    IRegenerator* IDocument::GetRegenerator() const
    {
        return &m_State->Regenerator;
    }

    IGraphicsStyleManager* IDocument::GetGraphicsStyleManager() const
    {
        return &m_State->Settings->GetStyles();
    }

    DocumentSettings& IDocument::GetSettings() const
    {
        return *m_State->Settings;
    }

    // --- finding elements ---

    IElement* IDocument::GetElement(const ElementId& id) const
    {
        return m_State->Elements.Find(id);
    }

    std::vector<IElement*> IDocument::GetElementsByCategory(const UniIdentity& category) const
    {
        return m_State->Elements.GetOfCategory(category);
    }

    std::vector<IElement*> IDocument::GetAllElements() const
    {
        return m_State->Elements.GetAll();
    }

    std::vector<IElement*> IDocument::GetAuxiliaryElements() const
    {
        return m_State->Elements.GetOfCategory(BuiltInCategoryUniIdentities::BICU_AUXILIARY_ELEMENT);
    }

    IElement* IDocument::GetUniqueElement(const UniIdentity& identity) const
    {
        return m_State->Elements.GetUnique(identity);
    }

    std::vector<IElement*> IDocument::GetElementsOfType(const ElementId& typeId) const
    {
        std::vector<IElement*> elements;
        for (const auto& [id, references] : m_State->Elements.GetReferrers(typeId)) // every element reports its type
        {
            IElement* const element = GetElement(id);
            const IElementBasicInformation* const information = element ? element->GetBasicInformation() : nullptr;
            // The referrers are only candidates. One may refer to the type for another reason, say
            // as a parent, while its own type is a different one; it is left out, as is an element
            // without basic information.
            if (information && information->GetTypeId() == typeId)
                elements.push_back(element);
        }
        return elements;
    }

    std::set<ElementId> IDocument::GetRelatedElementIds(const ElementId& id) const
    {
        std::set<ElementId> ids;
        // The end is a mere hint for the insertion: right for any order, and quick when the ids
        // come ascending.
        for (const auto& [referrerId, references] : m_State->Elements.GetReferrers(id))
            ids.insert(ids.end(), referrerId);
        return ids;
    }

    // --- adding and changing ---

    ElementId DocumentAccess::TakeNextId(IDocument& document, ElementCreationOptions options)
    {
        State& state = GetState(document);
        // Two separate counters, so temporary elements use up none of the ordinary ids. With
        // NextId at 5 the element gets 5 and 6 remains for the next one.
        return ElementId(options == OrdinaryElement ? state.NextId++ : state.NextTransientId++);
    }

    // Works in three passes, so that an element being attached finds the whole batch in the store
    // and known to the regenerator. The elements must have their ids already.
    void DocumentAccess::AddElements(IDocument& document, std::vector<OwnerPtr<IElement>> elements)
    {
        State& state = GetState(document);
        std::vector<IElement*> added;
        for (OwnerPtr<IElement>& element : elements)
        {
            added.push_back(element.get());
            // Read before the element is moved into the store, after which the pointer here is
            // null.
            const ElementId id = element->GetElementId();
            SetDocument(*element, document);
            state.Elements.Insert(std::move(element));
            // Marks the element as new within this recording. If it is deleted again before the
            // recording ends, Remove drops the record instead of keeping the element. Transient
            // elements get no such record.
            if (state.IsRecording && !DocUtil::IsTransientElementId(id))
                state.Records[id].WasThere = false;
            state.RecordChange([&](ElementChanges& changes) { changes.OnCreated(id); });
        }
        for (IElement* const element : added)
            state.Regenerator.OnElementAdded(*element);
        for (IElement* const element : added)
            element->Attach();
    }

    IElement* IDocument::AddElement(OwnerPtr<IElement> element, ElementCreationOptions options)
    {
        // Ownership moves on twice below, so the bare pointer is taken first. It is dereferenced
        // at once: the element must not be null.
        IElement* const added = element.get();
        DocumentAccess::SetElementId(*added, DocumentAccess::TakeNextId(*this, options));
        std::vector<OwnerPtr<IElement>> elements;
        elements.push_back(std::move(element));
        DocumentAccess::AddElements(*this, std::move(elements));
        return added;
    }

    void IDocument::AnnounceChange(IElement& element)
    {
        m_State->OnChange(element, true);
    }

    void IDocument::State::OnChange(IElement& element, bool isKept)
    {
        const ElementId id = element.GetElementId();
        const bool isSettings = &element == Settings.get();
        // Compares the object and not just the id, so an element that is not yet added, or another
        // object with the same id, changes nothing here. The settings would fail that test and are
        // let through by name. During an exchange nothing is noted at all.
        if (IsExchanging || (!isSettings && Elements.Find(id) != &element))
            return;
        // Has to come before the caller writes its new values. Without isKept just this step is
        // left out; the change is still reported and passed to the regenerator.
        if (isKept)
            KeepState(element);
        // For the settings the kept state is all: they have no place in the store to touch, and
        // neither the report of changes nor the regenerator hears of them.
        if (isSettings)
            return;
        Elements.Touch(id);
        RecordChange([&](ElementChanges& changes) { changes.OnChanged(id); });
        Regenerator.OnElementChanged(element);
    }

    void IDocument::OnCategoryChanged(IElement& element)
    {
        m_State->Elements.UpdateIdentities(element);
    }

    bool IDocument::MakeElementUnique(IElement& element, const UniIdentity& identity)
    {
        // An identity that is taken is refused even when this same element has it.
        if (!identity.IsValid() || GetUniqueElement(identity) || m_State->Elements.Find(element.GetElementId()) != &element)
            return false;
        // The order matters: the record must see the element without the identity, and the look-up
        // must be renewed after it is written.
        AnnounceChange(element);
        DocumentAccess::SetUniqueIdentity(element, identity);
        m_State->Elements.UpdateIdentities(element);
        return true;
    }

    // --- deleting ---

    namespace
    {
        // Marks the elements that go and answers them: the named ones that don't refuse, and their strong children to the end of the chain.
        std::vector<IElement*> GatherLeavingElements(DocumentAccess::State& state, std::vector<ElementId> ids)
        {
            std::vector<IElement*> leaving;
            // The list grows while it is walked, so it goes by index and reads the size anew each
            // round. If 20 is a strong child of 10 and 30 one of 20, {10} becomes {10, 20} and
            // then {10, 20, 30}.
            for (size_t i = 0; i < ids.size(); ++i)
            {
                // A copy, because push_back below may move the list's memory.
                const ElementId id = ids[i];
                IElement* const element = state.Elements.Find(id);
                // Passing over marked ids handles duplicates and also ends a ring of strong
                // parents.
                if (!element || state.LeavingIds.contains(id))
                    continue;
                const IElementDeletionComponent* const component = element->GetElementDeletionComponent();
                // An element that refuses isn't marked, and its own children aren't followed from
                // here. This holds for named elements and for strong children alike.
                if (component && !component->CanBeDeleted())
                    continue;
                state.LeavingIds.insert(id);
                leaving.push_back(element);
                for (const auto& [referrerId, references] : state.Elements.GetReferrers(id))
                    if (references & StrongParentReference)
                        ids.push_back(referrerId);
            }
            return leaving;
        }

        // Finds those that refer in the given way and stay: marked elements are left out. The set
        // gives each id once, however many of the elements it refers to.
        std::set<ElementId> GetReferrerIds(DocumentAccess::State& state, const std::vector<IElement*>& elements, ElementReference reference)
        {
            std::set<ElementId> ids;
            for (const IElement* const element : elements)
                for (const auto& [referrerId, references] : state.Elements.GetReferrers(element->GetElementId()))
                    if ((references & reference) && !state.LeavingIds.contains(referrerId))
                        ids.insert(referrerId);
            return ids;
        }
    } // namespace

    bool IDocument::DeleteElement(const ElementId& id, bool flag)
    {
        return DeleteElements({id}, flag);
    }

    bool IDocument::DeleteElements(const std::vector<ElementId>& ids, bool)
    {
        TransactionSteps::BeforeEdit(this);
        State& state = *m_State;
        std::vector<IElement*> leaving;
        // Handlers may tie further elements to those that go.
        for (std::vector<IElement*> next = GatherLeavingElements(state, ids); !next.empty();)
        {
            // Must happen while the elements are still in the store, since OnChange ignores
            // others.
            for (IElement* const element : next)
                AnnounceChange(*element);
            state.RaiseElementsChange(IElementsChangeEvent::BeforeDeletion, next);
            leaving.insert(leaving.end(), next.begin(), next.end());
            // Asks for the children of all that leave, not just of this round, because a handler
            // may tie an element to one from an earlier round. A child that refuses turns up here
            // again, but GatherLeavingElements doesn't return it, so the loop still ends.
            const std::set<ElementId> childIds = GetReferrerIds(state, leaving, StrongParentReference);
            next = GatherLeavingElements(state, {childIds.begin(), childIds.end()});
        }

        // A list of its own, because Remove takes the marks out of LeavingIds one by one.
        std::set<ElementId> leavingIds;
        for (const IElement* const element : leaving)
            leavingIds.insert(element->GetElementId());
        for (const ElementId& id : leavingIds)
            state.RecordChange([&](ElementChanges& changes) { changes.OnDeleted(id); });
        // Elements with a weak parent among the leaving ones stay, and are told while those can
        // still be looked up. Each is announced first, so its state before the update is kept.
        for (const ElementId& id : GetReferrerIds(state, leaving, WeakParentReference))
            if (IElement* const element = state.Elements.Find(id))
            {
                AnnounceChange(*element);
                element->UpdateForWeakParentDeletion(leavingIds);
            }

        for (const ElementId& id : leavingIds)
            state.Remove(id);
        state.RaiseElementsChange(IElementsChangeEvent::Deleted, leaving);
        // Success means that none of the named elements is left, so an unknown id does no harm.
        // For {5, 99} without a 99, the answer is true if 5 went and false if it refused. One
        // still marked by an outer deletion, when a handler calls this, counts as gone.
        return std::none_of(ids.begin(), ids.end(), [&](const ElementId& id) { return state.Elements.Find(id) && !state.LeavingIds.contains(id); });
    }

    void IDocument::State::Remove(const ElementId& id)
    {
        OwnerPtr<IElement> element = Elements.Take(id);
        // A mark left behind would make a later deletion pass over an element put back under this
        // id.
        LeavingIds.erase(id);
        Regenerator.OnElementRemoved(id);
        const auto record = IsRecording ? Records.find(id) : Records.end();
        if (record == Records.end())
            return Discard(std::move(element));
        // The element came and went within the same recording, so nothing of it needs to be
        // restored.
        if (!record->second.WasThere)
        {
            Records.erase(record);
            return Discard(std::move(element));
        }
        // The element was there before the recording began: the record now owns it and keeps the
        // object itself alive.
        record->second.IsThere = false;
        record->second.Element = std::move(element);
    }

    // --- events ---

    ITransactionEvent* IDocument::GetTransactionEvent() const
    {
        return &m_State->TransactionEvent;
    }

    IUndoRedoEvent* IDocument::GetUndoRedoEvent() const
    {
        return &m_State->UndoRedoEvent;
    }

    ISpecificDbElementEvent* IDocument::GetSpecificDbElementEvent() const
    {
        return &m_State->DbElementEvent;
    }

    IElementModelShapeChangeEvent* IDocument::GetElementModelShapeChangeEvent() const
    {
        return &m_State->ModelShapeChangeEvent;
    }

    bool IDocument::AddElementsChangeEventHandler(int32_t changeKind, IElementsChangeEventHandler* handler)
    {
        const auto event = m_State->ElementsChangeEvents.find(changeKind);
        // Looked up with find, so an unknown kind gives false and makes no new event.
        return event != m_State->ElementsChangeEvents.end() && event->second.Add(handler);
    }

    bool IDocument::RemoveElementsChangeEventHandler(int32_t changeKind, IElementsChangeEventHandler* handler)
    {
        const auto event = m_State->ElementsChangeEvents.find(changeKind);
        return event != m_State->ElementsChangeEvents.end() && event->second.Delete(handler);
    }

    void IDocument::RaiseModelShapeChange(const ElementId& id)
    {
        ModelShapeChangeEventArgs args(id);
        m_State->ModelShapeChangeEvent.Dispatch(&args);
    }

    void IDocument::RaiseNewModelView(const ElementId& id)
    {
        SpecificDbElementEventArgs args(ISpecificDbElementEventArgs::NewModelView, id);
        m_State->DbElementEvent.Dispatch(&args);
    }

    // --- opening and closing ---

    void DocumentAccess::LoadElements(IDocument& document, std::vector<OwnerPtr<IElement>> elements, int64_t nextId)
    {
        State& state = GetState(document);
        // The settings come first and are attached before the elements.
        std::vector<IElement*> loaded{state.Settings.get()};
        loaded.reserve(elements.size() + 1);
        state.NextId = std::max(state.NextId, nextId);
        state.Elements.Reserve(elements.size());
        for (OwnerPtr<IElement>& element : elements)
        {
            loaded.push_back(element.get());
            // Guards against a stored counter that lags behind. With nextId 8 and elements 3 and
            // 12, the next new element gets 13.
            state.NextId = std::max(state.NextId, element->GetElementId().GetValue() + 1);
            state.Elements.Insert(std::move(element));
        }
        // Waits until every element is in the store, so that each can find the others by id.
        // Loaded elements aren't reported as created.
        for (IElement* const element : loaded)
            element->OnAttached();
        // Comes after the attaching: while the flag is set, OnChange ignores whatever the elements
        // announce in OnAttached.
        state.IsExchanging = false;
        state.Regenerator.ForgetReaders();
    }

    std::vector<IElement*> DocumentAccess::GetStoredElements(const IDocument& document)
    {
        std::vector<IElement*> elements = GetState(document).Elements.GetAll();
        // Temporary elements live only in the open document and are left out of what is stored.
        std::erase_if(elements, [](const IElement* element) { return element->IsTransient(); });
        return elements;
    }
} // namespace zund
