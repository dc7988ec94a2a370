// The panel of an annotation text: whether its frame shows, how far it stands from the text, and whether the text wraps.
#pragma once

#include "TavoModelInterface/Enumerations.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundModel/IElementParameters.h"

namespace tavo
{
    // Keeps the frame settings and the fit type of one text as persisted properties and offers
    // them to the parameter system through the customizer interface. The owner element is held as
    // a plain pointer that may be null.
    class TextParametersCustomizer final : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
        ZUND_PERSISTED(tavo::TextParametersCustomizer, zund::NdbObjectSchematic, "27E5A8D0-91B4-4F6C-8D3A-0C72F6E1B594", zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(double, FrameGap, 0.0)
        ZUND_PROPERTY(bool, FrameVisible, false)
        ZUND_PROPERTY(TextFitType, TextFitType, TextFitType::NoWrap)

    public:
        TextParametersCustomizer() = default;
        // The element id is ignored; gap, visibility and fit type keep their defaults: 0.0, false
        // and NoWrap.
        TextParametersCustomizer(zund::IElement* element, const zund::ElementId&) : m_OwnerElement(element) {}

        double GetFrameGap() const { return m_FrameGap; }
        void SetFrameGap(double gap);
        void SetFrameVisible(bool value);
        void SetTextFitType(tavo::TextFitType type);

        // The comma stores the pointer first and then yields true, so null is accepted as well and
        // clears the owner.
        bool SetOwnerElement(zund::IElement* element) override { return m_OwnerElement = element, true; }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override; // the text follows
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        // Answers true whatever the id, so refusing a value is left to SetNativeParameter, which
        // can report an error text.
        bool IsParameterModifiable(int) const override { return true; }
        bool IsPresetParameter(const zund::UniIdentity&) const override { return true; }
        // Leaves the list as it came, so no value is withheld from the caller.
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}
    };
} // namespace tavo
