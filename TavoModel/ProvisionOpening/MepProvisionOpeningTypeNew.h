// The data that marks a family's type as one of openings.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IMepProvisionOpening.h"

namespace tavo
{
    class MepProvisionOpeningTypeNew final : public zund::NdbObjectSchematic, public IMepProvisionOpeningTypeNew
    {
        ZUND_PERSISTED(tavo::MepProvisionOpeningTypeNew, zund::NdbObjectSchematic, "BD529CD6 - EABB - 4C31 - 801E-47D47199AC29", IMepProvisionOpeningTypeNew)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_DATA_OWNER(OwnerElement)
    };
} // namespace tavo
