/*
 * Registers the connector classes with the database, creates the concrete ones and gives a size
 * with its binding a stored form. Saving and loading both go through the same pair type, so the
 * two must change together. The list of definitions is read by a checked index.
 */
#include "QoFamilyService/MepConnectorData.h"

// The shared bases are registered beside the concrete kinds, although they have no Create of their
// own.
ZUND_REGISTER_CLASS(zund::IMepConnectorData)
ZUND_REGISTER_CLASS(zund::IMepConnectorData2d)
ZUND_REGISTER_CLASS(zund::MepRoundConnectorData)
ZUND_REGISTER_CLASS(zund::MepFlowConnectorData)
ZUND_REGISTER_CLASS(zund::IPipeConnectorData)
ZUND_REGISTER_CLASS(zund::IDuctConnectorData)
ZUND_REGISTER_CLASS(zund::ICableTrayConnectorData)
ZUND_REGISTER_CLASS(zund::IConduitConnectorData)
ZUND_REGISTER_CLASS(zund::IElectricalConnectorData)
ZUND_REGISTER_CLASS(zund::IMEPConnectorCustomDatas)

namespace zund
{
    using StoredSize = std::pair<double, UniIdentity>;

    NdbValue NdbField<ConnectorSize>::Save(const ConnectorSize& field)
    {
        // The value comes first and the parameter second; Load takes them apart in the same order.
        return NdbField<StoredSize>::Save({field.Value, field.BindingParameterUid});
    }

    bool NdbField<ConnectorSize>::Load(ConnectorSize& field, const NdbValue& value)
    {
        // Loading into a local pair leaves the field as it was when the stored value does not fit.
        StoredSize stored;
        if (!NdbField<StoredSize>::Load(stored, value))
            return false;
        field = {stored.first, stored.second};
        return true;
    }

    OwnerPtr<IMepConnectorData2d> IMepConnectorData2d::Create()
    {
        return std::make_unique<IMepConnectorData2d>();
    }

    OwnerPtr<IPipeConnectorData> IPipeConnectorData::Create()
    {
        return std::make_unique<IPipeConnectorData>();
    }

    OwnerPtr<IDuctConnectorData> IDuctConnectorData::Create()
    {
        return std::make_unique<IDuctConnectorData>();
    }

    OwnerPtr<ICableTrayConnectorData> ICableTrayConnectorData::Create()
    {
        return std::make_unique<ICableTrayConnectorData>();
    }

    OwnerPtr<IConduitConnectorData> IConduitConnectorData::Create()
    {
        return std::make_unique<IConduitConnectorData>();
    }

    OwnerPtr<IElectricalConnectorData> IElectricalConnectorData::Create()
    {
        return std::make_unique<IElectricalConnectorData>();
    }

    OwnerPtr<IMEPConnectorCustomDatas> IMEPConnectorCustomDatas::Create()
    {
        return std::make_unique<IMEPConnectorCustomDatas>();
    }

    const IMepConnectorData* IMEPConnectorCustomDatas::GetData(int index) const
    {
        // The sign is tested before the cast, since -1 would turn into a huge index. With three
        // entries, 0 to 2 reach the list, while -1 and 3 give null.
        return index >= 0 && index < GetCount() ? m_Data[static_cast<size_t>(index)].get() : nullptr;
    }
} // namespace zund
