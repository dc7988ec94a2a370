// What keeps the neighbours of moved elements with them, as curves, their positions and transitions see it.
#pragma once

#include <array>

#include "TavoModelInterface/IMepNetworkUpdater.h"

namespace tavo
{
    class IConnector;

    class NeighbourUpdater : public IMepNetworkUpdater
    {
    public:
        static NeighbourUpdater* Get(const zund::IDocument* document) { return static_cast<NeighbourUpdater*>(IMepNetworkUpdater::Get(document)); }

        // Before an element's curve gives way to another one, both in the coordinates of the frame.
        virtual void OnCurveChange(const zund::IElement& element, const zund::ICurve3d& curve, const zund::Coordinate3d& frame) = 0;
        virtual void OnNeighbourMoved(const IMepCurve& curve) = 0;                // or the curve itself: with a level, or with the new type or size of a device
        virtual bool SetSlope(IMepCurve& curve, double rise) = 0;                 // the neighbours follow at once
        virtual bool MoveAside(IMepCurve& curve, const zund::Vector3d& move) = 0; // likewise
        // Of the ends beside a transition: where a curve went aside for a new size, what stayed behind the transition comes into line with it after all.
        virtual bool BringIntoLine(const IConnector& first, const IConnector& second) = 0;
        virtual void SettleEnds(IMepCurve& curve) = 0; // at once, to where its new size lets it end: a transition there takes up room
        // One that was set with the given function holds when the curve gets another size later in the same transaction.
        virtual void OnHeightSet(const IMepCurve& curve, double height, bool (*setHeight)(IMepCurve&, double)) = 0;
        // Where both ends come to lie when the curve is moved and its neighbours have followed.
        virtual std::array<zund::Vector3d, 2> GetEndsAfterMove(const IMepCurve& curve, const zund::Vector3d& move) const = 0;
        virtual bool HasPendingMove(const zund::ElementId& id) const = 0;
        // For calculators that were open when the regeneration began. True when they are closed by now: those of the element then run again once
        // its neighbours have followed.
        virtual bool PostponeIfClosed(const zund::IElement& element) = 0;
    };
} // namespace tavo
