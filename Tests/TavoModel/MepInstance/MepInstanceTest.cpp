// What fittings and devices share, on a family with one pipe connector.
#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "TavoModel/Connector/InstanceConnector.h"
#include "TavoModel/MepInstance/InstanceConnectorUtils.h"
#include "TavoModel/MepInstance/InstanceModelViewGRepHolderKey.h"
#include "TavoModel/MepInstance/MepInstanceTransformationComponent.h"
#include "TavoModelInterface/IMepInstanceBuildingStoreyData.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace
{
    // The Box stands at x 100, off the origin, so that a mirror through the origin moves it
    // visibly. The mirror test works through the transformation component that is attached here by
    // hand.
    IInstance* AddInstance(IDocument* document, bool hasMirrorSign)
    {
        // Families are registered and loaded by path, so the two kinds need different paths to
        // live side by side in one document.
        const std::wstring path = hasMirrorSign ? L"instances/turning" : L"instances/stiff";
        FamilyDefinition definition;
        definition.Name = L"Box";
        definition.HasMirrorSign = hasMirrorSign;
        definition.CreateShape = [](const IInstance&) { return IGraphicsElementShape::Create(GraphicsRenderLayer::Model); };
        FamilyLibrary::Register(path, std::move(definition));
        IInstance* const instance = FamilyLibrary::Load(document, path)->GetInstanceTypes()[0]->CreateInstance(L"Box", false, OrdinaryElement, false);
        MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(instance, ElementId(), 0, {100, 0, 0});
        instance->SetElementTransformationComponent(std::make_unique<MepInstanceTransformationComponent>());
        return instance;
    }
} // namespace

// Where the family has a mirror sign, mirroring has to undo itself: the first pass takes x from
// 100 to -100 and sets the flag, the second clears it again. Without the sign, Transform must
// refuse with false and leave the instance at 100.
TEST(MepInstance, IsMirroredWhereItsFamilyCanBe)
{
    const ProjectDocument document;
    const Matrix4d mirror = Matrix4d::MakeMirror(Vector3d(), Vector3d::UnitX);
    const auto isMirrored = [](const IInstance* instance) {
        return instance->GetElementParameters()->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid())->GetValueAsBool();
    };
    IInstance* const turning = AddInstance(document, true);
    EXPECT_TRUE(turning->GetTransformationComponent()->Transform(mirror));
    EXPECT_TRUE(isMirrored(turning));
    EXPECT_TRUE(IsNear(turning->GetElementPosition()->GetPointByIndex(0), Vector3d(-100, 0, 0)));
    EXPECT_TRUE(turning->GetTransformationComponent()->Transform(mirror));
    EXPECT_FALSE(isMirrored(turning));

    IInstance* const stiff = AddInstance(document, false);
    EXPECT_FALSE(stiff->GetTransformationComponent()->Transform(mirror));
    EXPECT_TRUE(IsNear(stiff->GetElementPosition()->GetPointByIndex(0), Vector3d(100, 0, 0)));
}

TEST(MepInstance, ForgetsADeletedStorey)
{
    const ProjectDocument document;
    IInstance* const instance = AddInstance(document, true);
    // A second Box serves as the storey, since all that matters is an element with an id that can
    // be deleted.
    const ElementId storeyId = AddInstance(document, true)->GetElementId();
    EXPECT_FALSE(IMepInstanceBuildingStoreyData::Get(static_cast<IElement*>(instance)));
    IMepInstanceBuildingStoreyData* const data = IMepInstanceBuildingStoreyData::Create(instance, storeyId);
    EXPECT_EQ(IMepInstanceBuildingStoreyData::Get(static_cast<IElement*>(instance)), data);
    // The deletion has a transaction of its own, so that one undo brings the storey back. The
    // pointer in data is used after both steps: the object has to survive while its id turns
    // invalid and then returns.
    const auto transaction = IUserTransaction::Create(document, L"Delete", false);
    document->DeleteElement(storeyId);
    transaction->Commit();
    EXPECT_FALSE(data->GetBuildingStoreyId().IsValid());
    UndoRedoUtils::Undo(document);
    EXPECT_EQ(data->GetBuildingStoreyId(), storeyId);
}

TEST(InstanceConnectorUtils, TakesSizesBindingsAndPlacesFromTheFamily)
{
    const UniIdentity radiusUid = GuidUtils::FromName("radius");
    const auto pipe = IPipeConnectorData::Create();
    pipe->SetConnectorId(7);
    pipe->SetIsUseRadius(true);
    pipe->SetRadius({25, radiusUid});
    pipe->SetCoordinate(Coordinate3d({10, 0, 0}, Vector3d::UnitX));
    // Both data describe connector 7, but the plan puts it at x 5 and the model at x 10, so the
    // origin tells which of them was used.
    const auto inPlan = IMepConnectorData2d::Create();
    inPlan->SetConnectorId(7);
    inPlan->SetCoordinate(Coordinate3d({5, 0, 0}, Vector3d::UnitX));

    const auto connector = InstanceConnectorUtils::ConvertZundConnectorData(pipe.get(), {nullptr, inPlan.get()});
    const auto section = connector->GetSectionData();
    EXPECT_EQ(connector->GetConnectorDomain(), ConnectorDomain::Piping);
    // The section holds diameters: radius 25 becomes 50, and 40 below becomes 80. The binding
    // still names the uid of the radius parameter.
    EXPECT_EQ(section->GetDiameter(), 50);
    EXPECT_EQ(section->GetDiameterOrRadiusBindingParameterUid(), radiusUid);
    EXPECT_TRUE(IsNear(connector->GetConnector2dCoordinate(L"").GetOrigin(), Vector3d(5, 0, 0)));

    pipe->SetRadius({40, radiusUid});
    // With no plan data given, the plan coordinate falls back to that of the pipe data: x is then
    // 10, no longer 5.
    InstanceConnectorUtils::SetConnectorFromZundConnectorData(connector.get(), pipe.get(), {});
    EXPECT_EQ(connector->GetSectionData()->GetDiameter(), 80);
    EXPECT_TRUE(IsNear(connector->GetConnector2dCoordinate(L"").GetOrigin(), Vector3d(10, 0, 0)));
    InstanceConnectorUtils::SetConnectorFromZundConnectorData(connector.get(), IDuctConnectorData::Create().get(), {}); // of another kind
    EXPECT_EQ(connector->GetSectionData()->GetDiameter(), 80);

    const auto duct = IDuctConnectorData::Create();
    // The index is the number given to SetSectionShape. A number past the last, such as 3, must
    // yield no section data instead of a default shape.
    const SectionType types[] = {SectionType::Rectangular, SectionType::Round, SectionType::Oval};
    for (int shape = 0; shape < 3; ++shape)
    {
        duct->SetSectionShape(shape);
        EXPECT_EQ(InstanceConnectorUtils::GetSectionDataFromZundConnectorData(duct.get())->GetSectionType(), types[shape]);
    }
    duct->SetSectionShape(3);
    EXPECT_FALSE(InstanceConnectorUtils::GetSectionDataFromZundConnectorData(duct.get()));
}

TEST(InstanceModelViewGRepHolderKey, KeepsTheHashesOfStoredDocuments)
{
    const InstanceModelViewGRepHolderKey key;
    EXPECT_EQ(key.GetHashValue(), HashHolderKeyText(L"100_1_2"));
    EXPECT_EQ(key.GetHolderTableKeyValue(), HashHolderKeyText(L"TavoInstance"));
    EXPECT_EQ(HashHolderKeyText(L""), 14695981039346656037u);
    EXPECT_TRUE(key.IsEqual(key.Clone().get()));

    // Digits grouped one by one turn 100 into 1,0,0 wherever a number is formatted by the global
    // locale. The text behind the key would then differ from 100_1_2, and so would its hash.
    struct Separators final : std::numpunct<wchar_t>
    {
        std::string do_grouping() const override { return "\1"; } // 1,0,0
    };
    // The locale owns the facet and deletes it, hence the bare new. The whole process shares the
    // global locale, so the former one is put back below; a failing EXPECT does not leave the
    // function before that.
    const std::locale former = std::locale::global(std::locale(std::locale(), new Separators));
    EXPECT_EQ(key.GetHashValue(), HashHolderKeyText(L"100_1_2")) << "wherever it is opened";
    std::locale::global(former);
}
