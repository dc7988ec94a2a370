/*
 * Runs single upgrade functions directly on freshly drawn pipes, ducts, wires, air terminals and
 * families. In contrast to the tests that save and reopen, each one brings an open document into
 * an older state, calls the function inside a change and looks at the same objects afterwards.
 * Pointers to elements therefore stay in use across the upgrade. Some checks are made within the
 * change and others after it, because finishing the change can alter the network again.
 */
#include <gtest/gtest.h>

#include "Support/DeviceNetwork.h"
#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "Support/WireNetwork.h"
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IWireType.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IElementModelShape.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    class UpgradeNetworkTest : public testing::Test
    {
    protected:
        // An elbow for 32 between transitions, to which pipes of the given sizes lead from the west and the north, upgraded. The
        // northern transition may lead to the side of its pipe instead of the end.
        void UpgradeElbowBetweenTransitions(double west, double north, double height, bool isAtSide = false)
        {
            // Set anew by each addLeg call, so after both legs it points to the northern pipe, the
            // one that isAtSide is about.
            Pipe* far = nullptr;
            const auto addLeg = [&](const Vector3d& direction, double diameter) {
                const Vector3d lift(0, 0, height);
                // The outer pipe runs from 1000 to 3000 and the inner one from 100 to 1000. The
                // lift raises the outer one alone, so any height but 0 makes the transition
                // between them eccentric.
                far = m_Network.AddPipe(direction * 1000 + lift, direction * 3000 + lift, diameter);
                Pipe* const near = m_Network.AddPipe(direction * 100, direction * 1000, 32);
                m_Network.Change([&] { TavoFittingUtils::NewTransitionFitting(GetConnector(far, 0), GetConnector(near, 1)); });
                return near;
            };
            // A braced list is evaluated from left to right, so west comes first and north last.
            // Swapping them would leave far on the western pipe.
            Pipe* const legs[] = {addLeg({-1, 0, 0}, west), addLeg({0, 1, 0}, north)};
            m_Network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(legs[0], 0), GetConnector(legs[1], 0)); });
            m_Network.Change([&] {
                for (Pipe* const leg : legs)
                {
                    // Both partners are fetched before the leg is deleted, as they are found
                    // through its connectors. Joined to each other, they leave the elbow directly
                    // at the transition.
                    IConnector* const ends[] = {GetConnector(leg, 0)->GetConnectedConnector(), GetConnector(leg, 1)->GetConnectedConnector()};
                    m_Network->DeleteElement(leg->GetElementId());
                    ends[0]->ConnectTo(ends[1]);
                }
                EXPECT_EQ(CountTransitions(), 2u);
                if (isAtSide)
                {
                    IConnector* const end = GetConnector(far, 0)->GetConnectedConnector();
                    end->DisconnectFrom(GetConnector(far, 0));
                    // The pipe starts near (0, 1000, 0), so twice that is near (0, 2000, 0), well
                    // inside a pipe that ends at 3000.
                    end->ConnectTo(far->AddCurveConnector(far->GetStartPoint() * 2));
                }
                DocUpgradeSuperfluousTransitionFitting(*m_Network);
                // Counted before the change is finished. The caller counts again afterwards, when
                // an elbow between unequal pipes may have got a transition back.
                EXPECT_EQ(CountTransitions(), height != 0 || isAtSide ? 2u : 0u); // the elbow would turn or move with one
            });
        }
        size_t CountTransitions() const
        {
            return static_cast<size_t>(
                std::ranges::count_if(m_Network.GetFittings(), [](const IMepFitting* f) { return FittingPartTypeUtils::IsTransitionFitting(f); }));
        }

        sample::DeviceNetwork m_Network;
    };
} // namespace

TEST_F(UpgradeNetworkTest, ElbowsMeetTheirPipesWithoutNeedlessTransitions)
{
    struct Case
    {
        double North, Height;
        size_t Expected;
    };
    // The western pipe is always 100. With 100 in the north no transition is left, with 25 one is
    // needed for the difference in size, and with a lift of 20 both stay.
    for (const auto& [north, height, expected] : {Case{100, 0, 0}, {25, 0, 1}, {100, 20, 2}}) // eccentric ones are needed
    {
        UpgradeElbowBetweenTransitions(100, north, height);
        EXPECT_EQ(CountTransitions(), expected);
        // An empty description means that no joint is bad, so removing transitions has not left
        // gaps or ends that don't meet.
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
        // Fittings and pipes are deleted because the next case is drawn at the same place and
        // counts the transitions of the whole network.
        m_Network.Change([&] {
            for (const UniIdentity& category : {TavoCategoryUniIdentities::BICU_PIPE_FITTING, TavoCategoryUniIdentities::BICU_PIPE_CURVE})
                for (const IElement* const element : TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(m_Network, category))
                    m_Network->DeleteElement(element->GetElementId());
        });
    }
}

TEST_F(UpgradeNetworkTest, TransitionsAtTheSideOfAPipeStay)
{
    // The expectation is inside the helper: sizes and height are those of the first case above,
    // where both transitions go, so the joint at the side alone is what keeps them.
    UpgradeElbowBetweenTransitions(100, 100, 0, true);
}

TEST_F(UpgradeNetworkTest, RefrigerantPipesHaveTwoLinesOfHalfTheirSize)
{
    // Its half, 14, must be set as it is, without being fitted to a listed size.
    Pipe* const pipe = m_Network.AddPipe({}, {3000, 0, 0}, 28); // no size of the segment
    Pipe* const other = m_Network.AddPipe({0, 1000, 0}, {3000, 1000, 0}, 32);
    ElementId typeId;
    m_Network.Change([&] { typeId = IPipingSystemType::Create({m_Network, MEPSystemClassification::Refrigerant, L"Refrigerant", {}, L""})->GetElementId(); });
    m_Network.AddSystem(typeId, {pipe});
    m_Network.AddSystem(m_Network.AddSystemType(L"Water"), {other});
    m_Network.Change([&] { DocUpgradeRefrigerantPipe(*m_Network); });
    EXPECT_EQ(pipe->GetDiameter(), 28);
    EXPECT_EQ(pipe->GetFluidPipeDiameter(), 14);
    EXPECT_EQ(pipe->GetTrachealPipeDiameter(), 14);
    // The water pipe goes through the same upgrade and must be passed over, as its system is not a
    // refrigerant one.
    EXPECT_EQ(other->GetFluidPipeDiameter(), 0);
}

TEST_F(UpgradeNetworkTest, CurvesAreDrawnAnewAndOpenWhereTheyAreJoined)
{
    Pipe* const pipe = m_Network.AddPipe({}, {3000, 0, 0});
    Pipe* const next = m_Network.AddPipe({3000, 0, 0}, {6000, 0, 0});
    // Joins the end of the first pipe and leaves its start free, which is why EndOnly is expected
    // below.
    m_Network.Change([&] { GetConnector(pipe, 1)->ConnectTo(GetConnector(next, 0)); });
    IElementModelShape* const shape = pipe->GetOwnerElement()->GetElementModelShape();
    // Either function has to do the whole work by itself, so the shape is emptied and the setting
    // reset before each.
    for (const auto upgrade : {DocUpgradeGRepForMiddleLineTag, DocUpgradeSimplifyBodyFace})
    {
        m_Network.Change([&] {
            shape->SetGraphicsElementShape(IGraphicsElementShape::Create(GraphicsRenderLayer::Model));
            pipe->SetCurveSimplifyEnum(MepCurveSimplifyEnum::NoEnd); // which earlier versions didn't know
        });
        // Without this the check for children below could pass on graphics left from before.
        ASSERT_EQ(shape->GetGraphicsElementShape()->GetChildrenCount(), 0);
        m_Network.Change([&] { upgrade(*m_Network); });
        EXPECT_GT(shape->GetGraphicsElementShape()->GetChildrenCount(), 0);
        EXPECT_EQ(pipe->GetCurveSimplifyEnum(), MepCurveSimplifyEnum::EndOnly);
    }
}

TEST(UpgradeWires, SizesAreSortedAndWiresDrawnAboveTheModel)
{
    sample::WireNetwork network;
    const Wire* const wire = network.AddWire(network.AddLamp({}), {{1000, 0, 0}}, network.AddLamp({2000, 0, 0}));
    ASSERT_TRUE(wire);
    IElementModelShape* const shape = wire->GetOwnerElement()->GetElementModelShape();
    IWireType* type = nullptr;
    network.Change([&] {
        // Compared as text these sizes are already in order, since "10" comes before "2.5". The
        // expected 2.5, 4, 10 needs a comparison by number.
        type = IWireType::Create({network, L"Old", 1, {L"10", L"2.5", L"4"}, {}});
        // Changes the layer on a clone and hands that back, so the graphics stay the same and just
        // the layer is that of an older document.
        OwnerPtr<IGraphicsElementShape> old = shape->CloneGraphicsElementShape();
        old->SetRenderLayer(GraphicsRenderLayer::Model);
        shape->SetGraphicsElementShape(std::move(old));
    });
    network.Change([&] {
        DocUpgradeWireTypes(*network);
        UpdateWireRendering(*network);
    });
    EXPECT_EQ(type->GetWireSpecs(), (std::vector<std::wstring>{L"2.5", L"4", L"10"}));
    EXPECT_EQ(shape->GetGraphicsElementShape()->GetRenderLayer(), GraphicsRenderLayer::Symbol);
}

TEST(UpgradeAirTerminals, TheyStayWhereTheyAreAndGoWithTheirDuct)
{
    sample::DuctDocument document;
    Duct* const duct = document.AddDuct(document.MakeRectangular({0, 0, 3000}, {5000, 0, 3000}, 300, 200));
    std::vector<IElement*> terminals;
    ElementId planeId;
    const Vector3d places[] = {{2000, 0, 2900}, {3000, 0, 2900}};
    document.Change([&] {
        const ElementId typeId = host::LoadDeviceFamilies(document).at(host::Device::AirTerminal);
        // The plane refers to the duct and lies at its lower face: the axis is at 3000 and the
        // height is 200, so 3000 - 100 = 2900.
        planeId = IReferencePlane::Create(document, INodeReference::Create(duct->GetElementId(), GraphicsNodeId()),
                                          Coordinate3d({0, 0, 2900}, Vector3d::UnitX, Vector3d::UnitY))
                      ->GetElementId();
        for (const Vector3d& place : places)
            terminals.push_back(document->GetElement(host::PlaceDevice(document, typeId, planeId, place)));
    });
    // All three functions run in one change, and places and plane are checked after the last of
    // them.
    document.Change([&] {
        DocUpgradeAirTerminalData(*document);
        DocUpgradeNewAirterminal(*document);
        DocUpgradeAirTerminalFamily(*document);
    });
    // The terminals must no longer depend on the plane they were placed on, which the upgrade
    // removes.
    EXPECT_FALSE(document->GetElement(planeId));
    const auto expectMoved = [&](const Vector3d& move) {
        for (size_t i = 0; i < terminals.size(); ++i)
            EXPECT_TRUE(IsNear(terminals[i]->GetElementPosition()->GetPointByIndex(0), places[i] + move));
    };
    // A zero move checks that the upgrade itself has not shifted anything. The later call checks
    // that the terminals follow the duct by the same vector.
    expectMoved({});
    const Vector3d move(100, 200, 300);
    document.Change([&] { duct->GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(move)); });
    expectMoved(move);
}

TEST(UpgradeAirTerminals, TheyStayWhereTheyAreAtTheEndOfADuctAndBesideIt)
{
    sample::DuctDocument document;
    Duct* const duct = document.AddDuct(document.MakeRectangular({0, 0, 3000}, {5000, 0, 3000}, 300, 200));
    // None of these is on the lower face: the first is 50 before the start of the duct, the second
    // 900 below the face, and the third level with it but 250 outside the side, as half the width
    // is 150.
    const Vector3d places[] = {{-50, 0, 3000}, {2000, 0, 2000}, {3000, 400, 2900}};
    std::vector<IElement*> terminals;
    document.Change([&] {
        const ElementId typeId = host::LoadDeviceFamilies(document).at(host::Device::AirTerminal);
        for (const Vector3d& place : places)
        {
            const IReferencePlane* const plane = IReferencePlane::Create(document, INodeReference::Create(duct->GetElementId(), GraphicsNodeId()),
                                                                         Coordinate3d(place, Vector3d::UnitX, Vector3d::UnitY));
            terminals.push_back(document->GetElement(host::PlaceDevice(document, typeId, plane->GetElementId(), place)));
        }
    });
    document.Change([&] {
        // A third of a turn about the diagonal passes the axes round, z to x when right-handed, so
        // an upright terminal comes to lie along the duct. The turn is about the terminal's own
        // place, which therefore stays.
        const Matrix4d towardsDuct = Matrix4d::MakeRotate(places[0], Vector3d(1, 1, 1).Normalize(), Constants::MATH_PI * 2 / 3);
        terminals[0]->GetTransformationComponent()->Transform(towardsDuct);
        ConnectorUtils::GetAllConnectors(terminals[0])[0]->ConnectTo(GetConnector(duct, 0));
    });
    const auto expectPlaces = [&] {
        for (size_t i = 0; i < terminals.size(); ++i)
            EXPECT_TRUE(IsNear(terminals[i]->GetElementPosition()->GetPointByIndex(0), places[i]));
    };
    document.Change([&] { DocUpgradeNewAirterminal(*document); });
    expectPlaces();
    // The connection at the duct's end must survive, and the two that are merely near the duct
    // must not be given one, although their planes refer to it.
    for (const IElement* const terminal : terminals)
        EXPECT_EQ(ConnectorUtils::HasConnectedConnector(terminal), terminal == terminals[0]);
    // Deleting the duct must neither delete the terminals nor move them, even the one that was
    // connected to it.
    document.Change([&] { document->DeleteElement(duct->GetElementId()); });
    expectPlaces();
}

TEST(UpgradeFamilies, TheFlangedDuctTeeIsThatOfTodaysFile)
{
    ProjectDocument document;
    // Marks the later version of a family: its definition has this parameter and the earlier one
    // does not.
    const IParameterDefinition* const added = GetParamDef_LengthParameter();
    const std::wstring names[] = {L"矩形风管T形三通-法兰1", L"矩形风管T形三通"};
    std::vector<const IElement*> types;
    const auto registerFamilies = [&](bool isOfToday) {
        for (const std::wstring& name : names)
        {
            FamilyDefinition definition;
            definition.Name = name;
            if (isOfToday)
                definition.TypeParameters.push_back(
                    IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, added->GetUid(), ParameterProcessType::Type4));
            FamilyLibrary::Register(name, std::move(definition));
        }
    };
    registerFamilies(false);
    // A bare document has no Change helper, so each step gets its own transaction, committed once
    // the action is done.
    const auto change = [&](const auto& action) {
        const auto transaction = IUserTransaction::Create(document, L"Change", false);
        action();
        transaction->Commit();
    };
    // The types are loaded while the definitions still lack the parameter. The pointers are used
    // again after the upgrade, so it has to update these types in place.
    change([&] {
        for (const std::wstring& name : names)
            types.push_back(FamilyLibrary::Load(document, name)->GetInstanceTypes().front());
    });
    // Registers both names again with the parameter, so a type that lacks it afterwards was not
    // reloaded.
    registerFamilies(true);
    change([&] { DocUpgradeDuctTeeFamily(*document); });
    EXPECT_TRUE(types[0]->GetElementParameters()->HasParameter(added->GetUid()));
    // Its definition has the parameter by now as well, so this shows that the upgrade reloads the
    // flanged tee and leaves the plain one as it was loaded.
    EXPECT_FALSE(types[1]->GetElementParameters()->HasParameter(added->GetUid())) << "another family";
}
