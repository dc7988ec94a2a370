// Levels: the storeys of a building, on which its elements stand.
#pragma once

#include "ZundModel/IGenericElement.h"

namespace ruk
{
    struct BuiltInCategoryUniIdentities
    {
        static constexpr zund::UniIdentity BICU_NEW_ELEVATION{zund::GuidUtils::FromName("BICU_NEW_ELEVATION")}; // levels
        static constexpr zund::UniIdentity BICU_NEW_GRID{zund::GuidUtils::FromName("BICU_NEW_GRID")};
    };

    // What a level's element carries. Positions see the element as a plane at the level's elevation.
    class ILevel : public zund::NdbObjectSchematic, public zund::IExternalObject
    {
        ZUND_PERSISTED(ruk::ILevel, zund::NdbObjectSchematic, "3F0C8E52-6B97-4D1A-B4E6-A90D25C7F3B1", zund::IExternalObject)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(double, Elevation, 0.0)
        ZUND_PROPERTY(bool, IsStorey, true)

    public:
        static ILevel* Create(zund::IDocument* document, const std::wstring& name, double elevation);
        double GetElevation() const { return m_Elevation; }
        void SetElevation(double elevation); // what stands on the level follows
        zund::ElementId GetElementId() const;
        zund::ElementId GetStoreyId() const { return m_IsStorey ? GetElementId() : zund::ElementId(); } // the level's own
        void SetIsStorey(bool isStorey);

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }
    };

    class LevelUtils
    {
    public:
        static std::vector<ILevel*> GetLevels(zund::IDocument* document);                          // in order of creation
        static std::vector<ILevel*> GetStoreyLevelsFromLowToHigh(const zund::IDocument* document); // equal elevations in order of creation
        static ILevel* GetLevelById(const zund::IDocument* document, const zund::ElementId& id);   // null when the id names no level
        static bool GetLevelElevation(const zund::IDocument* document, const zund::ElementId& id, double& elevation);
    };

    // From low to high, null entries last.
    struct LowerLevelComparer
    {
        bool operator()(const ILevel* a, const ILevel* b) const { return a && (!b || a->GetElevation() < b->GetElevation()); }
    };
} // namespace ruk
