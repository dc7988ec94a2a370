#include "ZundModel/ElementIndex.h"

#include <algorithm>
#include <iterator>

#include "ZundFoundation/Threads.h"
#include "ZundGraphics/GraphicsNodes.h"

namespace zund
{
    namespace
    {
        class ReferenceCollector final : public IElementParentReporter
        {
        public:
            void ReportWeak(const ElementId& id) override { All.emplace_back(id, WeakParentReference); }
            void ReportStrong(const ElementId& id) override { All.emplace_back(id, StrongParentReference); }
            std::vector<std::pair<ElementId, int>> All;
        };
    } // namespace

    IElement* ElementIndex::Find(const ElementId& id) const
    {
        const auto entry = m_Entries.find(id);
        return entry == m_Entries.end() ? nullptr : entry->second.Element.get();
    }

    std::vector<IElement*> ElementIndex::GetAll() const
    {
        std::vector<std::pair<ElementId, IElement*>> entries;
        entries.reserve(m_Entries.size());
        for (const auto& [id, entry] : m_Entries)
            entries.emplace_back(id, entry.Element.get());
        std::sort(entries.begin(), entries.end());
        std::vector<IElement*> elements;
        elements.reserve(entries.size());
        for (const auto& entry : entries)
            elements.push_back(entry.second);
        return elements;
    }

    std::vector<IElement*> ElementIndex::GetGroup(const Groups& groups, const UniIdentity& identity)
    {
        std::vector<IElement*> elements;
        const auto group = groups.find(identity);
        if (group != groups.end())
            for (const auto& [id, element] : group->second)
                elements.push_back(element);
        return elements;
    }

    IElement* ElementIndex::GetUnique(const UniIdentity& identity) const
    {
        const auto group = m_ByUniqueIdentity.find(identity);
        return group == m_ByUniqueIdentity.end() ? nullptr : group->second.begin()->second;
    }

    void ElementIndex::Reserve(size_t count)
    {
        m_Entries.reserve(m_Entries.size() + count);
        m_TouchedIds.reserve(m_TouchedIds.size() + count);
    }

    void ElementIndex::Insert(OwnerPtr<IElement> element)
    {
        IElement& inserted = *element;
        m_Entries[inserted.GetElementId()].Element = std::move(element);
        UpdateIdentities(inserted);
        Touch(inserted.GetElementId());
    }

    OwnerPtr<IElement> ElementIndex::Take(const ElementId& id)
    {
        const auto position = m_Entries.find(id);
        if (position == m_Entries.end())
            return nullptr;
        Entry entry = std::move(position->second);
        SetReferences(id, entry, {});
        Move(m_ByCategory, *entry.Element, entry.Category, {});
        Move(m_ByUniqueIdentity, *entry.Element, entry.UniqueIdentity, {});
        m_Entries.erase(position);
        m_TouchedIds.erase(id);
        return std::move(entry.Element);
    }

    void ElementIndex::Move(Groups& groups, IElement& element, UniIdentity& from, const UniIdentity& to)
    {
        if (from == to)
            return;
        if (const auto group = groups.find(from); group != groups.end())
        {
            group->second.erase(element.GetElementId());
            if (group->second.empty())
                groups.erase(group);
        }
        if (to.IsValid())
        {
            Group& group = groups[to];
            group.emplace_hint(group.end(), element.GetElementId(), &element); // new ones have the highest ids
        }
        from = to;
    }

    void ElementIndex::UpdateIdentities(IElement& element)
    {
        const auto entry = m_Entries.find(element.GetElementId());
        if (entry == m_Entries.end() || entry->second.Element.get() != &element)
            return;
        const IElementBasicInformation* const information = element.GetBasicInformation();
        Move(m_ByCategory, element, entry->second.Category, information ? information->GetCategoryUid() : UniIdentity());
        Move(m_ByUniqueIdentity, element, entry->second.UniqueIdentity, element.GetUniqueIdentity());
    }

    ElementIndex::References ElementIndex::CollectReferences(const IElement& element)
    {
        ReferenceCollector collector;
        element.ReportParents(collector);
        const IElementModelShape* const modelShape = element.GetElementModelShape();
        const IGraphicsElementShape* const shape = modelShape ? modelShape->GetGraphicsElementShape() : nullptr;
        std::set<ElementId> shownIds;
        if (shape)
            shape->CollectReferencedElementIds(shownIds);
        for (const ElementId& id : shownIds)
            collector.All.emplace_back(id, GraphicsReference);

        std::ranges::stable_sort(collector.All); // much faster than the other one where most are in order: a system reports thousands
        References references;
        references.reserve(collector.All.size());
        for (const auto& [id, how] : collector.All)
            if (!references.empty() && references.back().first == id)
                references.back().second |= how;
            else if (id.IsValid() && id != element.GetElementId())
                references.emplace_back(id, how);
        return references;
    }

    // Touches only what differs: some elements refer to thousands, and change by one.
    void ElementIndex::SetReferences(const ElementId& id, Entry& entry, References references)
    {
        References gone;
        References come;
        std::ranges::set_difference(entry.ReferredElements, references, std::back_inserter(gone));
        std::ranges::set_difference(references, entry.ReferredElements, std::back_inserter(come));
        for (const auto& [referredId, how] : gone)
        {
            const auto referrers = m_Referrers.find(referredId);
            referrers->second.erase(id);
            if (referrers->second.empty())
                m_Referrers.erase(referrers);
        }
        for (const auto& [referredId, how] : come)
            m_Referrers[referredId][id] = how;
        entry.ReferredElements = std::move(references);
    }

    const std::map<ElementId, int>& ElementIndex::GetReferrers(const ElementId& id)
    {
        std::vector<std::pair<Entry*, References>> touched; // all of them after a document was opened
        for (const ElementId& touchedId : std::exchange(m_TouchedIds, {}))
            if (const auto entry = m_Entries.find(touchedId); entry != m_Entries.end())
                touched.emplace_back(&entry->second, References());
        ForEachInThreads(touched.size(), [&](size_t i) { touched[i].second = CollectReferences(*touched[i].first->Element); });
        for (auto& [entry, references] : touched)
            SetReferences(entry->Element->GetElementId(), *entry, std::move(references));
        static const std::map<ElementId, int> none;
        const auto referrers = m_Referrers.find(id);
        return referrers == m_Referrers.end() ? none : referrers->second;
    }

    void ElementIndex::Clear()
    {
        // Elements may still ask for others while they are destroyed, and find none.
        auto entries = std::exchange(m_Entries, {});
        m_ByCategory.clear();
        m_ByUniqueIdentity.clear();
        m_Referrers.clear();
        m_TouchedIds.clear();

        std::vector<OwnerPtr<IElement>> elements;
        elements.reserve(entries.size());
        for (auto& [id, entry] : entries)
        {
            entry.Element->OnClosing();
            elements.push_back(std::move(entry.Element));
        }
        ForEachInThreads(elements.size(), [&](size_t i) { elements[i].reset(); });
    }
} // namespace zund
