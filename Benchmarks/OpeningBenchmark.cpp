// What opening a building costs, against what it takes at least to parse its file; and how much more when an earlier version saved it.
#include <simdjson.h>
#include <unistd.h>

#include <filesystem>

#include "Measure.h"
#include "Support/PipeDocument.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/DocumentSettings.h"

using namespace zund;

namespace
{
    // Draws 100 pipes for each row, every row in a Change of its own.
    void DrawPipes(sample::PipeDocument& document, int rows)
    {
        for (int row = 0; row < rows; ++row)
            document.Change([&] {
                for (int i = 0; i < 100; ++i)
                    tavo::Pipe::Create(document.MakeInput({i * 2000., row * 500., 2800}, {i * 2000. + 1500, row * 500., 2800}));
            });
    }

    double MeasureOpening(const std::wstring& path)
    {
        IDocumentManager& manager = ProjectDocument::GetManager();
        return MeasureSeconds([&] { manager.CloseDocument(manager.OpenDocument(path, false)); });
    }

    // Measures opening the document with its list of upgrade steps emptied. When `current` is
    // given, the same document is first saved and measured with the list intact; that must come
    // first, as the list isn't filled again.
    double MeasureEarlierVersion(int rows, const std::wstring& path, double* current = nullptr)
    {
        sample::PipeDocument document;
        DrawPipes(document, rows);
        if (current)
        {
            ProjectDocument::GetManager().SaveDocument(document, path);
            *current = MeasureOpening(path);
        }
        document->GetSettings().GetUpgradeStepsHad().clear();
        // Writes over the file at the same path, so what is opened next is the one with the empty
        // list.
        ProjectDocument::GetManager().SaveDocument(document, path);
        return MeasureOpening(path);
    }

    bool CompareEarlierVersion(const std::wstring& path)
    {
        double current = 0;
        const double few = MeasureEarlierVersion(10, path);
        // Only the larger document is also measured as of today: 100 rows are 10,000 pipes,
        // against 1,000 for `few`.
        const double many = MeasureEarlierVersion(100, path, &current);
        const bool isFast = ReportRatio("Opening 10,000 pipes that an earlier version saved against those of today", many, current, 4);
        return ReportRatio("Opening 10,000 pipes that an earlier version saved against 1,000", many, few, 15) && isFast;
    }
} // namespace

int main()
{
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("pipes" + std::to_string(getpid()));
    const std::wstring widePath = FromUtf8(path.string());
    const bool isUpgradeFast = CompareEarlierVersion(widePath);
    {
        // The block ends the drawn document before the file is opened.
        sample::PipeDocument document;
        DrawPipes(document, 500);
        ProjectDocument::GetManager().SaveDocument(document, widePath);
    }
    const double opening = MeasureOpening(widePath);
    // Read into memory before the file is removed, so that parsing is timed without reading from
    // the disk.
    const simdjson::padded_string text = simdjson::padded_string::load(path.string());
    std::filesystem::remove(path);
    simdjson::dom::parser parser;
    const double parsing = MeasureSeconds([&] {
        // Each line is a JSON text of its own. The loop counts on a line break after the last line
        // too. With `false` the parser reads in place without copying, which the padding behind
        // the text allows.
        for (std::string_view rest = text; !rest.empty(); rest.remove_prefix(rest.find('\n') + 1))
            benchmark::DoNotOptimize(parser.parse(rest.data(), rest.find('\n'), false).error());
    });
    // The ratio is reported first, so it is printed even when the comparison above has failed.
    return ReportRatio("Opening and closing 50,000 pipes against parsing their text", opening, parsing, 3) && isUpgradeFast ? 0 : 1;
}
