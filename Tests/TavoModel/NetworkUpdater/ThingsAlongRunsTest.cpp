// What hangs on the curves of a run, or lies around them, when tees and elbows are dragged along it.
#include <gtest/gtest.h>

#include "Host/HangerFamilies.h"
#include "Support/Near.h"
#include "Support/RepairSwitch.h"
#include "Support/RunOfCurves.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/ICableTray.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IDuctInsulation.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    class ThingsAlongRuns : public testing::Test
    {
    protected:
        ThingsAlongRuns()
        {
            m_Network.Change([&] { m_HangerTypeId = host::LoadHangerFamilies(m_Network).Hanger; });
        }

        // Links main to a new thin pipe through the tap: connector 0 takes a connector made on
        // main at the foot, connector 1 the lower end of the pipe. The callers give a foot on the
        // axis of main. Returns the tap, not the pipe.
        IElement* AddTap(Pipe* main, const Vector3d& foot) // with a pipe upwards
        {
            Pipe* const tapped = m_Network.AddPipe(foot + Vector3d(0, 0, 500), foot + Vector3d(0, 0, 2000), 25);
            IPipeFitting* const tap = m_Network.AddFitting(FittingPartType::Tap, foot);
            m_Network.Change([&] {
                GetConnector(tap, 0)->ConnectTo(main->AddCurveConnector(foot));
                GetConnector(tap, 1)->ConnectTo(GetConnector(tapped, 0));
            });
            return tap->GetElement();
        }
        // Tied to the pipe by its id and placed at the point, which the callers choose on the
        // pipe's axis. Needs the type id that the constructor has loaded.
        IElement* AddHanger(const Pipe* pipe, const Vector3d& point)
        {
            MepSupportHangerInput input;
            input.Document = m_Network;
            input.InstanceTypeId = m_HangerTypeId;
            input.AssociatedPlaneId = m_Network.LevelId;
            input.CategoryUid = TavoCategoryUniIdentities::BICU_UNIVERSAL_SUPPORT_HANGER;
            input.Position = point;
            input.MepCurveIds = {pipe->GetElementId()};
            IElement* hanger = nullptr;
            m_Network.Change([&] { hanger = IMepSupportHanger::Create(input)->GetElement(); });
            return hanger;
        }
        // True if the change was taken. Nothing is undone here, so a test that tries several ways
        // from one place has to undo each itself.
        bool Move(const ElementId& id, const Vector3d& way)
        {
            return m_Network.Change([&] { m_Network->GetElement(id)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); });
        }

        // Declared ahead of the network, so it is made before it and outlives it.
        const sample::RepairSwitch m_Repair;
        sample::PipeNetwork m_Network;
        ElementId m_HangerTypeId;
    };

    Vector3d GetPlace(const IElement* element)
    {
        return element->GetElementPosition()->GetPointByIndex(0);
    }
} // namespace

// Also past the other tee, and past the ends of the run.
TEST_F(ThingsAlongRuns, ASlantedBranchGoesAlongWithItsTeeAndWithAllThatSitsOnIt)
{
    for (const double diameter : {100., 32.})
    {
        const std::array run{m_Network.AddPipe({0, 0, 0}, {3000, 0, 0}), m_Network.AddPipe({3000, 0, 0}, {6000, 0, 0}),
                             m_Network.AddPipe({6000, 0, 0}, {9000, 0, 0})};
        // The first branch leaves the run at 45° and has the diameter of this pass; the second one
        // is square to the run.
        const std::array branches{m_Network.AddPipe({3000, 0, 0}, {5000, 2000, 0}, diameter), m_Network.AddPipe({6000, 0, 0}, {6000, -2000, 0})};
        const ElementId teeId = sample::AddTees(m_Network, run, branches)[0]->GetElementId();
        Pipe* const behind = m_Network.AddPipe({5000, 2000, 0}, {5000, 6000, 0}, diameter);
        m_Network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(branches[0], 1), GetConnector(behind, 0)); });
        const IElement* const along[] = {AddTap(branches[0], {4000, 1000, 0}), behind->GetElement()};
        const IElement* const hanger = AddHanger(branches[0], {4500, 1500, 0});
        // Measured from the start of the branch, because the hanger has to keep its place on the
        // branch. The tap and the pipe behind are checked by the way they have gone.
        const Vector3d hangerOnBranch = GetPlace(hanger) - branches[0]->GetStartPoint();
        const std::string before = sample::DescribeNetwork(*m_Network);
        // The dragged tee starts at 3000. The ways take it to 4000, to 7500 past the other tee, to
        // 1000, to -2000 before the run and to 11000 behind it.
        for (const double way : {1000., 4500., -2000., -5000., 8000.})
        {
            SCOPED_TRACE(testing::Message() << diameter << ", " << way);
            std::vector<Vector3d> places;
            for (const IElement* const element : along)
                places.push_back(GetPlace(element));
            EXPECT_TRUE(Move(teeId, {way, 0, 0}));
            EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
            for (size_t i = 0; i < places.size(); ++i)
                EXPECT_TRUE(IsNear(GetPlace(along[i]), places[i] + Vector3d(way, 0, 0))) << i;
            EXPECT_TRUE(IsNear(GetPlace(hanger) - branches[0]->GetStartPoint(), hangerOnBranch));
            // Ends the test if the undo fails, since the next way counts on the tee being at 3000
            // again.
            ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
            EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        }
        // The next diameter is drawn at the same place in the same network, so the curves and
        // fittings of this pass have to go first. Their ids are collected before anything is
        // deleted.
        std::vector<ElementId> ids;
        for (const IElement* const element : m_Network->GetAllElements())
            if (!element->IsTransient() && (TavoAndZundElementConverter::ToMepCurve(element) || TavoAndZundElementConverter::ToMepInstance(element)))
                ids.push_back(element->GetElementId());
        m_Network.Change([&] { m_Network->DeleteElements(ids); });
    }
}

TEST_F(ThingsAlongRuns, ASlantedBranchGoesAlongWithItsTap)
{
    Pipe* const main = m_Network.AddPipe({0, 0, 0}, {9000, 0, 0});
    // Lies on the line that leaves the main at 5000 under 45°, but starts 400 mm aside of the
    // axis. The tap links the two.
    Pipe* const branch = m_Network.AddPipe({5400, 400, 0}, {7000, 2000, 0}, 25);
    IPipeFitting* const tap = m_Network.AddFitting(FittingPartType::Tap, {5000, 0, 0});
    m_Network.Change([&] {
        GetConnector(tap, 0)->ConnectTo(main->AddCurveConnector({5000, 0, 0}));
        GetConnector(tap, 1)->ConnectTo(GetConnector(branch, 0));
    });
    EXPECT_TRUE(Move(tap->GetElementId(), {1000, 0, 0}));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    // The far end goes the whole way, from 7000 to 8000, so the branch is shifted and not turned
    // or stretched.
    EXPECT_TRUE(IsNear(branch->GetEndPoint(), {8000, 2000, 0}));
}

// What joins a drain under the floor stays below its fixture, and can be put back.
TEST_F(ThingsAlongRuns, ASlantedBranchIsLiftedStraightUpWithItsSlopingRun)
{
    // The run rises by 60 mm over each 3000, and the branch goes on rising by 40 mm to the foot of
    // the riser at 100.
    const std::array run{m_Network.AddPipe({0, 0, 0}, {3000, 0, 60}), m_Network.AddPipe({3000, 0, 60}, {6000, 0, 120})};
    Pipe* const branch = m_Network.AddPipe({3000, 0, 60}, {5000, 2000, 100});
    Pipe* const riser = m_Network.AddPipe({5000, 2000, 100}, {5000, 2000, 3000});
    m_Network.Change([&] {
        TavoFittingUtils::NewTeeFitting(GetConnector(run[0], 1), GetConnector(run[1], 0), GetConnector(branch, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(branch, 1), GetConnector(riser, 0));
    });
    const std::string before = sample::DescribeNetwork(*m_Network);
    EXPECT_TRUE(Move(run[0]->GetElementId(), {0, 0, 200}));
    // The riser takes up the lift in its length: its top stays at 3000 while its foot goes up with
    // the branch.
    EXPECT_TRUE(IsNear(riser->GetEndPoint(), {5000, 2000, 3000}));
    // Put back by a drag the other way and not by an undo, so the description below matches only
    // if the lift has lost nothing.
    EXPECT_TRUE(Move(run[0]->GetElementId(), {0, 0, -200}));
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

// A tee becomes an elbow beyond the free end, or goes aside past the other one.
TEST_F(ThingsAlongRuns, HangersAndTextsKeepTheirPlaceOnTheRun)
{
    const sample::PipesWithTees run(m_Network);
    const IElement* const hanger = AddHanger(run.Pipes[0], {1000, 0, 0});
    MepAnnotationTextInput input;
    input.Document = m_Network;
    input.ModelViewId = m_Network.AddPlan()->GetElementId();
    input.HostElementId = run.Pipes[0]->GetElementId();
    input.CategoryUid = TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES;
    input.CadStyleString = L"H";
    input.TextAreaHeight = 3.5;
    input.Position = {1000, 0, 0};
    const IMepAnnotationText* text = nullptr;
    m_Network.Change([&] {
        input.TypeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(m_Network, true);
        text = IMepAnnotationText::Create(input);
    });
    const Vector3d hangerPlace = GetPlace(hanger), textPlace = text->GetAnchorPosition();
    for (const Vector3d& way : {Vector3d(-7000, 0, 0), Vector3d(-4000, -4000, 0)})
    {
        SCOPED_TRACE(way.GetY());
        EXPECT_TRUE(Move(run.Tees[1], way));
        // Hanger and text follow only the Y part of the way. For the first way they stay where
        // they are; for the second they go 4000 mm aside with the run and are still at 1000 along
        // it.
        EXPECT_TRUE(IsNear(GetPlace(hanger), hangerPlace + Vector3d(0, way.GetY(), 0)));
        EXPECT_TRUE(IsNear(text->GetAnchorPosition(), textPlace + Vector3d(0, way.GetY(), 0)));
        ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
    }
}

TEST_F(ThingsAlongRuns, ATapIsDraggedPastTeesAndRefusedBeyondTheRun)
{
    const sample::PipesWithTees run(m_Network);
    const IElement* const tap = AddTap(run.Pipes[0], {1000, 0, 0});
    // 1000 + 6500 = 7500, which lies on the third pipe. The tap has to let go of the first pipe
    // and be connected to that one, not merely stand there.
    EXPECT_TRUE(Move(tap->GetElementId(), {6500, 0, 0}));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    EXPECT_EQ(ConnectorUtils::GetAllConnectors(tap)[0]->GetConnectedElementId(), run.Pipes[2]->GetElementId());
    // The graph is asked directly, since Move tells whether a change was taken but not why it
    // wasn't. From 7500 another 2000 would put the tap at 9500, beyond the run, and the refusal
    // has to name the pipe it sits on.
    const std::optional<RefusalReason> refusal = MepNetworkGraph(m_Network).InitAfterMove({tap}, {2000, 0, 0});
    ASSERT_TRUE(refusal);
    EXPECT_EQ(refusal->Text, L"支管无处连接");
    EXPECT_TRUE(refusal->ElementIds.contains(run.Pipes[2]->GetElementId()));
}

TEST_F(ThingsAlongRuns, ATapWhosePipeIsGoneStaysOnTheAxis)
{
    const sample::PipesWithTees run(m_Network);
    const IElement* const tap = AddTap(run.Pipes[2], {7500, 0, 0});
    m_Network.Change([&] { m_Network->DeleteElement(ConnectorUtils::GetAllConnectors(tap)[1]->GetConnectedElementId()); });
    // Without its pipe the tap has a connector with nothing on it. What is reported now is the
    // measure for the end: the changes below may add nothing to it.
    const std::string open = sample::DescribeBadJoints(*m_Network);
    // Neither change touches the pipe that carries the tap. They are made to the piece before it
    // and to a branch, and reach the tapped pipe only through the joints.
    m_Network.Change([&] { run.Pipes[1]->SetSlope(-2.5), run.Pipes[1]->SetDiameter(32); });
    m_Network.Change([&] { run.Branches[1]->SetEndPoint(run.Branches[1]->GetEndPoint() + Vector3d(30, -200, 0)); });
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network, TavoConstants::MaxJointAngle), open);
}

// A branch at an angle, and a square one.
TEST_F(ThingsAlongRuns, ABranchWithATapGoesAlongWhenTheRunIsDraggedPastItsEnd)
{
    const std::array run{m_Network.AddPipe({0, 0, 0}, {3000, 0, 0}), m_Network.AddPipe({3000, 0, 0}, {6000, 0, 0}),
                         m_Network.AddPipe({6000, 0, 0}, {9000, 0, 0})};
    const std::array branches{m_Network.AddPipe({3000, 0, 0}, {5000, 2000, 0}), m_Network.AddPipe({6000, 0, 0}, {6000, 2000, 0})};
    sample::AddTees(m_Network, run, branches);
    AddTap(branches[0], {4000, 1000, 0});
    AddTap(branches[1], {6000, 1000, 0});
    // The branches end at Y = 2000, so 5000 takes the run past them. They cannot take up that way
    // by getting shorter, so their ends have to go all of it too, from 2000 to 7000, with the taps
    // on them.
    EXPECT_TRUE(Move(run[0]->GetElementId(), {0, 5000, 0}));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    EXPECT_TRUE(IsNear(branches[0]->GetEndPoint(), {5000, 7000, 0}));
    EXPECT_TRUE(IsNear(branches[1]->GetEndPoint(), {6000, 7000, 0}));
}

// The elbow at the end of the run is dragged past its tap, and past the one of another run on the same line.
TEST_F(ThingsAlongRuns, ATapStaysOnItsRunOrTheMoveIsRefused)
{
    // The three pipes run out along X, up at 6000, and back 3000 mm higher. Dragging the riser
    // along X therefore changes the length of both level ones.
    Pipe* const pipe = m_Network.AddPipe({0, 0, 0}, {6000, 0, 0});
    Pipe* const riser = m_Network.AddPipe({6000, 0, 0}, {6000, 0, 3000});
    Pipe* const upper = m_Network.AddPipe({6000, 0, 3000}, {0, 0, 3000});
    m_Network.Change([&] {
        TavoFittingUtils::NewElbowFitting(GetConnector(pipe, 1), GetConnector(riser, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(riser, 1), GetConnector(upper, 0));
    });
    AddTap(pipe, {5000, 0, 0});
    const std::string before = sample::DescribeNetwork(*m_Network);
    for (const bool isPutInOrder : {true, false})
    {
        SCOPED_TRACE(isPutInOrder);
        // Holds for this pass, on top of the switch of the fixture. The refusal has to be the same
        // with either value.
        const sample::RepairSwitch repair(isPutInOrder);
        // The riser would come to X = 4000, so the pipe would end before its tap at 5000. The
        // graph gives the reason; Move then has to turn down the same drag and leave the network
        // as it was.
        const std::optional<RefusalReason> refusal = MepNetworkGraph(m_Network).InitAfterMove({riser->GetElement()}, {-2000, 0, 0});
        ASSERT_TRUE(refusal);
        EXPECT_EQ(refusal->Text, L"支管无处连接");
        EXPECT_FALSE(Move(riser->GetElementId(), {-2000, 0, 0}));
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    }
}

namespace
{
    // A tray's coating is either on or off, so the thickness counts for ducts and pipes only. What
    // is neither a tray nor a duct is treated as a pipe.
    void Cover(IMepCurve& curve, double thickness)
    {
        IDocument* const document = curve.GetDocument();
        const ElementId id = curve.GetElementId();
        // Takes the first element of the category, so the document must hold at least one.
        const auto getTypeId = [&](const UniIdentity& category) { return document->GetElementsByCategory(category).front()->GetElementId(); };
        using Categories = TavoCategoryUniIdentities;
        if (ICableTray* const tray = ObjectCast<ICableTray>(&curve))
            tray->SetHasFireProofCoating(true);
        else if (ObjectCast<IDuct>(&curve))
            IDuctInsulation::Create({document, id, getTypeId(Categories::BICU_HVAC_DUCT_INSULATION), thickness, Categories::BICU_HVAC_DUCT_INSULATION});
        else
            IPipeInsulation::Create({document, id, getTypeId(Categories::BICU_PIPE_INSULATION), thickness, Categories::BICU_PIPE_INSULATION});
    }

    // Of the curve that lies there; 0 for none.
    double GetThickness(const IDocument& document, double place)
    {
        for (const IElement* const element : document.GetAllElements())
        {
            const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(element);
            // Skips curves off the X axis, such as branches, and those that don't reach over the
            // place. For a curve from 0 to 3000, place 2000 gives -2000 × 1000, below zero, so it
            // counts; place 4500 gives -4500 × -1500, above zero, so it doesn't.
            if (!curve || std::abs(curve->GetStartPoint().GetY()) + std::abs(curve->GetEndPoint().GetY()) > 1 ||
                (curve->GetStartPoint().GetX() - place) * (curve->GetEndPoint().GetX() - place) > 0)
                continue;
            const ICableTray* const tray = ObjectCast<ICableTray>(curve);
            const IInsulationLiningBase* const insulation = ObjectCast<IInsulationLiningBase>(curve);
            // Insulation is a curve of its own, so a covered pipe or duct is passed over and the
            // search goes on to what covers it. The 1 for a coated tray only says that it is
            // covered and is no measure.
            if (insulation || (tray && tray->GetHasFireProofCoating()))
                return insulation ? insulation->GetThickness() : 1;
        }
        return 0;
    }

    // A curve that grows over a covered one is covered as a whole.
    template <class Kind>
    void ExpectCoversToStay()
    {
        const std::array places{700., 2000., 4500., 7000., 11500.};
        // Each text has one character per place, 1 where it is covered. With the first tee dragged
        // by 6000, "11100" means covered at 700, 2000 and 4500 and bare at 7000 and 11500, whether
        // the first or the second piece had the cover.
        const struct
        {
            size_t Tee;
            double Way;
            std::array<std::string, 3> Expected; // where it is covered, for each curve that was
        } cases[] = {{0, 6000, {"11100", "11100", "00011"}}, {1, -4500, {"11000", "00111", "00111"}}};
        for (const auto& [tee, way, expected] : cases)
            for (const size_t covered : {0, 1, 2})
            {
                SCOPED_TRACE(testing::Message() << tee << ", " << covered);
                // A new run for each round, so that just one of its three pieces is covered at a
                // time.
                sample::RunWithTees<Kind> run(1);
                run.Change([&] { Cover(*run.Run[covered], 20); });
                const auto describe = [&] {
                    std::string text;
                    for (const double place : places)
                        text += GetThickness(*run, place) > 0 ? '1' : '0';
                    return text;
                };
                const std::string before = describe();
                IElement* const moved = run.Tees[tee]->GetElement();
                EXPECT_TRUE(run.Change([&] { moved->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({way, 0, 0})); }));
                EXPECT_EQ(sample::DescribeBadJoints(*run), "");
                EXPECT_EQ(describe(), expected[covered]);
                ASSERT_TRUE(UndoRedoUtils::Undo(run));
                // The undo has to bring back the covers as well as the curves.
                EXPECT_EQ(describe(), before);
            }
    }
} // namespace

TEST_F(ThingsAlongRuns, InsulationAndCoatingStayWhereTheyLay)
{
    {
        // A trace lasts until its block ends, so the braces keep the name of one kind out of the
        // failures of the next.
        SCOPED_TRACE("pipes");
        ExpectCoversToStay<sample::Pipes>();
    }
    {
        SCOPED_TRACE("ducts");
        ExpectCoversToStay<sample::RectangularDucts>();
    }
    {
        SCOPED_TRACE("trays");
        ExpectCoversToStay<sample::CableTrays>();
    }
}
