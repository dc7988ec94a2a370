#include "TavoModel/LinkView/LinkedModelView.h"
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundGeometry/Algorithms.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;
        constexpr double Quarter = Constants::MATH_PI_4; // the angle between a symbol's direction and where its arcs begin

        // Draws in the plane through the centre.
        class SymbolDrawing
        {
        public:
            SymbolDrawing(const Coordinate3d& plane, const Vector3d& centre) : m_Plane(plane), m_Centre(centre) {}

            void AddArc(double radius, double startAngle, double endAngle, const GraphicsNodeId& id = GraphicsNodeId())
            {
                Add(IArc3d::Create(m_Centre, m_Plane.GetX(), m_Plane.GetY(), radius, startAngle, endAngle, true).get(), id);
            }
            void AddCircle(double radius, const GraphicsNodeId& id = GraphicsNodeId()) { AddArc(radius, 0, Constants::MATH_2PI, id); }
            // Through the centre, from one distance along the direction to another.
            void AddLine(const Vector2d& direction, double from, double to, const GraphicsNodeId& id = GraphicsNodeId())
            {
                const Vector3d along = m_Plane.GetX() * direction.GetX() + m_Plane.GetY() * direction.GetY();
                Add(ILine3d::Create(m_Centre + along * from, m_Centre + along * to).get(), id);
            }
            // What picks the symbol as a whole.
            void AddDisk(double radius, const Vector3d& normal)
            {
                OwnerPtr<IGraphicsBRepBody> disk = TavoGraphicsNodeUtils::CreateCircle(m_Centre, radius, normal);
                for (int i = 0; disk && i < disk->GetEdgeCount(); ++i)
                    disk->GetEdge(i)->SetDisplayState(GraphicsDisplayState::Hidden);
                m_Group->AddChild(std::move(disk));
            }
            OwnerPtr<IGraphicsNodeGroup> Finish() { return std::move(m_Group); }

        private:
            void Add(const ICurve3d* curve, const GraphicsNodeId& id)
            {
                OwnerPtr<IGraphicsCurve3d> node = IGraphicsCurve3d::Create(curve);
                if (!node)
                    return void(Warn(L"opGCurve为空"));
                node->SetGraphicsNodeId(id);
                m_Group->AddChild(std::move(node));
            }

            Coordinate3d m_Plane;
            Vector3d m_Centre;
            OwnerPtr<IGraphicsNodeGroup> m_Group = IGraphicsNodeGroup::Create();
        };

        void DrawElbow(SymbolDrawing& drawing, const Vector2d& direction, double radius, const GraphicsNodeId& id, bool isOpen)
        {
            const double angle = Vector2dUtils::GetAngle(Vector2d::UnitX, direction);
            if (isOpen)
                drawing.AddArc(radius, angle + Quarter, angle - Quarter, id);
            else
                drawing.AddCircle(radius);
            drawing.AddLine(direction, 0, radius);
        }

        void DrawTee(SymbolDrawing& drawing, const Vector2d& direction, double radius, bool isOpen)
        {
            const double angle = Vector2dUtils::GetAngle(Vector2d::UnitX, direction);
            if (isOpen)
            {
                drawing.AddArc(radius, angle + Quarter, angle + 3 * Quarter);
                drawing.AddArc(radius, angle - 3 * Quarter, angle - Quarter);
            }
            else
                drawing.AddCircle(radius);
            drawing.AddLine(direction, -radius, radius);
        }

        const std::vector<OwnerPtr<IConnector>>* GetConnectorsOf(const IPipeFitting& fitting, size_t count)
        {
            const IConnectorManager* const pConnectorManager = fitting.GetConnectorManager();
            if (!pConnectorManager)
                return Warn(L"pConnectorManager为空");
            const auto& connectors = pConnectorManager->GetConnectors();
            if (connectors.size() != count)
                return Warn(count == 2 ? L"弯头连接点不是两个？" : L"T形三通连接点不是三个？");
            for (const auto& connector : connectors)
                if (!connector)
                    return Warn(L"pConnector为空");
            return &connectors;
        }
    } // namespace

    bool MepCurveGeometryUtils::IsInModelViewRange(const IModelView* view, double height)
    {
        if (!view)
            return Warn(L"pModelView为空"), true;
        if (view->GetViewKind() != 1 || view->GetViewType() != IModelView::PlanViewType)
            return true;
        double top = Constants::MATH_INFINITY;
        double bottom = Constants::MATH_NEGINFINITY;
        view->GetViewRangeTopOffset(top);
        view->GetViewRangeBottomOffset(bottom);
        const double base = view->GetOrigin().GetZ();
        return !MathUtils::IsLessThan(height, base + bottom, Eps) && !MathUtils::IsGreaterThan(height, base + top, Eps);
    }

    const IConnector* MepCurveGeometryUtils::GetPresentConnector(const IModelView* view, const IConnectorManager* connectors)
    {
        if (!view)
            return Warn(L"pModelView为空");
        if (!connectors)
            return Warn(L"pConnectorManager为空");
        const auto& all = connectors->GetConnectors();
        if (all.size() != 2)
            return nullptr;
        const IConnector* first = all[0].get();
        const IConnector* second = all[1].get();
        if (!first)
            return Warn(L"opConnectors[0]为空");
        if (!second)
            return Warn(L"opConnectors[1]为空");
        const auto getHeight = [](const IConnector* connector) { return connector->GetCoordinate().GetOrigin().GetZ(); };
        if (first->IsConnected() && second->IsConnected() && !MathUtils::IsGreaterThan(getHeight(first), getHeight(second), Eps))
            std::swap(first, second); // the upper one
        for (const IConnector* const connector : {first, second})
            if (connector->IsConnected() && IsInModelViewRange(GetLinkedModelView(connector->GetOwnerElement(), view), getHeight(connector)))
                return connector;
        return nullptr;
    }

    void MepCurveGeometryUtils::GetPipeAscendDescentSymbolDirection(const IModelView* view, const IPipe* pipe, bool& isAscend, bool& isElbow, bool& isTee,
                                                                    Vector3d& direction)
    {
        if (!view)
            return void(Warn(L"pModelView为空"));
        if (!pipe)
            return void(Warn(L"pPipe为空"));
        const OwnerPtr<IPlane> opWorkPlane = view->GetWorkPlane();
        if (!opWorkPlane)
            return void(Warn(L"opWorkPlane为空"));
        const IConnector* const connector = GetPresentConnector(view, pipe->GetConnectorManager());
        if (!connector)
            return;
        const IElement* const pConnectedElement = connector->GetConnectedElement();
        if (!pConnectedElement)
            return void(Warn(L"pConnectedElement为空"));
        const IPipeFitting* const fitting = TavoAndZundElementConverter::ToPipeFitting(pConnectedElement);
        if (!fitting)
            return;
        const double angle = Vector3dUtils::GetAngle(connector->GetCoordinate().GetZ(), opWorkPlane->GetNormal());
        if (MathUtils::IsEqual(angle, Constants::MATH_PI, TavoConstants::TavoAngleRadianTolerance))
            isAscend = true;
        if (fitting->GetFittingPartType() == FittingPartType::Elbow)
        {
            isElbow = true;
            direction = GetElbowDirection(fitting, connector->GetConnectedConnectorId());
        }
        else if (fitting->GetFittingPartType() == FittingPartType::Tee)
        {
            isTee = true;
            direction = GetTDirection(fitting);
        }
    }

    Vector3d MepCurveGeometryUtils::GetElbowDirection(const IPipeFitting* fitting, int32_t connectorId)
    {
        if (!fitting)
            return Warn(L"pPipe为空");
        if (fitting->GetFittingPartType() != FittingPartType::Elbow)
            return Warn(L"不是弯头");
        if (connectorId != 0 && connectorId != 1)
            return Warn(L"弯头连接点Id不正确");
        const auto* const connectors = GetConnectorsOf(*fitting, 2);
        return connectors ? (*connectors)[static_cast<size_t>(1 - connectorId)]->GetCoordinate().GetZ() : Vector3d();
    }

    Vector3d MepCurveGeometryUtils::GetTDirection(const IPipeFitting* fitting)
    {
        if (!fitting)
            return Warn(L"pPipe为空");
        if (fitting->GetFittingPartType() != FittingPartType::Tee)
            return Warn(L"不是T形三通");
        const auto* const connectors = GetConnectorsOf(*fitting, 3);
        if (!connectors)
            return {};
        return ((*connectors)[1]->GetCoordinate().GetZ() - (*connectors)[0]->GetCoordinate().GetZ()).Normalize();
    }

    Vector3d MepCurveGeometryUtils::GetCanSeePoint(const IModelView* view, const IMepCurve* curve)
    {
        if (!curve)
            return Warn(L"pMepCurve为空");
        if (!view)
            return Warn(L"pModelView为空");
        const Vector3d start = curve->GetStartPoint();
        const Vector3d end = curve->GetEndPoint();
        const Vector3d middle = (start + end) * 0.5;
        if (view->GetViewType() != IModelView::SectionViewType)
            return middle;
        const OwnerPtr<IPlane> opPlane = view->GetWorkPlane();
        if (!opPlane)
            return Warn(L"opPlane为空"), middle;
        const OwnerPtr<ILine3d> opLine3d = ILine3d::Create(start, end);
        if (!opLine3d)
            return Warn(L"opLine3d为空"), middle;
        std::vector<OwnerPtr<ICurveSurfaceIntersection>> crossings;
        if (AlgorithmIntersect::Intersect(opLine3d.get(), opPlane.get(), crossings, Constants::DISTANCE_ITERATION_EPS))
            return opLine3d->GetPointByParameter(crossings.front()->GetCurveParameter());
        double depth = 0;
        if (!view->GetViewDepth(depth))
            return middle;
        for (const Vector3d& point : {start, end})
            if (MathUtils::IsLessThan(std::abs((point - opPlane->GetOrigin()).Dot(opPlane->GetNormal())), depth, Eps))
                return point;
        return middle;
    }

    OwnerPtr<IGraphicsNodeGroup> MepCurveGeometryUtils::CreatePipeVerticalGNodeGroup(const GRepNodeIdManager* ids, const IModelView* view, const IPipe* pipe,
                                                                                     const Vector3d& centre, double diameter)
    {
        if (!ids)
            return Warn(L"pGRepNodeIdManager为空");
        if (!view)
            return Warn(L"pModelView为空");
        if (!pipe)
            return Warn(L"pPipe为空");
        bool isAscend = false;
        bool isElbow = false;
        bool isTee = false;
        Vector3d direction;
        GetPipeAscendDescentSymbolDirection(view, pipe, isAscend, isElbow, isTee, direction);
        const OwnerPtr<IPlane> opWorkPlane = view->GetWorkPlane();
        if (!opWorkPlane)
            return Warn(L"opWorkPlane为空");
        const IPipingSystemType* const pPipingSystemType = MepSystemUtils::GetPipingSystemTypeBySystemId(pipe->GetDocument(), pipe->GetMepSystemId());
        if (!pPipingSystemType)
            return Warn(L"pPipingSystemType为空");

        const Coordinate3d plane = opWorkPlane->GetCoordinate3d();
        const double radius = diameter / 2;
        const Vector2d inPlane = Vector2d(direction.Dot(plane.GetX()), direction.Dot(plane.GetY())).Normalize();
        const bool hasDirection = inPlane.GetLength() > 0.5; // none where the riser itself is the tee's main run
        int32_t symbol = 0;
        if (!isAscend && hasDirection)
            symbol = isElbow ? static_cast<int32_t>(pPipingSystemType->GetSingleLineDescentSymbol())
                     : isTee ? static_cast<int32_t>(pPipingSystemType->GetSingleLineTDescentSymbol())
                             : 0;
        if (symbol < 0 || symbol > 2)
            return Warn(L"未支持符号");
        SymbolDrawing drawing(plane, centre);
        if (symbol == 0)
            drawing.AddCircle(radius, ids->GetNodeIdOfPlanSymbol());
        else if (isElbow)
            DrawElbow(drawing, inPlane, radius, ids->GetNodeIdOfPlanSymbol(), symbol == 1);
        else
            DrawTee(drawing, inPlane, radius, symbol == 1);
        drawing.AddDisk(radius, opWorkPlane->GetNormal());
        return drawing.Finish();
    }

    OwnerPtr<IGraphicsNodeGroup> MepCurveGeometryUtils::CreateVerticalCircleGNodeGroup(const GRepNodeIdManager* ids, const Coordinate3d& plane,
                                                                                       const Vector3d& centre, double diameter)
    {
        if (!ids)
            return Warn(L"pGRepNodeIdManager为空");
        SymbolDrawing drawing(plane, centre);
        drawing.AddCircle(diameter / 2, ids->GetNodeIdOfPlanSymbol());
        drawing.AddDisk(diameter / 2, Vector3d::UnitZ);
        return drawing.Finish();
    }

    OwnerPtr<IGraphicsNodeGroup> MepCurveGeometryUtils::CreateCrossLinesGNodeGroup(const GRepNodeIdManager* ids, const Coordinate3d& plane,
                                                                                   const Vector3d& centre, double halfLength)
    {
        if (!ids)
            return Warn(L"pGRepNodeIdManager为空");
        SymbolDrawing drawing(plane, centre);
        drawing.AddLine(Vector2d(1, 0), -halfLength, halfLength, ids->GetNodeIdOfPlanSymbol());
        drawing.AddLine(Vector2d(0, 1), -halfLength, halfLength, ids->GetNodeIdOfPlanSymbol());
        return drawing.Finish();
    }

    void MepCurveGeometryUtils::AdjustEdgeVisibility(IGraphicsBRepBody* body)
    {
        if (!body)
            return void(Warn(L"GBody为空"));
        for (int i = 0; i < body->GetEdgeCount(); ++i)
        {
            IGraphicsBRepEdge* const edge = body->GetEdge(i);
            if (edge->IsHideable())
                edge->SetDisplayState(GraphicsDisplayState::Hidden);
            edge->SetIsSnappable(false);
            edge->SetIsEdgeSnappable(false);
        }
    }
} // namespace tavo
