/*
 * Ties an instance to a building storey by keeping the storey's id in the instance's external
 * data. Create attaches such an object under a fixed key and Get finds it again under the same
 * key. A change of the id marks a regeneration id built from the owner element, so that whatever
 * depends on the storey can follow. The storey is only a weak parent: when it is deleted, the id
 * is cleared and the object stays.
 */
#include "TavoModel/MepInstance/MepInstanceBuildingStoreyData.h"

#include "TavoModel/MepElement/ElementRegenData.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/Copying.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepInstanceBuildingStoreyData)

    namespace
    {
        // Create and Get must use the same key, or attached data would not be found.
        constexpr const wchar_t* Key = L"MepInstanceBuildingStoreyData";
    }

    MepInstanceBuildingStoreyData::MepInstanceBuildingStoreyData(IElement* owner, const ElementId& buildingStoreyId)
    {
        m_pOwnerElement = owner;
        m_BuildingStoreyId = buildingStoreyId;
    }

    MepInstanceBuildingStoreyData* MepInstanceBuildingStoreyData::Create(IInstance* pInstance, const ElementId& buildingStoreyId)
    {
        if (!pInstance)
            return Warn(L"pInstance为空");
        IExternalDataComponent* const pExternalDataComponent = pInstance->GetExternalDataComponent();
        if (!pExternalDataComponent)
            return Warn(L"pExternalDataComponent为空");
        auto data = std::make_unique<MepInstanceBuildingStoreyData>(pInstance, buildingStoreyId);
        // Taken before the move, which leaves data empty. The component owns the object from then
        // on, so callers must not delete the returned pointer.
        MepInstanceBuildingStoreyData* const attached = data.get();
        pExternalDataComponent->SetExternalData(Key, std::move(data));
        return attached;
    }

    MepInstanceBuildingStoreyData* MepInstanceBuildingStoreyData::Get(const IInstance* pInstance)
    {
        if (!pInstance)
            return Warn(L"pInstance为空");
        IExternalDataComponent* const pExternalDataComponent = pInstance->GetExternalDataComponent();
        if (!pExternalDataComponent)
            return Warn(L"pExternalDataComponent为空");
        return ObjectCast<MepInstanceBuildingStoreyData>(pExternalDataComponent->GetExternalData(Key));
    }

    void MepInstanceBuildingStoreyData::SetBuildingStoreyId(const ElementId& id)
    {
        AssignField(this, m_BuildingStoreyId, id);
        // Follows the assignment on each call, even if the id is the one already held.
        MarkBuildingStoreyIdRdId();
    }

    RegenDataId MepInstanceBuildingStoreyData::GetBuildingStoreyIdRdId() const
    {
        // The kind is created once and shared by all objects of this class; the owner's element id
        // tells their regeneration ids apart.
        static const int dataKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"BuildingStoreyId", L"MepInstanceBuildingStoreyData");
        return {m_pOwnerElement ? m_pOwnerElement->GetElementId() : ElementId(), dataKind, -1};
    }

    void MepInstanceBuildingStoreyData::MarkBuildingStoreyIdRdId()
    {
        MarkElementRdId(m_pOwnerElement, GetBuildingStoreyIdRdId());
    }

    bool MepInstanceBuildingStoreyData::SetOwnerElement(IElement* element)
    {
        m_pOwnerElement = element;
        return true;
    }

    void MepInstanceBuildingStoreyData::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // Clearing goes through the setter so that dependents are marked as well. With storey 7
        // held and {5, 7} deleted, the id becomes a default one; with {5} nothing happens.
        if (m_BuildingStoreyId.IsValid() && deletedIds.contains(m_BuildingStoreyId))
            SetBuildingStoreyId(ElementId());
    }

    void MepInstanceBuildingStoreyData::ReportParents(IElementParentReporter& reporter) const
    {
        if (m_BuildingStoreyId.IsValid())
            reporter.ReportWeak(m_BuildingStoreyId);
    }

    void MepInstanceBuildingStoreyData::Report(const ICopyContext&, ICopyStrategyReporter& reporter) const
    {
        if (m_pOwnerElement)
            reporter.ReportToKeep(m_pOwnerElement->GetElementId());
        // Reported without a validity test, unlike in ReportParents.
        reporter.ReportToKeep(m_BuildingStoreyId);
    }
} // namespace tavo
