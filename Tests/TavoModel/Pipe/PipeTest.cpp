// A pipe from its drawing to its storing.
#include "TavoModel/Pipe/Pipe.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>

#include <gtest/gtest.h>
#include <unistd.h>

#include "Support/Near.h"
#include "Support/PipeDocument.h"
#include "TavoModel/Pipe/PipeComponents.h"
#include "TavoModelInterface/IPipeSegment.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;
using namespace tavo;

namespace
{
    class PipeTest : public testing::Test
    {
    protected:
        static OwnerPtr<IParameter> GetParameter(const Pipe& pipe, const IParameterDefinition* definition)
        {
            return pipe.GetOwnerElement()->GetElementParameters()->GetParameterByUid(definition->GetUid());
        }
        double GetNumber(const Pipe& pipe, const IParameterDefinition* definition) const { return GetParameter(pipe, definition)->GetValueAsDouble(); }
        // Writes as the panel does: it fetches the parameter, changes its value and hands it back
        // to the element. The result tells whether the element took it, and the reason for a
        // refusal goes to error if the caller wants it.
        bool SetNumber(Pipe& pipe, const IParameterDefinition* definition, double value, std::wstring* error = nullptr)
        {
            bool isWritten = false;
            m_Document.Change([&] {
                const OwnerPtr<IParameter> parameter = GetParameter(pipe, definition);
                parameter->SetValueAsDouble(value);
                isWritten = pipe.GetOwnerElement()->GetElementParameters()->SetParameter(parameter.get(), error);
            });
            return isWritten;
        }
        // Creates elements without a transaction of its own, so it has to be called within a
        // change of the document.
        ElementId AddRefrigerantSystem()
        {
            MepSystemTypeInput type;
            type.Document = m_Document;
            type.Name = L"Refrigerant";
            type.SystemClassification = MEPSystemClassification::Refrigerant;
            MepSystemInput system;
            system.Document = m_Document;
            system.SystemTypeId = IPipingSystemType::Create(type)->GetElementId();
            IPipingSystem* const created = IPipingSystem::Create(system);
            // The member lies at y = -90000, far from the pipes of the tests, so that it does not
            // meet them.
            created->Add(
                Pipe::Create(m_Document.MakeInput({0, -90000, 0}, {1000, -90000, 0}))->GetConnectorManager()->GetConnectorById(0)); // else it goes again
            return created->GetElementId();
        }

        sample::PipeDocument m_Document;
    };
} // namespace

TEST_F(PipeTest, IsDrawnWithItsSlopeAndItsConnectors)
{
    // Both points are given at height 500, but the slope decides the height of the end. The run in
    // plan is 5000, from 3000 and 4000, and 2 percent of it is 100, which gives 600.
    PipeInput input = m_Document.MakeInput({0, 0, 500}, {3000, 4000, 500}, 25);
    input.UseSlope = true;
    input.Slope = 2;
    Pipe* pipe = nullptr;
    m_Document.Change([&] { pipe = Pipe::Create(input); });
    ASSERT_TRUE(pipe);
    EXPECT_TRUE(IsNear(pipe->GetStartPoint(), Vector3d(0, 0, 500)));
    EXPECT_TRUE(IsNear(pipe->GetEndPoint(), Vector3d(3000, 4000, 600)));
    EXPECT_NEAR(pipe->GetSlope(), 2, 1e-9);
    EXPECT_EQ(pipe->GetInnerDiameter(), 22);
    EXPECT_EQ(pipe->GetOuterDiameter(), 28);
    ASSERT_EQ(pipe->GetConnectorManager()->GetConnectors().size(), 2u);
    EXPECT_TRUE(IsNear(pipe->GetConnectorManager()->GetConnectorById(1)->GetCoordinate().GetOrigin(), pipe->GetEndPoint()));

    // The input still asks for a slope of 2. An upright pipe has no run in plan to apply it to, so
    // its end stays as given and a later slope is refused.
    input.EndPoint = {0, 0, 3500}; // upright
    m_Document.Change([&] { pipe = Pipe::Create(input); });
    EXPECT_TRUE(IsNear(pipe->GetEndPoint(), Vector3d(0, 0, 3500)));
    EXPECT_FALSE(pipe->SetSlope(1));
}

TEST_F(PipeTest, AFailedCreationLeavesNothing)
{
    const size_t count = m_Document->GetAllElements().size();
    // This input has no document at all, while the next one has everything except a length. Both
    // must give null and add no element.
    EXPECT_FALSE(Pipe::Create(PipeInput()));
    m_Document.Change([&] { EXPECT_FALSE(Pipe::Create(m_Document.MakeInput({1, 2, 3}, {1, 2, 3}))); });
    EXPECT_EQ(m_Document->GetAllElements().size(), count);
}

TEST_F(PipeTest, EditsInThePanelChangeItOrSayWhyNot)
{
    Pipe& pipe = *m_Document.AddPipe({0, 0, 1000}, {4000, 0, 1000});
    EXPECT_NEAR(GetNumber(pipe, GetParamDef_BottomHeightParameter()), 950, 1);
    EXPECT_NEAR(GetNumber(pipe, GetParamDef_TopHeightParameter()), 1050, 1);
    // The edits build on each other in this order. With a radius of 50, a bottom at 1450 puts the
    // axis at 1500, and a top at 1050 puts it at 1000. The slope of -1 then raises the end by 1
    // percent of 4000, to 1040, while the start stays.
    const struct
    {
        const IParameterDefinition* Definition;
        double Value;
        Vector3d Start, End;
    } edits[] = {
        {GetParamDef_CenterHeightParameter(), 2000, {0, 0, 2000}, {4000, 0, 2000}},
        {GetParamDef_BottomHeightParameter(), 1450, {0, 0, 1500}, {4000, 0, 1500}},
        {GetParamDef_TopHeightParameter(), 1050, {0, 0, 1000}, {4000, 0, 1000}},
        {GetParamDef_SlopeParameter(), -1, {0, 0, 1000}, {4000, 0, 1040}},
    };
    for (const auto& edit : edits)
    {
        EXPECT_TRUE(SetNumber(pipe, edit.Definition, edit.Value));
        EXPECT_TRUE(IsNear(pipe.GetStartPoint(), edit.Start, 1)) << ToUtf8(edit.Definition->GetName());
        EXPECT_TRUE(IsNear(pipe.GetEndPoint(), edit.End, 1)) << ToUtf8(edit.Definition->GetName());
        // The panel shows a slope without its sign, so the -1 that was written reads back as 1.
        // The heights are positive anyway.
        EXPECT_NEAR(GetNumber(pipe, edit.Definition), std::abs(edit.Value), 1);
    }
    EXPECT_TRUE(SetNumber(pipe, GetParamDef_DiameterListParameter(), 25));
    EXPECT_EQ(GetParameter(pipe, GetParamDef_SizeParameter())->GetValueAsString(), L"25mm");
    std::wstring error;
    // The refusal must give its reason and leave the diameter of 25 from the edit before.
    EXPECT_FALSE(SetNumber(pipe, GetParamDef_DiameterListParameter(), 0, &error));
    EXPECT_EQ(error, L"直径不能小于0");
    EXPECT_EQ(pipe.GetDiameter(), 25);
    EXPECT_EQ(GetParameter(pipe, GetParamDef_InsulationSizeParameter())->GetValueAsString(), L"0 mm");
}

TEST_F(PipeTest, HeightsFollowWhatWasChangedJustBefore)
{
    Pipe& pipe = *m_Document.AddPipe({0, 0, 1000}, {4000, 0, 1000}, 32);
    // All three calls are in one change, so each must reckon with what the one before has set. The
    // bottom at 2000 needs the radius of the new diameter, 50, to give 2050. The radius of the
    // first diameter, 32, would put the axis lower.
    m_Document.Change([&] {
        pipe.SetTopHeight(1500);
        pipe.SetDiameter(100);
        pipe.SetBottomHeight(2000);
    });
    EXPECT_TRUE(IsNear(pipe.GetStartPoint(), Vector3d(0, 0, 2050), 1));
}

TEST_F(PipeTest, ARefrigerantPipeHoldsBothItsLines)
{
    PipeInput input = m_Document.MakeInput({0, 0, 0}, {1000, 0, 0});
    Pipe* pipe = nullptr;
    m_Document.Change([&] {
        input.MepSystemId = AddRefrigerantSystem();
        // The two lines add up to 19.05, and the next size that holds them is 20.
        input.FluidPipeDiameter = 6.35;
        input.TrachealPipeDiameter = 12.7;
        pipe = Pipe::Create(input);
        pipe->SetMepSystemId(input.MepSystemId);
    });
    EXPECT_EQ(pipe->GetDiameter(), 20);
    // Now the lines add up to 25, which is itself a size, so no larger one is taken.
    EXPECT_TRUE(SetNumber(*pipe, GetParamDef_FluidPipeDiameterParameter(), 12.3));
    EXPECT_EQ(pipe->GetDiameter(), 25); // as large as both together
    EXPECT_TRUE(SetNumber(*pipe, GetParamDef_FluidPipeDiameterParameter(), 900));
    EXPECT_EQ(pipe->GetDiameter(), 100); // the largest that there is
    std::wstring error;
    // The diameter of such a pipe follows from its two lines, so it cannot be set by itself.
    EXPECT_FALSE(SetNumber(*pipe, GetParamDef_DiameterListParameter(), 25, &error));
    EXPECT_EQ(error, L"冷媒管不支持单独设置直径！");
    EXPECT_FALSE(SetNumber(*pipe, GetParamDef_TrachealPipeDiameterParameter(), -1, &error));
    EXPECT_EQ(pipe->GetTrachealPipeDiameter(), 12.7);
    // A comparison with NaN is false, so a mere check for values that are too small would let it
    // pass. Both values have to be refused for a line and for the diameter of an ordinary pipe.
    for (const double none : {std::numeric_limits<double>::quiet_NaN(), std::numeric_limits<double>::infinity()})
    {
        EXPECT_FALSE(pipe->SetTrachealPipeDiameter(none));
        EXPECT_FALSE(m_Document.AddPipe({0, 500, 0}, {1000, 500, 0})->SetDiameter(none));
    }
    EXPECT_EQ(pipe->GetTrachealPipeDiameter(), 12.7);
}

TEST_F(PipeTest, ARefrigerantPipeTakesTheSegmentForBothItsLines)
{
    Pipe& pipe = *m_Document.AddPipe({0, 0, 0}, {1000, 0, 0});
    m_Document.Change([&] {
        // The large segment has no size below 50, and the rules give it the diameters from 40 up
        // to 1000. The pipe starts with a diameter of 100, which is in that range.
        const ElementId largeId = IPipeSegment::Create({m_Document, L"Large", L"", 0.01, {{50, 46, 54}, {100, 94, 106}}})->GetElementId();
        TavoAndZundElementConverter::ToPipeType(m_Document->GetElement(m_Document.PipeTypeId))
            ->GetRoutingPreferenceManager()
            ->SetRules({{RoutingPreferenceRuleGroupType::Segments, {{40, 0, m_Document.SegmentId}, {1000, 40, largeId}}}});
        // Together the lines need 19, which belongs to the range up to 40, and 20 is the next size
        // there. Staying with the large segment would give 50 at least.
        pipe.SetTrachealPipeDiameter(13);
        pipe.SetFluidPipeDiameter(6);
    });
    EXPECT_EQ(pipe.GetDiameter(), 20);
}

TEST_F(PipeTest, ThePanelOffersTheSizesOfItsKindAndNoOffsets)
{
    Pipe& pipe = *m_Document.AddPipe({0, 0, 1000}, {4000, 0, 1000});
    // Passes the current parameters of the pipe through the behavior of the panel and looks for
    // one of them in what is left. The two groups that go in, one of them empty, have to come out
    // as one.
    const auto isOffered = [&](const IParameterDefinition* definition) {
        std::vector<ParameterGroup> groups(2), shown;
        groups[0].first = L"基本属性";
        groups[1] = {L"尺寸标注", pipe.GetOwnerElement()->GetElementParameters()->GetAllParameters()};
        PipeParameterGroupBehavior().AdjustParameterGroup(groups, shown);
        EXPECT_EQ(shown.size(), 1u);
        return std::ranges::any_of(shown[0].second, [&](const auto& parameter) { return parameter->GetParameterDefinitionUid() == definition->GetUid(); });
    };
    EXPECT_FALSE(isOffered(GetParamDef_OffsetParameter()) || isOffered(GetParamDef_StartOffsetParameter()));
    EXPECT_TRUE(isOffered(GetParamDef_TopHeightParameter()) && isOffered(GetParamDef_FlowParameter()));
    EXPECT_TRUE(isOffered(GetParamDef_DiameterListParameter()));
    EXPECT_FALSE(isOffered(GetParamDef_FluidPipeDiameterParameter()));
    // In a refrigerant system the choice of a diameter gives way to the diameters of the lines.
    // The parameters are fetched anew in each call, so the lambda sees the change.
    m_Document.Change([&] { pipe.SetMepSystemId(AddRefrigerantSystem()); });
    EXPECT_FALSE(isOffered(GetParamDef_DiameterListParameter()));
    EXPECT_TRUE(isOffered(GetParamDef_FluidPipeDiameterParameter()));
}

TEST_F(PipeTest, StandsWhereItStoodWhenItsLevelGoes)
{
    Pipe& pipe = *m_Document.AddPipe({0, 0, 1000}, {4000, 0, 1000});
    // Raising the level by 300 takes the pipe along from 1000 to 1300. This makes the height in
    // the document differ from the height above the level, which the deletion below needs to tell
    // them apart.
    m_Document.Change(
        [&] { ObjectCast<ruk::ILevel>(ObjectCast<IGenericElement>(m_Document->GetElement(m_Document.LevelId))->GetExternalObject())->SetElevation(300); });
    EXPECT_TRUE(IsNear(pipe.GetStartPoint(), Vector3d(0, 0, 1300)));
    // The pipe loses its level but is neither deleted with it nor put back to 1000.
    m_Document.Change([&] { m_Document->DeleteElement(m_Document.LevelId); });
    EXPECT_FALSE(pipe.GetBuildingStoreyId().IsValid());
    EXPECT_TRUE(IsNear(pipe.GetStartPoint(), Vector3d(0, 0, 1300)));
}

TEST_F(PipeTest, EarlierVersionsOpen)
{
    const ElementId id = m_Document.AddPipe({0, 0, 1000}, {4000, 0, 1000}, 32)->GetElementId();
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("pipe" + std::to_string(getpid()));
    ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(m_Document, FromUtf8(path.string())));
    std::ifstream file(path);
    // The text is read once and each version is made from it, so the file can be overwritten in
    // each round.
    const std::string present{std::istreambuf_iterator<char>(file), {}};
    for (const int version : {1, 2, 3})
    {
        std::string old = std::regex_replace(present, std::regex(R"(,"Checksum":"[0-9a-f]*")"), "");
        // The group is written with two digits because the number of the version follows at once:
        // "$1" and "1" would read as group 11. The pattern expects version 3 in the file, so the
        // last round writes the same number back.
        old = std::regex_replace(old, std::regex(R"re(("Pipe":\{"Id":"[^"]*","Version":)3)re"), "$01" + std::to_string(version));
        // The removals add up: version 2 lacks the simplification only, and version 1 lacks the
        // serial number too. Each pattern takes one comma with it, so that the JSON stays valid.
        if (version < 3)
            old = std::regex_replace(old, std::regex(R"re("CurveSimplifyEnum":-?[0-9]+,)re"), "");
        if (version < 2)
            old = std::regex_replace(old, std::regex(R"re(,"SerialNumber":"")re"), "");
        std::ofstream(path) << old;
        const ProjectDocument opened(ProjectDocument::GetManager().OpenDocument(FromUtf8(path.string()), false));
        ASSERT_TRUE(static_cast<IDocument*>(opened)) << ToUtf8(ProjectDocument::GetManager().GetLastError());
        const auto* const pipe = ObjectCast<Pipe>(ObjectCast<IGenericElement>(opened->GetElement(id))->GetExternalObject());
        EXPECT_EQ(pipe->GetDiameter(), 32);
        EXPECT_EQ(pipe->GetSerialNumber(), L"");
        EXPECT_TRUE(IsNear(pipe->GetEndPoint(), Vector3d(4000, 0, 1000)));
    }
    std::filesystem::remove(path);
}
