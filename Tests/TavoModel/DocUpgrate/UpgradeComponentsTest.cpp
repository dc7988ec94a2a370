/*
 * Checks what upgrading does to single components: the parameter panels of types, provision
 * openings, texts on curves and cable trays. Each test draws a component with the present code and
 * then strips or replaces what an older document would lack. OpenAsOld saves and reopens it with
 * no upgrade step recorded, and the result is checked in the opened document. Since that is
 * another document, elements are carried over by id and not by pointer.
 */
#include <gtest/gtest.h>

#include "Host/HangerFamilies.h"
#include "Support/CableTrayDocument.h"
#include "Support/DeviceNetwork.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IMepProvisionOpening.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/DocumentSettings.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using Categories = TavoCategoryUniIdentities;
using Converter = TavoAndZundElementConverter;

namespace
{
    // As one that has had no step.
    IDocument* OpenAsOld(IDocument* document)
    {
        // With an empty set every step is due on opening. The set is cleared in the document
        // passed in, before it is saved.
        document->GetSettings().GetUpgradeStepsHad().clear();
        return ProjectDocument::SaveAndOpen(document);
    }

    // Goes through the type's parameter panel and not its stored data, so the answer depends on
    // the customizer that the first test removes.
    std::wstring GetTerminalSize(const IElement* type)
    {
        return type->GetElementParameters()->GetParameterByUid(GetParamDef_EndTuyereSizeParameter()->GetUid())->GetValueAsString();
    }
} // namespace

TEST(UpgradeComponents, PanelsOfTypesAreThoseOfNewOnes)
{
    sample::DeviceNetwork network;
    network.AddDevice(host::Device::AirTerminal, {});
    network.AddDevice(host::Device::AirTerminal, {1000, 0, 0});
    network.AddFitting(FittingPartType::Tee, {2000, 0, 0});
    const ElementId terminalTypeId = network.DeviceTypes.at(host::Device::AirTerminal);
    // Both types are loaded, but no cross is placed, so types without instances must be upgraded
    // too.
    const ElementId fittingTypeIds[] = {network.FittingTypes.at(FittingPartType::Tee), network.FittingTypes.at(FittingPartType::Cross)}; // one not used yet
    const std::wstring size = GetTerminalSize(network->GetElement(terminalTypeId));
    network.Change([&] {
        // Without its customizer a type shows its plain parameters, as an old one would.
        for (const ElementId& id : {terminalTypeId, fittingTypeIds[0], fittingTypeIds[1]})
            network->GetElement(id)->GetElementParameters()->SetElementParametersCustomizer(nullptr);
    });
    // Makes sure that the removal has an effect. Otherwise the equality after opening would hold
    // even if nothing had been upgraded.
    ASSERT_NE(GetTerminalSize(network->GetElement(terminalTypeId)), size);

    const ProjectDocument opened(OpenAsOld(network));
    EXPECT_EQ(GetTerminalSize(opened->GetElement(terminalTypeId)), size);
    for (const ElementId& id : fittingTypeIds)
    {
        // The customizer must belong to the type in the opened document, not merely exist.
        const auto* const customizer = opened->GetElement(id)->GetElementParameters()->GetElementParametersCustomizer();
        EXPECT_TRUE(customizer && customizer->GetOwnerElement() == opened->GetElement(id));
    }
}

TEST(UpgradeComponents, OpeningsAreOfTodaysKind)
{
    sample::PipeDocument document;
    host::HangerTypes types;
    IMepProvisionOpeningNew* present = nullptr;
    ElementId oldId;
    document.Change([&] {
        types = host::LoadHangerFamilies(document);
        MepInstanceInput input;
        input.Document = document;
        input.InstanceTypeId = types.Void;
        input.AssociatedPlaneId = document.LevelId;
        input.CategoryUid = Categories::BICU_PROVISION_VOID_OPENING;
        present = IMepProvisionOpeningNew::Create(input);
        // Differs from the 100 expected of the upgraded opening, so it would show if the upgrade
        // also rewrote openings that are already of the new kind.
        present->SetHeight(300);
        // Placed as an ordinary device, so that the upgrade has to turn it into a provision
        // opening under the same id.
        oldId = host::PlaceDevice(document, types.Casing, document.LevelId, {});
    });
    const ElementId presentId = present->GetElementId();
    document.Change([&] {
        // Takes the instance type data from the casing's type, which the upgrade has to supply
        // again for GetMepInstanceType to answer.
        document->GetElement(types.Casing)->GetExternalDataComponent()->RemoveExternalData(TavoExternalDataKey::MepInstanceType);
    });

    const ProjectDocument opened(OpenAsOld(document));
    const IMepProvisionOpeningNew* const upgraded = Converter::ToProvisionOpeningNew(opened->GetElement(oldId));
    ASSERT_TRUE(upgraded);
    EXPECT_EQ(upgraded->GetHeight(), 100);
    EXPECT_TRUE(upgraded->GetMepInstanceType());
    // Forgets the warnings of opening, so the check below is about reading the parameters alone.
    DebugMessageMgr::GetDebugMessageMgr()->ClearDebugWarns();
    EXPECT_FALSE(opened->GetElement(oldId)->GetElementParameters()->GetAllParameters().empty());
    EXPECT_TRUE(DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns().empty());
    EXPECT_EQ(Converter::ToProvisionOpeningNew(opened->GetElement(presentId))->GetHeight(), 300);
}

TEST(UpgradeComponents, TextsOnCurvesHaveTheirTypeAndAreSeenInViews)
{
    sample::PipeDocument document;
    const IModelView* const plan = document.AddPlan();
    ElementId id;
    document.Change([&] {
        MepAnnotationTextInput input;
        input.Document = document;
        input.ModelViewId = plan->GetElementId();
        input.CadStyleString = L"DN100";
        input.CategoryUid = Categories::BICU_COMMON_CURVE_TEXT_NOTES;
        id = IMepAnnotationText::Create(input)->GetOwnerElementId();
        // Together with the generic type set next, this removes both things the test looks for:
        // the shape shown in views and the annotation text type.
        document->GetElement(id)->SetElementViewSpecificShapeComponent(nullptr);
        document->GetElement(id)->GetBasicInformation()->SetTypeId(IGenericType::Create(document, L"Old")->GetElementId());
    });
    const ProjectDocument opened(OpenAsOld(document));
    EXPECT_TRUE(opened->GetElement(id)->GetElementViewSpecificShapeComponent());
    EXPECT_TRUE(Converter::ToMepAnnotationTextType(opened->GetElement(id)->GetBasicInformation()->GetTypeElement()));
}

TEST(UpgradeComponents, CableTraysAreDrawnAnew)
{
    sample::CableTrayDocument document;
    // A tray's own shape merely refers to graphics held by another element. This returns the id of
    // that holder.
    const auto getHolderId = [](const IDocument* in, const ElementId& trayId) {
        return MepGrepUtils::GetGRepReference(in->GetElement(trayId)->GetElementModelShape()->GetGraphicsElementShape())->GetHolderElementId();
    };
    const ElementId ids[] = {document.AddTray(document.MakeChannel({}, {2000, 0, 0}))->GetElementId(),
                             document.AddTray(document.MakeChannel({0, 1000, 0}, {2000, 1000, 0}))->GetElementId()};
    const ElementId oldId = getHolderId(document, ids[0]);
    // Leaves the holder with an empty shape, so children found after opening must have been drawn
    // by the upgrade.
    document.Change(
        [&] { document->GetElement(oldId)->GetElementModelShape()->SetGraphicsElementShape(IGraphicsElementShape::Create(GraphicsRenderLayer::Model)); });

    const ProjectDocument opened(OpenAsOld(document));
    // The old holder is replaced, not refilled, and both trays must refer to the one new holder.
    EXPECT_FALSE(opened->GetElement(oldId));
    const ElementId newId = getHolderId(opened, ids[0]);
    EXPECT_EQ(newId, getHolderId(opened, ids[1]));
    ASSERT_TRUE(opened->GetElement(newId));
    EXPECT_GT(opened->GetElement(newId)->GetElementModelShape()->GetGraphicsElementShape()->GetChildrenCount(), 0);
}
