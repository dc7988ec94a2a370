/*
 * Works out the region of a room in plan and the two lines that mark it. For the region, the
 * curves of separators and the projected outlines of other elements' solids go into one list, from
 * which FindRegion takes the loops around the point. For the lines, a probe longer than the
 * outline is laid through the point in each direction and cut down to the stretch between the
 * nearest meetings on either side. Nothing is kept from one call to the next.
 */
#include "TavoModelInterface/SpaceUtils.h"

#include <algorithm>

#include "RukView/ModelViewUtils.h"
#include "TavoModelInterface/ISpace.h"
#include "TavoModelInterface/ISpaceSeparator.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "ZundGeometry/Algorithms.h"
#include "ZundGeometry/PlanRegion.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Of a wall or column: the outline of each solid that it shows.
        std::vector<std::vector<PlanLoop>> GetPlans(const IDocument* document, const IElement& element)
        {
            // An element without a model shape gives an empty list, and a body without a
            // projection is passed over, so there can be fewer plans than solids.
            std::vector<std::vector<PlanLoop>> plans;
            const IElementModelShape* const modelShape = element.GetElementModelShape();
            if (!modelShape)
                return plans;
            for (const OwnerPtr<IBody>& body : ruk::GraphicsNodeUtils::GetBodies(document, modelShape->GetGraphicsElementShape()))
                if (const OwnerPtr<IPolygon> plan = AlgorithmProject::Project(Coordinate3d(), body.get()))
                    plans.push_back(plan->GetPlanLoops());
            return plans;
        }
    } // namespace

    OwnerPtr<ICurve3d> SpaceUtils::ICurve2dToICurve3d(const ICurve2d* curve, const Coordinate3d& frame)
    {
        return curve ? curve->ToCurve3d(frame) : nullptr;
    }

    OwnerPtr<IPolyCurve> SpaceUtils::MakePolyCurve(const PlanLoop& curves, const Coordinate3d& frame)
    {
        // Each curve is placed in space by the frame and then projected onto the world's plan.
        // That keeps its shape only while the frame is level; a tilted one would foreshorten it.
        OwnerPtr<IPolyCurve> chain = IPolyCurve::Create();
        for (const PlanCurve& curve : curves)
            if (const OwnerPtr<ICurve3d> placed = MakeCurve3d(curve, frame))
                chain->AddCurve(placed->ToCurve2d(Coordinate3d()));
        return chain;
    }

    OwnerPtr<IPolygon> SpaceUtils::ComputeSpaceRegion(IDocument* document, const std::vector<ElementId>& referenceElements, const Vector3d& point)
    {
        // Only x and y of the point count, its height plays no part.
        const Vector2d planPoint = point.Vec2d();
        std::vector<PlanCurve> curves;
        for (const ElementId& id : referenceElements)
        {
            const IElement* const element = document ? document->GetElement(id) : nullptr;
            if (!element || TavoAndZundElementConverter::ToSpace(element)) // rooms bound nothing
                continue;
            if (TavoAndZundElementConverter::ToMepGenericElement<ISpaceSeparator>(element))
            {
                // A separator is a line and not a solid, so its position curve, flattened to the
                // plan, bounds the room directly.
                const OwnerPtr<ICurve3d> curve = TavoElementUtils::GetPositionCurve(element);
                if (const OwnerPtr<ICurve2d> planCurve = curve ? curve->ToCurve2d(Coordinate3d()) : nullptr)
                    curves.push_back(planCurve->GetPlanCurve());
                continue;
            }
            for (const std::vector<PlanLoop>& plan : GetPlans(document, *element))
            {
                // One solid around the point settles the answer, whatever the remaining elements
                // are.
                if (IsInRegion(plan, planPoint))
                    return nullptr;
                for (const PlanLoop& loop : plan)
                    curves.insert(curves.end(), loop.begin(), loop.end());
            }
        }
        const std::vector<PlanLoop> loops = FindRegion(curves, planPoint, TavoConstants::TavoLengthTolerance);
        if (loops.empty())
            return nullptr;
        OwnerPtr<IPolygon> region = IPolygon::Create();
        for (const PlanLoop& loop : loops)
            region->AddLoop(MakePolyCurve(loop).get());
        return region;
    }

    bool SpaceUtils::GetReferenceLines(const IPlane* plane, const IPolygon* outline, const Vector3d& point, std::vector<OwnerPtr<ICurve3d>>& lines)
    {
        if (!plane || !outline)
            return false;
        // The outline is given in the plane's own coordinates, so the point has to be brought into
        // them first. Its distance from the plane is dropped, and the lines lie in the plane even
        // if the point doesn't.
        const Coordinate3d frame = plane->GetCoordinate3d();
        const Vector2d center = frame.GetLocalPoint(point).Vec2d();
        const std::vector<PlanLoop> loops = outline->GetPlanLoops();
        if (loops.empty())
            return false;
        // The caller's list may already hold lines, so success is judged by whether it has grown.
        // One line of the two is enough.
        const size_t known = lines.size();
        for (const Vector2d& direction : {Vector2d(1, 0), Vector2d(0, 1)})
        {
            // How far the outline extends from the point towards this side. The first loop is
            // enough, since the others stand within it.
            const auto getReach = [&](const Vector2d& side) { return (GetExtremePoint(loops.front(), side) - center).Dot(side); };
            // The same reach both ways puts the point at parameter `reach` of the line, and the
            // extra 1 carries both ends past the outline. With an outline from x = 0 to 4000 and
            // the point at 1000, the reaches are 3000 and 1000, so the line runs from -2001 to
            // 4001 with the point at 3001.
            const double reach = std::max({getReach(direction), getReach(-direction), 0.0}) + 1;
            const PlanCurve line = PlanCurve::MakeLine(center - direction * reach, center + direction * reach);
            std::vector<std::pair<double, double>> meetings;
            for (const PlanLoop& loop : loops)
                for (const PlanCurve& curve : loop)
                    FindMeetings(line, curve, Constants::DOUBLE_EPS, meetings);
            double start = Constants::MATH_NEGINFINITY, end = Constants::MATH_INFINITY; // where the outline is met next, back and ahead
            // Meetings before the point can only raise the start, the others only lower the end,
            // so the nearest on each side remain. In the example above the meetings at 2001 and
            // 6001 give the line from x = 0 to 4000. A column in between would cut it short.
            for (const auto& [onLine, onCurve] : meetings)
                (onLine < reach ? start : end) = onLine < reach ? std::max(start, onLine) : std::min(end, onLine);
            // A bound that is still infinite means that nothing was met on that side, as for a
            // point outside the outline; this direction then gives no line.
            if (std::isfinite(start) && std::isfinite(end) && start < end)
                lines.push_back(MakeCurve3d(PlanCurve::MakeLine(line.GetPoint(start), line.GetPoint(end)), frame));
        }
        return lines.size() > known;
    }
} // namespace tavo
