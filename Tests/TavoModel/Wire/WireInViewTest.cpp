// What plans show of wires.
#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/WireNetwork.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"

using namespace zund;
using namespace tavo;
using sample::WireNetwork;

// A view shows a wire by the level the two have in common, whatever the type of plan, and the 3D
// view lists neither wire nor riser. The riser is drawn from 3F down to 2F and must show in both,
// while 1F stays without it.
TEST(WireInViewTest, ShowsInAllPlansOfItsLevelAndNowhereElse)
{
    WireNetwork network;
    IModelView* second = nullptr;
    IModelView* space = nullptr;
    network.Change([&] {
        second = IModelView::Create(network, IModelView::CeilingViewType, L"1F, ceiling");
        // The ceiling plan gets a work plane of its own on the level of 1F, so it is the level
        // that has to match and not the work plane.
        second->SetWorkPlaneId(IWorkPlane::Create(network, network.Levels[0]->GetElementId())->GetElementId());
        space = IModelView::Create(network, IModelView::View3DViewType, L"3D");
    });
    const Wire* const wire = network.AddWire(nullptr, {{0, 0, 0}, {1000, 0, 0}}, nullptr);
    const Wire* const riser = network.AddRiser(2, 1, {0, 0, 0});
    const auto getViews = [&](const IWire& shown) {
        std::vector<std::wstring> names;
        for (const IModelView* const view : IModelView::GetAllModelViews(network))
            if (view->IsElementVisible(shown.GetElementId(), false))
                names.push_back(view->GetBasicInformation()->GetName());
        return names;
    };
    EXPECT_EQ(getViews(*wire), (std::vector<std::wstring>{L"1F", L"1F, ceiling"}));
    EXPECT_EQ(getViews(*riser), (std::vector<std::wstring>{L"2F", L"3F"}));
}

TEST(WireInViewTest, EndsAtTheSymbolsOutline)
{
    WireNetwork network;
    IElement* const first = network.AddLamp({0, 0, 2800});
    IElement* const second = network.AddLamp({2000, 1000, 2800});
    // With its lamps the wire has four vertices. The symbol reaches 150 from its centre, so the
    // corner at x 100 falls away, the line begins at x 150 and it ends at y 1000 - 150 = 850.
    const Wire* const wire = network.AddWire(first, {{100, 0, 2800}, {2000, 0, 2800}}, second);
    const std::vector<Vector3d> shown = wire->GetViewVertices(network.Plans[0], nullptr, nullptr);
    ASSERT_EQ(shown.size(), 3u) << "the corner within the symbol is left out";
    EXPECT_TRUE(IsNear(shown[0], {150, 0, 2800}));
    EXPECT_TRUE(IsNear(shown[1], {2000, 0, 2800}));
    EXPECT_TRUE(IsNear(shown[2], {2000, 850, 2800}));
    const IElementViewSpecificShapeComponent& component = *wire->GetElement()->GetElementViewSpecificShapeComponent();
    network.Change([&] { network.Plans[0]->SetDetailLevel(1); });
    EXPECT_TRUE(component.CreateViewSpecificElementShape(network.Plans[0]));
    // Without a shape for this view the plan has no shortened drawing of the wire, which is how
    // the detailed level differs from the one before.
    network.Change([&] { network.Plans[0]->SetDetailLevel(2); });
    EXPECT_FALSE(component.CreateViewSpecificElementShape(network.Plans[0])) << "in detail it runs to the connector";
}

TEST(WireInViewTest, EndsAtBothSymbolsWhereTheyOverlap)
{
    WireNetwork network;
    const Wire* const wire = network.AddWire(network.AddLamp({0, 0, 2800}), {}, network.AddLamp({200, 0, 2800}));
    // Each end is cut on its own: 0 + 150 = 150 and 200 - 150 = 50. The two points come out in
    // reversed order and are still both returned.
    const std::vector<Vector3d> shown = wire->GetViewVertices(network.Plans[0], nullptr, nullptr);
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_TRUE(IsNear(shown[0], {150, 0, 2800}));
    EXPECT_TRUE(IsNear(shown[1], {50, 0, 2800}));
}

TEST(WireInViewTest, ALeaningRiserShowsInEachPlanWhereItIs)
{
    WireNetwork network;
    Wire* const riser = network.AddRiser(0, 2, {0, 0, 0});
    IElement* const lower = network.AddBoard({0, 0, 1500});
    IElement* const upper = network.AddBoard({900, 0, 7500});
    network.Change([&] { riser->ConnectTo(WireNetwork::GetConnector(lower), WireNetwork::GetConnector(upper)); });
    for (const size_t storey : {0u, 1u, 2u})
    {
        Box3d box;
        riser->GetElement()->GetElementViewSpecificShapeComponent()->CreateViewSpecificElementShape(network.Plans[storey])->GetBox(box);
        // The boards stand at x 0 and x 900, and 600 parts them. The storey passed on the way
        // still draws the riser at its lower end.
        EXPECT_EQ(storey == 2, box.GetCenter().GetX() > 600) << "storey " << storey;
    }
}

TEST(WireInViewTest, RisersPointToWhereTheyLead)
{
    WireNetwork network;
    const Wire* const up = network.AddRiser(0, 2, {0, 0, 0});
    const Wire* const down = network.AddRiser(2, 0, {0, 0, 0});
    struct Case
    {
        const Wire* Riser;
        size_t Storey;
        int Arrows;
        double Middle; // of all that is drawn, to the right and upwards
    };
    // What counts is where the riser leads from a storey, not which end was drawn first, so up and
    // down share their values. The lowest storey has one arrow to the upper right, the highest one
    // to the lower left, and the storey between has two that balance.
    const Case cases[] = {{up, 0, 1, 1}, {up, 1, 2, 0}, {up, 2, 1, -1}, {down, 2, 1, -1}, {down, 1, 2, 0}, {down, 0, 1, 1}};
    std::set<ElementId> styles;
    for (const Case& item : cases)
    {
        const OwnerPtr<IGraphicsElementShape> shape =
            item.Riser->GetElement()->GetElementViewSpecificShapeComponent()->CreateViewSpecificElementShape(network.Plans[item.Storey]);
        ASSERT_TRUE(shape);
        styles.insert(shape->GetGraphicsStyleId());
        int arrows = 0;
        TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(shape.get(),
                                                          [&](const IGraphicsNode* node) { arrows += node->GetNodeType() == IGraphicsNode::Line; });
        EXPECT_EQ(arrows, item.Arrows);
        Box3d box;
        shape->GetBox(box);
        const Vector3d middle = box.GetCenter();
        EXPECT_NEAR(middle.GetZ(), 3000.0 * static_cast<double>(item.Storey), 1e-6);
        // Middle counts steps of 130: a centre at x 130 gives 1, and one within 65 of the riser
        // gives 0.
        EXPECT_EQ(item.Middle, std::round(middle.GetX() / 130)) << "storey " << item.Storey;
    }
    EXPECT_EQ(styles.size(), 1u) << "one for all of them";
}

TEST(WireInViewTest, AllPlansOfAStoreyShowTheSameOfARiser)
{
    WireNetwork network;
    const Wire* const riser = network.AddRiser(0, 2, {0, 0, 0});
    IModelView* second = nullptr;
    network.Change([&] {
        second = IModelView::Create(network, IModelView::PlanViewType, L"1F, lighting");
        // Both plans stand on one work plane, so the drawing may depend on the storey but not on
        // the single view.
        second->SetWorkPlaneId(network.Plans.front()->GetWorkPlaneId());
    });
    std::vector<Box3d> boxes;
    for (const IModelView* const view : {network.Plans.front(), second})
        riser->GetElement()->GetElementViewSpecificShapeComponent()->CreateViewSpecificElementShape(view)->GetBox(boxes.emplace_back());
    EXPECT_TRUE(IsNear(boxes[0].GetCenter(), boxes[1].GetCenter()));
}
