// From an element to the product object that it carries: ToPipe(element) is its IPipe, null for any other element.
// Include the header of the kind that you ask for.
#pragma once

#include "ZundModel/IElement.h"

namespace tavo
{
// A declaration is enough for the pointers in the signatures below; the whole interface is needed
// only where a conversion is called.
#define TAVO_ELEMENT_KIND(Kind, Interface) class Interface;
#include "TavoModelInterface/ElementKindTable.inc"
#undef TAVO_ELEMENT_KIND

    class TavoAndZundElementConverter
    {
    public:
// Being templates, the functions are compiled only when used, so ClassType() may be named here for
// interfaces that are merely declared. A caller can also ask for another type, as in
// ToMepGenericElement<ISpaceSeparator>, and then both the query and the cast go by that type. The
// cast from void* checks nothing: it relies on QueryObject returning a pointer to exactly the type
// whose ClassType() it was given.
#define TAVO_ELEMENT_KIND(Kind, Interface)                                                                                                                     \
    template <class Target = Interface>                                                                                                                        \
    static Target* To##Kind(zund::IElement* element)                                                                                                           \
    {                                                                                                                                                          \
        return static_cast<Target*>(FindProductObject(element, Target::ClassType()));                                                                          \
    }                                                                                                                                                          \
    template <class Target = Interface>                                                                                                                        \
    static const Target* To##Kind(const zund::IElement* element)                                                                                               \
    {                                                                                                                                                          \
        return static_cast<const Target*>(FindProductObject(element, Target::ClassType()));                                                                    \
    }
#include "TavoModelInterface/ElementKindTable.inc"
#undef TAVO_ELEMENT_KIND

    private:
        // Gives a pointer that isn't const even for a const element; the public overloads put the
        // const back.
        static void* FindProductObject(const zund::IElement* element, const char* classType);
    };
} // namespace tavo
