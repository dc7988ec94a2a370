/*
 * Keeps an ordered list of space functions, each looked up by its pair of space type name and
 * function type name and carrying its own parameters. The manager describes the wanted record with
 * a HasNames predicate and leaves searching, inserting and deleting to its RecordListObject base.
 * Parameters are found by name when they are added or changed, but by definition when a schedule's
 * name is read. A schedule itself is not stored in the function: its name is, and the document's
 * time assign manager is searched for it at each request.
 */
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
        // The predicate keeps references to both strings, so it must not outlive them. Both names
        // must match exactly.
        auto HasNames(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName)
        {
            return [&spaceTypeName, &spaceFunctionTypeName](const IMepSpaceFunction& function) {
                return function.GetSpaceTypeName() == spaceTypeName && function.GetSpaceFunctionTypeName() == spaceFunctionTypeName;
            };
        }

        struct InitialFunction
        {
            // Becomes the space type name of the function.
            const wchar_t* Name;
            double Illuminance;       // lx
            double SummerTemperature; // °C
            double WinterTemperature;
        };
        // The row order becomes the list order, as each row is appended in turn. The first row
        // gives 办公室 300 lx, 26 °C in summer and 20 °C in winter.
        constexpr InitialFunction s_InitialFunctions[] = {
            {L"办公室", 300, 26, 20},
            {L"会议室", 300, 26, 20},
            {L"走廊", 100, 27, 18},
            {L"卫生间", 150, 27, 18},
        };

        // The storage type comes from the definition, so the setter called on the result must suit
        // that definition. The definition must not be null.
        OwnerPtr<IParameter> MakeParameter(IDocument* document, const IParameterDefinition* definition)
        {
            return IParameter::CreateParameter(document, definition->GetStorageType(), {}, definition->GetUid(), ParameterProcessType::Type3);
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

    // Null entries are passed over and the first exact match wins. The list still owns the
    // parameter that is returned.
    IParameter* MepSpaceFunction::FindParameter(const std::wstring& name) const
    {
        const auto found = std::ranges::find_if(m_ParametersArr, [&](const auto& parameter) { return parameter && parameter->GetName() == name; });
        return found != m_ParametersArr.end() ? found->get() : nullptr;
    }

    bool MepSpaceFunction::AddParameter(OwnerPtr<IParameter> parameter)
    {
        // A refused parameter is destroyed on return, because the caller has already given it up.
        if (!parameter || FindParameter(parameter->GetName()))
            return false;
        // FieldForWrite opens the stored field for the change; pushing straight into the member
        // would bypass it.
        FieldForWrite(this, m_ParametersArr).push_back(std::move(parameter));
        return true;
    }

    // The parameter passed in only lends its value and is destroyed on return. The present one
    // keeps its place in the list, so pointers to it stay valid. An unknown name is refused, not
    // added.
    bool MepSpaceFunction::ModifyParametersArr(OwnerPtr<IParameter> parameter)
    {
        IParameter* const present = parameter ? FindParameter(parameter->GetName()) : nullptr;
        if (!present)
            return false;
        // Called for its effect alone: the change happens inside a parameter that the list owns,
        // so the field is opened before the value is set.
        FieldForWrite(this, m_ParametersArr);
        return present->SetValueOf(*parameter);
    }

    // The loop has no early exit, so a later match replaces an earlier one. Without a match the
    // text is empty.
    std::wstring MepSpaceFunction::GetText(const IParameterDefinition* definition) const
    {
        std::wstring text;
        for (const OwnerPtr<IParameter>& parameter : m_ParametersArr)
            if (parameter && parameter->GetParameterDefinitionUid() == definition->GetUid())
                text = parameter->GetValueAsString();
        return text;
    }

    // This getter and the three after it differ only in the definition they pass; the parameter's
    // value, read as text, is the schedule's name.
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

    // The owner element leads to the document, so a function finds no schedule before it has an
    // owner. A missing document or manager gives a warning, while an unknown name just gives null.
    // The manager keeps ownership of the schedule returned.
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
        // False can mean that no function has this pair, that it has no parameter of this name, or
        // that the value was not taken.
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
        // HasNames keeps references and the getters return by value, so the names are held in
        // locals during the search.
        const std::wstring spaceTypeName = function->GetSpaceTypeName(), spaceFunctionTypeName = function->GetSpaceFunctionTypeName();
        // The search comes first, so the function is moved into the list only when its pair is
        // free.
        return !Find(HasNames(spaceTypeName, spaceFunctionTypeName)) && Append(std::move(function));
    }

    void MepSpaceFunctionManager::InitMepSpaceFunction(IDocument* document)
    {
        for (const InitialFunction& initial : s_InitialFunctions)
        {
            // The four rows differ in space type name and share one function type name, so their
            // pairs are distinct.
            OwnerPtr<IMepSpaceFunction> function = MepSpaceFunction::CreateMepSpaceFunction(initial.Name, L"公共建筑");
            const std::pair<const IParameterDefinition*, double> values[] = {
                {GetParamDef_SpaceIlluminationStandardParameter(), initial.Illuminance},
                {GetParamDef_SummerDesignTemperatureParameter(), initial.SummerTemperature},
                {GetParamDef_WinterHeatDesignTemperatureParameter(), initial.WinterTemperature},
            };
            for (const auto& [definition, value] : values)
            {
                OwnerPtr<IParameter> parameter = MakeParameter(document, definition);
                // The value must be set before the move in the next step, which leaves this
                // pointer empty.
                parameter->SetValueAsDouble(value);
                function->AddParameter(std::move(parameter));
            }
            // The schedule parameters are added without a value. They have to exist already,
            // because ModifyParametersArr changes only parameters that are present.
            for (const IParameterDefinition* const definition : {GetParamDef_EquipmentScheduleParameter(), GetParamDef_LightingScheduleParameter(),
                                                                 GetParamDef_PersonScheduleParameter(), GetParamDef_FreshAirScheduleParameter()})
                function->AddParameter(MakeParameter(document, definition));
            // The result is ignored on purpose of repetition: on a second run a pair still in the
            // list is refused, so its edited values stay and no double appears.
            AddMepSpaceFunctionData(std::move(function));
        }
    }

    bool MepSpaceFunctionManager::NewMepSpaceFunction(OwnerPtr<IMepSpaceFunction> function, int32_t position)
    {
        // The cast gives both branches the type bool. Insert checks the position.
        return function ? Insert(std::move(function), position) : static_cast<bool>(Warn(L"pIMepSpaceFunction为空"));
    }

    bool MepSpaceFunctionManager::NewMepSpaceFunction(IDocument*, const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName,
                                                      int32_t position)
    {
        // A function made this way has its names but no parameters, unlike those from
        // InitMepSpaceFunction.
        return !Find(HasNames(spaceTypeName, spaceFunctionTypeName)) &&
               Insert(MepSpaceFunction::CreateMepSpaceFunction(spaceTypeName, spaceFunctionTypeName), position);
    }

    bool MepSpaceFunctionManager::CopyMepSpaceFunction(const std::wstring& newSpaceTypeName, const std::wstring& spaceFunctionTypeName,
                                                       const std::wstring& sourceSpaceTypeName)
    {
        // The copy goes directly after its source and keeps the function type name; only the space
        // type name is new.
        return InsertCopy(HasNames(sourceSpaceTypeName, spaceFunctionTypeName), [&](const IMepSpaceFunction& source) {
            OwnerPtr<IMepSpaceFunction> copy = MepSpaceFunction::CreateMepSpaceFunction(newSpaceTypeName, spaceFunctionTypeName);
            // Parameters are cloned because each function owns its own, so later changes to the
            // copy leave the source alone. Null entries are dropped.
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
        // The setter returns nothing, so the comma expression supplies true once it has run. The
        // function's place, parameters and function type name stay the same.
        return function && (function->SetSpaceTypeName(newSpaceTypeName), true);
    }
} // namespace tavo
