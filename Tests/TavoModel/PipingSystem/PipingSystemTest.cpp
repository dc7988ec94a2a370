/*
 * Checks which elements a piping system takes as members and what membership does to them: the
 * system id on their connectors, the style override on the element, and the box drawn around them.
 * The fixture starts with one cold water type in a new document. Tests put curves, fittings or
 * devices into systems by way of their connectors and read the outcome from both sides, system and
 * element. Tests about undo split their steps into transactions, since one undo takes back one
 * transaction. The last two turn to the type itself, its classification, parameters and loading.
 */
#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallNetwork.h"
#include "TavoModel/PipingSystem/PipingSystemType.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundGeometry/Body.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace
{
    constexpr auto ColdWater = MEPSystemClassification::WaterSupply;

    class PipingSystemTest : public testing::Test
    {
    protected:
        IPipingSystem* AddSystem() { return IPipingSystem::Create({m_Document, OrdinaryElement, m_pType->GetElementId()}); }
        static IConnector* GetConnector(IElement* element, size_t index = 0) { return ConnectorUtils::GetAllConnectors(element).at(index); }
        // Commits the change as a transaction of its own, so a later Undo takes back this step and
        // leaves the ones before it.
        template <class Change>
        void Transact(const Change& change)
        {
            const auto transaction = IUserTransaction::Create(m_Document, L"Systems", false);
            change();
            transaction->Commit();
        }
        using Ids = std::set<ElementId>;

        // Initialised in this order: the members below need the document, and the type also needs
        // the style id, so it comes last.
        ProjectDocument m_Document;
        sample::SmallNetwork m_Network{m_Document};
        const ElementId m_StyleId = IGenericType::Create(m_Document, L"Blue")->GetElementId();
        // The blanks around the name matter: a system is named after the trimmed type name and a
        // running number, so the first becomes "Cold water 1".
        IPipingSystemType* m_pType = IPipingSystemType::Create({m_Document, ColdWater, L" Cold water ", m_StyleId, L"J"});
    };
} // namespace

TEST_F(PipingSystemTest, APipeBelongsToOneSystemAndTakesItsStyle)
{
    IElement* const pipe = m_Network.AddCurve(Vector3d(), Vector3d(1000, 0, 0));
    IPipingSystem *const first = AddSystem(), *const second = AddSystem();
    EXPECT_EQ(first->GetName(), L"Cold water 1");
    EXPECT_EQ(second->GetName(), L"Cold water 2");

    EXPECT_TRUE(first->Add(GetConnector(pipe, 0)));
    EXPECT_TRUE(first->Add(GetConnector(pipe, 1)));
    EXPECT_EQ(first->GetElementIds(), Ids{pipe->GetElementId()});
    EXPECT_EQ(pipe->GetGraphicsStyleOverride()->GetOverrideStyleId(), m_StyleId);
    EXPECT_EQ(MepSystemUtils::GetConnectorRealSystemClassification(GetConnector(pipe)), ColdWater);

    // One connector is enough to move the whole pipe. The first system is empty afterwards,
    // although the pipe's other end had been added to it separately.
    EXPECT_TRUE(second->Add(GetConnector(pipe)));
    EXPECT_TRUE(first->IsEmpty());
    EXPECT_FALSE(first->Delete(GetConnector(pipe))) << "it is not in that system";
    EXPECT_TRUE(second->Delete(GetConnector(pipe)));
    EXPECT_TRUE(second->IsEmpty());
    // Leaving clears both traces of the system, the id on the connector and the style that came
    // with it.
    EXPECT_FALSE(GetConnector(pipe)->GetMepSystemId().IsValid());
    EXPECT_FALSE(pipe->GetGraphicsStyleOverride()->GetOverrideStyleId().IsValid());
}

TEST_F(PipingSystemTest, ASystemWithoutATypeHasMembersToo)
{
    IElement* const pipe = m_Network.AddCurve(Vector3d(), Vector3d(1000, 0, 0));
    IPipingSystem* const system = IPipingSystem::Create({m_Document, OrdinaryElement, {}});
    EXPECT_TRUE(system->Add(GetConnector(pipe)));
    EXPECT_EQ(system->GetElementIds(), Ids{pipe->GetElementId()});
}

TEST_F(PipingSystemTest, FittingsJoinAsAWholeAndDevicesByTheirConnectors)
{
    const std::vector<Vector3d> bothWays{-Vector3d::UnitX, Vector3d::UnitX};
    IElement* const elbow = m_Network.AddFitting(FittingPartType::Elbow, Vector3d(), bothWays);
    IElement* const pump = m_Network.AddDevice(TavoCategoryUniIdentities::BICU_PLUMBING_PIPE_VALVE, Vector3d(500, 0, 0), bothWays);
    IPipingSystem* const system = AddSystem();
    // Four entries come down to two elements: the null is skipped, and the pump counts once
    // although both its connectors are listed.
    EXPECT_EQ(system->Add({nullptr, GetConnector(elbow), GetConnector(pump, 0), GetConnector(pump, 1)}).size(), 2u);
    EXPECT_EQ(GetConnector(elbow, 1)->GetMepSystemId(), system->GetElementId());

    // A fitting leaves as a whole, whichever connector is named. The pump loses just the connector
    // given here and stays a member through connector 1 until that goes too.
    EXPECT_TRUE(system->Delete(GetConnector(elbow, 1)));
    EXPECT_TRUE(system->Delete(GetConnector(pump, 0)));
    EXPECT_EQ(system->GetElementIds(), Ids{pump->GetElementId()});
    EXPECT_TRUE(system->Delete(GetConnector(pump, 1)));
    EXPECT_TRUE(system->IsEmpty());
}

TEST_F(PipingSystemTest, DuctsAreRefused)
{
    // The extra curve is made for its plane id, which the duct needs. Apart from the domain, the
    // duct is laid out like the pipes that other tests add.
    IElement* const duct =
        sample::SmallCurve::Create(m_Document, m_Network.AddCurve(Vector3d(), Vector3d(1000, 0, 0))->GetElementPosition()->GetPlaneElementId(), Vector3d(),
                                   Vector3d(1000, 0, 0), ConnectorDomain::Duct)
            ->GetElement();
    IPipingSystem* const system = AddSystem();
    EXPECT_FALSE(system->Add(GetConnector(duct)));
    EXPECT_FALSE(GetConnector(duct)->GetMepSystemId().IsValid());
    EXPECT_TRUE(system->IsEmpty());
}

TEST_F(PipingSystemTest, PipesOfAnotherDocumentAreRefused)
{
    const ProjectDocument link;
    sample::SmallNetwork network(link);
    IElement* const pipe = network.AddCurve(Vector3d(), Vector3d(1000, 0, 0));
    IPipingSystem* const system = AddSystem();
    EXPECT_FALSE(system->Add(GetConnector(pipe)));
    EXPECT_FALSE(GetConnector(pipe)->GetMepSystemId().IsValid());
    EXPECT_TRUE(system->IsEmpty());
}

TEST_F(PipingSystemTest, MembersDropADeletedStyleUntilItIsBack)
{
    IElement* const pipe = m_Network.AddCurve(Vector3d(), Vector3d(1000, 0, 0));
    // Joining and deleting the style are separate transactions, so the Undo below brings back the
    // style and leaves the pipe in its system.
    Transact([&] { AddSystem()->Add(GetConnector(pipe)); });
    Transact([&] { m_Document->DeleteElement(m_StyleId); });
    EXPECT_FALSE(pipe->GetGraphicsStyleOverride()->GetOverrideStyleId().IsValid());
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(pipe->GetGraphicsStyleOverride()->GetOverrideStyleId(), m_StyleId);
}

TEST_F(PipingSystemTest, MembersTakeTheStyleOfTheirTypeAtOnce)
{
    IElement* const pipe = m_Network.AddCurve(Vector3d(), Vector3d(1000, 0, 0));
    IElement* const ownStyled = m_Network.AddCurve(Vector3d(), Vector3d(0, 1000, 0));
    const auto getStyle = [&] { return pipe->GetGraphicsStyleOverride()->GetOverrideStyleId(); };
    const ElementId red = IGenericType::Create(m_Document, L"Red")->GetElementId();
    const ElementId own = IGenericType::Create(m_Document, L"Own")->GetElementId();
    const IPipingSystemType* const other = IPipingSystemType::Create({m_Document, ColdWater, L"Other", red, L"K"});
    IPipingSystem* const system = AddSystem();
    Transact([&] {
        system->Add(GetConnector(pipe));
        system->Add(GetConnector(ownStyled));
        // Set after joining, so it replaces the style the system gave. The override now differs
        // from the type's style, and the system must leave it alone.
        ownStyled->GetGraphicsStyleOverride()->SetOverrideStyleId(own);
    });
    // Going through an invalid id and back to red shows that a member whose style was cleared
    // still follows its type.
    for (const ElementId& id : {red, ElementId(), red})
    {
        Transact([&] { EXPECT_TRUE(m_pType->SetGraphicsStyleId(id)); });
        EXPECT_EQ(getStyle(), id);
    }
    for (int i = 0; i < 3; ++i)
        UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(getStyle(), m_StyleId);
    // This time the types keep their styles and the system changes its type, so the pipe goes from
    // blue to the red of the other type.
    Transact([&] { system->GetElement()->GetBasicInformation()->SetTypeId(other->GetElementId()); });
    EXPECT_EQ(getStyle(), red);
    EXPECT_EQ(ownStyled->GetGraphicsStyleOverride()->GetOverrideStyleId(), own);
}

TEST_F(PipingSystemTest, DeletedMembersLeaveAndComeBackWithUndo)
{
    // The system isn't deleted, so its pointer can be used throughout. The pipe is remembered by
    // id and looked up again after the undo, as its pointer may not outlive the deletion.
    IPipingSystem* system = nullptr;
    ElementId pipeId;
    Transact([&] {
        IElement* const pipe = m_Network.AddCurve(Vector3d(), Vector3d(1000, 0, 0));
        pipeId = pipe->GetElementId();
        system = AddSystem();
        system->Add(GetConnector(pipe));
    });
    Transact([&] { m_Document->DeleteElement(pipeId); });
    EXPECT_TRUE(system->IsEmpty());
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(system->GetElementIds(), Ids{pipeId});
    EXPECT_EQ(GetConnector(m_Document->GetElement(pipeId))->GetMepSystemId(), system->GetElementId());
}

TEST_F(PipingSystemTest, ACopyHoldsOnlyWhatWasCopiedWithIt)
{
    IPipingSystem* system = nullptr;
    IElement* const pipes[]{m_Network.AddCurve(Vector3d(), Vector3d(1000, 0, 0)), m_Network.AddCurve(Vector3d(0, 500, 0), Vector3d(1000, 500, 0))};
    Transact([&] {
        system = AddSystem();
        for (IElement* const pipe : pipes)
            system->Add(GetConnector(pipe));
    });
    const ElementId pipeId = pipes[0]->GetElementId(), systemId = system->GetElementId();
    std::map<ElementId, ElementId> copies;
    // The copied system holds the copy of the first pipe alone. The second pipe wasn't among the
    // copied ids, so the new system doesn't take it over.
    Transact([&] { copies = ICopyOperator::Get()->CopyElements(m_Document, {systemId, pipeId}); });
    EXPECT_EQ(MepSystemUtils::GetMepSystem(m_Document, copies.at(systemId))->GetElementIds(), Ids{copies.at(pipeId)});
    // Copied without its pipes, the new system would have no members. Its id is still in the
    // returned map, but no element is found under it after the commit.
    Transact([&] { copies = ICopyOperator::Get()->CopyElements(m_Document, {systemId}); });
    EXPECT_EQ(m_Document->GetElement(copies.at(systemId)), nullptr) << "an empty system";
    EXPECT_EQ(system->GetElementIds(), (Ids{pipeId, pipes[1]->GetElementId()}));
}

TEST_F(PipingSystemTest, ASystemIsDrawnAsABoxAroundItsMembers)
{
    IPipingSystem* system = nullptr;
    Transact([&] {
        system = AddSystem();
        for (const double x : {0.0, 5000.0})
        {
            IElement* const pipe = m_Network.AddCurve(Vector3d(x, 0, 0), Vector3d(x + 1000, 0, 0));
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            const Coordinate3d corner(Vector3d(x, -50, -50), Vector3d::UnitX, Vector3d::UnitY);
            shape->AddChild(IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(corner, Vector3d(1000, 100, 100))));
            pipe->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
            system->Add(GetConnector(pipe));
        }
    });
    // The pipes cover X from 0 to 1000 and from 5000 to 6000. One box spans both and the gap
    // between them, with the cuboids' -50 to 50 in Y and Z.
    Box3d box;
    ASSERT_TRUE(system->GetGraphicsElementShape());
    ASSERT_TRUE(system->GetGraphicsElementShape()->GetBox(box));
    EXPECT_TRUE(IsNear(box.GetMinPoint(), Vector3d(0, -50, -50)));
    EXPECT_TRUE(IsNear(box.GetMaxPoint(), Vector3d(6000, 50, 50)));
}

TEST_F(PipingSystemTest, TypesKnowTheirClassificationAndOfferTheirSymbols)
{
    const size_t count = m_Document->GetAllElements().size();
    EXPECT_FALSE(IPipingSystemType::Create({m_Document, MEPSystemClassification::OtherElectrical, L"Power", {}, L""}));
    EXPECT_EQ(m_Document->GetAllElements().size(), count);
    EXPECT_FALSE(m_pType->SetSystemClassification(MEPSystemClassification::OtherElectrical));
    EXPECT_EQ(m_pType->GetSystemClassification(), ColdWater);
    EXPECT_EQ(m_pType->GetMepDiscipline(), MEPDisciplineId::Piping);
    // The discipline follows the classification, whether that is set later, as here, or given to
    // Create, as below.
    EXPECT_TRUE(m_pType->SetSystemClassification(MEPSystemClassification::Refrigerant));
    EXPECT_EQ(m_pType->GetMepDiscipline(), MEPDisciplineId::Mechanical);
    EXPECT_EQ(IPipingSystemType::Create({m_Document, MEPSystemClassification::Refrigerant, L"R32", {}, L""})->GetMepDiscipline(), MEPDisciplineId::Mechanical);

    std::vector<int> ids;
    m_pType->ReportParameterDefinitions(&ids);
    // The checks below pick parameters by position, so they depend on the order in which the type
    // reports them.
    ASSERT_EQ(ids.size(), 6u);
    EXPECT_FALSE(m_pType->IsParameterModifiable(ids[0]));
    // Even the unchanged value is refused for a parameter that can't be modified. The temporary
    // owner lives until the call is over, so the raw pointer stays good.
    EXPECT_FALSE(m_pType->SetNativeParameter(m_pType->GetNativeParameter(ids[0]).get(), nullptr));
    OwnerPtr<IParameter> symbol = m_pType->GetNativeParameter(ids[4]);
    EXPECT_EQ(symbol->GetValueAsInt(), 1);
    symbol->SetValueAsInt(2);
    EXPECT_TRUE(m_pType->SetNativeParameter(symbol.get(), nullptr));
    EXPECT_EQ(m_pType->GetSingleLineTDescentSymbol(), AscendDescentTSymbol::TWithCircle);

    m_Document->DeleteElement(m_StyleId);
    EXPECT_FALSE(m_pType->GetGraphicsStyleId().IsValid());
}

TEST_F(PipingSystemTest, TypesOfTheFirstVersionGetTheUsualSymbols)
{
    // Data of version 1 holds the classification and nothing about symbols. Passing 1 to
    // LoadObject sends it through the upgrade, which has to fill in both symbols checked below.
    NdbObjectMemoryModelGroupNode stored;
    stored.SetProperty(L"SystemClassification", NdbField<MEPSystemClassification>::Save(ColdWater));
    const OwnerPtr<NdbObject> loaded = NdbUpgradeManager::GetInstance()->LoadObject(PipingSystemType::GetClassId(), 1, stored);
    const auto* const type = ObjectCast<PipingSystemType>(loaded.get());
    ASSERT_TRUE(type);
    EXPECT_EQ(type->GetSystemClassification(), ColdWater);
    EXPECT_EQ(type->GetSingleLineDescentSymbol(), AscendDescentSymbol::CircleWithThreeQuarterBend);
    EXPECT_EQ(type->GetSingleLineTDescentSymbol(), AscendDescentTSymbol::TWithSemicircle);
}
