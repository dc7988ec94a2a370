#include "TavoModel/DocumentEventHandler/CreateUniqueElementOnCreatedDocument.h"

#include "TavoModel/CableTray/CableTraySizeSettings.h"
#include "TavoModel/Conduit/ConduitSizeSettings.h"
#include "TavoModel/DistributionBoard/DistributionBoardRelationships.h"
#include "TavoModel/DocumentEventHandler/ServedDocument.h"
#include "TavoModel/Duct/DuctSizeSettings.h"
#include "TavoModel/MepElementJoin/MepElementJoin.h"
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolderManager.h"
#include "TavoModel/GraphicsStyle/MepGraphicsStyleManager.h"
#include "TavoModel/Pipe/PipeSegment.h"
#include "TavoModel/Pipe/PipeSettings.h"
#include "TavoModel/SpacesSeparationManager/SpaceSeparationManager.h"
#include "TavoModel/UnitConvert/UnitConverterManager.h"
#include "TavoModel/Wire/WireSizeSettings.h"

using namespace zund;

namespace tavo
{
    CreateUniqueElementOnCreatedDocument* CreateUniqueElementOnCreatedDocument::Get()
    {
        static CreateUniqueElementOnCreatedDocument handler;
        return &handler;
    }

    void CreateUniqueElementOnCreatedDocument::On(IDocumentEventArgs* args)
    {
        IDocument* const pDoc = GetServedDocument(args);
        if (!pDoc || args->GetEventKind() != 0)
            return;

        PipeSegment::CreateDefaults(pDoc);
        PipeSettings::CreateDefaults(pDoc);
        ConduitSizeSettings::CreateDefaults(pDoc);
        CableTraySizeSettings::CreateDefaults(pDoc);
        WireSizeSettings::CreateDefaults(pDoc);
        DuctSizeSettings::CreateDefaults(pDoc);
        if (!DistributionBoardRelationships::Create(pDoc))
            Warn(L"创建DistributionBoardRelationships失败");
        CreateGraphicsStyleManager(pDoc);
        CreateGraphicsElementShapeHolderManager(pDoc);
        CreateSpaceSeparationManager(pDoc);
        CreateUnitConverterManager(pDoc);
        CreateMepElementJoinManager(pDoc);
    }

    void CreateUniqueElementOnCreatedDocument::CreateGraphicsStyleManager(IDocument* document)
    {
        if (!MepGraphicsStyleManager::Create({document}))
            Warn(L"pMepGraphicsStyleManager创建失败");
    }

    void CreateUniqueElementOnCreatedDocument::CreateGraphicsElementShapeHolderManager(IDocument* document)
    {
        if (!GraphicsElementShapeHolderManager::Create(document))
            Warn(L"pGraphicsElementShapeHolderManager创建失败");
    }

    void CreateUniqueElementOnCreatedDocument::CreateSpaceSeparationManager(IDocument* document)
    {
        if (!SpaceSeparationManager::Create(document))
            Warn(L"pSpaceSeparationManager创建失败");
    }

    void CreateUniqueElementOnCreatedDocument::CreateUnitConverterManager(IDocument* document)
    {
        IUnitConverterManager* const pUnitConverterManager = UnitConverterManager::Create(document);
        if (!pUnitConverterManager)
            return void(Warn(L"pUnitConverterManager创建失败"));
        for (const auto& [unitType, name] : TavoUnitDefinitionUtils::GetAllTavoUnitTypes())
            pUnitConverterManager->CreateUnitConerter(unitType);
    }

    void CreateUniqueElementOnCreatedDocument::CreateMepElementJoinManager(IDocument* document)
    {
        if (!MepElementJoinManager::Create({document}))
            Warn(L"pMepElementJoinManager创建失败");
    }
} // namespace tavo
