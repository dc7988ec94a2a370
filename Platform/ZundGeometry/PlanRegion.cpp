#include "ZundGeometry/PlanRegion.h"

#include <algorithm>
#include <unordered_map>

#include "ZundMath/Box3d.h"

namespace zund
{
    namespace
    {
        // The points at which curves begin, end and cross. Those nearer than the tolerance are one.
        class Corners
        {
        public:
            explicit Corners(double tolerance) : m_Tolerance(tolerance) {}

            int Find(const Vector2d& point) // adds it when there is none
            {
                const double x = point.GetX(), y = point.GetY();
                for (const int64_t column : {GetCell(x - m_Tolerance), GetCell(x + m_Tolerance)})
                    for (const int64_t row : {GetCell(y - m_Tolerance), GetCell(y + m_Tolerance)})
                        for (auto [corner, end] = m_ByCell.equal_range(GetKey(column, row)); corner != end; ++corner)
                            if (Vector2dUtils::Distance(GetPoint(corner->second), point) <= m_Tolerance)
                                return corner->second;
                m_Points.push_back(point);
                m_ByCell.emplace(GetKey(GetCell(x), GetCell(y)), GetCount() - 1);
                return GetCount() - 1;
            }
            const Vector2d& GetPoint(int corner) const { return m_Points[static_cast<size_t>(corner)]; }
            int GetCount() const { return static_cast<int>(m_Points.size()); }

        private:
            int64_t GetCell(double coordinate) const { return static_cast<int64_t>(std::floor(coordinate / (m_Tolerance * 1000))); }
            static int64_t GetKey(int64_t column, int64_t row) { return column * 1000003 + row; }

            double m_Tolerance;
            std::vector<Vector2d> m_Points;
            std::unordered_multimap<int64_t, int> m_ByCell;
        };

        struct Cut
        {
            double Parameter;
            int Corner;
        };

        // A stretch of a curve from one corner to the next.
        struct Piece
        {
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
            const Vector2d center = middle + across * across.Dot(curve.Center - middle);
            const double startAngle = GetAngle(start - center);
            return {start, end, center, Vector2dUtils::Distance(center, start), startAngle, GetSweep(startAngle, GetAngle(end - center), curve.Sweep > 0)};
        }

        Box3d GetBox(const Vector2d& point)
        {
            return {Vector3d(point, 0), Vector3d(point, 0)};
        }
        Box3d GetBox(const PlanCurve& curve) // of an arc its whole circle's
        {
            const Vector2d reach(curve.Radius, curve.Radius);
            Box3d box;
            for (const Vector2d& point : {curve.IsArc() ? curve.Center - reach : curve.Start, curve.IsArc() ? curve.Center + reach : curve.End})
                box.MergeBox(GetBox(point));
            return box;
        }

        class RegionFinder
        {
        public:
            RegionFinder(const std::vector<PlanCurve>& curves, double tolerance) : m_Curves(curves), m_Tolerance(tolerance), m_Corners(2 * tolerance)
            {
                std::erase_if(m_Curves, [&](const PlanCurve& curve) { return !(curve.GetLength() > tolerance) || !std::isfinite(curve.GetLength()); });
            }

            std::vector<PlanLoop> Find(const Vector2d& point)
            {
                CutCurves();
                MakePieces();
                WalkLoops();
                if (DropLooseEnds())
                    WalkLoops();
                return PickRegion(point);
            }

        private:
            // Only curves that lie beside each other are asked whether they meet.
            void CutCurves()
            {
                m_Cuts.resize(m_Curves.size());
                std::vector<std::pair<Box3d, size_t>> order;
                for (size_t i = 0; i < m_Curves.size(); ++i)
                {
                    m_Cuts[i] = {{0, m_Corners.Find(m_Curves[i].Start)}, {m_Curves[i].GetLength(), m_Corners.Find(m_Curves[i].End)}};
                    order.emplace_back(GetBox(m_Curves[i]), i);
                }
                std::ranges::sort(order, {}, [](const auto& entry) { return std::pair(entry.first.GetMinPoint().GetX(), entry.second); });
                for (size_t i = 0; i < order.size(); ++i)
                    for (size_t j = i + 1; j < order.size() && order[j].first.GetMinPoint().GetX() <= order[i].first.GetMaxPoint().GetX() + m_Tolerance; ++j)
                        if (order[i].first.IsIntersect(order[j].first, m_Tolerance))
                            CutWhereTheyMeet(order[i].second, order[j].second);
            }
            void CutWhereTheyMeet(size_t first, size_t second)
            {
                std::vector<std::pair<double, double>> meetings;
                if (!FindMeetings(m_Curves[first], m_Curves[second], m_Tolerance, meetings))
                {
                    for (const auto& [onFirst, onSecond] : meetings)
                    {
                        const int corner = m_Corners.Find(m_Curves[first].GetPoint(onFirst));
                        m_Cuts[first].push_back({onFirst, corner});
                        m_Cuts[second].push_back({onSecond, corner});
                    }
                    return;
                }
                // They run along each other: each is cut where the other one ends.
                for (const auto& [cut, other] : {std::pair(first, second), std::pair(second, first)})
                    for (const Vector2d& end : {m_Curves[other].Start, m_Curves[other].End})
                        if (const double parameter = m_Curves[cut].GetParameter(end); parameter > 0 && parameter < m_Curves[cut].GetLength())
                            m_Cuts[cut].push_back({parameter, m_Corners.Find(end)});
            }

            void MakePieces()
            {
                std::unordered_multimap<int64_t, size_t> piecesByCorners;
                for (size_t i = 0; i < m_Curves.size(); ++i)
                {
                    const PlanCurve& curve = m_Curves[i];
                    std::ranges::sort(m_Cuts[i], {}, &Cut::Parameter);
                    for (size_t j = 1; j < m_Cuts[i].size(); ++j)
                    {
                        const auto& [from, start] = m_Cuts[i][j - 1];
                        const auto& [to, end] = m_Cuts[i][j];
                        const bool isCircle = start == end && curve.IsArc() && to - from > curve.Radius;
                        if (start == end && !isCircle)
                            continue;
                        Piece piece{isCircle ? curve : MakeStretch(curve, m_Corners.GetPoint(start), m_Corners.GetPoint(end)), start, end};
                        const int64_t key = int64_t(std::min(start, end)) * m_Corners.GetCount() + std::max(start, end);
                        const auto [first, last] = piecesByCorners.equal_range(key);
                        if (std::any_of(first, last, [&](const auto& entry) { return IsSame(m_Pieces[entry.second], piece); }))
                            continue;
                        piecesByCorners.emplace(key, m_Pieces.size());
                        m_Pieces.push_back(std::move(piece));
                    }
                }
            }
            bool IsSame(const Piece& first, const Piece& second) const // between the same corners
            {
                const auto getMiddle = [](const Piece& piece) { return piece.Curve.GetPoint(piece.Curve.GetLength() / 2); };
                return Vector2dUtils::Distance(getMiddle(first), getMiddle(second)) <= 4 * m_Tolerance;
            }

            // --- Each piece has two sides, 2i forwards and 2i + 1 backwards. A loop leads along those that see the same region on their left. ---

            int GetStart(size_t side) const { return side % 2 == 0 ? m_Pieces[side / 2].Start : m_Pieces[side / 2].End; }
            int GetEnd(size_t side) const { return GetStart(side ^ 1); }
            PlanCurve GetCurve(size_t side) const { return side % 2 == 0 ? m_Pieces[side / 2].Curve : Reverse(m_Pieces[side / 2].Curve); }
            double GetLeavingAngle(size_t side, double distance) const
            {
                const PlanCurve& curve = m_Pieces[side / 2].Curve;
                return GetAngle(curve.GetPoint(side % 2 == 0 ? distance : curve.GetLength() - distance) - m_Corners.GetPoint(GetStart(side)));
            }

            void WalkLoops()
            {
                const std::vector<size_t> nextSides = FindNextSides();
                m_Loops.clear();
                m_LoopOfSide.assign(nextSides.size(), NoLoop);
                for (size_t first = 0; first < nextSides.size(); ++first)
                {
                    if (m_LoopOfSide[first] != NoLoop)
                        continue;
                    std::vector<size_t>& loop = m_Loops.emplace_back();
                    for (size_t side = first; m_LoopOfSide[side] == NoLoop; side = nextSides[side])
                    {
                        m_LoopOfSide[side] = m_Loops.size() - 1;
                        loop.push_back(side);
                    }
                }
            }
            // After each side the one that turns furthest to the left.
            std::vector<size_t> FindNextSides() const
            {
                std::vector<std::vector<std::pair<double, size_t>>> leaving(static_cast<size_t>(m_Corners.GetCount()));
                for (size_t side = 0; side < m_Pieces.size() * 2; ++side)
                    leaving[static_cast<size_t>(GetStart(side))].emplace_back(0, side);
                std::vector<size_t> nextSides(m_Pieces.size() * 2);
                for (auto& sides : leaving)
                {
                    double distance = 1; // near the corner, yet far enough to tell an arc from its tangent
                    for (const auto& [angle, side] : sides)
                        distance = std::min(distance, m_Pieces[side / 2].Curve.GetLength() / 2);
                    for (auto& [angle, side] : sides)
                        angle = GetLeavingAngle(side, distance);
                    std::ranges::sort(sides);
                    for (size_t i = 0; i < sides.size(); ++i)
                        nextSides[sides[i].second ^ 1] = sides[(i + sides.size() - 1) % sides.size()].second;
                }
                return nextSides;
            }
            // Pieces that have the same region on both sides.
            bool DropLooseEnds()
            {
                std::vector<Piece> kept;
                for (size_t i = 0; i < m_Pieces.size(); ++i)
                    if (m_LoopOfSide[2 * i] != m_LoopOfSide[2 * i + 1])
                        kept.push_back(m_Pieces[i]);
                std::swap(m_Pieces, kept);
                return m_Pieces.size() != kept.size();
            }

            PlanLoop MakeLoop(size_t loop) const
            {
                PlanLoop curves;
                for (const size_t side : m_Loops[loop])
                    curves.push_back(GetCurve(side));
                return curves;
            }
            bool IsTouchingItself(size_t loop) const
            {
                std::vector<int> corners;
                for (const size_t side : m_Loops[loop])
                    corners.push_back(GetStart(side));
                std::ranges::sort(corners);
                return std::ranges::adjacent_find(corners) != corners.end();
            }

            std::vector<PlanLoop> PickRegion(const Vector2d& point) const
            {
                struct Island
                {
                    size_t Index;
                    PlanLoop Curves;
                    Box3d Box;
                };
                std::vector<Island> islands; // what stands by itself, as seen from outside
                PlanLoop outline;
                size_t outlineIndex = NoLoop;
                double outlineArea = Constants::MATH_INFINITY;
                for (size_t i = 0; i < m_Loops.size(); ++i)
                {
                    PlanLoop loop = MakeLoop(i);
                    const double area = MeasureLoop(loop).Area;
                    if (area < 0)
                        islands.push_back({i, std::move(loop), {}});
                    else if (area < outlineArea && IsInsideLoop(loop, point))
                    {
                        outline = std::move(loop);
                        outlineIndex = i;
                        outlineArea = area;
                    }
                }
                if (outlineIndex == NoLoop || IsTouchingItself(outlineIndex))
                    return {};

                std::vector<bool> isOnOutline(static_cast<size_t>(m_Corners.GetCount()));
                for (const size_t side : m_Loops[outlineIndex])
                    isOnOutline[static_cast<size_t>(GetStart(side))] = true;
                std::erase_if(islands, [&](const Island& island) {
                    return isOnOutline[static_cast<size_t>(GetStart(m_Loops[island.Index].front()))] || !IsInsideLoop(outline, island.Curves.front().Start);
                });
                for (Island& island : islands)
                    for (const PlanCurve& curve : island.Curves)
                        island.Box.MergeBox(GetBox(curve));

                std::vector<PlanLoop> region{std::move(outline)};
                for (const Island& island : islands)
                {
                    const Vector2d& start = island.Curves.front().Start;
                    const bool isWithinAnother = std::ranges::any_of(islands, [&](const Island& other) {
                        return &other != &island && other.Box.IsIntersect(GetBox(start), 0) && IsInsideLoop(other.Curves, start);
                    });
                    if (isWithinAnother)
                        continue;
                    if (IsTouchingItself(island.Index))
                        return {};
                    region.push_back(island.Curves);
                }
                return region;
            }

            static constexpr size_t NoLoop = std::numeric_limits<size_t>::max();

            std::vector<PlanCurve> m_Curves;
            double m_Tolerance;
            Corners m_Corners;
            std::vector<std::vector<Cut>> m_Cuts;
            std::vector<Piece> m_Pieces;
            std::vector<std::vector<size_t>> m_Loops;
            std::vector<size_t> m_LoopOfSide;
        };
    } // namespace

    std::vector<PlanLoop> FindRegion(const std::vector<PlanCurve>& curves, const Vector2d& point, double tolerance)
    {
        return RegionFinder(curves, tolerance).Find(point);
    }

    bool IsInRegion(const std::vector<PlanLoop>& loops, const Vector2d& point)
    {
        for (size_t i = 0; i < loops.size(); ++i)
            if (IsInsideLoop(loops[i], point) != (i == 0))
                return false;
        return true;
    }
} // namespace zund
