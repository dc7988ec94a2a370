// The axes and protractors shown while curves are drawn in 3D.
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "TavoModelInterface/IDrawingAxes.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Gives each test a fresh document, with shortcuts to add axes and to read back the box and
    // colour of a part by its id.
    class CoordinateAxesTest : public testing::Test
    {
    protected:
        ICoordinateAxes* AddAxes(const Coordinate3d& frame = Coordinate3d()) { return ICoordinateAxes::Create({Document, true, frame}); }
        Box3d GetBox(const ElementId& id) const
        {
            return GraphicsNodeUtils::CalculateGraphicsNodeBoundingBox(Document, Document->GetElement(id)->GetElementModelShape()->GetGraphicsElementShape());
        }
        // The shape does not hold the colour itself: it names a style element, which does.
        Color GetColor(const ElementId& id) const
        {
            const IGraphicsElementShape* const shape = Document->GetElement(id)->GetElementModelShape()->GetGraphicsElementShape();
            return ObjectCast<IGraphicsStyle>(Document->GetElement(shape->GetGraphicsStyleId()))->GetGraphicsStyleData()->GetColor();
        }

        ProjectDocument Document;
        // Must stay below Document: members are initialised in this order, and the count is the
        // state before axes are added.
        const size_t ElementCount = Document->GetAllElements().size();
    };
} // namespace

// Parts are known by their place in the id list, here as in the tests below: 0 and 1 are the
// arrows along Z and X, 3 and 4 are rings, 6 is the shaft and 9 the world's Z.
TEST_F(CoordinateAxesTest, ShowsArrowsRingsAndTheWorldAxesAtTheEndOfAShaft)
{
    const ICoordinateAxes* const axes = AddAxes(Coordinate3d({100, 0, 0}, Vector3d::UnitX, Vector3d::UnitY));
    ASSERT_TRUE(axes);
    const std::vector<ElementId>& ids = axes->GetCoordinateAxesElementIds();
    ASSERT_EQ(ids.size(), 10u);
    // Half the width of an arrow head, 48.54, against 30 for the shaft. The arrows run from 250
    // behind the frame's origin to 1000 ahead, so along X from -150 to 1100.
    const double head = 30 * 1.618;
    EXPECT_TRUE(IsNear(GetBox(ids[0]), Box3d({100 - head, -head, -250}, {100 + head, head, 1000}), 1));
    EXPECT_TRUE(IsNear(GetBox(ids[1]), Box3d({-150, -head, -head}, {1100, head, head}), 1));
    EXPECT_TRUE(IsNear(GetBox(ids[3]), Box3d({100, 0, -20}, {720, 620, 20}), 1)) << "the quarter from X to Y";
    EXPECT_TRUE(IsNear(GetBox(ids[4]), Box3d({80, 0, 0}, {120, 620, 620}), 1)) << "the quarter from Y to Z";
    EXPECT_TRUE(IsNear(GetBox(ids[6]), Box3d({100, -30, -30}, {1100, 30, 30}), 1)) << "the shaft";
    EXPECT_TRUE(IsNear(GetBox(ids[9]).GetMaxPoint(), Vector3d(1100 + head, head, 440), 1)) << "the world's Z at its end";
    // Covers the first eight of the ten parts. The shaft, at index 6, is red because it lies along
    // X.
    const Color colors[] = {Color::Blue, Color::Red, Color::Green, Color::Red, Color::Green, Color::Blue, Color::Red, Color::PaleGodenrod};
    for (size_t i = 0; i < std::size(colors); ++i)
        EXPECT_EQ(GetColor(ids[i]), colors[i]) << i;
}

TEST_F(CoordinateAxesTest, TheShaftLeansWithTheFrameAndKeepsClearOfTheReference)
{
    ICoordinateAxes* const axes = AddAxes();
    // One set of axes serves the whole table, so a case also starts from what the last one drew.
    // DrawAxes has to follow UpdateInput to draw with the new frame.
    const auto getShaft = [&](const Vector3d& z, const Vector3d& reference) {
        axes->UpdateInput({Document, true, Coordinate3d(Vector3d(), z)});
        axes->DrawAxes(reference);
        const ISingleAxis* const shaft = ISingleAxis::Get(Document, axes->GetCoordinateAxesElementIds()[6]);
        return std::pair(shaft->GetDirection(), shaft->GetAxisColor());
    };
    const struct
    {
        // In these cases the shaft has the colour of its axis where it is perpendicular to the
        // frame's Z, and the pale one where it is not: (1, 0, 0) against (0.5, 0, 1) has the dot
        // product 0.5, so it is pale.
        Vector3d Z, Reference, Direction;
        Color AxisColor;
    } cases[] = {{{0, 0, 1}, {0, 1, 0}, {1, 0, 0}, Color::Red},
                 {{0, 0, 1}, {1, 0, 0}, {0, 1, 0}, Color::Green},
                 {{0, 0, 1}, {0.1, 1, 0}, {1, 0, 0}, Color::Red}, // six degrees off is the same
                 {{0.5, 0, 1}, {0, 1, 0}, {1, 0, 0}, Color::PaleGodenrod},
                 {{0.1, 0, 1}, {1, 0, 0}, {1, 0, 0}, Color::PaleGodenrod}, // leans by six degrees
                 {{0, 1, 0}, {1, 0, 0}, {0, 1, 0}, Color::PaleGodenrod},
                 {{0, 1, 0}, {0, 1, 0}, {1, 0, 0}, Color::Red},
                 {{1, 0, 0}, {1, 0, 0}, {0, 1, 0}, Color::Green}};
    for (const auto& [z, reference, direction, color] : cases)
    {
        const auto [drawn, drawnColor] = getShaft(z, reference);
        EXPECT_TRUE(IsNear(drawn, direction)) << testing::PrintToString(z) << testing::PrintToString(reference);
        EXPECT_EQ(drawnColor, color) << testing::PrintToString(z) << testing::PrintToString(reference);
    }
}

TEST_F(CoordinateAxesTest, DrawnAgainAllFollowAndNothingIsLeftBehind)
{
    ICoordinateAxes* const axes = AddAxes();
    // A copy, as the getter returns a reference that could follow later changes.
    const std::vector<ElementId> ids = axes->GetCoordinateAxesElementIds();
    const size_t count = Document->GetAllElements().size();
    std::vector<Vector3d> before;
    for (const ElementId& id : ids)
        before.push_back(GetBox(id).GetCenter());
    const Vector3d move(5000, 0, 200);
    // The frame is absolute, so fifty rounds must end one move away, 5000 along X; if the moves
    // added up, it would be 250,000.
    for (int i = 0; i < 50; ++i)
    {
        axes->UpdateInput({Document, true, Coordinate3d(move, Vector3d::UnitX, Vector3d::UnitY)});
        axes->DrawAxes(Vector3d::UnitY);
    }
    EXPECT_EQ(axes->GetCoordinateAxesElementIds(), ids);
    EXPECT_EQ(Document->GetAllElements().size(), count);
    for (size_t i = 0; i < ids.size(); ++i)
        EXPECT_TRUE(IsNear(GetBox(ids[i]).GetCenter(), before[i] + move)) << i;

    // Deleting the axes must take their parts along, back to the count before AddAxes.
    Document->DeleteElement(axes->GetElementId());
    EXPECT_EQ(Document->GetAllElements().size(), ElementCount);
}

TEST_F(CoordinateAxesTest, ADeletedAxisComesBackInItsPlace)
{
    ICoordinateAxes* const axes = AddAxes();
    const std::vector<ElementId> ids = axes->GetCoordinateAxesElementIds();
    // The list keeps ten ids while the part is missing, and the next DrawAxes fills the gap at
    // index 3. The comparison below starts at 4, past the renewed part.
    Document->DeleteElement(ids[3]);
    EXPECT_EQ(axes->GetCoordinateAxesElementIds().size(), 10u);
    axes->DrawAxes(Vector3d::UnitY);
    const std::vector<ElementId>& drawn = axes->GetCoordinateAxesElementIds();
    EXPECT_TRUE(ISingleArcAxis::Get(Document, drawn[3]));
    EXPECT_EQ(std::vector(drawn.begin() + 4, drawn.end()), std::vector(ids.begin() + 4, ids.end()));
}

TEST_F(CoordinateAxesTest, ADocumentHasOneAndNeitherSavesNorUndoesIt)
{
    EXPECT_FALSE(ICoordinateAxes::Get(Document));
    {
        // Not committed, so leaving the block rolls it back; the axes must survive this, being
        // transient.
        const auto transaction = IUserTransaction::Create(Document, L"Draw", false);
        ASSERT_TRUE(AddAxes());
    } // rolled back
    const ICoordinateAxes* const axes = ICoordinateAxes::Get(Document);
    ASSERT_TRUE(axes);
    const size_t count = Document->GetAllElements().size();
    // A second set is refused: Create gives null and leaves no elements behind.
    EXPECT_FALSE(AddAxes());
    EXPECT_EQ(Document->GetAllElements().size(), count);
    EXPECT_EQ(ICoordinateAxes::Get(Document), axes);
    for (const ElementId& id : axes->GetCoordinateAxesElementIds())
        EXPECT_TRUE(Document->GetElement(id)->IsTransient());
}

TEST_F(CoordinateAxesTest, AProtractorShowsHalfCirclesRaysAndTicks)
{
    ProtractorAxisInput input{Document, true, {0, 0, 100}, Vector3d::UnitX, Vector3d::UnitY, 300, 500, 1000, 15, 100, 50, 1};
    const IProtractorAxis* const protractor = IProtractorAxis::Create(input);
    ASSERT_TRUE(protractor);
    EXPECT_EQ(IProtractorAxis::Get(Document, protractor->GetElementId()), protractor);
    const IGraphicsElementShape* const shape = protractor->GetGraphicsElementShape();
    // Three half circles come first, then 180 / 15 = 12 rays, two more nodes and 180 / 5 = 36
    // ticks. So the rays start at index 3 with 15°, and the ticks at 17 with 5°.
    ASSERT_EQ(shape->GetChildrenCount(), 3 + 12 + 2 + 36);
    EXPECT_TRUE(IsNear(GetBox(protractor->GetElementId()), Box3d({-1000, 0, 100}, {1000, 1000, 100})));
    const auto getLine = [&](int index) { return ObjectCast<IGraphicsLine>(shape->GetChild(index)); };
    // Index 8 is the sixth ray, 6 * 15 = 90°, and ends at the middle radius of 500.
    EXPECT_TRUE(IsNear(getLine(8)->GetEndPoint(), Vector3d(0, 500, 100))) << "the ray at 90°";
    // The first tick, at 5°, is a short one: it starts 50 inside the outer radius of 1000.
    EXPECT_TRUE(
        IsNear(getLine(17)->GetStartPoint(), Vector3d(std::cos(Constants::MATH_PI / 36), std::sin(Constants::MATH_PI / 36), 0) * 950 + Vector3d(0, 0, 100)));
    // Index 34 is the eighteenth tick, 18 * 5 = 90°, a long one that starts 100 inside.
    EXPECT_TRUE(IsNear(getLine(34)->GetStartPoint(), Vector3d(0, 900, 100))) << "the tick at 90°";
}
