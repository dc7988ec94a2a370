// Rich texts: texts of one view, with font, frame and background, laid out in an area. Their sizes are those on the
// sheet when they follow the view's scale, else those in the model.
#pragma once

#include "ZundDatabase/NdbDataChange.h"
#include "ZundFoundation/Color.h"
#include "ZundModel/IGenericElement.h"

namespace zund
{
    // Which point of the area the anchor is, and where in the area the lines stand: from left to right, from top to bottom.
    struct AnnotationTextAlignment
    {
        static constexpr int32_t Start = 0;
        static constexpr int32_t Middle = 1;
        static constexpr int32_t End = 2;
        // Turns a type into the factor by which a size or a free room is multiplied: Middle of a
        // free width of 10 gives 5. A type outside the three counts as Start.
        static double GetShare(int32_t type) { return type == Middle ? 0.5 : type == End ? 1.0 : 0.0; }
    };

    // Sizes are stored as given and read afresh by each layout, so no setter has to refresh it.
    // Anchor and direction are in model coordinates and, unlike the sizes, are not multiplied by
    // the view's factor.
    class IDrawingAnnotationText : public NdbObjectSchematic, public IExternalObject
    {
        ZUND_PERSISTED(zund::IDrawingAnnotationText, zund::NdbObjectSchematic, "C85A1E36-4F09-4B7D-92E1-7D60B3A9F524", zund::IExternalObject)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, ModelViewId)
        ZUND_PROPERTY(std::wstring, CadStyleString)
        ZUND_PROPERTY(zund::Vector3d, AnchorPosition)
        ZUND_PROPERTY(zund::Vector3d, Direction, zund::Vector3d::UnitX)
        ZUND_PROPERTY(double, TextAreaWidth, 0.0)
        ZUND_PROPERTY(double, TextAreaHeight, 0.0)
        ZUND_PROPERTY(double, LeftMargin, 0.0)
        ZUND_PROPERTY(double, TopMargin, 0.0)
        ZUND_PROPERTY(double, RightMargin, 0.0)
        ZUND_PROPERTY(double, BottomMargin, 0.0)
        ZUND_PROPERTY(ElementId, GraphicsStyleId)
        ZUND_PROPERTY(std::wstring, FontFileName, DefaultFontFileName)
        ZUND_PROPERTY(std::wstring, BigFont)
        ZUND_PROPERTY(double, CharHeight, 3.5)
        ZUND_PROPERTY(double, WidthFactor, 1.0)
        ZUND_PROPERTY(double, LineSpaceScale, 1.0)
        ZUND_PROPERTY(double, CharacterSpacing, 0.0)
        ZUND_PROPERTY(bool, IsCharSizeChangeWithViewScale, true)
        ZUND_PROPERTY(bool, IsBold, false)
        ZUND_PROPERTY(bool, IsItalic, false)
        ZUND_PROPERTY(bool, IsUnderLine, false)
        ZUND_PROPERTY(bool, IsBorderVisible, false)
        ZUND_PROPERTY(bool, IsAutoWrap, false)
        ZUND_PROPERTY(int32_t, HorizontalAnchorPointType, 0)
        ZUND_PROPERTY(int32_t, VerticalAnchorPointType, 0)
        ZUND_PROPERTY(int32_t, HorizontalAlignmentType, 0)
        ZUND_PROPERTY(int32_t, VerticalAlignmentType, 0)
        ZUND_PROPERTY(bool, IsUpdateLocalTextStyle, false)
        ZUND_PROPERTY(bool, IsEnableBackgroundFill, false)
        ZUND_PROPERTY(zund::Color, BackgroundFillColor)
        ZUND_PROPERTY(bool, IsBackgroundFillTransparency, false)
        ZUND_PROPERTY(bool, IsEnableThemeDefaultColor, false)

    public:
        // The FontFileName property above starts from this value, although it is declared only
        // here.
        static constexpr const wchar_t* DefaultFontFileName = L"长仿宋";

        // On an element of its own, in the view's work plane; null when the id names no view.
        static IDrawingAnnotationText* CreateRichText(IDocument* document, const ElementId& modelViewId, ElementCreationOptions options);
        virtual OwnerPtr<IGraphicsElementShape> GetAnnotationTextGrep() const; // with frame and background

        virtual ElementId GetModelViewId() const { return m_ModelViewId; }
        // Changes the view that is reported as strong parent and read for the scale; anchor,
        // direction and the element's position stay as they are.
        virtual void SetModelViewId(const ElementId& id) { AssignField(this, m_ModelViewId, id); }
        virtual std::wstring GetCadStyleString() const { return m_CadStyleString; }
        // Each line break in the content starts a new line, with or without automatic wrapping.
        virtual bool SetCadStyleString(const std::wstring& content) { return AssignField(this, m_CadStyleString, content); }
        virtual Vector3d GetDirection() const { return m_Direction; }
        // A zero vector is refused because the axes of the area, and so the place of each line,
        // are derived from the direction.
        virtual bool SetDirection(const Vector3d& direction) { return IsDirection(direction) && AssignField(this, m_Direction, direction); }
        virtual Vector3d GetAnchorPosition() const { return m_AnchorPosition; }
        virtual bool SetAnchorPosition(const Vector3d& position) { return position.IsValid() && AssignField(this, m_AnchorPosition, position); }
        virtual double GetTextAreaWidth() const { return m_TextAreaWidth; }
        // A least width: longer lines widen the area. With automatic wrapping it also sets the
        // room for a line, less both side margins, so 50 with margins of 5 wraps at 40. When no
        // room is left, lines shrink to one character.
        virtual bool SetTextAreaWidth(double width) { return width >= 0 && IsNumber(width) && AssignField(this, m_TextAreaWidth, width); }
        virtual double GetTextAreaHeight() const { return m_TextAreaHeight; }
        // A least height as well: taller text enlarges the area and is not cut off.
        virtual bool SetTextAreaHeight(double height) { return height >= 0 && IsNumber(height) && AssignField(this, m_TextAreaHeight, height); }
        virtual void GetBorderMargins(double& left, double& top, double& right, double& bottom) const;
        virtual bool SetBorderMargins(double left, double top, double right, double bottom);
        virtual ElementId GetGraphicsStyleId() const { return m_GraphicsStyleId; }
        virtual bool SetGraphicsStyleId(const ElementId& id) { return AssignField(this, m_GraphicsStyleId, id); }
        virtual std::wstring GetFontFileName() const { return m_FontFileName; }
        virtual bool SetFontFileName(const std::wstring& name) { return AssignField(this, m_FontFileName, name); }
        virtual std::wstring GetBigFont() const { return m_BigFont; }
        virtual bool SetBigFont(const std::wstring& name) { return AssignField(this, m_BigFont, name); }
        virtual double GetCharHeight() const { return m_CharHeight; }
        // Zero, negative and non-finite heights are refused, with a message if error is not null.
        virtual bool SetCharHeight(double height, std::wstring* error) { return IsSize(height, error) && AssignField(this, m_CharHeight, height); }
        virtual double GetWidthFactor() const { return m_WidthFactor; }
        // Stretches the glyphs but not the spacing: five characters of natural width 10 with
        // factor 0.8 and spacing 0.5 measure 10 * 0.8 + 0.5 * 5 = 10.5.
        virtual bool SetWidthFactor(double factor, std::wstring* error) { return IsSize(factor, error) && AssignField(this, m_WidthFactor, factor); }
        virtual double GetLineSpaceScale() const { return m_LineSpaceScale; } // the gap between two lines, in character heights
        // May be negative: 0 sets the lines directly below one another, and -1 puts them all at
        // the same height.
        virtual bool SetLineSpaceScale(double scale) { return IsNumber(scale) && AssignField(this, m_LineSpaceScale, scale); }
        virtual double GetCharacterSpacing() const { return m_CharacterSpacing; }
        // Added once per character, the last included, when a line is measured. Negative values
        // are accepted and narrow the line.
        virtual bool SetCharacterSpacing(double spacing) { return IsNumber(spacing) && AssignField(this, m_CharacterSpacing, spacing); }
        virtual bool IsCharSizeChangeWithViewScale() const { return m_IsCharSizeChangeWithViewScale; }
        // The stored sizes are not converted: in a view of scale 0.01, switching this off makes
        // characters of 3.5 shrink from 350 to 3.5 in the model.
        virtual void SetCharSizeChangeWithViewScale(bool value) { AssignField(this, m_IsCharSizeChangeWithViewScale, value); }
        virtual bool IsBold() const { return m_IsBold; }
        virtual bool Bold() { return AssignField(this, m_IsBold, true); }
        virtual bool UnBold() { return AssignField(this, m_IsBold, false); }
        virtual bool IsItalic() const { return m_IsItalic; }
        virtual bool Italic() { return AssignField(this, m_IsItalic, true); }
        virtual bool UnItalic() { return AssignField(this, m_IsItalic, false); }
        virtual bool IsUnderLine() const { return m_IsUnderLine; }
        virtual bool UnderLine() { return AssignField(this, m_IsUnderLine, true); }
        virtual bool DeUnderLine() { return AssignField(this, m_IsUnderLine, false); }
        virtual bool ShowBorder() { return AssignField(this, m_IsBorderVisible, true); }
        virtual bool HideBorder() { return AssignField(this, m_IsBorderVisible, false); }
        virtual bool IsAutoWrap() const { return m_IsAutoWrap; }
        virtual bool SetIsAutoWrap(bool value) { return AssignField(this, m_IsAutoWrap, value); }
        virtual int32_t GetHorizontalAnchorPointType() const { return m_HorizontalAnchorPointType; } // see AnnotationTextAlignment, as the next three
        // Moves the area, not the anchor: with a width of 40, going from Start to End shifts the
        // text 40 to the left. Types are stored unchecked, here and in the other three setters.
        virtual bool SetHorizontalAnchorPointType(int32_t type) { return AssignField(this, m_HorizontalAnchorPointType, type); }
        virtual int32_t GetVerticalAnchorPointType() const { return m_VerticalAnchorPointType; }
        virtual bool SetVerticalAnchorPointType(int32_t type) { return AssignField(this, m_VerticalAnchorPointType, type); }
        virtual int32_t GetHorizontalAlignmentType() const { return m_HorizontalAlignmentType; }
        // Shows where a line is narrower than the room between the margins. In an area that is
        // just as wide as its text, the widest line stays in place.
        virtual bool SetHorizontalAlignmentType(int32_t type) { return AssignField(this, m_HorizontalAlignmentType, type); }
        virtual int32_t GetVerticalAlignmentType() const { return m_VerticalAlignmentType; }
        virtual bool SetVerticalAlignmentType(int32_t type) { return AssignField(this, m_VerticalAlignmentType, type); }
        virtual bool SetIsUpdateLocalTextStyle(bool value) { return AssignField(this, m_IsUpdateLocalTextStyle, value); }
        virtual bool IsEnableBackgroundFill() const { return m_IsEnableBackgroundFill; }
        // The fill is drawn only while IsBackgroundFillTransparency is false.
        virtual bool SetIsEnableBackgroundFill(bool value) { return AssignField(this, m_IsEnableBackgroundFill, value); }
        virtual Color GetBackgroundFillColor() const { return m_BackgroundFillColor; }
        virtual bool SetBackgroundFillColor(const Color& color) { return AssignField(this, m_BackgroundFillColor, color); }
        virtual bool IsBackgroundFillTransparency() const { return m_IsBackgroundFillTransparency; }
        virtual bool SetIsBackgroundFillTransparency(bool value) { return AssignField(this, m_IsBackgroundFillTransparency, value); }
        virtual bool SetIsEnableThemeDefaultColor(bool value) { return AssignField(this, m_IsEnableThemeDefaultColor, value); } // in place of its style's
        virtual void SetHostOption(const int32_t&) {}

        // The owner is a plain back pointer. While it is null the text can still be laid out, with
        // a size factor of 1 and Z as its normal.
        bool SetOwnerElement(IElement* element) override { return m_OwnerElement = element, true; }
        IElement* GetOwnerElement() override { return m_OwnerElement; }
        const IElement* GetOwnerElement() const override { return m_OwnerElement; }
        // Clears the style if it is among the deleted elements; the view is a strong parent and is
        // not looked at here.
        void UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds) override;
        void ReportParents(IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }

        // For the platform: where the area lies in the model, and how the text moves.
        struct Area
        {
            Coordinate3d UpperLeft; // X in reading direction, Y up
            // Width and Height already include the size factor, unlike GetTextAreaWidth and
            // GetTextAreaHeight.
            double Width = 0;
            double Height = 0;
            // Shares may be negative, which GetArea uses to step from the anchor back to the
            // corner. For an area of 40 by 10, GetPoint(1, 1) is the local point (40, -10), the
            // lower right.
            Vector3d GetPoint(double across, double down) const { return UpperLeft.GetWorldPoint({across * Width, -down * Height, 0}); } // shares of its size
        };
        Area GetArea() const;                   // large enough for the text
        void Transform(const Matrix4d& matrix); // stays readable when mirrored

    private:
        // Defined in the source file. A function may be declared with an incomplete return type,
        // but calling it needs the definition.
        struct Lines;
        Lines LayOut() const;
        // For callers that already hold the lines, so that drawing lays out the text once.
        Area GetArea(const Lines& lines) const;
        double GetSizeFactor() const; // of sizes on the sheet to those in the model
        static bool IsNumber(double value) { return std::isfinite(value); }
        static bool IsSize(double value, std::wstring* error);
        static bool IsDirection(const Vector3d& vector) { return vector.IsValid() && !vector.IsZero(Constants::DOUBLE_EPS); }
    };
} // namespace zund
