// Which curves lie elsewhere after an edit than along their former lines.
#pragma once

#include <array>
#include <map>
#include <string>

#include "ZundModel/IDocument.h"

namespace sample
{
    class KeptLines
    {
    public:
        explicit KeptLines(const zund::IDocument& document); // as they are now

        bool HasLeft(const zund::ElementId& id) const; // also one that is gone
        // Those that could have been stretched instead when an element was dragged: what is joined to their ends still meets their former lines.
        std::string DescribeNeedlesslyMoved(const zund::ElementId& draggedId) const;

    private:
        using Ends = std::array<zund::Vector3d, 2>;
        bool CanStayAt(const zund::ElementId& id, const Ends& former, size_t end, const zund::IElement& dragged) const;

        const zund::IDocument& m_Document;
        std::map<zund::ElementId, Ends> m_FormerEnds;
    };
} // namespace sample
