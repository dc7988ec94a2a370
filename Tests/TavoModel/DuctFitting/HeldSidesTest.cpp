// Ducts of a network that get another size while one of their sides is held: the axis goes aside, and the neighbours with it.
#include <gtest/gtest.h>

#include "Host/DeviceFamilies.h"
#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Along X, 400 wide, held on its left.
    class HeldSides : public testing::Test
    {
    protected:
        // Makes a duct that is always 200 high, so only the width and the direction vary between
        // tests. up becomes the curve normal and must not run along the duct: a riser along Z
        // needs another one than the default.
        Duct* Add(const Vector3d& start, const Vector3d& end, double width = 400, const Vector3d& up = Vector3d::UnitZ)
        {
            DuctInput input = m_Document.MakeRectangular(start, end, width, 200);
            input.CurveNormal = up;
            return m_Document.AddDuct(input);
        }
        // Holds the left side, widens the duct and checks where its axis goes. Call it once the
        // network is connected, since it also compares descriptions of the whole network. A single
        // Undo must bring back the text taken before both changes, and Redo the text taken after
        // them.
        void Widen(double width = 600)
        {
            const std::string before = sample::DescribeNetwork(*m_Document);
            m_Document.Change([&] { m_pHeld->SetHorizontalAlignment(tavo::HorizontalAlignment::Left); });
            m_Document.Change([&] { EXPECT_TRUE(m_pHeld->SetWidth(width)); });
            // The left side of a duct along X is the one towards positive Y. At 400 wide it lies
            // at 200; at 600 the axis must go to (400 - 600) / 2 = -100, because -100 + 300 is 200
            // again.
            EXPECT_TRUE(IsNear(m_pHeld->GetStartPoint().GetY(), (400 - width) / 2));
            EXPECT_TRUE(IsNear(m_pHeld->GetEndPoint().GetY(), (400 - width) / 2));
            EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
            const std::string after = sample::DescribeNetwork(*m_Document);
            UndoRedoUtils::Undo(m_Document);
            EXPECT_EQ(sample::DescribeNetwork(*m_Document), before);
            UndoRedoUtils::Redo(m_Document);
            EXPECT_EQ(sample::DescribeNetwork(*m_Document), after);
        }
        // Hides the global IsNear inside the fixture, so tests that compare points have to write
        // ::IsNear. Both numbers become the X of a vector, which lets the global function compare
        // them within 1e-3.
        static testing::AssertionResult IsNear(double a, double b) { return ::IsNear(Vector2d(a, 0), Vector2d(b, 0), 1e-3); }

        // Must be declared before m_pHeld, whose initializer already adds a duct to this document.
        sample::DuctDocument m_Document;
        Duct* const m_pHeld = Add({0, 0, 0}, {4000, 0, 0});
    };
} // namespace

TEST_F(HeldSides, ATransitionBecomesEccentric)
{
    // Starts 300 behind the end of the held duct, which leaves room for the transition.
    Duct* const narrow = Add({4300, 0, 0}, {7000, 0, 0}, 300);
    m_Document.Change([&] { EXPECT_TRUE(TavoFittingUtils::NewTransitionFitting(GetConnector(m_pHeld, 1), GetConnector(narrow, 0))); });
    Widen();
    // The held axis now lies at -100 and this one still at 0: the transition between them takes up
    // the whole offset, and nothing behind it moves.
    EXPECT_TRUE(IsNear(narrow->GetStartPoint().GetY(), 0));
    EXPECT_TRUE(IsNear(narrow->GetEndPoint().GetY(), 0));
}

TEST_F(HeldSides, ElbowsSlideAndARiserComesAlongWhole)
{
    Duct* const aside = Add({4000, 0, 0}, {4000, 5000, 0});
    // Runs along Z, so its normal has to be another axis than Z. With X as the normal it is a
    // proper frame for the elbow to work with.
    Duct* const riser = Add({0, 0, 0}, {0, 0, 3000}, 400, Vector3d::UnitX);
    m_Document.Change([&] {
        EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(m_pHeld, 1), GetConnector(aside, 0)));
        EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(m_pHeld, 0), GetConnector(riser, 0)));
    });
    Widen();
    // This duct runs along Y, the direction in which the held axis moves by 100. Its near end can
    // slide along its own line, so the far end keeps its place.
    EXPECT_TRUE(::IsNear(aside->GetEndPoint(), Vector3d(4000, 5000, 0), 1e-3));
    // For the riser the same 100 lies across its axis. Sliding can't make up for it, so the upper
    // end has to go to -100 too, or the riser would lean.
    EXPECT_TRUE(::IsNear(riser->GetEndPoint(), Vector3d(0, -100, 3000), 1e-3));
}

TEST_F(HeldSides, ABranchComesAlongAndWhatGoesOnStays)
{
    Duct* const next = Add({4000, 0, 0}, {8000, 0, 0});
    Duct* const branch = Add({0, 0, 0}, {0, 3000, 0}, 300);
    Duct* const before = Add({-4000, 0, 0}, {0, 0, 0});
    m_Document.Change([&] {
        // Joined end to end without a fitting, which works while both are 400 by 200. After the
        // widening the sizes differ here, and the far end of next must still lie at Y 0.
        GetConnector(m_pHeld, 1)->ConnectTo(GetConnector(next, 0));
        EXPECT_TRUE(TavoFittingUtils::NewTeeFitting(GetConnector(before, 1), GetConnector(m_pHeld, 0), GetConnector(branch, 0)));
    });
    Widen();
    EXPECT_TRUE(::IsNear(next->GetEndPoint(), Vector3d(8000, 0, 0), 1e-3));
    // The branch runs along Y, so the 100 only changes where it begins; its far end stays.
    EXPECT_TRUE(::IsNear(branch->GetEndPoint(), Vector3d(0, 3000, 0), 1e-3));
}

// Each takes the next ones along: they go no further for their own sizes.
TEST_F(HeldSides, ARunThatGetsHigherAsAWholeStaysOnItsBottom)
{
    Duct* const next = Add({4000, 0, 0}, {8000, 0, 0});
    Duct* const aside = Add({8000, 0, 0}, {8000, 4000, 0});
    Duct* const branch = Add({4000, 0, 0}, {4000, 3000, 0}, 300);
    m_Document.Change([&] {
        EXPECT_TRUE(TavoFittingUtils::NewTeeFitting(GetConnector(m_pHeld, 1), GetConnector(next, 0), GetConnector(branch, 0)));
        EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(next, 1), GetConnector(aside, 0)));
    });
    const std::array ducts{m_pHeld, next, aside, branch};
    // The bottoms are held in a change of their own, before any height changes, so that the
    // heights below are set on ducts that already keep their bottom.
    m_Document.Change([&] {
        for (Duct* const duct : ducts)
            duct->SetVerticalAlignment(tavo::VerticalAlignment::Bottom);
    });
    // Each height follows on the one before and not on the first 200, so an error of one pass
    // would be carried into the next.
    for (const double height : {400.0, 300.0, 500.0})
    {
        // All ducts grow within one change. A duct that is moved by its neighbour and then once
        // more for its own height would end up too high.
        EXPECT_TRUE(m_Document.Change([&] {
            for (Duct* const duct : ducts)
                EXPECT_TRUE(duct->SetHeight(height));
        }));
        // The bottoms lie at -100 from the start, half of 200 below the axis. At 400 the axis must
        // be at 100, at 300 at 50 and at 500 at 150, which each time leaves the bottom at -100.
        for (const Duct* const duct : ducts)
            EXPECT_TRUE(IsNear(duct->GetStartPoint().GetZ(), (height - 200) / 2)) << height;
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    }
}

// Its bends slide along the ducts.
TEST_F(HeldSides, ARunWithSlantedPartsStaysOnOneSideAsAWhole)
{
    // The first run bends sideways and is tested by its width, the second rises and is tested by
    // its height.
    for (const Vector3d& aside : {Vector3d(0, 3000, 0), Vector3d(0, 0, 3000)})
    {
        const bool isRising = aside.GetZ() > 0;
        // Keeps the two runs apart from each other and from m_pHeld, which lies at Y 0 in the same
        // document.
        const double y = isRising ? -9000 : 9000;
        const Vector3d corners[] = {{0, y, 0}, {4000, y, 0}, Vector3d(7000, y, 0) + aside, Vector3d(11000, y, 0) + aside};
        std::vector<Duct*> run;
        // The rising part goes along (1, 0, 1), so its normal is (-1, 0, 1): their product is -1 +
        // 1 = 0. The sideways part stays level and can keep Z.
        for (size_t i = 0; i < 3; ++i)
            run.push_back(Add(corners[i], corners[i + 1], 400, i == 1 && isRising ? Vector3d(-1, 0, 1) : Vector3d::UnitZ));
        m_Document.Change([&] {
            for (const size_t i : {0, 1})
                EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(run[i], 1), GetConnector(run[i + 1], 0)));
            for (Duct* const duct : run)
                duct->SetHorizontalAlignment(HorizontalAlignment::Left), duct->SetVerticalAlignment(VerticalAlignment::Bottom);
        });
        // The second growth starts from the result of the first: widths go from 400 to 600 and
        // then 500, heights from 200 to 400 and then 300.
        for (const double growth : {200.0, -100.0})
        {
            // Taken anew for each growth, before the sizes change.
            std::vector<Vector3d> held; // points at their lower left edges
            // Goes from the centre of the start connector back by half the width along its X and
            // half the height along its Y. GetConnector wants a duct that isn't const, hence the
            // cast.
            const auto getEdge = [](const Duct* duct) {
                const Coordinate3d start = GetConnector(const_cast<Duct*>(duct), 0)->GetCoordinate();
                return start.GetOrigin() - start.GetX() * (duct->GetWidth() / 2) - start.GetY() * (duct->GetHeight() / 2);
            };
            std::ranges::transform(run, std::back_inserter(held), getEdge);
            EXPECT_TRUE(m_Document.Change([&] {
                for (Duct* const duct : run)
                    EXPECT_TRUE(isRising ? duct->SetHeight(duct->GetHeight() + growth) : duct->SetWidth(duct->GetWidth() + growth));
            }));
            // The bends may shift the start of a duct along its axis, and the cross product
            // ignores that part; only a stray across the axis counts. It grows with the duct's
            // length, so at a length of 1000 the limit of 1e-3 allows a stray of just 1e-6.
            for (size_t i = 0; i < run.size(); ++i)
                EXPECT_TRUE(IsNear((getEdge(run[i]) - held[i]).Cross(run[i]->GetEndPoint() - run[i]->GetStartPoint()).GetLength(), 0)) << i;
            EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
        }
    }
}

// While the sizes differ, a transition lies between, past which nothing follows.
TEST_F(HeldSides, ARunLiesWhereItWasWhenASizeComesBack)
{
    Duct* const branch = Add({0, 0, 0}, {0, -3000, 0});
    Duct* const before = Add({-4000, 0, 0}, {0, 0, 0});
    Duct* const slanted = Add({4000, 0, 0}, {7000, 3000, 0});
    m_Document.Change([&] {
        EXPECT_TRUE(TavoFittingUtils::NewTeeFitting(GetConnector(before, 1), GetConnector(m_pHeld, 0), GetConnector(branch, 0)));
        EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(m_pHeld, 1), GetConnector(slanted, 0)));
        // Both alignments are set before start is described, so that they are part of the state
        // which has to come back.
        m_pHeld->SetHorizontalAlignment(HorizontalAlignment::Left);
        m_pHeld->SetVerticalAlignment(VerticalAlignment::Bottom);
    });
    const std::string start = sample::DescribeNetwork(*m_Document);
    // One side at a time, wider, narrower, higher and lower, and then both together. At 500 by 300
    // the held left and bottom put the axis at Y -50 and Z 50.
    for (const auto& [width, height] : {std::pair(600, 200), std::pair(200, 200), std::pair(400, 300), std::pair(400, 100), std::pair(500, 300)})
    {
        // Some pairs keep a size, such as 200 high with 600 wide, so setting the size that a duct
        // already has must succeed as well. The height is only set if the width was accepted.
        EXPECT_TRUE(m_Document.Change([&] { EXPECT_TRUE(m_pHeld->SetWidth(width) && m_pHeld->SetHeight(height)); }));
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
        // Goes back to 400 by 200 after every pair. The text is compared with the very first one,
        // so a small rest left by one pair would also fail the pairs after it.
        EXPECT_TRUE(m_Document.Change([&] { EXPECT_TRUE(m_pHeld->SetWidth(400) && m_pHeld->SetHeight(200)); }));
        EXPECT_EQ(sample::DescribeNetwork(*m_Document), start) << width << " by " << height;
    }
}

// The transition behind the damper makes up for the offset.
TEST_F(HeldSides, ADuctBehindADamperStays)
{
    // Leaves a gap of 200 behind the held duct, with the damper placed in its middle at 4100.
    Duct* const next = Add({4200, 0, 0}, {8000, 0, 0});
    // Carries the damper from one change to the next by its id; the second change looks the
    // element up again to connect it.
    ElementId damperId;
    m_Document.Change([&] {
        const ElementId typeId = host::LoadDeviceFamilies(m_Document).at(host::Device::Damper);
        damperId = host::PlaceDevice(m_Document, typeId, m_Document.LevelId, {4100, 0, 0});
    });
    m_Document.Change([&] {
        IMepDevice* const damper = TavoAndZundElementConverter::ToMepDevice(m_Document->GetElement(damperId));
        GetConnector(damper, 0)->ConnectTo(GetConnector(m_pHeld, 1));
        GetConnector(damper, 1)->ConnectTo(GetConnector(next, 0));
    });
    Widen();
    EXPECT_TRUE(IsNear(next->GetStartPoint().GetY(), 0));
    EXPECT_TRUE(IsNear(next->GetEndPoint().GetY(), 0));
    // Now the other duct holds its right side, which lies at -200. Once it is 600 wide its axis
    // must be at -200 + 300 = 100, while that of the held duct remains at -100. Equal sizes alone
    // are therefore not enough to join straight on.
    m_Document.Change([&] { next->SetHorizontalAlignment(HorizontalAlignment::Right); });
    m_Document.Change([&] { EXPECT_TRUE(next->SetWidth(600)); });
    EXPECT_TRUE(IsNear(next->GetStartPoint().GetY(), 100)) << "as wide as the damper, but aside of it";
    EXPECT_TRUE(IsNear(next->GetEndPoint().GetY(), 100));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
}

// However often, and also where corners are hardly exact.
TEST_F(HeldSides, WhatLiesBehindATeeComesBackAndAThinDuctStays)
{
    // With 0.1 the ducts are slightly out of line and out of level, so the corners at the tees are
    // no longer exact right angles.
    for (const double offset : {0., 0.1})
    {
        // Puts the second network beside the first one, as both stay in the document.
        const double y = offset == 0 ? 9000 : 18000;
        Duct* const before = Add({0, y, -offset}, {4000, y - offset, offset});
        Duct* const held = Add({4000, y, 0}, {8000, y + offset, 0});
        Duct* const behind = Add({8000, y, 0}, {12000, y + offset, -offset});
        Duct* const thin = Add({12300, y + offset, -offset}, {16000, y, 0}, 300);
        Duct* const branches[] = {Add({4000, y, 0}, {4000, y + 3000, 0}, 300), Add({8000, y, 0}, {8000, y - 3000, 0}, 300)};
        m_Document.Change([&] {
            EXPECT_TRUE(TavoFittingUtils::NewTeeFitting(GetConnector(before, 1), GetConnector(held, 0), GetConnector(branches[0], 0)));
            EXPECT_TRUE(TavoFittingUtils::NewTeeFitting(GetConnector(held, 1), GetConnector(behind, 0), GetConnector(branches[1], 0)));
            EXPECT_TRUE(TavoFittingUtils::NewTransitionFitting(GetConnector(behind, 1), GetConnector(thin, 0)));
            held->SetHorizontalAlignment(HorizontalAlignment::Left);
        });
        // Gives two points per duct in the order of the list, so index 2 * n is the start of duct
        // n. The start of thin, the fourth duct, is therefore start[6].
        const auto getEnds = [&] {
            std::vector<Vector3d> ends;
            for (const Duct* const duct : {before, held, behind, thin, branches[0], branches[1]})
                ends.insert(ends.end(), {duct->GetStartPoint(), duct->GetEndPoint()});
            return ends;
        };
        const std::vector<Vector3d> start = getEnds();
        // Repeats the change and its way back three times against the same start, so that a drift
        // which adds up would pass the limit of 0.1.
        for (int i = 0; i < 3; ++i)
        {
            EXPECT_TRUE(m_Document.Change([&] { EXPECT_TRUE(held->SetWidth(500) && held->SetHeight(250)); }));
            // Checked while the held duct is still larger: the transition before thin has to take
            // up the offset by then, not only after the sizes are back.
            EXPECT_TRUE(::IsNear(thin->GetStartPoint(), start[6], 0.1));
            EXPECT_TRUE(m_Document.Change([&] { EXPECT_TRUE(held->SetWidth(400) && held->SetHeight(200)); }));
            const std::vector<Vector3d> ends = getEnds();
            for (size_t j = 0; j < ends.size(); ++j)
                EXPECT_TRUE(::IsNear(ends[j], start[j], 0.1)) << offset << ", " << i << ", " << j;
        }
    }
}

TEST_F(HeldSides, DuctsComeBackTogetherInWhateverOrderTheyAreSelected)
{
    // Lies between the two ducts that are selected below but is never selected itself, so it can
    // only be moved by its neighbours.
    Duct* const between = Add({4000, 0, 0}, {8000, 0, 0});
    Duct* const aside = Add({8000, 0, 0}, {8000, 4000, 0});
    Duct* const branch = Add({4000, 0, 0}, {4000, -2500, 0});
    m_Document.Change([&] {
        EXPECT_TRUE(TavoFittingUtils::NewTeeFitting(GetConnector(m_pHeld, 1), GetConnector(between, 0), GetConnector(branch, 0)));
        EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(between, 1), GetConnector(aside, 0)));
        for (Duct* const duct : {m_pHeld, aside})
            duct->SetHorizontalAlignment(HorizontalAlignment::Left), duct->SetVerticalAlignment(VerticalAlignment::Bottom);
    });
    const std::string start = sample::DescribeNetwork(*m_Document);
    // The ducts get their sizes in the order of the array, so each pair of sizes is tried from
    // either end of the run.
    for (const auto& selected : {std::array{m_pHeld, aside}, std::array{aside, m_pHeld}})
        for (const auto& [width, height] : {std::pair(500, 200), std::pair(500, 300)})
        {
            // Sets the new size first and then 400 by 200 again, each in a change of its own. The
            // description is compared only after the way back.
            for (const auto& [newWidth, newHeight] : {std::pair(width, height), std::pair(400, 200)})
                EXPECT_TRUE(m_Document.Change([&] {
                    for (Duct* const duct : selected)
                        EXPECT_TRUE(duct->SetWidth(newWidth) && duct->SetHeight(newHeight));
                }));
            EXPECT_EQ(sample::DescribeNetwork(*m_Document), start) << width << " by " << height;
        }
}
