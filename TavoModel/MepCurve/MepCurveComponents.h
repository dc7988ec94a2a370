// The components that pipes, ducts, cable trays, conduits and coil pipes share: how a curve is copied, parametrised,
// gripped, moved and regenerated. The curve kinds derive from them or attach them as they are.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/MepElement/ElementCopying.h"
#include "TavoModel/MepElement/ElementTransformation.h"
#include "TavoModel/MepElement/MepElementPositionPoints.h"
#include "TavoModelInterface/IMepCurve.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    // Finishes a copied curve. The owner is the new element, whose id is entered in the system
    // that the curve names; a curve without a system skips that step. After this the copy's
    // connectors are looked at again. It needs the document and the copied system id to be in
    // place already.
    class MepCurveCopyPasteComponent : public ElementCopyPaste
    {
        ZUND_PERSISTED(tavo::MepCurveCopyPasteComponent, zund::NdbObjectSchematic, "6024065A - 4206 - 434C - 9766 - C5C1793F4BFC",
                       zund::IElementCopyPasteComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        explicit MepCurveCopyPasteComponent(zund::IElement* owner = nullptr) : m_pOwnerElement(owner) {}
        void UpdateAfterCopy(const zund::ICopyContext& context) override; // the copy joins its system
    };

    // Sorts what a curve refers to before it is copied. The insulation goes with it as a copy, the
    // system and a valid building storey are kept as they are, and the connectors report for
    // themselves.
    class MepCurveCopyStrategyComponent : public zund::NdbObjectSchematic, public zund::IElementCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::MepCurveCopyStrategyComponent, zund::NdbObjectSchematic, "F3980BD5 - 5633 - 404C - 973A - 51999C8CF193",
                       zund::IElementCopyStrategyComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        explicit MepCurveCopyStrategyComponent(zund::IElement* owner = nullptr) : m_pOwnerElement(owner) {}
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
    };

    // Lets the position decide which parameters a curve has. None of them is native to the
    // component: reading one gives an invalid parameter, and setting one marks the curve so that
    // what depends on its parameters is brought up to date.
    class MepCurveParametersCustomizer : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
        ZUND_PERSISTED(tavo::MepCurveParametersCustomizer, zund::NdbObjectSchematic, "51A0A22A - B18D - 45FE - 95B6 - B54F5BD7178D",
                       zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)

    public:
        explicit MepCurveParametersCustomizer(zund::IElement* owner = nullptr) : m_OwnerElement(owner) {}
        // Null as long as no owner is set, and without a warning, unlike the method of the same
        // name in MepCurvePositionPoints.
        zund::IDocument* GetDocument() const { return m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr; }
        bool SetOwnerElement(zund::IElement* element) override { return SetOwner(m_OwnerElement, element); }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override; // writes nothing: marks that a parameter of the curve changes
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;          // those of the position, but Offset
        // Answers no for every id; SetNativeParameter doesn't ask it.
        bool IsParameterModifiable(int) const override { return false; }
        bool IsPresetParameter(const zund::UniIdentity&) const override { return true; }
        // Leaves the list of values as it comes, so nothing is held back from the choice.
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}
    };

    // Keeps the offsets out of a curve's panel, which shows heights. A kind adds its class id.
    class MepCurveParameterGroups : public zund::NdbObjectSchematic, public zund::IElementParameterGroupOverride
    {
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        // Fills the result with clones, so the given groups keep their parameters. The result is
        // cleared first and must therefore not be the same object as the input.
        void AdjustParameterGroup(const std::vector<zund::ParameterGroup>& groups, std::vector<zund::ParameterGroup>& adjusted) const override;
        void LastHostOperation() override {}

    protected:
        // The place for a kind to hide whole groups. It gets the group's name, and false leaves
        // the group out together with its parameters.
        virtual bool IsGroupShown(const std::wstring&) const { return true; }

    private:
        // A plain member, not declared through ZUND_PROPERTY like the owners of the other
        // components here.
        zund::IElement* m_pOwnerElement = nullptr;
    };

    // The grips of a curve: the points of its position. Dragging one turns the curve about the other end, or about its corner.
    class MepCurvePositionPoints : public PositionPoints
    {
        ZUND_PERSISTED(tavo::MepCurvePositionPoints, zund::NdbObjectSchematic, "EFB68171 - 8BC1 - 4DE4 - 996E-5F2653CFE7FE", zund::IElementPositionPoints)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        explicit MepCurvePositionPoints(zund::IElement* owner = nullptr) : m_pOwnerElement(owner) {}
        // Warns and gives null when there is no owner.
        zund::IDocument* GetDocument() const;
        // The stored point with the curve's grip offset added. It can therefore differ from the
        // point that the position holds.
        zund::Vector3d GetControlPoint(int index) const override;
        // Moves more than the one point: the curve turns as a whole about a point chosen by the
        // index. Without a curve it warns and changes nothing.
        void SetControlPoint(int index, const zund::Vector3d& point) override;

    private:
        int GetDataKind() const override;
    };

    // Moves, turns or mirrors a curve in a fixed order: announce, position, section, air
    // terminals, mark. Insulation is the exception, as it follows its host and is left alone.
    class MepCurveTransformationComponent : public ElementTransformation
    {
        ZUND_PERSISTED(tavo::MepCurveTransformationComponent, zund::NdbObjectSchematic, "E36DCFEA - D047 - 47DC - AE94 - 2E2E48662411",
                       zund::IElementTransformationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        // False means that an owner, position or curve is missing, or that the announcement or the
        // position refused. In none of these cases is the element marked as transformed.
        bool Transform(const zund::Matrix4d& matrix) override; // takes the connectors along the curve with it
    };

    // Names the calculators that keep a curve current. Which of them are added depends on the
    // network updater and on the kind of curve.
    class MepCurveRegenerationComponent : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
        ZUND_PERSISTED(tavo::MepCurveRegenerationComponent, zund::NdbObjectSchematic, "C68DFBB5 - 7D5D - 43B4 - A4E3 - FE4779FDD1D1",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        explicit MepCurveRegenerationComponent(zund::IElement* owner = nullptr) : m_OwnerElement(owner) {}
        bool CanHaveRegenData() const override { return true; }
        bool CanHaveCalculators() const override { return true; }
        // Adds those for graphics and reference plane first. The position's calculator follows if
        // the updater asks for it, and then those for connectors along the curve and for the
        // system's code, as far as the kind has ids for them.
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
    };
} // namespace tavo
