/*
 * Registers the size class, whose whole definition stands in its header.
 */
#include "TavoModel/Rules/MepSize.h"

ZUND_REGISTER_CLASS(tavo::MepSize)
