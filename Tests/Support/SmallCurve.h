// A small curve element for tests: a line on a level with what all kinds of curves share, and nothing of its own.
#pragma once

#include "TavoModelInterface/IMepCurve.h"

namespace sample
{
    class SmallCurve : public zund::NdbObjectSchematic, public tavo::IMepCurve
    {
        ZUND_PERSISTED(sample::SmallCurve, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F31", tavo::IMepCurve)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::ElementId, BuildingStoreyId)
        ZUND_PROPERTY(zund::OwnerPtr<tavo::IConnectorManager>, ConnectorManager)
        ZUND_PROPERTY(tavo::MepCurveSimplifyEnum, CurveSimplify, tavo::MepCurveSimplifyEnum())

    public:
        static SmallCurve* Create(zund::IDocument* document, const zund::ElementId& planeId, const zund::Vector3d& start, const zund::Vector3d& end);
        static SmallCurve* Get(const zund::IDocument* document, const zund::ElementId& elementId);

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        bool LastHostQuery() const override { return false; }

        zund::ElementId GetBuildingStoreyId() const override { return m_BuildingStoreyId; }
        bool SetBuildingStoreyId(const zund::ElementId& id) override;
        tavo::IConnectorManager* GetConnectorManager() override;
        const tavo::IConnectorManager* GetConnectorManager() const override { return m_ConnectorManager.get(); }
        bool SetConnectorManager(zund::OwnerPtr<tavo::IConnectorManager> manager) override;
        zund::ElementId GetMepSystemId() const override { return {}; }
        tavo::MEPDisciplineId GetMepDiscipline() const override { return {}; }
        RegenDataId GetIndependentParameterUpdateRdId() const override { return MakeRdId(L"IndependentParameterUpdate"); }
        void MarkIndependentParameterUpdateRdId() override { Mark(GetIndependentParameterUpdateRdId()); }
        tavo::IConnector* AddCurveConnector(const zund::Vector3d&) override { return nullptr; }
        bool RemoveCurveConnector(int32_t) override { return false; }
        RegenDataId GetSectionSizeRdId() const override { return MakeRdId(L"SectionSize"); }
        void MarkSectionSizeRdId() override { Mark(GetSectionSizeRdId()); }
        RegenDataId GetPositionRdId() const override { return MakeRdId(L"Position"); }
        RegenDataId GetReferencePlaneRdId() const override { return MakeRdId(L"ReferencePlane"); }
        bool SetCurveSimplifyEnum(tavo::MepCurveSimplifyEnum value) override;
        tavo::MepCurveSimplifyEnum GetCurveSimplifyEnum() const override { return m_CurveSimplify; }

    private:
        RegenDataId MakeRdId(const wchar_t* name) const;
        void Mark(const RegenDataId& id) const;
    };
} // namespace sample
