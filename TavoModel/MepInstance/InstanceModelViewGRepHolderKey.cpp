/*
 * Fills, compares and hashes a key made of an instance's lookup key, the view's scale and detail
 * level, and a zoom.
 */
#include "TavoModel/MepInstance/InstanceModelViewGRepHolderKey.h"

#include <sstream>

#include "ZundMath/MathUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(InstanceModelViewGRepHolderKey)

    InstanceModelViewGRepHolderKey::InstanceModelViewGRepHolderKey(const InstanceGRepHolderLookupKey& originKey, const IModelView* view, double zoomScale)
    {
        m_OriginKey = originKey;
        m_ClassName.clear();
        // Without a view the origin key is still kept, and the scales and the detail level stay at
        // their declared defaults.
        if (!view)
        {
            Warn(L"pModelView为空");
            return;
        }
        // Stored as the number after the colon: a view scale of 0.01 gives 100, one of 0.02 gives
        // 50.
        m_ModelViewScale = 1 / view->GetViewScale();
        m_ZoomScale = zoomScale;
        m_DetailLevel = view->GetDetailLevel();
    }

    bool InstanceModelViewGRepHolderKey::IsEqual(const IGraphicsElementShapeHolderKey* other) const
    {
        const auto* const key = ObjectCast<InstanceModelViewGRepHolderKey>(other);
        return key && MathUtils::IsEqual(m_ModelViewScale, key->m_ModelViewScale, Constants::DOUBLE_EPS) &&
               MathUtils::IsEqual(m_ZoomScale, key->m_ZoomScale, Constants::DOUBLE_EPS) && m_OriginKey == key->m_OriginKey &&
               m_DetailLevel == key->m_DetailLevel;
    }

    uint64_t InstanceModelViewGRepHolderKey::GetHashValue() const
    {
        std::wostringstream text;
        text.imbue(std::locale::classic()); // the hash is the same wherever the document is opened
        text << m_ModelViewScale << L'_' << m_ZoomScale << L'_' << m_DetailLevel;
        // The definitions go into the text without their values, so keys that differ in a value
        // alone hash alike and are left to IsEqual.
        for (const auto& [definitionUid, value] : m_OriginKey.GetParamDUIDVsPVSs())
            text << L'_' << definitionUid.GetGuidString();
        return HashHolderKeyText(text.str());
    }
} // namespace tavo
