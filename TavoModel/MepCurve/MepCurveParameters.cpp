/*
 * Fills the insulation parameters of a curve from the separate element that the curve's kind names
 * as its insulation. Each reader looks up that element first: if there is none, it writes a
 * default, as a bare curve is a normal case. An element that is found but doesn't yield its data
 * gives a warning and false.
 */
#include "TavoModel/MepCurve/MepCurveParameters.h"

#include "TavoModelInterface/IMepCurve.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        const IElement* FindInsulationElement(const IMepCurve& curve, const MepCurveKind& kind)
        {
            return curve.GetDocument()->GetElement(kind.GetInsulationId());
        }

        // Two casts are needed, as the insulation is the external object inside a generic element
        // and not the element itself. If either fails, the result is the same warning and null.
        const IInsulationLiningBase* ToInsulation(const IElement* element)
        {
            const auto* const owner = ObjectCast<IGenericElement>(element);
            const auto* const insulation = owner ? ObjectCast<IInsulationLiningBase>(owner->GetExternalObject()) : nullptr;
            return insulation ? insulation : static_cast<const IInsulationLiningBase*>(Warn(L"保温层为空"));
        }
    } // namespace

    bool ReadInsulationSize(const IMepCurve& curve, const MepCurveKind& kind, IParameter& parameter)
    {
        const IElement* const element = FindInsulationElement(curve, kind);
        if (!element)
            return parameter.SetValueAsString(L"0 mm");
        const IInsulationLiningBase* const insulation = ToInsulation(element);
        return insulation && parameter.SetValueAsString(insulation->GetInsulationSize());
    }

    bool ReadInsulationThickness(const IMepCurve& curve, const MepCurveKind& kind, IParameter& parameter)
    {
        const IElement* const element = FindInsulationElement(curve, kind);
        if (!element)
            return parameter.SetValueAsDouble(0);
        const IInsulationLiningBase* const insulation = ToInsulation(element);
        return insulation && parameter.SetValueAsDouble(insulation->GetThickness());
    }

    // Goes by the element's type alone, so unlike the two other readers it doesn't check that the
    // element holds an insulation.
    bool ReadInsulationType(const IMepCurve& curve, const MepCurveKind& kind, IParameter& parameter)
    {
        const IElement* const element = FindInsulationElement(curve, kind);
        if (!element)
            return parameter.SetValueAsString(L"未定义");
        const IElement* const type = element->GetBasicInformation()->GetTypeElement();
        return type ? parameter.SetValueAsString(type->GetBasicInformation()->GetName()) : static_cast<bool>(Warn(L"保温层类型为空"));
    }
} // namespace tavo
