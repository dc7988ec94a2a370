/*
 * Creates an opening as data on a new family instance and regenerates it once the instance exists.
 */
#include "TavoModel/ProvisionOpening/MepProvisionOpeningNew.h"

#include "TavoModel/MepInstance/CreateMepInstance.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepProvisionOpeningNew)

    MepProvisionOpeningNew* MepProvisionOpeningNew::Create(const MepInstanceInput& input)
    {
        auto created = std::make_unique<MepProvisionOpeningNew>();
        // The raw pointer is taken before ownership moves into CreateMepInstance, and is used
        // again only after that call has succeeded.
        MepProvisionOpeningNew* const opening = created.get();
        if (!CreateMepInstance(input, L"MepProvisionOpeningNew实例", GetImplementationUid(), std::move(created)))
            return nullptr;
        opening->Regenerate();
        return opening;
    }

    bool MepProvisionOpeningNew::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        if (!parameter)
            return Warn(L"pParameter为空");
        if (error)
            error->clear();
        return false;
    }
} // namespace tavo
