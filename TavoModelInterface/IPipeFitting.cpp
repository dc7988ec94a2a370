/*
 * Forwards the creation of pipe fittings and their types to the model factory, and holds the
 * fittings' implementation id.
 */
#include "TavoModelInterface/IPipeFitting.h"

#include "TavoModelInterface/TavoIModelFactory.h"

using namespace zund;

namespace tavo
{
    IPipeFittingType* IPipeFittingType::Create(IInstanceType* type)
    {
        return TavoIModelFactory::GetOrNone().CreatePipeFittingType(type);
    }

    const UniIdentity& IPipeFitting::GetImplementationUid()
    {
        // Computed at compile time from the name; the text must stay as it is for the id to stay
        // the same.
        static constexpr UniIdentity uid{GuidUtils::FromName("tavo::IPipeFitting")};
        return uid;
    }

    IPipeFitting* IPipeFitting::Create(const PipeFittingInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreatePipeFitting(input);
    }

    IPipeFitting* IPipeFitting::CreateViewPipeFitting(const PipeFittingInput& input, const ElementId& modelViewId)
    {
        // Differs from Create in passing the id of a model view along with the same input.
        return TavoIModelFactory::GetOrNone().CreateViewPipeFitting(input, modelViewId);
    }
} // namespace tavo
