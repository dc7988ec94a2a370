/*
 * Declares the type element that mechanical systems refer to. It holds only stored fields and two
 * constants; the behaviour comes from the MepSystemTypeObject base, which is instantiated with
 * this class.
 */
#pragma once

#include "TavoModel/MepSystem/MepSystemTypeObject.h"
#include "TavoModelInterface/IMechanicalSystem.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

namespace tavo
{
    class MechanicalSystemType final : public MepSystemTypeObject<MechanicalSystemType, IMechanicalSystemType>
    {
        friend MepSystemTypeObject;
        ZUND_PERSISTED(tavo::MechanicalSystemType, zund::NdbObjectSchematic, "A9288828 - 10F4 - 4D48 - B5C9 - 67F6F20E895D", IMechanicalSystemType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(MEPSystemClassification, SystemClassification, MEPSystemClassification::None)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)
        ZUND_PROPERTY(ElementId, GraphicsStyleId)
        ZUND_PROPERTY(std::wstring, SystemCode)

    public:
        // The same category as in MechanicalSystem::GetKind, so that systems and their types
        // agree.
        static constexpr zund::UniIdentity s_Category = TavoCategoryUniIdentities::BICU_HVAC_MECHANICAL_SYSTEM;
        static constexpr MEPSystemClassificationType s_ClassificationType = MEPSystemClassificationType::Mechanical;
    };
} // namespace tavo
