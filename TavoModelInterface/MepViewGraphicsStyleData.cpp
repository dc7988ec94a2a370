/*
 * Registers both record classes with zund, from outside the tavo namespace.
 */
#include "TavoModelInterface/MepViewGraphicsStyleData.h"

ZUND_REGISTER_CLASS(tavo::MepViewGraphicsStyleData)
ZUND_REGISTER_CLASS(tavo::LinkViewGraphicsStyleData)
