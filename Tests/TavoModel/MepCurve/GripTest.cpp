// Pipes that are dragged by the grips at their ends.
#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IElementShapeHandle.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // A grip that knows nothing but its view: GetModelViewId returns the id from the constructor,
    // and the other overrides return null, false or an empty id, or do nothing. That is enough for
    // code that asks in which view a grip is shown.
    class GripInView final : public NdbObjectSchematic, public IElementShapeHandleBehavior
    {
        ZUND_PERSISTED(GripInView, zund::NdbObjectSchematic, "5B0C2C5E-6F0D-4C0B-9C1C-2B6A2E0C7A51", zund::IElementShapeHandleBehavior)

    public:
        explicit GripInView(const ElementId& viewId = {}) : m_ViewId(viewId) {}
        ElementId GetModelViewId() const override { return m_ViewId; }
        IDocument* GetDocument() const override { return nullptr; }
        ElementId GetElementShapeHandleId() const override { return {}; }
        void SetElementShapeHandleId(const ElementId&) override {}
        bool Translate(const IElementMoveContext&) override { return false; }
        void GetCalculators(ICalculatorCollection*) const override {}
        void ReportParents(IElementParentReporter&) const override {}
        void UpdatePosition() override {}
        void AfterUpdatePosition() override {}
        void GetNearestPoint(Vector3d&) const override {}
        OwnerPtr<IGraphicsElementShape> CreateGrahicsElementShapeInModelView(const IModelView*) const override { return nullptr; }
        bool QueryAfterCreateShape() const override { return false; }
        bool LastHostQuery() const override { return false; }

    private:
        ElementId m_ViewId;
    };

    class Grips : public testing::Test
    {
    protected:
        // Ties the grip at the given end to m_Plan, so that a later Drag of the same index finds a
        // view to take its plane from.
        void ShowGrip(const Pipe& pipe, int index)
        {
            m_Network.Change([&] { IElementShapeHandle::Create(m_Network, pipe.GetElementId(), index, std::make_unique<GripInView>(m_Plan->GetElementId())); });
        }
        // Sets the control point of the owner element instead of calling SetStartPoint, because
        // the turning hangs on the control points. The result of Change is dropped, as some of the
        // drags below are meant to have no effect.
        void Drag(Pipe& pipe, int index, const Vector3d& point)
        {
            m_Network.Change([&] { pipe.GetOwnerElement()->GetElementPositionPoints()->SetControlPoint(index, point); });
        }

        sample::PipeNetwork m_Network;
        // Has to be declared after m_Network, since members are initialised in the order of their
        // declaration and this one calls AddPlan on it.
        IModelView* m_Plan = m_Network.AddPlan();
    };
} // namespace
ZUND_REGISTER_CLASS(GripInView)

TEST_F(Grips, TurnAFreePipeAboutItsOtherEnd)
{
    Pipe& pipe = *m_Network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Drag(pipe, 0, {0, 1000, 0}); // no view shows the grip: nothing tells the plane
    EXPECT_TRUE(IsNear(pipe.GetStartPoint(), Vector3d(0, 0, 0)));
    ShowGrip(pipe, 0);
    // The second point repeats the first, so a drag to where the end already lies must hold as
    // well. The third leaves the plane of the plan, and the start still has to get its Z of 300.
    // The pipe may change its length: it is about 3162 long after the first drag and about 2526
    // after the last.
    for (const Vector3d& point : {Vector3d(0, 1000, 0), Vector3d(0, 1000, 0), Vector3d(500, -200, 300)})
    {
        Drag(pipe, 0, point);
        EXPECT_TRUE(IsNear(pipe.GetStartPoint(), point));
        EXPECT_TRUE(IsNear(pipe.GetEndPoint(), Vector3d(3000, 0, 0)));
    }
    // None of these three drags may take effect: the first would leave a pipe of no length, the
    // second one of 0.1, and the third names an index beyond the two ends, 0 and 1. The start
    // therefore stays at the last point of the loop.
    Drag(pipe, 0, {3000, 0, 0}); // onto the other end
    Drag(pipe, 0, {2999.9, 0, 0});
    Drag(pipe, 2, {0, 0, 0});
    EXPECT_TRUE(IsNear(pipe.GetStartPoint(), Vector3d(500, -200, 300)));
}

TEST_F(Grips, TurnAJoinedPipeAboutItsCorner)
{
    Pipe& dragged = *m_Network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe& next = *m_Network.AddPipe({3000, 0, 0}, {3000, 3000, 0});
    m_Network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(&dragged, 1), GetConnector(&next, 0)); });
    ShowGrip(dragged, 0);
    Drag(dragged, 0, {0, 1000, 0});
    EXPECT_TRUE(IsNear(dragged.GetStartPoint(), Vector3d(0, 1000, 0)));
    // The elbow takes a piece off the pipe, so the pipe's end no longer lies in the corner at
    // (3000, 0, 0). What can be checked is that it still aims there: the way from its end to the
    // corner must run like the way from the new start (0, 1000, 0) to the corner, which is (3000,
    // -1000, 0).
    const Vector3d toCorner = Vector3d(3000, 0, 0) - dragged.GetEndPoint();
    EXPECT_TRUE(Vector3dUtils::IsParallel(toCorner, Vector3d(3000, -1000, 0), 1e-6));
    EXPECT_TRUE(IsNear(next.GetEndPoint(), Vector3d(3000, 3000, 0)));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
}

TEST(JoinedPipes, GoAlongInOneLineThoughOnlyOneIsSloped)
{
    for (const bool isSlopedMoved : {false, true})
        for (const Vector3d& move : {Vector3d(0, 0, 100), Vector3d(-100, 0, 0)})
        {
            // A new network for each of the four cases, so that no move starts from the result of
            // another.
            sample::PipeNetwork network;
            Pipe* const level = network.AddPipe({0, 0, 0}, {3000, 0, 0});
            Pipe* const sloped = network.AddPipe({3000, 0, 0}, {6000, 0, 30});
            // The two ends are joined directly, without a fitting between them that could take up
            // a difference. The slope is 30 on 3000.
            network.Change([&] { GetConnector(level, 1)->ConnectTo(GetConnector(sloped, 0)); });
            EXPECT_TRUE(network.Change([&] { MoveUtils::MoveElement((isSlopedMoved ? sloped : level)->GetElement(), move, nullptr); }));
            // The joint must make the whole move, whichever of the two pipes was moved. At a move
            // of (-100, 0, 0) it lands at X 2900, so one pipe gets shorter and the other longer.
            EXPECT_TRUE(IsNear(level->GetEndPoint(), Vector3d(3000, 0, 0) + move));
            EXPECT_TRUE(IsNear(sloped->GetStartPoint(), level->GetEndPoint()));
            EXPECT_TRUE(GetConnector(level, 1)->IsConnected());
        }
}

TEST(JoinedPipes, GetNoElbowThatReachesPastABranch)
{
    sample::PipeNetwork network;
    Pipe* const run = network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const next = network.AddPipe({3000, 0, 0}, {3000, 3000, 0});
    Pipe* const branch = network.AddPipe({2950, 0, 0}, {2950, -1000, 0}, 15);
    // The branch sits 50 before the corner. An elbow there would have to cut the run back beyond
    // this connector, and the branch would lose its hold.
    network.Change([&] { run->AddCurveConnector({2950, 0, 0})->ConnectTo(GetConnector(branch, 0)); });
    // Comparing descriptions of the whole network shows that the refused elbow leaves neither a
    // fitting nor a shortened pipe behind.
    const std::string before = sample::DescribeNetwork(*network);
    network.Change([&] { EXPECT_FALSE(TavoFittingUtils::NewElbowFitting(GetConnector(run, 1), GetConnector(next, 0))); });
    EXPECT_EQ(sample::DescribeNetwork(*network), before);
}
