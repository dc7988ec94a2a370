/*
 * Draws the plan symbol of a vertical pipe: a circle, open or closed, with a line towards where
 * the pipe goes on. CreatePipeVerticalGNodeGroup asks for the fitting that the view shows at one
 * end of the pipe, and gets back whether the pipe ascends, whether the fitting is an elbow or a
 * tee, and its direction in space. It lays that direction into the work plane, lets the piping
 * system's type choose the symbol, and draws it. A missing view, pipe, work plane or system type
 * gives a warning and no symbol.
 */
#include "TavoModel/Pipe/PipeRiserSymbol.h"

#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModel/MepCurve/PlanSymbolDrawing.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;
        constexpr double Quarter = Constants::MATH_PI_4; // the angle between a symbol's direction and where its arcs begin

        // One line runs from the centre to the rim, towards the elbow's other end. Open, the arc
        // goes from 45° to -45° for a direction along X; taken counter-clockwise, that leaves a
        // quarter of the circle free around the line.
        void DrawElbow(PlanSymbolDrawing& drawing, const Vector2d& direction, double radius, const GraphicsNodeId& id, bool isOpen)
        {
            const double angle = Vector2dUtils::GetAngle(Vector2d::UnitX, direction);
            if (isOpen)
                drawing.AddArc(radius, angle + Quarter, angle - Quarter, id);
            else
                drawing.AddCircle(radius);
            drawing.AddLine(direction, 0, radius);
        }

        // The line spans the whole diameter, as a tee goes on to both sides. Open, two arcs of 90°
        // are drawn, from 45° to 135° and from -135° to -45° for a direction along X, so both ends
        // of the line lie in gaps.
        void DrawTee(PlanSymbolDrawing& drawing, const Vector2d& direction, double radius, bool isOpen)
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

        // Checks count and entries once, so that callers can index without further tests. The
        // result points into the fitting's own connector list: it isn't the caller's to delete and
        // lasts no longer than that list.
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

    // Chooses the connected end of the pipe that lies in the view's range, trying the upper one
    // first when both ends are connected. Null means that no end qualifies.
    const IConnector* PipeRiserSymbol::GetPresentConnector(const IModelView* view, const IConnectorManager* connectors)
    {
        if (!view)
            return Warn(L"pModelView为空");
        if (!connectors)
            return Warn(L"pConnectorManager为空");
        const auto& all = connectors->GetConnectors();
        // No warning here: a pipe with another number of connectors is a normal case that has no
        // such end.
        if (all.size() != 2)
            return nullptr;
        const IConnector* first = all[0].get();
        const IConnector* second = all[1].get();
        if (!first)
            return Warn(L"opConnectors[0]为空");
        if (!second)
            return Warn(L"opConnectors[1]为空");
        const auto getHeight = [](const IConnector* connector) { return connector->GetCoordinate().GetOrigin().GetZ(); };
        // With heights 0 and 3000 the two are swapped and the end at 3000 is tried first. With
        // only one end connected the order doesn't matter, as the loop passes over the other.
        if (first->IsConnected() && second->IsConnected() && !MathUtils::IsGreaterThan(getHeight(first), getHeight(second), Eps))
            std::swap(first, second); // the upper one
        // The range is tested in the view that belongs to the connector's own element, which
        // matters for elements seen through a link.
        for (const IConnector* const connector : {first, second})
            if (connector->IsConnected() && MepCurveGeometryUtils::IsInModelViewRange(GetLinkedModelView(connector->GetOwnerElement(), view), getHeight(connector)))
                return connector;
        return nullptr;
    }

    // Only ever sets the flags to true and leaves them alone on an early return, so the caller
    // must start them as false.
    void PipeRiserSymbol::GetPipeAscendDescentSymbolDirection(const IModelView* view, const IPipe* pipe, bool& isAscend, bool& isElbow, bool& isTee,
                                                              Vector3d& direction)
    {
        if (!view)
            return void(Warn(L"pModelView为空"));
        if (!pipe)
            return void(Warn(L"pPipe为空"));
        const OwnerPtr<IPlane> opWorkPlane = GetWorkPlane(pipe->GetOwnerElement(), view);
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
        // An angle of π means that the connector's Z axis runs against the plane's normal. In a
        // plan whose normal points up, that is a fitting at an end facing down, from which the
        // pipe rises.
        if (MathUtils::IsEqual(angle, Constants::MATH_PI, TavoConstants::TavoAngleRadianTolerance))
            isAscend = true;
        if (fitting->GetFittingPartType() == FittingPartType::Elbow)
        {
            isElbow = true;
            // The id is that of the elbow's connector joined to the pipe, which GetElbowDirection
            // needs to pick the opposite one.
            direction = GetElbowDirection(fitting, connector->GetConnectedConnectorId());
        }
        else if (fitting->GetFittingPartType() == FittingPartType::Tee)
        {
            isTee = true;
            direction = GetTDirection(fitting);
        }
    }

    Vector3d PipeRiserSymbol::GetElbowDirection(const IPipeFitting* fitting, int32_t connectorId)
    {
        if (!fitting)
            return Warn(L"pPipe为空");
        if (fitting->GetFittingPartType() != FittingPartType::Elbow)
            return Warn(L"不是弯头");
        if (connectorId != 0 && connectorId != 1)
            return Warn(L"弯头连接点Id不正确");
        const auto* const connectors = GetConnectorsOf(*fitting, 2);
        // An elbow has connectors 0 and 1, so 1 - id is the other end: joined at 0, the direction
        // is that of connector 1.
        return connectors ? (*connectors)[static_cast<size_t>(1 - connectorId)]->GetCoordinate().GetZ() : Vector3d();
    }

    Vector3d PipeRiserSymbol::GetTDirection(const IPipeFitting* fitting)
    {
        if (!fitting)
            return Warn(L"pPipe为空");
        if (fitting->GetFittingPartType() != FittingPartType::Tee)
            return Warn(L"不是T形三通");
        const auto* const connectors = GetConnectorsOf(*fitting, 3);
        if (!connectors)
            return {};
        // Connectors 0 and 1 are taken as the main run. With Z axes (-1, 0, 0) and (1, 0, 0) the
        // difference (2, 0, 0) becomes (1, 0, 0), a direction along the run.
        return ((*connectors)[1]->GetCoordinate().GetZ() - (*connectors)[0]->GetCoordinate().GetZ()).Normalize();
    }

    OwnerPtr<IGraphicsNodeGroup> PipeRiserSymbol::CreatePipeVerticalGNodeGroup(const GRepNodeIdManager* ids, const IModelView* view, const IPipe* pipe,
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
        const OwnerPtr<IPlane> opWorkPlane = GetWorkPlane(pipe->GetOwnerElement(), view);
        if (!opWorkPlane)
            return Warn(L"opWorkPlane为空");
        // Needed even by an ascending pipe, whose symbol doesn't depend on it: without a system
        // type nothing is drawn.
        const IPipingSystemType* const pPipingSystemType = MepSystemUtils::GetPipingSystemTypeBySystemId(pipe->GetDocument(), pipe->GetMepSystemId());
        if (!pPipingSystemType)
            return Warn(L"pPipingSystemType为空");

        const Coordinate3d plane = opWorkPlane->GetCoordinate3d();
        const double radius = diameter / 2;
        // The dot products give the direction's share along the plane's two axes. A direction
        // straight along the normal gives (0, 0), which the length test below tells from a unit
        // vector.
        const Vector2d inPlane = Vector2d(direction.Dot(plane.GetX()), direction.Dot(plane.GetY())).Normalize();
        const bool hasDirection = inPlane.GetLength() > 0.5; // none where the riser itself is the tee's main run
        // Zero, the plain circle, stays for ascending pipes, for pipes without a direction in the
        // plane and for fittings other than elbow and tee.
        int32_t symbol = 0;
        if (!isAscend && hasDirection)
            symbol = isElbow ? static_cast<int32_t>(pPipingSystemType->GetSingleLineDescentSymbol())
                     : isTee ? static_cast<int32_t>(pPipingSystemType->GetSingleLineTDescentSymbol())
                             : 0;
        // The number comes from the system type's settings, and only 0, 1 and 2 have a drawing
        // below.
        if (symbol < 0 || symbol > 2)
            return Warn(L"未支持符号");
        PlanSymbolDrawing drawing(plane, centre);
        // 1 draws the open form and 2 the closed circle. A symbol other than 0 implies an elbow or
        // a tee, so the last branch can only be a tee.
        if (symbol == 0)
            drawing.AddCircle(radius, ids->GetNodeIdOfPlanSymbol());
        else if (isElbow)
            DrawElbow(drawing, inPlane, radius, ids->GetNodeIdOfPlanSymbol(), symbol == 1);
        else
            DrawTee(drawing, inPlane, radius, symbol == 1);
        // Added to every symbol, with the same radius as the outline and facing along the work
        // plane's normal.
        drawing.AddDisk(radius, opWorkPlane->GetNormal());
        return drawing.Finish();
    }
} // namespace tavo
