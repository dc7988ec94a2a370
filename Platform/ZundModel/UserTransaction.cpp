/*
 * Carries a document's transaction from its start to its end: former states are recorded, data are
 * regenerated, processors run, and the records become one undo entry or are put back. All of it
 * works on the document's State, where Transaction allows one transaction at a time and IsBusy
 * keeps handlers from interfering. Commit and EndStep both go through RunEnd, which may repeat the
 * end; a refused commit and a rollback both go through TakeBack. Finish then resets the state for
 * the next transaction. Errors posted meanwhile are shown only after that, while notifications and
 * ids of deleted processors are kept for the whole process.
 */
#include "ZundModel/UserTransaction.h"

#include <algorithm>

#include "ZundModel/DocumentState.h"
#include "ZundModel/TransactionSteps.h"
#include "ZundRendering/HaloedGapManager.h"

namespace zund
{
    // Usable once: as soon as it is committed, refused or rolled back, or its document has closed,
    // m_pDocument is null, and Commit and RollBack do nothing.
    class UserTransaction final : public IUserTransaction
    {
        using State = DocumentAccess::State;

    public:
        UserTransaction(IDocument& document, const std::wstring& name);
        // A transaction that is left without Commit is taken back, on an early return or an
        // exception too.
        ~UserTransaction() override { RollBack(); }
        bool Commit() override;
        void RollBack() override;
        void EndStep(); // as if the transaction ended here, and the next one began
        // Called by the document's destructor, so that a transaction that outlives its document
        // doesn't reach for a State that is gone.
        void OnDocumentClosed() { m_pDocument = nullptr; }

    private:
        // Needs IsBusy to be set by the caller; Finish resets it.
        void TakeBack(State& state);
        void Finish(); // the transaction is over, whichever way

        // Null when the transaction is over.
        IDocument* m_pDocument;
        std::wstring m_Name;
    };

    namespace
    {
        using State = DocumentAccess::State;

        // Stops early when a processor refuses the transaction or asks for the end to be run anew,
        // as the rest would work on what is about to be taken back.
        void RunProcessors(State& state)
        {
            state.AreProcessorsRunning = true;
            for (size_t i = 0; i < state.Processors.size() && !state.IsRefused && !state.ChangeBeforeEnd; ++i) // they may add and delete some
                if (IEndOfTransactionProcessor* const processor = state.Processors[i].get())
                {
                    processor->Process(&state.Document);
                    // So that the next processor finds data that follow from what this one did.
                    state.Regenerator.RegenerateChanges();
                }
            state.AreProcessorsRunning = false;
            // Processors deleted during the loop have left null in their places, which kept the
            // index right; now the places can go.
            std::erase(state.Processors, nullptr);
        }

        // Reports additions first, then changes, each element in one of the two: one that was
        // created and changed is only added. An element that a handler of Added changes is still
        // reported as changed here.
        void ReportChanges(State& state)
        {
            state.TakeInObjects();
            // Emptied before the events, so that what handlers do is told apart from what is being
            // reported.
            const ElementChanges reported = std::exchange(state.Changes, {});
            state.RaiseElementsChange(IElementsChangeEvent::Added, state.FindAll(reported.Created));
            std::unordered_set<ElementId> changedIds = reported.Changed;
            changedIds.insert(state.Changes.Changed.begin(), state.Changes.Changed.end());
            std::erase_if(changedIds, [&](const ElementId& id) { return reported.Created.contains(id) || state.Changes.Created.contains(id); });
            state.RaiseElementsChange(IElementsChangeEvent::Changed, state.FindAll(changedIds));

            // What handlers made now is reported by the next transaction.
            if (!state.Changes.Created.empty() || !state.Changes.Changed.empty())
                state.Regenerator.Regenerate();
            state.TakeInObjects();
            // Created stays filled for the next transaction, while changes and deletions made by
            // handlers are not carried over.
            state.Changes.Changed.clear();
            state.Changes.Deleted.clear();
        }

        // A copy, because the regenerator's own lists are emptied before the marks are set again.
        std::vector<RegenDataId> GetAllMarks(const IRegenerator& regenerator)
        {
            std::vector<RegenDataId> marks = regenerator.GetMarks();
            marks.insert(marks.end(), regenerator.GetPlatformMarks().begin(), regenerator.GetPlatformMarks().end());
            return marks;
        }

        // Puts back what the records hold. What was changed before waits for the next regeneration.
        void PutBack(State& state, UndoRecords& records, const ElementChanges& changesBefore, const std::vector<RegenDataId>& marksBefore)
        {
            // Before Exchange, which strikes elements that it brings back from Created.
            state.Changes = changesBefore;
            // Forgets the marks of the abandoned work. Elements that were new before, and the
            // marks of that time, must therefore be told again, or their calculators would not
            // run.
            state.Regenerator.OnTransactionEnded(true);
            for (const IElement* const element : state.FindAll(state.Changes.Created))
                state.Regenerator.OnElementAdded(*element);
            for (const RegenDataId& mark : marksBefore)
                state.Regenerator.MarkByPlatform(mark);
            state.Exchange(records);
        }

        // The end of a transaction or step; once more without what it has tried in vain.
        void RunEnd(State& state)
        {
            while (true)
            {
                // Without this the user's edits would be taken back too; EndAnew returns false in
                // that case, so there is only one pass.
                if (state.CanRefuse) // an upgrade changes so much that it isn't kept twice
                    state.SetRecordsAside();
                const ElementChanges changes = state.Changes;
                const std::vector<RegenDataId> marks = GetAllMarks(state.Regenerator);
                state.Regenerator.Regenerate();
                RunProcessors(state);
                // Taken out of the state, as RunProcessors would otherwise stop before its first
                // processor in the next pass.
                const std::function<void()> change = std::exchange(state.ChangeBeforeEnd, nullptr);
                // A refusal outweighs a change: everything is taken back anyway.
                if (!change || state.IsRefused)
                    return;
                // What is put back must not be recorded as a change.
                state.IsRecording = false;
                UndoRecords records = std::exchange(state.Records, {});
                PutBack(state, records, changes, marks);
                // After the exchange the records own what this pass had created. Others may still
                // point to it, so it is kept until Finish.
                for (auto& [id, record] : records)
                    state.Discard(std::move(record.Element));
                // On again before the change is made, so that it can be undone with the rest.
                state.IsRecording = true;
                change();
            }
        }
    } // namespace

    // --- transactions ---

    OwnerPtr<IUserTransaction> IUserTransaction::Create(IDocument* document, const std::wstring& name, bool)
    {
        // Null while another transaction is open, or while one ends or something is undone:
        // transactions don't nest.
        const State* const state = DocumentAccess::GetState(document);
        return state && !state->Transaction && !state->IsBusy ? std::make_unique<UserTransaction>(*document, name) : nullptr;
    }

    UserTransaction::UserTransaction(IDocument& document, const std::wstring& name) : m_pDocument(&document), m_Name(name)
    {
        State& state = DocumentAccess::GetState(document);
        state.TakeInObjects();
        // What earlier work left unreported; a rollback returns to this, not to an empty list.
        state.ChangesBefore = state.Changes;
        for (ElementsChangeObserver* const observer : state.Observers)
            observer->OnTransactionStarted();
        if (state.CanRefuse) // an upgrade changes so much that all are asked at its end
            state.Regenerator.FindReaders();
        // Kept for TakeBack, as the regenerator will mix these with the transaction's own marks.
        state.MarksBefore = GetAllMarks(state.Regenerator);
        state.Transaction = this;
        state.IsRecording = true;
    }

    // Returns false with everything taken back when a processor has refused, and false with
    // nothing done when the transaction is over or the document busy. IsBusy stays set until
    // Finish, so handlers can't start, undo or roll back anything meanwhile.
    bool UserTransaction::Commit()
    {
        if (!m_pDocument || DocumentAccess::GetState(*m_pDocument).IsBusy)
            return false;
        State& state = DocumentAccess::GetState(*m_pDocument);
        state.IsBusy = true;
        RunEnd(state);
        if (state.IsRefused)
        {
            TakeBack(state);
            return false;
        }
        state.RaiseTransactionEvent(ITransactionEventArgs::BeforeCommit);
        // Handlers of BeforeCommit may have changed elements.
        state.Regenerator.Regenerate();
        ReportChanges(state);

        // Only after the reports: what handlers changed there belongs to the same undo entry.
        state.IsRecording = false;
        UndoRecords records = state.TakeRecords();
        const bool wasUserTold = !state.PostedErrors.empty(); // then perhaps nothing is left to undo, and what was undone can still be done again
        // Without posted errors any record makes an entry, and whether it changed anything is left
        // for Redo to find out. With them the costlier comparison is made now, because AddUndo
        // would take the redos away.
        if (wasUserTold ? state.IsAnythingChanged(records) : !records.empty())
            state.AddUndo(m_Name, std::move(records));
        state.Regenerator.OnTransactionEnded();
        state.RaiseTransactionEvent(ITransactionEventArgs::AfterCommit);
        Finish();
        return true;
    }

    // Ends like a commit, but makes no undo entry: the records join those of former steps, so that
    // the whole transaction is undone at once. If a processor refuses here, IsRefused stays set
    // and Commit takes back all steps.
    void UserTransaction::EndStep()
    {
        State& state = DocumentAccess::GetState(*m_pDocument);
        state.IsBusy = true;
        RunEnd(state);
        state.IsBusy = false;
        state.TakeInObjects();
        // From here on GetFormerElement no longer finds this step's states; the next step has its
        // own.
        state.EndRecords();
        state.Regenerator.OnTransactionEnded();
        state.RaiseTransactionEvent(ITransactionEventArgs::Over);
    }

    // Ignored while the document is busy, so a handler can't roll back a transaction that is just
    // ending.
    void UserTransaction::RollBack()
    {
        if (!m_pDocument || DocumentAccess::GetState(*m_pDocument).IsBusy)
            return;
        State& state = DocumentAccess::GetState(*m_pDocument);
        state.IsBusy = true;
        TakeBack(state);
    }

    void UserTransaction::TakeBack(State& state)
    {
        state.IsRecording = false;
        // With the records of all steps, so that elements return to how they were at the start,
        // not at the last step.
        UndoRecords records = state.TakeRecords();
        for (ElementsChangeObserver* const observer : state.Observers)
            observer->OnTransactionRolledBack();
        // To handlers a rollback looks like an undo, though no entry is made for it.
        state.RaiseUndoRedoEvent(IUndoRedoEventArgs::BeforeUndo);
        PutBack(state, records, state.ChangesBefore, state.MarksBefore);
        state.RaiseUndoRedoEvent(IUndoRedoEventArgs::AfterUndo);
        Finish();
    }

    void UserTransaction::Finish()
    {
        // Null from the first line on, so that handlers of the last event can't end the
        // transaction again.
        State& state = DocumentAccess::GetState(*std::exchange(m_pDocument, nullptr));
        // Held in a local until the function returns, hence destroyed after the last event.
        const std::vector<std::shared_ptr<void>> discarded = std::exchange(state.Discarded, {}); // destroyed at last
        // Errors are shown after a rollback too, which is how the user learns why a transaction
        // was refused.
        std::move(state.PostedErrors.begin(), state.PostedErrors.end(), std::back_inserter(state.ShownErrors));
        state.PostedErrors.clear();
        state.IsRefused = false;
        state.AreLevelsMoving = false;
        state.Transaction = nullptr;
        state.IsBusy = false;
        // Last, when Transaction and IsBusy are reset, so a handler may start the next
        // transaction.
        state.RaiseTransactionEvent(ITransactionEventArgs::Over);
    }

    // Ids whose element has been deleted since are skipped.
    void IDocument::State::TakeInObjects()
    {
        for (const auto* const ids : {&Changes.Created, &Changes.Changed})
            for (const ElementId& id : *ids)
                if (IElement* const element = Elements.Find(id))
                {
                    BindObjects(element, element);
                    Elements.Touch(id);
                }
    }

    void IDocument::State::RaiseTransactionEvent(int kind)
    {
        KindEventArgs<ITransactionEventArgs> args(kind);
        TransactionEvent.Dispatch(&args);
    }

    // --- what runs at the end of a transaction, and what the user is told ---

    int64_t IEndOfTransactionProcessor::GenerateId()
    {
        // Counts from 1 for all documents together, so an id never names two processors.
        static int64_t last = 0;
        return ++last;
    }

    namespace
    {
        class GeneralError final : public ITransactionError
        {
        public:
            GeneralError(int type, const std::wstring& text) : m_Type(type), m_Text(text) {}
            int GetType() const override { return m_Type; }
            const std::wstring& GetText() const override { return m_Text; }

        private:
            int m_Type;
            std::wstring m_Text;
        };

        template <class T>
        std::vector<T>& GetProcessList()
        {
            // One list for each type and never destroyed, so it can still be used while the
            // process shuts down.
            static auto* const list = new std::vector<T>();
            return *list;
        }

        // One flag for all documents.
        bool s_IsGroupActive = false;
    } // namespace

    OwnerPtr<ITransactionError> ITransactionError::CreateGeneralError(int type, const std::wstring& text)
    {
        return std::make_unique<GeneralError>(type, text);
    }

    // A processor added by a running one still gets its turn in the same pass, as it goes to the
    // end of the list.
    bool UserTransactionUtils::AddEndOfProcessorAfterRegenerateAll(IDocument* document, OwnerPtr<IEndOfTransactionProcessor> processor, bool)
    {
        State* const state = DocumentAccess::GetState(document);
        if (!state || !processor)
            return false;
        state->Processors.push_back(std::move(processor));
        return true;
    }

    bool UserTransactionUtils::DeleteEndOfProcessor(IDocument* document, int64_t processorId)
    {
        // Noted even when there is no such document or processor.
        GetProcessList<int64_t>().push_back(processorId);
        State* const state = DocumentAccess::GetState(document);
        if (!state)
            return false;
        const auto position = std::find_if(state->Processors.begin(), state->Processors.end(),
                                           [&](const auto& processor) { return processor && processor->GetId() == processorId; });
        if (position == state->Processors.end())
            return false;
        // Leaves null in its place. While processors run the place must stay, or the loop in
        // RunProcessors would skip the next one; otherwise it is erased at once.
        OwnerPtr<IEndOfTransactionProcessor> deleted = std::move(*position);
        if (state->AreProcessorsRunning)
            state->Discard(std::move(deleted)); // it may be the one that runs
        else
            state->Processors.erase(position);
        return true;
    }

    // Posted outside a transaction, an error waits until the next one is finished.
    void UserTransactionUtils::PostTransactionError(IDocument* document, OwnerPtr<ITransactionError> error)
    {
        State* const state = DocumentAccess::GetState(document);
        if (state && error)
            state->PostedErrors.push_back(std::move(error));
    }

    void UserTransactionUtils::RefuseTransaction(IDocument* document, OwnerPtr<ITransactionError> error)
    {
        State* const state = DocumentAccess::GetState(document);
        if (!state || !state->Transaction)
            return;
        // While CanRefuse is false the transaction goes on, and only the error tells of the
        // problem.
        state->IsRefused = state->CanRefuse;
        PostTransactionError(document, std::move(error));
    }

    // The element as it was before the current step, or null if it has no recorded state, as when
    // it is new. The record owns the result, so it should not be kept beyond the step.
    const IElement* UserTransactionUtils::GetFormerElement(const IDocument* document, const ElementId& id)
    {
        const State* const state = DocumentAccess::GetState(document);
        if (!state)
            return nullptr;
        // What was set aside is older than what the end has recorded since, so it is asked first.
        for (const UndoRecords* const records : {&state->RecordsBeforeEnd, &state->Records})
            if (const auto record = records->find(id); record != records->end())
                return record->second.State.get();
        return nullptr;
    }

    namespace
    {
        // One that a user's edit can be a step of: not while elements follow others.
        bool IsTakingSteps(const State* state)
        {
            return state && state->Transaction && !state->IsBusy && !state->IsRefused && !state->Regenerator.IsRegenerating();
        }
    } // namespace

    void TransactionSteps::BeforeLevelMove(const IDocument* document)
    {
        State* const state = DocumentAccess::GetState(document);
        // Only the first level move after an edit ends a step; those that follow find
        // AreLevelsMoving set and share the new one. Edit, move, move, edit thus gives three
        // steps. With nothing recorded there is no step to end.
        if (IsTakingSteps(state) && !std::exchange(state->AreLevelsMoving, true) && !state->Records.empty())
            state->Transaction->EndStep();
    }

    void TransactionSteps::BeforeEdit(const IDocument* document)
    {
        State* const state = DocumentAccess::GetState(document);
        // Ends the step of the level moves, if there were some, and resets the flag so that the
        // next move starts a step again.
        if (IsTakingSteps(state) && std::exchange(state->AreLevelsMoving, false))
            state->Transaction->EndStep();
    }

    bool TransactionSteps::EndAnew(const IDocument* document, std::function<void()> change)
    {
        State* const state = DocumentAccess::GetState(document);
        // Only a running processor can ask for this, since RunEnd looks for the change right after
        // the processors.
        if (!state || !state->AreProcessorsRunning || !state->CanRefuse)
            return false;
        // Only stored: RunEnd makes the change once all has been put back. If it is set twice, the
        // last one counts.
        state->ChangeBeforeEnd = std::move(change);
        return true;
    }

    // Skips the places of processors that were deleted while the list is being run through.
    std::vector<IEndOfTransactionProcessor*> UserTransactionUtils::GetEndOfProcessors(const IDocument* document)
    {
        std::vector<IEndOfTransactionProcessor*> processors;
        if (const State* const state = DocumentAccess::GetState(document))
            for (const auto& processor : state->Processors)
                if (processor)
                    processors.push_back(processor.get());
        return processors;
    }

    const std::vector<int64_t>& UserTransactionUtils::GetDeletedProcessorIds()
    {
        return GetProcessList<int64_t>();
    }

    // Errors of finished transactions only; those of the open one appear when it ends. Without a
    // document the process-wide list gives the reference something to refer to.
    const std::vector<OwnerPtr<ITransactionError>>& UserTransactionUtils::GetTransactionErrors(const IDocument* document)
    {
        const State* const state = DocumentAccess::GetState(document);
        return state ? state->ShownErrors : GetProcessList<OwnerPtr<ITransactionError>>();
    }

    // The flag alone answers; the id and the text are left as the caller passed them.
    bool UserTransactionGroupUtils::IsInActive(const IDocument*, int32_t&, std::wstring&)
    {
        return s_IsGroupActive;
    }

    void UserTransactionGroupUtils::SetIsInActive(bool isInActive)
    {
        s_IsGroupActive = isInActive;
    }

    void NotificationUtils::PostNotification(int type, const std::wstring& text, const std::vector<std::wstring>& items)
    {
        GetProcessList<Notification>().push_back({type, text, items});
    }

    const std::vector<Notification>& NotificationUtils::GetNotifications()
    {
        return GetProcessList<Notification>();
    }

    void NotificationUtils::ClearNotifications()
    {
        GetProcessList<Notification>().clear();
    }

    IElementRelationships* IElementRelationships::GetElementRelationshipsFW(IDocument* document)
    {
        State* const state = DocumentAccess::GetState(document);
        return state ? &state->Relationships : nullptr;
    }

    std::set<ElementId> IElementRelationships::GetRelatedElementIds(const ElementId& id) const
    {
        return m_pDocument->GetRelatedElementIds(id);
    }

    // A document that closes takes along all that it owns, what may look at it first.
    IDocument::~IDocument()
    {
        State& state = *m_State;
        // First of all, as the transaction may be destroyed later than the document and would then
        // roll back.
        if (state.Transaction)
            state.Transaction->OnDocumentClosed();
        // Nothing that observers or destructors do from here on needs to be undone.
        state.IsRecording = false;
        state.Processors.clear();
        // Told while the elements still exist, so that observers can look at them a last time.
        for (ElementsChangeObserver* const observer : state.Observers)
            observer->OnDocumentClosed();
        state.Observers.clear();
        state.Undos.clear();
        state.Redos.clear();
        state.Records.clear();
        state.RecordsBeforeEnd.clear();
        state.FormerRecords.clear();
        state.Discarded.clear();
        // After the undo entries and records.
        state.Elements.Clear();
        IHaloedGapManager::OnDocumentClosed(state.Number);
    }
} // namespace zund
