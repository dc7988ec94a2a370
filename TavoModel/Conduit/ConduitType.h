// A type of conduits: the standard whose sizes they have, and the fittings that they take.
#pragma once

#include "TavoModel/MepCurve/MepCurveTypeObject.h"
#include "TavoModel/MepElement/TypePanel.h"
#include "TavoModelInterface/IConduitType.h"

namespace tavo
{
    // The base is a template over this class and over its panel and interface, and what is left
    // here is the conduit's own: a section that is round by definition, the name of a standard,
    // and the manager of routing preferences.
    class ConduitType final : public MepCurveTypeObject<ConduitType, TypePanel<ConduitType, IConduitType>>
    {
        // Without this the base could not reach private members of this class, such as
        // GetPreferencesField.
        friend MepCurveTypeObject;
        ZUND_PERSISTED(tavo::ConduitType, zund::NdbObjectSchematic, "73d1ccad - 13e0 - 4eac - b0bd - 9df2d48ff531", IConduitType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IRoutingPreferenceManager>, ConduitRoutingPreferenceManager)
        ZUND_PROPERTY(std::wstring, StandardName)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)

    public:
        static IConduitType* Create(const ConduitTypeInput& input);
        static const NativeParameterTable<ConduitType>& GetParameters();
        int32_t GetSectionType() const override { return static_cast<int32_t>(SectionType::Round); }
        const std::wstring& GetStandardName() const override { return m_StandardName; }
        bool SetStandardName(const std::wstring& name) override { return zund::AssignField(this, m_StandardName, name); }

    private:
        // The owning pointer itself is returned by reference, so the caller can replace the
        // manager and not just use it.
        zund::OwnerPtr<IRoutingPreferenceManager>& GetPreferencesField() { return m_ConduitRoutingPreferenceManager; }
    };
} // namespace tavo
