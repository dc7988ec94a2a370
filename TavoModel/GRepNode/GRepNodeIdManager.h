// Numbers the nodes of an element's graphics, the same way every time they are built. One manager serves one build.
#pragma once

#include <array>

#include "TavoModelInterface/IMepCurve.h"
#include "ZundGraphics/GraphicsNodes.h"

namespace tavo
{
    class GRepNodeIdManager
    {
    public:
        static constexpr int32_t DetailLevelKind = 1; // of a transition's view graphics
        static constexpr int32_t BodyKind = 3;        // and of its edges and faces

        GRepNodeIdManager(zund::IGraphicsElementShape* shape, zund::IDocument* document) : m_pShape(shape), m_pDocument(document) {}
        zund::GraphicsNodeId GetNextNodeId(const int32_t& kind);
        zund::GraphicsNodeId GetNextNodeIdOfMiddleLine() { return zund::GraphicsNodeId(m_MiddleLineNumber++); }
        zund::GraphicsNodeId GetNodeIdOfPlanSymbol() const { return zund::GraphicsNodeId(300001); }
        bool SetGraphicsBRepBodyNodeIds(zund::IGraphicsBRepBody* body, bool addLabels) { return NumberBody(body, addLabels, false); }
        bool SetGraphicsBRepBodyNodeIdsOfLadderMiddle(zund::IGraphicsBRepBody* body, bool addLabels) { return NumberBody(body, addLabels, true); }
        bool SimplifyBodyFace(const IMepCurve* curve, zund::IGraphicsBRepBody* body) const; // the end faces where the curve is connected

    private:
        bool NumberBody(zund::IGraphicsBRepBody* body, bool addLabels, bool isLadderRung);
        void DrawLabel(zund::OwnerPtr<zund::IGraphicsText> text, const zund::Color& color, bool add);
        void DrawEdgeLabel(const zund::IGraphicsBRepEdge& edge, bool add);
        void DrawFaceLabel(const zund::IGraphicsBRepFace& face, bool add);

        std::array<int32_t, 11> m_NextNumbers{200, 100, 10, 600, 300, 400, 500, 550, 20000, 30000, 50000}; // by kind; the last for all others
        int32_t m_MiddleLineNumber = 100001;
        zund::IGraphicsElementShape* m_pShape;
        zund::IDocument* m_pDocument;
    };
} // namespace tavo
