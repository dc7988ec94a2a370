/*
 * Wraps pipes and fittings in insulation and checks that it keeps to its host when that is moved,
 * resized, copied, joined or deleted, and across undo. Wrap creates the insulation and returns its
 * id, GetBox measures the bodies that come out, and Show and Type read and write parameters the
 * way a property panel would. Expected sizes follow from one sum: half the diameter plus the
 * thickness, on either side of the axis.
 */
#include <limits>

#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IMepFittingInsulation.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;
using Converter = TavoAndZundElementConverter;

namespace
{
    // Ids are passed around instead of pointers, because several tests go on to ask whether an
    // insulation still exists after it was replaced or its host deleted.
    class InsulationTest : public testing::Test
    {
    protected:
        // Gives an invalid id if Create refuses, as it does for a thickness of 0.
        ElementId Wrap(IMepCurve* pipe, double thickness)
        {
            ElementId id;
            m_Network.Change([&] {
                if (const IPipeInsulation* const insulation =
                        IPipeInsulation::Create({m_Network, pipe->GetElementId(), GetTypeId(), thickness, TavoCategoryUniIdentities::BICU_PIPE_INSULATION, {}}))
                    id = insulation->GetElementId();
            });
            return id;
        }
        // For fittings and thicknesses that Create accepts, since its result is used at once.
        ElementId Wrap(const IMepFitting* fitting, double thickness)
        {
            ElementId id;
            m_Network.Change([&] {
                id = IMepFittingInsulation::Create(
                         {m_Network, fitting->GetElementId(), GetTypeId(), thickness, TavoCategoryUniIdentities::BICU_PIPE_INSULATION, {}})
                         ->GetElementId();
            });
            return id;
        }
        // Looks the insulation type up by name among the elements of the category, and gives an
        // invalid id if there is none.
        ElementId GetTypeId() const
        {
            for (const IElement* const element : m_Network->GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_INSULATION))
                if (element->GetBasicInformation()->GetName() == L"岩棉制品")
                    return element->GetElementId();
            return {};
        }
        Box3d GetBox(const ElementId& id) const // of its bodies
        {
            Box3d box;
            // Works on a copy of the shape with its references resolved. Nodes that aren't BRep
            // bodies don't count towards the box.
            const OwnerPtr<IGraphicsElementShape> shape = MepGrepUtils::CloneGRepReferenceWithGRep(m_Network->GetElement(id));
            TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(shape.get(), [&](const IGraphicsNode* node) {
                if (const auto* const body = ObjectCast<IGraphicsBRepBody>(node))
                    box.MergeBox(body->GetBody()->GetBox());
            });
            return box;
        }
        // Gives "none" for a parameter the element doesn't have. Doubles are rounded to whole
        // numbers, so a length of 4000 reads "4000"; other kinds give their own text.
        std::wstring Show(const ElementId& id, const IParameterDefinition* definition) const
        {
            const OwnerPtr<IParameter> parameter = m_Network->GetElement(id)->GetElementParameters()->GetParameterByUid(definition->GetUid());
            if (!IParameter::IsValidParameter(parameter))
                return L"none";
            return definition->GetStorageType() == ParameterStorageType::Double ? std::to_wstring(std::lround(parameter->GetValueAsDouble()))
                                                                                : parameter->GetValueAsString();
        }
        // Changes the value of the parameter object first and then offers it to the element. The
        // result tells whether it was taken.
        bool Type(const ElementId& id, const IParameterDefinition* definition, double value)
        {
            IElementParameters* const parameters = m_Network->GetElement(id)->GetElementParameters();
            const OwnerPtr<IParameter> parameter = parameters->GetParameterByUid(definition->GetUid());
            parameter->SetValueAsDouble(value);
            bool isTaken = false;
            m_Network.Change([&] { isTaken = parameters->SetParameter(parameter.get(), nullptr); });
            return isTaken;
        }

        sample::PipeNetwork m_Network;
    };
} // namespace

TEST_F(InsulationTest, APipeIsWrappedFromEndToEndWhateverHappensToIt)
{
    Pipe* const pipe = m_Network.AddPipe({0, 0, 1000}, {4000, 0, 1000});
    const ElementId id = Wrap(pipe, 30);
    // Reads the ends of the pipe anew on each call, so it can be used after any change. It expects
    // a level pipe along x with its start at the smaller x, and an insulation flush with both
    // ends.
    const auto expectWrapped = [&](double radius) {
        const Vector3d &a = pipe->GetStartPoint(), &b = pipe->GetEndPoint();
        EXPECT_NEAR(GetBox(id).GetSize().GetZ(), 2 * radius, 1e-6);
        EXPECT_NEAR(GetBox(id).GetCenter().GetZ(), (a.GetZ() + b.GetZ()) / 2, 1e-6);
        EXPECT_NEAR(GetBox(id).GetSize().GetX(), b.GetX() - a.GetX(), 1e-6);
    };
    // The pipe is 100 wide: 50 + 30 = 80, which also gives the 160 mm below.
    expectWrapped(80);
    EXPECT_EQ(Show(pipe->GetElementId(), GetParamDef_InsulationSizeParameter()), L"160 mm");
    EXPECT_EQ(Show(pipe->GetElementId(), GetParamDef_InsulationTypeParameter()), L"岩棉制品");
    EXPECT_EQ(Show(id, GetParamDef_PipeSizeParameter()), L"100");
    EXPECT_EQ(Show(id, GetParamDef_LengthParameter()), L"4000");

    m_Network.Change([&] { pipe->SetStartAndEndPoint({0, 500, 3000}, {2000, 500, 3000}); });
    expectWrapped(80);
    m_Network.Change([&] { pipe->SetDiameter(32); });
    // 32 / 2 + 30 = 46: the thickness stays while the pipe gets thinner.
    expectWrapped(46);
    // Takes back the diameter first and then the move, so the insulation has to return to 80 and
    // to a length of 4000.
    UndoRedoUtils::Undo(m_Network);
    UndoRedoUtils::Undo(m_Network);
    expectWrapped(80);

    EXPECT_TRUE(Type(id, GetParamDef_InsulationThicknessParameter(), 25));
    expectWrapped(75);
    // None of these may be taken over; the radius stays at 50 + 25 = 75.
    for (const double thickness : {0.0, -5.0, std::numeric_limits<double>::quiet_NaN(), std::numeric_limits<double>::infinity()})
        EXPECT_FALSE(Type(id, GetParamDef_InsulationThicknessParameter(), thickness)) << thickness;
    expectWrapped(75);

    m_Network.Change([&] { EXPECT_TRUE(MoveUtils::MoveElement(m_Network->GetElement(id), {0, 0, 5000}, nullptr)); });
    // Compared with where the pipe is now, so this holds only if the two are still together after
    // the insulation was the one to be moved.
    expectWrapped(75);
    m_Network.Change([&] { EXPECT_TRUE(m_Network->DeleteElement(id)); });
    // The pipe must not go on showing values of an insulation that is gone.
    EXPECT_EQ(Show(pipe->GetElementId(), GetParamDef_InsulationSizeParameter()), L"0 mm");
    EXPECT_EQ(Show(pipe->GetElementId(), GetParamDef_InsulationTypeParameter()), L"未定义");
}

TEST_F(InsulationTest, ASecondOneTakesThePlaceOfTheFirst)
{
    Pipe* const pipe = m_Network.AddPipe({0, 0, 1000}, {4000, 0, 1000});
    const ElementId first = Wrap(pipe, 30);
    const ElementId second = Wrap(pipe, 50);
    EXPECT_EQ(m_Network->GetElement(first), nullptr);
    EXPECT_EQ(pipe->GetPipeInsulationId(), second);
    // A refused thickness must not cost the pipe the insulation it has, which still shows 50
    // below.
    EXPECT_FALSE(Wrap(pipe, 0).IsValid());
    EXPECT_EQ(Show(pipe->GetElementId(), GetParamDef_InsulationThicknessParameter()), L"50");
    // A single undo leads from the second back to the first, so the refused attempt in between has
    // left no step of its own.
    UndoRedoUtils::Undo(m_Network);
    EXPECT_EQ(pipe->GetPipeInsulationId(), first);
    EXPECT_TRUE(m_Network->GetElement(first));
}

TEST_F(InsulationTest, HostAndInsulationAreCopiedAndDeletedTogether)
{
    Pipe* const pipe = m_Network.AddPipe({0, 0, 1000}, {4000, 0, 1000});
    const ElementId id = Wrap(pipe, 30);
    // Copying either one has to bring the other along, with both links between the copies pointing
    // at each other and not at the originals.
    for (const ElementId& copied : {pipe->GetElementId(), id})
    {
        std::map<ElementId, ElementId> copies;
        m_Network.Change([&] { copies = ICopyOperator::Get()->CopyElements(m_Network, {copied}, {}, {0, 1000, 0}); });
        ASSERT_EQ(copies.size(), 2u);
        const Pipe* const copy = m_Network.GetPipe(copies[pipe->GetElementId()]);
        EXPECT_EQ(copy->GetPipeInsulationId(), copies[id]);
        EXPECT_EQ(Converter::ToPipeInsulation(m_Network->GetElement(copies[id]))->GetHostCurveId(), copy->GetElementId());
        EXPECT_NEAR(GetBox(copies[id]).GetCenter().GetY(), 1000, 1e-6);
        // Deleting the copied pipe takes the copied insulation with it but leaves the original.
        m_Network.Change([&] { m_Network->DeleteElement(copy->GetElementId()); });
        EXPECT_EQ(m_Network->GetElement(copies[id]), nullptr);
        EXPECT_NE(m_Network->GetElement(id), nullptr);
    }
    const size_t count = m_Network->GetAllElements().size();
    // A level can't be a host, and the refusal must leave no element behind.
    m_Network.Change([&] { EXPECT_EQ(IPipeInsulation::Create({m_Network, m_Network.LevelId, GetTypeId(), 30, {}, {}}), nullptr); });
    EXPECT_EQ(m_Network->GetAllElements().size(), count);
}

// A point on each side of every body lies within the insulation.
TEST_F(InsulationTest, EveryFittingIsWrappedOnAllSides)
{
    for (const FittingPartType shape : {FittingPartType::Elbow, FittingPartType::Tee, FittingPartType::Cross, FittingPartType::Transition, FittingPartType::Tap,
                                        FittingPartType::Cap, FittingPartType::Trap, FittingPartType::Union})
        for (const double thickness : {10.0, 200.0}) // the second one is more than bends allow
        {
            SCOPED_TRACE("shape " + std::to_string(static_cast<int>(shape)) + ", thickness " + std::to_string(thickness));
            const IPipeFitting* const fitting = m_Network.AddFitting(shape, {0, 0, 1000});
            const Box3d own = GetBox(fitting->GetElementId()), wrapped = GetBox(Wrap(fitting, thickness));
            for (const Vector3d& side : {Vector3d::UnitX, Vector3d::UnitY, Vector3d::UnitZ})
            {
                // The dot product picks one coordinate. Low and high are how far the insulation
                // reaches beyond the fitting at either end of it, so a negative value would mean
                // that the fitting sticks out.
                const double low = side.Dot(own.GetMinPoint() - wrapped.GetMinPoint()), high = side.Dot(wrapped.GetMaxPoint() - own.GetMaxPoint());
                EXPECT_GE(low, -1e-6);
                EXPECT_GE(high, -1e-6);
                if (shape == FittingPartType::Cap) // its open end stays where it is
                {
                    // With a thickness of 10 a cap grows by 10 along x, at its closed end, but by
                    // 20 along y and z.
                    EXPECT_NEAR(low + high, side.GetX() > 0 ? thickness : 2 * thickness, 1e-6);
                }
                if (side.GetZ() > 0)
                {
                    EXPECT_NEAR(low, thickness, thickness / 100); // a cone is thicker in its middle
                }
            }
        }
}

TEST_F(InsulationTest, AFittingsInsulationFollowsItsPipes)
{
    Pipe* const run = m_Network.AddPipe({0, 0, 1000}, {4000, 0, 1000});
    Pipe* const branch = m_Network.AddPipe({4000, 0, 1000}, {4000, 4000, 1000});
    IMepFitting* elbow = nullptr;
    m_Network.Change([&] { elbow = TavoFittingUtils::NewElbowFitting(GetConnector(run, 1), GetConnector(branch, 0)); });
    const ElementId id = Wrap(elbow, 30);
    // 100 + 2 * 30, as for a pipe of that size.
    EXPECT_NEAR(GetBox(id).GetSize().GetZ(), 160, 1e-6);
    EXPECT_EQ(Show(elbow->GetElementId(), GetParamDef_InsulationThicknessParameter()), L"30");
    m_Network.Change([&] { EXPECT_TRUE(MoveUtils::MoveElement(run->GetElement(), {0, 300, 0}, nullptr)); });
    // The run now lies at y 300, and the insulation reaches 50 + 30 beyond its axis.
    EXPECT_NEAR(GetBox(id).GetMinPoint().GetY(), 300 - 80, 1e-6);
    // Both legs change in one step, so the elbow has the same size at both ends when it is
    // updated: 32 + 2 * 30 = 92.
    m_Network.Change([&] { run->SetDiameter(32), branch->SetDiameter(32); });
    EXPECT_NEAR(GetBox(id).GetSize().GetZ(), 92, 1e-6);
    m_Network.Change([&] { m_Network->DeleteElement(elbow->GetElementId()); });
    EXPECT_EQ(m_Network->GetElement(id), nullptr);
}

// Two pipes that become one keep the insulation of either.
TEST_F(InsulationTest, JoinedPipesKeepTheirInsulation)
{
    IMepCurve* kept = m_Network.AddPipe({0, 0, 1000}, {2000, 0, 1000});
    IMepCurve* absorbed = m_Network.AddPipe({2000, 0, 1000}, {5000, 0, 1000});
    // The insulation is on the pipe that goes away. It has to survive under the same id, pass to
    // the kept pipe and grow from 3000 to the joint length of 5000.
    const ElementId id = Wrap(absorbed, 30);
    m_Network.Change([&] { EXPECT_TRUE(TavoMepCurveUtils::Join(kept, absorbed)); });
    ASSERT_TRUE(m_Network->GetElement(id));
    EXPECT_NEAR(GetBox(id).GetSize().GetX(), 5000, 1e-6);
    EXPECT_EQ(Show(kept->GetElementId(), GetParamDef_InsulationThicknessParameter()), L"30");
}
