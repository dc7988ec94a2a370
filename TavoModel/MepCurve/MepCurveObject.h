// What the objects of all kinds of curves have in common: their owner, connectors, system, storey, heights, slope and the data
// that regeneration follows. A kind adds its fields, OwnerElement, ConnectorManager, MepSystemId, BuildingStoreyId and
// CurveSimplifyEnum among them, and what is its own.
#pragma once

#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/MepCurve/MepCurveHeights.h"
#include "TavoModel/MepCurve/MepCurveKind.h"
#include "TavoModel/MepCurve/MepCurveObjectUtils.h"
#include "TavoModel/MepCurve/MepCurveRegenGRepUtils.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepSystem/MepSystemMembers.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/TransactionSteps.h"

namespace tavo
{
    // The fields live in Self and the behaviour here, reached through GetSelf without a virtual
    // call. Setters of persistent fields go through AssignField, and those whose change others
    // depend on also mark a regeneration datum. Heights, slope, connectors and graphics are passed
    // on to helper classes that work on the curve's interfaces. A kind can still override the
    // virtual members, and calls such as GetInsulationId reach its version.
    template <class Self, class Interface>
    class MepCurveObject : public zund::NdbObjectSchematic, public Interface, public MepCurveKind
    {
    public:
        bool SetOwnerElement(zund::IElement* element) override
        {
            if (!element)
                return zund::Warn(L"无效pOwnerElement");
            GetSelf().m_OwnerElement = element;
            // Connectors need the owner too. SetConnectorManager does the same from its side, so
            // owner and manager may be set in either order.
            if (GetSelf().m_ConnectorManager)
                GetSelf().m_ConnectorManager->SetOwnerElement(element);
            return true;
        }
        // The writable overload asks for write access to the field. Code that only reads should go
        // through a const reference or m_OwnerElement.
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        void ReportParents(zund::IElementParentReporter& reporter) const override
        {
            Interface::ReportParents(reporter);
            // These are the ids that UpdateForWeakParentDeletion clears; one added here needs its
            // counterpart there. Kinds without insulation report none, as the inherited
            // GetInsulationId gives an invalid id.
            for (const zund::ElementId& id : {GetMepSystemId(), GetInsulationId(), GetBuildingStoreyId()})
                if (id.IsValid())
                    reporter.ReportWeak(id);
        }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override
        {
            Interface::UpdateForWeakParentDeletion(deletedIds);
            if (deletedIds.contains(GetMepSystemId()))
            {
                // The id is cleared first, so the style is reset on an element that no longer
                // names the deleted system. The setter also marks the change of the system.
                SetMepSystemId(zund::ElementId());
                MepSystemMembers::ResetStyle(GetSelf().m_OwnerElement);
            }
            if (deletedIds.contains(GetInsulationId()))
                SetInsulationId(zund::ElementId());
            if (deletedIds.contains(GetBuildingStoreyId()))
                SetBuildingStoreyId(zund::ElementId());
        }
        bool LastHostQuery() const override { return false; }

        zund::ElementId GetBuildingStoreyId() const override { return GetSelf().m_BuildingStoreyId; }
        bool SetBuildingStoreyId(const zund::ElementId& id) override { return zund::AssignField(this, GetSelf().m_BuildingStoreyId, id); }
        // The curve keeps ownership. The pointer is good only until SetConnectorManager puts
        // another manager in its place.
        IConnectorManager* GetConnectorManager() override { return zund::FieldForWrite(this, GetSelf().m_ConnectorManager).get(); }
        const IConnectorManager* GetConnectorManager() const override { return GetSelf().m_ConnectorManager.get(); }
        bool SetConnectorManager(zund::OwnerPtr<IConnectorManager> manager) override
        {
            // Tested before the old connectors are released, so a refused call leaves the curve
            // joined as it was.
            if (!manager)
                return zund::Warn(L"opConnectorManager指针为空");
            // Must happen while the old manager still exists, since the assignment below replaces
            // it; otherwise neighbours would stay joined to connectors that are gone. The pointer
            // is null when the curve has no manager yet.
            MepCurveObjectUtils::DisconnectAll(GetSelf().m_ConnectorManager.get());
            // A curve that has no owner yet passes it on later, in SetOwnerElement.
            if (GetSelf().m_OwnerElement)
                manager->SetOwnerElement(GetSelf().m_OwnerElement);
            return zund::AssignField(this, GetSelf().m_ConnectorManager, std::move(manager));
        }
        IConnector* AddCurveConnector(const zund::Vector3d& point) override { return MepCurveObjectUtils::AddCurveConnector(this, point); }
        bool RemoveCurveConnector(int32_t connectorId) override { return MepCurveObjectUtils::RemoveCurveConnector(GetConnectorManager(), connectorId); }
        zund::ElementId GetMepSystemId() const override { return GetSelf().m_MepSystemId; }
        bool SetMepSystemId(const zund::ElementId& id) override
        {
            // The result of the assignment is not used: the change is marked and true returned
            // even when the id is the same as before.
            zund::AssignField(this, GetSelf().m_MepSystemId, id);
            MarkMepSystemChangeRdId();
            return true;
        }
        MepCurveSimplifyEnum GetCurveSimplifyEnum() const override { return GetSelf().m_CurveSimplifyEnum; }
        bool SetCurveSimplifyEnum(MepCurveSimplifyEnum value) override { return zund::AssignField(this, GetSelf().m_CurveSimplifyEnum, value); }

        // Heights above the plane that the curve is associated with: of its graphics, and of its axis at the start and the end.
        // Setting those of the graphics redraws them first, since they may be older than an edit of the same transaction.
        double GetBottomHeight() const { return MepCurveHeights::GetBottomHeight(*this); }
        bool SetBottomHeight(double height) { return MepCurveHeights::SetBottomHeight(*this, height); }
        double GetTopHeight() const { return MepCurveHeights::GetTopHeight(*this); }
        bool SetTopHeight(double height) { return MepCurveHeights::SetTopHeight(*this, height); }
        double GetCenterHeight() const { return MepCurveHeights::GetCenterHeight(*this); }
        bool SetCenterHeight(double height) { return MepCurveHeights::SetCenterHeight(*this, height); }
        double GetEndCenterHeight() const { return MepCurveHeights::GetEndCenterHeight(*this); }
        // Measured in space, not in plan: ends that are 3000 apart horizontally and 4000
        // vertically give 5000.
        double GetLength() const { return (this->GetEndPoint() - this->GetStartPoint()).GetLength(); }

        // Only some interfaces have the slope and the change of the system.
        virtual double GetSlope() const { return MepCurveHeights::GetSlope(*this); }
        virtual bool SetSlope(double slope) // moves the end; a vertical curve has no slope
        {
            if (!MepCurveHeights::SetSlope(*this, slope))
                return false;
            // Marked only once the slope was set, so a refused value triggers no regeneration.
            MarkSlopeRdId();
            return true;
        }
        virtual RegenDataId GetSlopeRdId() const { return GetDatum(Datum::Slope); }
        virtual void MarkSlopeRdId() { MarkElementRdId(GetSelf().m_OwnerElement, GetDatum(Datum::Slope)); }
        RegenDataId GetMepSystemChangeRdId() const override { return GetDatum(Datum::MepSystemChange); }
        virtual void MarkMepSystemChangeRdId() { MarkElementRdId(GetSelf().m_OwnerElement, GetDatum(Datum::MepSystemChange)); }

        RegenDataId GetIndependentParameterUpdateRdId() const override { return GetDatum(Datum::IndependentParameterUpdate); }
        void MarkIndependentParameterUpdateRdId() override { MarkElementRdId(GetSelf().m_OwnerElement, GetDatum(Datum::IndependentParameterUpdate)); }
        RegenDataId GetSectionSizeRdId() const override { return GetDatum(Datum::SectionSize); }
        void MarkSectionSizeRdId() override { MarkElementRdId(GetSelf().m_OwnerElement, GetDatum(Datum::SectionSize)); }
        RegenDataId GetPositionRdId() const override { return GetDatum(Datum::Position); }
        RegenDataId GetReferencePlaneRdId() const override { return GetDatum(Datum::ReferencePlane); }
        RegenDataId GetCurveConnectorPositionRdId() const override { return GetDatum(Datum::CurveConnectorPosition); }

        bool RegenGRep() override { return MepCurveRegenGRepUtils::RegenModelGRep(*this, *this); }
        bool AddGraphics(zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points) const override
        {
            // GetBodyDetailLevel is virtual, so each kind decides from which detail on its body is
            // drawn rather than a line.
            return MepCurveRegenGRepUtils::AddSectionAlong(*this, GetBodyDetailLevel(), shape, ids, points);
        }

    protected:
        // For the setters of a kind's sizes. The field must belong to this object, as the
        // assignment is made on its behalf. The size is not checked here, so a kind has to refuse
        // bad values before the call.
        bool AssignSize(double& field, double size)
        {
            // Has to come before the assignment, as the step must begin while the field still
            // holds its old value.
            zund::TransactionSteps::BeforeEdit(this->GetDocument());
            zund::AssignField(this, field, size);
            MarkSectionSizeRdId();
            return true;
        }

    private:
        // The values serve as indexes into the list of names in GetDatum, so both must keep the
        // same order. SectionSize is 1 and picks the second name. A new datum needs an entry at
        // the same place in both.
        enum class Datum
        {
            IndependentParameterUpdate,
            SectionSize,
            Slope,
            MepSystemChange,
            Position,
            ReferencePlane,
            CurveConnectorPosition
        };
        RegenDataId GetDatum(Datum datum) const
        {
            // Made once for each instantiation, on the first call, and shared by all objects of
            // the kind. The class name from the schema goes in with the names, so each kind of
            // curve has its own set.
            static const std::vector<int> s_Kinds =
                CreateDataKinds(GetSelf().GetClassSchema()->GetName(), {L"IndependentParameterUpdate", L"SectionSize", L"Slope", L"MepSystemChange",
                                                                        L"Position", L"ReferencePlane", L"CurveConnectorPosition"});
            // The kind says which datum is meant and the owner element whose it is, so two curves
            // of one kind don't trigger each other.
            return GetElementRdId(GetSelf().m_OwnerElement, s_Kinds[static_cast<size_t>(datum)]);
        }
        // Valid only when Self derives from this template with itself as the first argument; any
        // other Self would make the cast undefined.
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
