// The connectors of one element. On every curve, connector 0 is its start and connector 1 its end. An id is never given twice.
#pragma once

#include <utility>

#include "TavoModelInterface/IConnector.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Owns the connectors of its element but not the element, which it knows by a plain pointer.
    // The list, the owner and the next number are persisted properties, so numbering goes on where
    // it stopped.
    class ConnectorManager final : public zund::NdbObjectSchematic, public IConnectorManager
    {
        ZUND_PERSISTED(tavo::ConnectorManager, zund::NdbObjectSchematic, "AE19636B - 0537 - 4A0D - B18B - 8792F7D50707", IConnectorManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<IConnector>>, Connectors)
        ZUND_PROPERTY(int32_t, NextConnectorId, 0)

    public:
        bool IsComplete() const override; // both ends of a curve, and a place
        // Takes over the connector and gives it the owner and the next number. The owner must have
        // been set before.
        bool AddConnector(zund::OwnerPtr<IConnector> connector);
        // Refuses 0 and 1, elements that are not curves, and connectors of another type than
        // Curve.
        bool RemoveCurveConnector(int32_t connectorId); // only one along a curve

        // Null is refused, so an owner can be replaced but not taken away.
        bool SetOwnerElement(zund::IElement* element) override;
        // Goes through FieldForWrite, unlike the const overload; code that just reads should use
        // the const one.
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        // Gives the list itself for changing. What is put in here directly skips AddConnector and
        // gets neither owner nor number.
        std::vector<zund::OwnerPtr<IConnector>>& GetConnectorsFW() override { return zund::FieldForWrite(this, m_Connectors); }
        const std::vector<zund::OwnerPtr<IConnector>>& GetConnectors() const override { return m_Connectors; }

        // Of several at the same distance, the one that was added first.
        const IConnector* GetConnectorById(int32_t id) const override;
        // Considers connectors of type End, which on a fitting or device are all of them. Null if
        // there is none.
        const IConnector* GetNearestEndConnector(const zund::Vector3d& point) const override;
        const IConnector* GetFarthestEndConnector(const zund::Vector3d& point) const override;
        const IConnector* GetNearestConnector(const zund::Vector3d& point, const zund::ILinkElementProxy* proxy) const override;
        // Compares the places that the connectors have in the given view, which may differ from
        // those in the model.
        const IConnector* GetNearestConnectorInModelView(const zund::Vector3d& point, const zund::IModelView* view) const override;
        const IConnector* GetFarthestConnector(const zund::Vector3d& point) const override;
        // The overloads for writing repeat the const search and drop the const from its result.
        // Without std::as_const such a method would call itself without end.
        IConnector* GetConnectorById(int32_t id) override { return ForChange(std::as_const(*this).GetConnectorById(id)); }
        IConnector* GetNearestEndConnector(const zund::Vector3d& point) override { return ForChange(std::as_const(*this).GetNearestEndConnector(point)); }
        IConnector* GetFarthestEndConnector(const zund::Vector3d& point) override { return ForChange(std::as_const(*this).GetFarthestEndConnector(point)); }
        IConnector* GetNearestConnector(const zund::Vector3d& point, const zund::ILinkElementProxy* proxy) override
        {
            return ForChange(std::as_const(*this).GetNearestConnector(point, proxy));
        }
        IConnector* GetNearestConnectorInModelView(const zund::Vector3d& point, const zund::IModelView* view) override
        {
            return ForChange(std::as_const(*this).GetNearestConnectorInModelView(point, view));
        }
        IConnector* GetFarthestConnector(const zund::Vector3d& point) override { return ForChange(std::as_const(*this).GetFarthestConnector(point)); }

        // Passes the deleted ids on to the connectors, which then let go of what they refer to.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;

        // What the element's calculators read to follow its connections.
        RegenDataId GetConnectedRdId() const override;
        // Marks the id that GetConnectedRdId returns, so that calculators reading it run again.
        // Disconnecting has an id of its own.
        bool MarkConnectedRdId() override;
        RegenDataId GetDisConnectedRdId() const override;
        bool MarkDisConnectedRdId() override;

    private:
        // Dropping const is allowed because the connectors are held as non-const objects, and the
        // callers are themselves non-const methods.
        static IConnector* ForChange(const IConnector* connector) { return const_cast<IConnector*>(connector); }
        RegenDataId GetRdId(int dataKind) const;
        bool Mark(const RegenDataId& id) const;
    };
} // namespace tavo
