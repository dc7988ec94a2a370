// What a space is used for, with the parameters that go with it.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundModel/IParameter.h"

namespace tavo
{
    // A space function is identified by two names, that of the space type and that of the function
    // type, and the manager of space functions takes the same pair to find one. It holds a list of
    // parameters and answers for four schedules.
    class IMepSpaceFunction : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IMepSpaceFunction, zund::IDbObject)
        static zund::OwnerPtr<IMepSpaceFunction> CreateMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName)
        {
            // GetOrNone gives a reference, so the call needs no null check here.
            return TavoIModelFactory::GetOrNone().CreateMepSpaceFunction(spaceTypeName, spaceFunctionTypeName);
        }

        virtual bool SetOwnerElement(zund::IElement* element) = 0;
        virtual std::wstring GetSpaceFunctionTypeName() const = 0;
        virtual std::wstring GetSpaceTypeName() const = 0;
        // The list itself can't be changed through this reference; adding, modifying and clearing
        // have their own calls below.
        virtual const std::vector<zund::OwnerPtr<zund::IParameter>>& GetParametersArr() const = 0;
        virtual void SetSpaceFunctionTypeName(const std::wstring& name) = 0;
        virtual void SetSpaceTypeName(const std::wstring& name) = 0;
        virtual void ClearParametersArr() = 0;
        // Takes the pointer by value, so the caller has handed it over before it learns the
        // result.
        virtual bool AddParameter(zund::OwnerPtr<zund::IParameter> parameter) = 0;
        virtual bool ModifyParametersArr(zund::OwnerPtr<zund::IParameter> parameter) = 0;
        // Schedules are only read through this interface, each by name or as an object; it has no
        // setter for them.
        virtual std::wstring GetEquipmentScheduleName() const = 0;
        virtual ITimeAssign* GetEquipmentSchedule() const = 0;
        virtual std::wstring GetLightingScheduleName() const = 0;
        virtual ITimeAssign* GetLightingSchedule() const = 0;
        virtual std::wstring GetPersonScheduleName() const = 0;
        virtual ITimeAssign* GetPersonSchedule() const = 0;
        virtual std::wstring GetFreshAirScheduleName() const = 0;
        virtual ITimeAssign* GetFreshAirSchedule() const = 0;
    };
} // namespace tavo
