// What dragging a pipe costs whose neighbours follow: the same in a large network as in a small one.
#include "Measure.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallNetwork.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace
{
    constexpr double Step = 2000;

    // Stairs of pipes and elbows, to the east and to the north in turn. One to the north in the middle is dragged to the east.
    double MeasureDrag(int elementCount)
    {
        const ProjectDocument document;
        sample::SmallNetwork network(document);
        const IElement* dragged = nullptr;
        for (int i = 0; i < elementCount / 4; ++i)
        {
            const Vector3d corner(i * Step, i * Step, 0);
            const Vector3d next = corner + Vector3d(Step, 0, 0);
            network.AddFitting(tavo::FittingPartType::Elbow, corner, {Vector3d(0, -1, 0), Vector3d(1, 0, 0)});
            network.AddCurve(corner + Vector3d(50, 0, 0), next - Vector3d(50, 0, 0));
            network.AddFitting(tavo::FittingPartType::Elbow, next, {Vector3d(-1, 0, 0), Vector3d(0, 1, 0)});
            const IElement* const north = network.AddCurve(next + Vector3d(0, 50, 0), next + Vector3d(0, Step - 50, 0));
            if (i == elementCount / 8)
                dragged = north;
        }
        network.Join();
        IUserTransaction::Create(document, L"Draws them", true)->Commit();

        double direction = 1;
        return MeasureSeconds([&] {
            const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(document, L"Drag", true);
            dragged->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({direction * 100, 0, 0}));
            direction = -direction;
            transaction->Commit();
        });
    }
} // namespace

int main()
{
    const double small = MeasureDrag(20);
    const double large = MeasureDrag(20000);
    return ReportRatio("Dragging one pipe in a network of 20,000 elements against 20", large, small, 1.5) ? 0 : 1;
}
