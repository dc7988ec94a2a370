// Between which heights the curves, fittings and devices of a document are drawn: a plan leaves out those of other storeys at once.
#pragma once

#include <map>
#include <unordered_set>

#include "ZundMath/Box3d.h"
#include "ZundModel/IModelView.h"

namespace tavo
{
    class DrawnHeights final : public zund::IElementModelShapeChangeEventHandler, public zund::IElementsChangeEventHandler
    {
    public:
        explicit DrawnHeights(zund::IDocument& document);
        static DrawnHeights& Get(zund::IDocument& document);

        std::vector<const zund::IElement*> FindShownIn(const zund::IModelView& view); // by id

        void On(zund::IElementModelShapeChangeEventArgs* args) override;
        void On(zund::IElementsChangeEventArgs* args) override; // after undo and redo, too

    private:
        void Measure(const zund::ElementId& id);

        const zund::IDocument& m_Document;
        std::map<zund::ElementId, zund::Intervald> m_Heights;
        std::unordered_set<zund::ElementId> m_ChangedIds; // to be measured before the next answer
    };
} // namespace tavo
