// What pipes look like, and the shapes that they share.
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "Support/Near.h"
#include "Support/PipeDocument.h"
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolder.h"
#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/Pipe/PipeGRepHolderKey.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    class PipeGraphics : public testing::Test
    {
    protected:
        // The walk covers the whole document and not the references of the pipes, so a holder that
        // no pipe uses any more would still be counted.
        size_t CountShared() const
        {
            return static_cast<size_t>(std::ranges::count_if(m_Document->GetAllElements(), [](const IElement* element) {
                const auto* const generic = ObjectCast<IGenericElement>(element);
                return generic && ObjectCast<GraphicsElementShapeHolder>(generic->GetExternalObject());
            }));
        }
        static ElementId GetSharedId(const Pipe& pipe)
        {
            // A pipe whose shape holds no reference gives the default id. Two such pipes could
            // seem to share, so a test checks that the id is valid before it compares two of them.
            const auto* const reference = MepGrepUtils::GetGRepReference(pipe.GetGraphicsElementShape());
            return reference ? reference->GetHolderElementId() : ElementId();
        }
        static Box3d GetBox(const Pipe& pipe)
        {
            Box3d box;
            // ASSERT_TRUE needs a function that returns nothing, so a missing box is reported here
            // and the box is returned all the same.
            EXPECT_TRUE(pipe.GetGraphicsElementShape()->GetBox(box));
            return box;
        }

        sample::PipeDocument m_Document;
    };
} // namespace

TEST_F(PipeGraphics, EqualPipesShareOneShapeAsLongAsThereAreAny)
{
    // The first two pipes differ in place and direction but both are 2000 long, so one shape
    // serves them. The third is longer by only 4 and needs its own.
    const Pipe& along = *m_Document.AddPipe({0, 0, 0}, {2000, 0, 0});
    const Pipe& upright = *m_Document.AddPipe({500, 0, 0}, {500, 0, 2000});
    const Pipe& longer = *m_Document.AddPipe({0, 900, 0}, {2004, 900, 0});
    EXPECT_TRUE(GetSharedId(along).IsValid());
    EXPECT_EQ(GetSharedId(along), GetSharedId(upright));
    EXPECT_NE(GetSharedId(along), GetSharedId(longer));
    // The boxes are in the coordinates of the document although the shape is shared: with a radius
    // of 50 the upright pipe at x = 500 reaches from 450 to 550.
    EXPECT_TRUE(IsNear(GetBox(along), Box3d({0, -50, -50}, {2000, 50, 50}), 0.5));
    EXPECT_TRUE(IsNear(GetBox(upright), Box3d({450, -50, 0}, {550, 50, 2000}), 0.5));

    // The ids are taken beforehand, because the references to the pipes must not be used once
    // their elements are deleted.
    const ElementId ids[] = {along.GetElementId(), upright.GetElementId()};
    m_Document.Change([&] { m_Document->DeleteElement(ids[0]); });
    // The upright pipe still uses the shape of length 2000, so that holder stays beside the one of
    // length 2004. Only the next deletion takes it away.
    EXPECT_EQ(CountShared(), 2u);
    m_Document.Change([&] { m_Document->DeleteElement(ids[1]); });
    EXPECT_EQ(CountShared(), 1u);
    // This takes back the second deletion only. The pipe returns together with the holder that it
    // refers to, and it is looked up by its id, not through the old reference.
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(CountShared(), 2u);
    EXPECT_TRUE(IsNear(GetBox(*m_Document.GetPipe(ids[1])), Box3d({450, -50, 0}, {550, 50, 2000}), 0.5));
}

TEST(StoredPipeGraphics, AreSharedAndCleanedUpAsBefore)
{
    // The process id keeps test runs apart that go on at the same time in the same directory.
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("pipes" + std::to_string(getpid()));
    {
        sample::PipeDocument document;
        document.AddPipe({0, 0, 0}, {2000, 0, 0});
        document.AddPipe({0, 500, 0}, {2000, 500, 0});
        ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(document, FromUtf8(path.string())));
    }
    const ProjectDocument opened(ProjectDocument::GetManager().OpenDocument(FromUtf8(path.string()), false));
    std::filesystem::remove(path);
    std::vector<ElementId> ids;
    for (const IElement* const element :
         TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(opened, TavoCategoryUniIdentities::BICU_PIPE_CURVE))
        ids.push_back(element->GetElementId());
    ASSERT_EQ(ids.size(), 2u);
    // The key is put together by hand from the diameter, the length and the ends of the stored
    // pipes. It finds the holder only if opening has registered it under an equal key.
    const PipeGRepHolderKey key(100, 2000, MepCurveSimplifyEnum::NoEnd);
    const auto* const shared = IGraphicsElementShapeHolderManager::Get(opened);
    for (const ElementId& id : ids)
    {
        // The check comes before each deletion. In the second round it shows that the holder
        // outlives the first pipe, and after the loop that it does not outlive the second.
        EXPECT_TRUE(shared->HasGraphicsElementShapeHolder(&key));
        const auto transaction = IUserTransaction::Create(opened, L"Delete", false);
        opened->DeleteElement(id);
        transaction->Commit();
    }
    EXPECT_FALSE(shared->HasGraphicsElementShapeHolder(&key));
}

TEST_F(PipeGraphics, DrawFreeEndsOnly)
{
    Pipe& pipe = *m_Document.AddPipe({0, 0, 0}, {2000, 0, 0});
    // This pipe starts where the other ends but is not connected to it. The first check below
    // therefore shows that touching alone does not hide the end.
    Pipe& next = *m_Document.AddPipe({2000, 0, 0}, {5000, 0, 0});
    const auto isEndDrawn = [&] {
        // The pipe itself only refers to its shape, so the lambda asks for a clone with the shared
        // geometry in it. It does so anew in each call and thus sees the latest change.
        const OwnerPtr<IGraphicsElementShape> shape = MepGrepUtils::CloneGRepReferenceWithGRep(pipe.GetOwnerElement());
        bool isDrawn = false;
        TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(shape.get(), [&](IGraphicsNode* node) {
            // Face 1 of the body stands for the end at connector 1. The flag stays false if no
            // body is met.
            if (auto* const body = ObjectCast<IGraphicsBRepBody>(node))
                isDrawn = body->GetFace(1)->GetDisplayState() == GraphicsDisplayState::Normal;
        });
        return isDrawn;
    };
    IConnector* const end = pipe.GetConnectorManager()->GetConnectorById(1);
    IConnector* const start = next.GetConnectorManager()->GetConnectorById(0);
    EXPECT_TRUE(isEndDrawn());
    m_Document.Change([&] { end->ConnectTo(start); });
    EXPECT_FALSE(isEndDrawn());
    m_Document.Change([&] { end->DisconnectFrom(start); });
    EXPECT_TRUE(isEndDrawn());
}

TEST_F(PipeGraphics, FollowEveryChange)
{
    Pipe& pipe = *m_Document.AddPipe({0, 0, 0}, {2000, 0, 0});
    m_Document.Change([&] { pipe.SetDiameter(25); });
    EXPECT_TRUE(IsNear(GetBox(pipe), Box3d({0, -12.5, -12.5}, {2000, 12.5, 12.5}), 0.5));
    // Moving by 100 in y shifts the box from -12.5 and 12.5 to 87.5 and 112.5.
    m_Document.Change([&] { pipe.GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, 100, 0})); });
    EXPECT_TRUE(IsNear(GetBox(pipe), Box3d({0, 87.5, -12.5}, {2000, 112.5, 12.5}), 0.5));
    m_Document.Change([&] { pipe.SetEndPoint({3000, 100, 0}); });
    EXPECT_TRUE(IsNear(GetBox(pipe), Box3d({0, 87.5, -12.5}, {3000, 112.5, 12.5}), 0.5));
    // The pipe has gone from 100 by 2000 over 25 by 2000 to 25 by 3000. One holder means that
    // those of the former sizes went when the pipe left them.
    EXPECT_EQ(CountShared(), 1u);
}

TEST_F(PipeGraphics, ARiserHasASymbolInPlan)
{
    Pipe& riser = *m_Document.AddPipe({500, 0, 0}, {500, 0, 2000});
    Pipe& level = *m_Document.AddPipe({0, 0, 0}, {2000, 0, 0});
    IModelView* const plan = m_Document.AddPlan();
    IModelView* space = nullptr;
    m_Document.Change([&] { space = IModelView::Create(m_Document, IModelView::View3DViewType, L"3D"); });
    // Both views are updated for both pipes, so a shape that is missing below was left out on
    // purpose and not for want of an update.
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
    // The lengths go past 3000 in steps of 1e-7, where rounding could make two keys equal but
    // their texts different. A hashed lookup would then miss an equal key. Unequal keys may share
    // a hash, so the condition asks nothing of them.
    for (double length = 3000 - 1e-5; length < 3000 + 1e-5; length += 1e-7)
    {
        const PipeGRepHolderKey other(25, length, mode);
        EXPECT_TRUE(!key.IsEqual(&other) || key.GetHashValue() == other.GetHashValue()) << length;
    }
    const PipeGRepHolderKey longer(25, 3004, mode);
    EXPECT_FALSE(key.IsEqual(&longer));
    // Diameter and length agree here, so the mode alone must tell the keys apart.
    const PipeGRepHolderKey simplified(25, 3000, MepCurveSimplifyEnum::StartOnly);
    EXPECT_FALSE(key.IsEqual(&simplified));
}
