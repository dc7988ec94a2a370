#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"

#include <algorithm>

using namespace zund;

namespace tavo
{
    Vector3d MepNetworkEdge::GetDirection() const
    {
        return (m_EndVertex->GetPosition() - m_StartVertex->GetPosition()).Normalize();
    }

    double MepNetworkEdge::GetLength() const
    {
        return Vector3dUtils::Distance(m_StartVertex->GetPosition(), m_EndVertex->GetPosition());
    }

    bool MepNetworkEdge::IsPointOnEdge(const Vector3d& point) const
    {
        return Vector3dUtils::IsParallel(m_StartVertex->GetPosition() - point, m_EndVertex->GetPosition() - point, Constants::DOUBLE_EPS);
    }

    OwnerPtr<ILine3d> MepNetworkEdge::ToLine(bool reverse) const
    {
        const MepNetworkVertex& first = reverse ? *m_EndVertex : *m_StartVertex;
        const MepNetworkVertex& second = reverse ? *m_StartVertex : *m_EndVertex;
        return ILine3d::Create(first.GetPosition(), second.GetPosition());
    }

    OwnerPtr<IGraphicsLine> MepNetworkEdge::ToGraphicsLine(bool reverse) const
    {
        const MepNetworkVertex& first = reverse ? *m_EndVertex : *m_StartVertex;
        const MepNetworkVertex& second = reverse ? *m_StartVertex : *m_EndVertex;
        return IGraphicsLine::Create(first.GetPosition(), second.GetPosition());
    }

    OwnerPtr<MepNetworkEdge> MepNetworkEdge::SplitAt(MepNetworkVertex* vertex)
    {
        if (!vertex)
            return Warn(L"pVertex为空");
        if (vertex == m_StartVertex)
            return Warn(L"与起点重合");
        if (vertex == m_EndVertex)
            return Warn(L"与终点重合");
        const auto place = std::ranges::find(m_EndVertex->m_Edges, this);
        if (place == m_EndVertex->m_Edges.end())
            return Warn(L"it为空");
        OwnerPtr<MepNetworkEdge> rest = std::make_unique<MepNetworkEdge>(vertex, m_EndVertex, m_SectionData, ElementId::InvalidID, false);
        *place = rest.get();
        vertex->m_Edges = {this, rest.get()};
        m_EndVertex = vertex;
        return rest;
    }
} // namespace tavo
