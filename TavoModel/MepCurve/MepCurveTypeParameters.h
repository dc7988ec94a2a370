// The rows of a curve type's panel that show and change which fittings its curves take.
#pragma once

#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    bool ReadFittingType(const IMepCurveType& type, RoutingPreferenceRuleGroupType group, zund::IParameter& parameter);
    bool WriteFittingType(IMepCurveType& type, RoutingPreferenceRuleGroupType group, const zund::IParameter& parameter); // for all sizes

    template <class Type, RoutingPreferenceRuleGroupType Group>
    constexpr NativeParameter<Type> FittingTypeParameter(const zund::IParameterDefinition* (*definition)())
    {
        return {definition,
                zund::ParameterStorageType::ElementId,
                zund::ParameterProcessType::Type4,
                true,
                [](const Type& type, zund::OwnerPtr<zund::IParameter>& parameter) { return ReadFittingType(type, Group, *parameter); },
                [](Type& type, const zund::IParameter& parameter) { return WriteFittingType(type, Group, parameter); }};
    }
} // namespace tavo
