/*
 * Fills flat surfaces into a grid of depths, then samples lines against that grid to find the
 * parts that nothing covers. Depth grows towards the viewer, so the greatest one is kept, together
 * with the index of its body. A query knows just what was filled in before it, so all surfaces
 * have to come first. The size of a pixel decides how exact the answer is, and how much memory and
 * time it takes.
 */
#include "Drawing/DepthBuffer.h"

#include <algorithm>

namespace zund
{
    namespace
    {
        // A point may lie beyond all integers.
        int ToPixels(double count)
        {
            // Converting a double that doesn't fit into an int is undefined, so it is limited
            // first: 5e12 becomes 1e9. fmax also turns a NaN into the lower limit.
            constexpr double farAway = 1e9;
            return static_cast<int>(std::fmin(std::fmax(count, -farAway), farAway));
        }
    } // namespace

    // Two more than the whole pixels, for the part cut off and the far border: a width of 10.4
    // pixels gives 12 columns, and its last point falls into column 10.
    DepthBuffer::DepthBuffer(const Box3d& area, double pixelSize)
        : m_Origin(area.GetMinPoint()), m_PixelSize(pixelSize), m_Width(static_cast<int>(area.GetSize().GetX() / pixelSize) + 2),
          m_Height(static_cast<int>(area.GetSize().GetY() / pixelSize) + 2),
          m_Depths(static_cast<size_t>(m_Width) * m_Height, -std::numeric_limits<float>::infinity()), m_BodyIndices(m_Depths.size(), -1)
    {
    }

    void DepthBuffer::Fill(const std::vector<std::pair<Vector3d, Vector3d>>& outline, const Vector3d& point, const Vector3d& normal, int32_t bodyIndex)
    {
        if (std::fabs(normal.GetZ()) < 1e-3 * normal.GetLength())
            return; // seen from its edge
        double low = Constants::MATH_INFINITY, high = Constants::MATH_NEGINFINITY;
        for (const auto& [from, to] : outline)
        {
            low = std::min({low, from.GetY(), to.GetY()});
            high = std::max({high, from.GetY(), to.GetY()});
        }
        // How the depth changes per unit of X and Y on the plane: a normal of (1, 0, 1) gives -1
        // in X. The sign of the normal cancels out.
        const double slopeX = -normal.GetX() / normal.GetZ(), slopeY = -normal.GetY() / normal.GetZ();
        const int firstRow = std::max(0, ToPixels((low - m_Origin.GetY()) / m_PixelSize));
        std::vector<double> crossings;
        for (int row = firstRow; row < m_Height; ++row)
        {
            const double y = m_Origin.GetY() + (row + 0.5) * m_PixelSize;
            if (y > high)
                break;
            crossings.clear();
            // Counting one end of a segment and not the other takes a shared corner once, and
            // leaves out level segments, which would divide by zero.
            for (const auto& [from, to] : outline)
                if ((from.GetY() <= y) != (to.GetY() <= y))
                    crossings.push_back(from.GetX() + (to.GetX() - from.GetX()) * (y - from.GetY()) / (to.GetY() - from.GetY()));
            // Sorted, the crossings of a closed outline are entry and exit in turn, which keeps
            // holes open: 2, 4, 6, 9 fills 2 to 4 and 6 to 9.
            std::sort(crossings.begin(), crossings.end());
            for (size_t i = 0; i + 1 < crossings.size(); i += 2)
            {
                // Pixels count by their centres: from 2.3 to 5.6 these are columns 2 to 5.
                const int first = std::max(0, ToPixels(std::ceil((crossings[i] - m_Origin.GetX()) / m_PixelSize - 0.5)));
                const int last = std::min(m_Width - 1, ToPixels(std::floor((crossings[i + 1] - m_Origin.GetX()) / m_PixelSize - 0.5)));
                for (int column = first; column <= last; ++column)
                {
                    const double x = m_Origin.GetX() + (column + 0.5) * m_PixelSize;
                    const double depth = point.GetZ() + slopeX * (x - point.GetX()) + slopeY * (y - point.GetY());
                    const size_t pixel = static_cast<size_t>(row) * m_Width + column;
                    if (static_cast<float>(depth) <= m_Depths[pixel])
                        continue;
                    m_Depths[pixel] = static_cast<float>(depth);
                    m_BodyIndices[pixel] = bodyIndex;
                }
            }
        }
    }

    // A line on the border of its own surface is visible: a surface hides it only when it covers the pixels around it, too.
    bool DepthBuffer::IsVisible(const Vector3d& point, const BodyTest& isTransparent) const
    {
        const int column = ToPixels((point.GetX() - m_Origin.GetX()) / m_PixelSize);
        const int row = ToPixels((point.GetY() - m_Origin.GetY()) / m_PixelSize);
        // Raised so that a surface doesn't hide the lines lying on it: at a slope of 45 degrees, a
        // centre in the block can be 1.5 pixels higher.
        const double depth = point.GetZ() + 1.5 * m_PixelSize;
        for (int y = row - 1; y <= row + 1; ++y)
            for (int x = column - 1; x <= column + 1; ++x)
            {
                const size_t pixel = static_cast<size_t>(y) * m_Width + x;
                if (x < 0 || y < 0 || x >= m_Width || y >= m_Height || m_Depths[pixel] <= depth || (isTransparent && isTransparent(m_BodyIndices[pixel])))
                    return true;
            }
        return false;
    }

    std::vector<PicturePath> DepthBuffer::GetVisibleParts(const PicturePath& path, const BodyTest& isTransparent) const
    {
        std::vector<PicturePath> parts;
        bool isVisible = false;
        // Stores where a part begins and its corners, and answers whether the point before was
        // visible, so that the loop can end a part there.
        const auto pass = [&](const Vector3d& point, bool isCorner) {
            const bool wasVisible = std::exchange(isVisible, IsVisible(point, isTransparent));
            if (isVisible && !wasVisible)
                parts.push_back({point});
            else if (isVisible && isCorner)
                parts.back().push_back(point);
            return wasVisible;
        };
        Vector3d last;
        for (size_t i = 0; i < path.size(); ++i)
        {
            // The first round has no length and tests the starting point itself.
            const Vector3d from = path[i > 0 ? i - 1 : 0], way = path[i] - from;
            const int steps = std::clamp(ToPixels(way.Vec2d().GetLength() / m_PixelSize), 1, m_Width + m_Height);
            for (int step = 1; step <= steps; ++step)
            {
                const Vector3d point = from + way * (static_cast<double>(step) / steps);
                if (pass(point, step == steps) && !isVisible)
                    parts.back().push_back(last);
                last = point;
            }
        }
        // Left by a line that comes into sight at its last point.
        std::erase_if(parts, [](const PicturePath& part) { return part.size() < 2; });
        return parts;
    }
} // namespace zund
