#include "TavoModelInterface/MepViewGraphicsStyleUtils.h"

#include "TavoModelInterface/IMepGraphicsStyleManager.h"
#include "TavoModelInterface/TavoIModelFactory.h"

using namespace zund;

namespace tavo
{
    void MepViewGraphicsStyleUtils::CreateGraphicStyleForCategroy(IGraphicsStyleManager* manager, const UniIdentity& category, IGraphicsStyleData& data)
    {
        if (!manager || manager->GetGraphicsStyleIdByCategoryUid(category).IsValid())
            return;
        IGraphicsStyle* const style = IGraphicsStyle::Create(manager->GetDocument(), OrdinaryElement);
        if (!style)
            return;
        style->SetGraphicsStyleData(data);
        manager->SetGraphicsStyleIdByCategoryUid(category, style->GetElementId());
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
