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

        // Electrical connectors of devices carry no system: they belong to the systems of all wires that meet there.
        static bool CarriesMepSystemId(const IConnector& connector);
        static std::set<zund::ElementId> GetMepSystemIds(const IConnector& connector, const IConnector* exceptOf = nullptr);

        static std::wstring CreateNewSystemName(zund::IDocument* document, const zund::ElementId& typeId); // the type's name and the smallest free number
        static MEPSystemClassification GetConnectorRealSystemClassification(const IConnector* connector);  // of its system's type, else its own

        // The part of a network that has no system joins that of the other; of two systems of one type the one with more members stays.
        static void AdjustMepSystemWhenJoinTwoConnectors(IConnector* first, IConnector* second);
        // Where parts of a system no longer hang together, the largest keeps it, and the others get new ones of the same type.
        static void AdjustMepSystemWhenSplitConnectors(std::set<IConnector*>& connectors);
    };
} // namespace tavo
