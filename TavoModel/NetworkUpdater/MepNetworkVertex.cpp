/*
 * Keeps the list of the edges that meet at a vertex, and answers questions about them by searching
 * it from the front.
 */
#include "TavoModel/NetworkUpdater/MepNetworkVertex.h"

#include <algorithm>

#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"

namespace tavo
{
    bool MepNetworkVertex::AddEdge(MepNetworkEdge* edge)
    {
        if (std::ranges::find(m_Edges, edge) != m_Edges.end())
            return false;
        m_Edges.push_back(edge);
        return true;
    }

    bool MepNetworkVertex::RemoveEdge(const MepNetworkEdge* edge)
    {
        // Only the pointer goes, the edge itself stays alive. Edges behind it move up, so an index
        // taken from IndexOf earlier may no longer fit.
        return std::erase(m_Edges, edge) > 0;
    }

    int MepNetworkVertex::IndexOf(const MepNetworkEdge* edge) const
    {
        const auto found = std::ranges::find(m_Edges, edge);
        return found == m_Edges.end() ? -1 : static_cast<int>(found - m_Edges.begin());
    }

    bool MepNetworkVertex::HasInvalidEdge() const
    {
        // One edge without a valid curve id is enough; a vertex without edges gives false.
        return std::ranges::any_of(m_Edges, [](const MepNetworkEdge* edge) { return !edge->GetCurveId().IsValid(); });
    }

    bool MepNetworkVertex::HasReversedEdge() const
    {
        return std::ranges::any_of(m_Edges, [](const MepNetworkEdge* edge) { return edge->IsReversed(); });
    }
} // namespace tavo
