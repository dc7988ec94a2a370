/*
 * Checks lines that divide rooms: how spaces follow them, how they are edited, copied and undone,
 * and what the parameter panel, the views and a saved file show of them. The fixture creates a
 * level at 4000 and draws one separator on it from y 100 to y 3900 at x 2500, which is the
 * starting point of the expected numbers. Most checks read the ends back from the drawn shape, so
 * a change has to reach the graphics and not only the stored data. Edits are made inside a Change
 * of the document, or in a transaction of its own for an opened one.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include <unistd.h>

#include "Support/Near.h"
#include "Support/SpaceDocument.h"
#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/SpaceSeparator/SpaceSeparator.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    class SpaceSeparatorTest : public testing::Test
    {
    protected:
        // The level has to exist before Draw is called, since Draw reads its id.
        SpaceSeparatorTest()
        {
            m_Document.Change([&] {
                m_Level = ruk::ILevel::Create(m_Document, L"2F", 4000);
                m_Separator = Draw(ILine3d::Create({2500, 100, 4000}, {2500, 3900, 4000}));
            });
            m_Element = m_Separator->GetElement();
        }
        // Ownership of the curve passes to the input. A null curve is allowed here and makes
        // Create return null, which one of the tests relies on.
        SpaceSeparator* Draw(OwnerPtr<ICurve3d> curve) const
        {
            SpaceSeparatorInput input;
            input.Document = m_Document;
            input.SchemeName = L"方案一";
            input.AssociatedPlaneId = m_Level->GetElementId();
            input.Curve = std::move(curve);
            return SpaceSeparator::Create(&input);
        }
        // Takes the curve from the first child of the element's shape, so it needs an element that
        // has already been drawn with its curve first.
        static std::pair<Vector3d, Vector3d> GetDrawnEnds(const IElement* element)
        {
            const IGraphicsElementShape* const shape = element->GetElementModelShape()->GetGraphicsElementShape();
            const ICurve3d* const curve = ObjectCast<IGraphicsCurve3d>(shape->GetChild(0))->GetCurve();
            return {curve->GetStartPoint(), curve->GetEndPoint()};
        }
        void ExpectDrawn(const IElement* element, const Vector3d& start, const Vector3d& end) const
        {
            EXPECT_TRUE(IsNear(GetDrawnEnds(element).first, start, 1e-3));
            EXPECT_TRUE(IsNear(GetDrawnEnds(element).second, end, 1e-3));
        }

        const sample::SpaceDocument m_Document;
        ruk::ILevel* m_Level = nullptr;
        SpaceSeparator* m_Separator = nullptr;
        IElement* m_Element = nullptr;
    };
} // namespace

TEST_F(SpaceSeparatorTest, HalvesARoomWhichFollowsIt)
{
    Space* west = nullptr;
    Space* east = nullptr;
    m_Document.Change([&] {
        std::vector<ElementId> ids = m_Document.AddRoom();
        // The separator goes last among the references, and the arc below replaces it through
        // ids.back().
        ids.push_back(m_Element->GetElementId());
        west = Space::Create(m_Document.MakeInput(ids));
        // The same references give two spaces, and the point inside decides which side of the line
        // is meant. This one lies at x 4000, east of the line at 2500.
        east = Space::Create(m_Document.MakeInput(ids, {4000, 1000, 0}));
    });
    // Inside its walls the room runs from x 200 to 4800 and from y 200 to 3800, so the line at
    // 2500 leaves 2300 by 3600 on either side.
    EXPECT_NEAR(west->GetArea(), 2300.0 * 3600, 1);
    EXPECT_NEAR(east->GetArea(), 2300.0 * 3600, 1);
    // The line goes from 2500 to 3000. West grows to 2800 and east shrinks to 1800, without either
    // space being touched directly.
    m_Document.Change([&] { MoveUtils::MoveElement(m_Element, {500, 0, 0}, nullptr); });
    EXPECT_NEAR(west->GetVolume(), 2800.0 * 3600 * 3000, 1e3);
    EXPECT_NEAR(east->GetVolume(), 1800.0 * 3600 * 3000, 1e3);
    // The line now stops at y 1000 and no longer reaches the opposite wall. It divides nothing,
    // and the west space takes the full width of 4600.
    m_Document.Change([&] { m_Element->GetElementPositionPoints()->SetControlPoint(1, {3000, 1000, 4000}); }); // ends in the room now
    EXPECT_NEAR(west->GetArea(), 4600.0 * 3600, 1);

    m_Document.Change([&] {
        std::vector<ElementId> ids = west->GetReferenceElementIds();
        // A quarter circle of radius 3600 around the corner at (200, 3800), given by its start,
        // its end and a point between them. It cuts off a quarter disc, hence pi r² / 4 as the
        // area.
        ids.back() =
            Draw(IArc3d::Create({200, 200, 4000}, {3800, 3800, 4000}, {200 + 3600 * std::sin(0.5), 3800 - 3600 * std::cos(0.5), 4000}))->GetElementId();
        west->SetReferenceElementIds(ids);
    });
    EXPECT_NEAR(west->GetArea(), 3600.0 * 3600 * Constants::MATH_PI / 4, 10);
}

TEST_F(SpaceSeparatorTest, IsDraggedMovedAndTurnedOnItsLevel)
{
    ExpectDrawn(m_Element, {2500, 100, 4000}, {2500, 3900, 4000});
    // Control point 0 is the start and 1 is the end. Only the dragged end may move.
    m_Document.Change([&] { m_Element->GetElementPositionPoints()->SetControlPoint(0, {2500, 900, 4000}); });
    ExpectDrawn(m_Element, {2500, 900, 4000}, {2500, 3900, 4000});
    // The 300 upwards is dropped, because the separator stays in the plane of its level. Only the
    // shift in x shows.
    m_Document.Change([&] { MoveUtils::MoveElement(m_Element, {100, 0, 300}, nullptr); });
    ExpectDrawn(m_Element, {2600, 900, 4000}, {2600, 3900, 4000});
    // A quarter turn clockwise about the start point swings the direction from +y to +x. The
    // length of 3000 is kept, so the end lands at 2600 + 3000 = 5600.
    m_Document.Change([&] { m_Element->GetTransformationComponent()->Rotate({2600, 900, 0}, Vector3d::UnitZ, -Constants::MATH_PI_2); });
    ExpectDrawn(m_Element, {2600, 900, 4000}, {5600, 900, 4000});
    // Nothing is done to the separator itself: it takes its height from the level.
    m_Document.Change([&] { m_Level->SetElevation(5000); });
    ExpectDrawn(m_Element, {2600, 900, 5000}, {5600, 900, 5000});

    std::map<ElementId, ElementId> copyIds;
    m_Document.Change([&] { copyIds = ICopyOperator::Get()->CopyElements(m_Document, {m_Element->GetElementId()}, ElementId(), {0, 1000, 0}); });
    ASSERT_EQ(copyIds.size(), 1u); // without its level
    const IElement* const copy = m_Document->GetElement(copyIds.begin()->second);
    ExpectDrawn(copy, {2600, 1900, 5000}, {5600, 1900, 5000});
    // The copy sits on the same level as the original and keeps the name of its scheme.
    EXPECT_EQ(IElementPosition::GetAssociatedPlaneId(copy), m_Level->GetElementId());
    EXPECT_EQ(FindObjectOn<SpaceSeparator>(m_Document->GetElement(copy->GetElementId()))->GetSpaceSeparatorScheme(), L"方案一");

    // Undoes until two entries are left, which is the state the fixture set up. The element is
    // then looked up by id again.
    while (UndoRedoUtils::GetUndoEntityBriefs(m_Document).size() > 2)
        UndoRedoUtils::Undo(m_Document);
    ExpectDrawn(m_Document->GetElement(m_Element->GetElementId()), {2500, 100, 4000}, {2500, 3900, 4000});
}

TEST_F(SpaceSeparatorTest, ThePanelShowsItsLengthAndItsLevelCanBeChanged)
{
    IElementParameters* const parameters = m_Element->GetElementParameters();
    const OwnerPtr<IParameter> length = parameters->GetParameterByUid(GetParamDef_LengthParameter()->GetUid());
    // The length follows from the curve, 3900 - 100 = 3800, and can't be set through the panel.
    EXPECT_EQ(length->GetValueAsDouble(), 3800);
    EXPECT_FALSE(parameters->SetParameter(length.get()));
    std::vector<ParameterGroup> groups(1), shown;
    groups[0].second = parameters->GetAllParameters();
    // A null entry in a group must not disturb the adjustment or appear before the length.
    groups[0].second.push_back(nullptr);
    parameters->GetParameterGroupOverride()->AdjustParameterGroup(groups, shown);
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(shown[0].first, L"尺寸标注");
    EXPECT_EQ(shown[0].second.at(0)->GetValueAsDouble(), 3800);

    // The position reports the ids of its own parameters, and the first one is the level. at()
    // throws if nothing was reported, so the test fails instead of reading past the end.
    std::vector<int> ids;
    m_Element->GetElementPosition()->ReportParameterDefinitions(&ids);
    const OwnerPtr<IParameter> level = parameters->GetParameter(ids.at(0));
    ASSERT_EQ(level->GetValueAsElementId(), m_Level->GetElementId());
    level->SetValueAsElementId(m_Document.Level->GetElementId());
    // Setting the parameter moves the separator to the other level, which is then read back from
    // its position.
    m_Document.Change([&] { EXPECT_TRUE(parameters->SetParameter(level.get())); });
    EXPECT_EQ(IElementPosition::GetAssociatedPlaneId(m_Element), m_Document.Level->GetElementId());
}

TEST_F(SpaceSeparatorTest, PlansOfItsLevelShowIt)
{
    std::vector<IModelView*> views;
    m_Document.Change([&] {
        // The order of these pairs fixes the indexes used below: 0 is a plan of the separator's
        // level, 1 a plan of another level, 2 a section whose work plane is on the right level.
        // Only the first meets both conditions, kind of view and level.
        for (const auto& [type, level] : {std::pair(IModelView::PlanViewType, m_Level), std::pair(IModelView::PlanViewType, m_Document.Level),
                                          std::pair(IModelView::SectionViewType, m_Level)})
        {
            views.push_back(IModelView::Create(m_Document, type));
            views.back()->SetWorkPlaneId(IWorkPlane::Create(m_Document, level->GetElementId())->GetElementId());
        }
    });
    const auto* const component = m_Element->GetElementViewSpecificShapeComponent();
    EXPECT_TRUE(component->IsVisibleInModelView(views[0]));
    EXPECT_FALSE(component->IsVisibleInModelView(views[1]) || component->IsVisibleInModelView(views[2]));
    const auto shape = component->CreateViewSpecificElementShape(views[0]);
    Box3d box;
    // The shape is tested first because GetBox is called through it. The box has no extent in x
    // and z, as it encloses a single line.
    ASSERT_TRUE(shape && shape->GetBox(box));
    EXPECT_TRUE(IsNear(box, {{2500, 100, 4000}, {2500, 3900, 4000}}));
    EXPECT_FALSE(component->CreateViewSpecificElementShape(views[2]));
}

TEST_F(SpaceSeparatorTest, OpensAsItWasSavedWithWhatOnlyStoredOnesHave)
{
    m_Document.Change([&] {
        // Creates the component from its class id and attaches it, so that the saved file contains
        // an object of this class and opening has to restore it.
        m_Element->SetElementSnapComponent(OwnerCast<IElementSnapComponent>(
            NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(ClassId(L"27BB3BB1 - B8B7 - 4F9A - B4BD - 12321D4875E8"))->CreateObject()));
    });
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("separator" + std::to_string(getpid()));
    ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(m_Document, path.wstring()));
    const ProjectDocument opened(ProjectDocument::GetManager().OpenDocument(path.wstring(), false));
    std::filesystem::remove(path);
    IElement* const element = opened->GetElement(m_Element->GetElementId());
    ExpectDrawn(element, {2500, 100, 4000}, {2500, 3900, 4000});
    EXPECT_EQ(FindObjectOn<SpaceSeparator>(element)->GetSpaceSeparatorScheme(), L"方案一");
    // The opened document needs a transaction of its own. Dragging an end shows that a separator
    // that was read from a file still redraws itself.
    const auto transaction = IUserTransaction::Create(opened, L"Change", false);
    element->GetElementPositionPoints()->SetControlPoint(0, {2500, 900, 4000});
    EXPECT_TRUE(transaction->Commit());
    ExpectDrawn(element, {2500, 900, 4000}, {2500, 3900, 4000});
}

TEST_F(SpaceSeparatorTest, ALineThatIsNoneMovesNeitherEnd)
{
    auto component = OwnerCast<IElementOffsetComponent>(
        NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(ClassId(L"E81AFD4D - 43F1 - 4D35 - A8E4 - 01D5A530EAA1"))->CreateObject());
    // Taken before the component is moved into the element. The element owns it from then on, and
    // the reference is used to call it.
    IElementOffsetComponent& offset = *component;
    m_Document.Change([&] { m_Element->SetElementOffsetComponent(std::move(component)); });
    // A full circle can't serve as the base line of a separator. It has to be refused before
    // either end is changed.
    const OwnerPtr<ICurve3d> circle = IArc3d::Create({3000, 0, 4000}, Vector3d::UnitX, Vector3d::UnitY, 500, 0, 0, true);
    m_Document.Change([&] { EXPECT_FALSE(offset.SetOffsetBaseCurve(0, circle.get())); });
    ExpectDrawn(m_Element, {2500, 100, 4000}, {2500, 3900, 4000});
    // A straight line is accepted, and both ends go to x 2700 together.
    m_Document.Change([&] { EXPECT_TRUE(offset.SetOffsetBaseCurve(0, ILine3d::Create({2700, 100, 4000}, {2700, 3900, 4000}).get())); });
    ExpectDrawn(m_Element, {2700, 100, 4000}, {2700, 3900, 4000});
}

TEST_F(SpaceSeparatorTest, WithoutACurveOrALevelThereIsNone)
{
    const size_t count = m_Document->GetAllElements().size();
    EXPECT_FALSE(Draw(nullptr));
    SpaceSeparatorInput input;
    input.Document = m_Document;
    // No element has this id, so there is no level to draw on even though the curve is valid.
    input.AssociatedPlaneId = ElementId(99999);
    input.Curve = ILine3d::Create({0, 0, 0}, {1000, 0, 0});
    EXPECT_FALSE(SpaceSeparator::Create(&input));
    EXPECT_FALSE(SpaceSeparator::Create(nullptr));
    // None of the three refusals may leave a half-made element in the document.
    EXPECT_EQ(m_Document->GetAllElements().size(), count);
}
