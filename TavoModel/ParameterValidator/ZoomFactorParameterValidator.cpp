/*
 * Refuses a zoom factor below 0.001 or not finite, and lets every other parameter definition
 * through unchecked.
 */
#include "TavoModel/ParameterValidator/ZoomFactorParameterValidator.h"

#include <cmath>

#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundFoundation/Text.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::ZoomFactorParameterValidator)
ZUND_REGISTER_CLASS(tavo::ZoomFactorParameterValidatorCustomizedOverride)

namespace tavo
{
    bool ZoomFactorParameterValidator::Validate(const IParameter* pNewParameter, const IElement* pElement, std::wstring* pErrorMessage) const
    {
        if (!pNewParameter || !pElement)
            return Warn(L"pNewParameter或pElement为空");
        if (pNewParameter->GetParameterDefinitionUid() != GetParamDef_TwoDSymbol_ZoomFactorParameter()->GetUid())
            return true;
        const double factor = pNewParameter->GetValueAsDouble();
        // Exactly 0.001 passes and 0.0005 does not. Infinity would pass the comparison alone, so
        // finiteness is tested too.
        if (std::isfinite(factor) && factor >= 0.001)
            return true;
        // The message is optional; the refusal below holds without it.
        if (pErrorMessage)
            *pErrorMessage = L"'" + pNewParameter->GetName() + L"'" + TranslatorManager::Get()->Translate(L"TavoModel", L"不能小于0.001");
        return false;
    }
} // namespace tavo
