/*
 * Checks devices such as valves, pumps and radiators together with the pipes and fittings joined
 * to them. The fixture loads the device types first, and Place then puts a device of one kind into
 * the network. Most tests join it to pipes, change a size, type, slope or place in one step and
 * look at what the neighbours did. Accepted changes must leave no bad joints, and refused ones
 * must leave the network's description as it was. Others cover grips, panel texts, stored sizes
 * and the order of connectors.
 */
#include "TavoModel/Device/MepDevice.h"

#include <gtest/gtest.h>

#include "Host/DeviceFamilies.h"
#include "Host/FittingFamilies.h"
#include "QoFamilyService/MepConnectorData.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModel/Device/MepDeviceCalculators.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IElementShapeHandle.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    class MepDeviceTest : public testing::Test
    {
    protected:
        // Has to come before any Place, which looks up its type in m_Types.
        MepDeviceTest()
        {
            m_Network.Change([&] { m_Types = host::LoadDeviceFamilies(m_Network); });
        }

        // Places within a step of its own, so it must not be called from inside another Change. A
        // kind that isn't in m_Types makes at() throw.
        IMepDevice* Place(host::Device kind, const Vector3d& point)
        {
            ElementId id;
            m_Network.Change([&] { id = host::PlaceDevice(m_Network, m_Types.at(kind), m_Network.LevelId, point); });
            return TavoAndZundElementConverter::ToMepDevice(m_Network->GetElement(id));
        }

        // A pipe from -2000 to the valve at the origin, and one from there to 2000.
        IMepDevice* PutValveIntoRun(double firstDiameter, double secondDiameter, const Vector3d& place = Vector3d())
        {
            // The pipes leave a gap from -50 to 50, which the valve's connectors fill: 0 on the
            // side of -X and 1 on that of +X. The place argument shifts just the valve and is for
            // families whose origin lies off the run.
            m_First = m_Network.AddPipe({-2000, 0, 0}, {-50, 0, 0}, firstDiameter);
            m_Second = m_Network.AddPipe({50, 0, 0}, {2000, 0, 0}, secondDiameter);
            IMepDevice* const valve = Place(host::Device::Valve, place);
            m_Network.Change([&] {
                // The first pipe ends at the valve and the second begins there, hence connector 1
                // of one and 0 of the other.
                GetConnector(m_First, 1)->ConnectTo(GetConnector(valve, 0));
                GetConnector(m_Second, 0)->ConnectTo(GetConnector(valve, 1));
            });
            return valve;
        }

        // Reads the parameter as the text shown to a user. The device has to have the parameter.
        std::wstring GetText(const IMepDevice& device, const IParameterDefinition* definition)
        {
            return device.GetElement()->GetElementParameters()->GetParameterByUid(definition->GetUid())->GetValueAsString();
        }

        sample::PipeNetwork m_Network;
        host::DeviceTypes m_Types;
        Pipe* m_First = nullptr;
        Pipe* m_Second = nullptr;
    };
} // namespace

TEST_F(MepDeviceTest, AGripIsDrawnWhereItIs)
{
    const IMepDevice* const radiator = Place(host::Device::Radiator, {1000, 0, 0});
    m_Network.Change([&] {
        // Built by hand for control point 0, and its drawing is calculated directly instead of
        // waiting for a regeneration.
        IElementShapeHandle* const grip = IElementShapeHandle::Create(m_Network, radiator->GetElementId(), 0, nullptr);
        grip->SetPosition(radiator->GetElement()->GetElementPositionPoints()->GetControlPoint(0));
        const auto drawing = MepDeviceGripPointGRepCalculator::Create(m_Network, grip->GetElementModelShape()->GetGraphicsShapeRdId());
        drawing->Execute();
        const auto* const point = ObjectCast<IGraphicsPoint>(grip->GetElementModelShape()->GetGraphicsElementShape()->GetChild(0));
        ASSERT_TRUE(point);
        EXPECT_TRUE(IsNear(point->GetPosition(), {1000, 0, 550}));
        std::vector<RegenDataId> inputs;
        MepDeviceGripPointPositionCalculator::Create(m_Network, grip->GetPositionRdId())->ReportInputDataIds(&inputs);
        // Without this input the grip would stay behind when the device is moved, as nothing would
        // tell its position to be calculated again.
        EXPECT_TRUE(std::ranges::count(inputs, IElementTransformationComponent::GetTransformedRdId(radiator->GetElementId())));
    });
}

TEST_F(MepDeviceTest, ANewDeviceHasTheConnectorsOfItsFamily)
{
    const IMepDevice* const radiator = Place(host::Device::Radiator, {1000, 0, 0});
    ASSERT_TRUE(radiator);
    EXPECT_EQ(radiator->GetName(), L"标准");
    ASSERT_EQ(radiator->GetConnectorManager()->GetConnectors().size(), 2u);
    EXPECT_TRUE(IsNear(radiator->GetConnectorManager()->GetConnectorById(0)->GetCoordinate().GetOrigin(), {1000, 0, 550})) << "the highest first";

    MepInstanceInput input;
    input.Document = m_Network;
    // The type itself is a good one; what is refused first is creating a view device from it. Then
    // a pipe type is tried, which is no device type at all.
    input.InstanceTypeId = m_Types.at(host::Device::Valve);
    const size_t count = m_Network->GetAllElements().size();
    m_Network.Change([&] {
        EXPECT_FALSE(IMepDevice::CreateViewDevice(input, {}));
        input.InstanceTypeId = m_Network.PipeTypeId;
        EXPECT_FALSE(IMepDevice::Create(input));
    });
    // A refused creation must not leave half an element behind.
    EXPECT_EQ(m_Network->GetAllElements().size(), count);
}

// Tries each type twice: first with its own category, which must be refused, then with the pump's,
// when only the connectors still decide.
TEST_F(MepDeviceTest, GetsOnlyTypesOfItsCategoryThatHaveItsConnectors)
{
    const IMepDevice* const pump = Place(host::Device::Pump, {});
    IElementBasicInformation& information = *const_cast<IElement*>(pump->GetElement())->GetBasicInformation();
    const ElementId typeId = information.GetTypeId();
    // The first pair is spelled out because the type of the list is deduced from it; the others
    // may then be plain braces.
    for (const auto& [kind, isPossible] : {std::pair(host::Device::Radiator, true), {host::Device::AirTerminal, false}})
    {
        const ElementId otherId = m_Types.at(kind);
        // SetTypeId is judged by its effect: a refused type leaves the old id in place.
        const auto getsType = [&] {
            m_Network.Change([&] { information.SetTypeId(otherId); });
            return information.GetTypeId() == otherId;
        };
        EXPECT_FALSE(getsType());
        m_Network.Change([&] { m_Network->GetElement(otherId)->GetBasicInformation()->SetCategoryUid(information.GetCategoryUid()); });
        EXPECT_EQ(getsType(), isPossible);
        // Puts the pump's own type back, so that the next kind is tried from the same state.
        m_Network.Change([&] { information.SetTypeId(typeId); });
    }
}

TEST_F(MepDeviceTest, PipesFollowOneThatGetsAnotherType)
{
    IMepDevice* const pump = Place(host::Device::Pump, {});
    Pipe* const pipe = m_Network.AddPipe({-3000, 0, 0}, {-200, 0, 0}, 50);
    Pipe* const further = m_Network.AddPipe({-3000, 0, 0}, {-3000, 3000, 0}, 50);
    IElementBasicInformation& information = *const_cast<IElement*>(pump->GetElement())->GetBasicInformation();
    const ElementId otherId = m_Types.at(host::Device::Radiator); // its pipe is 50 higher
    m_Network.Change([&] {
        GetConnector(pipe, 1)->ConnectTo(GetConnector(pump, 0));
        EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(pipe, 0), GetConnector(further, 0)));
        // Lends the radiator type the pump's category, without which the exchange below would be
        // refused.
        m_Network->GetElement(otherId)->GetBasicInformation()->SetCategoryUid(information.GetCategoryUid());
    });
    EXPECT_TRUE(m_Network.Change([&] { information.SetTypeId(otherId); }));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    // The pipe's end goes from (-200, 0, 0) to the new connector, so the pipe becomes longer and
    // rises by 50. The elbow passes the rise on, and the further pipe is lifted as a whole, its
    // free end included.
    EXPECT_TRUE(IsNear(pipe->GetEndPoint(), {0, 0, 50}));
    EXPECT_TRUE(IsNear(further->GetEndPoint(), {-3000, 3000, 50}));
}

// The elbow has to wait until the pipe at the pump has followed.
TEST_F(MepDeviceTest, FittingsAreSizedAlsoInAStepThatExchangesADevice)
{
    IMepDevice* const pump = Place(host::Device::Pump, {});
    Pipe* const pipe = m_Network.AddPipe({-3000, 0, 0}, {-200, 0, 0}, 50);
    // The riser is 100 wide and the pipe after it 32, so the elbow between them first has to deal
    // with two sizes.
    Pipe* const riser = m_Network.AddPipe({0, 0, 150}, {0, 0, 2000}, 100);
    Pipe* const thin = m_Network.AddPipe({0, 0, 2000}, {0, 3000, 2000}, 32);
    IElementBasicInformation& information = *pump->GetElement()->GetBasicInformation();
    const ElementId otherId = m_Types.at(host::Device::Radiator);
    const IMepFitting* elbow = nullptr;
    m_Network.Change([&] {
        GetConnector(pipe, 1)->ConnectTo(GetConnector(pump, 0));
        GetConnector(riser, 0)->ConnectTo(GetConnector(pump, 1));
        elbow = TavoFittingUtils::NewElbowFitting(GetConnector(riser, 1), GetConnector(thin, 0));
        m_Network->GetElement(otherId)->GetBasicInformation()->SetCategoryUid(information.GetCategoryUid());
    });
    // Both in one step: the pump's pipe has to follow the new type while the elbow loses its
    // riser. With just the thin pipe left, the elbow should take 32 and meet it directly.
    EXPECT_TRUE(m_Network.Change([&] {
        information.SetTypeId(otherId);
        m_Network->DeleteElement(riser->GetElementId());
    }));
    EXPECT_EQ(GetConnector(thin, 0)->GetConnectedElementId(), elbow->GetElementId()) << "without a transition";
}

TEST_F(MepDeviceTest, AValveTakesTheSizeOfTheLargerPipeAndStaysOnItsAxis)
{
    // With 100 on one side and 32 on the other the valve takes 100, and one transition fills the
    // step down to 32.
    IMepDevice* const valve = PutValveIntoRun(100, 32);
    EXPECT_DOUBLE_EQ(GetConnector(valve, 0)->GetSectionData()->GetDiameter(), 100);
    EXPECT_EQ(m_Network.GetFittings().size(), 1u) << "a transition to the thinner pipe";
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");

    // Both pipes are 32 now, so the valve shrinks with them and the transition has nothing left to
    // do.
    m_Network.Change([&] { m_First->SetDiameter(32); });
    EXPECT_DOUBLE_EQ(GetConnector(valve, 0)->GetSectionData()->GetDiameter(), 32);
    EXPECT_TRUE(m_Network.GetFittings().empty());
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");

    const std::string before = sample::DescribeNetwork(*m_Network);
    // A radius of 40 means diameter 80, while both pipes have 32. The step itself succeeds, but
    // the pipes' size wins and the valve returns to 32.
    EXPECT_TRUE(m_Network.Change([&] { ConnectorUtils::ModifyConnectorRadiusBindingParameter(GetConnector(valve, 0), 40); }));
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before) << "a typed size gives way";
}

// No transition comes between a valve and a tee: the sizes change where pipes give room for it, and the run of the tee stays straight.
TEST_F(MepDeviceTest, ATeeSuitsTheValvesThatAreJoinedToIt)
{
    for (const bool isInRun : {true, false})
    {
        SCOPED_TRACE(isInRun ? "in the run" : "at the branch");
        // The second network lies 10000 away, as the first one remains in the document.
        const Vector3d middle(0, isInRun ? 0 : 10000, 0);
        // All three pipes start in the middle, so connector 0 of each is the one at the tee.
        const auto addPipe = [&](const Vector3d& way) { return m_Network.AddPipe(middle, middle + way, 50); };
        Pipe* const east = addPipe({3000, 0, 0});
        Pipe* const north = addPipe({0, 3000, 0});
        Pipe* const other = addPipe(isInRun ? Vector3d(-3000, 0, 0) : Vector3d(0, -3000, 0));
        // The first two connectors form the straight run and the third is the branch. East, which
        // gets the valve, is thus in the run in the first pass and the branch in the second.
        m_Network.Change(
            [&] { TavoFittingUtils::NewTeeFitting(GetConnector(other, 0), GetConnector(isInRun ? east : north, 0), GetConnector(isInRun ? north : east, 0)); });
        // Makes room for a valve between the tee and a pipe: the pipe's start is drawn back by 100
        // along the port's direction, and the valve goes in the middle of the gap, at 50.
        const auto putValveBefore = [&](Pipe* pipe) {
            IConnector* const end = GetConnector(pipe, 0);
            IConnector* const port = end->GetConnectedConnector();
            // Port and frame are read before the disconnection, after which the pipe no longer
            // leads to the port.
            const Coordinate3d frame = port->GetCoordinate();
            m_Network.Change([&] {
                port->DisconnectFrom(end);
                pipe->SetStartPoint(frame.GetOrigin() + frame.GetZ() * 100);
            });
            IMepDevice* const valve = Place(host::Device::Valve, frame.GetOrigin() + frame.GetZ() * 50);
            m_Network.Change([&] {
                // The valve isn't turned, so its connector 0 looks to -X. It meets a port that
                // faces +X, and connector 1 meets one that faces -X. Ports along Y would need a
                // turned valve.
                port->ConnectTo(GetConnector(valve, frame.GetZ().GetX() > 0 ? 0 : 1));
                end->ConnectTo(GetConnector(valve, frame.GetZ().GetX() > 0 ? 1 : 0));
            });
            return valve;
        };
        IMepDevice* const valve = putValveBefore(east);
        const std::string before = sample::DescribeNetwork(*m_Network);
        // The last diameter is the one at the start, so after going up and down the network has to
        // be exactly what it was.
        for (const double diameter : {100, 20, 50})
        {
            // Other lies across the tee from the valve or in the run beside its branch. The valve
            // keeps 50 either way, so the change of size has to happen on the side of the pipe.
            m_Network.Change([&] { EXPECT_TRUE(other->SetDiameter(diameter)); });
            EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "") << diameter;
            EXPECT_EQ(GetConnector(valve, 0)->GetSectionData()->GetDiameter(), 50);
        }
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        if (!isInRun)
            continue;
        // With a valve on both sides of the run there is no pipe left next to the tee that could
        // take up a difference, so a new size for one of them is refused.
        putValveBefore(other);
        const std::string between = sample::DescribeNetwork(*m_Network);
        EXPECT_FALSE(m_Network.Change([&] { ConnectorUtils::ModifyConnectorRadiusBindingParameter(GetConnector(valve, 0), 40); }))
            << "the other keeps its size";
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), between);
    }
}

// The transitions at both ends leave no piece of the pipe.
TEST_F(MepDeviceTest, ASizeWhoseTransitionsWouldBeCutOffIsRefused)
{
    PutValveIntoRun(100, 100);
    // Leaves the first pipe just 300 long, from -350 to -50, and the tee takes a part of that too.
    m_Network.Change([&] { m_First->SetStartPoint({-350, 0, 0}); });
    Pipe* const west = m_Network.AddPipe({-3400, 0, 0}, {-350, 0, 0}, 32);
    Pipe* const north = m_Network.AddPipe({-350, 0, 0}, {-350, 3000, 0});
    m_Network.Change([&] { TavoFittingUtils::NewTeeFitting(GetConnector(west, 1), GetConnector(m_First, 0), GetConnector(north, 0)); });
    const std::string before = sample::DescribeNetwork(*m_Network);
    // At 25 the pipe would need a transition towards the valve of 100 and another towards the tee,
    // more than fits into its length.
    EXPECT_FALSE(m_Network.Change([&] { m_First->SetDiameter(25); }));
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

TEST_F(MepDeviceTest, AnElbowIsRefusedBetweenValvesOfDifferentSizes)
{
    IMepDevice* const west = Place(host::Device::Valve, {-1000, 0, 0});
    IMepDevice* const north = Place(host::Device::Valve, {0, 1000, 0});
    // After a quarter turn the valve's connectors lie along Y, and its connector 0 looks to -Y,
    // towards the elbow's place. The west valve already looks there with connector 1.
    m_Network.Change([&] { north->GetElement()->GetTransformationComponent()->Rotate({0, 1000, 0}, Vector3d::UnitZ, Constants::MATH_PI / 2); });
    // Radius 10 against 25 has to be refused and 25 against 25 accepted, so every expectation
    // below depends on radius == 25.
    for (const double radius : {10, 25})
    {
        m_Network.Change([&] {
            ConnectorUtils::ModifyConnectorRadiusBindingParameter(GetConnector(west, 0), 25);
            ConnectorUtils::ModifyConnectorRadiusBindingParameter(GetConnector(north, 0), radius);
        });
        IPipeFitting* const elbow = m_Network.AddFitting(FittingPartType::Elbow, {0, 0, 0});
        const double reach = 75; // of an elbow of diameter 50
        m_Network.Change([&] {
            // Moves each valve so that its connector lies exactly 75 from the corner, where the
            // elbow's end is. The difference between target and connector is applied to the whole
            // valve.
            west->GetElement()->GetElementPosition()->Translate(Vector3d(-reach, 0, 0) - GetConnector(west, 1)->GetCoordinate().GetOrigin());
            north->GetElement()->GetElementPosition()->Translate(Vector3d(0, reach, 0) - GetConnector(north, 0)->GetCoordinate().GetOrigin());
        });
        // Both joints are made in one step, so a refusal takes back the first joint too.
        EXPECT_EQ(m_Network.Change([&] {
            GetConnector(elbow, 0)->ConnectTo(GetConnector(west, 1));
            GetConnector(elbow, 1)->ConnectTo(GetConnector(north, 0));
        }),
                  radius == 25);
        EXPECT_EQ(GetConnector(elbow, 0)->IsConnected(), radius == 25);
    }
    // Looks for complaints about sizes only. The elbow of the refused pass is still in the
    // document.
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network).find("sizes"), std::string::npos);
}

TEST_F(MepDeviceTest, TheRunFollowsADraggedValve)
{
    IMepDevice* const valve = PutValveIntoRun(100, 100);
    // Along the run, upwards and sideways. The moves add up, so the place is read again before
    // each one.
    for (const Vector3d& move : {Vector3d(300, 0, 0), Vector3d(0, 0, 200), Vector3d(0, 150, 0)})
    {
        const Vector3d place = valve->GetElement()->GetElementPosition()->GetPointByIndex(0);
        m_Network.Change([&] {
            const auto context = IElementMoveContext::CreateElementMoveContext(m_Network, {valve->GetElementId()}, move);
            EXPECT_TRUE(valve->GetElement()->GetTransformationComponent()->Translate(*context));
        });
        EXPECT_TRUE(IsNear(valve->GetElement()->GetElementPosition()->GetPointByIndex(0), place + move));
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    }
}

TEST_F(MepDeviceTest, AValveWhoseOriginLiesBesideTheRunKeepsItsConnectorsOnIt)
{
    FamilyDefinition family;
    family.Name = L"Eccentric";
    family.CategoryUid = TavoCategoryUniIdentities::BICU_PLUMBING_PIPE_VALVE;
    // The valve behaviour comes from the type parameter, which has to be part of the family before
    // it is registered.
    const IParameterDefinition* const partType = GetParamDef_DevicePartType();
    family.TypeParameters.push_back(IParameter::CreateParameter(nullptr, partType->GetStorageType(), {}, partType->GetUid(), ParameterProcessType::Type3));
    family.TypeParameters.back()->SetValueAsInt(6);
    family.CreateConnectors = [](const IInstance&) -> OwnerPtr<IParameterValueStorage> {
        auto datas = IMEPConnectorCustomDatas::Create();
        // Two connectors at x = -50 and 50, both 60 beside the origin in Y and facing away from
        // each other.
        for (const int i : {0, 1})
        {
            OwnerPtr<IPipeConnectorData> data = IPipeConnectorData::Create();
            const Vector3d away = i == 0 ? Vector3d::NegaUnitX : Vector3d::UnitX;
            data->SetConnectorId(1010 + 10 * i);
            // Given by X and Y: UnitZ cross away is X and UnitZ is Y, which makes Z equal to away.
            data->SetCoordinate(Coordinate3d(away * 50 + Vector3d(0, 60, 0), Vector3d::UnitZ.Cross(away), Vector3d::UnitZ));
            data->SetIsPrimary(i == 0);
            // Each names the other one as its counterpart: 1 for 0 and 0 for 1.
            data->SetLinkedNumber(1 - i);
            data->SetIsUseRadius(true);
            data->SetRadius({50, {}});
            datas->AddData(std::move(data));
        }
        return datas;
    };
    FamilyLibrary::Register(L"Eccentric", std::move(family));
    m_Network.Change([&] {
        IInstanceType* const type = FamilyLibrary::Load(m_Network, L"Eccentric")->GetInstanceTypes().front();
        IMepDeviceType::Create(type);
        // Replaces the ordinary valve type, so that PutValveIntoRun places this one.
        m_Types[host::Device::Valve] = type->GetElementId();
    });
    // At y = -60 the offset of 60 brings the connectors back to y = 0, onto the pipes.
    IMepDevice* const valve = PutValveIntoRun(100, 100, {0, -60, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    for (const double slope : {2.0, -1.0})
    {
        m_Network.Change([&] { EXPECT_TRUE(m_First->SetSlope(slope)); });
        // Moves just the first pipe sideways. The valve has to come along and keep its origin 60
        // beside the pipe's end, which the check on Y below confirms.
        m_Network.Change([&] { m_First->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, 100, 0})); });
        EXPECT_NEAR(m_First->GetSlope(), slope, 1e-6);
        // A sloped pipe no longer lies in one line with its neighbour, so joints are allowed to
        // bend up to MaxJointAngle.
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network, TavoConstants::MaxJointAngle), "");
        EXPECT_NEAR(valve->GetElement()->GetElementPosition()->GetPointByIndex(0).GetY(), m_First->GetEndPoint().GetY() - 60, 1e-6);
    }
    // Different sizes bring a transition into the run, so the turn below is also tried with one in
    // place.
    m_Network.Change([&] { m_First->SetDiameter(32), m_Second->SetDiameter(25); });
    const Vector3d end = GetConnector(valve, 0)->GetCoordinate().GetOrigin();
    const Vector3d axis = (m_Second->GetEndPoint() - m_Second->GetStartPoint()).Normalize();
    const Vector3d place = valve->GetElement()->GetElementPosition()->GetPointByIndex(0);
    // The axis runs through the valve's origin, 60 away from its connectors. Turning by 0.01
    // radians would therefore shift them by 60 · 0.01 = 0.6, far more than the tolerance of 0.01,
    // unless the valve is brought back.
    EXPECT_TRUE(m_Network.Change([&] { valve->GetElement()->GetTransformationComponent()->Rotate(place, axis, 0.01); }));
    EXPECT_TRUE(IsNear(GetConnector(valve, 0)->GetCoordinate().GetOrigin(), end, 0.01)) << "turned about itself, it comes back onto the run";
}

TEST_F(MepDeviceTest, APipeAtADeviceTakesOnlySlopesThatTheirJointHolds)
{
    // Each end of the pipe is tried with each of two diameters, so a rule that looks only at the
    // start or only at one size would show.
    for (const auto& [end, diameter] : {std::pair(0, 50.0), {1, 50.0}, {0, 100.0}, {1, 100.0}})
    {
        IMepDevice* const radiator = Place(host::Device::Radiator, Vector3d());
        const Vector3d place = GetConnector(radiator, 0)->GetCoordinate().GetOrigin();
        const Vector3d away = place - Vector3d(2000, 0, 0);
        // Builds the pipe so that the connector with the number end is the one at the device.
        Pipe* const pipe = end == 0 ? m_Network.AddPipe(place, away, diameter) : m_Network.AddPipe(away, place, diameter);
        m_Network.Change([&] { GetConnector(pipe, end)->ConnectTo(GetConnector(radiator, 0)); });
        const std::string before = sample::DescribeNetwork(*m_Network);
        // Too steep in either direction for the joint, so SetSlope has to refuse and leave the
        // pipe alone.
        for (const double slope : {-20.0, 20.0})
            m_Network.Change([&] { EXPECT_FALSE(pipe->SetSlope(slope)); });
        // 40 sideways over a length of 2000 is just about 1.1 degrees, and still refused.
        const Vector3d aside = away + Vector3d(0, 40, 0); // the device doesn't turn
        EXPECT_FALSE(m_Network.Change([&] { end == 0 ? pipe->SetEndPoint(aside) : pipe->SetStartPoint(aside); }));
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        // A gentle slope is taken exactly and must not cost the joint.
        m_Network.Change([&] { EXPECT_TRUE(pipe->SetSlope(4)); });
        EXPECT_NEAR(pipe->GetSlope(), 4, 1e-6);
        EXPECT_TRUE(GetConnector(pipe, end)->IsConnected());
    }
}

// The transition before the tee turns with the pipe, and the tee doesn't.
TEST_F(MepDeviceTest, APipeBetweenAValveAndTheRunOfATeeGetsTheSlopeThatWasTyped)
{
    PutValveIntoRun(50, 50);
    Pipe* const west = m_Network.AddPipe({-4000, 0, 0}, {-2000, 0, 0});
    Pipe* const north = m_Network.AddPipe({-2000, 0, 0}, {-2000, 3000, 0});
    // West and the first pipe form the run and north is the branch, so the pipe lies between the
    // straight side of the tee and the valve.
    m_Network.Change([&] { TavoFittingUtils::NewTeeFitting(GetConnector(west, 1), GetConnector(m_First, 0), GetConnector(north, 0)); });
    for (const double slope : {3.0, -2.0})
    {
        // The second slope is set on top of the first and falls instead of rising, so the result
        // must not depend on the slope before.
        m_Network.Change([&] { EXPECT_TRUE(m_First->SetSlope(slope)); });
        EXPECT_NEAR(m_First->GetSlope(), slope, 1e-6);
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network, TavoConstants::MaxJointAngle), "");
    }
}

// Its end could only rise with the whole ring, and the valve with that.
TEST_F(MepDeviceTest, APipeThatATransitionJoinsToAValveInARingGetsNoSlope)
{
    // The sizes 100 and 50 call for a transition at the second pipe, the one whose slope is tried.
    PutValveIntoRun(100, 50);
    Pipe* const east = m_Network.AddPipe({2000, 0, 0}, {2000, 3000, 0});
    Pipe* const north = m_Network.AddPipe({2000, 3000, 0}, {-2000, 3000, 0});
    Pipe* const west = m_Network.AddPipe({-2000, 3000, 0}, {-2000, 0, 0});
    // Closes the ring with an elbow at each corner, from the second pipe round over y = 3000 and
    // back to the first.
    m_Network.Change([&] {
        TavoFittingUtils::NewElbowFitting(GetConnector(m_Second, 1), GetConnector(east, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(east, 1), GetConnector(north, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(north, 1), GetConnector(west, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(west, 1), GetConnector(m_First, 0));
    });
    // Taken after the elbows were made, as they shorten the pipes.
    const std::string before = sample::DescribeNetwork(*m_Network);
    m_Network.Change([&] { EXPECT_FALSE(m_Second->SetSlope(3)); });
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

TEST_F(MepDeviceTest, ThePanelTellsOfAllSystemsOfADevice)
{
    IMepDevice* const radiator = Place(host::Device::Radiator, Vector3d());
    // A device without a system shows this text and not an empty one.
    EXPECT_EQ(GetText(*radiator, GetParamDef_SystemTypeParameter()), L"未定义");
    m_Network.Change([&] {
        // Puts each connector into a system of its own with a type of its own, so the panel has
        // two names to join.
        for (const int i : {0, 1})
        {
            const auto classification = static_cast<MEPSystemClassification>(21 + i);
            const IPipingSystemType* const type = IPipingSystemType::Create({m_Network, classification, i == 0 ? L"Supply" : L"Return", {}, L""});
            MepSystemInput input;
            input.Document = m_Network;
            input.SystemTypeId = type->GetElementId();
            IPipingSystem::Create(input)->Add(GetConnector(radiator, i));
        }
    });
    EXPECT_EQ(GetText(*radiator, GetParamDef_SystemTypeParameter()), L"Supply,Return");
    // A new system is named after its type plus a number. Both texts list the systems in the order
    // of the connectors, parted by a comma without a space.
    EXPECT_EQ(GetText(*radiator, GetParamDef_SystemNameParameter()), L"Supply 1,Return 1");
    EXPECT_EQ(radiator->GetMepSystemIds().size(), 2u);
    EXPECT_EQ(radiator->GetElement()->GetElementPositionPoints()->GetControlPointCount(), 2);

    const IElement* const type = m_Network->GetElement(m_Types.at(host::Device::AirTerminal));
    // A text made from two sizes is read from the type, without any terminal being placed.
    EXPECT_EQ(type->GetElementParameters()->GetParameterByUid(GetParamDef_EndTuyereSizeParameter()->GetUid())->GetValueAsString(), L"300×200");
}

TEST_F(MepDeviceTest, SizesThatNoSectionHasAreRefused)
{
    IMepDevice* const damper = Place(host::Device::Damper, {0, 1000, 0});
    IMepDevice* const valve = PutValveIntoRun(100, 100);
    IMepFitting* const elbow = m_Network.AddFitting(FittingPartType::Elbow, {0, 2000, 0});
    // The uids come from the sections' bindings, so the test types into the very parameters that
    // drive valve and elbow.
    const UniIdentity radius = GetConnector(valve, 0)->GetSectionData()->GetDiameterOrRadiusBindingParameterUid();
    const UniIdentity radiusOfElbow = GetConnector(elbow, 0)->GetSectionData()->GetDiameterOrRadiusBindingParameterUid();

    FamilyDefinition family; // whose types have the sizes
    family.Name = L"Fixed";
    family.CategoryUid = TavoCategoryUniIdentities::BICU_PLUMBING_PLUMBING_FIXTURE;
    family.TypeParameters.push_back(
        IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, host::Width()->GetUid(), ParameterProcessType::Type3));
    family.TypeParameters.back()->SetValueAsDouble(50);
    family.CreateConnectors = [](const IInstance&) -> OwnerPtr<IParameterValueStorage> {
        auto datas = IMEPConnectorCustomDatas::Create();
        OwnerPtr<IPipeConnectorData> data = IPipeConnectorData::Create();
        data->SetIsUseRadius(true);
        // Binds the connector's radius to the type's width. A wrong width typed at the type would
        // thus reach the section of every device that has it.
        data->SetRadius({50, host::Width()->GetUid()});
        datas->AddData(std::move(data));
        return datas;
    };
    FamilyLibrary::Register(L"Fixed", std::move(family));
    m_Network.Change([&] {
        IInstanceType* const type = FamilyLibrary::Load(m_Network, L"Fixed")->GetInstanceTypes().front();
        IMepDeviceType::Create(type);
        // Takes the slot of the toilets, so that Place can be used for the new family.
        m_Types[host::Device::Toilet] = type->GetElementId();
    });
    const IMepDevice* const toilet = Place(host::Device::Toilet, {0, 3000, 0});
    const IElement* const terminalType = m_Network->GetElement(m_Types.at(host::Device::AirTerminal));
    const std::string before = sample::DescribeNetwork(*m_Network);
    // The damper is joined to nothing, so its size is also compared by its box.
    const Box3d boxBefore = m_Network.GetBox(*damper);
    // as_const makes the first pair hold a const element. That fixes the type for the whole list,
    // and the other entries convert to it.
    for (const auto& [element, uid] : {std::pair(std::as_const(*damper).GetElement(), host::Width()->GetUid()),
                                       {damper->GetElement(), host::Height()->GetUid()},
                                       {valve->GetElement(), radius},
                                       {elbow->GetElement(), radiusOfElbow},
                                       {toilet->GetElement()->GetBasicInformation()->GetTypeElement(), host::Width()->GetUid()},
                                       {terminalType, GetParamDef_ThroatHeightParameter()->GetUid()}})
        for (const double size : {-200.0, 0.0, double(NAN)})
        {
            std::wstring reason;
            // The step as a whole succeeds. It is SetParameter that refuses the value, and it has
            // to give a reason.
            EXPECT_TRUE(m_Network.Change([&] {
                const OwnerPtr<IParameter> typed = element->GetElementParameters()->GetParameterByUid(uid);
                typed->SetValueAsDouble(size);
                EXPECT_FALSE(element->GetElementParameters()->SetParameter(typed.get(), &reason)) << size;
            }));
            EXPECT_FALSE(reason.empty());
        }
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    EXPECT_TRUE(IsNear(m_Network.GetBox(*damper), boxBefore));
}

// The definitions' ids hold a group in the thousands and a serial number before the last digit.
TEST_F(MepDeviceTest, ConnectorsComeInAFixedOrderAndKeepTheirNumbers)
{
    // Captured by reference, like mainId below. Changing them later changes what the family
    // reports the next time it is asked.
    std::vector<int32_t> ids{1010, 1020, 2010, 2020};
    int32_t mainId = 2010;
    FamilyDefinition family;
    family.Name = L"Odd";
    family.CategoryUid = TavoCategoryUniIdentities::BICU_PLUMBING_PUMP;
    family.CreateConnectors = [&](const IInstance&) -> OwnerPtr<IParameterValueStorage> {
        auto datas = IMEPConnectorCustomDatas::Create();
        for (const int32_t id : ids)
        {
            OwnerPtr<IPipeConnectorData> data = IPipeConnectorData::Create();
            data->SetConnectorId(id);
            // With mainId 0 no connector matches, so the family has no primary one.
            data->SetIsPrimary(id == mainId);
            datas->AddData(std::move(data));
        }
        return datas;
    };
    FamilyLibrary::Register(L"Odd", std::move(family));
    ElementId typeId;
    m_Network.Change([&] {
        IInstanceType* const type = FamilyLibrary::Load(m_Network, L"Odd")->GetInstanceTypes().front();
        IMepDeviceType::Create(type);
        typeId = type->GetElementId();
    });
    const auto getOrder = [](const IMepDevice* device) {
        std::vector<int32_t> order;
        for (const auto& connector : device->GetConnectorManager()->GetConnectors())
            order.push_back(connector->GetConnectionDataId());
        return order;
    };
    const auto place = [&] {
        ElementId id;
        m_Network.Change([&] { id = host::PlaceDevice(m_Network, typeId, m_Network.LevelId, Vector3d()); });
        return TavoAndZundElementConverter::ToMepDevice(m_Network->GetElement(id));
    };
    // Marks the device's driven parameters as out of date, so the step's regeneration asks the
    // family for its connectors again.
    const auto update = [&](const IMepDevice* device) {
        m_Network.Change([&] { m_Network->GetRegenerator()->MarkRegenDataId(device->GetElement()->GetElementParameters()->GetDrivenParametersRdId()); });
    };
    using Order = std::vector<int32_t>;
    const IMepDevice* const device = place();
    // 2010 is primary, so its group 2 goes first within each serial number: 2010 and 1010 for
    // serial 1, then 2020 and 1020 for serial 2.
    EXPECT_EQ(getOrder(device), (Order{2010, 1010, 2020, 1020}));
    mainId = 0;
    // Without a primary connector the order is simply that of rising ids. The device placed
    // earlier is not affected.
    EXPECT_EQ(getOrder(place()), (Order{1010, 1020, 2010, 2020}));

    // 1005 stands first in the family's list and has the lowest id. It still goes to the end,
    // since a place further up would renumber connectors that pipes may already be joined to.
    ids = {1005, 1010, 1020, 2010, 2020};
    update(device);
    EXPECT_EQ(getOrder(device), (Order{2010, 1010, 2020, 1020, 1005})) << "a new one comes last";
    // The family now has two connectors, but the device keeps all five, so that joints to the
    // missing ones don't lose their connector.
    ids = {1010, 1020};
    update(device);
    EXPECT_EQ(getOrder(device).size(), 5u) << "none is taken away";
}
