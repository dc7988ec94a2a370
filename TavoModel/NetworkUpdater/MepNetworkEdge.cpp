/*
 * Geometry and surgery on one curve of the network, whose ends are its vertices' positions plus an
 * offset each. Points, direction and length are worked out from these on each call, so they follow
 * when a vertex moves. SplitAt and GoOnAs change which vertices the edge runs between, and have to
 * keep the vertices' own lists of edges in step.
 */
#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"

#include <algorithm>

using namespace zund;

namespace tavo
{
    Vector3d MepNetworkEdge::GetDirection() const
    {
        return (GetEndPoint() - GetStartPoint()).Normalize();
    }

    Vector3d MepNetworkEdge::GetWayOut(const MepNetworkVertex& vertex) const
    {
        return m_StartVertex == &vertex ? GetDirection() : -GetDirection();
    }

    double MepNetworkEdge::GetLength() const
    {
        return Vector3dUtils::Distance(GetStartPoint(), GetEndPoint());
    }

    bool MepNetworkEdge::IsPointOnEdge(const Vector3d& point) const
    {
        return Vector3dUtils::IsParallel(GetStartPoint() - point, GetEndPoint() - point, Constants::DOUBLE_EPS);
    }

    OwnerPtr<ILine3d> MepNetworkEdge::ToLine(bool reverse) const
    {
        return reverse ? ILine3d::Create(GetEndPoint(), GetStartPoint()) : ILine3d::Create(GetStartPoint(), GetEndPoint());
    }

    OwnerPtr<IGraphicsLine> MepNetworkEdge::ToGraphicsLine(bool reverse) const
    {
        return reverse ? IGraphicsLine::Create(GetEndPoint(), GetStartPoint()) : IGraphicsLine::Create(GetStartPoint(), GetEndPoint());
    }

    // Follows the model's own model first: when B takes over from C, and A from B, A ends up with
    // C. An edge that would become its own model gets none.
    void MepNetworkEdge::TakeOver(const MepNetworkEdge& model)
    {
        m_SectionData = model.m_SectionData;
        m_ModelCurveId = model.m_ModelCurveId.IsValid() ? model.m_ModelCurveId : model.m_CurveId;
        if (m_ModelCurveId == m_CurveId)
            m_ModelCurveId = ElementId::InvalidID;
    }

    OwnerPtr<MepNetworkEdge> MepNetworkEdge::SplitAt(MepNetworkVertex* vertex)
    {
        if (!vertex)
            return Warn(L"pVertex为空");
        if (vertex == m_StartVertex)
            return Warn(L"与起点重合");
        if (vertex == m_EndVertex)
            return Warn(L"与终点重合");
        // Looked up while m_EndVertex is still the old end: there the rest takes this edge's place
        // in the list, so the order of edges stays.
        const auto place = std::ranges::find(m_EndVertex->m_Edges, this);
        if (place == m_EndVertex->m_Edges.end())
            return Warn(L"it为空");
        OwnerPtr<MepNetworkEdge> rest = std::make_unique<MepNetworkEdge>(vertex, m_EndVertex, m_SectionData, ElementId::InvalidID, false);
        rest->m_EndOffset = std::exchange(m_EndOffset, Vector3d());
        *place = rest.get();
        vertex->m_Edges = {this, rest.get()};
        m_EndVertex = vertex;
        return rest;
    }

    void MepNetworkEdge::GoOnAs(const MepNetworkEdge& next, const MepNetworkVertex& vertex)
    {
        MepNetworkVertex* const farVertex = next.GetOtherVertex(&vertex);
        // Has to be known before the vertex is replaced, because the offset is set on the same
        // side afterwards.
        const bool isStart = m_StartVertex == &vertex;
        (isStart ? m_StartVertex : m_EndVertex) = farVertex;
        (isStart ? m_StartOffset : m_EndOffset) = next.m_StartVertex == &vertex ? next.m_EndOffset : next.m_StartOffset;
        farVertex->AddEdge(this);
    }
} // namespace tavo
