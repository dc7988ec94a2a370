// The data on the type of a duct fitting.
#pragma once

#include "TavoModel/PipingFitting/MepFittingTypeObject.h"
#include "TavoModelInterface/IDuctFitting.h"

namespace tavo
{
    // Behaviour comes from the base template; only the persisted fields are its own.
    class DuctFittingType final : public MepFittingTypeObject<DuctFittingType, IDuctFittingType>
    {
        // Lets the base reach those fields.
        friend MepFittingTypeObject;
        // The part type starts as NotSet, so it has to be assigned before it tells anything.
        ZUND_PERSISTED(tavo::DuctFittingType, zund::NdbObjectSchematic, "1BA228C2 - 4AD8 - 43FC - 979D - FB4D0F3D36EE", IDuctFittingType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_WITH_FLAGS(0, L"FittingPartType", FittingPartType, Type, FittingPartType::NotSet)
    };
} // namespace tavo
