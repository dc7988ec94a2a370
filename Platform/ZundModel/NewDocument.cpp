// What a new document has before anybody hears of it.
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/DocumentState.h"

namespace zund
{
    void PrepareNewDocument(IDocument& document)
    {
        for (const NdbDocUpgrader* const upgrader : NdbDocUpgradeManager::GetInstance()->GetDocUpgraders())
            document.GetSettings().GetUpgradeStepsHad().insert(upgrader->GetId()); // they would convert its fresh values
    }
} // namespace zund
