/*
 * Checks the SVG drawing of plan views and the depth buffer that hides lines behind surfaces. The
 * buffer is tested directly with one square and a few lines. The other tests build small
 * documents, draw a view to text and look for what is or isn't in it, compare two drawings, or
 * count the pieces of the paths. Documents are changed through sample::Change, and the drawing is
 * made after the change has returned.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "Drawing/DepthBuffer.h"
#include "Drawing/SvgDrawing.h"
#include "Platform/ZundModel/SampleObjects.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IModelView.h"
#include "ZundRendering/HaloedGapManager.h"

using namespace zund;

TEST(DepthBuffer, CutsLinesWhereSurfacesHideThem)
{
    DepthBuffer buffer(Box3d(Vector3d(0, 0, 0), Vector3d(100, 100, 0)), 0.5);
    const std::vector<Vector3d> corners{{20, 20, 10}, {60, 20, 10}, {60, 60, 10}, {20, 60, 10}};
    std::vector<std::pair<Vector3d, Vector3d>> outline;
    // The remainder closes the outline: for i = 3 the last corner is joined to corner 0.
    for (size_t i = 0; i < 4; ++i)
        outline.emplace_back(corners[i], corners[(i + 1) % 4]);
    // The square covers x and y from 20 to 60 at height 10, facing up.
    buffer.Fill(outline, corners[0], Vector3d::UnitZ);

    // At height 0 this line passes under the square and leaves two parts, x from 0 to 20 and from
    // 60 to 100. The ends may be off by 1.
    const auto behind = buffer.GetVisibleParts({Vector3d(0, 40, 0), Vector3d(100, 40, 0)});
    ASSERT_EQ(behind.size(), 2u);
    EXPECT_NEAR(behind[0].back().GetX(), 20, 1);
    EXPECT_NEAR(behind[1].front().GetX(), 60, 1);
    EXPECT_EQ(buffer.GetVisibleParts({Vector3d(0, 40, 20), Vector3d(100, 40, 20)}).size(), 1u); // in front
    EXPECT_EQ(buffer.GetVisibleParts({corners[0], corners[1], corners[2]}).size(), 1u);         // its own border
    // Lies wholly beneath the square, so no part remains.
    EXPECT_TRUE(buffer.GetVisibleParts({Vector3d(30, 30, 0), Vector3d(50, 50, 0)}).empty());
}

namespace
{
    // Uses the same sheet and title every time, so two results differ only through what the view
    // shows.
    std::string Draw(const IModelView& view)
    {
        SvgDrawing drawing(400, 300);
        drawing.AddView(view, L"Plan", 0, 0, 400, 300);
        return drawing.GetText();
    }
} // namespace

// A pipe's line is seen although insulation wraps it; a line below the insulation is not.
TEST(SvgDrawing, AxesAreDrawnOverWhatWrapsThem)
{
    IDocument* const document = IDocumentManager::Get()->NewDocument(false);
    IModelView* view = nullptr;
    // Puts the node into an element of its own, so that lines and body are separate things to the
    // drawing.
    const auto add = [&](OwnerPtr<IGraphicsNode> node) {
        auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->AddChild(std::move(node));
        IPureGraphicsElement::Create(document, std::move(shape), OrdinaryElement);
    };
    sample::Change(*document, [&] {
        view = IModelView::Create(document, IModelView::PlanViewType);
        // The body reaches no lower than -80, so the line at -100 added later lies below it. That
        // line also ends 10 short of both ends of the body, so nothing of it sticks out in plan.
        add(IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCylinder({0, 0, 0}, {1000, 0, 0}, 80)));
    });
    const std::string alone = Draw(*view);
    sample::Change(*document, [&] { add(IGraphicsLine::Create({10, 0, -100}, {990, 0, -100})); });
    // Equal text, not just equal length: a hidden line must leave no trace, not even an empty
    // path.
    EXPECT_EQ(Draw(*view), alone);
    sample::Change(*document, [&] { add(IGraphicsLine::Create({10, 0, 0}, {990, 0, 0})); });
    // The line now runs along the axis, inside the solid, and has to be drawn all the same.
    EXPECT_GT(Draw(*view).size(), alone.size());
}

TEST(SvgDrawing, ThingsOfAnySizeCanBeDrawn)
{
    IDocument* const document = IDocumentManager::Get()->NewDocument(false);
    // Extremes for double arithmetic: the square of 1e-300 underflows to 0, that of 1e150 still
    // fits, and that of 1e300 overflows to infinity.
    for (const double size : {1e-300, 1e150, 1e300})
    {
        // Each size gets a new view, but the document is shared, so the lines of earlier sizes are
        // still in it.
        IModelView* view = nullptr;
        sample::Change(*document, [&] {
            view = IModelView::Create(document, IModelView::PlanViewType);
            auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->AddChild(IGraphicsLine::Create({-size, -size, 0}, {size, size, 0}));
            IPureGraphicsElement::Create(document, std::move(shape), OrdinaryElement);
        });
        // Asks merely that drawing ends and gives text; the picture itself isn't compared.
        EXPECT_FALSE(Draw(*view).empty());
    }
}

TEST(SvgDrawing, ShowsWhatTheViewShows)
{
    IDocument* const document = IDocumentManager::Get()->NewDocument(false);
    IModelView* view = nullptr;
    sample::Change(*document, [&] {
        view = IModelView::Create(document, IModelView::PlanViewType);
        const auto add = [&](const std::wstring& content, const std::function<void(IGraphicsNode&)>& change) {
            auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            auto text = IGraphicsText::Create(L"", Vector3d::Zero, Vector3d::UnitX, Vector3d::UnitZ, 10, content, AnchorAlignmentType::Default, 1);
            // Has to come before the move, after which text no longer holds the node.
            change(*text);
            shape->AddChild(std::move(text));
            return IPureGraphicsElement::Create(document, std::move(shape), OrdinaryElement);
        };
        // The one text that should appear. Its "<" would break the markup unless written as
        // "&lt;".
        add(L"a < b", [](IGraphicsNode&) {});
        // From here on each text is kept out for a different reason: the node's state, its detail
        // filter, the element's visibility in this view, and its height.
        add(L"hidden node", [](IGraphicsNode& node) { node.SetDisplayState(GraphicsDisplayState::Hidden); });
        add(L"fine", [](IGraphicsNode& node) { node.SetVisibilityFilter(IGraphicsNodeVisibilityFilter::Create(static_cast<uint32_t>(VisibilityType::Fine))); });
        view->SetElementVisibility(add(L"hidden element", [](IGraphicsNode&) {})->GetElementId(), false);
        // Raised to 5000, above the 3000 given to SetViewRange below.
        add(L"above", [](IGraphicsNode& node) { node.Transform(Matrix4d::MakeTranslate(Vector3d(0, 0, 5000))); });
        view->SetViewRange(3000, {});
    });
    // The folder doesn't exist, so writing has to report failure.
    EXPECT_FALSE(SvgDrawing(400, 300).Write(L"no such folder/plan.svg"));
    const std::string content = Draw(*view);
    EXPECT_NE(content.find(">a &lt; b</text>"), std::string::npos);
    // "hidden" covers both the node and the element. The search runs over the whole text, so these
    // words mustn't occur in the markup either.
    for (const char* const text : {"hidden", "fine", "above"})
        EXPECT_EQ(content.find(text), std::string::npos) << text;
}

namespace
{
    // One thing that plans show as lines.
    void AddLines(IDocument* document, const std::vector<std::pair<Vector3d, Vector3d>>& lines)
    {
        // All lines of one call share a shape and thus one element; two calls make two things that
        // can hide one another.
        auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        for (const auto& [start, end] : lines)
            shape->AddChild(IGraphicsLine::Create(start, end));
        const IElement* const pipe = IPureGraphicsElement::Create(document, std::move(shape), OrdinaryElement);
        // Needs the element's id, so it follows the creation.
        IHaloedGapManager::AddInfo(document->GetRuntimeId(), pipe->GetElementId(), {3, false, {}});
    }

    // In how many pieces each path is drawn.
    std::vector<int64_t> CountPieces(const std::string& content)
    {
        std::vector<int64_t> counts;
        // A path's data starts with its first M, and every further M lifts the pen and begins a
        // new piece: "M0 0L4 0M6 0L9 0" counts as 2. The count stops at the end of the tag, so
        // other paths don't mix in.
        for (size_t path = content.find(" d=\"M"); path != std::string::npos; path = content.find(" d=\"M", path + 1))
            counts.push_back(std::ranges::count(content.substr(path, content.find("/>", path) - path), 'M'));
        return counts;
    }
} // namespace

// Two pipes as plans show them coarsely: which one is above can be seen, whatever their colours. The cross of a standing one stays whole.
TEST(SvgDrawing, TheLowerOfTwoCrossingLinesIsInterrupted)
{
    const std::pair eastward(Vector3d(-1000, 0, 0), Vector3d(1000, 0, 0));
    // The height of the northward line: below, level with and above the eastward one at 0.
    for (const double north : {-100.0, 0.0, 100.0})
    {
        IDocument* const document = IDocumentManager::Get()->NewDocument(false);
        IModelView* view = nullptr;
        sample::Change(*document, [&] {
            view = IModelView::Create(document, IModelView::PlanViewType);
            const std::pair northward(Vector3d(0, -1000, north), Vector3d(0, 1000, north));
            // At equal height both lines go into one element, where neither may interrupt the
            // other.
            if (north == 0)
                return AddLines(document, {eastward, northward});
            AddLines(document, {eastward});
            AddLines(document, {northward});
        });
        // One element gives one path with two whole lines. Otherwise the lower line comes first in
        // two pieces and the upper one follows in one. The result is the same for -100 and 100, so
        // it depends on height and not on which was created first.
        EXPECT_EQ(CountPieces(Draw(*view)), north == 0 ? std::vector<int64_t>{2} : std::vector<int64_t>({2, 1}));
    }
}
