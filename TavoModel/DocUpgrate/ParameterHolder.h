// Whose parameters are brought up to date: those of elements and types, and those that families give to what comes later.
#pragma once

#include "ZundModel/Family.h"

namespace tavo
{
    class ParameterHolder
    {
    public:
        ParameterHolder(const zund::IElement& element) : m_Element(&element) {}
        ParameterHolder(zund::IFamily& family, bool areOfTypes)
            : m_Element(&family), m_Given(areOfTypes ? &family.GetTypeParameters() : &family.GetInstanceParameters())
        {
        }

        static std::vector<ParameterHolder> GetOfFamilies(const zund::IDocument& document, const zund::UniIdentity& category, bool areOfTypes);

        zund::IDocument* GetDocument() const { return m_Element->GetDocument(); }
        zund::OwnerPtr<zund::IParameter> Find(const zund::IParameterDefinition* definition) const; // null when there is none
        bool Set(const zund::IParameter& parameter) const;
        bool Add(const zund::IParameter& parameter) const;
        bool Replace(const zund::IParameter& parameter) const;   // the one of its definition, whose value is of another kind
        bool Drop(const zund::UniIdentity& definitionUid) const; // what a family defines stays: its graphics may need it

    private:
        using Parameters = std::vector<zund::OwnerPtr<zund::IParameter>>;
        zund::IParameter* FindGiven(const zund::UniIdentity& definitionUid) const;

        const zund::IElement* m_Element;
        Parameters* m_Given = nullptr; // by a family
    };
} // namespace tavo
