/*
 * Reads and writes the cross method and the K coefficient of a pipe fitting type, which are kept
 * as parameters of the type's element and not as fields. Getters and setters all go through
 * FindParameter, which warns when nothing is found. A setter changes the parameter object it got
 * and then hands it back to the element with SetParameter.
 */
#include "TavoModel/PipingFitting/PipeFittingType.h"

#include "TavoModelInterface/ParameterDefinitions.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeFittingType)
    ZUND_REGISTER_CLASS(FittingTypeParametersCustomizer)

    namespace
    {
        constexpr const wchar_t* NoCrossMethod = L"crossMethod为空";
        constexpr const wchar_t* NoKCoefficient = L"kCofficent为空";

        // A parameter of the type; null, with the warning, when its family has none.
        OwnerPtr<IParameter> FindParameter(const IElement* pElement, const IParameterDefinition* definition, const wchar_t* warning)
        {
            if (!pElement)
                return Warn(L"无效pElement");
            OwnerPtr<IParameter> parameter = pElement->GetElementParameters()->GetParameterByUid(definition->GetUid());
            return IParameter::IsValidParameter(parameter) ? std::move(parameter) : static_cast<OwnerPtr<IParameter>>(Warn(warning));
        }
    } // namespace

    int PipeFittingType::GetCrossMethod() const
    {
        const OwnerPtr<IParameter> crossMethod = FindParameter(GetElement(), GetParamDef_CrossMethod(), NoCrossMethod);
        // -1 stands for a missing element or parameter.
        return crossMethod ? crossMethod->GetValueAsInt() : -1;
    }

    bool PipeFittingType::SetCrossMethod(int method)
    {
        const OwnerPtr<IParameter> crossMethod = FindParameter(m_OwnerElement, GetParamDef_CrossMethod(), NoCrossMethod);
        // The checks run left to right: with no owner element FindParameter gives null, so the
        // result is false and m_OwnerElement is not dereferenced.
        return crossMethod && crossMethod->SetValueAsInt(method) && m_OwnerElement->GetElementParameters()->SetParameter(crossMethod.get());
    }

    double PipeFittingType::GetKCoefficient() const
    {
        const OwnerPtr<IParameter> kCofficent = FindParameter(GetElement(), GetParamDef_KCoefficient(), NoKCoefficient);
        // Unlike the -1 of the cross method, this 0 for a missing parameter looks the same as a
        // stored 0.
        return kCofficent ? kCofficent->GetValueAsDouble() : 0;
    }

    bool PipeFittingType::SetKCoefficient(double value)
    {
        const OwnerPtr<IParameter> kCofficent = FindParameter(m_OwnerElement, GetParamDef_KCoefficient(), NoKCoefficient);
        return kCofficent && kCofficent->SetValueAsDouble(value) && m_OwnerElement->GetElementParameters()->SetParameter(kCofficent.get());
    }
} // namespace tavo
