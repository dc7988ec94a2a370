/*
 * Implements the nodes of a graphics tree: groups, element shapes, references to such shapes,
 * curves, points, texts and solids. Boxes are found by walking down the tree with a placement, to
 * which a reference adds its own matrix before it goes on into the shape of another element. That
 * element is looked up in the document passed along or else in the one the reference keeps.
 * Display values sit in a small record whose rarer part is created on first write; edges and faces
 * of a solid share one list of records in their body node.
 */
#include "ZundGraphics/GraphicsNodes.h"

#include <algorithm>

#include "ZundModel/IDocument.h"

ZUND_REGISTER_CLASS(zund::IGraphicsNode)
ZUND_REGISTER_CLASS(zund::IGraphicsNodeGroup)
ZUND_REGISTER_CLASS(zund::IGraphicsElementShape)
ZUND_REGISTER_CLASS(zund::IGraphicsElementShapeReference)
ZUND_REGISTER_CLASS(zund::IGraphicsCurve3d)
ZUND_REGISTER_CLASS(zund::IGraphicsLine)
ZUND_REGISTER_CLASS(zund::IGraphicsArc)
ZUND_REGISTER_CLASS(zund::IGraphicsPoint)
ZUND_REGISTER_CLASS(zund::IGraphicsText)
ZUND_REGISTER_CLASS(zund::IGraphicsBRepBody)

namespace zund
{
    namespace
    {
        constexpr int MaxReferenceDepth = 8; // a damaged document may hold shapes that refer to each other

        // GetPartValues returns a reference to this for parts without a record of their own, so it
        // has to live as long as the program.
        const GraphicsNodeValues DefaultValues;

        Box3d BoxOfPoint(const Vector3d& point)
        {
            return {point, point};
        }

        // The box around a turned box. Its ends may be infinite.
        Box3d TransformBox(const Box3d& box, const Matrix4d& matrix)
        {
            if (box.IsEmpty())
                return box;
            const auto min = NdbDoubles<Vector3d>::Get(box.GetMinPoint());
            const auto max = NdbDoubles<Vector3d>::Get(box.GetMaxPoint());
            const std::array axes{NdbDoubles<Vector3d>::Get(matrix.GetX()), NdbDoubles<Vector3d>::Get(matrix.GetY()), NdbDoubles<Vector3d>::Get(matrix.GetZ())};
            auto low = NdbDoubles<Vector3d>::Get(matrix.GetTranslation());
            auto high = low;
            // Each target coordinate is a sum of one term per source axis, so the smaller and
            // larger value of each term give the box without visiting eight corners. For a range
            // of 0 to 2 and a factor of -1 the term runs from -2 to 0, which is why the ends may
            // swap.
            for (size_t from = 0; from < 3; ++from)
                for (size_t to = 0; to < 3; ++to)
                    if (const double factor = axes[from][to]; factor != 0) // zero times infinity is no number
                    {
                        low[to] += std::min(factor * min[from], factor * max[from]);
                        high[to] += std::max(factor * min[from], factor * max[from]);
                    }
            return {NdbDoubles<Vector3d>::Make(low), NdbDoubles<Vector3d>::Make(high)};
        }

        Vector3d TransformDirection(const Vector3d& direction, const Matrix4d& matrix)
        {
            // The translation has no effect on a direction, and normalizing takes out the scale of
            // the matrix.
            return Vector3dUtils::TransformVector(direction, matrix).Normalize();
        }

        GraphicsNodeExtras& GetExtrasForWrite(GraphicsNodeValues& values)
        {
            if (!values.Extras)
                values.Extras = std::make_unique<GraphicsNodeExtras>();
            return *values.Extras;
        }
    } // namespace

    // Stored as a list: style, number, display state, the two snap flags, then filter and tag where the node has them.
    void NdbField<GraphicsNodeValues>::Copy(GraphicsNodeValues& target, const GraphicsNodeValues& source)
    {
        target.GraphicsStyleId = source.GraphicsStyleId;
        target.NodeId = source.NodeId;
        target.DisplayState = source.DisplayState;
        target.IsSnappable = source.IsSnappable;
        target.IsEdgeSnappable = source.IsEdgeSnappable;
        // Old extras go first, so a source without any leaves none behind. The filter is owned by
        // its node and is therefore copied through its own field type instead of sharing the
        // pointer.
        target.Extras = nullptr;
        if (!source.Extras)
            return;
        target.Extras = std::make_unique<GraphicsNodeExtras>();
        NdbField<OwnerPtr<IGraphicsNodeVisibilityFilter>>::Copy(target.Extras->VisibilityFilter, source.Extras->VisibilityFilter);
        target.Extras->TagGuid = source.Extras->TagGuid;
    }

    void NdbField<GraphicsNodeValues>::Visit(GraphicsNodeValues& field, NdbFieldVisitor& visitor)
    {
        // The style is an element id and the filter may hold more of them; the number, the flags
        // and the tag are not visited.
        visitor.VisitElementId(field.GraphicsStyleId);
        if (field.Extras)
            NdbField<OwnerPtr<IGraphicsNodeVisibilityFilter>>::Visit(field.Extras->VisibilityFilter, visitor);
    }

    NdbValue NdbField<GraphicsNodeValues>::Save(const GraphicsNodeValues& field)
    {
        NdbValue::Array values;
        // Load tells by the count alone whether filter and tag are there, so the two are written
        // together or not at all, and the order must match the indices it reads.
        values.reserve(field.Extras ? 7 : 5);
        values.push_back(NdbField<ElementId>::Save(field.GraphicsStyleId));
        values.push_back(NdbField<int32_t>::Save(field.NodeId));
        values.push_back(NdbField<int16_t>::Save(field.DisplayState));
        values.push_back(NdbField<bool>::Save(field.IsSnappable));
        values.push_back(NdbField<bool>::Save(field.IsEdgeSnappable));
        if (field.Extras)
        {
            values.push_back(NdbField<OwnerPtr<IGraphicsNodeVisibilityFilter>>::Save(field.Extras->VisibilityFilter));
            values.push_back(NdbField<Guid>::Save(field.Extras->TagGuid));
        }
        return NdbValue(std::move(values));
    }

    bool NdbField<GraphicsNodeValues>::Load(GraphicsNodeValues& field, const NdbValue& value)
    {
        const auto* const values = value.As<NdbValue::Array>();
        if (!values || (values->size() != 5 && values->size() != 7))
            return false;
        // Everything is read into a local record first, so a value that fails halfway leaves the
        // field as it was.
        GraphicsNodeValues loaded;
        if (!NdbField<ElementId>::Load(loaded.GraphicsStyleId, (*values)[0]) || !NdbField<int32_t>::Load(loaded.NodeId, (*values)[1]) ||
            !NdbField<int16_t>::Load(loaded.DisplayState, (*values)[2]) || !NdbField<bool>::Load(loaded.IsSnappable, (*values)[3]) ||
            !NdbField<bool>::Load(loaded.IsEdgeSnappable, (*values)[4]))
            return false;
        if (values->size() == 7)
        {
            GraphicsNodeExtras& extras = GetExtrasForWrite(loaded);
            if (!NdbField<OwnerPtr<IGraphicsNodeVisibilityFilter>>::Load(extras.VisibilityFilter, (*values)[5]) ||
                !NdbField<Guid>::Load(extras.TagGuid, (*values)[6]))
                return false;
        }
        field = std::move(loaded);
        return true;
    }

    // --- IGraphicsNode ---

    OwnerPtr<IGraphicsNode> IGraphicsNode::Clone() const
    {
        return OwnerCast<IGraphicsNode>(NdbObjectUtils::Clone(*this));
    }

    bool IGraphicsNode::GetBox(Box3d& box) const
    {
        // The box is written in either case; false means that it is empty.
        box = CalculateBox(Matrix4d(), {});
        return !box.IsEmpty();
    }

    void IGraphicsNode::SetVisibilityFilter(OwnerPtr<IGraphicsNodeVisibilityFilter> filter)
    {
        // Removing a filter from a node that has none writes nothing, so no extras are created for
        // it. Removing an existing one leaves the extras in place with a null filter, and the node
        // is still saved with seven values.
        if (filter || GetVisibilityFilter())
            GetExtrasForWrite(GetValuesForWrite()).VisibilityFilter = std::move(filter);
    }

    const IGraphicsNodeVisibilityFilter* IGraphicsNode::GetVisibilityFilter() const
    {
        const auto& extras = GetValues().Extras;
        return extras ? extras->VisibilityFilter.get() : nullptr;
    }

    void IGraphicsNode::SetTagGuid(const Guid& guid)
    {
        // A node without extras reports the default guid, so setting that one again creates
        // nothing. For a part of a solid this also avoids filling the list of records in its body.
        if (guid != GetTagGuid())
            GetExtrasForWrite(GetValuesForWrite()).TagGuid = guid;
    }

    Guid IGraphicsNode::GetTagGuid() const
    {
        const auto& extras = GetValues().Extras;
        return extras ? extras->TagGuid : Guid();
    }

    // --- IGraphicsNodeGroup ---

    OwnerPtr<IGraphicsNodeGroup> IGraphicsNodeGroup::Create()
    {
        return std::make_unique<IGraphicsNodeGroup>();
    }

    void IGraphicsNodeGroup::AddChild(OwnerPtr<IGraphicsNode> child)
    {
        // The loops over the children use each of them without a check, so a null must not get in
        // here or through ReplaceChild.
        if (child)
            m_Children.push_back(std::move(child));
    }

    void IGraphicsNodeGroup::ReplaceChild(int index, OwnerPtr<IGraphicsNode> child)
    {
        if (child && index >= 0 && index < GetChildrenCount())
            m_Children[index] = std::move(child);
    }

    bool IGraphicsNodeGroup::Transform(const Matrix4d& matrix)
    {
        bool isWhole = true;
        // The child is moved before the earlier result is looked at. The other way round, the
        // first child that fails would stop the rest from moving and the group would come apart.
        for (const auto& child : m_Children)
            isWhole = child->Transform(matrix) && isWhole;
        return isWhole;
    }

    Box3d IGraphicsNodeGroup::CalculateBox(const Matrix4d& placement, const BoxOptions& options) const
    {
        Box3d box;
        for (const auto& child : m_Children)
            box.MergeBox(child->CalculateBox(placement, options));
        return box;
    }

    void IGraphicsNodeGroup::CollectReferences(std::vector<ElementId>& ids) const
    {
        IGraphicsNode::CollectReferences(ids);
        for (const auto& child : m_Children)
            child->CollectReferences(ids);
    }

    void IGraphicsNodeGroup::OnTaken(IDocument* document)
    {
        for (const auto& child : m_Children)
            child->OnTaken(document);
    }

    const IGraphicsNode* IGraphicsNodeGroup::FindChild(int index) const
    {
        // The group stays the owner; the pointer is good only until the child is replaced or the
        // group goes.
        return index >= 0 && index < GetChildrenCount() ? m_Children[index].get() : nullptr;
    }

    // --- IGraphicsElementShape ---

    OwnerPtr<IGraphicsElementShape> IGraphicsElementShape::Create(GraphicsRenderLayer layer)
    {
        auto shape = std::make_unique<IGraphicsElementShape>();
        shape->m_RenderLayer = layer;
        return shape;
    }

    void IGraphicsElementShape::CollectReferencedElementIds(std::set<zund::ElementId>& ids) const
    {
        // The list may name an element several times or hold invalid ids; the set takes care of
        // the first and the test of the second.
        for (const zund::ElementId& id : GetReferencedElementIds())
            if (id.IsValid())
                ids.insert(id);
    }

    std::vector<ElementId> IGraphicsElementShape::GetReferencedElementIds() const
    {
        std::vector<zund::ElementId> ids;
        CollectReferences(ids);
        return ids;
    }

    bool IGraphicsElementShape::Transform(const Matrix4d& matrix)
    {
        // The set box has to follow the children. It is the box around the turned box, so it can
        // grow with each turn: a square of side 1 turned twice by 45 degrees in its plane gets
        // side 1.41 and then 2, though its contents are back in line with the axes.
        for (Box3d& box : m_SetBox)
            box = TransformBox(box, matrix);
        return IGraphicsNodeGroup::Transform(matrix);
    }

    Box3d IGraphicsElementShape::CalculateBox(const Matrix4d& placement, const BoxOptions& options) const
    {
        // A box that was set stands in for the children, which are then not visited at all.
        if (!options.AreSetBoxesIgnored && !m_SetBox.empty())
            return TransformBox(m_SetBox.front(), placement);
        return IGraphicsNodeGroup::CalculateBox(placement, options);
    }

    // --- IGraphicsElementShapeReference ---

    OwnerPtr<IGraphicsElementShapeReference> IGraphicsElementShapeReference::Create(const ElementId& holder, const Matrix4d& localToWorld)
    {
        if (!holder.IsValid())
            return nullptr;
        auto reference = std::make_unique<IGraphicsElementShapeReference>();
        reference->m_HolderElementId = holder;
        reference->m_Matrix = localToWorld;
        return reference;
    }

    const IGraphicsElementShape* IGraphicsElementShapeReference::GetHolderShape(const IDocument* document) const
    {
        // A document given by the caller goes before the stored one. Without either, or when the
        // holder is not in it, there is no shape and the callers have to cope with null.
        if (!document)
            document = m_pDocument;
        const IElement* const holder = document ? document->GetElement(m_HolderElementId) : nullptr;
        return holder ? holder->GetElementModelShape()->GetGraphicsElementShape() : nullptr;
    }

    bool IGraphicsElementShapeReference::Transform(const Matrix4d& matrix)
    {
        // Only the placement of the reference changes; the shape belongs to the holder and may be
        // shown by other references too.
        m_Matrix *= matrix;
        return true;
    }

    Box3d IGraphicsElementShapeReference::CalculateBox(const Matrix4d& placement, const BoxOptions& options) const
    {
        // Depth grows by one with each reference passed: 0 to 7 are followed, and at 8 the box is
        // empty. Two shapes that refer to each other therefore end here instead of recursing
        // without limit.
        const IGraphicsElementShape* const shape = options.Depth < MaxReferenceDepth ? GetHolderShape(options.Document) : nullptr;
        // The shape's own coordinates go through m_Matrix first and through the outer placement
        // after it, so the factors can't be swapped.
        return shape ? shape->CalculateBox(m_Matrix * placement, {options.Document, options.AreSetBoxesIgnored, options.Depth + 1}) : Box3d();
    }

    void IGraphicsElementShapeReference::CollectReferences(std::vector<ElementId>& ids) const
    {
        IGraphicsNode::CollectReferences(ids);
        // The holder counts as referenced like a style does, so it turns up among the element ids
        // of a shape that contains this node.
        ids.push_back(m_HolderElementId);
    }

    // --- curves, points, texts ---

    OwnerPtr<IGraphicsCurve3d> IGraphicsCurve3d::Create(const ICurve3d* curve)
    {
        // Arcs keep their form. Any other kind of curve is reduced to the straight line between
        // its ends.
        if (const IArc3d* const arc = ObjectCast<IArc3d>(curve))
            return IGraphicsArc::Create(*arc);
        return curve ? IGraphicsLine::Create(curve->GetStartPoint(), curve->GetEndPoint()) : nullptr;
    }

    OwnerPtr<IGraphicsLine> IGraphicsLine::Create(const Vector3d& start, const Vector3d& end)
    {
        auto line = std::make_unique<IGraphicsLine>();
        line->m_StartPoint = start;
        line->m_EndPoint = end;
        return line;
    }

    const ICurve3d* IGraphicsLine::GetCurve() const
    {
        // The curve is made on first request and kept, so the pointer is good until the line is
        // transformed or destroyed.
        if (!m_pCurve)
            m_pCurve = ILine3d::Create(m_StartPoint, m_EndPoint);
        return m_pCurve.get();
    }

    bool IGraphicsLine::Transform(const Matrix4d& matrix)
    {
        m_StartPoint = Vector3dUtils::TransformPoint(m_StartPoint, matrix);
        m_EndPoint = Vector3dUtils::TransformPoint(m_EndPoint, matrix);
        // The kept curve still has the old ends; dropping it makes GetCurve build a new one.
        m_pCurve = nullptr;
        return true;
    }

    Box3d IGraphicsLine::CalculateBox(const Matrix4d& placement, const BoxOptions&) const
    {
        // The ends are transformed before they are boxed, which gives a tight box for a turned
        // line, unlike turning a finished box.
        Box3d box = BoxOfPoint(Vector3dUtils::TransformPoint(m_StartPoint, placement));
        box.MergeBox(BoxOfPoint(Vector3dUtils::TransformPoint(m_EndPoint, placement)));
        return box;
    }

    OwnerPtr<IGraphicsArc> IGraphicsArc::Create(const IArc3d& arc)
    {
        auto node = std::make_unique<IGraphicsArc>();
        node->m_Arc = arc;
        return node;
    }

    OwnerPtr<IGraphicsArc> IGraphicsArc::CreateByCenterAndRadius(const Vector3d& center, const Vector3d& x, const Vector3d& y, double radius, double startAngle,
                                                                 double endAngle, bool counterClockwise)
    {
        const auto arc = IArc3d::Create(center, x, y, radius, startAngle, endAngle, counterClockwise);
        // Values from which no arc can be made give a null node.
        return arc ? Create(*arc) : nullptr;
    }

    void IGraphicsArc::SetRadius(double radius)
    {
        // The arc is scaled about its centre, so going from radius 2 to 5 uses the factor 2.5 and
        // leaves centre and angles alone. A radius that is zero, negative or not a number is
        // ignored.
        if (radius > Constants::DOUBLE_EPS)
            m_Arc.Transform(Matrix4d::MakeScale(GetCenter(), radius / GetRadius()));
    }

    bool IGraphicsArc::IsCounterClockwise() const
    {
        // Judged by the Z component of the arc's normal, so as seen from above. An arc in an
        // upright plane has 0 there and counts as counter-clockwise.
        return m_Arc.GetCoordinate3d().GetZ().GetZ() >= 0;
    }

    OwnerPtr<IGraphicsPoint> IGraphicsPoint::Create(const Vector3d& position)
    {
        auto point = std::make_unique<IGraphicsPoint>();
        point->m_Position = position;
        return point;
    }

    bool IGraphicsPoint::Transform(const Matrix4d& matrix)
    {
        m_Position = Vector3dUtils::TransformPoint(m_Position, matrix);
        return true;
    }

    Box3d IGraphicsPoint::CalculateBox(const Matrix4d& placement, const BoxOptions&) const
    {
        return BoxOfPoint(Vector3dUtils::TransformPoint(m_Position, placement));
    }

    OwnerPtr<IGraphicsText> IGraphicsText::Create()
    {
        return std::make_unique<IGraphicsText>();
    }

    // The first string and the last number have no name here and are not used; the text keeps
    // nothing of them.
    OwnerPtr<IGraphicsText> IGraphicsText::Create(const std::wstring&, const Vector3d& position, const Vector3d& direction, const Vector3d& normal,
                                                  float height, const std::wstring& content, zund::AnchorAlignmentType alignment, float)
    {
        auto text = Create();
        text->m_Content = content;
        text->m_Position = position;
        text->m_Direction = direction;
        text->m_Normal = normal;
        text->m_Height = height;
        text->m_AnchorAlignmentType = alignment;
        return text;
    }

    bool IGraphicsText::Transform(const Matrix4d& matrix)
    {
        m_Position = Vector3dUtils::TransformPoint(m_Position, matrix);
        // Directions turn with the matrix but stay at length 1. The height is left alone, so
        // scaling a text moves it without making the letters larger.
        m_Direction = TransformDirection(m_Direction, matrix);
        m_Normal = TransformDirection(m_Normal, matrix);
        return true;
    }

    Box3d IGraphicsText::CalculateBox(const Matrix4d& placement, const BoxOptions&) const
    {
        // The box is just the anchor position, not the extent of the letters. A text without
        // content gives an empty box and so doesn't widen the box of its group.
        return m_Content.empty() ? Box3d() : BoxOfPoint(Vector3dUtils::TransformPoint(m_Position, placement));
    }

    // --- solids ---

    OwnerPtr<IGraphicsBRepBody> IGraphicsBRepBody::Create(OwnerPtr<IBody> body)
    {
        if (!body)
            return nullptr;
        auto node = std::make_unique<IGraphicsBRepBody>();
        node->m_Body = std::move(body);
        return node;
    }

    template <class Part>
    Part* IGraphicsBRepBody::GetPart(int index, int count, int firstPart)
    {
        if (index < 0 || index >= count)
            return nullptr;
        // Slots are numbered through the whole solid, edges first and then faces: with 12 edges,
        // face 2 has slot 14. The same number selects the record in m_PartValues. A node is made
        // when first asked for and stays with the body, so repeated calls return the same pointer.
        if (m_PartNodes.empty())
            m_PartNodes.resize(GetEdgeCount() + GetFaceCount());
        auto& node = m_PartNodes[firstPart + index];
        if (!node)
            node = std::make_unique<Part>(this, firstPart + index, index);
        return static_cast<Part*>(node.get());
    }
    IGraphicsBRepEdge* IGraphicsBRepBody::GetEdge(int index)
    {
        return GetPart<IGraphicsBRepEdge>(index, GetEdgeCount(), 0);
    }
    IGraphicsBRepFace* IGraphicsBRepBody::GetFace(int index)
    {
        return GetPart<IGraphicsBRepFace>(index, GetFaceCount(), GetEdgeCount());
    }

    const IGraphicsNode* IGraphicsBRepBody::FindChild(int index) const
    {
        const int edgeCount = GetEdgeCount();
        // An index below zero goes to GetEdge and one beyond the last face to GetFace, and both
        // answer with null.
        return index < edgeCount ? static_cast<const IGraphicsNode*>(GetEdge(index)) : GetFace(index - edgeCount);
    }

    void IGraphicsBRepBody::OnTaken(IDocument*)
    {
        // Part nodes can be made again on demand, so their memory is given back here, and pointers
        // from GetEdge or GetFace are no longer valid afterwards. The records in m_PartValues
        // stay, so what was set on a part is not lost.
        m_PartNodes.clear();
        m_PartNodes.shrink_to_fit();
        if (m_Body)
            m_Body->ForgetParts();
    }

    const GraphicsNodeValues& IGraphicsBRepBody::GetPartValues(int part) const
    {
        // The list stays empty until a part is first written, and up to then the parts have the
        // default values.
        return part >= 0 && part < static_cast<int>(m_PartValues.size()) ? m_PartValues[part] : DefaultValues;
    }

    void IGraphicsBRepBody::CollectReferences(std::vector<ElementId>& ids) const
    {
        IGraphicsNode::CollectReferences(ids);
        // Parts that were never set have a record too once the list is filled, so default ids can
        // be among these.
        for (const GraphicsNodeValues& values : m_PartValues)
            ids.push_back(values.GraphicsStyleId);
    }

    const GraphicsNodeValues& GraphicsBRepPart::GetValues() const
    {
        return m_pBody->GetPartValues(m_Part);
    }

    GraphicsNodeValues& GraphicsBRepPart::GetValuesForWrite()
    {
        // The first write makes records for all parts at once, so writing to another part later
        // doesn't move them. A reference taken from GetValues before that still shows the shared
        // default.
        if (const size_t count = m_pBody->GetEdgeCount() + m_pBody->GetFaceCount(); m_pBody->m_PartValues.size() < count)
            m_pBody->m_PartValues.resize(count);
        return m_pBody->m_PartValues[m_Part];
    }

    void IGraphicsBRepEdge::GetEndPoints(Vector3d& start, Vector3d& end) const
    {
        // The edge is looked up by index on each call, because OnTaken makes the body forget its
        // parts and a stored pointer would not survive that.
        const auto curve = m_pBody->GetBody()->GetEdge(m_Index)->GetCurve();
        start = curve->GetStartPoint();
        end = curve->GetEndPoint();
    }

    bool IGraphicsBRepEdge::IsHideable() const
    {
        return m_pBody->GetBody()->GetEdge(m_Index)->IsHideable();
    }

    Box3d IGraphicsBRepEdge::CalculateBox(const Matrix4d& placement, const BoxOptions&) const
    {
        return m_pBody->GetBody()->GetEdge(m_Index)->GetCurve()->GetBox(placement);
    }

    OwnerPtr<ISurface> IGraphicsBRepFace::GetSurface() const
    {
        return m_pBody->GetBody()->GetFace(m_Index)->GetSurface();
    }

    void IGraphicsBRepFace::GetParameterRanges(Intervald& u, Intervald& v) const
    {
        m_pBody->GetBody()->GetFace(m_Index)->GetParameterRanges(u, v);
    }

    Vector3d IGraphicsBRepFace::GetPoint(double u, double v) const
    {
        // Each call fetches the surface anew; for many points it is cheaper to take GetSurface
        // once and ask that.
        return GetSurface()->GetPoint(u, v);
    }

    Box3d IGraphicsBRepFace::CalculateBox(const Matrix4d& placement, const BoxOptions&) const
    {
        Box3d box;
        // The box is put together from the curves around the face, each measured under the
        // placement.
        for (const IEdge* const edge : m_pBody->GetBody()->GetFace(m_Index)->GetEdges())
            box.MergeBox(edge->GetCurve()->GetBox(placement));
        return box;
    }

    Box3d GraphicsNodeUtils::CalculateGraphicsNodeBoundingBox(const IDocument* document, const IGraphicsNode* node)
    {
        // Set boxes are ignored, so this measures the geometry itself and can differ from GetBox.
        // The document is passed down for the references, whose depth is counted from 0.
        return node ? node->CalculateBox(Matrix4d(), {document, true, 0}) : Box3d();
    }
} // namespace zund
