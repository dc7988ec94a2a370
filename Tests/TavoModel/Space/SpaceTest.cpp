/*
 * Checks how a space finds the room round its point, measures it and stays right while the model
 * changes. The fixture gives each test a document with the four walls of a room; a test then adds
 * a space that refers to them, or one with an outline of its own. Walls and levels are moved,
 * deleted, copied and undone, and the area, volume, centre and status are compared with figures
 * worked out by hand. Changes to the model run inside Change, and each such call is one step for
 * Undo. The last tests cover refused input and reopening a saved file.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include <unistd.h>

#include "Support/Near.h"
#include "Support/SpaceDocument.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundFoundation/Text.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"
#include "ZundModel/Family.h"
#include "ZundModel/PlanPosition.h"

using namespace zund;
using namespace tavo;

namespace
{
    // The room between the inner faces of its walls, which reach from 200 to 4800 in X and from
    // 200 to 3800 in Y.
    constexpr double RoomArea = 4600.0 * 3600;

    class SpaceTest : public testing::Test
    {
    protected:
        // Returns null when the creation is refused, which the test of refused creations relies
        // on.
        Space* AddSpace(const SpaceInput& input) const
        {
            Space* space = nullptr;
            m_Document.Change([&] { space = Space::Create(input); });
            return space;
        }
        // Dividing by 1e4, rounding and dividing by 1e5 turns mm³ into m³ with five decimals. That
        // removes the noise of the geometry, so tests can compare with EXPECT_EQ.
        static double GetVolume(const Space* space) { return std::round(space->GetVolume() / 1e4) / 1e5; } // m³
        void Move(const ElementId& id, const Vector3d& move) const
        {
            EXPECT_TRUE(m_Document.Change([&] { MoveUtils::MoveElement(m_Document->GetElement(id), move, nullptr); }));
        }

        // Must stay above m_WallIds, whose initializer uses the document: members are initialized
        // in the order of their declaration.
        const sample::SpaceDocument m_Document;
        // Four walls; the tests use index 3 for the one on the right, at the greatest X.
        std::vector<ElementId> m_WallIds = [this] {
            std::vector<ElementId> ids;
            m_Document.Change([&] { ids = m_Document.AddRoom(); });
            return ids;
        }();
    };
} // namespace

TEST_F(SpaceTest, FillsTheRoomRoundItsPointButForItsColumns)
{
    const Space* const space = AddSpace(m_Document.MakeInput(m_WallIds));
    ASSERT_TRUE(space);
    // 4.6 * 3.6 * 3 = 49.68.
    EXPECT_EQ(GetVolume(space), 49.68);
    EXPECT_NEAR(space->GetArea(), RoomArea, 1);
    EXPECT_NEAR(space->GetPerimeter(), 2 * (4600 + 3600), 1e-3);
    EXPECT_TRUE(IsNear(space->GetCenter(), {2500, 2000, 1500}, 1e-3));
    EXPECT_EQ(space->GetStatus(), SpaceStatus::Found);
    EXPECT_EQ(space->GetBuildingStoreyId(), m_Document.Level->GetElementId());

    std::vector<ElementId> ids = m_WallIds;
    // The column stands free from 2000 to 2400 in X and Y. It takes 0.4 * 0.4 * 3 = 0.48 from the
    // volume and adds its four sides of 400 to the perimeter.
    m_Document.Change([&] { ids.push_back(m_Document.AddWall(2000, 2000, 400, 400)->GetElementId()); });
    const Space* const withColumn = AddSpace(m_Document.MakeInput(ids));
    EXPECT_EQ(GetVolume(withColumn), 49.2);
    EXPECT_NEAR(withColumn->GetArea(), RoomArea - 400 * 400, 1);
    EXPECT_NEAR(withColumn->GetPerimeter(), 2 * (4600 + 3600) + 1600, 1e-3);
    EXPECT_NEAR(withColumn->GetSpaceProfile()->GetCurveCount(), 4, 0); // the outer one

    // The point lies in the middle of the column, where there is no room. The space is created all
    // the same, with the status NotFound, no shape and no area.
    const Space* const inColumn = AddSpace(m_Document.MakeInput(ids, {2200, 2200, 0}));
    EXPECT_EQ(inColumn->GetStatus(), SpaceStatus::NotFound);
    EXPECT_FALSE(inColumn->GetElement()->GetElementModelShape()->GetGraphicsElementShape());
    EXPECT_EQ(inColumn->GetArea(), 0);
}

TEST_F(SpaceTest, ColumnsMayComeFromFamilies)
{
    FamilyDefinition column;
    column.Name = L"Column";
    column.CreateShape = [](const IInstance&) {
        auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        // A round column with a radius of 200 takes up pi * 200² = pi * 4e4 of the floor.
        shape->AddChild(IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCylinder({}, {0, 0, 3000}, 200)));
        return shape;
    };
    FamilyLibrary::Register(L"column", std::move(column));
    IInstance* instance = nullptr;
    Space* space = nullptr;
    m_Document.Change([&] {
        instance = FamilyLibrary::Load(m_Document, L"column")->GetInstanceTypes().at(0)->CreateInstance(L"C1", false, OrdinaryElement, false);
        // The instance gets its position before the space is created, so the space finds the
        // column at (3000, 2000).
        MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(instance, m_Document.Level->GetElementId(), 0, Vector3d(3000, 2000, 0));
        m_WallIds.push_back(instance->GetElementId());
        space = Space::Create(m_Document.MakeInput(m_WallIds));
    });
    EXPECT_NEAR(space->GetArea(), RoomArea - Constants::MATH_PI * 4e4, 1);
    // The axis moves from 3000 to 4800, exactly onto the inner face of the right wall, so only
    // half the circle, pi * 2e4, is still in the room. The space follows without being touched.
    m_Document.Change([&] { instance->GetElementPosition()->Translate({1800, 0, 0}); }); // half in the wall
    EXPECT_NEAR(space->GetVolume(), (RoomArea - Constants::MATH_PI * 2e4) * 3000, 1e4);
}

TEST_F(SpaceTest, FollowsItsWallsAndKeepsTheLastOutlineWithoutThem)
{
    const ElementId id = AddSpace(m_Document.MakeInput(m_WallIds))->GetElementId();
    // Looks the space up by its id each time, so no pointer is kept across the deletion and the
    // undo steps.
    const auto getSpace = [&] { return m_Document.GetSpace(id); };
    // The room shrinks from 4600 to 3600 in X: 3.6 * 3.6 * 3 = 38.88.
    Move(m_WallIds[3], {-1000, 0, 0});
    EXPECT_EQ(GetVolume(getSpace()), 38.88);

    // The height changes in the same step in which the wall goes.
    m_Document.Change([&] {
        m_Document->DeleteElement(m_WallIds[3]);
        getSpace()->SetHeight(1000);
    });
    EXPECT_EQ(getSpace()->GetStatus(), SpaceStatus::NotFound);
    // The deleted wall drops out of the references, and the three others stay.
    EXPECT_EQ(getSpace()->GetReferenceElementIds().size(), 3u);
    // The outline last found still counts, with the new height: 3.6 * 3.6 * 1 = 12.96.
    EXPECT_EQ(GetVolume(getSpace()), 12.96);
    EXPECT_NEAR(getSpace()->GetArea(), 3600.0 * 3600, 1);

    // One undo brings back the wall and the height, as both went in one change; the next one takes
    // back the move of the wall.
    EXPECT_TRUE(UndoRedoUtils::Undo(m_Document));
    EXPECT_EQ(getSpace()->GetStatus(), SpaceStatus::Found);
    EXPECT_EQ(getSpace()->GetReferenceElementIds().size(), 4u);
    EXPECT_EQ(GetVolume(getSpace()), 38.88);
    EXPECT_TRUE(UndoRedoUtils::Undo(m_Document));
    EXPECT_EQ(GetVolume(getSpace()), 49.68);
}

TEST_F(SpaceTest, IsMadeFromAnOutlineAlone)
{
    const auto makeInput = [&](const std::vector<ElementId>& ids) {
        SpaceInput input = m_Document.MakeInput(ids, {20500, 500, 0});
        // 1000 by 2000 and far from the room, with the point of the space inside it. At the height
        // of 3000 that makes 6 m³.
        input.Profile = IPolyCurve::Create({{20000, 0}, {21000, 0}, {21000, 2000}, {20000, 2000}});
        return input;
    };
    for (const std::vector<ElementId>& ids : {std::vector<ElementId>(), m_WallIds}) // references that enclose nothing don't hinder it
    {
        const Space* const space = AddSpace(makeInput(ids));
        EXPECT_EQ(GetVolume(space), 6);
        EXPECT_NEAR(space->GetArea(), 2e6, 1e-3);
        EXPECT_NEAR(space->GetPerimeter(), 6000, 1e-3);
    }
}

TEST_F(SpaceTest, MovesAndIsCopiedWithItsOutline)
{
    SpaceInput input = m_Document.MakeInput({}, {20500, 500, 0});
    input.Profile = IPolyCurve::Create({{20000, 0}, {21000, 0}, {21000, 2000}, {20000, 2000}});
    const Space* const outlined = AddSpace(input);
    // The centre goes from (20500, 1000) to (21000, 1300), and the point from (20500, 500) to
    // (21000, 800).
    Move(outlined->GetElementId(), {500, 300, 0});
    EXPECT_TRUE(IsNear(outlined->GetCenter(), {21000, 1300, 1500}, 1e-3));
    EXPECT_TRUE(IsNear(outlined->GetPosition(), {21000, 800, 0}));

    m_Document.Change([&] { // its length lies along X then, and is mirrored to the other side
        // A quarter turn clockwise about the point itself, which therefore stays. The centre lay
        // 500 above it in Y and now lies 500 beside it in X, at 21500.
        EXPECT_TRUE(outlined->GetElement()->GetElementPosition()->Transform(Matrix4d::MakeRotate({21000, 800, 0}, Vector3d::UnitZ, -Constants::MATH_PI_2)));
    });
    EXPECT_TRUE(IsNear(outlined->GetCenter(), {21500, 800, 1500}, 1e-3));
    // Mirrored at X = 20000, the centre goes from 21500 to 18500 and the point from 21000 to
    // 19000.
    m_Document.Change([&] { EXPECT_TRUE(outlined->GetElement()->GetElementPosition()->Transform(Matrix4d::MakeMirror({20000, 0, 0}, Vector3d::UnitX))); });
    EXPECT_TRUE(IsNear(outlined->GetCenter(), {18500, 800, 1500}, 1e-3));
    EXPECT_TRUE(IsNear(outlined->GetPosition(), {19000, 800, 0}, 1e-3));
    EXPECT_NEAR(outlined->GetArea(), 2e6, 1e-3);
    // A move after the turn and the mirroring still goes along the axes of the model: 18500 + 500
    // = 19000.
    Move(outlined->GetElementId(), {500, 0, 0});
    EXPECT_TRUE(IsNear(outlined->GetCenter(), {19000, 800, 1500}, 1e-3));

    // A copied room has walls of its own.
    std::vector<ElementId> ids = m_WallIds;
    // The space is copied together with its walls, five elements in all, so the copy can refer to
    // the copied walls.
    ids.push_back(AddSpace(m_Document.MakeInput(m_WallIds))->GetElementId());
    std::map<ElementId, ElementId> copyIds;
    m_Document.Change([&] { copyIds = ICopyOperator::Get()->CopyElements(m_Document, ids, ElementId(), {0, 10000, 0}); });
    ASSERT_EQ(copyIds.size(), 5u);
    const Space* const copy = m_Document.GetSpace(copyIds[ids.back()]);
    EXPECT_EQ(copy->GetStatus(), SpaceStatus::Found);
    EXPECT_TRUE(IsNear(copy->GetCenter(), {2500, 12000, 1500}, 1e-3));
    // Moving a copied wall narrows the copy alone; the first space keeps its 49.68.
    Move(copyIds[m_WallIds[3]], {-1000, 0, 0});
    EXPECT_EQ(GetVolume(copy), 38.88);
    EXPECT_EQ(GetVolume(m_Document.GetSpace(ids.back())), 49.68);
}

TEST_F(SpaceTest, StandsBetweenTwoLevels)
{
    ruk::ILevel* upper = nullptr;
    m_Document.Change([&] { upper = ruk::ILevel::Create(m_Document, L"2F", 4000); });
    SpaceInput input = m_Document.MakeInput(m_WallIds);
    input.TopAssociatedPlaneId = upper->GetElementId();
    // A height of 0 is accepted because the top level provides one: 4000 - 100 = 3900.
    input.Height = 0;
    input.Offset = 100;
    Space* const space = AddSpace(input);
    EXPECT_EQ(space->GetHeight(), 3900);
    // With a top level, a new height is stored as its offset: 100 + 3000 - 4000 = -900.
    m_Document.Change([&] { space->SetHeight(3000); });
    EXPECT_EQ(space->GetTopOffset(), -900);
    // The top offset stays at -900, so the ceiling rises to 4100 and the height becomes 4100 - 100
    // = 4000.
    m_Document.Change([&] { upper->SetElevation(5000); });
    EXPECT_NEAR(space->GetVolume(), RoomArea * 4000, 1e3);
    // A vertical move shifts floor and ceiling alike: the offset grows to 300 and the height
    // stays.
    Move(space->GetElementId(), {0, 0, 200});
    EXPECT_EQ(space->GetOffset(), 300);
    EXPECT_EQ(space->GetHeight(), 4000);

    // Losing the top level clears the reference, but the space keeps the height it had.
    m_Document.Change([&] { m_Document->DeleteElement(upper->GetElementId()); });
    EXPECT_FALSE(space->GetPositionTwoAssociatedPlanes()->GetTopAssociatedPlaneId().IsValid());
    EXPECT_EQ(space->GetHeight(), 4000);
    m_Document.Change([&] { space->SetTopAssociatedPlaneId(ruk::ILevel::Create(m_Document, L"2F", 5000)->GetElementId()); });
    // 5000 - 300 = 4700.
    EXPECT_EQ(space->GetHeight(), 4700); // no offset left of the former one

    // Without the level on which it stands it stays where it is, and can be drawn.
    m_Document.Change([&] { m_Document->DeleteElement(m_Document.Level->GetElementId()); });
    m_Document.Change([&] { space->SetHeight(1000); });
    EXPECT_NEAR(space->GetVolume(), RoomArea * 1000, 1e3);
    // The floor stays at 300, where the lost level and the offset had put it, so the middle of the
    // height of 1000 is at 800.
    EXPECT_TRUE(IsNear(space->GetCenter(), {2500, 2000, 800}, 1e-3));
    EXPECT_FALSE(space->GetBuildingStoreyId().IsValid());
}

TEST_F(SpaceTest, RefusesHeightsAndLevelsThatAreNone)
{
    Space* const space = AddSpace(m_Document.MakeInput(m_WallIds));
    m_Document.Change([&] {
        for (const double height : {0.0, -5.0, std::nan("")})
            EXPECT_FALSE(space->SetHeight(height)) << height;
        // Neither a space nor a wall is a level. The || moves on only after a false, so both calls
        // must refuse.
        EXPECT_FALSE(space->SetAssociatedPlaneId(space->GetElementId()) || space->SetTopAssociatedPlaneId(m_WallIds[0]));
        // SetPosition is not asked for a result here; the unchanged volume below shows that the
        // NaN was ignored.
        space->SetPosition({std::nan(""), 0, 0});
    });
    EXPECT_EQ(GetVolume(space), 49.68);
    EXPECT_EQ(space->GetPositionTwoAssociatedPlanes()->GetAssociatedPlaneId(), m_Document.Level->GetElementId());
}

TEST_F(SpaceTest, KeepsItsFloorBelowItsCeiling)
{
    ElementId upperId, highestId;
    m_Document.Change([&] {
        upperId = ruk::ILevel::Create(m_Document, L"2F", 4000)->GetElementId();
        highestId = ruk::ILevel::Create(m_Document, L"3F", 8000)->GetElementId();
    });
    SpaceInput input = m_Document.MakeInput(m_WallIds);
    input.TopAssociatedPlaneId = upperId;
    // The floor at 5000 lies above the top level at 4000, yet the top offset puts the ceiling at
    // 7000. What counts is the resulting height of 2000.
    input.Offset = 5000;
    input.TopOffset = 3000;
    Space* const space = AddSpace(input);
    ASSERT_TRUE(space);
    m_Document.Change([&] {
        // Each call would leave no height: the floor at 7000, the ceiling at 5000, the floor at
        // 8000 + 5000, or the ceiling at 0 + 3000.
        EXPECT_FALSE(space->SetOffset(7000) || space->SetTopOffset(1000) || space->SetAssociatedPlaneId(highestId) ||
                     space->SetTopAssociatedPlaneId(m_Document.Level->GetElementId()));
    });
    EXPECT_EQ(space->GetHeight(), 2000);
    // The order matters. The floor has to go down to 0 first, since a ceiling at 4000 would be
    // refused while the floor is at 5000.
    m_Document.Change([&] { EXPECT_TRUE(space->SetOffset(0) && space->SetTopOffset(0) && space->SetTopAssociatedPlaneId(highestId)); });
    EXPECT_EQ(space->GetHeight(), 8000);
}

TEST_F(SpaceTest, MeasuresItsWallsAsTheyStandAtAnyTime)
{
    m_WallIds.push_back(AddSpace(m_Document.MakeInput(m_WallIds))->GetElementId()); // another room bounds nothing
    const Space* const space = AddSpace(m_Document.MakeInput(m_WallIds));
    EXPECT_NEAR(space->GetArea(), RoomArea, 1);
    m_Document.Change([&] {
        MoveUtils::MoveElement(m_Document->GetElement(m_WallIds[3]), {-1000, 0, 0}, nullptr);
        // Measured inside the change, before it has ended: the area already follows the moved
        // wall.
        EXPECT_NEAR(space->GetArea(), 3600.0 * 3600, 1);
    });
    EXPECT_NEAR(space->GetArea(), 3600.0 * 3600, 1);
    EXPECT_TRUE(UndoRedoUtils::Undo(m_Document));
    EXPECT_NEAR(space->GetArea(), RoomArea, 1);
}

TEST_F(SpaceTest, ARefusedCreationLeavesNothingBehind)
{
    // Each case spoils one value of an otherwise good input and names the warning expected for it.
    // The two cases with the same text reach it by a height of zero, with both levels the same,
    // and by a height that is NaN.
    const std::pair<const wchar_t*, std::function<void(SpaceInput&)>> cases[] = {
        {L"输入文档为空", [](SpaceInput& input) { input.Document = nullptr; }},
        {L"必须提供底部关联平面", [](SpaceInput& input) { input.BottomAssociatedPlaneId = ElementId(); }},
        {L"必须提供大于0的高度或者有效顶部关联平面", [](SpaceInput& input) { input.Height = std::nan(""); }},
        {L"必须提供关联元素或者轮廓线", [](SpaceInput& input) { input.ReferenceElementIds.clear(); }},
        {L"pAssociateLevel为空", [&](SpaceInput& input) { input.BottomAssociatedPlaneId = m_WallIds[0]; }},
        {L"pTopAssociateLevel为空", [&](SpaceInput& input) { input.TopAssociatedPlaneId = m_WallIds[0]; }},
        {L"空间高度太小", [](SpaceInput& input) { input.TopAssociatedPlaneId = input.BottomAssociatedPlaneId; }},
        {L"空间高度太小", [](SpaceInput& input) { input.Offset = std::nan(""); }},
        {L"无效的输入参数Position", [](SpaceInput& input) { input.Position = {std::nan(""), 0, 0}; }},
    };
    // Counted once the walls exist and compared after all the cases, so an element left by any
    // refused creation would show.
    const size_t count = m_Document->GetAllElements().size();
    for (const auto& [message, change] : cases)
    {
        SpaceInput input = m_Document.MakeInput(m_WallIds);
        change(input);
        EXPECT_FALSE(AddSpace(input));
        // The latest warning must be the one for this case, so a refusal for some other reason
        // fails the test.
        EXPECT_EQ(DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns().back().Message, message);
    }
    EXPECT_EQ(m_Document->GetAllElements().size(), count);
}

TEST_F(SpaceTest, OpensAsItWasSavedAlsoInTheFirstVersion)
{
    SpaceInput input = m_Document.MakeInput(m_WallIds);
    input.SpaceName = L"会议室";
    input.SpaceNumber = 7;
    const ElementId id = AddSpace(input)->GetElementId();
    // The process id keeps test runs at the same time from writing to the same file.
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("space" + std::to_string(getpid()));
    ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(m_Document, path.wstring()));
    std::ifstream file(path);
    // The checksum is cut out because the text is edited below.
    const std::string saved = std::regex_replace(std::string{std::istreambuf_iterator<char>(file), {}}, std::regex(R"(,"Checksum":"[0-9a-f]*")"), "");
    // Sets the version of the space from 2 to 1. In "$011" the group is $01 and the last 1 is the
    // new version; "$11" would mean group 11.
    std::string first = std::regex_replace(saved, std::regex(R"re(("Space":\{"Id":"[^"]*","Version":)2)re"), "$011");
    first = std::regex_replace(first, std::regex(R"re("SpaceNumber":7,?)re"), "");
    ASSERT_NE(first, saved);
    // The first version has no number, so a space read from it gets 0 and keeps its name.
    for (const auto& [text, number] : {std::pair(saved, 7), std::pair(first, 0)})
    {
        // The stream is a temporary and closes at the end of this statement, so the whole text is
        // in the file before it is opened.
        std::ofstream(path) << text;
        const ProjectDocument opened(ProjectDocument::GetManager().OpenDocument(path.wstring(), false));
        ASSERT_TRUE(opened) << ToUtf8(ProjectDocument::GetManager().GetLastError());
        ISpace* const space = Space::Get(opened->GetElement(id));
        ASSERT_TRUE(space);
        EXPECT_EQ(space->GetSpaceName(), L"会议室");
        EXPECT_EQ(space->GetSpaceNumber(), number);
        EXPECT_NEAR(space->GetArea(), RoomArea, 1);
        // A reopened space must still be able to compute its shape anew, so its height is changed
        // and its volume measured again.
        const auto transaction = IUserTransaction::Create(opened, L"Change", false);
        space->SetHeight(1000);
        EXPECT_TRUE(transaction->Commit());
        EXPECT_NEAR(space->GetVolume(), RoomArea * 1000, 1e3);
    }
    std::filesystem::remove(path);
}
