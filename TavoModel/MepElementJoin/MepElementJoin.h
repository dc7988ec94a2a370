/*
 * Holds connections that cross from a document into a linked one, as two kinds of persisted
 * objects: the joins, and a manager that finds them by element. Both sit inside a generic element
 * and reach their document through it, so they need their owner element set before they are of
 * use. The joins are the source of truth about their ends, and the manager's map is an index over
 * them that has to be kept in step.
 */
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElementJoin.h"
#include "TavoModelInterface/Records.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // One connection, given by an element and a connector at each end. Create demands a proxy for
    // at least one end, and the manager's lookups accept the ends in either order.
    class MepElementJoin final : public zund::NdbObjectSchematic, public IMepElementJoin
    {
        ZUND_PERSISTED(tavo::MepElementJoin, zund::NdbObjectSchematic, "F6B95936 - 7615 - 490F - AB72 - A4499866B1C4", IMepElementJoin)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, FirstElementId)
        ZUND_PROPERTY(int32_t, FirstConnectorId, 0)
        ZUND_PROPERTY(ElementId, SecondElementId) // the proxy of the linked element
        ZUND_PROPERTY(int32_t, SecondConnectorId, 0)

    public:
        // The join isn't found by the manager's lookups until its owner element's id has been
        // passed to Add.
        static MepElementJoin* Create(const MepElementJoinInput& input);

        zund::ElementId GetOwnerElementId() const override { return m_pOwnerElement ? m_pOwnerElement->GetElementId() : zund::ElementId(); }
        zund::ElementId GetFirstElementId() const override { return m_FirstElementId; }
        // Changes the join alone. The manager still files it under the former element, so call its
        // Delete before changing an end and Add afterwards.
        void SetFirstElementId(const zund::ElementId& id) override { zund::AssignField(this, m_FirstElementId, id); }
        int32_t GetFirstConnectorId() const override { return m_FirstConnectorId; }
        void SetFirstConnectorId(int32_t id) override { zund::AssignField(this, m_FirstConnectorId, id); }
        zund::ElementId GetSecondElementId() const override { return m_SecondElementId; }
        void SetSecondElementId(const zund::ElementId& id) override { zund::AssignField(this, m_SecondElementId, id); }
        int32_t GetSecondConnectorId() const override { return m_SecondConnectorId; }
        void SetSecondConnectorId(int32_t id) override { zund::AssignField(this, m_SecondConnectorId, id); }

        bool SetOwnerElement(zund::IElement* element) override { return SetOwner(m_pOwnerElement, element); }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        // Nothing to tidy: the ends are strong parents, so the join doesn't outlive them.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter& reporter) const override; // goes with either end
        bool LastHostQuery() const override { return true; }
    };

    // Answers lookups by element without going through all joins of the document. An element may
    // have several joins, one connector each or more, hence a set of ids per element.
    class MepElementJoinManager final : public zund::NdbObjectSchematic, public IMepElementJoinManager
    {
        using JoinIds = zund::NdbMap<zund::ElementId, TavoNdbElementIdSet>;
        ZUND_PERSISTED(tavo::MepElementJoinManager, zund::NdbObjectSchematic, "3349443D - 90C8 - 45D1 - 8A04 - 4AD3EB9A0141", IMepElementJoinManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::ElementId,TavoNdbElementIdSet>", JoinIds, ElementJoinMap) // by each of the two elements; no set is empty

    public:
        static IMepElementJoinManager* Create(MepElementJoinManagerInput input);
        static IMepElementJoinManager* Get(const zund::IDocument* document);

        void Add(const zund::ElementId& joinId) override;
        void Delete(const zund::ElementId& joinId) override;
        std::set<zund::ElementId> GetMepElementJoinIds(const zund::ElementId& elementId) const override;
        // Finds the join of exactly these two ends, even if the linked element no longer exists.
        IMepElementJoin* GetMepElementJoin(const zund::ElementId& firstElementId, int32_t firstConnectorId, const zund::ElementId& secondElementId,
                                           int32_t secondConnectorId) const override;
        // Finds what a connector is joined to at present, so it passes over joins whose linked
        // element is gone.
        IMepElementJoin* GetMepElementJoin(const zund::ElementId& elementId, int32_t connectorId) const override;
        // The end opposite to the given one, or a default pair if the connector has no join.
        std::pair<zund::ElementId, int32_t> GetJoinedElementIdAndConnectorId(const zund::ElementId& elementId, int32_t connectorId) const override;

        bool SetOwnerElement(zund::IElement* element) override { return SetOwner(m_OwnerElement, element); }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        // Works from the deleted ids alone, unlike Delete, which has to ask the join for its ends.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }

    private:
        // Takes the id of a join, whereas the public overloads take ids of elements.
        IMepElementJoin* GetMepElementJoin(const zund::ElementId& joinId) const;
    };
} // namespace tavo
