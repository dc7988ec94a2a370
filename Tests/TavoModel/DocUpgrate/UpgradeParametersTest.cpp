/*
 * Checks what opening an old document does to the parameters on its types, devices, pipes, views
 * and families. All tests but one build elements in m_Network, give them outdated parameters, and
 * call OpenAsOld, which saves that document, makes the saved text look old and opens it as
 * m_Opened. The results are then read from m_Opened through Find and GetValue, which go by element
 * id because element pointers belong to the document they came from. The remaining test calls
 * ParameterHolder directly, without saving.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "Support/DeviceNetwork.h"
#include "TavoModel/DocUpgrate/ParameterHolder.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/DocumentSettings.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using Categories = TavoCategoryUniIdentities;
using Definition = const IParameterDefinition*;

namespace
{
    using Values = std::map<std::wstring, double>;

    // Holds two documents side by side: the one a test builds and the one that OpenAsOld makes
    // from it. An element pointer from the first stays usable as a key after opening, since Find
    // takes only its id.
    class UpgradeParametersTest : public testing::Test
    {
    protected:
        // A type of the category, and a device of it.
        std::pair<IElement*, IElement*> AddDevice(const UniIdentity& category, const wchar_t* family = L"Pump")
        {
            // Both pointers start as null and are filled inside the lambda, which captures the
            // pair by reference.
            std::pair<IElement*, IElement*> added;
            m_Network.Change([&] {
                IInstanceType* const type = FamilyLibrary::Load(m_Network, family)->GetInstanceTypes().front();
                IMepDeviceType::Create(type);
                // The category is written onto the type, so the default Pump family can stand in
                // for a chiller, a lamp or a switch. It is set before the device is placed, so
                // that the device is made from a type that already has it.
                type->GetBasicInformation()->SetCategoryUid(category);
                added = {type, m_Network->GetElement(host::PlaceDevice(m_Network, type->GetElementId(), m_Network.LevelId, {}))};
            });
            return added;
        }

        template <class Value>
        void Put(IElement* element, Definition definition, ParameterStorageType kind, const Value& value)
        {
            // ValuesOfAnotherKindAreRead expects this flag and this process type again after the
            // storage kind has changed, so altering them here means altering that test.
            const OwnerPtr<IParameter> parameter =
                IParameter::CreateParameter(m_Network, kind, {.Flag2 = true}, definition->GetUid(), ParameterProcessType::Type4);
            // Chosen at compile time from the type of the value: literals like L"2 kW" and wide
            // character pointers go in as strings, numbers as doubles. Integer and Boolean
            // parameters therefore also get their value through SetValueAsDouble, such as 3.0 for
            // an Integer.
            if constexpr (std::is_convertible_v<Value, std::wstring>)
                parameter->SetValueAsString(value);
            else
                parameter->SetValueAsDouble(value);
            m_Network.Change([&] { ASSERT_TRUE(element->GetElementParameters()->AddEmbeddedParameter(parameter.get(), true)); });
        }
        // Serves the calls that name no storage kind. Whole numbers such as 5 are converted to
        // double here.
        void Put(IElement* element, Definition definition, double value) { Put(element, definition, ParameterStorageType::Double, value); }

        // Deletes parameters the element must have: a deletion that fails is reported, so a wrong
        // setup is not mistaken for a result of the upgrade.
        void TakeAway(IElement* element, std::initializer_list<Definition> definitions)
        {
            m_Network.Change([&] {
                for (const Definition definition : definitions)
                    EXPECT_TRUE(element->GetElementParameters()->DeleteEmbeddedParameter(IParameterDefinitionLibrary::GetIdOfUid(definition->GetUid())));
            });
        }

        // The document as one that has had no step and knows no definition, opened.
        void OpenAsOld()
        {
            // With no step recorded as done, the saved document counts as one that still needs
            // them all. This has to come before saving, since the record is read from what was
            // saved.
            m_Network->GetSettings().GetUpgradeStepsHad().clear();
            // The process id keeps test processes that run at the same time from writing to the
            // same file.
            const std::filesystem::path path = std::filesystem::temp_directory_path() / ("old" + std::to_string(getpid()));
            ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(m_Network, FromUtf8(path.string())));
            std::ifstream file(path);
            std::string text{std::istreambuf_iterator<char>(file), {}};
            // The text is edited below, so a checksum made for the unedited text has to go. The
            // pattern takes the comma before it too, which keeps the remaining list well formed.
            text = std::regex_replace(text, std::regex(R"(,"Checksum":"[0-9a-f]*")"), "");
            // Points just behind the opening bracket. The erase runs up to the next closing
            // bracket, so "Definitions":[a,b] becomes "Definitions":[] and the key itself stays.
            const size_t start = text.find(R"("Definitions":[)") + std::string(R"("Definitions":[)").size();
            text.erase(start, text.find(']', start) - start);
            // The stream is a temporary, so it is flushed and closed at the end of this statement,
            // before the document is opened from the same path.
            std::ofstream(path) << text;
            m_Opened = std::make_unique<ProjectDocument>(ProjectDocument::GetManager().OpenDocument(FromUtf8(path.string()), false));
            // Comes before the assertion, which returns from here on failure and would leave the
            // file behind.
            std::filesystem::remove(path);
            ASSERT_TRUE(static_cast<IDocument*>(*m_Opened)) << ToUtf8(ProjectDocument::GetManager().GetLastError());
        }

        // The element may be one of m_Network, as its id is the same in the opened document. It
        // has to exist there; a missing parameter gives an empty pointer, which the tests use to
        // check that one is gone.
        OwnerPtr<IParameter> Find(const IElement* element, Definition definition) const
        {
            return (*m_Opened)->GetElement(element->GetElementId())->GetElementParameters()->GetParameterByUid(definition->GetUid());
        }
        double GetValue(const IElement* element, Definition definition) const
        {
            const OwnerPtr<IParameter> parameter = Find(element, definition);
            // NAN equals nothing and is near nothing, so a missing parameter fails a comparison
            // even where the expected value is 0.
            return parameter ? parameter->GetValueAsDouble() : NAN;
        }
        // Gives the names in sorted order, so two panels are equal whatever the order of their
        // parameters. Names that occur twice are kept twice, so a doubled parameter shows up as a
        // difference.
        static std::vector<std::wstring> GetPanel(const IElement& element)
        {
            std::vector<std::wstring> names;
            for (const OwnerPtr<IParameter>& parameter : element.GetElementParameters()->GetAllParameters())
                names.push_back(parameter->GetName());
            std::ranges::sort(names);
            return names;
        }

        sample::DeviceNetwork m_Network;
        // Empty until OpenAsOld has run, so Find and GetValue can't be called before it.
        std::unique_ptr<ProjectDocument> m_Opened;
    };
} // namespace

// Parameters that were taken away must come back on opening, and nothing beyond them. The pipe is
// measured against an untouched second pipe, the view against its own panel from before.
TEST_F(UpgradeParametersTest, PanelsAreThoseOfNewElements)
{
    IElement* const pipe = m_Network.AddPipe({}, {3000, 0, 0})->GetElement();
    IElement* const fresh = m_Network.AddPipe({0, 1000, 0}, {3000, 1000, 0})->GetElement();
    IElement* view = nullptr;
    m_Network.Change([&] { view = IModelView::Create(m_Network, IModelView::PlanViewType); });
    // Has to be read before TakeAway changes the view, as there is no second view to compare with.
    const std::vector<std::wstring> panelOfView = GetPanel(*view);
    TakeAway(pipe, {GetParamDef_FlowParameter(), GetParamDef_FlowVelocityParameter(), GetParamDef_SpecificFrictionParameter(), GetParamDef_RoughnessParameter(),
                    GetParamDef_FrictionFactorParameter(), GetParamDef_ReynoldsNumberParameter()});
    TakeAway(view, {GetParamDef_SpaceSeparationScheme(), GetParamDef_DisciplineModeParameter()});

    OpenAsOld();
    EXPECT_EQ(GetPanel(*(*m_Opened)->GetElement(pipe->GetElementId())), GetPanel(*fresh));
    EXPECT_EQ(GetPanel(*(*m_Opened)->GetElement(view->GetElementId())), panelOfView);
    // OpenAsOld emptied the saved list of definitions, so whatever the library knows now was put
    // there on opening.
    const IParameterDefinitionLibrary* const library = IParameterDefinitionLibrary::Get(*m_Opened);
// The table is included with this macro in force, so it yields one check for each of its rows. A
// row added to the table is checked without a change here.
#define TAVO_PARAMETER(Name, ...) EXPECT_EQ(library->GetParameterDefinition(GetParamDef_##Name()->GetUid()), GetParamDef_##Name()) << #Name;
#include "TavoModelInterface/ParameterTable.inc"
#undef TAVO_PARAMETER
}

// A stored number must keep its meaning when the unit it is stored in changes, so it is multiplied
// by a factor that depends on the parameter: 10 becomes 36 for a flow, 1.6 becomes 1600000 for the
// working pressure, and the surface area stays 5. The level counts as well: the pump's head goes
// from 20 to 196134.2 on the type, but stays 20 on the device.
TEST_F(UpgradeParametersTest, QuantitiesStay)
{
    const struct
    {
        UniIdentity Category;
        bool IsOfType;
        Definition Parameter;
        double Old;
        double New;
    } cases[] = {
        {Categories::BICU_PLUMBING_PLUMBING_FIXTURE, false, GetParamDef_RatedWaterFlowParameter(), 10, 36},
        {Categories::BICU_PLUMBING_FLOOR_DRAIN, true, GetParamDef_FlowParameter(), 10, 36},
        {Categories::BICU_HVAC_CHILLER, true, GetParamDef_RatedCoolingLoadParameter(), 2, 2000},
        {Categories::BICU_HVAC_CHILLER, true, GetParamDef_CurrentParameter(), 2, 2000},
        {Categories::BICU_HVAC_CHILLER, true, GetParamDef_RatedWorkingPressureParameter(), 1.6, 1600000},
        {Categories::BICU_HVAC_CHILLER, true, GetParamDef_weightParameter(), 3, 3000},
        {Categories::BICU_HVAC_CHILLER, true, GetParamDef_SurfaceAreaParameter(), 5, 5},
        {Categories::BICU_PLUMBING_PUMP, true, GetParamDef_HeadParameter(), 20, 196134.2},
        {Categories::BICU_PLUMBING_PUMP, false, GetParamDef_HeadParameter(), 20, 20},
    };
    std::vector<IElement*> elements;
    for (const auto& test : cases)
    {
        const auto [type, device] = AddDevice(test.Category);
        // Keeps the order of the cases, as the checks below pair elements and cases by index.
        elements.push_back(test.IsOfType ? type : device);
        Put(elements.back(), test.Parameter, test.Old);
    }
    // A text with a unit in it is no plain number, and must come through unchanged.
    IElement* const odd = AddDevice(Categories::BICU_HVAC_BOILER).first;
    Put(odd, GetParamDef_PowerSourceParameter(), ParameterStorageType::Text, L"2 kW");
    // An Integer can't hold the exact result: with the factor 3.6 of the flows above, 3 would
    // become 10.8, and 10 is expected, so the fraction is dropped and not rounded up to 11.
    IElement* const whole = AddDevice(Categories::BICU_PLUMBING_SPRINKLER).first;
    Put(whole, GetParamDef_NozzleFlowParameter(), ParameterStorageType::Integer, 3.0);
    IElement* const pipe = m_Network.AddPipe({}, {3000, 0, 0})->GetElement();
    // A new pipe has this parameter already, so it is swapped for one made by Put with a value of
    // 2.5, which must become 2500.
    TakeAway(pipe, {GetParamDef_PressureLossParameter()});
    Put(pipe, GetParamDef_PressureLossParameter(), 2.5);

    OpenAsOld();
    for (size_t i = 0; i < elements.size(); ++i)
        EXPECT_NEAR(GetValue(elements[i], cases[i].Parameter), cases[i].New, 0.1) << ToUtf8(cases[i].Parameter->GetName());
    EXPECT_EQ(Find(odd, GetParamDef_PowerSourceParameter())->GetValueAsString(), L"2 kW");
    EXPECT_EQ(GetValue(whole, GetParamDef_NozzleFlowParameter()), 10);
    EXPECT_EQ(GetValue(pipe, GetParamDef_PressureLossParameter()), 2500);
}

// Families have to be upgraded along with the elements made from them. Otherwise a device placed
// after opening would get the old names and units while its older neighbours have the new ones. So
// a new type and a new device are made in the opened document and compared with those that were
// there.
TEST_F(UpgradeParametersTest, WhatIsPlacedLaterIsLikeWhatWasThere)
{
    const struct
    {
        UniIdentity Category;
        bool IsOfType;
        Definition Parameter; // of the family
        double Old;
        Definition Today;
        double New;
    } cases[] = {
        {Categories::BICU_PLUMBING_PLUMBING_FIXTURE, false, GetParamDef_RatedWaterFlowParameter(), 10, GetParamDef_RatedWaterFlowParameter(), 36},
        {Categories::BICU_PLUMBING_PUMP, true, GetParamDef_HeadParameter(), 20, GetParamDef_HeadParameter(), 196134.2},
        {Categories::BICU_HVAC_CHILLER, true, GetParamDef_weightParameter(), 3, GetParamDef_weightParameter(), 3000},
        {Categories::BICU_HVAC_FAN, false, GetParamDef_AirVolumeParameter(), 5, GetParamDef_DesignAirVolumeParameter(), 0},
        {Categories::BICU_HVAC_RADIATOR, false, GetParamDef_HeatingSupplyWaterDesignTemperatureParameter(), 70,
         GetParamDef_HeatingModeSupplyWaterDesignTemperatureParameter(), 70},
        {Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, true, GetParamDef_PowerParameter(), 0.07, GetParamDef_LightDevicePowerParameter(), 70},
        {Categories::BICU_PLUMBING_OTHER_ACCESSORY, true, GetParamDef_WaterPipeAttachmentTypeParameter(), 19, GetParamDef_WaterPipeAttachmentTypeParameter(),
         36},
    };
    std::vector<std::pair<IElement*, IElement*>> present;
    for (const auto& test : cases)
    {
        FamilyDefinition family;
        family.Name = L"Old";
        family.CategoryUid = test.Category;
        // Refers into the family, so it may only be used until the family is moved into the
        // library below.
        auto& parameters = test.IsOfType ? family.TypeParameters : family.InstanceParameters;
        parameters.push_back(IParameter::CreateParameter(nullptr, test.Parameter->GetStorageType(), {}, test.Parameter->GetUid(), ParameterProcessType::Type3));
        parameters.back()->SetValueAsDouble(test.Old);
        FamilyLibrary::Register(L"Old", std::move(family));
        // Loads the family at once, since the next case registers another one under the same name.
        present.push_back(AddDevice(test.Category, L"Old"));
    }

    OpenAsOld();
    const auto getValues = [](const IElement& element) {
        std::map<std::wstring, double> values;
        for (const OwnerPtr<IParameter>& parameter : element.GetElementParameters()->GetAllParameters())
            values[parameter->GetName()] = parameter->GetValueAsDouble();
        return values;
    };
    for (size_t i = 0; i < present.size(); ++i)
    {
        SCOPED_TRACE(ToUtf8(cases[i].Parameter->GetName()));
        const IElement* const type = (*m_Opened)->GetElement(present[i].first->GetElementId());
        const IElement* const device = (*m_Opened)->GetElement(present[i].second->GetElementId());
        // Added to the family as it is in the opened document, so its values come from the
        // upgraded family and not from the type that was there.
        IInstanceType* const newType = FamilyLibrary::AddInstanceType(ObjectCast<const IInstanceType>(type)->GetFamily(), L"New");
        IMepDeviceType::Create(newType);
        const IElement* const newDevice = (*m_Opened)->GetElement(host::PlaceDevice(*m_Opened, newType->GetElementId(), m_Network.LevelId, {}));
        // Whole maps are compared, so a parameter that only one side has is a difference too.
        EXPECT_EQ(getValues(*newType), getValues(*type));
        EXPECT_EQ(getValues(*newDevice), getValues(*device));
        // Equal maps could both be wrong, so one value is checked against the case. The lamp's
        // 0.07 becomes 70 under its new name and the accessory's 19 becomes 36, while the fan's
        // old 5 is not handed on: its new parameter is 0.
        EXPECT_NEAR(getValues(cases[i].IsOfType ? *newType : *newDevice)[cases[i].Today->GetName()], cases[i].New, 0.1);
    }
}

TEST_F(UpgradeParametersTest, RenamedParametersKeepTheirValues)
{
    const struct
    {
        UniIdentity Category;
        bool IsOfType;
        Definition Old;
        Definition New;
    } cases[] = {
        {Categories::BICU_HVAC_RADIATOR, false, GetParamDef_HeatingSupplyWaterDesignTemperatureParameter(),
         GetParamDef_HeatingModeSupplyWaterDesignTemperatureParameter()},
        {Categories::BICU_HVAC_BOILER, false, GetParamDef_ReturnWaterDesignTemperatureParameter(),
         GetParamDef_HeatingModeReturnWaterDesignTemperatureParameter()},
        {Categories::BICU_HVAC_CHILLER, false, GetParamDef_ChilledSupplyWaterDesignTemperatureParameter(),
         GetParamDef_CoolingModeSupplyWaterDesignTemperatureParameter()},
        {Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, true, GetParamDef_PowerParameter(), GetParamDef_LightDevicePowerParameter()},
    };
    std::vector<IElement*> elements;
    for (const auto& test : cases)
    {
        AddDevice(test.Category); // one without the old parameter stops nothing
        const auto [type, device] = AddDevice(test.Category);
        elements.push_back(test.IsOfType ? type : device);
        Put(elements.back(), test.Old, test.IsOfType ? 0.07 : 70);
    }
    // The old value has to win over one that is present under the new name: 70 is expected and not
    // this 0.
    Put(elements[0], cases[0].New, 0); // is there already

    OpenAsOld();
    for (size_t i = 0; i < elements.size(); ++i)
    {
        EXPECT_DOUBLE_EQ(GetValue(elements[i], cases[i].New), 70) << ToUtf8(cases[i].Old->GetName());
        EXPECT_FALSE(Find(elements[i], cases[i].Old));
    }
}

// Works on ParameterHolder directly. The same parameter exists twice, on the board itself and from
// its family, both as Text, and replacing it with a Double must make the number the one that is
// found.
TEST_F(UpgradeParametersTest, AValueStaysWhereItsFamilyHasTheParameterToo)
{
    const UniIdentity uid = GetParamDef_KdParameter()->GetUid();
    const auto make = [&](ParameterStorageType kind) { return IParameter::CreateParameter(m_Network, kind, {}, uid, ParameterProcessType::Type3); };
    IElement* const board = AddDevice(Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD).second;
    Put(board, GetParamDef_KdParameter(), ParameterStorageType::Text, L"0.8");
    const OwnerPtr<IParameter> number = make(ParameterStorageType::Double);
    number->SetValueAsDouble(0.8);
    m_Network.Change([&] {
        std::vector<OwnerPtr<IParameter>> ofFamily;
        ofFamily.push_back(make(ParameterStorageType::Text));
        // Gives the board the family's parameter next to its own. It carries no value, so reading
        // 0.8 below shows that the lookup does not end at the family's.
        board->GetElementParameters()->SetFamilyParameters(std::move(ofFamily));
        EXPECT_TRUE(ParameterHolder(*board).Replace(*number));
        EXPECT_EQ(board->GetElementParameters()->GetParameterByUid(uid)->GetValueAsDouble(), 0.8);
    });
}

// The new one is there already, but takes no number.
TEST_F(UpgradeParametersTest, AFamilyKeepsOneOfAParameterThatCantBeReplaced)
{
    const Definition old = GetParamDef_PowerParameter();
    FamilyDefinition family;
    family.Name = L"Lamp";
    family.CategoryUid = Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE;
    // Only the first entry names std::pair; the braces after it take their type from that one. The
    // new parameter is stored as an ElementId, which can't hold the old one's number.
    for (const auto& [definition, kind] :
         {std::pair(old, ParameterStorageType::Double), {GetParamDef_LightDevicePowerParameter(), ParameterStorageType::ElementId}})
        family.TypeParameters.push_back(IParameter::CreateParameter(nullptr, kind, {}, definition->GetUid(), ParameterProcessType::Type3));
    FamilyLibrary::Register(L"Lamp", std::move(family));
    // Only the id is kept, since the pointer would lead to the type in the old document.
    const ElementId typeId = AddDevice(Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, L"Lamp").first->GetElementId();

    OpenAsOld();
    const auto& parameters = ObjectCast<IInstanceType>((*m_Opened)->GetElement(typeId))->GetFamily()->GetTypeParameters();
    // Exactly one: a replacement that fails must neither lose the old parameter nor leave a second
    // copy of it.
    EXPECT_EQ(std::ranges::count(parameters, old->GetUid(), &IParameter::GetParameterDefinitionUid), 1);
}

// Here the old parameter comes from the family and is not embedded in the device. The family
// itself names no category; only its type gets one, in AddDevice. The old parameter then remains
// with its 70, and the new one has the same value.
TEST_F(UpgradeParametersTest, ParametersOfFamiliesStayAndPassOnTheirValues)
{
    const Definition old = GetParamDef_HeatingSupplyWaterDesignTemperatureParameter();
    FamilyDefinition family;
    family.Name = L"Radiator";
    family.InstanceParameters.push_back(IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, old->GetUid(), ParameterProcessType::Type3));
    family.InstanceParameters.back()->SetValueAsDouble(70);
    FamilyLibrary::Register(L"Radiator", std::move(family));
    const IElement* const radiator = AddDevice(Categories::BICU_HVAC_RADIATOR, L"Radiator").second;

    OpenAsOld();
    EXPECT_EQ(GetValue(radiator, old), 70);
    EXPECT_EQ(GetValue(radiator, GetParamDef_HeatingModeSupplyWaterDesignTemperatureParameter()), 70);
}

// A parameter stored as another kind than today's is converted, and its value is read over where
// that is possible. This goes for parameters of elements and for those of families.
TEST_F(UpgradeParametersTest, ValuesOfAnotherKindAreRead)
{
    using enum ParameterStorageType;
    const Definition kd = GetParamDef_KdParameter(), style = GetParamDef_InstallationStyleParameter();
    std::vector<std::pair<IElement*, double>> boards;
    // Blanks around a number don't matter, and a text that is no number gives 0.
    for (const auto& [text, number] : {std::pair(L"0.8", 0.8), {L" 0.7 ", 0.7}, {L"none", 0}})
    {
        boards.emplace_back(AddDevice(Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD).second, number);
        Put(boards.back().first, kd, Text, text);
    }
    // Has the right kind already and must keep its value.
    boards.emplace_back(AddDevice(Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD).second, 0.6);
    Put(boards.back().first, kd, Double, 0.6);
    FamilyDefinition family;
    family.CategoryUid = Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD;
    // Both kinds are outdated: the checks below expect a Double and an Integer. The loop order
    // matters, since the first parameter gets the text "0.5" afterwards.
    for (const auto& [definition, kind] : {std::pair(kd, Text), {style, Boolean}})
        family.InstanceParameters.push_back(IParameter::CreateParameter(nullptr, kind, {.Flag2 = true}, definition->GetUid(), ParameterProcessType::Type4));
    family.InstanceParameters.front()->SetValueAsString(L"0.5");
    FamilyLibrary::Register(L"Board", std::move(family));
    const auto [boardType, boardOfFamily] = AddDevice(Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD, L"Board");
    boards.emplace_back(boardOfFamily, 0.5);
    // A Boolean that is set must become the Integer 1.
    IElement* const sunk = AddDevice(Categories::BICU_ELECTRICAL_SWITCH).second;
    Put(sunk, style, Boolean, 1.0);
    // An Integer stays what it is, so 3 must not be reduced to a yes or no.
    IElement* const present = AddDevice(Categories::BICU_ELECTRICAL_SWITCH).second;
    Put(present, style, Integer, 3.0);

    OpenAsOld();
    for (const auto& [board, number] : boards)
    {
        const OwnerPtr<IParameter> parameter = Find(board, kd);
        EXPECT_EQ(parameter->GetParameterType()->GetStorageType(), Double);
        EXPECT_EQ(parameter->GetValueAsDouble(), number);
        // The conversion makes a parameter of another kind, which must take over the flags and
        // process type of the old one.
        EXPECT_EQ(parameter->GetAttributes(), ParameterAttributes{.Flag2 = true});
        EXPECT_EQ(parameter->GetProcessType(), ParameterProcessType::Type4);
    }
    // Placed after opening, so its values show whether the family's own parameters were converted
    // and not only those of the board that was there.
    const auto newId = host::PlaceDevice(*m_Opened, boardType->GetElementId(), m_Network.LevelId, {});
    const IElementParameters& ofNew = *(*m_Opened)->GetElement(newId)->GetElementParameters();
    EXPECT_EQ(ofNew.GetParameterByUid(kd->GetUid())->GetValueAsDouble(), 0.5);
    EXPECT_EQ(ofNew.GetParameterByUid(style->GetUid())->GetParameterType()->GetStorageType(), Integer);
    EXPECT_EQ(GetValue(sunk, style), 1);
    EXPECT_EQ(Find(sunk, style)->GetParameterType()->GetStorageType(), Integer);
    EXPECT_EQ(GetValue(present, style), 3);
}

// Checks on which side a parameter belongs, on the type or on the device, and which ones are
// dropped without handing on their value.
TEST_F(UpgradeParametersTest, TypesAndDevicesHaveTheParametersOfTheirCategory)
{
    const auto [pumpType, pump] = AddDevice(Categories::BICU_PLUMBING_PUMP);
    // Two parameters with the same value give way to a single one that starts at 0; neither 5 nor
    // their sum is taken over.
    Put(pumpType, GetParamDef_ShaftPowerParameter(), 5);
    Put(pumpType, GetParamDef_MotorPowerParameter(), 5);
    const auto [fanType, fan] = AddDevice(Categories::BICU_HVAC_FAN);
    Put(fan, GetParamDef_AirVolumeParameter(), 100);
    const auto [lampType, lamp] = AddDevice(Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE);
    const auto [fixtureType, fixture] = AddDevice(Categories::BICU_PLUMBING_PLUMBING_FIXTURE);
    std::vector<IElement*> accessories;
    for (const double kind : {18, 19})
        Put(accessories.emplace_back(AddDevice(Categories::BICU_PLUMBING_OTHER_ACCESSORY).first), GetParamDef_WaterPipeAttachmentTypeParameter(),
            ParameterStorageType::Integer, kind);

    OpenAsOld();
    EXPECT_EQ(GetValue(pumpType, GetParamDef_PowerParameter()), 0);
    EXPECT_FALSE(Find(pumpType, GetParamDef_ShaftPowerParameter()) || Find(pumpType, GetParamDef_MotorPowerParameter()));
    EXPECT_FALSE(Find(fan, GetParamDef_AirVolumeParameter()));
    EXPECT_TRUE(Find(fan, GetParamDef_DesignAirVolumeParameter()));
    // The new air volume belongs to the device alone, so the type must not get it.
    EXPECT_FALSE(Find(fanType, GetParamDef_DesignAirVolumeParameter()));
    const OwnerPtr<IParameter> battery = Find(lampType, GetParamDef_IsBuiltinBatteryParameter());
    // Stops the test here if there is none, as the next lines dereference it.
    ASSERT_TRUE(battery);
    EXPECT_EQ(battery->GetParameterType()->GetStorageType(), ParameterStorageType::Boolean);
    EXPECT_EQ(battery->GetAttributes(), ParameterAttributes{.Flag1 = true});
    EXPECT_TRUE(Find(lamp, GetParamDef_PowerFactorParameter()));
    EXPECT_TRUE(Find(fixtureType, GetParamDef_WaterSealDepthParameter()));
    EXPECT_EQ(GetValue(accessories[0], GetParamDef_WaterPipeAttachmentTypeParameter()), 18);
    // Only some kinds have a new number: 18 stays, 19 becomes 36.
    EXPECT_EQ(GetValue(accessories[1], GetParamDef_WaterPipeAttachmentTypeParameter()), 36);
}

// The 0 that the upgrade adds only fills a gap. When the family is reloaded with a value of its
// own, that value has to replace it, so 0 becomes 5.5.
TEST_F(UpgradeParametersTest, AFamilyThatIsLoadedAnewGivesTheValuesThatTypesLack)
{
    const IElement* const type = AddDevice(Categories::BICU_PLUMBING_PUMP).first;
    OpenAsOld();
    EXPECT_EQ(GetValue(type, GetParamDef_PowerParameter()), 0);
    FamilyDefinition today;
    today.Name = L"Pump";
    today.TypeParameters.push_back(
        IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, GetParamDef_PowerParameter()->GetUid(), ParameterProcessType::Type4));
    today.TypeParameters.back()->SetValueAsDouble(5.5);
    // Registered under the name that AddDevice loads by default, so the reload finds this
    // definition for the family in the document.
    FamilyLibrary::Register(L"Pump", std::move(today));
    const auto transaction = IUserTransaction::Create(*m_Opened, L"Reload", false);
    std::wstring error;
    EXPECT_TRUE(FamilyUtils::ReloadFamily(*m_Opened, {L"Pump", -1, -1, {}}, error, nullptr));
    transaction->Commit();
    EXPECT_EQ(GetValue(type, GetParamDef_PowerParameter()), 5.5);
}
