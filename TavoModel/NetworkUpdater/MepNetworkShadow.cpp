#include "TavoModel/NetworkUpdater/MepNetworkShadow.h"

#include <algorithm>
#include <cmath>

#include "TavoModel/DebugModes.h"
#include "TavoModel/GraphicsStyle/TransientStyle.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/NetworkUpdater/MepNetworkUpdater.h"
#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/NetworkUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundModel/Family.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepNetworkShadowTransformationComponent)

    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr double AngleTolerance = TavoConstants::TavoAngleRadianTolerance;

        // Times one step, and reports it.
        struct StepTimer
        {
            StepTimer() { UpdateNetworkShadowTimer.BeginCalculating(); }
            ~StepTimer()
            {
                UpdateNetworkShadowTimer.EndCalculating();
                UpdateNetworkShadowTimer.ReportResult();
                UpdateNetworkShadowTimer.Reset();
            }
        };

        // Of the edge, away from the vertex.
        Vector3d GetWayOut(const MepNetworkEdge& edge, const MepNetworkVertex& vertex)
        {
            return edge.GetStartVertex() == &vertex ? edge.GetDirection() : -edge.GetDirection();
        }

        // Directions in which a fitting has a connector, but its curve lies on the other side: there the fitting turns round.
        std::vector<Vector3d> GetTurnedDirections(const MepNetworkVertex& vertex, const IElement& fitting)
        {
            std::vector<Vector3d> connectors;
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&fitting))
                if (connector)
                    connectors.push_back(connector->GetCoordinate().GetZ());
            const auto isEdgeAlong = [&](const Vector3d& direction) {
                return std::ranges::any_of(vertex.GetEdges(), [&](const MepNetworkEdge* edge) {
                    return Vector3dUtils::GetAngle(GetWayOut(*edge, vertex), direction) <= TavoConstants::MaxJointAngle;
                });
            };
            std::vector<Vector3d> turned;
            for (const Vector3d& direction : connectors)
                if (!isEdgeAlong(direction) && isEdgeAlong(-direction) && std::ranges::all_of(connectors, [&](const Vector3d& other) {
                        return &other == &direction || std::abs(other.Dot(direction)) < AngleTolerance;
                    }))
                    turned.push_back(direction);
            return turned;
        }

        class ShadowDrawing
        {
        public:
            ShadowDrawing(const MepNetworkGraph& graph, IGraphicsElementShape& shape) : m_Graph(graph), m_Document(*graph.GetDocument()), m_Shape(shape) {}

            // Each once, also one that is joined to several others.
            void AddInstances()
            {
                std::map<ElementId, Matrix4d> placements;
                for (const auto& vertex : m_Graph.GetVertexs())
                    if (vertex->IsMepInstance())
                        placements.try_emplace(vertex->GetOwnerId(), GetPlacement(*vertex, true));
                for (const auto& vertex : m_Graph.GetVertexs())
                    for (const ElementId& id : vertex->GetRelatedMepInstanceIds())
                        placements.try_emplace(id, GetPlacement(*vertex, false));
                for (const ElementId& id : m_Graph.GetDeletedIds())
                    placements.erase(id);
                for (const auto& [id, placement] : placements)
                    AddInstance(id, placement);
                for (const auto& vertex : m_Graph.GetVertexs())
                    if (vertex->NeedsNewFitting())
                        AddNewFitting(*vertex);
            }

            void AddCurves()
            {
                for (const auto& edge : m_Graph.GetEdges())
                {
                    const Vector3d start = edge->GetStartPoint() + GetTurn(*edge, *edge->GetStartVertex());
                    const Vector3d end = edge->GetEndPoint() + GetTurn(*edge, *edge->GetEndVertex());
                    const MepNetworkSectionData& section = edge->GetSectionData();
                    if (section.GetSectionType() == SectionType::Round)
                        m_Shape.AddChild(TavoGraphicsNodeUtils::CreateCylinder(start, end, section.GetDiameter() / 2));
                    else if (section.GetSectionType() == SectionType::Rectangular)
                        m_Shape.AddChild(TavoGraphicsNodeUtils::CreateCuboid(start, end, section.GetWidth(), section.GetHeight(),
                                                                             TavoFittingGrepFactory::GetSectionUp(m_Document, *edge)));
                }
            }

        private:
            Matrix4d GetPlacement(const MepNetworkVertex& vertex, bool isTurning) const
            {
                const IElement* const element = m_Document.GetElement(vertex.GetOwnerId());
                const IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
                if (!position)
                    return Warn(L"pElementPosition为空");
                Matrix4d placement = Matrix4d::MakeTranslate(vertex.GetPosition() - position->GetPointByIndex(0));
                if (isTurning && vertex.IsFitting())
                    for (const Vector3d& direction : GetTurnedDirections(vertex, *element))
                        placement *= Matrix4d::MakeMirror(vertex.GetPosition(), direction);
                return placement;
            }

            void AddInstance(const ElementId& id, const Matrix4d& placement)
            {
                const IElement* const element = m_Document.GetElement(id);
                const IGraphicsElementShape* const shape = element ? element->GetElementModelShape()->GetGraphicsElementShape() : nullptr;
                if (!shape)
                    return;
                OwnerPtr<IGraphicsNodeGroup> group = IGraphicsNodeGroup::Create();
                for (int i = 0; i < shape->GetChildrenCount(); ++i)
                    if (const auto* const reference = ObjectCast<IGraphicsElementShapeReference>(shape->GetChild(i)))
                        group->AddChild(MepGrepUtils::GetTransformedTargetElementGGroup(&m_Document, reference));
                    else if (shape->GetChild(i))
                        group->AddChild(shape->GetChild(i)->Clone());
                group->Transform(placement);
                m_Shape.AddChild(std::move(group));
            }

            // Also says where its curves end.
            void AddNewFitting(const MepNetworkVertex& vertex)
            {
                const auto* const type = ObjectCast<IInstanceType>(m_Document.GetElement(m_Graph.GetNewFittingTypeId(vertex)));
                std::vector<Coordinate3d> connectorFrames;
                OwnerPtr<IGraphicsNodeGroup> graphics = type ? TavoFittingGrepFactory::Get()->GetFittingGRep(type, &vertex, connectorFrames) : nullptr;
                if (!graphics)
                    return;
                graphics->Transform(TavoFittingGrepFactory::GetFittingFrame(vertex).GetWorldMatrix());
                m_Shape.AddChild(std::move(graphics));
                std::vector<Vector3d> offsets;
                for (size_t i = 0; i < vertex.GetEdges().size(); ++i)
                    offsets.push_back(GetWayOut(*vertex.GetEdges()[i], vertex) * connectorFrames[i].GetOrigin().GetLength());
                for (size_t i = 0; i < offsets.size(); ++i)
                    if (MepNetworkEdge& edge = *vertex.GetEdges()[i]; edge.GetStartVertex() == &vertex)
                        edge.SetStartOffset(offsets[i]);
                    else
                        edge.SetEndOffset(offsets[i]);
            }

            // From the connector as it is now to where it is once the fitting has turned round.
            Vector3d GetTurn(const MepNetworkEdge& edge, const MepNetworkVertex& vertex) const
            {
                if (!edge.IsReversed() || !vertex.IsFitting())
                    return {};
                const Vector3d wayOut = GetWayOut(edge, vertex);
                const Vector3d end = edge.GetStartVertex() == &vertex ? edge.GetStartOffset() : edge.GetEndOffset();
                return wayOut * (-2 * std::min(0.0, end.Dot(wayOut)));
            }

            const MepNetworkGraph& m_Graph;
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
        const auto isWired = [](const IConnector* connector) { return connector && Converter::ToWire(connector->GetConnectedElement()); };
        if (!ConnectorUtils::HasConnectedConnector(source) || std::ranges::any_of(connectors, isWired))
            return nullptr;
        IPureGraphicsElement* const pShadowElement =
            IPureGraphicsElement::Create(document, IGraphicsElementShape::Create(GraphicsRenderLayer::Transient), TransientElement);
        if (!pShadowElement)
            return Warn(L"pShadowElement为空");
        auto component = std::make_unique<MepNetworkShadowTransformationComponent>();
        component->m_SourceElementId = sourceId;
        pShadowElement->SetElementTransformationComponent(std::move(component));
        return pShadowElement;
    }

    bool MepNetworkShadowTransformationComponent::Translate(const IElementMoveContext& context)
    {
        const StepTimer timer;
        if (!std::isfinite(context.GetMoveVector().GetLength()))
            return false;
        AssignField(this, m_TotalMoveVector, m_TotalMoveVector + context.GetMoveVector());
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        IDocument* const pDoc = m_OwnerElement->GetDocument();
        if (!pDoc)
            return Warn(L"pDoc为空");
        const IElement* const pSourceElement = pDoc->GetElement(m_SourceElementId);
        if (!pSourceElement)
        {
            m_OwnerElement->GetElementModelShape()->SetGraphicsElementShape(IGraphicsElementShape::Create(GraphicsRenderLayer::Transient));
            return Warn(L"pSourceElement为空");
        }
        const auto* const pMepNetworkUpdater = static_cast<const MepNetworkUpdater*>(IMepNetworkUpdater::Get(pDoc));
        if (!pMepNetworkUpdater)
            return Warn(L"pMepNetworkUpdater为空");

        MepNetworkGraph graph(pDoc);
        MepNetworkMouseStatus status;
        {
            const ruk::PerformanceTimerScope scope(InitGraphTimer, false);
            status.IsNetworkValid =
                graph.InitAfterMove({pSourceElement}, NetworkUtils::GetRealMove(pDoc, m_SourceElementId, m_TotalMoveVector), &status.Reason);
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
