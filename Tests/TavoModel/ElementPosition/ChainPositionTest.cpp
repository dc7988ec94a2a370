/*
 * Checks a position geometry that strings lines and arcs together into one chain above a level.
 * The fixture builds a chain of five curves at offset 100, and the tests read its grips and
 * offsets, drag single curves or points, and try edits that must be refused. Throughout, the end
 * of each curve has to remain the start of the next. Points are read in world coordinates, so a
 * curve given at height 0 is found at 3000 + 100 = 3100.
 */
#include "TavoModel/ElementPosition/MepPositionPolyCurve3d.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/MoveRecorder.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using tavo::MepPositionPolyCurve3d;
using Indices = std::vector<int32_t>;

namespace
{
    // A line along X, a quarter turn, a half turn back, and two lines: on a level at 3000.
    class ChainPosition : public testing::Test
    {
    protected:
        ChainPosition()
        {
            std::vector<OwnerPtr<ICurve3d>> curves;
            curves.push_back(ILine3d::Create({0, 0, 0}, {1000, 0, 0}));
            // A quarter of the circle around (1000, 100) with radius 100. The third point lies on
            // the arc at 45 degrees, about (1070.7, 29.3).
            curves.push_back(IArc3d::Create({1000, 0, 0}, {1100, 100, 0}, Vector3d(1000 + 100 * std::sqrt(0.5), 100 - 100 * std::sqrt(0.5), 0)));
            curves.push_back(IArc3d::Create({1100, 100, 0}, {1300, 100, 0}, {1200, 200, 0}));
            curves.push_back(ILine3d::Create({1300, 100, 0}, {1300, -500, 0}));
            // Rises by 40, which makes the highest point of the chain differ from the lowest one.
            curves.push_back(ILine3d::Create({1300, -500, 0}, {2000, -500, 40}));
            Place(std::move(curves));
        }
        // Replaces the position of the pipe by a chain at offset 100 above the level. It is a
        // function of its own because ASSERT_TRUE needs one that returns void and can't stand in a
        // constructor.
        void Place(std::vector<OwnerPtr<ICurve3d>> curves)
        {
            ASSERT_TRUE(
                tavo::MepElementPositionUtils::CreatePolyCurve3dOnSingleAssociatedPlanePosition(m_pPipe, m_pLevel->GetElementId(), 100, std::move(curves)));
        }
        // Looks the geometry up at each call, so the tests also read the current one after an
        // undo.
        MepPositionPolyCurve3d& GetChain() const { return *ObjectCast<MepPositionPolyCurve3d>(m_pPipe->GetElementPosition()->GetPositionGeometry()); }
        Vector3d GetStart(size_t curve) const { return GetChain().GetWorldCoordinateCurvesList()[curve]->GetStartPoint(); }
        Vector3d GetEnd(size_t curve) const { return GetChain().GetWorldCoordinateCurvesList()[curve]->GetEndPoint(); }

        ProjectDocument m_Document;
        ruk::ILevel* const m_pLevel = ruk::ILevel::Create(m_Document, L"2F", 3000);
        IElement* const m_pPipe = sample::SmallCurve::Create(m_Document, m_pLevel->GetElementId(), {}, {1000, 0, 0})->GetElement();
    };
} // namespace

TEST_F(ChainPosition, EachCurveHasGripsOfItsOwn)
{
    const MepPositionPolyCurve3d& chain = GetChain();
    // A line has two grips and an arc three: 2 + 3 + 3 + 2 + 2 = 12.
    EXPECT_EQ(chain.GetControlPointCount(), 12);
    EXPECT_EQ(chain.GetLineCurveIndex(), (Indices{0, 3, 4}));
    // The first line has 0 and 1, the first arc 2 to 4, so the second arc begins at 5. Its grips
    // are start, end and middle in that order, which makes 7 the middle.
    EXPECT_EQ(chain.GetPointIndexByCurveIndex(2), (Indices{5, 6, 7}));
    EXPECT_TRUE(IsNear(chain.GetPointByIndex(7), Vector3d(1200, 200, 3100)));
    // The search goes on through the arcs and ends with the first line it meets, which still
    // belongs to the result. From curve 3 that is back to 0 and forward only to 4.
    EXPECT_EQ(chain.GetPreIndexAffectedByCurveIndex(3), (Indices{2, 1, 0}));
    EXPECT_EQ(chain.GetPostIndexAffectedByCurveIndex(0), (Indices{1, 2, 3}));
    EXPECT_EQ(chain.GetPostIndexAffectedByCurveIndex(3), (Indices{4}));
    EXPECT_EQ(chain.GetPreIndexAffectedByCurveIndex(0), Indices());
}

TEST_F(ChainPosition, TheOffsetsAreThoseOfItsLowestAndHighestPoint)
{
    auto& plane = *ObjectCast<tavo::IMepPositionSingleAssociatedPlaneWithTwoOffsets>(m_pPipe->GetElementPosition()->GetPositionAssociatedPlane());
    EXPECT_NEAR(plane.GetStartOffset(), 100, 1e-6);
    EXPECT_NEAR(plane.GetEndOffset(), 140, 1e-6);
    MoveRecorder recorder(m_Document);
    // Moves the chain as a whole, so the rise of 40 remains: 20 at the bottom gives 60 at the top.
    // It is announced as a single move.
    EXPECT_TRUE(plane.SetBasePlaneOffset(20));
    EXPECT_NEAR(plane.GetEndOffset(), 60, 1e-6);
    EXPECT_EQ(recorder.Moves.size(), 1u);
}

TEST_F(ChainPosition, ADraggedCurveStaysJoinedAndUndoBringsItBack)
{
    const Vector3d move(50, 0, 0);
    {
        const auto transaction = IUserTransaction::Create(m_Document, L"drag", false);
        EXPECT_TRUE(GetChain().TranslateSingleCurve(3, move));
        EXPECT_TRUE(IsNear(GetStart(0), Vector3d(0, 0, 3100)));
        for (size_t i = 0; i < 4; ++i)
            EXPECT_TRUE(IsNear(GetEnd(i), GetStart(i + 1))) << i;
        EXPECT_TRUE(IsNear(GetStart(3), Vector3d(1350, 100, 3100)));
        EXPECT_TRUE(IsNear(GetEnd(4), Vector3d(2000, -500, 3140)));
        transaction->Commit();
    }
    UndoRedoUtils::Undo(m_Document);
    EXPECT_TRUE(IsNear(GetStart(3), Vector3d(1300, 100, 3100)));
    {
        const auto transaction = IUserTransaction::Create(m_Document, L"drag", false);
        // Dragging a grip must be undone just like dragging a curve, so it gets a transaction and
        // an undo of its own.
        EXPECT_TRUE(GetChain().SetPointByIndex(0, Vector3d(-100, 0, 3100)));
        transaction->Commit();
    }
    UndoRedoUtils::Undo(m_Document);
    EXPECT_TRUE(IsNear(GetStart(0), Vector3d(0, 0, 3100)));
}

TEST_F(ChainPosition, AnEditThatLeavesNoCurveIsRefused)
{
    MepPositionPolyCurve3d& chain = GetChain();
    // Start and end of the first line would coincide.
    EXPECT_FALSE(chain.SetPointByIndex(0, GetEnd(0)));
    EXPECT_FALSE(chain.SetPointByIndex(7, Vector3d(1200, 100, 3100)));                                        // between the arc's ends, on one line with them
    // The arc's start at X 1000 would land at X 0, where the first line begins.
    EXPECT_FALSE(chain.TranslateSingleCurve(1, Vector3d(-1000, 0, 0)));                                       // would eat up the first line
    // Stretches Y alone by two, which turns circles into ellipses.
    EXPECT_FALSE(chain.Transform(Matrix4d(Vector3d::UnitX, Vector3d(0, 2, 0), Vector3d::UnitZ, Vector3d()))); // the arcs would be none
    // A refused edit must not leave half of its work behind, so the ends and the number of grips
    // are compared with the chain as it was built.
    EXPECT_TRUE(IsNear(GetStart(0), Vector3d(0, 0, 3100)));
    EXPECT_TRUE(IsNear(GetEnd(0), Vector3d(1000, 0, 3100)));
    EXPECT_TRUE(IsNear(GetStart(3), Vector3d(1300, 100, 3100)));
    EXPECT_EQ(chain.GetControlPointCount(), 12);
}

TEST_F(ChainPosition, StartsWithASoundFrameAlsoWhenItStartsUpwards)
{
    std::vector<OwnerPtr<ICurve3d>> curves;
    curves.push_back(ILine3d::Create({0, 0, 0}, {0, 0, 500}));
    curves.push_back(ILine3d::Create({0, 0, 500}, {500, 0, 500}));
    Place(std::move(curves));
    // The first line gives the X axis, here straight up, so Z can't point upwards as well. Y stays
    // horizontal, and Z follows as X cross Y, which is negative X.
    const Matrix4d matrix = GetChain().ComputeLocalToWorldCoordinateSystemTransformMatrix();
    EXPECT_TRUE(IsNear(matrix.GetX(), Vector3d::UnitZ));
    EXPECT_TRUE(IsNear(matrix.GetY(), Vector3d::UnitY));
    EXPECT_TRUE(IsNear(matrix.GetZ(), Vector3d::NegaUnitX));
}

TEST_F(ChainPosition, NeedsAnOwnerAndCurves)
{
    EXPECT_EQ(MepPositionPolyCurve3d::Create(m_pPipe, {}), nullptr);
    // The second entry stays null, and one missing curve is enough for Create to give nothing.
    std::vector<OwnerPtr<ICurve3d>> curves(2);
    curves[0] = ILine3d::Create({}, {1, 0, 0});
    EXPECT_EQ(MepPositionPolyCurve3d::Create(m_pPipe, std::move(curves)), nullptr);
}
