// Conduits that are joined, and what becomes of them.
#include <gtest/gtest.h>

#include "Support/ConduitDocument.h"
#include "Support/Near.h"
#include "TavoModelInterface/IConduitFitting.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Joins conduits with fittings and checks what becomes of these when a diameter, a place, a
    // view or a system changes. Fittings come about in two ways: TavoFittingUtils picks one for
    // the ends that meet, or a test creates one from MakeInput and connects it itself. GetShapes
    // then lists which kinds are in the document, and DescribeBadJoints gives an empty text when
    // all joints fit. Both are read after a change has closed, as fittings may be added, replaced
    // or removed by then.
    class ConduitFittingTest : public testing::Test
    {
    protected:
        // Gives neither size nor place, so a fitting made from it has to take both from the
        // conduits that are connected to it.
        ConduitFittingInput MakeInput(FittingPartType shape) const
        {
            ConduitFittingInput input;
            input.Document = m_Document;
            input.InstanceTypeId = m_Document.ConduitFittingTypes.at(shape);
            input.AssociatedPlaneId = m_Document.LevelId;
            input.CategoryUid = TavoCategoryUniIdentities::BICU_CONDUIT_FITTING;
            return input;
        }
        std::vector<FittingPartType> GetShapes() const
        {
            std::vector<FittingPartType> shapes;
            for (IElement* const element : m_Document->GetElementsByCategory(TavoCategoryUniIdentities::BICU_CONDUIT_FITTING))
                if (const IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(element))
                    shapes.push_back(fitting->GetFittingPartType());
            // Sorted by the value of the enum, so that expected lists don't depend on the order in
            // which elements were made.
            std::ranges::sort(shapes);
            return shapes;
        }

        sample::ConduitDocument m_Document;
        using Shapes = std::vector<FittingPartType>;
    };
} // namespace

TEST_F(ConduitFittingTest, JoinsConduitsAsTheyMeet)
{
    Conduit* const east = m_Document.AddConduit({0, 0, 0}, {3000, 0, 0});
    Conduit* const west = m_Document.AddConduit({-3000, 0, 0}, {0, 0, 0});
    Conduit* const north = m_Document.AddConduit({0, 0, 0}, {0, 3000, 0}, 16);
    Conduit* const south = m_Document.AddConduit({0, -3000, 0}, {0, 0, 0}, 16);
    // 20 against the default of 25, so the bend to it needs a transition.
    Conduit* const riser = m_Document.AddConduit({3000, 0, 0}, {3000, 0, 2000}, 20);
    IMepFitting* cross = nullptr;
    m_Document.Change([&] {
        // The two ends of the run come first and then the branches. West and south end at the
        // origin and so give connector 1, east and north begin there and give 0.
        cross = TavoFittingUtils::NewCrossFitting(GetConnector(west, 1), GetConnector(east, 0), GetConnector(south, 1), GetConnector(north, 0));
        EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(east, 1), GetConnector(riser, 0)));
    });
    ASSERT_TRUE(cross);
    EXPECT_EQ(cross->GetMepDiscipline(), MEPDisciplineId::Electrical);
    EXPECT_EQ(cross->GetName(), L"四通") << "as its type";
    // The branches of 16 have no transitions: the cross takes their size itself. The only one
    // stands between the bend and the riser.
    EXPECT_EQ(GetShapes(), (Shapes{FittingPartType::Elbow, FittingPartType::Transition, FittingPartType::Cross}));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    // Now the riser is as wide as the conduit before it, so the transition has lost its purpose
    // and must go.
    m_Document.Change([&] { riser->SetDiameter(25); });
    EXPECT_EQ(GetShapes(), (Shapes{FittingPartType::Elbow, FittingPartType::Cross}));
    // The bend, the run and the cross have to follow sideways, while the far end of the conduit to
    // the north stays at 3000.
    m_Document.Change([&] { riser->GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({500, 200, 0})); });
    EXPECT_NEAR(north->GetEndPoint().GetY(), 3000, 1e-6);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
}

TEST_F(ConduitFittingTest, AUnionTakesOverASizeThatBothHave)
{
    Conduit* const first = m_Document.AddConduit({0, 0, 0}, {3000, 0, 0});
    // Begins 50 behind the end of the first, which leaves room for the union.
    Conduit* const second = m_Document.AddConduit({3050, 0, 0}, {6000, 0, 0});
    m_Document.Change([&] {
        IConduitFitting* const fitting = IConduitFitting::Create(MakeInput(FittingPartType::Union));
        fitting->Regenerate();
        GetConnector(fitting, 0)->ConnectTo(GetConnector(first, 1));
        GetConnector(fitting, 1)->ConnectTo(GetConnector(second, 0));
    });
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    // Both sizes change before the change closes, so the two sides agree when the joints are put
    // right and the union can stay.
    m_Document.Change([&] {
        first->SetDiameter(35);
        second->SetDiameter(35);
    });
    EXPECT_EQ(GetShapes(), Shapes{FittingPartType::Union});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    // With 35 on one side and 20 on the other a union can't fit, so a transition takes its place.
    m_Document.Change([&] { second->SetDiameter(20); });
    EXPECT_EQ(GetShapes(), Shapes{FittingPartType::Transition});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
}

TEST_F(ConduitFittingTest, GoesWithTheViewThatItBelongsTo)
{
    IModelView* plan = nullptr;
    ElementId id;
    m_Document.Change([&] {
        plan = IModelView::Create(m_Document, IModelView::PlanViewType, L"1F");
        // Without a view there is nothing for the fitting to belong to, so none is created.
        EXPECT_FALSE(IConduitFitting::CreateViewConduitFitting(MakeInput(FittingPartType::Elbow), {}));
        id = IConduitFitting::CreateViewConduitFitting(MakeInput(FittingPartType::Elbow), plan->GetElementId())->GetElementId();
    });
    // Only the plan is deleted by hand, and the fitting must go along with it.
    m_Document.Change([&] { m_Document->DeleteElement(plan->GetElementId()); });
    EXPECT_FALSE(m_Document->GetElement(id));
    EXPECT_TRUE(GetShapes().empty());
}

TEST_F(ConduitFittingTest, CopiesStayJoinedAndInTheSystem)
{
    Conduit* const first = m_Document.AddConduit({0, 0, 0}, {3000, 0, 0});
    Conduit* const second = m_Document.AddConduit({3000, 0, 0}, {3000, 2000, 0});
    IWireAndConduitSystem* system = nullptr;
    m_Document.Change([&] {
        const auto* const type = IWireAndConduitSystemType::Create({m_Document, MEPSystemClassification::Lighting, L"Lighting", {}, L"ZM"});
        system = IWireAndConduitSystem::Create({m_Document, OrdinaryElement, type->GetElementId()});
        // One end of the first conduit is all that is added. The second conduit and the bend come
        // into the system by being joined to it.
        system->Add(GetConnector(first, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(first, 1), GetConnector(second, 0));
    });
    // A copy of the ids taken before copying, so it names the three originals only.
    const std::set<ElementId> members = system->GetElementIds();
    EXPECT_EQ(members.size(), 3u) << "joined conduits and their fitting belong to one system";
    m_Document.Change([&] { ICopyOperator::Get()->CopyElements(m_Document, {members.begin(), members.end()}, {}, {0, 5000, 0}); });
    // The three copies join the system of their originals instead of founding one of their own or
    // staying without.
    EXPECT_EQ(system->GetElementIds().size(), 6u);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
}
