/*
 * Writes a document to its file, and opens documents for the manager. SaveDocument goes through
 * SaveFile, which refuses while a change is under way, regenerates, and sends a head, the elements
 * and a last line with their count and checksum through ReplacingFile; the target is replaced when
 * all of that has succeeded. OpenDocument has the file read, hands the document to the manager,
 * raises Opened and then runs the upgrade steps that the document hasn't had. Reasons for a
 * failure travel up as text, empty on success, and end in LastError.
 */
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <climits>
#include <cstring>
#include <filesystem>
#include <span>

#include "ZundDatabase/NdbText.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundFoundation/Text.h"
#include "ZundFoundation/Threads.h"
#include "ZundModel/DocumentFile.h"
#include "ZundModel/DocumentSettings.h"
#include "ZundModel/DocumentState.h"
#include "ZundModel/UserTransaction.h"

namespace zund
{
    namespace
    {
        // Text for a file that takes the place of the target when it is complete and safely on the disk, and not before.
        class ReplacingFile
        {
        public:
            // A failure is kept in m_Error instead of thrown. The caller may go on writing: Flush
            // then drops the text, and TakePlace answers false.
            explicit ReplacingFile(const std::string& path)
            {
                std::error_code error;
                const bool isThere = std::filesystem::exists(path, error);
                m_Target = isThere ? std::filesystem::canonical(path, error) : std::filesystem::path(path); // a link stays one
                if (isThere && faccessat(AT_FDCWD, m_Target.c_str(), W_OK, AT_EACCESS) != 0) // write-protected: its folder would still let it be replaced
                {
                    KeepError();
                    return;
                }
                // Tries .0.tmp, .1.tmp and so on while the name is taken. errno is looked at from
                // the second round on, when the open just before has set it.
                for (int i = 0; m_File < 0 && (i == 0 || errno == EEXIST); ++i)
                {
                    std::string ending(1, '.');
                    ending += std::to_string(i) + ".tmp";
                    // In the same folder as the target, since rename can't cross file systems. The
                    // name is cut so that it fits with its ending: with a NAME_MAX of 255,
                    // ".0.tmp" leaves 249 bytes.
                    m_Path = m_Target.parent_path() / (m_Target.filename().string().substr(0, NAME_MAX - ending.size()) + ending);
                    RemoveAbandoned(m_Path);
                    m_File = open(m_Path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
                }
                if (m_File < 0)
                {
                    KeepError();
                    return;
                }
                // RemoveAbandoned in another save tries this lock to tell a file in use from one
                // left behind. The system drops the lock when the process ends, however it ends.
                flock(m_File, LOCK_EX | LOCK_NB); // as long as it is written
                struct stat old;
                // Without an old file the mode stays 0666 less the umask. fchmod takes no account
                // of the umask, so the old bits come over as they are.
                if (stat(m_Target.c_str(), &old) == 0)
                    fchmod(m_File, old.st_mode & 07777); // whoever may read and write the document still may
            }
            // m_File is open here when the file was made but has not taken its place, so an early
            // return from a save removes the unfinished text and leaves the target as it was.
            ~ReplacingFile()
            {
                if (m_File < 0)
                    return;
                close(m_File);
                unlink(m_Path.c_str());
            }
            ReplacingFile(const ReplacingFile&) = delete;
            ReplacingFile& operator=(const ReplacingFile&) = delete;

            void WriteLine(std::string_view line)
            {
                m_Checksum.AddLine(line);
                m_Text.append(line) += '\n';
                if (m_Text.size() >= BufferSize)
                    Flush();
            }
            void WriteLines(std::string_view text) // each with its end
            {
                // ForEachLine passes over what follows the last line end, so the text has to end
                // with one.
                ForEachLine(text, [this](std::string_view line) { WriteLine(line); });
            }
            std::string GetChecksum() const { return m_Checksum.GetText(); }
            bool TakePlace()
            {
                Flush();
                // The text has to be on the disk before the name changes; renamed first, the
                // target could be left incomplete by a crash. The rename replaces the old file in
                // one step.
                if (m_Error.empty() && (fsync(m_File) != 0 || std::rename(m_Path.c_str(), m_Target.c_str()) != 0))
                    KeepError();
                if (!m_Error.empty())
                    return false;
                close(m_File);
                m_File = -1;
                return true;
            }
            const std::string& GetError() const { return m_Error; }

        private:
            static constexpr size_t BufferSize = size_t(1) << 20;

            void KeepError() { m_Error = std::strerror(errno); }
            // What a program left that was ended while it saved.
            static void RemoveAbandoned(const std::string& path)
            {
                const int file = open(path.c_str(), O_RDONLY | O_NOFOLLOW | O_CLOEXEC);
                if (file < 0)
                    return;
                // While a writer holds the lock, it is refused at once and the file stays; the
                // constructor then meets EEXIST and takes the next number.
                if (flock(file, LOCK_EX | LOCK_NB) == 0)
                    unlink(path.c_str());
                close(file);
            }
            void Flush()
            {
                for (std::string_view rest = m_Text; !rest.empty() && m_Error.empty();)
                {
                    // write may take less than it is given, so the loop goes on with the rest; a
                    // call broken off by a signal is repeated.
                    const ssize_t written = write(m_File, rest.data(), rest.size());
                    if (written >= 0)
                        rest.remove_prefix(static_cast<size_t>(written));
                    else if (errno != EINTR)
                        KeepError();
                }
                // Also after an error, so that the buffer doesn't grow with everything the caller
                // still writes.
                m_Text.clear();
            }

            std::filesystem::path m_Target;
            std::string m_Path;
            int m_File = -1;
            std::string m_Text;
            DocumentFileChecksum m_Checksum;
            std::string m_Error;
        };

        using Elements = std::span<const IElement* const>;

        // Appends a line for each element, after those of the classes that come up. Answers what is wrong; mostly nothing.
        std::string WriteElements(Elements elements, NdbTextWriter& writer, std::string& text)
        {
            std::string line;
            for (const IElement* const element : elements)
            {
                line.clear();
                if (!writer.Write(NdbObjectUtils::Save(*element), line))
                    return "element " + std::to_string(element->GetElementId().GetValue()) + " is nested too deeply";
                // The writer knows of new classes after it has written the element, but the reader
                // needs them before it. Hence the element's text is kept apart and appended after
                // the table.
                if (const std::string newClasses = writer.TakeClassTable(); !newClasses.empty())
                    text.append(newClasses) += '\n';
                text.append(line) += '\n';
            }
            return {};
        }

        // Several threads write some elements each. Classes are named in the order in which they come up: where a thread meets new ones, its part is
        // written again.
        std::string WriteElements(Elements elements, ReplacingFile& file)
        {
            NdbTextWriter writer;
            std::string text;
            const size_t firstCount = std::min<size_t>(elements.size(), 1000); // with most of the classes, or all there are
            if (const std::string error = WriteElements(elements.first(firstCount), writer, text); !error.empty())
                return error;
            file.WriteLines(text);
            elements = elements.subspan(firstCount);
            if (elements.empty())
                return file.GetError();

            PrepareClassSchemas();
            struct Part
            {
                std::string Text;
                std::string Error;
                bool HasNewClasses = false;
            };
            constexpr size_t PartSize = 100;
            std::vector<Part> parts(64);
            // Each round takes up to 64 parts of 100 elements, 6400 in all, and writes them out
            // before the next, which bounds the text held in memory.
            for (; !elements.empty() && file.GetError().empty(); elements = elements.subspan(std::min(elements.size(), parts.size() * PartSize)))
            {
                const auto getElements = [&](size_t i) { return elements.subspan(i * PartSize, std::min(PartSize, elements.size() - i * PartSize)); };
                // Rounded up: 250 elements make (250 + 99) / 100 = 3 parts, the last with 50.
                const size_t count = std::min(parts.size(), (elements.size() + PartSize - 1) / PartSize);
                std::atomic<size_t> next = 0;
                RunInThreads(count - 1, [&] {
                    for (size_t i = next++; i < count; i = next++)
                    {
                        // The copy knows the classes written before this round, and nothing of the
                        // other parts' new ones. The shared writer is just read while the threads
                        // run.
                        NdbTextWriter ownWriter = writer;
                        parts[i].Text.clear();
                        parts[i].Error = WriteElements(getElements(i), ownWriter, parts[i].Text);
                        parts[i].HasNewClasses = ownWriter.GetClassCount() > writer.GetClassCount();
                    }
                });
                for (size_t i = 0; i < count; ++i)
                {
                    Part& part = parts[i];
                    // Written again with the shared writer, in file order, the first part with a
                    // new class brings its description; later parts that met the same class find
                    // it known and leave it out.
                    if (part.HasNewClasses)
                    {
                        part.Text.clear();
                        part.Error = WriteElements(getElements(i), writer, part.Text);
                    }
                    if (!part.Error.empty())
                        return part.Error;
                    file.WriteLines(part.Text);
                }
            }
            return file.GetError();
        }

        // Answers why the document can't be saved; nothing when it was.
        std::string SaveFile(IDocument& document, const std::string& path)
        {
            DocumentAccess::State& state = DocumentAccess::GetState(document);
            if (state.Transaction || state.IsBusy)
                return "a step is under way that may still be taken back";
            state.Regenerator.Regenerate(); // marks that wait for the next transaction are not stored
            std::vector<IElement*> elements = DocumentAccess::GetStoredElements(document);
            // ReadElement takes the first element for the settings, and refuses a file that begins
            // with another.
            elements.insert(elements.begin(), &document.GetSettings());

            ReplacingFile file(path);
            std::string head = R"({"Format":"ZundDocument","Version":)";
            head.append(std::to_string(DocumentFileVersion)).append(R"(,"Kind":")").append(document.IsFamilyDocument() ? "Family" : "Project");
            file.WriteLine(head.append(R"(","NextId":)").append(std::to_string(DocumentAccess::GetNextId(document))) + '}');
            if (const std::string error = WriteElements(elements, file); !error.empty())
                return error;
            // The checksum is worked out before WriteLine adds this line, so it covers the lines
            // above. The count includes the settings.
            file.WriteLine(R"({"Elements":)" + std::to_string(elements.size()) + R"(,"Checksum":")" + file.GetChecksum() + R"("})");
            return file.TakePlace() ? std::string() : file.GetError();
        }

        // In a transaction, since steps move what is joined; but the user hasn't done it, and can't undo it.
        void Upgrade(IDocument& document)
        {
            const NdbDocUpgradeManager& manager = *NdbDocUpgradeManager::GetInstance();
            std::set<Guid>& stored = document.GetSettings().GetUpgradeStepsHad();
            // Also true when no steps are registered; the document then gets no transaction.
            if (std::ranges::all_of(manager.GetDocUpgraders(), [&](const NdbDocUpgrader* upgrader) { return stored.contains(upgrader->GetId()); }))
                return;
            // The steps work with a copy, so that a linked document's own set stays as it was
            // stored.
            std::set<Guid> stepsHad = stored;
            DocumentAccess::State& state = DocumentAccess::GetState(document);
            state.CanRefuse = false;
            const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(&document, L"Upgrade", false);
            manager.UpgradeDocument(&document, stepsHad);
            transaction->Commit();
            state.CanRefuse = true;
            state.Undos.clear();
            if (!document.IsLinkedDocument()) // steps pass over links: opened by itself, the document still needs them
                stored = std::move(stepsHad);
        }
    } // namespace

    bool IDocumentManager::SaveDocument(IDocument* document, const std::wstring& path)
    {
        if (!document)
            return Warn(L"pDocument为空");
        const std::string error = SaveFile(*document, ToUtf8(path));
        m_State->LastError = error.empty() ? std::wstring() : L"The document can't be saved as " + path + L": " + FromUtf8(error);
        return error.empty();
    }

    IDocument* IDocumentManager::OpenDocument(const std::wstring& path, bool asLink)
    {
        std::string error;
        OwnerPtr<IDocument> opened = ReadDocumentFile(ToUtf8(path), asLink, error);
        m_State->LastError = opened ? std::wstring() : L"The document " + path + L" can't be opened: " + FromUtf8(error);
        if (!opened)
            return nullptr;
        IDocument* const document = m_State->Add(std::move(opened));
        m_State->Raise(document, IDocumentEventArgs::Opened);
        Upgrade(*document);
        if (!asLink)
            document->GetRegenerator()->FindReaders(); // the first edit shouldn't have to wait for it
        return document;
    }
} // namespace zund
