/*
 * Makes the pipe type out of the shared MepCurveTypeObject, which receives this class as a
 * template argument; the persisted fields and the round section are supplied here.
 */
#pragma once

#include "TavoModel/MepCurve/MepCurveTypeObject.h"
#include "TavoModelInterface/IPipeType.h"

namespace tavo
{
    class PipeType final : public MepCurveTypeObject<PipeType, IPipeType>
    {
        // Lets the base reach the private GetPreferencesField.
        friend MepCurveTypeObject;
        ZUND_PERSISTED(tavo::PipeType, zund::NdbObjectSchematic, "cbb99c8a - 7baf - 4fa4 - b1e2 - 5ae7b6fa7fff", IPipeType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IRoutingPreferenceManager>, PipeRoutingPreferenceManager)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)

    public:
        static IPipeType* Create(const PipeTypeInput& input);
        int32_t GetSectionType() const override { return static_cast<int32_t>(SectionType::Round); }

    private:
        // A reference to the owning pointer, so the manager itself can be replaced through it.
        zund::OwnerPtr<IRoutingPreferenceManager>& GetPreferencesField() { return m_PipeRoutingPreferenceManager; }
    };
} // namespace tavo
