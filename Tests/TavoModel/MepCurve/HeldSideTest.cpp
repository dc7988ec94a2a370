// Ducts and cable trays get another size, while one of their sides is held.
#include <gtest/gtest.h>

#include "Support/CableTrayDocument.h"
#include "Support/DuctDocument.h"
#include "Support/Near.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Of one that is 400 wide and 200 high.
    template <class Document, class Curve>
    void ExpectHeldSideToStay(Document& document, Curve& curve)
    {
        // Y and Z tell where the axis must lie once the curve has grown from 400 by 200 to 600 by
        // 300. A held side pushes the axis away by half the growth: with Left and Top held, that
        // is 100 to Y -100 and 50 down to Z 950. Right and Bottom give the opposite, and Centre
        // and Middle leave the axis alone.
        const struct
        {
            HorizontalAlignment Horizontal;
            VerticalAlignment Vertical;
            double Y, Z;
        } cases[] = {
            {HorizontalAlignment::Left, VerticalAlignment::Top, -100, 950},
            {HorizontalAlignment::Right, VerticalAlignment::Bottom, 100, 1050},
            {HorizontalAlignment::Centre, VerticalAlignment::Middle, 0, 1000},
        };
        for (const auto& each : cases)
        {
            // Sides and size are set in one change, so that the single Undo below takes back both
            // and the next case starts from 400 by 200 at Z 1000.
            document.Change([&] {
                curve.SetHorizontalAlignment(each.Horizontal);
                curve.SetVerticalAlignment(each.Vertical);
                EXPECT_TRUE(curve.SetWidth(600) && curve.SetHeight(300));
            });
            EXPECT_TRUE(IsNear(curve.GetStartPoint(), Vector3d(0, each.Y, each.Z)));
            EXPECT_TRUE(IsNear(curve.GetEndPoint(), Vector3d(4000, each.Y, each.Z)));
            const Box3d box = Document::GetBox(curve);
            EXPECT_TRUE(IsNear(box.GetMaxPoint() - box.GetMinPoint(), Vector3d(4000, 600, 300), 1));
            UndoRedoUtils::Undo(document);
            EXPECT_TRUE(IsNear(curve.GetStartPoint(), Vector3d(0, 0, 1000)));
        }
    }

    // Whichever of them comes first, and whichever side is held.
    template <class Document, class Curve>
    void ExpectHeightAndSizeToHold(Document& document, Curve& curve)
    {
        // Pairs the setter of a height with its getter, so that one loop can run the same steps
        // for top, centre and bottom.
        const struct
        {
            bool (Curve::*Set)(double);
            double (Curve::*Get)() const;
        } heights[] = {{&Curve::SetTopHeight, &Curve::GetTopHeight},
                       {&Curve::SetCenterHeight, &Curve::GetCenterHeight},
                       {&Curve::SetBottomHeight, &Curve::GetBottomHeight}};
        for (const VerticalAlignment held : {VerticalAlignment::Top, VerticalAlignment::Middle, VerticalAlignment::Bottom})
            for (const auto& height : heights)
                for (const bool isSizeFirst : {false, true})
                {
                    document.Change([&] {
                        curve.SetVerticalAlignment(held);
                        // With isSizeFirst the size is set twice, and the second call finds it
                        // already there and must not shift the curve. Without it the curve grows
                        // after its height was set. With Bottom held, a top at 2000 would then
                        // rise to 2100, but the height set in the same change has to win.
                        if (isSizeFirst)
                            curve.SetHeight(300);
                        EXPECT_TRUE((curve.*height.Set)(2000));
                        curve.SetHeight(300);
                    });
                    EXPECT_NEAR((curve.*height.Get)(), 2000, 1);
                    EXPECT_EQ(curve.GetHeight(), 300);
                    UndoRedoUtils::Undo(document);
                }
        // A height that was set gives way once the curve is moved. The top at 2000 puts the axis
        // at 1900, the move lifts it to 2400, and growing to 300 about the axis gives a top at
        // 2400 + 150 = 2550.
        document.Change([&] {
            curve.SetTopHeight(2000);
            curve.GetOwnerElement()->GetElementPosition()->Translate({0, 0, 500});
            curve.SetHeight(300);
        });
        EXPECT_NEAR(curve.GetTopHeight(), 2550, 1) << "moved since";
    }
} // namespace

TEST(HeldSide, GivesWayToAHeightThatIsSetWithTheSize)
{
    sample::DuctDocument ducts;
    ExpectHeightAndSizeToHold(ducts, *ducts.AddDuct(ducts.MakeRectangular({0, 0, 1000}, {4000, 0, 1000}, 400, 200)));
    sample::CableTrayDocument trays;
    ExpectHeightAndSizeToHold(trays, *trays.AddTray(trays.MakeChannel({0, 0, 1000}, {4000, 0, 1000}, 400, 200)));
}

TEST(HeldSide, StaysWhenTheSizeChanges)
{
    sample::DuctDocument ducts;
    // The expected numbers in the template are worked out from this start at Y 0 and Z 1000, this
    // length of 4000 and this size, so they have to be changed together.
    ExpectHeldSideToStay(ducts, *ducts.AddDuct(ducts.MakeRectangular({0, 0, 1000}, {4000, 0, 1000}, 400, 200)));
    sample::CableTrayDocument trays;
    ExpectHeldSideToStay(trays, *trays.AddTray(trays.MakeChannel({0, 0, 1000}, {4000, 0, 1000}, 400, 200)));
}
