// What it costs to widen one cable tray of a large network, and how much more memory a ladder takes than a channel.
#include "Measure.h"
#include "Support/CableTrayDocument.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Two runs side by side with trays across, joined by tees. A tray across has ten neighbours: its tees, the four trays of the runs
    // there, and the tees at their other ends.
    double MeasureWidening(int elementCount)
    {
        constexpr int ElementsOfStep = 5;
        sample::CableTrayDocument document;
        std::vector<CableTray*> across;
        CableTray* ends[2] = {};
        for (int step = 0; step < elementCount / ElementsOfStep; ++step)
            document.Change([&] {
                const double y = 3000.0 * step;
                across.push_back(CableTray::Create(document.MakeChannel({0, y, 0}, {4000, y, 0})));
                for (const int side : {0, 1})
                {
                    CableTray* const next = CableTray::Create(document.MakeChannel({4000.0 * side, y, 0}, {4000.0 * side, y + 3000, 0}));
                    if (ends[side])
                        TavoFittingUtils::NewTeeFitting(GetConnector(ends[side], 1), GetConnector(next, 0), GetConnector(across.back(), side));
                    ends[side] = next;
                }
            });
        CableTray& tray = *across[across.size() / 2];
        document.Change([&] { tray.SetHorizontalAlignment(HorizontalAlignment::Left); });
        return MeasureSeconds([&] { document.Change([&] { tray.SetWidth(tray.GetWidth() == 200 ? 300 : 200); }); });
    }

    // Of one more tray of a length of its own.
    double MeasureTrayMemory(bool isLadder)
    {
        constexpr int Count = 200;
        sample::CableTrayDocument document;
        const auto draw = [&](int count) {
            document.Change([&] {
                for (int i = 0; i < count; ++i)
                {
                    const Vector3d start(0, 500.0 * i, 0);
                    const Vector3d end = start + Vector3d(30000 + i, 0, 0);
                    CableTray::Create(isLadder ? document.MakeLadder(start, end) : document.MakeChannel(start, end));
                }
            });
        };
        draw(1);
        return MeasureMemory(document, Count, [&] { draw(Count); });
    }
} // namespace

int main()
{
    const double small = MeasureWidening(20);
    const bool isFast = ReportRatio("Widening a cable tray with ten neighbours in a network of 20,000 elements against 20", MeasureWidening(20000), small, 1.5);
    const double channel = MeasureTrayMemory(false);
    return ReportRatio("Memory of one more ladder of 30 m against a channel", MeasureTrayMemory(true), channel, 20) && isFast ? 0 : 1;
}
