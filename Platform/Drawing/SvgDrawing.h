// Draws what model views show into one SVG file: plans, sections and 3D views beside each other, as lines on white, what is
// hidden left out. Pipes, ducts and all that belongs to them are drawn more strongly than the building around them.
#pragma once

#include <array>
#include <optional>
#include <string>

#include "ZundMath/Vector.h"

namespace zund
{
    class IModelView;

    class SvgDrawing
    {
    public:
        SvgDrawing(double width, double height);

        // Fits the view into this part of the sheet, under its title. What is added to the same part right after it lies over it, at the same scale:
        // so one sees what has changed.
        void AddView(const IModelView& view, const std::wstring& title, double x, double y, double width, double height, bool isPale = false);
        std::string GetText() const;                // of the file
        bool Write(const std::wstring& path) const; // false when it can't be written

    private:
        struct Tile
        {
            std::array<double, 4> Part;
            double Scale;
            Vector3d Middle;
        };

        double m_Width;
        double m_Height;
        std::string m_Content;
        std::optional<Tile> m_LastTile;
    };
} // namespace zund
