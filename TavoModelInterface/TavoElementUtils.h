// Questions about any element of the product.
#pragma once

#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class TavoElementUtils
    {
    public:
        // A copy of the curve on which the element lies, in the world; null for one that stands at a point.
        static zund::OwnerPtr<zund::ICurve3d> GetPositionCurve(const zund::IElement* element);
        static zund::OwnerPtr<zund::ICurve3d> GetPositionCurve(const IMepCurve* curve);
        // The lines and arcs on which the element lies, one after the other, in the world: one for a straight curve, none for what stands at a point.
        static std::vector<zund::OwnerPtr<zund::ICurve3d>> GetPositionPath(const zund::IElement* element);
        static zund::OwnerPtr<zund::ICurve3d> GetPositionPointsCurve(const IMepCurve* curve) { return GetPositionCurve(curve); }
        static double GetLengthOfPositionCurve(const IMepElement* object);

        static void GetChangedElementIdsInCurrentUserTransaction(const zund::IDocument* document, std::vector<zund::ElementId>* created,
                                                                 std::vector<zund::ElementId>* deleted, std::vector<zund::ElementId>* changed);
        static std::vector<zund::IElement*> GetMepElements(const zund::IDocument* document);
        static bool IsMepElements(const zund::IElement* element); // a curve, a fitting or a device

        // False when the element lacks the parameter or refuses the value. A value that it has is not written again.
        static bool SetParameterValue(const zund::IElement* element, const zund::UniIdentity& definitionUid, double value);
    };
} // namespace tavo
