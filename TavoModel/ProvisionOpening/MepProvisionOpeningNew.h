// A hole or a sleeve for curves: the data on an instance of an opening family. The family draws it.
#pragma once

#include "TavoModel/ProvisionOpening/ProvisionOpeningObject.h"

namespace tavo
{
    class MepProvisionOpeningNew final : public ProvisionOpeningObject<MepProvisionOpeningNew, IMepProvisionOpeningNew>
    {
        friend ProvisionOpeningObject;
        ZUND_PERSISTED(tavo::MepProvisionOpeningNew, zund::NdbObjectSchematic, "C27CC304 - 29E4 - 4DBE - A31A - 84A6E09CBAAA", IMepProvisionOpeningNew)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::ElementId>, MepCurveIds)
        ZUND_PROPERTY(zund::NdbVector<zund::ElementId>, StructureIds)
        ZUND_PROPERTY(SectionType, SectionType, SectionType::Round)
        ZUND_PROPERTY(zund::Vector3d, Direction, 1, 0, 0)
        ZUND_PROPERTY(zund::Vector3d, UpDirection, 0, 0, 1)
        ZUND_PROPERTY(double, Length, 100)
        ZUND_PROPERTY(double, AdditionalLength, 40) // of the body, half of it beyond each end
        ZUND_PROPERTY(double, Diameter, 100)
        ZUND_PROPERTY(double, Width, 100)
        ZUND_PROPERTY(double, Height, 100)
        ZUND_PROPERTY(double, Thickness, 2) // of a casing's wall

    public:
        static MepProvisionOpeningNew* Create(const MepInstanceInput& input); // null, and nothing left in the document, when it fails

        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override; // none is its own
        IConnectorManager* GetConnectorManager() override { return nullptr; }
        const IConnectorManager* GetConnectorManager() const override { return nullptr; }
        zund::ElementId GetMepSystemId() const override { return {}; }
    };
} // namespace tavo
