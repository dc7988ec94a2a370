// New type elements with their product data: types of curves, insulations, systems and texts.
#pragma once

#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/IGenericElement.h"

namespace tavo
{
    // The data, owned by its new element; null without a document.
    template <class Data>
    Data* CreateTypeElement(zund::IDocument* document, const std::wstring& name, const zund::UniIdentity& category)
    {
        zund::IGenericType* const pType = zund::IGenericType::Create(document, name);
        if (!pType)
            return zund::Warn(L"pType为空");
        pType->GetBasicInformation()->SetCategoryUid(category);
        auto data = std::make_unique<Data>();
        Data* const created = data.get();
        created->SetOwnerElement(pType);
        pType->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepGenericElementType, std::move(data));
        return created;
    }
} // namespace tavo
