// A line or an arc that divides spaces where no wall does. It lies in the position of its element; the object keeps the name
// of its scheme.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/ISpaceSeparator.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    class SpaceSeparator final : public zund::NdbObjectSchematic, public ISpaceSeparator
    {
        ZUND_PERSISTED(tavo::SpaceSeparator, zund::NdbObjectSchematic, "500744A1 - 867F - 48C7 - 9FD8 - FA2CF39CFD08", ISpaceSeparator)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(std::wstring, SpaceSeparatorScheme, L"无")
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static SpaceSeparator* Create(SpaceSeparatorInput* input); // null, and nothing left in the document, when it fails
        static ISpaceSeparator* Get(zund::IGenericElement* element);
        static const ISpaceSeparator* Get(const zund::IGenericElement* element) { return Get(const_cast<zund::IGenericElement*>(element)); }

        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return true; }

        zund::ElementId GetOwnerElementId() const override { return GetElementId(); }
        void SetSpaceSeparatorScheme(std::wstring name) override;
        std::wstring GetSpaceSeparatorScheme() const override { return m_SpaceSeparatorScheme; }
        const zund::ICurve3d* GetSpaceSeparatorCurve() const override;
        double GetSpaceSeparatorLength() const;
        void RegenGRep();
    };
} // namespace tavo
