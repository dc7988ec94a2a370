/*
 * Checks the position of an element that follows a single line or arc and is measured from a level
 * by a start and an end offset. Each test creates its elements through the fixture, above a level
 * at 3000, then changes the level, an offset, a grip, the whole position or the geometry and reads
 * the points back in world coordinates. A MoveRecorder shows which changes are announced as moves,
 * and what the place was at that time. Refused changes must leave the points as they were.
 */
#include "TavoModel/ElementPosition/MepPositionCurve3d.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/MoveRecorder.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundFoundation/Debug.h"
#include "ZundModel/Copying.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using sample::SmallCurve;

namespace
{
    class CurvePosition : public testing::Test
    {
    protected:
        IElement* Create(const Vector3d& start, const Vector3d& end)
        {
            return SmallCurve::Create(m_Document, m_pLevel->GetElementId(), start, end)->GetElement();
        }
        // Makes a straight pipe first, only to have an element, and then gives it a position with
        // the curve. The curve is passed at its height in the world: an arc given at 3000 is read
        // back at 3000.
        IElement* Create(OwnerPtr<ICurve3d> curve)
        {
            IElement* const element = Create(Vector3d(), Vector3d(1000, 0, 0));
            tavo::MepElementPositionUtils::CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(element, m_pLevel->GetElementId(),
                                                                                                                 std::move(curve));
            return element;
        }
        static Vector3d GetPoint(const IElement* element, int index) { return element->GetElementPosition()->GetPointByIndex(index); }

        ProjectDocument m_Document;
        ruk::ILevel* const m_pLevel = ruk::ILevel::Create(m_Document, L"2F", 3000);
    };
} // namespace

TEST_F(CurvePosition, FollowsItsLevelAndStaysWhenTheLevelIsDeleted)
{
    const IElement* const pipe = Create(Vector3d(0, 0, 3300), Vector3d(1000, 0, 3500));
    // The offsets of 300 and 500 stay and the level goes up by 1000, so the ends come to 4300 and
    // 4500. Deleting the level afterwards must not drop the pipe back.
    m_pLevel->SetElevation(4000);
    EXPECT_TRUE(IsNear(GetPoint(pipe, 0), Vector3d(0, 0, 4300)));
    EXPECT_TRUE(IsNear(GetPoint(pipe, 1), Vector3d(1000, 0, 4500)));
    m_Document->DeleteElement(m_pLevel->GetElementId());
    EXPECT_TRUE(IsNear(GetPoint(pipe, 0), Vector3d(0, 0, 4300)));
}

TEST_F(CurvePosition, TheOffsetLiftsTheWholeCurveAndIsAnnouncedBefore)
{
    IElement* const pipe = Create(Vector3d(0, 0, 3300), Vector3d(1000, 0, 3500));
    MoveRecorder recorder(m_Document);
    IElementParameters& parameters = *pipe->GetElementParameters();
    // Writes the value into a parameter object first; it reaches the pipe only through
    // SetParameter, whose result tells whether it was accepted.
    const auto set = [&](const IParameterDefinition* definition, double value) {
        const OwnerPtr<IParameter> parameter = parameters.GetParameterByUid(definition->GetUid());
        parameter->SetValueAsDouble(value);
        return parameters.SetParameter(parameter.get(), nullptr);
    };
    const auto get = [&](const IParameterDefinition* definition) { return parameters.GetParameterByUid(definition->GetUid())->GetValueAsDouble(); };

    // The start offset goes from 300 to 250, and the end goes down by the same 50, from 500 to
    // 450. The slope remains.
    EXPECT_TRUE(set(GetParamDef_OffsetParameter(), 250));
    EXPECT_NEAR(get(GetParamDef_StartOffsetParameter()), 250, 1e-6);
    EXPECT_NEAR(get(GetParamDef_EndOffsetParameter()), 450, 1e-6);
    ASSERT_EQ(recorder.Moves.size(), 1u);
    EXPECT_TRUE(IsNear(recorder.Moves[0], Vector3d(0, 0, -50)));
    // The recorded place is still the old 3300 although the move is already known, so the
    // announcement comes before the change.
    EXPECT_TRUE(IsNear(recorder.Places[0], Vector3d(0, 0, 3300)));

    // The end offset can't be set on its own: the value stays at 450 and no second move is
    // announced.
    EXPECT_FALSE(set(GetParamDef_EndOffsetParameter(), 700));
    EXPECT_NEAR(get(GetParamDef_EndOffsetParameter()), 450, 1e-6);
    EXPECT_EQ(recorder.Moves.size(), 1u);
}

TEST_F(CurvePosition, ADraggedEndLandsOnThePointAndTheOtherStays)
{
    const Vector3d start(0, 0, 3000);
    const Vector3d ends[] = {{1000, 0, 3000}, {0, 0, 4000}, {1000, 500, 3300}};
    const Vector3d others[] = {{1500, 0, 0}, {400, 300, 200}};
    for (const Vector3d& end : ends)
        for (int dragged = 0; dragged < 2; ++dragged)
        {
            const Vector3d fixed = dragged == 0 ? end : start;
            // Lies beyond the fixed end, so the line turns round. With the start dragged and the
            // end at X 1000 this is 1000 + 1000 * 0.7 = 1700.
            const Vector3d past = fixed + (fixed - (dragged == 0 ? start : end)) * 0.7; // the other way round
            for (const Vector3d& point : {past, fixed + others[0], fixed + others[1]})
            {
                // A new pipe for each point, so no drag starts from the result of another.
                IElement* const pipe = Create(start, end);
                EXPECT_TRUE(pipe->GetElementPosition()->SetPointByIndex(dragged, point));
                EXPECT_TRUE(IsNear(GetPoint(pipe, dragged), point));
                EXPECT_TRUE(IsNear(GetPoint(pipe, 1 - dragged), fixed));
            }
        }

    IElement* const pipe = Create(start, ends[0]);
    // Dragging one end onto the other would leave no line, so it is refused and the start stays.
    EXPECT_FALSE(pipe->GetElementPosition()->SetPointByIndex(0, ends[0]));
    EXPECT_TRUE(IsNear(GetPoint(pipe, 0), start));
}

TEST_F(CurvePosition, DrawingOutTheStartKeepsTheCountAlongTheLine)
{
    IElement* const pipe = Create(Vector3d(0, 0, 3000), Vector3d(1000, 0, 3000));
    // Parameter 0 must stay at the old start. The 200 added before it get negative parameters, so
    // the interval now begins at -200 and whatever is measured along the line keeps its value. The
    // curve itself is local, hence 0 and not 3000 for its height.
    pipe->GetElementPosition()->SetPointByIndex(0, Vector3d(-200, 0, 3000));
    const auto* const curve = ObjectCast<ICurve3d>(pipe->GetElementPosition()->GetPositionGeometry()->GetGeometry());
    EXPECT_TRUE(IsNear(curve->GetPointByParameter(0), Vector3d()));
    EXPECT_NEAR(curve->GetInterval().GetMin(), -200, 1e-6);
}

TEST_F(CurvePosition, AnArcStaysOnItsCircle)
{
    // A quarter of a circle with radius 1000 around the Z axis; middle is its point at 45 degrees.
    const Vector3d x(1000, 0, 3000), y(0, 1000, 3000), middle(1000 * std::sqrt(0.5), 1000 * std::sqrt(0.5), 3000);
    const auto drag = [&](int index, const Vector3d& point) {
        IElement* const bend = Create(IArc3d::Create(x, y, middle));
        EXPECT_TRUE(bend->GetElementPosition()->SetPointByIndex(index, point));
        return bend;
    };
    // The point is off the circle and is drawn onto it, at -1000. The arc is then half a circle,
    // whose middle is at y.
    const IElement* bend = drag(1, Vector3d(-2000, 0, 3000));
    EXPECT_TRUE(IsNear(GetPoint(bend, 0), x));
    EXPECT_TRUE(IsNear(GetPoint(bend, 1), Vector3d(-1000, 0, 3000)));
    EXPECT_TRUE(IsNear(GetPoint(bend, 2), y));
    // Doubling takes the point off the circle and also up to 6000; both are corrected, and the
    // start lands at 45 degrees.
    bend = drag(0, middle * 2);
    EXPECT_TRUE(IsNear(GetPoint(bend, 0), middle));
    EXPECT_TRUE(IsNear(GetPoint(bend, 1), y));
    // The middle grip turns the arc round its circle: the middle goes from 45 to 90 degrees, and
    // the start follows from 0 to 45.
    bend = drag(2, y);
    EXPECT_TRUE(IsNear(GetPoint(bend, 0), middle));
    EXPECT_TRUE(IsNear(GetPoint(bend, 2), y));
    IElement* const closed = Create(IArc3d::Create(x, y, middle));
    EXPECT_FALSE(closed->GetElementPosition()->SetPointByIndex(1, x)) << "its ends would meet";
    EXPECT_TRUE(IsNear(GetPoint(closed, 1), y));
}

TEST_F(CurvePosition, OnlyAMoveWithoutATurnIsAnnounced)
{
    IElement* const pipe = Create(Vector3d(0, 0, 3000), Vector3d(1000, 0, 3000));
    IElementPosition& position = *pipe->GetElementPosition();
    MoveRecorder recorder(m_Document);
    // A move by nothing, a transform that changes nothing and values that are no numbers are all
    // refused, and none may reach the recorder.
    EXPECT_FALSE(position.Translate(Vector3d()));
    EXPECT_FALSE(position.Transform(Matrix4d()));
    EXPECT_FALSE(position.Transform(Matrix4d::MakeTranslate(Vector3d(NAN, 0, 0))));
    EXPECT_FALSE(position.GetPositionAssociatedPlane()->SetBasePlaneOffset(NAN));
    // A turn succeeds and moves the pipe's end but is not announced, since it can't be described
    // by one vector.
    EXPECT_TRUE(position.Transform(Matrix4d::MakeRotate(Vector3d(), Vector3d::UnitZ, Constants::MATH_PI_2)));
    EXPECT_TRUE(recorder.Moves.empty());
    EXPECT_TRUE(IsNear(GetPoint(pipe, 1), Vector3d(0, 1000, 3000)));

    EXPECT_TRUE(position.Translate(Vector3d(100, 0, 50)));
    ASSERT_EQ(recorder.Moves.size(), 1u);
    EXPECT_TRUE(IsNear(recorder.Moves[0], Vector3d(100, 0, 50)));
    // The start as it was before the move; the turn about the origin had left it in place.
    EXPECT_TRUE(IsNear(recorder.Places[0], Vector3d(0, 0, 3000)));
    EXPECT_TRUE(IsNear(GetPoint(pipe, 0), Vector3d(100, 0, 3050)));
}

TEST_F(CurvePosition, TheFrameRunsFromStartToEndWithItsZUpwards)
{
    // Compares the three axes and the origin, which must be the start point. Z is expected as X
    // cross Y, so the frame has to be right-handed.
    const auto expectFrame = [](const IElement* element, const Vector3d& x, const Vector3d& y) {
        const Matrix4d matrix = element->GetElementPosition()->ComputeLocalToWorldCoordinateSystemTransformMatrix();
        EXPECT_TRUE(IsNear(matrix.GetX(), x));
        EXPECT_TRUE(IsNear(matrix.GetY(), y));
        EXPECT_TRUE(IsNear(matrix.GetZ(), x.Cross(y)));
        EXPECT_TRUE(IsNear(matrix.GetTranslation(), GetPoint(element, 0)));
    };
    expectFrame(Create(Vector3d(0, 0, 3000), Vector3d(0, 500, 3000)), Vector3d::UnitY, Vector3d::NegaUnitX);
    // 300 along and 400 up make a length of 500, hence 0.6 and 0.8. Y stays horizontal, and Z
    // becomes (-0.8, 0, 0.6), which still points upwards.
    expectFrame(Create(Vector3d(0, 0, 3000), Vector3d(300, 0, 3400)), Vector3d(0.6, 0, 0.8), Vector3d::UnitY);
    // Straight up there is no upward Z left, so Y is fixed to the world's Y instead.
    expectFrame(Create(Vector3d(0, 0, 3000), Vector3d(0, 0, 3500)), Vector3d::UnitZ, Vector3d::UnitY);
    // The frame of an arc follows its chord from start to end, so both ways round have to give the
    // same axes.
    for (const double side : {1.0, -1.0}) // counter-clockwise and clockwise
        expectFrame(Create(IArc3d::Create(Vector3d(0, 0, 3000), Vector3d(200, 0, 3000), Vector3d(100, 100 * side, 3000))), Vector3d::UnitX, Vector3d::UnitY);
}

TEST_F(CurvePosition, RefusesLengthsThatNoCurveMayHave)
{
    IElement* const pipe = Create(Vector3d(0, 0, 3000), Vector3d(1000, 0, 3000));
    IPositionGeometry& geometry = *pipe->GetElementPosition()->GetPositionGeometry();
    // Clears earlier warnings, so that the first one in the list is that of the next call.
    DebugMessageMgr::GetDebugMessageMgr()->ClearDebugWarns();
    EXPECT_FALSE(geometry.SetGeometry(ILine3d::Create(Vector3d(), Vector3d(0.9, 0, 0)).get()));
    // The whole text is compared, with the length and both limits in it: 0.9 is below 1. The next
    // length is above the upper limit of 1e7, while exactly 1 is accepted at the end.
    EXPECT_EQ(DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns().front().Message, L"当前Curve的长度 0.900000 容许值(1.000000, 10000000.000000)");
    EXPECT_FALSE(geometry.SetGeometry(ILine3d::Create(Vector3d(), Vector3d(1.01e7, 0, 0)).get()));
    EXPECT_TRUE(IsNear(GetPoint(pipe, 1), Vector3d(1000, 0, 3000)));
    EXPECT_TRUE(geometry.SetGeometry(ILine3d::Create(Vector3d(), Vector3d(1, 0, 0)).get()));
}

TEST_F(CurvePosition, SurvivesUndoCopyingSavingAndOpening)
{
    IElement* const pipe = Create(Vector3d(0, 0, 3300), Vector3d(1000, 0, 3300));
    {
        // Dragging the end and lifting the pipe from 300 to 500 share one transaction, so a single
        // undo has to take back both.
        const auto transaction = IUserTransaction::Create(m_Document, L"move", false);
        pipe->GetElementPosition()->GetPositionGeometry()->SetPointByIndex(1, Vector3d(2000, 0, 3300));
        pipe->GetElementPosition()->GetPositionAssociatedPlane()->SetBasePlaneOffset(500);
        transaction->Commit();
    }
    UndoRedoUtils::Undo(m_Document);
    EXPECT_TRUE(IsNear(GetPoint(pipe, 1), Vector3d(1000, 0, 3300)));
    UndoRedoUtils::Redo(m_Document);
    EXPECT_TRUE(IsNear(GetPoint(pipe, 1), Vector3d(2000, 0, 3500)));

    const std::map<ElementId, ElementId> copies = ICopyOperator::Get()->CopyElements(m_Document, {pipe->GetElementId()}, ElementId(), Vector3d(0, 700, 0));
    const IElement* const copy = m_Document->GetElement(copies.at(pipe->GetElementId()));
    // The copy is moved by 700 in Y and keeps the offset, while the original stays.
    EXPECT_TRUE(IsNear(GetPoint(copy, 1), Vector3d(2000, 700, 3500)));
    EXPECT_TRUE(IsNear(GetPoint(pipe, 1), Vector3d(2000, 0, 3500)));

    const ProjectDocument opened(ProjectDocument::SaveAndOpen(m_Document));
    // Raising the level in the opened document shows that the pipe is still tied to it: 4000 plus
    // the saved offset of 500 gives 4500. Both are found by the ids they had before saving.
    ruk::LevelUtils::GetLevelById(opened, m_pLevel->GetElementId())->SetElevation(4000);
    EXPECT_TRUE(IsNear(GetPoint(opened->GetElement(pipe->GetElementId()), 1), Vector3d(2000, 0, 4500)));
}
