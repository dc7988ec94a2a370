/*
 * Builds simple solids and flat sheets as graphics bodies, sets visibility filters and walks node
 * trees. The Create methods first work out a frame or an outline in plain geometry, then let
 * QoBodyBuilder make the body and wrap it. They share no state.
 */
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"

#include <algorithm>

using namespace zund;

namespace tavo
{
    bool MepVisibilityFilterUtils::SetVisibilityFilterOfGRepNodeForViewDetail(IGraphicsNode* node, OwnerPtr<IMepElementVisibilityFilter> filter,
                                                                              VisibilityType levels)
    {
        if (!node || !filter)
            return false;
        // The levels have to be set before the move below, which leaves the pointer empty.
        filter->SetVisibilityFlag(static_cast<uint32_t>(levels));
        node->SetVisibilityFilter(std::move(filter));
        return true;
    }

    double TavoDiscretizeUtils::GetAngleDiscreteEpsilon(double diameter)
    {
        // A circle gets diameter / 5 segments, but at least 16 and at most 64. A diameter of 200
        // gives 40 segments, a step of about 0.157 rad or 9 degrees; the limits take over below 80
        // and above 320.
        return Constants::MATH_2PI / std::clamp(diameter / 5, 16.0, 64.0);
    }

    OwnerPtr<IGraphicsBRepBody> TavoGraphicsNodeUtils::CreateCylinder(const Vector3d& start, const Vector3d& end, double radius)
    {
        return IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCylinder(start, end, radius));
    }

    OwnerPtr<IGraphicsBRepBody> TavoGraphicsNodeUtils::CreateCuboid(const Vector3d& start, const Vector3d& end, double width, double height, const Vector3d& up)
    {
        const Vector3d way = end - start;
        // With the axis along `up` the cross product would vanish and have no direction. Y takes
        // its place, and Y x Z gives a width along X.
        const Vector3d side = (Vector3dUtils::IsParallel(way, up, Constants::ANGLE_EPS) ? Vector3d::UnitY : up).Cross(way).Normalize();
        const Vector3d upwards = way.Cross(side).Normalize();
        // The frame starts at a corner of the cross-section, half the width and half the height
        // away from the axis, so that the cuboid lies centred around it.
        const Coordinate3d frame(start - side * (width / 2) - upwards * (height / 2), side, upwards);
        return IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(frame, Vector3d(width, height, way.GetLength())));
    }

    OwnerPtr<IGraphicsBRepBody> TavoGraphicsNodeUtils::CreateCircle(const Vector3d& centre, double radius, const Vector3d& normal)
    {
        const OwnerPtr<IArc2d> circle = IArc2d::Create(Vector2d(), radius, 0, Constants::MATH_2PI, true);
        if (!circle)
            return nullptr;
        const OwnerPtr<IPolyCurve> loop = IPolyCurve::Create();
        loop->AddCurve(OwnerCast<ICurve2d>(circle->Clone()));
        const OwnerPtr<IPolygon> disk = IPolygon::Create();
        disk->AddLoop(loop.get());
        return IGraphicsBRepBody::Create(QoBodyBuilder::CreateSheetBody(Coordinate3d(centre, normal), disk.get()));
    }

    OwnerPtr<IGraphicsBRepBody> TavoGraphicsNodeUtils::CreatePolygon(const std::vector<Vector3d>& corners)
    {
        if (corners.size() < 3)
            return nullptr;
        // The first three corners fix the plane; the others are projected into it, and any
        // distance from it is dropped.
        const Coordinate3d plane(corners[0], corners[1] - corners[0], corners[2] - corners[0]);
        std::vector<Vector2d> points;
        for (const Vector3d& corner : corners)
            points.push_back(plane.GetLocalPoint(corner).Vec2d());
        const OwnerPtr<IPolyCurve> loop = IPolyCurve::Create(points);
        if (!loop)
            return nullptr;
        // Adds the edge from the last corner to the first, so callers don't repeat the first
        // corner.
        loop->Close();
        const OwnerPtr<IPolygon> polygon = IPolygon::Create();
        polygon->AddLoop(loop.get());
        return IGraphicsBRepBody::Create(QoBodyBuilder::CreateSheetBody(plane, polygon.get()));
    }

    void TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(IGraphicsNode* node, const std::function<void(IGraphicsNode*)>& visit)
    {
        if (!node)
            return;
        visit(node);
        for (int i = 0; i < node->GetChildrenCount(); ++i)
            VisitGraphicsNodeRecursive(node->GetChild(i), visit);
    }
} // namespace tavo
