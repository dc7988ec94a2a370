// Which types a device can get: those that have its connectors.
#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/TypeChange.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        const class DeviceTypeChange final : public TypeChangeHandler
        {
            bool CanHaveType(const IElement& element, const IElement& type) const override
            {
                const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(&element);
                if (connectors.empty() || !TavoAndZundElementConverter::ToMepDevice(&element))
                    return true;
                MepInstanceInput input;
                input.Document = type.GetDocument();
                input.InstanceTypeId = type.GetElementId();
                input.AssociatedPlaneId = IElementPosition::GetAssociatedPlaneId(&element);
                input.CreationOption = TransientElement;
                input.CreationFlag = false;
                input.StatusFlag = false;
                input.CategoryUid = element.GetBasicInformation()->GetCategoryUid();
                IMepDevice* const trial = IMepDevice::Create(input);
                if (!trial)
                    return false;
                trial->Regenerate();
                const std::vector<const IConnector*> others = ConnectorUtils::GetAllConnectors(&std::as_const(*trial->GetElement()));
                const bool hasAll = std::ranges::all_of(connectors, [&](const IConnector* connector) {
                    return connector && std::ranges::any_of(others, [&](const IConnector* other) {
                               return other && other->GetConnectionDataId() == connector->GetConnectionDataId() &&
                                      other->GetConnectorDomain() == connector->GetConnectorDomain();
                           });
                });
                type.GetDocument()->DeleteElement(trial->GetElementId());
                return hasAll;
            }
        } s_DeviceTypeChange;
    } // namespace
} // namespace tavo
