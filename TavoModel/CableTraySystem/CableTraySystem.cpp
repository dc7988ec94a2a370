/*
 * Registers the cable tray system and describes its kind: its category, its default name and the
 * connector domain it joins.
 */
#include "TavoModel/CableTraySystem/CableTraySystem.h"

#include "TavoModelInterface/TavoCategoryUniIdentities.h"

ZUND_REGISTER_CLASS(tavo::CableTraySystem)

namespace tavo
{
    const MepSystemKind& CableTraySystem::GetKind()
    {
        // Built on the first call and shared from then on, so the reference stays valid.
        static const MepSystemKind kind{TavoCategoryUniIdentities::BICU_CABLE_TRAY_SYSTEM, L"临时电缆桥架系统", {ConnectorDomain::CableTray}, false};
        return kind;
    }
} // namespace tavo
