/*
 * Builds chains of 2D curves and polygons made of such chains, and hands both to the plan geometry
 * functions as plain curves. A chain owns its curves and a polygon its loops; GetCurve and GetLoop
 * give out clones, so changing a result leaves the stored one as it was. AddCurve drops null
 * curves, and the other methods rely on that when they use the stored ones without a check.
 */
#include "ZundGeometry/Polygon.h"

#include <algorithm>

ZUND_REGISTER_CLASS(zund::IPolyCurve)
ZUND_REGISTER_CLASS(zund::IPolygon)

namespace zund
{
    namespace
    {
        template <class T>
        OwnerPtr<T> CopyAt(const std::vector<OwnerPtr<T>>& items, int32_t index)
        {
            if (index < 0 || static_cast<size_t>(index) >= items.size())
                return nullptr;
            return OwnerCast<T>(items[index]->Clone());
        }
    } // namespace

    OwnerPtr<IPolyCurve> IPolyCurve::Create()
    {
        return std::make_unique<IPolyCurve>();
    }
    OwnerPtr<IPolyCurve> IPolyCurve::Create(const std::vector<Vector2d>& points)
    {
        if (!std::ranges::all_of(points, [](const Vector2d& point) { return Vector3d(point, 0).IsValid(); }))
            return nullptr; // without that point it would have another shape
        auto chain = Create();
        for (const Vector2d& point : points)
        {
            // Each line starts where the last stored one ended, so the chain stays joined when a
            // line is left out. The first point only makes a line onto itself, which is dropped:
            // A, A, B gives the single line from A to B.
            const Vector2d start = chain->m_Curves.empty() ? points.front() : chain->m_Curves.back()->GetEndPoint();
            chain->AddCurve(ILine2d::Create(start, point));
        }
        return chain->m_Curves.empty() ? nullptr : std::move(chain);
    }
    OwnerPtr<IPolyCurve> IPolyCurve::Create(std::vector<OwnerPtr<ICurve2d>> curves)
    {
        auto chain = Create();
        for (OwnerPtr<ICurve2d>& curve : curves)
            chain->AddCurve(std::move(curve));
        return chain;
    }
    void IPolyCurve::AddCurve(OwnerPtr<ICurve2d> curve)
    {
        if (curve)
            m_Curves.push_back(std::move(curve));
    }
    OwnerPtr<ICurve2d> IPolyCurve::GetCurve(int32_t index) const
    {
        return CopyAt(m_Curves, index);
    }
    bool IPolyCurve::IsValid() const
    {
        for (size_t i = 1; i < m_Curves.size(); ++i)
            if (m_Curves[i]->GetStartPoint() != m_Curves[i - 1]->GetEndPoint())
                return false;
        return !m_Curves.empty();
    }
    bool IPolyCurve::IsClosed() const
    {
        return !m_Curves.empty() && m_Curves.back()->GetEndPoint() == m_Curves.front()->GetStartPoint();
    }
    void IPolyCurve::Close()
    {
        // On a chain that is closed already this line would have no length, so nothing is added.
        if (!m_Curves.empty())
            AddCurve(ILine2d::Create(m_Curves.back()->GetEndPoint(), m_Curves.front()->GetStartPoint()));
    }
    bool IPolyCurve::IsValidLoop() const
    {
        return IsSimpleLoop(GetPlanCurves());
    }
    PlanLoop IPolyCurve::GetPlanCurves() const
    {
        PlanLoop curves;
        curves.reserve(m_Curves.size());
        for (const OwnerPtr<ICurve2d>& curve : m_Curves)
            curves.push_back(curve->GetPlanCurve());
        return curves;
    }

    OwnerPtr<IPolygon> IPolygon::Create()
    {
        return std::make_unique<IPolygon>();
    }
    void IPolygon::AddLoop(const IPolyCurve* loop)
    {
        OwnerPtr<IPolyCurve> copy = loop ? OwnerCast<IPolyCurve>(loop->Clone()) : nullptr;
        if (!copy)
            return;
        // Only the copy gets the closing line; the caller's chain stays as it is.
        copy->Close();
        m_Loops.push_back(std::move(copy));
    }
    OwnerPtr<IPolyCurve> IPolygon::GetLoop(int32_t index) const
    {
        return CopyAt(m_Loops, index);
    }
    Vector2d IPolygon::GetInnerPoint() const
    {
        return GetPointInRegion(GetPlanLoops());
    }
    std::vector<PlanLoop> IPolygon::GetPlanLoops() const
    {
        std::vector<PlanLoop> loops;
        loops.reserve(m_Loops.size());
        // The order is kept, since the first loop counts as the outline and the later ones as
        // holes.
        for (const OwnerPtr<IPolyCurve>& loop : m_Loops)
            loops.push_back(loop->GetPlanCurves());
        return loops;
    }
} // namespace zund
