// The data that marks a family's type as one of hangers.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IMepSupportHanger.h"

namespace tavo
{
    class MepSupportHangerType final : public zund::NdbObjectSchematic, public IMepSupportHangerType
    {
        ZUND_PERSISTED(tavo::MepSupportHangerType, zund::NdbObjectSchematic, "241AC0A1 - 61B6 - 4085 - 8D51 - EEEA1032A186", IMepSupportHangerType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_DATA_OWNER(OwnerElement)
    };
} // namespace tavo
