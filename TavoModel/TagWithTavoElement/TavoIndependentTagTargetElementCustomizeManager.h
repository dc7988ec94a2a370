// What labels learn of the product's elements: when to be drawn anew, where curves lie, how large they are, how values read.
#pragma once

#include "IndependentTag/IIndependentTagTargetElementCustomizeManager.h"

namespace tag
{
    // It declares no fields of its own: the document or the element comes in with the call.
    class TavoIndependentTargetElementManager final : public IIndependentTagTargetElementCustomizeManager
    {
    public:
        TavoIndependentTargetElementManager();
        ~TavoIndependentTargetElementManager() override;

        std::vector<RegenDataId> ReportIndependentParameterUpdateRdId(zund::IDocument* document, const zund::ElementId& id) override;
        // The view sets it apart from GetWireElementModelAllPoints, which takes none. As this one
        // replaces the list and the other adds to it, a caller that gathers several wires in one
        // list cannot exchange the two.
        void GetWireElementModelViewAllPoints(zund::IDocument* document, const zund::ElementId& wireId, const zund::IModelView* view,
                                              std::vector<zund::Vector3d>& points) override; // replaces the list
        void GetWireElementModelAllPoints(zund::IDocument* document, const zund::ElementId& wireId, std::vector<zund::Vector3d>& points) override; // appends
        // The answer has two parts: the returned text, and isDropDownList, which is passed back by
        // reference.
        std::wstring GetParameterDropDownListDisplayString(zund::IDocument* document, const zund::UniIdentity& key, const std::wstring& value,
                                                           bool& isDropDownList) override;
        // One call gives one dimension, so a caller that needs both asks twice, with isWidth true
        // and then false.
        double GetIMepCurveSize(const zund::IElement* element, bool isWidth) override;
        bool IsElementWire(const zund::IElement* element) override;
        std::vector<zund::Vector3d> GetCurveElementLocationPoints(zund::IDocument* document, const zund::ElementId& id) override;
        std::wstring GetValueWithUnit(zund::IDocument* document, double value, const TagValueUnitFormat& format,
                                      const zund::UniIdentity& parameterUid) override;
        // Differs from the overload above in its third argument alone. unitType and parameterUid
        // are of the same type, so exchanging them compiles without complaint.
        std::wstring GetValueWithUnit(zund::IDocument* document, double value, const zund::UniIdentity& unitType,
                                      const zund::UniIdentity& parameterUid) override;
        bool IsAirTerminal(const zund::IElement* element) override;
    };
} // namespace tag
