/*
 * Holds the stored data of a cable tray system type: its classification, graphics style, code and
 * project setting record. Two constants tell the shared base which category and classification it
 * stands for.
 */
#pragma once

#include "TavoModel/MepSystem/MepSystemTypeObject.h"
#include "TavoModelInterface/ICableTraySystem.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

namespace tavo
{
    class CableTraySystemType final : public MepSystemTypeObject<CableTraySystemType, ICableTraySystemType>
    {
        // Opens the private fields to the base.
        friend MepSystemTypeObject;
        ZUND_PERSISTED(tavo::CableTraySystemType, zund::NdbObjectSchematic, "16CDBE06 - 3A50 - 47C9 - BC7D - 3CBDE1ED7A97", ICableTraySystemType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(MEPSystemClassification, SystemClassification, MEPSystemClassification::None)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)
        ZUND_PROPERTY(ElementId, GraphicsStyleId)
        ZUND_PROPERTY(std::wstring, SystemCode)

    public:
        // The same category that CableTraySystem::GetKind gives, so a system and its type agree;
        // change both together.
        static constexpr zund::UniIdentity s_Category = TavoCategoryUniIdentities::BICU_CABLE_TRAY_SYSTEM;
        static constexpr MEPSystemClassificationType s_ClassificationType = MEPSystemClassificationType::CableTray;
    };
} // namespace tavo
