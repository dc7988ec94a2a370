/*
 * Places annotation texts on their hosts, measures them and applies text styles. A host is reduced
 * to a chain of points, projected into the work plane where there is one; FindPlace locates a
 * point on that chain as a segment and a share of its length, and the functions that move or
 * enclose a text build on this place. The functions keep no state of their own. Those with an
 * output parameter return false and leave it as it was when they find nothing.
 */
#include "TavoModelInterface/AnnotationTextUtil.h"

#include <algorithm>

#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TextParametersCustomizer.h"
#include "VynModelBase/TextStyle.h"
#include "ZundGeometry/Curves.h"
#include "ZundGraphics/GraphicsRichText.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The nearest point of a chain of points.
        struct HostPlace
        {
            size_t Segment = 0;
            double Share = 0; // of the segment's length
            // Whether the foot of the perpendicular from the point falls within the segment.
            bool IsBeside = false;
            double Distance = Constants::MATH_INFINITY;
        };

        // With isOnlyBeside, segments that the point lies beyond are passed over, so IsBeside of
        // the result also tells whether one was found. Fewer than two points give the default
        // place.
        HostPlace FindPlace(const Vector3d& point, const std::vector<Vector3d>& hostPoints, bool isOnlyBeside)
        {
            HostPlace nearest;
            for (size_t i = 0; i + 1 < hostPoints.size(); ++i)
            {
                const Vector3d reach = hostPoints[i + 1] - hostPoints[i];
                const double length = reach.GetLength();
                // The dot product over the squared length gives the share. For (0,0) to (10,0) and
                // the point (4,3) it is 40 / 100 = 0.4, at a distance of 3. A segment without
                // length gets 0 instead of a division by zero.
                HostPlace place{i, length > Constants::DOUBLE_EPS ? (point - hostPoints[i]).Dot(reach) / (length * length) : 0};
                // The tolerance is a length, so it is divided by the segment's length to compare
                // it with shares.
                const double slack = Constants::DOUBLE_EPS / std::max(length, Constants::DOUBLE_EPS);
                place.IsBeside = length > Constants::DOUBLE_EPS && place.Share >= -slack && place.Share <= 1 + slack;
                // Clamped only after IsBeside is decided, which needs the raw share: the point
                // (12,0) beyond (10,0) has 1.2, isn't beside, and is measured from the end at a
                // distance of 2.
                place.Share = std::clamp(place.Share, 0.0, 1.0);
                place.Distance = Vector3dUtils::Distance(point, hostPoints[i] + reach * place.Share);
                // A later segment must be nearer by more than the tolerance, so at a shared corner
                // the earlier one is kept.
                if ((place.IsBeside || !isOnlyBeside) && place.Distance < nearest.Distance - Constants::DOUBLE_EPS)
                    nearest = place;
            }
            return nearest;
        }
    } // namespace

    const IMepAnnotationText* AnnotationTextUtil::GetAnnotationText(const IElement* element)
    {
        return TavoAndZundElementConverter::ToMepAnnotationText(element);
    }

    IMepAnnotationText* AnnotationTextUtil::GetAnnotationText(IElement* element)
    {
        return TavoAndZundElementConverter::ToMepAnnotationText(element);
    }

    bool AnnotationTextUtil::GetPlaneCoordinate(const IModelView* view, const IDocument*, Coordinate3d& frame)
    {
        const OwnerPtr<IPlane> plane = view ? view->GetWorkPlane() : nullptr;
        if (plane)
            frame = plane->GetCoordinate3d();
        return plane != nullptr;
    }

    Vector2d AnnotationTextUtil::ProjectPointByWorkPlane(const IPlane* plane, const Vector3d& point)
    {
        return plane ? plane->GetCoordinate3d().GetLocalPoint(point).Vec2d() : Vector2d();
    }

    Vector2d AnnotationTextUtil::ProjectVectorByWorkPlane(const IPlane* plane, const Vector3d& vector)
    {
        return plane ? plane->GetCoordinate3d().GetLocalVector(vector).Vec2d() : Vector2d();
    }

    // A text that doesn't follow the scale gets no document here, hence no view and the factor 1.
    // A missing view or a scale that isn't positive gives 1 too.
    double AnnotationTextUtil::GetSizeFactor(const IMepAnnotationText& text)
    {
        const IDocument* const document = text.IsCharSizeChangeWithViewScale() ? text.GetDocument() : nullptr;
        const IModelView* const view = document ? ObjectCast<IModelView>(document->GetElement(text.GetModelViewId())) : nullptr;
        return view && view->GetViewScale() > 0 ? view->GetViewScale() : 1;
    }

    // Only owners whose parameters have a TextParametersCustomizer have a margin to give.
    bool AnnotationTextUtil::GetTextFrameMargin(const IMepAnnotationText* text, double& margin)
    {
        const IElement* const element = text ? text->GetOwnerElement() : nullptr;
        const auto* const customizer =
            element ? ObjectCast<TextParametersCustomizer>(element->GetElementParameters()->GetElementParametersCustomizer()) : nullptr;
        if (customizer)
            margin = customizer->GetFrameGap();
        return customizer != nullptr;
    }

    bool AnnotationTextUtil::GetTextRealWidthAndHeight(IDocument*, IMepAnnotationText* text, double& width, double& height)
    {
        const OwnerPtr<IGraphicsElementShape> shape = text ? text->GetAnnotationTextGrep() : nullptr;
        if (!shape)
            return false;
        std::optional<Matrix4d> toText;
        Box3d box; // in the frame of the first line
        for (int i = 0; i < shape->GetChildrenCount(); ++i)
            if (const auto* const line = ObjectCast<IGraphicsRichText>(shape->GetChild(i)); line && !line->GetContent().empty())
            {
                // The first line that isn't empty sets the frame for all of them. Width and height
                // are thus measured along and across the writing; boxes along the world axes would
                // grow with the text's rotation.
                if (!toText)
                    toText = line->GetCoordinate3d().GetLocalMatrix();
                box.MergeBox(line->CalculateBox(*toText, {}));
            }
        if (box.IsEmpty())
            return false;
        width = box.GetSize().GetX();
        height = box.GetSize().GetY();
        return true;
    }

    std::vector<Vector3d> AnnotationTextUtil::CalculateHostElementLocationPoints(IDocument* document, const ElementId& hostId, const ElementId& workPlaneId)
    {
        const IMepCurve* const curve = document ? TavoAndZundElementConverter::ToMepCurve(document->GetElement(hostId)) : nullptr;
        if (!curve)
            return {};
        const IWire* const wire = ObjectCast<IWire>(curve);
        // A wire gives all its vertices, other curves just their two ends.
        std::vector<Vector3d> points = wire ? wire->GetVertices() : std::vector{curve->GetStartPoint(), curve->GetEndPoint()};
        // Dropping the local height and going back to world coordinates moves each point at right
        // angles onto the plane. If the id names no work plane, the points stay where they are.
        if (const IWorkPlane* const plane = ObjectCast<IWorkPlane>(document->GetElement(workPlaneId)))
            for (Vector3d& point : points)
                point = plane->GetCoordinate3d().GetWorldPoint(Vector3d(plane->GetCoordinate3d().GetLocalPoint(point).Vec2d(), 0));
        return points;
    }

    // The result lies on the host itself; the anchor's distance from it isn't kept. With the old
    // host (0,0) to (10,0), the new one (0,5) to (20,5) and the anchor (4,3), the share 0.4 gives
    // (8,5).
    Vector3d AnnotationTextUtil::GetNewTextPositionWhenMoveLineTargetElement(const Vector3d& anchor, const std::vector<Vector3d>& oldPoints,
                                                                             const std::vector<Vector3d>& newPoints)
    {
        if (oldPoints.size() < 2 || newPoints.size() < 2)
            return anchor;
        const HostPlace place = FindPlace(anchor, oldPoints, false);
        // The new host may have fewer segments; the last one then stands in. This needs the size
        // check above, as size() - 2 would wrap round.
        const size_t segment = std::min(place.Segment, newPoints.size() - 2);
        return newPoints[segment] + (newPoints[segment + 1] - newPoints[segment]) * place.Share;
    }

    Vector3d AnnotationTextUtil::GetNewTextPositionPositionWhenMoveWireTargetElement(const Vector3d& anchor, const std::vector<Vector3d>& oldPoints,
                                                                                     const std::vector<Vector3d>& newPoints)
    {
        return GetNewTextPositionWhenMoveLineTargetElement(anchor, oldPoints, newPoints);
    }

    std::vector<Vector3d> AnnotationTextUtil::GetPointsContainPoint(const Vector3d& point, std::vector<Vector3d> hostPoints)
    {
        const HostPlace place = FindPlace(point, hostPoints, true);
        // Must come before the indexing, since a place that wasn't found still says segment 0,
        // which an empty chain doesn't have.
        if (!place.IsBeside)
            return {};
        return {hostPoints[place.Segment], hostPoints[place.Segment + 1]};
    }

    // Goes through the curve's parameter for the point; without a curve the point comes back
    // unchanged.
    Vector3d AnnotationTextUtil::GetProjectPointOnCurve(const ICurve3d* curve, const Vector3d& point)
    {
        return curve ? curve->GetPointByParameter(curve->GetParameter(point, Constants::DOUBLE_EPS)) : point;
    }

    void AnnotationTextUtil::UpdateTextStyle(IMepAnnotationText* text, const ElementId& styleId)
    {
        const ruk::TextStyleManager* const manager = text ? ruk::TextStyleManager::Get(text->GetDocument()) : nullptr;
        const ruk::TextStyle* const style = manager ? manager->GetTextStyle(styleId) : nullptr;
        // Checked before the first setter, so that a text is never left with half a style.
        if (!style)
            return;
        text->SetFontFileName(style->GetFontFileName());
        text->SetBigFont(style->GetBigFont());
        text->SetCharHeight(style->GetCharHeight(), nullptr);
        // Both cases are written out, because emphasis that the style lacks must be taken off the
        // text.
        style->IsBold() ? text->Bold() : text->UnBold();
        style->IsItalic() ? text->Italic() : text->UnItalic();
        style->IsUnderLine() ? text->UnderLine() : text->DeUnderLine();
    }

    // Applies the text's own style id again, which brings in changes made to that style; elements
    // that are no annotation texts are left alone.
    void AnnotationTextUtil::UpdateTextStyle(IGenericElement* element)
    {
        if (IMepAnnotationText* const text = GetAnnotationText(element))
            UpdateTextStyle(text, text->GetStyleElementId());
    }
} // namespace tavo
