/*
 * Exercises a region made from an outline and a height: what it draws, how its grips and
 * transformations change it, and which input it refuses. The fixture is the document itself and
 * holds one region, which most tests edit inside Change and then measure by the box of its body or
 * by its picture. Moves, turns and mirrorings are followed by grip drags, since these have to
 * start from the region's present place. Copies, a reopened document and the parameter panel are
 * checked by the same boxes.
 */
#include "TavoModel/ModelSpace/ModelSpace.h"

#include "Support/Near.h"
#include "Support/PipeDocument.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/Copying.h"

using namespace zund;
using namespace tavo;

namespace
{
    // A region of 10 × 5 m, 3 m high.
    class ModelSpaceTest : public testing::Test, protected sample::PipeDocument
    {
    protected:
        // 10 m by 5 m gives 50 m², just the wanted area that Add assumes by default.
        ModelSpaceTest() { m_pSpace = Add({{0, 0}, {10000, 0}, {10000, 5000}, {0, 5000}}); }

        ModelSpace* Add(const std::vector<Vector2d>& outline, double height = 3000, double wantedArea = 50)
        {
            // Stays null when Create refuses the input, and the tests for bad outlines rely on
            // that.
            ModelSpace* space = nullptr;
            Change([&] {
                ModelSpaceInput input;
                input.Document = *this;
                input.PtList = outline;
                input.Height = height;
                input.StandardArea = wantedArea;
                space = dynamic_cast<ModelSpace*>(IModelSpace::Create(input));
            });
            return space;
        }

        static Box3d GetBox(const ModelSpace* space) { return space->GetBody()->GetBox(); }

        // What it shows: the number of its lines, and its text with the colour.
        std::tuple<int, std::wstring, Color> GetPicture(const ModelSpace* space) const
        {
            // Value-initialized, so the count of lines starts at 0. Every child that is not a text
            // counts as a line.
            std::tuple<int, std::wstring, Color> picture;
            const IGraphicsElementShape* const shape = space->GetGraphicsElementShape();
            for (int i = 0; i < shape->GetChildrenCount(); ++i)
                if (const auto* const text = ObjectCast<IGraphicsText>(shape->GetChild(i)))
                {
                    std::get<1>(picture) = text->GetContent();
                    // The text has only the id of its style, so the colour is read from the style
                    // element in the document.
                    std::get<2>(picture) = ObjectCast<IGraphicsStyle>((*this)->GetElement(text->GetGraphicsStyleId()))->GetGraphicsStyleData()->GetColor();
                }
                else
                    ++std::get<0>(picture);
            return picture;
        }

        IElementPositionPoints& GetGrips() { return *m_pSpace->GetOwnerElement()->GetElementPositionPoints(); }
        void Drag(int grip, const Vector3d& move)
        {
            // The move is relative: it is added to where the grip is now, also after the region
            // has been moved or turned.
            Change([&] { GetGrips().SetControlPoint(grip, GetGrips().GetControlPoint(grip) + move); });
        }

        ModelSpace* m_pSpace;
    };
} // namespace

TEST_F(ModelSpaceTest, ShowsItsEdgesAndItsAreaInTheColourOfItsMeasure)
{
    // Four edges below, four above and four upright make 12. An area equal to the wanted one is
    // black, a larger one orange (50 against 40) and a smaller one red (50 against 60).
    EXPECT_EQ(GetPicture(m_pSpace), std::make_tuple(12, L"50㎡", Color::Black));
    Change([&] { m_pSpace->SetStandardArea(40); });
    EXPECT_EQ(std::get<2>(GetPicture(m_pSpace)), Color::Orange);
    Change([&] { m_pSpace->SetStandardArea(60); });
    EXPECT_EQ(std::get<2>(GetPicture(m_pSpace)), Color::Red);
    // Counted when the text has already been shown in all three colours, so their styles exist.
    const size_t count = (*this)->GetAllElements().size();
    Change([&] { m_pSpace->SetStandardArea(40); });
    // The notch at (3000, 2000) takes 12 m² from the 36 m² square, which leaves the wanted 24 and
    // thus black text.
    Add({{0, 0}, {6000, 0}, {6000, 6000}, {3000, 2000}, {0, 6000}}, 3000, 24);
    EXPECT_EQ((*this)->GetAllElements().size(), count + 1); // the region alone, without styles
}

TEST_F(ModelSpaceTest, OutlinesWithoutABodyAreRefused)
{
    // Refused regions must not leave elements behind, hence the comparison with this count at the
    // end.
    const size_t count = (*this)->GetAllElements().size();
    EXPECT_EQ(Add({{0, 0}, {10000, 0}}), nullptr);
    EXPECT_EQ(Add({{0, 0}, {10000, 0}, {0, 5000}}, 0), nullptr);
    EXPECT_EQ(Add({{0, 0}, {10000, 5000}, {10000, 0}, {0, 5000}}), nullptr); // crosses itself
    for (const double none : {NAN, INFINITY})
        EXPECT_EQ(Add({{0, 0}, {10000, 0}, {10000, none}, {0, 5000}}), nullptr);
    EXPECT_EQ((*this)->GetAllElements().size(), count);
    // Would put the corner at (20000, 4000). Its side to (0, 5000) would then cross the side at x
    // = 10000 at y = 4500, so the drag is refused and the grip stays.
    Drag(4, {20000, 4000, 0}); // a corner across the opposite sides
    EXPECT_TRUE(IsNear(GetGrips().GetControlPoint(4), {0, 0, 3000}));
}

TEST_F(ModelSpaceTest, GripsPushSidesAndDragCorners)
{
    // Grips 0 to 3 sit on the sides, at half their length and half the height. Grips 4 to 7 sit on
    // the corners at the top.
    EXPECT_EQ(GetGrips().GetControlPointCount(), 8);
    EXPECT_TRUE(IsNear(GetGrips().GetControlPoint(0), {5000, 0, 1500}));
    Drag(0, {0, -1000, 0});
    Drag(3, {500, 0, 0}); // the closing side
    EXPECT_TRUE(IsNear(GetBox(m_pSpace), {{500, -1000, 0}, {10000, 5000, 3000}}));
    // Grip 6 is the corner at (10000, 5000). The 77 upwards is ignored, and the top stays at 3000.
    Drag(6, {2000, 1000, 77});
    EXPECT_TRUE(IsNear(GetBox(m_pSpace), {{500, -1000, 0}, {12000, 6000, 3000}}));

    m_pSpace = Add({{0, 0}, {10000, 0}, {10000, 5000}, {0, 5000}, {0, 0}}); // stored closed
    // Four sides and five stored points. Grips 4 and 8 are the same corner, so dragging one has to
    // move both or the outline would open.
    EXPECT_EQ(GetGrips().GetControlPointCount(), 9);
    Drag(8, {-100, -200, 0});
    EXPECT_TRUE(IsNear(GetBox(m_pSpace), {{-100, -200, 0}, {10000, 5000, 3000}}));
    EXPECT_TRUE(IsNear(GetGrips().GetControlPoint(4), GetGrips().GetControlPoint(8)));
}

TEST_F(ModelSpaceTest, EditsGoOnFromWhatIsSeen)
{
    IElementTransformationComponent& mover = *m_pSpace->GetOwnerElement()->GetTransformationComponent();
    Change([&] {
        // Lifting and turning about the vertical are accepted, but tilting about X is refused.
        EXPECT_TRUE(mover.Translate(*IElementMoveContext::CreateElementMoveContext(*this, {m_pSpace->GetElementId()}, {0, 0, 700})));
        EXPECT_TRUE(mover.Rotate({}, Vector3d::UnitZ, Constants::MATH_PI_2));
        EXPECT_FALSE(mover.Rotate({}, Vector3d::UnitX, 0.1));
    });
    // The quarter turn has brought side 0 from y = 0 to x = 0, with the region reaching to x =
    // -5000. The drag moves that side to x = 1000.
    Drag(0, {1000, 0, 0});
    EXPECT_TRUE(IsNear(GetBox(m_pSpace), {{-5000, 0, 700}, {1000, 10000, 3700}}));
    Change([&] { mover.Transform(Matrix4d::MakeMirror({}, Vector3d::UnitX)); });
    // Mirrored, the region reaches from -1000 to 5000, and side 0 is the one at -1000. The drag
    // takes it to -2000, and 7 m by 10 m gives the 70 m² of the text.
    Drag(0, {-1000, 0, 0});
    EXPECT_TRUE(IsNear(GetBox(m_pSpace), {{-2000, 0, 700}, {5000, 10000, 3700}}));
    EXPECT_EQ(std::get<1>(GetPicture(m_pSpace)), L"70㎡");

    IElement* copy = nullptr;
    Change([&] {
        m_pSpace->SetStandardArea(50);
        const auto copies = ICopyOperator::Get()->CopyElements(*this, {m_pSpace->GetElementId()}, {}, {0, 0, 100});
        copy = (*this)->GetElement(copies.at(m_pSpace->GetElementId()));
        // The wanted area is the copy's own: 70 is too small against its 80 and shown red, while
        // the original has more than its 50 and turns orange.
        FindObjectOn<ModelSpace>(copy)->SetStandardArea(80);
    });
    EXPECT_TRUE(IsNear(GetBox(FindObjectOn<ModelSpace>(copy)), {{-2000, 0, 800}, {5000, 10000, 3800}}));
    EXPECT_EQ(std::get<2>(GetPicture(FindObjectOn<ModelSpace>(copy))), Color::Red);
    EXPECT_EQ(std::get<2>(GetPicture(m_pSpace)), Color::Orange);
}

TEST_F(ModelSpaceTest, EditsGoOnFromWhatIsSeenAlsoInDocumentsOfEarlierVersions)
{
    // These have turned and lifted nothing but the body.
    const_cast<IBody*>(m_pSpace->GetBody())->Transform(Matrix4d::MakeRotate({}, Vector3d::UnitZ, Constants::MATH_PI_2) * Matrix4d::MakeTranslate({0, 0, 700}));
    const ProjectDocument opened(SaveAndOpen(*this));
    IElement* const element = opened->GetElement(m_pSpace->GetElementId());
    IElementPositionPoints& grips = *element->GetElementPositionPoints();
    // The middle of side 0 was at (5000, 0, 1500). The quarter turn takes it to (0, 5000, 1500)
    // and the lift adds 700.
    EXPECT_TRUE(IsNear(grips.GetControlPoint(0), {0, 5000, 2200}));
    // Change belongs to the fixture's document, so the opened one needs a transaction of its own.
    const auto transaction = IUserTransaction::Create(opened, L"Drag", false);
    grips.SetControlPoint(0, grips.GetControlPoint(0) + Vector3d(1000, 0, 0));
    EXPECT_TRUE(transaction->Commit());
    EXPECT_TRUE(IsNear(GetBox(FindObjectOn<ModelSpace>(element)), {{-5000, 0, 700}, {1000, 10000, 3700}}));
}

TEST_F(ModelSpaceTest, ItsPanelHasALevelAndItsHeight)
{
    ElementId levelId;
    Change([&] { levelId = ruk::ILevel::Create(*this, L"2F", 4500)->GetElementId(); });
    IElementParameters* const panel = m_pSpace->GetOwnerElement()->GetElementParameters();
    const auto set = [&](const IParameterDefinition* definition, auto value) {
        bool isSet = false;
        Change([&] {
            const OwnerPtr<IParameter> parameter = panel->GetParameterByUid(definition->GetUid());
            // The type of the value selects the setter. A height must therefore be passed as a
            // double, such as 2800.0, because anything else is taken for an element id.
            if constexpr (std::is_same_v<decltype(value), double>)
                parameter->SetValueAsDouble(value);
            else
                parameter->SetValueAsElementId(value);
            isSet = panel->SetParameter(parameter.get());
        });
        return isSet;
    };
    EXPECT_TRUE(set(GetParamDef_ReferenceLevelParameter(), levelId));
    EXPECT_TRUE(set(GetParamDef_OffsetParameter(), 2800.0));
    // The level gives the bottom at 4500, and the height of 2800 the top at 7300.
    EXPECT_TRUE(IsNear(GetBox(m_pSpace), {{0, 0, 4500}, {10000, 5000, 7300}}));
    // An existing element that is not a level, and below it a negative height. Both are refused
    // and the earlier values stay.
    EXPECT_FALSE(set(GetParamDef_ReferenceLevelParameter(), PipeTypeId));
    EXPECT_FALSE(set(GetParamDef_OffsetParameter(), -1.0));
    EXPECT_EQ(m_pSpace->GetLevelId(), levelId);
    Change([&] { ruk::LevelUtils::GetLevelById(*this, levelId)->SetElevation(5000); });
    // The region follows its level by 500 and keeps its height of 2800.
    EXPECT_TRUE(IsNear(GetBox(m_pSpace), {{0, 0, 5000}, {10000, 5000, 7800}}));
    EXPECT_EQ(panel->GetParameterByUid(GetParamDef_OffsetParameter()->GetUid())->GetValueAsDouble(), 2800);
}
