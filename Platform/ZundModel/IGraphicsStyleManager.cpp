/*
 * Records which graphics style belongs to a category, and passes the category on to the style
 * element so that both sides agree.
 */
#include "ZundModel/IGraphicsStyleManager.h"

#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/IDocument.h"

ZUND_REGISTER_CLASS(zund::IGraphicsStyleManager)

namespace zund
{
    ElementId IGraphicsStyleManager::GetGraphicsStyleIdByCategoryUid(const UniIdentity& category) const
    {
        const auto found = m_StyleIds.find(category);
        return found != m_StyleIds.end() ? found->second : ElementId();
    }

    void IGraphicsStyleManager::SetGraphicsStyleIdByCategoryUid(const UniIdentity& category, const ElementId& styleId)
    {
        AnnounceChange();
        // A second call for the same category replaces its entry.
        m_StyleIds[category] = styleId;
        // Without a document, or when the id names no style element, only the map changes.
        if (const IDocument* const document = GetDocument())
            if (auto* const style = ObjectCast<GStyleElement>(document->GetElement(styleId)))
                style->SetCategoryUid(category);
    }

    IDocument* IGraphicsStyleManager::GetDocument() const
    {
        return GetDocumentOfElement();
    }
} // namespace zund
