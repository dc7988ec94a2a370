// Styles of categories, and the views that have styles of their own.
#pragma once

#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/IGraphicsStyleManager.h"

namespace zund
{
    class IModelView;
}

namespace tavo
{
    class MepViewGraphicsStyleUtils
    {
    public:
        // A category that has a style keeps it: older documents come here too, with the colours that their users chose.
        static void CreateGraphicStyleForCategroy(zund::IGraphicsStyleManager* manager, const zund::UniIdentity& category, zund::IGraphicsStyleData& data);
        // For styles from before there were smart colours. Their modes begin at how those styles look, and so they are left as they are.
        static void UpgradeGraphicsStyleSmartColorMode(zund::IGraphicsStyleData&) {}
        static std::vector<zund::IModelView*> GetModelViewsWithMepViewGraphicsStyle(zund::IDocument* document);
    };
} // namespace tavo
