// On which data the place of an element depends, for the calculators of whatever follows it.
#pragma once

#include "ZundModel/IElement.h"

namespace tavo
{
    // The data of a plane that elements stand on. False when it reports none; without a plane there is nothing to report.
    bool ReportPlane(const zund::IElement* plane, std::vector<RegenDataId>* ids);
    // The element's position, its points and its plane. False when the plane reports nothing.
    bool ReportPlace(const zund::IElement& element, std::vector<RegenDataId>* ids);
} // namespace tavo
