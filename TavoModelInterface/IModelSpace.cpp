/*
 * Gives model spaces their implementation id and passes their creation on to the model factory.
 */
#include "TavoModelInterface/IModelSpace.h"

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& IModelSpace::GetImplementationUid()
    {
        // Static, so the returned reference stays valid after the call.
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IModelSpace")};
        return uid;
    }

    IModelSpace* IModelSpace::Create(const ModelSpaceInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateModelSpace(input);
    }
} // namespace tavo
