/*
 * Creates a group and fits it with this product's copy component and, if asked, the panel
 * components. The type id decides the way: an invalid one makes a group from the members together
 * with a new type, a valid one places another group of that type.
 */
#include "TavoModel/TavoGroup/TavoGroup.h"

#include "TavoModel/TavoGroup/GroupComponents.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    IGroup* TavoGroup::Create(IDocument* document, const IModelView* view, const std::wstring& name, ElementId& groupTypeId,
                              const std::set<ElementId>& memberIds, const std::wstring& typeName, bool hasPanel)
    {
        if (!document)
            return Warn(L"pDoc为空!");
        if (!view)
            return Warn(L"pModelView为空!");
        const bool isNew = !groupTypeId.IsValid();
        // With an existing type, name, memberIds and typeName are not used.
        IGroup* const pGroup = isNew ? IGroup::Create(document, view, name, memberIds, nullptr) : IGroup::Create(document, view, groupTypeId, nullptr);
        if (!pGroup)
            return isNew ? Warn(L"pGroup为空") : Refusal();
        if (IGroupType* const type = isNew ? ObjectCast<IGroupType>(pGroup->GetBasicInformation()->GetTypeElement()) : nullptr)
        {
            type->GetBasicInformation()->SetName(typeName);
            // Handed back to the caller, who can pass it in again to place the same type.
            groupTypeId = type->GetElementId();
        }
        pGroup->SetGroupFlag(false);
        pGroup->SetElementCopyPasteComponent(std::make_unique<GroupCopyPasteComponent>());
        if (hasPanel)
        {
            pGroup->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<GroupParametersCustomizer>());
            pGroup->GetElementParameters()->SetParameterGroupOverride(std::make_unique<GroupParameterGroupBehavior>());
        }
        return pGroup;
    }
} // namespace tavo
