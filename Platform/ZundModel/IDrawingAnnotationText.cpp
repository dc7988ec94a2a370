/*
 * Lays out, draws and moves a text that belongs to one view. LayOut splits the string into lines
 * and measures them, GetArea turns these sizes and the anchor into a rectangle in the model, and
 * GetAnnotationTextGrep draws background, frame and lines inside it. The layout is computed anew
 * at each call, so a changed property shows at the next one. Moves arrive through the
 * transformation component of the owner element, which transforms the element's position and then
 * the text's own anchor and direction.
 */
#include "ZundModel/IDrawingAnnotationText.h"

#include <algorithm>

#include "ZundGraphics/GraphicsRichText.h"
#include "ZundModel/IModelView.h"

ZUND_REGISTER_CLASS(zund::IDrawingAnnotationText)

namespace zund
{
    // A rich text moves with its anchor and its direction.
    class RichTextTransformationComponent final : public NdbObjectSchematic, public IElementTransformationComponent
    {
        ZUND_PERSISTED(zund::RichTextTransformationComponent, zund::NdbObjectSchematic, "E07B92D4-6A15-4C38-8F0E-B1D75A63C925",
                       zund::IElementTransformationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)

    public:
        bool SetOwnerElement(IElement* element) override { return m_OwnerElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_OwnerElement; }
        IElement* GetOwnerElement() override { return m_OwnerElement; }
        bool Translate(const IElementMoveContext& context) override { return Transform(Matrix4d::MakeTranslate(context.GetMoveVector())); }
        bool Rotate(const Vector3d& point, const Vector3d& axis, double angle) override { return Transform(Matrix4d::MakeRotate(point, axis, angle)); }
        bool QueryAfterRotate() const override { return false; }
        bool Transform(const Matrix4d& matrix) override
        {
            IGenericElement* const element = ObjectCast<IGenericElement>(m_OwnerElement);
            auto* const text = element ? ObjectCast<IDrawingAnnotationText>(element->GetExternalObject()) : nullptr;
            IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
            // The position goes first: if it is missing or refuses, the method returns before the
            // text has changed.
            if (!text || !position || !position->Transform(matrix))
                return false;
            text->Transform(matrix);
            MarkTransformedRdId(element);
            return true;
        }
        bool CanBeMoved(std::wstring*) const override { return true; }
        bool CanBeRotated(std::wstring*) const override { return true; }
        bool LastHostQuery() const override { return false; }
    };

    // Result of one LayOut, in sizes not yet multiplied by GetSizeFactor. Texts and Widths share
    // their indices, and there is at least one line, even for an empty string.
    struct IDrawingAnnotationText::Lines
    {
        std::vector<std::wstring> Texts;
        std::vector<double> Widths;
        double Width = 0; // of the widest
        double Height = 0;
    };

    namespace
    {
        // Breaks a paragraph at its last blank that fits, or else within the word. At least one character stands in each line.
        template <class GetWidth>
        void Wrap(std::wstring paragraph, double width, const GetWidth& getWidth, std::vector<std::wstring>& lines)
        {
            while (getWidth(paragraph) > width)
            {
                // One character is taken even if it is too wide, so each pass shortens the
                // paragraph and the loop ends.
                size_t count = 1;
                while (count < paragraph.size() && getWidth(paragraph.substr(0, count + 1)) <= width)
                    ++count;
                if (count >= paragraph.size())
                    break;
                // The search includes index count, just past the last character that fits, because
                // the blank itself is dropped. At one unit per character and a width of 2, "ab cd"
                // has its blank at index 2 and gives "ab" and "cd", while "abcd" is cut within the
                // word. A blank at index 0 is passed over, as it would leave an empty line.
                const size_t blank = paragraph.rfind(L' ', count);
                const bool isAtBlank = blank != std::wstring::npos && blank > 0;
                lines.push_back(paragraph.substr(0, isAtBlank ? blank : count));
                paragraph.erase(0, isAtBlank ? blank + 1 : count);
            }
            lines.push_back(std::move(paragraph));
        }
    } // namespace

    IDrawingAnnotationText* IDrawingAnnotationText::CreateRichText(IDocument* document, const ElementId& modelViewId, ElementCreationOptions options)
    {
        const IModelView* const view = document ? ObjectCast<IModelView>(document->GetElement(modelViewId)) : nullptr;
        if (!view)
            return nullptr;
        const OwnerPtr<IPlane> plane = view->GetWorkPlane();
        const Coordinate3d frame = plane ? plane->GetCoordinate3d() : Coordinate3d();
        auto created = std::make_unique<IDrawingAnnotationText>();
        // Taken before the move below, after which created no longer holds the text. The caller
        // gets a pointer it does not own.
        IDrawingAnnotationText* const text = created.get();
        text->m_ModelViewId = modelViewId;
        text->m_AnchorPosition = frame.GetOrigin();
        text->m_Direction = frame.GetX();
        IGenericElement* const element = IGenericElement::Create(document, std::move(created), GetClassId().GetGuid(), options);
        IElementPosition::CreatePoint2dOnSingleAssociatedPlanePositionBehavior(element, view->GetWorkPlaneId(), frame.GetOrigin(), frame.GetX(), frame.GetY(),
                                                                               0.0);
        element->SetElementPositionPoints(IElementPositionPoints::CreateBaseOnElementPosition(element));
        element->SetElementTransformationComponent(std::make_unique<RichTextTransformationComponent>());
        return text;
    }

    void IDrawingAnnotationText::GetBorderMargins(double& left, double& top, double& right, double& bottom) const
    {
        left = m_LeftMargin;
        top = m_TopMargin;
        right = m_RightMargin;
        bottom = m_BottomMargin;
    }

    bool IDrawingAnnotationText::SetBorderMargins(double left, double top, double right, double bottom)
    {
        // All four are checked before the first is stored, so a negative or non-finite value
        // leaves the old margins as they were.
        for (const double margin : {left, top, right, bottom})
            if (!IsNumber(margin) || margin < 0)
                return false;
        return AssignField(this, m_LeftMargin, left) && AssignField(this, m_TopMargin, top) && AssignField(this, m_RightMargin, right) &&
               AssignField(this, m_BottomMargin, bottom);
    }

    bool IDrawingAnnotationText::IsSize(double value, std::wstring* error)
    {
        const bool isSize = IsNumber(value) && value > 0;
        if (!isSize && error)
            *error = L"数值必须大于0";
        return isSize;
    }

    void IDrawingAnnotationText::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        if (deletedIds.contains(m_GraphicsStyleId))
            SetGraphicsStyleId(ElementId());
    }

    void IDrawingAnnotationText::ReportParents(IElementParentReporter& reporter) const
    {
        ElementUtils::ReportParents(m_OwnerElement, reporter);
        if (m_ModelViewId.IsValid())
            reporter.ReportStrong(m_ModelViewId);
        if (m_GraphicsStyleId.IsValid())
            reporter.ReportWeak(m_GraphicsStyleId);
    }

    double IDrawingAnnotationText::GetSizeFactor() const
    {
        // Falls back to 1 without an owner, a view or a positive scale. A view scale of 0.01 gives
        // 100, so characters 3.5 high on the sheet stand 350 high in the model.
        const IDocument* const document = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        const IModelView* const view = document && m_IsCharSizeChangeWithViewScale ? ObjectCast<IModelView>(document->GetElement(m_ModelViewId)) : nullptr;
        return view && view->GetViewScale() > 0 ? 1 / view->GetViewScale() : 1;
    }

    IDrawingAnnotationText::Lines IDrawingAnnotationText::LayOut() const
    {
        Lines lines;
        const auto getWidth = [this](const std::wstring& text) {
            return IGraphicsRichText::GetTextWidth(text, m_CharHeight) * m_WidthFactor + m_CharacterSpacing * static_cast<double>(text.size());
        };
        // Wrapping works in unscaled sizes, like the margins. Infinite room lets each paragraph
        // through Wrap uncut.
        const double room = m_IsAutoWrap ? m_TextAreaWidth - m_LeftMargin - m_RightMargin : Constants::MATH_INFINITY;
        // The round that finds no further line break handles the rest of the string and is the
        // last, so an empty string or a trailing break still gives an empty line.
        for (size_t start = 0, end = 0; end != std::wstring::npos; start = end + 1)
        {
            end = m_CadStyleString.find(L'\n', start);
            Wrap(m_CadStyleString.substr(start, end == std::wstring::npos ? end : end - start), room, getWidth, lines.Texts);
        }
        for (const std::wstring& text : lines.Texts)
        {
            lines.Widths.push_back(getWidth(text));
            lines.Width = std::max(lines.Width, lines.Widths.back());
        }
        lines.Height = m_CharHeight * (1 + static_cast<double>(lines.Texts.size() - 1) * (1 + m_LineSpaceScale));
        return lines;
    }

    IDrawingAnnotationText::Area IDrawingAnnotationText::GetArea(const Lines& lines) const
    {
        const IElementPosition* const position = m_OwnerElement ? m_OwnerElement->GetElementPosition() : nullptr;
        // The normal comes first in the product so that the result points up: Z cross X is Y.
        const Vector3d up = (position ? position->GetBaseCoordinate3d().GetZ() : Vector3d::UnitZ).Cross(m_Direction);
        const double factor = GetSizeFactor();
        Area area;
        area.Width = std::max(m_TextAreaWidth, lines.Width + m_LeftMargin + m_RightMargin) * factor;
        area.Height = std::max(m_TextAreaHeight, lines.Height + m_TopMargin + m_BottomMargin) * factor;
        // Set up with the anchor as origin so that GetPoint, which needs the size too, can step
        // back from it. An anchor at the right end of a width of 40 puts the corner 40 to its
        // left.
        area.UpperLeft = Coordinate3d(m_AnchorPosition, m_Direction, up);
        area.UpperLeft = Coordinate3d(
            area.GetPoint(-AnnotationTextAlignment::GetShare(m_HorizontalAnchorPointType), -AnnotationTextAlignment::GetShare(m_VerticalAnchorPointType)),
            m_Direction, up);
        return area;
    }

    IDrawingAnnotationText::Area IDrawingAnnotationText::GetArea() const
    {
        return GetArea(LayOut());
    }

    void IDrawingAnnotationText::Transform(const Matrix4d& matrix)
    {
        const Area area = GetArea();
        Vector3d corner = area.GetPoint(0, 0);
        Vector3d direction = Vector3dUtils::TransformVector(m_Direction, matrix);
        if (matrix.IsMirror())
        {
            // Another corner becomes the upper left, so that the text does not read backwards.
            // Mirroring a text from x = 10 to 50 at x = 0 takes its right corner to -50 and turns
            // the direction back to +X, so it then covers -50 to -10. If the direction is not
            // reversed, the lower left corner is used.
            const bool isReversed = direction.Dot(m_Direction) < 0;
            corner = isReversed ? area.GetPoint(1, 0) : area.GetPoint(0, 1);
            direction = isReversed ? -direction : direction;
        }
        // The direction is set first because the second GetArea must already use it. The anchor is
        // then shifted by the gap between the wanted corner and the present one, which works for
        // any anchor type.
        if (SetDirection(direction))
            SetAnchorPosition(m_AnchorPosition + Vector3dUtils::TransformPoint(corner, matrix) - GetArea().GetPoint(0, 0));
    }

    OwnerPtr<IGraphicsElementShape> IDrawingAnnotationText::GetAnnotationTextGrep() const
    {
        const Lines lines = LayOut();
        const Area area = GetArea(lines);
        const double factor = GetSizeFactor();
        const Vector3d x = area.UpperLeft.GetX(), y = area.UpperLeft.GetY();
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Symbol);
        if (m_OwnerElement)
            shape->SetElementId(m_OwnerElement->GetElementId());
        if (!m_IsEnableThemeDefaultColor)
            shape->SetGraphicsStyleId(m_GraphicsStyleId);
        if (m_IsEnableBackgroundFill && !m_IsBackgroundFillTransparency)
        {
            OwnerPtr<IGraphicsRichText> background = IGraphicsRichText::Create(L"", {area.GetPoint(0, 1), x, y}, area.Width, area.Height);
            background->SetFillColor(m_BackgroundFillColor);
            shape->AddChild(std::move(background));
        }
        if (m_IsBorderVisible)
        {
            const std::array corners{area.GetPoint(0, 0), area.GetPoint(1, 0), area.GetPoint(1, 1), area.GetPoint(0, 1)};
            for (size_t i = 0; i < corners.size(); ++i)
                shape->AddChild(IGraphicsLine::Create(corners[i], corners[(i + 1) % corners.size()]));
        }
        // Dividing by the factor returns to unscaled sizes. The free height goes above the text by
        // the alignment's share: with 7.5 free, Middle, a top margin of 1 and characters 3.5 high,
        // the first line's lower edge lies 1 + 3.75 + 3.5 = 8.25 down.
        const double roomY = area.Height / factor - m_TopMargin - m_BottomMargin - lines.Height;
        double down = m_TopMargin + roomY * AnnotationTextAlignment::GetShare(m_VerticalAlignmentType) + m_CharHeight;
        for (size_t i = 0; i < lines.Texts.size(); ++i, down += m_CharHeight * (1 + m_LineSpaceScale))
        {
            // An empty line draws nothing but keeps its row, as down still advances.
            if (lines.Texts[i].empty())
                continue;
            const double roomX = area.Width / factor - m_LeftMargin - m_RightMargin - lines.Widths[i];
            const double across = m_LeftMargin + roomX * AnnotationTextAlignment::GetShare(m_HorizontalAlignmentType);
            const Vector3d corner = area.UpperLeft.GetWorldPoint(Vector3d(across, -down, 0) * factor);
            OwnerPtr<IGraphicsRichText> line = IGraphicsRichText::Create(lines.Texts[i], {corner, x, y}, lines.Widths[i] * factor, m_CharHeight * factor);
            line->SetFont(m_FontFileName, m_IsBold, m_IsItalic, m_IsUnderLine);
            shape->AddChild(std::move(line));
        }
        return shape;
    }
} // namespace zund

// The component is declared in this source file, so its registration has to come after the
// definition above.
ZUND_REGISTER_CLASS(zund::RichTextTransformationComponent)
