// What the drawing of hidden lines is told: who is joined to whom, and how wide the gaps are.
#include <gtest/gtest.h>

#include "Support/PipeNetwork.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IModelView.h"
#include "ZundRendering/HaloedGapManager.h"
#include "ZundUiView/UiView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Compares the record of every element with its connectors as they are now. It takes nothing
    // from the caller but a label, so it can be called after any kind of change.
    void ExpectRecordsToMatch(const IDocument& document, const char* when)
    {
        SCOPED_TRACE(when);
        for (const IElement* const element : document.GetAllElements())
        {
            IHaloedGapManager::Info info;
            // Must be equal in both directions: MEP elements have a record, and others must have
            // none.
            EXPECT_EQ(IHaloedGapManager::FindInfo(document.GetRuntimeId(), element->GetElementId(), info), TavoElementUtils::IsMepElements(element));
            std::set<ElementId> joined;
            for (const IElement* const neighbour : ConnectorUtils::GetAllConnectedElements(element))
                joined.insert(neighbour->GetElementId());
            // Also checked where no record was found; the info is then a fresh one, so such an
            // element must have no neighbours.
            EXPECT_EQ(info.JoinedElementIds, joined) << element->GetElementId().GetValue();
        }
    }
} // namespace

TEST(HiddenLineRetreat, RecordsMatchTheConnectors)
{
    sample::PipeNetwork network;
    const auto hasRecord = [&](const ElementId& id) {
        IHaloedGapManager::Info info;
        return IHaloedGapManager::FindInfo(network->GetRuntimeId(), id, info);
    };
    Pipe* const west = network.AddPipe({-1000, 0, 0}, {0, 0, 0});
    Pipe* const north = network.AddPipe({0, 0, 0}, {0, 1000, 0});
    const ElementId northId = north->GetElementId();
    ElementId elbowId, thirdId;
    network.Change([&] {
        elbowId = TavoFittingUtils::NewElbowFitting(GetConnector(west, 1), GetConnector(north, 0))->GetElementId();
        // Starts at -1000, where the west pipe starts too, and runs away from it. That is why
        // connector 0 meets connector 0.
        Pipe* const third = Pipe::Create(network.MakeInput({-1000, 0, 0}, {-2000, 0, 0})); // drawn and joined in one step
        GetConnector(third, 0)->ConnectTo(GetConnector(west, 0));
        thirdId = third->GetElementId();
    });
    ExpectRecordsToMatch(*network, "joined");
    IHaloedGapManager::Info info;
    ASSERT_TRUE(IHaloedGapManager::FindInfo(network->GetRuntimeId(), elbowId, info));
    // The whole record is compared, not just the neighbours: the elbow names both pipes it joins.
    EXPECT_EQ(info, (IHaloedGapManager::Info{3, true, {west->GetElementId(), northId}}));

    // Elbow and third pipe came in one transaction, so they go together, and their records must go
    // with them.
    UndoRedoUtils::Undo(network);
    ExpectRecordsToMatch(*network, "joining undone");
    EXPECT_FALSE(hasRecord(elbowId) || hasRecord(thirdId));
    UndoRedoUtils::Redo(network);
    ExpectRecordsToMatch(*network, "joined again");
    // Parts the west pipe from the third one; its other end stays on the elbow.
    network.Change([&] { GetConnector(west, 0)->DisconnectFrom(GetConnector(west, 0)->GetConnectedConnector()); });
    ExpectRecordsToMatch(*network, "cut");
    network.Change([&] { network->DeleteElement(northId); });
    ExpectRecordsToMatch(*network, "deleted");
    EXPECT_FALSE(hasRecord(northId));
    UndoRedoUtils::Undo(network);
    ExpectRecordsToMatch(*network, "deletion undone");
    {
        // Never committed: the changes are dropped when the transaction leaves its scope, and the
        // records must be as before it.
        const auto transaction = IUserTransaction::Create(network, L"Given up", false);
        network->DeleteElement(northId);
        GetConnector(west, 1)->DisconnectFrom(GetConnector(west, 1)->GetConnectedConnector());
    }
    ExpectRecordsToMatch(*network, "rolled back");
    // The copies have new ids, so their records must name each other and not the elements they
    // were copied from.
    network.Change([&] { ICopyOperator::Get()->CopyElements(network, {west->GetElementId(), elbowId, northId}, ElementId(), {0, 0, 500}); });
    ExpectRecordsToMatch(*network, "copied");
    const ProjectDocument opened(ProjectDocument::SaveAndOpen(network));
    // Looked up under the runtime id of the opened document, so its records have to be built on
    // opening.
    ExpectRecordsToMatch(*opened, "opened");
}

TEST(HiddenLineRetreat, TheGapFollowsTheViewOnTheScreen)
{
    sample::PipeDocument document;
    IModelView *shown = nullptr, *other = nullptr;
    document.Change([&] {
        shown = IModelView::Create(document, IModelView::PlanViewType);
        other = IModelView::Create(document, IModelView::PlanViewType);
    });
    auto owned = std::make_unique<IHaloedGapManager>();
    // Taken before the pointer is moved into the canvas. The manager itself stays where it is, so
    // the reference holds for as long as the view keeps its canvas.
    const IHaloedGapManager& manager = *owned;
    const OwnerPtr<IUiDocument> uiDocument = IUiDocument::Create(document);
    const OwnerPtr<IUiView> uiView = IUiView::Create(uiDocument.get(), shown, ICanvas::Create(std::move(owned)));
    // The view has to be the current one before the scale is changed below.
    IUiDocumentViewManager::Get()->SetCurrentUiView(uiView.get());
    document.Change([&] { shown->SetViewScale(0.02); });
    const float gap = manager.GetFirstRetreatValue();
    EXPECT_GT(gap, 0);
    // A view that is not on the screen must leave the gap alone.
    document.Change([&] { other->SetViewScale(0.005); });
    EXPECT_EQ(manager.GetFirstRetreatValue(), gap);
    document.Change([&] { shown->SetViewScale(0.01); });
    // The gap goes inversely with the scale: from 0.02 to 0.01 the scale is halved and the gap
    // doubled.
    EXPECT_FLOAT_EQ(manager.GetFirstRetreatValue(), 2 * gap);
    // No gap can be derived from a scale of 0, so the one for 0.01 stays.
    document.Change([&] { shown->SetViewScale(0); });
    EXPECT_FLOAT_EQ(manager.GetSecondRetreatValue(), 2 * gap);

    IModelView* copy = nullptr;
    document.Change([&] { copy = ObjectCast<IModelView>(ICopyOperator::Get()->CopyElement(other)); });
    const OwnerPtr<IUiView> viewOfCopy = IUiView::Create(uiDocument.get(), copy, ICanvas::Create(std::make_unique<IHaloedGapManager>()));
    IUiDocumentViewManager::Get()->SetCurrentUiView(viewOfCopy.get());
    // Back at 0.02, the scale that gave the first gap, so the same value is expected from a
    // manager of its own.
    document.Change([&] { copy->SetViewScale(0.02); });
    EXPECT_FLOAT_EQ(viewOfCopy->GetCanvas()->GetHaloedGapManager()->GetFirstRetreatValue(), gap) << "a copied view is watched, too";
}
