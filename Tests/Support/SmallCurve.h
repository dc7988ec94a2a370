// A small curve element for tests: a line on a level with what all kinds of curves share, and nothing of its own.
#pragma once

#include "TavoModel/MepCurve/MepCurveKind.h"
#include "TavoModelInterface/IMepCurve.h"

namespace sample
{
    // The type of a small curve, stored as external data of a generic type element. Its section
    // type is the one setting that tests choose; the rest of the interface gets fixed answers.
    class SmallCurveType : public zund::NdbObjectSchematic, public tavo::IMepCurveType
    {
        // This identifier and the one of SmallCurve differ only in their last digit and have to
        // stay distinct.
        ZUND_PERSISTED(sample::SmallCurveType, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F32", tavo::IMepCurveType)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(tavo::SectionType, SectionType, tavo::SectionType::Round)

    public:
        // Returns the id of the new type element, which is what SetTypeId of a curve takes.
        static zund::ElementId Create(zund::IDocument* document, tavo::SectionType sectionType);

        // The assignment comes first and the comma then yields true, so setting null succeeds too.
        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        // Small curves have no routing preferences; whoever asks for the manager has to cope with
        // null.
        tavo::IRoutingPreferenceManager* GetRoutingPreferenceManager() override { return nullptr; }
        const tavo::IRoutingPreferenceManager* GetRoutingPreferenceManager() const override { return nullptr; }
        int32_t GetSectionType() const override { return static_cast<int32_t>(m_SectionType); }
        zund::UniIdentity GetProjectSettingRecordId() const override { return {}; }
        // Refuses every id and stores nothing, so the getter above keeps returning a default one.
        bool SetProjectSettingRecordId(const zund::UniIdentity&) override { return false; }
    };

    // The curve itself, held as the external object of a generic element. Its setters store
    // through AssignField, except SetOwnerElement, which assigns the pointer directly and passes
    // it on to the connectors.
    class SmallCurve : public zund::NdbObjectSchematic, public tavo::IMepCurve, public tavo::MepCurveKind
    {
        ZUND_PERSISTED(sample::SmallCurve, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F31", tavo::IMepCurve)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, BuildingStoreyId)
        ZUND_PROPERTY(zund::OwnerPtr<tavo::IConnectorManager>, ConnectorManager)
        ZUND_PROPERTY(tavo::MepCurveSimplifyEnum, CurveSimplify, tavo::MepCurveSimplifyEnum())
        ZUND_PROPERTY(tavo::ConnectorDomain, ConnectorDomain, tavo::ConnectorDomain::Piping)
        ZUND_PROPERTY(ElementId, MepSystemId)

    public:
        // Without the last two arguments this gives a round piping curve. It starts no transaction
        // itself, unlike AddPipe of PipeDocument.
        static SmallCurve* Create(zund::IDocument* document, const zund::ElementId& planeId, const zund::Vector3d& start, const zund::Vector3d& end,
                                  tavo::ConnectorDomain domain = tavo::ConnectorDomain::Piping, tavo::SectionType sectionType = tavo::SectionType::Round);
        // Null if the element isn't a generic one, or if it carries an external object of another
        // class.
        static SmallCurve* Get(const zund::IDocument* document, const zund::ElementId& elementId);

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        bool LastHostQuery() const override { return false; }

        zund::ElementId GetBuildingStoreyId() const override { return m_BuildingStoreyId; }
        bool SetBuildingStoreyId(const zund::ElementId& id) override;
        tavo::IConnectorManager* GetConnectorManager() override;
        // Returns the pointer as it stands and may be null, while the overload that isn't const
        // goes through FieldForWrite.
        const tavo::IConnectorManager* GetConnectorManager() const override { return m_ConnectorManager.get(); }
        bool SetConnectorManager(zund::OwnerPtr<tavo::IConnectorManager> manager) override;
        tavo::ConnectorDomain GetConnectorDomain() const override { return m_ConnectorDomain; }
        zund::ElementId GetMepSystemId() const override { return m_MepSystemId; }
        bool SetMepSystemId(const zund::ElementId& id) override;
        std::optional<zund::Vector3d> GetSectionUp() const override; // of one that isn't round: up
        // Builds no graphics and reports false, so tests can't rely on a shape of this curve.
        bool RegenGRep() override { return false; }
        // The three sizes are constants and don't depend on the section type: a round curve also
        // reports a width of 400 and a height of 200. The section type tells which of them count.
        double GetDiameter() const override { return 100; }
        double GetWidth() const override { return 400; }
        double GetHeight() const override { return 200; }
        tavo::MEPDisciplineId GetMepDiscipline() const override { return {}; }
        // The id is built anew on each call from the element id and this name. The Mark method
        // below asks this getter, so the id that is marked is the same one that others get from
        // here.
        RegenDataId GetIndependentParameterUpdateRdId() const override { return MakeRdId(L"IndependentParameterUpdate"); }
        void MarkIndependentParameterUpdateRdId() override { Mark(GetIndependentParameterUpdateRdId()); }
        // The result is owned by the connector manager and not by the caller.
        tavo::IConnector* AddCurveConnector(const zund::Vector3d& point) override;
        bool RemoveCurveConnector(int32_t connectorId) override;
        RegenDataId GetSectionSizeRdId() const override { return MakeRdId(L"SectionSize"); }
        void MarkSectionSizeRdId() override { Mark(GetSectionSizeRdId()); }
        // This id and the one for the reference plane are only handed out; the class has no method
        // of its own that marks them.
        RegenDataId GetPositionRdId() const override { return MakeRdId(L"Position"); }
        RegenDataId GetReferencePlaneRdId() const override { return MakeRdId(L"ReferencePlane"); }
        bool SetCurveSimplifyEnum(tavo::MepCurveSimplifyEnum value) override;
        tavo::MepCurveSimplifyEnum GetCurveSimplifyEnum() const override { return m_CurveSimplify; }

    private:
        // The name is what tells the ids of one curve apart, so each getter needs a different one.
        RegenDataId MakeRdId(const wchar_t* name) const;
        void Mark(const RegenDataId& id) const;
    };
} // namespace sample
