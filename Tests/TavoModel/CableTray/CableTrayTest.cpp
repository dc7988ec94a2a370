// A cable tray from its drawing to its storing.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>

#include "Support/CableTrayDocument.h"
#include "Support/Near.h"
#include "TavoModelInterface/ICableTraySizeSettings.h"
#include "TavoModelInterface/ICableTrayType.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Creates channel and ladder trays, edits them and checks what comes of it: direction, bodies,
    // sizes, parameters, symbols in plans and files opened again. gtest makes a new fixture, and
    // so a new document, for each test, which is why counts and ids in one test owe nothing to
    // another. Edits mostly run inside m_Document.Change, and what is rebuilt from them, such as
    // bodies and boxes, is read after it has returned. SetNumber and SetNothing write by way of
    // parameters, as a panel would, while the other helpers only read a tray's shape.
    class CableTrayTest : public testing::Test
    {
    protected:
        // Reads the parameter by its uid, puts the number into it and hands it back with
        // SetParameter, which may refuse. The result is the answer of SetParameter alone, so tests
        // look at the tray itself to see what the edit did. A caller who passes error gets the
        // reason for a refusal there.
        bool SetNumber(CableTray& tray, const IParameterDefinition* definition, double value, std::wstring* error = nullptr)
        {
            IElementParameters& parameters = *tray.GetOwnerElement()->GetElementParameters();
            bool isWritten = false;
            m_Document.Change([&] {
                const OwnerPtr<IParameter> parameter = parameters.GetParameterByUid(definition->GetUid());
                parameter->SetValueAsDouble(value);
                isWritten = parameters.SetParameter(parameter.get(), error);
            });
            return isWritten;
        }
        // Builds a parameter from nothing instead of reading the tray's own, so that its storage
        // kind can differ from the one that the definition is used with. Tests expect such a write
        // to be refused.
        bool SetNothing(CableTray& tray, const IParameterDefinition* definition, ParameterStorageType kind) // no number, text or element
        {
            const auto value = IParameter::CreateParameter(m_Document, kind, {}, definition->GetUid(), ParameterProcessType::Type3);
            value->SetValueAsDouble(std::numeric_limits<double>::quiet_NaN());
            bool isWritten = false;
            m_Document.Change([&] { isWritten = tray.GetOwnerElement()->GetElementParameters()->SetParameter(value.get()); });
            return isWritten;
        }
        // The extents lie along the axes of the model, not of the tray. A channel of 200 by 100
        // along X gives {2000, 200, 100}, and the same one upright and open to X gives {100, 200,
        // 2000}.
        static Vector3d GetSize(const CableTray& tray)
        {
            const Box3d box = sample::CableTrayDocument::GetBox(tray);
            return box.GetMaxPoint() - box.GetMinPoint();
        }
        // Null means that the tray holds a shape of its own instead of a reference to a shared
        // one. Equal pointers mean that two trays use the very same shape.
        static const IGraphicsElementShape* GetSharedShape(const CableTray& tray)
        {
            const auto* const reference = MepGrepUtils::GetGRepReference(tray.GetGraphicsElementShape());
            return reference ? reference->GetHolderShape(tray.GetDocument()) : nullptr;
        }

        // What is seen of a tray at fine detail, in its own frame when it shares its shape.
        static std::vector<const IGraphicsBRepBody*> GetBodies(const CableTray& tray)
        {
            const IGraphicsElementShape* const shape = GetSharedShape(tray) ? GetSharedShape(tray) : tray.GetGraphicsElementShape();
            std::vector<const IGraphicsBRepBody*> bodies;
            for (int i = 0; i < shape->GetChildrenCount(); ++i)
            {
                const auto* const body = ObjectCast<IGraphicsBRepBody>(shape->GetChild(i));
                if (body && body->GetDisplayState() == GraphicsDisplayState::Normal)
                    bodies.push_back(body);
            }
            // Relies on that body being the last one on display. If another were added behind it,
            // the wrong one would be dropped and the counts in the tests would still look right.
            bodies.pop_back(); // that of medium detail
            return bodies;
        }

        sample::CableTrayDocument m_Document;
    };
} // namespace

TEST_F(CableTrayTest, OpensToItsNormal)
{
    // Replaces only the normal, which may be of any length, lie along the tray or be zero.
    const auto makeOpening = [&](const Vector3d& end, const Vector3d& normal) {
        CableTrayInput input = m_Document.MakeChannel({0, 0, 0}, end);
        input.CurveNormal = normal;
        return input;
    };
    // The first three cases keep the normal that MakeChannel gives: a level tray then opens to Z,
    // and an upright one to X whether it runs up or down. {0, -3, 0} is brought to unit length.
    // {2, 0, 0} lies along its tray and a zero vector has no direction, so both give way to Z.
    const struct
    {
        CableTrayInput Input;
        Vector3d Up, Size;
    } cases[] = {
        {m_Document.MakeChannel({0, 0, 0}, {2000, 0, 0}), Vector3d::UnitZ, {2000, 200, 100}},
        {m_Document.MakeChannel({0, 0, 0}, {0, 0, 2000}), Vector3d::UnitX, {100, 200, 2000}},
        {m_Document.MakeChannel({0, 0, 0}, {0, 0, -2000}), Vector3d::UnitX, {100, 200, 2000}},
        {makeOpening({0, 0, 2000}, {0, -3, 0}), {0, -1, 0}, {200, 100, 2000}},
        {makeOpening({2000, 0, 0}, {2, 0, 0}), Vector3d::UnitZ, {2000, 200, 100}},
        {makeOpening({2000, 0, 0}, {0, 0, 0}), Vector3d::UnitZ, {2000, 200, 100}},
    };
    for (const auto& each : cases)
    {
        CableTray* tray = nullptr;
        m_Document.Change([&] {
            tray = CableTray::Create(each.Input);
            // Read while the change is still open: connector 0 must have its place and axes as
            // soon as Create returns, not only after the document has been rebuilt.
            const Coordinate3d start = tray->GetConnectorManager()->GetConnectorById(0)->GetCoordinate(); // to be joined at once
            // The Z axis of a connector points out of the tray. At the start of a tray from 0 to
            // 2000 along X that is -X, which is start less end.
            EXPECT_TRUE(IsNear(start.GetZ(), (each.Input.StartPoint - each.Input.EndPoint).Normalize()));
            // The Y axis of a connector is the side to which the tray opens, so fittings can tell
            // from it how to turn.
            EXPECT_TRUE(IsNear(start.GetY(), each.Up));
        });
        EXPECT_TRUE(IsNear(tray->GetCurveNormal(), each.Up));
        EXPECT_TRUE(IsNear(GetSize(*tray), each.Size, 1));
    }
    CableTray& sloping = *m_Document.AddTray(m_Document.MakeChannel({0, 0, 0}, {1000, 0, 1000}));
    // The opening is square to the tray and as near to Z as that allows. Z less its part along (1,
    // 0, 1) is (-0.5, 0, 0.5), which has the direction (-1, 0, 1).
    EXPECT_TRUE(IsNear(sloping.GetCurveNormal(), Vector3d(-1, 0, 1).Normalize()));
    // A zero vector is refused here, whereas creation above replaced it by a default.
    EXPECT_FALSE(sloping.SetCurveNormal({}));
}

TEST_F(CableTrayTest, AFailedCreationLeavesNothing)
{
    // Taken before the attempts, so that an element which is made first and not removed when a
    // later check fails would show as a higher count.
    const size_t count = m_Document->GetAllElements().size();
    EXPECT_FALSE(CableTray::Create(CableTrayInput()));
    CableTrayInput input = m_Document.MakeChannel({0, 0, 0}, {2000, 0, 0});
    // An element that exists but is no cable tray type.
    input.TypeId = m_Document.PipeTypeId;
    m_Document.Change([&] {
        EXPECT_FALSE(CableTray::Create(input));
        // Start and end are the same point, so there is no direction to run in.
        EXPECT_FALSE(CableTray::Create(m_Document.MakeChannel({1, 2, 3}, {1, 2, 3})));
        EXPECT_FALSE(ICableTrayType::Create({m_Document, L"None", {}, CableTrayShape::None}));
    });
    EXPECT_EQ(m_Document->GetAllElements().size(), count);
}

TEST_F(CableTrayTest, AChannelIsOpenAndALadderHasRungs)
{
    const auto channel = GetBodies(*m_Document.AddTray(m_Document.MakeChannel({0, 0, 0}, {0, 1000, 0})));
    ASSERT_EQ(channel.size(), 1u);
    // The bottom takes the full width, 200 * 2.5 = 500. The two walls stand on it and are 100 -
    // 2.5 = 97.5 high, 487.5 together. A section of 987.5 over a length of 1000 gives 987500.
    EXPECT_NEAR(channel[0]->GetBody()->GetVolume(), (200 * 2.5 + 2 * 97.5 * 2.5) * 1000, 1);
    // The body is in the tray's own frame: X across, Y to the opening and Z along the tray, with
    // the middle of the section at zero. At Y = 49, just below the rim, there is nothing between
    // the walls, while Y = -49 lies in the bottom, which reaches from -50 to -47.5.
    EXPECT_FALSE(channel[0]->GetBody()->HasInside({0, 49, 500}));
    EXPECT_TRUE(channel[0]->GetBody()->HasInside({0, -49, 500}));

    // Rungs are 25 long and centred on each 200, so the first begins at 187.5. At 225 the one
    // around 200 still has room, at 224 a single rung begins at the middle, 112. At 50 it runs
    // from 25 to 50 and just fits, while at 49 it would end at 24.5 + 25 = 49.5, so there is none.
    const struct
    {
        double Length;
        std::vector<double> Rungs; // where they begin
    } cases[] = {{1000, {187.5, 387.5, 587.5, 787.5}}, {225, {187.5}}, {224, {112}}, {50, {25}}, {49, {}}};
    for (const auto& each : cases)
    {
        const auto ladder = GetBodies(*m_Document.AddTray(m_Document.MakeLadder({0, 0, 0}, {0, each.Length, 0})));
        // Two rails and the rungs. It must be an ASSERT, because the lines below index into the
        // list.
        ASSERT_EQ(ladder.size(), 2 + each.Rungs.size()) << each.Length;
        EXPECT_TRUE(IsNear(ladder[0]->GetBody()->GetBox(), Box3d({-100, -50, 0}, {-80, 50, each.Length})));
        EXPECT_TRUE(IsNear(ladder[1]->GetBody()->GetBox(), Box3d({80, -50, 0}, {100, 50, each.Length})));
        for (size_t i = 0; i < each.Rungs.size(); ++i)
            EXPECT_TRUE(IsNear(ladder[2 + i]->GetBody()->GetBox(), Box3d({-80, -50, each.Rungs[i]}, {80, -25, each.Rungs[i] + 25})));
    }
}

TEST_F(CableTrayTest, EqualTraysShareOneBodyUntilARungMoves)
{
    CableTray& first = *m_Document.AddTray(m_Document.MakeLadder({0, 0, 0}, {2000, 0, 0}));
    // Runs up instead of along X and lies elsewhere, but has the same length and section, so in
    // its own frame it is the same body.
    const CableTray& same = *m_Document.AddTray(m_Document.MakeLadder({0, 900, 0}, {0, 900, 2000}));
    const CableTray& channel = *m_Document.AddTray(m_Document.MakeChannel({0, 0, 900}, {2000, 0, 900}));
    EXPECT_TRUE(GetSharedShape(first));
    EXPECT_EQ(GetSharedShape(first), GetSharedShape(same));
    EXPECT_NE(GetSharedShape(first), GetSharedShape(channel));
    // Rungs at 200, 400 and so on up to 1800 make nine. One at 2000 would stick out over the end.
    EXPECT_EQ(GetBodies(first).size(), 2u + 9);
    m_Document.Change([&] {
        // A rung is itself 25 long, so a space of 25 would leave no gap between them.
        EXPECT_FALSE(first.SetRungSpace(25));
        EXPECT_TRUE(first.SetRungSpace(500));
    });
    // Rungs at 500, 1000 and 1500.
    EXPECT_EQ(GetBodies(first).size(), 2u + 3);
    // The edit must give the first tray another shape and not alter the one that both used, or
    // this tray would lose rungs too.
    EXPECT_EQ(GetBodies(same).size(), 2u + 9);
    EXPECT_TRUE(IsNear(GetSize(first), Vector3d(2000, 200, 100), 1));
}

// Its walls and rails must find room.
TEST_F(CableTrayTest, ATooNarrowSizeIsRefused)
{
    // Creation corrects where the setters below refuse: two rails of 20 don't fit into a width of
    // 30, so the width becomes 200, while the height of 60 is good and stays.
    const CableTray& narrow = *m_Document.AddTray(m_Document.MakeLadder({0, 0, 0}, {2000, 0, 0}, 30, 60));
    EXPECT_EQ(narrow.GetWidth(), 200);
    EXPECT_EQ(narrow.GetHeight(), 60);

    CableTray& tray = *m_Document.AddTray(m_Document.MakeChannel({0, 0, 0}, {2000, 0, 0}));
    // Calls both setters whatever the first one says. C++ leaves open which of the two arguments
    // is evaluated first, so neither result may depend on the other.
    const auto trySizes = [&](double width, double height) { return std::pair(tray.SetWidth(width), tray.SetHeight(height)); };
    m_Document.Change([&] {
        // NaN compares false with everything, so a check that only asks whether a size is too
        // small would let it pass.
        for (const double size : {0.0, -5.0, std::numeric_limits<double>::infinity(), std::numeric_limits<double>::quiet_NaN()})
            EXPECT_EQ(trySizes(size, size), std::pair(false, false));
        // Walls and bottom are 2.5 thick, so 8 leaves 3 between the walls and 5.5 leaves 3 above
        // the bottom. That is still refused, and a little more is accepted.
        EXPECT_EQ(trySizes(8, 5.5), std::pair(false, false));
        EXPECT_EQ(trySizes(8.01, 5.6), std::pair(true, true));
    });
    m_Document.Change([&] {
        // All of these elements exist, and the last is the tray itself, but none is a type of
        // cable tray.
        for (const ElementId& id : {m_Document.PipeTypeId, m_Document.LevelId, narrow.GetElementId(), tray.GetElementId()})
            EXPECT_FALSE(tray.SetTypeId(id));
        EXPECT_TRUE(tray.SetTypeId(m_Document.LadderTypeId));
        // The channel was 8.01 by 5.6, too small for rails of 20, so the change of type brings in
        // sizes that fit.
        EXPECT_EQ(std::pair(tray.GetWidth(), tray.GetHeight()), std::pair(200.0, 50.0));
        EXPECT_EQ(trySizes(43, 23), std::pair(false, false));
        EXPECT_EQ(trySizes(44, 24), std::pair(true, true));
    });
    // At a width of 44 the second rail reaches from 2 to 22.
    EXPECT_NEAR(GetBodies(tray)[1]->GetBody()->GetBox().GetMinPoint().GetX(), 2, 1e-6); // rails of 20
}

TEST_F(CableTrayTest, EditsInThePanelChangeItOrSayWhyNot)
{
    CableTray& tray = *m_Document.AddTray(m_Document.MakeChannel({0, 0, 1000}, {4000, 0, 1000}));
    const IElementParameters& parameters = *tray.GetOwnerElement()->GetElementParameters();
    EXPECT_TRUE(SetNumber(tray, GetParamDef_HeightListParameter(), 200));
    EXPECT_TRUE(SetNumber(tray, GetParamDef_BottomHeightParameter(), 2000));
    // The axis runs through the middle of the height, so a bottom at 2000 and a height of 200 put
    // it at 2100. The height must be written first for this sum.
    EXPECT_TRUE(IsNear(tray.GetStartPoint(), Vector3d(0, 0, 2100), 1));
    std::wstring error;
    // Twice the wall of 2.5 is 5, and the width must be more than that.
    EXPECT_FALSE(SetNumber(tray, GetParamDef_WidthListParameter(), 5, &error));
    EXPECT_EQ(error, L"宽度必须大于两倍的厚度");
    EXPECT_EQ(parameters.GetParameterByUid(GetParamDef_CableTrayTypeParameter()->GetUid())->GetValueAsString(), L"Channel");

    ElementId upperId;
    m_Document.Change([&] {
        upperId = ruk::ILevel::Create(m_Document, L"2F", 3000)->GetElementId();
        const OwnerPtr<IParameter> level = parameters.GetParameterByUid(GetParamDef_ReferenceLevelParameter()->GetUid());
        // The tray keeps its height above its level, so a level that is 3000 higher lifts the axis
        // from 2100 to 5100.
        level->SetValueAsElementId(upperId);
        EXPECT_TRUE(tray.GetOwnerElement()->GetElementParameters()->SetParameter(level.get(), nullptr));
    });
    EXPECT_FALSE(SetNothing(tray, GetParamDef_ReferenceLevelParameter(), ParameterStorageType::ElementId));
    // These three hold one of a few choices. NaN or a text names none of them and must be refused,
    // not turned into some choice.
    for (const IParameterDefinition* const number :
         {GetParamDef_HorizontalAlignmentParameter(), GetParamDef_VerticalAlignmentParameter(), GetParamDef_CableTrayUsageParameter()})
        EXPECT_FALSE(SetNothing(tray, number, ParameterStorageType::Double) || SetNothing(tray, number, ParameterStorageType::Text));
    // The refused writes above must have left both the level and the place as they were.
    EXPECT_EQ(tray.GetAssociatedPlaneId(), upperId);
    EXPECT_TRUE(IsNear(tray.GetStartPoint(), Vector3d(0, 0, 5100), 1));

    // Several edits in one change make one step, so the single Undo below takes back the coating
    // and the usage together.
    m_Document.Change([&] {
        EXPECT_TRUE(tray.SetHasFireProofCoating(false));
        EXPECT_TRUE(tray.SetHasFireProofCoating(true));
        const OwnerPtr<IParameter> usage = parameters.GetParameterByUid(GetParamDef_CableTrayUsageParameter()->GetUid());
        usage->SetValueAsInt(2);
        EXPECT_TRUE(tray.GetOwnerElement()->GetElementParameters()->SetParameter(usage.get(), nullptr));
    });
    EXPECT_EQ(static_cast<int>(tray.GetCableTrayUsage()), 2);
    UndoRedoUtils::Undo(m_Document);
    EXPECT_FALSE(tray.GetHasFireProofCoating());
    EXPECT_EQ(tray.GetCableTrayUsage(), CableTrayUsage::Default);
}

TEST_F(CableTrayTest, ATypeShowsAndChangesItsFittings)
{
    IElement& type = *m_Document->GetElement(m_Document.ChannelTypeId);
    const auto get = [&] {
        return type.GetElementParameters()->GetParameterByUid(GetParamDef_VerticalInsideBendCableTrayTypeParameter()->GetUid());
    };
    const auto set = [&](const ElementId& id) {
        bool isWritten = false;
        m_Document.Change([&] {
            const OwnerPtr<IParameter> parameter = get();
            parameter->SetValueAsElementId(id);
            isWritten = type.GetElementParameters()->SetParameter(parameter.get(), nullptr);
        });
        return isWritten;
    };
    const auto& fittings = m_Document.FittingTypes.Channel;
    EXPECT_EQ(get()->GetValueAsElementId(), fittings.at(FittingPartType::ChannelVerticalInsideElbow));
    // A ladder's bend is accepted for a channel type: the kind of bend counts here, not the shape
    // of tray that it was made for.
    const ElementId other = m_Document.FittingTypes.Ladder.at(FittingPartType::LadderVerticalInsideElbow);
    EXPECT_TRUE(set(other));
    EXPECT_EQ(get()->GetValueAsElementId(), other);
    // No id at all, a tray type, an unknown id, the bend to the other side, a level bend and a
    // tee. The last three are fittings for channels, but of another kind.
    for (const ElementId& id : {ElementId(), m_Document.ChannelTypeId, ElementId(123456), fittings.at(FittingPartType::ChannelVerticalOutsideElbow),
                                fittings.at(FittingPartType::ChannelHorizontalElbow), fittings.at(FittingPartType::ChannelTee)})
        EXPECT_FALSE(set(id)) << id.GetValue() << " is no such fitting";
    EXPECT_EQ(get()->GetValueAsElementId(), other);
}

TEST_F(CableTrayTest, ARiserIsCrossedInPlans)
{
    CableTrayInput input = m_Document.MakeChannel({500, 0, 0}, {500, 0, 2000});
    // Open to Y, the width of 200 lies along X and the height of 100 along Y, as the second size
    // below expects.
    input.CurveNormal = Vector3d::UnitY;
    const CableTray& riser = *m_Document.AddTray(input);
    IModelView* const plan = m_Document.AddPlan();
    // A stroke 105 long at 45 degrees spans 105 / sqrt(2), about 74.2, both ways.
    const double side = 105 / std::sqrt(2);
    // Indexed by detail level. Nothing at level 2 means that the view has no symbol of its own for
    // the riser there.
    const std::optional<Vector2d> sizes[] = {Vector2d(side, side), Vector2d(200, 100), std::nullopt};
    for (const int level : {0, 1, 2})
    {
        m_Document.Change([&] { plan->SetDetailLevel(level); });
        plan->UpdateViewSpecificShapes({riser.GetElementId()});
        const IGraphicsElementShape* const symbol = plan->GetElementViewSpecificShape(riser.GetElementId());
        ASSERT_EQ(symbol != nullptr, sizes[level].has_value());
        if (!symbol)
            continue;
        Box3d box;
        symbol->GetBox(box);
        EXPECT_TRUE(IsNear((box.GetMaxPoint() - box.GetMinPoint()).Vec2d(), *sizes[level], 1e-3));
    }
}

TEST_F(CableTrayTest, EarlierVersionsOpen)
{
    CableTrayInput input = m_Document.MakeChannel({0, 0, 1000}, {4000, 0, 1000});
    // Right is 2 and the middle is 1, so an alignment that is lost on reading shows up in versions
    // 2 to 4.
    input.HorizontalAlignment = HorizontalAlignment::Right;
    const ElementId id = m_Document.AddTray(input)->GetElementId();
    // The process id keeps test runs that go on at the same time from writing to one file.
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("tray" + std::to_string(getpid()));
    ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(m_Document, FromUtf8(path.string())));
    std::ifstream file(path);
    const std::string present{std::istreambuf_iterator<char>(file), {}};
    // Cells 1 to 3 are the row with vertical 0, 4 and 5 the sides of the middle row and 6 to 8 the
    // row with vertical 2. The middle has no number of its own, so 0 and 9, which name no cell,
    // both give 1 and 1.
    const struct
    {
        int Version;
        int Alignment; // of version 1: a cell around the middle, row by row
        int Horizontal, Vertical;
    } cases[] = {{4, 0, 2, 1}, {3, 0, 2, 1}, {2, 0, 2, 1}, {1, 0, 1, 1}, {1, 1, 0, 0}, {1, 3, 2, 0}, {1, 4, 0, 1}, {1, 5, 2, 1}, {1, 6, 0, 2}, {1, 8, 2, 2}, {1, 9, 1, 1}};
    for (const auto& each : cases)
    {
        // The checksum belongs to the text as it was saved and wouldn't fit once that is edited.
        std::string old = std::regex_replace(present, std::regex(R"(,"Checksum":"[0-9a-f]*")"), "");
        const auto replace = [&](const char* from, const std::string& to) { old = std::regex_replace(old, std::regex(from), to); };
        // The group is written as $01 because the version's digit follows at once: "$1" and "4"
        // together would be read as group 14.
        replace(R"re(("CableTray":\{"Id":"[^"]*","Version":)4)re", "$01" + std::to_string(each.Version));
        // Each older version also lacks what the later ones brought, so the steps add up. This one
        // must come first, as its pattern needs CableTrayUsage, which the next step takes out.
        // What follows the removed value is matched too, so that the same key in other records
        // stays.
        if (each.Version < 4)
            replace(R"re("CurveSimplifyEnum":-?[0-9]+,("BuildingStoreyId":[0-9]+,"CableTrayUsage"))re", "$1");
        if (each.Version < 3)
            replace(R"re(,"CableTrayUsage":-?[0-9]+)re", "");
        if (each.Version < 2)
            replace(R"re("HorizontalAlignment":[0-9]+,"VerticalAlignment":[0-9]+)re", "\"SectAlign\":" + std::to_string(each.Alignment));
        // The stream is a temporary and closes at the end of the statement, so the whole text is
        // on disk before the document is opened.
        std::ofstream(path) << old;
        const ProjectDocument opened(ProjectDocument::GetManager().OpenDocument(FromUtf8(path.string()), false));
        ASSERT_TRUE(static_cast<IDocument*>(opened)) << each.Version << ToUtf8(ProjectDocument::GetManager().GetLastError());
        const auto* const tray = ObjectCast<CableTray>(ObjectCast<IGenericElement>(opened->GetElement(id))->GetExternalObject());
        EXPECT_EQ(static_cast<int>(tray->GetHorizontalAlignment()), each.Horizontal) << each.Version << " " << each.Alignment;
        EXPECT_EQ(static_cast<int>(tray->GetVerticalAlignment()), each.Vertical) << each.Version << " " << each.Alignment;
        EXPECT_EQ(tray->GetCableTrayShape(), CableTrayShape::Channel);
        EXPECT_TRUE(IsNear(tray->GetEndPoint(), Vector3d(4000, 0, 1000)));
    }
    std::filesystem::remove(path);
}

TEST_F(CableTrayTest, ANewDocumentOffersSizes)
{
    ICableTraySizeSettings& sizes = *ICableTraySizeSettings::GetCableTraySizeSettings(m_Document);
    EXPECT_EQ(sizes.GetCableTraySizeCount(CableTrayShape::Channel), 10);
    EXPECT_EQ(sizes.GetCableTraySizeCount(CableTrayShape::Ladder), 10);
    EXPECT_EQ(sizes.GetCableTraySizeCount(CableTrayShape::None), 0);
    m_Document.Change([&] {
        // 300 is among the sizes of a new document, and a size can't be listed twice.
        EXPECT_FALSE(sizes.AddCableTraySize(CableTrayShape::Channel, IMepSize::Create({300, 0, 0})));
        EXPECT_FALSE(sizes.AddCableTraySize(CableTrayShape::None, IMepSize::Create({600, 0, 0})));
        EXPECT_TRUE(sizes.AddCableTraySize(CableTrayShape::Channel, IMepSize::Create({600, 0, 0})));
        EXPECT_TRUE(sizes.DeleteCableTraySize(CableTrayShape::Ladder, 150));
        EXPECT_FALSE(sizes.DeleteCableTraySize(CableTrayShape::Ladder, 150));
    });
    EXPECT_TRUE(sizes.IsContainsInCableTraySizes(CableTrayShape::Channel, 600));
    // Each shape has its own list, so 600 was added for channels only.
    EXPECT_FALSE(sizes.IsContainsInCableTraySizes(CableTrayShape::Ladder, 600));
    EXPECT_EQ(sizes.GetCableTraySizeCount(CableTrayShape::Ladder), 9);
}
