// Draws the plan symbol of a curve that is seen end-on, in the plane through its centre that lies parallel to the work plane.
#pragma once

#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundFoundation/Debug.h"
#include "ZundGeometry/Curves.h"

namespace tavo
{
    // Collects the curves of one symbol as children of a single group, all placed from the same
    // centre. Calls to the Add methods may come in any order, but Finish comes last, since it
    // gives the group away.
    class PlanSymbolDrawing
    {
    public:
        PlanSymbolDrawing(const zund::Coordinate3d& plane, const zund::Vector3d& centre) : m_Plane(plane), m_Centre(centre) {}

        void AddArc(double radius, double startAngle, double endAngle, const zund::GraphicsNodeId& id = zund::GraphicsNodeId())
        {
            // The arc lies in the axes of the plane but around m_Centre; the plane's own origin
            // plays no part.
            Add(zund::IArc3d::Create(m_Centre, m_Plane.GetX(), m_Plane.GetY(), radius, startAngle, endAngle, true).get(), id);
        }
        void AddCircle(double radius, const zund::GraphicsNodeId& id = zund::GraphicsNodeId()) { AddArc(radius, 0, zund::Constants::MATH_2PI, id); }
        // Through the centre, from one distance along the direction to another.
        void AddLine(const zund::Vector2d& direction, double from, double to, const zund::GraphicsNodeId& id = zund::GraphicsNodeId())
        {
            // The direction isn't brought to unit length, so its length scales both distances:
            // with (0, 1), -50 and 50 the line runs from 50 below the centre to 50 above it along
            // the plane's Y axis, with (0, 2) from 100 to 100.
            const zund::Vector3d along = m_Plane.GetX() * direction.GetX() + m_Plane.GetY() * direction.GetY();
            Add(zund::ILine3d::Create(m_Centre + along * from, m_Centre + along * to).get(), id);
        }
        void AddLine(const zund::Vector2d& from, const zund::Vector2d& to, const zund::GraphicsNodeId& id = zund::GraphicsNodeId())
        {
            const auto place = [&](const zund::Vector2d& point) { return m_Centre + m_Plane.GetX() * point.GetX() + m_Plane.GetY() * point.GetY(); };
            Add(zund::ILine3d::Create(place(from), place(to)).get(), id);
        }
        // What picks the symbol as a whole.
        void AddDisk(double radius, const zund::Vector3d& normal)
        {
            zund::OwnerPtr<zund::IGraphicsBRepBody> disk = TavoGraphicsNodeUtils::CreateCircle(m_Centre, radius, normal);
            // Without its edges the disk adds no outline of its own to the symbol's curves.
            for (int i = 0; disk && i < disk->GetEdgeCount(); ++i)
                disk->GetEdge(i)->SetDisplayState(zund::GraphicsDisplayState::Hidden);
            m_Group->AddChild(std::move(disk));
        }
        // Moves the group out, so it can be taken once and nothing can be added afterwards.
        zund::OwnerPtr<zund::IGraphicsNodeGroup> Finish() { return std::move(m_Group); }

    private:
        void Add(const zund::ICurve3d* curve, const zund::GraphicsNodeId& id)
        {
            zund::OwnerPtr<zund::IGraphicsCurve3d> node = zund::IGraphicsCurve3d::Create(curve);
            // A curve that yields no node is left out with a warning, and the rest of the symbol
            // is still drawn.
            if (!node)
                return void(zund::Warn(L"opGCurve为空"));
            node->SetGraphicsNodeId(id);
            m_Group->AddChild(std::move(node));
        }

        zund::Coordinate3d m_Plane;
        zund::Vector3d m_Centre;
        zund::OwnerPtr<zund::IGraphicsNodeGroup> m_Group = zund::IGraphicsNodeGroup::Create();
    };
} // namespace tavo
