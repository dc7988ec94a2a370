// What pipes look like, and the shapes that they share.
#include <algorithm>

#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/PipeDocument.h"
#include "TavoModel/DebugModes.h"
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolder.h"
#include "TavoModel/Pipe/PipeGRepHolderKey.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    class PipeGraphics : public testing::Test
    {
    protected:
        size_t CountShared() const
        {
            return static_cast<size_t>(std::ranges::count_if(m_Document->GetAllElements(), [](const IElement* element) {
                const auto* const generic = ObjectCast<IGenericElement>(element);
                return generic && ObjectCast<GraphicsElementShapeHolder>(generic->GetExternalObject());
            }));
        }
        static ElementId GetSharedId(const Pipe& pipe)
        {
            const auto* const reference = MepGrepUtils::GetGRepReference(pipe.GetGraphicsElementShape());
            return reference ? reference->GetHolderElementId() : ElementId();
        }
        static Box3d GetBox(const Pipe& pipe)
        {
            Box3d box;
            EXPECT_TRUE(pipe.GetGraphicsElementShape()->GetBox(box));
            return box;
        }

        sample::PipeDocument m_Document;
    };
} // namespace

TEST_F(PipeGraphics, EqualPipesShareOneShapeAsLongAsThereAreAny)
{
    const Pipe& along = *m_Document.AddPipe({0, 0, 0}, {2000, 0, 0});
    const Pipe& upright = *m_Document.AddPipe({500, 0, 0}, {500, 0, 2000});
    const Pipe& longer = *m_Document.AddPipe({0, 900, 0}, {2004, 900, 0});
    EXPECT_TRUE(GetSharedId(along).IsValid());
    EXPECT_EQ(GetSharedId(along), GetSharedId(upright));
    EXPECT_NE(GetSharedId(along), GetSharedId(longer));
    EXPECT_TRUE(IsNear(GetBox(along), Box3d({0, -50, -50}, {2000, 50, 50}), 0.5));
    EXPECT_TRUE(IsNear(GetBox(upright), Box3d({450, -50, 0}, {550, 50, 2000}), 0.5));

    const ElementId ids[] = {along.GetElementId(), upright.GetElementId()};
    m_Document.Change([&] { m_Document->DeleteElement(ids[0]); });
    EXPECT_EQ(CountShared(), 2u);
    m_Document.Change([&] { m_Document->DeleteElement(ids[1]); });
    EXPECT_EQ(CountShared(), 1u);
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(CountShared(), 2u);
    EXPECT_TRUE(IsNear(GetBox(*m_Document.GetPipe(ids[1])), Box3d({450, -50, 0}, {550, 50, 2000}), 0.5));
}

TEST_F(PipeGraphics, FollowEveryChange)
{
    Pipe& pipe = *m_Document.AddPipe({0, 0, 0}, {2000, 0, 0});
    m_Document.Change([&] { pipe.SetDiameter(25); });
    EXPECT_TRUE(IsNear(GetBox(pipe), Box3d({0, -12.5, -12.5}, {2000, 12.5, 12.5}), 0.5));
    m_Document.Change([&] { pipe.GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, 100, 0})); });
    EXPECT_TRUE(IsNear(GetBox(pipe), Box3d({0, 87.5, -12.5}, {2000, 112.5, 12.5}), 0.5));
    m_Document.Change([&] { pipe.SetEndPoint({3000, 100, 0}); });
    EXPECT_TRUE(IsNear(GetBox(pipe), Box3d({0, 87.5, -12.5}, {3000, 112.5, 12.5}), 0.5));
    EXPECT_EQ(CountShared(), 1u);
}

TEST_F(PipeGraphics, ARiserHasASymbolInPlan)
{
    Pipe& riser = *m_Document.AddPipe({500, 0, 0}, {500, 0, 2000});
    Pipe& level = *m_Document.AddPipe({0, 0, 0}, {2000, 0, 0});
    IModelView* plan = nullptr;
    IModelView* space = nullptr;
    m_Document.Change([&] {
        plan = IModelView::Create(m_Document, IModelView::PlanViewType, L"1F");
        plan->SetWorkPlaneId(IWorkPlane::Create(m_Document, m_Document.LevelId)->GetElementId());
        space = IModelView::Create(m_Document, IModelView::View3DViewType, L"3D");
    });
    for (IModelView* const view : {plan, space})
        view->UpdateViewSpecificShapes({riser.GetElementId(), level.GetElementId()});
    const IGraphicsElementShape* const symbol = plan->GetElementViewSpecificShape(riser.GetElementId());
    ASSERT_TRUE(symbol);
    Box3d box;
    ASSERT_TRUE(symbol->GetBox(box));
    EXPECT_GT(box.GetMaxPoint().GetX() - box.GetMinPoint().GetX(), 50);
    EXPECT_FALSE(plan->GetElementViewSpecificShape(level.GetElementId()));
    EXPECT_FALSE(space->GetElementViewSpecificShape(riser.GetElementId()));
}

TEST(PipeGRepHolderKey, EqualKeysHaveEqualHashes)
{
    const auto mode = MepCurveSimplifyEnum::NoEnd;
    const PipeGRepHolderKey key(25, 3000, mode);
    EXPECT_EQ(key.GetHashValue(), HashHolderKeyText(L"25_3e+03_0_TavoPipe"));
    EXPECT_EQ(PipeGRepHolderKey().GetHashValue(), HashHolderKeyText(L"0_0_-1_TavoPipe"));
    for (double length = 3000 - 1e-5; length < 3000 + 1e-5; length += 1e-7)
    {
        const PipeGRepHolderKey other(25, length, mode);
        EXPECT_TRUE(!key.IsEqual(&other) || key.GetHashValue() == other.GetHashValue()) << length;
    }
    const PipeGRepHolderKey longer(25, 3004, mode);
    EXPECT_FALSE(key.IsEqual(&longer));
    const PipeGRepHolderKey simplified(25, 3000, MepCurveSimplifyEnum::StartOnly);
    EXPECT_FALSE(key.IsEqual(&simplified));
}
