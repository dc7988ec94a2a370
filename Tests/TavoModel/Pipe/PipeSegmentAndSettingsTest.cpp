#include <gtest/gtest.h>

#include "Support/ProjectDocument.h"
#include "TavoModel/Pipe/PipeSettings.h"
#include "TavoModelInterface/IPipeSegment.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;

namespace
{
    std::vector<double> GetDiameters(const IPipeSegment& segment)
    {
        std::vector<double> diameters;
        for (const auto& size : segment.GetMepSizes())
            diameters.push_back(size->GetNominalDiameter());
        return diameters;
    }
} // namespace

TEST(PipeSegmentTest, KeepsOneSizeForEachNominalDiameterInAscendingOrder)
{
    const ProjectDocument document;
    IPipeSegment* const segment = IPipeSegment::Create({document, L"Steel", L"", 0.1, {{50, 45, 55}, {20, 15, 25}, {50, 40, 60}}});
    ASSERT_TRUE(segment);
    EXPECT_EQ(GetDiameters(*segment), (std::vector<double>{20, 50}));
    EXPECT_EQ((*segment->GetMepSizes().rbegin())->GetInnerDiameter(), 45) << "the first one listed stays";
    EXPECT_TRUE(segment->AddMepSize(IMepSize::Create({32, 28, 36})));
    EXPECT_FALSE(segment->AddMepSize(IMepSize::Create({32, 1, 2})));
    EXPECT_FALSE(segment->AddMepSize(nullptr));
    EXPECT_TRUE(segment->DeleteMepSize(20));
    EXPECT_FALSE(segment->DeleteMepSize(20));
    EXPECT_EQ(GetDiameters(*segment), (std::vector<double>{32, 50}));
}

TEST(PipeSegmentTest, NewDocumentsHaveTwoSegmentsAndTheSlopes)
{
    const ProjectDocument document;
    const std::vector<IElement*> segments = document->GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_SEGMENT);
    ASSERT_EQ(segments.size(), 2u);
    const IPipeSegment* const first = TavoAndZundElementConverter::ToPipeSegment(segments[0]);
    EXPECT_EQ(first->GetName(), L"MC_PB");
    EXPECT_EQ(GetDiameters(*first), (std::vector<double>{16, 20, 25, 32, 40, 50, 63, 75, 90, 100, 110}));
    EXPECT_EQ((*first->GetMepSizes().begin())->GetOuterDiameter(), 21);

    IPipeSettings* const settings = IPipeSettings::GetPipeSettings(document);
    ASSERT_TRUE(settings);
    EXPECT_FALSE(PipeSettings::CreatePipeSettings({document, {7}})) << "a document has one";
    EXPECT_FALSE(settings->AddSlope(0.3));
    EXPECT_TRUE(settings->DeleteSlope(0.5));
    EXPECT_FALSE(settings->DeleteSlope(0.5));
    const auto& slopes = settings->GetSlopes();
    EXPECT_EQ(std::vector<double>(slopes.begin(), slopes.end()), (std::vector<double>{0.2, 0.3, 0.6, 1, 1.5}));
}
