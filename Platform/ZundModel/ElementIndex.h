// The elements of a document and the ways to find them: by id, category, document-unique identity, and by what they refer to.
#pragma once

#include <map>
#include <unordered_map>
#include <unordered_set>

#include "ZundModel/IElement.h"

namespace zund
{
    // How one element refers to another; several at once are normal.
    enum ElementReference : int
    {
        GraphicsReference = 1,    // its model graphics show or use that element
        WeakParentReference = 2,  // it is told when that element goes
        StrongParentReference = 4 // it goes together with that element
    };

    class ElementIndex
    {
    public:
        IElement* Find(const ElementId& id) const;
        std::vector<IElement*> GetAll() const; // by id, as all lists here
        std::vector<IElement*> GetOfCategory(const UniIdentity& category) const { return GetGroup(m_ByCategory, category); }
        IElement* GetUnique(const UniIdentity& identity) const;
        // Those that refer to the element, and how.
        const std::map<ElementId, int>& GetReferrers(const ElementId& id);

        void Reserve(size_t count); // room for further ones
        void Insert(OwnerPtr<IElement> element);
        OwnerPtr<IElement> Take(const ElementId& id);
        void UpdateIdentities(IElement& element);                    // after its category or unique identity changed
        void Touch(const ElementId& id) { m_TouchedIds.insert(id); } // it may refer to others from now on
        void Clear();

    private:
        using References = std::vector<std::pair<ElementId, int>>; // to whom, in their order, and how
        struct Entry
        {
            OwnerPtr<IElement> Element;
            UniIdentity Category;
            UniIdentity UniqueIdentity;
            References ReferredElements;
        };
        using Group = std::map<ElementId, IElement*>;
        using Groups = std::unordered_map<UniIdentity, Group>;

        static std::vector<IElement*> GetGroup(const Groups& groups, const UniIdentity& identity);
        static void Move(Groups& groups, IElement& element, UniIdentity& from, const UniIdentity& to);
        static References CollectReferences(const IElement& element);
        void SetReferences(const ElementId& id, Entry& entry, References references);

        std::unordered_map<ElementId, Entry> m_Entries;
        Groups m_ByCategory;
        Groups m_ByUniqueIdentity;
        std::unordered_map<ElementId, std::map<ElementId, int>> m_Referrers;
        std::unordered_set<ElementId> m_TouchedIds; // their references are read again before the next answer
    };
} // namespace zund
