#include "TavoModelInterface/IDuct.h"

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& IDuct::GetImplementationUid()
    {
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IDuct")};
        return uid;
    }

    IDuct* IDuct::Create(const DuctInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateDuct(input);
    }
} // namespace tavo
