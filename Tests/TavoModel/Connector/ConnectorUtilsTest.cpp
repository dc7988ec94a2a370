/*
 * Checks two lookups that depend on where something is seen from or stands. The first turns the
 * type and direction of a view into the key under which families keep data for views. The second
 * goes through a link to an element of another document and adds the transform of the link to its
 * connector points.
 */
#include "TavoModelInterface/ConnectorUtils.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;
using namespace tavo;

TEST(ConnectorUtilsTest, TheKeyOfAViewTellsFromWhereItLooks)
{
    ProjectDocument document;
    const auto getKey = [&](const wchar_t* viewType, const Vector3d& towardsViewer = Vector3d::UnitZ) {
        IModelView* const view = IModelView::Create(document, viewType);
        // Only views seen from the side are turned. With the default direction, which points up,
        // the view keeps the directions it was created with.
        if (towardsViewer.GetZ() == 0)
            view->SetDirections(Vector3d::UnitZ.Cross(towardsViewer), Vector3d::UnitZ, towardsViewer);
        return ConnectorUtils::GetModelViewUserDataIdInFamily(view);
    };
    EXPECT_EQ(getKey(IModelView::PlanViewType), L"BMVI_BaseLevel");
    EXPECT_EQ(getKey(IModelView::CeilingViewType), L"BMVI_BaseLevel");
    // The vector points to the viewer, so someone standing at -Y looks at the front.
    EXPECT_EQ(getKey(IModelView::ElevationViewType, -Vector3d::UnitY), L"BMVI_Front");
    EXPECT_EQ(getKey(IModelView::ElevationViewType, Vector3d::UnitY), L"BMVI_Back");
    EXPECT_EQ(getKey(IModelView::ElevationViewType, -Vector3d::UnitX), L"BMVI_Left");
    EXPECT_EQ(getKey(IModelView::ElevationViewType, Vector3d::UnitX), L"BMVI_Right");
    // A 3D view has no key, and neither has a missing view.
    EXPECT_EQ(getKey(IModelView::View3DViewType), L"");
    EXPECT_EQ(ConnectorUtils::GetModelViewUserDataIdInFamily(nullptr), L"");
}

TEST(ConnectorUtilsTest, AProxyHasTheConnectorsOfItsElementWhereTheLinkStands)
{
    ProjectDocument document;
    ProjectDocument linked;
    const ElementId levelId = ruk::ILevel::Create(linked, L"1F", 0)->GetElementId();
    IElement* const curve = sample::SmallCurve::Create(linked, levelId, Vector3d(), Vector3d(1000, 0, 0))->GetElement();
    ILinkDocumentElement* const link = ILinkDocumentElement::Create(document, ILinkDocumentType::Create(document, L"linked"), linked);
    link->SetLinkTransform(Matrix4d::MakeTranslate(Vector3d(0, 5000, 0)));
    IElement* const proxy = ILinkElementProxy::Create(link, curve->GetElementId());

    const std::vector<IConnector*> connectors = ConnectorUtils::GetAllConnectors(proxy);
    // The very same connectors, not copies, so their own coordinates are still those in the linked
    // document.
    EXPECT_EQ(connectors, ConnectorUtils::GetAllConnectors(curve));
    // The end at (1000, 0, 0) is moved by the link's (0, 5000, 0).
    EXPECT_TRUE(IsNear(ConnectorUtils::GetLinkedConnectorPoint(connectors.at(1), ObjectCast<ILinkElementProxy>(proxy)), Vector3d(1000, 5000, 0)));
}
