// The data on the type of a cable tray fitting.
#pragma once

#include "TavoModel/PipingFitting/MepFittingTypeObject.h"
#include "TavoModelInterface/ICableTrayFitting.h"

namespace tavo
{
    // Adds its stored fields to the shared fitting type; the behaviour comes from the base.
    class CableTrayFittingType final : public MepFittingTypeObject<CableTrayFittingType, ICableTrayFittingType>
    {
        // The fields are private, so the base needs this to reach them.
        friend MepFittingTypeObject;
        // The part type is stored as FittingPartType, though the member is named Type; it starts
        // as NotSet.
        ZUND_PERSISTED(tavo::CableTrayFittingType, zund::NdbObjectSchematic, "2C4F0EA3 - 5560 - 42CB - 9D5F - 092ED1CB07B5", ICableTrayFittingType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_WITH_FLAGS(0, L"FittingPartType", FittingPartType, Type, FittingPartType::NotSet)
    };
} // namespace tavo
