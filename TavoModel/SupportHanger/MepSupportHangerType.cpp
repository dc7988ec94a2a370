/*
 * Registers the hanger type's class, which holds just its owner element.
 */
#include "TavoModel/SupportHanger/MepSupportHangerType.h"

namespace tavo
{
    ZUND_REGISTER_CLASS(MepSupportHangerType)
}
