// The part that a family gives to one of its connectors: whether it is the main one, and which other one it goes with.
#pragma once

#include "TavoModelInterface/IConnector.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    class ConnectorInfo final : public zund::NdbObjectSchematic, public IConnectorInfo
    {
        ZUND_PERSISTED(tavo::ConnectorInfo, zund::NdbObjectSchematic, "A3768762 - C297 - 4323 - 856F - 06571135B22C", IConnectorInfo)
        ZUND_PROPERTY(Bool, IsPrimary, false)
        ZUND_PROPERTY(Bool, IsSecondary, false)
        ZUND_PROPERTY(int32_t, LinkedConnectorId, -1)

    public:
        ConnectorInfo() = default;
        ConnectorInfo(bool isPrimary, bool isSecondary, int32_t linkedConnectorId)
            : m_IsPrimary(isPrimary), m_IsSecondary(isSecondary), m_LinkedConnectorId(linkedConnectorId)
        {
        }

        bool IsPrimary() const override { return m_IsPrimary; }
        bool IsSecondary() const override { return m_IsSecondary; }
        int32_t GetLinkedConnectorId() const override { return m_LinkedConnectorId; }
    };
} // namespace tavo
