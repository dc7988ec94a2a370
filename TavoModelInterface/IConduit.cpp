#include "TavoModelInterface/IConduit.h"

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& IConduit::GetImplementationUid()
    {
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IConduit")};
        return uid;
    }

    IConduit* IConduit::Create(const ConduitInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateConduit(input);
    }
} // namespace tavo
