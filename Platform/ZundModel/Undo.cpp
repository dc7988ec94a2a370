// What can be undone: the states that a transaction's changes replaced, and the entries that keep them.
#include <algorithm>

#include "ZundModel/Categories.h"
#include "ZundModel/DocumentState.h"
#include "ZundModel/IElementShapeHandle.h"
#include "ZundModel/UserTransaction.h"

namespace zund
{
    using State = DocumentAccess::State;

    namespace
    {
        // Of an element that was changed several times the oldest state counts.
        void AddRecords(State& state, UndoRecords& former, UndoRecords records)
        {
            // What merge leaves behind in the newer records are the ids that both sets know; all
            // others have moved over whole.
            former.merge(records);
            for (auto& [id, record] : records)
            {
                // The older State stays and the newer one is dropped, while the newer record knows
                // best whether the element is there now and holds it if it was deleted. Created in
                // one step (WasThere false) and deleted in the next (IsThere false), an element
                // ends with both false: nobody needs it back, so its entry goes.
                const auto older = former.find(id);
                older->second.IsThere = record.IsThere;
                older->second.Element = std::move(record.Element);
                if (older->second.WasThere || older->second.IsThere)
                    continue;
                // Not destroyed at once: discarded objects live on until the transaction is
                // finished, as others may still point to them.
                state.Discard(std::move(older->second.Element));
                former.erase(older);
            }
        }
    } // namespace

    // --- during a transaction ---

    void IDocument::State::KeepState(IElement& element)
    {
        // While states are put back IsRecording is off, or undoing would be recorded as a change
        // of its own.
        if (!IsRecording || element.IsTransient())
            return;
        // Must be called before the element is altered. Only the first call for an id clones, so
        // later changes cost a lookup and can't overwrite the state that undo needs. An element
        // that already has an entry gets no clone.
        const auto [record, isFirst] = Records.try_emplace(element.GetElementId());
        if (isFirst)
            record->second.State = OwnerCast<IElement>(NdbObjectUtils::Clone(element));
    }

    // Afterwards Records holds only what the end of the transaction does, which RunEnd can then
    // take back without touching the user's own edits.
    void IDocument::State::SetRecordsAside()
    {
        AddRecords(*this, RecordsBeforeEnd, std::exchange(Records, {}));
    }

    // The order matters, as AddRecords takes its first set for the older one: former steps, then
    // what was set aside, then the rest.
    void IDocument::State::EndRecords()
    {
        AddRecords(*this, FormerRecords, std::exchange(RecordsBeforeEnd, {}));
        AddRecords(*this, FormerRecords, std::exchange(Records, {}));
    }

    // Leaves all three sets empty, so the caller owns the only copy of the former states.
    UndoRecords IDocument::State::TakeRecords()
    {
        EndRecords();
        return std::exchange(FormerRecords, {});
    }

    // Created or deleted elements count as changed at once. They are looked for first because
    // their entries may have no State, which the comparison of saved forms would dereference.
    bool IDocument::State::IsAnythingChanged(const UndoRecords& records) const
    {
        const auto isElsewhere = [](const auto& entry) { return entry.second.WasThere != entry.second.IsThere; };
        const auto isChanged = [&](const auto& entry) {
            const IElement* const element = entry.first.IsValid() ? Elements.Find(entry.first) : Settings.get();
            return !element || !NdbObjectUtils::Save(*element).IsNear(NdbObjectUtils::Save(*entry.second.State));
        };
        return std::ranges::any_of(records, isElsewhere) || std::ranges::any_of(records, isChanged);
    }

    // Of the entries that keep what could be done again, only the newest is needed.
    void IDocument::State::AddUndo(const std::wstring& name, UndoRecords records)
    {
        // A new change ends what could be done again, but the entry keeps those redos, so that
        // DropIdleUndos can bring them back if the change proves idle.
        UndoEntry entry{++LastEntryId, name, std::move(records), {}};
        if (!Redos.empty())
        {
            for (UndoEntry& older : Undos)
                older.FormerRedos.clear();
            entry.FormerRedos = std::exchange(Redos, {});
        }
        Undos.push_back(std::move(entry));
    }

    // --- undoing and doing again ---

    void IDocument::State::RaiseUndoRedoEvent(int kind)
    {
        KindEventArgs<IUndoRedoEventArgs> args(kind);
        UndoRedoEvent.Dispatch(&args);
    }

    // Works in both directions: each state is swapped with that of its element, so the same
    // records undo and then redo. With a width of 200 recorded and 300 in the document, undoing
    // leaves 200 in the document and 300 in the record. WasThere and IsThere stay as they are;
    // whether the record holds the element tells which way it goes.
    void IDocument::State::Exchange(UndoRecords& records)
    {
        // Proxies about to leave are announced while they can still be found in the document.
        static const char* const linkProxyType = UniqueString::Find("zund::ILinkElementProxy");
        std::vector<IElement*> leavingProxies;
        for (const auto& [id, record] : records)
            if (IElement* const element = record.WasThere != record.IsThere && !record.Element ? Elements.Find(id) : nullptr)
                if (element->QueryObject(linkProxyType))
                    leavingProxies.push_back(element);
        RaiseElementsChange(IElementsChangeEvent::BeforeDeletion, leavingProxies);

        IsExchanging = true;
        std::vector<IElement*> removed;
        std::vector<IElement*> added;
        std::vector<IElement*> changed;
        for (auto& [id, record] : records)
        {
            // An element held by its record comes back, a valid id names one in the document, and
            // an invalid id stands for the settings.
            IElement* const element = record.Element ? record.Element.get() : id.IsValid() ? Elements.Find(id) : Settings.get();
            if (!element) // deleted since, outside of all transactions
                continue;
            if (record.State)
                NdbObjectUtils::ExchangeState(*element, *record.State);
            if (record.Element)
            {
                Elements.Insert(std::move(record.Element));
                Changes.Created.erase(id); // reported right below, not once more by the next transaction
                added.push_back(element);
            }
            else if (record.WasThere != record.IsThere)
            {
                // The record owns the element from now on, which keeps the pointers in removed
                // valid for the events below.
                record.Element = Elements.Take(id);
                removed.push_back(element);
            }
            else if (id.IsValid())
                changed.push_back(element);
            else
                element->Attach();
        }
        // A loop of its own, so that all elements are in place with their states swapped before
        // the first is attached.
        for (const auto* const present : {&added, &changed})
            for (IElement* const element : *present)
            {
                Elements.UpdateIdentities(*element);
                Elements.Touch(element->GetElementId());
                element->Attach();
            }
        IsExchanging = false;

        for (ElementsChangeObserver* const observer : Observers)
        {
            for (const IElement* const element : removed)
                observer->GetChanges().OnDeleted(element->GetElementId());
            for (const IElement* const element : added)
                observer->GetChanges().OnCreated(element->GetElementId());
            for (const IElement* const element : changed)
                observer->GetChanges().OnChanged(element->GetElementId());
        }
        for (const IElement* const element : removed)
            Regenerator.OnElementRemoved(element->GetElementId());
        // Elements that come back are told as changed, not as added: their state holds what was
        // computed, so not all calculators need to run.
        for (const auto* const present : {&added, &changed})
            for (const IElement* const element : *present)
                Regenerator.OnElementChanged(*element);
        // Events come last, when elements, observers and regenerator agree with each other.
        RaiseElementsChange(IElementsChangeEvent::Deleted, removed);
        RaiseElementsChange(IElementsChangeEvent::Added, added);
        RaiseElementsChange(IElementsChangeEvent::Changed, changed);
        // Grips are not undone: they are put back to where their element has them now.
        for (IElement* const element : Elements.GetOfCategory(BuiltInCategoryUniIdentities::BICU_AUXILIARY_ELEMENT))
            if (const auto* const handle = ObjectCast<IElementShapeHandle>(element);
                handle && handle->GetElementShapeHandleBehavior() && records.contains(handle->GetMasterElementId()))
                handle->GetElementShapeHandleBehavior()->UpdatePosition();
    }

    namespace
    {
        // Whether entries have changed anything is looked at here, not at each commit: a system alone names all its members.
        void DropIdleUndos(State& state)
        {
            // The keeper is the entry whose commit cut off the redos. They fit the document only
            // if neither it nor a later entry has changed anything.
            const auto keeper = std::ranges::find_if(state.Undos, [](const UndoEntry& entry) { return !entry.FormerRedos.empty(); });
            if (!state.Redos.empty() || keeper == state.Undos.end())
                return;
            // Goes from the newest entry back to the keeper, itself included. With entries 1 to 4
            // and keeper 3, it looks at 4 and 3; if both are idle, both are dropped.
            for (auto entry = state.Undos.end(); entry != keeper;)
                if (state.IsAnythingChanged((--entry)->Records))
                    return;
            state.Redos = std::move(keeper->FormerRedos);
            state.Undos.erase(keeper, state.Undos.end());
        }

        // Undo and redo differ only in the lists they take from and add to.
        bool MoveEntry(State* state, std::vector<UndoEntry> State::*from, std::vector<UndoEntry> State::*to, int kindBefore)
        {
            if (!state || state->Transaction || state->IsBusy || (state->*from).empty())
                return false;
            UndoEntry entry = std::move((state->*from).back());
            (state->*from).pop_back();
            // Keeps handlers of the events from undoing, redoing or starting a transaction in
            // between.
            state->IsBusy = true;
            state->RaiseUndoRedoEvent(kindBefore);
            state->Exchange(entry.Records);
            // Relies on each After kind having the number that follows its Before kind.
            state->RaiseUndoRedoEvent(kindBefore + 1);
            state->IsBusy = false;
            (state->*to).push_back(std::move(entry));
            return true;
        }
    } // namespace

    bool UndoRedoUtils::Undo(IDocument* document)
    {
        return MoveEntry(DocumentAccess::GetState(document), &State::Undos, &State::Redos, IUndoRedoEventArgs::BeforeUndo);
    }

    bool UndoRedoUtils::Redo(IDocument* document)
    {
        State* const state = DocumentAccess::GetState(document);
        // The same conditions as in MoveEntry, so that a redo that will be refused drops nothing.
        if (state && !state->Transaction && !state->IsBusy)
            DropIdleUndos(*state);
        return MoveEntry(state, &State::Redos, &State::Undos, IUndoRedoEventArgs::BeforeRedo);
    }

    // Newest first, the order in which they would be undone.
    std::vector<UndoRedoEntityBrief> UndoRedoUtils::GetUndoEntityBriefs(const IDocument* document)
    {
        std::vector<UndoRedoEntityBrief> briefs;
        const State* const state = DocumentAccess::GetState(document);
        if (!state)
            return briefs;
        briefs.reserve(state->Undos.size());
        for (auto entry = state->Undos.rbegin(); entry != state->Undos.rend(); ++entry)
            briefs.push_back({entry->Id, entry->Name});
        return briefs;
    }

    // Clears the entry and all older ones, since entries can only be undone in turn: of 4, 5 and
    // 6, clearing 5 leaves 6.
    bool UndoRedoUtils::ClearUndos(IDocument* document, int32_t id, std::wstring* message)
    {
        State* const state = DocumentAccess::GetState(document);
        if (!state)
            return false;
        const auto entry = std::find_if(state->Undos.begin(), state->Undos.end(), [&](const UndoEntry& undo) { return undo.Id == id; });
        if (entry == state->Undos.end())
        {
            if (message)
                *message = L"There is no such undo entry";
            return false;
        }
        // Moved out first, so that the entries and the elements they own are destroyed when the
        // list is whole again.
        const std::vector<UndoEntry> cleared(std::make_move_iterator(state->Undos.begin()), std::make_move_iterator(entry + 1));
        state->Undos.erase(state->Undos.begin(), entry + 1);
        return true;
    }
} // namespace zund
