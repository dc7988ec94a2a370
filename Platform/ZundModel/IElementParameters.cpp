/*
 * Reads, writes and lists the parameters of one element over several sources: the customizer, the
 * plane of the position, external data, and last the element's own embedded and family parameters.
 * Reading and writing ask the sources in the same order, so that a value is written where the next
 * read looks for it. The outer sources know a parameter by its integer id, the own lists by its
 * UniIdentity, and the definition library converts between the two. Changes to the own lists are
 * announced before they are made, so that undo gets the former state.
 */
#include "ZundModel/IElementParameters.h"

#include <algorithm>
#include <cmath>

#include "ZundModel/IGenericElement.h"
#include "ZundModel/TransactionSteps.h"
#include "ZundModel/UserTransaction.h"

ZUND_REGISTER_CLASS(zund::IElementParameters)

namespace zund
{
    namespace
    {
        // Gives the plane only if it has the parameter and also yields a valid one, so that
        // callers read or write through the result without a further check. A missing element,
        // position or plane gives null.
        IPositionAssociatedPlane* FindPlaneWithParameter(const IElement* element, int definitionId)
        {
            IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
            IPositionAssociatedPlane* const plane = position ? position->GetPositionAssociatedPlane() : nullptr;
            return plane && plane->HasNativeParameter(definitionId) && IParameter::IsValidParameter(plane->GetNativeParameter(definitionId)) ? plane : nullptr;
        }

        const std::vector<OwnerPtr<IExternalData>>& GetExternalData(const IElement* element)
        {
            // Made once and never destroyed, so that the reference handed out for a missing
            // element or component stays good until the very end of the process.
            static const auto* const none = new std::vector<OwnerPtr<IExternalData>>;
            const IExternalDataComponent* const component = element ? element->GetExternalDataComponent() : nullptr;
            return component ? component->GetAllExternalData() : *none;
        }

        IExternalData* FindDataWithParameter(const IElement* element, int definitionId)
        {
            // The first entry with a valid parameter wins. If two external data give the same id,
            // the later one is neither read nor written through here.
            for (const OwnerPtr<IExternalData>& data : GetExternalData(element))
                if (data && IParameter::IsValidParameter(data->GetNativeParameter(definitionId)))
                    return data.get();
            return nullptr;
        }

        void ReportExternalData(const IElement* element, std::vector<int>* definitionIds)
        {
            for (const OwnerPtr<IExternalData>& data : GetExternalData(element))
                if (data)
                    data->ReportParameterDefinitions(definitionIds);
        }

        // Appends without looking for duplicates; GetAllParameters drops them later.
        template <class Parameters>
        void ReportIds(const Parameters& parameters, std::vector<int>* definitionIds)
        {
            for (const auto& parameter : parameters)
                definitionIds->push_back(IParameterDefinitionLibrary::GetIdOfUid(parameter->GetParameterDefinitionUid()));
        }

        // Serves the shared embedded parameters and the singly owned family ones alike, since both
        // give a raw pointer by get(). The result owns nothing and is good only as long as its
        // entry stays in the list.
        template <class Parameters>
        auto* FindParameter(const Parameters& parameters, const UniIdentity& definitionUid)
        {
            const auto found = std::ranges::find(parameters, definitionUid, [](const auto& parameter) { return parameter->GetParameterDefinitionUid(); });
            return found != parameters.end() ? found->get() : nullptr;
        }
    } // namespace

    const IParameter* IElementParameters::FindOwnParameter(const UniIdentity& definitionUid) const
    {
        // An embedded parameter hides a family parameter of the same definition. WriteParameter
        // keeps to the same order.
        const IParameter* const embedded = FindParameter(m_EmbeddedParameters, definitionUid);
        return embedded ? embedded : FindParameter(m_FamilyParameters, definitionUid);
    }

    // The first that has the parameter gives it: what the product computes, the position, external data, the element itself.
    OwnerPtr<IParameter> IElementParameters::ReadParameter(int definitionId, const UniIdentity& definitionUid) const
    {
        // A negative id ends the search before any source is asked, even the own lists, which
        // would be searched by the uid.
        if (definitionId < 0)
            return nullptr;
        // An invalid answer means that the customizer doesn't give this parameter, so the search
        // goes on.
        if (m_Customizer)
            if (auto parameter = m_Customizer->GetNativeParameter(definitionId); IParameter::IsValidParameter(parameter))
                return parameter;
        if (const IPositionAssociatedPlane* const plane = FindPlaneWithParameter(GetElement(), definitionId))
            return plane->GetNativeParameter(definitionId);
        if (const IExternalData* const data = FindDataWithParameter(GetElement(), definitionId))
            return data->GetNativeParameter(definitionId);
        const IParameter* const own = FindOwnParameter(definitionUid);
        return own ? own->MakeFor(GetDocumentOfElement()) : nullptr;
    }

    OwnerPtr<IParameter> IElementParameters::GetParameter(int definitionId) const
    {
        return ReadParameter(definitionId, IParameterDefinitionLibrary::GetUidOfId(definitionId));
    }

    OwnerPtr<IParameter> IElementParameters::GetParameterByUid(const UniIdentity& definitionUid) const
    {
        return ReadParameter(IParameterDefinitionLibrary::GetIdOfUid(definitionUid), definitionUid);
    }

    bool IElementParameters::HasParameter(const UniIdentity& definitionUid) const
    {
        // Builds the whole parameter and drops it again, so this costs as much as a read. Whoever
        // needs the value as well should read it once and test for null.
        return GetParameterByUid(definitionUid) != nullptr;
    }

    std::vector<OwnerPtr<IParameter>> IElementParameters::GetAllParameters() const
    {
        std::vector<int> ids;
        if (m_Customizer)
            m_Customizer->ReportParameterDefinitions(&ids);
        // A curve's customizer leaves out some parameters of the position, so it alone decides about these.
        if (m_Customizer && ObjectCast<IGenericElement>(GetElement()))
        {
            ReportExternalData(GetElement(), &ids);
            ReportIds(m_EmbeddedParameters, &ids);
            ReportIds(m_FamilyParameters, &ids);
        }
        else
            ReportParameterDefinitions(&ids);

        std::vector<OwnerPtr<IParameter>> parameters;
        std::set<int> idsHad;
        // Several sources may list the same id, and the first mention fixes its place: the ids 5,
        // 7, 5 give the parameters 5 and 7 in this order. An id that no source can read at present
        // is left out.
        for (const int id : ids)
            if (idsHad.insert(id).second)
                if (auto parameter = GetParameter(id))
                    parameters.push_back(std::move(parameter));
        return parameters;
    }

    // Appends behind what the list already holds and leaves duplicates in. GetAllParameters counts
    // on the former, having put the customizer's ids in first.
    void IElementParameters::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return;
        if (const IElementPosition* const position = GetElement() ? GetElement()->GetElementPosition() : nullptr)
            position->ReportParameterDefinitions(definitionIds);
        ReportExternalData(GetElement(), definitionIds);
        ReportIds(m_EmbeddedParameters, definitionIds);
        ReportIds(m_FamilyParameters, definitionIds);
    }

    bool IElementParameters::SetParameter(const IParameter* parameter, std::wstring* error)
    {
        // Refused before the transaction step, and without touching the caller's error text.
        if (!parameter || !parameter->GetParameterDefinitionUid().IsValid())
            return false;
        TransactionSteps::BeforeEdit(GetDocumentOfElement());
        std::wstring message;
        const bool isWritten = WriteParameter(*parameter, message);
        // A source may refuse without a reason; the caller still gets a text to show.
        if (!isWritten && message.empty())
            message = L"参数值无效";
        // Success clears the caller's text, even if a source left something in the message on the
        // way.
        if (error)
            *error = isWritten ? std::wstring() : message;
        return isWritten;
    }

    // Passes the validators first, then a trial on a copy, then the sources in the order of
    // ReadParameter. The first source that has the parameter decides, and its refusal is final.
    bool IElementParameters::WriteParameter(const IParameter& parameter, std::wstring& message)
    {
        const UniIdentity uid = parameter.GetParameterDefinitionUid();
        const int id = IParameterDefinitionLibrary::GetIdOfUid(uid);

        // Each validator registered for this definition has to agree, and the first refusal ends
        // the write before any source is asked to change. An override without a validator
        // restricts nothing.
        for (const OwnerPtr<IParameterOverride>& parameterOverride : m_Overrides.Get())
            if (parameterOverride->GetParameterUid() == uid)
                if (const IParameterValidator* const validator = parameterOverride->GetValidator();
                    validator && !validator->Validate(&parameter, GetElement(), &message))
                {
                    NotificationUtils::PostNotification(2, message);
                    return false;
                }
        // A text is no number, and what isn't finite neither.
        const OwnerPtr<IParameter> value = ReadParameter(id, uid);
        // The trial runs on the copy that was just read, so a value that doesn't fit is refused
        // while the source and the undo state are still untouched. Where the element lacks the
        // parameter there is nothing to try on, and only the customizer could still take it.
        if (!std::isfinite(parameter.GetValueAsDouble()) || (IParameter::IsValidParameter(value) && !value->SetValueOf(parameter)))
            return false;

        // A customizer answers false also for parameters that are not its own: those go on to whoever gives them. Its reason
        // stands where these refuse without one.
        if (m_Customizer)
        {
            if (m_Customizer->SetNativeParameter(&parameter, &message))
                return true;
            // The parameter is the customizer's own and was refused: going on would let a later
            // source take a value that the customizer rejected.
            if (IParameter::IsValidParameter(m_Customizer->GetNativeParameter(id)))
                return false;
        }
        if (IPositionAssociatedPlane* const plane = FindPlaneWithParameter(GetElement(), id))
            return plane->SetNativeParameter(&parameter, &message);
        if (IExternalData* const data = FindDataWithParameter(GetElement(), id))
            return data->SetNativeParameter(&parameter, &message);

        // A write never adds a parameter. A new one has to come in through AddEmbeddedParameter or
        // SetFamilyParameters first.
        if (!FindOwnParameter(uid))
            return false;
        // Has to come before the change, since it keeps the present state for undo. It stands
        // behind the check above, so an unknown parameter announces nothing.
        AnnounceChange();
        const auto embedded = std::ranges::find(m_EmbeddedParameters, uid, &IParameter::GetParameterDefinitionUid);
        if (embedded != m_EmbeddedParameters.end())
        {
            // Embedded parameters are shared as const objects. The value therefore goes into a
            // clone that takes the entry's place, and whoever still holds the former object keeps
            // the former value.
            OwnerPtr<IParameter> written = (*embedded)->Clone();
            const bool isWritten = written->SetValueOf(parameter);
            *embedded = IParameter::Keep(std::move(written));
            return isWritten;
        }
        // FindOwnParameter has found the uid and it isn't embedded, so it must be in the family's
        // list and the result can't be null. Family parameters have a single owner and are changed
        // in place.
        if (!FindParameter(m_FamilyParameters, uid)->SetValueOf(parameter))
            return false;
        // Reached only when a family parameter took the value; the embedded branch has returned
        // without marking this datum.
        Mark(GetDrivenParametersRdId());
        return true;
    }

    bool IElementParameters::AddEmbeddedParameter(const IParameter* parameter, bool)
    {
        // Keeps a definition from standing twice among the embedded and family parameters. The
        // customizer, the plane and external data aren't asked here, but they come first in
        // ReadParameter and so hide an embedded parameter of the same definition.
        if (!parameter || !parameter->GetParameterDefinitionUid().IsValid() || FindOwnParameter(parameter->GetParameterDefinitionUid()))
            return false;
        AnnounceChange();
        // Stores a clone, so the caller keeps its object and may change it afterwards.
        m_EmbeddedParameters.push_back(IParameter::Keep(parameter->Clone()));
        return true;
    }

    bool IElementParameters::DeleteEmbeddedParameter(int definitionId)
    {
        // Looks only among the embedded ones: for a family parameter the answer is false and it
        // stays.
        const IParameter* const embedded = FindParameter(m_EmbeddedParameters, IParameterDefinitionLibrary::GetUidOfId(definitionId));
        if (!embedded)
            return false;
        AnnounceChange();
        std::erase_if(m_EmbeddedParameters, [&](const auto& parameter) { return parameter.get() == embedded; });
        return true;
    }

    const IParameter* IElementParameters::GetEmbeddedParameter(const UniIdentity& definitionUid) const
    {
        return FindParameter(m_EmbeddedParameters, definitionUid);
    }

    OwnerPtr<IElementParametersCustomizer> IElementParameters::SetElementParametersCustomizer(OwnerPtr<IElementParametersCustomizer> customizer)
    {
        AnnounceChange();
        // The swap leaves the former customizer in the argument, which goes back to the caller as
        // its new owner. Passing null just removes the customizer.
        m_Customizer.swap(customizer);
        BindObjects(GetElement(), m_Customizer);
        if (m_Customizer)
            m_Customizer->SetOwnerElement(GetElement());
        return customizer;
    }

    void IElementParameters::SetParameterGroupOverride(OwnerPtr<IElementParameterGroupOverride> groupOverride)
    {
        AnnounceChange();
        // The replaced override is now in the argument and is destroyed on return, whereas a
        // replaced customizer is handed back.
        m_GroupOverride.swap(groupOverride);
        BindObjects(GetElement(), m_GroupOverride);
        if (m_GroupOverride)
            m_GroupOverride->SetOwnerElement(GetElement());
    }

    bool IElementParameters::AddParameterOverride(OwnerPtr<IParameterOverride> parameterOverride)
    {
        // One override per definition: a second one is refused and destroyed with the argument,
        // and the first stays in force.
        if (!parameterOverride || HasParameterOverride(parameterOverride->GetParameterUid()))
            return false;
        AnnounceChange();
        // Before the move, which leaves the argument empty.
        BindObjects(GetElement(), parameterOverride);
        m_Overrides.GetForWrite().push_back(std::move(parameterOverride));
        return true;
    }

    bool IElementParameters::HasParameterOverride(const UniIdentity& definitionUid) const
    {
        return std::ranges::any_of(m_Overrides.Get(), [&](const auto& parameterOverride) { return parameterOverride->GetParameterUid() == definitionUid; });
    }

    RegenDataId IElementParameters::GetDrivenParametersRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"DrivenParameters", L"IElementParameters");
        return MakeRdId(kind);
    }

    void IElementParameters::AddParameterBinding(OwnerPtr<IParameterBinding> binding)
    {
        AnnounceChange();
        // Unlike overrides, bindings aren't compared with those already there; they stand in the
        // order in which they were added.
        m_Bindings.GetForWrite().push_back(std::move(binding));
    }

    void IElementParameters::SetFamilyParameters(std::vector<OwnerPtr<IParameter>> parameters)
    {
        AnnounceChange();
        // Replaces the whole list, so pointers to single family parameters taken before are no
        // longer good. The datum of the driven parameters isn't marked here, only by a write
        // through WriteParameter.
        m_FamilyParameters = std::move(parameters);
    }

    void IElementParameters::ReportFamilyParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (definitionIds)
            ReportIds(m_FamilyParameters, definitionIds);
    }

    void IElementParameters::SetOwnerOfComponents(IElement* element)
    {
        // The part gets its element first, then the customizer and the group override get the same
        // one, as the two setters do for those that are put in later.
        SetElement(element);
        if (m_Customizer)
            m_Customizer->SetOwnerElement(element);
        if (m_GroupOverride)
            m_GroupOverride->SetOwnerElement(element);
    }
} // namespace zund
