// What hides what in a picture: surfaces are filled in, and of each line the parts in front of them are given back.
// Points are those of the picture, with the height towards the viewer as their Z.
#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "ZundMath/Box3d.h"

namespace zund
{
    using PicturePath = std::vector<Vector3d>;

    class DepthBuffer
    {
    public:
        DepthBuffer(const Box3d& area, double pixelSize);

        // A flat surface; its outline may have holes and run in any order.
        void Fill(const std::vector<std::pair<Vector3d, Vector3d>>& outline, const Vector3d& point, const Vector3d& normal, int32_t bodyIndex = -1);
        // Bodies for which `isTransparent` answers true hide nothing of the path.
        using BodyTest = std::function<bool(int32_t bodyIndex)>;
        std::vector<PicturePath> GetVisibleParts(const PicturePath& path, const BodyTest& isTransparent = {}) const;

    private:
        bool IsVisible(const Vector3d& point, const BodyTest& isTransparent) const;

        Vector3d m_Origin;
        double m_PixelSize;
        int m_Width;
        int m_Height;
        std::vector<float> m_Depths;
        std::vector<int32_t> m_BodyIndices; // of the surfaces at these depths
    };
} // namespace zund
