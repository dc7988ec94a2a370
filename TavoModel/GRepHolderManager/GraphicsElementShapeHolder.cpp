/*
 * Puts a shared shape into a document element of its own and finds it again by key, through a
 * table that is an element too. The table's CreateGraphicsElementShapeHolder makes the holder,
 * gives it a copy of the key and enters its id in the map. A lookup answers that id as long as the
 * document still has the element. The table reports its holders as weak parents, and
 * UpdateForWeakParentDeletion removes the entries of deleted ones.
 */
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolder.h"

#include "TavoModel/MepElement/CreationGuard.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::GraphicsElementShapeHolder)
ZUND_REGISTER_CLASS(tavo::GraphicsElementShapeHolderTable)
ZUND_REGISTER_CLASS(tavo::HolderGeneralRegenerationComponent)

namespace tavo
{
    GraphicsElementShapeHolder* GraphicsElementShapeHolder::Create(IDocument* document, const ElementId& tableElementId, OwnerPtr<IGraphicsElementShape> shape)
    {
        if (!document)
            return Warn(L"pDoc == nullptr");
        if (!tableElementId.IsValid())
            return Warn(L"tableElementId无效");
        if (!shape)
            return Warn(L"opGRep == nullptr");
        if (shape->GetNodeType() != IGraphicsNode::ElementShape)
            return Warn(L"不允许共享的类型");
        auto opGRepHolder = std::make_unique<GraphicsElementShapeHolder>();
        // The plain pointer is taken before ownership moves to the element. Callers get it on loan
        // and mustn't delete it; if no element comes about, it must not be used.
        GraphicsElementShapeHolder* const holder = opGRepHolder.get();
        IGenericElement* const element = IGenericElement::Create(document, std::move(opGRepHolder), GetClassId().GetGuid(),
                                                                 BuiltInCategoryUniIdentities::BICU_ELEMENT_GREP_HOLDER, OrdinaryElement);
        if (!element)
            return Warn(L"创建IGenericElement失败");
        holder->SetTableElementId(tableElementId);
        element->SetElementRegenerationComponent(std::make_unique<HolderGeneralRegenerationComponent>());
        // The shape belongs to the element's model shape from here on, where the cleaner and the
        // display look for shapes, and not to the holder object.
        element->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
        element->GetElementStatus()->SetStatusFlag(false);
        return holder;
    }

    GraphicsElementShapeHolderTable* GraphicsElementShapeHolderTable::Create(IDocument* document, uint64_t tableKeyValue)
    {
        if (!document)
            return Warn(L"pDoc为空");
        auto opHolderTable = std::make_unique<GraphicsElementShapeHolderTable>();
        GraphicsElementShapeHolderTable* const table = opHolderTable.get();
        IGenericElement* const element = IGenericElement::Create(document, std::move(opHolderTable), GetClassId().GetGuid(),
                                                                 BuiltInCategoryUniIdentities::BICU_ELEMENT_GREP_HOLDER_LOOKUP_TABLE, OrdinaryElement);
        if (!element)
            return Warn(L"创建IGenericElement失败");
        // A new table has its key value but no entries; holders come in through
        // CreateGraphicsElementShapeHolder.
        table->SetHolderTableKeyValue(tableKeyValue);
        element->SetElementRegenerationComponent(std::make_unique<HolderGeneralRegenerationComponent>());
        return table;
    }

    ElementId GraphicsElementShapeHolderTable::CreateGraphicsElementShapeHolder(OwnerPtr<HolderKey> key, OwnerPtr<IGraphicsElementShape> shape)
    {
        if (!key)
            return Warn(L"opKey为空");
        if (!shape)
            return Warn(L"opGraphicsElementShape为空");
        // A key that already leads to a living holder is refused with an invalid id and without a
        // warning, and the shape passed in is dropped. Callers who want to share have to ask
        // GetGraphicsElementShapeHolderId first.
        if (GetGraphicsElementShapeHolderId(key.get()).IsValid())
            return {};
        if (!m_OwnerElement)
            return Warn(L"pHolderTableElement为空");
        GraphicsElementShapeHolder* const holder =
            GraphicsElementShapeHolder::Create(m_OwnerElement->GetDocument(), m_OwnerElement->GetElementId(), std::move(shape));
        if (!holder)
            return Warn(L"Holder创建失败");
        // The key is kept twice, here as a clone and in the map as the original. From its own copy
        // a holder can be traced back to its entry. The clone has to be made before the key is
        // moved away below.
        holder->SetHolderKey(key->Clone());
        const ElementId holderId = holder->GetOwnerElement()->GetElementId();
        // The entry is made last, so a failure further up leaves the map as it was.
        FieldForWrite(this, m_HolderKeyToHolderElementIds).Set(std::move(key), holderId);
        return holderId;
    }

    bool GraphicsElementShapeHolderTable::HasGraphicsElementShapeHolder(const HolderKey* key) const
    {
        if (!key)
            return Warn(L"pKey为空");
        return GetGraphicsElementShapeHolderId(key).IsValid();
    }

    ElementId GraphicsElementShapeHolderTable::GetGraphicsElementShapeHolderId(const HolderKey* key) const
    {
        // A null key gives an invalid id without a warning, which suits holders that have no key.
        const ElementId id = key ? m_HolderKeyToHolderElementIds.Find(*key) : ElementId();
        const IDocument* const document = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        // An entry whose element is gone counts as absent, so a new holder can be created for the
        // same key.
        return document && document->GetElement(id) ? id : ElementId();
    }

    void GraphicsElementShapeHolderTable::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        const IDocument* const document = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        for (const ElementId& id : deletedIds)
        {
            const auto* const holder = FindCacheObject<GraphicsElementShapeHolder>(document, id);
            // The key is read from the holder, so this depends on the deleted holder still being
            // found. The comparison protects an entry that belongs to another holder: if the key
            // leads to 12 and 9 is deleted, the entry stays.
            if (holder && GetGraphicsElementShapeHolderId(holder->GetHolderKey()) == id)
                FieldForWrite(this, m_HolderKeyToHolderElementIds).Erase(*holder->GetHolderKey());
        }
    }

    void GraphicsElementShapeHolderTable::ReportParents(IElementParentReporter& reporter) const
    {
        // The link is reported as weak because a table is to outlive a single holder and only drop
        // its entry.
        for (const ElementId& holderId : m_HolderKeyToHolderElementIds.GetHolderIds())
            reporter.ReportWeak(holderId);
    }
} // namespace tavo
