// Names the graphics of family instances that older documents share. Only stored documents bring it.
#pragma once

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundFoundation/Identity.h"

namespace zund
{
    class InstanceGRepHolderLookupKey : public NdbObjectSchematic
    {
        ZUND_PERSISTED(zund::InstanceGRepHolderLookupKey, zund::NdbObjectSchematic, "EB3F7A15-60D9-4C28-8E74-52A1D0C6F318")
        ZUND_PROPERTY(zund::NdbVector<zund::UniIdentity>, DefinitionUids)
        ZUND_PROPERTY(zund::NdbVector<std::wstring>, Values)

    public:
        std::vector<std::pair<UniIdentity, std::wstring>> GetParamDUIDVsPVSs() const // definitions of parameters and their values, as stored
        {
            std::vector<std::pair<UniIdentity, std::wstring>> entries;
            for (size_t i = 0; i < m_DefinitionUids.size() && i < m_Values.size(); ++i)
                entries.emplace_back(m_DefinitionUids[i], m_Values[i]);
            return entries;
        }
        bool operator==(const InstanceGRepHolderLookupKey& other) const { return m_DefinitionUids == other.m_DefinitionUids && m_Values == other.m_Values; }
    };
} // namespace zund
