// What opening a building costs, against what it takes at least to parse its file.
#include <simdjson.h>
#include <unistd.h>

#include <filesystem>

#include "Measure.h"
#include "Support/PipeDocument.h"
#include "ZundFoundation/Text.h"

using namespace zund;

int main()
{
    IDocumentManager& manager = ProjectDocument::GetManager();
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("pipes" + std::to_string(getpid()));
    const std::wstring widePath = FromUtf8(path.string());
    {
        sample::PipeDocument document;
        for (int row = 0; row < 500; ++row)
            document.Change([&] {
                for (int i = 0; i < 100; ++i)
                    tavo::Pipe::Create(document.MakeInput({i * 2000., row * 500., 2800}, {i * 2000. + 1500, row * 500., 2800}));
            });
        manager.SaveDocument(document, widePath);
    }
    const double opening = MeasureSeconds([&] { manager.CloseDocument(manager.OpenDocument(widePath, false)); });
    const simdjson::padded_string text = simdjson::padded_string::load(path.string());
    std::filesystem::remove(path);
    simdjson::dom::parser parser;
    const double parsing = MeasureSeconds([&] {
        for (std::string_view rest = text; !rest.empty(); rest.remove_prefix(rest.find('\n') + 1))
            benchmark::DoNotOptimize(parser.parse(rest.data(), rest.find('\n'), false).error());
    });
    return ReportRatio("Opening and closing 50,000 pipes against parsing their text", opening, parsing, 3) ? 0 : 1;
}
