#include "TavoModel/DocumentEventHandler/CreateUniqueElementOnCreatedDocument.h"

#include "TavoModel/Conduit/ConduitSizeSettings.h"
#include "TavoModel/DocumentEventHandler/ServedDocument.h"
#include "TavoModel/MepElementJoin/MepElementJoin.h"
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolderManager.h"
#include "TavoModel/GraphicsStyle/MepGraphicsStyleManager.h"
#include "TavoModel/Pipe/PipeSettings.h"
#include "TavoModel/SpacesSeparationManager/SpaceSeparationManager.h"
#include "TavoModel/UnitConvert/UnitConverterManager.h"
#include "TavoModel/Wire/WireSizeSettings.h"
#include "TavoModelInterface/IPipeSegment.h"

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

        CreatePipeSegment(pDoc);
        CreatePipeSettings(pDoc);
        // The names without a call stand for elements that are still to come.
        ConduitSizeSettings::CreateDefaults(pDoc);
        // CreateCableTraySizeSettings
        WireSizeSettings::CreateDefaults(pDoc);
        // CreateDuctSizeSettings
        // CreateDistributionBoardRelationships
        CreateGraphicsStyleManager(pDoc);
        CreateGraphicsElementShapeHolderManager(pDoc);
        CreateSpaceSeparationManager(pDoc);
        CreateUnitConverterManager(pDoc);
        CreateMepElementJoinManager(pDoc);
    }

    void CreateUniqueElementOnCreatedDocument::CreatePipeSegment(IDocument* document)
    {
        const auto create = [&](const std::wstring& name, const std::wstring& description, double roughness, std::initializer_list<double> diameters) {
            PipeSegmentInput input{document, name, description, roughness, {}};
            for (const double diameter : diameters)
                input.MepSizes.push_back({diameter, diameter - 5, diameter + 5});
            return IPipeSegment::Create(input) != nullptr || Warn(L"pPipeSegment1为空");
        };
        create(L"MC_PB", L"MC_PB聚丁烯管", 0.005, {16, 20, 25, 32, 40, 50, 63, 75, 90, 100, 110}) &&
            create(L"铜 - CECS 171 - 1.0 MPa", L"铜 - CECS 171 - 1.0 MPa", 0.01, {6, 8, 10, 15, 20, 25, 32, 40, 50, 65, 80, 100, 125, 150, 200, 250, 300});
    }

    void CreateUniqueElementOnCreatedDocument::CreatePipeSettings(IDocument* document)
    {
        if (!PipeSettings::CreatePipeSettings({document, {0.2, 0.3, 0.5, 0.6, 1.0, 1.5}}))
            Warn(L"pPipeSettings为空");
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
