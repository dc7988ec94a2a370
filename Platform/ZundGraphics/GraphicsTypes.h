// The settings of graphics nodes, and the filters that show a node in some views only.
#pragma once

#include "ZundDatabase/NdbClassSchema.h"

namespace zund
{
    class IModelView;

    enum class GraphicsRenderLayer : int32_t
    {
        Model = 0,     // elements and view-specific shapes
        Transient = 6, // drag previews, grips, system boxes
        Symbol = 7     // wires
    };

    // A bit set: the detail levels at which something shows.
    enum class VisibilityType : uint32_t
    {
        Coarse = 0x10000,
        Medium = 0x20000,
        Fine = 0x40000,
        All = 0xFFFFFFFF
    };
    constexpr VisibilityType operator|(VisibilityType a, VisibilityType b)
    {
        return static_cast<VisibilityType>(static_cast<uint32_t>(a) | static_cast<uint32_t>(b));
    }

    enum class AnchorAlignmentType : int32_t
    {
        Default = 0,
        Center = 4
    };
    enum class LineWidthMode : int32_t
    {
        Default = 0
    };
    enum class SmartColorMode : int32_t
    {
        Default = 0
    };

    // How a node takes part in the picture.
    struct GraphicsDisplayState
    {
        static constexpr int32_t Normal = 0;
        static constexpr int32_t Hidden = 1; // not drawn: edges of round bodies, simplified end faces
        static constexpr int32_t BesideRiser = 2;
        static constexpr int32_t SnapOnly = 3; // not drawn, but snapped to
        static constexpr int32_t Auxiliary = 4;
    };

    inline constexpr Guid FamilyElementCenterLineGuid = GuidUtils::FromName("FamilyElementCenterLine");

    // The number of a node. Several nodes may carry the same one.
    class GraphicsNodeId
    {
    public:
        constexpr explicit GraphicsNodeId(int32_t value = -1) : m_Value(value) {} // -1: none given
        constexpr int32_t GetValue() const { return m_Value; }
        constexpr bool operator==(const GraphicsNodeId&) const = default;

    private:
        int32_t m_Value;
    };

    class IVisibilityTypeFlags : public IObject
    {
        ZUND_OBJECT(zund::IVisibilityTypeFlags, IObject)
        static OwnerPtr<IVisibilityTypeFlags> Create(uint32_t mask = static_cast<uint32_t>(VisibilityType::All));
        uint32_t GetValue() const { return m_Value; }
        bool HasVisibilityType(VisibilityType type) const { return (m_Value & static_cast<uint32_t>(type)) != 0; }

    private:
        uint32_t m_Value = 0;
    };

    // Decides whether a node, with all below it, shows in a view.
    class IGraphicsNodeVisibilityFilter : public IDbObject
    {
        ZUND_OBJECT(zund::IGraphicsNodeVisibilityFilter, IDbObject)
        static OwnerPtr<IGraphicsNodeVisibilityFilter> Create(
            uint32_t visibilityTypes = static_cast<uint32_t>(VisibilityType::All)); // by the view's detail level
        virtual bool IsVisible(const IModelView* view) const = 0;
        virtual bool FilterHostQuery() const = 0;
        virtual OwnerPtr<IGraphicsNodeVisibilityFilter> Clone() const = 0;
    };
} // namespace zund
