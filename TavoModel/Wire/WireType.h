// A type of wires: the specifications that it offers, and whether such wires protect against lightning or lead to earth.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/MepElement/TypePanel.h"
#include "TavoModelInterface/IWireType.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    // The data of a wire type, attached to the element that OwnerElement points to. The parameter
    // table reaches only the neutral multiplier; the other fields change through the setters.
    class WireType final : public zund::NdbObjectSchematic, public TypePanel<WireType, IWireType>
    {
        ZUND_PERSISTED(tavo::WireType, zund::NdbObjectSchematic, "968C5A9E - F99B - 4929 - AABB - D50C09665D7A", IWireType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(double, NeutralMultiplier, 0.0)
        ZUND_PROPERTY(std::wstring, StandardName)
        ZUND_PROPERTY(LightningProtectionGroundingType, LightningProtectionGroundingType, LightningProtectionGroundingType::None)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)
        ZUND_PROPERTY(zund::NdbVector<std::wstring>, WireSpecs)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        // Null when the neutral multiplier is not finite or the type element can't be created. On
        // success the specs are already sorted.
        static IWireType* Create(const WireTypeInput& input);
        static const NativeParameterTable<WireType>& GetParameters();

        // Wires have no routing preferences, so callers that handle types in general must expect
        // null here.
        IRoutingPreferenceManager* GetRoutingPreferenceManager() override { return nullptr; }
        const IRoutingPreferenceManager* GetRoutingPreferenceManager() const override { return nullptr; }
        // The section is round for every wire type and is not stored.
        int32_t GetSectionType() const override { return static_cast<int32_t>(SectionType::Round); }
        zund::UniIdentity GetProjectSettingRecordId() const override { return m_ProjectSettingRecordId; }
        bool SetProjectSettingRecordId(const zund::UniIdentity& id) override { return zund::AssignField(this, m_ProjectSettingRecordId, id); }

        const std::vector<std::wstring>& GetWireSpecs() const override { return m_WireSpecs; }
        // Keeps the order in which the specs are given. Call SortWireSpecs afterwards where they
        // should run by size, as Create does.
        bool SetWireSpecs(const std::vector<std::wstring>& specs) override { return zund::AssignField(this, m_WireSpecs, specs); }
        void SortWireSpecs() override;
        double GetNeutralMultiplier() const override { return m_NeutralMultiplier; }
        // Refuses NaN and infinity with a warning and keeps the old value.
        bool SetNeutralMultiplier(double value) override;
        const std::wstring& GetStandardName() const override { return m_StandardName; }
        bool SetStandardName(const std::wstring& name) override { return zund::AssignField(this, m_StandardName, name); }
        tavo::LightningProtectionGroundingType GetLightningProtectionGroundingType() const override { return m_LightningProtectionGroundingType; }
        // Unlike the plain setters here, this one also marks GetLookRdId, because the kind of
        // protection affects how the wires are drawn.
        bool SetLightningProtectionGroundingType(tavo::LightningProtectionGroundingType type) override;
        RegenDataId GetLookRdId() const; // how its wires are drawn
    };
} // namespace tavo
