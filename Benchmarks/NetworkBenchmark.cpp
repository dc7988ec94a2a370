// What dragging a pipe costs whose ten neighbours follow: the same in a large network as in a small one.
#include "Measure.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallNetwork.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace
{
    constexpr double Step = 2000;
    const Vector3d East(1, 0, 0), North(0, 1, 0);

    // A ladder that leads east. Every third rung goes on past both rails, to a cap. Of those the middle one is dragged to the east:
    // both its crosses, the pipes beyond them and their caps go along, and the four pipes of the rails are stretched.
    double MeasureDrag(int elementCount)
    {
        const ProjectDocument document;
        sample::SmallNetwork network(document);
        const int rungCount = elementCount / 19 * 3;
        const int draggedRung = rungCount / 6 * 3 + 1;
        const IElement* dragged = nullptr;
        for (int i = 0; i < rungCount; ++i)
        {
            const Vector3d south = East * (i * Step);
            const IElement* const rung = network.AddCurve(south + North * 50, south + North * (Step - 50));
            for (const Vector3d& outwards : {-North, North})
            {
                const Vector3d corner = outwards.GetY() < 0 ? south : south + North * Step;
                if (i + 1 < rungCount)
                    network.AddCurve(corner + East * 50, corner + East * (Step - 50));
                std::vector<Vector3d> directions{-East, East, -outwards};
                if (i % 3 == 1)
                {
                    directions.push_back(outwards);
                    network.AddCurve(corner + outwards * 50, corner + outwards * (Step - 50));
                    network.AddFitting(tavo::FittingPartType::Cap, corner + outwards * Step, {-outwards});
                }
                network.AddFitting(directions.size() == 3 ? tavo::FittingPartType::Tee : tavo::FittingPartType::Cross, corner, directions);
            }
            if (i == draggedRung)
                dragged = rung;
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
