// Ducts of a network that get another size while one of their sides is held: the axis goes aside, and the neighbours with it.
#include <gtest/gtest.h>

#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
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
        Duct* Add(const Vector3d& start, const Vector3d& end, double width = 400, const Vector3d& up = Vector3d::UnitZ)
        {
            DuctInput input = m_Document.MakeRectangular(start, end, width, 200);
            input.CurveNormal = up;
            return m_Document.AddDuct(input);
        }
        void Widen(double width = 600)
        {
            const std::string before = sample::DescribeNetwork(*m_Document);
            m_Document.Change([&] { m_pHeld->SetHorizontalAlignment(tavo::HorizontalAlignment::Left); });
            m_Document.Change([&] { EXPECT_TRUE(m_pHeld->SetWidth(width)); });
            EXPECT_TRUE(IsNear(m_pHeld->GetStartPoint().GetY(), (400 - width) / 2));
            EXPECT_TRUE(IsNear(m_pHeld->GetEndPoint().GetY(), (400 - width) / 2));
            EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
            const std::string after = sample::DescribeNetwork(*m_Document);
            UndoRedoUtils::Undo(m_Document);
            EXPECT_EQ(sample::DescribeNetwork(*m_Document), before);
            UndoRedoUtils::Redo(m_Document);
            EXPECT_EQ(sample::DescribeNetwork(*m_Document), after);
        }
        static testing::AssertionResult IsNear(double a, double b) { return ::IsNear(Vector2d(a, 0), Vector2d(b, 0), 1e-3); }

        sample::DuctDocument m_Document;
        Duct* const m_pHeld = Add({0, 0, 0}, {4000, 0, 0});
    };
} // namespace

TEST_F(HeldSides, ATransitionBecomesEccentric)
{
    Duct* const narrow = Add({4300, 0, 0}, {7000, 0, 0}, 300);
    m_Document.Change([&] { EXPECT_TRUE(TavoFittingUtils::NewTransitionFitting(GetConnector(m_pHeld, 1), GetConnector(narrow, 0))); });
    Widen();
    EXPECT_TRUE(IsNear(narrow->GetStartPoint().GetY(), 0));
    EXPECT_TRUE(IsNear(narrow->GetEndPoint().GetY(), 0));
}

TEST_F(HeldSides, ElbowsSlideAndARiserComesAlongWhole)
{
    Duct* const aside = Add({4000, 0, 0}, {4000, 5000, 0});
    Duct* const riser = Add({0, 0, 0}, {0, 0, 3000}, 400, Vector3d::UnitX);
    m_Document.Change([&] {
        EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(m_pHeld, 1), GetConnector(aside, 0)));
        EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(m_pHeld, 0), GetConnector(riser, 0)));
    });
    Widen();
    EXPECT_TRUE(::IsNear(aside->GetEndPoint(), Vector3d(4000, 5000, 0), 1e-3));
    EXPECT_TRUE(::IsNear(riser->GetEndPoint(), Vector3d(0, -100, 3000), 1e-3));
}

TEST_F(HeldSides, ABranchComesAlongAndWhatGoesOnStays)
{
    Duct* const next = Add({4000, 0, 0}, {8000, 0, 0});
    Duct* const branch = Add({0, 0, 0}, {0, 3000, 0}, 300);
    Duct* const before = Add({-4000, 0, 0}, {0, 0, 0});
    m_Document.Change([&] {
        GetConnector(m_pHeld, 1)->ConnectTo(GetConnector(next, 0));
        EXPECT_TRUE(TavoFittingUtils::NewTeeFitting(GetConnector(before, 1), GetConnector(m_pHeld, 0), GetConnector(branch, 0)));
    });
    Widen();
    EXPECT_TRUE(::IsNear(next->GetEndPoint(), Vector3d(8000, 0, 0), 1e-3));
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
    m_Document.Change([&] {
        for (Duct* const duct : ducts)
            duct->SetVerticalAlignment(tavo::VerticalAlignment::Bottom);
    });
    for (const double height : {400.0, 300.0, 500.0})
    {
        EXPECT_TRUE(m_Document.Change([&] {
            for (Duct* const duct : ducts)
                EXPECT_TRUE(duct->SetHeight(height));
        }));
        for (const Duct* const duct : ducts)
            EXPECT_TRUE(IsNear(duct->GetStartPoint().GetZ(), (height - 200) / 2)) << height;
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    }
}
