// A place of the network where curves end: a fitting, a transition between two curves, a device, or a free end.
#pragma once

#include <vector>

#include "ZundFoundation/Identity.h"
#include "ZundMath/Vector.h"

namespace tavo
{
    class MepNetworkEdge;

    enum class MepNetworkVertexType : uint32_t
    {
        Fitting = 0,
        Transition = 1,
        Device = 2,
        CurveEnd = 3
    };

    class MepNetworkVertex
    {
    public:
        MepNetworkVertex(MepNetworkVertexType type, const zund::Vector3d& position, const zund::ElementId& ownerId)
            : m_Type(type), m_Position(position), m_OwnerId(ownerId)
        {
        }

        MepNetworkVertexType GetType() const { return m_Type; }
        void SetType(MepNetworkVertexType type) { m_Type = type; }
        const zund::Vector3d& GetPosition() const { return m_Position; }
        void SetPosition(const zund::Vector3d& position) { m_Position = position; }
        const zund::ElementId& GetOwnerId() const { return m_OwnerId; } // of a free end its curve; none where two curves are joined bare
        const std::vector<zund::ElementId>& GetRelatedMepInstanceIds() const { return m_RelatedMepInstanceIds; }
        void SetRelatedMepInstanceIds(std::vector<zund::ElementId> ids) { m_RelatedMepInstanceIds = std::move(ids); }

        // Whether what stands there no longer suits its curves, and one that does takes its place.
        bool NeedsNewFitting() const { return m_NeedsNewFitting; }
        void SetNeedsNewFitting(bool needsNewFitting) { m_NeedsNewFitting = needsNewFitting; }

        const std::vector<MepNetworkEdge*>& GetEdges() const { return m_Edges; }
        void SetEdges(std::vector<MepNetworkEdge*> edges) { m_Edges = std::move(edges); } // for another order
        bool AddEdge(MepNetworkEdge* edge);                                               // false when it is there
        bool RemoveEdge(const MepNetworkEdge* edge);
        int IndexOf(const MepNetworkEdge* edge) const; // -1 when it is not there
        bool HasInvalidEdge() const;                   // one that has no curve yet
        bool HasReversedEdge() const;

        bool IsFitting() const { return m_Type == MepNetworkVertexType::Fitting || m_Type == MepNetworkVertexType::Transition; }
        bool IsTransition() const { return m_Type == MepNetworkVertexType::Transition; }
        bool IsDevice() const { return m_Type == MepNetworkVertexType::Device; }
        bool IsMepInstance() const { return m_Type != MepNetworkVertexType::CurveEnd; }
        bool IsCurveEnd() const { return m_Type == MepNetworkVertexType::CurveEnd; }

    private:
        friend class MepNetworkEdge;  // splits itself
        friend class MepNetworkGraph; // finds vertices by their owners

        MepNetworkVertexType m_Type;
        zund::Vector3d m_Position;
        zund::ElementId m_OwnerId;
        std::vector<zund::ElementId> m_RelatedMepInstanceIds; // the owner, and what is joined to it without a curve between
        std::vector<MepNetworkEdge*> m_Edges;
        bool m_NeedsNewFitting = false;
    };
} // namespace tavo
