// Linked buildings in views of the main document.
#include <gtest/gtest.h>

#include "Drawing/SvgDrawing.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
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
        view->SetViewRange(3000, 0);
        return view;
    }
} // namespace

TEST(LinkedModelView, ShowsAsMuchAsTheLinkedViewAtItsOwnScaleAndDetail)
{
    sample::PipeNetwork source;
    Pipe* const south = source.AddPipe({0, -3000, 1000}, {0, 0, 1000});
    Pipe* const east = source.AddPipe({0, 0, 1000}, {3000, 0, 1000});
    Pipe* const riser = source.AddPipe({3000, 0, 1000}, {3000, 0, -2000});
    const ElementId lowId = source.AddPipe({0, 500, 1000}, {3000, 500, 1000})->GetElementId();
    const ElementId highId = source.AddPipe({0, 5000, 5000}, {3000, 5000, 5000})->GetElementId();
    ElementId linkedViewId;
    source.Change([&] {
        TavoFittingUtils::NewElbowFitting(GetConnector(south, 1), GetConnector(east, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(east, 1), GetConnector(riser, 0));
        linkedViewId = AddPlan(source)->GetElementId();
        // A riser that goes down is drawn as its system type says, where the view sees the elbow.
        MepSystemTypeInput type;
        type.Document = source;
        type.SystemClassification = MEPSystemClassification{21};
        IPipingSystemType* const systemType = IPipingSystemType::Create(type);
        systemType->SetSingleLineDescentSymbol(AscendDescentSymbol{1});
        MepSystemInput system;
        system.Document = source;
        system.SystemTypeId = systemType->GetOwnerElement()->GetElementId();
        IPipingSystem::Create(system)->Add(GetConnector(riser, 0));
    });
    const ProjectDocument linked(ProjectDocument::SaveAndOpen(source, true));
    IModelView* const linkedView = ObjectCast<IModelView>(linked->GetElement(linkedViewId));

    sample::PipeDocument main;
    IModelView* view = nullptr;
    ILinkModelViewProxy* proxy = nullptr;
    main.Change([&] {
        view = AddPlan(main);
        view->SetOrigin({0, 0, 10000});
        ILinkDocumentElement* const link = ILinkDocumentElement::Create(main, nullptr, linked);
        link->SetLinkTransform(Matrix4d::MakeTranslate({700, 0, 10000}));
        proxy = ILinkModelViewProxy::Create(main, link, view->GetElementId(), linkedViewId);
        IMepLinkViewWrapper::Create({main, proxy->GetElementId(), link->GetElementId(), view->GetElementId()});
    });
    for (const int detailLevel : {0, 1, 2})
        for (const double scale : {0.01, 0.02})
        {
            linkedView->SetDetailLevel(detailLevel);
            linkedView->SetViewScale(scale);
            const std::string expected = Draw(*linkedView);
            linkedView->SetDetailLevel(2 - detailLevel);
            linkedView->SetViewScale(0.005);
            main.Change([&] {
                view->SetDetailLevel(detailLevel);
                view->SetViewScale(scale);
            });
            EXPECT_EQ(Draw(*view), expected) << "detail " << detailLevel << ", scale " << scale;
        }
    const auto isVisible = [&](const ElementId& id) { return linked->GetElement(id)->GetElementViewSpecificShapeComponent()->IsVisibleInModelView(view); };
    EXPECT_TRUE(isVisible(lowId));
    EXPECT_FALSE(isVisible(highId));

    const std::string shown = Draw(*view);
    main.Change([&] { proxy->SetIsInvalid(true); });
    EXPECT_LT(Draw(*view).size(), shown.size() / 2);
}
