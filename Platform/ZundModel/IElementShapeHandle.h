// Grips: elements that stand for one control point of another element in one view, and what they do when they are dragged.
#pragma once

#include "ZundModel/IDocument.h"

namespace zund
{
    class IGraphicsElementShape;
    class IModelView;

    // What a grip does, kept apart from the element that represents it. The handle owns its
    // behaviour, and Create binds the two and passes on the handle's id, so an implementation must
    // not count on that id before then.
    class IElementShapeHandleBehavior : public IDbObject
    {
        ZUND_OBJECT(zund::IElementShapeHandleBehavior, IDbObject)
        virtual IDocument* GetDocument() const = 0;
        virtual ElementId GetElementShapeHandleId() const = 0;
        virtual void SetElementShapeHandleId(const ElementId& id) = 0; // when a handle takes the behaviour
        virtual ElementId GetModelViewId() const = 0;                  // the view whose work plane a drag turns in
        virtual bool Translate(const IElementMoveContext& context) = 0;
        // Runs within the handle's CollectCalculators, after the base class has added its own.
        virtual void GetCalculators(ICalculatorCollection* calculators) const = 0;
        // Runs within the handle's ReportParents, after the master has been reported; the
        // behaviour adds only what it depends on itself.
        virtual void ReportParents(IElementParentReporter& reporter) const = 0;
        virtual void UpdatePosition() = 0;
        virtual void AfterUpdatePosition() = 0;
        virtual void GetNearestPoint(Vector3d& point) const = 0;
        // The caller owns the shape that is returned.
        virtual OwnerPtr<IGraphicsElementShape> CreateGrahicsElementShapeInModelView(const IModelView* view) const = 0;
        virtual bool QueryAfterCreateShape() const = 0;
        virtual bool LastHostQuery() const = 0;
    };

    // Until Create fills it in, a handle has an invalid master and the index -1.
    class IElementShapeHandle : public IElement
    {
        ZUND_PERSISTED(zund::IElementShapeHandle, zund::IElement, "E34D9F17-6CB0-4A28-95F6-B2E1C7D80A40")
        ZUND_PROPERTY(ElementId, MasterElementId)
        ZUND_PROPERTY(int32_t, IndexInMasterElement, -1)
        ZUND_PROPERTY(zund::Vector3d, Position)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementShapeHandleBehavior>, Behavior)

    public:
        // Null only without a document. The master id and the index are stored as given, and the
        // document owns the result.
        static IElementShapeHandle* Create(IDocument* document, const zund::ElementId& masterId, int index, OwnerPtr<IElementShapeHandleBehavior> behavior);
        virtual zund::ElementId GetMasterElementId() const { return m_MasterElementId; }
        virtual int GetIndexInMasterElement() const { return m_IndexInMasterElement; } // of its control point
        // Null when the handle was created without a behaviour; ownership stays with the handle.
        virtual IElementShapeHandleBehavior* GetElementShapeHandleBehavior() const { return m_Behavior.get(); }
        virtual Vector3d GetPosition() const { return m_Position; }
        // Stores the point and marks GetPositionRdId; the master itself is not touched here.
        virtual void SetPosition(const Vector3d& position);
        virtual RegenDataId GetPositionRdId() const;
        virtual RegenDataId GetMasterRdId() const;
        virtual RegenDataId GetIndexRdId() const;

        void CollectCalculators(ICalculatorCollection& calculators) const override;
        void ReportParents(IElementParentReporter& reporter) const override;
    };
} // namespace zund
