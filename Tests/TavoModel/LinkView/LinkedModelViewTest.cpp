// Linked buildings in views of the main document.
#include <gtest/gtest.h>

#include "Drawing/SvgDrawing.h"
#include "Support/PipeNetwork.h"
#include "Support/WireNetwork.h"
#include "TavoModel/SpaceSeparator/SpaceSeparator.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/ISpace.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // The size is the same for each view, so that two drawings can be compared as text.
    std::string Draw(const IModelView& view)
    {
        SvgDrawing drawing(800, 600);
        drawing.AddView(view, L"", 0, 0, 800, 600);
        return drawing.GetText();
    }

    IModelView* AddPlan(sample::PipeDocument& document)
    {
        IModelView* const view = IModelView::Create(document, IModelView::PlanViewType);
        view->SetWorkPlaneId(IWorkPlane::Create(document, document.LevelId)->GetElementId());
        // The range counts from the level of the plan: what lies 1000 above it is shown, what lies
        // 5000 above it is not.
        view->SetViewRange(3000, 0);
        return view;
    }

    IModelView* AddSection(sample::PipeDocument& document, const Coordinate3d& plane)
    {
        IModelView* const view = IModelView::Create(document, IModelView::SectionViewType);
        // View and work plane get the same frame. They are set one by one, so a change to one has
        // to be made to the other as well.
        view->SetDirections(plane.GetX(), plane.GetY(), plane.GetZ());
        view->SetOrigin(plane.GetOrigin());
        IWorkPlane* const workPlane = IWorkPlane::Create(document, {});
        workPlane->SetCoordinate3d(plane);
        view->SetWorkPlaneId(workPlane->GetElementId());
        return view;
    }

    // Whose type says how a riser is drawn that goes down from an elbow.
    void AddToSystem(IDocument* document, Pipe* pipe)
    {
        MepSystemTypeInput type;
        type.Document = document;
        type.SystemClassification = MEPSystemClassification::WaterSupply;
        IPipingSystemType* const systemType = IPipingSystemType::Create(type);
        // The symbol is set on the type, in the linked document. A drawing in the main document
        // can match only if it is looked up there.
        systemType->SetSingleLineDescentSymbol(AscendDescentSymbol{1});
        MepSystemInput system;
        system.Document = document;
        system.SystemTypeId = systemType->GetOwnerElement()->GetElementId();
        IPipingSystem::Create(system)->Add(GetConnector(pipe, 0));
    }
} // namespace

TEST(LinkedModelView, ShowsAsMuchAsTheLinkedViewAtItsOwnScaleAndDetail)
{
    sample::PipeNetwork source;
    Pipe* const south = source.AddPipe({0, -3000, 1000}, {0, 0, 1000});
    Pipe* const east = source.AddPipe({0, 0, 1000}, {3000, 0, 1000});
    // Goes down from the elbow at 1000 to -2000, below the level, so that the plan has a
    // descending riser to draw.
    Pipe* const riser = source.AddPipe({3000, 0, 1000}, {3000, 0, -2000});
    const ElementId lowId = source.AddPipe({0, 500, 1000}, {3000, 500, 1000})->GetElementId();
    const ElementId highId = source.AddPipe({0, 5000, 5000}, {3000, 5000, 5000})->GetElementId();
    ElementId linkedViewId;
    source.Change([&] {
        TavoFittingUtils::NewElbowFitting(GetConnector(south, 1), GetConnector(east, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(east, 1), GetConnector(riser, 0));
        linkedViewId = AddPlan(source)->GetElementId();
        AddToSystem(source, riser);
    });
    // The link is the saved and reopened source. Ids taken from the source are used in it, so they
    // have to survive saving.
    const ProjectDocument linked(ProjectDocument::SaveAndOpen(source, true));
    IModelView* const linkedView = ObjectCast<IModelView>(linked->GetElement(linkedViewId));

    sample::PipeDocument main;
    IModelView* view = nullptr;
    ILinkModelViewProxy* proxy = nullptr;
    main.Change([&] {
        view = AddPlan(main);
        // The link is raised by 10000, and the view has to go up with it. Otherwise the linked
        // pipes at 11000 would be far above its range.
        view->SetOrigin({0, 0, 10000});
        ILinkDocumentElement* const link = ILinkDocumentElement::Create(main, nullptr, linked);
        link->SetLinkTransform(Matrix4d::MakeTranslate({700, 0, 10000}));
        proxy = ILinkModelViewProxy::Create(main, link, view->GetElementId(), linkedViewId);
        // Made last, because it needs the ids of the proxy, the link and the view.
        IMepLinkViewWrapper::Create({main, proxy->GetElementId(), link->GetElementId(), view->GetElementId()});
    });
    for (const int detailLevel : {0, 1, 2})
        for (const double scale : {0.01, 0.02})
        {
            linkedView->SetDetailLevel(detailLevel);
            linkedView->SetViewScale(scale);
            // Drawn before the linked view is changed, as the settings below would spoil it.
            const std::string expected = Draw(*linkedView);
            // The linked view now gets other settings, to show that those of the main view count.
            // Detail 0 becomes 2 and 2 becomes 0, but 1 stays 1, so there just the scale tells
            // them apart.
            linkedView->SetDetailLevel(2 - detailLevel);
            linkedView->SetViewScale(0.005);
            main.Change([&] {
                view->SetDetailLevel(detailLevel);
                view->SetViewScale(scale);
            });
            EXPECT_EQ(Draw(*view), expected) << "detail " << detailLevel << ", scale " << scale;
        }
    // The element of the linked document is asked about a view of the main one.
    const auto isVisible = [&](const ElementId& id) { return linked->GetElement(id)->GetElementViewSpecificShapeComponent()->IsVisibleInModelView(view); };
    // In the main document the low pipe is at 11000 and the high one at 15000, while the view
    // starts at 10000 and reaches up by 3000.
    EXPECT_TRUE(isVisible(lowId));
    EXPECT_FALSE(isVisible(highId));

    const std::string shown = Draw(*view);
    main.Change([&] { proxy->SetIsInvalid(true); });
    // With an invalid proxy the linked pipes must be gone, and they make up more than half of the
    // drawing.
    EXPECT_LT(Draw(*view).size(), shown.size() / 2);
}

// What is seen from its end there is seen from its side here, and the other way round.
TEST(LinkedModelView, SectionsThroughATurnedBuildingAreLikeThoseThroughItself)
{
    sample::PipeNetwork source;
    Pipe* const across = source.AddPipe({0, 0, 1000}, {3000, 0, 1000});
    Pipe* const away = source.AddPipe({3000, 0, 1000}, {3000, 4000, 1000});
    ElementId linkedViewId;
    source.Change([&] {
        TavoFittingUtils::NewElbowFitting(GetConnector(across, 1), GetConnector(away, 0));
        AddToSystem(source, away);
        // This section looks along Y: the first pipe is seen from its side, the second from its
        // end.
        linkedViewId = AddSection(source, Coordinate3d({0, -500, 0}, Vector3d::UnitX, Vector3d::UnitZ))->GetElementId();
    });
    const ProjectDocument linked(ProjectDocument::SaveAndOpen(source, true));
    IModelView* const linkedView = ObjectCast<IModelView>(linked->GetElement(linkedViewId));

    sample::PipeDocument main;
    IModelView* view = nullptr;
    main.Change([&] {
        // The same cut as in the linked building: its origin (0, -500, 0) turns to (500, 0, 0) and
        // is shifted to (10500, 0, 0), and its X axis becomes Y.
        view = AddSection(main, Coordinate3d({10500, 0, 0}, Vector3d::UnitY, Vector3d::UnitZ));
        ILinkDocumentElement* const link = ILinkDocumentElement::Create(main, nullptr, linked);
        // The left matrix acts first. The other way round the origin of the section would come to
        // (500, 10000, 0), and the view would miss the building.
        link->SetLinkTransform(Matrix4d::MakeRotate(Vector3d::Zero, Vector3d::UnitZ, Constants::MATH_PI / 2) * Matrix4d::MakeTranslate({10000, 0, 0}));
        const auto* const proxy = ILinkModelViewProxy::Create(main, link, view->GetElementId(), linkedViewId);
        IMepLinkViewWrapper::Create({main, proxy->GetElementId(), link->GetElementId(), view->GetElementId()});
    });
    const auto drawLines = [](const IModelView& drawn) {
        const std::string content = Draw(drawn);
        // Compares from the first group on and leaves out what stands before it. A drawing without
        // a group makes substr throw, so an empty one cannot pass as equal.
        return content.substr(content.find("<g "));
    };
    for (const int detailLevel : {0, 1, 2})
    {
        // Here both views get the same detail, since the turned view is to match the linked one as
        // it is drawn now.
        linkedView->SetDetailLevel(detailLevel);
        main.Change([&] { view->SetDetailLevel(detailLevel); });
        EXPECT_EQ(drawLines(*view), drawLines(*linkedView)) << "detail " << detailLevel;
    }
}

// They belong to levels and views of their own document.
TEST(LinkedModelView, ShowsRoomsSeparatorsWiresAndTextsOfItsStorey)
{
    sample::WireNetwork source;
    const ElementId linkedViewId = source.Plans[0]->GetElementId();
    source.Plans[0]->SetViewRange(3000, 0);
    // The riser from the first storey to the second counts to the lower one. The one from the
    // second to the third must not be shown.
    std::vector<ElementId> shownIds{source.AddWire(nullptr, {{0, 0, 0}, {2000, 0, 0}}, nullptr)->GetElementId(),
                                    source.AddRiser(0, 1, {3000, 0, 0})->GetElementId()};
    std::vector<ElementId> otherIds{source.AddRiser(1, 2, {4000, 0, 0})->GetElementId()};
    source.Change([&] {
        // Both storeys get the same things at the same place in plan, so that nothing but the
        // storey can tell them apart.
        for (const int storey : {0, 1})
        {
            std::vector<ElementId>& ids = storey == 0 ? shownIds : otherIds;
            SpaceInput room;
            room.Document = source;
            room.BottomAssociatedPlaneId = source.Levels[storey]->GetElementId();
            room.Height = 2900;
            room.Profile = IPolyCurve::Create({{0, 0}, {1000, 0}, {1000, 2000}, {0, 2000}});
            ids.push_back(ISpace::Create(room)->GetOwnerElementId());
            SpaceSeparatorInput separator;
            separator.Document = source;
            separator.AssociatedPlaneId = room.BottomAssociatedPlaneId;
            // The curve is given in world heights, so it has to be raised along with the level.
            // The factor is a double because braces do not allow an int variable to be narrowed to
            // one.
            separator.Curve = ILine3d::Create({0, 0, 3000.0 * storey}, {1000, 0, 3000.0 * storey});
            ids.push_back(SpaceSeparator::Create(&separator)->GetElementId());
            MepAnnotationTextInput text;
            text.Document = source;
            // The text has neither host nor position here, so its plan is what ties it to a
            // storey.
            text.ModelViewId = source.Plans[storey]->GetElementId();
            text.CategoryUid = TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES;
            text.CadStyleString = L"WL1";
            text.TextAreaHeight = 3.5;
            ids.push_back(IMepAnnotationText::Create(text)->GetOwnerElementId());
        }
    });
    const ProjectDocument linked(ProjectDocument::SaveAndOpen(source, true));
    // Stops the test when the file could not be opened, as everything below uses the linked
    // document.
    ASSERT_TRUE(linked) << ToUtf8(ProjectDocument::GetManager().GetLastError());
    sample::PipeDocument main;
    IModelView* view = nullptr;
    main.Change([&] {
        view = AddPlan(main);
        view->SetOrigin({0, 0, 10000});
        ILinkDocumentElement* const link = ILinkDocumentElement::Create(main, nullptr, linked);
        link->SetLinkTransform(Matrix4d::MakeTranslate({0, 0, 10000}));
        const auto* const proxy = ILinkModelViewProxy::Create(main, link, view->GetElementId(), linkedViewId);
        IMepLinkViewWrapper::Create({main, proxy->GetElementId(), link->GetElementId(), view->GetElementId()});
    });
    const auto isVisible = [&](const ElementId& id) { return linked->GetElement(id)->GetElementViewSpecificShapeComponent()->IsVisibleInModelView(view); };
    for (const ElementId& id : shownIds)
        EXPECT_TRUE(isVisible(id)) << id.GetValue();
    // These stand a storey higher or belong to the other plan, so the main view may not show them
    // although they are in the same link.
    for (const ElementId& id : otherIds)
        EXPECT_FALSE(isVisible(id)) << id.GetValue();
}
