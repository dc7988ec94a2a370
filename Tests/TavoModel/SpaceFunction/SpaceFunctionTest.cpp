/*
 * Runs the schedules of a document and its space functions through their managers, checking the
 * order of entries, which calls are refused, and how names tie the two together. Each test gets a
 * fresh document with both managers created on it. A space refers to its function by name and
 * type, and a function refers to its schedules by name, so the last test also checks these lookups
 * after saving, opening, clearing and undoing.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include <unistd.h>

#include "Support/SpaceDocument.h"
#include "TavoModelInterface/IMepSpaceFunctionManager.h"
#include "TavoModelInterface/ITimeAssignManager.h"
#include "TavoModelInterface/ParameterDefinitions.h"

using namespace zund;
using namespace tavo;

namespace
{
    using Names = std::vector<std::wstring>;

    // Returns the names in list order with duplicates kept, so one comparison checks order, count
    // and naming together.
    Names GetNames(const ITimeAssignManager& manager)
    {
        Names names;
        for (const auto& times : manager.GetTimeAssignArr())
            names.push_back(times->GetTimeAssignPropertyName());
        return names;
    }
    Names GetNames(const IMepSpaceFunctionManager& manager)
    {
        Names names;
        for (const auto& function : manager.GetSpaceFunctionArr())
            names.push_back(function->GetSpaceTypeName());
        return names;
    }

    // The parameter carries the UID of the definition, which is how a function recognises which of
    // its values is meant. The caller owns the result and hands it on to a function or a manager.
    OwnerPtr<IParameter> MakeText(const IParameterDefinition* definition, const std::wstring& text)
    {
        OwnerPtr<IParameter> parameter =
            IParameter::CreateParameter(nullptr, ParameterStorageType::Text, {}, definition->GetUid(), ParameterProcessType::Type3);
        parameter->SetValueAsString(text);
        return parameter;
    }

    // The document must stay the first member, because the initialisers of both managers use it
    // and members are initialised in order of declaration.
    class SpaceFunctionTest : public testing::Test
    {
    protected:
        const sample::SpaceDocument m_Document;
        ITimeAssignManager& m_Times = *ITimeAssignManager::Create(m_Document);
        IMepSpaceFunctionManager& m_Functions = *IMepSpaceFunctionManager::Create(m_Document);
    };
} // namespace

TEST_F(SpaceFunctionTest, SchedulesAreKeptInOrderAndNamed)
{
    // Counted after the fixture has created its managers, so a second Create has to return the
    // existing one and add no element.
    const size_t count = m_Document->GetAllElements().size();
    EXPECT_EQ(ITimeAssignManager::Create(m_Document), &m_Times);
    EXPECT_EQ(m_Document->GetAllElements().size(), count);
    // Clearing an empty list reports false.
    EXPECT_FALSE(m_Times.ClearTimeAssign());

    EXPECT_TRUE(m_Times.NewTimeAssign(L"A", {{8, 1.0}, {18, 0.5}}));
    EXPECT_TRUE(m_Times.NewTimeAssign(L"B", {}));
    // A name may occur twice, and the new entry goes to the end, giving A, B, A. The copy made
    // next lands directly behind its source, giving A, C, B, A.
    EXPECT_TRUE(m_Times.NewTimeAssign(L"A", {{1, 1.0}}));
    EXPECT_TRUE(m_Times.CopyTimeAssign(L"A", L"C")); // of the first one
    EXPECT_EQ(GetNames(m_Times), (Names{L"A", L"C", L"B", L"A"}));
    const auto& list = std::as_const(m_Times).GetTimeAssignArr();
    EXPECT_EQ(list[1]->GetTimeMap(), (std::map<int, double>{{8, 1.0}, {18, 0.5}}));
    // Changing the copy replaces its whole map: hours 8 and 18 are gone and only 9 remains.
    EXPECT_TRUE(m_Times.ModifyTimeAssign(L"C", {{9, 0.1}}));
    EXPECT_EQ(list[1]->GetTimeMap(), (std::map<int, double>{{9, 0.1}}));
    EXPECT_TRUE(m_Times.RenameTimeAssign(L"C", L"D"));
    // Swaps the two entries named A at the ends, giving A, D, B, A. The deletion then takes the
    // first match only, which leaves D, B, A.
    EXPECT_TRUE(m_Times.SwapTimeAssign(0, 3));
    EXPECT_TRUE(m_Times.DeleteTimeAssign(L"A"));
    EXPECT_EQ(GetNames(m_Times), (Names{L"D", L"B", L"A"}));
    // Three entries are left, so index 3 is just past the end. The lowercase name finds nothing
    // because names are case-sensitive. All six calls run, since || goes on only while the results
    // are false.
    EXPECT_FALSE(m_Times.SwapTimeAssign(-1, 0) || m_Times.SwapTimeAssign(0, 3) || m_Times.DeleteTimeAssign(L"a") || m_Times.CopyTimeAssign(L"a", L"b") ||
                 m_Times.RenameTimeAssign(L"a", L"b") || m_Times.ModifyTimeAssign(L"a", {}));
    EXPECT_EQ(GetNames(m_Times), (Names{L"D", L"B", L"A"}));
}

TEST_F(SpaceFunctionTest, FunctionsAreNamedByTypeAndPlacedWhereAsked)
{
    const std::wstring type = L"公共建筑";
    // Position 7 is accepted only because the list is still empty.
    EXPECT_TRUE(m_Functions.NewMepSpaceFunction(m_Document, L"A", type, 7)); // the first one, wherever
    EXPECT_TRUE(m_Functions.NewMepSpaceFunction(m_Document, L"B", type, 0));
    // Position 2 equals the number of entries, B and A, so it appends.
    EXPECT_TRUE(m_Functions.NewMepSpaceFunction(IMepSpaceFunction::CreateMepSpaceFunction(L"C", type), 2));
    // Name and type together must be unique: A of another type is added, while A of the same type
    // is refused on the next line.
    EXPECT_TRUE(m_Functions.AddMepSpaceFunctionData(IMepSpaceFunction::CreateMepSpaceFunction(L"A", L"another")));
    EXPECT_FALSE(m_Functions.AddMepSpaceFunctionData(IMepSpaceFunction::CreateMepSpaceFunction(L"A", type)));
    // With four entries, position 5 leaves a gap and is refused, as are a negative position, a
    // pair that exists and null.
    EXPECT_FALSE(m_Functions.NewMepSpaceFunction(m_Document, L"A", type, 0) || m_Functions.NewMepSpaceFunction(m_Document, L"D", type, 5) ||
                 m_Functions.NewMepSpaceFunction(m_Document, L"D", type, -1) || m_Functions.AddMepSpaceFunctionData(nullptr));
    EXPECT_EQ(GetNames(m_Functions), (Names{L"B", L"A", L"C", L"A"}));

    const auto& list = std::as_const(m_Functions).GetSpaceFunctionArr();
    // A function holds one parameter per definition, so adding a second lighting schedule fails
    // instead of replacing the first.
    EXPECT_TRUE(list[0]->AddParameter(MakeText(GetParamDef_LightingScheduleParameter(), L"day")));
    EXPECT_FALSE(list[0]->AddParameter(MakeText(GetParamDef_LightingScheduleParameter(), L"night")) || list[0]->AddParameter(nullptr));
    // The source is the last argument. The copy E goes directly behind B, which makes it list[1]
    // below.
    EXPECT_TRUE(m_Functions.CopyMepSpaceFunction(L"E", type, L"B"));
    EXPECT_TRUE(m_Functions.ModifyMepSpaceFunctionParameter(L"B", type, MakeText(GetParamDef_LightingScheduleParameter(), L"night")));
    // Modifying replaces a parameter that is already there and doesn't add one: B has no person
    // schedule yet.
    EXPECT_FALSE(m_Functions.ModifyMepSpaceFunctionParameter(L"B", type, MakeText(GetParamDef_PersonScheduleParameter(), L"night")));
    EXPECT_EQ(list[0]->GetLightingScheduleName(), L"night");
    // The copy has parameters of its own, so it still says day after B was changed to night.
    EXPECT_EQ(list[1]->GetLightingScheduleName(), L"day");
    EXPECT_TRUE(m_Functions.RenameMepSpaceFunction(L"F", type, L"E"));
    EXPECT_TRUE(m_Functions.DeleteMepSpaceFunction(L"B", type));
    EXPECT_EQ(GetNames(m_Functions), (Names{L"F", L"A", L"C", L"A"}));
    EXPECT_TRUE(m_Functions.ClearMepSpaceFunction());
    // Fills the emptied list with the default functions. The reference taken earlier is used again
    // to read them.
    m_Functions.InitMepSpaceFunction(m_Document);
    ASSERT_FALSE(list.empty());
    EXPECT_EQ(list[0]->GetSpaceTypeName(), L"办公室");
    EXPECT_EQ(list[0]->GetParametersArr().size(), 7u); // light, temperatures and schedules
    EXPECT_EQ(list[0]->GetParametersArr()[0]->GetValueAsDouble(), 300);
}

TEST_F(SpaceFunctionTest, ASpaceFindsItsFunctionAndThatItsSchedulesAlsoWhenOpened)
{
    Space* space = nullptr;
    m_Document.Change([&] {
        m_Times.NewTimeAssign(L"day", {{8, 1.0}});
        // The function is filled before it's handed over, since the pointer is empty once it has
        // been moved into the manager.
        OwnerPtr<IMepSpaceFunction> function = IMepSpaceFunction::CreateMepSpaceFunction(L"办公室", L"公共建筑");
        function->AddParameter(MakeText(GetParamDef_EquipmentScheduleParameter(), L"day"));
        // No schedule has this name. The function accepts the text all the same, and only the
        // lookup below yields null.
        function->AddParameter(MakeText(GetParamDef_FreshAirScheduleParameter(), L"none"));
        EXPECT_FALSE(function->GetEquipmentSchedule()); // of no document yet
        m_Functions.AddMepSpaceFunctionData(std::move(function));
        space = Space::Create(m_Document.MakeInput(m_Document.AddRoom()));
        space->SetSpaceFunctionName(L"办公室");
    });
    // The name already matches, but the type of the space hasn't been set, and both are needed to
    // find the function.
    EXPECT_FALSE(space->GetMepSpaceFunction()); // of another type
    m_Document.Change([&] { space->SetSpaceFunctionTypeName(L"公共建筑"); });

    // The process id keeps test processes that run at the same time from writing to the same path.
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("functions" + std::to_string(getpid()));
    ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(m_Document, path.wstring()));
    const ProjectDocument opened(ProjectDocument::GetManager().OpenDocument(path.wstring(), false));
    std::filesystem::remove(path);
    // Element ids survive saving, so the id from the first document finds the same space in the
    // opened one, and both must pass the same checks.
    for (IDocument* const document : {static_cast<IDocument*>(m_Document), static_cast<IDocument*>(opened)})
    {
        const IMepSpaceFunction* const function = Space::Get(document->GetElement(space->GetElementId()))->GetMepSpaceFunction();
        ASSERT_TRUE(function);
        ASSERT_TRUE(function->GetEquipmentSchedule());
        EXPECT_EQ(function->GetEquipmentSchedule()->GetTimeMap(), (std::map<int, double>{{8, 1.0}}));
        EXPECT_FALSE(function->GetFreshAirSchedule());
    }
    // The function stays but its schedule is gone, because the schedule is looked up by name on
    // request. Undoing brings back the list, and with it the result.
    m_Document.Change([&] { m_Times.ClearTimeAssign(); });
    EXPECT_FALSE(space->GetMepSpaceFunction()->GetEquipmentSchedule());
    EXPECT_TRUE(UndoRedoUtils::Undo(m_Document));
    EXPECT_TRUE(Space::Get(m_Document->GetElement(space->GetElementId()))->GetMepSpaceFunction()->GetEquipmentSchedule());
}
