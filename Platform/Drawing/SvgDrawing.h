// Draws what model views show into one SVG file: plans, sections and 3D views beside each other, as thin lines on white,
// what is hidden left out.
#pragma once

#include <string>

namespace zund
{
    class IModelView;

    class SvgDrawing
    {
    public:
        SvgDrawing(double width, double height);

        // Fits the view into this part of the sheet, under its title.
        void AddView(const IModelView& view, const std::wstring& title, double x, double y, double width, double height);
        std::string GetText() const;                // of the file
        bool Write(const std::wstring& path) const; // false when it can't be written

    private:
        double m_Width;
        double m_Height;
        std::string m_Content;
    };
} // namespace zund
