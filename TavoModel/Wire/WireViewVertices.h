// Where a view shows the points of a wire: its ends lie on the symbols that it is connected to, its corners so that the
// segments at the ends keep their directions.
#pragma once

#include <array>

#include "TavoModelInterface/IWire.h"
#include "ZundGraphics/GraphicsNodes.h"

namespace tavo
{
    struct ViewVertex
    {
        zund::Vector3d Point;
        bool IsConnectedEnd = false;
    };

    class WireViewVertices
    {
    public:
        // A proxy stands for what an end is connected to in a linked document; without one it is looked for.
        WireViewVertices(const IWire& wire, const zund::IModelView* view, const zund::ILinkElementProxy* startProxy, const zund::ILinkElementProxy* endProxy);
        const std::vector<ViewVertex>& GetVertices() const { return m_Vertices; } // one for each of the wire
        std::vector<ViewVertex> GetCutVertices() const;                           // up to the outlines of the symbols

    private:
        struct End
        {
            const IConnector* Partner = nullptr;
            const zund::ILinkElementProxy* Proxy = nullptr;
            zund::Vector3d Move; // from the wire's own point
        };
        void FindEnd(const IWire& wire, int32_t id, const zund::ILinkElementProxy* proxy);
        void AdjustOnlyCorner();
        void AdjustOuterCorners();
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateSymbol(const End& end) const;
        std::vector<zund::OwnerPtr<zund::ICurve2d>> GetOutline(const End& end) const;

        const zund::IModelView* m_View;
        std::array<End, 2> m_Ends;
        std::vector<ViewVertex> m_Vertices;
    };
} // namespace tavo
