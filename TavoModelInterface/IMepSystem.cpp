#include "TavoModelInterface/IMepSystem.h"

#include "TavoModelInterface/TavoKeys.h"

using namespace zund;

namespace tavo
{
    MEPDisciplineId IMepSystemType::GetMepDiscipline() const
    {
        int32_t discipline = 0;
        if (const IElement* const element = GetElement())
            element->GetAttributes()->GetInt(TavoElementAttributeKey::DisciplineOfMepSystemType, discipline);
        return static_cast<MEPDisciplineId>(discipline);
    }
} // namespace tavo
