// The elements that keep shared shapes: one holder for each shape, listed in one table for each kind of shape.
#pragma once

#include "TavoModel/GRepHolderManager/HolderIdMap.h"
#include "TavoModel/MepElement/ComponentOwner.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/Categories.h"
#include "ZundModel/IGenericElement.h"

namespace tavo
{
    // A table or a holder; null when the element is gone, or another one.
    template <class Object>
    Object* FindCacheObject(const zund::IDocument* document, const zund::ElementId& id)
    {
        // A null document gives null before any lookup. The second cast checks the class of the
        // object that the element carries, so the id of a holder asked for as a table gives null
        // instead of a pointer of the wrong type.
        auto* const element = document ? zund::ObjectCast<zund::IGenericElement>(document->GetElement(id)) : nullptr;
        return element ? zund::ObjectCast<Object>(element->GetExternalObject()) : nullptr;
    }

    // The elements of the cache are never regenerated: a shared shape stays as it was made.
    class HolderGeneralRegenerationComponent : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
        ZUND_PERSISTED(tavo::HolderGeneralRegenerationComponent, zund::NdbObjectSchematic, "5ED50928 - CF9C - 4F30 - 90A6 - DDC4AB9E84CA",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        // These three answers belong together: there is no data and there are no calculators, so
        // GetCalculators leaves the collection as it was given. The manager puts this component on
        // its own element as well.
        bool CanHaveRegenData() const override { return false; }
        bool CanHaveCalculators() const override { return false; }
        void GetCalculators(zund::ICalculatorCollection*) const override {}
    };

    // Ties the key of one shape to the table that lists it: the table finds the holder's element
    // by key, and the holder knows its table by element id. The shape itself goes in through
    // Create and has no field here.
    class GraphicsElementShapeHolder : public zund::NdbObjectSchematic, public zund::IExternalObject
    {
        ZUND_PERSISTED(tavo::GraphicsElementShapeHolder, zund::NdbObjectSchematic, "D0DB163E - 00EF - 4315 - A265 - 92008F58FBB9", zund::IExternalObject)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, TableElementId)
        ZUND_PROPERTY(zund::OwnerPtr<HolderKey>, HolderKey)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        // Takes ownership of the shape. The key is not among the arguments; it is handed over
        // separately, through SetHolderKey.
        static GraphicsElementShapeHolder* Create(zund::IDocument* document, const zund::ElementId& tableElementId,
                                                  zund::OwnerPtr<zund::IGraphicsElementShape> shape);
        const zund::ElementId& GetTableElementId() const { return m_TableElementId; }
        void SetTableElementId(const zund::ElementId& id) { zund::AssignField(this, m_TableElementId, id); }
        // The holder keeps ownership, so the pointer must not be deleted, nor kept across a
        // SetHolderKey, which replaces the key.
        const tavo::HolderKey* GetHolderKey() const { return m_HolderKey.get(); }
        void SetHolderKey(zund::OwnerPtr<tavo::HolderKey> key) { zund::AssignField(this, m_HolderKey, std::move(key)); }
        // There is no id to drop here: the only parent reported below is the table, and it is a
        // strong one.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter& reporter) const override { reporter.ReportStrong(m_TableElementId); }
        bool LastHostQuery() const override { return false; }
    };

    class GraphicsElementShapeHolderTable : public zund::NdbObjectSchematic, public zund::IExternalObject
    {
        // The map is declared under the name of a plain unordered map although the field is a
        // HolderIdMap. Its NdbField merges the parts into one such map for saving, so the declared
        // name and the stored form must stay in step.
        ZUND_PERSISTED(tavo::GraphicsElementShapeHolderTable, zund::NdbObjectSchematic, "FD19BEE5 - 2B7D - 48F3 - 8C3E - 07BA43B51069", zund::IExternalObject)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbUnorderedMap<HolderKeyWrapper,zund::ElementId,HolderKeyHash,HolderKeyEqualTo>", HolderIdMap, HolderKeyToHolderElementIds)
        ZUND_PROPERTY(uint64_t, HolderTableKeyValue, 0)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        static GraphicsElementShapeHolderTable* Create(zund::IDocument* document, uint64_t tableKeyValue);
        // Key and shape are taken by value, so the caller has given them up even when the answer
        // is an invalid id.
        zund::ElementId CreateGraphicsElementShapeHolder(zund::OwnerPtr<HolderKey> key,
                                                         zund::OwnerPtr<zund::IGraphicsElementShape> shape); // invalid for a key that it has
        bool HasGraphicsElementShapeHolder(const HolderKey* key) const;
        zund::ElementId GetGraphicsElementShapeHolderId(const HolderKey* key) const;
        // Adds up the parts of the map on each call.
        size_t GetHolderCount() const { return m_HolderKeyToHolderElementIds.GetSize(); }
        uint64_t GetHolderTableKeyValue() const { return m_HolderTableKeyValue; }
        void SetHolderTableKeyValue(uint64_t value) { zund::AssignField(this, m_HolderTableKeyValue, value); }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }
    };
} // namespace tavo
