/*
 * Trims the undo history of a document after its transactions. The handler adds itself to the
 * transaction event of the document when it is built and takes itself off when it is destroyed; in
 * between, On runs for the events and acts on those that follow a commit.
 */
#include "TavoModel/ClearUndoFiles/ClearUndoFilesTransactionEventHandler.h"

#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr size_t MaxUndoCount = 50;
    } // namespace

    ClearUndoFilesTransactionEventHandler::ClearUndoFilesTransactionEventHandler(IDocument* document)
        : m_pDocument(document), m_TransactionEvent(document ? document->GetTransactionEvent() : nullptr)
    {
        // Both members are set by now, so GetTransactionEvent can be used here. Without a document
        // or an event, the handler warns and stays unattached.
        if (ITransactionEvent* const event = GetTransactionEvent())
            event->Add(this);
    }

    ClearUndoFilesTransactionEventHandler::~ClearUndoFilesTransactionEventHandler()
    {
        // The event is held weakly: if it has gone before the handler, there is nothing to detach
        // from.
        if (ITransactionEvent* const event = GetTransactionEvent())
            event->Delete(this);
    }

    ITransactionEvent* ClearUndoFilesTransactionEventHandler::GetTransactionEvent() const
    {
        if (!m_pDocument)
            return Warn(L"m_pDocument为空");
        if (!m_TransactionEvent.Get())
            return Warn(L"pTransactionEvent为空");
        return m_TransactionEvent.Get();
    }

    void ClearUndoFilesTransactionEventHandler::On(ITransactionEventArgs* args)
    {
        if (!args)
            return;
        if (!m_pDocument)
            return void(Warn(L"m_pDocument为空"));
        if (!ObjectCast<ITransactionEvent>(args->GetEvent()))
            return void(Warn(L"pTransactionEvent为空"));
        int32_t groupId = 0;
        std::wstring groupName;
        // While a transaction group is open the history is left alone; a later commit outside a
        // group trims it.
        if (args->GetEventKind() != ITransactionEventArgs::AfterCommit || UserTransactionGroupUtils::IsInActive(m_pDocument, groupId, groupName))
            return;
        // With 50 briefs nothing is cleared; with 51, the id at index 50, the last one, is passed
        // on.
        const std::vector<UndoRedoEntityBrief> briefs = UndoRedoUtils::GetUndoEntityBriefs(m_pDocument);
        std::wstring message;
        if (briefs.size() > MaxUndoCount)
            UndoRedoUtils::ClearUndos(m_pDocument, briefs[MaxUndoCount].Id, &message);
    }
} // namespace tavo
