/*
 * Gives spaces an implementation uid, computed at compile time from a fixed name, and leaves their
 * creation to the model factory; another name would mean another uid.
 */
#include "TavoModelInterface/ISpace.h"

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& ISpace::GetImplementationUid()
    {
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::ISpace")};
        return uid;
    }

    ISpace* ISpace::Create(const SpaceInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateSpace(input);
    }
} // namespace tavo
