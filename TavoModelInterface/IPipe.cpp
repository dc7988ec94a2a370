/*
 * Supplies the implementation id of pipes and forwards creation to the model factory.
 */
#include "TavoModelInterface/IPipe.h"

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& IPipe::GetImplementationUid()
    {
        // Derived from the name, so another string gives another id.
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IPipe")};
        return uid;
    }

    IPipe* IPipe::Create(const PipeInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreatePipe(input);
    }
} // namespace tavo
