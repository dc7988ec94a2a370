/*
 * Handles how an annotation text is dragged by its grips, moved and shown. GetArea turns the text
 * into a rectangle in the work plane of its view; the grips read their points from it, and a drag
 * is turned back into a size and an anchor position. Moves are left to a wrapped base component,
 * after which the text is put back into its plane, unless its host is moving too. A text is shown
 * only in its own view and, if it has a host, only where the host is visible. Stored sizes are
 * model sizes times the factor from GetSizeFactor.
 */
#include "TavoModel/MepAnnotationText/TavoAnnotationRichTextBehavior.h"

#include <algorithm>

#include "TavoModel/MepAnnotationText/TavoAnnotationText.h"
#include "TavoModel/MepInstance/InstanceViewSpecificShapeUtils.h"
#include "TavoModelInterface/AnnotationTextUtil.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/TavoTransformContext.h"
#include "ZundGeometry/Body.h"
#include "ZundModel/IDrawingAnnotationText.h"
#include "ZundModel/IModelView.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::DrawingAnnotationTextPositionPoints)
ZUND_REGISTER_CLASS(tavo::DrawingAnnotationTextTransformationComponent)
ZUND_REGISTER_CLASS(tavo::DrawingAnnotationTextViewSpecificShapeComponent)
ZUND_REGISTER_CLASS(tavo::DrawingAnnotationTextUiManipulatorComponent_deprecated)

namespace tavo
{
    namespace
    {
        // The text's area in the work plane: from its upper left corner along the text, and across it down to the opposite edge.
        struct TextArea
        {
            // Null means that no area could be found. It must be tested before GetWorldPoint,
            // which dereferences it.
            OwnerPtr<IPlane> Plane;
            Vector2d Corner;
            // Along and Across have length 1, so a dot product with them is a distance in the
            // model.
            Vector2d Along;
            Vector2d Across;
            double Width = 0; // in the model, as the height
            double Height = 0;

            Vector2d GetPoint(double along, double across) const { return Corner + Along * along + Across * across; }
            Vector3d GetWorldPoint(const Vector2d& point) const { return Plane->GetCoordinate3d().GetWorldPoint(Vector3d(point, 0)); }
        };

        // From the upper left corner to the anchor.
        Vector2d GetAnchorReach(const IMepAnnotationText& text, const TextArea& area)
        {
            // The shares run from the corner: with a width of 10 and a horizontal share of 0.5,
            // the anchor lies 5 along the text.
            return area.Along * (area.Width * AnnotationTextAlignment::GetShare(text.GetHorizontalAnchorPointType())) +
                   area.Across * (area.Height * AnnotationTextAlignment::GetShare(text.GetVerticalAnchorPointType()));
        }

        // Without a plane when the text has no view to lie in.
        TextArea GetArea(const IMepAnnotationText* text)
        {
            TextArea area;
            if (!text)
                return Warn(L"pAnnotationText为空");
            const IDocument* const pDocument = text->GetDocument();
            if (!pDocument)
                return Warn(L"pDocument为空");
            const IModelView* const pModelView = ObjectCast<IModelView>(pDocument->GetElement(text->GetModelViewId()));
            if (!pModelView)
                return Warn(L"pModelView为空");
            Coordinate3d frame;
            AnnotationTextUtil::GetPlaneCoordinate(pModelView, pDocument, frame);
            // No bounds in either direction, as a text may lie anywhere in its view.
            const Intervald unbounded(Constants::MATH_NEGINFINITY, Constants::MATH_INFINITY);
            area.Plane = IPlane::Create(frame.GetOrigin(), frame.GetX(), frame.GetY(), unbounded, unbounded);
            area.Along = AnnotationTextUtil::ProjectVectorByWorkPlane(area.Plane.get(), text->GetDirection()).Normalize();
            // Three quarters of a turn counterclockwise is a quarter clockwise: a text running
            // along (1, 0) gets (0, -1) as its way down.
            area.Across = Vector2dUtils::Rotate(area.Along, Constants::MATH_3PI_2).Normalize();
            const double factor = AnnotationTextUtil::GetSizeFactor(*text);
            // From stored to model size: with a factor of 2, a stored width of 50 is 25 in the
            // model. SetTextSize goes the other way.
            area.Width = text->GetTextAreaWidth() / factor;
            area.Height = text->GetTextAreaHeight() / factor;
            // The text stores its anchor, not its corner, so the corner is worked back from it.
            // The directions and sizes must be set before this, because GetAnchorReach uses them.
            area.Corner = AnnotationTextUtil::ProjectPointByWorkPlane(area.Plane.get(), text->GetAnchorPosition()) - GetAnchorReach(*text, area);
            return area;
        }

        // Gives the text an area of this size in the model, or as much more as its content needs. Its height is then that of the content.
        void SetTextSize(IMepAnnotationText& text, double& width, double& height)
        {
            const double factor = AnnotationTextUtil::GetSizeFactor(text);
            double margin = 0;
            AnnotationTextUtil::GetTextFrameMargin(&text, margin);
            // Room for one character height between two margins. It also catches a grip dragged
            // past the opposite edge: with a margin of 1 and a character height of 3, a width of
            // -20 becomes 5.
            const double minimum = 2 * margin + text.GetCharHeight();
            width = std::max(width * factor, minimum);
            height = std::max(height * factor, minimum);
            // When lines wrap, the content's height depends on the width of the area, so the
            // wanted size has to be on the text before it is measured.
            if (text.IsAutoWrap())
            {
                text.SetTextAreaWidth(width);
                text.SetTextAreaHeight(height);
            }
            double realWidth = 0;
            double realHeight = 0;
            AnnotationTextUtil::GetTextRealWidthAndHeight(text.GetDocument(), &text, realWidth, realHeight);
            // The width can only grow here, while a measured height replaces the wanted one. With
            // a factor of 2 and a margin of 1, a wanted width of 20 is 40 stored; content 25 wide
            // needs 52, so the caller gets 26 back. Content 5 high gives 12, which is 6 in the
            // model, whatever height was asked for. A measured height of 0 leaves the wanted one.
            width = std::max(width, 2 * margin + realWidth * factor);
            if (realHeight > 0)
                height = 2 * margin + realHeight * factor;
            text.SetTextAreaWidth(width);
            text.SetTextAreaHeight(height);
            width /= factor;
            height /= factor;
        }

        // Where each grip is: its shares of the area's width and height. 2 and 3 don't exist.
        struct Grip
        {
            double Along = 0;
            double Across = 0;
            bool IsThere = true;
        };
        // The position in the array is the grip's index, so the order must stay. 0 and 1 are the
        // middles of the left and right edges, 4 is the lower left corner, 5 the upper left, 6 the
        // upper right and 7 the lower right.
        constexpr std::array<Grip, 8> s_Grips{{{0, 0.5}, {1, 0.5}, {0, 0, false}, {0, 0, false}, {0, 1}, {0, 0}, {1, 0}, {1, 1}}};

        const Grip* FindGrip(int index)
        {
            // The range is tested before the cast, which would turn a negative index into a huge
            // one.
            const bool isThere = index >= 0 && index < static_cast<int>(s_Grips.size()) && s_Grips[static_cast<size_t>(index)].IsThere;
            return isThere ? &s_Grips[static_cast<size_t>(index)] : nullptr;
        }
    } // namespace

    // --- grips ---

    DrawingAnnotationTextPositionPoints::DrawingAnnotationTextPositionPoints(IElement* element)
        : m_DefaultPositionPoints(IElementPositionPoints::CreateBaseOnElementPosition(element))
    {
    }

    // The count and the regeneration ids come from the wrapped default points; only the places of
    // the grips are worked out in this class.
    int DrawingAnnotationTextPositionPoints::GetControlPointCount() const
    {
        return m_DefaultPositionPoints ? m_DefaultPositionPoints->GetControlPointCount() : Warn(L"DefaultPositionPoints为空");
    }

    Vector3d DrawingAnnotationTextPositionPoints::GetControlPoint(int index) const
    {
        const Grip* const grip = FindGrip(index);
        if (!grip)
            return Warn(L"未知类型的辅助点!");
        const TextArea area = GetArea(AnnotationTextUtil::GetAnnotationText(GetOwnerElement()));
        // For grip 1 on an area 10 wide and 4 high, this is the point 10 along and 2 down from the
        // upper left corner.
        return area.Plane ? area.GetWorldPoint(area.GetPoint(grip->Along * area.Width, grip->Across * area.Height)) : Vector3d();
    }

    void DrawingAnnotationTextPositionPoints::SetControlPoint(int index, const Vector3d& point)
    {
        const Grip* const grip = FindGrip(index);
        IMepAnnotationText* const text = grip ? AnnotationTextUtil::GetAnnotationText(GetOwnerElement()) : nullptr;
        TextArea area = grip ? GetArea(text) : TextArea();
        if (!area.Plane || !point.IsValid())
            return;
        // The point opposite stays; the dragged one is so far from it.
        const bool isCorner = grip->Across != 0.5;
        // Taken from the old size, so it must come before Width and Height are overwritten. For
        // the two side grips it is the end of the upper edge, which therefore stays in place while
        // the height follows the content.
        const Vector2d opposite = area.GetPoint((1 - grip->Along) * area.Width, isCorner ? (1 - grip->Across) * area.Height : 0);
        const Vector2d reach = AnnotationTextUtil::ProjectPointByWorkPlane(area.Plane.get(), point) - opposite;
        // A left grip lies against Along from its opposite, so the sign is turned. If it is
        // dragged 3 to the left on an area 10 wide, the reach is -13 and the new width 13.
        area.Width = reach.Dot(area.Along) * (grip->Along == 0 ? -1 : 1);
        if (isCorner)
            area.Height = reach.Dot(area.Across) * (grip->Across == 0 ? -1 : 1);
        SetTextSize(*text, area.Width, area.Height);
        area.Corner = opposite;
        // GetPoint counts from Corner, which is why the opposite point was put there first. The
        // sizes are those SetTextSize gave back, so the opposite edge holds even if the text came
        // out larger than the drag.
        area.Corner = area.GetPoint(grip->Along == 0 ? -area.Width : 0, isCorner && grip->Across == 0 ? -area.Height : 0);
        // The anchor's distance from the corner changes with the size, so it is worked out anew
        // from the final area.
        text->SetAnchorPosition(area.GetWorldPoint(area.Corner + GetAnchorReach(*text, area)));
    }

    RegenDataId DrawingAnnotationTextPositionPoints::GetControlPointRdId(int index) const
    {
        return m_DefaultPositionPoints ? m_DefaultPositionPoints->GetControlPointRdId(index) : Warn(L"DefaultPositionPoints为空");
    }

    void DrawingAnnotationTextPositionPoints::MarkControlPointRdId(int index)
    {
        if (!m_DefaultPositionPoints)
            return void(Warn(L"DefaultPositionPoints为空"));
        // Marking changes the wrapped object, so it is reached through FieldForWrite.
        FieldForWrite(this, m_DefaultPositionPoints)->MarkControlPointRdId(index);
    }

    bool DrawingAnnotationTextPositionPoints::SetOwnerElement(IElement* element)
    {
        if (!m_DefaultPositionPoints)
            return Warn(L"DefaultPositionPoints为空");
        m_DefaultPositionPoints->SetOwnerElement(element);
        return true;
    }

    const IElement* DrawingAnnotationTextPositionPoints::GetOwnerElement() const
    {
        return m_DefaultPositionPoints ? std::as_const(*m_DefaultPositionPoints).GetOwnerElement() : Warn(L"DefaultPositionPoints为空");
    }

    IElement* DrawingAnnotationTextPositionPoints::GetOwnerElement()
    {
        // Goes through the const overload, so the check for missing default points stands in one
        // place.
        return const_cast<IElement*>(std::as_const(*this).GetOwnerElement());
    }

    // --- moving ---

    bool DrawingAnnotationTextTransformationComponent::SetOwnerElement(IElement* element)
    {
        // Set before the check, so the owner is known here even when the base component is missing
        // and false is returned.
        m_OwnerElement = element;
        if (!m_BaseComponent)
            return Warn(L"m_BaseComponent为空");
        m_BaseComponent->SetOwnerElement(element);
        return true;
    }

    bool DrawingAnnotationTextTransformationComponent::IsTransformedWithHost() const
    {
        const IMepAnnotationText* const text = AnnotationTextUtil::GetAnnotationText(GetOwnerElement());
        return text && TavoTransformContext::Get().IsTransformElementId(text->GetHostElementId());
    }

    // What goes with its host has its place from there. Whatever else moves a text, it stays in its view's plane.
    template <class Move>
    bool DrawingAnnotationTextTransformationComponent::MoveText(Move move)
    {
        // Reports success although nothing was moved, since the text isn't refusing the move.
        if (IsTransformedWithHost())
            return true;
        if (!m_BaseComponent)
            return Warn(L"m_BaseComponent为空");
        if (!move(*m_BaseComponent))
            return false;
        // Must follow the base move, whose result it corrects. A failed move has already returned,
        // and its text isn't touched.
        if (auto* const text = dynamic_cast<MepAnnotationText*>(AnnotationTextUtil::GetAnnotationText(GetOwnerElement())))
            text->StandInWorkPlane();
        return true;
    }

    bool DrawingAnnotationTextTransformationComponent::Translate(const IElementMoveContext& context)
    {
        const IMepAnnotationText* const pAnnotationText = AnnotationTextUtil::GetAnnotationText(GetOwnerElement());
        if (!pAnnotationText)
            return Warn(L"pAnnotationText为空");
        // The move context can also tell that the host moves, apart from the shared transform
        // context that MoveText asks. Either is enough to leave the text alone; otherwise it would
        // be shifted on top of following its host.
        return context.IsElementMoved(pAnnotationText->GetHostElementId()) ||
               MoveText([&](IElementTransformationComponent& base) { return base.Translate(context); });
    }

    bool DrawingAnnotationTextTransformationComponent::Rotate(const Vector3d& point, const Vector3d& axis, double angle)
    {
        // Rotate and Transform get no move context, so here only the shared one can tell that the
        // host goes along.
        return MoveText([&](IElementTransformationComponent& base) { return base.Rotate(point, axis, angle); });
    }

    bool DrawingAnnotationTextTransformationComponent::Transform(const Matrix4d& matrix)
    {
        return MoveText([&](IElementTransformationComponent& base) { return base.Transform(matrix); });
    }

    // --- showing ---

    bool DrawingAnnotationTextViewSpecificShapeComponent::IsVisibleInModelView(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        if (view->GetViewType() == IModelView::View3DViewType)
            return false;
        if (!m_pOwnerElement)
            return Warn(L"pOwnerElement为空");
        const IMepAnnotationText* const pMepAnnotationText = AnnotationTextUtil::GetAnnotationText(GetOwnerElement());
        if (!pMepAnnotationText)
            return Warn(L"pMepAnnotationText为空");
        const IModelView* const shownView = GetLinkedModelView(m_pOwnerElement, view);
        // The text's view is compared with the one GetLinkedModelView gives for this element, not
        // with the view passed in.
        if (!shownView || shownView->GetElementId() != pMepAnnotationText->GetModelViewId())
            return false;
        const ElementId hostId = pMepAnnotationText->GetHostElementId();
        // Without a host, the matching view is enough. With one, the host must be visible in that
        // view and also pass the check by level, which is skipped for a hidden host.
        return !hostId.IsValid() || (shownView->IsElementVisible(hostId, false) && InstanceViewSpecificShapeUtils::IsVisibleInModelViewByLevel(
                                                                                       {m_pOwnerElement->GetDocument()->GetElement(hostId), shownView}));
    }

    OwnerPtr<IGraphicsElementShape> DrawingAnnotationTextViewSpecificShapeComponent::CreateViewSpecificElementShape(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        if (!m_pOwnerElement)
            return Warn(L"pOwnerElement为空");
        const IMepAnnotationText* const pMepAnnotationText = AnnotationTextUtil::GetAnnotationText(GetOwnerElement());
        // The view is only tested for null: the text's graphics are the same for whichever view is
        // passed, and IsVisibleInModelView is what limits where they appear.
        return pMepAnnotationText ? pMepAnnotationText->GetAnnotationTextGrep() : Warn(L"pMepAnnotationText为空");
    }
} // namespace tavo
