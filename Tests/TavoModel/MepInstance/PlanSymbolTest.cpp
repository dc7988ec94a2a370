// Where fittings are drawn as symbols: they keep their size on the sheet, and the pipes reach them.
#include <gtest/gtest.h>

#include <algorithm>

#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "Support/SmallNetwork.h"
#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/MepInstance/InstanceViewSpecificShapeUtils.h"
#include "TavoModel/MepInstance/MepInstanceViewSpecificShapeComponent.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoKeys.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // The ends of all lines and arcs that the view shows of the element.
    std::vector<Vector3d> GetDrawnEnds(const IModelView& view, const IElement& element)
    {
        // Where the view has no shape of its own for the element, the model shape is what it
        // shows. Either way the visitor works on a clone, as it takes nodes that are not const.
        const IGraphicsElementShape* const ofView = view.GetElementViewSpecificShape(element.GetElementId());
        const OwnerPtr<IGraphicsElementShape> shape =
            ofView ? OwnerCast<IGraphicsElementShape>(ofView->Clone()) : MepGrepUtils::CloneGRepReferenceWithGRep(&element);
        std::vector<Vector3d> ends;
        TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(shape.get(), [&](IGraphicsNode* node) {
            const auto* const graphics = ObjectCast<IGraphicsCurve3d>(node);
            const ICurve3d* const curve = graphics ? graphics->GetCurve() : nullptr;
            if (curve)
                for (const double parameter : {curve->GetInterval().GetMin(), curve->GetInterval().GetMax()})
                    ends.push_back(curve->GetPointByParameter(parameter));
        });
        return ends;
    }

    // Takes the smallest distance over all pairs of points. With either list empty it stays
    // infinite, so an element that draws no curves fails the check of the joints instead of
    // passing unseen.
    double GetGap(const std::vector<Vector3d>& first, const std::vector<Vector3d>& second)
    {
        double gap = Constants::MATH_INFINITY;
        for (const Vector3d& a : first)
            for (const Vector3d& b : second)
                gap = std::min(gap, Vector3dUtils::Distance(a, b));
        return gap;
    }
} // namespace

// The run goes from west over the elbow to main, then over the tee to east, two transitions and
// thin. Elements that are connected must be drawn with touching ends at each detail level and
// scale, although the symbols change their size in the model.
TEST(PlanSymbols, KeepTheirSizeOnTheSheetAndStayJoined)
{
    sample::PipeNetwork network;
    Pipe* const west = network.AddPipe({0, -3000, 0}, {0, 0, 0});
    Pipe* const main = network.AddPipe({0, 0, 0}, {3000, 0, 0});
    // East stops at 4950 and thin starts at 5150; the gap of 200 holds the transitions placed at
    // 5000 and 5100.
    Pipe* const east = network.AddPipe({3000, 0, 0}, {4950, 0, 0});
    Pipe* const branch = network.AddPipe({3000, 0, 0}, {3000, 2000, 0}, 32);
    Pipe* const thin = network.AddPipe({5150, 0, 0}, {7000, 0, 0}, 20);
    IMepFitting* elbow = nullptr;
    network.Change([&] {
        elbow = TavoFittingUtils::NewElbowFitting(GetConnector(west, 1), GetConnector(main, 0));
        TavoFittingUtils::NewTeeFitting(GetConnector(main, 1), GetConnector(east, 0), GetConnector(branch, 0));
    });
    // Two transitions, one behind the other.
    IPipeFitting* const first = network.AddFitting(FittingPartType::Transition, {5000, 0, 0});
    IPipeFitting* const second = network.AddFitting(FittingPartType::Transition, {5100, 0, 0});
    network.Change([&] {
        GetConnector(first, 0)->ConnectTo(GetConnector(east, 1));
        GetConnector(first, 1)->ConnectTo(GetConnector(second, 0));
        GetConnector(second, 1)->ConnectTo(GetConnector(thin, 0));
    });
    network.Change([&] { main->SetDiameter(25); }); // with transitions to the elbow and the tee
    // The elbow, the tee and the two placed transitions make four; narrowing main to 25 adds one
    // more at each of its ends.
    ASSERT_EQ(network.GetFittings().size(), 6u);

    std::vector<ElementId> ids;
    for (const IElement* const element : network->GetAllElements())
        if (!ConnectorUtils::GetAllConnectors(element).empty())
            ids.push_back(element->GetElementId());
    for (const int detailLevel : {0, 1, 2})
        for (const double scale : {0.01, 0.02, 0.005})
        {
            SCOPED_TRACE(testing::Message() << "detail " << detailLevel << ", scale " << scale);
            IModelView* const view = network.AddPlan();
            network.Change([&] {
                view->SetDetailLevel(detailLevel);
                view->SetViewScale(scale);
            });
            view->UpdateViewSpecificShapes(ids);
            for (const ElementId& id : ids)
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(std::as_const(*network).GetElement(id)))
                {
                    // Open ends, such as the start of west, have no partner. A joint is compared
                    // twice, once from each of its sides.
                    const IConnector* const partner = connector->GetConnectedConnector();
                    if (partner)
                    {
                        EXPECT_LT(GetGap(GetDrawnEnds(*view, *connector->GetOwnerElement()), GetDrawnEnds(*view, *partner->GetOwnerElement())), 0.01)
                            << id.GetValue() << " and " << connector->GetConnectedElementId().GetValue();
                    }
                }
            Box3d box;
            for (const Vector3d& end : GetDrawnEnds(*view, *elbow->GetOwnerElement()))
                box.MergeBox(Box3d(end, end));
            // At detail levels 0 and 1 the width times the scale is 1.5: that makes 150 at scale
            // 0.01, 75 at 0.02 and 300 at 0.005. At level 2 the width is 150 whatever the scale.
            EXPECT_NEAR(box.GetMaxPoint().GetX() - box.GetMinPoint().GetX(), detailLevel == 2 ? 150 : 1.5 / scale, 0.01);
        }
}

TEST(PlanSymbols, OfAllThatReachesIntoAPlanFollowItsScale)
{
    sample::PipeNetwork network;
    const auto addElbow = [&](const Vector3d& start, const Vector3d& corner, const Vector3d& end) {
        Pipe *const first = network.AddPipe(start, corner), *const second = network.AddPipe(corner, end);
        network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(first, 1), GetConnector(second, 0)); });
        // The set sorts by id, and the code below picks pipes out of it by position: the smallest
        // id for the first pipe, the next one for the second. This relies on ids that grow in the
        // order of creation.
        return std::set{first->GetElementId(), second->GetElementId(), network.GetFittings().back()->GetElementId()};
    };
    const std::set<ElementId> below = addElbow({0, 0, 0}, {3000, 0, 0}, {3000, 3000, 0});
    const std::set<ElementId> onStorey = addElbow({0, 0, 4000}, {3000, 0, 4000}, {3000, 3000, 4000});
    const ElementId riserId = *std::next(addElbow({9000, 3000, 0}, {9000, 0, 0}, {9000, 0, 9000}).begin()); // goes through the storey
    IModelView* const plan = network.AddPlan();
    network.Change([&] {
        plan->SetDetailLevel(0);
        // The range covers heights from 3000 to 6600: the run at 0 lies below it, the one at 4000
        // inside, and the riser from 0 to 9000 passes through.
        plan->SetViewRange(6600, 3000);
    });

    // The scale flips between 0.02 and 0.005, so a call always changes it, and the plan has to
    // redraw by itself, as nothing here calls UpdateViewSpecificShapes. The riser is expected each
    // time; the set comes by value so that adding it leaves the caller's set alone. A call also
    // leaves one step to undo.
    const auto expectDrawn = [&](std::set<ElementId> expected, const char* when) {
        expected.insert(riserId);
        network.Change([&] { plan->SetViewScale(plan->GetViewScale() == 0.02 ? 0.005 : 0.02); });
        std::set<ElementId> drawn;
        for (const IElement* const element : network->GetAllElements())
            if (plan->GetElementViewSpecificShape(element->GetElementId()))
                drawn.insert(element->GetElementId());
        EXPECT_EQ(drawn, expected) << when;
    };
    expectDrawn(onStorey, "built");
    IElement* const lowPipe = network->GetElement(*below.begin());
    // Just one pipe is raised, from 0 to 4500, yet all three ids of its run are expected in the
    // plan afterwards: the elbow and the second pipe have to come along.
    network.Change([&] { lowPipe->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, 0, 4500})); });
    std::set<ElementId> both = onStorey;
    // Merging takes the nodes out of its source, so it gets a copy; below is needed whole again
    // after the deletion.
    both.merge(std::set(below));
    expectDrawn(both, "another run was raised");
    network.Change([&] { network->DeleteElements({onStorey.begin(), onStorey.end()}); });
    expectDrawn(below, "deleted");
    UndoRedoUtils::Undo(network); // the scale
    // This second step restores the deleted run. The scale had to go first, because expectDrawn
    // changed it after the deletion.
    UndoRedoUtils::Undo(network);
    expectDrawn(both, "there again");
}

namespace
{
    // A sprinkler: a stroke, a letter, and the circle that it protects.
    OwnerPtr<IGraphicsElementShape> DrawSprinkler(const IInstance&)
    {
        // The sizes that the cases below start from: a stroke of 200 centred on the origin, a text
        // 300 high and a circle with radius 1800.
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->AddChild(IGraphicsLine::Create({-100, 0, 0}, {100, 0, 0}));
        shape->AddChild(IGraphicsText::Create(L"", {0, 200, 0}, Vector3d::UnitX, Vector3d::UnitZ, 300, L"S", AnchorAlignmentType::Default, 1));
        shape->AddChild(IGraphicsArc::CreateByCenterAndRadius({}, Vector3d::UnitX, Vector3d::UnitY, 1800, 0, Constants::MATH_2PI, true));
        return shape;
    }

    template <class Node>
    const Node* FindNode(IGraphicsElementShape& shape)
    {
        const Node* found = nullptr;
        // The visitor goes on through the whole tree, so the first match has to be kept
        // explicitly; without a match the result is null. The pointer leads into shape and is good
        // only as long as shape lives.
        TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(&shape, [&](IGraphicsNode* node) { found = found ? found : ObjectCast<Node>(node); });
        return found;
    }

    template <class Set>
    OwnerPtr<IParameter> MakeParameter(const IParameterDefinition* definition, const Set& set)
    {
        // Storage type and uid come from the definition, so set has to use the setter that fits
        // this type, such as SetValueAsDouble for a length.
        OwnerPtr<IParameter> parameter =
            IParameter::CreateParameter(nullptr, definition->GetStorageType(), {}, definition->GetUid(), ParameterProcessType::Type3);
        set(*parameter);
        return parameter;
    }

    // Both callers run this inside a Change of the document. The reference leads to data that the
    // instance owns from then on, so it must not be used once the instance is gone. It is taken
    // before the move, which leaves the local pointer null.
    sample::SmallDevice& AddDevice(sample::PipeDocument& document, const std::wstring& family, const UniIdentity& category)
    {
        IInstance* const device = FamilyLibrary::Load(document, family)->GetInstanceTypes().front()->CreateInstance(family, false, OrdinaryElement, false);
        MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(device, document.LevelId, 0, {5000, 0, 0});
        device->GetBasicInformation()->SetCategoryUid(category);
        auto data = std::make_unique<sample::SmallDevice>();
        sample::SmallDevice& added = *data;
        added.SetConnectorManager(std::make_unique<ConnectorManager>());
        device->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepInstance, std::move(data));
        return added;
    }
} // namespace

TEST(PlanSymbols, OfDevicesFollowTheViewWhereTheirFamilySaysSo)
{
    struct Case
    {
        bool IsFollowing;
        double Zoom;
        int DetailLevel;
        double Scale;
        double Stroke;
        double Text;
    };
    // A symbol that follows is scaled by its zoom times 0.01 divided by the scale. In the second
    // case this is 2 * 0.01 / 0.005 = 4, so the stroke grows from 200 to 800 and the text from 300
    // to 1200. In the first case the stroke stays at 200, but the text still doubles to 600. A
    // zoom of 0 counts as 1: scale 0.02 then halves both, to 100 and 150. At detail level 2 both
    // keep their sizes.
    const Case cases[] = {{false, 2, 0, 0.005, 200, 600}, {true, 2, 0, 0.005, 800, 1200}, {true, 2, 0, 0.01, 400, 600},
                          {true, 0, 1, 0.02, 100, 150},   {true, 2, 2, 0.005, 200, 300},  {false, 1, 0, 0.01, 200, 300}};
    sample::PipeDocument document;
    for (const Case& item : cases)
    {
        SCOPED_TRACE(testing::Message() << item.IsFollowing << ", zoom " << item.Zoom << ", detail " << item.DetailLevel << ", scale " << item.Scale);
        FamilyDefinition family;
        family.Name = L"Sprinkler";
        family.CreateShape = DrawSprinkler;
        family.InstanceParameters.push_back(
            MakeParameter(GetParamDef_TwoDSymbol_UseViewScale(), [&](IParameter& value) { value.SetValueAsBool(item.IsFollowing); }));
        family.InstanceParameters.push_back(
            MakeParameter(GetParamDef_TwoDSymbol_ZoomFactorParameter(), [&](IParameter& value) { value.SetValueAsDouble(item.Zoom); }));
        family.InstanceParameters.push_back(MakeParameter(GetParamDef_ProtectionRadiusParameter(), [](IParameter& value) { value.SetValueAsDouble(1800); }));
        // Each pass registers its family under the same path, so this has to come before AddDevice
        // loads it; otherwise the device would not have the parameters of this case.
        FamilyLibrary::Register(L"Sprinkler", std::move(family));

        IInstance* device = nullptr;
        IModelView* view = nullptr;
        document.Change([&] {
            device = AddDevice(document, L"Sprinkler", TavoCategoryUniIdentities::BICU_PLUMBING_PUMP).GetInstance();
            device->SetElementViewSpecificShapeComponent(std::make_unique<MepInstanceViewSpecificShapeComponent>());
            view = IModelView::Create(document, IModelView::PlanViewType, L"1F");
            view->SetDetailLevel(item.DetailLevel);
            view->SetViewScale(item.Scale);
        });
        const OwnerPtr<IGraphicsElementShape> ofView = device->GetElementViewSpecificShapeComponent()->CreateViewSpecificElementShape(view);
        // The component may return nothing, and then the model shape is checked in its place.
        const OwnerPtr<IGraphicsElementShape> shape =
            ofView ? OwnerCast<IGraphicsElementShape>(ofView->Clone()) : MepGrepUtils::CloneGRepReferenceWithGRep(device);
        ASSERT_TRUE(shape);
        const auto* const stroke = FindNode<IGraphicsLine>(*shape);
        ASSERT_TRUE(stroke);
        EXPECT_NEAR(Vector3dUtils::Distance(stroke->GetStartPoint(), stroke->GetEndPoint()), item.Stroke, 1e-6);
        // The midpoint has to stay where the device was placed, so the symbol grows about its own
        // position. Scaled by 4 about the origin of the document, it would land at x 20000.
        EXPECT_TRUE(IsNear((stroke->GetStartPoint() + stroke->GetEndPoint()) * 0.5, Vector3d(5000, 0, 0)));
        EXPECT_NEAR(FindNode<IGraphicsText>(*shape)->GetHeight(), item.Text, 1e-3);
        // The circle shows a real distance, the same 1800 as in the protection radius parameter,
        // so it must not grow even where the stroke becomes four times as long.
        EXPECT_NEAR(FindNode<IGraphicsArc>(*shape)->GetRadius(), 1800, 1e-6);
    }
}

TEST(PlanSymbols, OfDevicesStandBackByTheirInstallationDepth)
{
    using Categories = TavoCategoryUniIdentities;
    struct Case
    {
        UniIdentity Category;
        int Method;
        int Kind;
        double Moved;
    };
    // The depth is 80 throughout; category, method and kind decide whether it counts and in which
    // direction along y. Method 1 moves the lighting fixture by -80 but leaves the distribution
    // board in place, which moves by 80 at method 0. The security devices move by -80 with method
    // 1 and kind 4, and by 80 with method 2 and kind 5.
    const Case cases[] = {{Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, 1, 0, -80}, {Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, 2, 0, 0},
                          {Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD, 1, 0, 0}, {Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD, 0, 0, 80},
                          {Categories::BICU_ELECTRICAL_SECURITY_SYSTEM, 1, 4, -80},  {Categories::BICU_ELECTRICAL_SECURITY_SYSTEM, 2, 5, 80}};
    sample::PipeDocument document;
    for (const Case& item : cases)
    {
        SCOPED_TRACE(testing::Message() << ToUtf8(item.Category.GetGuidString()) << ", method " << item.Method << ", kind " << item.Kind);
        FamilyDefinition family;
        family.Name = L"Board";
        family.CreateShape = [](const IInstance&) { return IGraphicsElementShape::Create(GraphicsRenderLayer::Model); };
        // The method belongs to the instance, whereas depth and kind below belong to its type, so
        // the matrix depends on parameters of both.
        family.InstanceParameters.push_back(
            MakeParameter(GetParamDef_InstallationMethodParameter(), [&](IParameter& value) { value.SetValueAsInt(item.Method); }));
        family.TypeParameters.push_back(MakeParameter(GetParamDef_InstallOffsetDepthParameter(), [](IParameter& value) { value.SetValueAsDouble(80); }));
        family.TypeParameters.push_back(
            MakeParameter(GetParamDef_SecurityEquipmentTypeParameter(), [&](IParameter& value) { value.SetValueAsInt(item.Kind); }));
        FamilyLibrary::Register(L"Board", std::move(family));
        document.Change([&] {
            const sample::SmallDevice& device = AddDevice(document, L"Board", item.Category);
            const Matrix4d matrix = InstanceViewSpecificShapeUtils::GetInstallOffsetDepthTranslateMatrix(&device);
            // Transforming the zero point gives the translation itself. The device stands at x
            // 5000, and this place must not enter the matrix.
            EXPECT_TRUE(IsNear(Vector3dUtils::TransformPoint(Vector3d(), matrix), Vector3d(0, item.Moved, 0)));
        });
    }
}
