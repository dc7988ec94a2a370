// What comes to another storey belongs to it, whichever way it came.
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "Support/WireNetwork.h"
#include "TavoModel/Space/Space.h"
#include "TavoModel/TavoGroup/TavoGroup.h"
#include "TavoModelInterface/AnnotationTextUtil.h"
#include "TavoModelInterface/ISpaceSeparator.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundGeometry/Curves.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IGroup.h"
#include "ZundModel/PlanPosition.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Storeys at 0, 3 and 6.5 m, each with its plan. On the first two pipes with an elbow, a text, a separator and a room up to the second.
    class StoreyTest : public testing::Test, protected sample::PipeNetwork
    {
    protected:
        StoreyTest()
        {
            Change([&] {
                // The index of a level here is also the index of its plan in m_Plans, and
                // ExpectOnStorey relies on that.
                m_LevelIds = {LevelId, ruk::ILevel::Create(*this, L"2F", 3000)->GetElementId(), ruk::ILevel::Create(*this, L"3F", 6500)->GetElementId()};
                for (const ElementId& id : m_LevelIds)
                {
                    m_Plans.push_back(IModelView::Create(*this, IModelView::PlanViewType, L""));
                    m_Plans.back()->SetWorkPlaneId(IWorkPlane::Create(*this, id)->GetElementId());
                }
            });
            const ElementId secondId = AddPipe({3000, 0, 2500}, {3000, 4000, 2500})->GetElementId();
            m_PipeId = AddPipe({0, 0, 2500}, {3000, 0, 2500})->GetElementId();
            Change([&] {
                // End 1 of the first pipe and end 0 of the second meet at (3000, 0, 2500), where
                // the elbow goes.
                m_ElbowId =
                    TavoFittingUtils::NewElbowFitting(sample::GetConnector(GetPipe(m_PipeId), 1), sample::GetConnector(GetPipe(secondId), 0))->GetElementId();
                MepAnnotationTextInput text;
                text.Document = *this;
                text.ModelViewId = m_Plans[0]->GetElementId();
                text.CadStyleString = L"J";
                // The text hangs on the pipe but is shown in a plan, so it has to follow both when
                // they change.
                text.HostElementId = m_PipeId;
                text.TypeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(*this, true);
                text.CategoryUid = TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES;
                text.TextAreaHeight = 3.5;
                text.TextAreaWidth = 10;
                text.Position = {1000, 0, 0};
                m_TextId = IMepAnnotationText::Create(text)->GetOwnerElementId();
                SpaceInput room;
                room.Document = *this;
                room.BottomAssociatedPlaneId = m_LevelIds[0];
                room.TopAssociatedPlaneId = m_LevelIds[1];
                // The top is 3000 - 200 = 2800 above the lower level, which puts the centre of the
                // room at 1400.
                room.TopOffset = -200;
                room.Profile = IPolyCurve::Create({{0, 0}, {1000, 0}, {1000, 2000}, {0, 2000}});
                m_RoomId = Space::Create(room)->GetElementId();
                SpaceSeparatorInput separator;
                separator.Document = *this;
                separator.AssociatedPlaneId = m_LevelIds[0];
                separator.Curve = ILine3d::Create({0, 0, 0}, {1000, 0, 0});
                m_SeparatorId = ISpaceSeparator::Create(&separator)->GetElementId();
            });
            // Both pipes go along with the elbow, so that its joints can be checked after a copy
            // or a move.
            m_Ids = {m_PipeId, secondId, m_ElbowId, m_TextId, m_RoomId, m_SeparatorId};
        }

        // Returns the copy of each original by the original's id. Without a view id just the move
        // can tell which storey the copies come to.
        std::map<ElementId, ElementId> Copy(const Vector3d& move, const ElementId& viewId = {})
        {
            std::map<ElementId, ElementId> copies;
            EXPECT_TRUE(Change([&] { copies = ICopyOperator::Get()->CopyElements(*this, m_Ids, viewId, move); }));
            return copies;
        }

        // Everything on the storey, so high above it as it was drawn.
        void ExpectOnStorey(const std::map<ElementId, ElementId>& ids, size_t storey, const char* step)
        {
            // The same checks run for several steps, and the trace names the one that failed.
            SCOPED_TRACE(step);
            const ElementId levelId = m_LevelIds[storey];
            double elevation = 0;
            ruk::LevelUtils::GetLevelElevation(*this, levelId, elevation);
            const Pipe* const pipe = GetPipe(ids.at(m_PipeId));
            // The storey and the associated plane are read in different ways, so both are checked:
            // a pipe could have the right height and still be counted to its old storey.
            EXPECT_EQ(pipe->GetBuildingStoreyId(), levelId);
            EXPECT_NEAR(pipe->GetStartPoint().GetZ(), elevation + 2500, 1e-6);
            for (const ElementId& id : {m_PipeId, m_ElbowId, m_RoomId, m_SeparatorId})
                EXPECT_EQ(IElementPosition::GetAssociatedPlaneId((*this)->GetElement(ids.at(id))), levelId);
            const IMepAnnotationText* const text = AnnotationTextUtil::GetAnnotationText((*this)->GetElement(ids.at(m_TextId)));
            // A text belongs to a plan, not to a level. View and work plane must change together,
            // or it would be shown in one plan and stand on the plane of another.
            EXPECT_EQ(text->GetModelViewId(), m_Plans[storey]->GetElementId());
            EXPECT_EQ(text->GetWorkPlaneId(), m_Plans[storey]->GetWorkPlaneId());
            // The text lies on the level itself, not at the pipe's height 2500 above it.
            EXPECT_NEAR(text->GetAnchorPosition().GetZ(), elevation, 1e-6);
            // Measured from the pipe, so that it also holds for copies that were shifted by 9000
            // in y.
            EXPECT_NEAR(text->GetAnchorPosition().GetY() - pipe->GetStartPoint().GetY(), 157.5, 1e-6);
            const ISpace* const room = TavoAndZundElementConverter::ToSpace((*this)->GetElement(ids.at(m_RoomId)));
            EXPECT_EQ(room->GetBuildingStoreyId(), levelId);
            // The room keeps its height of 2800. If its top followed the next level, a room on the
            // second storey would be 6500 - 3000 - 200 = 3300 high, with its centre at 1650.
            EXPECT_NEAR(room->GetCenter().GetZ(), elevation + 1400, 1e-6);
            // An elbow that was left behind or came loose from its pipes would be listed here.
            EXPECT_EQ(sample::DescribeBadJoints(**this), "");
        }

        std::vector<ElementId> m_LevelIds, m_Ids;
        std::vector<IModelView*> m_Plans;
        ElementId m_PipeId, m_ElbowId, m_TextId, m_RoomId, m_SeparatorId;
    };
} // namespace

TEST_F(StoreyTest, CopiesBelongToTheStoreyAtTheirHeight)
{
    const std::map<ElementId, ElementId> second = Copy({0, 0, 3000}, m_Plans[1]->GetElementId());
    ExpectOnStorey(second, 1, "copied into the next plan");
    // No view is given, so the text has to find the plan of the third storey by its height alone.
    // The 9000 in y keep these copies clear of the others.
    const std::map<ElementId, ElementId> third = Copy({0, 9000, 6500});
    ExpectOnStorey(third, 2, "copied further up");

    // The pipe ends up at 2500 + 500 = 3000, as high as the second level, and still belongs to the
    // first. A move of 500 does not reach the next level, and the pipe's own height does not
    // decide.
    const std::map<ElementId, ElementId> higher = Copy({0, 18000, 500});
    EXPECT_EQ(GetPipe(higher.at(m_PipeId))->GetBuildingStoreyId(), m_LevelIds[0]);
    EXPECT_NEAR(GetPipe(higher.at(m_PipeId))->GetStartPoint().GetZ(), 3000, 1e-6);
}

TEST_F(StoreyTest, APipeChangesItsStoreyWithItsLevel)
{
    const ElementId id = AddPipe({0, 9000, 2500}, {3000, 9000, 2500})->GetElementId();
    // The pipe keeps its 2500 above the level: 3000 + 2500 = 5500.
    Change([&] { EXPECT_TRUE(GetPipe(id)->SetAssociatedPlaneId(m_LevelIds[1])); });
    EXPECT_EQ(GetPipe(id)->GetBuildingStoreyId(), m_LevelIds[1]);
    EXPECT_NEAR(GetPipe(id)->GetStartPoint().GetZ(), 5500, 1e-6);
}

TEST_F(StoreyTest, AGroupTakesAllOfItsMembersAlong)
{
    // The group moves the elements themselves, so each id stands for itself and ExpectOnStorey can
    // be used as it is.
    std::map<ElementId, ElementId> ids;
    for (const ElementId& id : m_Ids)
        ids[id] = id;
    IGroup* group = nullptr;
    ElementId typeId;
    Change([&] { group = TavoGroup::Create(*this, m_Plans[0], L"", typeId, {m_Ids.begin(), m_Ids.end()}, L"", true); });
    // Sets the level through the parameter of the group. Both the parameter and the change as a
    // whole have to be accepted.
    const auto setLevel = [&](size_t storey) {
        EXPECT_TRUE(Change([&] {
            const OwnerPtr<IParameter> level = group->GetElementParameters()->GetParameterByUid(GetParamDef_ReferenceLevelParameter()->GetUid());
            level->SetValueAsElementId(m_LevelIds[storey]);
            EXPECT_TRUE(group->GetElementParameters()->SetParameter(level.get()));
        }));
    };
    // Each step starts from the last one. The storeys differ in height, so the moves are 3000,
    // 3500 and -6500, and one fixed storey height would not do.
    setLevel(1);
    ExpectOnStorey(ids, 1, "raised");
    setLevel(2);
    ExpectOnStorey(ids, 2, "raised again");
    setLevel(0);
    ExpectOnStorey(ids, 0, "lowered");
}

TEST(StoreyOfWiresTest, AGroupTakesThoseAlongThatNothingOutsideHolds)
{
    sample::WireNetwork network;
    IElement* const lamps[]{network.AddLamp({0, 0, 2800}), network.AddLamp({3000, 0, 2800}), network.AddLamp({6000, 0, 2800})};
    const Wire* const wire = network.AddWire(lamps[0], {{1500, 500, 2800}}, lamps[1]);
    // This wire ends at the third lamp, which is not in the group.
    const Wire* const held = network.AddWire(nullptr, {{3000, 500, 2800}, {4500, 500, 2800}}, lamps[2]);
    const std::set<ElementId> ids{lamps[0]->GetElementId(), lamps[1]->GetElementId(), wire->GetElementId(), held->GetElementId()};
    network.Change([&] {
        ElementId typeId;
        const IGroup* const group = TavoGroup::Create(network, network.Plans[0], L"", typeId, ids, L"", true);
        const OwnerPtr<IParameter> level = group->GetElementParameters()->GetParameterByUid(GetParamDef_ReferenceLevelParameter()->GetUid());
        level->SetValueAsElementId(network.Levels[1]->GetElementId());
        EXPECT_TRUE(group->GetElementParameters()->SetParameter(level.get()));
    });
    // Both lamps of this wire are in the group, so it changes plan and storey and goes from 2800
    // to 2800 + 3000 = 5800.
    EXPECT_EQ(wire->GetModelViewId(), network.Plans[1]->GetElementId());
    EXPECT_EQ(wire->GetBuildingStoreyId(), network.Levels[1]->GetElementId());
    for (const Vector3d& point : wire->GetVertices())
        EXPECT_NEAR(point.GetZ(), 5800, 1e-6);
    // Though a member of the group, this wire stays in its plan and at its height, because the
    // lamp that holds it does not move.
    EXPECT_EQ(held->GetModelViewId(), network.Plans[0]->GetElementId());
    EXPECT_NEAR(held->GetVertices().front().GetZ(), 2800, 1e-6);
}
