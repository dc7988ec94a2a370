#include "TavoModel/GRepHolderManager/EndOfTransactionProcessorClearElementGRepHolder.h"

#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolder.h"
#include "TavoModelInterface/TavoDocumentUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Whether anything but a table refers to the holder.
        bool IsInUse(const IDocument& document, const IElementRelationships& relationships, const ElementId& holderId)
        {
            for (const ElementId& id : relationships.GetRelatedElementIds(holderId))
            {
                const IElement* const element = id == holderId ? nullptr : document.GetElement(id);
                const IElementBasicInformation* const information = element ? element->GetBasicInformation() : nullptr;
                if (information && information->GetCategoryUid() != BuiltInCategoryUniIdentities::BICU_ELEMENT_GREP_HOLDER_LOOKUP_TABLE)
                    return true;
            }
            return false;
        }
    } // namespace

    void EndOfTransactionProcessorClearElementGRepHolder::Register(IDocument* document)
    {
        for (const IEndOfTransactionProcessor* const processor : UserTransactionUtils::GetEndOfProcessors(document))
            if (dynamic_cast<const EndOfTransactionProcessorClearElementGRepHolder*>(processor))
                return;
        UserTransactionUtils::AddEndOfProcessorAfterRegenerateAll(document, std::make_unique<EndOfTransactionProcessorClearElementGRepHolder>(), false);
    }

    void EndOfTransactionProcessorClearElementGRepHolder::Process(IDocument* document)
    {
        if (!document)
            return void(Warn(L"文档为空"));
        const auto holders =
            TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(document, BuiltInCategoryUniIdentities::BICU_ELEMENT_GREP_HOLDER);
        if (holders.empty())
            return;
        const IElementRelationships* const pElementRelationships = IElementRelationships::GetElementRelationshipsFW(document);
        if (!pElementRelationships)
            return void(Warn(L"pElementRelationships为空"));
        std::vector<ElementId> unusedIds;
        for (IElement* const element : holders)
        {
            if (!element || IsInUse(*document, *pElementRelationships, element->GetElementId()))
                continue;
            const IGenericElement* const generic = ObjectCast<IGenericElement>(static_cast<const IElement*>(element));
            const auto* const holder = generic ? ObjectCast<GraphicsElementShapeHolder>(generic->GetExternalObject()) : nullptr;
            if (!holder)
                continue;
            unusedIds.push_back(element->GetElementId());
            const IGenericElement* const tableElement =
                ObjectCast<IGenericElement>(static_cast<const IElement*>(document->GetElement(holder->GetTableElementId())));
            const auto* const table = tableElement ? ObjectCast<GraphicsElementShapeHolderTable>(tableElement->GetExternalObject()) : nullptr;
            if (table && table->GetHolderCount() == 1)
                unusedIds.push_back(holder->GetTableElementId());
        }
        if (!unusedIds.empty())
            document->DeleteElements(unusedIds);
    }
} // namespace tavo
