// The panel of a model space: its level, and its height under the name of an offset. (The class is stored under this name.)
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    // Holds no values of its own: what it reads or writes belongs to the ModelSpace found on its
    // owner. The owner therefore has to be set before parameters are read or written.
    class ModelSpaceParamentersCustomizer final : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
        ZUND_PERSISTED(tavo::ModelSpaceParamentersCustomizer, zund::NdbObjectSchematic, "B65A71B8 - F100 - 4C48 - A9BC - 1B22A70EE676",
                       zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)

    public:
        bool SetOwnerElement(zund::IElement* element) override { return SetOwner(m_OwnerElement, element); }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override;
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        // True for every id, so a change can be turned down only by SetNativeParameter, which has
        // an error text for it.
        bool IsParameterModifiable(int) const override { return true; }
        bool IsPresetParameter(const zund::UniIdentity&) const override { return false; }
        // Leaves the list of values as it was passed in, so nothing is withheld from the choice.
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}
    };

    // The database knows this class, too, though no element has such a panel.
    class ModelSpaceElementParametersCustomizer : public zund::IElementParametersCustomizer
    {
        // Registered by hand in the source file, where the names of this class and its base are
        // given as strings. They have to be changed there when either is renamed.
        ZUND_OBJECT(tavo::ModelSpaceElementParametersCustomizer, zund::IElementParametersCustomizer)
        using NdbParent = zund::IElementParametersCustomizer;
        static const zund::ClassId& GetClassId();

        // The comma operator stores the element and then yields true, so null is accepted as well
        // and takes the owner away.
        bool SetOwnerElement(zund::IElement* element) override { return m_OwnerElement = element, true; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement.Get(); }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement.Get(); }
        bool IsParameterModifiable(int) const override { return true; }
        // Null, with a warning, when there is no owner.
        zund::IDocument* GetDocument() const;

    private:
        // A weak reference doesn't keep the element alive, so what Get() returns has to be tested
        // before use, as GetDocument does.
        zund::WeakReference<zund::IElement> m_OwnerElement;
    };
} // namespace tavo
