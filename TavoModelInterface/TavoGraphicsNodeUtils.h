// Making and walking graphics nodes.
#pragma once

#include <functional>

#include "ZundGraphics/GraphicsNodes.h"

namespace tavo
{
    // A visibility filter whose detail levels can be set.
    class IMepElementVisibilityFilter : public zund::IGraphicsNodeVisibilityFilter
    {
    public:
        ZUND_OBJECT(tavo::IMepElementVisibilityFilter, zund::IGraphicsNodeVisibilityFilter)
        virtual uint32_t GetVisibilityFlag() const = 0;
        virtual bool SetVisibilityFlag(uint32_t flag) = 0;
    };

    class MepVisibilityFilterUtils
    {
    public:
        // The filter gets the detail levels, the node the filter.
        static bool SetVisibilityFilterOfGRepNodeForViewDetail(zund::IGraphicsNode* node, zund::OwnerPtr<IMepElementVisibilityFilter> filter,
                                                               zund::VisibilityType levels);
    };

    class TavoDiscretizeUtils
    {
    public:
        static double GetAngleDiscreteEpsilon(double diameter); // the greater the circle, the finer
    };

    // New nodes without a style.
    class TavoGraphicsNodeUtils
    {
    public:
        static zund::OwnerPtr<zund::IGraphicsBRepBody> CreateCylinder(const zund::Vector3d& start, const zund::Vector3d& end, double radius);
        // The height stands towards `up`; its width lies along X where the axis does that itself.
        static zund::OwnerPtr<zund::IGraphicsBRepBody> CreateCuboid(const zund::Vector3d& start, const zund::Vector3d& end, double width, double height,
                                                                    const zund::Vector3d& up = zund::Vector3d::UnitZ);
        static zund::OwnerPtr<zund::IGraphicsBRepBody> CreateCircle(const zund::Vector3d& centre, double radius, const zund::Vector3d& normal); // a disk
        static zund::OwnerPtr<zund::IGraphicsBRepBody> CreatePolygon(const std::vector<zund::Vector3d>& corners); // flat; null when they lie on one line
        // The node, then all below it, depth first in child order; edges and faces of solids too.
        static void VisitGraphicsNodeRecursive(zund::IGraphicsNode* node, const std::function<void(zund::IGraphicsNode*)>& visit);
    };
} // namespace tavo
