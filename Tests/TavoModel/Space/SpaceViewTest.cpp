/*
 * Checks in which views a space is shown and what is drawn for it there. One document holds a room
 * with its space, a view of each of five types on the ground level, and a plan of the storey
 * above. The component of the space's element is first asked whether it is visible in each view,
 * then for the shape it draws in the plan, whose lines are measured.
 */
#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/SpaceDocument.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

TEST(SpaceViewTest, PlansAndSectionsShowTheOutlineAndTwoLines)
{
    const sample::SpaceDocument document;
    ElementId id;
    // The keys are compared as pointers, not as text, so a lookup must use the same IModelView
    // constants that filled the map.
    std::map<const wchar_t*, IModelView*> views;
    IModelView* upperPlan = nullptr;
    document.Change([&] {
        id = Space::Create(document.MakeInput(document.AddRoom()))->GetElementId();
        const ElementId workPlaneId = IWorkPlane::Create(document, document.Level->GetElementId())->GetElementId();
        for (const wchar_t* const type :
             {IModelView::PlanViewType, IModelView::CeilingViewType, IModelView::SectionViewType, IModelView::ElevationViewType, IModelView::View3DViewType})
        {
            views[type] = IModelView::Create(document, type, type);
            views[type]->SetWorkPlaneId(workPlaneId);
        }
        upperPlan = IModelView::Create(document, IModelView::PlanViewType, L"2F");
        upperPlan->SetWorkPlaneId(IWorkPlane::Create(document, ruk::ILevel::Create(document, L"2F", 3000)->GetElementId())->GetElementId());
        upperPlan->SetOrigin({0, 0, 3000});
        // This plan looks at the heights from 3000 up, and the space ends at 3000, so touching the
        // range is not enough to be shown.
        upperPlan->SetViewRange(2000, 0);
    });
    const auto* const component = document->GetElement(id)->GetElementViewSpecificShapeComponent();
    for (const auto& [type, view] : views)
        EXPECT_EQ(component->IsVisibleInModelView(view), type != IModelView::ElevationViewType && type != IModelView::View3DViewType);
    EXPECT_FALSE(component->IsVisibleInModelView(upperPlan));
    views[IModelView::PlanViewType]->SetViewRange(0, -3000); // the storey below
    EXPECT_FALSE(component->IsVisibleInModelView(views[IModelView::PlanViewType]));
    // Put back, so that the plan shows the space's storey again when the shape is made.
    views[IModelView::PlanViewType]->SetViewRange(3000, 0);

    const auto shape = component->CreateViewSpecificElementShape(views[IModelView::PlanViewType]);
    ASSERT_TRUE(shape);
    EXPECT_EQ(shape->GetDisplayState(), GraphicsDisplayState::Auxiliary); // hides nothing
    std::vector<double> lengths;
    TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(shape.get(), [&](const IGraphicsNode* node) {
        if (const auto* const line = ObjectCast<IGraphicsLine>(node))
        {
            lengths.push_back(line->GetCurve()->GetLength());
            // The lines lie at Z = 0, the floor of the space.
            EXPECT_EQ(line->GetStartPoint().GetZ(), 0);
        }
    });
    // Only nodes of the type IGraphicsLine are collected: one as long as the room, 4600, and one
    // as wide, 3600.
    ASSERT_EQ(lengths.size(), 2u);
    EXPECT_NEAR(lengths[0], 4600, 1e-3);
    EXPECT_NEAR(lengths[1], 3600, 1e-3);
    // A view that doesn't show the space gets no shape at all.
    EXPECT_FALSE(component->CreateViewSpecificElementShape(views[IModelView::View3DViewType]));
}
