/*
 * Registers the class, whose whole definition stands in its header.
 */
#include "TavoModel/ProvisionOpening/MepProvisionOpeningTypeNew.h"

namespace tavo
{
    ZUND_REGISTER_CLASS(MepProvisionOpeningTypeNew)
}
