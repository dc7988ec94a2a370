/*
 * Stores which connector of an element is joined to which connector of a linked element's proxy,
 * and answers who is joined to whom. Each join is an object within a generic element of its own,
 * while one manager per document files the join's id under both of its ends. Creating a join
 * doesn't file it: the caller passes the id of its owner element to Add afterwards. When elements
 * or joins are deleted, the manager clears its map and tells the surviving elements that they were
 * disconnected.
 */
#include "TavoModel/MepElementJoin/MepElementJoin.h"

#include <algorithm>

#include "TavoModel/Connector/Connector.h"
#include "TavoModel/MepElement/UniqueElement.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepElementJoin)
    ZUND_REGISTER_CLASS(MepElementJoinManager)

    namespace
    {
        // Its proxy stays when an element is deleted in the linked document.
        bool IsLinkedElementGone(const IMepElementJoin& join)
        {
            // An end that is no proxy, or whose linked document isn't available, doesn't count as
            // gone. Only a linked document that is there and lacks the element does.
            const IDocument* const document = join.GetOwnerElement()->GetDocument();
            return std::ranges::any_of(std::initializer_list<ElementId>{join.GetFirstElementId(), join.GetSecondElementId()}, [&](const ElementId& id) {
                const auto* const proxy = ObjectCast<ILinkElementProxy>(std::as_const(*document).GetElement(id));
                const ILinkDocumentElement* const link = proxy ? proxy->GetLinkDocumentElement() : nullptr;
                const IDocument* const linkedDocument = link ? link->GetLinkedDocument() : nullptr;
                return linkedDocument && !linkedDocument->GetElement(proxy->GetLinkedElementId());
            });
        }
    } // namespace

    MepElementJoin* MepElementJoin::Create(const MepElementJoinInput& input)
    {
        // Everything is checked before anything is made, so refused input leaves the document as
        // it was.
        if (!input.Document)
            return Warn(L"输入文档为空");
        if (!input.FirstElementId.IsValid())
            return Warn(L"必须提供第一个连接对象ElementId");
        if (!input.SecondElementId.IsValid())
            return Warn(L"必须提供第二个连接对象ElementId");
        const IElement* const first = input.Document->GetElement(input.FirstElementId);
        if (!first)
            return Warn(L"pDuctElement1为空");
        const IElement* const second = input.Document->GetElement(input.SecondElementId);
        if (!second)
            return Warn(L"pDuctElement2为空");
        if (!ObjectCast<ILinkElementProxy>(first) && !ObjectCast<ILinkElementProxy>(second))
            return Warn(L"创建MepElementJoin至少要有一个ILinkElementProxy");

        auto opJoin = std::make_unique<MepElementJoin>();
        // Ownership moves into the generic element below; this pointer stays usable because that
        // element keeps the object.
        MepElementJoin* const join = opJoin.get();
        join->m_FirstElementId = input.FirstElementId;
        join->m_FirstConnectorId = input.FirstConnectorId;
        join->m_SecondElementId = input.SecondElementId;
        join->m_SecondConnectorId = input.SecondConnectorId;
        IGenericElement* const element =
            IGenericElement::Create(input.Document, std::move(opJoin), GetClassId().GetGuid(), TavoCategoryUniIdentities::BICU_ELEMENT_JOIN, OrdinaryElement);
        if (!element)
            return Warn(L"创建IGenericElement失败");
        element->GetElementStatus()->SetStatusFlag(false);
        return join;
    }

    void MepElementJoin::ReportParents(IElementParentReporter& reporter) const
    {
        if (!m_pOwnerElement)
            return void(Warn(L"IElement为空"));
        ElementUtils::ReportParents(m_pOwnerElement, reporter);
        // Strong parents take the join with them when they are deleted. The setters accept an
        // invalid id, so such ends are left out.
        for (const ElementId& id : {m_FirstElementId, m_SecondElementId})
            if (id.IsValid())
                reporter.ReportStrong(id);
    }

    IMepElementJoinManager* MepElementJoinManager::Create(MepElementJoinManagerInput input)
    {
        return CreateUniqueObject<MepElementJoinManager>(input.Document);
    }

    IMepElementJoinManager* MepElementJoinManager::Get(const IDocument* document)
    {
        return GetUniqueObject<MepElementJoinManager>(document);
    }

    void MepElementJoinManager::Add(const ElementId& joinId)
    {
        // The ends are read from the join itself, so it has to exist in the document already. An
        // unknown id leaves the map untouched.
        const IMepElementJoin* const join = GetMepElementJoin(joinId);
        if (!join)
            return;
        JoinIds& joinIds = FieldForWrite(this, m_ElementJoinMap);
        // Join 30 between elements 10 and 20 gives the entries 10:{30} and 20:{30}. A set that is
        // created here gets its first id at once, so none stays empty.
        joinIds[join->GetFirstElementId()].insert(joinId);
        joinIds[join->GetSecondElementId()].insert(joinId);
    }

    void MepElementJoinManager::Delete(const ElementId& joinId)
    {
        // The join must still exist, because its ends tell which entries to change. Its element
        // isn't deleted here, only the filing.
        const IMepElementJoin* const join = GetMepElementJoin(joinId);
        if (!join)
            return;
        JoinIds& joinIds = FieldForWrite(this, m_ElementJoinMap);
        for (const ElementId& id : {join->GetFirstElementId(), join->GetSecondElementId()})
        {
            const auto entry = joinIds.find(id);
            // An entry goes with its last join. From 10:{30, 31} and 20:{30}, deleting 30 leaves
            // just 10:{31}.
            if (entry != joinIds.end() && entry->second.erase(joinId) && entry->second.empty())
                joinIds.erase(entry);
        }
    }

    std::set<ElementId> MepElementJoinManager::GetMepElementJoinIds(const ElementId& elementId) const
    {
        const auto entry = m_ElementJoinMap.find(elementId);
        // A copy, so callers may change the map while they walk through the ids.
        return entry == m_ElementJoinMap.end() ? std::set<ElementId>() : std::set<ElementId>(entry->second.begin(), entry->second.end());
    }

    IMepElementJoin* MepElementJoinManager::GetMepElementJoin(const ElementId& joinId) const
    {
        IDocument* const document = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        if (!document)
            return Warn(L"pDoc为空");
        IElement* const element = document->GetElement(joinId);
        IMepElementJoin* const join = element ? TavoAndZundElementConverter::ToMepElementJoin(element) : nullptr;
        // The cast gives both branches the same pointer type.
        return join ? join : static_cast<IMepElementJoin*>(Warn(L"pMepElementJoin为空"));
    }

    IMepElementJoin* MepElementJoinManager::GetMepElementJoin(const ElementId& firstElementId, int32_t firstConnectorId, const ElementId& secondElementId,
                                                              int32_t secondConnectorId) const
    {
        const std::pair first(firstElementId, firstConnectorId);
        const std::pair second(secondElementId, secondConnectorId);
        // Looking under the first element is enough, since a join is filed under both ends.
        for (const ElementId& id : GetMepElementJoinIds(firstElementId))
            if (IMepElementJoin* const join = GetMepElementJoin(id))
            {
                const std::pair joinFirst(join->GetFirstElementId(), join->GetFirstConnectorId());
                const std::pair joinSecond(join->GetSecondElementId(), join->GetSecondConnectorId());
                // The ends match in either order: a join of (10, 1) and (20, 2) is also found when
                // asked for as (20, 2) and (10, 1).
                if ((first == joinFirst && second == joinSecond) || (first == joinSecond && second == joinFirst))
                    return join;
            }
        return nullptr;
    }

    IMepElementJoin* MepElementJoinManager::GetMepElementJoin(const ElementId& elementId, int32_t connectorId) const
    {
        for (const ElementId& id : GetMepElementJoinIds(elementId))
        {
            IMepElementJoin* const join = GetMepElementJoin(id);
            // A join whose linked element is gone is skipped, so the connector counts as free. The
            // lookup by both ends still finds such a join, which lets it be removed.
            if (join && !IsLinkedElementGone(*join) &&
                ((join->GetFirstElementId() == elementId && join->GetFirstConnectorId() == connectorId) ||
                 (join->GetSecondElementId() == elementId && join->GetSecondConnectorId() == connectorId)))
                return join;
        }
        return nullptr;
    }

    std::pair<ElementId, int32_t> MepElementJoinManager::GetJoinedElementIdAndConnectorId(const ElementId& elementId, int32_t connectorId) const
    {
        const IMepElementJoin* const join = GetMepElementJoin(elementId, connectorId);
        if (!join)
            return {};
        if (join->GetFirstElementId() == elementId)
            return {join->GetSecondElementId(), join->GetSecondConnectorId()};
        // The lookup matched the element to one of the two ends, so if it isn't the first, the
        // first is the other one.
        return {join->GetFirstElementId(), join->GetFirstConnectorId()};
    }

    void MepElementJoinManager::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // Elements that lose a join but survive themselves. With 10:{30} and 20:{30}, deleting 20
        // and 30 frees 10 only, and both entries go.
        std::vector<ElementId> freedIds;
        JoinIds& joinIds = FieldForWrite(this, m_ElementJoinMap);
        for (auto entry = joinIds.begin(); entry != joinIds.end();)
        {
            const bool isDeleted = deletedIds.contains(entry->first);
            // The erasing comes first in the condition because it must happen for its effect,
            // whatever the second half says.
            if (std::erase_if(entry->second, [&](const ElementId& id) { return deletedIds.contains(id); }) && !isDeleted)
                freedIds.push_back(entry->first);
            // Erasing returns the next entry; stepping on from an erased one would be invalid.
            entry = isDeleted || entry->second.empty() ? joinIds.erase(entry) : std::next(entry);
        }
        // Told only when the map is complete, so that a lookup made from there no longer finds the
        // deleted joins.
        for (const ElementId& id : freedIds)
            if (IElement* const element = m_OwnerElement->GetDocument()->GetElement(id))
                Connector::OnDisconnected(*element);
    }

    void MepElementJoinManager::ReportParents(IElementParentReporter& reporter) const
    {
        for (const auto& [elementId, joinIds] : m_ElementJoinMap)
        {
            // Weak, because the manager must outlive the elements and joins it lists. Their
            // deletion reaches it through UpdateForWeakParentDeletion instead.
            reporter.ReportWeak(elementId);
            for (const ElementId& id : joinIds)
                reporter.ReportWeak(id);
        }
    }
} // namespace tavo
