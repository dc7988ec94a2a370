// Elements of which a document has one: settings and managers. They are found by the class id of their object.
#pragma once

#include "TavoModel/MepElement/CreationGuard.h"
#include "ZundModel/IGenericElement.h"

namespace tavo
{
    template <class Object>
    Object* GetUniqueObject(const zund::IDocument* document)
    {
        if (!document)
            return zund::Warn(L"pDocument为空");
        auto* const element = zund::ObjectCast<zund::IGenericElement>(document->GetUniqueElement(Object::GetClassId().GetGuid()));
        return element ? zund::ObjectCast<Object>(element->GetExternalObject()) : nullptr;
    }

    // Null, and nothing left behind, when the document has one already.
    template <class Object>
    Object* CreateUniqueObject(zund::IDocument* document, const zund::UniIdentity& category = zund::UniIdentity())
    {
        if (!document)
            return zund::Warn(L"input.Document为空");
        if (GetUniqueObject<Object>(document))
            return zund::Warn(L"已有uniqeElement-" + Object().GetClassSchema()->GetName());
        const zund::Guid classGuid = Object::GetClassId().GetGuid();
        if (const zund::IElement* const empty = document->GetUniqueElement(classGuid)) // its object was lost with a damaged file
            document->DeleteElement(empty->GetElementId());
        auto object = std::make_unique<Object>();
        Object* const created = object.get();
        zund::IGenericElement* const pGenericElement = zund::IGenericElement::Create(document, std::move(object), classGuid, category, zund::OrdinaryElement);
        if (!pGenericElement)
            return zund::Warn(L"pGenericElement为空");
        CreationGuard guard(pGenericElement);
        if (!zund::ElementUtils::MakeElementUnique(pGenericElement, classGuid))
            return zund::Warn(L"转变成唯一对象失败");
        guard.Complete();
        return created;
    }
} // namespace tavo
