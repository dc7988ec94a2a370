// Whatever a designer does to a network, and however often it is undone and done again: what is joined stays joined.
#include <gtest/gtest.h>

#include <functional>
#include <random>

#include "Support/ConduitDocument.h"
#include "Support/KeptLines.h"
#include "Support/RepairSwitch.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundFoundation/Text.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // What is wrong with the systems: joined ends that belong to different ones, and lists of members that tell something else than these.
    std::string DescribeBadSystems(IDocument* document)
    {
        std::string text;
        // Membership as the connectors tell it: system id to the elements with an end in it. A
        // set, so a pipe with both ends in one system counts once.
        std::map<ElementId, std::set<ElementId>> members;
        for (const IElement* const element : document->GetAllElements())
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
            {
                const ElementId systemId = connector->GetMepSystemId();
                if (systemId.IsValid())
                    members[systemId].insert(element->GetElementId());
                for (const IConnector* const connected : connector->GetAllConnectedConnectors())
                    if (connected->GetMepSystemId() != systemId)
                        text += "joined in two systems: " + std::to_string(element->GetElementId().GetValue()) + "\n";
            }
        // Each system found takes its entry out of the map, so what is left afterwards belongs to
        // ids that no system element has. A system that no connector names gets an empty set here
        // and must list nothing.
        for (const IElement* const element : document->GetAllElements())
            if (const IMepSystem* const system = TavoAndZundElementConverter::ToMepSystem(element))
                if (system->GetElementIds() != std::exchange(members[element->GetElementId()], {}))
                    text += "other members: " + std::to_string(element->GetElementId().GetValue()) + "\n";
        for (const auto& [id, elementIds] : members)
            if (!elementIds.empty())
                text += "no such system: " + std::to_string(id.GetValue()) + "\n";
        return text;
    }

    // Pipes or conduits on the lines of a grid, some of them missing, joined where they meet. All that hangs together is a system. Some pipes
    // have valves and taps.
    template <class Curve>
    class RandomNetwork
    {
        static constexpr bool IsOfPipes = std::is_same_v<Curve, Pipe>;
        using Network = std::conditional_t<IsOfPipes, sample::DeviceNetwork, sample::ConduitDocument>;
        using System = std::conditional_t<IsOfPipes, IPipingSystem, IWireAndConduitSystem>;
        using SystemType = std::conditional_t<IsOfPipes, IPipingSystemType, IWireAndConduitSystemType>;

    public:
        explicit RandomNetwork(unsigned seed) : m_Random(seed)
        {
            m_Network.Change([&] { m_UpperLevelId = ruk::ILevel::Create(m_Network, L"2F", 300)->GetElementId(); });
            ElementId systemTypeId;
            const auto classification = static_cast<MEPSystemClassification>(IsOfPipes ? 21 : 41);
            m_Network.Change([&] { systemTypeId = SystemType::Create({m_Network, classification, L"Supply", {}, L""})->GetElementId(); });
            // Join relies on the order within a corner: x runs outside y, so the pipe arriving
            // from the west comes before the one leaving to the east, and both before those
            // arriving from the south and leaving to the north.
            std::map<std::pair<int, int>, std::vector<IConnector*>> corners; // the ends that meet, first those of pipes to the east
            for (const bool isEast : {true, false})
                for (int x = 0; x < Size; ++x)
                    for (int y = 0; y < Size; ++y)
                    {
                        const std::pair next(x + isEast, y + !isEast);
                        if (next.first == Size || next.second == Size || Pick(5) == 0)
                            continue;
                        const Vector3d start = GetPoint(x, y), end = GetPoint(next.first, next.second);
                        // Due when 5, 11 or 17 curves exist. A valved line adds two, so the count
                        // goes from 5 to 7 and the next is due at 11.
                        const bool hasValve = IsOfPipes && m_CurveIds.size() % 6 == 5;
                        const Vector3d half = (end - start) * 0.5;
                        // Leaves 100 for the valve: half is 1500 long, so the first pipe ends at
                        // 1450 and the second starts at 1550.
                        Curve* const curve = Add(start, hasValve ? start + half - half * (50 / half.GetLength()) : end);
                        Curve* const last = hasValve ? Add(start + half + half * (50 / half.GetLength()), end) : curve;
                        // Each line starts with a system of its own, so joining the corners has to
                        // make one of many. The second half of a valved line is given none here.
                        m_Network.Change([&] { System::Create({m_Network, {}, systemTypeId})->Add(GetConnector(curve, 0)); });
                        if constexpr (IsOfPipes)
                            if (hasValve)
                                m_ValveIds.push_back(m_Network.AddValve(curve, last)->GetElement()->GetElementId());
                        corners[{x, y}].push_back(GetConnector(curve, 0));
                        corners[next].push_back(GetConnector(last, 1));
                    }
            m_Network.Change([&] {
                for (auto& [corner, ends] : corners)
                    Join(ends);
            });
            // Places in the list, which must hold eight curves by now: 1 and 4 come before the
            // first valve's halves at 5 and 6, and 7 is the first after them. The branches go to
            // the end, so these places don't shift.
            if constexpr (IsOfPipes)
                for (const size_t i : {1, 4, 7})
                    AddTap(*Find(m_CurveIds[i]));
            // Taken last, after the taps, so that the undo among the edits stops short of the
            // building of the network.
            m_SetUpCount = UndoRedoUtils::GetUndoEntityBriefs(m_Network).size();
        }

        // What was done.
        std::string Edit()
        {
            Curve* found = nullptr;
            while (!found) // the creation of some may be undone, but never of the first
                found = Find(m_CurveIds[Pick(m_CurveIds.size())]);
            Curve& curve = *found;
            const auto change = [&](const std::string& name, const std::function<void()>& action) {
                m_Network.Change(action);
                return name + " of " + std::to_string(curve.GetElementId().GetValue());
            };
            // From -300 to 300 in steps of 50. Pick gives an unsigned number, hence the cast
            // before the subtraction: 2 becomes -4 and thus -200, where 2 - 6 unsigned would wrap.
            // 0 is possible, so an edit may move nothing.
            const auto getDistance = [&] { return 50.0 * (static_cast<double>(Pick(13)) - 6); };
            const auto move = [&](const Vector3d& way) { curve.GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); };
            const auto drag = [&](const std::string& name, const Vector3d& way) {
                // The lines must be noted before the move, to tell afterwards which were moved
                // without need. EXPECT rather than ASSERT, which can't stand in a function that
                // returns a value; the run goes on after a failure.
                const sample::KeptLines lines(*m_Network);
                const ElementId id = curve.GetElementId();
                const std::string done = change(name, [&] { move(way); });
                EXPECT_EQ(lines.DescribeNeedlesslyMoved(id), "") << done;
                return done;
            };
            // Each number has one chance in 21; far move and new diameter have two numbers each.
            // 11 has no case of its own and falls to the redo in default.
            switch (Pick(21))
            {
            case 19:
            case 20: // past its neighbours on the grid
                return change("far move", [&] {
                    const double distance = 250 * (static_cast<double>(Pick(33)) - 16);
                    move(Pick(2) == 0 ? Vector3d(distance, 0, 0) : Vector3d(0, distance, 0));
                });
            case 0:
                return drag("move", {getDistance(), 0, 0});
            case 1:
                return drag("move", {0, getDistance(), 0});
            case 2:
                return drag("lift", {0, 0, getDistance()});
            case 3:
                return change("two moves", [&] {
                    move({getDistance(), getDistance(), 0});
                    move({0, getDistance(), getDistance()});
                });
            case 4: {
                // May be gone or be the curve itself; then the curve moves alone, and not twice.
                const Curve* const other = Find(m_CurveIds[Pick(m_CurveIds.size())]);
                const Vector3d way(getDistance(), getDistance(), getDistance());
                return change("move with another one", [&] {
                    move(way);
                    if (other && other != &curve)
                        other->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way));
                });
            }
            case 5:
                return change("move with everything", [&] {
                    const Matrix4d way = Matrix4d::MakeTranslate({getDistance(), getDistance(), getDistance()});
                    for (const IElement* const element : m_Network->GetAllElements())
                        if (!ConnectorUtils::GetAllConnectors(element).empty())
                            element->GetTransformationComponent()->Transform(way);
                });
            case 6:
            case 7: {
                constexpr double Diameters[] = {15, 20, 25, 32, 100};
                return change("new diameter", [&] { curve.SetDiameter(Diameters[Pick(5)]); });
            }
            case 8:
                return Turn(curve);
            case 12:
                return change("typed height", [&] { curve.SetCenterHeight(getDistance()); });
            case 13:
                return change("slope", [&] { curve.SetSlope(0.5 * (static_cast<double>(Pick(13)) - 6)); });
            case 14:
                return change("other level", [&] { curve.SetAssociatedPlaneId(Pick(2) == 0 ? m_UpperLevelId : m_Network.LevelId); });
            case 15:
                // Counted from 300 and not from where the level is now, so it stays between 0 and
                // 600 however often this is picked.
                return change("raised level", [&] { ruk::LevelUtils::GetLevelById(m_Network, m_UpperLevelId)->SetElevation(300 + getDistance()); });
            case 16: // a joined end leaves its fitting where the other one is free
                if (GetConnector(&curve, 0)->IsConnected() != GetConnector(&curve, 1)->IsConnected())
                    return "no dragged end";
                return change("dragged end", [&] {
                    const Vector3d way(getDistance(), getDistance(), Pick(2) == 0 ? 0 : getDistance());
                    Pick(2) == 0 ? curve.SetStartPoint(curve.GetStartPoint() + way) : curve.SetEndPoint(curve.GetEndPoint() + way);
                });
            case 17:
                return change("rotation", [&] {
                    const Vector3d middle = (curve.GetStartPoint() + curve.GetEndPoint()) * 0.5;
                    const Matrix4d turn = Matrix4d::MakeRotate(middle, Vector3d::UnitZ, 0.05 * (static_cast<double>(Pick(9)) - 4));
                    curve.GetElement()->GetTransformationComponent()->Transform(turn);
                });
            case 9: {
                const std::string name = change("deletion", [&] { m_Network->DeleteElement(curve.GetElementId()); });
                UndoRedoUtils::Undo(m_Network);
                // 32 and 100 swap so that the size really changes. The deletion and its undo
                // cancel out, so this change is the one step added: undoing it in EditAndCheck
                // must give the network from before the deletion, which also tests that it came
                // back whole.
                change("", [&] { curve.SetDiameter(curve.GetDiameter() == 100 ? 32 : 100); }); // so that it can't be done again
                return name + ", undone";
            }
            case 18: { // its run is closed
                if (m_ValveIds.empty())
                    return "no valves";
                const ElementId valveId = m_ValveIds[Pick(m_ValveIds.size())];
                return m_Network.GetDevice(valveId) ? change("deleted valve", [&] { m_Network->DeleteElement(valveId); }) : "no valve";
            }
            case 10:
                if (UndoRedoUtils::GetUndoEntityBriefs(m_Network).size() <= m_SetUpCount)
                    return "all undone";
                return UndoRedoUtils::Undo(m_Network) ? "undo" : "nothing to undo";
            default:
                return UndoRedoUtils::Redo(m_Network) ? "redo" : "nothing to redo";
            }
        }

        // EditAndCheck expects this to change nothing. The ids are collected first, so the walk
        // through the document is over before the elements are worked on.
        void RegenerateAll()
        {
            std::vector<ElementId> ids;
            for (const IElement* const element : m_Network->GetAllElements())
                ids.push_back(element->GetElementId());
            m_Network->GetRegenerator()->RegenerateElements(ids);
        }
        IDocument* GetDocument() { return m_Network; }

    private:
        static constexpr int Size = 4;

        // The order of adding counts: the constructor places valves and taps by it. Ids are kept
        // and not pointers, as undo may remove an element and bring it back.
        Curve* Add(const Vector3d& start, const Vector3d& end, double diameter = 100)
        {
            Curve* curve = nullptr;
            if constexpr (IsOfPipes)
                curve = m_Network.AddPipe(start, end, diameter);
            else
                curve = m_Network.AddConduit(start, end, diameter);
            m_CurveIds.push_back(curve->GetElementId());
            return curve;
        }
        // Null when the document no longer has the element; Edit draws again then, while the
        // constructor, having just made the curve, doesn't ask.
        Curve* Find(const ElementId& id) const { return ObjectCast<Curve>(TavoAndZundElementConverter::ToMepCurve(m_Network->GetElement(id))); }

        // About its joint, when the other end is free.
        std::string Turn(Curve& curve)
        {
            for (const int end : {0, 1})
            {
                // Looks past a transition, so a curve of another size than its elbow still counts
                // as joined to the elbow.
                const IConnector* const joint = ConnectorUtils::GetConnectedConnectorSkipTransition(GetConnector(&curve, end));
                const IMepFitting* const fitting = joint ? m_Network.GetFitting(joint->GetOwnerElement()->GetElementId()) : nullptr;
                const FittingPartType shape = fitting ? fitting->GetFittingPartType() : FittingPartType::NotSet;
                // A curve can turn at an elbow, but at a tee only when it sits on connector 2; one
                // at a tee's other connectors stays as it is.
                const bool canTurn = shape == FittingPartType::Elbow || (shape == FittingPartType::Tee && joint->GetConnectorId() == 2);
                if (!canTurn || GetConnector(&curve, 1 - end)->IsConnected())
                    continue;
                const Vector3d axis = Pick(2) == 0 ? Vector3d::UnitZ : Vector3d::UnitX;
                // 0.1 to 0.4 radians about the joined end. About X, a curve that runs along X
                // stays where it is.
                const Matrix4d turn =
                    Matrix4d::MakeRotate(end == 0 ? curve.GetStartPoint() : curve.GetEndPoint(), axis, 0.1 * static_cast<double>(Pick(4) + 1));
                m_Network.Change([&] {
                    if (end == 0)
                        curve.SetEndPoint(Vector3dUtils::TransformPoint(curve.GetEndPoint(), turn));
                    else
                        curve.SetStartPoint(Vector3dUtils::TransformPoint(curve.GetStartPoint(), turn));
                });
                return "turn of " + std::to_string(curve.GetElementId().GetValue());
            }
            return "no turn";
        }
        // With a branch upwards.
        void AddTap(Curve& curve)
        {
            const Vector3d foot = (curve.GetStartPoint() + curve.GetEndPoint()) * 0.5;
            Curve* const branch = Add(foot + Vector3d(0, 0, 500), foot + Vector3d(0, 0, 2000), 25);
            IPipeFitting* const tap = m_Network.AddFitting(FittingPartType::Tap, foot);
            m_Network.Change([&] {
                GetConnector(tap, 0)->ConnectTo(curve.AddCurveConnector(foot));
                GetConnector(tap, 1)->ConnectTo(GetConnector(branch, 0));
            });
        }
        static Vector3d GetPoint(int x, int y) { return {3000.0 * x, 3000.0 * y, 0}; }
        // From 0 to count - 1; count must not be 0, so a list that may be empty, such as that of
        // the valves, is tested first.
        size_t Pick(size_t count) { return m_Random() % count; } // the same everywhere, which the standard distributions are not
        static void Join(const std::vector<IConnector*>& ends)
        {
            const auto isRun = [&](size_t i, size_t j) {
                return Vector3dUtils::IsParallel(ends[i]->GetCoordinate().GetZ(), ends[j]->GetCoordinate().GetZ(), 1e-6);
            };
            // A single end stays open. Of three, the straight pair comes first or last: west,
            // east, south gives run 0 and 1 with branch 2, while west, south, north gives run 1
            // and 2 with branch 0. Of four, 0 and 1 are one line, 2 and 3 the other.
            if (ends.size() == 2 && isRun(0, 1))
                ends[0]->ConnectTo(ends[1]);
            else if (ends.size() == 2)
                TavoFittingUtils::NewElbowFitting(ends[0], ends[1]);
            else if (ends.size() == 3 && isRun(0, 1))
                TavoFittingUtils::NewTeeFitting(ends[0], ends[1], ends[2]);
            else if (ends.size() == 3)
                TavoFittingUtils::NewTeeFitting(ends[1], ends[2], ends[0]);
            else if (ends.size() == 4)
                TavoFittingUtils::NewCrossFitting(ends[0], ends[1], ends[2], ends[3]);
        }

        // One generator for the grid and the edits: a Pick more or less anywhere changes what
        // follows for each seed.
        std::mt19937 m_Random;
        Network m_Network;
        std::vector<ElementId> m_CurveIds;
        std::vector<ElementId> m_ValveIds;
        ElementId m_UpperLevelId;
        size_t m_SetUpCount = 0; // of undo steps
    };

    class RandomNetworkTest : public testing::TestWithParam<unsigned>
    {
    protected:
        template <class Curve>
        void EditAndCheck();

        const sample::RepairSwitch m_Repair;
    };
} // namespace

// Forty random edits with the checks after each. Returns nothing, as ASSERT needs; the first fatal
// failure ends the run and prints the edits up to it, which with the seed tell how to get there.
template <class Curve>
void RandomNetworkTest::EditAndCheck()
{
    RandomNetwork<Curve> network(GetParam());
    IDocument* const document = network.GetDocument();
    std::string history;
    // New joints have to pass without the angle that edited ones are allowed below.
    ASSERT_EQ(sample::DescribeBadJoints(*document), "");
    for (int step = 0; step < 40; ++step)
    {
        const std::string before = sample::DescribeNetwork(*document);
        const size_t undoCount = UndoRedoUtils::GetUndoEntityBriefs(document).size();
        history += network.Edit() + "\n";
        ASSERT_EQ(sample::DescribeBadJoints(*document, TavoConstants::MaxJointAngle), "") << history;
        ASSERT_EQ(DescribeBadSystems(document), "") << history;
        const std::string after = sample::DescribeNetwork(*document);
        // A settled network must not change when worked out again; else it would depend on how
        // often that happens.
        network.RegenerateAll();
        ASSERT_EQ(sample::DescribeNetwork(*document), after) << history << "regenerated once more";
        // True for an edit that added one step, and for a redo, which also raises the count by
        // one. An undo or an edit that did nothing is passed over. The redo at the end matters:
        // the next edit and the saved copy are compared with the state it restores.
        if (UndoRedoUtils::GetUndoEntityBriefs(document).size() == undoCount + 1)
        {
            UndoRedoUtils::Undo(document);
            ASSERT_EQ(sample::DescribeNetwork(*document), before) << history;
            UndoRedoUtils::Redo(document);
            ASSERT_EQ(sample::DescribeNetwork(*document), after) << history;
        }
        // Steps 7, 15, 23, 31 and 39, the last one included.
        if (step % 8 != 7) // it takes longer than all the rest
            continue;
        const ProjectDocument opened(ProjectDocument::SaveAndOpen(document));
        ASSERT_EQ(sample::DescribeNetwork(*opened), after) << history;
    }
}

TEST_P(RandomNetworkTest, StaysWhole)
{
    EditAndCheck<Pipe>();
}
INSTANTIATE_TEST_SUITE_P(Seeds, RandomNetworkTest, testing::Values(1u, 2u, 90u, 209u));

// A suite of its own, so that conduits get other seeds than pipes.
class RandomConduitsTest : public RandomNetworkTest
{
};
TEST_P(RandomConduitsTest, StayWhole)
{
    EditAndCheck<Conduit>();
}
INSTANTIATE_TEST_SUITE_P(Seeds, RandomConduitsTest, testing::Values(1u, 2u, 6u, 33u));
