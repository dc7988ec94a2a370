/*
 * Finds the name and id of a wire's system type by going from the wire to its document, its system
 * and that system's type.
 */
#include "TavoModelInterface/WireUtils.h"

#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

namespace tavo
{
    std::pair<std::wstring, ElementId> WireUtils::GetWireSystemTypeNameAndId(const IWire* wire)
    {
        const IDocument* const document = wire ? wire->GetDocument() : nullptr;
        // Each step runs only if the one before gave a pointer, so a null anywhere ends in an
        // empty name and a default id.
        const IMepSystem* const system = document ? TavoAndZundElementConverter::ToMepSystem(document->GetElement(wire->GetMepSystemId())) : nullptr;
        const IMepSystemType* const type = system ? system->GetSystemType() : nullptr;
        return type ? std::pair(type->GetName(), type->GetElementId()) : std::pair<std::wstring, ElementId>();
    }
} // namespace tavo
