#include "TavoModel/DocumentEventHandler/EndOfProcessorByDocumentEventHandler.h"

#include <map>

#include "TavoModel/ClearUndoFiles/ClearUndoFilesTransactionEventHandler.h"
#include "TavoModel/DocumentEventHandler/AccessoryDeletionEndOfTransactionProcessor.h"
#include "TavoModel/DocumentEventHandler/ConsistencyCheckEndOfTransactionProcessor.h"
#include "TavoModel/DocumentEventHandler/DeleteInvalidConnectorsEndOfTransactionProcessor.h"
#include "TavoModel/DocumentEventHandler/MepCurveReverseProcessorManager.h"
#include "TavoModel/DocumentEventHandler/UpdateMepNetworkEndOfTransactionProcessor.h"
#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModel/MepSystem/AdjustMepSystemEndOfTransactionProcessor.h"
#include "TavoModel/PipingFitting/AddOrDeleteTransitionEndOfTransactionProcessor.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        std::map<RuntimeId, OwnerPtr<ClearUndoFilesTransactionEventHandler>> s_Limiters;

        std::map<RuntimeId, std::vector<int64_t>>& GetProcessorIds()
        {
            static std::map<RuntimeId, std::vector<int64_t>> processorIds;
            return processorIds;
        }

        using ProcessorCreator = OwnerPtr<IEndOfTransactionProcessor> (*)(IDocument*);
        template <class Processor>
        OwnerPtr<IEndOfTransactionProcessor> CreateProcessor(IDocument* document)
        {
            return std::make_unique<Processor>(document);
        }

        // In the order of the work at the end of a transaction.
        const std::vector<ProcessorCreator>& GetProcessorCreators()
        {
            static const std::vector<ProcessorCreator> creators{
                CreateProcessor<AccessoryDeletionEndOfTransactionProcessor>,     CreateProcessor<UpdateMepNetworkEndOfTransactionProcessor>,
                CreateProcessor<AddOrDeleteTransitionEndOfTransactionProcessor>, CreateProcessor<DeleteInvalidConnectorsEndOfTransactionProcessor>,
                CreateProcessor<AdjustMepSystemEndOfTransactionProcessor>,       CreateProcessor<ConsistencyCheckEndOfTransactionProcessor>,
            };
            return creators;
        }

        void SetUp(IDocument* document)
        {
            const RuntimeId id = document->GetRuntimeId();
            if (GetProcessorIds().contains(id))
                return void(Warn(L"一个文档只能增加一次同类型的EndOfProcessor"));
            s_Limiters[id] = std::make_unique<ClearUndoFilesTransactionEventHandler>(document);
            std::vector<int64_t>& processorIds = GetProcessorIds()[id];
            for (const ProcessorCreator create : GetProcessorCreators())
            {
                OwnerPtr<IEndOfTransactionProcessor> processor = create(document);
                processorIds.push_back(processor->GetId());
                UserTransactionUtils::AddEndOfProcessorAfterRegenerateAll(document, std::move(processor), false);
            }
        }

        void TearDown(IDocument* document)
        {
            const RuntimeId id = document->GetRuntimeId();
            s_Limiters.erase(id);
            const auto processorIds = GetProcessorIds().find(id);
            if (processorIds == GetProcessorIds().end())
                return void(Warn(L"文档没有EndOfProcessor?"));
            for (const int64_t processorId : processorIds->second)
                UserTransactionUtils::DeleteEndOfProcessor(document, processorId);
            GetProcessorIds().erase(processorIds);
        }
    } // namespace

    EndOfProcessorByDocumentEventHandler* EndOfProcessorByDocumentEventHandler::Get()
    {
        static EndOfProcessorByDocumentEventHandler handler;
        return &handler;
    }

    void EndOfProcessorByDocumentEventHandler::On(IDocumentEventArgs* args)
    {
        IDocument* const document = GetServedDocument(args);
        if (!document)
            return;
        if (args->GetEventKind() == 0 || args->GetEventKind() == 1)
            SetUp(document);
        else if (args->GetEventKind() == 4)
        {
            MepCurveReverseProcessorManager::Get()->DeleteMepCurveReverseProcessor(document);
            TearDown(document);
        }
    }
} // namespace tavo
