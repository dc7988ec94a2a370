// What the objects of all straight curve kinds do alike: their components, and the connectors at their ends and along them.
#pragma once

#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class MepCurveObjectUtils
    {
    public:
        // Name, category and implementation of a new element, and the components that all kinds have.
        static bool SetUpElement(zund::IElement* element, bool isVisible, const zund::UniIdentity& category, const zund::UniIdentity& implementationUid);
        static bool AddCalculatedParameters(zund::IElement* element, std::initializer_list<const zund::IParameterDefinition*> definitions);

        static void AddEndConnectors(IConnectorManager* manager); // 0 at the start, 1 at the end
        static IConnector* AddCurveConnector(IMepCurve* curve, const zund::Vector3d& point);
        static bool RemoveCurveConnector(IConnectorManager* manager, int32_t connectorId);
        static void DisconnectAll(IConnectorManager* manager); // before the curve gets another manager
    };
} // namespace tavo
