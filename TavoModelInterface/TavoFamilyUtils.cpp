/*
 * Looks up the install offset depth of an element as a parameter value, first on the element and
 * then on its type.
 */
#include "TavoModelInterface/TavoFamilyUtils.h"

#include "TavoModelInterface/ParameterDefinitions.h"

using namespace zund;

namespace tavo
{
    bool TavoFamilyUtils::GetFamilyOffsetDepth(const IElement* element, double& depth)
    {
        if (!element)
            return false;
        for (const IElement* const owner : {element, static_cast<const IElement*>(element->GetBasicInformation()->GetTypeElement())})
        {
            // An owner without a valid parameter is passed over, so the type's value counts only
            // where the element has none.
            const OwnerPtr<IParameter> parameter =
                owner ? owner->GetElementParameters()->GetParameterByUid(GetParamDef_InstallOffsetDepthParameter()->GetUid()) : nullptr;
            if (!IParameter::IsValidParameter(parameter))
                continue;
            depth = parameter->GetValueAsDouble();
            return true;
        }
        return false;
    }
} // namespace tavo
