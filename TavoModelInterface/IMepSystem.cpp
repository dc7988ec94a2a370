/*
 * Reads what a system or its type doesn't hold itself: the discipline from the attributes of the
 * type's element, and the type from the document by its id.
 */
#include "TavoModelInterface/IMepSystem.h"

#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoKeys.h"

using namespace zund;

namespace tavo
{
    MEPDisciplineId IMepSystemType::GetMepDiscipline() const
    {
        // Without an element the result is the enumerator of value 0.
        int32_t discipline = 0;
        if (const IElement* const element = GetElement())
            element->GetAttributes()->GetInt(TavoElementAttributeKey::DisciplineOfMepSystemType, discipline);
        return static_cast<MEPDisciplineId>(discipline);
    }

    void* IMepSystem::FindSystemType(const char* classType) const
    {
        const IDocument* const document = GetDocument();
        IMepSystemType* const type = document ? TavoAndZundElementConverter::ToMepSystemType(document->GetElement(GetTypeId())) : nullptr;
        // QueryObject gets the class name because the header's template casts this untyped pointer
        // straight to that class.
        return type ? type->QueryObject(classType) : nullptr;
    }
} // namespace tavo
