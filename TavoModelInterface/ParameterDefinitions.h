// The parameters of the product: const zund::IParameterDefinition* GetParamDef_<Name>(), one for each entry of the table.
#pragma once

#include "ZundModel/IParameter.h"

#define TAVO_PARAMETER(Name, ...) const zund::IParameterDefinition* GetParamDef_##Name();
#include "TavoModelInterface/ParameterTable.inc"
#undef TAVO_PARAMETER

const zund::IParameterDefinition* GetParamDef_TrachealTubeDiameterParameter(); // that of GetParamDef_TrachealPipeDiameterParameter
