// What large documents cost: an edit must cost the same in every document, files grow no faster than what they hold.
#include <unistd.h>

#include <filesystem>

#include "Measure.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/IGenericElement.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace
{
    // Makes the elements outside of a transaction and commits one at the end. The document stays
    // open until the program ends, so the reference can be used throughout main.
    IDocument& MakeDocument(int elementCount)
    {
        IDocument& document = *IDocumentManager::Get()->NewDocument(false);
        for (int i = 0; i < elementCount; ++i)
            IGenericType::Create(&document, L"Type " + std::to_wstring(i));
        IUserTransaction::Create(&document, L"Ends what stands outside of transactions", true)->Commit();
        return document;
    }

    double MeasureChange(IDocument& document)
    {
        // Takes an element from the middle of the list: the 50,001st of 100,000 if the document
        // holds nothing else.
        IElement& element = *document.GetAllElements()[document.GetAllElements().size() / 2];
        return MeasureSeconds([&] {
            const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(&document, L"Rename", true);
            element.GetBasicInformation()->SetName(L"Renamed");
            transaction->Commit();
            // Undoing is part of the measured time, and it also restores the old name, so each
            // round makes a real change.
            UndoRedoUtils::Undo(&document);
        });
    }

    struct FileTimes
    {
        double Save;
        double Open;
    };
    FileTimes MeasureFile(IDocument& document)
    {
        IDocumentManager& manager = *IDocumentManager::Get();
        // The process id in the name keeps programs that run at the same time from writing to the
        // same file.
        const std::filesystem::path path = std::filesystem::temp_directory_path() / ("benchmark" + std::to_string(getpid()));
        const std::wstring widePath = FromUtf8(path.string());
        const double save = MeasureSeconds([&] { manager.SaveDocument(&document, widePath); });
        // Needs the file that the last saving left, so it comes after it and before the removal.
        // Each opened copy is closed at once, so that copies don't pile up.
        const double open = MeasureSeconds([&] { manager.CloseDocument(manager.OpenDocument(widePath, false)); });
        std::filesystem::remove(path);
        return {save, open};
    }
} // namespace

int main()
{
    IDocument& small = MakeDocument(100);
    IDocument& medium = MakeDocument(10000);
    IDocument* made = nullptr;
    // The large document is made inside the memory measurement and handed out through `made`, so
    // it needn't be built twice.
    ReportMemory("simple element", MeasureMemory(nullptr, 100000, [&] { made = &MakeDocument(100000); }));
    IDocument& large = *made;

    const double smallChange = MeasureChange(small);
    bool isGood = ReportRatio("Changing one element, committing and undoing it, among 100,000 elements against 100", MeasureChange(large), smallChange, 1.5);
    const FileTimes mediumTimes = MeasureFile(medium);
    const FileTimes largeTimes = MeasureFile(large);
    isGood &= ReportRatio("Saving 100,000 elements against 10,000", largeTimes.Save, mediumTimes.Save, 12);
    isGood &= ReportRatio("Opening and closing 100,000 elements against 10,000", largeTimes.Open, mediumTimes.Open, 12);
    return isGood ? 0 : 1;
}
