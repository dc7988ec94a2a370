/*
 * Sets up the work at the end of transactions when a served document is created or opened, and
 * takes the processors out when it closes. The processors belong to the document; only their ids
 * are kept here, one list for each document, and these are what TearDown needs to delete them.
 */
#include "TavoModel/DocumentEventHandler/EndOfProcessorByDocumentEventHandler.h"

#include "TavoModel/ClearUndoFiles/ClearUndoFilesTransactionEventHandler.h"
#include "TavoModel/DocumentEventHandler/AccessoryDeletionEndOfTransactionProcessor.h"
#include "TavoModel/DocumentEventHandler/ConsistencyCheckEndOfTransactionProcessor.h"
#include "TavoModel/DocumentEventHandler/DeleteInvalidConnectorsEndOfTransactionProcessor.h"
#include "TavoModel/DocumentEventHandler/UpdateMepNetworkEndOfTransactionProcessor.h"
#include "TavoModel/MepElement/PerDocument.h"
#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModel/MepSystem/AdjustMepSystemEndOfTransactionProcessor.h"
#include "TavoModel/PipingFitting/AddOrDeleteTransitionEndOfTransactionProcessor.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // An entry here also marks a document as equipped: a second Add for the same document
        // fails, and SetUp then stops before it registers the processors twice.
        PerDocument<ClearUndoFilesTransactionEventHandler> s_Limiters;
        PerDocument<std::vector<int64_t>> s_ProcessorIds;

        using ProcessorCreator = OwnerPtr<IEndOfTransactionProcessor> (*)(IDocument*);
        // Gives the constructors of all processors one signature, so that they fit into a plain
        // list of functions.
        template <class Processor>
        OwnerPtr<IEndOfTransactionProcessor> CreateProcessor(IDocument* document)
        {
            return std::make_unique<Processor>(document);
        }

        // In the order of the work at the end of a transaction.
        const std::vector<ProcessorCreator>& GetProcessorCreators()
        {
            // The order matters. Transitions are added or deleted before invalid connections are
            // cut, so the cutting judges the joints as the transitions left them. The consistency
            // check comes last and sees what all the others did.
            static const std::vector<ProcessorCreator> creators{
                CreateProcessor<AccessoryDeletionEndOfTransactionProcessor>,     CreateProcessor<UpdateMepNetworkEndOfTransactionProcessor>,
                CreateProcessor<AddOrDeleteTransitionEndOfTransactionProcessor>, CreateProcessor<DeleteInvalidConnectorsEndOfTransactionProcessor>,
                CreateProcessor<AdjustMepSystemEndOfTransactionProcessor>,       CreateProcessor<ConsistencyCheckEndOfTransactionProcessor>,
            };
            return creators;
        }

        void SetUp(IDocument* document)
        {
            if (!s_Limiters.Add(document, std::make_unique<ClearUndoFilesTransactionEventHandler>(document)))
                return void(Warn(L"一个文档只能增加一次同类型的EndOfProcessor"));
            std::vector<int64_t>& processorIds = s_ProcessorIds.Get(document);
            for (const ProcessorCreator create : GetProcessorCreators())
            {
                OwnerPtr<IEndOfTransactionProcessor> processor = create(document);
                // The id has to be taken before the move, after which the pointer here is empty.
                processorIds.push_back(processor->GetId());
                UserTransactionUtils::AddEndOfProcessorAfterRegenerateAll(document, std::move(processor), false);
            }
        }

        void TearDown(IDocument* document)
        {
            const std::vector<int64_t>* const processorIds = s_ProcessorIds.Find(document);
            // A document that closes without ever having been set up has no list, and there is
            // nothing to delete.
            if (!processorIds)
                return void(Warn(L"文档没有EndOfProcessor?"));
            for (const int64_t processorId : *processorIds)
                UserTransactionUtils::DeleteEndOfProcessor(document, processorId);
        }
    } // namespace

    EndOfProcessorByDocumentEventHandler* EndOfProcessorByDocumentEventHandler::Get()
    {
        // A single handler serves all documents; what differs between them is kept by document in
        // the two collections above.
        static EndOfProcessorByDocumentEventHandler handler;
        return &handler;
    }

    void EndOfProcessorByDocumentEventHandler::On(IDocumentEventArgs* args)
    {
        IDocument* const document = GetServedDocument(args);
        if (!document)
            return;
        // Events of other kinds pass through without effect.
        if (IsNewOrOpened(*args))
            SetUp(document);
        else if (args->GetEventKind() == IDocumentEventArgs::Closing)
            TearDown(document);
    }
} // namespace tavo
