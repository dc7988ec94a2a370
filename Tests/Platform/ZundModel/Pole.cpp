/*
 * Registers the three persisted pole classes once, outside their header.
 */
#include "Platform/ZundModel/Pole.h"

ZUND_REGISTER_CLASS(sample::PoleGeometry)
ZUND_REGISTER_CLASS(sample::PolePlane)
ZUND_REGISTER_CLASS(sample::Pole)
