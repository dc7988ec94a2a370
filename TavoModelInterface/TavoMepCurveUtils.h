// Work on curves of any kind.
#pragma once

#include <map>

#include "TavoModelInterface/Neighbours/CurveCovers.h"

namespace tavo
{
    class IMepAnnotationText;
    class IMepSupportHanger;

    // What hangs under curves, is written on them or joined along them. It stays where it is when they are put elsewhere, and then belongs
    // to the one that lies there.
    class ThingsAlongMepCurves
    {
    public:
        explicit ThingsAlongMepCurves(const std::vector<IMepCurve*>& curves);
        void TakeOffTaps(IMepCurve& curve); // with them it couldn't be put everywhere
        void PutOn(const std::vector<IMepCurve*>& curves);

    private:
        std::set<zund::ElementId> m_FormerIds;
        std::map<IMepSupportHanger*, zund::Vector3d> m_Hangers;              // and the points of the axes under which they hang
        std::vector<std::pair<IMepAnnotationText*, zund::Vector3d>> m_Texts; // and the points beside which they stand
        std::set<zund::IElement*> m_Openings;
        std::vector<std::pair<IConnector*, zund::Vector3d>> m_Taps;
        CurveCovers m_Covers;
    };

    class TavoMepCurveUtils
    {
    public:
        // The foot of the point on the curve's axis; false when it lies beyond an end, or nearer to one than the tolerance.
        static bool ProjectPointOnMepCurve(const IMepCurve* curve, const zund::Vector3d& point, zund::Vector3d& projected, double tolerance);
        // Where something is joined along a curve, whose connector is given: of an air terminal on its face, the foot on the axis.
        static zund::Vector3d GetPlaceOfJoined(const IConnector& alongCurve);
        static bool HasAllowedLength(double length);
        static bool IsStraight(const IMepCurve* curve);                       // false for coil pipes on a path, and for wires
        static bool CanJoin(const IMepCurve& first, const IMepCurve& second); // two straight ones of one kind, in one line as far as one sees
        // Two of one type whose panels say the same, but for places and sizes: nothing is lost when one takes the place of both.
        static bool AreAlike(const IMepCurve& first, const IMepCurve& second);
        // `kept` then covers both, with the connections that the other one had at its far end and along it; that one is deleted.
        static bool Join(IMepCurve* kept, IMepCurve*& absorbed);
        // Where two ends come together that something lay between: in the middle, or where one bends into the other.
        static zund::Vector3d GetMeetingPoint(const IConnector& first, const IConnector& second);
        static zund::Vector3d GetGripPointOffset(const IMepCurve*) { return {}; }
    };
} // namespace tavo
