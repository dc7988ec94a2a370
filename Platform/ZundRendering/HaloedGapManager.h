// What drawing with hidden lines goes by: for each element a record of what it is joined to, and for each canvas how wide
// the gap is where one line passes below another.
#pragma once

#include <memory>
#include <set>

#include "ZundModel/IDocument.h"

namespace zund
{
    class IHaloedGapManager
    {
    public:
        struct Info
        {
            int32_t Kind = 0; // 1 wire, 2 cable tray, 3 other curve or fitting, 4 device, 0 any other
            bool Flag = false;
            std::set<ElementId> JoinedElementIds;
            bool operator==(const Info&) const = default;
        };
        static void AddInfo(RuntimeId document, const ElementId& id, const Info& info); // a record that is there stays
        static void UpdateInfo(RuntimeId document, const ElementId& id, const Info& info);
        static bool FindInfo(RuntimeId document, const ElementId& id, Info& info); // false, the argument as it was, when there is none
        static void RemoveInfo(RuntimeId document, const ElementId& id);
        static void OnDocumentClosed(RuntimeId document);

        void SetFirstRetreatValue(float value) { m_FirstRetreatValue = value; }
        void SetSecondRetreatValue(float value) { m_SecondRetreatValue = value; }
        float GetFirstRetreatValue() const { return m_FirstRetreatValue; }
        float GetSecondRetreatValue() const { return m_SecondRetreatValue; }

    private:
        float m_FirstRetreatValue = 0;
        float m_SecondRetreatValue = 0;
    };

    // On which a view is drawn.
    class ICanvas
    {
    public:
        explicit ICanvas(OwnerPtr<IHaloedGapManager> manager) : m_Manager(std::move(manager)) {}
        static OwnerPtr<ICanvas> Create(OwnerPtr<IHaloedGapManager> manager) { return std::make_unique<ICanvas>(std::move(manager)); }
        IHaloedGapManager* GetHaloedGapManager() { return m_Manager.get(); }

    private:
        OwnerPtr<IHaloedGapManager> m_Manager; // may be null
    };
} // namespace zund
