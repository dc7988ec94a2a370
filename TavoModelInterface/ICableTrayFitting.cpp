#include "TavoModelInterface/ICableTrayFitting.h"

#include "TavoModelInterface/TavoIModelFactory.h"

using namespace zund;

namespace tavo
{
    ICableTrayFittingType* ICableTrayFittingType::Create(IInstanceType* type)
    {
        return TavoIModelFactory::GetOrNone().CreateCableTrayFittingType(type);
    }

    const UniIdentity& ICableTrayFitting::GetImplementationUid()
    {
        static constexpr UniIdentity uid{GuidUtils::FromName("tavo::ICableTrayFitting")};
        return uid;
    }

    ICableTrayFitting* ICableTrayFitting::Create(const CableTrayFittingInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateCableTrayFitting(input);
    }

    ICableTrayFitting* ICableTrayFitting::CreateViewCableTrayFitting(const CableTrayFittingInput& input, const ElementId& modelViewId)
    {
        return TavoIModelFactory::GetOrNone().CreateViewCableTrayFitting(input, modelViewId);
    }
} // namespace tavo
