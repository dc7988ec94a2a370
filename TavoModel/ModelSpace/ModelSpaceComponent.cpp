/*
 * Connects the element of a region to the editor: grips, moving, deletion, copying and the list of
 * calculators. The components keep no shape of their own; they look up the ModelSpace on their
 * element and pass changes to SetShape or Transform, which check them and mark what must be
 * redrawn. Grips are numbered with the middles of the sides first and the stored points after
 * them, and the methods for grips all rely on that order.
 */
#include "TavoModel/ModelSpace/ModelSpaceComponent.h"

#include "TavoModel/MepElement/ElementCopying.h"
#include "TavoModel/ModelSpace/ModelSpace.h"
#include "TavoModel/ModelSpace/ModelSpaceCalculator.h"
#include "ZundModel/Copying.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::ModelSpacePositionPoints)
ZUND_REGISTER_CLASS(tavo::ModelSpaceTransformationComponent)
ZUND_REGISTER_CLASS(tavo::ModelSpaceDeletionComponent)
ZUND_REGISTER_CLASS(tavo::ModelSpaceCopyStrategyComponent)
ZUND_REGISTER_CLASS(tavo::ModelSpaceRegenerationComponent)

namespace tavo
{
    namespace
    {
        // The corners at which sides begin; a corner that repeats the one before has none.
        std::vector<size_t> GetSides(const ModelSpace& space)
        {
            std::vector<size_t> sides;
            const size_t count = space.GetCornerCount();
            // The remainder joins the last corner to the first. A side without length is left out
            // because GetPush couldn't take a direction from it; a single corner is compared with
            // itself and gives no side.
            for (size_t i = 0; i < count; ++i)
                if (!(space.GetPtList()[i] == space.GetPtList()[(i + 1) % count]))
                    sides.push_back(i);
            return sides;
        }

        bool IsCounterClockwise(const std::vector<Vector2d>& points)
        {
            // Twice the signed area. The corners (0, 0), (4, 0), (4, 3), (0, 3) give 24, so they
            // run counter-clockwise; a repeated last point adds zero.
            double sum = 0;
            for (size_t i = 0; i < points.size(); ++i)
            {
                const Vector2d &a = points[i], &b = points[(i + 1) % points.size()];
                sum += a.GetX() * b.GetY() - a.GetY() * b.GetX();
            }
            return sum > 0;
        }

        // The side moves square to itself by the length of the drag, to where the drag points; inward for a drag along the side.
        Vector2d GetPush(const std::vector<Vector2d>& points, const Vector2d& start, const Vector2d& end, const Vector3d& drag)
        {
            const Vector2d along = (end - start).Normalize();
            // In a counter-clockwise outline the outside is on the right. For a side from (0, 0)
            // to (4000, 0) outward is (0, -1); a drag of (300, -400, 0) points that way and has
            // the length 500, so the push is (0, -500).
            const Vector2d outward = Vector2d(along.GetY(), -along.GetX()) * (IsCounterClockwise(points) ? 1 : -1);
            return outward * (drag.Vec2d().Dot(outward) > Constants::DOUBLE_EPS ? drag.GetLength() : -drag.GetLength());
        }
    } // namespace

    // --- grips ---

    int ModelSpacePositionPoints::GetControlPointCount() const
    {
        const ModelSpace* const space = FindObjectOn<ModelSpace>(GetOwnerElement());
        // A rectangle stored with five points has 4 + 5 = 9 grips, the closing point having one of
        // its own. Without a body there are none.
        return space && space->GetBody() ? static_cast<int>(GetSides(*space).size() + space->GetPtList().size()) : 0;
    }

    Vector3d ModelSpacePositionPoints::GetControlPoint(int index) const
    {
        // The count is 0 when no space is found, so this test also covers the dereference that
        // follows.
        if (index < 0 || index >= GetControlPointCount())
            return {};
        const ModelSpace& space = *FindObjectOn<ModelSpace>(GetOwnerElement());
        const std::vector<Vector2d>& points = space.GetPtList();
        const std::vector<size_t> sides = GetSides(space);
        const auto grip = static_cast<size_t>(index);
        // Corner grips sit at the upper end, those of the sides at half height, which keeps the
        // two kinds apart in elevation.
        if (grip >= sides.size())
            return Vector3d(points[grip - sides.size()], space.GetBaseElev() + space.GetHeight());
        const Vector2d &start = points[sides[grip]], &end = points[(sides[grip] + 1) % space.GetCornerCount()];
        return Vector3d((start + end) * 0.5, space.GetBaseElev() + space.GetHeight() / 2);
    }

    void ModelSpacePositionPoints::SetControlPoint(int index, const Vector3d& point)
    {
        if (index < 0 || index >= GetControlPointCount() || !point.IsValid())
            return;
        ModelSpace& space = *FindObjectOn<ModelSpace>(GetOwnerElement());
        // The edit is made on a copy, so the space still has its old outline for GetPush and
        // GetControlPoint, and keeps it if SetShape refuses the new one.
        std::vector<Vector2d> points = space.GetPtList();
        const size_t cornerCount = space.GetCornerCount();
        const std::vector<size_t> sides = GetSides(space);
        const auto grip = static_cast<size_t>(index);
        // The remainder leads the grip of a closing point to the first corner: with four sides and
        // five points, index 8 gives 4 % 4 = 0. The elevation of the dragged point isn't used for
        // a corner.
        if (grip >= sides.size())
            points[(grip - sides.size()) % cornerCount] = point.Vec2d();
        else
        {
            Vector2d &start = points[sides[grip]], &end = points[(sides[grip] + 1) % cornerCount];
            // The drag is measured from where the grip is now. Both ends get the same push, so the
            // side keeps its length and direction while its neighbours stretch.
            const Vector2d push = GetPush(space.GetPtList(), start, end, point - GetControlPoint(index));
            start = start + push;
            end = end + push;
        }
        // A list that was closed must stay so: the first corner may just have moved, and its copy
        // at the end has to follow.
        if (cornerCount < points.size())
            points.back() = points.front();
        space.SetShape(std::move(points), space.GetBaseElev(), space.GetHeight());
    }

    int ModelSpacePositionPoints::GetDataKind() const
    {
        static const int dataKind = CreateDataKind(L"ModelSpacePositionPoints");
        return dataKind;
    }

    // --- moving and deleting ---

    bool ModelSpaceTransformationComponent::Transform(const Matrix4d& matrix)
    {
        ModelSpace* const space = FindObjectOn<ModelSpace>(GetOwnerElement());
        return space && space->Transform(matrix);
    }

    bool ModelSpaceTransformationComponent::CanBeMoved(std::wstring*) const
    {
        return m_pOwnerElement ? m_pOwnerElement->GetElementStatus()->CanBeMoved() : Warn(L"所属Element不能为空");
    }

    bool ModelSpaceTransformationComponent::CanBeRotated(std::wstring*) const
    {
        // Asks only for the status of the element. A rotation that would tilt the region is
        // refused later, by ModelSpace::Transform.
        return m_pOwnerElement ? m_pOwnerElement->GetElementStatus()->CanBeRotated() : Warn(L"所属Element不能为空");
    }

    bool ModelSpaceDeletionComponent::CanBeDeleted() const
    {
        return m_pOwnerElement ? m_pOwnerElement->GetElementStatus()->CanBeDeleted() : Warn(L"所属Element不能为空");
    }

    // --- copying and regeneration ---

    void ModelSpaceCopyStrategyComponent::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        const ModelSpace* const space = FindObjectOn<ModelSpace>(GetOwnerElement());
        if (!space)
            return;
        ReportKeptElements(*GetOwnerElement(), context, reporter);
        // The level is something the space refers to, not a part of it, so it is reported as kept
        // in addition to what ReportKeptElements names.
        reporter.ReportToKeep(space->GetLevelId());
    }

    void ModelSpaceRegenerationComponent::GetCalculators(ICalculatorCollection* calculators) const
    {
        if (!m_OwnerElement)
            return void(Warn(L"pElement为空"));
        ElementUtils::GetCalculators(m_OwnerElement, calculators);
        // The body's id is what this calculator produces and what the graphics calculator reads,
        // so a region follows its level before it is drawn.
        if (const ModelSpace* const space = FindObjectOn<ModelSpace>(m_OwnerElement))
            calculators->AddCalculator(std::make_unique<ModelSpaceLevelCalculator>(m_OwnerElement->GetDocument(), space->GetBodyRdId()), false);
        // Added even if no space is found, since its methods test for that themselves.
        calculators->AddCalculator(std::make_unique<ModelSpaceGraphicsElementShapeCalculator>(m_OwnerElement->GetDocument(),
                                                                                              m_OwnerElement->GetElementModelShape()->GetGraphicsShapeRdId()),
                                   false);
    }
} // namespace tavo
