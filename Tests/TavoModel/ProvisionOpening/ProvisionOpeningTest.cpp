// Openings for pipes: those of families, and those that are elements of their own.
#include <gtest/gtest.h>

#include "Host/HangerFamilies.h"
#include "Support/Near.h"
#include "Support/PipeDocument.h"
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModelInterface/IMepProvisionOpening.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"

using namespace zund;
using namespace tavo;
using Categories = TavoCategoryUniIdentities;

namespace
{
    // The fixture is itself the document, which is why *this is passed wherever one is wanted.
    // Openings come in two kinds, instances of a family type and the deprecated ones without a
    // family, and several tests run the same checks on both.
    class ProvisionOpeningTest : public testing::Test, public sample::PipeDocument
    {
    protected:
        ProvisionOpeningTest()
        {
            Change([&] { m_Types = host::LoadHangerFamilies(*this); });
        }
        ElementId AddOpening(const Vector3d& point)
        {
            MepInstanceInput input;
            input.Document = *this;
            input.InstanceTypeId = m_Types.Void;
            input.AssociatedPlaneId = LevelId;
            input.CategoryUid = Categories::BICU_PROVISION_VOID_OPENING;
            input.Position = point;
            ElementId id;
            Change([&] { id = IMepProvisionOpeningNew::Create(input)->GetElementId(); });
            return id;
        }
        // Input for the deprecated kind, with 100 for each size and no position, which puts the
        // opening at the origin. Both directions are longer than 1, yet ExpectSoundValues wants
        // unit length back from the opening.
        MepProvisionOpeningInput MakeLegacyInput(const UniIdentity& category, SectionType section) const
        {
            MepProvisionOpeningInput input;
            input.Document = *this;
            input.AssociatedPlaneId = LevelId;
            input.CategoryUid = category;
            input.SectionType = section;
            input.Length = input.Diameter = input.Width = input.Height = 100;
            input.LengthDirection = {5, 0, 0};
            input.SectionHeightDirection = {0, 0, 2};
            return input;
        }
        ElementId AddLegacyOpening(const MepProvisionOpeningInput& input)
        {
            ElementId id;
            Change([&] { id = IMepProvisionOpening_Deprecated::Create(input)->GetElementId(); });
            return id;
        }
        // Each kind has a converter with its own result type, so if constexpr is needed: with a
        // plain if, the branch not taken would have to compile too. Asking for the family kind
        // gives null for a deprecated opening, and getCurveIds uses this to tell them apart.
        template <class Opening>
        static Opening* Get(IDocument* document, const ElementId& id)
        {
            IElement* const element = document->GetElement(id);
            if constexpr (std::is_same_v<Opening, IMepProvisionOpeningNew>)
                return TavoAndZundElementConverter::ToProvisionOpeningNew(element);
            else
                return ObjectCast<Opening>(TavoAndZundElementConverter::ToMepGenericElement(element));
        }
        IMepProvisionOpeningNew* GetOpening(const ElementId& id) const { return Get<IMepProvisionOpeningNew>(*this, id); }
        // The element must have a shape. The last test makes one without, and so looks at it
        // directly.
        Box3d GetBox(const ElementId& id) const
        {
            Box3d box;
            (*this)->GetElement(id)->GetElementModelShape()->GetGraphicsElementShape()->GetBox(box);
            return box;
        }
        // What both kinds say and take.
        template <class Opening>
        void ExpectSoundValues(Opening& opening)
        {
            const auto describe = [&] {
                return std::tuple(opening.GetSectionType(), opening.GetLength(), opening.GetDiameter(), opening.GetWidth(), opening.GetHeight(),
                                  opening.GetDirection().GetX(), opening.GetUpDirection().GetZ());
            };
            EXPECT_EQ(describe(), std::tuple(SectionType::Round, 100., 100., 100., 100., 1., 1.));
            // The chain stops at the first setter that returns true, so it is false just when all
            // eight calls refuse. Refused are section types 2 and -1, sizes that are zero,
            // negative, NaN or as small as 1e-9, and directions of zero length.
            EXPECT_FALSE(opening.SetSectionType(2) || opening.SetSectionType(-1) || opening.SetLength(0) || opening.SetDiameter(-1) || opening.SetWidth(1e-9) ||
                         opening.SetHeight(std::nan("")) || opening.SetDirection({}) || opening.SetUpDirection({}));
            EXPECT_EQ(describe(), std::tuple(SectionType::Round, 100., 100., 100., 100., 1., 1.));

            (*this)->GetRegenerator()->ClearMarkLists();
            // The chain gets to its end if each setter succeeds. Once SetDirection has turned the
            // length to Z, the up direction is still Z as well; this must be accepted until the
            // next call moves it.
            EXPECT_TRUE(opening.SetSectionType(1) && opening.SetLength(0.5) && opening.SetDiameter(2) && opening.SetWidth(3) && opening.SetHeight(4) &&
                        opening.SetDirection({0, 0, 5}) && opening.SetUpDirection({-3, 0, 0}));
            // One mark for each of the seven setters, all with the same id. The lists were emptied
            // just before, or marks of earlier changes would be counted too.
            EXPECT_EQ((*this)->GetRegenerator()->GetMarks(), std::vector(7, opening.GetSectionSizeRdId()));
            EXPECT_EQ(describe(), std::tuple(SectionType::Rectangular, 0.5, 2., 3., 4., 0., 0.));
            EXPECT_TRUE(IsNear(opening.GetDirection(), Vector3d::UnitZ));

            EXPECT_TRUE(opening.SetPositionPoint({100, 200, 300}));
            EXPECT_EQ(opening.GetBottomOffset(), 300);
            EXPECT_TRUE(opening.SetBottomOffset(400));
            EXPECT_FALSE(opening.SetPositionPoint({std::nan(""), 0, 0}));
            // A change of level keeps the offset and moves the opening: 3000 for the new level
            // plus the offset of 400 gives a Z of 3400.
            EXPECT_TRUE(opening.SetAssociatedPlaneId(ruk::ILevel::Create(*this, L"2F", 3000)->GetElementId()));
            EXPECT_TRUE(IsNear(opening.GetPositionPoint(), {100, 200, 3400}));
        }

        host::HangerTypes m_Types;
    };
} // namespace

TEST_F(ProvisionOpeningTest, KeepsItsValues)
{
    const ElementId id = AddOpening({1000, 0, 0});
    // The opening is 100 long from its position at 1000, and its shape sticks out by 20 at either
    // end: 1000 - 20 = 980 and 1000 + 100 + 20 = 1120.
    EXPECT_TRUE(IsNear(GetBox(id), {{980, -100, -100}, {1120, 100, 100}}));
    EXPECT_NE(TavoAndZundElementConverter::ToProvisionOpeningTypeNew((*this)->GetElement(m_Types.Casing)), nullptr);
    const ElementId legacyId = AddLegacyOpening(MakeLegacyInput(Categories::BICU_PROVISION_VOID_OPENING, SectionType::Round));
    // Both kinds are changed within one Change, so the single Undo further down takes back
    // everything ExpectSoundValues did.
    Change([&] {
        ExpectSoundValues(*GetOpening(id));
        ExpectSoundValues(*Get<IMepProvisionOpening_Deprecated>(*this, legacyId));
    });
    ProjectDocument opened(SaveAndOpen(*this));
    EXPECT_EQ(Get<IMepProvisionOpeningNew>(opened, id)->GetHeight(), 4);
    EXPECT_EQ(Get<IMepProvisionOpening_Deprecated>(opened, legacyId)->GetHeight(), 4);
    UndoRedoUtils::Undo(*this);
    EXPECT_EQ(GetOpening(id)->GetHeight(), 100);
    EXPECT_TRUE(IsNear(GetOpening(id)->GetPositionPoint(), {1000, 0, 0}));
}

TEST_F(ProvisionOpeningTest, IsDrawnWithItsPresentLengthAndDirection)
{
    const ElementId id = AddOpening({1000, 0, 0});
    Change([&] { GetOpening(id)->SetLength(300); });
    EXPECT_TRUE(IsNear(GetBox(id), {{980, -100, -100}, {1320, 100, 100}}));
    Change([&] { GetOpening(id)->SetDirection({0, 1, 0}); });
    // The opening turns about its position: the 300 of its length, with 20 more at either end, now
    // run along Y from -20 to 320.
    EXPECT_TRUE(IsNear(GetBox(id), {{900, -20, -100}, {1100, 320, 100}}));
}

TEST_F(ProvisionOpeningTest, NamesTheCopyOfItsPipeOnlyWhenThatIsCopiedToo)
{
    const ElementId pipeId = AddPipe({0, 0, 0}, {4000, 0, 0})->GetElementId();
    const ElementId wallId(4711); // of another module
    const ElementId ids[] = {AddOpening({1000, 0, 0}), AddLegacyOpening(MakeLegacyInput(Categories::BICU_PROVISION_VOID_OPENING, SectionType::Round))};
    const auto getCurveIds = [&](const ElementId& id) {
        const IMepProvisionOpeningNew* const opening = GetOpening(id);
        return opening ? opening->GetMepCurveIds() : Get<IMepProvisionOpening_Deprecated>(*this, id)->GetMepCurveIds();
    };
    Change([&] {
        // The doubled id has to stay doubled; the checks below expect two entries.
        GetOpening(ids[0])->SetMepCurveIds({pipeId, pipeId});
        GetOpening(ids[0])->SetStructureIds({wallId});
        Get<IMepProvisionOpening_Deprecated>(*this, ids[1])->SetMepCurveIds({pipeId, pipeId});
    });
    for (const ElementId& id : ids)
    {
        const Box3d box = GetBox(id);
        std::map<ElementId, ElementId> alone, together;
        Change([&] {
            // Copied alone, the opening goes on naming the original pipe, and the single entry in
            // the map shows that the pipe isn't copied along. Copied with the pipe, both its
            // entries change to the pipe's copy.
            alone = ICopyOperator::Get()->CopyElements(*this, {id});
            together = ICopyOperator::Get()->CopyElements(*this, {id, pipeId}, {}, {0, 500, 0});
        });
        EXPECT_EQ(alone.size(), 1u);
        EXPECT_EQ(getCurveIds(alone.at(id)), std::vector(2, pipeId));
        EXPECT_EQ(getCurveIds(together.at(id)), std::vector(2, together.at(pipeId)));
        EXPECT_TRUE(IsNear(GetBox(together.at(id)).GetMinPoint(), box.GetMinPoint() + Vector3d(0, 500, 0)));
        Change([&] { EXPECT_TRUE(MoveUtils::MoveElement((*this)->GetElement(id), {0, 0, 70}, nullptr)); });
        EXPECT_TRUE(IsNear(GetBox(id).GetMinPoint(), box.GetMinPoint() + Vector3d(0, 0, 70)));
    }
    Change([&] { (*this)->DeleteElement(pipeId); });
    for (const ElementId& id : ids)
        EXPECT_EQ(getCurveIds(id), std::vector(2, pipeId)) << "it goes on naming a deleted pipe";
    EXPECT_EQ(GetOpening(ids[0])->GetStructureIds(), std::vector{wallId});
}

TEST_F(ProvisionOpeningTest, NamesThePipeThatTookOverItsOwn)
{
    const ElementId pipeIds[]{AddPipe({0, 0, 0}, {1000, 0, 0})->GetElementId(), AddPipe({1000, 0, 0}, {3000, 0, 0})->GetElementId()};
    const ElementId id = AddOpening({2000, 0, 0});
    const ElementId legacyId = AddLegacyOpening(MakeLegacyInput(Categories::BICU_PROVISION_VOID_OPENING, SectionType::Round));
    auto* const opening = GetOpening(id);
    auto* const legacy = Get<IMepProvisionOpening_Deprecated>(*this, legacyId);
    Change([&] {
        opening->SetMepCurveIds({pipeIds[1], ElementId(77777)});
        legacy->SetMepCurveIds({pipeIds[0], pipeIds[1]});
    });
    Change([&] {
        IMepCurve* absorbed = GetPipe(pipeIds[1]);
        EXPECT_TRUE(TavoMepCurveUtils::Join(GetPipe(pipeIds[0]), absorbed));
    });
    // The absorbed pipe's id is replaced in its place, and the unrelated id stays. In the other
    // opening this would name the first pipe twice, so the entries are merged into one, although
    // SetMepCurveIds itself keeps doubles.
    EXPECT_EQ(opening->GetMepCurveIds(), (std::vector{pipeIds[0], ElementId(77777)}));
    EXPECT_EQ(legacy->GetMepCurveIds(), std::vector{pipeIds[0]});
}

TEST_F(ProvisionOpeningTest, OneOfItsOwnIsDrawnLongerThanItIs)
{
    constexpr double Pi = Constants::MATH_PI;
    // The length of 100 is drawn 20 longer at either end, hence 140. A void is solid, so the
    // rectangle gives 100 * 100 * 140 = 1400000. A casing is a tube with a wall of 2: the inside
    // measures 100 - 2 * 2 = 96, or a radius of 48 when round.
    const struct
    {
        const UniIdentity& Category;
        SectionType Section;
        double Volume;
    } cases[] = {
        {Categories::BICU_PROVISION_VOID_OPENING, SectionType::Rectangular, 100 * 100 * 140},
        {Categories::BICU_PROVISION_VOID_OPENING, SectionType::Round, Pi * 50 * 50 * 140},
        {Categories::BICU_PROVISION_CASING_OPENING, SectionType::Rectangular, (100 * 100 - 96 * 96) * 140},
        {Categories::BICU_PROVISION_CASING_OPENING, SectionType::Round, Pi * (50 * 50 - 48 * 48) * 140},
    };
    for (const auto& [category, section, volume] : cases)
    {
        const ElementId id = AddLegacyOpening(MakeLegacyInput(category, section));
        EXPECT_TRUE(IsNear(GetBox(id), {{-20, -50, -50}, {120, 50, 50}}));
        const auto* const body = ObjectCast<IGraphicsBRepBody>((*this)->GetElement(id)->GetElementModelShape()->GetGraphicsElementShape()->GetChild(0));
        EXPECT_NEAR(body->GetBody()->GetVolume(), volume, volume * 1e-6);
        EXPECT_EQ(body->GetEdge(0)->GetDisplayState(), section == SectionType::Round ? GraphicsDisplayState::Hidden : GraphicsDisplayState::Normal);
    }
}

TEST_F(ProvisionOpeningTest, OneOfItsOwnIsDrawnWhereItIs)
{
    const ElementId id = AddLegacyOpening(MakeLegacyInput(Categories::BICU_PROVISION_VOID_OPENING, SectionType::Round));
    // Without this component the element is as old documents hold it. The upgrade has to come
    // before the level moves, so that the box at 500 - 50 = 450 shows the opening following its
    // level again.
    Change([&] { (*this)->GetElement(id)->SetElementRegenerationComponent(nullptr); }); // which earlier versions didn't know
    Change([&] { DocUpgradeProvisionOpenings(**this); });
    Change([&] { ruk::LevelUtils::GetLevelById(*this, LevelId)->SetElevation(500); });
    EXPECT_TRUE(IsNear(GetBox(id).GetMinPoint(), {-20, -50, 450}));
    Change([&] { Get<IMepProvisionOpening_Deprecated>(*this, id)->SetPositionPoint({1000, 0, 800}); });
    // The position is absolute and not counted from the raised level: 800 - 50 = 750 for the
    // lowest point.
    EXPECT_TRUE(IsNear(GetBox(id).GetMinPoint(), {980, -50, 750}));
}

TEST_F(ProvisionOpeningTest, ARefusedOneLeavesNothingBehind)
{
    const size_t count = (*this)->GetAllElements().size();
    MepProvisionOpeningInput input = MakeLegacyInput(Categories::BICU_PROVISION_VOID_OPENING, SectionType::Round);
    // Parallel to the length direction {5, 0, 0}, so the two can't fix how the section is turned,
    // and Create refuses the input.
    input.SectionHeightDirection = {1, 0, 0};
    Change([&] {
        EXPECT_EQ(IMepProvisionOpening_Deprecated::Create(input), nullptr);
        EXPECT_EQ(IMepProvisionOpening_Deprecated::Create({}), nullptr);
        EXPECT_EQ(IMepProvisionOpeningNew::Create({}), nullptr);
        EXPECT_EQ(IMepProvisionOpeningTypeNew::Create(nullptr), nullptr);
    });
    EXPECT_EQ((*this)->GetAllElements().size(), count);

    // Neither a category that is no opening nor a length of 0 leads to a refusal here. The length
    // comes out as 100, whereas SetLength(0) on an existing opening is refused, and the category
    // yields an element without a shape.
    input = MakeLegacyInput(Categories::BICU_PIPE_CURVE, SectionType::Oval);
    input.Length = 0;
    const ElementId id = AddLegacyOpening(input);
    EXPECT_EQ(Get<IMepProvisionOpening_Deprecated>(*this, id)->GetLength(), 100);
    EXPECT_EQ((*this)->GetElement(id)->GetElementModelShape()->GetGraphicsElementShape(), nullptr) << "neither a hole nor a sleeve";
}
