// From an element to the product object that it carries: ToPipe(element) is the pipe, or null for any other element.
// Include the header of the kind that is asked for.
#pragma once

#include "ZundModel/IElement.h"

namespace tavo
{
#define TAVO_CONVERTER(Kind, Interface)                                                \
    class Interface;                                                                   \
    template <class Target = Interface>                                                \
    Target* Convert##Kind(zund::IElement* element);

    class TavoAndZundElementConverter
    {
        // The external object of a generic element, or the data of the product on an instance or a type.
        static const zund::IDbObject* GetProductObject(const zund::IElement* element, const char* classType);

        template <class Target>
        static Target* To(zund::IElement* element)
        {
            return const_cast<Target*>(To<Target>(static_cast<const zund::IElement*>(element)));
        }
        template <class Target>
        static const Target* To(const zund::IElement* element)
        {
            return static_cast<const Target*>(FindProductObject(element, Target::ClassType()));
        }
    };
}
