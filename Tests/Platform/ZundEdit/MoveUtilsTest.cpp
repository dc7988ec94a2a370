/*
 * Moves a pole by way of MoveUtils and reads the effect from the bounding box of the graphics the
 * element holds.
 */
#include "ZundEdit/MoveUtils.h"

#include <gtest/gtest.h>

#include "Platform/ZundModel/Pole.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;

TEST(MoveUtils, MovesGraphicsThereAndBack)
{
    IDocument document;
    IElement* const element = sample::Pole::Create(document);
    std::wstring error;
    // The new pole has no graphics shape yet, so the move must be refused and the reason written
    // to error.
    EXPECT_FALSE(MoveUtils::MoveElement(element, Vector3d(100, 0, 0), &error));
    EXPECT_FALSE(error.empty());

    auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
    shape->AddChild(IGraphicsLine::Create(Vector3d(), Vector3d(0, 0, 500)));
    element->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
    const auto getX = [&] {
        Box3d box;
        element->GetElementModelShape()->GetGraphicsElementShape()->GetBox(box);
        return box.GetMinPoint().GetX();
    };
    EXPECT_TRUE(MoveUtils::MoveElement(element, Vector3d(100, 0, 0), &error));
    EXPECT_EQ(getX(), 100);
    // The opposite vector must restore the exact start, so shifts act on the current position: 0,
    // 100, 0.
    EXPECT_TRUE(MoveUtils::MoveElement(element, Vector3d(-100, 0, 0), &error));
    EXPECT_EQ(getX(), 0);
}
