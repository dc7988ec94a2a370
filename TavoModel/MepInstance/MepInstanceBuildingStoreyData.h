/*
 * Declares the persisted object that holds an instance's storey id together with a plain pointer
 * to its owner element. Callers reach it through the static Create and Get, and the rest serves
 * regeneration, deletion of parents and copying. The owner pointer has to be set, by constructor
 * or SetOwnerElement, before the regeneration id can name the right element.
 */
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/IMepInstanceBuildingStoreyData.h"

namespace tavo
{
    class MepInstanceBuildingStoreyData final : public zund::NdbObjectSchematic, public MepExternalData, public IMepInstanceBuildingStoreyData
    {
        ZUND_PERSISTED(tavo::MepInstanceBuildingStoreyData, zund::NdbObjectSchematic, "1D42FC8B - 17F4 - 4976 - ACC0 - FBDA8FB5E576", MepExternalData)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, BuildingStoreyId)

    public:
        // Leaves the owner null, so SetOwnerElement has to follow; until then the regeneration id
        // carries a default element id.
        MepInstanceBuildingStoreyData() = default;
        MepInstanceBuildingStoreyData(zund::IElement* owner, const zund::ElementId& buildingStoreyId);
        static MepInstanceBuildingStoreyData* Create(zund::IInstance* pInstance, const zund::ElementId& buildingStoreyId);
        static MepInstanceBuildingStoreyData* Get(const zund::IInstance* pInstance);

        void SetBuildingStoreyId(const zund::ElementId& id) override;
        zund::ElementId GetBuildingStoreyId() const override { return m_BuildingStoreyId; }
        RegenDataId GetBuildingStoreyIdRdId() const override;
        void MarkBuildingStoreyIdRdId() override;

        // Replaces the pointer without marking anything, and accepts null.
        bool SetOwnerElement(zund::IElement* element) override;
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
    };
} // namespace tavo
