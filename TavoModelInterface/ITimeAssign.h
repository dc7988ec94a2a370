// A schedule: a value for each hour, under the name by which space functions refer to it.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundDatabase/NdbObject.h"

namespace tavo
{
    class ITimeAssign : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::ITimeAssign, zund::IDbObject)
        static zund::OwnerPtr<ITimeAssign> CreateTimeAssign(const std::wstring& name, const std::map<int, double>& times)
        {
            return TavoIModelFactory::GetOrNone().CreateTimeAssign(name, times);
        }

        virtual bool SetOwnerElement(zund::IElement* element) = 0;
        virtual std::wstring GetTimeAssignPropertyName() const = 0;
        virtual std::map<int, double> GetTimeMap() const = 0;
        virtual void SetTimeAssignPropertyName(const std::wstring& name) = 0;
        virtual void SetTimeMap(const std::map<int, double>& times) = 0;
    };
} // namespace tavo
