/*
 * Works out moves of which some directions are settled. An AskedMove holds a vector and unit axes
 * at right angles to each other; Ask settles one more direction by changing the vector only where
 * it is still free, so earlier answers stay true. Prefer and Keep build on that.
 */
#include "TavoModelInterface/Neighbours/AskedMove.h"

#include <algorithm>
#include <cmath>

#include "TavoModelInterface/TavoConstants.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double KeptWithin = 0.1; // of a line: corners are hardly ever exact
        const double LeastSine = std::sin(std::atan(CurveAxis::MaxSlope));

        Vector3d FindMain(const Vector3d& way)
        {
            const Vector3d inPlan(way.GetX(), way.GetY(), 0), upwards(0, 0, way.GetZ());
            // Nearly level counts as level and nearly upright as upright; a way in between is its
            // own main direction.
            if (upwards.GetLength() <= CurveAxis::MaxSlope * inPlan.GetLength())
                return inPlan;
            return inPlan.GetLength() <= CurveAxis::MaxSlope * upwards.GetLength() ? upwards : way;
        }

        Vector3d GetFreePart(const std::vector<Vector3d>& axes, const Vector3d& direction)
        {
            Vector3d free = direction;
            for (const Vector3d& axis : axes)
                free = free - axis * axis.Dot(direction);
            return free;
        }
    } // namespace

    // --- curves ---

    CurveAxis::CurveAxis(const Vector3d& way) : m_Way(way), m_Main(FindMain(way)) {}

    bool CurveAxis::IsSloping() const
    {
        return IsLevel() && std::abs(m_Way.GetZ()) > TavoConstants::TavoLengthTolerance;
    }

    bool CurveAxis::IsAskewTo(const CurveAxis& other) const
    {
        const double least = LeastSine * m_Way.GetLength() * other.m_Way.GetLength();
        return m_Way.Cross(other.m_Way).GetLength() > least && std::abs(m_Way.Dot(other.m_Way)) > least;
    }

    Vector3d CurveAxis::GetPartAlong(const Vector3d& move) const
    {
        // A sloping way stays on its slope: if (10, 0, 0.1) counts as level, a move of (5, 0, 0)
        // gives (5, 0, 0.05).
        return m_Way * (move.Dot(m_Main) / m_Main.Dot(m_Main));
    }

    std::array<Vector3d, 2> CurveAxis::GetDirectionsAcross() const
    {
        // For an upright way the second formula would give almost no length to normalize.
        Vector3d level = IsUpright() ? Vector3d(0, m_Way.GetZ(), -m_Way.GetY()) : Vector3d(-m_Way.GetY(), m_Way.GetX(), 0);
        level.Normalize();
        return {level, m_Way.Cross(level).Normalize()};
    }

    // --- moves ---

    AskedMove::AskedMove(const Vector3d& move, const std::vector<Vector3d>& settledDirections) : m_Move(move)
    {
        for (const Vector3d& direction : settledDirections)
            Ask(direction, direction.Dot(move));
    }

    AskedMove AskedMove::MakeWhole(const Vector3d& move)
    {
        return {move, {Vector3d::UnitX, Vector3d::UnitY, Vector3d::UnitZ}};
    }

    bool AskedMove::Ask(const Vector3d& direction, double distance)
    {
        const Vector3d free = GetFreePart(m_Axes, direction);
        const double length = free.GetLength();
        if (!(length >= LeastSine)) // a hair's breadth aside would become metres along; true also for what is no number
            return false;
        m_Axes.push_back(free * (1 / length));
        // With X settled and a move of (5, 0, 0), asking 10 along (0.6, 0.8, 0) leaves 0.8 of Y
        // free: (10 - 3) / 0.8 = 8.75, so the move becomes (5, 8.75, 0).
        m_Move = m_Move + m_Axes.back() * ((distance - direction.Dot(m_Move)) / length);
        return true;
    }

    void AskedMove::Prefer(const Vector3d& move)
    {
        m_Move = m_Move + GetFreePart(m_Axes, move - m_Move);
    }

    std::vector<Vector3d> AskedMove::GetAskedAxesAcross(const Vector3d& curveAxis) const
    {
        const Vector3d along = curveAxis - GetFreePart(m_Axes, curveAxis);
        if (!(along.GetLength() >= LeastSine * curveAxis.GetLength()))
            return m_Axes;
        // Builds the axes anew with the curve's direction first, so that the others are across it,
        // and then drops that first one.
        std::vector<Vector3d> axes{Vector3d(along).Normalize()};
        for (const Vector3d& axis : m_Axes)
            if (Vector3d free = GetFreePart(axes, axis); free.GetLength() >= LeastSine)
                axes.push_back(free.Normalize());
        axes.erase(axes.begin());
        return axes;
    }

    std::optional<AskedMove> AskedMove::Keep(const std::vector<Vector3d>& directions, const Vector3d& place) const
    {
        AskedMove kept = *this;
        // Ask may refuse a direction, which is why all of them are measured again below.
        for (const Vector3d& direction : directions)
            kept.Ask(direction, direction.Dot(place));
        const Vector3d way = kept.m_Move - place;
        const auto isKept = [&](const Vector3d& direction) { return std::abs(direction.Dot(way)) <= KeptWithin; };
        const double reach = (m_Move - place).GetLength() / LeastSine + TavoConstants::TavoLengthTolerance;
        return std::ranges::all_of(directions, isKept) && way.GetLength() <= reach ? std::optional(kept) : std::nullopt;
    }
} // namespace tavo
