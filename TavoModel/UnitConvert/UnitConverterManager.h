// The unit converters of a document, one for each unit type. Every document has one manager, on an element of its own.
#pragma once

#include "TavoModelInterface/IUnitConverterManager.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    class UnitConverterManager final : public zund::NdbObjectSchematic, public IUnitConverterManager
    {
        using UnitConverterMap = zund::NdbMap<zund::UniIdentity, zund::OwnerPtr<IUnitConverter>>;
        ZUND_PERSISTED(tavo::UnitConverterManager, zund::NdbObjectSchematic, "D58DEA30 - F9EE - 4D68 - B9A8 - A52091160ADB", IUnitConverterManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(DigitGroupingType, DigitGroupingType, DigitGroupingType::Thousands)
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::UniIdentity,zund::OwnerPtr<IUnitConverter>>", UnitConverterMap, UnitTypeUidToUnitConverterMap)

    public:
        static IUnitConverterManager* Create(zund::IDocument* document);
        static void CreateDefaults(zund::IDocument* document); // of a new document: a converter for each unit type
        static IUnitConverterManager* Get(const zund::IDocument* document);

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override;
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return false; }

        bool SetDigitGroupingType(tavo::DigitGroupingType type) override;
        tavo::DigitGroupingType GetDigitGroupingType() const override { return m_DigitGroupingType; }
        IUnitConverter* GetUnitConverterFW(const zund::UniIdentity& unitType) override;
        const IUnitConverter* GetUnitConverter(const zund::UniIdentity& unitType) const override;
        bool HasUnitConverter(const zund::UniIdentity& unitType) const override { return m_UnitTypeUidToUnitConverterMap.contains(unitType); }
        IUnitConverter* CreateUnitConerter(const zund::UniIdentity& unitType) override;
        zund::OwnerPtr<IUnitConverter> CreateUnitConerterIndependent(const zund::UniIdentity& unitType) const override;
        bool DeleteUnitConverter(const zund::UniIdentity& unitType) override;
    };
} // namespace tavo
