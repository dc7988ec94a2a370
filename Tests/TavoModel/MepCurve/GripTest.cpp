// Pipes that are dragged by the grips at their ends.
#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IElementShapeHandle.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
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
        void ShowGrip(const Pipe& pipe, int index)
        {
            m_Network.Change([&] { IElementShapeHandle::Create(m_Network, pipe.GetElementId(), index, std::make_unique<GripInView>(m_Plan->GetElementId())); });
        }
        void Drag(Pipe& pipe, int index, const Vector3d& point)
        {
            m_Network.Change([&] { pipe.GetOwnerElement()->GetElementPositionPoints()->SetControlPoint(index, point); });
        }

        sample::PipeNetwork m_Network;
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
    for (const Vector3d& point : {Vector3d(0, 1000, 0), Vector3d(0, 1000, 0), Vector3d(500, -200, 300)})
    {
        Drag(pipe, 0, point);
        EXPECT_TRUE(IsNear(pipe.GetStartPoint(), point));
        EXPECT_TRUE(IsNear(pipe.GetEndPoint(), Vector3d(3000, 0, 0)));
    }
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
    const Vector3d toCorner = Vector3d(3000, 0, 0) - dragged.GetEndPoint();
    EXPECT_TRUE(Vector3dUtils::IsParallel(toCorner, Vector3d(3000, -1000, 0), 1e-6));
    EXPECT_TRUE(IsNear(next.GetEndPoint(), Vector3d(3000, 3000, 0)));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
}
