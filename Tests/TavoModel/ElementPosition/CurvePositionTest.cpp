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
    const auto set = [&](const IParameterDefinition* definition, double value) {
        const OwnerPtr<IParameter> parameter = parameters.GetParameterByUid(definition->GetUid());
        parameter->SetValueAsDouble(value);
        return parameters.SetParameter(parameter.get(), nullptr);
    };
    const auto get = [&](const IParameterDefinition* definition) { return parameters.GetParameterByUid(definition->GetUid())->GetValueAsDouble(); };

    EXPECT_TRUE(set(GetParamDef_OffsetParameter(), 250));
    EXPECT_NEAR(get(GetParamDef_StartOffsetParameter()), 250, 1e-6);
    EXPECT_NEAR(get(GetParamDef_EndOffsetParameter()), 450, 1e-6);
    ASSERT_EQ(recorder.Moves.size(), 1u);
    EXPECT_TRUE(IsNear(recorder.Moves[0], Vector3d(0, 0, -50)));
    EXPECT_TRUE(IsNear(recorder.Places[0], Vector3d(0, 0, 3300)));

    EXPECT_FALSE(set(GetParamDef_EndOffsetParameter(), 700));
    EXPECT_NEAR(get(GetParamDef_EndOffsetParameter()), 450, 1e-6);
    EXPECT_EQ(recorder.Moves.size(), 1u);
}
