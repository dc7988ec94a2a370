/*
 * Maps keys to holder ids in 256 parts, picked by the hash of the key. Copies of the map share
 * their parts, so every change must go through GetPartForWrite, which first separates a part that
 * is still shared. To be stored or visited, the parts are merged into one map and divided again
 * afterwards.
 */
#include "TavoModel/GRepHolderManager/HolderIdMap.h"

#include <algorithm>

using namespace zund;

ZUND_REGISTER_CLASS(tavo::HolderKeyWrapper)

namespace tavo
{
    // An owned key is cloned, which copying a part relies on. A borrowed key stays borrowed, so
    // the copy is valid only as long as the caller's key.
    HolderKeyWrapper::HolderKeyWrapper(const HolderKeyWrapper& other)
        : NdbObjectSchematic(), m_HolderKey(other.m_HolderKey ? other.m_HolderKey->Clone() : nullptr), m_pBorrowedKey(other.m_pBorrowedKey)
    {
    }

    HolderKeyWrapper& HolderKeyWrapper::operator=(const HolderKeyWrapper& other)
    {
        // The temporary is an rvalue, so this calls the move assignment and not itself. The copy
        // is complete before anything is replaced, so self-assignment works.
        return *this = HolderKeyWrapper(other);
    }

    size_t HolderIdMap::GetSize() const
    {
        size_t size = 0;
        for (const std::shared_ptr<Part>& part : m_Parts)
            size += part ? part->size() : 0;
        return size;
    }

    ElementId HolderIdMap::Find(const HolderKey& key) const
    {
        const std::shared_ptr<Part>& part = m_Parts[GetIndex(key)];
        if (!part)
            return {};
        // Wrapping the caller's key by pointer avoids a clone for each lookup.
        const auto entry = part->find(HolderKeyWrapper(&key));
        return entry == part->end() ? ElementId() : entry->second;
    }

    std::vector<ElementId> HolderIdMap::GetHolderIds() const
    {
        std::vector<ElementId> ids;
        ids.reserve(GetSize());
        for (const std::shared_ptr<Part>& part : m_Parts)
            if (part)
                for (const auto& [key, id] : *part)
                    ids.push_back(id);
        return ids;
    }

    HolderIdMap::Part& HolderIdMap::GetPartForWrite(const HolderKey& key)
    {
        std::shared_ptr<Part>& part = m_Parts[GetIndex(key)];
        // After a copy of the map, the first Set clones one part and leaves the other 255 shared.
        // Writing to a part with other users would change their maps too.
        if (!part)
            part = std::make_shared<Part>();
        else if (part.use_count() > 1)
            part = std::make_shared<Part>(*part);
        return *part;
    }

    void HolderIdMap::Set(OwnerPtr<HolderKey> key, const ElementId& holderId)
    {
        // The part is picked while the key is still there; the next line moves it. The key must
        // not be null.
        Part& part = GetPartForWrite(*key);
        part.insert_or_assign(HolderKeyWrapper(std::move(key)), holderId);
    }

    void HolderIdMap::Erase(const HolderKey& key)
    {
        // Looking first keeps an absent key from cloning a shared part or making an empty one.
        if (Find(key).IsValid())
            GetPartForWrite(key).erase(HolderKeyWrapper(&key));
    }

    HolderIdMap::Part HolderIdMap::Merge() const
    {
        Part all;
        // No entry is lost here, as equal keys have equal hashes and so lie in the same part.
        for (const std::shared_ptr<Part>& part : m_Parts)
            if (part)
                all.insert(part->begin(), part->end());
        return all;
    }

    void HolderIdMap::Divide(Part all)
    {
        m_Parts = {};
        while (!all.empty())
        {
            // Extracting moves the whole node, so no key is cloned.
            auto entry = all.extract(all.begin());
            if (const HolderKey* const key = entry.key().GetHolderKey()) // none: its class is unknown
                GetPartForWrite(*key).insert(std::move(entry));
        }
    }
} // namespace tavo

namespace zund
{
    void NdbField<tavo::HolderIdMap>::Visit(tavo::HolderIdMap& field, NdbFieldVisitor& visitor)
    {
        if (visitor.SeesOnlyObjects())
            return; // keys never change
        // The visitor works on a merged copy, so its changes reach the field only through Divide.
        Part all = field.Merge();
        NdbField<Part>::Visit(all, visitor);
        field.Divide(std::move(all));
    }

    bool NdbField<tavo::HolderIdMap>::Load(tavo::HolderIdMap& field, const NdbValue& value)
    {
        // Loading into a local map leaves the field as it was when loading fails.
        Part all;
        if (!NdbField<Part>::Load(all, value))
            return false;
        field.Divide(std::move(all));
        return true;
    }
} // namespace zund
