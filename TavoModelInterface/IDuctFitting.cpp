#include "TavoModelInterface/IDuctFitting.h"

#include "TavoModelInterface/TavoIModelFactory.h"

using namespace zund;

namespace tavo
{
    IDuctFittingType* IDuctFittingType::Create(IInstanceType* type)
    {
        return TavoIModelFactory::GetOrNone().CreateDuctFittingType(type);
    }

    const UniIdentity& IDuctFitting::GetImplementationUid()
    {
        static constexpr UniIdentity uid{GuidUtils::FromName("tavo::IDuctFitting")};
        return uid;
    }

    IDuctFitting* IDuctFitting::Create(const DuctFittingInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateDuctFitting(input);
    }

    IDuctFitting* IDuctFitting::CreateViewDuctFitting(const DuctFittingInput& input, const ElementId& modelViewId)
    {
        return TavoIModelFactory::GetOrNone().CreateViewDuctFitting(input, modelViewId);
    }
} // namespace tavo
