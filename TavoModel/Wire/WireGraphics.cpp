/*
 * Builds the graphics of wires: the model shape from a wire's points, and the symbol that stands
 * for a riser in a plan. For the model shape the corners are cut first, then each stretch of the
 * resulting path is drawn as a plain, grounding or lightning protection line, and the longest one
 * may bear the wire number. Hidden helper lines along the uncut points are added last. The riser
 * symbol is built separately, for one view at a time, and takes its colour from a style shared
 * within the document. Where a shape can't be built, the result is empty.
 */
#include "TavoModel/Wire/WireGraphics.h"

#include <numbers>

#include "RukView/ModelViewUtils.h"
#include "TavoModelInterface/IWireType.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "TavoModelInterface/TavoModelViewUtils.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double QuarterPi = Constants::MATH_PI / 4;

        void AddLine(IGraphicsElementShape& shape, const Vector3d& start, const Vector3d& end)
        {
            shape.AddChild(IGraphicsLine::Create(start, end));
        }

        // Through the centre, at an angle to the wire's direction.
        void AddSlash(IGraphicsElementShape& shape, const Vector3d& centre, const Vector3d& direction, double angle, double reach)
        {
            // The direction must have length 1, since the reach scales it. The slash extends that
            // far to both sides of the centre, so it is twice the reach long.
            const Vector3d arm = Vector3dUtils::RotateVectorAroundAxis(direction, Vector3d::UnitZ, angle) * reach;
            AddLine(shape, centre + arm, centre - arm);
        }

        // One stretch of a wire, as its kind is drawn.
        struct Stretch
        {
            Vector3d Start;
            Vector3d End;

            double GetLength() const { return Vector3dUtils::Distance(Start, End); }
            Vector3d GetDirection() const { return (End - Start).Normalize(); }
            // The distance isn't limited to the stretch: one greater than its length gives a point
            // beyond End.
            Vector3d GetPoint(double distance) const { return Start + GetDirection() * distance; }
        };

        // A line with a cross every metre.
        void AddLightningProtection(IGraphicsElementShape& shape, const Stretch& stretch)
        {
            constexpr double spacing = 1000;
            // At 45 degrees this reach goes 150 along the wire and 150 across it, so a cross fills
            // a square of 300.
            constexpr double reach = 150 * std::numbers::sqrt2;
            AddLine(shape, stretch.Start, stretch.End);
            // A stretch of up to 1000 stays a plain line. One of 2500 gets crosses at 1000 and
            // 2000; the count starts anew on the next stretch.
            if (!MathUtils::IsGreaterThan(stretch.GetLength(), spacing, Constants::DOUBLE_EPS))
                return;
            for (double distance = spacing; distance <= stretch.GetLength(); distance += spacing)
                for (const double angle : {QuarterPi, -QuarterPi})
                    AddSlash(shape, stretch.GetPoint(distance), stretch.GetDirection(), angle, reach);
        }

        // Two metres at a time: a line that a circle interrupts, and a slash at its end. What is left is drawn as far as it goes.
        void AddGrounding(IGraphicsElementShape& shape, const Stretch& stretch)
        {
            // In one period the line runs from 0 to 850 and from 1150 to 2000. The circle around
            // 1000 has a radius of 150 and so touches both parts.
            constexpr double period = 2000, gapStart = 850, gapMiddle = 1000, gapEnd = 1150;
            constexpr double slashReach = 100 * std::numbers::sqrt2;
            const double length = stretch.GetLength();
            // The tolerance keeps a length of 4000 from starting a third period with nothing in
            // it.
            for (double start = 0; MathUtils::IsGreaterThan(length, start, Constants::DOUBLE_EPS); start += period)
            {
                const bool isWhole = start + period <= length;
                const double end = isWhole ? start + period : length;
                // A rest that ends within the gap has no room for the circle, and its second line
                // would run backwards. Of 4500, the last 500 are a plain line; of 3500, the last
                // 1500 get a circle and both lines, but no slash.
                if (!isWhole && end - start <= gapEnd)
                    return AddLine(shape, stretch.GetPoint(start), stretch.End);
                shape.AddChild(IGraphicsArc::CreateByCenterAndRadius(stretch.GetPoint(start + gapMiddle), Vector3d::UnitX, Vector3d::UnitY, gapEnd - gapMiddle,
                                                                     0, Constants::MATH_2PI, true));
                if (isWhole)
                    AddSlash(shape, stretch.GetPoint(end), stretch.GetDirection(), QuarterPi, slashReach);
                AddLine(shape, stretch.GetPoint(start), stretch.GetPoint(start + gapStart));
                AddLine(shape, stretch.GetPoint(start + gapEnd), stretch.GetPoint(end));
            }
        }

        // Beside the middle of the stretch, which a tick crosses.
        void AddWireNumber(IGraphicsElementShape& shape, const Stretch& stretch, const std::wstring& number)
        {
            const Vector3d middle = (stretch.Start + stretch.End) * 0.5;
            // Left as seen from above, looking along the stretch: for one that runs along +X the
            // number lies 200 towards +Y, for one along -X towards -Y.
            const Vector3d left = Vector3d::UnitZ.Cross(stretch.End - stretch.Start).Normalize();
            OwnerPtr<IGraphicsText> text =
                IGraphicsText::Create(L"", middle + left * 200, Vector3d::UnitX, Vector3d::UnitZ, 200, number, AnchorAlignmentType::Center, 1);
            text->SetTextOption(false);
            shape.AddChild(std::move(text));
            AddSlash(shape, middle, stretch.GetDirection(), QuarterPi, 100);
        }

        // The wire's points, with its corners cut.
        std::vector<Vector3d> CutCorners(const std::vector<Vector3d>& vertices)
        {
            constexpr double cut = 30;
            std::vector<Vector3d> path{vertices.front()};
            for (size_t i = 1; i + 1 < vertices.size(); ++i)
            {
                const Vector3d back = vertices[i - 1] - vertices[i];
                const Vector3d on = vertices[i + 1] - vertices[i];
                // Both legs must be longer than two cuts, as a leg may be cut at each end and the
                // cuts must not meet. A corner at (1000, 0) between (0, 0) and (1000, 500) becomes
                // (970, 0) and (1000, 30). Other corners stay sharp.
                if (back.GetLength() > 2 * cut && on.GetLength() > 2 * cut)
                    path.insert(path.end(), {vertices[i] + Vector3d(back).Normalize() * cut, vertices[i] + Vector3d(on).Normalize() * cut});
                else
                    path.push_back(vertices[i]);
            }
            path.push_back(vertices.back());
            return path;
        }
    } // namespace

    bool Wire::RegenGRep()
    {
        OwnerPtr<IGraphicsElementShape> shape = CreateGRepByVertices(m_Vertices);
        // On failure the element's present shape isn't replaced.
        if (!shape || !m_OwnerElement)
            return Warn(L"opGRep为空");
        m_OwnerElement->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
        return true;
    }

    OwnerPtr<IGraphicsElementShape> Wire::CreateGRepByVertices(const std::vector<Vector3d>& vertices) const
    {
        // The first two points are read without a check further down.
        if (vertices.size() < 2)
            return Warn(L"导线至少两个点");
        const auto* const pWireType = ObjectCast<IWireType>(GetMepCurveType());
        if (!pWireType)
            return Warn(L"pWireType为空");
        if (m_WiringType != tavo::WiringType::Straight)
            return Warn(m_WiringType == tavo::WiringType::Arc ? L"暂不支持弧形导线" : L"未知导线类型");

        using enum tavo::LightningProtectionGroundingType;
        const tavo::LightningProtectionGroundingType kind = pWireType->GetLightningProtectionGroundingType();
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Symbol);
        shape->SetElementId(GetElementId());
        const auto addStretch = [&](const Stretch& stretch) {
            // Either the type or the use of the wire is enough, and grounding is asked first: a
            // lightning protection type used for grounding is drawn as grounding. A kind that no
            // branch handles leaves its stretch undrawn.
            if (kind == Grounding || m_WireUse == tavo::WireUse::Grounding)
                AddGrounding(*shape, stretch);
            else if (kind == LightningProtection || m_WireUse == tavo::WireUse::LightningProtection)
                AddLightningProtection(*shape, stretch);
            else if (kind == None)
                AddLine(*shape, stretch.Start, stretch.End);
            else
                Warn(L"暂未处理此类型");
        };

        // The first leg counts with its full length, the others after cutting, and a tie keeps the
        // earlier one. With two legs of 1000 and 1010, the second is cut to 980, so the number
        // stays on the first.
        Stretch longest{vertices[0], vertices[1]}; // bears the number
        const std::vector<Vector3d> path = CutCorners(vertices);
        for (size_t i = 1; i < path.size(); ++i)
        {
            const Stretch stretch{path[i - 1], path[i]};
            addStretch(stretch);
            if (stretch.GetLength() > longest.GetLength())
                longest = stretch;
        }
        if (m_IsShowWireNum)
            AddWireNumber(*shape, longest, GetWireNumber());
        // These follow the uncut points, so that the true corners can be snapped to although the
        // visible path passes them by.
        for (size_t i = 1; i < vertices.size(); ++i) // to snap to
        {
            OwnerPtr<IGraphicsLine> line = IGraphicsLine::Create(vertices[i - 1], vertices[i]);
            line->SetDisplayState(GraphicsDisplayState::Auxiliary);
            line->SetIsSnappable(true);
            shape->AddChild(std::move(line));
        }
        return shape;
    }

    // --- risers ---

    namespace
    {
        // Along the X axis, to one side of the circle or to the other. It points away from the circle, or at it.
        void AddArrow(IGraphicsNodeGroup& symbol, const Vector3d& centre, double side, bool isOutgoing)
        {
            // An outgoing arrow has its shaft from 36 to 246 and its tip at 406. An incoming one
            // has its shaft from 406 to 196 and its tip at 36, on the circle. The side is 1 or -1
            // and mirrors the arrow.
            constexpr double radius = 36, shaft = 210, head = 160, halfWidth = 25;
            const auto at = [&](double x, double y) { return centre + Vector3d(side * x, y, 0); };
            const double far = radius + shaft + head;
            const double neck = isOutgoing ? radius + shaft : radius + head;
            symbol.AddChild(IGraphicsLine::Create(at(isOutgoing ? radius : far, 0), at(neck, 0)));
            symbol.AddChild(TavoGraphicsNodeUtils::CreatePolygon({at(isOutgoing ? far : radius, 0), at(neck, halfWidth), at(neck, -halfWidth)}));
        }

        // Black, whatever the wire's colour. The document keeps one such style until it is closed.
        ElementId GetRiserStyleId(IDocument* document)
        {
            static constexpr UniIdentity identity{GuidUtils::FromName("tavo::RiserSymbolStyle")};
            if (const IElement* const style = document->GetUniqueElement(identity))
                return style->GetElementId();
            IGraphicsStyle* const style = IGraphicsStyle::Create(document, TransientElement);
            const OwnerPtr<IGraphicsStyleData> data = IGraphicsStyleData::Create();
            data->SetColor(Color(0, 0, 0, 255));
            style->SetGraphicsStyleData(*data);
            // Registers the style under the identity looked up above; without it each call would
            // create another one.
            ElementUtils::MakeElementUnique(style, identity);
            return style->GetElementId();
        }
    } // namespace

    OwnerPtr<IGraphicsElementShape> CreateRiserSymbol(const Wire& riser, const IModelView& view)
    {
        if (!riser.IsVerticalWire())
            return Warn(L"只能为立管生成视图GRep");
        const IModelView* const base = riser.FindModelView(riser.GetModelViewId());
        const IModelView* const target = riser.FindModelView(riser.GetTargetModelViewId());
        const ruk::ILevel* const pLevel = TavoModelViewUtils::GetLevelOfPlanOrCeilingModelView(&view);
        // A plan that can't be found gives an empty result silently; only a missing level is
        // warned about.
        if (!base || !target || !pLevel)
            return pLevel ? nullptr : static_cast<OwnerPtr<IGraphicsElementShape>>(Warn(L"pLevel为空"));
        const double start = TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(base);
        const double end = TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(target);

        const bool isAtEnd = MathUtils::IsEqual(pLevel->GetElevation(), end, Constants::DOUBLE_EPS);
        // The riser's ends may differ in X and Y, so a level that isn't the target's takes the
        // start point. The height is the level's own.
        const Vector3d centre((isAtEnd ? riser.GetEndPoint() : riser.GetStartPoint()).Vec2d(), pLevel->GetElevation());
        OwnerPtr<IGraphicsNodeGroup> symbol = IGraphicsNodeGroup::Create();
        symbol->AddChild(TavoGraphicsNodeUtils::CreateCircle(centre, 36, Vector3d::UnitZ));
        const double upwards = end > start ? 1 : -1; // on the sheet, too
        // The outgoing arrow is left out at the riser's end, the incoming one at its start. For a
        // riser from 0 to 6000, the level at 0 shows one leaving on the +X side, 6000 one arriving
        // on the -X side, and 3000 both. A riser that goes down swaps the sides.
        if (!isAtEnd)
            AddArrow(*symbol, centre, upwards, true);
        if (!MathUtils::IsEqual(pLevel->GetElevation(), start, Constants::DOUBLE_EPS))
            AddArrow(*symbol, centre, -upwards, false);
        // Turned only once the arrows are in, so that circle and arrows turn together about the
        // centre.
        symbol->Transform(Matrix4d::MakeRotate(centre, Vector3d::UnitZ, QuarterPi));

        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Transient);
        shape->SetElementId(riser.GetElementId());
        shape->SetGraphicsStyleId(GetRiserStyleId(riser.GetDocument()));
        shape->AddChild(std::move(symbol));
        return shape;
    }
} // namespace tavo
