// What wires cost in large buildings: dragging one lamp, and reading the panel of one wire.
#include "Measure.h"
#include "Support/WireNetwork.h"

using namespace zund;
using namespace tavo;

namespace
{
    struct Times
    {
        double Move = 0;
        double Panel = 0;
    };

    // Lamps in rows of ten, each wired to the one before it, and the first to a board.
    Times Measure(int count)
    {
        sample::WireNetwork network;
        IElement* lamp = nullptr;
        const Wire* wire = nullptr;
        for (int i = 0; i < count; ++i)
        {
            IElement* const previous = i % 10 == 0 ? network.AddBoard({0, i * 300.0, 1500}) : lamp;
            lamp = network.AddLamp({(i % 10 + 1) * 2000.0, i / 10 * 3000.0, 2800});
            wire = network.AddWire(previous, {}, lamp);
        }
        std::vector<int> ids;
        const IElementParametersCustomizer& panel = *wire->GetElement()->GetElementParameters()->GetElementParametersCustomizer();
        panel.ReportParameterDefinitions(&ids);
        double distance = 100;
        return {MeasureSeconds([&] { network.Move({lamp}, {distance = -distance, 0, 0}); }), MeasureSeconds([&] {
                    for (const int id : ids)
                        panel.GetNativeParameter(id);
                })};
    }
} // namespace

int main()
{
    const Times few = Measure(20);
    const Times many = Measure(10000);
    const bool isMoveGood = ReportRatio("Moving one lamp among 10,000 wired lamps against 20", many.Move, few.Move, 1.5);
    return ReportRatio("Reading the panel of one wire among 10,000 against 20", many.Panel, few.Panel, 1.5) && isMoveGood ? 0 : 1;
}
