/*
 * Holds the stored data of a cable tray type: its shape, its bend multiplier, its routing
 * preferences and the id of a project setting record. The template bases supply what curve types
 * share and get at the fields of this class by way of the class itself, which is passed to them as
 * a parameter.
 */
#pragma once

#include "TavoModel/MepCurve/MepCurveTypeObject.h"
#include "TavoModel/MepElement/TypePanel.h"
#include "TavoModelInterface/ICableTrayType.h"

namespace tavo
{
    class CableTrayType final : public MepCurveTypeObject<CableTrayType, TypePanel<CableTrayType, ICableTrayType>>
    {
        // Lets the base call the private GetPreferencesField.
        friend MepCurveTypeObject;
        ZUND_PERSISTED(tavo::CableTrayType, zund::NdbObjectSchematic, "9ACE1BB9 - ACBD - 4881 - 967A - A071A1B0EE08", ICableTrayType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IRoutingPreferenceManager>, CableTrayRoutingPreferenceManager)
        ZUND_PROPERTY(CableTrayShape, ShapeType, CableTrayShape::None)
        ZUND_PROPERTY(double, BendMultiplier, 1.0)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)

    public:
        static ICableTrayType* Create(const CableTrayTypeInput& input);
        static const NativeParameterTable<CableTrayType>& GetParameters();
        // The section counts as rectangular whatever m_ShapeType holds.
        int32_t GetSectionType() const override { return static_cast<int32_t>(SectionType::Rectangular); }
        CableTrayShape GetShapeType() const override { return m_ShapeType; }
        double GetBendMultiplier() const override { return m_BendMultiplier; }
        bool SetBendMultiplier(double multiplier) override;

    private:
        // Returned by reference, so that the base can fill or replace the manager while this
        // object goes on owning it.
        zund::OwnerPtr<IRoutingPreferenceManager>& GetPreferencesField() { return m_CableTrayRoutingPreferenceManager; }
    };
} // namespace tavo
