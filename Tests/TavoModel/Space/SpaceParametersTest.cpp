/*
 * Checks how the parameters of a space are read, written, refused and grouped. The fixture builds
 * a room of walls with one space in it and keeps the parameters of the space's element. A test
 * writes a value by its definition, gets back the text of the refusal, and then asks the space
 * itself what has changed. Heights, offsets and levels depend on one another, so the order of the
 * writes matters within a test.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "Support/SpaceDocument.h"
#include "TavoModel/Space/SpaceParameters.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundModel/PlanPosition.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Each test gets a fresh fixture, so the space starts with a height of 3000, no top level and
    // no offset.
    class SpaceParametersTest : public testing::Test
    {
    protected:
        SpaceParametersTest()
        {
            // The space is created inside a change of the document, and its parameters can be
            // fetched only once it exists.
            m_Document.Change([&] { m_Space = Space::Create(m_Document.MakeInput(m_Document.AddRoom())); });
            m_Parameters = m_Space->GetElement()->GetElementParameters();
        }
        // The caller owns the returned parameter. A new value on it reaches the space through
        // SetParameter, as Write does.
        OwnerPtr<IParameter> Read(const IParameterDefinition* definition) const { return m_Parameters->GetParameterByUid(definition->GetUid()); }

        // The text of the refusal; empty when the value was taken.
        template <class Value>
        std::wstring Write(const IParameterDefinition* definition, const Value& value) const
        {
            // The setter is picked at compile time by the exact type of the value: 12 goes in as
            // an int, 2000.0 as a double. Text must be passed as a std::wstring, as a bare literal
            // would end up in the double branch and not compile.
            const OwnerPtr<IParameter> parameter = Read(definition);
            if constexpr (std::is_same_v<Value, ElementId>)
                parameter->SetValueAsElementId(value);
            else if constexpr (std::is_same_v<Value, std::wstring>)
                parameter->SetValueAsString(value);
            else if constexpr (std::is_same_v<Value, int>)
                parameter->SetValueAsInt(value);
            else
                parameter->SetValueAsDouble(value);
            std::wstring refusal;
            bool isWritten = false;
            m_Document.Change([&] { isWritten = m_Parameters->SetParameter(parameter.get(), &refusal); });
            // A refusal without a text becomes "refused", so an empty result can only mean that
            // the value was taken.
            return isWritten ? L"" : refusal.empty() ? L"refused" : refusal;
        }
        bool IsModifiable(const IParameterDefinition* definition) const
        {
            // The customizer asks for the id of a parameter, while definitions carry a uid, hence
            // the conversion.
            return m_Parameters->GetElementParametersCustomizer()->IsParameterModifiable(IParameterDefinitionLibrary::GetIdOfUid(definition->GetUid()));
        }

        const sample::SpaceDocument m_Document;
        Space* m_Space = nullptr;
        IElementParameters* m_Parameters = nullptr;
    };
} // namespace

TEST_F(SpaceParametersTest, CanBeEditedButForTheMeasures)
{
    EXPECT_EQ(Write(GetParamDef_SpaceNameParameter(), std::wstring(L"会议室")), L"");
    EXPECT_EQ(Write(GetParamDef_SpaceNumberParameter(), 12), L"");
    EXPECT_EQ(Write(GetParamDef_SpaceUseNameParameter(), std::wstring(L"办公")), L"");
    EXPECT_EQ(Write(GetParamDef_SpaceUseTypeParameter(), std::wstring(L"公共建筑")), L"");
    EXPECT_EQ(Write(GetParamDef_SpaceHeightParameter(), 2000.0), L"");
    EXPECT_EQ(Write(GetParamDef_BottomOffsetBuiltInParameter(), 500.0), L"");
    EXPECT_EQ(m_Space->GetSpaceName(), L"会议室");
    EXPECT_EQ(m_Space->GetSpaceNumber(), 12);
    EXPECT_EQ(m_Space->GetSpaceFunctionName(), L"办公");
    EXPECT_EQ(m_Space->GetSpaceFunctionTypeName(), L"公共建筑");
    EXPECT_EQ(m_Space->GetOffset(), 500);
    // The offset of 500 lifts the space without cutting its height: 4600 * 3600 * 2000 is the full
    // volume.
    EXPECT_NEAR(Read(GetParamDef_VolumeParameter())->GetValueAsDouble(), 4600.0 * 3600 * 2000, 1e3);
    EXPECT_NEAR(Read(GetParamDef_AreaParameter())->GetValueAsDouble(), 4600.0 * 3600, 1);
    EXPECT_EQ(Write(GetParamDef_AreaParameter(), 1.0), L"该参数不能修改");
    EXPECT_FALSE(IsModifiable(GetParamDef_AreaParameter()));
    EXPECT_TRUE(IsModifiable(GetParamDef_SpaceHeightParameter()));

    EXPECT_FALSE(IsModifiable(GetParamDef_ActualIlluminationParameter())); // only under the condition 1, and in no shaft
    EXPECT_EQ(Write(GetParamDef_ConditionTypeParameter(), 1), L"");
    EXPECT_TRUE(IsModifiable(GetParamDef_ActualIlluminationParameter()));
    // The flag is written as a double. It locks the illumination although the condition is still
    // 1, and locks the condition as well.
    EXPECT_EQ(Write(GetParamDef_IsShaftParameter(), 1.0), L"");
    EXPECT_FALSE(IsModifiable(GetParamDef_ActualIlluminationParameter()) || IsModifiable(GetParamDef_ConditionTypeParameter()));
}

TEST_F(SpaceParametersTest, WithoutHeightAreRefusedWithTheReason)
{
    // The texts state the limits: a height excludes both 0 and 1000000, while an offset may be
    // -1000000 but not 1000000.
    const std::wstring height = L"请输入(0, 1000000)内的高度值。\n点击确定后撤销修改。", range = L"请输入[-1000000, 1000000)内的偏移量。",
                       order = L"空间体高度值应为正，请重新设置偏移量参数。\n点击确定后撤销修改。";
    for (const double refused : {0.0, -5.0, 1000000.0, std::nan("")})
        EXPECT_EQ(Write(GetParamDef_SpaceHeightParameter(), refused), height);
    EXPECT_EQ(Write(GetParamDef_BottomOffsetBuiltInParameter(), 1000000.0), range);
    EXPECT_EQ(Write(GetParamDef_BottomOffsetBuiltInParameter(), std::nan("")), range);
    // A top offset is measured from a top level, and the space has none yet.
    EXPECT_EQ(Write(GetParamDef_TopOffsetBuiltInParameter(), -500.0), L"没有顶部关联平面，不能设置顶部偏移");

    ElementId levelId, wallId;
    m_Document.Change([&] {
        levelId = ruk::ILevel::Create(m_Document, L"2F", 4000)->GetElementId();
        wallId = m_Document.AddWall(0, 0, 1, 1)->GetElementId();
    });
    EXPECT_NE(Write(GetParamDef_ElementAssociatedLevelBuiltInParameter(), ElementId()), L"");
    EXPECT_EQ(Write(GetParamDef_ElementAssociatedLevelBuiltInParameter(), wallId), L"必须提供底部关联平面");
    EXPECT_NE(Write(GetParamDef_TopAssociatedLevelBuiltInParameter(), wallId), L"");
    // None of the refused writes left a trace: the level and the height are those from the start.
    EXPECT_EQ(m_Space->GetPositionTwoAssociatedPlanes()->GetAssociatedPlaneId(), m_Document.Level->GetElementId());
    EXPECT_EQ(m_Space->GetHeight(), 3000);

    // From here the height follows from the levels: 4000 for the top less 0 for the bottom.
    EXPECT_EQ(Write(GetParamDef_TopAssociatedLevelBuiltInParameter(), levelId), L"");
    // Each of these three writes would bring floor and ceiling together: both on the level at
    // 4000, the floor raised by 4000, or the ceiling lowered by 4000.
    EXPECT_EQ(Write(GetParamDef_ElementAssociatedLevelBuiltInParameter(), levelId), order);
    EXPECT_EQ(Write(GetParamDef_BottomOffsetBuiltInParameter(), 4000.0), order);
    EXPECT_EQ(Write(GetParamDef_TopOffsetBuiltInParameter(), -4000.0), order);
    EXPECT_EQ(Write(GetParamDef_SpaceHeightParameter(), 1000.0), L""); // leaves an offset of -3000
    // Taking the top level away keeps the height reached last and doesn't return to the 3000 from
    // the start.
    EXPECT_EQ(Write(GetParamDef_TopAssociatedLevelBuiltInParameter(), ElementId()), L"");
    EXPECT_EQ(m_Space->GetHeight(), 1000);
}

TEST_F(SpaceParametersTest, HaveTheirPlacesInEightGroups)
{
    // Runs the override on the given groups and returns what it makes of them; the single empty
    // group in the result is only a start.
    const auto adjust = [&](std::vector<ParameterGroup> groups) {
        std::vector<ParameterGroup> adjusted(1);
        m_Parameters->GetParameterGroupOverride()->AdjustParameterGroup(groups, adjusted);
        return adjusted;
    };
    std::vector<size_t> placeCounts;
    for (const ParameterGroup& group : adjust({}))
        placeCounts.push_back(group.second.size());
    // Without any parameters the groups still come with all their places, so these counts describe
    // the layout itself.
    EXPECT_EQ(placeCounts, (std::vector<size_t>{5, 12, 7, 8, 5, 2, 13, 11}));

    std::vector<ParameterGroup> all(1);
    all[0].second = m_Parameters->GetAllParameters();
    all[0].second.insert(all[0].second.begin(), nullptr); // stops nothing
    // This parameter is made by hand and has no document, so it doesn't come from the space.
    all[0].second.push_back(IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, GetParamDef_WinterHumidityLoadFParameter()->GetUid(),
                                                        ParameterProcessType::Type3));
    const std::vector<ParameterGroup> shown = adjust(std::move(all));
    EXPECT_EQ(shown[0].first, L"定位信息");
    EXPECT_EQ(shown[0].second[0]->GetValueAsDouble(), 3000);
    // The places are filled now: the first group has no gap left, and the null put in front was
    // not passed on to it.
    EXPECT_TRUE(std::ranges::all_of(shown[0].second, [](const auto& parameter) { return parameter != nullptr; }));
    EXPECT_EQ(shown[2].second[0]->GetParameterDefinitionUid(), GetParamDef_AreaParameter()->GetUid());
    // One more than the 11 places counted above, so a group can grow beyond its places.
    EXPECT_EQ(shown[7].second.size(), 12u);
}
