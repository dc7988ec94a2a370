/*
 * Finds the product object that an element carries: first the external object of a generic element
 * is asked, then the external data under four keys, and the first that answers to the class type
 * is returned.
 */
#include "TavoModelInterface/TavoAndZundElementConverter.h"

#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

namespace tavo
{
    void* TavoAndZundElementConverter::FindProductObject(const IElement* element, const char* classType)
    {
        const IGenericElement* const genericElement = ObjectCast<IGenericElement>(element);
        if (const IExternalObject* const externalObject = genericElement ? genericElement->GetExternalObject() : nullptr)
            if (void* const object = externalObject->QueryObject(classType))
                return object;
        // A null element ends here with null, as does one without any external data.
        const IExternalDataComponent* const component = element ? element->GetExternalDataComponent() : nullptr;
        if (!component || component->GetAllExternalData().empty())
            return nullptr;
        // The order matters where several of the data could answer: the earliest key wins.
        for (const std::wstring* const key : {&TavoExternalDataKey::MepInstance, &TavoExternalDataKey::MepInstanceType,
                                              &TavoExternalDataKey::MepGenericElementType, &TavoExternalDataKey::PwEntityExternalDataId})
            if (const IExternalData* const data = component->GetExternalData(*key))
                if (void* const object = data->QueryObject(classType))
                    return object;
        return nullptr;
    }
} // namespace tavo
