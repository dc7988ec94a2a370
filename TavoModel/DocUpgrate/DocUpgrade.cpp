// The table of upgrade steps. The host runs those that a document has not had, each after its predecessor.
#include "TavoModel/DocUpgrate/DocUpgrade.h"

#include "ZundDatabase/NdbUpgrade.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The documents that a part of a step is for.
        enum class For
        {
            // Project documents that aren't linked; what a part gets when the table names no
            // documents for it.
            MainProjects,
            // Project documents that are linked, without the main ones.
            Links,
            Projects, // both
            // The one value that lets family documents through, and others that aren't projects.
            // The parameter definitions use it to reach those as well.
            All
        };

        // Kept an aggregate so that the table can write a function alone in braces, or a function
        // with its documents.
        struct Part
        {
            // Returns nothing, so a step can't stop at a part on account of its result; the next
            // part runs in any case.
            void (*Run)(IDocument& document);
            For Documents = For::MainProjects;
        };

        // First in every step whose parameters later parts may use.
        constexpr Part s_Definitions{AddParameterDefinitions, For::All};

        // The place of an entry in s_Steps matters, because GetPredecessors reads the entries
        // above it. A step without parts must keep its place too: 11_2 and 14_3 do nothing
        // themselves, but 11_3 and 14_4 name them as predecessors.
        struct Step
        {
            // More than a label: GetPredecessors finds its exceptions by this text, so renaming
            // 8_2 or 11_1 would change what they wait for.
            const wchar_t* Name;
            // Used twice: to register this step, and as the predecessor that a following step
            // names.
            const wchar_t* Id;
            std::vector<Part> Parts; // none where nothing is left to bring up to date
        };

        // Each step follows the one above it; GetPredecessors knows the exceptions.
        const Step s_Steps[] = {
            {L"参数升级", L"{B532DE99-EB46-4E31-8B1D-6D49A587D711}", {s_Definitions, {DocUpgradeParameters}}},
            {L"对象样式显示规则管理器升级", L"{0EF533C3-D47A-4187-BED4-81BC216A826B}", {s_Definitions}},
            {L"文档升级2", L"{74C588BD-CC51-4623-9E53-FDA9DADCBAC9}", {s_Definitions}},
            {L"文档升级3",
             L"{552B6956-4726-4BA9-8810-3DD080234577}",
             {s_Definitions, {DocUpgradeModelViewParameters}, {DocUpgradeElementVisibility}}},
            {L"文档升级4", L"{DBEA3BF1-171A-4FCA-89D7-23D1BC8FA016}", {{DocUpgradeShapeHolderManager, For::Projects}, {DocUpgradeRefrigerantPipe}}},
            {L"文档升级4_1", L"{1EF422AA-6131-410A-929A-977EB76C0D86}", {{DocUpgradeViewUnderlayManager}}},
            {L"文档升级4_2",
             L"{D0641335-B039-456A-97C7-2FC80AC54FFD}",
             {s_Definitions, {DocUpgradeKdParameterAndInstallationTypeParameter}, {DocRebuildTavoCategoryUidTree}}},
            {L"文档升级5",
             L"{582B10A5-ED27-4D63-8207-9655F4A22EBC}",
             {s_Definitions, {DocUpgradeUnitConverterManager},
              {DocUpgradeLineTypesAndHatchPatterns}, {UpdateWireRendering}, {DocUpgradeParameterUnit}, {DocUpgradeAirTerminalData},
              {DocUpgradeWireAndConduitSystemCode}}},
            {L"文档升级5_1",
             L"{44B41E7F-47FE-431F-A3F4-DABC45AB8220}",
             {s_Definitions, {DocUpgradeUnitConverterManager}, {DocUpgradeDeviceTypeParametersCustomizer}, {DocUpgradeForStandardCodeV3_1},
              {DocUpgradeCoilPipeGRep}, {DocUpgradeLineTypeAndHatchPatternNames}, {DocUpgradeHatchPatternScale},
              {DocRebuildTavoCategoryUidTree}}},
            {L"文档升级6",
             L"{647BAB91-B548-47C3-8695-A5468C27D832}",
             {s_Definitions, {DocUpgradeCategoryUidTreeIncrementally1}, {DocUpgradeNewAirterminal},
              {DocUpgradeGRepForMiddleLineTag, For::Links}, // step 7 draws the others
              {DocUpgradeLineTypeAndHatchPattern2, For::Projects}, {DocUpgradePickDisplayData, For::Projects},
              {DocUpgradeEmbeddedParameters, For::Projects}, {DocUpgradeCoilPipeGRep},
              {DocUpgradeUnitConverterManager3}, {DocUpgradeParameters7}}},
            {L"文档升级6_1", L"{64D5FE48-F201-45EC-A9EB-8677DAC8E3A3}", {{DocUpgradeLinkViewWrapper}}},
            {L"文档升级7",
             L"{4752F333-B0B3-4239-B101-1EE7D7DEB596}",
             {{DocUpgradeAddDisciplineAttributeForSystemType}, {DocUpgradeLinkViewWrapper7}, {DocUpgradeCadImportElements},
              {DocUpgradeFittingTypeParametersCustomizer7}, {DocUpgradeSimplifyBodyFace}}},
            {L"文档升级8", L"{60EFFDDC-D135-4374-A82C-01619FEB733F}", {s_Definitions}},
            {L"文档升级8_1", L"{238E0C72-846C-421B-9850-9D0F06DA5E54}", {{DocUpgradeDisciplineModeParameter}, {DocUpgradeSuperfluousTransitionFitting}}},
            {L"文档升级8_2",
             L"{90DA7C22-B7E2-4298-BE49-BCB76CF10361}",
             {{DocUpdateAddImplementationUid, For::Projects},
              {DocUpgradeLineTypesAndHatchPatterns}, // again: documents that began after step 5 may lack those that styles name from here on
              {DocUpgradeLineTypeAndHatchPatternNames}, {DocUpgradeSolidHatchPattern, For::Projects}, {DocUpgradeUnifiedLineTypes}}},
            {L"文档升级8_3", L"{9C551488-0CA1-41DF-984F-462ACF8334F8}", {s_Definitions, {DocUpgradeSpaceFunctionManager}}},
            {L"文档升级9", L"{09BF72EB-05E1-40D9-9128-7D50F1158397}", {{DocUpgradeAirTerminalFamily, For::Projects}}},
            {L"文档升级9_1",
             L"{E5E6E291-EFF7-444A-AD17-A9A29C6980AD}",
             {{DocUpgradeCheckSectionViewDirection}, {DocUpgradeDuctTeeFamily}, {DocUpgradeTimeAssignManager}}},
            {L"文档升级9_2", L"{6FF23200-9AB3-4A9E-95A6-486EF6940CA8}", {{DocUpgradeWireTypes, For::Projects}}},
            {L"文档升级9_3", L"{1631A983-015C-4644-A4B1-8BAA8D16AAAE}", {s_Definitions, {DocUpgradeSystemMembers}}},
            {L"文档升级10_0", L"{37C47F32-E34F-4EB3-9789-035C8682865C}", {{DocUpgradeStyleElements, For::Projects}}},
            {L"文档升级10_1", L"{3C875B46-66F7-42A0-9388-B04AB2B17EFA}", {{DocUpgradeFamilyConfigurations}}},
            {L"文档升级11", L"{DF6ADDCD-C405-458B-B9CA-9DC583576BCE}", {{DocUpgradeCategoryUidTreeIncrementally2}, {DocUpgradeViewSettings}}},
            {L"文档升级11_1", L"{0EAD050D-2CF4-41C4-8118-4C2425917595}", {s_Definitions, {DocUpgradeSpigotCagetory}}},
            {L"文档升级11_2", L"{80C105C8-F23D-4385-82FA-F0516D6BE422}", {}},
            {L"文档升级11_3", L"{B187EB85-A495-490D-B800-68BD446C751C}", {{DocUpgradeAnnotationTextType}}},
            {L"文档升级11_4", L"{74FB3442-3C42-4951-81BE-E7E2D20D4B61}", {{DocUpgradeDisplayPickFilterTree}}},
            {L"文档升级12", L"{ED8AFC2C-2583-4D32-8152-4A3DF78ED699}", {{DocUpgradeSystemCopying}}},
            {L"文档升级12_1", L"{9D893AD0-C0E9-4EB0-86BE-CA7B58CFECE9}", {s_Definitions, {DocUpgradeTimeAssignManager}, {DocUpgradeSoilPattern}}},
            {L"文档升级12_2", L"{5B79FB08-17F5-4953-8459-D289DD3C26DD}", {{DocUpgradeTimeAssignManager}, {DocUpgradeProvisionOpenings}}},
            {L"文档升级12_3", L"{582312AC-47C3-475C-8EB8-7010755ED8D0}", {{DocUpgradeCableTrayShapes}}},
            {L"文档升级12_4",
             L"{D4E530C4-575F-4A2F-9ED9-85D2B6B6D0F5}",
             {{DocUpgradeDrawingAnnotationTextViewSpecificShapeComponent}, {DocUpgradeCategoryName}}},
            {L"文档升级13", L"{833E8DF4-E33C-461C-85E9-C1D194B1BE3C}", {{DocUpgradeImportCadLayerCategory}, {DocUpgradeModelViewContourLineThrehold}}},
            {L"文档升级13_1",
             L"{8BDD984E-923B-4A4E-9008-A3DB4AB3DDD9}",
             {s_Definitions, {DocUpgradeUnitConverterManager}, {DocUpgradeForStandardCodeV3_3}}},
            {L"文档升级13_2", L"{1E9AE8A0-2B6D-467F-B2A9-4474AC22D2BB}", {{DocUpgradeViewSettings}}},
            {L"文档升级14", L"{86D8D2D3-63F3-4E31-819E-C847B95C0ED0}", {{DocUpgradeSpaceFunctionManager_1}, {DocUpgradeTimeAssignManager_1}}},
            {L"文档升级14_1", L"{27606F64-3B56-4F74-A682-0029EACC0438}", {{DocUpgradeUnitConverterManager}}},
            {L"文档升级14_2", L"{C47F1F57-E7A4-4C04-BC37-2C4A703AFCA6}", {{DocUpgradeViewSettings}}},
            {L"文档升级14_3", L"{4A481A51-584A-4C8F-AEBD-44497D97BA6A}", {}},
            {L"文档升级14_4", L"{39EBD2DF-4241-453D-B180-5B97D6038A0C}", {{DocUpgradeCategoryName14_4}}},
            {L"文档升级14_5", L"{B63D60B9-EBD5-4343-A3FB-DC117FED8159}", {s_Definitions, {DocUpgradeParametersToDevice14_5}}},
        };

        // The pointer must lead into s_Steps itself, since the neighbours are read relative to it.
        // The address of a copied Step would make step[-1] read outside the table.
        std::vector<Guid> GetPredecessors(const Step* step)
        {
            // The first entry has none above it, and step[-1] would lie before the array.
            if (step == s_Steps)
                return {};
            // A view makes the comparisons below go by characters; two plain wchar_t pointers
            // would be compared by address.
            const std::wstring_view name = step->Name;
            // Relies on 8_1 standing directly above 8_2, and 8 directly above that. So 8_2 waits
            // for 8, 8_3 waits for 8_2, and no step in the table waits for 8_1. A row put between
            // them would shift what step[-2] finds.
            if (name == L"文档升级8_2")
                return {GuidUtils::FromString(step[-2].Id)}; // 8_1 is a branch of its own
            std::vector<Guid> ids{GuidUtils::FromString(step[-1].Id)};
            // This step has two predecessors, the entry above it and an id that isn't in s_Steps.
            if (name == L"文档升级11_1")
                ids.push_back(GuidUtils::FromString(L"{8D237212-1CDB-4450-9B76-A49806DD7509}")); // another module's
            return ids;
        }

        // Asked for each part and not for the whole step, so one step can treat links and main
        // projects differently, as step 6 does.
        bool IsFor(const IDocument& document, For documents)
        {
            // Must come before the test below, which turns family documents away.
            if (documents == For::All)
                return true;
            // The last comparison serves two values at once. For a linked project, Links compares
            // true with true and passes, while MainProjects compares true with false and fails;
            // for a main project it is the other way round.
            return !document.IsFamilyDocument() && document.IsProjectDocument() &&
                   (documents == For::Projects || document.IsLinkedDocument() == (documents == For::Links));
        }

        // Goes through the parts in table order, so definitions placed first are added before the
        // parts that may use them. Where no part is meant for the document, the step does nothing.
        void Run(const Step& step, IDocument* document)
        {
            if (!document)
                return void(Warn(L"pDoc为空"));
            for (const Part& part : step.Parts)
                if (IsFor(*document, part.Documents))
                    part.Run(*document);
        }

        // Its constructor enters the whole table during static initialization, so nothing has to
        // call it. It must stay below s_Steps: objects in one source file are initialized in the
        // order of their definitions, and the table's vectors have to be filled before the loop
        // reads them.
        const struct StepRegistration
        {
            StepRegistration()
            {
                // Must be a reference, because both GetPredecessors and the lambda need the entry
                // in the table and not a copy that ends with the loop pass.
                for (const Step& step : s_Steps)
                {
                    // The lambda keeps a reference to the step, which holds because s_Steps is
                    // static and outlives the registration. The document arrives as void*, so the
                    // cast is right only if the host passed an IDocument*.
                    auto upgrader = std::make_unique<NdbDocUpgrader>(GuidUtils::FromString(step.Id), step.Name,
                                                                     [&step](void* document) { Run(step, static_cast<IDocument*>(document)); });
                    // Done before the upgrader is moved to the manager, as the pointer can't be
                    // relied on afterwards. The first step adds no id here, 11_1 adds two, and the
                    // others add one.
                    for (const Guid& id : GetPredecessors(&step))
                        upgrader->AddPreId(id);
                    NdbDocUpgradeManager::GetInstance()->AddDocUpgrader(std::move(upgrader));
                }
            }
        } s_Registration;
    } // namespace
} // namespace tavo
