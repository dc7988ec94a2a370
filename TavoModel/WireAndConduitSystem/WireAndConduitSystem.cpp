/*
 * Registers the system class with the platform and builds, on first use, the one kind record that
 * its callers share: category, name, and the conduit and electrical domains.
 */
#include "TavoModel/WireAndConduitSystem/WireAndConduitSystem.h"

#include "TavoModelInterface/TavoCategoryUniIdentities.h"

ZUND_REGISTER_CLASS(tavo::WireAndConduitSystem)

namespace tavo
{
    const MepSystemKind& WireAndConduitSystem::GetKind()
    {
        static const MepSystemKind kind{
            TavoCategoryUniIdentities::BICU_WIRE_AND_CONDUIT_SYSTEM, L"临时导线线管系统", {ConnectorDomain::Conduit, ConnectorDomain::Electrical}};
        return kind;
    }
} // namespace tavo
