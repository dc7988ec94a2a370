// The building storey of a fitting. Curves keep theirs themselves.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundModel/Family.h"

namespace tavo
{
    // Ties a storey to an instance from outside. It is no element itself but a record that the
    // factory creates for an instance and later finds again by that instance.
    class IMepInstanceBuildingStoreyData
    {
    public:
        static IMepInstanceBuildingStoreyData* Create(zund::IInstance* instance, const zund::ElementId& buildingStoreyId)
        {
            return TavoIModelFactory::GetOrNone().CreateMepInstanceBuildingStoreyData(instance, buildingStoreyId);
        }
        // Null for an element that is no instance.
        static IMepInstanceBuildingStoreyData* Get(zund::IElement* element)
        {
            // The cast comes first because the factory looks the data up by instance, not by
            // element.
            auto* const instance = zund::ObjectCast<zund::IInstance>(element);
            return instance ? TavoIModelFactory::GetOrNone().GetMepInstanceBuildingStoreyData(instance) : nullptr;
        }
        static const IMepInstanceBuildingStoreyData* Get(const zund::IElement* element)
        {
            const auto* const instance = zund::ObjectCast<zund::IInstance>(element);
            return instance ? TavoIModelFactory::GetOrNone().GetMepInstanceBuildingStoreyData(instance) : nullptr;
        }

        // Virtual, so that an implementation deleted through this interface is destroyed whole.
        virtual ~IMepInstanceBuildingStoreyData() = default;
        virtual void SetBuildingStoreyId(const zund::ElementId& id) = 0;
        virtual zund::ElementId GetBuildingStoreyId() const = 0;
        // Names the storey id as regeneration data; the method below marks that same data.
        virtual RegenDataId GetBuildingStoreyIdRdId() const = 0;
        virtual void MarkBuildingStoreyIdRdId() = 0;
    };
} // namespace tavo
