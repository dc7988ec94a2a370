// Graphics styles: elements of a document, each with one record of colours, widths, line types and patterns. Shapes and
// nodes name theirs by its element id.
#pragma once

#include "ZundGraphics/GraphicsTypes.h"
#include "ZundModel/IElement.h"

namespace zund
{
    // Reset takes only a pointer to it, so this declaration is enough and no further header is
    // needed.
    class IGraphicsStyleDataValiditySettings;

    // A plain record of values that can live on its own or inside a style. It is filled by Reset
    // or by single setters, none of which check a value or announce a change. A style takes it
    // over by copying, so changing a record afterwards leaves the style as it was.
    class IGraphicsStyleData : public NdbObjectSchematic, public IObject
    {
        // The number in a property's name is its position among the arguments of Reset: Number4 is
        // the fourth and SmartColorMode35 the thirty-fifth. Those with other names fit into the
        // gaps, such as HatchPatternName as the tenth, TooltipTextFlag as the twenty-fifth and
        // LineTypeName as the thirtieth. The thirty-sixth argument, the validity settings, has no
        // property, so ViewportSetting is the thirty-seventh. Keep names and order in step when
        // changing either.
        ZUND_PERSISTED(zund::IGraphicsStyleData, zund::NdbObjectSchematic, "3B7E04D9-A5C6-4F28-91E0-6CD8F3B2A711", zund::IObject)
        ZUND_PROPERTY(zund::Color, Color, zund::Color::Gray) // the main colour
        ZUND_PROPERTY(double, Number, 1.0)
        ZUND_PROPERTY(zund::Color, ColorB)
        ZUND_PROPERTY(double, Number4, 1.0)
        ZUND_PROPERTY(std::wstring, Text5)
        ZUND_PROPERTY(zund::Color, ColorC)
        ZUND_PROPERTY(double, Number7, 1.0)
        ZUND_PROPERTY(std::wstring, Text8)
        ZUND_PROPERTY(zund::Color, Color9)
        ZUND_PROPERTY(std::wstring, HatchPatternName)
        ZUND_PROPERTY(double, Number11, 1.0)
        ZUND_PROPERTY(double, Number12, 0.0)
        ZUND_PROPERTY(zund::Color, Color13)
        ZUND_PROPERTY(std::wstring, Text14)
        ZUND_PROPERTY(double, Number15, 1.0)
        ZUND_PROPERTY(double, Number16, 0.0)
        ZUND_PROPERTY(zund::LineWidthMode, LineWidthMode17, zund::LineWidthMode::Default)
        ZUND_PROPERTY(zund::LineWidthMode, LineWidthMode18, zund::LineWidthMode::Default)
        ZUND_PROPERTY(double, Number19, 1.0)
        ZUND_PROPERTY(double, Number20, 1.0)
        ZUND_PROPERTY(double, Number21, 1.0)
        ZUND_PROPERTY(zund::SmartColorMode, SmartColorMode22, zund::SmartColorMode::Default)
        ZUND_PROPERTY(zund::SmartColorMode, SmartColorMode23, zund::SmartColorMode::Default)
        ZUND_PROPERTY(zund::SmartColorMode, SmartColorMode24, zund::SmartColorMode::Default)
        ZUND_PROPERTY(bool, TooltipTextFlag, false)
        ZUND_PROPERTY(zund::SmartColorMode, SmartColorMode26, zund::SmartColorMode::Default)
        ZUND_PROPERTY(zund::SmartColorMode, SmartColorMode27, zund::SmartColorMode::Default)
        ZUND_PROPERTY(zund::Color, Color28)
        ZUND_PROPERTY(double, Number29, 1.0)
        ZUND_PROPERTY(std::wstring, LineTypeName, L"DASHED")
        ZUND_PROPERTY(zund::LineWidthMode, LineWidthMode31, zund::LineWidthMode::Default)
        ZUND_PROPERTY(double, Number32, 1.0)
        ZUND_PROPERTY(zund::SmartColorMode, SmartColorMode33, zund::SmartColorMode::Default)
        ZUND_PROPERTY(zund::Color, Color34, zund::Color::Gray)
        ZUND_PROPERTY(zund::SmartColorMode, SmartColorMode35, zund::SmartColorMode::Default)
        ZUND_PROPERTY(int32_t, ViewportSetting, 0)
        ZUND_PROPERTY(int32_t, TextColorMode, 0)
        ZUND_PROPERTY(int32_t, FrameColorMode, 0)
        ZUND_PROPERTY(int32_t, Setting40, 0)
        ZUND_PROPERTY(int32_t, Setting41, 0)
        ZUND_PROPERTY(int32_t, Setting42, 0)

    public:
        // The new record holds the defaults listed above, so a caller needs to set only what
        // differs: it starts with a gray main colour, the line type name DASHED and no hatch
        // pattern.
        static OwnerPtr<IGraphicsStyleData> Create();
        // The copy belongs to the caller and shares nothing that a setter of either record could
        // change in the other.
        virtual OwnerPtr<IGraphicsStyleData> Clone() const;

        // Sets every value. The colour and number setters further down write the first, second, third and sixth.
        virtual IGraphicsStyleData& Reset(const zund::Color& color, double number, const zund::Color& colorB, double number4, const std::wstring& text5,
                                          const zund::Color& colorC, double number7, const std::wstring& text8, const zund::Color& color9,
                                          const std::wstring& hatchPatternName, double number11, double number12, const zund::Color& color13,
                                          const std::wstring& text14, double number15, double number16, LineWidthMode lineWidthMode17,
                                          LineWidthMode lineWidthMode18, double number19, double number20, double number21, SmartColorMode smartColorMode22,
                                          SmartColorMode smartColorMode23, SmartColorMode smartColorMode24, bool tooltipTextFlag,
                                          SmartColorMode smartColorMode26, SmartColorMode smartColorMode27, const zund::Color& color28, double number29,
                                          const std::wstring& lineTypeName, LineWidthMode lineWidthMode31, double number32, SmartColorMode smartColorMode33,
                                          const zund::Color& color34, SmartColorMode smartColorMode35, const IGraphicsStyleDataValiditySettings*,
                                          int viewportSetting, int textColorMode, int frameColorMode, int setting40, int setting41, int setting42);
        // The comma operator does the assignment first and then yields the record, so calls can be
        // chained, as in SetColor(red).SetNumber(2.0).
        virtual IGraphicsStyleData& SetColor(const zund::Color& color) { return m_Color = color, *this; }
        virtual IGraphicsStyleData& SetNumber(double number) { return m_Number = number, *this; }
        virtual IGraphicsStyleData& SetColorB(const zund::Color& color) { return m_ColorB = color, *this; }
        virtual IGraphicsStyleData& SetColorC(const zund::Color& color) { return m_ColorC = color, *this; }
        virtual void PrepareViewportSetting() {}
        // From here on the setters return nothing, so one of them can only stand at the end of a
        // chain.
        virtual void SetViewportSetting(const int32_t& value) { m_ViewportSetting = value; }
        virtual void SetTooltipTextFlag(bool value) { m_TooltipTextFlag = value; }
        virtual void SetTextColorMode(const int32_t& value) { m_TextColorMode = value; }
        virtual void SetFrameColorMode(const int32_t& value) { m_FrameColorMode = value; }
        // Only the text is kept, without a lookup. Whoever needs the pattern itself has to search
        // by name, and ILineTypeNew::GetLineTypeByName returns null for a name the document lacks.
        virtual void SetLineTypeName(const std::wstring& name) { m_LineTypeName = name; }         // the document need not have it
        virtual void SetHatchPatternName(const std::wstring& name) { m_HatchPatternName = name; } // likewise; empty for none

        // The colour and name getters return references into the record, which are good only as
        // long as it lives. A reference taken from style->GetGraphicsStyleData()->GetColor()
        // dangles after that statement, because the temporary copy is gone. Keep the owner in a
        // variable, or copy the value.
        const zund::Color& GetColor() const { return m_Color; }
        double GetNumber() const { return m_Number; }
        int32_t GetViewportSetting() const { return m_ViewportSetting; }
        const std::wstring& GetLineTypeName() const { return m_LineTypeName; }
        const std::wstring& GetHatchPatternName() const { return m_HatchPatternName; }
    };

    // An element that holds its record by value. To change one setting, fetch the copy, change it
    // and write it back: auto data = style->GetGraphicsStyleData(); data->SetNumber(2.0);
    // style->SetGraphicsStyleData(*data). Without the last step the style keeps its old number.
    class IGraphicsStyle : public IElement
    {
        ZUND_PERSISTED(zund::IGraphicsStyle, zund::IElement, "D25F8A60-7B1E-4C3D-A9F4-08E6C7D1B512")
        ZUND_PROPERTY(zund::IGraphicsStyleData, GraphicsStyleData)

    public:
        static IGraphicsStyle* Create(IDocument* document, ElementCreationOptions options); // of category BICU_STYLE_ELEMENT; null without a document
        virtual OwnerPtr<IGraphicsStyleData> GetGraphicsStyleData() const;                  // a copy: changes count once written back
        // Replaces the whole record, not just the values that were set. Passing a fresh record
        // puts everything else back to the defaults, so start from the style's own copy to keep
        // the rest.
        virtual void SetGraphicsStyleData(const IGraphicsStyleData& data);
    };

    // The class of all styles.
    class GStyleElement : public IGraphicsStyle
    {
        // IGraphicsStyle::Create builds this class but returns the base type, so a caller has to
        // cast the result before it can reach the category below.
        ZUND_PERSISTED(zund::GStyleElement, zund::IGraphicsStyle, "8A16C3F7-D904-4B5E-B27C-E5A0F91D6813")
        ZUND_PROPERTY(zund::UniIdentity, CategoryUid)

    public:
        const UniIdentity& GetCategoryUid() const { return m_CategoryUid; } // for which the style is; not the element's own category
        // Announces a change of the element first, even if the category is the one it already has.
        void SetCategoryUid(const UniIdentity& uid);
    };
} // namespace zund
