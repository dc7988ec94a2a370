// The data on the type of a conduit fitting.
#pragma once

#include "TavoModel/PipingFitting/MepFittingTypeObject.h"
#include "TavoModelInterface/IConduitFitting.h"

namespace tavo
{
    // Adds its stored fields to the shared fitting type; the behaviour comes from the base.
    class ConduitFittingType final : public MepFittingTypeObject<ConduitFittingType, IConduitFittingType>
    {
        // Needed by the base to reach the private fields.
        friend MepFittingTypeObject;
        // The stored name FittingPartType differs from the member name Type; renaming the member
        // must leave the string alone.
        ZUND_PERSISTED(tavo::ConduitFittingType, zund::NdbObjectSchematic, "34EA4093 - 2D97 - 4B67 - 8D2E - 361BFB97EE32", IConduitFittingType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_WITH_FLAGS(0, L"FittingPartType", FittingPartType, Type, FittingPartType::NotSet)
    };
} // namespace tavo
