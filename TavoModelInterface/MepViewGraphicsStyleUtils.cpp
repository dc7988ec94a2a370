/*
 * Gives a category a graphics style if it has none, picks out the model views that hold style data
 * of their own, and gets a document's style manager from the model factory.
 */
#include "TavoModelInterface/MepViewGraphicsStyleUtils.h"

#include "TavoModelInterface/IMepGraphicsStyleManager.h"
#include "TavoModelInterface/TavoIModelFactory.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    void MepViewGraphicsStyleUtils::CreateGraphicStyleForCategroy(IGraphicsStyleManager* manager, const UniIdentity& category, IGraphicsStyleData& data)
    {
        // Makes repeated calls harmless: a valid id means that there is a style, and it isn't
        // touched.
        if (!manager || manager->GetGraphicsStyleIdByCategoryUid(category).IsValid())
            return;
        IGraphicsStyle* const style = IGraphicsStyle::Create(manager->GetDocument(), OrdinaryElement);
        if (!style)
            return;
        style->SetGraphicsStyleData(data);
        // Only now does the category lead to the style, when its data is already set.
        manager->SetGraphicsStyleIdByCategoryUid(category, style->GetElementId());
    }

    std::vector<IModelView*> MepViewGraphicsStyleUtils::GetModelViewsWithMepViewGraphicsStyle(IDocument* document)
    {
        std::vector<IModelView*> views = IModelView::GetAllModelViews(document);
        // The data itself isn't read; that there is some under the key is enough.
        std::erase_if(views, [](const IModelView* view) {
            return !view->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepViewGraphicsStyle);
        });
        return views;
    }

    IMepGraphicsStyleManager* IMepGraphicsStyleManager::Get(IDocument* document)
    {
        return TavoIModelFactory::GetOrNone().GetMepGraphicsStyleManager(document);
    }

    const IMepGraphicsStyleManager* IMepGraphicsStyleManager::Get(const IDocument* document)
    {
        return TavoIModelFactory::GetOrNone().GetMepGraphicsStyleManager(document);
    }
} // namespace tavo
