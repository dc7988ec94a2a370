/*
 * Draws views of the model into one SVG text. For each view a Picture walks through the shown
 * elements, those of linked documents included, and collects lines, surfaces, texts and storeys in
 * picture coordinates, with Z towards the viewer. The view is then fitted into its tile, the
 * surfaces go into a DepthBuffer, and what it leaves visible of the lines is written, with filled
 * areas and texts over them. Content is appended call by call, so later views are painted over
 * earlier ones. A view put into the same tile right after another takes over its scale and middle.
 */
#include "Drawing/SvgDrawing.h"

#include <algorithm>
#include <fstream>
#include <unordered_map>

#include "Drawing/DepthBuffer.h"
#include "RukView/ILevel.h"
#include "ZundFoundation/Text.h"
#include "ZundGeometry/BodyShape.h"
#include "ZundGraphics/GraphicsRichText.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"
#include "ZundRendering/HaloedGapManager.h"

namespace zund
{
    namespace
    {
        // 7.5 degrees, so about 48 steps for a full circle. Smaller steps make rounder outlines,
        // but more surfaces to fill.
        constexpr double TurnStep = Constants::MATH_PI / 24; // arcs and curved faces are drawn in steps of this angle
        // Resolution of the depth buffer per unit of the sheet. A picture fitted into 960 units
        // takes about 3840 columns; doubling this number takes four times the memory.
        constexpr double PixelsPerUnit = 4;
        constexpr double TitleHeight = 22;
        constexpr double Margin = 20;
        constexpr double LevelLabelWidth = 80;

        struct PictureLine
        {
            PicturePath Path;
            Color Stroke;
            bool IsOnTop = false; // nothing hides it
            double Weight = 1;
            // Index into the elements of the same Picture. DescribeLines sets it together with the
            // weight, after the lines of an element have been collected.
            int32_t ElementIndex = 0;
            bool IsAxis = false; // stands for an element that shows no body
        };
        struct PictureElement
        {
            RuntimeId Document;
            ElementId Id;
            int32_t Kind; // as drawing with hidden lines knows it
            std::set<ElementId> JoinedIds;
            // Ids are compared within one document alone, since a linked document may use the same
            // ids for other things. Just the list of this element is asked, not that of the other.
            bool IsJoinedTo(const PictureElement& other) const { return other.Document == Document && JoinedIds.contains(other.Id); }
        };
        struct PictureSurface
        {
            int32_t BodyIndex;
            std::vector<std::pair<Vector3d, Vector3d>> Outline;
            Vector3d Point;
            Vector3d Normal;
        };
        struct PictureBody // with surfaces, where the picture has it
        {
            // A copy, moved into the coordinates of the picture, so that points of the picture can
            // be tested against it directly.
            OwnerPtr<IBody> Body;
            int32_t ElementIndex;
        };
        struct PictureText
        {
            std::wstring Content;
            Vector3d Position;
            Vector2d Direction;
            double Height = 0;
            bool IsCentred = false;
            Color Fill;
            double Width = 0;         // of a line that was laid out; 0 for any other
            std::string Attributes{}; // of its font
        };
        struct PictureArea
        {
            PicturePath Outline;
            Color Fill;
        };

        // The part of a storey's floor on which the model stands.
        struct PictureLevel
        {
            std::wstring Label;
            PicturePath Outline;
        };

        PicturePath Divide(const ICurve3d& curve)
        {
            const Intervald interval = curve.GetInterval();
            // An arc is divided by its angle, which is length over radius: 100 degrees make 14
            // steps and so 15 points. A curve of another kind becomes the straight line between
            // its ends.
            int steps = 1;
            if (const IArc3d* const arc = ObjectCast<IArc3d>(&curve))
                steps = std::max(2, static_cast<int>(std::ceil(arc->GetLength() / arc->GetRadius() / TurnStep)));
            PicturePath points;
            for (int i = 0; i <= steps; ++i)
                points.push_back(curve.GetPointByParameter(interval.GetMin() + (interval.GetMax() - interval.GetMin()) * i / steps));
            return points;
        }

        bool IsNotDrawn(int32_t displayState)
        {
            return displayState == GraphicsDisplayState::Hidden || displayState == GraphicsDisplayState::SnapOnly;
        }

        std::string Escape(const std::wstring& text)
        {
            std::string escaped;
            for (const char c : ToUtf8(text))
                switch (c)
                {
                case '&':
                    escaped += "&amp;";
                    break;
                case '<':
                    escaped += "&lt;";
                    break;
                case '>':
                    escaped += "&gt;";
                    break;
                case '"':
                    escaped += "&quot;";
                    break;
                default:
                    // The text is taken byte by byte in UTF-8. The bytes of a character beyond
                    // ASCII are negative where char is signed, so without the cast they would be
                    // dropped along with the control characters, most of which XML forbids.
                    if (static_cast<unsigned char>(c) >= ' ')
                        escaped += c;
                }
            return escaped;
        }

        // Everything that one view shows, in the coordinates of its picture.
        class Picture
        {
        public:
            explicit Picture(const IModelView& view) : m_View(view)
            {
                // Made from directions alone, with the origin at zero, so it turns the model
                // without moving it. It is needed before the first element is added, since
                // everything collected goes through it.
                m_ToPicture = Coordinate3d(Vector3d::Zero, view.GetDirectionX(), view.GetDirectionY()).GetLocalMatrix();
                AddElements(view, Matrix4d());
                for (const ElementId& id : view.GetDocument()->GetRelatedElementIds(view.GetElementId()))
                    if (const auto* const proxy = ObjectCast<ILinkModelViewProxy>(view.GetDocument()->GetElement(id)))
                        AddLinkedView(*proxy);
                // The levels come last because their outlines follow the box around all that was
                // added, linked buildings included. The limit leaves out views within about 2.6
                // degrees of straight down or up.
                if (std::fabs(view.GetDirectionZ().GetZ()) < 0.999) // else they would all lie on each other
                    AddLevels();
            }

            const std::vector<PictureLine>& GetLines() const { return m_Lines; }
            const std::vector<PictureSurface>& GetSurfaces() const { return m_Surfaces; }
            const std::vector<PictureText>& GetTexts() const { return m_Texts; }
            // Whether the body is wrapped around the line, as insulation is around a pipe.
            bool IsWrappedAround(int32_t bodyIndex, const PictureLine& line) const
            {
                // The middle between the ends of the line stands for the whole of it. A body of a
                // joined element doesn't count as wrapped around, so it still hides the line. An
                // index of -1 belongs to no body and would be outside the list.
                return bodyIndex >= 0 && !GetElement(line).IsJoinedTo(m_Elements[m_Bodies[bodyIndex].ElementIndex]) &&
                       m_Bodies[bodyIndex].Body->HasInside((line.Path.front() + line.Path.back()) * 0.5);
            }
            const std::vector<PictureArea>& GetAreas() const { return m_Areas; }
            const std::vector<PictureLevel>& GetLevels() const { return m_Levels; }
            const PictureElement& GetElement(const PictureLine& line) const { return m_Elements[line.ElementIndex]; }

            Box3d GetBox() const
            {
                Box3d box;
                for (const PictureLine& line : m_Lines)
                    for (const Vector3d& point : line.Path)
                        box.MergeBox(Box3d(point, point));
                for (const PictureLevel& level : m_Levels)
                    for (const Vector3d& point : level.Outline)
                        box.MergeBox(Box3d(point, point));
                for (const PictureText& text : m_Texts)
                {
                    // Without a font to measure, a character is taken to be 0.6 of the height
                    // wide: 10 characters of height 100 reach 600. A centred text reaches half as
                    // far from its position. Where the width was laid out, that is used.
                    const double reach = text.Width > 0 ? text.Width : text.Height * static_cast<double>(text.Content.size()) * (text.IsCentred ? 0.3 : 0.6);
                    const Vector3d end = text.Position + Vector3d(text.Direction * reach, 0);
                    box.MergeBox(Box3d(text.Position, text.Position));
                    box.MergeBox(Box3d(end, end));
                }
                return box;
            }

        private:
            // Handed down by value while the shapes are walked through: what a node changes holds
            // for what lies below it, and not for its neighbours.
            struct Surroundings
            {
                Matrix4d Placement; // into the picture
                ElementId StyleId;
                bool IsOnTop = false;
                bool IsThrough = false; // hides nothing
                int Depth = 0;
            };

            void AddLinkedView(const ILinkModelViewProxy& proxy)
            {
                const ILinkDocumentElement* const link = proxy.GetLinkDocumentElement();
                const IModelView* const linkedView = proxy.GetLinkedModelView();
                // The link itself is looked up in the host view, so hiding it there hides the
                // whole linked building. A proxy made for another host view is passed over.
                if (linkedView && !proxy.IsInvalid() && proxy.GetHostModelViewId() == m_View.GetElementId() &&
                    m_View.IsElementVisible(link->GetElementId(), false))
                    AddElements(*linkedView, link->GetLinkTransform());
            }

            // What the view shows of its document, drawn at the scale and in the detail of this picture's.
            void AddElements(const IModelView& shownView, const Matrix4d& toWorld)
            {
                // These members are the context in which the methods below work, so they are all
                // set before the first element. The colours are forgotten because they are kept by
                // style id, and the same id may be another style in the next document.
                m_pShownView = &shownView;
                m_pDocument = shownView.GetDocument();
                m_ToWorld = toWorld;
                m_Colors.clear();
                for (const IElement* const element : m_pDocument->GetAllElements())
                    AddElement(*element);
            }

            void AddElement(const IElement& element)
            {
                const ElementId id = element.GetElementId();
                const IGraphicsElementShape* shape = element.GetElementModelShape()->GetGraphicsElementShape();
                const IElementViewSpecificShapeComponent* const component = element.GetElementViewSpecificShapeComponent();
                if ((!shape && !component) || !m_pShownView->IsElementVisible(id, false))
                    return;
                // Owns a shape made just for this picture until the method ends. By then its
                // lines, texts and bodies have been copied, and nothing in the picture points to
                // it.
                OwnerPtr<IGraphicsElementShape> created;
                // Shapes kept by the view are used for its own document alone. For a linked one
                // they are made anew for this picture's view, so that symbols have its scale and
                // detail and not those of the linked view.
                const IGraphicsElementShape* madeForView = m_pShownView == &m_View ? m_View.GetElementViewSpecificShape(id) : nullptr;
                if (!madeForView && component && (created = component->CreateViewSpecificElementShape(&m_View)))
                {
                    created->OnTaken(m_pDocument);
                    madeForView = created.get();
                }
                const bool isMadeForPlan = madeForView && m_pShownView->GetViewType() == IModelView::PlanViewType; // within its heights, then
                if (madeForView)
                    shape = madeForView;
                // A shape made for the view takes the place of the model's shape. In a plan it
                // isn't measured against the heights again.
                if (!shape || (!isMadeForPlan && !IsInRange(*shape)))
                    return;
                // Grows in world coordinates, as AddLevels compares it with the elevations of
                // storeys.
                m_ModelBox.MergeBox(shape->CalculateBox(m_ToWorld, {m_pDocument, true}));
                m_pElement = &element;
                m_CategoryStyleId = m_pDocument->GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(element.GetBasicInformation()->GetCategoryUid());
                // Whatever lies beyond these counts after Add belongs to this element. If no body
                // was added, its lines are axes.
                const size_t lineCount = m_Lines.size(), bodyCount = m_Bodies.size();
                // Matrices are applied from left to right: first into the world, then into the
                // picture. Add puts the matrix of a nested shape in front for the same reason.
                Add(*shape, {m_ToWorld * m_ToPicture, m_CategoryStyleId, shape->GetRenderLayer() != GraphicsRenderLayer::Model, false, 0});
                // Must run once for each element that went through Add. Lines and bodies refer to
                // the element by the number it gets here, and leaving out one call would shift all
                // that follow. PutSymbolOnTop comes after it, because it changes the axis mark
                // that is set here.
                DescribeLines(id, lineCount, m_Bodies.size() == bodyCount);
                if (isMadeForPlan)
                    PutSymbolOnTop(element, lineCount);
            }

            // The symbol of what stands is seen where that ends above, and not from below what it is joined to.
            void PutSymbolOnTop(const IElement& element, size_t first)
            {
                constexpr double within = 1; // what is joined there
                const IGraphicsElementShape* const shape = element.GetElementModelShape()->GetGraphicsElementShape();
                Box3d box;
                // Standing means higher than wide in both directions: a box of 200 x 200 x 3000
                // passes, a pipe 3000 long and 200 high doesn't.
                if (!shape || !shape->GetBox(box) || box.GetSize().GetZ() <= std::max(box.GetSize().GetX(), box.GetSize().GetY()))
                    return;
                const double top = Vector3dUtils::TransformPoint(box.GetMaxPoint(), m_ToWorld * m_ToPicture).GetZ() + within;
                for (size_t i = first; i < m_Lines.size(); ++i)
                {
                    m_Lines[i].IsAxis = true;
                    // The place on the sheet stays the same; just the depth changes, so that
                    // surfaces ending below no longer hide the symbol.
                    for (Vector3d& point : m_Lines[i].Path)
                        point = Vector3d(point.Vec2d(), top);
                }
            }

            void DescribeLines(const ElementId& id, size_t first, bool areAxes)
            {
                constexpr std::array<double, 5> weights{0.6, 1, 1.6, 1.6, 1}; // others, wires, cable trays, other curves and fittings, devices
                IHaloedGapManager::Info info;
                IHaloedGapManager::FindInfo(m_pDocument->GetRuntimeId(), id, info);
                for (size_t i = first; i < m_Lines.size(); ++i)
                {
                    // The kind is used as an index without a test, so it has to stay between 0 and
                    // 4. A new kind needs its weight in the list above.
                    m_Lines[i].Weight = weights[info.Kind];
                    m_Lines[i].IsAxis = areAxes;
                    m_Lines[i].ElementIndex = static_cast<int32_t>(m_Elements.size());
                }
                m_Elements.push_back({m_pDocument->GetRuntimeId(), id, info.Kind, std::move(info.JoinedElementIds)});
            }

            // From the storey with the lowest thing up to the highest thing.
            void AddLevels()
            {
                const std::vector<ruk::ILevel*> levels = ruk::LevelUtils::GetStoreyLevelsFromLowToHigh(m_View.GetDocument());
                const Vector3d &min = m_ModelBox.GetMinPoint(), &max = m_ModelBox.GetMaxPoint();
                for (size_t i = 0; i < levels.size() && !m_ModelBox.IsEmpty(); ++i)
                {
                    const double elevation = levels[i]->GetElevation();
                    // With levels at 0, 3000 and 6000 and things from 3200 to 5000, the first is
                    // left out because the next one is still below everything, the last because it
                    // lies above everything, and 3000 remains.
                    if (elevation > max.GetZ() || (i + 1 < levels.size() && levels[i + 1]->GetElevation() <= min.GetZ()))
                        continue;
                    PictureLevel level;
                    // Elevations are in millimetres and the label is in metres, with its sign:
                    // 3000 becomes "+3.000".
                    level.Label = levels[i]->GetOwnerElement()->GetBasicInformation()->GetName() + StringUtil::FormatWString(L"  %+.3f", elevation / 1000);
                    // The first corner is repeated at the end, so that the outline is closed when
                    // it is drawn as a line.
                    for (const Vector2d& corner : {min.Vec2d(), Vector2d(max.GetX(), min.GetY()), max.Vec2d(), Vector2d(min.GetX(), max.GetY()), min.Vec2d()})
                        level.Outline.push_back(Vector3dUtils::TransformPoint(Vector3d(corner, elevation), m_ToPicture));
                    m_Levels.push_back(std::move(level));
                }
            }

            // Plans show what lies between two heights, sections what lies within their depth.
            bool IsInRange(const IGraphicsElementShape& shape) const
            {
                Box3d box;
                // A shape without a box can't be measured and is shown rather than lost.
                if (!shape.GetBox(box))
                    return true;
                // A limit that the view doesn't have stays infinite and so excludes nothing on its
                // side.
                double low = Constants::MATH_NEGINFINITY, high = Constants::MATH_INFINITY, offset = 0;
                const std::wstring type = m_pShownView->GetViewType();
                if (type == IModelView::PlanViewType || type == IModelView::CeilingViewType)
                {
                    if (m_pShownView->GetViewRangeBottomOffset(offset))
                        low = m_pShownView->GetOrigin().GetZ() + offset;
                    if (m_pShownView->GetViewRangeTopOffset(offset))
                        high = m_pShownView->GetOrigin().GetZ() + offset;
                    const double bottom = box.GetMinPoint().GetZ(), top = box.GetMaxPoint().GetZ();
                    // For heights from 0 to 3000, a slab from -200 to 0 is left out, a flat thing
                    // lying at 0 is kept, and what begins at 3000 is left out.
                    return (top > low || bottom == low) && bottom < high; // what ends at the floor belongs below
                }
                if (type != IModelView::SectionViewType || !m_pShownView->GetViewDepth(offset))
                    return true;
                const double origin = m_pShownView->GetOrigin().Dot(m_pShownView->GetDirectionZ()), middle = box.GetCenter().Dot(m_pShownView->GetDirectionZ());
                const Vector3d size = box.GetSize(), z = m_pShownView->GetDirectionZ();
                // Half of what the box measures along the viewing direction. Each side counts by
                // its share in that direction, so that sections at an angle work as well.
                const double half = (std::fabs(size.GetX() * z.GetX()) + std::fabs(size.GetY() * z.GetY()) + std::fabs(size.GetZ() * z.GetZ())) / 2;
                // Z points at the viewer, so the depth runs backwards from the origin. With the
                // origin at 0 and a depth of 1000, a box around -1200 with a half of 300 reaches
                // -900 and is kept.
                return middle - half <= origin && middle + half >= origin - offset;
            }

            void Add(const IGraphicsNode& node, Surroundings around)
            {
                constexpr int maxDepth = 32; // a damaged document may hold shapes that refer to each other
                const IGraphicsNodeVisibilityFilter* const filter = node.GetVisibilityFilter();
                if (++around.Depth > maxDepth || IsNotDrawn(node.GetDisplayState()) || (filter && !filter->IsVisible(&m_View)))
                    return;
                // A style set on a node holds for everything below it, until a deeper node brings
                // its own.
                if (node.GetGraphicsStyleId().IsValid())
                    around.StyleId = node.GetGraphicsStyleId();
                around.IsThrough = around.IsThrough || node.GetDisplayState() == GraphicsDisplayState::Auxiliary;

                // A node of one of the kinds named here is handled as a whole and its children
                // aren't visited. What is none of them counts as a group.
                if (const auto* const reference = ObjectCast<IGraphicsElementShapeReference>(&node))
                {
                    // Put in front, so that points go from the referenced shape into this one
                    // before they go on into the world and the picture.
                    around.Placement = reference->GetMatrix() * around.Placement;
                    if (const IGraphicsElementShape* const shape = reference->GetHolderShape(m_pDocument))
                        Add(*shape, around);
                }
                else if (const auto* const curve = ObjectCast<IGraphicsCurve3d>(&node))
                {
                    if (curve->GetCurve() && node.GetDisplayState() != GraphicsDisplayState::Auxiliary)
                        AddLine(Divide(*curve->GetCurve()), around);
                }
                else if (const auto* const text = ObjectCast<IGraphicsText>(&node))
                    AddText(*text, around);
                else if (const auto* const richText = ObjectCast<IGraphicsRichText>(&node))
                    AddRichText(*richText, around);
                else if (const auto* const body = ObjectCast<IGraphicsBRepBody>(&node))
                    AddBody(*body, around);
                else
                    for (int i = 0; i < node.GetChildrenCount(); ++i)
                        Add(*node.GetChild(i), around);
            }

            void AddLine(PicturePath path, const Surroundings& around)
            {
                for (Vector3d& point : path)
                    point = Vector3dUtils::TransformPoint(point, around.Placement);
                m_Lines.push_back({std::move(path), GetColor(around.StyleId), around.IsOnTop});
            }

            void AddText(const IGraphicsText& text, const Surroundings& around)
            {
                // Turned into the picture and then flattened. A text that is seen nearly from its
                // end has almost no direction left on the sheet; it is dropped before a vector
                // close to zero is normalised.
                const Vector3d direction = Vector3dUtils::TransformVector(text.GetDirection(), around.Placement);
                if (!text.GetContent().empty() && text.GetHeight() > 0 && direction.Vec2d().GetLength() > 0.01)
                    m_Texts.push_back({text.GetContent(), Vector3dUtils::TransformPoint(text.GetPosition(), around.Placement), direction.Vec2d().Normalize(),
                                       text.GetHeight(), text.GetAnchorAlignmentType() == AnchorAlignmentType::Center, GetColor(around.StyleId)});
            }

            void AddRichText(const IGraphicsRichText& text, const Surroundings& around)
            {
                PicturePath corners;
                for (const Vector3d& corner : text.GetCorners())
                    corners.push_back(Vector3dUtils::TransformPoint(corner, around.Placement));
                const Vector2d direction = (corners[1] - corners[0]).Vec2d();
                if (direction.GetLength() < 0.01 * text.GetWidth() || text.GetWidth() <= 0)
                    return; // seen from its edge
                // The middle of the side where the text begins, which suits the central baseline
                // set below. It has to be taken before the corners are moved into the area.
                const Vector3d start = (corners[0] + corners[3]) * 0.5;
                if (text.GetFillColor())
                    m_Areas.push_back({std::move(corners), *text.GetFillColor()});
                if (text.GetContent().empty())
                    return;
                // AddView adds the length of the line to these. The letters are then stretched or
                // squeezed to the width that was laid out, even if the viewer of the picture has
                // another font.
                std::string attributes = " dominant-baseline=\"central\" lengthAdjust=\"spacingAndGlyphs\"";
                if (!text.GetFontFileName().empty())
                    attributes += " font-family=\"" + Escape(text.GetFontFileName()) + ",sans-serif\"";
                attributes += text.IsBold() ? " font-weight=\"bold\"" : "";
                attributes += text.IsItalic() ? " font-style=\"italic\"" : "";
                attributes += text.IsUnderLine() ? " text-decoration=\"underline\"" : "";
                m_Texts.push_back({text.GetContent(), start, Vector2d(direction).Normalize(), text.GetHeight(), false, GetColor(around.StyleId),
                                   text.GetWidth(), std::move(attributes)});
            }

            // Its sharp edges, and the outline of its curved faces.
            void AddBody(const IGraphicsBRepBody& node, Surroundings around)
            {
                const IBody* const body = node.GetBody();
                if (!body)
                    return;
                const SweptSolid& solid = body->GetShape().GetSolid();
                // The body belongs to the document, so a copy is moved. The copy brings its own
                // placement along and needs just the one around it.
                OwnerPtr<IBody> placed = OwnerCast<IBody>(body->Clone());
                placed->Transform(around.Placement);
                // The element gets its entry after its shape has been added, so the present size
                // of the list is the number that it will have.
                m_Bodies.push_back({std::move(placed), static_cast<int32_t>(m_Elements.size())});
                // Edges and faces are read from the solid, which knows nothing of the body's
                // placement, so it is put in front here. Done before the copy was moved, it would
                // count twice there.
                around.Placement = body->GetPlacement() * around.Placement;
                const int edgeCount = static_cast<int>(solid.Edges.size());
                std::vector<int> uses(edgeCount); // by shown flat faces
                std::vector<bool> isSeam(edgeCount);
                for (size_t i = 0; i < solid.Faces.size(); ++i)
                {
                    const SolidFace& face = solid.Faces[i];
                    std::vector<int> edges;
                    // A face names an edge that it runs through backwards by the complement of its
                    // index: -1 stands for edge 0, -3 for edge 2. Direction doesn't matter here,
                    // so both become the plain index.
                    for (const int32_t index : face.Edges)
                        edges.push_back(index < 0 ? ~index : index);
                    // The values of parts are numbered with all edges first and the faces after
                    // them: with 12 edges, face 0 is part 12.
                    const bool isShown = !IsNotDrawn(node.GetPartValues(edgeCount + static_cast<int>(i)).DisplayState);
                    for (const int edge : edges)
                    {
                        uses[edge] += isShown && face.IsPlanar;
                        // An edge that occurs twice in one face is where a closed surface meets
                        // itself, such as the line along a tube. It is no real edge and isn't
                        // drawn.
                        isSeam[edge] = isSeam[edge] || std::count(edges.begin(), edges.end(), edge) > 1;
                    }
                    if (!face.IsPlanar)
                        AddCurvedFace(face, around);
                    else if (isShown && !around.IsThrough)
                        AddFlatFace(solid, face, edges, around);
                }
                // The open end of a round body is drawn, though its edges are not.
                for (int i = 0; i < edgeCount; ++i)
                    if (!isSeam[i] && (!IsNotDrawn(node.GetPartValues(i).DisplayState) || (solid.Edges[i].IsHideable && uses[i] > 0)))
                    {
                        // A copy, so that the style of one edge doesn't pass on to the next.
                        Surroundings ofEdge = around;
                        if (node.GetPartValues(i).GraphicsStyleId.IsValid())
                            ofEdge.StyleId = node.GetPartValues(i).GraphicsStyleId;
                        AddLine(Divide(*solid.Edges[i].Curve), ofEdge);
                    }
            }

            void AddFlatFace(const SweptSolid& solid, const SolidFace& face, const std::vector<int>& edges, const Surroundings& around)
            {
                PictureSurface surface;
                // AddBody has put the body at the end of the list before any of its faces are
                // added.
                surface.BodyIndex = static_cast<int32_t>(m_Bodies.size()) - 1;
                surface.Point = Vector3dUtils::TransformPoint(face.Plane.GetOrigin(), around.Placement);
                // Worked out from the turned axes of the plane, so it fits whatever the placement
                // does. Which of the two sides it points to makes no difference to the filling.
                surface.Normal = Vector3dUtils::TransformVector(face.Plane.GetX(), around.Placement)
                                     .Cross(Vector3dUtils::TransformVector(face.Plane.GetY(), around.Placement));
                for (const int edge : edges)
                {
                    PicturePath path = Divide(*solid.Edges[edge].Curve);
                    for (Vector3d& point : path)
                        point = Vector3dUtils::TransformPoint(point, around.Placement);
                    // Loose segments are enough: the buffer pairs up crossings, so edges of the
                    // border and of holes can follow each other in any order.
                    for (size_t i = 1; i < path.size(); ++i)
                        surface.Outline.emplace_back(path[i - 1], path[i]);
                }
                m_Surfaces.push_back(std::move(surface));
            }

            void AddCurvedFace(const SolidFace& face, const Surroundings& around)
            {
                const double length = face.SectionCurve.GetLength();
                const auto countSteps = [](double angle, double step) { return std::max(1, static_cast<int>(std::ceil(std::fabs(angle) / step))); };
                // The section is divided by 15 degrees, the motion by 7.5: an arc of 100 degrees
                // gives 7 steps across. Straight sections and straight motions take a single step.
                const int across = countSteps(face.SectionCurve.IsArc() ? face.SectionCurve.Sweep : 0, 2 * TurnStep);
                const int along = countSteps(face.Motion.Angle, TurnStep);
                const auto getPoint = [&](double u, double v) {
                    return Vector3dUtils::TransformPoint(face.GetPoint(u * length / across, v / along), around.Placement);
                };
                // Positive where the face looks at the viewer.
                const auto getFacing = [&](double u, double v) {
                    const double facing = Vector3dUtils::TransformVector(face.GetNormal(u * length / across, v / along), around.Placement).GetZ();
                    // Rounding may leave a face seen exactly from its edge with a tiny value of
                    // either sign. Set to zero it counts as facing the viewer, and no false
                    // outline appears between such points.
                    return std::fabs(facing) < 1e-6 ? 0 : facing;
                };
                std::vector<std::vector<Vector3d>> points(across + 1);
                std::vector<std::vector<double>> facings(across + 1);
                for (int u = 0; u <= across; ++u)
                    for (int v = 0; v <= along; ++v)
                    {
                        points[u].push_back(getPoint(u, v));
                        facings[u].push_back(getFacing(u, v));
                    }
                std::vector<PicturePath> outline;
                for (int u = 0; u < across; ++u)
                    for (int v = 0; v < along; ++v)
                    {
                        const Vector3d &a = points[u][v], &b = points[u + 1][v], &c = points[u + 1][v + 1], &d = points[u][v + 1];
                        if (!around.IsThrough)
                        {
                            const int32_t body = static_cast<int32_t>(m_Bodies.size()) - 1;
                            // Four points of a curved face needn't lie in one plane, but the
                            // buffer fills flat surfaces, so each field becomes two triangles.
                            m_Surfaces.push_back({body, {{a, b}, {b, c}, {c, a}}, a, (b - a).Cross(c - a)});
                            m_Surfaces.push_back({body, {{a, c}, {c, d}, {d, a}}, a, (c - a).Cross(d - a)});
                        }
                        PicturePath crossing; // where the face turns away from the viewer
                        // The first corner comes again at the end, so that the fourth side is
                        // handled like the others.
                        const std::array<std::pair<int, int>, 5> corners{{{u, v}, {u + 1, v}, {u + 1, v + 1}, {u, v + 1}, {u, v}}};
                        for (size_t i = 0; i < 4; ++i)
                        {
                            const auto [u0, v0] = corners[i];
                            const auto [u1, v1] = corners[i + 1];
                            const double from = facings[u0][v0], to = facings[u1][v1];
                            if ((from >= 0) == (to >= 0))
                                continue;
                            // The place between two corners where the facing is zero, taken as
                            // linear: from 0.3 to -0.1 this is 0.75 of the way. One value is
                            // negative and the other isn't, so the difference can't be zero.
                            const double share = from / (from - to);
                            crossing.push_back(getPoint(u0 + (u1 - u0) * share, v0 + (v1 - v0) * share));
                        }
                        // Going once around the field the sign changes an even number of times, so
                        // the points can be taken in pairs.
                        for (size_t i = 1; i < crossing.size(); i += 2)
                            Join(outline, crossing[i - 1], crossing[i]);
                    }
                // Not through AddLine, which would place the points a second time: getPoint has
                // done that already.
                for (PicturePath& path : outline)
                    m_Lines.push_back({std::move(path), GetColor(around.StyleId), around.IsOnTop});
            }

            // Joins the short pieces from the single fields into long lines. A path grows at its
            // end alone; a piece that meets just its beginning starts a path of its own.
            static void Join(std::vector<PicturePath>& paths, const Vector3d& from, const Vector3d& to)
            {
                constexpr double eps = Constants::DOUBLE_EPS;
                for (PicturePath& path : paths)
                {
                    if (Vector3dUtils::IsEqual(path.back(), from, eps))
                        return path.push_back(to);
                    if (Vector3dUtils::IsEqual(path.back(), to, eps))
                        return path.push_back(from);
                }
                paths.push_back({from, to});
            }

            // The view's style for the element, the element's own, that of the node, and that of the category, which the view may replace.
            Color GetColor(const ElementId& nodeStyleId)
            {
                ElementId styleId = m_pShownView->GetElementOverrideStyleId(m_pElement->GetElementId());
                if (!styleId.IsValid())
                    styleId = m_pElement->GetGraphicsStyleOverride()->GetOverrideStyleId();
                if (!styleId.IsValid())
                {
                    styleId = nodeStyleId;
                    // The view's replacement for the category is asked when the node has come out
                    // at the style of the category. A node with a different style keeps it.
                    if (nodeStyleId == m_CategoryStyleId)
                        if (const auto data = m_pShownView->GetCategoryGraphicsStyleOverride(m_pElement->GetBasicInformation()->GetCategoryUid()))
                            return data->GetColor();
                }
                // An id that leads to no graphics style keeps the default colour, and is
                // remembered like the others, so it is looked up once per document.
                const auto [found, isNew] = m_Colors.try_emplace(styleId);
                if (isNew)
                    if (const IGraphicsStyle* const style = ObjectCast<IGraphicsStyle>(m_pDocument->GetElement(styleId)))
                        found->second = style->GetGraphicsStyleData()->GetColor();
                return found->second;
            }

            const IModelView& m_View;
            Matrix4d m_ToPicture;
            const IModelView* m_pShownView = nullptr; // this one, or one of a linked document
            IDocument* m_pDocument = nullptr;         // its document
            Matrix4d m_ToWorld;
            const IElement* m_pElement = nullptr;
            ElementId m_CategoryStyleId;
            std::unordered_map<ElementId, Color> m_Colors;
            // Lines and bodies refer to these by index. Entries are added at the end and not
            // removed or reordered.
            std::vector<PictureElement> m_Elements;
            std::vector<PictureLine> m_Lines;
            std::vector<PictureSurface> m_Surfaces;
            std::vector<PictureText> m_Texts;
            std::vector<PictureBody> m_Bodies;
            std::vector<PictureArea> m_Areas;
            std::vector<PictureLevel> m_Levels;
            // In world coordinates, while the lists above are in those of the picture.
            Box3d m_ModelBox;
        };

        std::string ToNumber(double value, int decimals = 1)
        {
            return ToUtf8(StringUtil::ToWString(value, decimals));
        }

        std::string ToSvgColor(const Color& color, double share)
        {
            const auto darken = [share](uint8_t part) { return std::to_string(std::lround(part * share)); };
            return "rgb(" + darken(color.GetRed()) + "," + darken(color.GetGreen()) + "," + darken(color.GetBlue()) + ")";
        }

        // White lines are made for dark screens: on paper they are black. Other bright ones are darkened until they can be seen, but for greys.
        std::string ToPaperColor(const Color& color, bool isPale)
        {
            constexpr double maxBrightness = 150;
            const auto [darkest, brightest] = std::minmax({color.GetRed(), color.GetGreen(), color.GetBlue()});
            if (isPale)
                return "rgb(205,205,205)";
            // Needs all three parts to be above 240, so a bright yellow isn't taken for white.
            if (darkest > 240)
                return "rgb(0,0,0)";
            const double brightness = 0.3 * color.GetRed() + 0.59 * color.GetGreen() + 0.11 * color.GetBlue();
            // All parts are reduced by the same share, which keeps the hue. Yellow (255, 255, 0)
            // has a brightness of about 227, so it is multiplied by 0.66 and becomes (169, 169,
            // 0). Parts no more than 30 apart count as grey and stay as they are.
            return ToSvgColor(color, brightest - darkest > 30 && brightness > maxBrightness ? maxBrightness / brightness : 1);
        }

        // Straight axes that pass below those of other things are interrupted there, so that one sees which is above.
        class Crossings
        {
        public:
            Crossings(const Picture& picture, double gap) : m_Gap(gap)
            {
                // Pointers to the picture's own lines are kept, here and as keys of the gaps, so
                // the picture must live longer than this object and mustn't be copied in between.
                for (const PictureLine& line : picture.GetLines())
                    if (line.IsAxis && line.Path.size() == 2 && picture.GetElement(line).Kind > 1)
                        m_Axes.push_back(&line);
                const auto getLeft = [](const PictureLine* line) { return std::min(line->Path[0].GetX(), line->Path[1].GetX()); };
                // Ordered by their left ends, so that the inner loop can stop at the first axis
                // that begins to the right of the present one. Without the order it would miss
                // crossings.
                std::ranges::sort(m_Axes, {}, getLeft);
                for (size_t i = 0; i < m_Axes.size(); ++i)
                {
                    const double right = std::max(m_Axes[i]->Path[0].GetX(), m_Axes[i]->Path[1].GetX());
                    for (size_t j = i + 1; j < m_Axes.size() && getLeft(m_Axes[j]) <= right; ++j)
                        if (m_Axes[i]->ElementIndex != m_Axes[j]->ElementIndex && !picture.GetElement(*m_Axes[i]).IsJoinedTo(picture.GetElement(*m_Axes[j])))
                            AddCrossing(*m_Axes[i], *m_Axes[j]);
                }
            }

            std::vector<PicturePath> Interrupt(const PictureLine& line) const
            {
                const auto found = m_Gaps.find(&line);
                if (found == m_Gaps.end())
                    return {line.Path};
                const Vector3d start = line.Path[0], way = line.Path[1] - start;
                std::vector<PicturePath> parts;
                double from = 0;
                // Gaps may overlap or reach beyond the ends. With (-0.1, 0.2), (0.5, 0.6) and
                // (0.55, 0.7), the parts from 0.2 to 0.5 and from 0.7 to 1 remain. The set keeps
                // them sorted by their beginning, which this loop relies on.
                for (const auto& [low, high] : found->second) // in their order along the line
                {
                    if (low > from)
                        parts.push_back({start + way * from, start + way * low});
                    from = std::max(from, high);
                }
                if (from < 1)
                    parts.push_back({start + way * from, line.Path[1]});
                return parts;
            }

        private:
            void AddCrossing(const PictureLine& a, const PictureLine& b)
            {
                const Vector3d wayA = a.Path[1] - a.Path[0], wayB = b.Path[1] - b.Path[0], between = b.Path[0] - a.Path[0];
                const auto cross = [](const Vector3d& first, const Vector3d& second) { return first.GetX() * second.GetY() - first.GetY() * second.GetX(); };
                const double across = cross(wayA, wayB), lengthA = wayA.Vec2d().GetLength(), lengthB = wayB.Vec2d().GetLength();
                // The cross product is the product of both lengths and the sine of the angle
                // between them, so this leaves out angles below about 6 degrees, where a gap would
                // hardly show which is above.
                if (std::fabs(across) < 0.1 * lengthA * lengthB)
                    return; // nearly parallel
                // Where the lines meet on the sheet, as a share of each. For A from (0, 0) to (10,
                // 0) and B from (4, -2) to (4, 2), these are 0.4 and 0.5.
                const double shareA = cross(between, wayB) / across, shareB = cross(between, wayA) / across;
                // Meeting exactly at an end is no crossing. Written as a negation, the test also
                // turns away the NaN that a line without length gives.
                if (!(shareA > 0 && shareA < 1 && shareB > 0 && shareB < 1))
                    return;
                const bool isALower = (a.Path[0] + wayA * shareA).GetZ() < (b.Path[0] + wayB * shareB).GetZ();
                const double half = m_Gap / (isALower ? lengthA : lengthB), middle = isALower ? shareA : shareB;
                m_Gaps[isALower ? &a : &b].emplace(middle - half, middle + half);
            }

            double m_Gap;
            std::vector<const PictureLine*> m_Axes;
            std::unordered_map<const PictureLine*, std::set<std::pair<double, double>>> m_Gaps; // as shares of the line
        };

        // What is but a point on the sheet isn't drawn: a line seen from its end, or what is left of one along the edge of a body.
        template <class ToSheet>
        void AppendPath(std::string& path, const PicturePath& points, const ToSheet& toSheet)
        {
            const size_t start = path.size();
            int count = 0;
            std::string last;
            for (const Vector3d& point : points)
            {
                // Points are compared as they will be written, after rounding, so those that fall
                // on the same place of the sheet become one.
                std::string next = toSheet(point);
                if (next == last)
                    continue;
                path += count++ == 0 ? 'M' : 'L';
                path += next;
                last = std::move(next);
            }
            // Takes back the lone starting point and leaves what other lines have put into the
            // same path.
            if (count < 2)
                path.resize(start);
        }

        // The highest last; of equal height those of one colour together.
        template <class ToSheet>
        std::string DrawLines(const Picture& picture, const DepthBuffer& buffer, double gap, bool isPale, const ToSheet& toSheet)
        {
            const Crossings crossings(picture, gap);
            // The order of the keys is the order of painting: by height in whole units first, then
            // by colour and weight. Lines equal in all three share one path, which keeps the file
            // small.
            std::map<std::tuple<long, std::string, double>, std::string> paths;
            for (const PictureLine& line : picture.GetLines())
            {
                // An axis is drawn over what wraps it: a pipe's insulation doesn't hide the pipe.
                DepthBuffer::BodyTest isWrapping;
                if (line.IsAxis)
                    isWrapping = [&, last = std::pair(int32_t(-1), false)](int32_t index) mutable {
                        if (index != last.first)
                            last = {index, picture.IsWrappedAround(index, line)};
                        return last.second;
                    };
                std::string& path = paths[{std::lround(std::max(line.Path.front().GetZ(), line.Path.back().GetZ())), ToPaperColor(line.Stroke, isPale),
                                           line.Weight}];
                // Gaps are cut before the hidden parts are, and a line on top gets its gaps too,
                // though no surface hides it.
                for (const PicturePath& part : crossings.Interrupt(line))
                    for (const PicturePath& visible : line.IsOnTop ? std::vector<PicturePath>{part} : buffer.GetVisibleParts(part, isWrapping))
                        AppendPath(path, visible, toSheet);
            }
            std::string content = "<g fill=\"none\" stroke-linecap=\"round\" stroke-linejoin=\"round\">\n";
            for (const auto& [key, path] : paths)
                if (!path.empty())
                    content += "<path stroke=\"" + std::get<1>(key) + "\" stroke-width=\"" + ToNumber(std::get<2>(key)) + "\" d=\"" + path + "\"/>\n";
            return content + "</g>\n";
        }

        std::string MakeText(const std::wstring& content, const std::string& attributes)
        {
            return "<text " + attributes + ">" + Escape(content) + "</text>\n";
        }
    } // namespace

    SvgDrawing::SvgDrawing(double width, double height) : m_Width(width), m_Height(height) {}

    void SvgDrawing::AddView(const IModelView& view, const std::wstring& title, double x, double y, double width, double height, bool isPale)
    {
        const std::array part{x, y, width, height};
        // The rectangle must be exactly the same, and no other tile may have been drawn between.
        // The white background is then left out, as it would cover the earlier view.
        const bool isOverlaid = m_LastTile && m_LastTile->Part == part;
        if (!isOverlaid)
            m_Content += "<rect x=\"" + ToNumber(x) + "\" y=\"" + ToNumber(y) + "\" width=\"" + ToNumber(width) + "\" height=\"" + ToNumber(height) +
                         "\" fill=\"white\"/>\n";
        m_Content += MakeText(title, "x=\"" + ToNumber(x + Margin) + "\" y=\"" + ToNumber(y + 16) + "\" font-size=\"12\" fill=\"#333\"");
        // The tile and its title have been written by now, so a view without a document leaves an
        // empty field and not a hole.
        if (!view.GetDocument())
            return;
        const Picture picture(view);
        const Box3d box = picture.GetBox();
        const double left = picture.GetLevels().empty() ? Margin : LevelLabelWidth; // room for their names
        // In a tile of 1000 x 640 without levels, 960 x 578 remain for the model.
        const double roomX = width - left - Margin, roomY = height - 2 * Margin - TitleHeight;
        if (box.IsEmpty() || roomX <= 0 || roomY <= 0)
            return;
        // The tighter direction decides: for a box of 20000 x 10000 in 960 x 578 that is the
        // smaller of 0.048 and 0.0578. A box without width or height counts as one unit there,
        // which avoids dividing by zero.
        if (!isOverlaid)
            m_LastTile = {part, std::min(roomX / std::max(box.GetSize().GetX(), 1.0), roomY / std::max(box.GetSize().GetY(), 1.0)), box.GetCenter()};
        const double scale = m_LastTile->Scale;
        if (!(scale > 0))
            return; // something reaches into the infinite
        const auto toSheet = [&, middle = m_LastTile->Middle](const Vector3d& point) {
            // The Y of a sheet runs downwards and that of the picture upwards, hence the minus.
            // The middle of the box comes to lie in the middle of the room.
            return ToNumber(x + left + roomX / 2 + (point.GetX() - middle.GetX()) * scale) + " " +
                   ToNumber(y + TitleHeight + Margin + roomY / 2 - (point.GetY() - middle.GetY()) * scale);
        };

        // The size of a pixel is given in units of the model: at a scale of 0.048 it is 1 / (0.048
        // * 4), about 5.2.
        DepthBuffer buffer(box, 1 / (scale * PixelsPerUnit));
        // All surfaces go in before the first line is tested; one filled later would hide nothing
        // of the lines already written.
        for (const PictureSurface& surface : picture.GetSurfaces())
            buffer.Fill(surface.Outline, surface.Point, surface.Normal, surface.BodyIndex);
        // Written before the lines of the model, so that these are painted over the storeys.
        for (const PictureLevel& level : picture.GetLevels())
        {
            std::string path;
            for (const PicturePath& visible : buffer.GetVisibleParts(level.Outline))
                AppendPath(path, visible, toSheet);
            const auto isLeft = [](const Vector3d& a, const Vector3d& b) { return a.GetX() < b.GetX(); };
            m_Content += "<path fill=\"none\" stroke=\"#aaa\" stroke-width=\"0.5\" stroke-dasharray=\"6 3\" d=\"" + path + "\"/>\n";
            // The name ends just left of the leftmost corner, in the room kept free at the side.
            // The corner is chosen on the sheet, so it changes with the direction of the view.
            m_Content += MakeText(level.Label, "transform=\"translate(" + toSheet(*std::min_element(level.Outline.begin(), level.Outline.end(), isLeft)) +
                                                   ")\" dx=\"-4\" font-size=\"9\" fill=\"#666\" text-anchor=\"end\" dominant-baseline=\"central\"");
        }
        constexpr double gapOnSheet = 1; // mm
        // A gap on the sheet is turned into one of the model: at a scale of 1:100, that is 0.01,
        // it becomes 100. A view without a scale gets gaps of no width.
        m_Content += DrawLines(picture, buffer, view.GetViewScale() > 0 ? gapOnSheet / view.GetViewScale() : 0, isPale, toSheet);
        // A pale view is a background for another: it goes without areas and texts, which would
        // clash with those drawn over it.
        if (isPale)
            return;
        for (const PictureArea& area : picture.GetAreas())
        {
            std::string path;
            AppendPath(path, area.Outline, toSheet);
            // The corners don't return to the first one, so the path is closed here.
            m_Content += "<path fill=\"" + ToSvgColor(area.Fill, 1) + "\" d=\"" + path + "Z\"/>\n";
        }
        for (const PictureText& text : picture.GetTexts())
        {
            // SVG turns clockwise for positive angles, as its Y runs downwards: a text that runs
            // up the sheet gets -90.
            const double angle = -std::atan2(text.Direction.GetY(), text.Direction.GetX()) * 180 / Constants::MATH_PI;
            // The white edge is painted beneath the letters and keeps them readable across lines.
            // Texts aren't tested against the depth buffer, so nothing in the model hides them.
            m_Content += MakeText(text.Content, "transform=\"translate(" + toSheet(text.Position) + ") rotate(" + ToNumber(angle, 2) + ")\" font-size=\"" +
                                                    ToNumber(text.Height * scale, 2) + "\" fill=\"" + ToPaperColor(text.Fill, false) +
                                                    "\" stroke=\"white\" stroke-width=\"2\" paint-order=\"stroke\"" +
                                                    (text.IsCentred ? " text-anchor=\"middle\" dominant-baseline=\"central\"" : "") + text.Attributes +
                                                    (text.Width > 0 ? " textLength=\"" + ToNumber(text.Width * scale) + "\"" : ""));
        }
    }

    std::string SvgDrawing::GetText() const
    {
        const std::string width = ToNumber(m_Width), height = ToNumber(m_Height);
        // Puts the frame around the content without changing it, so views can still be added
        // afterwards.
        return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + width + "\" height=\"" + height + "\" viewBox=\"0 0 " + width + " " + height +
               "\" font-family=\"sans-serif\">\n<rect width=\"100%\" height=\"100%\" fill=\"white\"/>\n" + m_Content + "</svg>\n";
    }

    bool SvgDrawing::Write(const std::wstring& path) const
    {
        std::ofstream file(ToUtf8(path), std::ios::binary);
        file << GetText();
        // Closing writes out what is still buffered, so a full disk may show up no earlier than
        // here. The state is therefore read after it; a file that couldn't be opened fails as
        // well.
        file.close();
        return !file.fail();
    }
} // namespace zund
