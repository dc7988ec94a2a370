/*
 * Places single fittings and reads their parts back: connectors, parameters, panel groups, grips,
 * calculators and type data. The tests share a fixture whose network is new for each of them, and
 * edits to it go through Change. For the order of connectors, a family is built from a list of
 * definitions, a fitting is made of it, and each connector is traced to its place in that list.
 * Most other tests take a ready fitting, read a component, edit it and read it again. The last one
 * makes creations fail and counts the elements.
 */
#include "TavoModel/PipingFitting/MepFittingComponents.h"

#include <gtest/gtest.h>

#include "QoFamilyService/MepConnectorData.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IMepCalculatorController.h"
#include "TavoModelInterface/ParameterDefinitions.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Of length one; the places of connectors are these directions times 10.
    constexpr Vector3d East(1, 0, 0), West(-1, 0, 0), North(0, 1, 0), South(0, -1, 0);

    class MepFittingComponentsTest : public testing::Test
    {
    protected:
        // One connector as the family defines it. Linked is a place in the same list, and -1 or a
        // place outside of it links to none. By default a connector is neither main nor linked and
        // belongs to a pipe.
        struct Definition
        {
            Vector3d Direction;
            bool IsMain = false;
            int Linked = -1;
            // Gives data in plan, which takes up a place in the list but yields no connector of
            // the fitting.
            bool IsInPlan = false;
        };
        // The places in the family that the fitting's connectors come from, in the order of their ids.
        std::vector<int> GetConnectorOrder(const std::vector<Definition>& connectors)
        {
            FamilyDefinition family;
            family.Name = L"Odd";
            family.HasMirrorSign = false;
            // Captures by value, so the function stored with the family has its own copy of the
            // definitions and does not depend on the caller's list.
            family.CreateConnectors = [=](const IInstance&) -> OwnerPtr<IParameterValueStorage> {
                auto datas = IMEPConnectorCustomDatas::Create();
                for (int i = 0; const Definition& connector : connectors)
                {
                    OwnerPtr<IMepConnectorData> data;
                    if (connector.IsInPlan)
                        data = IMepConnectorData2d::Create();
                    else
                        data = IPipeConnectorData::Create();
                    // Counted for data in plan as well, so the id equals the place in the list.
                    // That is what lets GetConnectionDataId below be read as a place.
                    data->SetConnectorId(i++);
                    data->SetCoordinate(Coordinate3d(connector.Direction * 10, connector.Direction));
                    data->SetIsPrimary(connector.IsMain);
                    data->SetLinkedNumber(connector.Linked);
                    datas->AddData(std::move(data));
                }
                return datas;
            };
            // Each call registers under the same name again, so the orders expected of several
            // calls in one test come out only if the latest definition is used.
            FamilyLibrary::Register(L"Odd", std::move(family));
            PipeFittingInput input;
            input.Document = m_Network;
            input.AssociatedPlaneId = m_Network.LevelId;
            IPipeFitting* fitting = nullptr;
            m_Network.Change([&] {
                IInstanceType* const type = FamilyLibrary::Load(m_Network, L"Odd")->GetInstanceTypes().front();
                // The loaded type is made a type of pipe fittings before a fitting is created from
                // it.
                IPipeFittingType::Create(type);
                input.InstanceTypeId = type->GetElementId();
                fitting = IPipeFitting::Create(input);
            });
            std::vector<int> order;
            for (const auto& connector : fitting->GetConnectorManager()->GetConnectors())
            {
                // The fitting's own ids run from 0 without gaps, even where a definition in plan
                // was passed over.
                EXPECT_EQ(connector->GetConnectorId(), static_cast<int>(order.size()));
                order.push_back(connector->GetConnectionDataId());
                // Checks that the id of the data and the geometry come from the same definition:
                // place 2 pointing west must give a connector at (-10, 0, 0).
                EXPECT_TRUE(IsNear(connector->GetCoordinate().GetOrigin(), connectors[static_cast<size_t>(order.back())].Direction * 10));
            }
            return order;
        }

        sample::PipeNetwork m_Network;
    };
} // namespace

TEST_F(MepFittingComponentsTest, EveryConnectorOfTheFamilyIsMadeTheMainOneFirst)
{
    const auto order = [&](const std::vector<Definition>& connectors) { return GetConnectorOrder(connectors); };
    using Order = std::vector<int>;
    // The main connector becomes 0 and the one linked to it 1, whatever their places in the
    // family; the rest follow by angle.
    EXPECT_EQ(order({{North}, {East, true, 0}}), (Order{1, 0}));
    // West is main and east, at place 3, is linked, so they lead although south comes sooner by
    // angle. South is 90 degrees counter-clockwise from west and north 270, hence 1 before 0.
    EXPECT_EQ(order({{North}, {South}, {West, true, 3}, {East}}), (Order{2, 3, 1, 0})) << "counter-clockwise from the west";
    // Place 0 gives no connector but is still counted: the link to 2 means east, not west.
    EXPECT_EQ(order({{North, false, -1, true}, {North}, {East}, {West, true, 2}}), (Order{3, 2, 1})) << "places in plan count as places";
    EXPECT_EQ(order({{North}, {South}, {West, true}}), (Order{2, 1, 0})) << "without a linked one";
    EXPECT_EQ(order({{North}, {South}, {West, true, 7}}), (Order{2, 1, 0})) << "linked to none of them";
    // North is marked as main too, but west comes later and wins. South is then second through the
    // link of west, and north is sorted with the rest.
    EXPECT_EQ(order({{North, true, 1}, {South}, {West, true, 1}}), (Order{2, 1, 0})) << "the last of two main ones counts";
    EXPECT_EQ(order({{North}, {South}}), (Order{1, 0})) << "without a main one";
    // Place 4 is a hair short of west and would come last, at nearly 360 degrees, if angles were
    // compared exactly. Within the tolerance it counts as west and comes first of the rest. Places
    // 2 and 3 both count as south and keep their order, though 2 is slightly further round.
    EXPECT_EQ(order({{West, true, 1}, {East}, {Vector3d(1e-6, -1, 0)}, {South}, {Vector3d(-1, 1e-6, 0)}}), (Order{0, 1, 4, 2, 3}))
        << "those of one direction stay as they are in the family";
}

TEST_F(MepFittingComponentsTest, ParametersTellOfSizesHeightAndSystem)
{
    IPipeFitting* const elbow = m_Network.AddFitting(FittingPartType::Elbow, {0, 0, 700});
    IElementParameters& parameters = *elbow->GetElement()->GetElementParameters();
    const auto read = [&](const IParameterDefinition* definition) { return parameters.GetParameterByUid(definition->GetUid()); };
    // One size for each of the two connectors, joined into one text.
    EXPECT_EQ(read(GetParamDef_SizeParameter())->GetValueAsString(), L"100Φ - 100Φ");
    EXPECT_EQ(read(GetParamDef_CenterHeightParameter())->GetValueAsDouble(), 700);
    // Without a system the parameter still exists and shows a text for it, whereas the material
    // below is an empty string.
    EXPECT_EQ(read(GetParamDef_SystemTypeParameter())->GetValueAsString(), L"未定义");
    EXPECT_EQ(read(GetParamDef_MaterialParameter())->GetValueAsString(), L"");
    EXPECT_EQ(read(GetParamDef_InsulationThicknessParameter())->GetValueAsDouble(), 0);
    EXPECT_EQ(read(GetParamDef_InsulationTypeParameter())->GetValueAsString(), L"未定义");

    // Reads the parameter afresh, lets the caller set a value on it and hands it back in a
    // transaction. The result is the answer of SetParameter, so a refused value can be told from a
    // failed commit.
    const auto write = [&](const IParameterDefinition* definition, auto set) {
        const OwnerPtr<IParameter> parameter = read(definition);
        set(*parameter);
        bool isWritten = false;
        m_Network.Change([&] { isWritten = parameters.SetParameter(parameter.get()); });
        return isWritten;
    };
    // The height is not merely stored: writing 300 brings the fitting down from 700 and leaves x
    // and y alone.
    EXPECT_TRUE(write(GetParamDef_CenterHeightParameter(), [](IParameter& value) { value.SetValueAsDouble(300); }));
    EXPECT_TRUE(IsNear(elbow->GetElement()->GetElementPosition()->GetPointByIndex(0), {0, 0, 300}));
    // The text of sizes is derived from the connectors, so it cannot be written. The customizer
    // below has to agree, as it says beforehand what may be modified.
    EXPECT_FALSE(write(GetParamDef_SizeParameter(), [](IParameter& value) { value.SetValueAsString(L"32"); }));

    const IElementParametersCustomizer& customizer = *parameters.GetElementParametersCustomizer();
    const auto isModifiable = [&](const IParameterDefinition* definition) {
        // The customizer asks for ids while the definitions are known by uid, hence the lookup.
        return customizer.IsParameterModifiable(IParameterDefinitionLibrary::GetIdOfUid(definition->GetUid()));
    };
    EXPECT_TRUE(isModifiable(GetParamDef_CenterHeightParameter()));
    EXPECT_FALSE(isModifiable(GetParamDef_SizeParameter()));
    EXPECT_FALSE(isModifiable(GetParamDef_InsideDiameterParameter()));
    // The same customizer is asked again, so its answer must depend on the present state of the
    // element: excluded, even the height is locked.
    elbow->GetElement()->GetBasicInformation()->SetIsExcluded(true);
    EXPECT_FALSE(isModifiable(GetParamDef_CenterHeightParameter()));
}

TEST_F(MepFittingComponentsTest, ThePanelShowsAllSizesInOneGroupAndNoOffsets)
{
    IPipeFitting* const transition = m_Network.AddFitting(FittingPartType::Transition, {});
    const IElementParameters& parameters = *transition->GetElement()->GetElementParameters();
    // The size parameter belongs to the family, so its uid is found through the section of a
    // connector and not through a fixed definition.
    const UniIdentity radius = GetConnector(transition, 0)->GetSectionData()->GetDiameterOrRadiusBindingParameterUid();
    // Sizes and offsets are spread over several groups on purpose: a size in the second and the
    // fourth, an offset in the second and the third.
    std::vector<ParameterGroup> groups(4);
    const auto fill = [&](size_t index, const wchar_t* name, const std::vector<UniIdentity>& uids) {
        groups[index].first = name;
        for (const UniIdentity& uid : uids)
            groups[index].second.push_back(parameters.GetParameterByUid(uid));
    };
    fill(0, L"基本属性", {GetParamDef_MaterialParameter()->GetUid()});
    fill(1, L"系统", {GetParamDef_SystemTypeParameter()->GetUid(), radius, GetParamDef_OffsetWidthParameter()->GetUid()});
    fill(2, L"偏移", {GetParamDef_OffsetHeightParameter()->GetUid()});
    fill(3, L"标识信息", {GetParamDef_TransitionLengthParameter()->GetUid(), GetParamDef_SystemNameParameter()->GetUid()});

    std::vector<ParameterGroup> shown;
    // Sizes are gathered into a group of their own, offsets and the material are dropped, and
    // groups left empty go with them. So the first and third groups vanish, the second keeps the
    // system type, the fourth the system name, and with the new one three remain.
    parameters.GetParameterGroupOverride()->AdjustParameterGroup(groups, shown);
    const auto describe = [&](size_t index) {
        std::wstring text = shown.at(index).first;
        for (const auto& parameter : shown.at(index).second)
            text += L" " + parameter->GetName();
        return text;
    };
    // Ends the test before the groups are indexed; the order of the three is checked as well as
    // their contents.
    ASSERT_EQ(shown.size(), 3u);
    EXPECT_EQ(describe(0), L"标识信息 " + GetParamDef_SystemNameParameter()->GetName());
    EXPECT_EQ(describe(1), L"尺寸标注 " + IParameterDefinition::Find(radius)->GetName() + L" " + GetParamDef_TransitionLengthParameter()->GetName());
    EXPECT_EQ(describe(2), L"系统 " + GetParamDef_SystemTypeParameter()->GetName());
}

TEST_F(MepFittingComponentsTest, DraggingAGripMovesTheWholeFitting)
{
    IPipeFitting* const tee = m_Network.AddFitting(FittingPartType::Tee, {1000, 0, 0});
    IElementPositionPoints& grips = *tee->GetElement()->GetElementPositionPoints();
    ASSERT_EQ(grips.GetControlPointCount(), 3);
    // Held by value, so that they keep the places from before the drag.
    const Vector3d run = grips.GetControlPoint(0);
    const Vector3d branch = grips.GetControlPoint(2);
    // The three parts of the move differ, so a mixed-up axis would show. Grip 0 must shift by the
    // same amount, since the fitting keeps its shape.
    m_Network.Change([&] { grips.SetControlPoint(2, branch + Vector3d(5, 6, 7)); });
    EXPECT_TRUE(IsNear(grips.GetControlPoint(2), branch + Vector3d(5, 6, 7)));
    EXPECT_TRUE(IsNear(grips.GetControlPoint(0), run + Vector3d(5, 6, 7)));
    // The grips are 0 to 2; an index past the last gives the zero vector.
    EXPECT_TRUE(IsNear(grips.GetControlPoint(3), {}));
}

TEST_F(MepFittingComponentsTest, AFittingFollowsOnlyWhileItIsConnectedAndItsCalculatorsAreOn)
{
    IPipeFitting* const transition = m_Network.AddFitting(FittingPartType::Transition, {});
    // Collects the calculators anew on each call, so connections and modes changed in between show
    // at once.
    const auto getNames = [&] {
        ICalculatorCollection calculators;
        transition->GetCalculators(&calculators);
        std::vector<std::wstring> names;
        for (const auto& calculator : calculators.GetCalculators())
            names.push_back(calculator->GetCalculatorName());
        return names;
    };
    EXPECT_TRUE(getNames().empty());
    Pipe* const pipe = m_Network.AddPipe({-2000, 0, 0}, {-50, 0, 0});
    // One connected end is enough to bring all three calculators; the other end of the transition
    // stays free.
    m_Network.Change([&] { GetConnector(transition, 0)->ConnectTo(GetConnector(pipe, 1)); });
    EXPECT_EQ(getNames(), (std::vector<std::wstring>{L"TransitionFittingShouldUpdateDriveParameterLaterCalculator",
                                                     L"TransitionFittingDriveParameterCalculator", L"TransitionFittingTransformMatrixCalculator"}));
    IMepCalculatorController* const controller = IMepCalculatorController::Get(m_Network);
    // Modes 1 and 3 turn the calculators off, 2 and 0 leave them on. The order alternates, so each
    // step has to take effect and none can pass by keeping the former state.
    for (const auto& [mode, count] : {std::pair(1, 0), std::pair(2, 3), std::pair(3, 0), std::pair(0, 3)})
    {
        controller->SetMode(mode);
        EXPECT_EQ(getNames().size(), static_cast<size_t>(count)) << mode;
    }
}

TEST_F(MepFittingComponentsTest, ATypeKnowsItsShapeAndItsFamilysParameters)
{
    IPipeFitting* const cross = m_Network.AddFitting(FittingPartType::Cross, {});
    auto* const type = ObjectCast<IPipeFittingType>(cross->GetMepFittingType());
    // The cast gives null for a type of another kind, so the test stops here before using it.
    ASSERT_TRUE(type);
    EXPECT_EQ(type->GetPartType(), FittingPartType::Cross);
    m_Network.Change([&] {
        EXPECT_TRUE(type->SetCrossMethod(2));
        EXPECT_TRUE(type->SetKCoefficient(0.25));
    });
    EXPECT_EQ(type->GetCrossMethod(), 2);
    EXPECT_EQ(type->GetKCoefficient(), 0.25);

    // A default definition brings neither a part type nor the parameters behind the two setters.
    // The getters then answer NotSet and -1, and the setter reports false instead of adding a
    // parameter.
    FamilyLibrary::Register(L"Plain", FamilyDefinition());
    IPipeFittingType* const plain = IPipeFittingType::Create(FamilyLibrary::Load(m_Network, L"Plain")->GetInstanceTypes().front());
    EXPECT_EQ(plain->GetPartType(), FittingPartType::NotSet);
    EXPECT_EQ(plain->GetCrossMethod(), -1);
    EXPECT_FALSE(plain->SetKCoefficient(1));
}

TEST_F(MepFittingComponentsTest, ACreationThatFailsLeavesNothingBehind)
{
    // Compared as a difference, since the network already holds elements of its own before any
    // fitting is tried.
    const size_t count = m_Network->GetAllElements().size();
    PipeFittingInput input;
    // The input is filled step by step, so each call fails for another reason: no document, then
    // no type, then a valid input but no view.
    EXPECT_FALSE(IPipeFitting::Create(input));
    input.Document = m_Network;
    EXPECT_FALSE(IPipeFitting::Create(input));
    input.InstanceTypeId = m_Network.FittingTypes.at(FittingPartType::Cap);
    EXPECT_FALSE(IPipeFitting::CreateViewPipeFitting(input, ElementId()));
    EXPECT_EQ(m_Network->GetAllElements().size(), count);
}
