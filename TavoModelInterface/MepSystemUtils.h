// Finding systems, and what they say about the elements in them.
#pragma once

#include "TavoModelInterface/IPipingSystem.h"

namespace tavo
{
    class MepSystemUtils
    {
    public:
        static IMepSystem* GetMepSystem(zund::IDocument* document, const zund::ElementId& systemId);
        static IPipingSystem* GetPipingSystem(const zund::IDocument* document, const zund::ElementId& systemId);
        static const IPipingSystemType* GetPipingSystemTypeBySystemId(zund::IDocument* document, zund::ElementId systemId);
        static std::vector<zund::ElementId> GetAllPipingSystemIds(zund::IDocument* document);

        static std::wstring CreateNewSystemName(zund::IDocument* document, const zund::ElementId& typeId); // the type's name and the smallest free number
        static MEPSystemClassification GetConnectorRealSystemClassification(const IConnector* connector);  // of its system's type, else its own
    };
} // namespace tavo
