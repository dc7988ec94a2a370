/*
 * Carries the parameters of a model space between its panel and the table that
 * ModelSpace::GetParameters() returns. Listing needs no element, while reading and writing first
 * look for the ModelSpace on the owner element and give up when there is none. The second class is
 * registered by hand and finds its document through its owner.
 */
#include "TavoModel/ModelSpace/ModelSpaceParamentersCustomizer.h"

#include "TavoModel/ModelSpace/ModelSpace.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::ModelSpaceParamentersCustomizer)

namespace tavo
{
    namespace
    {
        // The pointer is there for its initialiser, which registers the class when the module's
        // static objects are set up; nothing reads it afterwards.
        [[maybe_unused]] const NdbClassSchema* const s_ElementCustomizer = RegisterNdbClass<ModelSpaceElementParametersCustomizer>(
            "tavo::ModelSpaceElementParametersCustomizer", "zund::IElementParametersCustomizer", __FILE__, __LINE__, ZUND_MODULE_NAME, ZUND_MODULE_GUID);
    }

    void ModelSpaceParamentersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        // The cast to void drops what Warn returns, as this method has no result.
        if (!definitionIds)
            return void(Warn(L"parameterIds不能为空"));
        ModelSpace::GetParameters().Report(*definitionIds);
    }

    OwnerPtr<IParameter> ModelSpaceParamentersCustomizer::GetNativeParameter(int definitionId) const
    {
        const ModelSpace* const space = FindObjectOn<ModelSpace>(GetOwnerElement());
        // The document goes along with the space, as Read takes both. Without a space the result
        // is null.
        return space ? ModelSpace::GetParameters().Read(*space, space->GetDocument(), definitionId) : nullptr;
    }

    bool ModelSpaceParamentersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        if (!parameter)
            return Warn(L"pParameter为空");
        ModelSpace* const space = FindObjectOn<ModelSpace>(GetOwnerElement());
        // Without a space the answer is false and no text is put into the error.
        return space && ModelSpace::GetParameters().Write(*space, *parameter, error);
    }

    const ClassId& ModelSpaceElementParametersCustomizer::GetClassId()
    {
        // Built at the first call and kept until the program ends, so the returned reference stays
        // valid.
        static const ClassId id(L"65d75597-f1d3-444a-beab-4f38ba9a5674");
        return id;
    }

    IDocument* ModelSpaceElementParametersCustomizer::GetDocument() const
    {
        const IElement* const pOwnerElement = GetOwnerElement();
        // Both branches of the conditional need one type, hence the cast of the warning's result
        // to a document pointer.
        return pOwnerElement ? pOwnerElement->GetDocument() : static_cast<IDocument*>(Warn(L"pOwnerElement为空"));
    }
} // namespace tavo
