// From an element to the product object that it carries, for what hangs on the element.
#pragma once

#include "ZundModel/IGenericElement.h"

namespace tavo
{
    template <class Object>
    Object* FindObjectOn(zund::IElement* owner) // null, with a warning, when it carries none of that class
    {
        auto* const element = zund::ObjectCast<zund::IGenericElement>(owner);
        if (!element)
            return zund::Warn(L"pGenericElement为空");
        auto* const object = zund::ObjectCast<Object>(element->GetExternalObject());
        return object ? object : static_cast<Object*>(zund::Warn(L"p" + Object().GetClassSchema()->GetName() + L"为空"));
    }
    template <class Object>
    const Object* FindObjectOn(const zund::IElement* owner)
    {
        return FindObjectOn<Object>(const_cast<zund::IElement*>(owner));
    }
} // namespace tavo
