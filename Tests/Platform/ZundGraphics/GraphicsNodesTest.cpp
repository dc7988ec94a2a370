/*
 * Checks the tree of graphics nodes that elements show: storing and copying, bounding boxes,
 * transforms, the ids a tree refers to, and shapes that are shared or shown by reference. Small
 * helpers build bodies, arcs and elements, and two trees are compared through the text of their
 * stored form. References are resolved through the document, so those tests first make elements in
 * one and change them within sample::Change. The last test covers graphics styles, which are read
 * and written back as copies of their data.
 */
#include <gtest/gtest.h>

#include "Platform/ZundModel/SampleObjects.h"
#include "ZundDatabase/NdbText.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Categories.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace
{
    // The body has one corner at the origin and extends from there along the positive axes.
    OwnerPtr<IGraphicsBRepBody> MakeCuboid(const Vector3d& size)
    {
        return IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(Coordinate3d(), size));
    }

    // Runs from (15, 0, 0) to (10, 5, 0) around (10, 0, 0). Several tests derive their expected
    // numbers from these points.
    OwnerPtr<IGraphicsArc> MakeQuarter()
    {
        return IGraphicsArc::CreateByCenterAndRadius(Vector3d(10, 0, 0), Vector3d::UnitX, Vector3d::UnitY, 5, 0, Constants::MATH_PI_2, true);
    }

    // Makes whole trees comparable as strings. A difference shows up here if it is part of what is
    // saved.
    std::string ToText(const NdbObject& object)
    {
        std::string text;
        EXPECT_TRUE(NdbTextWriter().Write(NdbObjectUtils::Save(object), text));
        return text;
    }

    // ASSERT_TRUE leaves this helper alone when there is no box; the calling test goes on.
    void ExpectBox(const IGraphicsNode& node, const Vector3d& min, const Vector3d& max)
    {
        Box3d box;
        ASSERT_TRUE(node.GetBox(box));
        EXPECT_LT(Vector3dUtils::Distance(box.GetMinPoint(), min), 1e-9) << box.GetMinPoint().GetX() << " " << box.GetMinPoint().GetY();
        EXPECT_LT(Vector3dUtils::Distance(box.GetMaxPoint(), max), 1e-9) << box.GetMaxPoint().GetX() << " " << box.GetMaxPoint().GetY();
    }

    // The document takes the element, and the pointer returned is for looking at it. Call it
    // inside a change, as the tests below do.
    IElement* AddHolder(IDocument& document, OwnerPtr<IGraphicsElementShape> shape)
    {
        return IPureGraphicsElement::Create(&document, std::move(shape), OrdinaryElement);
    }
} // namespace

TEST(GraphicsNodes, AWholeTreeIsStoredAndCopied)
{
    const auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Symbol);
    shape->SetElementId(ElementId(5));
    shape->SetBox(Box3d(Vector3d(0, 0, 0), Vector3d(1, 2, 3)));
    auto body = MakeCuboid(Vector3d(1, 2, 3));
    // Edges and faces get values of their own because a body could be rebuilt from its geometry
    // and lose them. Edge 11 is the last of twelve, and edge 10 is left alone to show that the
    // value does not spread.
    body->GetEdge(11)->SetGraphicsNodeId(GraphicsNodeId(300001));
    body->GetFace(1)->SetDisplayState(GraphicsDisplayState::Hidden);
    body->SetVisibilityFilter(IGraphicsNodeVisibilityFilter::Create(static_cast<uint32_t>(VisibilityType::Fine)));
    body->SetTagGuid(FamilyElementCenterLineGuid);
    shape->AddChild(std::move(body));
    auto group = IGraphicsNodeGroup::Create();
    group->AddChild(MakeQuarter());
    // A line without length and, further down, a missing child are odd content that saving and
    // copying have to survive.
    group->AddChild(IGraphicsLine::Create(Vector3d::Zero, Vector3d::Zero));
    group->AddChild(IGraphicsText::Create(L"", Vector3d::UnitX, Vector3d::UnitY, Vector3d::UnitZ, 2.5f, L"DN100", AnchorAlignmentType::Center, 1));
    group->AddChild(IGraphicsPoint::Create(Vector3d(7, 8, 9)));
    group->AddChild(IGraphicsElementShapeReference::Create(ElementId(9), Matrix4d::MakeTranslate(Vector3d::UnitZ)));
    shape->AddChild(std::move(group));
    shape->AddChild(nullptr);

    const auto loaded = OwnerCast<IGraphicsElementShape>(NdbObjectUtils::Load(NdbObjectUtils::Save(*shape)));
    const auto copy = shape->Clone();
    ASSERT_TRUE(loaded && copy);
    // Comparing text covers the stored fields of the whole tree. The checks after it look at
    // single values, which would be missed if saving itself left them out.
    EXPECT_EQ(ToText(*loaded), ToText(*shape));
    EXPECT_EQ(ToText(*copy), ToText(*shape));

    const auto* const loadedBody = ObjectCast<IGraphicsBRepBody>(loaded->GetChild(0));
    ASSERT_TRUE(loadedBody && loadedBody->GetVisibilityFilter());
    EXPECT_EQ(loadedBody->GetEdge(11)->GetGraphicsNodeId(), GraphicsNodeId(300001));
    EXPECT_EQ(loadedBody->GetEdge(10)->GetGraphicsNodeId(), GraphicsNodeId());
    EXPECT_EQ(loadedBody->GetFace(1)->GetDisplayState(), GraphicsDisplayState::Hidden);
    EXPECT_EQ(loadedBody->GetTagGuid(), FamilyElementCenterLineGuid);

    // Moves the group inside the copy. The tree loaded earlier serves as a record of the original
    // state, so a child shared between copy and original would show as a difference.
    copy->GetChild(1)->Transform(Matrix4d::MakeTranslate(Vector3d::UnitX));
    EXPECT_EQ(ToText(*loaded), ToText(*shape)); // a copy stands for itself
}

TEST(GraphicsNodes, BoxesAreExact)
{
    const double pi = Constants::MATH_PI;
    // A tray of height 50 and a pipe of radius 30, turned half a right angle in the plan.
    const auto tray = MakeCuboid(Vector3d(1000, 100, 50));
    tray->Transform(Matrix4d::MakeTranslate(Vector3d(0, 0, 2475)));
    ExpectBox(*tray, Vector3d(0, 0, 2475), Vector3d(1000, 100, 2525));
    const auto pipe = IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCylinder(Vector3d::Zero, Vector3d(1000, 0, 0), 30));
    pipe->Transform(Matrix4d::MakeRotate(Vector3d::Zero, Vector3d::UnitZ, pi / 4));
    // The pipe's end discs stand at right angles to its axis, so after the turn they reach 30 *
    // 0.707 = 21.2 to either side in x and y, but the full 30 in z. The far end is centred at
    // 707.1, which puts the corner at 728.3.
    const double reach = 30 * std::sqrt(0.5), end = 1000 * std::sqrt(0.5);
    ExpectBox(*pipe, Vector3d(-reach, -reach, -30), Vector3d(end + reach, end + reach, 30));

    const auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
    // Starts with content to show that a failing GetBox empties the box it is given and does not
    // leave old values behind.
    Box3d box(Vector3d::Zero, Vector3d::UnitX);
    EXPECT_FALSE(shape->GetBox(box));
    EXPECT_TRUE(box.IsEmpty());
    shape->AddChild(MakeQuarter());
    ExpectBox(*shape, Vector3d(10, 0, 0), Vector3d(15, 5, 0));

    // A box that was set counts for itself, and goes along; the nodes' own is still to be had.
    const double infinity = Constants::MATH_INFINITY;
    shape->SetBox(Box3d(Vector3d(0, 0, -infinity), Vector3d(1, 2, infinity)));
    // A quarter turn maps (x, y) to (-y, x), so y from 0 to 2 becomes x from -2 to 0. The infinite
    // heights must stay infinite, although zero times infinity in a plain matrix product would
    // give NaN.
    shape->Transform(Matrix4d::MakeRotate(Vector3d::Zero, Vector3d::UnitZ, pi / 2));
    ASSERT_TRUE(shape->GetBox(box));
    EXPECT_NEAR(box.GetMinPoint().GetX(), -2, 1e-9);
    EXPECT_EQ(box.GetMaxPoint().GetZ(), infinity);
    // Goes by the nodes and passes over the box that was set: the quarter reached x = 15, which
    // the turn made y = 15.
    EXPECT_NEAR(GraphicsNodeUtils::CalculateGraphicsNodeBoundingBox(nullptr, shape.get()).GetMaxPoint().GetY(), 15, 1e-9);
    // An empty box that was set still counts, so the shape reports none although it has a child.
    shape->SetBox(Box3d());
    EXPECT_FALSE(shape->GetBox(box));
}

TEST(GraphicsNodes, ATransformScalesRadiiAndTurnsTheSenseOfMirroredArcs)
{
    const auto group = IGraphicsNodeGroup::Create();
    group->AddChild(MakeQuarter());
    group->AddChild(IGraphicsText::Create(L"", Vector3d(1, 0, 0), Vector3d::UnitX, Vector3d::UnitZ, 3, L"a", AnchorAlignmentType::Default, 1));
    // The pointers stay owned by the group. They are used to watch what a transform of the parent
    // does to its children.
    auto* const arc = ObjectCast<IGraphicsArc>(group->GetChild(0));
    auto* const text = ObjectCast<IGraphicsText>(group->GetChild(1));
    EXPECT_TRUE(arc->IsCounterClockwise());
    // The left factor comes first: the arc's start goes from x = 15 to 30 and is then mirrored to
    // -30. The text goes from 1 to -2, but its height is not scaled.
    EXPECT_TRUE(group->Transform(Matrix4d::MakeScale(Vector3d::Zero, 2) * Matrix4d::MakeMirror(Vector3d::Zero, Vector3d::UnitX)));
    EXPECT_FALSE(arc->IsCounterClockwise());
    EXPECT_NEAR(arc->GetRadius(), 10, 1e-9);
    EXPECT_LT(Vector3dUtils::Distance(arc->GetStartPoint(), Vector3d(-30, 0, 0)), 1e-9);
    EXPECT_LT(Vector3dUtils::Distance(text->GetPosition(), Vector3d(-2, 0, 0)), 1e-9);
    EXPECT_EQ(text->GetHeight(), 3);

    // The centre is now (-20, 0, 0) and the arc keeps its angles, so the end point moves from
    // (-20, 10, 0) to (-20, 5, 0).
    arc->SetRadius(5);
    EXPECT_NEAR(arc->GetRadius(), 5, 1e-9);
    EXPECT_LT(Vector3dUtils::Distance(arc->GetEndPoint(), Vector3d(-20, 5, 0)), 1e-9);
}

TEST(GraphicsNodes, CurvesBecomeTheNodesOfTheirKind)
{
    // No curve gives no node, and the caller has to check for null.
    EXPECT_FALSE(IGraphicsCurve3d::Create(nullptr));
    const auto line = IGraphicsCurve3d::Create(ILine3d::Create(Vector3d::Zero, Vector3d::UnitX).get());
    EXPECT_TRUE(ObjectCast<IGraphicsLine>(line.get()));
    EXPECT_TRUE(ObjectCast<IGraphicsArc>(IGraphicsCurve3d::Create(MakeQuarter()->GetCurve()).get()));
    // Transforming the node moves the curve it hands out: the end goes from (1, 0, 0) to (1, 1,
    // 0).
    line->Transform(Matrix4d::MakeTranslate(Vector3d::UnitY));
    EXPECT_LT(Vector3dUtils::Distance(line->GetCurve()->GetEndPoint(), Vector3d(1, 1, 0)), 1e-9);
}

TEST(GraphicsNodes, EdgesAndFacesBelongToTheirBody)
{
    const auto cuboid = MakeCuboid(Vector3d(1, 1, 1));
    EXPECT_EQ(cuboid->GetEdgeCount(), 12);
    EXPECT_EQ(cuboid->GetFaceCount(), 6);
    // The children are the 12 edges followed by the 6 faces, so face 5 is child 12 + 5 = 17. An
    // index out of range gives null in each of the three getters.
    EXPECT_EQ(cuboid->GetChildrenCount(), 18);
    EXPECT_EQ(cuboid->GetChild(0), cuboid->GetEdge(0)); // the same node each time, edges first
    EXPECT_EQ(cuboid->GetChild(17), cuboid->GetFace(5));
    EXPECT_FALSE(cuboid->GetChild(18) || cuboid->GetEdge(12) || cuboid->GetEdge(-1) || cuboid->GetFace(6));
    // Whether an edge may be hidden depends on the body: edge 0 of a cuboid may not, edge 0 of a
    // cylinder may.
    EXPECT_FALSE(cuboid->GetEdge(0)->IsHideable());
    EXPECT_TRUE(IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCylinder(Vector3d::Zero, Vector3d::UnitX, 1))->GetEdge(0)->IsHideable());
}

TEST(GraphicsNodes, AShapeListsWhatItRefersTo)
{
    const auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
    shape->SetElementId(ElementId(99));
    shape->SetGraphicsStyleId(ElementId(7));
    shape->AddChild(IGraphicsPoint::Create(Vector3d::Zero));
    auto point = IGraphicsPoint::Create(Vector3d::Zero);
    point->SetGraphicsStyleId(ElementId(3));
    shape->AddChild(std::move(point));
    // The shape's own style comes first, then those of its children in order. A node without a
    // style contributes an invalid id, and the shape's own element id 99 is not listed.
    EXPECT_EQ(shape->GetReferencedElementIds(), (std::vector{ElementId(7), ElementId(), ElementId(3)}));
    shape->AddChild(IGraphicsElementShapeReference::Create(ElementId(4), Matrix4d()));
    std::set<ElementId> ids{ElementId(1)};
    // Adds to what the set already holds, leaves invalid ids out and includes the holder that a
    // reference points to.
    shape->CollectReferencedElementIds(ids);
    EXPECT_EQ(ids, (std::set{ElementId(1), ElementId(3), ElementId(4), ElementId(7)}));
    EXPECT_FALSE(IGraphicsElementShapeReference::Create(ElementId(), Matrix4d()));
}

TEST(SharedGraphicsShape, IsCopiedOnlyWhenItIsWritten)
{
    // A visitor that may change the ids it passes. With Step at 0 it writes back the same values,
    // which lets the test tell a mere visit from a real change.
    struct Renumber final : NdbFieldVisitor
    {
        void VisitElementId(ElementId& id) override { id = id.IsValid() ? ElementId(id.GetValue() + Step) : id; }
        int Step = 0;
    } renumber;
    SharedGraphicsShape first;
    auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
    shape->SetElementId(ElementId(1));
    shape->AddChild(IGraphicsElementShapeReference::Create(ElementId(2), Matrix4d()));
    first.Set(std::move(shape), nullptr);
    SharedGraphicsShape second = first;
    NdbField<SharedGraphicsShape>::Visit(second, renumber);
    // Both still point to the same shape, since the visit changed nothing. A copy made for each
    // visit would give up the sharing.
    EXPECT_EQ(first.Get(), second.Get());

    renumber.Step = 10;
    // Now the ids do change, so second gets a shape of its own with 1 turned into 11 and 2 into
    // 12, while first keeps the old one.
    NdbField<SharedGraphicsShape>::Visit(second, renumber);
    EXPECT_EQ(first.Get()->GetElementId(), ElementId(1));
    EXPECT_EQ(second.Get()->GetElementId(), ElementId(11));
    EXPECT_EQ(ObjectCast<IGraphicsElementShapeReference>(second.Get()->GetChild(0))->GetHolderElementId(), ElementId(12));
}

TEST(SharedGraphicsShape, AReferenceShowsTheShapeOfItsHolder)
{
    IDocument* const document = IDocumentManager::Get()->NewDocument(false);
    // Filled in by the change below and owned by the document from then on.
    IElement *holder = nullptr, *user = nullptr;
    sample::Change(*document, [&] {
        auto body = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        body->AddChild(MakeCuboid(Vector3d(10, 10, 10)));
        holder = AddHolder(*document, std::move(body));
        auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        // The reference stores the holder's id and a matrix, so the holder must exist before its
        // id can be used here.
        shape->AddChild(IGraphicsElementShapeReference::Create(holder->GetElementId(), Matrix4d::MakeTranslate(Vector3d(100, 0, 0))));
        Box3d box;
        EXPECT_FALSE(shape->GetBox(box)); // it belongs to no document yet
        user = AddHolder(*document, std::move(shape));
    });
    // The holder's cuboid of 10 appears moved by 100 in x. A clone has to find the holder as well,
    // which the next line checks.
    ExpectBox(*user->GetElementModelShape()->GetGraphicsElementShape(), Vector3d(100, 0, 0), Vector3d(110, 10, 10));
    ExpectBox(*user->GetElementModelShape()->CloneGraphicsElementShape(), Vector3d(100, 0, 0), Vector3d(110, 10, 10));
    // The relation runs from the shown element to the one that shows it, so a change to the holder
    // can be traced to its users.
    EXPECT_TRUE(document->GetRelatedElementIds(holder->GetElementId()).contains(user->GetElementId()));

    IElement* loaded = nullptr;
    // What is saved is the reference and not the cuboid. It can be followed again once the loaded
    // element has been added to the document.
    sample::Change(*document, [&] { loaded = document->AddElement(OwnerCast<IElement>(NdbObjectUtils::Load(NdbObjectUtils::Save(*user))), OrdinaryElement); });
    ExpectBox(*loaded->GetElementModelShape()->GetGraphicsElementShape(), Vector3d(100, 0, 0), Vector3d(110, 10, 10));

    // A damaged document may hold shapes that show each other.
    sample::Change(*document, [&] {
        auto circle = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        // The user already shows the holder, so this closes a ring. Looking for the box has to
        // come to an end and report that there is none.
        circle->AddChild(IGraphicsElementShapeReference::Create(user->GetElementId(), Matrix4d()));
        holder->GetElementModelShape()->SetGraphicsElementShape(std::move(circle));
    });
    Box3d box;
    EXPECT_FALSE(user->GetElementModelShape()->GetGraphicsElementShape()->GetBox(box));
}

TEST(GraphicsStyle, ANewDocumentHasOneForViewports)
{
    IDocument* const document = IDocumentManager::Get()->NewDocument(false);
    const ElementId id = document->GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(BuiltInCategoryUniIdentities::BICU_DRAWING_VIEWPORT);
    IGraphicsStyle* const style = ObjectCast<IGraphicsStyle>(document->GetElement(id));
    ASSERT_TRUE(style);
    // Two categories are involved: the one the style applies to and the one of the style element
    // itself.
    EXPECT_EQ(ObjectCast<GStyleElement>(style)->GetCategoryUid(), BuiltInCategoryUniIdentities::BICU_DRAWING_VIEWPORT);
    EXPECT_EQ(style->GetBasicInformation()->GetCategoryUid(), BuiltInCategoryUniIdentities::BICU_STYLE_ELEMENT);

    // This is a copy, so changing it leaves the style as it was until SetGraphicsStyleData runs
    // inside a change. That also makes the new values a single step for Undo.
    const auto data = style->GetGraphicsStyleData();
    data->SetColor(Color::Red).SetNumber(0.5);
    data->SetViewportSetting(2);
    EXPECT_EQ(style->GetGraphicsStyleData()->GetColor(), Color::Gray); // until it is written back
    sample::Change(*document, [&] { style->SetGraphicsStyleData(*data); });
    EXPECT_EQ(style->GetGraphicsStyleData()->GetColor(), Color::Red);
    EXPECT_EQ(style->GetGraphicsStyleData()->GetViewportSetting(), 2);
    UndoRedoUtils::Undo(document);
    EXPECT_EQ(style->GetGraphicsStyleData()->GetColor(), Color::Gray);
}
