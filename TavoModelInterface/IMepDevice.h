// Devices: pumps, air terminals, lamps, valves and whatever else is connected and is neither curve nor fitting.
// Their connectors are numbered from 0: those of radiators from the highest to the lowest, those of pipe valves beginning with the main one and its
// counterpart, all others beginning with the main one, then by their serial numbers in the family. The manager's GetNearestConnector finds the one at
// a point.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class IMepDevice : public IMepInstance
    {
    public:
        ZUND_OBJECT(tavo::IMepDevice, IMepInstance)
        static const zund::UniIdentity& GetImplementationUid()
        {
            static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IMepDevice")};
            return uid;
        }
        static IMepDevice* Create(const MepInstanceInput& input) { return TavoIModelFactory::GetOrNone().CreateMepDevice(input); }
        static IMepDevice* CreateViewDevice(const MepInstanceInput& input, const zund::ElementId& modelViewId)
        {
            return TavoIModelFactory::GetOrNone().CreateViewDevice(input, modelViewId);
        }

        virtual int32_t GetDevicePartType() const = 0; // -1 when the type has none
        virtual std::set<zund::ElementId> GetMepSystemIds() const = 0;
        virtual RegenDataId GetReferencePlaneRdId() const = 0;
        virtual bool SetModelViewId(const zund::ElementId& id) = 0;
        virtual zund::ElementId GetModelViewId() const = 0; // of a device that shows in one view only
        virtual void MarkIndependentParameterUpdateRdId() = 0;
        virtual RegenDataId GetIndependentParameterUpdateRdId() const = 0;
    };

    class IMepDeviceType : public IMepInstanceType
    {
    public:
        ZUND_OBJECT(tavo::IMepDeviceType, IMepInstanceType)
        static IMepDeviceType* Create(zund::IInstanceType* type) { return TavoIModelFactory::GetOrNone().CreateMepDeviceType(type); }
        virtual int32_t GetDevicePartType() const = 0;
    };
} // namespace tavo
