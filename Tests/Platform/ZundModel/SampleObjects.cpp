/*
 * Registers both sample classes here, not in the header that tests include.
 */
#include "Platform/ZundModel/SampleObjects.h"

ZUND_REGISTER_CLASS(sample::Lid)
ZUND_REGISTER_CLASS(sample::Box)
