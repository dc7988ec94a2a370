/*
 * Records which distribution board feeds which, in two maps that mirror each other: one leads from
 * a board to those that feed it, the other to those it feeds. Connect asks CanConnect, which
 * searches both maps for rings and second ways, and then enters the pair on both sides. Disconnect
 * takes it out of both, and the deletion of boards ends there too. A change to one map needs its
 * counterpart in the other, which is what CheckConsistency compares.
 */
#include "TavoModel/DistributionBoard/DistributionBoardRelationships.h"

#include <algorithm>

#include "TavoModel/MepElement/UniqueElement.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::DistributionBoardRelationships)

namespace tavo
{
    namespace
    {
        using Relations = NdbMap<ElementId, TavoNdbElementIdVector>;

        // Returns a copy, which DeleteRelationships depends on: it loops over the result while
        // Disconnect shrinks or erases the stored list.
        std::vector<ElementId> Find(const Relations& relations, const ElementId& id)
        {
            const auto found = relations.find(id);
            return found == relations.end() ? std::vector<ElementId>() : found->second;
        }

        // Walks the relations with a stack of boards still to expand. A board goes on the stack
        // only when it is new to the set, so the search ends even if the data holds a ring. With 1
        // leading to 2 and 3, and both of these to 4, a start at 1 gives 1, 2, 3 and 4, and 4 is
        // expanded once.
        std::set<ElementId> GetReachable(const Relations& relations, const ElementId& start) // itself included
        {
            std::set<ElementId> reached{start};
            std::vector<ElementId> open{start};
            while (!open.empty())
            {
                const ElementId id = open.back();
                open.pop_back();
                for (const ElementId& next : Find(relations, id))
                    if (reached.insert(next).second)
                        open.push_back(next);
            }
            return reached;
        }

        // Erases the key together with its last id, so that no empty list stays behind. A missing
        // key or id changes nothing.
        void Remove(Relations& relations, const ElementId& key, const ElementId& id)
        {
            const auto found = relations.find(key);
            if (found != relations.end() && std::erase(found->second, id) != 0 && found->second.empty())
                relations.erase(found);
        }

        // Swapping lets both maps yield pairs of the same form. If board 3 feeds board 7, the
        // parents map holds 7 with {3} and the children map 3 with {7}; the second one swapped
        // gives (7, 3) as well.
        std::set<std::pair<ElementId, ElementId>> GetPairs(const Relations& relations, bool isSwapped)
        {
            std::set<std::pair<ElementId, ElementId>> pairs;
            for (const auto& [key, ids] : relations)
                for (const ElementId& id : ids)
                    pairs.emplace(isSwapped ? id : key, isSwapped ? key : id);
            return pairs;
        }

        std::wstring ToText(const ElementId& id)
        {
            return std::to_wstring(id.GetValue());
        }

        // One line for each key: board 7 with the parents 3 and 5 becomes 7.Parents{3,5}.
        std::wstring ToText(const Relations& relations, const std::wstring& name)
        {
            std::wstring text;
            for (const auto& [key, ids] : relations)
            {
                text += ToText(key) + L"." + name + L"{";
                for (size_t i = 0; i < ids.size(); ++i)
                    text += (i ? L"," : L"") + ToText(ids[i]);
                text += L"}\n";
            }
            return text;
        }
    } // namespace

    DistributionBoardRelationships* DistributionBoardRelationships::Create(IDocument* document)
    {
        return CreateUniqueObject<DistributionBoardRelationships>(document);
    }

    DistributionBoardRelationships* DistributionBoardRelationships::Get(const IDocument* document)
    {
        return GetUniqueObject<DistributionBoardRelationships>(document);
    }

    std::vector<ElementId> DistributionBoardRelationships::GetParents(const ElementId& child) const
    {
        return Find(m_ParentsMap, child);
    }

    std::vector<ElementId> DistributionBoardRelationships::GetChildren(const ElementId& parent) const
    {
        return Find(m_ChildrenMap, parent);
    }

    bool DistributionBoardRelationships::CanConnect(const ElementId& parent, const ElementId& child, std::wstring* message) const
    {
        // Callers may pass null for the message; it is written on refusal only.
        const auto refuse = [&](const std::wstring& reason) {
            if (message)
                *message = reason;
            return false;
        };
        // Both sets include their start, so a board can't be connected to itself, nor to a parent
        // that it already feeds over other boards.
        const std::set<ElementId> above = GetReachable(m_ParentsMap, parent);
        const std::set<ElementId> below = GetReachable(m_ChildrenMap, child);
        if (std::ranges::any_of(above, [&](const ElementId& id) { return below.contains(id); }))
            return refuse(L"有环状回路产生");
        // The new relation would join every board above to every board below, so none of those
        // pairs may be joined already. If 1 feeds 2 and 3, connecting 2 to 3 is refused, because 1
        // already reaches 3. Several parents are still possible: if 1 feeds 3, an unrelated 2 may
        // feed it too.
        for (const ElementId& fed : below)
            for (const ElementId& feeding : GetReachable(m_ParentsMap, fed))
                if (above.contains(feeding))
                    return refuse(L"变电箱" + ToText(fed) + L"到变电箱" + ToText(feeding) + L"之间已经存在连接");
        return true;
    }

    bool DistributionBoardRelationships::Connect(const ElementId& parent, const ElementId& child, std::wstring* message)
    {
        if (!parent.IsValid() || !child.IsValid())
            return Warn(L"配电箱无效");
        if (!CanConnect(parent, child, message))
            return false;
        // The lists need no check for duplicates, since CanConnect refuses a pair that is already
        // connected. A key that is new here gets its first id at once, so no empty list arises.
        FieldForWrite(this, m_ParentsMap)[child].push_back(parent);
        m_ChildrenMap[parent].push_back(child);
        return true;
    }

    bool DistributionBoardRelationships::Disconnect(const ElementId& first, const ElementId& second)
    {
        // One map is enough to prove the relation, so a pair that stands in just one of them can
        // still be removed; Remove passes over the side that lacks it.
        const auto feeds = [this](const ElementId& parent, const ElementId& child) {
            return std::ranges::count(GetChildren(parent), child) != 0 || std::ranges::count(GetParents(child), parent) != 0;
        };
        const bool isFirstParent = feeds(first, second);
        if (!isFirstParent && !feeds(second, first))
            return Warn(L"两个配电箱没有父子关系?");
        const ElementId& parent = isFirstParent ? first : second;
        const ElementId& child = isFirstParent ? second : first;
        Remove(FieldForWrite(this, m_ParentsMap), child, parent);
        Remove(m_ChildrenMap, parent, child);
        return true;
    }

    // Also true for a board without relations: neither loop runs, and Disconnect has nothing to
    // warn of.
    bool DistributionBoardRelationships::DeleteRelationships(const ElementId& id)
    {
        for (const ElementId& parent : GetParents(id))
            Disconnect(parent, id);
        for (const ElementId& child : GetChildren(id))
            Disconnect(id, child);
        return true;
    }

    bool DistributionBoardRelationships::CheckConsistency(std::wstring& message) const
    {
        const auto isEmpty = [](const auto& entry) { return entry.second.empty(); };
        // Compares sets of pairs, so the order within a list doesn't count. Empty lists yield no
        // pairs and would go unnoticed, hence the separate tests.
        if (GetPairs(m_ParentsMap, false) == GetPairs(m_ChildrenMap, true) && std::ranges::none_of(m_ParentsMap, isEmpty) &&
            std::ranges::none_of(m_ChildrenMap, isEmpty))
            return true;
        message = L"数据不一致";
        return false;
    }

    std::wstring DistributionBoardRelationships::GetDebugString() const
    {
        return L"ParensMap\n" + ToText(m_ParentsMap, L"Parents") + L"$$$$$$$$\nChildrenMap\n" + ToText(m_ChildrenMap, L"Children");
    }

    void DistributionBoardRelationships::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // When two connected boards are deleted together, the first one takes their relation out
        // of both maps, and the second finds nothing left of it.
        for (const ElementId& id : deletedIds)
            DeleteRelationships(id);
    }

    void DistributionBoardRelationships::ReportParents(IElementParentReporter& reporter) const
    {
        // A connected board stands as a key in one map and in a list of the other; the set makes
        // sure that it is reported once.
        std::set<ElementId> boards;
        for (const Relations* const relations : {&m_ParentsMap, &m_ChildrenMap})
            for (const auto& [key, ids] : *relations)
            {
                boards.insert(key);
                boards.insert(ids.begin(), ids.end());
            }
        for (const ElementId& id : boards)
            reporter.ReportWeak(id);
    }
} // namespace tavo
