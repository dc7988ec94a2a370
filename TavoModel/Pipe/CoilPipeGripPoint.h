// A grip in the middle of one straight piece of a coil pipe: dragging it moves the piece, and the neighbours follow.
#pragma once

#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IElementShapeHandle.h"

namespace tavo
{
    class CoilPipeGripPointBehavior final : public zund::NdbObjectSchematic, public zund::IElementShapeHandleBehavior
    {
        ZUND_PERSISTED(tavo::CoilPipeGripPointBehavior, zund::NdbObjectSchematic, "E44A2D35 - BD1A - 4EC2 - ACB3 - 7E95634B1AFE",
                       zund::IElementShapeHandleBehavior)
        ZUND_PROPERTY(zund::IDocument*, Document, nullptr)
        ZUND_PROPERTY(ElementId, ModelViewId)
        ZUND_PROPERTY(ElementId, ElementShapeHandleId)

    public:
        CoilPipeGripPointBehavior() = default;
        CoilPipeGripPointBehavior(zund::IDocument* document, const zund::ElementId& modelViewId) : m_Document(document), m_ModelViewId(modelViewId) {}

        zund::IElementShapeHandle* GetElementShapeHandle() const; // a missing one is warned of
        zund::IDocument* GetDocument() const override { return m_Document; }
        zund::ElementId GetElementShapeHandleId() const override { return m_ElementShapeHandleId; }
        void SetElementShapeHandleId(const zund::ElementId& id) override { zund::AssignField(this, m_ElementShapeHandleId, id); }
        zund::ElementId GetModelViewId() const override { return m_ModelViewId; }
        bool Translate(const zund::IElementMoveContext& context) override; // false, the path as it was, when it can't follow
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void UpdatePosition() override;
        void AfterUpdatePosition() override {}
        void GetNearestPoint(zund::Vector3d& point) const override;
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateGrahicsElementShapeInModelView(const zund::IModelView* view) const override;
        bool QueryAfterCreateShape() const override { return false; }
        bool LastHostQuery() const override { return false; }
    };
} // namespace tavo
