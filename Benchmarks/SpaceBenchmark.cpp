// What rooms cost: moving a wall concerns the two spaces beside it alone, and a region is found among many walls by those near
// each other.
#include <random>

#include "Measure.h"
#include "Support/SpaceDocument.h"
#include "TavoModelInterface/SpaceUtils.h"
#include "ZundEdit/MoveUtils.h"

using namespace zund;

namespace
{
    constexpr double Width = 5000, Depth = 4000;

    // Rooms in rows. Each has walls in the south, the north and the east, and in the west the last one's; three new walls for each, and one for each row.
    std::vector<std::vector<ElementId>> DrawWalls(const sample::SpaceDocument& document, int roomsInRow, int rowCount)
    {
        std::vector<std::vector<ElementId>> walls;
        for (int i = 0; i < roomsInRow * rowCount; ++i)
        {
            const double x = i % roomsInRow * Width, y = i / roomsInRow * Depth;
            if (i % roomsInRow == 0)
                walls.push_back({document.AddWall(x, y, 200, Depth)->GetElementId()});
            else
                walls.push_back({walls.back().back()});
            for (const IElement* const wall :
                 {document.AddWall(x, y, Width, 200), document.AddWall(x, y + Depth - 200, Width, 200), document.AddWall(x + Width, y, 200, Depth)})
                walls.back().push_back(wall->GetElementId());
        }
        return walls;
    }

    constexpr int RoomsInRow = 20;

    // With a space in each.
    std::vector<std::vector<ElementId>> DrawRooms(const sample::SpaceDocument& document, int rowCount)
    {
        std::vector<std::vector<ElementId>> walls;
        document.Change([&] {
            walls = DrawWalls(document, RoomsInRow, rowCount);
            for (int i = 0; i < RoomsInRow * rowCount; ++i)
                tavo::Space::Create(
                    document.MakeInput(walls[static_cast<size_t>(i)], {i % RoomsInRow * Width + Width / 2, i / RoomsInRow * Depth + Depth / 2, 0}));
        });
        return walls;
    }

    double MeasureMove(int rowCount)
    {
        const sample::SpaceDocument document;
        const ElementId moved = DrawRooms(document, rowCount)[10].front();
        double direction = 1;
        return MeasureSeconds([&] {
            document.Change([&] { MoveUtils::MoveElement(document->GetElement(moved), {direction * 100, 0, 0}, nullptr); });
            direction = -direction;
        });
    }

    double MeasureSearch(int roomsInRow, int rowCount)
    {
        const sample::SpaceDocument document;
        std::set<ElementId> ids;
        document.Change([&] {
            for (const std::vector<ElementId>& walls : DrawWalls(document, roomsInRow, rowCount))
                ids.insert(walls.begin(), walls.end());
        });
        // Named in another order each time: the processor would learn a small storey by heart.
        std::vector<std::vector<ElementId>> orders(50, {ids.begin(), ids.end()});
        std::minstd_rand random;
        for (std::vector<ElementId>& order : orders)
            std::ranges::shuffle(order, random);
        size_t next = 0;
        return MeasureSeconds([&] {
            benchmark::DoNotOptimize(tavo::SpaceUtils::ComputeSpaceRegion(document, orders[next], {Width / 2, Depth / 2, 0}));
            next = (next + 1) % orders.size();
        });
    }
} // namespace

int main()
{
    const double smallMove = MeasureMove(1), smallSearch = MeasureSearch(4, 3);
    const sample::SpaceDocument document;
    ReportMemory("room with its walls", MeasureMemory(document, 100 * RoomsInRow, [&] { DrawRooms(document, 100); }));
    const bool isMoveQuick = ReportRatio("Moving a wall between two of 2,000 spaces against 20", MeasureMove(100), smallMove, 1.5);
    return ReportRatio("Finding a region among 400 references against 40", MeasureSearch(13, 10), smallSearch, 15) && isMoveQuick ? 0 : 1;
}
