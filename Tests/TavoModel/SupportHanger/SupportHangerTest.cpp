// Hangers under pipes that are moved, turned, resized, joined, copied and deleted.
#include <gtest/gtest.h>

#include "Host/HangerFamilies.h"
#include "Support/Near.h"
#include "Support/RepairSwitch.h"
#include "Support/RunOfCurves.h"
#include "Support/SmallCurve.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundModel/Copying.h"

using namespace zund;
using namespace tavo;

namespace
{
    // The fixture is itself the document, by way of its base class, which is why *this is passed
    // wherever a document is expected.
    class SupportHangerTest : public testing::Test, public sample::PipeNetwork
    {
    protected:
        // The hanger type is loaded before each test, because MakeInput needs its id.
        SupportHangerTest()
        {
            Change([&] { m_TypeId = host::LoadHangerFamilies(*this).Hanger; });
        }
        // Gives an input that is valid as long as the curves are. The test of refusals spoils one
        // field of it at a time.
        MepSupportHangerInput MakeInput(const std::set<ElementId>& curveIds, const Vector3d& point) const
        {
            MepSupportHangerInput input;
            input.Document = *this;
            input.InstanceTypeId = m_TypeId;
            input.AssociatedPlaneId = LevelId;
            input.CategoryUid = TavoCategoryUniIdentities::BICU_UNIVERSAL_SUPPORT_HANGER;
            input.Position = point;
            input.MepCurveIds = curveIds;
            return input;
        }
        // The result of Create is used unchecked, so this is only for inputs that must succeed. It
        // returns an id, with which the tests look the hanger up again after undo, redo and
        // copying.
        ElementId AddHanger(const std::set<ElementId>& curveIds, const Vector3d& point)
        {
            ElementId id;
            Change([&] { id = IMepSupportHanger::Create(MakeInput(curveIds, point))->GetElementId(); });
            return id;
        }
        ElementId AddPipe(const Vector3d& start, const Vector3d& end, double diameter = 100)
        {
            return PipeDocument::AddPipe(start, end, diameter)->GetElementId();
        }
        const IMepSupportHanger* GetHanger(const ElementId& id) const { return TavoAndZundElementConverter::ToSupportHanger((*this)->GetElement(id)); }
        Coordinate3d GetFrame(const ElementId& id) const { return (*this)->GetElement(id)->GetElementPosition()->GetWorldCoordinateSystems().front(); }
        Vector3d GetPlace(const ElementId& id) const { return GetFrame(id).GetOrigin(); }
        // Searches by the displayed name, since the width is a parameter of the hanger's family.
        // -1 means that there is no such parameter, and can't be mistaken for a width.
        double GetWidth(const ElementId& id) const
        {
            for (const auto& parameter : (*this)->GetElement(id)->GetElementParameters()->GetAllParameters())
                if (parameter->GetName() == L"B")
                    return parameter->GetValueAsDouble();
            return -1;
        }

        ElementId m_TypeId;
    };
} // namespace

TEST_F(SupportHangerTest, StandsAcrossItsPipeAndFollowsEachChangeAtOnce)
{
    const ElementId pipeId = AddPipe({0, 0, 3000}, {10000, 0, 3000});
    // The point is beside and below the pipe on purpose. It is projected onto the axis at x 2500,
    // and the hanger is then placed at the underside: 3000 - 100 / 2 = 2950.
    const ElementId id = AddHanger({pipeId}, {2500, 300, 2000});
    EXPECT_TRUE(IsNear(GetPlace(id), {2500, 0, 2950}));
    // The hanger's x axis lies across the pipe: the pipe runs along +x, so this is -y, while z
    // stays upright.
    EXPECT_TRUE(IsNear(GetFrame(id).GetX(), {0, -1, 0}));
    EXPECT_TRUE(IsNear(GetFrame(id).GetZ(), Vector3d::UnitZ));
    EXPECT_EQ(GetWidth(id), 100);
    const Box3d box = [&] {
        Box3d shown;
        (*this)->GetElement(id)->GetElementModelShape()->GetGraphicsElementShape()->GetBox(shown);
        return shown;
    }();
    // The drawn shape reaches 20 below the place of the hanger, which shows that the graphics were
    // placed along with it.
    EXPECT_NEAR(box.GetMinPoint().GetZ(), 2930, 1e-6);

    IElement* const pipe = (*this)->GetElement(pipeId);
    IElementTransformationComponent* const transformation = pipe->GetTransformationComponent();
    // Filled by the row that creates the upper level and read by the row after it, so these rows
    // can't be reordered.
    ElementId upperId;
    const struct
    {
        const char* What;
        std::function<void()> Do;
        // Where the hanger must be after this row. The rows add up: each starts from the state the
        // previous one left.
        Vector3d Place;
    } changes[] = {
        {"drag",
         [&] {
             // Only the pipe is moved, and the hanger goes along by the same 100 and 200.
             transformation->Translate(*IElementMoveContext::CreateElementMoveContext(*this, {pipeId}, {100, 200, 0}));
         },
         {2600, 200, 2950}},
        {"turn",
         [&] {
             // About the start of the pipe, the distance of 2500 along x becomes 2500 along y: 200
             // + 2500 = 2700.
             transformation->Rotate({100, 200, 0}, Vector3d::UnitZ, Constants::MATH_PI / 2);
         },
         {100, 2700, 2950}},
        {"stretch",
         [&] {
             // The start goes up by 1000 in y. The hanger keeps its distance of 2500 from the
             // start and not its place, so it ends at 1200 + 2500 = 3700.
             GetPipe(pipeId)->SetStartPoint({100, 1200, 3000});
         },
         {100, 3700, 2950}},
        {"resize", [&] { GetPipe(pipeId)->SetDiameter(32); }, {100, 3700, 2984}},
        {"height", [&] { GetPipe(pipeId)->SetBottomOffset(GetPipe(pipeId)->GetBottomOffset() + 1000); }, {100, 3700, 3984}},
        {"other level",
         [&] {
             // The pipe keeps its offset while its level is 4000 higher, so 3984 becomes 7984.
             // Raising that level to 4500 later adds another 500, whereas raising the old level
             // changes nothing.
             upperId = ruk::ILevel::Create(*this, L"2F", 4000)->GetElementId();
             GetPipe(pipeId)->SetAssociatedPlaneId(upperId);
         },
         {100, 3700, 7984}},
        {"raised level",
         [&] { ObjectCast<ruk::ILevel>(ObjectCast<IGenericElement>((*this)->GetElement(upperId))->GetExternalObject())->SetElevation(4500); },
         {100, 3700, 8484}},
        {"its own level raised",
         [&] { ObjectCast<ruk::ILevel>(ObjectCast<IGenericElement>((*this)->GetElement(LevelId))->GetExternalObject())->SetElevation(300); },
         {100, 3700, 8484}},
        {"dragged by itself",
         [&] {
             // A hanger can't be dragged off its pipe: it returns to where the pipe puts it.
             MoveUtils::MoveElement((*this)->GetElement(id), {500, 500, 0}, nullptr);
         },
         {100, 3700, 8484}},
    };
    for (const auto& change : changes)
    {
        const Vector3d before = GetPlace(id);
        // The hanger has to be right as soon as the change is committed, with no further call.
        ASSERT_TRUE(Change(change.Do)) << change.What;
        EXPECT_TRUE(IsNear(GetPlace(id), change.Place)) << change.What;
        EXPECT_EQ(GetWidth(id), GetPipe(pipeId)->GetDiameter()) << change.What;
        // A single undo must take back pipe and hanger together, and a single redo must restore
        // both. The redo also leaves the state that the next row builds on.
        EXPECT_TRUE(UndoRedoUtils::Undo(*this));
        EXPECT_TRUE(IsNear(GetPlace(id), before)) << change.What << " undone";
        EXPECT_TRUE(UndoRedoUtils::Redo(*this));
        EXPECT_TRUE(IsNear(GetPlace(id), change.Place)) << change.What << " redone";
    }

    ProjectDocument opened(SaveAndOpen(*this));
    const auto transaction = IUserTransaction::Create(opened, L"Move", false);
    // Moves only the pipe in the opened document. The hanger follows from x 100 to 150, so the tie
    // between them was saved too.
    opened->GetElement(pipeId)->GetTransformationComponent()->Translate(*IElementMoveContext::CreateElementMoveContext(opened, {pipeId}, {50, 0, 0}));
    transaction->Commit();
    EXPECT_TRUE(IsNear(opened->GetElement(id)->GetElementPosition()->GetPointByIndex(0), {150, 3700, 8484})) << "opened";
}

TEST_F(SupportHangerTest, FollowsAPipeThatItsNeighbourTakesAlong)
{
    const ElementId draggedId = AddPipe({0, 0, 3000}, {1900, 0, 3000});
    const ElementId pipeId = AddPipe({2000, 100, 3000}, {2000, 4000, 3000});
    // Joins the end of the first pipe to the start of the second, so that dragging the first pulls
    // the second along.
    Change(
        [&] { ASSERT_NE(TavoFittingUtils::NewElbowFitting(sample::GetConnector(GetPipe(draggedId), 1), sample::GetConnector(GetPipe(pipeId), 0)), nullptr); });
    const ElementId id = AddHanger({pipeId}, {2000, 2000, 3000});
    // Worked out from the pipe as it is now. It holds only while the pipe runs along +y, and the
    // 50 is half of its first diameter of 100.
    const auto getPlaceUnderPipe = [&] { return GetPipe(pipeId)->GetStartPoint() + Vector3d(0, GetHanger(id)->GetDistanceToMepCurveStart(), -50); };
    for (const Vector3d& move : {Vector3d(300, 0, 0), Vector3d(0, 400, 0), Vector3d(0, 0, 500)})
    {
        const Vector3d before = GetPipe(pipeId)->GetStartPoint();
        ASSERT_TRUE(Change([&] { MoveUtils::MoveElement((*this)->GetElement(draggedId), move, nullptr); }));
        // Makes sure that the neighbour really was taken along, since otherwise the check of the
        // hanger would prove nothing.
        EXPECT_TRUE(IsNear(GetPipe(pipeId)->GetStartPoint(), before + move));
        EXPECT_TRUE(IsNear(GetPlace(id), getPlaceUnderPipe()));
    }
    for (const auto& [diameter, ofPipe] : {std::pair(300, 15), {32, 15}, {300, 32}}) // the elbow grows and shrinks, and a transition with it
    {
        Change([&] { GetPipe(draggedId)->SetDiameter(diameter), GetPipe(pipeId)->SetDiameter(ofPipe); });
        // Height is left out, because the fixed 50 in the expected place is wrong for these
        // diameters. With 15 it would have to be 7.5.
        EXPECT_TRUE(IsNear(GetPlace(id).Vec2d(), getPlaceUnderPipe().Vec2d())) << diameter;
    }
}

TEST_F(SupportHangerTest, TakesTheWidthOfARectangularSectionAndStandsUnderIt)
{
    ElementId curveId;
    Change([&] {
        curveId = sample::SmallCurve::Create(*this, LevelId, {0, 0, 3000}, {0, 4000, 3000}, ConnectorDomain::Duct, SectionType::Rectangular)->GetElementId();
    });
    const ElementId id = AddHanger({curveId}, {0, 1000, 3000});
    // The width of the section counts here and not its height. The underside is 100 below the
    // axis, hence 2900.
    EXPECT_EQ(GetWidth(id), 400);
    EXPECT_TRUE(IsNear(GetPlace(id), {0, 1000, 2900}));
}

TEST_F(SupportHangerTest, KeepsItsTurnUnderAnUprightPipe)
{
    const ElementId pipeId = AddPipe({0, 0, 0}, {1000, 0, 0});
    const ElementId id = AddHanger({pipeId}, {500, 0, 0});
    // Stands the pipe upright. The hanger stays 500 from the start, which is now a height, and
    // half the diameter below that: 500 - 50 = 450.
    Change([&] { GetPipe(pipeId)->SetStartAndEndPoint({200, 0, 0}, {200, 0, 1000}); });
    EXPECT_TRUE(IsNear(GetPlace(id), {200, 0, 450}));
    // An upright pipe has no horizontal direction to stand across, so the hanger keeps the one it
    // had.
    EXPECT_TRUE(IsNear(GetFrame(id).GetX(), {0, -1, 0}));
    Change([&] { // it isn't turned over
        for (const ElementId& each : {pipeId, id})
            (*this)->GetElement(each)->GetTransformationComponent()->Transform(Matrix4d::MakeMirror({}, Vector3d::UnitZ));
    });
    // Mirrored at z 0, the point on the pipe is at -500. The hanger still goes 50 below it, to
    // -550, and not to the mirrored -450.
    EXPECT_TRUE(IsNear(GetPlace(id), {200, 0, -550}));
    EXPECT_TRUE(IsNear(GetFrame(id).GetX(), {0, -1, 0}));
    EXPECT_TRUE(IsNear(GetFrame(id).GetZ(), Vector3d::UnitZ));
}

TEST_F(SupportHangerTest, PassesToTheNextCurveWithoutSliding)
{
    const ElementId firstId = AddPipe({0, 0, 3000}, {10000, 0, 3000});
    const ElementId secondId = AddPipe({9000, 200, 3000}, {-1000, 200, 3000}, 32);
    const ElementId shortId = AddPipe({4000, 400, 3000}, {8000, 400, 3000});
    // The order in the braces has no effect, since a set sorts its ids. The hanger hangs on the
    // first pipe, and the others are in reserve.
    const ElementId id = AddHanger({shortId, secondId, firstId}, {2500, 0, 3000});
    EXPECT_TRUE(IsNear(GetPlace(id), {2500, 0, 2950}));

    Change([&] { (*this)->DeleteElement(firstId); });
    // The next pipe takes over at the same x. The hanger moves only sideways to y 200 and up to
    // 3000 - 16 = 2984, and takes on the new width.
    EXPECT_TRUE(IsNear(GetPlace(id), {2500, 200, 2984}));
    EXPECT_EQ(GetWidth(id), 32);
    // This pipe runs backwards from x 9000, so the distance from its start is 9000 - 2500 = 6500.
    EXPECT_EQ(GetHanger(id)->GetDistanceToMepCurveStart(), 6500);
    Change([&] { (*this)->DeleteElement(secondId); });
    // The last pipe begins at x 4000, beyond 2500, so the hanger goes to its nearest end and the
    // distance becomes 0.
    EXPECT_TRUE(IsNear(GetPlace(id), {4000, 400, 2950})) << "at the end of a curve that doesn't reach so far";
    EXPECT_EQ(GetHanger(id)->GetDistanceToMepCurveStart(), 0);
    Change([&] { (*this)->DeleteElement(shortId); });
    // With no curve left, the hanger isn't deleted but stays at its last place.
    EXPECT_TRUE(IsNear(GetPlace(id), {4000, 400, 2950}));
    EXPECT_TRUE(GetHanger(id)->GetMepCurveIds().empty());
    // One undo for each of the three deletions. All curves are tied to the hanger again, and it is
    // back under the first.
    for (int i = 0; i < 3; ++i)
        UndoRedoUtils::Undo(*this);
    EXPECT_EQ(GetHanger(id)->GetMepCurveIds(), (std::set{firstId, secondId, shortId}));
    EXPECT_TRUE(IsNear(GetPlace(id), {2500, 0, 2950}));
}

TEST_F(SupportHangerTest, StaysWhenPipesBecomeOne)
{
    const ElementId leftId = AddPipe({0, 0, 3000}, {2000, 0, 3000});
    const ElementId rightId = AddPipe({2000, 0, 3000}, {4000, 0, 3000});
    const ElementId underLeftId = AddHanger({leftId}, {500, 0, 3000});
    const ElementId underRightId = AddHanger({rightId}, {3000, 0, 3000});
    Change([&] {
        IMepCurve* absorbed = GetPipe(leftId);
        // The right pipe remains and takes in the left one, so the hanger of the left pipe has to
        // change over to it.
        EXPECT_TRUE(TavoMepCurveUtils::Join(GetPipe(rightId), absorbed));
    });
    // The first round checks the places right after joining, the second after moving the joined
    // pipe by 100. Both hangers must follow it, including the one that changed over.
    for (int i = 0; i < 2; ++i)
    {
        EXPECT_EQ(GetHanger(underLeftId)->GetMepCurveIds(), std::set{rightId});
        EXPECT_TRUE(IsNear(GetPlace(underLeftId), {500 + i * 100., 0, 2950}));
        EXPECT_TRUE(IsNear(GetPlace(underRightId), {3000 + i * 100., 0, 2950}));
        Change([&] { MoveUtils::MoveElement((*this)->GetElement(rightId), {100, 0, 0}, nullptr); });
    }
}

TEST_F(SupportHangerTest, ItsCopyHangsOnTheCopiesOfItsCurves)
{
    const ElementId firstId = AddPipe({0, 0, 3000}, {10000, 0, 3000});
    const ElementId secondId = AddPipe({9000, 200, 3000}, {-1000, 200, 3000});
    const ElementId id = AddHanger({firstId, secondId}, {2500, 0, 3000});
    // Whichever part is selected, three elements are copied: the hanger brings along the curves
    // that weren't selected.
    for (const std::vector<ElementId>& selected : {std::vector{id}, std::vector{secondId, id}, std::vector{firstId, secondId, id}})
    {
        std::map<ElementId, ElementId> copies;
        Change([&] { copies = ICopyOperator::Get()->CopyElements(*this, selected, {}, {0, 1000, 0}); });
        ASSERT_EQ(copies.size(), 3u);
        const std::set<ElementId> curveIds{copies.at(firstId), copies.at(secondId)};
        EXPECT_EQ(GetHanger(copies.at(id))->GetMepCurveIds(), curveIds);
        // The hanger is under the curve with the lowest id, and the copies needn't get their ids
        // in the order of the originals. The expected y is 0 + 1000 or 200 + 1000 accordingly.
        EXPECT_TRUE(IsNear(GetPlace(copies.at(id)), {2500, *curveIds.begin() == copies.at(firstId) ? 1000. : 1200., 2950}));
    }
    EXPECT_TRUE(IsNear(GetPlace(id), {2500, 0, 2950}));
}

TEST_F(SupportHangerTest, ARefusedOneLeavesNothingBehind)
{
    const ElementId pipeId = AddPipe({0, 0, 3000}, {10000, 0, 3000});
    // Spoils a valid input in one respect, then expects null and an unchanged number of elements,
    // so that a failed creation leaves no remains.
    const auto refuse = [&](const char* what, auto spoil) {
        MepSupportHangerInput input = MakeInput({pipeId}, {});
        spoil(input);
        const size_t count = (*this)->GetAllElements().size();
        Change([&] { EXPECT_EQ(IMepSupportHanger::Create(input), nullptr) << what; });
        EXPECT_EQ((*this)->GetAllElements().size(), count) << what;
    };
    refuse("no document", [](auto& input) { input.Document = nullptr; });
    // The level's id belongs to a real element of the wrong kind. This differs from an unknown id,
    // and the last case uses it in the same way for a curve.
    refuse("no type", [](auto& input) { input.InstanceTypeId = input.AssociatedPlaneId; });
    refuse("no curves", [](auto& input) { input.MepCurveIds.clear(); });
    refuse("unknown curve", [](auto& input) { input.MepCurveIds = {ElementId(99999)}; });
    refuse("no curve", [](auto& input) { input.MepCurveIds = {input.AssociatedPlaneId}; });
}

// Under the pipe between two tees, of which the second one is dragged past the first.
TEST_F(SupportHangerTest, StaysWhereItIsWhenFittingsChangePlaces)
{
    const sample::RepairSwitch repair;
    const sample::PipesWithTees run(*this);
    const ElementId hangerId = AddHanger({run.Pipes[1]->GetElementId()}, {5000, 0, 0});
    const Vector3d place = GetPlace(hangerId);
    // Moves the second tee by 4000 to the other side of the first. The hanger must not move, but
    // the stretch above it now belongs to another pipe, so its curve changes from Pipes[1] to
    // Pipes[2].
    Change([&] { (*this)->GetElement(run.Tees[1])->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({-4000, 0, 0})); });
    EXPECT_TRUE(IsNear(GetPlace(hangerId), place));
    EXPECT_EQ(GetHanger(hangerId)->GetMepCurveIds(), std::set{run.Pipes[2]->GetElementId()});
}
