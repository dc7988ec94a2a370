/*
 * Checks what the view helpers tell about a view's kind and work level, and how a body is found in
 * nested graphics. The work level is reached through the view's work plane, and the body through a
 * reference to another element's shape, whose transform must end up in the result.
 */
#include "RukView/ModelViewUtils.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/Near.h"
#include "ZundGeometry/Body.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;

TEST(ModelViewUtils, AViewKnowsItsKindAndItsWorkLevel)
{
    IDocument document;
    const ruk::ILevel* const level = ruk::ILevel::Create(&document, L"2F", 3000);
    IModelView* const plan = IModelView::Create(&document, IModelView::PlanViewType);
    IModelView* const space = IModelView::Create(&document, IModelView::View3DViewType);
    EXPECT_TRUE(ruk::DrelModelViewUtil::IsPlanOrCeilingView(plan));
    EXPECT_FALSE(ruk::DrelModelViewUtil::IsPlanOrCeilingView(space));
    // Without a work plane there is no level to name, so the id is invalid.
    EXPECT_FALSE(ruk::DrelModelViewUtil::GetWorkLevelId(plan).IsValid());
    plan->SetWorkPlaneId(IWorkPlane::Create(&document, level->GetElementId())->GetElementId());
    EXPECT_EQ(ruk::DrelModelViewUtil::GetWorkLevelId(plan), level->GetElementId());

    EXPECT_EQ(ruk::IModelViewEntity::GetModelViewEntity(plan)->GetViewType(), IModelView::PlanViewType);
    // A view made from an empty text instead of a view type has no entity.
    EXPECT_FALSE(ruk::IModelViewEntity::GetModelViewEntity(IModelView::Create(&document, L"")));
}

TEST(ModelViewUtils, FindsTheFirstSolidBehindReferencesWhereItIsDrawn)
{
    IDocument document;
    auto group = IGraphicsNodeGroup::Create();
    // The line stands before the cuboid, so the search has to pass over a child that is no body
    // and go down into the group.
    group->AddChild(IGraphicsLine::Create(Vector3d(), Vector3d(0, 0, 1)));
    group->AddChild(IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(Coordinate3d(), Vector3d(10, 20, 30))));
    auto shared = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
    shared->AddChild(std::move(group));
    const IElement* const holder = IPureGraphicsElement::Create(&document, std::move(shared), OrdinaryElement);

    const auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
    EXPECT_FALSE(ruk::GraphicsNodeUtils::GetGRepBody(&document, shape.get()));
    // The shape holds only the holder's id and a shift by 100 along X. The cuboid from 0 to 10
    // must therefore be found from 100 to 110, with Y and Z unchanged.
    shape->AddChild(IGraphicsElementShapeReference::Create(holder->GetElementId(), Matrix4d::MakeTranslate(Vector3d(100, 0, 0))));
    const auto body = ruk::GraphicsNodeUtils::GetGRepBody(&document, shape.get());
    ASSERT_TRUE(body);
    EXPECT_TRUE(IsNear(body->GetBody()->GetBox(Matrix4d()), Box3d(Vector3d(100, 0, 0), Vector3d(110, 20, 30))));
}
