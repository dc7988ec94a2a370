// The parameters that a kind of element answers itself, one row for each.
#pragma once

#include <algorithm>
#include <cmath>
#include <span>

#include "TavoModel/MepElement/ValueRefusal.h"
#include "ZundModel/IParameter.h"

namespace tavo
{
    template <class Object>
    struct NativeParameter
    {
        const zund::IParameterDefinition* (*Definition)();
        zund::ParameterStorageType Storage;
        zund::ParameterProcessType Process;
        bool IsModifiable;
        bool (*Read)(const Object& object, zund::OwnerPtr<zund::IParameter>& parameter); // puts the value in; false: there is none
        bool (*Write)(Object& object, const zund::IParameter& parameter);                // null for one that is only read
        bool (*IsShown)(const Object& object) = nullptr;                                 // null: always
    };

    template <class Object>
    bool IsNeverShown(const Object&) // of a parameter that is answered, but has no place in the panel
    {
        return false;
    }

    template <class Object>
    bool IsGivenByPosition(const Object&, zund::OwnerPtr<zund::IParameter>& parameter) // of a parameter that the object only writes
    {
        parameter = zund::IParameter::CreateInvalidParameter();
        return true;
    }

    inline bool WriteValueInto(zund::IParameter& parameter, double value)
    {
        return parameter.SetValueAsDouble(value);
    }
    inline bool WriteValueInto(zund::IParameter& parameter, bool value)
    {
        return parameter.SetValueAsBool(value);
    }
    inline bool WriteValueInto(zund::IParameter& parameter, const std::wstring& value)
    {
        return parameter.SetValueAsString(value);
    }
    inline bool WriteValueInto(zund::IParameter& parameter, const zund::ElementId& value)
    {
        return parameter.SetValueAsElementId(value);
    }
    template <class Number>
    requires std::is_enum_v<Number> || std::is_same_v<Number, int32_t>
    bool WriteValueInto(zund::IParameter& parameter, Number value)
    {
        return parameter.SetValueAsInt(static_cast<int>(value));
    }

    template <class Value>
    Value ReadValueFrom(const zund::IParameter& parameter)
    {
        if constexpr (std::is_same_v<Value, double>)
            return parameter.GetValueAsDouble();
        else if constexpr (std::is_same_v<Value, bool>)
            return parameter.GetValueAsBool();
        else if constexpr (std::is_same_v<Value, std::wstring>)
            return parameter.GetValueAsString();
        else if constexpr (std::is_same_v<Value, zund::ElementId>)
            return parameter.GetValueAsElementId();
        else
            return static_cast<Value>(parameter.GetValueAsInt());
    }

    // The two columns of a parameter that an object has a getter and a setter for: ReadValue<&Pipe::GetDiameter>.
    template <auto Get, class Object>
    bool ReadValue(const Object& object, zund::OwnerPtr<zund::IParameter>& parameter)
    {
        return WriteValueInto(*parameter, (object.*Get)());
    }

    template <auto Set, class Object>
    bool WriteValue(Object& object, const zund::IParameter& parameter)
    {
        return []<class Class, class Result, class Value>(Object& target, Result (Class::*set)(Value), const zund::IParameter& from) -> bool {
            if constexpr (std::is_void_v<Result>)
                return (target.*set)(ReadValueFrom<std::remove_cvref_t<Value>>(from)), true;
            else
                return (target.*set)(ReadValueFrom<std::remove_cvref_t<Value>>(from));
        }(object, Set, parameter);
    }

    template <class Object>
    class NativeParameterTable
    {
    public:
        using Row = NativeParameter<Object>;
        constexpr NativeParameterTable(std::span<const Row> rows) : m_Rows(rows) {}

        const Row* Find(int definitionId) const
        {
            const zund::UniIdentity uid = zund::IParameterDefinitionLibrary::GetUidOfId(definitionId);
            const auto row = std::ranges::find_if(m_Rows, [&](const Row& each) { return each.Definition()->GetUid() == uid; });
            return uid.IsValid() && row != m_Rows.end() ? &*row : nullptr;
        }

        void Report(std::vector<int>& definitionIds) const
        {
            for (const Row& row : m_Rows)
                definitionIds.push_back(zund::IParameterDefinitionLibrary::GetIdOfUid(row.Definition()->GetUid()));
        }
        void Report(const Object& object, std::vector<int>& definitionIds) const // of the rows that are shown
        {
            for (const Row& row : m_Rows)
                if (!row.IsShown || row.IsShown(object))
                    definitionIds.push_back(zund::IParameterDefinitionLibrary::GetIdOfUid(row.Definition()->GetUid()));
        }

        // An invalid parameter for an id that is not in the table, an empty one where the value can't be told.
        zund::OwnerPtr<zund::IParameter> Read(const Object& object, zund::IDocument* document, int definitionId) const
        {
            const Row* const row = Find(definitionId);
            if (!row)
                return zund::IParameter::CreateInvalidParameter();
            zund::OwnerPtr<zund::IParameter> parameter =
                zund::IParameter::CreateParameter(document, row->Storage, {.Flag3 = true}, row->Definition()->GetUid(), row->Process);
            if (!parameter)
                return zund::Warn(L"param为空");
            return row->Read(object, parameter) ? std::move(parameter) : nullptr;
        }

        // A refusal changes nothing, and the error says why.
        bool Write(Object& object, const zund::IParameter& parameter, std::wstring* error) const
        {
            const Row* const row = Find(parameter.GetParameterDefinitionId());
            if (!row)
                return false;
            return WriteOrTellWhy(error, [&] { return (row->Write || RefuseValue(OnlyShown)) && CanHold(*row, parameter) && row->Write(object, parameter); });
        }

    private:
        // Whether what was typed is a value of the row's kind: a text is no number, and what isn't finite neither.
        static bool CanHold(const Row& row, const zund::IParameter& typed)
        {
            const zund::OwnerPtr<zund::IParameter> value =
                zund::IParameter::CreateParameter(typed.GetDocument(), row.Storage, {}, row.Definition()->GetUid(), row.Process);
            return value && value->SetValueOf(typed) && std::isfinite(value->GetValueAsDouble());
        }

        std::span<const Row> m_Rows;
    };
} // namespace tavo
