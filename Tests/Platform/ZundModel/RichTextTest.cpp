/*
 * Checks the drawn form of rich text annotations and the bookkeeping of text styles. The fixture
 * puts one text into a plan view; a test changes its settings or moves its element, then asks for
 * the graphics again and compares the box or the lines. The sizes follow from a text 24 wide and
 * 10 high on paper. The last test stands apart from the fixture and covers the style manager of a
 * new document.
 */
#include "Support/Near.h"
#include "VynModelBase/TextStyle.h"
#include "ZundGraphics/GraphicsRichText.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IDrawingAnnotationText.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace
{
    class RichTextTest : public testing::Test
    {
    protected:
        RichTextTest()
        {
            m_pView = IModelView::Create(&m_Document, IModelView::PlanViewType, L"Plan");
            // Paper sizes are divided by this scale to get model sizes: a height of 10 becomes
            // 1000.
            m_pView->SetViewScale(0.01);
            // The text is created with the view's id, so the view gets its scale and work plane
            // first.
            m_pView->SetWorkPlaneId(IWorkPlane::Create(&m_Document, ElementId())->GetElementId());
            m_pText = IDrawingAnnotationText::CreateRichText(&m_Document, m_pView->GetElementId(), OrdinaryElement);
            m_pText->SetCharHeight(10, nullptr);
            m_pText->SetCadStyleString(L"ABCD"); // 24 wide
        }

        std::vector<std::wstring> GetLines() const
        {
            std::vector<std::wstring> lines;
            // The graphics are owned by this pointer, so it has to live as long as the loop reads
            // the children.
            const OwnerPtr<IGraphicsElementShape> shape = m_pText->GetAnnotationTextGrep();
            // Each line of text is a child of its own. Children of other kinds and lines without
            // content are skipped.
            for (int i = 0; i < shape->GetChildrenCount(); ++i)
                if (const auto* const line = ObjectCast<IGraphicsRichText>(shape->GetChild(i)); line && !line->GetContent().empty())
                    lines.push_back(line->GetContent());
            return lines;
        }
        Box3d GetBox() const
        {
            Box3d box;
            // Asks for the graphics at each call, so the box reflects the last setter.
            m_pText->GetAnnotationTextGrep()->GetBox(box);
            return box;
        }

        // Stands before the two raw pointers, which point to objects created in this document.
        IDocument m_Document;
        IModelView* m_pView;
        IDrawingAnnotationText* m_pText;
    };
} // namespace

TEST_F(RichTextTest, IsDrawnAtTheScaleOfItsViewBelowItsAnchor)
{
    m_pText->SetAnchorPosition({5000, 2000, 0});
    // 24 / 0.01 = 2400 to the right of the anchor and 10 / 0.01 = 1000 below it.
    EXPECT_TRUE(IsNear(GetBox(), {{5000, 1000, 0}, {7400, 2000, 0}}));
    m_pText->SetCharSizeChangeWithViewScale(false);
    // Without the view scale the paper sizes count as model sizes: 24 wide and 10 high.
    EXPECT_TRUE(IsNear(GetBox(), {{5000, 1990, 0}, {5024, 2000, 0}}));
    m_pText->SetVerticalAnchorPointType(AnnotationTextAlignment::End);
    m_pText->SetHorizontalAnchorPointType(AnnotationTextAlignment::Middle);
    // The end alignment puts the text above the anchor, from 2000 to 2010, and the middle one
    // spreads 24 evenly around 5000.
    EXPECT_TRUE(IsNear(GetBox(), {{4988, 2000, 0}, {5012, 2010, 0}}));
}

TEST_F(RichTextTest, WrapsAtBlanksAndWithinLongWords)
{
    m_pText->SetCadStyleString(L"AB CD EFGHIJ\n给水");
    m_pText->SetTextAreaWidth(31);
    // Without automatic wrapping the width has no effect and only the line break divides the text.
    EXPECT_EQ(GetLines(), (std::vector<std::wstring>{L"AB CD EFGHIJ", L"给水"}));
    m_pText->SetIsAutoWrap(true);
    // ABCD is 24 wide, about 6 a letter, so five letters fit into 31 and six do not. The blank at
    // a break is dropped, and a word too long for a line is cut.
    EXPECT_EQ(GetLines(), (std::vector<std::wstring>{L"AB CD", L"EFGHI", L"J", L"给水"}));
    m_pText->SetTextAreaWidth(0);
    // Even a width of 0 leaves one character on each line: ten letters and two Chinese characters,
    // with no lines for the blanks.
    EXPECT_EQ(GetLines().size(), 12u);
}

TEST_F(RichTextTest, FrameAndBackgroundSurroundMarginsAndText)
{
    m_pText->SetCharSizeChangeWithViewScale(false);
    m_pText->SetBorderMargins(1, 2, 3, 4);
    m_pText->ShowBorder();
    m_pText->SetIsEnableBackgroundFill(true);
    // The first and third margins widen the box, 24 + 1 + 3 = 28, and the second and fourth
    // heighten it, 10 + 2 + 4 = 16. The anchor stays at the corner of the frame, not of the text.
    EXPECT_TRUE(IsNear(GetBox(), {{0, -16, 0}, {28, 0, 0}}));
    // A refused call must leave everything as it was, including the margins that were valid.
    EXPECT_FALSE(m_pText->SetBorderMargins(1, -2, 3, 4));
    EXPECT_FALSE(m_pText->SetCharHeight(0, nullptr));
    EXPECT_TRUE(IsNear(GetBox(), {{0, -16, 0}, {28, 0, 0}}));
}

TEST_F(RichTextTest, MovesTurnsAndStaysReadableWhenMirrored)
{
    m_pText->SetCharSizeChangeWithViewScale(false);
    IElement& element = *m_pText->GetOwnerElement();
    IElementTransformationComponent* const component = element.GetTransformationComponent();
    EXPECT_EQ(element.GetElementPositionPoints()->GetControlPointCount(), 8);
    EXPECT_TRUE(component->Translate(*IElementMoveContext::CreateElementMoveContext(&m_Document, {element.GetElementId()}, {100, 0, 0})));
    EXPECT_TRUE(IsNear(GetBox(), {{100, -10, 0}, {124, 0, 0}}));
    EXPECT_TRUE(IsNear(element.GetElementPosition()->GetPointByIndex(0), {100, 0, 0}));
    // Mirrored at the plane through the origin across X, 100 to 124 becomes -124 to -100. The box
    // moves, but the direction stays, otherwise the text would read backwards.
    EXPECT_TRUE(component->Transform(Matrix4d::MakeMirror({}, Vector3d::UnitX)));
    EXPECT_TRUE(IsNear(GetBox(), {{-124, -10, 0}, {-100, 0, 0}}));
    EXPECT_TRUE(IsNear(m_pText->GetDirection(), Vector3d::UnitX));
    EXPECT_TRUE(component->Transform(Matrix4d::MakeMirror({}, Vector3d::UnitY)));
    EXPECT_TRUE(IsNear(GetBox(), {{-124, 0, 0}, {-100, 10, 0}}));
    EXPECT_TRUE(IsNear(m_pText->GetDirection(), Vector3d::UnitX));
    EXPECT_TRUE(component->Rotate({}, Vector3d::UnitZ, Constants::MATH_PI_2));
    EXPECT_TRUE(IsNear(m_pText->GetDirection(), Vector3d::UnitY));
    // A quarter turn takes (x, y) to (-y, x), so the former y range of 0 to 10 becomes x from -10
    // to 0.
    EXPECT_TRUE(IsNear(GetBox(), {{-10, -124, 0}, {0, -100, 0}}));
    // A turn about X would tip the text out of the plane of its view. It is refused and the box
    // stays.
    EXPECT_FALSE(component->Rotate({}, Vector3d::UnitX, 1));
    EXPECT_TRUE(IsNear(GetBox(), {{-10, -124, 0}, {0, -100, 0}}));
}

TEST(TextStyleTest, NewDocumentsHaveOneAndEverySetterMarksItsStyle)
{
    IDocumentManager documents;
    IDocument* const document = documents.NewDocument(false);
    ruk::TextStyleManager* const manager = ruk::TextStyleManager::Get(document);
    ASSERT_EQ(manager->GetTextStyles().size(), 1u);
    EXPECT_EQ(manager->GetTextStyles()[0]->GetStyleName(), L"长仿宋_3.5_黑");
    ruk::TextStyle* const style = manager->CreateTextStyle(L"Large");
    EXPECT_EQ(manager->GetTextStyles().back(), style);
    EXPECT_EQ(manager->GetTextStyle(style->GetOwnerElementId()), style);
    // Creating the style may leave marks of its own; only those of the two setters are to be
    // counted.
    document->GetRegenerator()->ClearMarkLists();
    style->SetCharHeight(7);
    style->SetBold(true);
    // Each setter marks the same datum, and the marks are listed one by one without being merged.
    EXPECT_EQ(document->GetRegenerator()->GetMarks(), (std::vector{style->GetStyleChangeRdId(), style->GetStyleChangeRdId()}));
    document->DeleteElement(style->GetOwnerElementId());
    EXPECT_EQ(manager->GetTextStyles().size(), 1u);
    EXPECT_EQ(ruk::TextStyleManager::Get(nullptr), nullptr);
}
