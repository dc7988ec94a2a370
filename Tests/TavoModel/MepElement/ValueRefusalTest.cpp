#include "TavoModel/MepElement/ValueRefusal.h"

#include <variant>

#include "Support/DeviceNetwork.h"
#include "TavoModelInterface/ICableTrayType.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IModelSpace.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;

TEST(ValueRefusalTest, PanelsSayWhyTheyRefuseAValue)
{
    sample::DeviceNetwork network;
    const Pipe* const pipe = network.AddPipe({0, 0, 0}, {1000, 0, 0});
    const Pipe* const riser = network.AddPipe({0, 3000, 0}, {0, 3000, 1000});
    const IElement* const valve = network.AddDevice(host::Device::Valve, {0, 1000, 0})->GetElement();
    const IElement* const elbow = network.AddFitting(FittingPartType::Elbow, {0, 2000, 0})->GetElement();
    ElementId trayTypeId, textTypeId, regionId, insulationId;
    network.Change([&] {
        trayTypeId = ICableTrayType::Create({network, L"Channel", {}, CableTrayShape::Channel})->GetElementId();
        textTypeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(network, true);
        ModelSpaceInput region;
        region.Document = network;
        region.PtList = {{0, 0}, {9000, 0}, {9000, 9000}};
        region.Height = 3000;
        regionId = IModelSpace::Create(region)->GetElementId();
        insulationId = IPipeInsulation::Create({network, pipe->GetElementId(), {}, 30, TavoCategoryUniIdentities::BICU_PIPE_INSULATION, {}})->GetElementId();
    });

    const struct
    {
        ElementId Id;
        const IParameterDefinition* Definition;
        std::variant<double, ElementId> Value;
        const wchar_t* Reason;
    } cases[] = {
        {pipe->GetElementId(), GetParamDef_DiameterListParameter(), 0.0, L"直径不能小于0"},
        {pipe->GetElementId(), GetParamDef_CenterHeightParameter(), 1e30, L"高度超出允许范围"},
        {pipe->GetElementId(), GetParamDef_ReferenceLevelParameter(), trayTypeId, L"参照标高不正确"},
        {riser->GetElementId(), GetParamDef_SlopeParameter(), 1.0, L"竖直管线不能设置坡度"},
        {valve->GetElementId(), GetParamDef_ReferenceLevelParameter(), ElementId(), L"参照标高不正确"},
        {elbow->GetElementId(), GetParamDef_CenterHeightParameter(), 1e30, L"高度超出允许范围"},
        {insulationId, GetParamDef_InsulationThicknessParameter(), -1.0, L"绝热层厚度不能小于0.0mm!"},
        {trayTypeId, GetParamDef_TeeCableTrayTypeParameter(), network.LevelId, L"管接头类型不正确"},
        {textTypeId, GetParamDef_TavoTextStyleBuiltInParameter(), network.LevelId, L"文字样式不正确"},
        {regionId, GetParamDef_ReferenceLevelParameter(), textTypeId, L"参照标高不正确"},
        {regionId, GetParamDef_OffsetParameter(), -1.0, L"高度不能小于0"},
    };
    for (const auto& [id, definition, value, reason] : cases)
    {
        SCOPED_TRACE(ToUtf8(definition->GetName()) + ": " + ToUtf8(reason));
        IElementParameters& panel = *network->GetElement(id)->GetElementParameters();
        const auto read = [&] { return panel.GetParameterByUid(definition->GetUid()); };
        const OwnerPtr<IParameter> typed = read(), former = read();
        ASSERT_TRUE(typed);
        std::holds_alternative<double>(value) ? typed->SetValueAsDouble(std::get<double>(value)) : typed->SetValueAsElementId(std::get<ElementId>(value));
        std::wstring error;
        network.Change([&] { EXPECT_FALSE(panel.SetParameter(typed.get(), &error)); });
        EXPECT_EQ(error, reason);
        EXPECT_EQ(read()->GetValueAsDouble(), former->GetValueAsDouble());
        EXPECT_EQ(read()->GetValueAsElementId(), former->GetValueAsElementId());
    }
}
