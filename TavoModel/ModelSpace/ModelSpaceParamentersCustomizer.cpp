#include "TavoModel/ModelSpace/ModelSpaceParamentersCustomizer.h"

#include "TavoModel/ModelSpace/ModelSpace.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::ModelSpaceParamentersCustomizer)

namespace tavo
{
    void ModelSpaceParamentersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return void(Warn(L"parameterIds不能为空"));
        ModelSpace::GetParameters().Report(*definitionIds);
    }

    OwnerPtr<IParameter> ModelSpaceParamentersCustomizer::GetNativeParameter(int definitionId) const
    {
        const ModelSpace* const space = FindObjectOn<ModelSpace>(GetOwnerElement());
        return space ? ModelSpace::GetParameters().Read(*space, space->GetDocument(), definitionId) : nullptr;
    }

    bool ModelSpaceParamentersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        if (!parameter)
            return Warn(L"pParameter为空");
        ModelSpace* const space = FindObjectOn<ModelSpace>(GetOwnerElement());
        return space && ModelSpace::GetParameters().Write(*space, *parameter, error);
    }
} // namespace tavo
