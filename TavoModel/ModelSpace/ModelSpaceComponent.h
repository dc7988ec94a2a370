// How a model space is gripped, moved, deleted, copied and regenerated.
#pragma once

#include "TavoModel/MepElement/ElementTransformation.h"
#include "TavoModel/MepElement/MepElementPositionPoints.h"

namespace tavo
{
    // A grip in the middle of each side, which pushes it, and then one on each point of the outline, which drags it.
    class ModelSpacePositionPoints final : public PositionPoints
    {
        // A class modelled on another here needs an identifier string of its own: the five classes
        // each hand a different one to this macro.
        ZUND_PERSISTED(tavo::ModelSpacePositionPoints, zund::NdbObjectSchematic, "0000abe1 - 8d67 - 4fea - 92b5 - 0eb172780000", zund::IElementPositionPoints)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        // Counts both groups of grips, since one index runs through them: with a four-sided
        // outline there are eight.
        int GetControlPointCount() const override;
        // With four sides, 0 to 3 are the middles of the sides and 4 to 7 the points of the
        // outline.
        zund::Vector3d GetControlPoint(int index) const override;
        // The index decides what is done with the point, so it has to follow the same numbering as
        // GetControlPoint. Were the two groups swapped in one of them, a grip would drag what
        // belongs to another.
        void SetControlPoint(int index, const zund::Vector3d& point) override;

    private:
        int GetDataKind() const override;
    };

    // Its owner comes from TAVO_UNSTORED_OWNER, without the owner property that the grips, the
    // copy strategy and the regeneration declare.
    class ModelSpaceTransformationComponent final : public ElementTransformation
    {
        ZUND_PERSISTED(tavo::ModelSpaceTransformationComponent, zund::NdbObjectSchematic, "4DDB1F86 - B257 - 4993 - B7FA - 56FF26B65150",
                       zund::IElementTransformationComponent)
        TAVO_UNSTORED_OWNER

    public:
        bool Transform(const zund::Matrix4d& matrix) override;
        // The reason may be left out, so the pointer has to be tested before a text is written to
        // it.
        bool CanBeMoved(std::wstring* reason = nullptr) const override;
        bool CanBeRotated(std::wstring* reason = nullptr) const override;
    };

    class ModelSpaceDeletionComponent final : public zund::NdbObjectSchematic, public zund::IElementDeletionComponent
    {
        ZUND_PERSISTED(tavo::ModelSpaceDeletionComponent, zund::NdbObjectSchematic, "AF6C07E7 - BFFE - 43D7 - ABF1 - BD12C451309F",
                       zund::IElementDeletionComponent)
        TAVO_UNSTORED_OWNER

    public:
        bool CanBeDeleted() const override;
        // Fixed, whatever the state of the element; a refusal to delete can come only from
        // CanBeDeleted.
        bool LastHostQuery() const override { return true; }
    };

    class ModelSpaceCopyStrategyComponent final : public zund::NdbObjectSchematic, public zund::IElementCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::ModelSpaceCopyStrategyComponent, zund::NdbObjectSchematic, "BCD03FB5 - DA41 - 495D - BE7B - 891CA729C521",
                       zund::IElementCopyStrategyComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        // The outcome goes to the reporter, as nothing is returned and the component itself is
        // const.
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
    };

    class ModelSpaceRegenerationComponent final : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
        ZUND_PERSISTED(tavo::ModelSpaceRegenerationComponent, zund::NdbObjectSchematic, "DD7D4890 - 0C5C - 416D - 8A59 - 896E1105C4CF",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool CanHaveRegenData() const override { return true; }
        // Both answers are fixed, so what is calculated depends on what GetCalculators puts into
        // the collection.
        bool CanHaveCalculators() const override { return true; }
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
    };
} // namespace tavo
