// What stands on a floor keeps its height above it: a wire in a plan above that one's, each point of a riser above the floor below it.
#include <algorithm>

#include "RukView/ModelViewUtils.h"
#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/Wire/Wire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        double GetElevation(const IWorkPlane& plane)
        {
            return plane.GetCoordinate3d().GetOrigin().GetZ();
        }

        // Of the highest floor that isn't above the point; what lies below all of them goes with the wire's own.
        double GetRise(const std::vector<WireFloor>& floors, const Vector3d& point)
        {
            // Floors within the tolerance of each other count as one height, and the first listed
            // is kept. With floors at 0 and 3000, of which only the second rises, by 200, a point
            // at 2900 stays and one at 3000 goes to 3200. The list must not be empty, since a
            // point below all of them takes its first entry.
            constexpr double eps = TavoConstants::TavoLengthTolerance;
            const WireFloor* found = nullptr;
            for (const WireFloor& floor : floors)
                if (floor.Height <= point.GetZ() + eps && (!found || floor.Height > found->Height + eps))
                    found = &floor;
            return (found ? *found : floors.front()).Rise;
        }
    } // namespace

    // The wire's own plans come first: others may lie at the same height, and move alone.
    std::vector<const IModelView*> Wire::GetFloorPlans() const
    {
        // A lookup may give null, so nulls are dropped before the return. A wire that isn't a
        // riser gets at most this one plan, hence one rise for all its points.
        std::vector<const IModelView*> plans{FindModelView(m_ModelViewId)};
        if (IsVerticalWire())
        {
            plans.push_back(FindModelView(m_TargetModelViewId));
            // A riser's own plans may turn up here again; GetRise keeps the first entry at a
            // height, so that changes nothing.
            std::ranges::copy_if(IModelView::GetAllModelViews(GetDocument()), std::back_inserter(plans), ruk::DrelModelViewUtil::IsPlanOrCeilingView);
        }
        std::erase(plans, nullptr);
        return plans;
    }

    void Wire::FollowPlans()
    {
        const IDocument* const document = GetDocument();
        std::vector<WireFloor> floors;
        bool haveMoved = false;
        for (const IModelView* const plan : GetFloorPlans())
            if (const auto* const plane = ObjectCast<IWorkPlane>(document->GetElement(plan->GetWorkPlaneId())))
            {
                const auto* const former = ObjectCast<IWorkPlane>(UserTransactionUtils::GetFormerElement(document, plane->GetElementId()));
                haveMoved |= former != nullptr;
                // The height is the one before the change, because it is compared with the wire's
                // former points. Planes that stay are listed too, with a rise of 0, or points
                // above them would go with a lower floor that moves.
                floors.push_back({GetElevation(former ? *former : *plane), former ? GetElevation(*plane) - GetElevation(*former) : 0});
            }
        // Counting from the former wire lets this run twice: with a floor raised from 3000 to
        // 3200, a point formerly at 3100 gives 3300 both times, where adding to its present height
        // would give 3500.
        const IElement* const former = UserTransactionUtils::GetFormerElement(document, m_OwnerElement->GetElementId());
        const Wire* const start = former ? FindObjectOn<Wire>(former) : this; // it may have followed before
        if (haveMoved && start)
            RiseWithFloors(floors, *start);
    }

    void Wire::RiseWithFloors(const std::vector<WireFloor>& floors, const Wire& former)
    {
        // Points are paired by index, so a wire that has gained or lost vertices is left as it is.
        if (floors.empty() || former.m_Vertices.size() != m_Vertices.size())
            return;
        const auto raise = [&](const Vector3d& point, const Vector3d& formerPoint) {
            // X and Y are the present ones, so a sideways move made meanwhile survives; only the
            // height comes from the former point.
            return Vector3d(point.Vec2d(), formerPoint.GetZ() + GetRise(floors, formerPoint));
        };
        const auto isSame = [](const Vector3d& a, const Vector3d& b) { return Vector3dUtils::IsEqual(a, b, Constants::DOUBLE_EPS); };
        for (const OwnerPtr<IConnector>& connector : std::as_const(*m_ConnectorManager).GetConnectors())
            if (const IConnector* const start = former.GetConnectorManager()->GetConnectorById(connector->GetConnectorId());
                start && connector->GetConnectorType() == ConnectorType::Curve)
            {
                const Vector3d place = connector->GetCoordinate().GetOrigin(), raised = raise(place, start->GetCoordinate().GetOrigin());
                if (!isSame(place, raised))
                    m_ConnectorManager->GetConnectorById(connector->GetConnectorId())->MoveTo(raised);
            }
        std::vector<Vector3d> vertices = m_Vertices;
        std::ranges::transform(m_Vertices, former.m_Vertices, vertices.begin(), raise);
        // An end joined to an instance keeps its present vertex, even if its floor has risen.
        for (const int32_t end : {0, 1})
            if (const IConnector* const partner = FindPartner(end); partner && TavoAndZundElementConverter::ToMepInstance(partner->GetOwnerElement()))
                (end == 0 ? vertices.front() : vertices.back()) = end == 0 ? m_Vertices.front() : m_Vertices.back(); // held there
        // A wire whose points stay within the tolerance is neither written nor marked.
        if (std::ranges::equal(vertices, m_Vertices, isSame))
            return;
        FieldForWrite(this, m_Vertices) = std::move(vertices);
        MarkVerticesRdId();
    }
} // namespace tavo
