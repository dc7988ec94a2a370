/*
 * Registers the duct fitting type class with the platform.
 */
#include "TavoModel/DuctFitting/DuctFittingType.h"

ZUND_REGISTER_CLASS(tavo::DuctFittingType)
