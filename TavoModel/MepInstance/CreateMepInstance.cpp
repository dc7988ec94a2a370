/*
 * Builds an instance from its type in a fixed order: create it, guard it, give it its identity,
 * hand over the data, then place it and add view shape and storey. The same plane id serves both
 * the placement and the storey data. The instance is returned once the guard has been told that
 * all steps are done.
 */
#include "TavoModel/MepInstance/CreateMepInstance.h"

#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepInstance/MepInstanceViewSpecificShapeComponent.h"
#include "TavoModelInterface/IMepInstanceBuildingStoreyData.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoKeys.h"

using namespace zund;

namespace tavo
{
    IInstance* CreateMepInstance(const MepInstanceInput& input, const std::wstring& name, const UniIdentity& implementationUid, OwnerPtr<IMepInstance> data)
    {
        if (!input.Document)
            return Warn(L"pDoc为空");
        auto* const pInstanceType = ObjectCast<IInstanceType>(input.Document->GetElement(input.InstanceTypeId));
        if (!pInstanceType)
            return Warn(L"pInstanceType为空");
        IInstance* const pInstance = pInstanceType->CreateInstance(name, input.CreationFlag, input.CreationOption, false);
        if (!pInstance)
            return Warn(L"pInstance为空");
        CreationGuard guard(pInstance);
        // Without a valid category in the input, the instance keeps the one it was created with.
        if (input.CategoryUid.IsValid())
            pInstance->GetBasicInformation()->SetCategoryUid(input.CategoryUid);
        pInstance->GetBasicInformation()->SetImplementationUid(implementationUid);
        // Owner and name must be set before the data is moved into the external data component,
        // since the pointer is empty afterwards. The name is that of the type; the name argument
        // goes to the instance itself.
        data->SetOwnerElement(pInstance);
        data->SetName(pInstanceType->GetBasicInformation()->GetName());
        pInstance->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepInstance, std::move(data));
        if (!MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(pInstance, input.AssociatedPlaneId, input.Offset, input.Position))
            return Warn(L"PositionBehavior创建失败");
        pInstance->GetElementStatus()->SetStatusFlag(input.StatusFlag);
        pInstance->SetElementViewSpecificShapeComponent(std::make_unique<MepInstanceViewSpecificShapeComponent>());
        IMepInstanceBuildingStoreyData::Create(pInstance, input.AssociatedPlaneId);
        guard.Complete();
        return pInstance;
    }
} // namespace tavo
