/*
 * Adds a data object and a computed throat size to the type of a device. Create builds the object,
 * gives it to the type's external data and then calls AttachPanel, which installs the customizer
 * and puts a size override on the three throat lengths. On a read the customizer makes its text
 * from those same lengths, so the size follows them and is stored nowhere here.
 */
#include "TavoModel/Device/MepDeviceType.h"

#include <cwchar>

#include "TavoModel/ParameterValidator/SectionSizeValidator.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoKeys.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepDeviceType)
    ZUND_REGISTER_CLASS(DeviceTypeParametersCustomizer)

    namespace
    {
        // Empty when the type has no such parameter.
        std::wstring GetLengthText(const IElement& type, const IParameterDefinition* definition)
        {
            const OwnerPtr<IParameter> parameter = type.GetElementParameters()->GetParameterByUid(definition->GetUid());
            if (!IParameter::IsValidParameter(parameter))
                return {};
            wchar_t text[32];
            // %g keeps six significant digits and drops trailing zeros: 200.0 gives 200 and 12.5
            // stays 12.5, which fits the buffer easily.
            std::swprintf(text, std::size(text), L"%g", parameter->GetValueAsDouble());
            return text;
        }

        std::wstring GetThroatText(const IElement& type)
        {
            // A diameter wins over width and height: 200 gives Φ200. Otherwise 400 and 250 give
            // 400×250, and if either is missing the text is empty.
            const std::wstring diameter = GetLengthText(type, GetParamDef_ThroatDiameterParameter());
            if (!diameter.empty())
                return L"Φ" + diameter;
            const std::wstring width = GetLengthText(type, GetParamDef_ThroatWidthParameter());
            const std::wstring height = GetLengthText(type, GetParamDef_ThroatHeightParameter());
            return width.empty() || height.empty() ? std::wstring() : width + L"×" + height;
        }
    } // namespace

    MepDeviceType* MepDeviceType::Create(IInstanceType* type)
    {
        if (!type)
            return Warn(L"pIntanceType为空");
        auto created = std::make_unique<MepDeviceType>();
        // The pointer is taken before the move empties created. The type's external data owns the
        // object from then on, and the caller gets a plain pointer.
        MepDeviceType* const deviceType = created.get();
        deviceType->SetOwnerElement(type);
        type->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepInstanceType, std::move(created));
        AttachPanel(*type);
        return deviceType;
    }

    void MepDeviceType::AttachPanel(const IInstanceType& type)
    {
        IElementParameters& parameters = *type.GetElementParameters();
        parameters.SetElementParametersCustomizer(std::make_unique<DeviceTypeParametersCustomizer>());
        for (const IParameterDefinition* const size :
             {GetParamDef_ThroatDiameterParameter(), GetParamDef_ThroatWidthParameter(), GetParamDef_ThroatHeightParameter()})
            SectionSizeOverride::AddTo(parameters, size->GetUid());
    }

    int32_t MepDeviceType::GetDevicePartType() const
    {
        // -1 stands both for a missing owner, which also warns, and for a type without a valid
        // parameter, which doesn't.
        if (!m_OwnerElement)
            return Warn(L"pElement为空"), -1;
        const OwnerPtr<IParameter> parameter = m_OwnerElement->GetElementParameters()->GetParameterByUid(GetParamDef_DevicePartType()->GetUid());
        return IParameter::IsValidParameter(parameter) ? parameter->GetValueAsInt() : -1;
    }

    OwnerPtr<IParameter> DeviceTypeParametersCustomizer::GetNativeParameter(int definitionId) const
    {
        const auto* const pInstanceType = ObjectCast<IInstanceType>(GetOwnerElement());
        if (!pInstanceType)
            return Warn(L"pInstanceType不能为空");
        const UniIdentity size = GetParamDef_EndTuyereSizeParameter()->GetUid();
        // Any id but that of the size, and a type without throat lengths, ends in an invalid
        // parameter; null is kept for a missing type or a failed creation.
        const std::wstring text = IParameterDefinitionLibrary::GetUidOfId(definitionId) == size ? GetThroatText(*pInstanceType) : std::wstring();
        if (text.empty())
            return IParameter::CreateInvalidParameter();
        OwnerPtr<IParameter> param =
            IParameter::CreateParameter(pInstanceType->GetDocument(), ParameterStorageType::Text, {.Flag3 = true}, size, ParameterProcessType::Type4);
        if (!param)
            return Warn(L"param为空");
        param->SetValueAsString(text);
        return param;
    }

    void DeviceTypeParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        const auto* const pInstanceType = ObjectCast<IInstanceType>(GetOwnerElement());
        if (!definitionIds || !pInstanceType)
            return void(Warn(definitionIds ? L"pInstanceType不能为空" : L"pParamDefUids为空"));
        const UniIdentity size = GetParamDef_EndTuyereSizeParameter()->GetUid();
        // Reported only when the type's parameters include the size.
        if (pInstanceType->GetElementParameters()->HasParameter(size))
            definitionIds->push_back(IParameterDefinitionLibrary::GetIdOfUid(size));
    }
} // namespace tavo
