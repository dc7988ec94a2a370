/*
 * Holds the name, description, roughness and sizes of a pipe segment as a persisted object that is
 * tied to its element through OwnerElement. The setters of the plain fields go through
 * AssignField, while sizes are added and deleted one at a time.
 */
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IPipeSegment.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    class PipeSegment final : public zund::NdbObjectSchematic, public IPipeSegment
    {
        ZUND_PERSISTED(tavo::PipeSegment, zund::NdbObjectSchematic, "2df9a084 - 0ded - 48ba - 842f - 35c52b634adf", IPipeSegment)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(std::wstring, SegmentName)
        ZUND_PROPERTY(std::wstring, Description)
        ZUND_PROPERTY(double, Roughness, 0.0)
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::OwnerPtr<IMepSize>,MepSizeLessCompare>", MepSizeSet, MepSizeSet)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static IPipeSegment* Create(const PipeSegmentInput& input);
        static void CreateDefaults(zund::IDocument* document); // of a new document

        // The deletion of a weak parent changes nothing here, in keeping with ReportParents, which
        // names none.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return false; }

        std::wstring GetSegmentName() const override { return m_SegmentName; }
        void SetSegmentName(const std::wstring& name) override { zund::AssignField(this, m_SegmentName, name); }
        std::wstring GetDescription() const override { return m_Description; }
        void SetDescription(const std::wstring& description) override { zund::AssignField(this, m_Description, description); }
        double GetRoughness() const override { return m_Roughness; }
        bool SetRoughness(double roughness) override { return zund::AssignField(this, m_Roughness, roughness); }
        bool AddMepSize(zund::OwnerPtr<IMepSize> size) override;
        bool DeleteMepSize(double nominalDiameter) override;
        // Refers to the live set, so later additions and deletions show through it.
        const IPipeSegment::MepSizeSet& GetMepSizes() const override { return m_MepSizeSet; }
    };
} // namespace tavo
