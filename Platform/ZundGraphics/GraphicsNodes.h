// An element's graphics: a tree with a shape at its root, and below it groups, solids with their edges and faces,
// curves, points, texts, and references to shapes that elements share. It is saved, copied and undone with its element.
#pragma once

#include "ZundGeometry/Body.h"
#include "ZundGraphics/GraphicsTypes.h"

namespace zund
{
    class IGraphicsElementShape;

    // What few nodes have.
    struct GraphicsNodeExtras
    {
        OwnerPtr<IGraphicsNodeVisibilityFilter> VisibilityFilter;
        Guid TagGuid;
    };

    // The settings of one node. Large models have millions: keep it small.
    struct GraphicsNodeValues
    {
        ElementId GraphicsStyleId;
        int32_t NodeId = -1;
        int16_t DisplayState = GraphicsDisplayState::Normal;
        bool IsSnappable = false;
        bool IsEdgeSnappable = false;
        OwnerPtr<GraphicsNodeExtras> Extras; // null when it has none of them
    };
    template <>
    struct NdbField<GraphicsNodeValues>
    {
        static constexpr int Kind = 1, NumberKind = 9, BaseType = 1;
        static void Exchange(GraphicsNodeValues& a, GraphicsNodeValues& b) { std::swap(a, b); }
        static void Copy(GraphicsNodeValues& target, const GraphicsNodeValues& source);
        static void Visit(GraphicsNodeValues& field, NdbFieldVisitor& visitor);
        static NdbValue Save(const GraphicsNodeValues& field);
        static bool Load(GraphicsNodeValues& field, const NdbValue& value);
    };

    class IGraphicsNode : public NdbObjectSchematic, public IDbObject
    {
        ZUND_PERSISTED(zund::IGraphicsNode, zund::NdbObjectSchematic, "6E0A57D3-1C84-4F4B-9D7E-31B8A5C2F601", zund::IDbObject)
        ZUND_PROPERTY(zund::GraphicsNodeValues, Values)

    public:
        enum EnNodeType
        {
            Group = 1,
            BRepBody = 2,
            BRepEdge = 3,
            BRepFace = 4,
            Line = 5,
            Arc = 6,
            Point = 7,
            Text = 8,
            RichText = 9,
            ShapeReference = 14,
            ElementShape = 15
        };
        virtual int GetNodeType() const = 0;
        virtual OwnerPtr<IGraphicsNode> Clone() const;      // a full copy; null for edges and faces, which only their body has
        virtual bool Transform(const Matrix4d& matrix) = 0; // in place, with all below; texts keep their height
        virtual bool GetBox(Box3d& box) const;              // exact; false and an empty box when nothing has an extent

        virtual int GetChildrenCount() const { return 0; }
        const IGraphicsNode* GetChild(int index) const { return FindChild(index); } // null outside the range
        IGraphicsNode* GetChild(int index) { return const_cast<IGraphicsNode*>(FindChild(index)); }

        virtual void SetGraphicsNodeId(const GraphicsNodeId& id) { GetValuesForWrite().NodeId = id.GetValue(); }
        virtual GraphicsNodeId GetGraphicsNodeId() const { return GraphicsNodeId(GetValues().NodeId); }
        virtual void SetGraphicsStyleId(const ElementId& id) { GetValuesForWrite().GraphicsStyleId = id; }
        virtual ElementId GetGraphicsStyleId() const { return GetValues().GraphicsStyleId; }
        virtual void SetDisplayState(int32_t state) { GetValuesForWrite().DisplayState = static_cast<int16_t>(state); } // see GraphicsDisplayState
        virtual int32_t GetDisplayState() const { return GetValues().DisplayState; }
        virtual void SetIsSnappable(bool value) { GetValuesForWrite().IsSnappable = value; }
        virtual bool IsSnappable() const { return GetValues().IsSnappable; }
        virtual void SetIsEdgeSnappable(bool value) { GetValuesForWrite().IsEdgeSnappable = value; }
        virtual bool IsEdgeSnappable() const { return GetValues().IsEdgeSnappable; }
        virtual void SetVisibilityFilter(OwnerPtr<IGraphicsNodeVisibilityFilter> filter); // holds for all below the node, too
        virtual const IGraphicsNodeVisibilityFilter* GetVisibilityFilter() const;         // the node's own, or null
        virtual void SetTagGuid(const Guid& guid);
        virtual Guid GetTagGuid() const;

        // For the platform.
        struct BoxOptions
        {
            const IDocument* Document = nullptr; // where references look; null: in the one that they were bound to
            bool AreSetBoxesIgnored = false;
            int Depth = 0; // of references to shapes with references
        };
        virtual Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const = 0;
        virtual void CollectReferences(std::vector<ElementId>& ids) const { ids.push_back(GetGraphicsStyleId()); }
        // The graphics go to an element: references find their shapes in this document from now on, and what served the building alone is given back.
        virtual void OnTaken(IDocument*) {}

    protected:
        virtual const IGraphicsNode* FindChild(int) const { return nullptr; }
        virtual const GraphicsNodeValues& GetValues() const { return m_Values; }
        virtual GraphicsNodeValues& GetValuesForWrite() { return m_Values; }
    };

    class IGraphicsNodeGroup : public IGraphicsNode
    {
        ZUND_PERSISTED(zund::IGraphicsNodeGroup, zund::IGraphicsNode, "A3F1C9B7-5D20-47E6-8B14-0C6D92E7A802")
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<zund::IGraphicsNode>>, Children)

    public:
        static OwnerPtr<IGraphicsNodeGroup> Create();         // empty
        virtual void AddChild(OwnerPtr<IGraphicsNode> child); // appends; null adds nothing
        virtual void ReplaceChild(int index, OwnerPtr<IGraphicsNode> child);
        virtual void SetGroupFlag(bool) {}

        int GetNodeType() const override { return Group; }
        bool Transform(const Matrix4d& matrix) override;
        int GetChildrenCount() const override { return static_cast<int>(m_Children.size()); }
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const override;
        void CollectReferences(std::vector<ElementId>& ids) const override;
        void OnTaken(IDocument* document) override;

    protected:
        const IGraphicsNode* FindChild(int index) const override;
    };

    // The root of an element's graphics, of its look in one view, or of a shape that elements share.
    class IGraphicsElementShape : public IGraphicsNodeGroup
    {
        ZUND_PERSISTED(zund::IGraphicsElementShape, zund::IGraphicsNodeGroup, "0D94E2A6-B8C3-4A71-9F5D-E61307BC4D03")
        ZUND_PROPERTY(zund::GraphicsRenderLayer, RenderLayer, zund::GraphicsRenderLayer::Model)
        ZUND_PROPERTY(ElementId, ElementId)
        ZUND_PROPERTY(zund::NdbVector<zund::Box3d>, SetBox) // none or one

    public:
        static OwnerPtr<IGraphicsElementShape> Create(GraphicsRenderLayer layer); // empty
        virtual void SetRenderLayer(GraphicsRenderLayer layer) { m_RenderLayer = layer; }
        virtual GraphicsRenderLayer GetRenderLayer() const { return m_RenderLayer; }
        virtual void SetElementId(const zund::ElementId& id) { m_ElementId = id; } // whose graphics these are
        virtual zund::ElementId GetElementId() const { return m_ElementId; }
        virtual void SetBox(const Box3d& box) { m_SetBox.assign(1, box); } // GetBox answers this one from now on, an empty one too

        // The styles of the nodes and the holders of references.
        virtual void CollectReferencedElementIds(std::set<zund::ElementId>& ids) const; // adds the valid ones
        virtual std::vector<zund::ElementId> GetReferencedElementIds() const;           // in tree order, invalid ones included

        int GetNodeType() const override { return ElementShape; }
        bool Transform(const Matrix4d& matrix) override;
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const override;
    };

    // Draws the model graphics of another element, its holder, under a matrix.
    class IGraphicsElementShapeReference : public IGraphicsNode
    {
        ZUND_PERSISTED(zund::IGraphicsElementShapeReference, zund::IGraphicsNode, "C7B2508E-94AF-4E0D-A6C1-5F38D7E09B04")
        ZUND_PROPERTY(ElementId, HolderElementId)
        ZUND_PROPERTY(zund::Matrix4d, Matrix)
        ZUND_PROPERTY(zund::IDocument*, pDocument, nullptr)

    public:
        static OwnerPtr<IGraphicsElementShapeReference> Create(const ElementId& holder, const Matrix4d& localToWorld); // null for an invalid id
        virtual ElementId GetHolderElementId() const { return m_HolderElementId; }
        virtual const Matrix4d& GetMatrix() const { return m_Matrix; }
        // Null when the holder is gone or has no graphics, and as long as the reference belongs to no element.
        virtual const IGraphicsElementShape* GetHolderShape(const IDocument* document = nullptr) const;

        int GetNodeType() const override { return ShapeReference; }
        bool Transform(const Matrix4d& matrix) override;
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const override;
        void CollectReferences(std::vector<ElementId>& ids) const override;
        void OnTaken(IDocument* document) override { m_pDocument = document; }
    };

    class IGraphicsCurve3d : public IGraphicsNode
    {
        ZUND_PERSISTED(zund::IGraphicsCurve3d, zund::IGraphicsNode, "51E8F3D4-2A6B-4C97-B0D3-9A7C14E6F205")

    public:
        static OwnerPtr<IGraphicsCurve3d> Create(const ICurve3d* curve); // a line or an arc; null for null
        virtual const ICurve3d* GetCurve() const = 0;                    // null for a line without length
    };

    class IGraphicsLine : public IGraphicsCurve3d
    {
        ZUND_PERSISTED(zund::IGraphicsLine, zund::IGraphicsCurve3d, "B9D06A17-E35C-4582-8E4F-270FB1C3DA06")
        ZUND_PROPERTY(zund::Vector3d, StartPoint)
        ZUND_PROPERTY(zund::Vector3d, EndPoint)

    public:
        static OwnerPtr<IGraphicsLine> Create(const Vector3d& start, const Vector3d& end); // also for equal points
        virtual Vector3d GetStartPoint() const { return m_StartPoint; }
        virtual Vector3d GetEndPoint() const { return m_EndPoint; }

        const ICurve3d* GetCurve() const override;
        int GetNodeType() const override { return Line; }
        bool Transform(const Matrix4d& matrix) override;
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const override;

    private:
        mutable OwnerPtr<ILine3d> m_pCurve; // made when asked for
    };

    class IGraphicsArc : public IGraphicsCurve3d
    {
        ZUND_PERSISTED(zund::IGraphicsArc, zund::IGraphicsCurve3d, "7F4A91C0-6DB8-4E23-95A7-D38C02F5EB07")
        ZUND_PROPERTY(zund::IArc3d, Arc)

    public:
        static OwnerPtr<IGraphicsArc> Create(const IArc3d& arc);
        // Angles as those of IArc3d: 0 to 2π is a full circle.
        static OwnerPtr<IGraphicsArc> CreateByCenterAndRadius(const Vector3d& center, const Vector3d& x, const Vector3d& y, double radius, double startAngle,
                                                              double endAngle, bool counterClockwise);
        virtual double GetRadius() const { return m_Arc.GetRadius(); }
        virtual void SetRadius(double radius); // about the same centre
        virtual Vector3d GetCenter() const { return m_Arc.GetCoordinate3d().GetOrigin(); }
        virtual Vector3d GetStartPoint() const { return m_Arc.GetStartPoint(); }
        virtual Vector3d GetEndPoint() const { return m_Arc.GetEndPoint(); }
        virtual Vector3d GetMiddlePoint() const { return m_Arc.GetMiddlePoint(); } // halfway along the arc
        virtual bool IsCounterClockwise() const;                                   // seen from above

        const ICurve3d* GetCurve() const override { return &m_Arc; }
        int GetNodeType() const override { return Arc; }
        bool Transform(const Matrix4d& matrix) override { return m_Arc.Transform(matrix); }
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions&) const override { return m_Arc.GetBox(placement); }
    };

    class IGraphicsPoint : public IGraphicsNode
    {
        ZUND_PERSISTED(zund::IGraphicsPoint, zund::IGraphicsNode, "2C63D8E5-F107-49BA-A4D2-8B5E60973C08")
        ZUND_PROPERTY(zund::Vector3d, Position)

    public:
        static OwnerPtr<IGraphicsPoint> Create(const Vector3d& position);
        virtual Vector3d GetPosition() const { return m_Position; }

        int GetNodeType() const override { return Point; }
        bool Transform(const Matrix4d& matrix) override;
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const override;
    };

    class IGraphicsText : public IGraphicsNode
    {
        ZUND_PERSISTED(zund::IGraphicsText, zund::IGraphicsNode, "E80B174F-3C9D-4D65-BF2A-46A1D5C78E09")
        ZUND_PROPERTY(std::wstring, Content)
        ZUND_PROPERTY(zund::Vector3d, Position)
        ZUND_PROPERTY(zund::Vector3d, Direction, zund::Vector3d::UnitX)
        ZUND_PROPERTY(zund::Vector3d, Normal, zund::Vector3d::UnitZ)
        ZUND_PROPERTY(float, Height, 0.0f)
        ZUND_PROPERTY(zund::AnchorAlignmentType, AnchorAlignmentType, zund::AnchorAlignmentType::Default)

    public:
        static OwnerPtr<IGraphicsText> Create();
        static OwnerPtr<IGraphicsText> Create(const std::wstring& unused, const Vector3d& position, const Vector3d& direction, const Vector3d& normal,
                                              float height, const std::wstring& content, zund::AnchorAlignmentType alignment, float factor);
        virtual void SetContent(const std::wstring& content) { m_Content = content; }
        virtual const std::wstring& GetContent() const { return m_Content; }
        virtual void SetHeight(float height) { m_Height = height; } // of its characters
        virtual float GetHeight() const { return m_Height; }
        virtual void SetPosition(const Vector3d& position) { m_Position = position; }
        virtual Vector3d GetPosition() const { return m_Position; }
        virtual void SetDirection(const Vector3d& direction) { m_Direction = direction; } // in which it reads
        virtual Vector3d GetDirection() const { return m_Direction; }
        virtual void SetNormal(const Vector3d& normal) { m_Normal = normal; }
        virtual Vector3d GetNormal() const { return m_Normal; }
        virtual void SetAnchorAlignmentType(zund::AnchorAlignmentType type) { m_AnchorAlignmentType = type; }
        virtual zund::AnchorAlignmentType GetAnchorAlignmentType() const { return m_AnchorAlignmentType; }
        virtual void SetTextOption(bool) {}

        int GetNodeType() const override { return Text; }
        bool Transform(const Matrix4d& matrix) override;
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const override; // of its position
    };

    class IGraphicsBRepBody;

    // An edge or a face of a solid. Its settings are kept and saved by the body; the node itself is made when it is
    // asked for, and lives until the graphics go to an element.
    class GraphicsBRepPart : public IGraphicsNode
    {
    public:
        GraphicsBRepPart(IGraphicsBRepBody* body, int part, int index) : m_pBody(body), m_Part(part), m_Index(index) {}
        OwnerPtr<IGraphicsNode> Clone() const override { return nullptr; }
        bool Transform(const Matrix4d&) override { return false; } // only with its body

    protected:
        const GraphicsNodeValues& GetValues() const override;
        GraphicsNodeValues& GetValuesForWrite() override;

        IGraphicsBRepBody* m_pBody;
        int m_Part;  // among all edges and faces of the body
        int m_Index; // among those of its kind
    };

    class IGraphicsBRepEdge : public GraphicsBRepPart
    {
        ZUND_OBJECT(zund::IGraphicsBRepEdge, IGraphicsNode)
        using GraphicsBRepPart::GraphicsBRepPart;
        virtual void GetEndPoints(Vector3d& start, Vector3d& end) const;
        virtual bool IsHideable() const; // bounds a curved face

        int GetNodeType() const override { return BRepEdge; }
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const override;
    };

    class IGraphicsBRepFace : public GraphicsBRepPart
    {
        ZUND_OBJECT(zund::IGraphicsBRepFace, IGraphicsNode)
        using GraphicsBRepPart::GraphicsBRepPart;
        virtual bool IsHideable() const { return false; }
        virtual OwnerPtr<ISurface> GetSurface() const;
        virtual void GetParameterRanges(Intervald& u, Intervald& v) const;
        virtual Vector3d GetPoint(double u, double v) const;

        int GetNodeType() const override { return BRepFace; }
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions& options) const override; // of its edges
    };

    // A solid, with a node for each of its edges and faces, in the order of the solid.
    class IGraphicsBRepBody : public IGraphicsNode
    {
        ZUND_PERSISTED(zund::IGraphicsBRepBody, zund::IGraphicsNode, "94C5E7B2-0F8A-4136-8D9B-F2D6A03E5C10")
        ZUND_PROPERTY(zund::OwnerPtr<zund::IBody>, Body)
        ZUND_PROPERTY(zund::NdbVector<zund::GraphicsNodeValues>, PartValues) // edges, then faces; empty while all are as new
        ZUND_PROPERTY(double, ArcDiscreteAccuracy, 0.0)

    public:
        static OwnerPtr<IGraphicsBRepBody> Create(OwnerPtr<IBody> body); // null without one
        virtual const IBody* GetBody() const { return m_Body.get(); }
        virtual int GetEdgeCount() const { return m_Body ? m_Body->GetEdgeCount() : 0; }
        virtual IGraphicsBRepEdge* GetEdge(int index); // null outside the range
        virtual const IGraphicsBRepEdge* GetEdge(int index) const { return const_cast<IGraphicsBRepBody*>(this)->GetEdge(index); }
        virtual int GetFaceCount() const { return m_Body ? m_Body->GetFaceCount() : 0; }
        virtual IGraphicsBRepFace* GetFace(int index);
        virtual const IGraphicsBRepFace* GetFace(int index) const { return const_cast<IGraphicsBRepBody*>(this)->GetFace(index); }
        virtual void SetArcDiscreteAccuracy(double angle) { m_ArcDiscreteAccuracy = angle; }
        const GraphicsNodeValues& GetPartValues(int part) const; // of an edge, or of a face after all edges, without making its node

        int GetNodeType() const override { return BRepBody; }
        bool Transform(const Matrix4d& matrix) override { return m_Body && m_Body->Transform(matrix); }
        int GetChildrenCount() const override { return GetEdgeCount() + GetFaceCount(); }
        Box3d CalculateBox(const Matrix4d& placement, const BoxOptions&) const override { return m_Body ? m_Body->GetBox(placement) : Box3d(); }
        void CollectReferences(std::vector<ElementId>& ids) const override; // edges and faces only as far as they have settings
        void OnTaken(IDocument*) override;

    protected:
        const IGraphicsNode* FindChild(int index) const override;

    private:
        friend class GraphicsBRepPart;
        template <class Part>
        Part* GetPart(int index, int count, int firstPart);

        std::vector<OwnerPtr<GraphicsBRepPart>> m_PartNodes;
    };

    class GraphicsNodeUtils
    {
    public:
        // Of all nodes, references resolved in the document, set boxes ignored.
        static Box3d CalculateGraphicsNodeBoundingBox(const IDocument* document, const IGraphicsNode* node);
    };
} // namespace zund
