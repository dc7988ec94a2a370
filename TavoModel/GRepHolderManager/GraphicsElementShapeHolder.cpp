#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolder.h"

#include <algorithm>

#include "TavoModel/MepElement/CreationGuard.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::GraphicsElementShapeHolder)
ZUND_REGISTER_CLASS(tavo::GraphicsElementShapeHolderTable)
ZUND_REGISTER_CLASS(tavo::HolderGeneralRegenerationComponent)
ZUND_REGISTER_CLASS(tavo::HolderKeyWrapper)

namespace tavo
{
    HolderKeyWrapper::HolderKeyWrapper(const HolderKeyWrapper& other)
        : NdbObjectSchematic(), m_HolderKey(other.m_HolderKey ? other.m_HolderKey->Clone() : nullptr), m_pBorrowedKey(other.m_pBorrowedKey)
    {
    }

    HolderKeyWrapper& HolderKeyWrapper::operator=(const HolderKeyWrapper& other)
    {
        return *this = HolderKeyWrapper(other);
    }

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
        GraphicsElementShapeHolder* const holder = opGRepHolder.get();
        IGenericElement* const element = IGenericElement::Create(document, std::move(opGRepHolder), GetClassId().GetGuid(),
                                                                 BuiltInCategoryUniIdentities::BICU_ELEMENT_GREP_HOLDER, OrdinaryElement);
        if (!element)
            return Warn(L"创建IGenericElement失败");
        holder->SetTableElementId(tableElementId);
        element->SetElementRegenerationComponent(std::make_unique<HolderGeneralRegenerationComponent>());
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
        HolderKeyWrapper wrapper(std::move(key));
        if (GetGraphicsElementShapeHolderId(wrapper.GetHolderKey()).IsValid())
            return {};
        if (!m_OwnerElement)
            return Warn(L"pHolderTableElement为空");
        GraphicsElementShapeHolder* const holder =
            GraphicsElementShapeHolder::Create(m_OwnerElement->GetDocument(), m_OwnerElement->GetElementId(), std::move(shape));
        if (!holder)
            return Warn(L"Holder创建失败");
        holder->SetHolderKey(wrapper.GetHolderKey()->Clone());
        const ElementId holderId = holder->GetOwnerElement()->GetElementId();
        FieldForWrite(this, m_HolderKeyToHolderElementIds).insert_or_assign(std::move(wrapper), holderId);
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
        const auto holder = m_HolderKeyToHolderElementIds.find(HolderKeyWrapper(key));
        const IDocument* const document = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        const bool isThere = holder != m_HolderKeyToHolderElementIds.end() && document && document->GetElement(holder->second);
        return isThere ? holder->second : ElementId();
    }

    void GraphicsElementShapeHolderTable::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        const IDocument* const document = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        for (const ElementId& id : deletedIds)
        {
            const auto* const holder = FindCacheObject<GraphicsElementShapeHolder>(document, id);
            if (holder && GetGraphicsElementShapeHolderId(holder->GetHolderKey()) == id)
                FieldForWrite(this, m_HolderKeyToHolderElementIds).erase(HolderKeyWrapper(holder->GetHolderKey()));
        }
    }

    void GraphicsElementShapeHolderTable::ReportParents(IElementParentReporter& reporter) const
    {
        std::vector<ElementId> holderIds;
        for (const auto& [key, holderId] : m_HolderKeyToHolderElementIds)
            holderIds.push_back(holderId);
        std::ranges::sort(holderIds);
        for (const ElementId& holderId : holderIds)
            reporter.ReportWeak(holderId);
    }
} // namespace tavo
