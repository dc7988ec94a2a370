/*
 * Creates duct types and ties the class's added field to its version.
 */
#include "TavoModel/Duct/DuctType.h"

#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(DuctType)

    namespace
    {
        // Names the field as text, so it must match the property DuctSpecs in the class
        // declaration.
        const AddedFields s_Version2(DuctType::GetClassId(), 2, {L"DuctSpecs"});
    } // namespace

    IDuctType* DuctType::Create(const DuctTypeInput& input)
    {
        // Tested before anything is created, so a refused input leaves no element behind.
        if (input.SectionType == static_cast<int32_t>(tavo::SectionType::Invalid))
            return Warn(L"未定义Type");
        DuctType* const type = CreateType(input.Document, input.Name, TavoCategoryUniIdentities::BICU_HVAC_DUCT, input.RoutingPreferenceInput);
        if (!type)
            return nullptr;
        // The input carries the section as an integer, while the field holds the enum.
        AssignField(type, type->m_SectionType, static_cast<tavo::SectionType>(input.SectionType));
        type->SetDuctSpecs(input.DuctSpecs);
        return type;
    }
} // namespace tavo
