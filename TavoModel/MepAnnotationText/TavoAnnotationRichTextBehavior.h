// How texts on curves are gripped, moved and shown.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "ZundModel/IGenericElement.h"

namespace tavo
{
    class IMepAnnotationText;

    // Six grips on the edges and corners of the text's area: 0 and 1 in the middle of its ends, 4 to 7 at its corners. Dragging one
    // resizes the area, and the opposite side stays.
    class DrawingAnnotationTextPositionPoints final : public zund::NdbObjectSchematic, public zund::IElementPositionPoints
    {
        ZUND_PERSISTED(tavo::DrawingAnnotationTextPositionPoints, zund::NdbObjectSchematic, "604C832B - 34F1 - 4AB7 - 8109 - 88ED1235AB3F",
                       zund::IElementPositionPoints)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementPositionPoints>, DefaultPositionPoints)

    public:
        DrawingAnnotationTextPositionPoints() = default;
        explicit DrawingAnnotationTextPositionPoints(zund::IElement* element);
        int GetControlPointCount() const override;
        zund::Vector3d GetControlPoint(int index) const override;
        void SetControlPoint(int index, const zund::Vector3d& point) override;
        RegenDataId GetControlPointRdId(int index) const override;
        void MarkControlPointRdId(int index) override;
        bool SetOwnerElement(zund::IElement* element) override;
        const zund::IElement* GetOwnerElement() const override;
        zund::IElement* GetOwnerElement() override;
    };

    // Moves the text, unless it is moved with its host: it follows that one anyway.
    class DrawingAnnotationTextTransformationComponent final : public zund::NdbObjectSchematic, public zund::IElementTransformationComponent
    {
        ZUND_PERSISTED(tavo::DrawingAnnotationTextTransformationComponent, zund::NdbObjectSchematic, "9696E79A - 295A - 41C1 - 8BD4 - E6DEBA922AA8",
                       zund::IElementTransformationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementTransformationComponent>, BaseComponent)

    public:
        DrawingAnnotationTextTransformationComponent() = default;
        explicit DrawingAnnotationTextTransformationComponent(zund::OwnerPtr<zund::IElementTransformationComponent> base) : m_BaseComponent(std::move(base)) {}
        bool SetOwnerElement(zund::IElement* element) override;
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        bool Translate(const zund::IElementMoveContext& context) override;
        bool Rotate(const zund::Vector3d& point, const zund::Vector3d& axis, double angle) override;
        bool QueryAfterRotate() const override { return false; }
        bool Transform(const zund::Matrix4d& matrix) override;
        bool CanBeMoved(std::wstring* = nullptr) const override { return true; }
        bool CanBeRotated(std::wstring* = nullptr) const override { return true; }
        bool LastHostQuery() const override { return false; }

    private:
        bool IsTransformedWithHost() const;
        template <class Move>
        bool MoveText(Move move);
    };

    // A text shows in its own view alone, and there while its host shows.
    class DrawingAnnotationTextViewSpecificShapeComponent final : public zund::NdbObjectSchematic, public zund::IElementViewSpecificShapeComponent
    {
        ZUND_PERSISTED(tavo::DrawingAnnotationTextViewSpecificShapeComponent, zund::NdbObjectSchematic, "78822023 - 3E0C - 4EFB - B42B - EF5E33468F74",
                       zund::IElementViewSpecificShapeComponent)
        TAVO_UNSTORED_OWNER

    public:
        bool IsVisibleInModelView(const zund::IModelView* view) const override;
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateViewSpecificElementShape(const zund::IModelView* view) const override;
        bool QueryAfterCreateShape() const override { return false; }
        void LastHostOperation() override {}
    };

    // Older documents bring it. It does nothing.
    class DrawingAnnotationTextUiManipulatorComponent_deprecated final : public zund::NdbObjectSchematic, public zund::IElementUiManipulatorComponent
    {
        ZUND_PERSISTED(tavo::DrawingAnnotationTextUiManipulatorComponent_deprecated, zund::NdbObjectSchematic, "F1F1AAE0 - FA32 - 4386 - AEEB - 1A746116AFD6",
                       zund::IElementUiManipulatorComponent)

    public:
        bool SetOwnerElement(zund::IElement*) override { return true; }
        const zund::IElement* GetOwnerElement() const override { return nullptr; }
        zund::IElement* GetOwnerElement() override { return nullptr; }
        std::vector<zund::OwnerPtr<zund::IObject>> GetUiManipulators() const override { return {}; }
    };
} // namespace tavo
