/*
 * Registers the class that holds the data of cable tray fitting types.
 */
#include "TavoModel/CableTrayFitting/CableTrayFittingType.h"

ZUND_REGISTER_CLASS(tavo::CableTrayFittingType)
