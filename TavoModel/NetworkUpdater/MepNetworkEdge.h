// A curve of the network, from the vertex at its start to the one at its end.
#pragma once

#include "TavoModel/NetworkUpdater/MepNetworkSectionData.h"
#include "TavoModel/NetworkUpdater/MepNetworkVertex.h"
#include "ZundGeometry/Curves.h"
#include "ZundGraphics/GraphicsNodes.h"

namespace tavo
{
    class MepNetworkEdge
    {
    public:
        // Graphs attach the edge to its vertices. Both are there always.
        MepNetworkEdge(MepNetworkVertex* start, MepNetworkVertex* end, const MepNetworkSectionData& section, const zund::ElementId& curveId, bool isReversed)
            : m_StartVertex(start), m_EndVertex(end), m_SectionData(section), m_CurveId(curveId), m_IsReversed(isReversed)
        {
        }

        MepNetworkVertex* GetStartVertex() const { return m_StartVertex; }
        void SetStartVertex(MepNetworkVertex* vertex) { m_StartVertex = vertex; }
        MepNetworkVertex* GetEndVertex() const { return m_EndVertex; }
        void SetEndVertex(MepNetworkVertex* vertex) { m_EndVertex = vertex; }
        bool HasVertex(const MepNetworkVertex* vertex) const { return m_StartVertex == vertex || m_EndVertex == vertex; }
        MepNetworkVertex* GetOtherVertex(const MepNetworkVertex* vertex) const { return m_StartVertex == vertex ? m_EndVertex : m_StartVertex; }
        const zund::Vector3d& GetStartOffset() const { return m_StartOffset; }
        void SetStartOffset(const zund::Vector3d& offset) { m_StartOffset = offset; }
        const zund::Vector3d& GetEndOffset() const { return m_EndOffset; }
        void SetEndOffset(const zund::Vector3d& offset) { m_EndOffset = offset; }
        const MepNetworkSectionData& GetSectionData() const { return m_SectionData; }
        void SetSectionData(const MepNetworkSectionData& section) { m_SectionData = section; }
        void TakeOver(const MepNetworkEdge& model);                               // its type and sizes
        const zund::ElementId& GetCurveId() const { return m_CurveId; }           // invalid while there is no curve yet
        const zund::ElementId& GetModelCurveId() const { return m_ModelCurveId; } // whose type and sizes it takes over; invalid when it keeps its own
        bool IsReversed() const { return m_IsReversed; }                          // the curve points through what it is joined to
        void SetReversed(bool isReversed) { m_IsReversed = isReversed; }

        // Along the curve's own axis, which needn't meet the middle of what it ends at.
        zund::Vector3d GetStartPoint() const { return m_StartVertex->GetPosition() + m_StartOffset; }
        zund::Vector3d GetEndPoint() const { return m_EndVertex->GetPosition() + m_EndOffset; }
        zund::Vector3d GetDirection() const;
        zund::Vector3d GetWayOut(const MepNetworkVertex& vertex) const; // away from that end
        double GetLength() const;
        bool IsPointOnEdge(const zund::Vector3d& point) const; // or on the line beyond its ends
        zund::OwnerPtr<zund::ILine3d> ToLine(bool reverse) const;
        zund::OwnerPtr<zund::IGraphicsLine> ToGraphicsLine(bool reverse) const;

        // This edge ends at the vertex from now on, which keeps no other edges; the rest is handed out. Empty at the edge's own ends.
        zund::OwnerPtr<MepNetworkEdge> SplitAt(MepNetworkVertex* vertex);
        void GoOnAs(const MepNetworkEdge& next, const MepNetworkVertex& vertex); // past the vertex where both end

    private:
        MepNetworkVertex* m_StartVertex;
        zund::Vector3d m_StartOffset; // from the vertex to where the curve begins
        MepNetworkVertex* m_EndVertex;
        zund::Vector3d m_EndOffset;
        MepNetworkSectionData m_SectionData;
        zund::ElementId m_CurveId;
        zund::ElementId m_ModelCurveId;
        bool m_IsReversed;
    };
} // namespace tavo
