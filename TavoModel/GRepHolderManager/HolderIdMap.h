// Which holder element keeps the shape of each key.
#pragma once

#include <array>
#include <memory>

#include "TavoModel/GRepHolderManager/IGraphicsElementShapeHolderManager.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    using HolderKey = IGraphicsElementShapeHolderKey;

    // A key in a table, which owns it; or one around a caller's key, to look it up.
    class HolderKeyWrapper : public zund::NdbObjectSchematic
    {
        ZUND_PERSISTED(tavo::HolderKeyWrapper, zund::NdbObjectSchematic, "61B8952A - 23FB - 4D97 - 94F3 - 26B6A967110B")
        ZUND_PROPERTY(zund::OwnerPtr<HolderKey>, HolderKey)

    public:
        HolderKeyWrapper() = default;
        explicit HolderKeyWrapper(zund::OwnerPtr<HolderKey> key) : m_HolderKey(std::move(key)) {}
        explicit HolderKeyWrapper(const HolderKey* key) : m_pBorrowedKey(key) {}
        HolderKeyWrapper(const HolderKeyWrapper& other);
        HolderKeyWrapper& operator=(const HolderKeyWrapper& other);
        HolderKeyWrapper(HolderKeyWrapper&&) = default;
        HolderKeyWrapper& operator=(HolderKeyWrapper&&) = default;
        const HolderKey* GetHolderKey() const { return m_HolderKey ? m_HolderKey.get() : m_pBorrowedKey; }

    private:
        const HolderKey* m_pBorrowedKey = nullptr;
    };
    struct HolderKeyHash
    {
        size_t operator()(const HolderKeyWrapper& wrapper) const { return wrapper.GetHolderKey() ? wrapper.GetHolderKey()->GetHashValue() : 0; }
    };
    struct HolderKeyEqualTo
    {
        bool operator()(const HolderKeyWrapper& a, const HolderKeyWrapper& b) const
        {
            return a.GetHolderKey() && b.GetHolderKey() && a.GetHolderKey()->IsEqual(b.GetHolderKey());
        }
    };

    // In a large building most pipes have lengths of their own, and undo keeps what the map was before each new one. So copies
    // share all parts but the one that was changed since.
    class HolderIdMap
    {
    public:
        size_t GetSize() const;
        zund::ElementId Find(const HolderKey& key) const; // invalid when there is none
        std::vector<zund::ElementId> GetHolderIds() const;
        void Set(zund::OwnerPtr<HolderKey> key, const zund::ElementId& holderId);
        void Erase(const HolderKey& key);

    private:
        friend struct zund::NdbField<HolderIdMap>;
        using Part = zund::NdbUnorderedMap<HolderKeyWrapper, zund::ElementId, HolderKeyHash, HolderKeyEqualTo>;

        size_t GetIndex(const HolderKey& key) const { return key.GetHashValue() % m_Parts.size(); }
        Part& GetPartForWrite(const HolderKey& key);
        Part Merge() const;
        void Divide(Part all);

        std::array<std::shared_ptr<Part>, 256> m_Parts; // null while empty
    };
} // namespace tavo

// Stored as one map.
template <>
struct zund::NdbField<tavo::HolderIdMap> : zund::NdbValueField<tavo::HolderIdMap>
{
    using Part = tavo::HolderIdMap::Part;
    static constexpr int Kind = NdbField<Part>::Kind, NumberKind = NdbField<Part>::NumberKind, BaseType = NdbField<Part>::BaseType;
    static void Visit(tavo::HolderIdMap& field, NdbFieldVisitor& visitor);
    static NdbValue Save(const tavo::HolderIdMap& field) { return NdbField<Part>::Save(field.Merge()); }
    static bool Load(tavo::HolderIdMap& field, const NdbValue& value);
};
