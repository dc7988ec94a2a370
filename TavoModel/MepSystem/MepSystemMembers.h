// How elements join and leave a system, whatever its kind. Membership is held on both sides: the system lists its elements, and
// each of them carries the system's id: a curve itself, a fitting on all its connectors, a device on the connector that joined.
#pragma once

#include <set>

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepSystem.h"

namespace tavo
{
    // What tells the kinds of systems apart.
    struct MepSystemKind
    {
        zund::UniIdentity Category;
        const wchar_t* TemporaryName;           // of a system that is not to stay
        std::set<ConnectorDomain> Domains;      // of the connectors by which elements can join
        bool DoMembersTakeStyleOfSystem = true; // the graphics style of the system's type
    };

    class MepSystemMembers
    {
    public:
        static bool Add(IMepSystem& system, const MepSystemKind& kind, IConnector* connector);
        static std::map<zund::ElementId, std::pair<bool, bool>> Add(IMepSystem& system, const MepSystemKind& kind, const std::set<IConnector*>& connectors);
        static bool Delete(IMepSystem& system, const MepSystemKind& kind, IConnector* connector);
        static std::set<zund::ElementId> GetSystemIds(const IConnectorManager& connectors); // of all of them
        static void SetSystemIds(IConnectorManager& connectors, const zund::ElementId& id); // on all of them
        static void ResetStyle(const zund::IElement* element);                              // to the one that it has without the system it left
        static void ChangeStyle(const zund::IElement& system, const zund::ElementId& from, const zund::ElementId& to); // of what follows its type
        static void ReportParents(const IMepSystem& system, zund::IElementParentReporter& reporter);
        static void UpdateForWeakParentDeletion(IMepSystem& system, const std::set<zund::ElementId>& deletedIds);

        // Name, type and components of a new system's element.
        static void SetUpElement(zund::IElement& element, const MepSystemKind& kind, const MepSystemInput& input);
    };
} // namespace tavo
