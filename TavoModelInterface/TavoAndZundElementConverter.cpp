#include "TavoModelInterface/TavoAndZundElementConverter.h"

#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

namespace tavo
{
    void* TavoAndZundElementConverter::FindProductObject(const IElement* element, const char* classType)
    {
        if (const IGenericElement* const genericElement = ObjectCast<IGenericElement>(element))
            return genericElement->GetExternalObject() ? genericElement->GetExternalObject()->QueryObject(classType) : nullptr;
        const IExternalDataComponent* const component = element ? element->GetExternalDataComponent() : nullptr;
        if (!component)
            return nullptr;
        for (const std::wstring* const key :
             {&TavoExternalDataKey::MepInstance, &TavoExternalDataKey::MepInstanceType, &TavoExternalDataKey::MepGenericElementType})
            if (const IExternalData* const data = component->GetExternalData(*key))
                if (void* const object = data->QueryObject(classType))
                    return object;
        return nullptr;
    }
} // namespace tavo
