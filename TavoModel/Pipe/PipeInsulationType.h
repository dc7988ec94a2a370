// What pipe insulations are made of. A new project offers four kinds.
#pragma once

#include "TavoModel/MepCurve/InsulationTypeObject.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    // Passes itself to the shared base template, which is a friend so that it can reach the
    // private members. The material is kept as an element id.
    class PipeInsulationType final : public InsulationTypeObject<PipeInsulationType, IPipeInsulationType>
    {
        friend InsulationTypeObject;
        ZUND_PERSISTED(tavo::PipeInsulationType, zund::NdbObjectSchematic, "D5DEA157 - D23B - 4424 - 983B - C7BC0342CC19", IPipeInsulationType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, MaterialId)
        ZUND_PROPERTY(std::wstring, Explanation)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)

    public:
        // The category is fixed to pipe insulation; the input supplies document and name.
        static PipeInsulationType* Create(const PipeInsulationTypeInput& input);
    };

    // Reacts to a document event by filling in default types. It keeps no state, so one shared
    // instance is enough.
    class PipeInsulationTypeOnCreatedDocument final : public zund::IDocumentEventHandler
    {
    public:
        static PipeInsulationTypeOnCreatedDocument* Get();
        void On(zund::IDocumentEventArgs* args) override;
    };
} // namespace tavo
