// What elements of earlier versions are made of, beside their parameters: their types' panels, the data of openings, the looks of
// texts on curves, and the shapes that cable trays share.
#include "TavoModel/CableTray/CableTray.h"
#include "TavoModel/Device/MepDeviceType.h"
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModel/MepAnnotationText/TavoAnnotationRichTextBehavior.h"
#include "TavoModel/PipingFitting/MepFittingTypeObject.h"
#include "TavoModel/ProvisionOpening/MepProvisionOpeningNew.h"
#include "TavoModel/ProvisionOpening/MepProvisionOpening_Deprecated.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/Family.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Categories = TavoCategoryUniIdentities;
        using Converter = TavoAndZundElementConverter;

        // Walks from the element to its instance data, from there to the type data, and from there
        // to the instance type that carries it. Each link that may be absent has its own warning
        // text, so the log tells where the chain broke. GetTypes tests the result and leaves out
        // an element that leads nowhere.
        IInstanceType* GetInstanceType(IElement* element)
        {
            const IMepInstance* const pMepInstance = Converter::ToMepInstance(element);
            if (!pMepInstance)
                return Warn(L"pMepInstance为空");
            IMepInstanceType* const pMepInstanceType = pMepInstance->GetMepInstanceType();
            if (!pMepInstanceType)
                return Warn(L"pMepInstanceType为空");
            IInstanceType* const pFamily = pMepInstanceType->GetInstanceType();
            return pFamily ? pFamily : Warn(L"pFamily为空");
        }

        // Those of the category and of its instances, each once.
        std::set<IInstanceType*> GetTypes(const IDocument& document, const UniIdentity& category)
        {
            // A set, because one type is often reached more than once: a type that the category
            // query finds and that three instances use comes up four times, yet is upgraded once.
            // It is ordered by pointer, so callers must not rely on the order of the types.
            std::set<IInstanceType*> types;
            // Of the category's own types, only instance types that carry our external data count;
            // others of the same category are passed over.
            for (IType* const type : TavoDocumentUtils::GetTypesByCategory(&document, category))
                if (auto* const instanceType = ObjectCast<IInstanceType>(type);
                    instanceType && type->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepInstanceType))
                    types.insert(instanceType);
            // Second way in, through the placed elements: a type that the loop above did not take
            // is still found when an instance leads to it.
            for (IElement* const element : TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, category))
                if (IInstanceType* const type = GetInstanceType(element))
                    types.insert(type);
            return types;
        }

        // They were devices before, and lose what only devices have.
        void UpgradeOpening(IInstance& instance)
        {
            // The instance is converted in place rather than replaced by a new element, so it
            // stays the same element in the document while its identity, components and data
            // change.
            instance.GetBasicInformation()->SetImplementationUid(IMepProvisionOpeningNew::GetImplementationUid());
            instance.GetElementParameters()->SetElementParametersCustomizer(nullptr);
            instance.GetElementParameters()->SetParameterGroupOverride(nullptr);
            instance.SetInstanceUpdateCustomProcessor(nullptr);
            instance.SetElementTransformationComponent(std::make_unique<InstanceTransformationComponent>());
            instance.SetElementPositionPoints(nullptr);
            // The owner has to be set before the data is handed over: after the move this pointer
            // is empty and the instance's external data owns the object.
            auto opening = std::make_unique<MepProvisionOpeningNew>();
            opening->SetOwnerElement(&instance);
            instance.GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepInstance, std::move(opening));
        }
    } // namespace

    void DocUpgradeDeviceTypeParametersCustomizer(IDocument& document)
    {
        for (const IInstanceType* const type : GetTypes(document, Categories::BICU_HVAC_AIR_TERMINAL))
        {
            // Embedded parameters are deleted by their numeric id, not by their unique one, so the
            // id is looked up from the definition first.
            const int sizeId = IParameterDefinitionLibrary::GetIdOfUid(GetParamDef_EndTuyereSizeParameter()->GetUid());
            type->GetElementParameters()->DeleteEmbeddedParameter(sizeId); // computed now
            MepDeviceType::AttachPanel(*type);
        }
    }

    void DocUpgradeFittingTypeParametersCustomizer7(IDocument& document)
    {
        // Each type gets a customizer of its own, since the component takes ownership of it. A
        // type reached through two of the categories just receives a second one in place of the
        // first.
        for (const UniIdentity& category :
             {Categories::BICU_PIPE_FITTING, Categories::BICU_HVAC_DUCT_FITTING, Categories::BICU_CONDUIT_FITTING, Categories::BICU_CABLETRAY_FITTING})
            for (const IInstanceType* const type : GetTypes(document, category))
                type->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<FittingTypeParametersCustomizer>());
    }

    void DocUpgradeDrawingAnnotationTextViewSpecificShapeComponent(IDocument& document)
    {
        // Elements of the category that aren't generic elements are skipped without a warning.
        for (IElement* const element :
             TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, Categories::BICU_COMMON_CURVE_TEXT_NOTES))
            if (auto* const text = ObjectCast<IGenericElement>(element))
                text->SetElementViewSpecificShapeComponent(std::make_unique<DrawingAnnotationTextViewSpecificShapeComponent>());
    }

    void DocUpgradeProvisionOpenings(IDocument& document)
    {
        // This query is used instead of the one that leaves out types, because the loop has to see
        // both the openings and their types.
        for (const UniIdentity& category : {Categories::BICU_PROVISION_CASING_OPENING, Categories::BICU_PROVISION_VOID_OPENING})
            for (IElement* const element : document.GetElementsByCategory(category))
            {
                auto* const type = ObjectCast<IInstanceType>(element);
                auto* const instance = ObjectCast<IInstance>(element);
                // The order of the branches matters. An instance without the new data is converted
                // here and goes no further; one that has it falls through, and as it is no type,
                // the last branch leaves it alone. Openings of the deprecated class only get a
                // regeneration component and keep their data. A type gets new type data only if it
                // has none, with a warning when that can't be created.
                if (instance && !Converter::ToProvisionOpeningNew(element))
                    UpgradeOpening(*instance);
                else if (ObjectCast<MepProvisionOpening_Deprecated>(Converter::ToMepGenericElement(element)))
                    element->SetElementRegenerationComponent(std::make_unique<ProvisionOpeningRegeneration>());
                else if (type && !Converter::ToProvisionOpeningTypeNew(element) && !IMepProvisionOpeningTypeNew::Create(type))
                    Warn(L"pMepProvisionOpeningTypeNew为空");
            }
    }

    // The trays build them anew.
    void DocUpgradeCableTrayShapes(IDocument& document)
    {
        // Without the manager no holder can be looked up, so the step ends with a warning and all
        // trays keep their shapes.
        const IGraphicsElementShapeHolderManager* const pHolderManager = IGraphicsElementShapeHolderManager::Get(&document);
        if (!pHolderManager)
            return void(Warn(L"pHolderManager为空"));
        // Trays with equal keys share one holder, so the same id can turn up for many trays; the
        // set passes it on for deletion once. The trays themselves are listed one by one, as each
        // needs regenerating.
        std::set<ElementId> holderIds;
        std::vector<ElementId> trayIds;
        for (IElement* const element : TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, Categories::BICU_CABLETRAY_CURVE))
        {
            const auto* const pCableTray = ObjectCast<CableTray>(Converter::ToCableTray(element));
            // The key is a temporary that is owned here and serves only for the lookup. Without a
            // tray or a key the id stays invalid, and the warning below tells which of the two was
            // absent.
            const OwnerPtr<IGraphicsElementShapeHolderKey> key = pCableTray ? pCableTray->CreateHolderKey() : nullptr;
            const ElementId holderId = key ? pHolderManager->GetGraphicsElementShapeHolderId(key.get()) : ElementId();
            if (!key)
                Warn(pCableTray ? L"newGRepHolderKey为空" : L"pCableTray为空");
            // A tray whose key has no holder yet has nothing outdated to delete, so it isn't
            // regenerated either.
            if (!holderId.IsValid())
                continue;
            holderIds.insert(holderId);
            trayIds.push_back(element->GetElementId());
        }
        // Deleted only after the loop. If the holder went as soon as the first of two sharing
        // trays was seen, the lookup for the second would find nothing and that tray would be left
        // out of the regeneration.
        document.DeleteElements({holderIds.begin(), holderIds.end()});
        // Must follow the deletion: while the old holders exist, the trays would find them by key
        // and have no reason to build new ones.
        document.GetRegenerator()->RegenerateElements(trayIds);
    }
} // namespace tavo
