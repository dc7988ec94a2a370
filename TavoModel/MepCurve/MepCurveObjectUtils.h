// What the objects of all straight curve kinds do alike: their components, and the connectors at their ends and along them.
#pragma once

#include <functional>

#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"
#include "ZundModel/IGenericElement.h"

namespace tavo
{
    class MepCurveObjectUtils
    {
    public:
        // A new curve on its element, with place, end connectors and the components that all kinds have; null, and nothing left in
        // the document, when it fails.
        using Placement = std::function<bool(zund::IElement&)>; // for curves that don't run straight from point to point
        template <class Curve>
        static Curve* CreateElement(const MepCurveInput& input, const zund::UniIdentity& implementationUid, const Placement& place = {})
        {
            auto object = std::make_unique<Curve>();
            Curve* const curve = object.get();
            zund::IElement* const element =
                zund::IGenericElement::Create(input.Document, std::move(object), Curve::GetClassId().GetGuid(), input.CreationOptions);
            if (!element)
                return zund::Warn(L"创建IGenericElement失败");
            CreationGuard guard(element);
            if (!SetUpElement(*element, *curve, input, implementationUid, place))
                return nullptr;
            guard.Complete();
            return curve;
        }
        static bool AddCalculatedParameters(zund::IElement* element, std::initializer_list<const zund::IParameterDefinition*> definitions);

        static IConnector* AddCurveConnector(IMepCurve* curve, const zund::Vector3d& point);
        static bool RemoveCurveConnector(IConnectorManager* manager, int32_t connectorId);
        static void DisconnectAll(IConnectorManager* manager); // before the curve gets another manager

    private:
        static bool SetUpElement(zund::IElement& element, IMepCurve& curve, const MepCurveInput& input, const zund::UniIdentity& implementationUid,
                                 const Placement& place);
    };
} // namespace tavo
