// What labels ask of the product about the elements that they are attached to.
#pragma once

#include "ZundMath/Vector.h"
#include "ZundModel/IDocument.h"

namespace zund
{
    class IModelView;
}

namespace tag
{
    // Goes into the first GetValueWithUnit by reference. A default-made one asks for neither a
    // plus sign nor digit grouping.
    struct TagValueUnitFormat
    {
        int32_t UnitIndex = 0;
        int32_t UnitSymbolIndex = 0;
        zund::UniIdentity UnitType;
        int32_t Unused = 0;
        double Precision = 0.0;
        bool IsUsePlusSign = false;
        bool IsUseDigitGrouping = false;
    };

    // Every query is pure virtual, so an implementation has to answer each of them, and a new one
    // added here breaks implementations until they follow.
    class IIndependentTagTargetElementCustomizeManager
    {
    public:
        // Null until then, so a caller has to test it before use. It is a plain pointer: this
        // class neither creates nor deletes what it points to.
        static IIndependentTagTargetElementCustomizeManager* m_pFactory; // set by the product while it is loaded

        virtual ~IIndependentTagTargetElementCustomizeManager() = default;
        virtual std::vector<RegenDataId> ReportIndependentParameterUpdateRdId(zund::IDocument* document, const zund::ElementId& id) = 0;
        // The points come back through the last argument. The signature does not promise that the
        // vector is emptied first, so hand in an empty one.
        virtual void GetWireElementModelViewAllPoints(zund::IDocument* document, const zund::ElementId& wireId, const zund::IModelView* view,
                                                      std::vector<zund::Vector3d>& points) = 0;
        virtual void GetWireElementModelAllPoints(zund::IDocument* document, const zund::ElementId& wireId, std::vector<zund::Vector3d>& points) = 0;
        // Gives two results: the text as return value, and through isDropDownList whether the
        // parameter is a list.
        virtual std::wstring GetParameterDropDownListDisplayString(zund::IDocument* document, const zund::UniIdentity& key, const std::wstring& value,
                                                                   bool& isDropDownList) = 0;
        // One size per call; a caller that needs both asks twice, with isWidth true and false.
        virtual double GetIMepCurveSize(const zund::IElement* element, bool isWidth) = 0;
        virtual bool IsElementWire(const zund::IElement* element) = 0;
        virtual std::vector<zund::Vector3d> GetCurveElementLocationPoints(zund::IDocument* document, const zund::ElementId& id) = 0;
        // The third argument alone selects between this overload and the one that takes a bare
        // unit type.
        virtual std::wstring GetValueWithUnit(zund::IDocument* document, double value, const TagValueUnitFormat& format,
                                              const zund::UniIdentity& parameterUid) = 0;
        virtual std::wstring GetValueWithUnit(zund::IDocument* document, double value, const zund::UniIdentity& unitType,
                                              const zund::UniIdentity& parameterUid) = 0;
        virtual bool IsAirTerminal(const zund::IElement* element) = 0;
    };
} // namespace tag
