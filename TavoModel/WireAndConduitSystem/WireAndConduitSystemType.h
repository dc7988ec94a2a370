/*
 * Declares the persisted type of wire and conduit systems: its stored settings, and the two
 * constants that tell the template base which category and classification it belongs to.
 */
#pragma once

#include "TavoModel/MepSystem/MepSystemTypeObject.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

namespace tavo
{
    class WireAndConduitSystemType final : public MepSystemTypeObject<WireAndConduitSystemType, IWireAndConduitSystemType>
    {
        friend MepSystemTypeObject;
        // The version entries in the .cpp name GraphicsStyleId and SystemCode as strings, so
        // renaming either property means changing its entry as well.
        ZUND_PERSISTED(tavo::WireAndConduitSystemType, zund::NdbObjectSchematic, "4F1BC719 - 2329 - 48F2 - 8BD2 - 8CB87046A53B", IWireAndConduitSystemType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(MEPSystemClassification, SystemClassification, MEPSystemClassification::None)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)
        ZUND_PROPERTY(ElementId, GraphicsStyleId)
        ZUND_PROPERTY(std::wstring, SystemCode)

    public:
        // The same identity as in WireAndConduitSystem::GetKind; the two have to change together.
        static constexpr zund::UniIdentity s_Category = TavoCategoryUniIdentities::BICU_WIRE_AND_CONDUIT_SYSTEM;
        static constexpr MEPSystemClassificationType s_ClassificationType = MEPSystemClassificationType::WireAndConduit;
    };
} // namespace tavo
