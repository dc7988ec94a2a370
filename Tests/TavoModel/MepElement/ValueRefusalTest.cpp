/*
 * Offers values that must be refused to the parameter panels of pipes, devices, types and other
 * elements, and checks the reason given. One change sets up the elements, and a table then lists
 * element, parameter, value and expected text. The loop turns each row into a typed parameter,
 * passes it to SetParameter and expects false, the exact text and an unchanged value. The rows
 * share their elements, which works because a refused value must leave no trace.
 */
#include "TavoModel/MepElement/ValueRefusal.h"

#include <array>
#include <variant>

#include "Support/DeviceNetwork.h"
#include "TavoModel/TavoGroup/TavoGroup.h"
#include "TavoModelInterface/ICableTrayType.h"
#include "TavoModelInterface/ICoilPipe.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IModelSpace.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/ISpaceSeparator.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/IWireType.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

TEST(ValueRefusalTest, PanelsSayWhyTheyRefuseAValue)
{
    sample::DeviceNetwork network;
    const Pipe* const pipe = network.AddPipe({0, 0, 0}, {1000, 0, 0});
    const Pipe* const riser = network.AddPipe({0, 3000, 0}, {0, 3000, 1000});
    const IElement* const valve = network.AddDevice(host::Device::Valve, {0, 1000, 0})->GetElement();
    const IElement* const elbow = network.AddFitting(FittingPartType::Elbow, {0, 2000, 0})->GetElement();
    // Declared outside the change, because the table below needs the ids after the lambda has
    // ended.
    ElementId trayTypeId, textTypeId, regionId, insulationId, coilPipeId, wireId, separatorId, groupId;
    network.Change([&] {
        trayTypeId = ICableTrayType::Create({network, L"Channel", {}, CableTrayShape::Channel})->GetElementId();
        textTypeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(network, true);
        ModelSpaceInput region;
        region.Document = network;
        region.PtList = {{0, 0}, {9000, 0}, {9000, 9000}};
        region.Height = 3000;
        regionId = IModelSpace::Create(region)->GetElementId();
        insulationId = IPipeInsulation::Create({network, pipe->GetElementId(), {}, 30, TavoCategoryUniIdentities::BICU_PIPE_INSULATION, {}})->GetElementId();

        CoilPipeInput coilPipe; // on a path in plan
        coilPipe.Document = network;
        coilPipe.TypeId = network.PipeTypeId;
        coilPipe.AssociatedPlaneId = network.LevelId;
        coilPipe.CategoryUid = TavoCategoryUniIdentities::BICU_COILPIPE_CURVE;
        coilPipe.PolyCurve = IPolyCurve::Create({{0, 5000}, {3000, 5000}, {3000, 6000}});
        coilPipe.Diameter = 20;
        coilPipeId = ICoilPipe::Create(coilPipe)->GetElementId();

        // This plan serves twice: the wire is drawn in it, and the group further down is created
        // with it.
        IModelView* const plan = IModelView::Create(network, IModelView::PlanViewType, L"1F");
        WireInput wire;
        wire.Document = network;
        wire.TypeId = IWireType::Create({network, L"Copper", 1, {}, {}})->GetElementId();
        wire.ViewId = plan->GetElementId();
        wire.VertexPoints = {{0, 7000, 0}, {3000, 7000, 0}};
        wireId = IWire::Create(wire)->GetElementId();

        SpaceSeparatorInput separator;
        separator.Document = network;
        separator.AssociatedPlaneId = network.LevelId;
        separator.Curve = ILine3d::Create({0, 8000, 0}, {3000, 8000, 0});
        separatorId = ISpaceSeparator::Create(&separator)->GetElementId();

        ElementId groupTypeId;
        // The riser becomes the one member of the group, while its own row in the table still goes
        // to the pipe itself.
        groupId = TavoGroup::Create(network, plan, L"", groupTypeId, {riser->GetElementId()}, L"", true)->GetElementId();
    });

    const struct
    {
        ElementId Id;
        const IParameterDefinition* Definition;
        // The order of these alternatives matters: the loop uses index() to choose the storage
        // type, 0 for a number, 1 for an id and 2 for a text. A new alternative needs an entry at
        // the same place in the array there.
        std::variant<double, ElementId, std::wstring> Value;
        // Compared with the error as a whole, so a change of the wording has to be made here too.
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
        {regionId, GetParamDef_OffsetParameter(), 1e30, L"尺寸超出允许范围"},
        {pipe->GetElementId(), GetParamDef_DiameterListParameter(), 1e30, L"尺寸超出允许范围"},
        {pipe->GetElementId(), GetParamDef_StartOffsetParameter(), 100.0, L"该参数不能修改"},
        {insulationId, GetParamDef_InsulationThicknessParameter(), 1e30, L"尺寸超出允许范围"},
        {coilPipeId, GetParamDef_BottomOffsetBuiltInParameter(), 1e30, L"高度超出允许范围"},
        {coilPipeId, GetParamDef_ElementAssociatedLevelBuiltInParameter(), trayTypeId, L"参照标高不正确"},
        {coilPipeId, GetParamDef_ElementAssociatedLevelBuiltInParameter(), ElementId(), L"参照标高不正确"},
        {wireId, GetParamDef_ConduitTypeListParameter(), trayTypeId, L"线管类型不正确"},
        {wireId, GetParamDef_ConduitSpecListParameter(), -5.0, L"直径不能小于0"},
        {separatorId, GetParamDef_LengthParameter(), 100.0, L"该参数不能修改"},
        {groupId, GetParamDef_OffsetParameter(), 1e30, L"高度超出允许范围"},
        {valve->GetElementId(), GetParamDef_OffsetParameter(), L"high", L"参数值无效"}, // a text isn't 0
    };
    for (const auto& [id, definition, value, reason] : cases)
    {
        // The rows run in one test, so a failure is labelled with the parameter and the reason.
        // Several rows share a reason or a parameter, but few share both.
        SCOPED_TRACE(ToUtf8(definition->GetName()) + ": " + ToUtf8(reason));
        IElementParameters& panel = *network->GetElement(id)->GetElementParameters();
        // Asks the panel anew at each call, so that the reading after the refusal comes from the
        // element and not from an object fetched earlier.
        const auto read = [&] { return panel.GetParameterByUid(definition->GetUid()); };
        const OwnerPtr<IParameter> former = read();
        // Ends the test if the element lacks the parameter, since former is dereferenced further
        // down.
        ASSERT_TRUE(former);
        using enum ParameterStorageType;
        // The storage type follows the value of the row and not that of the parameter, which lets
        // a text be offered for a number. Because of the using enum above, a bare ElementId names
        // the enumerator here, so the class has to be written as zund::ElementId below.
        const OwnerPtr<IParameter> typed =
            IParameter::CreateParameter(network, std::array{Double, ParameterStorageType::ElementId, Text}[value.index()], {}, definition->GetUid(), {});
        if (const auto* const number = std::get_if<double>(&value))
            typed->SetValueAsDouble(*number);
        else if (const auto* const text = std::get_if<std::wstring>(&value))
            typed->SetValueAsString(*text);
        else
            typed->SetValueAsElementId(std::get<zund::ElementId>(value));
        std::wstring error;
        // The refusal is expected inside the change, as it is the result of SetParameter that
        // counts and not whether the change is committed.
        network.Change([&] { EXPECT_FALSE(panel.SetParameter(typed.get(), &error)); });
        EXPECT_EQ(error, reason);
        // Number and id are both compared whatever kind of value was offered, which saves a
        // distinction by row.
        EXPECT_EQ(read()->GetValueAsDouble(), former->GetValueAsDouble());
        EXPECT_EQ(read()->GetValueAsElementId(), former->GetValueAsElementId());
    }
}
