/*
 * Checks how annotation texts in a plan follow the pipe that hosts them: where they stand, which
 * system code they show, which style they take and when they vanish or are copied. The fixture
 * sets up a plan, a system and a text type; the tests then add pipes and texts, change the
 * document in transactions and compare anchor and direction with worked coordinates. Texts are
 * mostly held by id and looked up again after a change, since deletion, undo or reopening can end
 * the life of an object. Sizes are in paper units, so distances in the model depend on the view
 * scale.
 */
#include <filesystem>

#include "Support/Near.h"
#include "Support/PipeDocument.h"
#include "TavoModel/Pipe/CoilPipe.h"
#include "TavoModelInterface/AnnotationTextUtil.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "TavoModelInterface/TavoTransformContext.h"
#include "VynModelBase/TextStyle.h"
#include "ZundDatabase/NdbText.h"
#include "ZundFoundation/Text.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    // A plan at 1:100 of a storey with pipes in a system of the code "J".
    class AnnotationTextTest : public testing::Test, protected sample::PipeDocument
    {
    protected:
        AnnotationTextTest()
        {
            // The plan already exists here, because member initializers run before the
            // constructor's body.
            Change([this] {
                m_SystemId = AddSystem(L"J");
                m_TypeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(*this, true);
            });
        }

        IDocument& GetDocument() { return **this; }

        // Opens no transaction itself, so it has to be called inside Change.
        ElementId AddSystem(const std::wstring& code)
        {
            MepSystemTypeInput type;
            type.Document = *this;
            type.Name = code;
            type.SystemCode = code;
            type.SystemClassification = MEPSystemClassification::WaterSupply;
            MepSystemInput system;
            system.Document = *this;
            system.SystemTypeId = IPipingSystemType::Create(type)->GetElementId();
            IPipingSystem* const created = IPipingSystem::Create(system);
            // The member pipe lies at y = -90000, far from the pipes that the tests lay near the
            // origin.
            created->Add(Pipe::Create(MakeInput({0, -90000, 0}, {1000, -90000, 0}))->GetConnectorManager()->GetConnectorById(0)); // else it goes again
            return created->GetElementId();
        }

        // Makes its own transaction for the system, so it is called outside Change, unlike
        // AddSystem.
        ElementId AddPipeInSystem(const Vector3d& start, const Vector3d& end)
        {
            Pipe* const pipe = AddPipe(start, end);
            Change([&] { pipe->SetMepSystemId(m_SystemId); });
            return pipe->GetElementId();
        }

        // The "?" is a placeholder: a text whose host is in a system must replace it with the
        // system's code. The area of 10 by 3.5 is in paper units, which at 1:100 is 1000 by 350 in
        // the model.
        MepAnnotationTextInput MakeTextInput(const ElementId& hostId, const Vector3d& position) const
        {
            MepAnnotationTextInput input;
            input.Document = *this;
            input.ModelViewId = m_pPlan->GetElementId();
            input.CadStyleString = L"?";
            input.HostElementId = hostId;
            input.TypeId = m_TypeId;
            input.CategoryUid = TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES;
            input.TextAreaHeight = 3.5;
            input.TextAreaWidth = 10;
            input.WidthFactor = 0.7;
            input.Position = position;
            return input;
        }

        // Returns null when the creation is refused, which the tests of bad input rely on.
        IMepAnnotationText* AddText(const ElementId& hostId, const Vector3d& position)
        {
            IMepAnnotationText* text = nullptr;
            Change([&] { text = IMepAnnotationText::Create(MakeTextInput(hostId, position)); });
            return text;
        }

        IMepAnnotationText* GetText(const ElementId& id) { return AnnotationTextUtil::GetAnnotationText(GetDocument().GetElement(id)); }

        IElementTransformationComponent& GetMover(const ElementId& id) { return *GetDocument().GetElement(id)->GetTransformationComponent(); }

        void Move(const std::set<ElementId>& ids, const Vector3d& move)
        {
            Change([&] {
                // One context names everything that moves, so a text can find out whether its pipe
                // moves too and is not shifted twice.
                const auto context = IElementMoveContext::CreateElementMoveContext(*this, ids, move);
                for (const ElementId& id : ids)
                    GetMover(id).Translate(*context);
            });
        }

        void Transform(const std::set<ElementId>& ids, const Matrix4d& matrix)
        {
            Change([&] {
                // A matrix does not tell which elements are transformed together, so the ids are
                // put into the shared context first. They are cleared afterwards, or a later
                // transformation would still see this set.
                TavoTransformContext::Get().SetTransformElementIds(ids);
                for (const ElementId& id : ids)
                    GetMover(id).Transform(matrix);
                TavoTransformContext::Get().SetTransformElementIds({});
            });
        }

        IModelView* m_pPlan = AddPlan();
        ElementId m_SystemId;
        ElementId m_TypeId;
    };

    testing::AssertionResult Stands(const IMepAnnotationText* text, const Vector3d& anchor, const Vector3d& direction)
    {
        // The anchor is compared first, and its failure is returned as it is, so the message shows
        // whether the place or the direction was wrong.
        const auto isThere = IsNear(text->GetAnchorPosition(), anchor, 1e-3);
        return isThere ? IsNear(text->GetDirection(), direction) : isThere;
    }
} // namespace

TEST_F(AnnotationTextTest, LiesAlongPipesReadableAndInThePlanOfItsView)
{
    const Vector3d x = Vector3d::UnitX, y = Vector3d::UnitY;
    const struct
    {
        // The distance from the pipe's axis is 157.5 at 1:100, measured to the left of the reading
        // direction: above a pipe along x, and at x = 1000 - 157.5 = 842.5 for one along y.
        // Swapping start and end changes nothing, so the text is never upside down. The height
        // becomes 0, that of the plan, although the pipes lie at 2800.
        Vector3d Start, End, Anchor, Direction;
    } cases[]{
        {{0, 0, 2800}, {4000, 0, 2800}, {1000, 157.5, 0}, x},      {{4000, 0, 2800}, {0, 0, 2800}, {1000, 157.5, 0}, x},
        {{1000, -500, 2800}, {1000, 900, 2800}, {842.5, 0, 0}, y}, {{1000, 900, 2800}, {1000, -500, 2800}, {842.5, 0, 0}, y},
        {{1000, 0, 2800}, {1000, 0, 0}, {1000, 40, 0}, x},    // a riser: where it was put
        {{2000, 0, 2800}, {4000, 0, 2800}, {1000, 40, 0}, x}, // beyond the pipe's end: likewise
    };
    for (const auto& each : cases)
    {
        // An expected y of 40 marks the cases where the text cannot lie along the pipe. These are
        // put at y = 40, off the axis, so that staying there can be told from being drawn to the
        // pipe.
        const IMepAnnotationText* const text = AddText(AddPipeInSystem(each.Start, each.End), {1000, each.Anchor.GetY() == 40 ? 40.0 : 0.0, 2800});
        ASSERT_NE(text, nullptr);
        EXPECT_TRUE(Stands(text, each.Anchor, each.Direction));
        EXPECT_EQ(text->GetCadStyleString(), L"J");
    }
    EXPECT_TRUE(Stands(AddText(ElementId(), {70, 80, 900}), {70, 80, 0}, x));
    // A scale of zero must not be divided by. It counts as 1:1, which leaves the bare paper
    // distance of 1.575.
    m_pPlan->SetViewScale(0.0);
    EXPECT_TRUE(Stands(AddText(AddPipeInSystem({0, 0, 0}, {4000, 0, 0}), {1000, 0, 0}), {1000, 1.575, 0}, x));
}

TEST_F(AnnotationTextTest, RefusedCreationsLeaveNothing)
{
    // Counted before the attempts, so that an element left behind by a refused creation would show
    // up.
    const size_t count = GetDocument().GetAllElements().size();
    MepAnnotationTextInput input = MakeTextInput(ElementId(77777), {});
    EXPECT_EQ(AddText(ElementId(77777), {}), nullptr);
    input = MakeTextInput({}, {});
    input.CadStyleString.clear();
    EXPECT_EQ(IMepAnnotationText::Create(input), nullptr);
    input = MakeTextInput({}, {});
    // A level is an element that exists, but not a view.
    input.ModelViewId = LevelId;
    EXPECT_EQ(IMepAnnotationText::Create(input), nullptr);
    // NaN has to be caught at creation, as no later place could be worked out from it.
    EXPECT_EQ(IMepAnnotationText::Create(MakeTextInput({}, {std::nan(""), 0, 0})), nullptr);
    EXPECT_EQ(GetDocument().GetAllElements().size(), count);
    IMepAnnotationText* const text = AddText({}, {});
    EXPECT_FALSE(text->SetHostElementId(text->GetOwnerElementId())); // on itself
}

TEST_F(AnnotationTextTest, KeepsItsPlaceAlongAPipeThatMoves)
{
    const ElementId pipeId = AddPipeInSystem({0, 0, 2800}, {4000, 0, 2800});
    const ElementId textId = AddText(pipeId, {1000, 0, 0})->GetOwnerElementId();
    Move({pipeId}, {100, 200, 0});
    EXPECT_TRUE(Stands(GetText(textId), {1100, 357.5, 0}, Vector3d::UnitX));
    // The pipe now runs from x = 100 to 8100. The text was a quarter along it, at 1100, and keeps
    // the quarter, not the distance: 100 + 8000 / 4 = 2100.
    Change([&] { GetPipe(pipeId)->SetEndPoint({8100, 200, 2800}); });
    EXPECT_TRUE(Stands(GetText(textId), {2100, 357.5, 0}, Vector3d::UnitX));
    Change([&] { ruk::LevelUtils::GetLevelById(*this, LevelId)->SetElevation(3000); });
    EXPECT_TRUE(Stands(GetText(textId), {2100, 357.5, 3000}, Vector3d::UnitX));
    // At 1:50 the distance is halved to 78.75, so y is 200 + 78.75.
    Change([&] { m_pPlan->SetViewScale(0.02); });
    EXPECT_TRUE(Stands(GetText(textId), {2100, 278.75, 3000}, Vector3d::UnitX));
    // Takes back the scale, the elevation and the new end point, in that order; the move before
    // them stays.
    UndoRedoUtils::Undo(*this);
    UndoRedoUtils::Undo(*this);
    UndoRedoUtils::Undo(*this);
    EXPECT_TRUE(Stands(GetText(textId), {1100, 357.5, 0}, Vector3d::UnitX));
    EXPECT_TRUE(IsNear(GetPipe(pipeId)->GetEndPoint(), {4100, 200, 2800}));
}

TEST_F(AnnotationTextTest, StandsBesideAPipeThatIsLaidDownAgain)
{
    const ElementId pipeId = AddPipeInSystem({0, 0, 0}, {4000, 0, 0});
    const ElementId textId = AddText(pipeId, {1000, 0, 0})->GetOwnerElementId();
    // Standing upright, the pipe has no length in the plan, so there is no place along it to keep.
    // Laid down again along y, it has the text beside its start, at y = 0, and not at the former
    // quarter, y = 1000.
    Change([&] { GetPipe(pipeId)->SetEndPoint({0, 0, 3000}); });
    Change([&] { GetPipe(pipeId)->SetEndPoint({0, 4000, 0}); });
    EXPECT_TRUE(Stands(GetText(textId), {-157.5, 0, 0}, Vector3d::UnitY));
}

TEST_F(AnnotationTextTest, StaysWhereItWasDraggedWhileItsPipeStays)
{
    const ElementId pipeId = AddPipeInSystem({0, 0, 2800}, {4000, 0, 2800});
    const ElementId textId = AddText(pipeId, {1000, 0, 0})->GetOwnerElementId();
    // The drag gives x = 1000 + 300 and y = 157.5 + 600; the 900 upwards is dropped.
    Move({textId}, {300, 600, 900});
    EXPECT_TRUE(Stands(GetText(textId), {1300, 757.5, 0}, Vector3d::UnitX)) << "in its plan";
    // These changes touch the pipe and the plan but not the pipe's course, so they must not pull
    // the text back to the pipe.
    Change([&] { GetPipe(pipeId)->SetDiameter(32); });
    Change([&] { m_pPlan->SetDetailLevel(m_pPlan->GetDetailLevel() + 1); });
    EXPECT_TRUE(Stands(GetText(textId), {1300, 757.5, 0}, Vector3d::UnitX));
    // Once the pipe itself moves, the text returns to its usual distance, y = 100 + 157.5. Its
    // place along the pipe, x = 1300, is kept from the drag.
    Move({pipeId}, {0, 100, 0});
    EXPECT_TRUE(Stands(GetText(textId), {1300, 257.5, 0}, Vector3d::UnitX));
}

TEST_F(AnnotationTextTest, GoesWithItsView)
{
    const ElementId textId = AddText(AddPipeInSystem({0, 0, 0}, {4000, 0, 0}), {1000, 0, 0})->GetOwnerElementId();
    Change([&] { GetDocument().DeleteElement(m_pPlan->GetElementId()); });
    EXPECT_EQ(GetDocument().GetElement(textId), nullptr);
}

TEST_F(AnnotationTextTest, TransformedTogetherPipeAndTextLookTheSame)
{
    const ElementId pipeId = AddPipeInSystem({0, 0, 0}, {4000, 0, 0});
    const ElementId textId = AddText(pipeId, {1000, 0, 0})->GetOwnerElementId();
    Move({pipeId, textId}, {0, 1000, 0});
    EXPECT_TRUE(Stands(GetText(textId), {1000, 1157.5, 0}, Vector3d::UnitX));
    // A quarter turn about (0, 1000) takes the offset (1000, 157.5) to (-157.5, 1000), hence the
    // anchor (-157.5, 2000).
    Transform({pipeId, textId}, Matrix4d::MakeRotate({0, 1000, 0}, Vector3d::UnitZ, Constants::MATH_PI_2));
    EXPECT_TRUE(Stands(GetText(textId), {-157.5, 2000, 0}, Vector3d::UnitY));
    // Mirrored at y = 1000, the pipe runs downwards and the anchor goes from y = 2000 to 0. The
    // text still reads upwards and stays on the same side, so it is not itself mirrored.
    Transform({pipeId, textId}, Matrix4d::MakeMirror({0, 1000, 0}, Vector3d::UnitY));
    EXPECT_TRUE(Stands(GetText(textId), {-157.5, 0, 0}, Vector3d::UnitY));
    Transform({textId}, Matrix4d::MakeRotate({-157.5, 0, 0}, Vector3d::UnitZ, 1)); // alone it turns
    EXPECT_TRUE(IsNear(GetText(textId)->GetDirection(), {-std::sin(1), std::cos(1), 0}));
}

TEST_F(AnnotationTextTest, ShowsTheCodeOfItsPipesSystem)
{
    const ElementId pipeId = AddPipeInSystem({0, 0, 0}, {4000, 0, 0});
    const IMepAnnotationText* const text = AddText(pipeId, {1000, 0, 0});
    // The code can change in three ways, tried in turn: the pipe gets another system, the system's
    // type gets another code, and the system gets another type. The text has to notice each of
    // them, though it is hosted by the pipe alone.
    Change([&] { GetPipe(pipeId)->SetMepSystemId(AddSystem(L"RH")); });
    EXPECT_EQ(text->GetCadStyleString(), L"RH");
    Change([&] {
        const auto* const system = TavoAndZundElementConverter::ToMepSystem(GetDocument().GetElement(GetPipe(pipeId)->GetMepSystemId()));
        // The system hands out its type as const, hence the cast.
        const_cast<IMepSystemType*>(system->GetSystemType())->SetSystemCode(L"RH2");
    });
    EXPECT_EQ(text->GetCadStyleString(), L"RH2");
    Change([&] {
        // The system made here serves just to obtain a second type with the code K.
        const ElementId otherTypeId = GetDocument().GetElement(AddSystem(L"K"))->GetBasicInformation()->GetTypeId();
        EXPECT_TRUE(TavoAndZundElementConverter::ToMepSystem(GetDocument().GetElement(GetPipe(pipeId)->GetMepSystemId()))->SetTypeId(otherTypeId));
    });
    EXPECT_EQ(text->GetCadStyleString(), L"K");
}

TEST_F(AnnotationTextTest, ShowsTheCodeOfItsCoilPipesSystem)
{
    CoilPipeInput input;
    input.Document = *this;
    input.TypeId = PipeTypeId;
    input.AssociatedPlaneId = LevelId;
    input.CategoryUid = TavoCategoryUniIdentities::BICU_COILPIPE_CURVE;
    input.EndPoint = {4000, 0, 0};
    input.Diameter = 20;
    CoilPipe* coilPipe = nullptr;
    Change([&] {
        coilPipe = CoilPipe::Create(input);
        // Set in the same transaction as the creation, before the text is added, so the text finds
        // the code at once.
        coilPipe->SetMepSystemId(m_SystemId);
    });
    const IMepAnnotationText* const text = AddText(coilPipe->GetElementId(), {1000, 0, 0});
    EXPECT_EQ(text->GetCadStyleString(), L"J");
    Change([&] {
        const auto* const system = TavoAndZundElementConverter::ToMepSystem(GetDocument().GetElement(m_SystemId));
        const_cast<IMepSystemType*>(system->GetSystemType())->SetSystemCode(L"J2");
    });
    EXPECT_EQ(text->GetCadStyleString(), L"J2");
}

TEST_F(AnnotationTextTest, ShowsInItsOwnPlanWhileItsPipeDoes)
{
    const ElementId pipeId = AddPipeInSystem({0, 0, 0}, {4000, 0, 0});
    const ElementId textId = AddText(pipeId, {1000, 0, 0})->GetOwnerElementId();
    // A text without a host serves as the control: hiding or deleting the pipe must not touch it.
    const ElementId freeId = AddText({}, {1000, 0, 0})->GetOwnerElementId();
    EXPECT_TRUE(m_pPlan->IsElementVisible(textId, false));
    EXPECT_FALSE(AddPlan()->IsElementVisible(textId, false));
    m_pPlan->SetElementVisibility(pipeId, false);
    EXPECT_FALSE(m_pPlan->IsElementVisible(textId, false));
    EXPECT_TRUE(m_pPlan->IsElementVisible(freeId, false));
    // Shown again first, so that the view range alone accounts for the text vanishing next. The
    // pipe at height 0 lies outside a range between 8000 and 9000.
    m_pPlan->SetElementVisibility(pipeId, true);
    m_pPlan->SetViewRange(9000, 8000);
    EXPECT_FALSE(m_pPlan->IsElementVisible(textId, false));
    Change([&] { GetDocument().DeleteElement(pipeId); });
    EXPECT_EQ(GetDocument().GetElement(textId), nullptr);
    EXPECT_NE(GetDocument().GetElement(freeId), nullptr);
}

TEST_F(AnnotationTextTest, GripsResizeItsArea)
{
    IMepAnnotationText* const text = AddText({}, {0, 0, 0}); // 1000 × 350
    IElementPositionPoints* const grips = text->GetOwnerElement()->GetElementPositionPoints();
    EXPECT_EQ(grips->GetControlPointCount(), 8);
    // The anchor is the upper left corner. Grips 0 and 1 are the middles of the left and right
    // sides, 4 to 7 the corners; 2 and 3 are expected at the origin.
    const Vector3d places[]{{0, -175, 0}, {1000, -175, 0}, {}, {}, {0, -350, 0}, {0, 0, 0}, {1000, 0, 0}, {1000, -350, 0}};
    for (int i = 0; i < 8; ++i)
        EXPECT_TRUE(IsNear(grips->GetControlPoint(i), places[i])) << i;
    // A side grip follows x alone, so the 900 is ignored. The right side stays at 1000, and the
    // width becomes 1500 in the model, 15 on paper.
    grips->SetControlPoint(0, {-500, 900, 0});
    EXPECT_TRUE(IsNear(grips->GetControlPoint(1), {1000, -175, 0}));
    EXPECT_NEAR(text->GetTextAreaWidth(), 15, 1e-6);
    // The corner opposite grip 5 is grip 7, which has to stay put even when the drag goes beyond
    // it; the size stops at 3.5 instead of turning negative.
    grips->SetControlPoint(5, {3000, -5000, 0}); // past the fixed corner: as small as its content
    EXPECT_TRUE(IsNear(grips->GetControlPoint(7), {1000, -350, 0}));
    EXPECT_NEAR(text->GetTextAreaWidth(), 3.5, 1e-6);
    EXPECT_NEAR(text->GetTextAreaHeight(), 3.5, 1e-6);
    // Grip 2 does not resize, so the width stays as it was.
    grips->SetControlPoint(2, {9, 9, 9});
    EXPECT_NEAR(text->GetTextAreaWidth(), 3.5, 1e-6);
}

TEST_F(AnnotationTextTest, TakesTheStyleOfItsType)
{
    const IMepAnnotationText* const text = AddText({}, {});
    ElementId otherTypeId;
    Change([&] { otherTypeId = IMepAnnotationTextType::Create({*this, L"Other"})->GetElementId(); });
    const IMepAnnotationText* const other = AddText({}, {});
    // Moves one text to the second type, so that later changes to the first type's style can be
    // seen not to reach it.
    Change([&] { other->GetOwnerElement()->GetBasicInformation()->SetTypeId(otherTypeId); });
    EXPECT_EQ(text->GetCharHeight(), 3.5);
    EXPECT_EQ(text->GetWidthFactor(), 0.7);

    ruk::TextStyle* large = nullptr;
    Change([&] {
        large = ruk::TextStyleManager::Get(*this)->CreateTextStyle(L"Large");
        large->SetCharHeight(7);
    });
    IElement* const type = GetDocument().GetElement(m_TypeId);
    OwnerPtr<IParameter> parameter;
    const auto choose = [&](const ElementId& id) {
        // Takes the type's parameter, changes the value and hands it back; the result tells
        // whether the type accepted the id.
        parameter = TavoAndZundElementConverter::ToMepAnnotationTextType(type)->GetNativeParameter(
            IParameterDefinitionLibrary::GetIdOfUid(GetParamDef_TavoTextStyleBuiltInParameter()->GetUid()));
        parameter->SetValueAsElementId(id);
        return TavoAndZundElementConverter::ToMepAnnotationTextType(type)->SetNativeParameter(parameter.get(), nullptr);
    };
    Change([&] {
        EXPECT_TRUE(choose(large->GetOwnerElementId()));
        // A level is not a text style. The refusal must leave the style chosen just before, which
        // the height of 7 below confirms.
        EXPECT_FALSE(choose(LevelId));
    });
    EXPECT_EQ(text->GetCharHeight(), 7);
    EXPECT_EQ(other->GetCharHeight(), 3.5);
    // The type refers to the style instead of copying it, so a change to the style shows in the
    // text at once.
    Change([&] {
        large->SetCharHeight(5);
        large->SetBold(true);
    });
    EXPECT_EQ(text->GetCharHeight(), 5);
    EXPECT_TRUE(text->IsBold());
    EXPECT_FALSE(other->IsBold());

    const ElementId textId = text->GetOwnerElementId();
    // Deleting a style must not take along the texts that use it; they fall back to the default
    // height of 3.5.
    Change([&] { GetDocument().DeleteElement(large->GetOwnerElementId()); });
    ASSERT_NE(GetText(textId), nullptr);
    EXPECT_EQ(GetText(textId)->GetCharHeight(), 3.5) << "in the default style";

    const std::wstring font = GetText(textId)->GetFontFileName();
    EXPECT_FALSE(font.empty());
    // Removes the last style, after which a new text still has to get the same font as before.
    Change([&] { GetDocument().DeleteElement(ruk::TextStyleManager::Get(*this)->GetTextStyles().front()->GetOwnerElementId()); });
    EXPECT_TRUE(ruk::TextStyleManager::Get(*this)->GetTextStyles().empty());
    EXPECT_EQ(AddText({}, {})->GetFontFileName(), font) << "without any style, too";
}

TEST_F(AnnotationTextTest, ItsPanelFramesAndWrapsIt)
{
    IMepAnnotationText* const text = AddText({}, {});
    const auto set = [&](const IParameterDefinition* definition, auto value) {
        IElementParameters* const panel = text->GetOwnerElement()->GetElementParameters();
        const OwnerPtr<IParameter> parameter = panel->GetParameterByUid(definition->GetUid());
        // The type of the argument picks the setter, so callers have to write true, 1 or 1.5
        // according to the kind of parameter; an integer for the gap would take the wrong branch.
        if constexpr (std::is_same_v<decltype(value), bool>)
            parameter->SetValueAsBool(value);
        else if constexpr (std::is_same_v<decltype(value), int>)
            parameter->SetValueAsInt(value);
        else
            parameter->SetValueAsDouble(value);
        return panel->SetParameter(parameter.get());
    };
    // The count before the frame is turned on is the base: the frame adds four nodes to the
    // drawing.
    const int count = text->GetAnnotationTextGrep()->GetChildrenCount();
    EXPECT_TRUE(set(GetParamDef_TavoTextFrameVisibleBuiltInParameter(), true));
    EXPECT_EQ(text->GetAnnotationTextGrep()->GetChildrenCount(), count + 4);
    EXPECT_TRUE(set(GetParamDef_TavoTextFitTypeBuiltInParameter(), 1));
    EXPECT_TRUE(text->IsAutoWrap());
    EXPECT_TRUE(set(GetParamDef_TavoTextFrameGapBuiltInParameter(), 1.5));
    // A negative gap is refused and must leave the 1.5, as the margin read below shows.
    EXPECT_FALSE(set(GetParamDef_TavoTextFrameGapBuiltInParameter(), -1.0));
    double margin = 0;
    EXPECT_TRUE(AnnotationTextUtil::GetTextFrameMargin(text, margin));
    EXPECT_EQ(margin, 1.5);
}

TEST_F(AnnotationTextTest, TypesBelongToTheirDocument)
{
    // The document already has a type, so both values of the flag must give that one and not a
    // second.
    EXPECT_EQ(IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(*this, false), m_TypeId);
    sample::PipeDocument other;
    const ElementId id = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(other, false);
    // Looked up in the other document, because an id means something only within its own document.
    EXPECT_NE(TavoAndZundElementConverter::ToMepAnnotationTextType(other->GetElement(id)), nullptr);
    EXPECT_EQ(IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(*this, true), m_TypeId);
    EXPECT_FALSE(IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(nullptr, true).IsValid());
}

TEST_F(AnnotationTextTest, CopiesBelongToTheCopiedPipe)
{
    const ElementId pipeId = AddPipeInSystem({0, 0, 0}, {4000, 0, 0});
    const ElementId textId = AddText(pipeId, {1000, 0, 0})->GetOwnerElementId();
    std::map<ElementId, ElementId> copies;
    // The result maps each source id to that of its copy, so textId has to be among the ids passed
    // in.
    const auto copy = [&](const std::vector<ElementId>& ids, const ElementId& viewId, const Vector3d& move) {
        Change([&] { copies = ICopyOperator::Get()->CopyElements(*this, ids, viewId, move); });
        return GetText(copies.at(textId));
    };
    // Copied along with its pipe, the text is hosted by the new pipe, not by the original.
    const IMepAnnotationText* text = copy({pipeId, textId}, {}, {0, 1000, 0});
    EXPECT_EQ(text->GetHostElementId(), copies.at(pipeId));
    EXPECT_TRUE(Stands(text, {1000, 1157.5, 0}, Vector3d::UnitX));
    // Copied alone, it keeps the original pipe as its host and moves 500 along it.
    text = copy({textId}, {}, {500, 0, 0});
    EXPECT_EQ(text->GetHostElementId(), pipeId);
    EXPECT_TRUE(Stands(text, {1500, 157.5, 0}, Vector3d::UnitX));

    // Dragged aside to y = 757.5, the text passes this distance on: a copy alone stays at 757.5,
    // and one made with the pipe, 1000 further, stands at 1757.5.
    Move({textId}, {0, 600, 0});
    EXPECT_TRUE(Stands(copy({textId}, {}, {500, 0, 0}), {1500, 757.5, 0}, Vector3d::UnitX)) << "as far aside as the original";
    EXPECT_TRUE(Stands(copy({pipeId, textId}, {}, {0, 1000, 0}), {1000, 1757.5, 0}, Vector3d::UnitX));

    IModelView* upper = nullptr;
    Change([&] {
        upper = IModelView::Create(*this, IModelView::PlanViewType, L"2F");
        // The upper plan has another scale and a work plane of its own at 3000, so a copy shows
        // whether it takes both from the new view.
        upper->SetViewScale(0.02);
        upper->SetWorkPlaneId(IWorkPlane::Create(*this, ruk::ILevel::Create(*this, L"2F", 3000)->GetElementId())->GetElementId());
    });
    // In another view the dragged distance is given up: the copy stands at the usual distance for
    // 1:50, which is 78.75, at the height of that view's plane.
    text = copy({textId}, upper->GetElementId(), {});
    EXPECT_EQ(text->GetWorkPlaneId(), upper->GetWorkPlaneId());
    EXPECT_TRUE(Stands(text, {1000, 78.75, 3000}, Vector3d::UnitX));
    // No view is named here. The text finds the upper plan through the move by 3000, which brings
    // it to that plan's storey.
    text = copy({pipeId, textId}, {}, {0, 0, 3000}); // to the upper storey
    EXPECT_EQ(text->GetModelViewId(), upper->GetElementId());
    EXPECT_TRUE(Stands(text, {1000, 78.75, 3000}, Vector3d::UnitX));
}

TEST_F(AnnotationTextTest, TextsOfJoinedPipesStay)
{
    const ElementId firstId = AddPipeInSystem({0, 0, 0}, {2000, 0, 0});
    const ElementId secondId = AddPipeInSystem({2000, 0, 0}, {4000, 0, 0});
    const ElementId textIds[]{AddText(firstId, {1000, 0, 0})->GetOwnerElementId(), AddText(secondId, {3500, 0, 0})->GetOwnerElementId()};
    Change([&] {
        IMepCurve* absorbed = GetPipe(secondId);
        // The second pipe is taken into the first, so its text needs a new host before the old one
        // goes, or it would be deleted with it. Its place is kept as a point, not as a fraction: x
        // = 3500 was three quarters of the second pipe but is seven eighths of the joined one.
        EXPECT_TRUE(TavoMepCurveUtils::Join(GetPipe(firstId), absorbed));
    });
    ASSERT_NE(GetText(textIds[1]), nullptr);
    EXPECT_TRUE(Stands(GetText(textIds[0]), {1000, 157.5, 0}, Vector3d::UnitX));
    EXPECT_TRUE(Stands(GetText(textIds[1]), {3500, 157.5, 0}, Vector3d::UnitX));
    EXPECT_EQ(GetText(textIds[1])->GetHostElementId(), firstId);
}

TEST_F(AnnotationTextTest, IsSavedAndFollowsItsPipeAgain)
{
    const ElementId pipeId = AddPipeInSystem({0, 0, 0}, {4000, 0, 0});
    const ElementId textId = AddText(pipeId, {1000, 0, 0})->GetOwnerElementId();
    const std::wstring path = FromUtf8((std::filesystem::temp_directory_path() / "texts.zund").string());
    ASSERT_TRUE(GetManager().SaveDocument(*this, path));
    const ProjectDocument opened(GetManager().OpenDocument(path, false));
    ASSERT_NE(opened->GetElement(textId), nullptr);
    // Change and GetText work on the fixture's document, so the opened one needs its own
    // transaction and lookup.
    const auto transaction = IUserTransaction::Create(opened, L"Move", false);
    opened->GetElement(pipeId)->GetTransformationComponent()->Translate(*IElementMoveContext::CreateElementMoveContext(opened, {pipeId}, {0, 50, 0}));
    transaction->Commit();
    const IMepAnnotationText* const text = AnnotationTextUtil::GetAnnotationText(opened->GetElement(textId));
    // The pipe moved by 50, so y = 157.5 + 50: the link between pipe and text was restored from
    // the file.
    EXPECT_TRUE(Stands(text, {1000, 207.5, 0}, Vector3d::UnitX));
    EXPECT_EQ(text->GetOwnerElement()->GetElementPositionPoints()->GetControlPointCount(), 8);
    std::filesystem::remove(ToUtf8(path));
}

TEST(AnnotationTextUpgradeTest, TextsOfTheFirstVersionKeepTheirStyle)
{
    NdbTextReader reader;
    // The class table binds the short name T to a class id and to version 1, so the record below
    // is loaded as an old one and upgraded.
    ASSERT_TRUE(reader.ReadClassTable(R"({"T":{"Id":"{B491FF3E-9F60-4F55-B7E5-C90417B4DACE}","Version":1}})"));
    const auto value = reader.Read(R"({"Class":"T","StyleElementId":12,"HostElementId":7})");
    ASSERT_TRUE(value);
    const OwnerPtr<NdbObject> text = NdbObjectUtils::Load(*value);
    ASSERT_NE(text, nullptr);
    // The first version stored the style on the text itself. The id has to remain readable after
    // loading, even without a document in which to look it up.
    EXPECT_EQ(ObjectCast<IMepAnnotationText>(text.get())->GetStyleElementIdDeprecate(), ElementId(12));
    EXPECT_EQ(ObjectCast<IMepAnnotationText>(text.get())->GetHostElementId(), ElementId(7));
}
