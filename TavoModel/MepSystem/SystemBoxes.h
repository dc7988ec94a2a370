// The boxes around the members of a document's systems. A member that changes costs what its few neighbours by number cost, however
// large the system is.
#pragma once

#include <unordered_map>

#include "TavoModelInterface/IMepSystem.h"
#include "ZundMath/Box3d.h"
#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class SystemBoxes final : public zund::IElementModelShapeChangeEventHandler, public zund::IElementsChangeEventHandler
    {
    public:
        explicit SystemBoxes(zund::IDocument& document);
        ~SystemBoxes() override;
        static SystemBoxes* Get(const zund::IDocument* document); // null for a document that isn't served

        zund::Box3d GetBox(const IMepSystem& system);

        void On(zund::IElementModelShapeChangeEventArgs* args) override; // the systems of the element are drawn anew
        void On(zund::IElementsChangeEventArgs* args) override;          // after undo and redo, too

    private:
        struct Group // of members whose numbers are close
        {
            zund::Box3d Box;
            uint64_t MeasuredAt = 0;
        };
        struct Boxes
        {
            std::shared_ptr<const void> Stamp; // of the members that the groups were made of
            std::map<int64_t, Group> Groups;
        };

        zund::IDocument& m_Document;
        uint64_t m_Clock = 1;
        std::unordered_map<int64_t, uint64_t> m_ChangedAt; // by group
        std::unordered_map<zund::ElementId, Boxes> m_Boxes;
    };
} // namespace tavo
