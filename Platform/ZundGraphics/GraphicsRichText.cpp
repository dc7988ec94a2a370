/*
 * Lays out one piece of text as a flat rectangle in space and reports how much room it takes. A
 * coordinate system at one corner gives the place and the two directions, and width and height are
 * lengths along them. Where the caller gives no width, it is estimated from the characters. The
 * corners are worked out anew from these values at each call, and the box is built from the
 * corners.
 */
#include "ZundGraphics/GraphicsRichText.h"

ZUND_REGISTER_CLASS(zund::IGraphicsRichText)

namespace zund
{
    double IGraphicsRichText::GetTextWidth(const std::wstring& text, double height)
    {
        constexpr wchar_t firstWideCharacter = 0x2E80; // Chinese ones and their signs fill a square
        double width = 0;
        // With height 10, two Latin letters and one Chinese character give 6 + 6 + 10 = 22. An
        // empty text has width 0.
        for (const wchar_t character : text)
            width += character >= firstWideCharacter ? height : 0.6 * height;
        return width;
    }

    OwnerPtr<IGraphicsRichText> IGraphicsRichText::Create(const std::wstring& content, const Vector3d& position, double height)
    {
        return Create(content, {position, Vector3d::UnitX, Vector3d::UnitY}, GetTextWidth(content, height), height);
    }

    OwnerPtr<IGraphicsRichText> IGraphicsRichText::Create(const std::wstring& content, const zund::Coordinate3d& corner, double width, double height)
    {
        auto text = std::make_unique<IGraphicsRichText>();
        text->m_Content = content;
        text->m_Coordinate3d = corner;
        text->m_Width = width;
        text->m_Height = height;
        return text;
    }

    void IGraphicsRichText::SetHeight(double height)
    {
        // The estimate is proportional to the height, so the width scales with it: 30 wide at
        // height 10 becomes 15 at height 5. From a height of 0 there is no ratio to take, and the
        // width stays as it is.
        if (m_Height > 0)
            m_Width *= height / m_Height;
        m_Height = height;
    }

    void IGraphicsRichText::SetFont(const std::wstring& fontFileName, bool isBold, bool isItalic, bool isUnderLine)
    {
        m_FontFileName = fontFileName;
        m_IsBold = isBold;
        m_IsItalic = isItalic;
        m_IsUnderLine = isUnderLine;
    }

    std::array<Vector3d, 4> IGraphicsRichText::GetCorners() const
    {
        const Vector3d across = m_Coordinate3d.GetX() * m_Width, up = m_Coordinate3d.GetY() * m_Height;
        const Vector3d& origin = m_Coordinate3d.GetOrigin();
        return {origin, origin + across, origin + across + up, origin + up};
    }

    bool IGraphicsRichText::Transform(const Matrix4d& matrix)
    {
        m_Coordinate3d.Transform(matrix);
        return true;
    }

    Box3d IGraphicsRichText::CalculateBox(const Matrix4d& placement, const BoxOptions&) const
    {
        Box3d box;
        // Two opposite corners would not do once the placement turns the text. A text 10 wide and
        // 2 high, turned by 45 degrees about its origin, reaches from -1.41 to 7.07 in X, and both
        // limits come from the other two corners.
        for (const Vector3d& corner : GetCorners())
            box.MergeBox({Vector3dUtils::TransformPoint(corner, placement), Vector3dUtils::TransformPoint(corner, placement)});
        return box;
    }
} // namespace zund
