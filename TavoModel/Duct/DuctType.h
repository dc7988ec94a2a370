/*
 * Declares the stored data of a duct type: its section, its specs and its routing preferences, on
 * top of a base shared by curve types.
 */
#pragma once

#include "TavoModel/MepCurve/MepCurveTypeObject.h"
#include "TavoModelInterface/IDuctType.h"

namespace tavo
{
    class DuctType final : public MepCurveTypeObject<DuctType, IDuctType>
    {
        // Lets the base reach the private GetPreferencesField.
        friend MepCurveTypeObject;
        ZUND_PERSISTED(tavo::DuctType, zund::NdbObjectSchematic, "8AFB1FB5 - 27EE - 430C - 9B7B - A60A146D8719", IDuctType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IRoutingPreferenceManager>, RoutingPreferenceManager)
        ZUND_PROPERTY(SectionType, SectionType, SectionType::Round)
        ZUND_PROPERTY(zund::NdbVector<double>, DuctSpecs)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)

    public:
        static IDuctType* Create(const DuctTypeInput& input);
        // The interface speaks in integers, so callers cast the SectionType they compare with.
        int32_t GetSectionType() const override { return static_cast<int32_t>(m_SectionType); }
        const std::vector<double>& GetDuctSpecs() const override { return m_DuctSpecs; }
        bool SetDuctSpecs(const std::vector<double>& specs) override { return zund::AssignField(this, m_DuctSpecs, specs); }

    private:
        // A reference to the owning pointer itself, so the base can fill or replace the
        // preferences.
        zund::OwnerPtr<IRoutingPreferenceManager>& GetPreferencesField() { return m_RoutingPreferenceManager; }
    };
} // namespace tavo
