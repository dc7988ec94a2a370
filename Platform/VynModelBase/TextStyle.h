// Text styles: the fonts and sizes that texts of a document share, each an element of the document.
#pragma once

#include "ZundModel/IGenericElement.h"

namespace ruk
{
    // The initial values in the ZUND_PROPERTY lines are those of a new style. Setters don't
    // compare: writing an equal value also announces a change and marks the style.
    class TextStyle : public zund::NdbObjectSchematic, public zund::IExternalObject
    {
        // Each ZUND_PROPERTY needs a source line of its own below this one, at most 250 lines
        // down, because registration finds the fields by line number. Their order here is also
        // their order in the schema.
        ZUND_PERSISTED(ruk::TextStyle, zund::NdbObjectSchematic, "A5D30C71-8B2E-4F96-B7A4-0E9C61F8D327", zund::IExternalObject)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(std::wstring, StyleName)
        ZUND_PROPERTY(std::wstring, FontFileName)
        ZUND_PROPERTY(std::wstring, BigFont)
        ZUND_PROPERTY(double, CharHeight, 3.5)
        ZUND_PROPERTY(double, WidthFactor, 1.0)
        ZUND_PROPERTY(bool, IsBold, false)
        ZUND_PROPERTY(bool, IsItalic, false)
        ZUND_PROPERTY(bool, IsUnderLine, false)

    public:
        // Has no setter: CreateTextStyle writes the name, both here and on the element.
        const std::wstring& GetStyleName() const { return m_StyleName; }
        // Before the style has an element this is a default id, which GetStyleChangeRdId then
        // carries too.
        zund::ElementId GetOwnerElementId() const { return m_OwnerElement ? m_OwnerElement->GetElementId() : zund::ElementId(); }
        RegenDataId GetStyleChangeRdId() const; // marked by every setter
        const std::wstring& GetFontFileName() const { return m_FontFileName; }
        void SetFontFileName(const std::wstring& name) { Change(m_FontFileName, name); }
        const std::wstring& GetBigFont() const { return m_BigFont; }
        void SetBigFont(const std::wstring& name) { Change(m_BigFont, name); }
        double GetCharHeight() const { return m_CharHeight; }
        void SetCharHeight(double height) { Change(m_CharHeight, height); }
        double GetWidthFactor() const { return m_WidthFactor; }
        void SetWidthFactor(double factor) { Change(m_WidthFactor, factor); }
        bool IsBold() const { return m_IsBold; }
        void SetBold(bool value) { Change(m_IsBold, value); }
        bool IsItalic() const { return m_IsItalic; }
        void SetItalic(bool value) { Change(m_IsItalic, value); }
        bool IsUnderLine() const { return m_IsUnderLine; }
        void SetUnderLine(bool value) { Change(m_IsUnderLine, value); }

        // Writes the pointer without announcing or marking; the comma expression then yields true.
        bool SetOwnerElement(zund::IElement* element) override { return m_OwnerElement = element, true; }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        // The owner is the one element that the fields point to, so there is no other to report.
        void ReportParents(zund::IElementParentReporter& reporter) const override { zund::ElementUtils::ReportParents(m_OwnerElement, reporter); }
        bool LastHostQuery() const override { return false; }

    private:
        friend class TextStyleManager;
        // Both arguments deduce Value, so they must have the very same type: Change(m_CharHeight,
        // 3) would not compile, while SetCharHeight(3) converts to double first.
        template <class Value>
        void Change(Value& field, const Value& value);
    };

    // The styles of one document.
    class TextStyleManager : public zund::ElementPart
    {
        // No ZUND_PROPERTY follows, so the manager adds no fields to its schema.
        ZUND_PERSISTED(ruk::TextStyleManager, zund::NdbObjectSchematic, "6F18E5B2-D47A-4309-8C6D-92B0A7E3F128")

    public:
        static constexpr const wchar_t* DefaultStyleName = L"长仿宋_3.5_黑"; // of the one in every new document

        static TextStyleManager* Get(const zund::IDocument* document);  // null only without a document
        const TextStyle* GetTextStyle(const zund::ElementId& id) const; // null when the id names no text style
        std::vector<TextStyle*> GetTextStyles() const;                  // in order of creation
        // The new style belongs to its element, so the caller must not delete it. Null when no
        // element could be made. The name is not compared with those in use.
        TextStyle* CreateTextStyle(const std::wstring& name);
        void SetForceUpdateText(bool) {} // texts follow the marks of their styles
    };
} // namespace ruk
