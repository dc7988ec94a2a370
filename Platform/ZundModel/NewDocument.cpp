// What a new document has before anybody hears of it.
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/DocumentState.h"

namespace zund
{
    // Inserts the id of each upgrader into the set of steps had, so the document counts as one
    // that has already gone through them.
    void CountUpgradeStepsAsHad(IDocument& document)
    {
        for (const NdbDocUpgrader* const upgrader : NdbDocUpgradeManager::GetInstance()->GetDocUpgraders())
            document.GetSettings().GetUpgradeStepsHad().insert(upgrader->GetId());
    }

    void PrepareNewDocument(IDocument& document)
    {
        CountUpgradeStepsAsHad(document);
        const IGraphicsStyle* const viewportStyle = IGraphicsStyle::Create(&document, OrdinaryElement);
        // The style element has to exist before this line, since the viewport category is tied to
        // it by its element id.
        document.GetSettings().GetStyles().SetGraphicsStyleIdByCategoryUid(BuiltInCategoryUniIdentities::BICU_DRAWING_VIEWPORT, viewportStyle->GetElementId());
        ruk::TextStyleManager::Get(&document)->CreateTextStyle(ruk::TextStyleManager::DefaultStyleName);
    }
} // namespace zund
