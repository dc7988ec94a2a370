// The pieces of a rich text as a view draws it: each of its lines, and the coloured area behind them.
#pragma once

#include "ZundGraphics/GraphicsNodes.h"

namespace zund
{
    class IGraphicsRichText : public IGraphicsNode
    {
        ZUND_PERSISTED(zund::IGraphicsRichText, zund::IGraphicsNode, "1B6F4D90-27C8-4E35-A1D9-5C03E8B7F412")
        ZUND_PROPERTY(std::wstring, Content)
        ZUND_PROPERTY(zund::Coordinate3d, Coordinate3d) // in the lower left corner: X in reading direction, Y up
        ZUND_PROPERTY(double, Width, 0.0)
        ZUND_PROPERTY(double, Height, 0.0)
        ZUND_PROPERTY(std::wstring, FontFileName)
        ZUND_PROPERTY(bool, IsBold, false)
        ZUND_PROPERTY(bool, IsItalic, false)
        ZUND_PROPERTY(bool, IsUnderLine, false)
        ZUND_PROPERTY(std::optional<zund::Color>, FillColor)

    public:
        static double GetTextWidth(const std::wstring& text, double height); // as far as it can be told without the font
        static OwnerPtr<IGraphicsRichText> Create(const std::wstring& content, const Vector3d& position, double height); // reads along X
        static OwnerPtr<IGraphicsRichText> Create(const std::wstring& content, const zund::Coordinate3d& corner, double width, double height);
        const std::wstring& GetContent() const { return m_Content; }
        const zund::Coordinate3d& GetCoordinate3d() const { return m_Coordinate3d; }
        double GetWidth() const { return m_Width; }
        double GetHeight() const { return m_Height; }
        void SetHeight(double height); // the width grows along
        void SetFont(const std::wstring& fontFileName, bool isBold, bool isItalic, bool isUnderLine);
        const std::wstring& GetFontFileName() const { return m_FontFileName; }
        bool IsBold() const { return m_IsBold; }
        bool IsItalic() const { return m_IsItalic; }
        bool IsUnderLine() const { return m_IsUnderLine; }
        void SetFillColor(const Color& color) { m_FillColor = color; }
        const std::optional<Color>& GetFillColor() const { return m_FillColor; }
        std::array<Vector3d, 4> GetCorners() const; // counter-clockwise, from the lower left one

        int GetNodeType() const override { return RichText; }
        bool Transform(const Matrix4d& matrix) override;
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const override;
    };
} // namespace zund
