// Where fittings are drawn as symbols: they keep their size on the sheet, and the pipes reach them.
#include <gtest/gtest.h>

#include <algorithm>

#include "Support/PipeNetwork.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // The ends of all lines and arcs that the view shows of the element.
    std::vector<Vector3d> GetDrawnEnds(const IModelView& view, const IElement& element)
    {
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

    double GetGap(const std::vector<Vector3d>& first, const std::vector<Vector3d>& second)
    {
        double gap = Constants::MATH_INFINITY;
        for (const Vector3d& a : first)
            for (const Vector3d& b : second)
                gap = std::min(gap, Vector3dUtils::Distance(a, b));
        return gap;
    }
} // namespace

TEST(PlanSymbols, KeepTheirSizeOnTheSheetAndStayJoined)
{
    sample::PipeNetwork network;
    Pipe* const west = network.AddPipe({0, -3000, 0}, {0, 0, 0});
    Pipe* const main = network.AddPipe({0, 0, 0}, {3000, 0, 0});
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
    ASSERT_EQ(network.GetFittings().size(), 6u);

    std::vector<ElementId> ids;
    for (const IElement* const element : network->GetAllElements())
        if (!ConnectorUtils::GetAllConnectors(element).empty())
            ids.push_back(element->GetElementId());
    for (const int detailLevel : {0, 1, 2})
        for (const double scale : {0.01, 0.02, 0.005})
        {
            SCOPED_TRACE(testing::Message() << "detail " << detailLevel << ", scale " << scale);
            IModelView* view = nullptr;
            network.Change([&] {
                view = IModelView::Create(network, IModelView::PlanViewType, L"1F");
                view->SetWorkPlaneId(IWorkPlane::Create(network, network.LevelId)->GetElementId());
                view->SetDetailLevel(detailLevel);
                view->SetViewScale(scale);
            });
            view->UpdateViewSpecificShapes(ids);
            for (const ElementId& id : ids)
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(std::as_const(*network).GetElement(id)))
                {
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
            EXPECT_NEAR(box.GetMaxPoint().GetX() - box.GetMinPoint().GetX(), detailLevel == 2 ? 150 : 1.5 / scale, 0.01);
        }
}
