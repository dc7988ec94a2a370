/*
 * Checks that a section size is usable before a parameter takes it, and attaches that check to a
 * parameter of an element's panel.
 */
#include "TavoModel/ParameterValidator/SectionSizeValidator.h"

#include "TavoModel/MepElement/ValueRefusal.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::SectionSizeValidator)
ZUND_REGISTER_CLASS(tavo::SectionSizeOverride)

namespace tavo
{
    bool SectionSizeValidator::Validate(const IParameter* newValue, const IElement*, std::wstring* message) const
    {
        if (!newValue)
            return Warn(L"newValue为空");
        return WriteOrTellWhy(message, [&] { return IsSectionSize(newValue->GetValueAsDouble(), L"数值必须大于0"); });
    }

    void SectionSizeOverride::AddTo(IElementParameters& panel, const UniIdentity& parameterUid)
    {
        // The first test keeps a repeated call from adding a second override.
        if (!panel.HasParameterOverride(parameterUid) && panel.HasParameter(parameterUid))
            panel.AddParameterOverride(std::make_unique<SectionSizeOverride>(parameterUid));
    }
} // namespace tavo
