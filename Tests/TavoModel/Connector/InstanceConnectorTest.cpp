/*
 * Checks connectors that belong to placed family instances: where they stand, what they may
 * connect to, and how they are stored, undone and resized. A small device class, registered for
 * storage like any other, is attached to each instance and holds its connectors. The connector's
 * frame is given relative to the instance, and its section names the family parameter that drives
 * its size. Wires and pipes to connect with are plain curves in the same document.
 */
#include "TavoModel/Connector/InstanceConnector.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/Connector/SectionData.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;
using sample::SmallCurve;

namespace tests
{
    // A lamp or a tap: an instance with the connectors that it is given.
    class Outlet final : public NdbObjectSchematic, public IMepInstance
    {
        ZUND_PERSISTED(tests::Outlet, zund::NdbObjectSchematic, "6B1F4E90-2C7D-4A38-9E05-B3D8C6A17F21", tavo::IMepInstance)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(tavo::ConnectorManager, Connectors)

    public:
        // Both parts are needed: the device keeps the element for its own getters, and the manager
        // passes on the answer whether it took the owner.
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, m_Connectors.SetOwnerElement(element); }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        ConnectorManager* GetConnectorManager() override { return &m_Connectors; }
        const ConnectorManager* GetConnectorManager() const override { return &m_Connectors; }
        ElementId GetMepSystemId() const override { return {}; }
    };
} // namespace tests
ZUND_REGISTER_CLASS(tests::Outlet)

namespace
{
    // Ties three things together: the parameter definition, the family's instance parameter and
    // the section of the connector. A new size finds its way only if all three use this id.
    const UniIdentity s_RadiusUid(GuidUtils::FromName("Outlet radius"));

    struct InstanceConnectorTest : testing::Test
    {
        // Goes from the general to the particular: the definition is there before the family's
        // parameter refers to it, and the family is registered before the document loads it by
        // name.
        InstanceConnectorTest()
        {
            IParameterDefinition::Create(s_RadiusUid, L"Radius", L"Sizes", ParameterStorageType::Double);
            FamilyDefinition family;
            family.Name = L"Outlet";
            family.InstanceParameters.push_back(
                IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, s_RadiusUid, ParameterProcessType::Type3));
            FamilyLibrary::Register(L"Outlet", std::move(family));
            Type = FamilyLibrary::Load(Document, L"Outlet")->GetInstanceTypes().front();
        }
        // Places an instance at (1000, 0, 3000) and gives it one connector, whose frame is
        // relative to that point. The returned pointer is owned by the device's manager.
        InstanceConnector* AddOutlet(ConnectorDomain domain, const Coordinate3d& frame = Coordinate3d())
        {
            IInstance* const instance = Type->CreateInstance(L"Outlet", true, OrdinaryElement, false);
            MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(instance, Level->GetElementId(), 0, Vector3d(1000, 0, 3000));
            auto outlet = std::make_unique<tests::Outlet>();
            // The instance takes over the device two lines below, which empties the pointer; the
            // object itself stays where it is and is reached through this reference.
            tests::Outlet& added = *outlet;
            instance->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepInstance, std::move(outlet));
            // Must come before the connector is added, since a manager without an owner takes
            // none.
            added.SetOwnerElement(instance);
            added.GetConnectorManager()->AddConnector(
                std::make_unique<InstanceConnector>(frame, std::make_unique<SectionData>(20.0, 0.0, true, s_RadiusUid, UniIdentity()), domain));
            // The first connector of a new manager has the id 0.
            return ObjectCast<InstanceConnector>(added.GetConnectorManager()->GetConnectorById(0));
        }
        SmallCurve* AddCurve(ConnectorDomain domain) { return SmallCurve::Create(Document, Level->GetElementId(), Vector3d(), Vector3d(1000, 0, 0), domain); }

        ProjectDocument Document;
        ruk::ILevel* const Level = ruk::ILevel::Create(Document, L"2F", 3000);
        IInstanceType* Type = nullptr;
    };
} // namespace

TEST_F(InstanceConnectorTest, StandsWhereItsFamilyPutsItAlsoWhenMirrored)
{
    InstanceConnector* const connector = AddOutlet(ConnectorDomain::Piping, Coordinate3d(Vector3d(100, 50, 0), Vector3d::UnitZ, Vector3d::UnitX)); // faces +Y
    // The place of the instance plus that of the frame: 1000 + 100, 0 + 50, 3000 + 0.
    EXPECT_TRUE(IsNear(connector->GetCoordinate().GetOrigin(), Vector3d(1100, 50, 3000)));
    EXPECT_TRUE(IsNear(connector->GetCoordinate().GetZ(), Vector3d::UnitY));

    IElementParameters& parameters = *connector->GetOwnerElement()->GetElementParameters();
    const OwnerPtr<IParameter> mirrorSign = parameters.GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
    mirrorSign->SetValueAsBool(true);
    parameters.SetParameter(mirrorSign.get());
    // Mirrored about the instance's own point, so y goes from 50 to -50 and x stays. The direction
    // must turn too, or a pipe would be joined from the wrong side.
    EXPECT_TRUE(IsNear(connector->GetCoordinate().GetOrigin(), Vector3d(1100, -50, 3000)));
    EXPECT_TRUE(IsNear(connector->GetCoordinate().GetZ(), -Vector3d::UnitY));
}

TEST_F(InstanceConnectorTest, HasPlacesOfItsOwnInViews)
{
    InstanceConnector connector;
    // The x of each frame serves as its label, so the number read back tells which frame was
    // chosen.
    const auto makeFrame = [](double x) { return Coordinate3d(Vector3d(x, 0, 0), Vector3d::UnitX, Vector3d::UnitY); };
    const auto getX = [&](const wchar_t* key) { return connector.GetConnector2dCoordinate(key).GetOrigin().GetX(); };
    connector.SetConnector2dCoordinate(L"", makeFrame(1));
    // No frame was given for this view, so the one set first serves.
    EXPECT_EQ(getX(L"BMVI_Front"), 1);
    connector.SetConnector2dCoordinates({{L"平面", makeFrame(2)}});
    // This key is none of those that views have, so its frame is not used even when asked for by
    // the same name.
    EXPECT_EQ(getX(L"平面"), 1);
    connector.SetConnector2dCoordinates({{L"BMVI_Front", makeFrame(3)}});
    // The front is the only frame of the set, and the left view, which has none, takes it.
    EXPECT_EQ(getX(L"BMVI_Left"), 3);
    connector.SetConnector2dCoordinates({{L"BMVI_BaseLevel", makeFrame(4)}, {L"BMVI_Back", makeFrame(5)}});
    EXPECT_EQ(getX(L"BMVI_BaseLevel"), 4);
    // Setting a whole set has replaced the former one, or the front would still give 3.
    EXPECT_EQ(getX(L"BMVI_Front"), 5) << "seen from the other side";
    // Neither the plan's 4 nor the back's 5 suits a view from the left, so it returns to the frame
    // set first, which the sets have not removed.
    EXPECT_EQ(getX(L"BMVI_Left"), 1);
    connector.SetConnector2dCoordinate(L"BMVI_Back", makeFrame(6));
    EXPECT_EQ(getX(L"BMVI_Back"), 6);
}

TEST_F(InstanceConnectorTest, OfTheFirstVersionLiesInPlansWhereItLiesInTheModel)
{
    const Coordinate3d frame(Vector3d(200, 50, 0), Vector3d::UnitY, Vector3d::UnitZ);
    // A record of version 1 has one frame for the model and none for views; loading must derive
    // the one for plans from it.
    NdbObjectMemoryModelGroupNode stored;
    stored.SetProperty(L"BaseCoordinate", NdbField<Coordinate3d>::Save(frame));
    const OwnerPtr<NdbObject> loaded = NdbUpgradeManager::GetInstance()->LoadObject(InstanceConnector::GetClassId(), 1, stored);
    const Coordinate3d inPlan = ObjectCast<InstanceConnector>(loaded.get())->GetConnector2dCoordinate(L"BMVI_BaseLevel");
    EXPECT_TRUE(IsNear(inPlan.GetOrigin(), frame.GetOrigin()));
    EXPECT_TRUE(IsNear(inPlan.GetZ(), frame.GetZ()));
}

TEST_F(InstanceConnectorTest, SeveralWiresMeetAtADeviceButNotAtAWire)
{
    InstanceConnector* const lamp = AddOutlet(ConnectorDomain::Electrical);
    InstanceConnector* const otherLamp = AddOutlet(ConnectorDomain::Electrical);
    SmallCurve* const wires[] = {AddCurve(ConnectorDomain::Electrical), AddCurve(ConnectorDomain::Electrical)};
    IConnector* const ends[] = {wires[0]->GetConnectorManager()->GetConnectorById(0), wires[1]->GetConnectorManager()->GetConnectorById(0)};
    EXPECT_TRUE(lamp->ConnectTo(ends[0]));
    EXPECT_TRUE(lamp->ConnectTo(ends[1]));
    // Both are devices; at least one side has to be a wire.
    EXPECT_FALSE(lamp->ConnectTo(otherLamp));
    // The lamp can hold several wires, but the end of a wire holds one partner, and this one has
    // the lamp.
    EXPECT_FALSE(otherLamp->ConnectTo(ends[0]));
    EXPECT_FALSE(ends[0]->ConnectTo(ends[1]));
    EXPECT_FALSE(lamp->ConnectTo(ends[1])) << "connected already";
    // Partners are listed in the order in which they were connected.
    EXPECT_EQ(lamp->GetAllConnectedConnectors(), (std::vector{ends[0], ends[1]}));

    EXPECT_TRUE(ConnectorUtils::DisconnectAll(lamp->GetOwnerElement()));
    EXPECT_FALSE(ConnectorUtils::HasConnectedConnector(lamp->GetOwnerElement()) || ends[0]->IsConnected() || ends[1]->IsConnected());
    otherLamp->Disable();
    // The wire's end has just been freed, so the disabled connector is what refuses.
    EXPECT_FALSE(otherLamp->ConnectTo(ends[0]));
}

TEST_F(InstanceConnectorTest, ChangesAreUndone)
{
    InstanceConnector* const connector = AddOutlet(ConnectorDomain::Piping);
    // Each setter gets a transaction of its own, so the two can be undone separately and in
    // reverse order.
    const auto transaction = IUserTransaction::Create(Document, L"Change", false);
    connector->SetConnectionDataId(7);
    transaction->Commit();
    const auto second = IUserTransaction::Create(Document, L"Change", false);
    connector->SetFlowDirectionType(static_cast<FlowDirectionType>(2));
    second->Commit();
    UndoRedoUtils::Undo(Document);
    EXPECT_EQ(connector->GetFlowDirectionType(), FlowDirectionType::Default);
    // The first Undo takes back the flow direction only; the older change must still be there.
    EXPECT_EQ(connector->GetConnectionDataId(), 7);
    UndoRedoUtils::Undo(Document);
    // Back at -1, the value of a connector that was never given an id.
    EXPECT_EQ(connector->GetConnectionDataId(), -1);
}

TEST_F(InstanceConnectorTest, ANewSizeIsWrittenToTheFamilyParameterThatDrivesIt)
{
    InstanceConnector* const connector = AddOutlet(ConnectorDomain::Piping);
    EXPECT_TRUE(ConnectorUtils::ModifyConnectorRadiusBindingParameter(connector, 32));
    // Read from the instance and not from the connector, to see that the new size has reached the
    // parameter named in the section.
    EXPECT_EQ(connector->GetOwnerElement()->GetElementParameters()->GetParameterByUid(s_RadiusUid)->GetValueAsDouble(), 32);
    // The section names a parameter for the radius only, so width and height have nowhere to be
    // written and the call says so.
    EXPECT_FALSE(ConnectorUtils::ModifyConnectorWidthAndHeightBindingParameter(connector, 1, 2));
}
