/*
 * Finds the region round a point from loose lines and arcs that may cross, overlap or end
 * anywhere. RegionFinder cuts the curves where they meet, joins nearly equal points into numbered
 * corners and makes pieces between them. Both sides of the pieces are then walked into loops,
 * pieces with one region on both sides are dropped, and the loops are walked again. The smallest
 * loop round the point becomes the outline, and what stands inside it becomes holes. Each step
 * reads the lists left by the one before, so their order is fixed. The result is a checked region
 * or empty.
 */
#include "ZundGeometry/PlanRegion.h"

#include <algorithm>
#include <span>
#include <tuple>
#include <unordered_map>

namespace zund
{
    namespace
    {
        // The points at which curves begin, end and cross. Those nearer than the tolerance are one.
        class Corners
        {
        public:
            // The tolerance must be above 0, since the size of the cells is derived from it.
            explicit Corners(double tolerance) : m_Tolerance(tolerance) {}

            int Find(const Vector2d& point) // adds it when there is none
            {
                const double x = point.GetX(), y = point.GetY();
                // Cells are a thousand tolerances wide, so this is mostly a single cell, and more
                // only near a border, where the neighbour may hold the same corner.
                for (int64_t column = GetCell(x - m_Tolerance); column <= GetCell(x + m_Tolerance); ++column)
                    for (int64_t row = GetCell(y - m_Tolerance); row <= GetCell(y + m_Tolerance); ++row)
                        for (auto [corner, end] = m_ByCell.equal_range(GetKey(column, row)); corner != end; ++corner)
                            if (Vector2dUtils::Distance(GetPoint(corner->second), point) <= m_Tolerance)
                                return corner->second;
                // The first point found stands for all later ones near it and does not move. Its
                // index is the corner's number.
                m_Points.push_back(point);
                m_ByCell.emplace(GetKey(GetCell(x), GetCell(y)), GetCount() - 1);
                return GetCount() - 1;
            }
            // The reference holds until Find adds another point, which may move the list.
            const Vector2d& GetPoint(int corner) const { return m_Points[static_cast<size_t>(corner)]; }
            int GetCount() const { return static_cast<int>(m_Points.size()); }

        private:
            // With a tolerance of 0.01 a cell is 10 wide, so 25 falls into cell 2 and -3 into cell
            // -1.
            int64_t GetCell(double coordinate) const { return static_cast<int64_t>(std::floor(coordinate / (m_Tolerance * 1000))); }
            // Different cells may share a key, such as (0, 1000003) and (1, 0). That costs only
            // time, because Find compares real distances.
            static int64_t GetKey(int64_t column, int64_t row) { return column * 1000003 + row; }

            double m_Tolerance;
            std::vector<Vector2d> m_Points;
            std::unordered_multimap<int64_t, int> m_ByCell;
        };

        struct Cut
        {
            // An index into m_Curves; the parameter below is the length along that curve.
            size_t Curve;
            double Parameter;
            int Corner;
        };

        // A stretch of a curve from one corner to the next.
        struct Piece
        {
            // Runs from the corner Start to the corner End, which are equal for a whole circle.
            PlanCurve Curve;
            int Start;
            int End;
        };

        double GetAngle(const Vector2d& direction)
        {
            return std::atan2(direction.GetY(), direction.GetX());
        }

        PlanCurve Reverse(PlanCurve curve)
        {
            std::swap(curve.Start, curve.End);
            // The old end becomes the start, so this must come before the sweep changes its sign:
            // 0° with 90° becomes 90° with -90°.
            curve.StartAngle += curve.Sweep;
            curve.Sweep = -curve.Sweep;
            return curve;
        }

        // An arc keeps its circle as nearly as its corners allow.
        PlanCurve MakeStretch(const PlanCurve& curve, const Vector2d& start, const Vector2d& end)
        {
            if (!curve.IsArc())
                return PlanCurve::MakeLine(start, end);
            const Vector2d middle = (start + end) * 0.5, chord = (end - start).Normalize(0), across(-chord.GetY(), chord.GetX());
            // Moves the centre onto the line that halves the new chord at a right angle. Both
            // corners are then equally far from it, though they may lie slightly off the old
            // circle.
            const Vector2d center = middle + across * across.Dot(curve.Center - middle);
            const double startAngle = GetAngle(start - center);
            // The direction of travel is taken from the old curve; the angles alone would not tell
            // the short way from the long one.
            return {start, end, center, Vector2dUtils::Distance(center, start), startAngle, GetSweep(startAngle, GetAngle(end - center), curve.Sweep > 0)};
        }

        class RegionFinder
        {
        public:
            // Corners join at twice the tolerance, since two positions that are each off by one
            // tolerance can lie two apart.
            RegionFinder(const std::vector<PlanCurve>& curves, double tolerance) : m_Curves(curves), m_Tolerance(tolerance), m_Corners(2 * tolerance)
            {
                // Written as a negation so that a length that is not a number is dropped as well.
                // The indices in the cuts refer to the list that remains.
                std::erase_if(m_Curves, [&](const PlanCurve& curve) { return !(curve.GetLength() > tolerance) || !std::isfinite(curve.GetLength()); });
            }

            std::vector<PlanLoop> Find(const Vector2d& point)
            {
                CutCurves();
                MakePieces();
                WalkLoops();
                // Dropping pieces renumbers the sides and changes which ones are neighbours at a
                // corner, so the loops must be walked afresh.
                if (DropLooseEnds())
                    WalkLoops();
                return PickRegion(point);
            }

        private:
            // Only curves that lie beside each other are asked whether they meet.
            void CutCurves()
            {
                std::vector<std::pair<PlanBox, size_t>> order;
                for (size_t i = 0; i < m_Curves.size(); ++i)
                {
                    // Each curve is cut at both ends, so it has at least two cuts even when it
                    // meets nothing.
                    m_Cuts.push_back({i, 0, m_Corners.Find(m_Curves[i].Start)});
                    m_Cuts.push_back({i, m_Curves[i].GetLength(), m_Corners.Find(m_Curves[i].End)});
                    order.emplace_back(PlanBox(), i).first.Merge(m_Curves[i]);
                }
                // Sorted by left edge, so the inner loop can stop at the first box that begins
                // beyond the right edge of this one. The index settles ties.
                std::ranges::sort(order, {}, [](const auto& entry) { return std::pair(entry.first.Left, entry.second); });
                for (size_t i = 0; i < order.size(); ++i)
                    for (size_t j = i + 1; j < order.size() && order[j].first.Left <= order[i].first.Right + m_Tolerance; ++j)
                        if (order[i].first.IsNear(order[j].first, m_Tolerance))
                            CutWhereTheyMeet(order[i].second, order[j].second);
            }
            // Crossings give both curves a cut at a common corner. Curves that overlap are cut at
            // each other's ends: lines from 0 to 10 and from 4 to 14 are cut at 4 and at 6 along
            // themselves. The shared stretch then exists twice, and MakePieces keeps one.
            void CutWhereTheyMeet(size_t first, size_t second)
            {
                m_Meetings.clear();
                if (!FindMeetings(m_Curves[first], m_Curves[second], m_Tolerance, m_Meetings))
                {
                    for (const auto& [onFirst, onSecond] : m_Meetings)
                    {
                        // Looked up once for both curves, so that they share the corner even if
                        // their computed points differ slightly.
                        const int corner = m_Corners.Find(m_Curves[first].GetPoint(onFirst));
                        m_Cuts.push_back({first, onFirst, corner});
                        m_Cuts.push_back({second, onSecond, corner});
                    }
                    return;
                }
                // They run along each other: each is cut where the other one ends.
                for (const auto& [cut, other] : {std::pair(first, second), std::pair(second, first)})
                    for (const Vector2d& end : {m_Curves[other].Start, m_Curves[other].End})
                        if (const double parameter = m_Curves[cut].GetParameter(end); parameter > 0 && parameter < m_Curves[cut].GetLength())
                            m_Cuts.push_back({cut, parameter, m_Corners.Find(end)});
            }

            void MakePieces()
            {
                std::unordered_multimap<int64_t, size_t> piecesByCorners;
                piecesByCorners.reserve(m_Cuts.size());
                // Brings the cuts of a curve together in order of length, so that two adjacent
                // entries bound a stretch.
                std::ranges::sort(m_Cuts, {}, [](const Cut& cut) { return std::tuple(cut.Curve, cut.Parameter, cut.Corner); });
                // Needs the sorted groups, and leaves them sorted.
                LetCirclesBeginWhereTheyMeetOthers();
                for (size_t i = 1; i < m_Cuts.size(); ++i)
                {
                    const auto& [index, from, start] = m_Cuts[i - 1];
                    const auto& [sameIndex, to, end] = m_Cuts[i];
                    // The last cut of one curve and the first of the next bound nothing.
                    if (index != sameIndex)
                        continue;
                    const PlanCurve& curve = m_Curves[index];
                    // Equal corners mean either a whole circle or two cuts that fell together. The
                    // length tells them apart: a circle of radius 5 is 31.4 long, far more than
                    // its radius.
                    const bool isCircle = start == end && curve.IsArc() && to - from > curve.Radius;
                    if (start == end && !isCircle)
                        continue;
                    // A circle met at one place begins there and not at its original start.
                    const double startAngle = isCircle ? curve.StartAngle + std::copysign(from / curve.Radius, curve.Sweep) : 0;
                    Piece piece{isCircle ? PlanCurve::MakeArc(curve.Center, curve.Radius, startAngle, curve.Sweep)
                                         : MakeStretch(curve, m_Corners.GetPoint(start), m_Corners.GetPoint(end)),
                                start, end};
                    // The same in both directions, with the lower corner first: of 10 corners, 3
                    // and 7 give 37. No corner may be added while these keys are in use.
                    const int64_t key = int64_t(std::min(start, end)) * m_Corners.GetCount() + std::max(start, end);
                    const auto [first, last] = piecesByCorners.equal_range(key);
                    // Curves drawn twice would otherwise enclose a region without width between
                    // them.
                    if (std::any_of(first, last, [&](const auto& entry) { return IsSame(m_Pieces[entry.second], piece); }))
                        continue;
                    // The index that the piece gets on the next line.
                    piecesByCorners.emplace(key, m_Pieces.size());
                    m_Pieces.push_back(std::move(piece));
                }
            }
            // Where a circle was begun is no corner: beside a real one it would leave a stretch that is too short for any solid.
            void LetCirclesBeginWhereTheyMeetOthers()
            {
                for (size_t first = 0, last = 0; first < m_Cuts.size(); first = last)
                {
                    while (last < m_Cuts.size() && m_Cuts[last].Curve == m_Cuts[first].Curve)
                        ++last;
                    const PlanCurve& curve = m_Curves[m_Cuts[first].Curve];
                    // Two cuts are just the circle's own start and end, which it then keeps. Arcs
                    // of less than a full turn have real ends.
                    if (last - first < 3 || std::fabs(curve.Sweep) < Constants::MATH_2PI)
                        continue;
                    // Cuts at 0, 8, 20 and 31.4 become 8, 8, 20 and 39.4, which gives the
                    // stretches from 8 to 20 and from 20 to 39.4. The pair 8 and 8 has one corner
                    // and no length, so MakePieces skips it.
                    m_Cuts[first] = m_Cuts[last - 1] = m_Cuts[first + 1];
                    m_Cuts[last - 1].Parameter += curve.GetLength();
                }
            }
            bool IsSame(const Piece& first, const Piece& second) const // between the same corners
            {
                const auto getMiddle = [](const Piece& piece) { return piece.Curve.GetPoint(piece.Curve.GetLength() / 2); };
                // With both corners shared, the middles tell the pieces apart: a half circle over
                // a chord of 10 has its middle 5 away from that of the chord.
                return Vector2dUtils::Distance(getMiddle(first), getMiddle(second)) <= 4 * m_Tolerance;
            }

            // --- Each piece has two sides, 2i forwards and 2i + 1 backwards. A loop leads along those that see the same region on their left. ---

            int GetStart(size_t side) const { return side % 2 == 0 ? m_Pieces[side / 2].Start : m_Pieces[side / 2].End; }
            // Flipping the lowest bit gives the other side of the same piece: piece 3 has the
            // sides 6 and 7.
            int GetEnd(size_t side) const { return GetStart(side ^ 1); }
            PlanCurve GetCurve(size_t side) const { return side % 2 == 0 ? m_Pieces[side / 2].Curve : Reverse(m_Pieces[side / 2].Curve); }
            // Looks from the corner to a point a little way along the side instead of using the
            // tangent, so that a line and an arc that leave in the same direction can be put in
            // order.
            double GetLeavingAngle(size_t side, double distance) const
            {
                const PlanCurve& curve = m_Pieces[side / 2].Curve;
                return GetAngle(curve.GetPoint(side % 2 == 0 ? distance : curve.GetLength() - distance) - m_Corners.GetPoint(GetStart(side)));
            }

            void WalkLoops()
            {
                const std::vector<size_t> nextSides = FindNextSides();
                // The walk may run twice, so nothing of the first may remain.
                m_SidesOfLoops.clear();
                m_LoopStarts.clear();
                m_LoopOfSide.assign(nextSides.size(), NoLoop);
                for (size_t first = 0; first < nextSides.size(); ++first)
                {
                    if (m_LoopOfSide[first] != NoLoop)
                        continue;
                    // The count before the new start is added is the new loop's number.
                    const size_t loop = GetLoopCount();
                    m_LoopStarts.push_back(m_SidesOfLoops.size());
                    // Each side follows exactly one other, so the walk comes back to the side it
                    // began with and cannot run into an older loop.
                    for (size_t side = first; m_LoopOfSide[side] == NoLoop; side = nextSides[side])
                    {
                        m_LoopOfSide[side] = loop;
                        m_SidesOfLoops.push_back(side);
                    }
                }
            }
            size_t GetLoopCount() const { return m_LoopStarts.size(); }
            // A view into m_SidesOfLoops, good until the loops are walked again. The last loop has
            // no successor and ends with the list.
            std::span<const size_t> GetLoop(size_t loop) const
            {
                const size_t start = m_LoopStarts[loop], end = loop + 1 < GetLoopCount() ? m_LoopStarts[loop + 1] : m_SidesOfLoops.size();
                return std::span(m_SidesOfLoops).subspan(start, end - start);
            }
            // After each side the one that turns furthest to the left.
            std::vector<size_t> FindNextSides() const
            {
                // Near the corner, yet far enough to tell an arc from its tangent.
                std::vector<double> distances(static_cast<size_t>(m_Corners.GetCount()), 1.0);
                // All sides at a corner are compared at the same distance: 1, or half the shortest
                // piece there if that is less.
                for (const Piece& piece : m_Pieces)
                    for (const int corner : {piece.Start, piece.End})
                        distances[static_cast<size_t>(corner)] = std::min(distances[static_cast<size_t>(corner)], piece.Curve.GetLength() / 2);

                std::vector<std::tuple<int, double, size_t>> leaving; // by corner, counter-clockwise
                leaving.reserve(m_Pieces.size() * 2);
                for (size_t side = 0; side < m_Pieces.size() * 2; ++side)
                    leaving.emplace_back(GetStart(side), GetLeavingAngle(side, distances[static_cast<size_t>(GetStart(side))]), side);
                std::ranges::sort(leaving);
                std::vector<size_t> nextSides(leaving.size());
                for (size_t first = 0, last = 0; first < leaving.size(); first = last)
                {
                    while (last < leaving.size() && std::get<int>(leaving[last]) == std::get<int>(leaving[first]))
                        ++last;
                    // Whoever arrives along the back of side i leaves by its clockwise neighbour,
                    // the one before it in the list, and the first wraps to the last. With sides
                    // at -90°, 0°, 90° and 180°, arriving eastwards means having the 180° side at
                    // one's back, so the way on is 90°, a left turn. A lone side follows its own
                    // back, which turns the walk round at a dead end.
                    for (size_t i = first; i < last; ++i)
                        nextSides[std::get<size_t>(leaving[i]) ^ 1] = std::get<size_t>(leaving[i > first ? i - 1 : last - 1]);
                }
                return nextSides;
            }
            // Pieces that have the same region on both sides.
            bool DropLooseEnds()
            {
                std::vector<Piece> kept;
                // A walk that goes out along a piece and returns on its other side encloses
                // nothing with it. All the pieces of a dangling branch or of a bridge show this at
                // once, so one pass is enough.
                for (size_t i = 0; i < m_Pieces.size(); ++i)
                    if (m_LoopOfSide[2 * i] != m_LoopOfSide[2 * i + 1])
                        kept.push_back(m_Pieces[i]);
                // After the swap, kept holds the old pieces, so differing sizes mean that
                // something was dropped.
                std::swap(m_Pieces, kept);
                return m_Pieces.size() != kept.size();
            }

            // A loop that passes a corner again has gone round something that touches it there: each such round is a loop of its own.
            std::vector<std::vector<size_t>> SplitLoop(size_t loop)
            {
                std::vector<std::vector<size_t>> rounds;
                // The sides walked since the last round was closed, as a stack.
                std::vector<size_t> open;
                for (const size_t side : GetLoop(loop))
                {
                    m_PlaceOfCorner[static_cast<size_t>(GetStart(side))] = open.size();
                    open.push_back(side);
                    // The noted place may be out of date, from a round already taken off or from
                    // another loop. The next test therefore checks that the side there really
                    // starts at this corner.
                    const size_t first = m_PlaceOfCorner[static_cast<size_t>(GetEnd(side))];
                    if (first >= open.size() || GetStart(open[first]) != GetEnd(side))
                        continue;
                    const auto start = open.begin() + static_cast<ptrdiff_t>(first);
                    // For corners A, B, C, B, A the round B, C, B is taken off first, which leaves
                    // A, B, A to close as the second.
                    rounds.emplace_back(start, open.end());
                    open.erase(start, open.end());
                }
                return rounds;
            }

            PlanLoop GetCurves(const std::vector<size_t>& sides) const
            {
                PlanLoop curves;
                for (const size_t side : sides)
                    curves.push_back(GetCurve(side));
                return curves;
            }
            // A little is taken off the tips with which the loop touches what stands beside it: no solid has such a line.
            PlanLoop GetCurvesApart(const std::vector<size_t>& sides, const std::vector<int>& visits) const
            {
                constexpr double gap = 5;
                // Two conditions: the corner is visited more than once, and the region takes up at
                // least half a turn there. The angle runs counter-clockwise from the side that
                // leaves to the one that arrived, since the region is on the left. An inner corner
                // of 90° is left whole.
                const auto isTipCut = [&](size_t side, size_t previousSide) {
                    return visits[static_cast<size_t>(GetStart(side))] > 1 &&
                           GetSweep(GetLeavingAngle(side, 1), GetLeavingAngle(previousSide ^ 1, 1), true) >= Constants::MATH_PI; // of the region
                };
                PlanLoop curves;
                // The first corner lies between the last side and the first.
                bool isStartCut = isTipCut(sides.front(), sides.back());
                for (size_t i = 0; i < sides.size(); ++i)
                {
                    const PlanCurve curve = GetCurve(sides[i]);
                    // At most a quarter of the length at an end, so half remains when both are
                    // cut: a length of 12 loses 3 at each end, one of 100 loses 5.
                    const double length = curve.GetLength(), cut = std::min(gap, length / 4);
                    const bool isEndCut = isTipCut(sides[i + 1 < sides.size() ? i + 1 : 0], sides[i]);
                    const Vector2d start = isStartCut ? curve.GetPoint(cut) : curve.Start, end = isEndCut ? curve.GetPoint(length - cut) : curve.End;
                    // Bridges the cut corner with a short line. The first side has nothing before
                    // it yet, so its gap is closed after the loop.
                    if (isStartCut && !curves.empty())
                        curves.push_back(PlanCurve::MakeLine(curves.back().End, start));
                    // An uncut curve is passed on unchanged and not computed anew.
                    curves.push_back(isStartCut || isEndCut ? MakeStretch(curve, start, end) : curve);
                    isStartCut = isEndCut;
                }
                // Closes the cut at the first corner, once the last curve is known.
                if (curves.back().End != curves.front().Start)
                    curves.push_back(PlanCurve::MakeLine(curves.back().End, curves.front().Start));
                return curves;
            }

            std::vector<PlanLoop> PickRegion(const Vector2d& point)
            {
                struct Island
                {
                    // The number of the walked loop, not of the round split from it; several
                    // islands can share it when they touch at corners.
                    size_t Loop;
                    std::vector<size_t> Sides;
                    PlanLoop Curves;
                    PlanBox Box;
                };
                std::vector<Island> islands; // what stands by itself, as seen from outside
                std::vector<size_t> outlineSides;
                PlanLoop outline;
                size_t outlineLoop = NoLoop;
                // Any area is smaller, so the first loop round the point is taken and later ones
                // replace it only if they are tighter.
                double outlineArea = Constants::MATH_INFINITY;
                // SplitLoop writes to this list by corner, so it must have its full size first.
                m_PlaceOfCorner.assign(static_cast<size_t>(m_Corners.GetCount()), NoLoop);
                for (size_t i = 0; i < GetLoopCount(); ++i)
                    for (std::vector<size_t>& sides : SplitLoop(i))
                    {
                        PlanLoop curves = GetCurves(sides);
                        // With the region on the left, a positive area is a region seen from
                        // within and a negative one is the outside of something. Of squares of 100
                        // and 16 round the point, the 16 becomes the outline.
                        const double area = MeasureLoop(curves).Area;
                        if (area < 0)
                            islands.push_back({i, std::move(sides), std::move(curves), {}});
                        else if (area < outlineArea && IsInsideLoop(curves, point))
                        {
                            outlineSides = std::move(sides);
                            outline = std::move(curves);
                            outlineLoop = i;
                            outlineArea = area;
                        }
                    }
                // The point lies in the open, with no closed loop round it.
                if (outlineLoop == NoLoop)
                    return {};

                std::vector<int> visits(static_cast<size_t>(m_Corners.GetCount())); // by the outline and by what is seen from outside
                for (const size_t side : outlineSides)
                    ++visits[static_cast<size_t>(GetStart(side))];
                // Rounds split from the outline's own loop stay, as they touch it from within.
                // Others must begin inside it and not on one of its corners; this also drops the
                // outer side of the outline itself, whose area is negative too.
                std::erase_if(islands, [&](const Island& island) {
                    const bool isOnOutline = visits[static_cast<size_t>(GetStart(island.Sides.front()))] > 0;
                    return island.Loop != outlineLoop && (isOnOutline || !IsInsideLoop(outline, island.Curves.front().Start));
                });
                for (Island& island : islands)
                    for (const PlanCurve& curve : island.Curves)
                        island.Box.Merge(curve);

                // Counted for all the islands before any corner is cut, since GetCurvesApart must
                // know of each touch, whichever loop comes first.
                for (const Island& island : islands)
                    for (const size_t side : island.Sides)
                        ++visits[static_cast<size_t>(GetStart(side))];

                // The outline goes first, as IsValidRegion and IsInRegion expect.
                std::vector<PlanLoop> region{GetCurvesApart(outlineSides, visits)};
                for (const Island& island : islands)
                {
                    const Vector2d middle = island.Curves.front().GetPoint(island.Curves.front().GetLength() / 2); // its corners may lie on another
                    PlanBox middleBox;
                    middleBox.Merge(middle);
                    // What stands within another island belongs to a different region and is no
                    // hole of this one. Islands of the same loop merely touch, so they are not
                    // compared. The box test spares most of the costlier turns round the point.
                    const bool isWithinAnother = std::ranges::any_of(islands, [&](const Island& other) {
                        return other.Loop != island.Loop && other.Box.IsNear(middleBox, 0) && IsInsideLoop(other.Curves, middle);
                    });
                    if (!isWithinAnother)
                        region.push_back(GetCurvesApart(island.Sides, visits));
                }
                // Cutting the tips can make curves meet anew, so the finished region is checked as
                // a whole and given up if it fails.
                return IsValidRegion(region) ? region : std::vector<PlanLoop>();
            }

            // The greatest value cannot be an index, so it also fails each test against a size.
            static constexpr size_t NoLoop = std::numeric_limits<size_t>::max();

            // An own copy, from which curves that are too short are removed.
            std::vector<PlanCurve> m_Curves;
            double m_Tolerance;
            Corners m_Corners;
            std::vector<Cut> m_Cuts;
            // Kept between pairs so that its memory is used again.
            std::vector<std::pair<double, double>> m_Meetings;
            // The index of a piece gives the numbers of its two sides, so removing one makes the
            // loop lists below out of date.
            std::vector<Piece> m_Pieces;
            std::vector<size_t> m_SidesOfLoops; // one loop after the other
            // Where each loop begins in m_SidesOfLoops; it ends where the next one begins.
            std::vector<size_t> m_LoopStarts;
            std::vector<size_t> m_LoopOfSide;
            std::vector<size_t> m_PlaceOfCorner; // in the round that is being walked
        };
    } // namespace

    std::vector<PlanLoop> FindRegion(const std::vector<PlanCurve>& curves, const Vector2d& point, double tolerance)
    {
        // A fresh finder for each search, because cuts and pieces are only ever added to and would
        // mix with those of an earlier one.
        return RegionFinder(curves, tolerance).Find(point);
    }

    bool IsInRegion(const std::vector<PlanLoop>& loops, const Vector2d& point)
    {
        // Inside the first loop and outside all the others; the first that disagrees settles it.
        for (size_t i = 0; i < loops.size(); ++i)
            if (IsInsideLoop(loops[i], point) != (i == 0))
                return false;
        return true;
    }
} // namespace zund
