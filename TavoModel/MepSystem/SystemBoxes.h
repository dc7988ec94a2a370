// The boxes around the members of a document's systems. A member that changes costs a walk up a tree of boxes, however large the
// system is.
#pragma once

#include <optional>
#include <set>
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

        std::optional<zund::Box3d> GetBoxToDraw(const IMepSystem& system); // none where the right one is drawn already
        void MarkOutdated();                                               // systems that were drawn before the last of their members

        void On(zund::IElementModelShapeChangeEventArgs* args) override; // the systems of the element are drawn anew
        void On(zund::IElementsChangeEventArgs* args) override;          // after undo and redo, too

    private:
        struct Boxes
        {
            std::shared_ptr<const void> Stamp; // of the members that were measured
            std::vector<zund::ElementId> Members;
            std::vector<zund::Box3d> Tree; // each node holds the box around nodes 2n and 2n + 1, and the last half are the members' own
            size_t SeenChanges = 0;
        };
        zund::Box3d GetBox(const IMepSystem& system);
        void AddChange(const zund::ElementId& id);
        zund::Box3d Measure(const zund::ElementId& id) const;

        zund::IDocument& m_Document;
        std::vector<zund::ElementId> m_Changes; // elements whose boxes may be other ones, as they came
        std::unordered_map<zund::ElementId, Boxes> m_Boxes;
        std::set<zund::ElementId> m_Redrawn; // systems with members that were drawn anew
    };
} // namespace tavo
