/*
 * Keeps text styles as elements of the document: each style is the external object of a generic
 * element, and the manager holds no list of its own but looks styles up through the document at
 * each call. Setters pass through Change, which announces and writes the field and then marks the
 * style's regeneration data. CreateTextStyle writes the fields directly instead, as a new style
 * has no element yet.
 */
#include "VynModelBase/TextStyle.h"

#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/DocumentSettings.h"
#include "ZundModel/IDrawingAnnotationText.h"

ZUND_REGISTER_CLASS(ruk::TextStyle)
ZUND_REGISTER_CLASS(ruk::TextStyleManager)

namespace ruk
{
    namespace
    {
        constexpr zund::UniIdentity TextStyleCategory{zund::GuidUtils::FromName("BICU_TEXT_STYLE")};

        // The style is not the element itself but hangs on it, so two casts are needed; an element
        // of another kind gives null.
        TextStyle* ToTextStyle(zund::IElement* element)
        {
            auto* const generic = zund::ObjectCast<zund::IGenericElement>(element);
            return generic ? zund::ObjectCast<TextStyle>(generic->GetExternalObject()) : nullptr;
        }
    } // namespace

    RegenDataId TextStyle::GetStyleChangeRdId() const
    {
        // One kind serves all styles and is made at the first call; the owner's id tells the
        // styles apart.
        static const int kind = zund::IRegeneratorDataIdCreator::CreateRegenDataId(L"StyleChange", L"TextStyle");
        return {GetOwnerElementId(), kind, -1};
    }

    template <class Value>
    void TextStyle::Change(Value& field, const Value& value)
    {
        zund::AssignField(this, field, value);
        zund::MarkRegenData(m_OwnerElement, GetStyleChangeRdId());
    }
    // The setters are inline in the header but Change is defined here, so each field type needs
    // its line; a setter for a new type would not link without one.
    template void TextStyle::Change(std::wstring&, const std::wstring&);
    template void TextStyle::Change(double&, const double&);
    template void TextStyle::Change(bool&, const bool&);

    TextStyleManager* TextStyleManager::Get(const zund::IDocument* document)
    {
        return document ? &document->GetSettings().GetTextStyles() : nullptr;
    }

    const TextStyle* TextStyleManager::GetTextStyle(const zund::ElementId& id) const
    {
        const zund::IDocument* const document = GetDocumentOfElement();
        return document ? ToTextStyle(document->GetElement(id)) : nullptr;
    }

    std::vector<TextStyle*> TextStyleManager::GetTextStyles() const
    {
        std::vector<TextStyle*> styles;
        if (const zund::IDocument* const document = GetDocumentOfElement())
            for (zund::IElement* const element : document->GetElementsByCategory(TextStyleCategory))
                if (TextStyle* const style = ToTextStyle(element))
                    styles.push_back(style);
        return styles;
    }

    TextStyle* TextStyleManager::CreateTextStyle(const std::wstring& name)
    {
        auto created = std::make_unique<TextStyle>();
        // Taken before the move below, which hands the ownership over.
        TextStyle* const style = created.get();
        style->m_StyleName = name;
        style->m_FontFileName = zund::IDrawingAnnotationText::DefaultFontFileName;
        zund::IGenericElement* const element = zund::IGenericElement::Create(GetDocumentOfElement(), std::move(created), TextStyle::GetClassId().GetGuid(),
                                                                             TextStyleCategory, zund::OrdinaryElement);
        if (!element)
            return nullptr;
        element->GetBasicInformation()->SetName(name);
        return style;
    }
} // namespace ruk
