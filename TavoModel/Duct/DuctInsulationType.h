// What duct insulations are made of. A new project offers four kinds.
#pragma once

#include "TavoModel/MepCurve/InsulationTypeObject.h"
#include "TavoModelInterface/IDuctInsulation.h"
#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    // Holds the material by element id and the explanation as plain text; the rest comes from the
    // shared base.
    class DuctInsulationType final : public InsulationTypeObject<DuctInsulationType, IDuctInsulationType>
    {
        // Lets the base template reach the fields declared below.
        friend InsulationTypeObject;
        ZUND_PERSISTED(tavo::DuctInsulationType, zund::NdbObjectSchematic, "C1958B13 - ED3F - 4C85 - B125 - B26F1965DE74", IDuctInsulationType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, MaterialId)
        ZUND_PROPERTY(std::wstring, Explanation)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)

    public:
        // Files the new type under the duct insulation category.
        static DuctInsulationType* Create(const DuctInsulationTypeInput& input);
    };

    class DuctInsulationTypeOnCreatedDocument final : public zund::IDocumentEventHandler
    {
    public:
        // Returns the one shared handler, which the caller does not own.
        static DuctInsulationTypeOnCreatedDocument* Get();
        // Leaves the defaults to CreateDefaultInsulationTypes.
        void On(zund::IDocumentEventArgs* args) override;
    };
} // namespace tavo
