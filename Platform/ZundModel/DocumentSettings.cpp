/*
 * Registers the document's settings and makes them the owning element of each library and style
 * manager they hold.
 */
#include "ZundModel/DocumentSettings.h"

ZUND_REGISTER_CLASS(zund::DocumentSettings)

namespace zund
{
    DocumentSettings::DocumentSettings()
    {
        m_CategoryLibrary.SetElement(this);
        m_CategoryLibrary.GetUiTree()->SetElement(this);
        m_ParameterDefinitionLibrary.SetElement(this);
        m_GraphicsStyleManager.SetElement(this);
        m_TextStyleManager.SetElement(this);
    }
} // namespace zund
