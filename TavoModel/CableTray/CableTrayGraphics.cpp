/*
 * Builds the graphics of a cable tray: solid bodies along its run, and a symbol for views that
 * look along it. AddGraphics hands AddBodies to the shared section code; AddBodies makes a snap
 * outline and then the walls, or the rails and rungs, all in one section frame at the start point.
 * RegenGRep has to bring the stored thickness up to date first, because the body builders read the
 * field itself. CreateHolderKey gives the key under which equal trays share the result.
 */
#include "TavoModel/CableTray/CableTray.h"
#include "TavoModel/CableTray/CableTrayGRepHolderKey.h"
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModel/MepCurve/PlanSymbolDrawing.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Bodies = std::vector<OwnerPtr<IGraphicsBRepBody>>;
        using Outline = std::vector<Vector2d>; // X across the tray, Y to its open side, the axis in the middle

        // Sweeps the outline along the Z axis of the frame, from its origin to the given length.
        // The outline lies in the frame's X and Y, with each corner listed once.
        OwnerPtr<IGraphicsBRepBody> Extrude(const Coordinate3d& frame, const Outline& outline, double length)
        {
            const OwnerPtr<IPolygon> profile = IPolygon::Create();
            profile->AddLoop(IPolyCurve::Create(outline).get());
            return IGraphicsBRepBody::Create(QoBodyBuilder::CreateExtrudeBody(frame, profile.get(), frame.GetZ(), 0, length));
        }

        // The clone of a body is a body again, which the cast relies on; release passes the
        // ownership on to the returned pointer.
        OwnerPtr<IGraphicsBRepBody> CloneAt(const IGraphicsBRepBody& body, const Vector3d& move)
        {
            OwnerPtr<IGraphicsNode> clone = body.Clone();
            clone->Transform(Matrix4d::MakeTranslate(move));
            return OwnerPtr<IGraphicsBRepBody>(static_cast<IGraphicsBRepBody*>(clone.release()));
        }

        // How far from the tray's start its rungs begin. A short tray has one, a very short one none.
        std::vector<double> GetRungPlaces(double length, double width, double space)
        {
            if (2 * width > length)
                return {};
            // With rungs 25 wide and 200 apart this takes lengths from 50 up to 225. A length of
            // 100 gives one rung from 50 to 75; it cannot pass the end, since half the length is
            // at least one rung width here.
            if (space + width > length)
                return {length / 2};
            std::vector<double> places;
            // A length of 1000 gives int(975 / 200) = 4 rungs, beginning at 187.5, 387.5, 587.5
            // and 787.5, so that their middles lie at multiples of 200. Subtracting the width
            // first keeps the last rung at least half a width away from the end.
            for (int i = 1, count = static_cast<int>((length - width) / space); i <= count; ++i)
                places.push_back(i * space - width / 2);
            return places;
        }

        // Visits the direct children only, not the body itself, which is why MakeSnapOnly sets the
        // body's state separately.
        template <class Action>
        void ForEachPart(IGraphicsBRepBody& body, Action action)
        {
            for (int i = 0; i < body.GetChildrenCount(); ++i)
                action(*body.GetChild(i));
        }

        // Not seen, but snapped to.
        void MakeSnapOnly(IGraphicsBRepBody& body)
        {
            body.SetDisplayState(GraphicsDisplayState::SnapOnly);
            ForEachPart(body, [](IGraphicsNode& part) {
                part.SetDisplayState(GraphicsDisplayState::SnapOnly);
                part.SetIsSnappable(true);
                part.SetIsEdgeSnappable(true);
            });
        }

        void MakeUnsnappable(IGraphicsBRepBody& body)
        {
            ForEachPart(body, [](IGraphicsNode& part) {
                part.SetIsSnappable(false);
                part.SetIsEdgeSnappable(false);
            });
        }
    } // namespace

    OwnerPtr<IGraphicsElementShapeHolderKey> CableTray::CreateHolderKey() const
    {
        if (GetCableTrayShape() == CableTrayShape::None)
            return Warn(L"不支持的电缆桥架类型");
        return std::make_unique<CableTrayGRepHolderKey>(m_Width, m_Height, GetLength(), GetCableTrayShape(), m_CurveSimplifyEnum);
    }

    bool CableTray::RegenGRep()
    {
        // After a change of type from channel to ladder the field still holds 2.5 while
        // GetThickness gives 20. Storing it before the base regenerates keeps the bodies and
        // IsShapeShared in step; the test avoids a write when nothing changed.
        if (m_Thickness != GetThickness())
            AssignField(this, m_Thickness, GetThickness());
        return RectangularCurveObject::RegenGRep();
    }

    OwnerPtr<IGraphicsBRepBody> CableTray::CreateChannel(const Coordinate3d& frame, double length) const
    {
        const double x = m_Width / 2;
        const double y = m_Height / 2;
        // A tray of 200 by 50 with walls of 2.5 has x = 100, y = 25, inner = 97.5 and bottom =
        // -22.5. The eight corners run around the outside and back along the inside, leaving the
        // side at +Y open.
        const double inner = x - m_Thickness;
        const double bottom = m_Thickness - y;
        return Extrude(frame, {{-x, -y}, {x, -y}, {x, y}, {inner, y}, {inner, bottom}, {-inner, bottom}, {-inner, y}, {-x, y}}, length);
    }

    // Two rails, then the rungs, which share the shape of the first.
    std::vector<OwnerPtr<IGraphicsBRepBody>> CableTray::CreateLadder(const Coordinate3d& frame, double length) const
    {
        const double x = m_Width / 2;
        const double y = m_Height / 2;
        // Without this cap inner would turn negative and the two rails would overlap.
        const double rail = std::min(m_Thickness, x); // a narrow channel that became a ladder
        const double inner = x - rail;
        Bodies bodies;
        bodies.push_back(Extrude(frame, {{-x, -y}, {-inner, -y}, {-inner, y}, {-x, y}}, length));
        // The first rail is moved, not built anew: at width 200 and rail 20 it goes from -100..-80
        // by 180 to 80..100. If the first is null it stays in the list, and AddBodies fails on it.
        if (bodies.front())
            bodies.push_back(CloneAt(*bodies.front(), frame.GetX() * (m_Width - rail)));
        // Rungs stand on the bottom, and the cap keeps them from rising above the rails. At height
        // 50 the top is 25 - 25 = 0; at height 24 it would be 13 and is held at 12.
        const double top = std::min(m_RungHeight - y, y);
        const OwnerPtr<IGraphicsBRepBody> rung = Extrude(frame, {{-inner, -y}, {inner, -y}, {inner, top}, {-inner, top}}, m_RungWidth);
        // This rung is only the pattern, and its clones are what is added. Without it the ladder
        // has rails alone.
        if (rung)
            for (const double place : GetRungPlaces(length, m_RungWidth, m_RungSpace))
                bodies.push_back(CloneAt(*rung, frame.GetZ() * place));
        return bodies;
    }

    bool CableTray::AddGraphics(IGraphicsElementShape& shape, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points) const
    {
        return MepCurveRegenGRepUtils::AddSectionAlong(*this, GetBodyDetailLevel(), shape, ids, points, [&] { return AddBodies(shape, ids, points); });
    }

    // What is snapped to is the outline of the whole, not its walls, rails and rungs.
    bool CableTray::AddBodies(IGraphicsElementShape& shape, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points) const
    {
        const Coordinate3d frame = MepCurveRegenGRepUtils::GetSectionFrame(points, points.StartPoint);
        const double length = Vector3dUtils::Distance(points.StartPoint, points.EndPoint);
        const auto add = [&](OwnerPtr<IGraphicsBRepBody> body, const auto& finish) {
            if (!body)
                return static_cast<bool>(Warn(L"opBRepBody为空"));
            // The body takes its id before finish numbers its parts. Ids are handed out in order,
            // so swapping these steps, or the order in which bodies are added, would change them.
            body->SetGraphicsNodeId(ids.GetNextNodeId(GRepNodeIdManager::BodyKind));
            finish(*body);
            MepCurveRegenGRepUtils::AddGraphicsNodeOfVisibilityType(&shape, std::move(body), VisibilityType::Fine);
            return true;
        };
        const auto finishOutline = [&](IGraphicsBRepBody& body) {
            MakeSnapOnly(body);
            ids.SetGraphicsBRepBodyNodeIds(&body, true);
        };
        const auto finishSide = [&](IGraphicsBRepBody& body) {
            ids.SetGraphicsBRepBodyNodeIds(&body, true);
            ids.SimplifyBodyFace(this, &body);
            MakeUnsnappable(body);
        };
        // Rungs get their ids from a separate call, and unlike walls and rails their faces are not
        // simplified.
        const auto finishRung = [&](IGraphicsBRepBody& body) {
            ids.SetGraphicsBRepBodyNodeIdsOfLadderMiddle(&body, true);
            MakeUnsnappable(body);
        };

        if (!add(MepCurveRegenGRepUtils::CreateRectangularBRepBody(m_Width, m_Height, frame, length), finishOutline))
            return false;
        if (GetCableTrayShape() == CableTrayShape::Channel)
            return add(CreateChannel(frame, length), finishSide);
        // A tray of neither shape keeps just the snap outline, and this counts as success.
        if (GetCableTrayShape() != CableTrayShape::Ladder)
            return true;
        Bodies ladder = CreateLadder(frame, length);
        // Relies on CreateLadder putting the rails at 0 and 1. A ladder 1000 long with new rung
        // sizes has six bodies: two rails and four rungs.
        for (size_t i = 0; i < ladder.size(); ++i)
            if (!(i < 2 ? add(std::move(ladder[i]), finishSide) : add(std::move(ladder[i]), finishRung)))
                return false;
        return true;
    }

    // A cross, or the crossed outline of the section.
    bool CableTray::AddRiserSymbol(IGraphicsElementShape& shape, GRepNodeIdManager& ids, const IModelView& view) const
    {
        const int level = view.GetDetailLevel();
        // At fine detail there is no symbol, and false tells the caller so.
        if (level == FineDetail)
            return false;
        const OwnerPtr<IPlane> opBottomPlane = GetWorkPlane(m_OwnerElement, &view);
        if (!opBottomPlane)
            return Warn(L"opBottomPlane为空");
        const Vector3d centre = MepCurveGeometryUtils::GetCanSeePoint(&view, this);
        const bool isOutlined = level == MediumDetail;
        Coordinate3d plane = opBottomPlane->GetCoordinate3d();
        Vector2d corner = Vector2d(m_Width, m_Height) * 0.5;
        // At medium detail the symbol lies in the tray's own section and has its real size.
        // Otherwise it lies in the work plane and is sized by the view: at a scale of 0.01 the
        // corner is 52.5 from the centre, so each line of the cross is 105 long. A scale of zero
        // cannot be divided by; it draws nothing but still returns true.
        if (isOutlined)
            plane = MepCurveRegenGRepUtils::GetSectionFrame({GetStartPoint(), GetEndPoint(), GetSectionUp()}, centre);
        else if (MathUtils::IsZero(view.GetViewScale(), Constants::DOUBLE_EPS))
            return Warn(L"viewScale为0"), true;
        else
            corner = Vector2d(1, 1).Normalize() * (0.525 / view.GetViewScale());

        PlanSymbolDrawing drawing(plane, centre);
        // The mirror image of corner. With their negatives the two give all four corners: for 200
        // by 50 these are (100, 25), (-100, 25), (-100, -25) and (100, -25).
        const Vector2d side(-corner.GetX(), corner.GetY());
        if (isOutlined)
            for (const auto& [from, to] : {std::pair(-corner, -side), std::pair(-side, corner), std::pair(corner, side), std::pair(side, -corner)})
                drawing.AddLine(from, to);
        // Only the two diagonals carry the plan symbol id; the lines of the outline are added
        // without one.
        drawing.AddLine(-corner, corner, ids.GetNodeIdOfPlanSymbol());
        drawing.AddLine(side, -side, ids.GetNodeIdOfPlanSymbol());
        shape.AddChild(drawing.Finish());
        return true;
    }
} // namespace tavo
