#include "ZundMath/Box3d.h"

#include <algorithm>

#include "ZundMath/MathUtils.h"

namespace zund
{
    namespace
    {
        std::array<Intervald, 3> GetExtents(const Box3d& box)
        {
            const Vector3d &min = box.GetMinPoint(), &max = box.GetMaxPoint();
            return {Intervald(min.GetX(), max.GetX()), Intervald(min.GetY(), max.GetY()), Intervald(min.GetZ(), max.GetZ())};
        }
        Box3d FromExtents(const std::array<Intervald, 3>& e)
        {
            return {Vector3d(e[0].GetMin(), e[1].GetMin(), e[2].GetMin()), Vector3d(e[0].GetMax(), e[1].GetMax(), e[2].GetMax())};
        }

        Intervald Scaled(const Intervald& extent, double factor)
        {
            const double half = (extent.GetMax() - extent.GetMin()) / 2;
            if (factor == 1.0 || !std::isfinite(half))
                return extent;
            return {extent.Middle() - half * factor, extent.Middle() + half * factor};
        }
    } // namespace

    void Intervald::Merge(double value)
    {
        m_Min = std::min(m_Min, value);
        m_Max = std::max(m_Max, value);
    }
    bool Intervald::IsIntersect(const Intervald& other, double eps) const
    {
        return !IsEmpty() && !other.IsEmpty() && !MathUtils::IsGreaterThan(m_Min, other.m_Max, eps) && !MathUtils::IsGreaterThan(other.m_Min, m_Max, eps);
    }

    bool Box3d::IsEmpty() const
    {
        const auto extents = GetExtents(*this);
        return std::any_of(extents.begin(), extents.end(), [](const Intervald& extent) { return extent.IsEmpty(); });
    }
    void Box3d::MergeBox(const Box3d& other)
    {
        if (other.IsEmpty())
            return;
        if (IsEmpty())
        {
            *this = other;
            return;
        }
        auto extents = GetExtents(*this);
        const auto others = GetExtents(other);
        for (size_t i = 0; i < extents.size(); ++i)
        {
            extents[i].Merge(others[i].GetMin());
            extents[i].Merge(others[i].GetMax());
        }
        *this = FromExtents(extents);
    }
    void Box3d::Translate(const Vector3d& move)
    {
        m_Min = m_Min + move;
        m_Max = m_Max + move;
    }
    void Box3d::ScaleBasedOnCenterPoint(double x, double y, double z)
    {
        const auto extents = GetExtents(*this);
        *this = FromExtents({Scaled(extents[0], x), Scaled(extents[1], y), Scaled(extents[2], z)});
    }
    bool Box3d::IsIn(const Box3d& other, double eps) const
    {
        if (IsEmpty() || other.IsEmpty())
            return false;
        const auto extents = GetExtents(*this);
        const auto others = GetExtents(other);
        for (size_t i = 0; i < extents.size(); ++i)
            if (MathUtils::IsLessThan(extents[i].GetMin(), others[i].GetMin(), eps) || MathUtils::IsGreaterThan(extents[i].GetMax(), others[i].GetMax(), eps))
                return false;
        return true;
    }
    bool Box3d::IsIntersect(const Box3d& other, double eps) const
    {
        const auto extents = GetExtents(*this);
        const auto others = GetExtents(other);
        return !IsEmpty() && !other.IsEmpty() && extents[0].IsIntersect(others[0], eps) && extents[1].IsIntersect(others[1], eps) &&
               extents[2].IsIntersect(others[2], eps);
    }
} // namespace zund
