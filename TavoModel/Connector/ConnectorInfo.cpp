/*
 * Registers the persisted class, whose methods are all defined in its header.
 */
#include "TavoModel/Connector/ConnectorInfo.h"

ZUND_REGISTER_CLASS(tavo::ConnectorInfo)
