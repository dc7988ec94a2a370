#include "TavoModel/ViewUnderlay/MepViewUnderlayManager.h"

#include "TavoModel/MepElement/UniqueElement.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepViewUnderlayManager)

namespace tavo
{
    IMepViewUnderlayManager* MepViewUnderlayManager::Create(const MepViewUnderlayManagerInput& input)
    {
        return CreateUniqueObject<MepViewUnderlayManager>(input.Document);
    }

    IMepViewUnderlayManager* MepViewUnderlayManager::Get(const IDocument* document)
    {
        return GetUniqueObject<MepViewUnderlayManager>(document);
    }
} // namespace tavo
