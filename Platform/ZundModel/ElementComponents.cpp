// The components that the platform makes for the product to keep.
#include "ZundModel/ElementComponents.h"

#include "ZundGeometry/Curves.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/IDrawingAnnotationText.h"

namespace zund
{
    // Stands in where an element needs a regeneration component but has no calculators of its own
    // to give. It holds only the owner, as a plain pointer.
    class DefaultRegenerationComponent : public NdbObjectSchematic, public IElementRegenerationComponent
    {
        ZUND_PERSISTED(zund::DefaultRegenerationComponent, zund::NdbObjectSchematic, "F6B1D2C4-08A5-4B53-9B5B-35B7E8E2A6F1",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)

    public:
        // The comma operator stores the pointer and then yields true, so null is accepted too and
        // detaches the component.
        bool SetOwnerElement(IElement* element) override { return m_OwnerElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_OwnerElement; }
        IElement* GetOwnerElement() override { return m_OwnerElement; }
        bool CanHaveRegenData() const override { return true; }
        bool CanHaveCalculators() const override { return true; }
        // Leaves the collection as it is, although CanHaveCalculators answers true.
        void GetCalculators(ICalculatorCollection*) const override {}
    };

    // Remembers its owner and offers no geometry to snap to.
    class SimpleElementSnapComponent : public NdbObjectSchematic, public IElementSnapComponent
    {
        ZUND_PERSISTED(zund::SimpleElementSnapComponent, zund::NdbObjectSchematic, "0A4E9C37-5D1B-4E86-8F0C-C2D96B7A1E58", zund::IElementSnapComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)

    public:
        bool SetOwnerElement(IElement* element) override { return m_OwnerElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_OwnerElement; }
        IElement* GetOwnerElement() override { return m_OwnerElement; }
        std::vector<OwnerPtr<IGeometry>> GetRemoteSnappableGeometry() const override { return {}; }
        void LastHostOperation() override {}
    };

    // The points of the element's position.
    class ElementPositionPoints : public NdbObjectSchematic, public IElementPositionPoints
    {
        ZUND_PERSISTED(zund::ElementPositionPoints, zund::NdbObjectSchematic, "95D07B2E-E3C1-4C0A-A7F8-1B6D4F9E2C83", zund::IElementPositionPoints)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)

    public:
        // Without an owner or a position there are no points, and a loop over the count does
        // nothing.
        int GetControlPointCount() const override
        {
            const IElementPosition* const position = GetPosition();
            return position ? position->GetControlPointCount() : 0;
        }
        // The index goes to the position unchecked. The default vector returned without a position
        // looks like a real point, so callers should go by the count.
        Vector3d GetControlPoint(int index) const override
        {
            const IElementPosition* const position = GetPosition();
            return position ? position->GetPointByIndex(index) : Vector3d();
        }
        void SetControlPoint(int index, const Vector3d& point) override
        {
            if (IElementPosition* const position = GetPosition())
                position->SetPointByIndex(index, point);
        }
        RegenDataId GetControlPointRdId(int index) const override
        {
            // The kind is made once, at the first call, and shared by all objects of this class
            // and those derived from it. Points differ by element id and index: point 2 of an
            // element has the id {element, kind, 2}.
            static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"ControlPoint", L"ElementPositionPoints");
            return m_OwnerElement ? RegenDataId{m_OwnerElement->GetElementId(), kind, index} : RegenDataId();
        }
        void MarkControlPointRdId(int index) override { MarkRegenData(m_OwnerElement, GetControlPointRdId(index)); }
        bool SetOwnerElement(IElement* element) override { return m_OwnerElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_OwnerElement; }
        IElement* GetOwnerElement() override { return m_OwnerElement; }

    private:
        // Asked of the owner at each call and not kept, so no pointer to a replaced position is
        // left behind.
        IElementPosition* GetPosition() const { return m_OwnerElement ? m_OwnerElement->GetElementPosition() : nullptr; }
    };

    // Around the area of a rich text: the middles of its left, right, upper and lower edge, then its corners. Each moves the whole.
    class RichTextPositionPoints final : public ElementPositionPoints
    {
        // Adds no property of its own; the owner is kept by the base class, and so are the
        // regeneration ids of the points.
        ZUND_PERSISTED(zund::RichTextPositionPoints, zund::ElementPositionPoints, "4D92F7A0-B316-4E5C-9C08-63E1D5B7A826")

    public:
        // The table's size, eight, whatever the owner is; GetControlPoint gives a default vector
        // if no text is found.
        int GetControlPointCount() const override { return static_cast<int>(s_Points.size()); }
        Vector3d GetControlPoint(int index) const override
        {
            // The index is tested before the table is read, and a bad one counts as no text. Index
            // 3, for example, takes {0.5, 1} and asks the area for the point halfway across and
            // fully down, the middle of the lower edge.
            const IDrawingAnnotationText* const text = index >= 0 && index < GetControlPointCount() ? FindText(m_OwnerElement) : nullptr;
            const Vector2d point = text ? s_Points[static_cast<size_t>(index)] : Vector2d();
            return text ? text->GetArea().GetPoint(point.GetX(), point.GetY()) : Vector3d();
        }
        void SetControlPoint(int index, const Vector3d& point) override
        {
            // Shifts the anchor by the way the dragged point goes, so the size stays. If a corner
            // at (2, 3, 0) is set to (5, 3, 0), the anchor moves by (3, 0, 0). The index test
            // matters here too: for a bad index GetControlPoint gives a default vector, and the
            // text would jump by the whole of the given point.
            if (IDrawingAnnotationText* const text = index >= 0 && index < GetControlPointCount() ? FindText(m_OwnerElement) : nullptr)
                text->SetAnchorPosition(text->GetAnchorPosition() + point - GetControlPoint(index));
        }
        // Static, so that CreateBaseOnElementPosition can ask about an element before any points
        // object exists. The text is the external object of a generic element, hence two casts;
        // null if either fails.
        static IDrawingAnnotationText* FindText(IElement* element)
        {
            IGenericElement* const generic = ObjectCast<IGenericElement>(element);
            return generic ? ObjectCast<IDrawingAnnotationText>(generic->GetExternalObject()) : nullptr;
        }

    private:
        // The order is the meaning of the index, which also goes into the regeneration ids;
        // reordering would make existing indices name other points.
        static constexpr std::array<Vector2d, 8> s_Points{
            {{0, 0.5}, {1, 0.5}, {0.5, 0}, {0.5, 1}, {0, 1}, {0, 0}, {1, 0}, {1, 1}}}; // across and down, as shares of the area
    };

    namespace
    {
        class ElementMoveContext final : public IElementMoveContext
        {
        public:
            ElementMoveContext(IDocument* document, const std::set<ElementId>& movedElementIds, const Vector3d& move)
                : m_pDocument(document), m_MovedElementIds(movedElementIds), m_Move(move)
            {
            }
            IDocument* GetDocument() const override { return m_pDocument; }
            const std::set<ElementId>& GetMovedElementIds() const override { return m_MovedElementIds; }
            const Vector3d& GetMoveVector() const override { return m_Move; }
            // An invalid id never counts as moved, even if the set contains it.
            bool IsElementMoved(const ElementId& id) const override { return id.IsValid() && m_MovedElementIds.contains(id); }

        private:
            IDocument* m_pDocument;
            // A copy, so the context does not depend on the caller's set staying alive; the
            // document is only pointed to.
            std::set<ElementId> m_MovedElementIds;
            Vector3d m_Move;
        };
    } // namespace

    OwnerPtr<IElementRegenerationComponent> IElementRegenerationComponent::CreateDefaultRegenerationComponent()
    {
        return std::make_unique<DefaultRegenerationComponent>();
    }

    OwnerPtr<IElementSnapComponent> IElementSnapComponent::CreateSimpleElementSnapComponent()
    {
        return std::make_unique<SimpleElementSnapComponent>();
    }

    OwnerPtr<IElementPositionPoints> IElementPositionPoints::CreateBaseOnElementPosition(IElement* element)
    {
        // The plain points are the default and are replaced if the element holds a rich text. The
        // choice is made once, here, and does not follow a later change of the element.
        OwnerPtr<IElementPositionPoints> points = std::make_unique<ElementPositionPoints>();
        if (RichTextPositionPoints::FindText(element))
            points = std::make_unique<RichTextPositionPoints>();
        // Set only after the choice, so that the object handed out is the one that knows its
        // owner.
        points->SetOwnerElement(element);
        return points;
    }

    OwnerPtr<IElementMoveContext> IElementMoveContext::CreateElementMoveContext(IDocument* document, const std::set<ElementId>& movedElementIds,
                                                                                const Vector3d& move)
    {
        return std::make_unique<ElementMoveContext>(document, movedElementIds, move);
    }

    void IElementTransformationComponent::MarkTransformedRdId(IElement* element)
    {
        // The id is read from the element, so null has to be turned away first.
        if (element)
            MarkRegenData(element, GetTransformedRdId(element->GetElementId()));
    }

    // Needs only the id, so the data can be named without having the element at hand.
    RegenDataId IElementTransformationComponent::GetTransformedRdId(const ElementId& id)
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Transformed", L"IElementTransformationComponent");
        // One id stands for the whole element, so the index is -1 and not a position in a list.
        return {id, kind, -1};
    }
} // namespace zund

// The four persisted classes are registered; ElementMoveContext is not persisted and so does not
// appear here.
ZUND_REGISTER_CLASS(zund::DefaultRegenerationComponent)
ZUND_REGISTER_CLASS(zund::SimpleElementSnapComponent)
ZUND_REGISTER_CLASS(zund::ElementPositionPoints)
ZUND_REGISTER_CLASS(zund::RichTextPositionPoints)
