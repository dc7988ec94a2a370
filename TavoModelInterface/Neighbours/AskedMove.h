// How far one element is to go when those around it have moved.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "ZundMath/Vector.h"

namespace tavo
{
    // The way from one end of a curve to the other. With a small slope it counts as level, or as upright.
    class CurveAxis
    {
    public:
        static constexpr double MaxSlope = 0.2; // of what counts as level

        explicit CurveAxis(const zund::Vector3d& way);

        bool IsLevel() const { return m_Main.GetZ() == 0; }
        bool IsUpright() const { return m_Main.GetX() == 0 && m_Main.GetY() == 0; }
        bool IsSlanted() const { return !IsLevel() && !IsUpright(); }
        bool IsSloping() const;                       // level, but not exactly
        bool IsAskewTo(const CurveAxis& other) const; // neither along the other one nor square to it

        const zund::Vector3d& GetWay() const { return m_Way; }
        const zund::Vector3d& GetMain() const { return m_Main; } // of level and upright ones exactly so: what is lifted goes straight up, however they slope
        zund::Vector3d GetPartAlong(const zund::Vector3d& move) const; // goes as far in the main direction
        zund::Vector3d GetPartAcross(const zund::Vector3d& move) const { return move - GetPartAlong(move); }
        std::array<zund::Vector3d, 2> GetDirectionsAcross() const; // square to the way and to each other; the first is level

    private:
        zund::Vector3d m_Way, m_Main;
    };

    // A move that is settled direction by direction. What was asked first holds; where nobody has asked, it may still change.
    class AskedMove
    {
    public:
        AskedMove(const zund::Vector3d& move, const std::vector<zund::Vector3d>& settledDirections);
        static AskedMove MakeWhole(const zund::Vector3d& move); // settled in all directions

        const zund::Vector3d& GetMove() const { return m_Move; }
        const std::vector<zund::Vector3d>& GetAskedAxes() const { return m_Axes; }
        bool IsWhole() const { return m_Axes.size() == 3; }
        bool Ask(const zund::Vector3d& direction, double distance); // false when it is settled already, or nearly, how far it goes that way
        void Prefer(const zund::Vector3d& move);                    // where nothing is settled
        // The settled directions that a curve passes on, or takes over: those square to it.
        std::vector<zund::Vector3d> GetAskedAxesAcross(const zund::Vector3d& curveAxis) const;
        // With this place kept in these directions, too. Nothing when others have asked for something else, or when the element would slide more than
        // five times as far as it was asked to.
        std::optional<AskedMove> Keep(const std::vector<zund::Vector3d>& directions, const zund::Vector3d& place) const;

    private:
        std::vector<zund::Vector3d> m_Axes; // square to each other
        zund::Vector3d m_Move;
    };
} // namespace tavo
