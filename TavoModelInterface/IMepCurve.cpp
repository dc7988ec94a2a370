/*
 * Gives curves their default handling of end points, work plane, type and deletion, and curve
 * types their routing part lookups. The end point setters meet in SetStartAndEndPoint, which
 * checks the length, builds a new line in the position's own frame, stores it and then marks what
 * depends on it for regeneration. Nothing is cached here: getters read the element's position each
 * time and fall back to a default value when a link is missing. Questions to a curve type about
 * junctions and parts go to its routing preference manager, which may be null.
 */
#include "TavoModelInterface/IMepCurve.h"

#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoKeys.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Takes the object as const, so it picks the const GetElement and yields a position for
        // reading only. Null means that there is no element or that it has no position.
        const IElementPosition* GetPosition(const IMepElement& object)
        {
            const IElement* const element = object.GetElement();
            return element ? element->GetElementPosition() : nullptr;
        }

        // The line between the points. It goes on counting where the old one did: a start that is drawn out or back along
        // the old line keeps the point of parameter 0, and what is placed from there stays where it is.
        OwnerPtr<ILine3d> ContinueLine(const ILine3d& old, const Vector3d& start, const Vector3d& end)
        {
            // The next line divides by this length, so the two points must differ.
            // SetStartAndEndPoint tests the length before it calls.
            const double length = Vector3dUtils::Distance(start, end);
            const Vector3d direction = (end - start) * (1 / length);
            // The new start is projected onto the old line to find its parameter. With an old line
            // from x = 0 to 10 and interval 0 to 10, a start pulled to x = 2 gets parameter 2, the
            // origin becomes 2 - 2 = 0 and the interval 2 to 10. A start drawn out to x = -3 gets
            // parameter -3 and again origin 0. A start moved squarely sideways keeps the old
            // minimum.
            const double parameter = old.GetInterval().GetMin() + (start - old.GetStartPoint()).Dot(old.GetDirection());
            const Vector3d origin = start - direction * parameter;
            OwnerPtr<ILine3d> line = ILine3d::Create(origin, origin + direction * length);
            // The line was created from the origin, not from the start. Only this interval makes
            // it begin at the start and stop at the end.
            if (line)
                line->SetInterval({parameter, parameter + length});
            return line;
        }

        // The position as a whole is marked even if neither end moved, control points only for the
        // ends that did. Index 0 is the start and 1 the end, as in GetPointByIndex. The element
        // must have a position, which the caller has made sure of.
        void MarkMovedEnds(IElement& element, const bool (&hasMoved)[2])
        {
            if (IRegenerator* const regenerator = element.GetDocument() ? element.GetDocument()->GetRegenerator() : nullptr)
                regenerator->MarkRegenDataId(element.GetElementPosition()->GetPositionRdId());
            if (IElementPositionPoints* const points = element.GetElementPositionPoints())
                for (int end = 0; end < 2; ++end)
                    if (hasMoved[end])
                        points->MarkControlPointRdId(end);
        }
    } // namespace

    // Without a position or geometry the result is a default Vector3d, which callers cannot tell
    // from a real point of that value.
    Vector3d IMepCurve::GetStartPoint() const
    {
        const IElementPosition* const position = GetPosition(*this);
        return position && position->GetPositionGeometry() ? position->GetPointByIndex(0) : Vector3d();
    }

    Vector3d IMepCurve::GetEndPoint() const
    {
        const IElementPosition* const position = GetPosition(*this);
        return position && position->GetPositionGeometry() ? position->GetPointByIndex(1) : Vector3d();
    }

    // The other end is read back from the stored position and passed on unchanged.
    // SetStartAndEndPoint is virtual, so a kind that overrides it also changes what this does.
    bool IMepCurve::SetStartPoint(const Vector3d& start)
    {
        return SetStartAndEndPoint(start, GetEndPoint());
    }

    bool IMepCurve::SetEndPoint(const Vector3d& end)
    {
        return SetStartAndEndPoint(GetStartPoint(), end);
    }

    // Returns false, with the geometry unchanged, when the position holds no straight line or the
    // length is not allowed. BeforeEdit runs ahead of these checks, so it is called for refused
    // edits too.
    bool IMepCurve::SetStartAndEndPoint(const Vector3d& start, const Vector3d& end)
    {
        TransactionSteps::BeforeEdit(GetDocument());
        const double length = Vector3dUtils::Distance(start, end);
        const IElementPosition* const position = GetPosition(*this);
        const IPositionGeometry* const geometry = position ? position->GetPositionGeometry() : nullptr;
        const ILine3d* const old = geometry ? ObjectCast<ILine3d>(geometry->GetGeometry()) : nullptr;
        if (!old || !TavoMepCurveUtils::HasAllowedLength(length))
            return false;

        // Must be worked out before SetGeometry: the getters read the stored line, and afterwards
        // they would return the new points and no end would seem to have moved.
        const bool hasMoved[2] = {!Vector3dUtils::IsEqual(start, GetStartPoint(), Constants::DOUBLE_EPS),
                                  !Vector3dUtils::IsEqual(end, GetEndPoint(), Constants::DOUBLE_EPS)};
        // The points come in world coordinates, while the line is stored relative to the
        // position's base frame. Both ends are converted with the same copy of that frame.
        const Coordinate3d frame = position->GetBaseCoordinate3d();
        const OwnerPtr<ILine3d> line = ContinueLine(*old, frame.GetLocalPoint(start), frame.GetLocalPoint(end));
        // The position found above proves that this is not null. It is fetched again because that
        // position is const and the geometry has to be changed.
        IElement* const element = GetElement();
        if (!line || !element->GetElementPosition()->GetPositionGeometry()->SetGeometry(line.get()))
            return false;
        MarkMovedEnds(*element, hasMoved);
        return true;
    }

    ElementId IMepCurve::GetAssociatedPlaneId() const
    {
        const IElementPosition* const position = GetPosition(*this);
        const IPositionAssociatedPlane* const plane = position ? position->GetPositionAssociatedPlane() : nullptr;
        return plane ? plane->GetAssociatedPlaneId() : ElementId();
    }

    // The plane to change comes from MepElementPositionUtils, as GetPosition gives read access
    // only. False when there is no plane or it refuses the id.
    bool IMepCurve::SetAssociatedPlaneId(const ElementId& id)
    {
        IPositionAssociatedPlane* const plane = MepElementPositionUtils::GetAssociatedPlane(GetElement());
        return plane && plane->SetAssociatedPlaneId(id);
    }

    // Gives 0 when there is no associated plane, the same answer as for a curve lying right on its
    // plane.
    double IMepCurve::GetBottomOffset() const
    {
        const IElementPosition* const position = GetPosition(*this);
        const IPositionAssociatedPlane* const plane = position ? position->GetPositionAssociatedPlane() : nullptr;
        return plane ? plane->GetBasePlaneOffset() : 0.0;
    }

    bool IMepCurve::SetBottomOffset(double offset)
    {
        IPositionAssociatedPlane* const plane = MepElementPositionUtils::GetAssociatedPlane(GetElement());
        return plane && plane->SetBasePlaneOffset(offset);
    }

    // Goes from type id to type element to the data stored there under MepGenericElementType. Null
    // when the curve has no document, the id leads to no element or the data is of another class.
    const IMepCurveType* IMepCurve::GetMepCurveType() const
    {
        const IDocument* const document = GetDocument();
        IElement* const type = document ? document->GetElement(GetTypeId()) : nullptr;
        return type ? ObjectCast<IMepCurveType>(type->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepGenericElementType)) : nullptr;
    }

    // as_const selects the const overload; without it this method would call itself without end.
    IMepCurveType* IMepCurve::GetMepCurveType()
    {
        return const_cast<IMepCurveType*>(std::as_const(*this).GetMepCurveType());
    }

    // Two sources are joined here: the parents of the element and those that the connector manager
    // reports. Leaving out the second would hide what the curve is connected to.
    void IMepCurve::ReportParents(IElementParentReporter& reporter) const
    {
        ElementUtils::ReportParents(GetElement(), reporter);
        if (const IConnectorManager* const manager = GetConnectorManager())
            manager->ReportParents(reporter);
    }

    // Mirrors ReportParents, so both holders of ids hear of the same deletions.
    void IMepCurve::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        ElementUtils::UpdateForWeakParentDeletion(GetElement(), deletedIds);
        if (IConnectorManager* const manager = GetConnectorManager())
            manager->UpdateForWeakParentDeletion(deletedIds);
    }

    // Tee is also the answer for a type without routing preferences, where the setter returns
    // false.
    PreferredJunctionType IMepCurveType::GetPreferredJunctionType() const
    {
        const IRoutingPreferenceManager* const preferences = GetRoutingPreferenceManager();
        return preferences ? preferences->GetPreferredJunctionType() : PreferredJunctionType::Tee;
    }

    bool IMepCurveType::SetPreferredJunctionType(PreferredJunctionType type)
    {
        IRoutingPreferenceManager* const preferences = GetRoutingPreferenceManager();
        return preferences && preferences->SetPreferredJunctionType(type);
    }

    // An empty id stands for a type without routing preferences, so the part getters below need no
    // check of their own.
    ElementId IMepCurveType::GetPartId(RoutingPreferenceRuleGroupType group, const RoutingConditions& conditions) const
    {
        const IRoutingPreferenceManager* const preferences = GetRoutingPreferenceManager();
        return preferences ? preferences->GetMepPartId(group, conditions) : ElementId();
    }

// Part is pasted into the method name and Group into the enumerator: (Elbow, Elbows) defines
// GetElbowTypeId, which asks for RoutingPreferenceRuleGroupType::Elbows.
#define TAVO_PART_TYPE(Part, Group)                                                                                                                            \
    ElementId IMepCurveType::Get##Part##TypeId(const RoutingConditions& conditions) const                                                                      \
    {                                                                                                                                                          \
        return GetPartId(RoutingPreferenceRuleGroupType::Group, conditions);                                                                                   \
    }
    // The two names need not match. Tee and Tap both ask the Junctions group, so equal conditions
    // put the same question, and the vertical inside and outside elbows are looked up as bends.
    TAVO_PART_TYPE(Elbow, Elbows)
    TAVO_PART_TYPE(Tee, Junctions)
    TAVO_PART_TYPE(Tap, Junctions)
    TAVO_PART_TYPE(Transition, Transitions)
    TAVO_PART_TYPE(Cross, Crosses)
    TAVO_PART_TYPE(Cap, Caps)
    TAVO_PART_TYPE(VerticalInsideElbows, VerticalInsideBends)
    TAVO_PART_TYPE(VerticalOutsideElbows, VerticalOutsideBends)
    TAVO_PART_TYPE(VerticalLateralJunctions, VerticalLateralJunctions)
    TAVO_PART_TYPE(VerticalLeftLateralElbows, VerticalLeftLateralElbows)
    TAVO_PART_TYPE(VerticalRightLateralElbows, VerticalRightLateralElbows)
    TAVO_PART_TYPE(VerticalDownwardJunctions, VerticalDownwardJunctions)
    TAVO_PART_TYPE(VerticalUpwardJunctions, VerticalUpwardJunctions)
    TAVO_PART_TYPE(Union, Unions)
#undef TAVO_PART_TYPE

    void IMepCurveType::ReportParents(IElementParentReporter& reporter) const
    {
        // Only the preferences have parents to report; the inherited version from MepExternalData
        // is empty, so nothing is lost by not calling it.
        if (const IRoutingPreferenceManager* const preferences = GetRoutingPreferenceManager())
            preferences->ReportParents(reporter);
    }

    void IMepCurveType::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // Takes the changeable manager, since ids of deleted elements may have to be dropped from
        // the rules.
        if (IRoutingPreferenceManager* const preferences = GetRoutingPreferenceManager())
            preferences->UpdateForWeakParentDeletion(deletedIds);
    }
} // namespace tavo
