// What it costs to widen one duct of a large network, and the memory of one more tee.
#include <array>

#include "Measure.h"
#include "Support/DuctDocument.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Stairs of ducts. Each step has three taps with their branches, and ends in elbows: with both ducts behind them, ten neighbours.
    double MeasureWidening(int elementCount)
    {
        // Two main ducts, two elbows, three taps and three branches. So 20 elements make 2 steps
        // and 20,000 make 2,000; only the first step has one elbow less.
        constexpr int ElementsOfStep = 10;
        sample::DuctDocument document;
        std::vector<Duct*> ducts; // along X and along Y in turn
        Vector3d corner;
        for (int step = 0; step < elementCount / ElementsOfStep; ++step)
            document.Change([&] {
                for (const Vector3d& way : {Vector3d(6000, 0, 0), Vector3d(0, 6000, 0)})
                {
                    ducts.push_back(Duct::Create(document.MakeRectangular(corner, corner + way)));
                    // Joins the end of the duct before to the start of the new one. The very first
                    // duct has none before it.
                    if (ducts.size() > 1)
                        TavoFittingUtils::NewElbowFitting(GetConnector(ducts[ducts.size() - 2], 1), GetConnector(ducts.back(), 0));
                    corner = corner + way;
                }
                // The duct along X of this step, as the one along Y was added last.
                Duct* const main = ducts[ducts.size() - 2];
                for (const double place : {2000., 3000., 4000.})
                {
                    // Counted back from the duct's end by its drawn length: with the end at X =
                    // 6000, the feet lie at 2000, 3000 and 4000.
                    const Vector3d foot = Vector3d(main->GetEndPoint().GetX() - 6000 + place, main->GetEndPoint().GetY(), 0);
                    Duct* const branch = Duct::Create(document.MakeRectangular(foot + Vector3d(0, 0, 300), foot + Vector3d(0, 0, 2000), 200, 200));
                    DuctFittingInput input;
                    input.Document = document;
                    input.InstanceTypeId = document.FittingTypes.Rectangular.at(FittingPartType::Tap);
                    input.AssociatedPlaneId = document.LevelId;
                    input.CategoryUid = TavoCategoryUniIdentities::BICU_HVAC_DUCT_FITTING;
                    input.Position = foot;
                    IMepFitting* const tap = IDuctFitting::Create(input);
                    tap->Regenerate();
                    // The main duct isn't cut for a tap: it gets one more connector at the foot,
                    // so the same duct serves all three.
                    GetConnector(tap, 0)->ConnectTo(main->AddCurveConnector(foot));
                    GetConnector(tap, 1)->ConnectTo(GetConnector(branch, 0));
                }
            });
        // Rounds the middle down to an even index, where the ducts along X with the taps are. Of 4
        // ducts it takes index 2, which has an elbow and a duct on either side.
        Duct& duct = *ducts[ducts.size() / 2 / 2 * 2];
        document.Change([&] { duct.SetHorizontalAlignment(HorizontalAlignment::Left); });
        return MeasureSeconds([&] { document.Change([&] { duct.SetWidth(duct.GetWidth() == 400 ? 500 : 400); }); });
    }

    // Draws all ducts before measuring, so that only the tees and what joining them changes are
    // counted.
    double MeasureTeeMemory()
    {
        constexpr int Count = 1000;
        sample::DuctDocument document;
        std::vector<std::array<Duct*, 3>> joined;
        document.Change([&] {
            // One set of ducts more than Count, since the first is joined before the measurement
            // and pays for what is made only once.
            for (int i = 0; i <= Count; ++i)
            {
                const Vector3d middle(0, 5000. * i, 0);
                std::array<Duct*, 3>& ducts = joined.emplace_back();
                // To the west, east and north, each starting in the middle, so connector 0 of all
                // three meets there.
                std::ranges::transform(std::array{-Vector3d::UnitX, Vector3d::UnitX, Vector3d::UnitY}, ducts.begin(), [&](const Vector3d& way) {
                    return Duct::Create(document.MakeRectangular(middle, middle + way * 2000));
                });
            }
        });
        // Joins the sets from `first` up to but without `last`: join(1, Count + 1) makes exactly
        // the 1,000 tees that the memory is divided by.
        const auto join = [&](int first, int last) {
            document.Change([&] {
                for (int i = first; i < last; ++i)
                    TavoFittingUtils::NewTeeFitting(GetConnector(joined[i][0], 0), GetConnector(joined[i][1], 0), GetConnector(joined[i][2], 0));
            });
        };
        document->GetRelatedElementIds(document.LevelId); // from now on it is known what each duct refers to
        join(0, 1);
        return MeasureMemory(document, Count, [&] { join(1, Count + 1); });
    }
} // namespace

int main()
{
    ReportMemory("duct tee", MeasureTeeMemory());
    const double small = MeasureWidening(20);
    return ReportRatio("Widening a duct with ten neighbours in a network of 20,000 elements against 20", MeasureWidening(20000), small, 1.5) ? 0 : 1;
}
