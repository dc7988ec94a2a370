#include "TavoModelInterface/IConduitFitting.h"

#include "TavoModelInterface/TavoIModelFactory.h"

using namespace zund;

namespace tavo
{
    IConduitFittingType* IConduitFittingType::Create(IInstanceType* type)
    {
        return TavoIModelFactory::GetOrNone().CreateConduitFittingType(type);
    }

    const UniIdentity& IConduitFitting::GetImplementationUid()
    {
        static constexpr UniIdentity uid{GuidUtils::FromName("tavo::IConduitFitting")};
        return uid;
    }

    IConduitFitting* IConduitFitting::Create(const ConduitFittingInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateConduitFitting(input);
    }

    IConduitFitting* IConduitFitting::CreateViewConduitFitting(const ConduitFittingInput& input, const ElementId& modelViewId)
    {
        return TavoIModelFactory::GetOrNone().CreateViewConduitFitting(input, modelViewId);
    }
} // namespace tavo
