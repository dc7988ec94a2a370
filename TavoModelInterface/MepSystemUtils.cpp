/*
 * Looks up systems by id and answers which of them a connector belongs to. GetMepSystemIds is the
 * centre: it reads the id from the connector itself or, where CarriesMepSystemId says no, from the
 * connectors joined to it. GetConnectorRealSystemClassification goes on from there to the system
 * and its type. Lookups give null or an empty result when the document or the element is missing.
 */
#include "TavoModelInterface/MepSystemUtils.h"

#include <unordered_set>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    IMepSystem* MepSystemUtils::GetMepSystem(IDocument* document, const ElementId& systemId)
    {
        return document ? Converter::ToMepSystem(document->GetElement(systemId)) : nullptr;
    }

    IPipingSystem* MepSystemUtils::GetPipingSystem(const IDocument* document, const ElementId& systemId)
    {
        return document ? Converter::ToPipingSystem(document->GetElement(systemId)) : nullptr;
    }

    const IPipingSystemType* MepSystemUtils::GetPipingSystemTypeBySystemId(IDocument* document, ElementId systemId)
    {
        const IPipingSystem* const system = GetPipingSystem(document, systemId);
        return system ? system->GetSystemType() : nullptr;
    }

    std::vector<ElementId> MepSystemUtils::GetAllPipingSystemIds(IDocument* document)
    {
        std::vector<ElementId> ids;
        // Types share the category with their systems, so each element must also convert to a
        // piping system.
        if (document)
            for (const IElement* const element : document->GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPING_SYSTEM))
                if (Converter::ToPipingSystem(element))
                    ids.push_back(element->GetElementId());
        return ids;
    }

    bool MepSystemUtils::CarriesMepSystemId(const IConnector& connector)
    {
        return connector.GetConnectorDomain() != ConnectorDomain::Electrical || !Converter::ToMepDevice(connector.GetOwnerElement());
    }

    std::set<ElementId> MepSystemUtils::GetMepSystemIds(const IConnector& connector, const IConnector* exceptOf)
    {
        // Both ways end in a set, so two wires of one system at a device count once.
        std::set<ElementId> ids;
        if (CarriesMepSystemId(connector))
            ids.insert(connector.GetMepSystemId());
        else
            for (const IConnector* const connected : connector.GetAllConnectedConnectors())
                if (connected != exceptOf && !ConnectorUtils::IsInTwoDocument(&connector, connected))
                    ids.insert(connected->GetMepSystemId());
        // The default id means no system. Without this line a connector outside all systems would
        // not give an empty set, by which joining tells newcomers.
        ids.erase(ElementId());
        return ids;
    }

    std::wstring MepSystemUtils::CreateNewSystemName(IDocument* document, const ElementId& typeId)
    {
        const IElement* const type = document ? document->GetElement(typeId) : nullptr;
        if (!type)
            return {};
        std::unordered_set<std::wstring> names; // a type and its systems are of one category
        for (const IElement* const element : document->GetElementsByCategory(type->GetBasicInformation()->GetCategoryUid()))
            names.insert(element->GetBasicInformation()->GetName());
        const std::wstring start = type->GetBasicInformation()->GetName() + L" ";
        // With "Supply 1" and "Supply 3" taken, a type named "Supply" gives "Supply 2".
        int number = 1;
        while (names.contains(start + std::to_wstring(number)))
            ++number;
        return start + std::to_wstring(number);
    }

    MEPSystemClassification MepSystemUtils::GetConnectorRealSystemClassification(const IConnector* connector)
    {
        if (!connector)
            return MEPSystemClassification::None;
        const IElement* const owner = connector->GetOwnerElement();
        // With several systems the lowest id decides. If the owner, the system or its type is
        // missing, the connector's own classification is returned.
        const std::set<ElementId> ids = owner ? GetMepSystemIds(*connector) : std::set<ElementId>();
        const IMepSystem* const system = ids.empty() ? nullptr : GetMepSystem(owner->GetDocument(), *ids.begin());
        const IMepSystemType* const type = system ? system->GetSystemType() : nullptr;
        return type ? type->GetSystemClassification() : connector->GetSystemClassification();
    }
} // namespace tavo
