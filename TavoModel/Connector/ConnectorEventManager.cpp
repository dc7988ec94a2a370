/*
 * Keeps the one manager of connector events and stops handing it out once its destructor has run
 * at unloading.
 */
#include "TavoModel/Connector/ConnectorEventManager.h"

namespace tavo
{
    namespace
    {
        bool s_IsDestroyed = false;
    }

    ConnectorEventManager* ConnectorEventManager::Get()
    {
        static ConnectorEventManager manager;
        return s_IsDestroyed ? nullptr : &manager;
    }

    ConnectorEventManager::~ConnectorEventManager()
    {
        s_IsDestroyed = true;
    }
} // namespace tavo
