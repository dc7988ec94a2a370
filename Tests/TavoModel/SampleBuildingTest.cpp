// The building that the host draws, and in which others measure and try things out.
#include <gtest/gtest.h>

#include "Host/SampleBuilding.h"
#include "Support/ProjectDocument.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;

TEST(SampleBuilding, HoldsAllItsServicesEvenWithOneRoomOnEachSide)
{
    const ProjectDocument document;
    host::SampleBuilding building(*document, 1, 1);
    // ASSERT_TRUE ends the test at the first step that fails and names it, so the checks below see
    // a building whose steps have all run.
    for (const host::Step& step : building.GetSteps())
        ASSERT_TRUE(host::Run(*document, step)) << step.Name;
    EXPECT_EQ(host::CountLooseJoints(*document), 0u);
    constexpr double halfAWall = 100;
    for (const ElementId& id : host::GetDrawnElementIds(*document))
    {
        Box3d box;
        document->GetElement(id)->GetElementModelShape()->GetGraphicsElementShape()->GetBox(box);
        // Boxes may pass the project's length by 100, and by 1e-6 more for rounding.
        EXPECT_LE(box.GetMaxPoint().GetX(), building.GetProject().GetLength() + halfAWall + 1e-6) << id.GetValue();
    }
}
