// However ducts are sized, rolled and joined: their joints hold, or nothing changes and the user is told.
#include <gtest/gtest.h>

#include "Host/DeviceFamilies.h"
#include "Support/DuctDocument.h"
#include "Support/HeldJoints.h"
#include "Support/Near.h"
#include "TavoModelInterface/IDuctType.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Lays out ducts, elbows and devices in m_Network, then hands an edit to ExpectRefused or
    // ExpectSound with a label that says what was tried. JoinByElbow, Place, AddTerminalBelowDuct
    // and RemoveTransitions run their own Change to build the scene, while Roll opens none and has
    // to be called from within an edit. Connector 0 lies at a duct's start and 1 at its end.
    class DuctJoints : public sample::HeldJoints<sample::DuctDocument>
    {
    protected:
        Duct* Add(const Vector3d& start, const Vector3d& end, double width = 400) { return m_Network.AddDuct(m_Network.MakeRectangular(start, end, width)); }
        // Joins the end of the first duct to the start of the second, so the second has to be
        // drawn from where the first ends.
        void JoinByElbow(Duct* first, Duct* second)
        {
            m_Network.Change([&] { EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(first, 1), GetConnector(second, 0))); });
        }
        // Turns the duct about its own axis, so both end points stay and just the section turns.
        // MakeRotate wants radians: 45 degrees become 0.785.
        static void Roll(Duct* duct, double degrees)
        {
            const Vector3d start = duct->GetStartPoint();
            duct->GetElement()->GetTransformationComponent()->Transform(
                Matrix4d::MakeRotate(start, (duct->GetEndPoint() - start).Normalize(), degrees * Constants::MATH_PI / 180));
        }
        IMepDevice* Place(host::Device kind)
        {
            ElementId id;
            m_Network.Change([&] { id = host::PlaceDevice(m_Network, host::LoadDeviceFamilies(m_Network).at(kind), m_Network.LevelId, {}); });
            return TavoAndZundElementConverter::ToMepDevice(m_Network->GetElement(id));
        }
        // Stands a duct 300 wide on connector 0 of a new terminal and lets it rise by length along
        // Z. The start is read from the connector, so the ends already coincide when ConnectTo is
        // called.
        std::pair<IMepDevice*, Duct*> AddTerminalBelowDuct(double length, HorizontalAlignment alignment = HorizontalAlignment::Centre)
        {
            IMepDevice* const device = Place(host::Device::AirTerminal);
            const Vector3d place = GetConnector(device, 0)->GetCoordinate().GetOrigin();
            DuctInput input = m_Network.MakeRectangular(place, place + Vector3d(0, 0, length), 300);
            input.CurveNormal = Vector3d::UnitY;
            input.HorizontalAlignment = alignment;
            Duct* const duct = m_Network.AddDuct(input);
            m_Network.Change([&] { GetConnector(duct, 0)->ConnectTo(GetConnector(device, 0)); });
            return {device, duct};
        }
        void ExpectAtRestAfterTurn(IMepDevice* device, const Vector3d& pivot, double degrees) // about the X axis; undone
        {
            const Matrix4d turn = Matrix4d::MakeRotate(pivot, Vector3d::UnitX, degrees * Constants::MATH_PI / 180);
            EXPECT_TRUE(m_Network.Change([&] { device->GetElement()->GetTransformationComponent()->Transform(turn); })) << degrees;
            EXPECT_EQ(sample::DescribeBadJoints(*m_Network, TavoConstants::MaxJointAngle), "") << degrees;
            const std::string after = sample::DescribeNetwork(*m_Network);
            // Regenerating once more must move nothing: a difference would mean that the turn was
            // committed before the joints had settled.
            m_Network.Change([&] { RegenerateAll(); });
            EXPECT_EQ(sample::DescribeNetwork(*m_Network), after) << degrees;
            UndoRedoUtils::Undo(m_Network);
        }
        void RemoveTransitions()
        {
            m_Network.Change([&] {
                for (const ElementId& id : {m_Network.RoundTypeId, m_Network.RectangularTypeId})
                {
                    IRoutingPreferenceManager* const preferences =
                        TavoAndZundElementConverter::ToDuctType(m_Network->GetElement(id))->GetRoutingPreferenceManager();
                    // The count is read again after each removal, so index 0 exists whenever it is
                    // removed.
                    while (preferences->GetNumberOfRules(RoutingPreferenceRuleGroupType::Transitions) > 0)
                        preferences->RemoveRule(RoutingPreferenceRuleGroupType::Transitions, 0);
                }
            });
        }
    };
} // namespace

TEST_F(DuctJoints, SizesThatFindNoPlaceAreRefused)
{
    // The outer ducts are 1000 long. At a width of 2400 the middle one would reach 1200 to either
    // side of its axis, past the whole length of its neighbours.
    Duct* const west = Add({-1000, 0, 0}, {0, 0, 0});
    Duct* const north = Add({0, 0, 0}, {0, 3000, 0});
    Duct* const east = Add({0, 3000, 0}, {1000, 3000, 0});
    JoinByElbow(west, north);
    JoinByElbow(north, east);
    for (Duct* const duct : {west, north, east})
    {
        ExpectRefused([&] { duct->SetWidth(2400); }, "too wide for the neighbours");
        const std::string before = sample::DescribeNetwork(*m_Network);
        bool isSet = true;
        // The comma makes both calls one edit. A refusal may show in SetWidth's result or in that
        // of the transaction, so either being false will do, but the new alignment must be taken
        // back as well.
        const bool isDone = m_Network.Change([&] { duct->SetHorizontalAlignment(tavo::HorizontalAlignment::Left), isSet = duct->SetWidth(2400); });
        EXPECT_FALSE(isDone && isSet) << "one side held";
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        ExpectSound([&] { duct->SetWidth(300); }, "narrower");
    }
}

TEST_F(DuctJoints, WithoutATransitionOtherSizesAreRefused)
{
    Duct* const west = Add({-3000, 0, 0}, {0, 0, 0});
    Duct* const east = Add({0, 0, 0}, {3000, 0, 0});
    Duct* const north = Add({3000, 0, 0}, {3000, 3000, 0});
    Duct* const narrow = Add({-6000, 0, 0}, {-3000, 0, 0}, 300);
    Duct* const round = m_Network.AddDuct(m_Network.MakeRound({3000, 3000, 0}, {3000, 6000, 0}));
    m_Network.Change([&] { GetConnector(west, 1)->ConnectTo(GetConnector(east, 0)); });
    JoinByElbow(east, north);
    // Up to here like is joined to like, while narrow and round merely touch the ends of the run.
    // With the rules gone, each edit below would need a transition that the types no longer offer.
    RemoveTransitions();
    ExpectRefused([&] { west->SetWidth(500); }, "a size");
    ExpectRefused([&] { GetConnector(west, 0)->ConnectTo(GetConnector(narrow, 1)); }, "a joint of two sizes");
    ExpectRefused([&] { GetConnector(north, 1)->ConnectTo(GetConnector(round, 0)); }, "a joint of two shapes");
}

TEST_F(DuctJoints, ADuctOfAnotherSectionKeepsItsWidthAndItsNeighbours)
{
    Duct* const west = Add({-3000, 0, 0}, {0, 0, 0});
    JoinByElbow(west, Add({0, 0, 0}, {0, 3000, 0}));
    // The type is changed through the element's basic information here and through the duct's own
    // SetTypeId below, and the joints must hold either way. The width of 400 carries over as the
    // diameter.
    m_Network.Change([&] { west->GetElement()->GetBasicInformation()->SetTypeId(m_Network.RoundTypeId); });
    EXPECT_EQ(west->GetDiameter(), 400);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    m_Network.Change([&] { EXPECT_TRUE(west->SetTypeId(m_Network.RectangularTypeId)); });
    // The former height of 200 does not come back: both sides are taken from the diameter of 400.
    EXPECT_EQ(west->GetSizeString(), L"400mmx400mm");
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
}

TEST_F(DuctJoints, RolledDuctsTakeTheirFittingsAlongOrStay)
{
    Duct* const west = Add({-3000, 0, 0}, {0, 0, 0});
    Duct* const east = Add({0, 0, 0}, {3000, 0, 0});
    m_Network.Change([&] { GetConnector(west, 1)->ConnectTo(GetConnector(east, 0)); });
    // At 45 degrees the sides of the two rectangles are no longer parallel, and the normal {0, 1,
    // 1} asks for the same roll in another way. After 90 degrees they are parallel again, with
    // width and height exchanged.
    ExpectRefused([&] { Roll(west, 45); }, "beside a duct");
    ExpectRefused([&] { west->SetCurveNormal({0, 1, 1}); }, "its normal");
    ExpectSound([&] { Roll(west, 90); }, "a quarter turn");

    Duct* const north = Add({3000, 0, 0}, {3000, 3000, 0});
    JoinByElbow(east, north);
    ExpectRefused([&] { Roll(north, 45); }, "at an elbow");
}

// The transition turns with the terminal, and takes the duct's end along.
TEST_F(DuctJoints, AnAirTerminalIsNotTornOffByATilt)
{
    const auto [terminal, duct] = AddTerminalBelowDuct(1000);
    m_Network.Change([&] { duct->SetWidth(400); });
    // Tilt and roll are one edit, joined by the comma, so the refusal has to take back both.
    ExpectRefused([&] { terminal->GetElement()->GetTransformationComponent()->Rotate({}, Vector3d::UnitX, 0.15), Roll(duct, 20); }, "and its duct rolled");
}

TEST_F(DuctJoints, AnAirTerminalIsTurnedWhereATransitionHasRoom)
{
    // A quarter turn sets 300 by 200 against 200 by 300, which takes a transition: a duct of 60
    // has no room for one, a duct of 3000 has. The Z axis runs through both elements, so turning
    // either leaves the duct on its line.
    for (const double length : {60, 3000})
    {
        const auto [terminal, duct] = AddTerminalBelowDuct(length);
        for (const double degrees : {90, 270})
            for (IElement* const element : {terminal->GetElement(), duct->GetElement()})
            {
                const Matrix4d turn = Matrix4d::MakeRotate({}, Vector3d::UnitZ, degrees * Constants::MATH_PI / 180);
                const auto edit = [&] { element->GetTransformationComponent()->Transform(turn); };
                length > 1000 ? ExpectSound(edit, "with room") : ExpectRefused(edit, "without room");
            }
    }
}

TEST_F(DuctJoints, ADamperTakesTheSizeOfItsRunAsItStandsInIt)
{
    Duct* const west = Add({-3000, 0, 0}, {-100, 0, 0});
    Duct* const east = Add({100, 0, 0}, {3000, 0, 0});
    IMepDevice* const damper = Place(host::Device::Damper);
    m_Network.Change([&] {
        GetConnector(west, 1)->ConnectTo(GetConnector(damper, 0));
        GetConnector(east, 0)->ConnectTo(GetConnector(damper, 1));
    });
    // The run lies along the X axis, so these turns roll the damper between its ducts without
    // moving it off their line.
    for (const double degrees : {8, 90, 270})
        ExpectAtRestAfterTurn(damper, {}, degrees);
}

// The transition turns with the duct, whose end comes to it.
TEST_F(DuctJoints, ADuctBehindATransitionIsAtRestWhenItsDeviceIsTilted)
{
    for (const double length : {500, 1300})
    {
        const auto [terminal, duct] = AddTerminalBelowDuct(length);
        m_Network.Change([&] { duct->SetWidth(600); });
        // The longer duct is also held at its top by an elbow; the upper end of the shorter one
        // stays free.
        if (length > 1000)
            JoinByElbow(duct, Add({0, 0, length}, {3000, 0, length}, 600));
        // The pivot lies 500 below the origin, so the terminal is shifted as well as tilted: by
        // about 17 at 2 degrees (500 * sin 2°) and by 26 the other way at -3.
        for (const double degrees : {2, -3})
            ExpectAtRestAfterTurn(terminal, {0, 0, -500}, degrees);
    }
}

TEST_F(DuctJoints, ADeviceStaysWhenItsDuctIsWidenedOnOneSide)
{
    const auto [device, duct] = AddTerminalBelowDuct(3000, tavo::HorizontalAlignment::Left);
    const Vector3d place = GetConnector(device, 0)->GetCoordinate().GetOrigin();
    // At 300 the duct sits directly on the terminal, so the transition found at the end is due to
    // the widening.
    EXPECT_TRUE(m_Network.GetFittings().empty());
    ExpectSound([&] { EXPECT_TRUE(duct->SetWidth(500)); }, "widened");
    // ExpectSound leaves the edit undone; this brings the widened state back for the checks below.
    UndoRedoUtils::Redo(m_Network);
    EXPECT_TRUE(IsNear(GetConnector(device, 0)->GetCoordinate().GetOrigin(), place));
    // One side stays and the other moves out by 200, so the axis shifts by (500 - 300) / 2 = 100.
    // The absolute value leaves open to which side.
    EXPECT_NEAR(std::abs(duct->GetEndPoint().GetX()), 100, 1e-6);
    ASSERT_EQ(m_Network.GetFittings().size(), 1u);
    EXPECT_EQ(m_Network.GetFittings().front()->GetFittingPartType(), FittingPartType::Transition);
}
