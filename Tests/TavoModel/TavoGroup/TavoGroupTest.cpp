/*
 * Checks groups of pipes, rooms and regions that are raised, copied, nested and deleted as one.
 * The constructor builds three storeys and a joined run of pipes, then makes a group of it; each
 * test changes that group or wraps its members in a new one. Set writes a level or an offset
 * through the group's parameters, and the results are read from the members themselves. After most
 * moves the joints are checked too, since a member left behind would tear the run apart.
 */
#include "TavoModel/TavoGroup/TavoGroup.h"

#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IModelSpace.h"
#include "TavoModelInterface/ISpace.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundGeometry/Body.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Storeys at 0, 3 and 6 m. A pipe 2.5 m high on the first runs into a riser up to one on the second.
    class TavoGroupTest : public testing::Test, protected sample::PipeNetwork
    {
    protected:
        TavoGroupTest()
        {
            Change([this] {
                m_SecondId = ruk::ILevel::Create(*this, L"2F", 3000)->GetElementId();
                m_ThirdId = ruk::ILevel::Create(*this, L"3F", 6000)->GetElementId();
                m_pView = IModelView::Create(*this, IModelView::PlanViewType, L"1F");
            });
            // The low pipe lies 2500 above the first level. The riser takes it from there to 4000,
            // where the third pipe starts.
            const ElementId lowId = AddPipe({0, 0, 2500}, {3000, 0, 2500})->GetElementId();
            const ElementId riserId = AddPipe({3000, 0, 2500}, {3000, 0, 4000})->GetElementId();
            PipeInput input = MakeInput({3000, 0, 4000}, {3000, 4000, 4000});
            // The third pipe belongs to the second storey, so its offset is 4000 - 3000 = 1000,
            // less than the 2500 of the low pipe. The group's offset thus comes from another
            // member than its level does.
            input.LevelId = m_SecondId;
            Change([&] {
                const ElementId highId = IPipe::Create(input)->GetElementId();
                // Braced initialisers run from left to right, so the elbow at the foot of the
                // riser is made before the one at its top.
                const ElementId elbowIds[]{Join(lowId, riserId), Join(riserId, highId)};
                m_MemberIds = {lowId, riserId, highId, elbowIds[0], elbowIds[1]};
                m_LowId = lowId;
                m_HighId = highId;
            });
            // m_TypeId goes in empty and comes back as the id of the new group type, which later
            // tests use to make further groups.
            Change([this] { m_pGroup = TavoGroup::Create(*this, m_pView, L"Run", m_TypeId, m_MemberIds, L"Riser", true); });
        }

        // Joins the end of the first pipe to the start of the second, so the order of the
        // arguments matters: connector 1 is taken from the first and connector 0 from the second.
        ElementId Join(const ElementId& first, const ElementId& second)
        {
            return TavoFittingUtils::NewElbowFitting(sample::GetConnector(GetPipe(first), 1), sample::GetConnector(GetPipe(second), 0))->GetElementId();
        }

        // Value picks the accessor at compile time: double reads a number, and whatever else is
        // asked for is read as an element id.
        template <class Value>
        Value Get(const IElement* element, const IParameterDefinition* definition) const
        {
            const OwnerPtr<IParameter> parameter = element->GetElementParameters()->GetParameterByUid(definition->GetUid());
            if constexpr (std::is_same_v<Value, double>)
                return parameter->GetValueAsDouble();
            else
                return parameter->GetValueAsElementId();
        }
        ElementId GetLevel(const IElement* element) const { return Get<ElementId>(element, GetParamDef_ReferenceLevelParameter()); }
        double GetOffset(const IElement* element) const { return Get<double>(element, GetParamDef_OffsetParameter()); }

        // Changes the value in a parameter object and then hands that to the group, whose answer
        // is returned. The type of the argument picks the setter, so a number has to be written as
        // 1100.0: a plain 1100 is an int and would go to the branch for ids.
        template <class Value>
        bool Set(const IParameterDefinition* definition, const Value& value)
        {
            bool isSet = false;
            Change([&] {
                const OwnerPtr<IParameter> parameter = m_pGroup->GetElementParameters()->GetParameterByUid(definition->GetUid());
                if constexpr (std::is_same_v<Value, double>)
                    parameter->SetValueAsDouble(value);
                else
                    parameter->SetValueAsElementId(value);
                isSet = m_pGroup->GetElementParameters()->SetParameter(parameter.get());
            });
            return isSet;
        }

        ElementId m_SecondId, m_ThirdId, m_LowId, m_HighId, m_TypeId;
        std::set<ElementId> m_MemberIds;
        IModelView* m_pView = nullptr;
        IGroup* m_pGroup = nullptr;
    };
} // namespace

TEST_F(TavoGroupTest, ShowsTheLowestLevelAndTheSmallestOffsetOfItsMembers)
{
    ASSERT_NE(m_pGroup, nullptr);
    EXPECT_EQ(GetLevel(m_pGroup), LevelId);
    EXPECT_NEAR(GetOffset(m_pGroup), 1000, 1e-6);
    EXPECT_EQ((*this)->GetElement(m_TypeId)->GetBasicInformation()->GetName(), L"Riser");

    std::vector<ParameterGroup> groups, adjusted;
    // A null is put in front of the real parameters, so the adjustment has to cope with gaps.
    // groups[0] exists by the time it is read, because emplace_back is evaluated before the
    // arguments of insert.
    groups.emplace_back(L"Any", m_pGroup->GetElementParameters()->GetAllParameters()).second.insert(groups[0].second.begin(), nullptr);
    m_pGroup->GetElementParameters()->GetParameterGroupOverride()->AdjustParameterGroup(groups, adjusted);
    ASSERT_EQ(adjusted.size(), 1u);
    EXPECT_EQ(adjusted[0].first, L"约束");
    // The level comes first and the offset second.
    EXPECT_EQ(adjusted[0].second[0]->GetValueAsElementId(), LevelId);
    EXPECT_NEAR(adjusted[0].second[1]->GetValueAsDouble(), 1000, 1e-6);
}

TEST_F(TavoGroupTest, ItsPanelRaisesAllMembersAlike)
{
    // From 1000 to 1100 is a rise of 100 for all members: 2500 becomes 2600 and 4000 becomes 4100,
    // though neither pipe has an offset of 1100 from the first level.
    EXPECT_TRUE(Set(GetParamDef_OffsetParameter(), 1100.0));
    EXPECT_NEAR(GetPipe(m_LowId)->GetStartPoint().GetZ(), 2600, 1e-6);
    EXPECT_NEAR(GetPipe(m_HighId)->GetEndPoint().GetZ(), 4100, 1e-6);
    EXPECT_EQ(sample::DescribeBadJoints(**this), "");

    // One storey up adds 3000. The low pipe gets to 5600, between the second level and the third,
    // and the high one to 7100, above the third at 6000, so each is given the level below it.
    EXPECT_TRUE(Set(GetParamDef_ReferenceLevelParameter(), m_SecondId));
    EXPECT_NEAR(GetPipe(m_LowId)->GetStartPoint().GetZ(), 5600, 1e-6);
    EXPECT_EQ(GetLevel(GetPipe(m_LowId)->GetElement()), m_SecondId);
    EXPECT_NEAR(GetPipe(m_HighId)->GetEndPoint().GetZ(), 7100, 1e-6);
    EXPECT_EQ(GetLevel(GetPipe(m_HighId)->GetElement()), m_ThirdId);
    EXPECT_EQ(sample::DescribeBadJoints(**this), "");

    // A pipe type is an element but no level, so the change is refused and the pipes stay where
    // they are.
    EXPECT_FALSE(Set(GetParamDef_ReferenceLevelParameter(), PipeTypeId));
    EXPECT_NEAR(GetPipe(m_LowId)->GetStartPoint().GetZ(), 5600, 1e-6);
}

TEST_F(TavoGroupTest, PastedHigherItsMembersStandOnTheStoreysThere)
{
    std::map<ElementId, ElementId> copies;
    // Only the group is named, yet the map that comes back has an entry for each member as well.
    Change([&] { copies = ICopyOperator::Get()->CopyElements(*this, {m_pGroup->GetElementId()}, {}, {0, 9000, 3000}); });
    const IGroup* const copy = ObjectCast<IGroup>((*this)->GetElement(copies.at(m_pGroup->GetElementId())));
    EXPECT_EQ(copy->GetMemberIds().size(), m_MemberIds.size());
    for (const ElementId& id : m_MemberIds)
        EXPECT_TRUE(copy->GetMemberIds().contains(copies.at(id)));
    // 2500 + 3000 = 5500 lies on the second storey and 4000 + 3000 = 7000 on the third, so the
    // copies can't just keep the levels of their originals.
    EXPECT_TRUE(IsNear(GetPipe(copies.at(m_LowId))->GetStartPoint(), {0, 9000, 5500}));
    EXPECT_EQ(GetLevel(GetPipe(copies.at(m_LowId))->GetElement()), m_SecondId);
    EXPECT_TRUE(IsNear(GetPipe(copies.at(m_HighId))->GetEndPoint(), {3000, 13000, 7000}));
    EXPECT_EQ(GetLevel(GetPipe(copies.at(m_HighId))->GetElement()), m_ThirdId);
    EXPECT_EQ(sample::DescribeBadJoints(**this), "");
    EXPECT_TRUE(IsNear(GetPipe(m_LowId)->GetStartPoint(), {0, 0, 2500}));
}

TEST_F(TavoGroupTest, RaisesTheMembersOfGroupsWithinIt)
{
    const ElementId aloneId = AddPipe({0, 9000, 2500}, {3000, 9000, 2500})->GetElementId();
    const ElementId innerId = m_pGroup->GetElementId();
    // With an empty id a new type is made. The old id would ask for another group of the inner
    // type.
    m_TypeId = ElementId();
    Change([&] { m_pGroup = TavoGroup::Create(*this, m_pView, L"", m_TypeId, {innerId, aloneId}, L"", true); });
    // The lone pipe has an offset of 2500, so the 1000 comes from a pipe inside the inner group.
    EXPECT_NEAR(GetOffset(m_pGroup), 1000, 1e-6);
    EXPECT_TRUE(Set(GetParamDef_OffsetParameter(), 1100.0));
    std::map<ElementId, ElementId> copies;
    Change([&] { copies = ICopyOperator::Get()->CopyElements(*this, {m_pGroup->GetElementId()}, {}, {0, 0, 3000}); });
    // One pipe sits in the inner group and one directly in the outer: both must rise by 100, and
    // their copies by 3000 more.
    for (const ElementId& id : {m_LowId, aloneId})
    {
        EXPECT_NEAR(GetPipe(id)->GetStartPoint().GetZ(), 2600, 1e-6);
        EXPECT_NEAR(GetPipe(copies.at(id))->GetStartPoint().GetZ(), 5600, 1e-6);
    }
    EXPECT_EQ(sample::DescribeBadJoints(**this), "");
}

TEST_F(TavoGroupTest, MembersWithoutALevelRiseToo)
{
    ModelSpaceInput region;
    region.Document = *this;
    region.PtList = {{0, 0}, {1000, 0}, {1000, 1000}};
    region.Height = 2000;
    SpaceInput room;
    room.Document = *this;
    room.BottomAssociatedPlaneId = LevelId;
    room.Height = 3000;
    room.Profile = IPolyCurve::Create({{0, 0}, {1000, 0}, {1000, 2000}, {0, 2000}});
    const IModelSpace* space = nullptr;
    ElementId roomId;
    Change([&] {
        space = IModelSpace::Create(region);
        roomId = ISpace::Create(room)->GetOwnerElementId();
        m_TypeId = ElementId();
        m_pGroup = TavoGroup::Create(*this, m_pView, L"", m_TypeId, {m_LowId, space->GetElementId(), roomId}, L"", true);
    });
    const auto getRoomCenter = [&](const ElementId& id) { return TavoAndZundElementConverter::ToMepGenericElement<ISpace>((*this)->GetElement(id))->GetCenter(); };
    // Adds 100 to whatever the group shows, so the test needn't know which member sets the offset.
    EXPECT_TRUE(Set(GetParamDef_OffsetParameter(), GetOffset(m_pGroup) + 100));
    EXPECT_TRUE(IsNear(space->GetBody()->GetBox(), {{0, 0, 100}, {1000, 1000, 2100}}));
    // The room is 3000 high and stands on level 0, so its centre moves from 1500 to 1600.
    EXPECT_TRUE(IsNear(getRoomCenter(roomId), {500, 1000, 1600}));
    std::map<ElementId, ElementId> copies;
    Change([&] { copies = ICopyOperator::Get()->CopyElements(*this, {m_pGroup->GetElementId()}, {}, {0, 9000, 3000}); });
    // The id of the original is read before the pointer is turned to the copy.
    space = TavoAndZundElementConverter::ToModelSpace((*this)->GetElement(copies.at(space->GetElementId())));
    EXPECT_TRUE(IsNear(space->GetBody()->GetBox(), {{0, 9000, 3100}, {1000, 10000, 5100}}));
    EXPECT_TRUE(IsNear(getRoomCenter(copies.at(roomId)), {500, 10000, 4600}));
}

TEST_F(TavoGroupTest, FurtherGroupsHaveCopiesAndMembersOutliveTheirGroup)
{
    IGroup* further = nullptr;
    // No members are given but a known type is, so the group gets copies of the type's members: as
    // many, under other ids.
    Change([&] { further = TavoGroup::Create(*this, m_pView, L"", m_TypeId, {}, L"", false); });
    ASSERT_NE(further, nullptr);
    EXPECT_EQ(further->GetMemberIds().size(), m_MemberIds.size());
    EXPECT_FALSE(further->GetMemberIds().contains(m_LowId));
    EXPECT_EQ(further->GetElementParameters()->GetElementParametersCustomizer(), nullptr);
    EXPECT_EQ(further->GetBasicInformation()->GetTypeId(), m_TypeId);

    Change([&] { (*this)->DeleteElement(m_HighId); });
    EXPECT_FALSE(m_pGroup->GetMemberIds().contains(m_HighId));
    Change([&] { (*this)->DeleteElement(m_pGroup->GetElementId()); });
    EXPECT_NE(GetPipe(m_LowId), nullptr);

    // A level is no group type, and 99999 is the id of no element. Both calls must give null and
    // leave no element behind, which the count shows.
    ElementId noType = LevelId;
    const size_t count = (*this)->GetAllElements().size();
    EXPECT_EQ(TavoGroup::Create(*this, m_pView, L"", noType, {}, L"", true), nullptr);
    noType = ElementId();
    EXPECT_EQ(TavoGroup::Create(*this, m_pView, L"", noType, {ElementId(99999)}, L"", true), nullptr);
    EXPECT_EQ((*this)->GetAllElements().size(), count);
}
