// Marks the type of a family as one of a kind of its own: support hangers, openings.
#pragma once

#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/Family.h"

namespace tavo
{
    template <class Type>
    Type* CreateMepInstanceType(zund::IInstanceType* instanceType)
    {
        if (!instanceType)
            return zund::Warn(L"pIntanceType为空");
        auto created = std::make_unique<Type>();
        Type* const type = created.get();
        type->SetOwnerElement(instanceType);
        instanceType->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepInstanceType, std::move(created));
        return type;
    }
} // namespace tavo
