#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class IConduitType : public IMepCurveType
    {
    public:
        ZUND_OBJECT(tavo::IConduitType, IMepCurveType)
        static IConduitType* Create(const ConduitTypeInput& input) { return TavoIModelFactory::GetOrNone().CreateConduitType(input); }

        virtual bool QueryBeforeStandardName() { return true; }
        virtual const std::wstring& GetStandardName() const = 0; // of the document's conduit sizes
        virtual bool SetStandardName(const std::wstring& name) = 0;
    };
} // namespace tavo
