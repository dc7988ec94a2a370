// What belongs to a document as a whole. It is stored and undone like an element, but is none that anybody finds.
#pragma once

#include "VynModelBase/TextStyle.h"
#include "ZundModel/Categories.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/IGraphicsStyleManager.h"

namespace zund
{
    class DocumentSettings : public IElement
    {
        ZUND_PERSISTED(zund::DocumentSettings, zund::IElement, "80FC9E1B-DBE2-4A5F-ABA0-BE0E4595A6DE")
        ZUND_PROPERTY(zund::ICategoryLibrary, CategoryLibrary)
        ZUND_PROPERTY(zund::IParameterDefinitionLibrary, ParameterDefinitionLibrary)
        ZUND_PROPERTY(zund::IGraphicsStyleManager, GraphicsStyleManager)
        ZUND_PROPERTY(zund::NdbSet<zund::Guid>, UpgradeStepsHad)
        ZUND_PROPERTY(ruk::TextStyleManager, TextStyleManager)

    public:
        DocumentSettings();
        ICategoryLibrary& GetCategoryLibrary() { return m_CategoryLibrary; }
        IParameterDefinitionLibrary& GetParameterDefinitionLibrary() { return m_ParameterDefinitionLibrary; }
        IGraphicsStyleManager& GetStyles() { return m_GraphicsStyleManager; }
        ruk::TextStyleManager& GetTextStyles() { return m_TextStyleManager; }
        std::set<Guid>& GetUpgradeStepsHad() { return m_UpgradeStepsHad; }
    };
} // namespace zund
