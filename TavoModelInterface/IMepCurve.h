// Pipes, ducts, cable trays, conduits, wires, coil pipes and insulations: what runs along a line. Where it runs is
// stored in the position of its element alone.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/IRoutingPreferenceManager.h"

namespace tavo
{
    class IMepCurveType;

    // A kind must supply its storey, connectors, system, discipline and regeneration ids, and
    // overrides sizes and alignments only where it has them. Callers can therefore ask any curve
    // for any size without knowing its kind. End points, plane and offset work from the element's
    // position without further code in the kind.
    class IMepCurve : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IMepCurve, IMepGenericElement)
        virtual zund::ElementId GetBuildingStoreyId() const = 0;
        virtual bool SetBuildingStoreyId(const zund::ElementId& id) = 0;
        virtual IConnectorManager* GetConnectorManager() = 0; // for changing it
        // May be null: the base versions of ReportParents and UpdateForWeakParentDeletion check
        // for it, and other callers should too.
        virtual const IConnectorManager* GetConnectorManager() const = 0;
        // The owning pointer is taken by value, so the caller gives the manager away with the
        // call, whatever the result.
        virtual bool SetConnectorManager(zund::OwnerPtr<IConnectorManager> manager) = 0;

        // World points. A length that no curve may have is refused.
        virtual zund::Vector3d GetStartPoint() const;
        // Keeps the stored end, so the length checked is that from the new start to the old end.
        virtual bool SetStartPoint(const zund::Vector3d& start);
        // Use this to move both ends. Two single calls pass through a line in between that is
        // checked by itself: taking a curve from 0..10 to 10..20 by setting the start first would
        // ask for a line from 10 to 10, of length 0.
        virtual bool SetStartAndEndPoint(const zund::Vector3d& start, const zund::Vector3d& end);
        virtual zund::Vector3d GetEndPoint() const;
        virtual bool SetEndPoint(const zund::Vector3d& end);

        // The curve keeps its offsets, and so moves with a new plane.
        virtual zund::ElementId GetAssociatedPlaneId() const;
        virtual bool SetAssociatedPlaneId(const zund::ElementId& id);
        virtual double GetBottomOffset() const;
        virtual bool SetBottomOffset(double offset);

        // Each kind has its own sizes.
        virtual double GetDiameter() const { return 0; }
        // False from these defaults means that the kind has no such size and nothing was stored.
        // Likewise a size of 0 from a default getter is no measurement.
        virtual bool SetDiameter(double) { return false; }
        virtual double GetTrachealPipeDiameter() const { return 0; }
        virtual bool SetTrachealPipeDiameter(double) { return false; }
        virtual double GetFluidPipeDiameter() const { return 0; }
        virtual bool SetFluidPipeDiameter(double) { return false; }
        virtual double GetWidth() const { return 0; }
        virtual bool SetWidth(double) { return false; }
        virtual double GetHeight() const { return 0; }
        virtual bool SetHeight(double) { return false; }

        // Looked up from the type id at each call and not kept, so after a successful SetTypeId
        // the next call follows the new type. The result can be null.
        virtual IMepCurveType* GetMepCurveType();
        virtual const IMepCurveType* GetMepCurveType() const;
        virtual zund::ElementId GetMepSystemId() const = 0;
        virtual MEPDisciplineId GetMepDiscipline() const = 0;
        // An empty id unless a kind overrides it.
        virtual zund::ElementId GetPipeSegmentId() const { return {}; }
        // For kinds that do not override the alignments these are fixed: the getters say Centre
        // and Middle and the setters refuse every value, even the current one.
        virtual HorizontalAlignment GetHorizontalAlignment() const { return HorizontalAlignment::Centre; }
        virtual bool SetHorizontalAlignment(HorizontalAlignment) { return false; }
        virtual VerticalAlignment GetVerticalAlignment() const { return VerticalAlignment::Middle; }
        virtual bool SetVerticalAlignment(VerticalAlignment) { return false; }
        // The id and its marker belong together: one names the data, the other reports it as
        // changed.
        virtual RegenDataId GetIndependentParameterUpdateRdId() const = 0;
        virtual void MarkIndependentParameterUpdateRdId() = 0;
        virtual IConnector* AddCurveConnector(const zund::Vector3d& point) = 0;
        virtual bool RemoveCurveConnector(int32_t connectorId) = 0;
        virtual RegenDataId GetSectionSizeRdId() const = 0;
        virtual void MarkSectionSizeRdId() = 0;
        // Has no marker beside it. The base SetStartAndEndPoint marks the id of the element's
        // position itself once the new line is stored.
        virtual RegenDataId GetPositionRdId() const = 0;
        virtual RegenDataId GetReferencePlaneRdId() const = 0;
        virtual bool SetCurveSimplifyEnum(MepCurveSimplifyEnum value) = 0;
        virtual MepCurveSimplifyEnum GetCurveSimplifyEnum() const = 0;

        // Every kind calls these first: they are what keeps connections right when an element is deleted.
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
    };

    // Data that sits on a type element and is reached from a curve through GetMepCurveType. Its
    // routing answers come from the preference manager; where that is null, they are Tee, false or
    // an empty id instead of a failure.
    class IMepCurveType : public IMepGenericElementType
    {
    public:
        ZUND_OBJECT(tavo::IMepCurveType, IMepGenericElementType)
        virtual IRoutingPreferenceManager* GetRoutingPreferenceManager() = 0; // null for wires
        virtual const IRoutingPreferenceManager* GetRoutingPreferenceManager() const = 0;
        virtual PreferredJunctionType GetPreferredJunctionType() const;
        virtual bool SetPreferredJunctionType(PreferredJunctionType type);
        // As with the sizes of a curve, 0 and a refusing setter stand for a kind without
        // roughness.
        virtual double GetRoughness() const { return 0; }
        virtual bool SetRoughness(double) { return false; }
        virtual int32_t GetSectionType() const = 0;

        // The part getters differ only in the rule group they ask, and pass the conditions on as
        // they are. A further one needs a declaration here, an enumerator for its group and a
        // TAVO_PART_TYPE line in the source file.
        virtual zund::ElementId GetElbowTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetTeeTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetTapTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetTransitionTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetCrossTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetCapTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetVerticalInsideElbowsTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetVerticalOutsideElbowsTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetVerticalLateralJunctionsTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetVerticalLeftLateralElbowsTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetVerticalRightLateralElbowsTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetVerticalDownwardJunctionsTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetVerticalUpwardJunctionsTypeId(const RoutingConditions& conditions) const;
        virtual zund::ElementId GetUnionTypeId(const RoutingConditions& conditions) const;
        virtual zund::UniIdentity GetProjectSettingRecordId() const = 0;
        virtual bool SetProjectSettingRecordId(const zund::UniIdentity& id) = 0;

        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;

    private:
        // The one way from the part getters to the preferences. It is not virtual: a kind can
        // replace a single getter, but not this step.
        zund::ElementId GetPartId(RoutingPreferenceRuleGroupType group, const RoutingConditions& conditions) const;
    };

    // A curve in its own right, with position, type and connectors, that also names a host curve
    // by id. The inherited ReportParents and UpdateForWeakParentDeletion do not touch that id, so
    // a class that stores it has to deal with it in its own overrides, after calling the base.
    class IInsulationLiningBase : public IMepCurve
    {
    public:
        ZUND_OBJECT(tavo::IInsulationLiningBase, IMepCurve)
        virtual zund::ElementId GetHostCurveId() const = 0;
        virtual bool SetHostCurveId(const zund::ElementId& id) = 0;
        virtual double GetThickness() const = 0;
        virtual bool SetThickness(double thickness) = 0;
        // Separate from the section size id, so a change of thickness can be marked by itself.
        virtual RegenDataId GetThicknessRdId() const = 0;
        virtual void MarkThicknessRdId() = 0;
        virtual std::wstring GetInsulationSize() const = 0;
    };
} // namespace tavo
