// Keeps how strongly a document's views fade what lies under them.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepViewUnderlayManager.h"

namespace tavo
{
    class MepViewUnderlayManager final : public zund::NdbObjectSchematic, public IMepViewUnderlayManager
    {
        ZUND_PERSISTED(tavo::MepViewUnderlayManager, zund::NdbObjectSchematic, "DB8227FB - 3950 - 49CC - AAD6 - 66A9DA4A5FA7", IMepViewUnderlayManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(double, FadeValue, 0.0)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static IMepViewUnderlayManager* Create(const MepViewUnderlayManagerInput& input);
        static IMepViewUnderlayManager* Get(const zund::IDocument* document);

        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return false; }

        double GetFadeValue() const override { return m_FadeValue; }
        bool SetFadeValue(double value) override { return zund::AssignField(this, m_FadeValue, value); }
    };
} // namespace tavo
