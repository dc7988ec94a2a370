/*
 * Gives fittings their shared behaviour: creation by type, part type, system, and the handling of
 * references. Creation looks up the type element and hands the same input on to the class of the
 * matching kind. The system id is not kept here but read from the connectors, and the update after
 * a copy depends on that answer. Work on parents, weak parents and copy reports goes to the
 * connector manager and is skipped when there is none.
 */
#include "TavoModelInterface/IMepFitting.h"

#include "TavoModelInterface/ICableTrayFitting.h"
#include "TavoModelInterface/IConduitFitting.h"
#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

namespace tavo
{
    FittingPartType IMepFittingType::GetFittingPartType() const
    {
        const FittingPartType type = GetPartType();
        const IElement* const element = GetElement();
        // A part type that was set wins, so the parameter is read only for NotSet. Without an
        // element there is nothing to read it from, and NotSet goes back.
        if (type != FittingPartType::NotSet || !element)
            return type;
        const OwnerPtr<IParameter> parameter = element->GetElementParameters()->GetParameterByUid(GetParamDef_FittingPartType()->GetUid());
        return IParameter::IsValidParameter(parameter) ? static_cast<FittingPartType>(parameter->GetValueAsInt()) : type;
    }

    IMepFitting* IMepFitting::Create(const MepInstanceInput& input)
    {
        const IMepFittingType* const type =
            input.Document ? TavoAndZundElementConverter::ToMepFittingType(input.Document->GetElement(input.InstanceTypeId)) : nullptr;
        // Reached for a null document as well as for an id that gives no fitting type; nothing is
        // created then.
        if (!type)
            return nullptr;
        if (type->QueryObject(IPipeFittingType::ClassType()))
            return IPipeFitting::Create(input);
        if (type->QueryObject(IDuctFittingType::ClassType()))
            return IDuctFitting::Create(input);
        if (type->QueryObject(ICableTrayFittingType::ClassType()))
            return ICableTrayFitting::Create(input);
        if (type->QueryObject(IConduitFittingType::ClassType()))
            return IConduitFitting::Create(input);
        return nullptr;
    }

    ElementId IMepFitting::GetMepSystemId() const
    {
        // Connectors are asked in the manager's order and the first valid id wins, so a fitting
        // whose connectors are in different systems answers with one of them. A null connector
        // counts as having no system.
        if (const IConnectorManager* const manager = GetConnectorManager())
            for (const auto& connector : manager->GetConnectors())
                if (const ElementId id = connector ? connector->GetMepSystemId() : ElementId(); id.IsValid())
                    return id;
        return {};
    }

    FittingPartType IMepFitting::GetFittingPartType() const
    {
        const IMepFittingType* const type = GetMepFittingType();
        return type ? type->GetFittingPartType() : FittingPartType::NotSet;
    }

    IMepFittingType* IMepFitting::GetMepFittingType() const
    {
        return ObjectCast<IMepFittingType>(static_cast<IExternalData*>(GetMepInstanceType()));
    }

    void IMepFitting::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        if (IConnectorManager* const manager = GetConnectorManager())
            manager->UpdateForWeakParentDeletion(deletedIds);
    }

    void IMepFitting::ReportParents(IElementParentReporter& reporter) const
    {
        if (const IConnectorManager* const manager = GetConnectorManager())
            manager->ReportParents(reporter);
    }

    void IMepFitting::UpdateAfterCopy(const ICopyContext&)
    {
        // The system is found through the copy's own connectors, so they have to name it before
        // this runs; when no system is found, the copy is entered nowhere.
        if (IMepSystem* const system = MepSystemUtils::GetMepSystem(GetDocument(), GetMepSystemId()))
            system->GetElementIdsFW().insert(GetElementId());
    }

    void IMepFitting::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        if (const IConnectorManager* const manager = GetConnectorManager())
            manager->Report(context, reporter);
    }
} // namespace tavo
