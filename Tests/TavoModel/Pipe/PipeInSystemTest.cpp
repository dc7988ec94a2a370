// Two pipes and their elbow as members of a system: what happens to the system or to its type reaches them.
#include <gtest/gtest.h>

#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    class PipeInSystem : public testing::Test
    {
    protected:
        PipeInSystem()
        {
            m_Document.Change([&] {
                // The end of the riser and the start of the level pipe meet at (0, 0, 2000), where
                // the elbow joins them.
                m_pElbow = TavoFittingUtils::NewElbowFitting(GetConnector(m_pRiser, 1), GetConnector(m_pLevel, 0));
                const ElementId styleId = IGenericType::Create(m_Document, L"Blue")->GetElementId();
                m_pType = IPipingSystemType::Create({m_Document, MEPSystemClassification::WaterSupply, L"Cold water", styleId, L"J"});
                m_pSystem = IPipingSystem::Create({m_Document, OrdinaryElement, m_pType->GetElementId()});
                // One connector of each of the three makes all of them members, and the tests
                // below count on that.
                for (IConnector* const connector : {GetConnector(m_pRiser, 0), GetConnector(m_pLevel, 0), GetConnector(m_pElbow, 0)})
                    m_pSystem->Add(connector);
            });
        }
        std::wstring GetCode() const
        {
            // The code is read from the riser and not from the type, so it shows what has reached
            // a member.
            return m_pRiser->GetElement()->GetElementParameters()->GetParameterByUid(GetParamDef_SystemCodeParameter()->GetUid())->GetValueAsString();
        }

        // The document is declared before the pipes because members are initialised in this order
        // and the pipes are added to it.
        sample::PipeNetwork m_Document;
        Pipe* const m_pRiser = m_Document.AddPipe({0, 0, 0}, {0, 0, 2000});
        Pipe* const m_pLevel = m_Document.AddPipe({0, 0, 2000}, {3000, 0, 2000});
        IMepFitting* m_pElbow = nullptr;
        IPipingSystemType* m_pType = nullptr;
        IPipingSystem* m_pSystem = nullptr;
    };
} // namespace

TEST_F(PipeInSystem, ShowsTheCodeAndTheSymbolOfItsType)
{
    IModelView* const plan = m_Document.AddPlan();
    // The view has to hold a symbol first, or its absence after the change would prove nothing.
    plan->UpdateViewSpecificShapes({m_pRiser->GetElementId()});
    ASSERT_TRUE(plan->GetElementViewSpecificShape(m_pRiser->GetElementId()));
    m_Document.Change([&] {
        m_pType->SetSystemCode(L"XJ");
        m_pType->SetSingleLineDescentSymbol(AscendDescentSymbol::Circle);
    });
    EXPECT_EQ(GetCode(), L"XJ");
    // The view is not updated again after the change, so changing the type must itself have
    // discarded the shape.
    EXPECT_FALSE(plan->GetElementViewSpecificShape(m_pRiser->GetElementId())) << "the view still shows the old symbol";
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(GetCode(), L"J");
}

TEST_F(PipeInSystem, CopiesJoinTheSystem)
{
    // The set starts with the three members and takes in the id of each copy, which makes six.
    // Comparing it with the system shows that the copies are in and nothing else is.
    std::set<ElementId> members = m_pSystem->GetElementIds();
    m_Document.Change([&] {
        for (const auto& [source, copy] : ICopyOperator::Get()->CopyElements(m_Document, {members.begin(), members.end()}, {}, {0, 5000, 0}))
            members.insert(copy);
    });
    EXPECT_EQ(members.size(), 6u);
    EXPECT_EQ(m_pSystem->GetElementIds(), members);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
}

TEST_F(PipeInSystem, LosesTheStyleOfADeletedSystem)
{
    // The style comes to a member as an override from the type of its system, so it has to go when
    // the system goes and to return with the undo.
    const auto hasStyle = [](const IMepElement& member) { return member.GetElement()->GetGraphicsStyleOverride()->GetOverrideStyleId().IsValid(); };
    m_Document.Change([&] { m_Document->DeleteElement(m_pSystem->GetElementId()); });
    EXPECT_FALSE(m_pRiser->GetMepSystemId().IsValid() || m_pElbow->GetMepSystemId().IsValid());
    EXPECT_FALSE(hasStyle(*m_pRiser) || hasStyle(*m_pElbow));
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(m_pRiser->GetMepSystemId(), m_pSystem->GetElementId());
    EXPECT_TRUE(hasStyle(*m_pRiser) && hasStyle(*m_pElbow));
}
