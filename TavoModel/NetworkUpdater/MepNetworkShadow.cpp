/*
 * Draws how the network would lie if the dragged element were moved, anew for each step of the
 * drag, into the shape of a transient element. Each step adds to a total, from which a graph of
 * the network is built and imagined as rebuilt; observers hear whether that order is possible, and
 * then the new shape replaces the former one. Instances and fittings must be drawn before the
 * curves, because drawing them also sets where curves end at new fittings and joins the edges at
 * needless transitions.
 */
#include "TavoModel/NetworkUpdater/MepNetworkShadow.h"

#include <algorithm>
#include <cmath>

#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/GraphicsStyle/TransientStyle.h"
#include "TavoModel/NetworkUpdater/MepNetworkFitting.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/NetworkUpdater/MepNetworkUpdater.h"
#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"
#include "TavoModel/NetworkUpdater/VertexJoints.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/NetworkUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundModel/Family.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepNetworkShadowTransformationComponent)

    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // Times one step, and reports it.
        struct StepTimer
        {
            // Timing ends in the destructor, so that the early returns of a step are measured and
            // reported as well.
            StepTimer() { UpdateNetworkShadowTimer.BeginCalculating(); }
            ~StepTimer()
            {
                UpdateNetworkShadowTimer.EndCalculating();
                UpdateNetworkShadowTimer.ReportResult();
                UpdateNetworkShadowTimer.Reset();
            }
        };

        class ShadowDrawing
        {
        public:
            ShadowDrawing(MepNetworkGraph& graph, IGraphicsElementShape& shape) : m_Graph(graph), m_Document(*graph.GetDocument()), m_Shape(shape) {}

            // Each once, also one that is joined to several others.
            void AddInstances()
            {
                // The first entry for an id wins, as try_emplace leaves an existing one alone:
                // first the plan's own moves, then the vertex that stands for the instance itself,
                // and last the vertices it is merely related to.
                std::map<ElementId, Vector3d> moves = m_Graph.GetPlan().OtherMoves;
                for (const auto& vertex : m_Graph.GetVertexs())
                    if (vertex->IsMepInstance())
                        moves.try_emplace(vertex->GetOwnerId(), GetMove(*vertex));
                for (const auto& vertex : m_Graph.GetVertexs())
                    for (const ElementId& id : vertex->GetRelatedMepInstanceIds())
                        moves.try_emplace(id, GetMove(*vertex));
                // Taken out only after all moves are gathered, or a vertex could put a deleted
                // element back.
                for (const ElementId& id : m_Graph.GetPlan().DeletedIds)
                    moves.erase(id);
                // A new fitting is drawn from its own parts, so what it replaces loses its move
                // here and isn't drawn beside it.
                for (const auto& vertex : m_Graph.GetVertexs())
                    if (const std::optional<MepNetworkFitting> fitting = GetNewFitting(m_Graph, *vertex))
                    {
                        AddNewFitting(*vertex, *fitting);
                        for (const ElementId& id : fitting->ReplacedIds)
                            moves.erase(id);
                    }
                // Gathered first and joined afterwards, because joining edges alters the graph
                // whose vertices are being walked here.
                std::vector<MepNetworkVertex*> needless;
                for (const auto& vertex : m_Graph.GetVertexs())
                    if (IsNeedlessTransition(m_Document, *vertex))
                        needless.push_back(vertex.get());
                for (MepNetworkVertex* const vertex : needless)
                {
                    moves.erase(vertex->GetOwnerId());
                    m_Graph.JoinEdgesAt(*vertex);
                }
                for (const auto& [id, move] : moves)
                    AddElement(id, Matrix4d::MakeTranslate(move));
            }

            // Relies on AddInstances having set the offsets and joined the edges. A straight curve
            // is built from the ends and section of its edge, since its length may differ from
            // that in the document. An edge with neither a round nor a rectangular section draws
            // nothing.
            void AddCurves()
            {
                for (const auto& edge : m_Graph.GetEdges())
                {
                    const Vector3d start = edge->GetStartPoint();
                    const IMepCurve* const curve = Converter::ToMepCurve(m_Document.GetElement(edge->GetCurveId()));
                    if (curve && !TavoMepCurveUtils::IsStraight(curve))
                    {
                        // A curve that isn't straight keeps its shape and is only shifted, by as
                        // much as its start moves.
                        AddElement(edge->GetCurveId(), Matrix4d::MakeTranslate(start - curve->GetStartPoint()));
                        continue;
                    }
                    const Vector3d end = edge->GetEndPoint();
                    const MepNetworkSectionData& section = edge->GetSectionData();
                    if (section.GetSectionType() == SectionType::Round)
                        m_Shape.AddChild(TavoGraphicsNodeUtils::CreateCylinder(start, end, section.GetDiameter() / 2));
                    else if (section.GetSectionType() == SectionType::Rectangular)
                        m_Shape.AddChild(TavoGraphicsNodeUtils::CreateCuboid(start, end, section.GetWidth(), section.GetHeight(), GetSectionUp(*edge)));
                }
            }

        private:
            // The way from where the element stands in the document, by its first position point,
            // to where the graph puts its vertex.
            Vector3d GetMove(const MepNetworkVertex& vertex) const
            {
                const IElement* const element = m_Document.GetElement(vertex.GetOwnerId());
                const IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
                return position ? vertex.GetPosition() - position->GetPointByIndex(0) : Warn(L"pElementPosition为空");
            }

            // The Y axis of the curve's first connector tells how a rectangular section is turned
            // about its axis; start and end alone can't. Without a connector, world Z stands in.
            Vector3d GetSectionUp(const MepNetworkEdge& edge) const
            {
                const IElement* const curve = m_Document.GetElement(edge.GetCurveId());
                const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(curve);
                return connectors.empty() || !connectors.front() ? Vector3d::UnitZ : connectors.front()->GetCoordinate().GetY();
            }

            void AddElement(const ElementId& id, const Matrix4d& placement)
            {
                const IElement* const element = m_Document.GetElement(id);
                const IGraphicsElementShape* const shape = element ? element->GetElementModelShape()->GetGraphicsElementShape() : nullptr;
                if (!shape)
                    return;
                OwnerPtr<IGraphicsNodeGroup> group = IGraphicsNodeGroup::Create();
                // References to other graphics are resolved and plain nodes are cloned, so the
                // group can be transformed without touching what the document shows.
                for (int i = 0; i < shape->GetChildrenCount(); ++i)
                    if (const auto* const reference = ObjectCast<IGraphicsElementShapeReference>(shape->GetChild(i)))
                        group->AddChild(MepGrepUtils::GetTransformedTargetElementGGroup(&m_Document, reference));
                    else if (shape->GetChild(i))
                        group->AddChild(shape->GetChild(i)->Clone());
                group->Transform(placement);
                m_Shape.AddChild(std::move(group));
            }

            // Its curves end at it.
            void AddNewFitting(const MepNetworkVertex& vertex, const MepNetworkFitting& fitting)
            {
                for (const auto& [grep, placement] : fitting.Parts)
                {
                    OwnerPtr<IGraphicsNode> graphics = grep->Graphics->Clone();
                    graphics->Transform(placement);
                    m_Shape.AddChild(std::move(graphics));
                }
                // The graph keeps curve ends as offsets from the vertex: with the vertex at x =
                // 1000 and the fitting's end for a curve at x = 1150, the offset is 150. An edge
                // may start or end here, so the side is looked up. One that the fitting names no
                // end for keeps its offsets.
                for (MepNetworkEdge* const edge : vertex.GetEdges())
                    if (const auto end = fitting.CurveEnds.find(edge); end == fitting.CurveEnds.end())
                        continue;
                    else if (edge->GetStartVertex() == &vertex)
                        edge->SetStartOffset(end->second - vertex.GetPosition());
                    else
                        edge->SetEndOffset(end->second - vertex.GetPosition());
            }

            MepNetworkGraph& m_Graph;
            const IDocument& m_Document;
            IGraphicsElementShape& m_Shape;
        };
    } // namespace

    IElement* MepNetworkShadowTransformationComponent::CreateElementShadow(IDocument* document, const ElementId& sourceId)
    {
        const IElement* const source = document->GetElement(sourceId);
        if (!source || (!Converter::ToMepCurve(source) && !Converter::ToMepInstance(source)) || Converter::ToWire(source))
            return nullptr;
        const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(source);
        // Only the direct partners of the source are looked at; a wire farther along the network
        // doesn't prevent a shadow.
        const auto isWired = [](const IConnector* connector) { return connector && Converter::ToWire(connector->GetConnectedElement()); };
        if (!ConnectorUtils::HasConnectedConnector(source) || std::ranges::any_of(connectors, isWired))
            return nullptr;
        IPureGraphicsElement* const pShadowElement =
            IPureGraphicsElement::Create(document, IGraphicsElementShape::Create(GraphicsRenderLayer::Transient), TransientElement);
        if (!pShadowElement)
            return Warn(L"pShadowElement为空");
        auto component = std::make_unique<MepNetworkShadowTransformationComponent>();
        // The source is kept by id and looked up at each step, so a source that is gone by then is
        // noticed.
        component->m_SourceElementId = sourceId;
        pShadowElement->SetElementTransformationComponent(std::move(component));
        return pShadowElement;
    }

    bool MepNetworkShadowTransformationComponent::Translate(const IElementMoveContext& context)
    {
        const StepTimer timer;
        // Checked before the step is added: one infinite or NaN step in the sum would spoil each
        // later one.
        if (!std::isfinite(context.GetMoveVector().GetLength()))
            return false;
        // The source doesn't move in the document during the drag, so the steps have to be summed:
        // after 10, 5 and 20 along X, the network is drawn as moved by 35.
        AssignField(this, m_TotalMoveVector, m_TotalMoveVector + context.GetMoveVector());
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        IDocument* const pDoc = m_OwnerElement->GetDocument();
        if (!pDoc)
            return Warn(L"pDoc为空");
        const IElement* const pSourceElement = pDoc->GetElement(m_SourceElementId);
        if (!pSourceElement)
        {
            // Without its source there is nothing to draw, and an empty shape keeps the drawing of
            // the last step from staying on screen.
            m_OwnerElement->GetElementModelShape()->SetGraphicsElementShape(IGraphicsElementShape::Create(GraphicsRenderLayer::Transient));
            return Warn(L"pSourceElement为空");
        }
        const auto* const pMepNetworkUpdater = static_cast<const MepNetworkUpdater*>(IMepNetworkUpdater::Get(pDoc));
        if (!pMepNetworkUpdater)
            return Warn(L"pMepNetworkUpdater为空");

        // Built afresh from the document and the total move, so nothing from an earlier step is
        // carried into this one.
        MepNetworkGraph graph(pDoc);
        MepNetworkMouseStatus status;
        {
            const ruk::PerformanceTimerScope scope(InitGraphTimer, false);
            // A refusal doesn't end the step. Its text goes to the observers, and what the graph
            // holds is still drawn.
            const std::optional<RefusalReason> refusal =
                graph.InitAfterMove({pSourceElement}, NetworkUtils::GetRealMove(pDoc, m_SourceElementId, m_TotalMoveVector));
            status.IsNetworkValid = !refusal;
            status.Reason = refusal ? refusal->Text : L"";
            graph.ImaginaryRebuild();
        }
        pMepNetworkUpdater->NotifyMouseStatus(status);

        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Transient);
        shape->SetElementId(m_OwnerElement->GetElementId());
        {
            const ruk::PerformanceTimerScope scope(InitGrepStyleTimer, false);
            shape->SetGraphicsStyleId(GetTransientStyleId(pDoc, Color(0, 0, 0, 255), 0.3));
        }
        ShadowDrawing drawing(graph, *shape);
        {
            const ruk::PerformanceTimerScope scope(GenerateGraphicsMepInstanceTimer, false);
            drawing.AddInstances();
        }
        {
            const ruk::PerformanceTimerScope scope(GenerateGraphicsMepCurveTimer, false);
            drawing.AddCurves();
        }
        m_OwnerElement->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
        return true;
    }
} // namespace tavo
