/*
 * Registers the two persisted note classes once, outside their header.
 */
#include "Platform/ZundModel/NoteElement.h"

ZUND_REGISTER_CLASS(test::NotePart)
ZUND_REGISTER_CLASS(test::NoteElement)
