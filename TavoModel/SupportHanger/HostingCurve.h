// The curve that carries a hanger: the first of those under which it hangs.
#pragma once

#include <optional>
#include <set>

#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class HostingCurve
    {
    public:
        static std::optional<HostingCurve> Find(const zund::IDocument* document, const std::set<zund::ElementId>& curveIds);

        // Along the line through its ends, from its start; a point beside the line counts as the nearest one on it.
        double Measure(const zund::Vector3d& point) const { return (point - m_Start).Dot(m_Direction); }
        zund::Vector3d GetPoint(double distance) const { return m_Start + m_Direction * distance; }
        double GetLength() const { return m_Length; }
        const zund::Vector3d& GetDirection() const { return m_Direction; }

        // Of its section; a round one has its diameter both ways.
        double GetWidth() const;
        double GetHeight() const;
        void MarkSectionSize() const { m_pCurve->MarkSectionSizeRdId(); }

    private:
        HostingCurve(IMepCurve* curve, bool isRound);

        IMepCurve* m_pCurve;
        bool m_IsRound;
        zund::Vector3d m_Start;
        zund::Vector3d m_Direction;
        double m_Length;
    };
} // namespace tavo
