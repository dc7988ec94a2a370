// A duct from its drawing to its storing.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>

#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "TavoModel/Duct/DuctComponents.h"
#include "TavoModelInterface/IDuctSizeSettings.h"
#include "TavoModelInterface/IDuctType.h"
#include "TavoModelInterface/IMechanicalSystem.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IGenericElement.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Draws ducts into m_Document and looks at them from outside: through the bounding box, the
    // connectors, the parameters, the plan symbol and the stored file. Changes go through
    // m_Document.Change, and SetNumber follows the path of an edit in the panel.
    class DuctTest : public testing::Test
    {
    protected:
        static OwnerPtr<IParameter> GetParameter(const Duct& duct, const IParameterDefinition* definition)
        {
            return duct.GetOwnerElement()->GetElementParameters()->GetParameterByUid(definition->GetUid());
        }
        // Searches the list of all parameters, so it tells whether a definition is offered for
        // this duct, which depends on the shape of its section.
        static bool IsShown(const Duct& duct, const IParameterDefinition* definition)
        {
            return std::ranges::any_of(duct.GetOwnerElement()->GetElementParameters()->GetAllParameters(),
                                       [&](const auto& parameter) { return parameter->GetParameterDefinitionUid() == definition->GetUid(); });
        }
        // Reads the parameter, puts the value into it and hands it back through SetParameter,
        // whose answer is returned; the result of the transaction itself is not looked at. The
        // text of a refusal arrives in error, which may be null.
        bool SetNumber(Duct& duct, const IParameterDefinition* definition, double value, std::wstring* error = nullptr)
        {
            bool isWritten = false;
            m_Document.Change([&] {
                const OwnerPtr<IParameter> parameter = GetParameter(duct, definition);
                parameter->SetValueAsDouble(value);
                isWritten = duct.GetOwnerElement()->GetElementParameters()->SetParameter(parameter.get(), error);
            });
            return isWritten;
        }
        // Measures the box along the world axes, so the numbers show which way width and height
        // lie: a duct of 400 by 200 along X gives (2000, 400, 200).
        static Vector3d GetSize(const Duct& duct)
        {
            const Box3d box = sample::DuctDocument::GetBox(duct);
            return box.GetMaxPoint() - box.GetMinPoint();
        }

        sample::DuctDocument m_Document;
    };
} // namespace

TEST_F(DuctTest, StandsAsItsSectionIsTurned)
{
    // With the normal left as it is, a vertical duct has its width along X; setting the normal to
    // X below swaps the box to 200 by 400.
    DuctInput upright = m_Document.MakeRectangular({0, 0, 0}, {0, 0, 2000});
    DuctInput turned = upright;
    turned.CurveNormal = Vector3d::UnitX;
    DuctInput leaning = m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0});
    // This normal is neither of unit length nor square to the axis. Just its part across the duct,
    // along Z, can count, so the size must equal that of the plain case.
    leaning.CurveNormal = {5, 0, 5};
    const struct
    {
        DuctInput Input;
        Vector3d Size;
    } cases[] = {
        {m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0}), {2000, 400, 200}},
        {m_Document.MakeRectangular({0, 0, 0}, {0, -2000, 0}), {400, 2000, 200}},
        {upright, {400, 200, 2000}},
        {turned, {200, 400, 2000}},
        {leaning, {2000, 400, 200}},
        {m_Document.MakeRound({0, 0, 0}, {0, 0, 2000}), {300, 300, 2000}},
    };
    for (const auto& each : cases)
    {
        const Duct& duct = *m_Document.AddDuct(each.Input);
        EXPECT_TRUE(IsNear(GetSize(duct), each.Size, 1));
        const Coordinate3d start = duct.GetConnectorManager()->GetConnectorById(0)->GetCoordinate();
        // Connector 0 faces outwards, away from the duct's other end, and its Y axis is the normal
        // along which the height is measured.
        EXPECT_TRUE(IsNear(start.GetZ(), (duct.GetStartPoint() - duct.GetEndPoint()).Normalize()));
        EXPECT_TRUE(IsNear(start.GetY(), duct.GetCurveNormal()));
    }
}

TEST_F(DuctTest, EqualDuctsShareOneBody)
{
    // Gives the id of the element that holds the shared body, or an invalid id if the duct's shape
    // has no reference.
    const auto getShared = [](const Duct& duct) {
        const auto* const reference = MepGrepUtils::GetGRepReference(duct.GetGraphicsElementShape());
        return reference ? reference->GetHolderElementId() : ElementId();
    };
    const Duct& first = *m_Document.AddDuct(m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0}));
    // Same length and section in another place and direction. The third duct has width and height
    // exchanged, which makes another body.
    const Duct& same = *m_Document.AddDuct(m_Document.MakeRectangular({0, 900, 0}, {0, 2900, 0}));
    const Duct& turned = *m_Document.AddDuct(m_Document.MakeRectangular({0, 0, 900}, {2000, 0, 900}, 200, 400));
    // Without this check two invalid ids would compare equal and pass for a shared body.
    EXPECT_TRUE(getShared(first).IsValid());
    EXPECT_EQ(getShared(first), getShared(same));
    EXPECT_NE(getShared(first), getShared(turned));
}

TEST_F(DuctTest, AFailedCreationLeavesNothing)
{
    const size_t count = m_Document->GetAllElements().size();
    EXPECT_FALSE(Duct::Create(DuctInput()));
    DuctInput input = m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0});
    input.TypeId = m_Document.PipeTypeId;
    // The creations fail for different reasons: the type of a pipe, a length of zero, a height of
    // zero and a shape of -1. An element left half made by one of them would show in the count
    // afterwards.
    m_Document.Change([&] {
        EXPECT_FALSE(Duct::Create(input));
        EXPECT_FALSE(Duct::Create(m_Document.MakeRectangular({1, 2, 3}, {1, 2, 3})));
        EXPECT_FALSE(Duct::Create(m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0}, 300, 0))) << "without a section";
        EXPECT_FALSE(IDuctType::Create({m_Document, L"None", -1, {}, {}}));
    });
    EXPECT_EQ(m_Document->GetAllElements().size(), count);
}

TEST_F(DuctTest, TwistedDuctsAreNotJoined)
{
    DuctInput rolled = m_Document.MakeRectangular({2000, 0, 0}, {4000, 0, 0});
    // Square to the X axis and halfway between Y and Z, so the section is rolled by 45 degrees.
    rolled.CurveNormal = {0, 1, 1};
    Duct& first = *m_Document.AddDuct(m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0}));
    Duct& twisted = *m_Document.AddDuct(rolled);
    Duct& upright = *m_Document.AddDuct(m_Document.MakeRectangular({2000, 0, 0}, {4000, 0, 0}));
    const auto getEnd = [](Duct& duct, int id) { return duct.GetConnectorManager()->GetConnectorById(id); };
    m_Document.Change([&] {
        EXPECT_FALSE(getEnd(first, 1)->ConnectTo(getEnd(twisted, 0)));
        EXPECT_FALSE(getEnd(first, 1)->IsConnected() || getEnd(twisted, 0)->IsConnected());
        // The refused attempt must leave the end free for a duct that does fit.
        EXPECT_TRUE(getEnd(first, 1)->ConnectTo(getEnd(upright, 0)));
    });
}

TEST_F(DuctTest, DuctsOfTheThirdShapeHaveSizesButNoBody)
{
    DuctInput input = m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0}, 500, 300);
    m_Document.Change([&] { input.TypeId = IDuctType::Create({m_Document, L"Oval", 2, {}, {}})->GetElementId(); });
    const Duct& duct = *m_Document.AddDuct(input);
    EXPECT_FALSE(duct.GetGraphicsElementShape());
    EXPECT_EQ(duct.GetSizeString(), L"500mmx300mm");
    // The outline is a flat oval: two half circles of diameter 300 make 942.5, and two straight
    // pieces of 500 - 300 = 200 make 400. Times the length of 2000 that is about 2.685 million.
    EXPECT_NEAR(duct.GetSurfaceArea(), (Constants::MATH_PI * 300 + 400) * 2000, 1);
}

TEST_F(DuctTest, TheSectionTurnsWithTheDuct)
{
    Duct& duct = *m_Document.AddDuct(m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0}));
    // The transforms add up, as each starts from where the last one left the duct: (2000, 400,
    // 200) becomes (2000, 200, 400), then (200, 2000, 400), and the move leaves that as it is.
    const auto transform = [&](const Matrix4d& matrix) {
        m_Document.Change([&] { duct.GetOwnerElement()->GetTransformationComponent()->Transform(matrix); });
        return GetSize(duct);
    };
    EXPECT_TRUE(IsNear(transform(Matrix4d::MakeRotate({0, 0, 0}, Vector3d::UnitX, Constants::MATH_PI_2)), Vector3d(2000, 200, 400), 1));
    EXPECT_TRUE(IsNear(transform(Matrix4d::MakeRotate({0, 0, 0}, Vector3d::UnitZ, Constants::MATH_PI_2)), Vector3d(200, 2000, 400), 1));
    EXPECT_TRUE(IsNear(transform(Matrix4d::MakeTranslate({9, 9, 9})), Vector3d(200, 2000, 400), 1));
    m_Document.Change([&] { duct.SetEndPoint(duct.GetStartPoint() + Vector3d(0, 0, 3000)); });
    EXPECT_NEAR(GetSize(duct).GetZ(), 3000, 1);
    EXPECT_FALSE(duct.SetCurveNormal({}));

    Duct& flat = *m_Document.AddDuct(m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0}));
    // The normal Z would now run along the duct, so it has to turn with the axis, and the height
    // of 200 comes to lie along X. Laying the duct down again must bring back Z itself, not its
    // opposite.
    m_Document.Change([&] { EXPECT_TRUE(flat.SetEndPoint({0, 0, 2000})); });
    EXPECT_TRUE(IsNear(GetSize(flat), Vector3d(200, 400, 2000), 1));
    m_Document.Change([&] { EXPECT_TRUE(flat.SetEndPoint({2000, 0, 0})); });
    EXPECT_TRUE(IsNear(GetSize(flat), Vector3d(2000, 400, 200), 1));
    EXPECT_TRUE(IsNear(flat.GetCurveNormal(), Vector3d::UnitZ));
}

TEST_F(DuctTest, EditsInThePanelChangeItOrSayWhyNot)
{
    Duct& duct = *m_Document.AddDuct(m_Document.MakeRectangular({0, 0, 1000}, {4000, 0, 1000}));
    EXPECT_TRUE(SetNumber(duct, GetParamDef_WidthListParameter(), 500));
    // The bottom goes to 2000, so the axis lies half the height above it: 2000 + 200 / 2 = 2100.
    EXPECT_TRUE(SetNumber(duct, GetParamDef_BottomHeightParameter(), 2000));
    EXPECT_TRUE(IsNear(duct.GetStartPoint(), Vector3d(0, 0, 2100), 1));
    EXPECT_EQ(GetParameter(duct, GetParamDef_SizeParameter())->GetValueAsString(), L"500mmx200mm");
    // The formula is 2ab / (a + b), here about 285.7.
    EXPECT_NEAR(GetParameter(duct, GetParamDef_HydraulicDiameterParameter())->GetValueAsDouble(), 2 * 500 * 200 / 700.0, 1e-9);
    std::wstring error;
    // Zero and -5 get the text about the width, infinity and NaN the one about an invalid value.
    // None of them may change the 500 set before, and SetDiameter turns them down too.
    for (const double size : {0.0, -5.0, std::numeric_limits<double>::infinity(), std::numeric_limits<double>::quiet_NaN()})
    {
        EXPECT_FALSE(SetNumber(duct, GetParamDef_WidthListParameter(), size, &error));
        EXPECT_EQ(error, std::isfinite(size) ? L"宽度不能小于0" : L"参数值无效");
        EXPECT_FALSE(duct.SetDiameter(size));
    }
    EXPECT_EQ(duct.GetWidth(), 500);
    EXPECT_EQ(duct.GetDiameter(), 0);
    EXPECT_TRUE(IsShown(duct, GetParamDef_HeightListParameter()) && IsShown(duct, GetParamDef_EquivalentDiameterParameter()));
    EXPECT_FALSE(IsShown(duct, GetParamDef_DiameterListParameter()) || IsShown(duct, GetParamDef_SystemClassificationParameter()));

    const Duct& round = *m_Document.AddDuct(m_Document.MakeRound({0, 0, 0}, {4000, 0, 0}));
    EXPECT_TRUE(IsShown(round, GetParamDef_DiameterListParameter()));
    EXPECT_FALSE(IsShown(round, GetParamDef_WidthListParameter()));
}

TEST_F(DuctTest, ARiserShowsItsOutlineInCoarsePlans)
{
    const Duct& riser = *m_Document.AddDuct(m_Document.MakeRectangular({500, 0, 0}, {500, 0, 2000}));
    IModelView* const plan = m_Document.AddPlan();
    // Of the three levels just 0 has a symbol, the outline of the section seen from above.
    for (const int level : {0, 1, 2})
    {
        m_Document.Change([&] { plan->SetDetailLevel(level); });
        plan->UpdateViewSpecificShapes({riser.GetElementId()});
        const IGraphicsElementShape* const symbol = plan->GetElementViewSpecificShape(riser.GetElementId());
        EXPECT_EQ(symbol != nullptr, level == 0);
        // EXPECT_EQ does not end the test, so a null symbol has to be stepped over before it is
        // used.
        if (!symbol)
            continue;
        Box3d box;
        symbol->GetBox(box);
        EXPECT_TRUE(IsNear((box.GetMaxPoint() - box.GetMinPoint()).Vec2d(), Vector2d(400, 200), 1));
    }
}

TEST_F(DuctTest, ShowsTheSystemThatItBelongsTo)
{
    Duct& duct = *m_Document.AddDuct(m_Document.MakeRectangular({0, 0, 0}, {2000, 0, 0}));
    // Looks the parameter up anew on each call, so it sees the duct as the last transaction left
    // it.
    const auto getCode = [&] { return GetParameter(duct, GetParamDef_SystemCodeParameter())->GetValueAsString(); };
    IMechanicalSystem* system = nullptr;
    m_Document.Change([&] {
        const auto* const type = IMechanicalSystemType::Create({m_Document, MEPSystemClassification::SupplyAir, L"Supply air", {}, L"SF"});
        system = IMechanicalSystem::Create({m_Document, OrdinaryElement, type->GetElementId()});
        // The duct comes to belong to the system through one of its connectors, and taking that
        // same connector out ends it.
        system->Add(duct.GetConnectorManager()->GetConnectorById(0));
    });
    EXPECT_EQ(getCode(), L"SF");
    EXPECT_EQ(system->GetElementCount(), 1);
    m_Document.Change([&] { system->Delete(duct.GetConnectorManager()->GetConnectorById(0)); });
    EXPECT_EQ(getCode(), L"");
}

TEST_F(DuctTest, EarlierVersionsOpen)
{
    const ElementId id = m_Document.AddDuct(m_Document.MakeRectangular({0, 0, 1000}, {4000, 0, 1000}))->GetElementId();
    // The process id keeps test runs that go on side by side from writing to the same file.
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("duct" + std::to_string(getpid()));
    ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(m_Document, FromUtf8(path.string())));
    std::ifstream file(path);
    const std::string present{std::istreambuf_iterator<char>(file), {}};
    for (const int version : {1, 2, 3, 4})
    {
        // The edited text would no longer match the checksum, so that entry is taken out.
        std::string old = std::regex_replace(present, std::regex(R"(,"Checksum":"[0-9a-f]*")"), "");
        // The group is written $01 because a digit follows: $1 and the version 3 would read as
        // group 13. The pattern looks for version 4, the one written at present, and has to follow
        // when that is raised, or nothing is replaced.
        old = std::regex_replace(old, std::regex(R"re(("Duct":\{"Id":"[^"]*","Version":)4)re"), "$01" + std::to_string(version));
        // The removals add up: version 3 lacks the insulation, version 2 also CurveSimplifyEnum,
        // and version 1 also both alignments.
        if (version < 4)
            old = std::regex_replace(old, std::regex(R"re("DuctInsulationId":-?[0-9]+,)re"), "");
        // The group puts back the SerialNumber text that follows, so just the field before it
        // goes.
        if (version < 3)
            old = std::regex_replace(old, std::regex(R"re("CurveSimplifyEnum":-?[0-9]+,("SerialNumber":"","NdbParent|"SerialNumber))re"), "$1");
        if (version < 2)
            old = std::regex_replace(old, std::regex(R"re("(Horizontal|Vertical)Alignment":-?[0-9]+,)re"), "");
        // The temporary stream is closed at the end of the statement, so the text is written out
        // before the document is opened.
        std::ofstream(path) << old;
        const ProjectDocument opened(ProjectDocument::GetManager().OpenDocument(FromUtf8(path.string()), false));
        ASSERT_TRUE(static_cast<IDocument*>(opened)) << version << ToUtf8(ProjectDocument::GetManager().GetLastError());
        const auto* const duct = ObjectCast<Duct>(ObjectCast<IGenericElement>(opened->GetElement(id))->GetExternalObject());
        EXPECT_EQ(duct->GetSizeString(), L"400mmx200mm");
        // For version 1 the file no longer holds this value, so reading has to supply it.
        EXPECT_EQ(duct->GetVerticalAlignment(), tavo::VerticalAlignment::Middle);
        EXPECT_TRUE(IsNear(duct->GetEndPoint(), Vector3d(4000, 0, 1000)));
    }
    std::filesystem::remove(path);
}

TEST_F(DuctTest, ANewDocumentOffersSizes)
{
    IDuctSizeSettings& sizes = *IDuctSizeSettings::GetDuctSizeSettings(m_Document);
    EXPECT_EQ(sizes.GetRoundDuctSizeCount(), 5);
    EXPECT_EQ(sizes.GetRectangleDuctSizeCount(), 10);
    m_Document.Change([&] {
        // One of the three additions succeeds, which takes the count from 5 to 6.
        EXPECT_FALSE(sizes.AddRoundDuctSize(IMepSize::Create({300, 0, 0})));
        EXPECT_FALSE(sizes.AddRoundDuctSize(nullptr));
        EXPECT_TRUE(sizes.AddRoundDuctSize(IMepSize::Create({600, 0, 0})));
        EXPECT_TRUE(sizes.DeleteRectangleDuctSize(600));
        EXPECT_FALSE(sizes.DeleteRectangleDuctSize(600));
    });
    EXPECT_TRUE(sizes.IsContainsInRoundDuctSizes(600));
    // The two lists are separate: 600 was added to the round sizes and removed from the
    // rectangular ones.
    EXPECT_FALSE(sizes.IsContainsInRectangleDuctSizes(600));
    EXPECT_EQ(sizes.GetRoundDuctSizeCount(), 6);
}
