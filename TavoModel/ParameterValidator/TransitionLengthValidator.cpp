/*
 * Checks a new transition length against the curves joined to the transition's connectors, using
 * the length the element holds now to work out the growth.
 */
#include "TavoModel/ParameterValidator/TransitionLengthValidator.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoMathUtils.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::TransitionLengthValidator)
ZUND_REGISTER_CLASS(tavo::TransitionLengthOverride)

namespace tavo
{
    bool TransitionLengthValidator::Validate(const IParameter* newValue, const IElement* element, std::wstring* message) const
    {
        if (!newValue || !element)
            return Warn(L"newValue或element为空");
        const auto refuse = [&](const wchar_t* reason) {
            if (message)
                *message = reason;
            return false;
        };
        const double length = newValue->GetValueAsDouble();
        if (!TavoMathUtils::IsSize(length))
            return refuse(L"数值必须大于0");
        const OwnerPtr<IParameter> former = element->GetElementParameters()->GetParameterByUid(newValue->GetParameterDefinitionUid());
        // From 200 to 300 the growth is 50 at each end. Shortening makes it negative, which every
        // curve has room for; without a valid former value it counts as 0.
        const double growth = IParameter::IsValidParameter(former) ? (length - former->GetValueAsDouble()) / 2 : 0; // at each end
        const auto hasRoom = [&](const IConnector* connector) {
            const IMepCurve* const curve = connector ? TavoAndZundElementConverter::ToMepCurve(connector->GetConnectedElement()) : nullptr;
            // An open connector, or one joined to something other than a curve, sets no limit. The
            // comparison is strict: growth of 50 refuses a curve 50 long, which would shrink to
            // nothing.
            return !curve || Vector3dUtils::Distance(curve->GetStartPoint(), curve->GetEndPoint()) > growth;
        };
        return std::ranges::all_of(ConnectorUtils::GetAllConnectors(element), hasRoom) || refuse(L"相邻管道无法连接新的长度!");
    }
} // namespace tavo
