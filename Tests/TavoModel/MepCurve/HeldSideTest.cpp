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
} // namespace

TEST(HeldSide, StaysWhenTheSizeChanges)
{
    sample::DuctDocument ducts;
    ExpectHeldSideToStay(ducts, *ducts.AddDuct(ducts.MakeRectangular({0, 0, 1000}, {4000, 0, 1000}, 400, 200)));
    sample::CableTrayDocument trays;
    ExpectHeldSideToStay(trays, *trays.AddTray(trays.MakeChannel({0, 0, 1000}, {4000, 0, 1000}, 400, 200)));
}
