/*
 * Registers the class that holds the data of conduit fitting types.
 */
#include "TavoModel/Conduit/ConduitFittingType.h"

ZUND_REGISTER_CLASS(tavo::ConduitFittingType)
