// What the category of an element says about devices, and the graphics style that elements take from their systems.
#pragma once

#include "TavoModelInterface/IMepSystem.h"

namespace tavo
{
    class DeviceUtils
    {
    public:
        static bool IsDeviceCategory(const zund::UniIdentity& category);
        static bool IsAccessoryOrValve(const zund::UniIdentity& category); // devices, too, but within a pipe or duct

        static bool CanGraphicsStyleSetByMepSystem(const zund::UniIdentity& category) { return IsDeviceCategory(category); }
        static IMepSystemType* GetSingleSystemTypeOfDevice(zund::IDocument* document, const zund::ElementId& deviceId); // null for none or several
        // Gives the member the style of the type, or clears it when it isn't to follow. Curves and fittings are set by GUID.
        static bool SetElementGraphicsStyle(zund::IDocument* document, const zund::ElementId& memberId, const zund::ElementId& systemTypeId, bool follow,
                                            bool byGuid, MEPDisciplineId discipline);
    };
} // namespace tavo
