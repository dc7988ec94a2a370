// Random edits of joined ducts, as of pipes.
#include <gtest/gtest.h>

#include <random>

#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Builds a tee and an elbow out of four ducts for each seed, applies random sizes, alignments,
    // moves, rolls and deletions, and checks the joints of the whole document after each step. An
    // edit may be refused; what counts is that no bad joint is left.
    class DuctNetwork : public testing::Test
    {
    protected:
        Duct* AddDuct(const Vector3d& start, const Vector3d& end, double width = 400, double height = 200)
        {
            return m_Document.AddDuct(m_Document.MakeRectangular(start, end, width, height));
        }
        // Takes pairs of duct and connector id: three for a tee, in the order run, run, branch, or
        // two, for which a transition is tried first and an elbow if that gives null.
        void Join(const std::vector<std::pair<Duct*, int>>& ends)
        {
            m_Document.Change([&] {
                const auto end = [&](size_t i) { return GetConnector(ends[i].first, ends[i].second); };
                const bool isJoined = ends.size() == 3 ? TavoFittingUtils::NewTeeFitting(end(0), end(1), end(2)) != nullptr
                                      : TavoFittingUtils::NewTransitionFitting(end(0), end(1)) ? true
                                                                                               : TavoFittingUtils::NewElbowFitting(end(0), end(1)) != nullptr;
                EXPECT_TRUE(isJoined);
            });
        }

        sample::DuctDocument m_Document;
    };
} // namespace

// What is joined stays joined.
TEST_F(DuctNetwork, RandomEditsKeepItSound)
{
    for (unsigned seed = 1; seed <= 3; ++seed)
    {
        // Each network reaches 6000 to either side of y, so with a spacing of 20000 they start out
        // clear of each other though they share the document.
        const double y = 20000.0 * seed;
        Duct* const first = AddDuct({0, y, 3000}, {6000, y, 3000});
        Duct* const second = AddDuct({6000, y, 3000}, {12000, y, 3000});
        Duct* const branch = AddDuct({6000, y, 3000}, {6000, y + 6000, 3000}, 300, 200);
        Duct* const turn = AddDuct({12000, y, 3000}, {12000, y - 6000, 3000});
        Join({{first, 1}, {second, 0}, {branch, 0}});
        Join({{second, 1}, {turn, 0}});
        const std::vector<ElementId> ids{first->GetElementId(), second->GetElementId(), branch->GetElementId(), turn->GetElementId()};
        // mt19937 gives the same numbers for a seed on every platform, and the remainder in pick
        // keeps that, which a standard distribution would not promise. A failing run can thus be
        // repeated.
        std::mt19937 random(seed);
        const auto pick = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
        std::string edits;
        for (int i = 0; i < 25; ++i)
        {
            const size_t index = static_cast<size_t>(pick(static_cast<int>(ids.size())));
            Duct& duct = *m_Document.GetDuct(ids[index]);
            const double amount = 100.0 * (pick(5) + 1);
            const int edit = pick(7);
            const Vector3d start = duct.GetStartPoint(), axis = (duct.GetEndPoint() - start).Normalize();
            const bool isDone = m_Document.Change([&] {
                if (edit == 5)
                    return void(m_Document->DeleteElement(ids[index]));
                // The roll is 0.1 to 0.5 radians, about 6 to 29 degrees.
                if (edit == 6)
                    return void(duct.GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeRotate(start, axis, amount / 1000)));
                duct.SetHorizontalAlignment(static_cast<HorizontalAlignment>(pick(3)));
                duct.SetVerticalAlignment(static_cast<VerticalAlignment>(pick(3)));
                if (edit == 0)
                    duct.SetWidth(amount + 100);
                else if (edit == 1)
                    duct.SetHeight(amount + 50);
                else
                    duct.GetOwnerElement()->GetTransformationComponent()->Transform(
                        Matrix4d::MakeTranslate({edit == 2 ? amount : 0, edit == 3 ? -amount : 0, edit == 4 ? amount : 0}));
            });
            edits += std::to_string(edit) + " by " + std::to_string(amount) + " of " + std::to_string(index) + (isDone ? "\n" : " refused\n");
            // A deletion that went through is undone at once, as later steps look up all four ids
            // again. Of the other edits about one in six is undone. A refused edit is left out,
            // since Undo would then take back an earlier step.
            if (isDone && (edit == 5 || pick(6) == 0))
            {
                UndoRedoUtils::Undo(m_Document);
                edits += "undone\n";
            }
            ASSERT_EQ(sample::DescribeBadJoints(*m_Document), "") << "seed " << seed << ":\n" << edits;
        }
    }
}
