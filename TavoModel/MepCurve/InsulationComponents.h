// What wraps a pipe, a duct or a fitting is an element without a place of its own: it is drawn around its host, anew whenever
// that or the thickness changes. Each kind has components of its own; what they do stands here.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    // What the components ask of an insulation.
    class InsulationKind
    {
    public:
        virtual ~InsulationKind() = default;
        virtual zund::ElementId GetHostId() const = 0;
        virtual double GetThickness() const = 0;
        virtual bool SetThickness(double thickness) = 0;
        virtual RegenDataId GetThicknessRdId() const = 0;
        virtual bool RegenGRep() = 0;

        static InsulationKind* Get(const zund::IElement* element); // null for any other element
    };

    class InsulationParametersCustomizer : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
    public:
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override;
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        bool IsParameterModifiable(int definitionId) const override;
        bool IsPresetParameter(const zund::UniIdentity&) const override { return true; }
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}
    };

    // Host and insulation are copied together.
    class InsulationCopyStrategy : public zund::NdbObjectSchematic, public zund::IElementCopyStrategyComponent
    {
    public:
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
    };

    class InsulationUtils
    {
    public:
        static void AddCalculators(const zund::IElement* element, zund::ICalculatorCollection& calculators);
        static bool CheckThickness(double thickness); // tells the user why it can't be
        // Shows the bodies of the shape in the style of the category; without any, what is shown stays.
        static bool SetGraphics(zund::IElement* element, zund::OwnerPtr<zund::IGraphicsElementShape> shape, const zund::UniIdentity& category);
        // The components of a new insulation, and what its element says of itself.
        static void SetUpElement(zund::IElement* element, const zund::ElementId& typeId, const zund::UniIdentity& implementationUid,
                                 zund::OwnerPtr<zund::IElementRegenerationComponent> regeneration,
                                 zund::OwnerPtr<zund::IElementParametersCustomizer> customizer,
                                 zund::OwnerPtr<zund::IElementCopyStrategyComponent> copyStrategy);
    };

    // Adds to what the host's own component answers. A kind has the fields OwnerElement and ElementRegenerationBehavior.
    template <class Self>
    class InsulationRegeneration : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
    public:
        bool SetOwnerElement(zund::IElement* element) override
        {
            static_cast<Self*>(this)->m_OwnerElement = element;
            return !GetBehavior() || GetBehavior()->SetOwnerElement(element);
        }
        zund::IElement* GetOwnerElement() override { return static_cast<Self*>(this)->m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return static_cast<const Self*>(this)->m_OwnerElement; }
        bool CanHaveRegenData() const override { return !GetBehavior() || GetBehavior()->CanHaveRegenData(); }
        bool CanHaveCalculators() const override { return !GetBehavior() || GetBehavior()->CanHaveCalculators(); }
        void GetCalculators(zund::ICalculatorCollection* calculators) const override
        {
            if (GetBehavior())
                GetBehavior()->GetCalculators(calculators);
            InsulationUtils::AddCalculators(GetOwnerElement(), *calculators);
        }

    private:
        zund::IElementRegenerationComponent* GetBehavior() const // null where a damaged document has lost it
        {
            return static_cast<const Self*>(this)->m_ElementRegenerationBehavior.get();
        }
    };
} // namespace tavo
