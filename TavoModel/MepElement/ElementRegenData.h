// The regeneration data that product objects give their elements.
#pragma once

#include "ZundFoundation/Debug.h"
#include "ZundModel/IDocument.h"

namespace tavo
{
    inline RegenDataId GetElementRdId(const zund::IElement* element, int dataKind)
    {
        if (!element)
            zund::Warn(L"pElement为空");
        return {element ? element->GetElementId() : zund::ElementId(), dataKind, -1};
    }

    // The numbers by which the regenerator knows a class's data, in the order of the names.
    inline std::vector<int> CreateDataKinds(const std::wstring& className, std::initializer_list<const wchar_t*> names)
    {
        std::vector<int> kinds;
        for (const wchar_t* const name : names)
            kinds.push_back(zund::IRegeneratorDataIdCreator::CreateRegenDataId(name, className));
        return kinds;
    }

    inline bool MarkElementRdId(const zund::IElement* element, const RegenDataId& id) // false for an element outside of a document
    {
        return element && element->GetDocument() && element->GetDocument()->GetRegenerator()->MarkRegenDataId(id);
    }
} // namespace tavo
