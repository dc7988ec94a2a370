// The components by which the product gives an element its behaviour. The element owns them and tells them whose they are.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "ZundDatabase/NdbObject.h"
#include "ZundMath/Vector.h"
#include "ZundModel/Regeneration.h"

namespace zund
{
    class ICopyContext;
    class ICopyStrategyReporter;
    class ICurve3d;
    class IElementMoveContext;
    class IGeometry;
    class IGraphicsElementShape;
    class IModelView;
    class IPasteHelper;
    class Coordinate3d;
    class Matrix4d;

    // What all component interfaces have first.
    class IElementComponent : public INoElementIdDbObject
    {
    public:
        virtual bool SetOwnerElement(IElement* element) = 0; // when attached, and again after loading, copying and undo
        virtual const IElement* GetOwnerElement() const = 0;
        virtual IElement* GetOwnerElement() = 0;
    };

    // Gives the element its calculators; asked anew at every regeneration.
    class IElementRegenerationComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementRegenerationComponent, INoElementIdDbObject)
        static OwnerPtr<IElementRegenerationComponent> CreateDefaultRegenerationComponent();
        virtual bool CanHaveRegenData() const = 0;
        virtual bool CanHaveCalculators() const = 0;
        virtual void GetCalculators(ICalculatorCollection* calculators) const = 0;
    };

    // The only way in which the platform moves, turns, mirrors or drags an element.
    class IElementTransformationComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementTransformationComponent, INoElementIdDbObject)
        static void MarkTransformedRdId(IElement* element);
        static RegenDataId GetTransformedRdId(const ElementId& id);
        virtual bool Translate(const IElementMoveContext& context) = 0;
        virtual bool Rotate(const Vector3d& point, const Vector3d& axis, double angle) = 0;
        virtual bool QueryAfterRotate() const = 0;
        virtual bool Transform(const Matrix4d& matrix) = 0;
        virtual bool CanBeMoved(std::wstring* reason = nullptr) const = 0;
        virtual bool CanBeRotated(std::wstring* reason = nullptr) const = 0;
        virtual bool LastHostQuery() const = 0;
    };

    class IElementMoveContext : public IObject
    {
        ZUND_OBJECT(zund::IElementMoveContext, IObject)
        static OwnerPtr<IElementMoveContext> CreateElementMoveContext(IDocument* document, const std::set<ElementId>& movedElementIds, const Vector3d& move);
        virtual IDocument* GetDocument() const = 0;
        virtual const std::set<ElementId>& GetMovedElementIds() const = 0;
        virtual const Vector3d& GetMoveVector() const = 0; // in a drag one step, not the total
        virtual bool IsElementMoved(const ElementId& id) const = 0;
    };

    // The element's look in one model view.
    class IElementViewSpecificShapeComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementViewSpecificShapeComponent, INoElementIdDbObject)
        virtual bool IsVisibleInModelView(const IModelView* view) const = 0;
        virtual OwnerPtr<IGraphicsElementShape> CreateViewSpecificElementShape(const IModelView* view) const = 0; // empty: the view shows the model graphics
        virtual bool QueryAfterCreateShape() const = 0;
        virtual void LastHostOperation() = 0;
    };

    class IElementDeletionComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementDeletionComponent, INoElementIdDbObject)
        virtual bool CanBeDeleted() const = 0;
        virtual bool LastHostQuery() const = 0;
    };

    // Tells what a copy of the element takes along.
    class IElementCopyStrategyComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementCopyStrategyComponent, INoElementIdDbObject)
        virtual void Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const = 0;
    };

    class IElementCopyPasteComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementCopyPasteComponent, INoElementIdDbObject)
        virtual OwnerPtr<IPasteHelper> GetPasteHelper() const = 0;
        virtual void UpdateAfterCopy(const ICopyContext& context) = 0; // on the copy
        virtual void UpdateForWeakParentCopied(const IDocument* from, const IElement* source, const IElement* copy) const = 0;
        virtual bool ShouldBeCopiedTogether(const ICopyContext& context) const = 0;
        virtual bool IsStrongParentsNeedCopied() const = 0;
        virtual bool CanBeCopied(std::wstring* reason) const = 0;
    };

    // Lets others follow the element's position: levels and planes have one, spaces too. Not stored.
    class IElementPositionReportComponent : public IObject
    {
        ZUND_OBJECT(zund::IElementPositionReportComponent, IObject)
        virtual bool GetCoordinate3d(Coordinate3d& out) const = 0; // false for an element that is no plane
        virtual bool GetHeight(double& out) const = 0;
        virtual void ReportRegenDataIds(std::vector<RegenDataId>* ids) const = 0;
    };

    // The element's grips. Its own operations come before those about the owner.
    class IElementPositionPoints : public IDbObject
    {
        ZUND_OBJECT(zund::IElementPositionPoints, IDbObject)
        static OwnerPtr<IElementPositionPoints> CreateBaseOnElementPosition(IElement* element);
        virtual int GetControlPointCount() const = 0;
        virtual Vector3d GetControlPoint(int index) const = 0;
        virtual void SetControlPoint(int index, const Vector3d& point) = 0;
        virtual RegenDataId GetControlPointRdId(int index) const = 0;
        virtual void MarkControlPointRdId(int index) = 0;
        virtual bool SetOwnerElement(IElement* element) = 0;
        virtual const IElement* GetOwnerElement() const = 0;
        virtual IElement* GetOwnerElement() = 0;
    };

    // --- kinds that only stored documents bring: kept unchanged, never called ---

    class IElementSnapComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementSnapComponent, INoElementIdDbObject)
        static OwnerPtr<IElementSnapComponent> CreateSimpleElementSnapComponent();
        virtual std::vector<OwnerPtr<IGeometry>> GetRemoteSnappableGeometry() const = 0;
        virtual void LastHostOperation() = 0;
    };
    class IElementOffsetComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementOffsetComponent, INoElementIdDbObject)
        virtual bool QueryFirst() const = 0;
        virtual bool QuerySecond() const = 0;
        virtual std::vector<OwnerPtr<ICurve3d>> GetListThird() const = 0;
        virtual OwnerPtr<ICurve3d> GetOffsetBaseCurve() const = 0;
        virtual bool SetOffsetBaseCurve(int unused, const ICurve3d* curve) = 0;
        virtual std::vector<OwnerPtr<ICurve3d>> GetListSixth() const = 0;
        virtual bool QuerySeventh() const = 0;
    };
    class IElementAlignComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementAlignComponent, INoElementIdDbObject)
        virtual bool HostQuery1() = 0;
        virtual bool HostQuery2() = 0;
    };
    class IElementTrimComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementTrimComponent, INoElementIdDbObject)
        virtual bool HostQuery1() const = 0;
        virtual OwnerPtr<ICurve3d> HostOperation2() = 0;
        virtual bool HostOperation3(OwnerPtr<ICurve3d> curve) = 0;
    };
    class IElementUiManipulatorComponent : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementUiManipulatorComponent, INoElementIdDbObject)
        virtual std::vector<OwnerPtr<IObject>> GetUiManipulators() const = 0;
    };
} // namespace zund
