// Vertical pipes in plan views: their symbols tell where the pipe comes from.
#include <gtest/gtest.h>

#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    constexpr double Radius = 50; // on a sheet of 1:100

    class RiserSymbol : public testing::Test
    {
    protected:
        RiserSymbol()
        {
            m_Network.Change([&] {
                // Set before a pipe is drawn, as the tests measure the symbols that the system
                // type holds for single lines.
                m_Plan->SetDetailLevel(0);
                MepSystemTypeInput type;
                type.Document = m_Network;
                type.Name = L"Heating";
                type.SystemClassification = MEPSystemClassification::WaterSupply;
                m_Type = IPipingSystemType::Create(type);
            });
        }
        // The first call creates the system, which needs the type from the constructor. Later
        // pipes join the same system, so a change to m_Type reaches the symbols of them all.
        Pipe* AddPipe(const Vector3d& start, const Vector3d& end)
        {
            Pipe* const pipe = m_Network.AddPipe(start, end);
            m_Network.Change([&] {
                if (!m_System)
                    m_System = IPipingSystem::Create({.Document = m_Network, .SystemTypeId = m_Type->GetElementId()});
                m_System->Add(GetConnector(pipe, 0));
            });
            return pipe;
        }
        // How much of the circle is drawn, and the length of all lines across it, both of the radius.
        std::pair<double, double> Measure(const Pipe& riser)
        {
            // The view may hold no shape for the riser yet, or have dropped it after a change, so
            // it is brought up to date before it is read.
            m_Plan->UpdateViewSpecificShapes({riser.GetElementId()});
            const IGraphicsElementShape* const shape = m_Plan->GetElementViewSpecificShape(riser.GetElementId());
            std::pair<double, double> lengths;
            // The visitor wants a pointer that isn't const, but the lambda does nothing except
            // read the nodes. Nodes without a curve add nothing to either sum.
            TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(const_cast<IGraphicsElementShape*>(shape), [&](IGraphicsNode* node) {
                const auto* const graphics = ObjectCast<IGraphicsCurve3d>(node);
                const ICurve3d* const curve = graphics ? graphics->GetCurve() : nullptr;
                // An arc counts as its share of the full circumference, so three quarters of a
                // circle of this radius give 0.75.
                if (ObjectCast<IArc3d>(curve))
                    lengths.first += curve->GetLength() / (Constants::MATH_2PI * Radius);
                else if (curve)
                    lengths.second += (curve->GetPointByParameter(curve->GetInterval().GetMax()) - curve->GetPointByParameter(curve->GetInterval().GetMin()))
                                          .Vec2d()
                                          .GetLength() /
                                      Radius;
            });
            return lengths;
        }
        void ExpectSymbol(const Pipe& riser, double circle, double lines)
        {
            const auto [drawnCircle, drawnLines] = Measure(riser);
            EXPECT_NEAR(drawnCircle, circle, 1e-6);
            EXPECT_NEAR(drawnLines, lines, 1e-6);
        }

        sample::PipeNetwork m_Network;
        // Relies on m_Network being declared above it, and exists by the time the constructor's
        // body sets its level of detail.
        IModelView* m_Plan = m_Network.AddPlan();
        IPipingSystemType* m_Type = nullptr;
        IPipingSystem* m_System = nullptr;
    };
} // namespace

TEST_F(RiserSymbol, OfAnElbowFollowsTheSystemType)
{
    Pipe* const level = AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const down = AddPipe({3000, 0, 0}, {3000, 0, -3000});
    Pipe* const up = AddPipe({0, 0, 0}, {0, 0, 3000});
    // A riser that is joined to nothing shows a full circle without lines, which sets the starting
    // point for what the elbows change.
    ExpectSymbol(*down, 1, 0);
    m_Network.Change([&] {
        TavoFittingUtils::NewElbowFitting(GetConnector(level, 1), GetConnector(down, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(level, 0), GetConnector(up, 0));
    });
    // The numbers are the share of the circle and the length of the lines for each symbol of a
    // descending pipe. The pipe that goes up must stay a plain circle throughout, since it is the
    // descent symbol that gets changed.
    for (const auto& [symbol, circle, lines] : {std::tuple(AscendDescentSymbol::Circle, 1., 0.),
                                                {AscendDescentSymbol::CircleWithThreeQuarterBend, 0.75, 1.},
                                                {AscendDescentSymbol::CircleWithBend, 1., 1.}})
    {
        m_Network.Change([&] { m_Type->SetSingleLineDescentSymbol(symbol); });
        // Asked before ExpectSymbol, because Measure would rebuild the shape and so hide whether
        // the change of the type had dropped the old one.
        EXPECT_FALSE(m_Plan->GetElementViewSpecificShape(down->GetElementId())); // the view has to draw it anew
        ExpectSymbol(*down, circle, lines);
        ExpectSymbol(*up, 1, 0);
    }
    // The loop leaves m_Type with a full circle and a bend, so the 0.75 below can come only from
    // the other type. The symbol must follow when the system changes its type, not just when the
    // type itself is edited.
    m_Network.Change([&] {
        IPipingSystemType* const other = IPipingSystemType::Create({m_Network, MEPSystemClassification::WaterSupply, L"Cooling", {}, {}});
        other->SetSingleLineDescentSymbol(AscendDescentSymbol::CircleWithThreeQuarterBend);
        EXPECT_TRUE(m_System->SetTypeId(other->GetElementId()));
    });
    ExpectSymbol(*down, 0.75, 1);
}

TEST_F(RiserSymbol, OfATeeShowsItsRun)
{
    Pipe* const west = AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const east = AddPipe({3000, 0, 0}, {6000, 0, 0});
    Pipe* const down = AddPipe({3000, 0, 0}, {3000, 0, -3000});
    m_Network.Change([&] { TavoFittingUtils::NewTeeFitting(GetConnector(west, 1), GetConnector(east, 0), GetConnector(down, 0)); });
    // Half of the circle is drawn, and the lines add up to two radii, one diameter, for the run
    // that passes over the riser.
    ExpectSymbol(*down, 0.5, 2);
    // Tees have a setting of their own, apart from the one that the elbow test changes.
    m_Network.Change([&] { m_Type->SetSingleLineTDescentSymbol(AscendDescentTSymbol::Circle); });
    ExpectSymbol(*down, 1, 0);
}

TEST_F(RiserSymbol, OfARiserThatRunsThroughATeeIsACircle)
{
    Pipe* const above = AddPipe({0, 0, 3000}, {0, 0, 0});
    Pipe* const below = AddPipe({0, 0, 0}, {0, 0, -3000});
    Pipe* const branch = AddPipe({0, 0, 0}, {3000, 0, 0});
    // Here the two vertical pipes form the run of the tee and the level one is its branch, the
    // other way round than in the test above. Both parts of the riser must show the plain circle.
    m_Network.Change([&] { TavoFittingUtils::NewTeeFitting(GetConnector(above, 1), GetConnector(below, 0), GetConnector(branch, 0)); });
    ExpectSymbol(*above, 1, 0);
    ExpectSymbol(*below, 1, 0);
}
