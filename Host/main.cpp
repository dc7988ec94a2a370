// Plays the host for the module, the way a working day goes: pipes are drawn, changed, undone, saved and opened again.
// Prints what happens, and draws the building at the end.
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>

#include "Drawing/SvgDrawing.h"
#include "Host/AddinModule.h"
#include "Host/CableTrayFittingFamilies.h"
#include "Host/DuctFittingFamilies.h"
#include "Host/HangerFamilies.h"
#include "Host/LinkedBuilding.h"
#include "Host/PipeFittingFamilies.h"
#include "Host/SampleBuilding.h"
#include "Host/WallFamily.h"
#include "TavoModelInterface/IDrawingAxes.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/UserTransaction.h"
#include "ZundUiView/UiView.h"

using namespace zund;

namespace
{
    // Check raises it, and main reads it once at the end for the last line printed and for the
    // exit code. A failed check doesn't stop the run, so one failure may bring others after it.
    int s_ErrorCount = 0;

    // The condition is worked out in the caller's argument list, so the step being checked runs as
    // part of the call and mustn't be dropped together with it. Texts passed as
    // ToUtf8(...).c_str() live until the whole call has ended, which is long enough for the
    // printing here.
    void Check(bool isAsExpected, const char* what)
    {
        if (isAsExpected)
            return;
        ++s_ErrorCount;
        std::printf("  ERROR: %s\n", what);
    }

    // What the user and the developers were told since the last time.
    void PrintMessages(const IDocument& document)
    {
        for (const Notification& notification : NotificationUtils::GetNotifications())
        {
            std::printf("  notice: %s\n", ToUtf8(notification.Text).c_str());
            for (const std::wstring& item : notification.Items)
                std::printf("    %s\n", ToUtf8(item).c_str());
        }
        NotificationUtils::ClearNotifications();
        // How many errors were printed so far, by document. The list of errors isn't cleared here
        // as the notices and warnings are, so the loop below moves the stored count itself through
        // a reference: with 2 printed before and 3 in the list, errors[2] alone is printed. An
        // unknown document starts at 0.
        static std::map<RuntimeId, size_t> errorCounts;
        const auto& errors = UserTransactionUtils::GetTransactionErrors(&document);
        for (size_t& count = errorCounts[document.GetRuntimeId()]; count < errors.size(); ++count)
            std::printf("  refused: %s\n", ToUtf8(errors[count]->GetText()).c_str());
        DebugMessageMgr* const messages = DebugMessageMgr::GetDebugMessageMgr();
        for (const DebugWarn& warn : messages->GetDebugWarns())
            std::printf("  warning: %s (%s:%d)\n", ToUtf8(warn.Message).c_str(), std::filesystem::path(warn.File).filename().c_str(), warn.Line);
        messages->ClearDebugWarns();
    }

    // Besides the counts this checks, after each step that is printed, that connected ends still
    // meet. A step that tears a joint apart is so reported right below its own name, followed by
    // the messages that it caused.
    void Print(const IDocument& document, const char* what)
    {
        std::printf("%-28s", what);
        for (const auto& [name, count] : host::CountElements(document))
            std::printf(" %zu %s ", count, name);
        std::printf("\n");
        Check(host::CountLooseJoints(document) == 0, "connected ends lie apart");
        PrintMessages(document);
    }

    std::string Read(const std::filesystem::path& path)
    {
        std::ifstream file(path, std::ios::binary);
        // A default iterator stands for the end of the stream, so the whole file is taken, byte by
        // byte. A file that can't be opened gives an empty string.
        return {std::istreambuf_iterator<char>(file), {}};
    }

    // Closes the document it is given: callers must go on with the returned one, which is null if
    // opening failed. The comparison is byte by byte, so it holds just as long as saving writes
    // equal content in an equal order, without anything that changes from one save to the next.
    IDocument* SaveAndOpen(IDocument* document, const std::filesystem::path& folder)
    {
        IDocumentManager* const manager = IDocumentManager::Get();
        const std::filesystem::path path = folder / "building.zund";
        const std::filesystem::path again = folder / "building-again.zund";
        Check(manager->SaveDocument(document, FromUtf8(path.string())), ToUtf8(manager->GetLastError()).c_str());
        manager->CloseDocument(document);
        IDocument* const opened = manager->OpenDocument(FromUtf8(path.string()), false);
        Check(opened != nullptr, ToUtf8(manager->GetLastError()).c_str());
        if (!opened)
            return nullptr;
        Check(manager->SaveDocument(opened, FromUtf8(again.string())), ToUtf8(manager->GetLastError()).c_str());
        Check(Read(path) == Read(again), "the opened document differs from the saved one");
        // Just the second copy is removed; the saved building stays in the folder beside the
        // pictures.
        std::filesystem::remove(again);
        return opened;
    }

    // Gives the first view of that name, or null. DrawPicture and DrawDetails dereference the
    // result at once, so the sample building has to keep views named "1F" and "3D".
    IModelView* FindView(const IDocument& document, const std::wstring& name)
    {
        for (IModelView* const view : IModelView::GetAllModelViews(&document))
            if (view->GetBasicInformation()->GetName() == name)
                return view;
        return nullptr;
    }

    // Drawn like the first, saved, and opened to be shown beside it.
    IDocument* OpenNeighbour(const std::filesystem::path& folder)
    {
        IDocumentManager* const manager = IDocumentManager::Get();
        IDocument* const drawn = manager->NewDocument(false);
        host::SampleBuilding building(*drawn, 1);
        for (const host::Step& step : building.GetSteps())
            Check(host::Run(*drawn, step), step.Name);
        const std::filesystem::path path = folder / "neighbour.zund";
        Check(manager->SaveDocument(drawn, FromUtf8(path.string())), ToUtf8(manager->GetLastError()).c_str());
        // Has to come before the document is closed, since the refused transactions are looked up
        // by the document itself.
        PrintMessages(*drawn);
        manager->CloseDocument(drawn);
        IDocument* const opened = manager->OpenDocument(FromUtf8(path.string()), true);
        Check(opened != nullptr, ToUtf8(manager->GetLastError()).c_str());
        return opened;
    }

    // What a designer sees who begins to draw at this point in 3D.
    void ShowDrawingAids(IDocument& document, const Vector3d& point)
    {
        Check(tavo::ICoordinateAxes::Create({&document, true, Coordinate3d(point, Vector3d::UnitX, Vector3d::UnitY)}), "the axes");
        Check(tavo::IProtractorAxis::Create({&document, true, point, Vector3d::UnitY, Vector3d::NegaUnitX, 600, 900, 1200, 15, 100, 50, 1}), "the protractor");
    }

    // What a designer sees in the middle of dragging a branch back past its neighbour.
    void ShowDrag(IDocument& document, const ElementId& branchId, const Vector3d& move)
    {
        // Both objects live for this call alone, and go in reverse order: first the view, then the
        // UI document it was made from.
        const OwnerPtr<IUiDocument> uiDocument = IUiDocument::Create(&document);
        const OwnerPtr<IUiView> view = IUiView::Create(uiDocument.get(), FindView(document, L"1F"), nullptr);
        // The move below is given the id of the preview and not that of the branch. If no preview
        // could be made, the null pointer ends the condition before it is used.
        const IElement* const preview = tavo::IMepNetworkUpdater::Get(&document)->CreateElementShadow(view.get(), branchId);
        Check(preview &&
                  preview->GetTransformationComponent()->Translate(*IElementMoveContext::CreateElementMoveContext(&document, {preview->GetElementId()}, move)),
              "the preview");
    }

    bool LookFrom(IModelView& view, double azimuth, double elevation) // in degrees
    {
        // The direction to the right depends on the azimuth alone, so it stays defined even when
        // looking straight down. For -60 and 24 degrees the viewer is towards (0.46, -0.79, 0.41),
        // right is (0.87, 0.5, 0) and up, their cross product, is (-0.2, 0.35, 0.91). It returns
        // true so that it can end a step.
        const double a = azimuth * Constants::MATH_PI / 180, e = elevation * Constants::MATH_PI / 180;
        const Vector3d towardsViewer(std::cos(a) * std::cos(e), std::sin(a) * std::cos(e), std::sin(e)), right(-std::sin(a), std::cos(a), 0);
        view.SetDirections(right, towardsViewer.Cross(right), towardsViewer);
        return true;
    }

    // Above, the building in 3D, its walls cut off low; below, the lowest plan, pale as it was and in colour after a duct was dragged.
    void DrawPicture(IDocument& document, const host::SampleBuilding& building, const std::filesystem::path& path)
    {
        constexpr double width = 1000, height = 640;
        SvgDrawing drawing(width, 2 * height);
        const auto draw = [&](const wchar_t* view, double y, bool isPale = false) {
            IModelView& shown = *FindView(document, view);
            // Shapes made for a view have to follow the model, which is changed or put back
            // between the drawings here.
            shown.UpdateViewSpecificShapes(host::GetDrawnElementIds(document));
            drawing.AddView(shown, L"", 0, y, width, height, isPale);
        };
        // Each change made for the picture is one step, drawn and then undone before the next
        // begins. An Undo left out would carry the low walls into the plans and into the document
        // that is saved later.
        Check(host::Run(document, {"Walls cut off",
                                   [&] {
                                       host::SetWallHeights(document, 300);
                                       return LookFrom(*FindView(document, L"3D"), -60, 24);
                                   }}),
              "cutting off the walls");
        draw(L"3D", 0);
        Check(UndoRedoUtils::Undo(&document), "putting the walls back");
        // The pale plan comes first and the coloured one goes into the same rectangle: SvgDrawing
        // then keeps the scale and middle of the first, so that the two match and the moved duct
        // stands out against its old place.
        draw(L"1F", height, true);
        Check(host::Run(document, {"A duct dragged", [&] { return host::Drag(document, building.GetDraggedDuctId(), {0, -500, 0}); }}), "dragging a duct");
        draw(L"1F", height);
        Check(UndoRedoUtils::Undo(&document), "putting the duct back");
        Check(drawing.Write(FromUtf8(path.string())), "the picture can't be written");
        std::printf("\nThe picture is in %s\n", path.c_str());
    }

    // A plan at the three levels of detail, beside its neighbour; and in 3D what a designer sees who draws and drags.
    void DrawDetails(IDocument& document, const host::SampleBuilding& building, const std::filesystem::path& path)
    {
        constexpr double width = 1000, height = 420, heightOf3D = 640;
        SvgDrawing drawing(width, 3 * height + heightOf3D);
        const auto draw = [&](IModelView& view, const wchar_t* title, double y, double tileHeight) {
            view.UpdateViewSpecificShapes(host::GetDrawnElementIds(document));
            drawing.AddView(view, title, 0, y, width, tileHeight);
        };
        IModelView& plan = *FindView(document, L"1F");
        // The first entry settles the type of the list, so the others can be plain braces. The
        // detail level is the number of the row, too: level 2 is drawn at 2 * 420 = 840, and the
        // 3D view follows at 1260.
        for (const auto& [detail, title] : {std::pair(0, L"Coarse"), {1, L"Medium"}, {2, L"Fine"}})
        {
            Check(host::Run(document, {"Detail", [&, level = detail] { return plan.SetDetailLevel(level), true; }}), "another detail level");
            draw(plan, title, detail * height, height);
        }
        // Nothing is undone from here on: Work has saved the document before, and closes it
        // afterwards without saving. Called any earlier, this would leave low walls and a preview
        // in the saved building.
        Check(host::Run(document, {"Walls cut off", [&] { return host::SetWallHeights(document, 300), true; }}), "cutting off the walls");
        ShowDrawingAids(document, {1500, 1500, 0});
        // The id dates from the document in which the building was drawn, while the document here
        // is the one opened from the file. It relies on ids that outlast saving and opening.
        ShowDrag(document, building.GetDraggedDuctId(), {0, -500, 0});
        draw(*FindView(document, L"3D"), L"A duct is being dragged", 3 * height, heightOf3D);
        Check(drawing.Write(FromUtf8(path.string())), "the picture can't be written");
        std::printf("Details are in %s\n", path.c_str());
    }

    void Work(const std::filesystem::path& folder)
    {
        IDocument* document = IDocumentManager::Get()->NewDocument(false);
        Print(*document, "A new document:");
        host::SampleBuilding building(*document);
        const auto runAll = [&](const std::vector<host::Step>& steps) {
            for (const host::Step& step : steps)
            {
                Check(host::Run(*document, step), step.Name);
                Print(*document, step.Name);
            }
        };
        runAll(building.GetSteps());
        DrawPicture(*document, building, folder / "building.svg");

        const std::vector<host::Step> changes = building.GetChanges();
        runAll(changes);
        // Counts on each change being exactly one entry to undo. If a change took two, the
        // document wouldn't be back at its state before the changes, and the printed counts would
        // show it.
        for (size_t i = 0; i < changes.size(); ++i)
            Check(UndoRedoUtils::Undo(document), "undo");
        Print(*document, "All undone:");
        for (size_t i = 0; i < changes.size(); ++i)
            Check(UndoRedoUtils::Redo(document), "redo");
        Print(*document, "Done again:");

        IDocument* const neighbour = OpenNeighbour(folder);
        if (!neighbour)
            return;
        // Leaves 3000 between the end of this building and the start of its neighbour: with a
        // length of 20000 the neighbour is placed at 23000.
        const Vector3d place(building.GetProject().GetLength() + 3000, 0, 0);
        Check(host::Run(*document, {"A neighbour linked:", [&] { return host::LinkBuilding(*document, *neighbour, place); }}), "linking");
        Print(*document, "A neighbour linked:");
        // The old document is closed in there, so the pointer must be replaced. `building` was
        // made with the old one and is asked just for the id of a duct after this.
        document = SaveAndOpen(document, folder);
        if (!document)
            return;
        Print(*document, "Saved and opened again:");
        host::FindLinkedBuilding(*document, *neighbour);
        DrawDetails(*document, building, folder / "details.svg");
        // DrawDetails doesn't go through Print, so what its steps reported is still waiting.
        PrintMessages(*document);
        // The document that holds the link is closed before the one it links to.
        for (IDocument* const open : {document, neighbour})
            IDocumentManager::Get()->CloseDocument(open);
    }
} // namespace

int main()
{
    // Resolves to the running executable on Linux, so the module is found and the results are
    // written beside it, whatever the current directory is. It throws if the link can't be
    // resolved.
    const std::filesystem::path folder = std::filesystem::canonical("/proc/self/exe").parent_path();
    host::AddinModule module((folder / "libTavoModel.so").string());
    if (!module.IsLoaded())
    {
        std::fprintf(stderr, "The module can't be loaded: %s\n", module.GetError().c_str());
        return 1;
    }
    FileSystem::SetSdkDirPath(FromUtf8(folder.string()));
    // The module stays loaded and initialised around everything that follows: families are
    // registered after this, and the documents of a complete run are closed in Work before
    // UnInitialize and Unload.
    module.Initialize();
    host::RegisterPipeFittingFamilies();
    host::RegisterConduitFittingFamilies();
    host::RegisterDuctFittingFamilies();
    host::RegisterCableTrayFittingFamilies();
    host::RegisterHangerFamilies();
    host::RegisterDeviceFamilies();
    host::RegisterWallFamily();
    Work(folder);
    module.UnInitialize();
    module.Unload();
    // The first format has no place for the number; printf then ignores the extra argument.
    std::printf(s_ErrorCount == 0 ? "No errors.\n" : "%d errors.\n", s_ErrorCount);
    return s_ErrorCount == 0 ? 0 : 1;
}
