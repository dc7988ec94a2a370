/*
 * Puts a short extra curve into the network where curves meet at an angle that one fitting can't
 * serve. The factory is asked for centre lines at a vertex; when it returns one more than there
 * are curves, the line parallel to none of them is the extra one. One curve is then split there,
 * and the old vertex and a new one come to stand at the two ends of that line.
 */
#include "TavoModel/NetworkUpdater/ExtraCurves.h"

#include <algorithm>

#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/ITavoFittingConnectFactory.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    std::optional<std::vector<OwnerPtr<ILine3d>>> AskConnectFactory(IDocument& document, const MepNetworkVertex& vertex)
    {
        ITavoFittingConnectFactory* const factory = CloseAutoConnectInUpdateNetwork.IsOn ? nullptr : ITavoFittingConnectFactory::Get();
        const std::vector<MepNetworkEdge*>& edges = vertex.GetEdges();
        // No value means that the factory wasn't asked, whereas an empty list is an answer of its
        // own.
        if (!factory || !vertex.NeedsNewFitting() || (edges.size() != 2 && edges.size() != 3))
            return std::nullopt;
        const double cosine = edges.front()->GetWayOut(vertex).Dot(edges.back()->GetWayOut(vertex));
        // Two curves that leave at 60 degrees give 0.5 and are passed on; at 90 or 120 degrees
        // they give 0 or -0.5 and are not. For a tee the last edge is the branch, and a slant to
        // either side counts: 45 and 135 degrees both pass, 90 doesn't.
        if (edges.size() == 2 ? cosine <= Constants::DOUBLE_EPS : std::abs(cosine) <= Constants::DOUBLE_EPS)
            return std::nullopt;
        std::vector<OwnerPtr<ILine3d>> axes;
        std::vector<ITavoFittingConnectFactory::CurveEnd> ends;
        for (const MepNetworkEdge* const edge : edges)
        {
            const Vector3d farEnd = edge->GetStartVertex() == &vertex ? edge->GetEndPoint() : edge->GetStartPoint();
            axes.push_back(ILine3d::Create(vertex.GetPosition(), farEnd));
            // The ends hold bare pointers to the lines, so the axes have to live until the factory
            // has been called. Growth of the vector moves the owning pointers, not the lines.
            ends.emplace_back(Converter::ToMepCurve(document.GetElement(edge->GetCurveId())), axes.back().get());
        }
        std::vector<OwnerPtr<ILine3d>> lines;
        if (ends.size() == 2)
            factory->ConnectTwo(lines, ends[0], ends[1]);
        else
            factory->ConnectThree(lines, ends[0], ends[1], ends[2]);
        return lines;
    }

    // An elbow is left by its first curve through the extra one, a tee by its branch.
    void MepNetworkGraph::ImaginaryRebuild()
    {
        for (size_t i = 0; i < m_Vertices.size(); ++i) // new ones join them
        {
            MepNetworkVertex& vertex = *m_Vertices[i];
            const auto lines = AskConnectFactory(*m_pDocument, vertex);
            // A copy, because splitting and adding vertices may change the list at the vertex.
            const std::vector<MepNetworkEdge*> edges = vertex.GetEdges();
            // Three lines for an elbow, four for a tee; with another count there is no extra curve
            // to put in.
            if (!lines || lines->size() != edges.size() + 1)
                continue;
            const auto extra = std::ranges::find_if(*lines, [&](const OwnerPtr<ILine3d>& line) {
                return line && std::ranges::none_of(edges, [&](const MepNetworkEdge* edge) {
                           return Vector3dUtils::IsParallel(line->GetEndPoint() - line->GetStartPoint(), edge->GetDirection(), Constants::DOUBLE_EPS);
                       });
            });
            if (extra == lines->end())
                continue;
            Vector3d onFirst = (*extra)->GetStartPoint();
            Vector3d beyond = (*extra)->GetEndPoint();
            // The extra line may run either way, so its ends are sorted here: onFirst lies on the
            // first curve, beyond on the other one.
            if (!edges.front()->IsPointOnEdge(onFirst))
                std::swap(onFirst, beyond);
            const bool isElbow = edges.size() == 2;
            MepNetworkEdge& left = isElbow ? *edges.front() : *edges.back();
            MepNetworkVertex* const added = AddVertex(MepNetworkVertexType::Fitting, isElbow ? onFirst : beyond, {});
            // Split before the vertex is moved: the new vertex lies on the curve as it runs now,
            // and would be off it once the vertex had gone to the other end of the extra line.
            OwnerPtr<MepNetworkEdge> rest = left.SplitAt(added);
            if (!rest)
                continue;
            rest->TakeOver(left);
            // The piece between the two vertices now runs along the extra line, as they stand at
            // its two ends.
            vertex.SetPosition(isElbow ? beyond : onFirst);
            added->SetNeedsNewFitting(true);
            m_Edges.push_back(std::move(rest));
        }
    }
} // namespace tavo
