/*
 * Checks which sizes a pipe segment keeps and what a new document starts with. Segments are
 * created with sizes, then changed by adding and by deleting a nominal diameter, and the list is
 * compared as a whole so that order and duplicates count. One test also saves a document, cuts
 * sizes out of its text and opens it again, to see that the rest still works. The last one looks
 * at a document that nobody has changed, and at its slopes.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include <unistd.h>

#include "Support/ProjectDocument.h"
#include "TavoModel/Pipe/PipeSettings.h"
#include "TavoModelInterface/IPipeSegment.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundFoundation/Text.h"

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
    // Each size is given as nominal, inner and outer diameter. The nominal diameter 50 comes
    // twice, and the sizes are not in order.
    IPipeSegment* const segment = IPipeSegment::Create({document, L"Steel", L"", 0.1, {{50, 45, 55}, {20, 15, 25}, {50, 40, 60}}});
    ASSERT_TRUE(segment);
    EXPECT_EQ(GetDiameters(*segment), (std::vector<double>{20, 50}));
    // The last size is the largest, 50. Its inner diameter of 45 shows that the second entry, with
    // 40, was dropped.
    EXPECT_EQ((*segment->GetMepSizes().rbegin())->GetInnerDiameter(), 45) << "the first one listed stays";
    EXPECT_TRUE(segment->AddMepSize(IMepSize::Create({32, 28, 36})));
    // Only the nominal diameter decides whether a size is there already, so other inner and outer
    // diameters do not help.
    EXPECT_FALSE(segment->AddMepSize(IMepSize::Create({32, 1, 2})));
    EXPECT_FALSE(segment->AddMepSize(nullptr));
    EXPECT_TRUE(segment->DeleteMepSize(20));
    EXPECT_FALSE(segment->DeleteMepSize(20));
    EXPECT_EQ(GetDiameters(*segment), (std::vector<double>{32, 50}));
}

TEST(PipeSegmentTest, OpensWithSizesThatAreLost)
{
    const ProjectDocument document;
    // The diameters 7001 and 7002 mark the sizes to be lost: the pattern below looks for 700 and
    // leaves 50 and 20 alone.
    const ElementId id = IPipeSegment::Create({document, L"Steel", L"", 0.1, {{7001, 1, 2}, {7002, 1, 2}, {50, 45, 55}, {20, 15, 25}}})->GetElementId();
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("segment" + std::to_string(getpid()));
    ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(document, FromUtf8(path.string())));
    std::ifstream file(path);
    std::string text{std::istreambuf_iterator<char>(file), {}};
    // The checksum has to go, as it would not fit the changed text.
    text = std::regex_replace(text, std::regex(R"re(,"Checksum":"[0-9a-f]*")re"), "");
    // Each marked size becomes null and keeps its place in the list, so the segment is read with
    // two gaps in it.
    text = std::regex_replace(text, std::regex(R"re(\{"Class":"MepSize","NominalDiameter":700[^}]*\})re"), "null");
    // The temporary stream is closed at the end of this statement, so the text is written out
    // before the document is opened.
    std::ofstream(path) << text;
    const ProjectDocument opened(ProjectDocument::GetManager().OpenDocument(FromUtf8(path.string()), false));
    std::filesystem::remove(path);
    ASSERT_TRUE(static_cast<IDocument*>(opened)) << ToUtf8(ProjectDocument::GetManager().GetLastError());
    IPipeSegment* const segment = TavoAndZundElementConverter::ToPipeSegment(opened->GetElement(id));
    EXPECT_EQ(segment->GetMepSizes().size(), 2u);
    // Finding 20 and deleting 50 both search the list, which must work after the gaps.
    EXPECT_FALSE(segment->AddMepSize(IMepSize::Create({20, 1, 2})));
    EXPECT_TRUE(segment->DeleteMepSize(50));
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
    // Of the slopes only 0.5 is gone. The 0.3 stands there once, and the 7 of the refused settings
    // has not come in.
    EXPECT_EQ(std::vector<double>(slopes.begin(), slopes.end()), (std::vector<double>{0.2, 0.3, 0.6, 1, 1.5}));
}
