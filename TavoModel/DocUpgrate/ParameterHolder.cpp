/*
 * Reads and changes parameters by the uid of their definition, whether an element has them or a
 * family keeps them in a list for its types or instances. The constructor decides which: with
 * m_Given set, the methods work on that list, otherwise they go through the element's
 * IElementParameters. The holder owns neither, so the element or family has to outlive it. What
 * Find returns from a list is a copy, and a change to it takes effect only through Set or Replace.
 */
#include "TavoModel/DocUpgrate/ParameterHolder.h"

#include <algorithm>

#include "TavoModelInterface/TavoDocumentUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Puts a clone in the place of the first parameter with the same definition, so the order
        // of the list stays and the caller keeps its own object. False means that there was none,
        // and nothing is added.
        bool ReplaceIn(std::vector<OwnerPtr<IParameter>>& parameters, const IParameter& parameter)
        {
            const auto found = std::ranges::find(parameters, parameter.GetParameterDefinitionUid(), &IParameter::GetParameterDefinitionUid);
            if (found == parameters.end())
                return false;
            *found = parameter.Clone();
            return true;
        }
    } // namespace

    // Gives one holder for each family of the category, all for type parameters or all for
    // instance parameters. No family means an empty result.
    std::vector<ParameterHolder> ParameterHolder::GetOfFamilies(const IDocument& document, const UniIdentity& category, bool areOfTypes)
    {
        std::vector<ParameterHolder> holders;
        for (IFamily* const family : TavoDocumentUtils::GetFamliesByCategory(&document, category))
            holders.emplace_back(*family, areOfTypes);
        return holders;
    }

    // Call it only where m_Given is set. The list still owns the result, which Replace destroys
    // when it puts a clone there.
    IParameter* ParameterHolder::FindGiven(const UniIdentity& definitionUid) const
    {
        const auto found = std::ranges::find(*m_Given, definitionUid, &IParameter::GetParameterDefinitionUid);
        return found != m_Given->end() ? found->get() : nullptr;
    }

    // The definition must not be null, as its uid is read on both paths.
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

    // Changes the value of a parameter that is already there and never adds one to a family's
    // list. An element must have parameters, for instance because Find has just returned one.
    bool ParameterHolder::Set(const IParameter& parameter) const
    {
        if (!m_Given)
            return m_Element->GetElementParameters()->SetParameter(&parameter);
        IParameter* const given = FindGiven(parameter.GetParameterDefinitionUid());
        return given && given->SetValueOf(parameter);
    }

    // In a family's list a definition may stand only once, so a second one is refused with false
    // and the first keeps its value.
    bool ParameterHolder::Add(const IParameter& parameter) const
    {
        if (!m_Given)
            return m_Element->GetElementParameters() && m_Element->GetElementParameters()->AddEmbeddedParameter(&parameter, true);
        if (FindGiven(parameter.GetParameterDefinitionUid()))
            return false;
        m_Given->push_back(parameter.Clone());
        return true;
    }

    bool ParameterHolder::Replace(const IParameter& parameter) const
    {
        if (m_Given)
            return ReplaceIn(*m_Given, parameter);
        IElementParameters& parameters = *m_Element->GetElementParameters();
        const int definitionId = IParameterDefinitionLibrary::GetIdOfUid(parameter.GetParameterDefinitionUid());
        // The old parameter has to go before the new one of the same definition can come. If the
        // element has none of its own to delete, nothing is added here and the family's parameters
        // are tried next.
        if (parameters.DeleteEmbeddedParameter(definitionId) && parameters.AddEmbeddedParameter(&parameter, true))
            return true;
        // What the family gives takes the value, also where the element had one of its own besides.
        Parameters ofFamily;
        // SetFamilyParameters takes a whole list, so the other parameters are cloned along with
        // it; handing over just the new one would lose them.
        std::ranges::transform(parameters.GetFamilyParameters(), std::back_inserter(ofFamily), &IParameter::Clone);
        if (!ReplaceIn(ofFamily, parameter))
            return false;
        parameters.SetFamilyParameters(std::move(ofFamily));
        return true;
    }

    bool ParameterHolder::Drop(const UniIdentity& definitionUid) const
    {
        if (m_Given)
            return true;
        IElementParameters& parameters = *m_Element->GetElementParameters();
        // The order matters: a parameter that the family defines counts as done before any
        // deletion is tried. The warning comes only if the element has no such family parameter
        // and the deletion fails too.
        return std::ranges::count(parameters.GetFamilyParameters(), definitionUid, &IParameter::GetParameterDefinitionUid) > 0 ||
               parameters.DeleteEmbeddedParameter(IParameterDefinitionLibrary::GetIdOfUid(definitionUid)) || Warn(L"Delete embedded parameter failed");
    }
} // namespace tavo
