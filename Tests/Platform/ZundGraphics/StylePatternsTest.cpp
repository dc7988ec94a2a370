/*
 * Checks that fill patterns and line types are read from one text file, and that a line type in a
 * document follows its data through change, undo and deletion.
 */
#include "ZundGraphics/StylePatterns.h"

#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>
#include <unistd.h>

#include "ZundFoundation/Text.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

TEST(StylePatterns, AreReadFromAFileAndGoWithTheirElement)
{
    // The process id keeps test runs at the same time from sharing a file.
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("patterns" + std::to_string(getpid()));
    // The stream is a temporary, so the file is closed before it is read. The 5 precedes the first
    // heading and "no row" holds no numbers, so neither yields a row.
    std::ofstream(path) << "; a remark\r\n5\n*虚线 (Dashed)\r\n4, -2\nno row\n\n* Solid\n";
    const std::wstring name = FromUtf8(path.string());
    const std::vector<OwnerPtr<IFillPatternData>> hatches = IFillPatternData::Create(name);
    std::vector<OwnerPtr<ILineTypeData>> lines = ILineTypeData::Create(name);
    std::filesystem::remove(path);
    EXPECT_TRUE(ILineTypeData::Create(name).empty());
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0]->GetRows(), (std::vector<std::vector<double>>{{4, -2}}));
    EXPECT_FALSE(hatches[0]->IsSolidFill());
    // A heading without rows means a solid fill.
    EXPECT_TRUE(hatches[1]->IsSolidFill());

    IDocument document;
    ILineTypeNew* const line = ILineTypeNew::Create(&document, lines[0]->Clone());
    EXPECT_EQ(ILineTypeNew::GetLineTypeByName(&document, L"虚线 (Dashed)"), line);
    EXPECT_EQ(ILineTypeNew::GetLineTypeByName(&document, L"虚线"), nullptr);
    const auto change = IUserTransaction::Create(&document, L"Redefine", false);
    // The name belongs to the data, so it changes and is undone along with it.
    line->SetLineTypeData(std::move(lines[1]));
    change->Commit();
    EXPECT_EQ(line->GetName(), L"Solid");
    EXPECT_TRUE(UndoRedoUtils::Undo(&document));
    EXPECT_EQ(ILineTypeNew::GetAllLineTypes(&document).at(0)->GetName(), L"虚线 (Dashed)");
    document.DeleteElement(line->GetOwnerElement()->GetElementId());
    EXPECT_TRUE(ILineTypeNew::GetAllLineTypes(&document).empty());
}
