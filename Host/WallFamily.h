// Walls of the building in which the services run: the host's own, of which the product knows nothing.
#pragma once

#include "ZundModel/Family.h"

namespace host
{
    constexpr double WallThickness = 200;
    constexpr zund::UniIdentity WallCategory{zund::GuidUtils::FromName("Host.Wall")};

    void RegisterWallFamily(); // before a document that has walls is opened
    zund::ElementId LoadWallFamily(zund::IDocument* document);

    // From point to point on the floor; what stands to both sides of this line is the wall.
    zund::ElementId BuildWall(zund::IDocument* document, const zund::ElementId& typeId, const zund::ElementId& levelId, const zund::Vector2d& start,
                              const zund::Vector2d& end, double height);
    void SetWallHeights(const zund::IDocument& document, double height); // cuts them off, for a look inside
} // namespace host
