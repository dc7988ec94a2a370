#include "TavoModel/DocUpgrate/ParameterHolder.h"

#include <algorithm>

#include "TavoModelInterface/TavoDocumentUtils.h"

using namespace zund;

namespace tavo
{
    std::vector<ParameterHolder> ParameterHolder::GetOfFamilies(const IDocument& document, const UniIdentity& category, bool areOfTypes)
    {
        std::vector<ParameterHolder> holders;
        for (IFamily* const family : TavoDocumentUtils::GetFamliesByCategory(&document, category))
            holders.emplace_back(*family).m_Given = areOfTypes ? &family->GetTypeParameters() : &family->GetInstanceParameters();
        return holders;
    }

    IParameter* ParameterHolder::FindGiven(const UniIdentity& definitionUid) const
    {
        const auto found = std::ranges::find(*m_Given, definitionUid, &IParameter::GetParameterDefinitionUid);
        return found != m_Given->end() ? found->get() : nullptr;
    }

    OwnerPtr<IParameter> ParameterHolder::Find(const IParameterDefinition* definition) const
    {
        if (m_Given)
        {
            const IParameter* const given = FindGiven(definition->GetUid());
            return given ? given->Clone() : nullptr;
        }
        const IElementParameters* const parameters = m_Element->GetElementParameters();
        return parameters ? parameters->GetParameterByUid(definition->GetUid()) : nullptr;
    }

    bool ParameterHolder::Set(const IParameter& parameter) const
    {
        if (!m_Given)
            return m_Element->GetElementParameters()->SetParameter(&parameter);
        IParameter* const given = FindGiven(parameter.GetParameterDefinitionUid());
        return given && given->SetValueOf(parameter);
    }

    bool ParameterHolder::Add(const IParameter& parameter) const
    {
        if (!m_Given)
            return m_Element->GetElementParameters() && m_Element->GetElementParameters()->AddEmbeddedParameter(&parameter, true);
        m_Given->push_back(parameter.Clone());
        return true;
    }

    bool ParameterHolder::Drop(const UniIdentity& definitionUid) const
    {
        if (m_Given)
            return true;
        IElementParameters& parameters = *m_Element->GetElementParameters();
        return std::ranges::count(parameters.GetFamilyParameters(), definitionUid, &IParameter::GetParameterDefinitionUid) > 0 ||
               parameters.DeleteEmbeddedParameter(IParameterDefinitionLibrary::GetIdOfUid(definitionUid)) || Warn(L"Delete embedded parameter failed");
    }
} // namespace tavo
