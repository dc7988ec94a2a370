/*
 * Puts together what the user reads when a change fails: names and ids of the elements concerned,
 * looked up in the document as it is at that moment, and an error on the transaction where it is
 * to be refused.
 */
#include "TavoModelInterface/Neighbours/RefusalReason.h"

#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    void RefusalReason::Show(const IDocument& document) const
    {
        std::vector<std::wstring> items;
        // Ids that the document no longer resolves are left out of the list.
        for (const ElementId& id : ElementIds)
            if (const IElement* const element = document.GetElement(id))
            {
                const IElementBasicInformation& information = *element->GetBasicInformation();
                // The type's name stands in for an empty one, and the id in brackets tells apart
                // elements of the same name.
                const IElement* const type = information.GetName().empty() ? information.GetTypeElement() : nullptr;
                items.push_back((type ? type->GetBasicInformation()->GetName() : information.GetName()) + L" (" + std::to_wstring(id.GetValue()) + L")");
            }
        NotificationUtils::PostNotification(2, Text, items);
    }

    void RefusalReason::RefuseTransaction(IDocument& document) const
    {
        UserTransactionUtils::RefuseTransaction(&document, ITransactionError::CreateGeneralError(3, L"管网更新失败!"));
        Show(document);
    }
} // namespace tavo
