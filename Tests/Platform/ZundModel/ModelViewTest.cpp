/*
 * Exercises model views on a fresh document: which elements a view shows, which view-specific
 * shapes it keeps, and which events it raises when its look or its work plane changes. The fixture
 * creates a plan view and one element, and the tests make further edits through its Change helper
 * before reading back what the view reports. A filter and a view-dependent look, both small
 * persisted classes, are attached to the view or the element to drive these checks, while a
 * recording handler collects event kinds. The later tests use the same fixture for reference
 * planes, linked documents, grips and family instances.
 */
#include <gtest/gtest.h>

#include "Platform/ZundModel/SampleObjects.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Family.h"
#include "ZundModel/IElementShapeHandle.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/InstanceViewSpecificShapeComponent.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace views
{
    // Hides one element.
    class OneElementFilter final : public NdbObjectSchematic, public IElementVisibilityFilter
    {
        ZUND_PERSISTED(views::OneElementFilter, zund::NdbObjectSchematic, "2F1C6D0E-84AB-4B39-A7F5-C90D3E6B1801", zund::IElementVisibilityFilter)
        ZUND_PROPERTY(ElementId, HiddenId)

    public:
        OneElementFilter() = default;
        explicit OneElementFilter(const ElementId& id) : m_HiddenId(id) {}
        // The static local lets this return a reference that stays valid. The visibility test
        // removes the filter by this name, so the text there must match it.
        const std::wstring& GetStaticFilterName() const override
        {
            static const std::wstring name = L"One";
            return name;
        }
        std::wstring GetFilterName() const override { return GetStaticFilterName(); }
        // The view plays no part: whatever view asks, the element with the stored id is hidden and
        // others pass.
        bool IsElementVisible(IModelView*, IElement* element) const override { return element->GetElementId() != m_HiddenId; }
        bool AfterIsElementVisible() const override { return true; }
        // The filter can't be switched off. It counts as enabled until it is removed from the
        // view.
        void SetIsFilterEnabled(bool) override {}
        bool GetIsFilterEnabled() const override { return true; }
    };

    // A point in coarse views, nothing in others.
    class CoarseLook final : public NdbObjectSchematic, public IElementViewSpecificShapeComponent
    {
        ZUND_PERSISTED(views::CoarseLook, zund::NdbObjectSchematic, "2F1C6D0E-84AB-4B39-A7F5-C90D3E6B1802", zund::IElementViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)

    public:
        // The comma operator stores the pointer first and then yields true as the result. The
        // pointer does not own the element.
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        // Levels 0 and 1 are visible, 2 and above hidden. CreateViewSpecificElementShape builds a
        // shape at level 0 alone, so at level 1 the element is visible but has no look of its own.
        bool IsVisibleInModelView(const IModelView* view) const override { return view->GetDetailLevel() < 2; }
        OwnerPtr<IGraphicsElementShape> CreateViewSpecificElementShape(const IModelView* view) const override
        {
            return view->GetDetailLevel() == 0 ? IGraphicsElementShape::Create(GraphicsRenderLayer::Model) : nullptr;
        }
        bool QueryAfterCreateShape() const override { return true; }
        void LastHostOperation() override {}
    };

    // Records event kinds in the order of arrival, so that a test can compare the whole sequence
    // at once, and the view that sent the latest event.
    class ViewHandler final : public IModelViewEventHandler
    {
    public:
        void On(IModelViewEventArgs* args) override
        {
            Kinds.push_back(args->GetEventKind());
            // The cast result is used at once, so the handler may be added only to an event that
            // is an IModelViewEvent.
            Sender = dynamic_cast<IModelViewEvent*>(args->GetEvent())->GetSender();
        }
        std::vector<int> Kinds;
        IModelView* Sender = nullptr;
    };

    // googletest builds a new fixture object for each test, so the document, view and element are
    // not shared between tests.
    class ModelViewTest : public testing::Test
    {
    protected:
        // ASSERT_TRUE returns from this function alone. A failed change marks the test as failed,
        // but the test body that called Change goes on.
        void Change(const std::function<void()>& action) { ASSERT_TRUE(sample::Change(*Document, action)); }

        // Created by the member initializer because SetUp already needs a document for its first
        // change.
        IDocument* Document = IDocumentManager::Get()->NewDocument(false);
        IModelView* View = nullptr;
        IElement* Element = nullptr;

        void SetUp() override
        {
            Change([&] {
                View = IModelView::Create(Document, IModelView::PlanViewType, L"1F");
                Element = IPureGraphicsElement::Create(Document, IGraphicsElementShape::Create(GraphicsRenderLayer::Model), OrdinaryElement);
            });
        }
    };
} // namespace views

ZUND_REGISTER_CLASS(views::OneElementFilter)
ZUND_REGISTER_CLASS(views::CoarseLook)

using namespace views;

TEST_F(ModelViewTest, ANewViewIsAnnouncedWhenTheDocumentFindsIt)
{
    std::vector<IModelView*> found;
    sample::Handler<ISpecificDbElementEventHandler, ISpecificDbElementEventArgs> handler([&](ISpecificDbElementEventArgs& args) {
        EXPECT_EQ(args.GetEventKind(), 0);
        // The view is looked up by id inside the handler, which shows that the document can
        // already find it when the event arrives.
        found.push_back(ObjectCast<IModelView>(Document->GetElement(args.GetElementId())));
    });
    Document->GetSpecificDbElementEvent()->Add(&handler);
    Change([&] { IModelView::Create(Document, IModelView::View3DViewType); });
    ASSERT_EQ(found.size(), 1u);
    // The fixture's plan view comes ahead of the one just created.
    EXPECT_EQ(IModelView::GetAllModelViews(Document), (std::vector{View, found[0]}));
    // The view types passed to Create come back as numbers: 1 for the plan view, 0 for the 3D
    // view.
    EXPECT_EQ(View->GetViewKind(), 1);
    EXPECT_EQ(found[0]->GetViewKind(), 0);
    // For unit axes the triple product is 1 only if they are at right angles and right-handed. A
    // mirrored frame would give -1.
    EXPECT_NEAR(found[0]->GetDirectionX().Cross(found[0]->GetDirectionY()).Dot(found[0]->GetDirectionZ()), 1, 1e-9);
}

// Runs five ways of hiding an element through one cycle: hide, undo, redo, show. Every pair has to
// leave the element visible, because the next round starts by expecting that.
TEST_F(ModelViewTest, AnythingMayHideAnElement)
{
    const ElementId id = Element->GetElementId();
    const UniIdentity category(GuidUtils::FromName("Category"));
    // HideCategory below is given this uid, so the element must carry it before the switches run.
    Change([&] { Element->GetBasicInformation()->SetCategoryUid(category); });
    // Each pair holds a hiding action and its reverse. The last pair is not symmetrical: showing
    // leaves the CoarseLook on the element and lowers the detail level from 2 to 1, which is
    // enough because that look is visible below 2.
    const std::vector<std::pair<std::function<void()>, std::function<void()>>> switches{
        {[&] { View->SetElementVisibility(id, false); }, [&] { View->SetElementVisibility(id, true); }},
        {[&] { View->HideCategory(category, true); }, [&] { View->HideCategory(category, false); }},
        {[&] { Element->GetElementStatus()->SetStatusFlag(false); }, [&] { Element->GetElementStatus()->SetStatusFlag(true); }},
        {[&] { View->AddElementVisibilityFilter(std::make_unique<OneElementFilter>(id)); }, [&] { View->RemoveElementVisibilityFilter(L"One"); }},
        {[&] { Element->SetElementViewSpecificShapeComponent(std::make_unique<CoarseLook>()), View->SetDetailLevel(2); }, [&] { View->SetDetailLevel(1); }}};
    for (const auto& [hide, show] : switches)
    {
        EXPECT_TRUE(View->IsElementVisible(id, false));
        Change(hide);
        EXPECT_FALSE(View->IsElementVisible(id, false));
        // A view that held on to its last answer across undo or redo would fail here.
        UndoRedoUtils::Undo(Document);
        EXPECT_TRUE(View->IsElementVisible(id, false));
        UndoRedoUtils::Redo(Document);
        EXPECT_FALSE(View->IsElementVisible(id, false));
        Change(show);
    }
    EXPECT_TRUE(View->IsElementVisible(id, false));
    // A default id names no element, and the view answers false for it.
    EXPECT_FALSE(View->IsElementVisible(ElementId(), false));
}

TEST_F(ModelViewTest, KeptShapesGoWithTheLookOfTheViewAndOfTheElement)
{
    const ElementId id = Element->GetElementId();
    ViewHandler handler;
    // Added after SetUp, so events from creating the view are not in the record.
    View->GetModelViewEvent()->Add(&handler);
    Change([&] { Element->SetElementViewSpecificShapeComponent(std::make_unique<CoarseLook>()); });
    EXPECT_FALSE(View->GetElementViewSpecificShape(id)); // built only when asked for
    const auto update = [&] {
        // The list mixes the element with an invalid id and the view itself, which was given no
        // look. The update has to pass over both.
        View->UpdateViewSpecificShapes({id, ElementId(), View->GetElementId()});
        return View->GetElementViewSpecificShape(id) != nullptr;
    };
    EXPECT_TRUE(update());
    // CoarseLook takes nothing from the model shape, yet replacing that shape still drops the kept
    // one. It stays away until the next update.
    Change([&] { Element->GetElementModelShape()->SetGraphicsElementShape(IGraphicsElementShape::Create(GraphicsRenderLayer::Model)); });
    EXPECT_FALSE(View->GetElementViewSpecificShape(id));

    EXPECT_TRUE(update());
    Change([&] {
        // The kept shape is gone within the change itself, directly after the scale is set, and
        // not just once the change ends.
        View->SetViewScale(0.02);
        EXPECT_FALSE(View->GetElementViewSpecificShape(id));
        View->SetViewScale(0.02);
        View->SetDetailLevel(1);
        View->SetOrigin(Vector3d(0, 0, 3000));
        View->SetViewRange(1200, {});
    });
    // Five setters ran but four events arrived: the second call with scale 0.02 changes nothing
    // and adds none. Scale and detail level give kind 3, origin and view range kind 8.
    EXPECT_EQ(handler.Kinds, (std::vector{3, 3, 8, 8}));
    EXPECT_EQ(handler.Sender, View);
    EXPECT_FALSE(update()); // the component has no look for this detail level

    // The range was set with a top of 1200 and no bottom. The -1 would reveal a write by the
    // getter that returns false.
    double offset = -1;
    EXPECT_FALSE(View->GetViewRangeBottomOffset(offset));
    EXPECT_EQ(offset, -1);
    EXPECT_TRUE(View->GetViewRangeTopOffset(offset));
    EXPECT_EQ(offset, 1200);
}

// The view refers to the plane and the plane to the level, so a move of the level has to pass
// through the plane to reach the view.
TEST_F(ModelViewTest, TheRangeFollowsTheLevelOfTheWorkPlane)
{
    IWorkPlane *level = nullptr, *plane = nullptr; // any plane may stand for a level
    Change([&] {
        level = IWorkPlane::Create(Document, ElementId());
        level->SetCoordinate3d(Coordinate3d(Vector3d(0, 0, 3000), Vector3d::UnitZ));
        plane = IWorkPlane::Create(Document, level->GetElementId());
        // View and level start at the same height. After the level rises by 500, both are expected
        // at 3500.
        View->SetOrigin(Vector3d(0, 0, 3000));
        EXPECT_FALSE(View->GetWorkPlane());
        View->SetWorkPlaneId(plane->GetElementId());
    });
    EXPECT_NEAR(View->GetWorkPlane()->GetOrigin().GetZ(), 3000, 1e-9);
    ViewHandler handler;
    // Added after the setup change, so the record holds the later moves alone.
    View->GetModelViewEvent()->Add(&handler);
    Change([&] { level->SetCoordinate3d(Coordinate3d(Vector3d(0, 0, 3500), Vector3d::UnitZ)); });
    EXPECT_NEAR(View->GetWorkPlane()->GetOrigin().GetZ(), 3500, 1e-9);
    EXPECT_NEAR(View->GetOrigin().GetZ(), 3500, 1e-9);
    EXPECT_EQ(handler.Kinds, std::vector{8});
    // The height stays at 3500 and Y alone changes by 500, but the view still raises an event.
    Change([&] { plane->SetCoordinate3d(Coordinate3d(Vector3d(0, 500, 3500), Vector3d::UnitZ)); });
    EXPECT_EQ(handler.Kinds, (std::vector{8, 8})) << "moved aside";
}

TEST_F(ModelViewTest, AReferencePlaneMovesWithItsFace)
{
    // Builds a box whose face 1 carries node id 8. Giving the rebuilt box the same id is what lets
    // the reference find its face again.
    const auto makeDuct = [&](double height) {
        auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        auto body = IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(Coordinate3d(), Vector3d(1000, 200, height)));
        body->GetFace(1)->SetGraphicsNodeId(GraphicsNodeId(8));
        shape->AddChild(std::move(body));
        return shape;
    };
    IReferencePlane* plane = nullptr;
    Change([&] {
        Element->GetElementModelShape()->SetGraphicsElementShape(makeDuct(100));
        // The reference holds the element id and the node id, not the face object, so it outlives
        // the shape replaced below.
        plane = IReferencePlane::Create(Document, INodeReference::Create(Element->GetElementId(), GraphicsNodeId(8)), Coordinate3d());
    });
    // The plane lies at the height of the box, 100 now and 300 after the rebuild, without a call
    // on the plane itself.
    EXPECT_NEAR(plane->GetCoordinate3d().GetOrigin().GetZ(), 100, 1e-9);
    Change([&] { Element->GetElementModelShape()->SetGraphicsElementShape(makeDuct(300)); });
    EXPECT_NEAR(plane->GetCoordinate3d().GetOrigin().GetZ(), 300, 1e-9);
    EXPECT_EQ(plane->GetNodeReference()->GetElementId(), Element->GetElementId());
}

TEST_F(ModelViewTest, ProxiesStandForTheElementsOfALink)
{
    IDocument* const other = IDocumentManager::Get()->NewDocument(false);
    IElement* linked = nullptr;
    // The fixture's Change works on its own document, so the other one needs a direct call.
    sample::Change(*other, [&] { linked = IPureGraphicsElement::Create(other, nullptr, OrdinaryElement); });
    ILinkDocumentElement* link = nullptr;
    ILinkElementProxy* proxy = nullptr;
    Change([&] {
        EXPECT_FALSE(ILinkDocumentType::Create(Document, L""));
        link = ILinkDocumentElement::Create(Document, ILinkDocumentType::Create(Document, L"set"), other);
        proxy = ILinkElementProxy::Create(link, linked->GetElementId());
    });
    EXPECT_EQ(link->GetLinkedDocument(), other);
    EXPECT_EQ(ObjectCast<ILinkDocumentType>(link->GetBasicInformation()->GetTypeElement())->GetDatasetId(), L"set");
    EXPECT_EQ(link->GetProxyElementIds(), std::vector{proxy->GetElementId()});
    EXPECT_EQ(proxy->GetLinkDocumentElement(), link);

    // From here on linked must not be used, as its document is closed. The link stays in the first
    // document and reports null.
    IDocumentManager::Get()->CloseDocument(other);
    EXPECT_FALSE(link->GetLinkedDocument());
    // Read before the deletion, because the proxy goes with its link and the pointer can't be used
    // afterwards.
    const ElementId proxyId = proxy->GetElementId();
    Change([&] { Document->DeleteElement(link->GetElementId()); });
    EXPECT_FALSE(Document->GetElement(proxyId));
}

TEST_F(ModelViewTest, AGripIsFoundAmongTheAuxiliaryElements)
{
    IElementShapeHandle* handle = nullptr;
    Change([&] {
        handle = IElementShapeHandle::Create(Document, Element->GetElementId(), 1, nullptr);
        handle->SetPosition(Vector3d::UnitX);
    });
    // The handle stands alone in this list: the fixture's view and ordinary element are not
    // auxiliary.
    EXPECT_EQ(Document->GetAuxiliaryElements(), std::vector<IElement*>{handle});
    EXPECT_EQ(handle->GetMasterElementId(), Element->GetElementId());
    EXPECT_LT(Vector3dUtils::Distance(handle->GetPosition(), Vector3d::UnitX), 1e-9);
}

TEST_F(ModelViewTest, AFamilyGivesItsInstancesALookOfTheirOwnWhereTheyStand)
{
    FamilyDefinition valve;
    valve.Name = L"Valve";
    // A plan view, kind 1, gets a shape with one point, other views get null. The point is in the
    // family's own coordinates.
    valve.CreateViewShape = [](const IInstance&, const IModelView& view) {
        auto shape = view.GetViewKind() == 1 ? IGraphicsElementShape::Create(GraphicsRenderLayer::Model) : nullptr;
        if (shape)
            shape->AddChild(IGraphicsPoint::Create(Vector3d(1, 2, 0)));
        return shape;
    };
    FamilyLibrary::Register(L"views/valve", std::move(valve));
    IInstance* instance = nullptr;
    IModelView* view3d = nullptr;
    Change([&] {
        instance = FamilyLibrary::Load(Document, L"views/valve")->GetInstanceTypes()[0]->CreateInstance(L"Valve", false, OrdinaryElement, false);
        // The changed parameter is handed back through SetParameter, so that the instance takes
        // the value.
        auto isMirrored = instance->GetElementParameters()->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
        isMirrored->SetValueAsBool(true);
        instance->GetElementParameters()->SetParameter(isMirrored.get());
        view3d = IModelView::Create(Document, IModelView::View3DViewType);
    });
    // The component is made on its own, not taken from the instance, so the first update runs
    // without an owner. SetOwnerElement then gives it the instance whose family supplies the
    // shape.
    const auto component = ElementViewSpecificShapeComponentUtils::CreateInstanceViewSpecificShapeComponent();
    auto* const ofInstance = ObjectCast<InstanceViewSpecificShapeComponent>(component.get());
    OwnerPtr<IGraphicsElementShape> shape;
    ofInstance->UpdateModelViewGrepWithViewRangeIndependentGrep(View, shape);
    EXPECT_FALSE(shape); // it belongs to no instance
    ofInstance->SetOwnerElement(instance);
    ofInstance->UpdateModelViewGrepWithViewRangeIndependentGrep(View, shape);
    ASSERT_TRUE(shape);
    // The shape comes back in world coordinates. Mirroring flips Y, so the family's point (1, 2,
    // 0) ends up at Y = -2.
    const Vector3d expected = Vector3dUtils::TransformPoint(Vector3d(1, 2, 0), instance->ComputeFamilyToWorldMatrix());
    EXPECT_LT(Vector3dUtils::Distance(ObjectCast<IGraphicsPoint>(shape->GetChild(0))->GetPosition(), expected), 1e-9);
    EXPECT_NEAR(expected.GetY(), -2, 1e-9);
    // The variable still holds the plan shape, so the update has to clear it for the 3D view, not
    // merely leave it alone.
    ofInstance->UpdateModelViewGrepWithViewRangeIndependentGrep(view3d, shape);
    EXPECT_FALSE(shape);
}
