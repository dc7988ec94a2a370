/*
 * Computes the separators' implementation uid from a fixed name at compile time and passes the
 * input to the model factory as a mutable pointer, since its curve is taken out and the input
 * can't serve twice.
 */
#include "TavoModelInterface/ISpaceSeparator.h"

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& ISpaceSeparator::GetImplementationUid()
    {
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::ISpaceSeparator")};
        return uid;
    }

    ISpaceSeparator* ISpaceSeparator::Create(SpaceSeparatorInput* input)
    {
        return TavoIModelFactory::GetOrNone().CreateSpaceSeparator(input);
    }
} // namespace tavo
