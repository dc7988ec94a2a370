// Answers the panel of a type from the table of its parameters. A kind derives from this in place of its interface, and gives its
// table as GetParameters.
#pragma once

#include "TavoModel/MepElement/NativeParameterTable.h"

namespace tavo
{
    template <class Self, class Interface>
    class TypePanel : public Interface
    {
    public:
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override
        {
            if (!definitionIds)
                return void(zund::Warn(L"pParameterIds为空"));
            Self::GetParameters().Report(*definitionIds);
        }
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override
        {
            return Self::GetParameters().Read(static_cast<const Self&>(*this), this->GetDocument(), definitionId);
        }
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override
        {
            if (!parameter)
                return zund::Warn(L"pParameter为空");
            if (error)
                error->clear();
            return Self::GetParameters().Write(static_cast<Self&>(*this), *parameter, error);
        }
    };
} // namespace tavo
