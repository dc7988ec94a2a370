// The type of texts on curves: it gives all of them one text style.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/MepElement/TypePanel.h"
#include "TavoModelInterface/IMepAnnotationText.h"

namespace tavo
{
    class MepAnnotationTextType final : public zund::NdbObjectSchematic, public TypePanel<MepAnnotationTextType, IMepAnnotationTextType>
    {
        ZUND_PERSISTED(tavo::MepAnnotationTextType, zund::NdbObjectSchematic, "BD502B63 - 2718 - 4C37 - 82F5 - F42FD560548F", IMepAnnotationTextType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, StyleElementId)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static IMepAnnotationTextType* Create(const MepAnnotationTextTypeInput& input); // with the document's default text style
        static zund::ElementId CreateAndGetMepAnnotationTypeId(zund::IDocument* document, bool isInTransaction);
        static const NativeParameterTable<MepAnnotationTextType>& GetParameters();

        void ReportParents(zund::IElementParentReporter& reporter) const override { reporter.ReportWeak(m_StyleElementId); }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override; // takes another style

        zund::ElementId& GetStyleElementIdFW() override { return zund::FieldForWrite(this, m_StyleElementId); }
        const zund::ElementId& GetStyleElementId() const override { return m_StyleElementId; }
        void SetStyleElementId(zund::ElementId id) override;
        RegenDataId GetStyleElementIdRdId() const override;

    private:
        bool ChooseStyle(const zund::ElementId& id); // false for one that is no text style
    };
} // namespace tavo
