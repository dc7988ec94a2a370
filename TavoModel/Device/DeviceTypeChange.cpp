// Which types a device can get: those that have its connectors.
#include <algorithm>

#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/TypeChange.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Answers whether an element may change to a type by comparing connectors. It keeps no
        // state between calls.
        const class DeviceTypeChange final : public TypeChangeHandler
        {
            bool CanHaveType(const IElement& element, const IElement& type) const override
            {
                const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(&element);
                // Without connectors there is nothing to lose, and elements that are no devices
                // are not judged here.
                if (connectors.empty() || !TavoAndZundElementConverter::ToMepDevice(&element))
                    return true;
                IDocument* const document = type.GetDocument();
                // Connectors are read from an instance, so one is made of the type for trial. The
                // question thus writes to the type's document for a moment.
                const ElementId trialId = TavoFittingGrepFactory::NewFitting(document, type.GetElementId());
                const IElement* const trial = document->GetElement(trialId);
                const std::vector<const IConnector*> others = ConnectorUtils::GetAllConnectors(trial);
                // The type may have more connectors but not fewer: a device with connection ids 0
                // and 1 can get a type with 0, 1 and 2, not one with 0 alone. Equal ids with
                // different domains don't match.
                const bool hasAll = std::ranges::all_of(connectors, [&](const IConnector* connector) {
                    return connector && std::ranges::any_of(others, [&](const IConnector* other) {
                               return other && other->GetConnectionDataId() == connector->GetConnectionDataId() &&
                                      other->GetConnectorDomain() == connector->GetConnectorDomain();
                           });
                });
                // Only now, since the pointers in others lead into the trial instance.
                if (trial)
                    document->DeleteElement(trialId);
                return hasAll;
            }
        } s_TypeChange;
    } // namespace
} // namespace tavo
