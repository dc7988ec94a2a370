/*
 * Creates cable tray types, which give trays their shape, and lists the parameters that choose the
 * fittings for their runs. Create makes the type through the shared CreateType and then stores the
 * shape.
 */
#include "TavoModel/CableTray/CableTrayType.h"

#include "TavoModel/MepCurve/MepCurveTypeParameters.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(CableTrayType)

    namespace
    {
        using enum RoutingPreferenceRuleGroupType;
        // Each row ties one fitting parameter to a group of the routing preferences, such as
        // Elbows for the horizontal bend. A parameter with the wrong group would pick its fitting
        // from other rules.
        constexpr NativeParameter<CableTrayType> s_Rows[] = {
            FittingTypeParameter<CableTrayType, Elbows>(GetParamDef_HorizontalBendCableTrayTypeParameter),
            FittingTypeParameter<CableTrayType, VerticalInsideBends>(GetParamDef_VerticalInsideBendCableTrayTypeParameter),
            FittingTypeParameter<CableTrayType, VerticalOutsideBends>(GetParamDef_VerticalOutsideBendCableTrayTypeParameter),
            FittingTypeParameter<CableTrayType, Junctions>(GetParamDef_TeeCableTrayTypeParameter),
            FittingTypeParameter<CableTrayType, Transitions>(GetParamDef_TransitionCableTrayTypeParameter),
            FittingTypeParameter<CableTrayType, Crosses>(GetParamDef_CrossCableTrayTypeParameter),
        };
    } // namespace

    ICableTrayType* CableTrayType::Create(const CableTrayTypeInput& input)
    {
        // Tested before anything is created, so a refused shape leaves no type in the document.
        if (input.ShapeType == CableTrayShape::None)
            return Warn(L"电缆桥架的ShapeType值不合法");
        CableTrayType* const type = CreateType(input.Document, input.Name, TavoCategoryUniIdentities::BICU_CABLETRAY_CURVE, input.RoutingPreference);
        if (type)
            AssignField(type, type->m_ShapeType, input.ShapeType);
        return type;
    }

    const NativeParameterTable<CableTrayType>& CableTrayType::GetParameters()
    {
        static constexpr NativeParameterTable<CableTrayType> s_Table(s_Rows);
        return s_Table;
    }

    bool CableTrayType::SetBendMultiplier(double multiplier)
    {
        // Both ends are excluded: 0 and 3000 are refused, 2999.9 is taken. NaN fails the
        // comparisons as well. A refused value leaves the old one in place.
        return multiplier > 0 && multiplier < 3000 ? AssignField(this, m_BendMultiplier, multiplier) : Warn(L"bendMultiplier取值不合法");
    }
} // namespace tavo
