#include "ZundModel/IGraphicsStyleManager.h"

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
        m_StyleIds[category] = styleId;
    }

    IDocument* IGraphicsStyleManager::GetDocument() const
    {
        return GetDocumentOfElement();
    }
} // namespace zund
