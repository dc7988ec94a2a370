#include "TavoModel/SpaceFunction/MepSpaceFunctionManager.h"

#include <algorithm>

#include "TavoModelInterface/ITimeAssignManager.h"
#include "TavoModelInterface/ParameterDefinitions.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepSpaceFunction)
    ZUND_REGISTER_CLASS(MepSpaceFunctionManager)

    namespace
    {
        auto HasNames(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName)
        {
            return [&spaceTypeName, &spaceFunctionTypeName](const IMepSpaceFunction& function) {
                return function.GetSpaceTypeName() == spaceTypeName && function.GetSpaceFunctionTypeName() == spaceFunctionTypeName;
            };
        }
    } // namespace

    // --- a function ---

    OwnerPtr<IMepSpaceFunction> MepSpaceFunction::CreateMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName)
    {
        auto function = std::make_unique<MepSpaceFunction>();
        function->SetSpaceTypeName(spaceTypeName);
        function->SetSpaceFunctionTypeName(spaceFunctionTypeName);
        return function;
    }

    IParameter* MepSpaceFunction::FindParameter(const std::wstring& name) const
    {
        const auto found = std::ranges::find_if(m_ParametersArr, [&](const auto& parameter) { return parameter && parameter->GetName() == name; });
        return found != m_ParametersArr.end() ? found->get() : nullptr;
    }

    bool MepSpaceFunction::AddParameter(OwnerPtr<IParameter> parameter)
    {
        if (!parameter || FindParameter(parameter->GetName()))
            return false;
        FieldForWrite(this, m_ParametersArr).push_back(std::move(parameter));
        return true;
    }

    bool MepSpaceFunction::ModifyParametersArr(OwnerPtr<IParameter> parameter)
    {
        IParameter* const present = parameter ? FindParameter(parameter->GetName()) : nullptr;
        if (!present)
            return false;
        FieldForWrite(this, m_ParametersArr);
        return present->SetValueOf(*parameter);
    }

    std::wstring MepSpaceFunction::GetText(const IParameterDefinition* definition) const
    {
        std::wstring text;
        for (const OwnerPtr<IParameter>& parameter : m_ParametersArr)
            if (parameter && parameter->GetParameterDefinitionUid() == definition->GetUid())
                text = parameter->GetValueAsString();
        return text;
    }

    std::wstring MepSpaceFunction::GetEquipmentScheduleName() const
    {
        return GetText(GetParamDef_EquipmentScheduleParameter());
    }
    std::wstring MepSpaceFunction::GetLightingScheduleName() const
    {
        return GetText(GetParamDef_LightingScheduleParameter());
    }
    std::wstring MepSpaceFunction::GetPersonScheduleName() const
    {
        return GetText(GetParamDef_PersonScheduleParameter());
    }
    std::wstring MepSpaceFunction::GetFreshAirScheduleName() const
    {
        return GetText(GetParamDef_FreshAirScheduleParameter());
    }

    ITimeAssign* MepSpaceFunction::GetTimeAssignByName(const std::wstring& name) const
    {
        const IDocument* const pDoc = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        if (!pDoc)
            return Warn(L"pDoc为空");
        const ITimeAssignManager* const pTimeAssignManager = ITimeAssignManager::Get(pDoc);
        if (!pTimeAssignManager)
            return Warn(L"pTimeAssignManager为空");
        for (const OwnerPtr<ITimeAssign>& times : pTimeAssignManager->GetTimeAssignArr())
            if (times && times->GetTimeAssignPropertyName() == name)
                return times.get();
        return nullptr;
    }

    // --- the list ---

    bool MepSpaceFunctionManager::ModifyMepSpaceFunctionParameter(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName,
                                                                  OwnerPtr<IParameter> parameter)
    {
        IMepSpaceFunction* const function = Find(HasNames(spaceTypeName, spaceFunctionTypeName));
        return function && function->ModifyParametersArr(std::move(parameter));
    }

    bool MepSpaceFunctionManager::DeleteMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName)
    {
        return Delete(HasNames(spaceTypeName, spaceFunctionTypeName));
    }

    bool MepSpaceFunctionManager::AddMepSpaceFunctionData(OwnerPtr<IMepSpaceFunction> function)
    {
        if (!function)
            return Warn(L"pIMepSpaceFunction为空");
        const std::wstring spaceTypeName = function->GetSpaceTypeName(), spaceFunctionTypeName = function->GetSpaceFunctionTypeName();
        return !Find(HasNames(spaceTypeName, spaceFunctionTypeName)) && Append(std::move(function));
    }

    void MepSpaceFunctionManager::InitMepSpaceFunction(IDocument*)
    {
        AddMepSpaceFunctionData(MepSpaceFunction::CreateMepSpaceFunction(L"办公室", L"公共建筑"));
    }

    bool MepSpaceFunctionManager::NewMepSpaceFunction(OwnerPtr<IMepSpaceFunction> function, int32_t position)
    {
        return function ? Insert(std::move(function), position) : static_cast<bool>(Warn(L"pIMepSpaceFunction为空"));
    }

    bool MepSpaceFunctionManager::NewMepSpaceFunction(IDocument*, const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName,
                                                      int32_t position)
    {
        return !Find(HasNames(spaceTypeName, spaceFunctionTypeName)) &&
               Insert(MepSpaceFunction::CreateMepSpaceFunction(spaceTypeName, spaceFunctionTypeName), position);
    }

    bool MepSpaceFunctionManager::CopyMepSpaceFunction(const std::wstring& newSpaceTypeName, const std::wstring& spaceFunctionTypeName,
                                                       const std::wstring& sourceSpaceTypeName)
    {
        return InsertCopy(HasNames(sourceSpaceTypeName, spaceFunctionTypeName), [&](const IMepSpaceFunction& source) {
            OwnerPtr<IMepSpaceFunction> copy = MepSpaceFunction::CreateMepSpaceFunction(newSpaceTypeName, spaceFunctionTypeName);
            for (const OwnerPtr<IParameter>& parameter : source.GetParametersArr())
                if (parameter)
                    copy->AddParameter(parameter->Clone());
            return copy;
        });
    }

    bool MepSpaceFunctionManager::RenameMepSpaceFunction(const std::wstring& newSpaceTypeName, const std::wstring& spaceFunctionTypeName,
                                                         const std::wstring& spaceTypeName)
    {
        IMepSpaceFunction* const function = Find(HasNames(spaceTypeName, spaceFunctionTypeName));
        return function && (function->SetSpaceTypeName(newSpaceTypeName), true);
    }
} // namespace tavo
