// Documents as files: text that people can read, and write by hand. Each line is one JSON value:
//
//     {"Format":"ZundDocument","Version":4,"Kind":"Project","NextId":58}
//     {"DocumentSettings":{"Id":"{...}","Version":1}}
//     {"Class":"DocumentSettings","UpgradeStepsHad":["{...}"]}
//     {"GenericElement":{"Id":"{...}","Version":2}}
//     {"Class":"GenericElement","ElementId":57}
//     {"Elements":2,"Checksum":"..."}
//
// The elements follow each other, the settings first; every id is below NextId. Classes are described before the first
// element that has them. The checksum is that of all lines before the last one; a file written by hand does without it.
// Version 1 described all classes in the second line. Versions 1 and 2 knew no upgrade steps: their documents hold what today's hold.
// Up to version 3 the checksum took one byte at a time.
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "ZundDatabase/NdbText.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/DocumentSettings.h"
#include "ZundModel/DocumentState.h"
#include "ZundModel/UserTransaction.h"

namespace zund
{
    namespace
    {
        using Json = nlohmann::json;

        constexpr int64_t FormatVersion = 4;
        constexpr int64_t FirstVersionWithUpgradeSteps = 3;
        constexpr int64_t FirstVersionWithWordChecksum = 4;

        class Checksum
        {
        public:
            explicit Checksum(int64_t formatVersion) : m_TakesWords(formatVersion >= FirstVersionWithWordChecksum) {}

            void AddLine(std::string_view line)
            {
                if (!m_TakesWords)
                {
                    for (const char c : line)
                        Add(m_Values[0], static_cast<unsigned char>(c));
                    return Add(m_Values[0], '\n');
                }
                Add(m_Values[0], line.size());
                for (; line.size() >= sizeof(Words); line.remove_prefix(sizeof(Words)))
                    AddWords(line.data(), sizeof(Words));
                AddWords(line.data(), line.size());
            }
            std::string GetText() const
            {
                uint64_t value = m_Values[0];
                for (size_t i = 1; m_TakesWords && i < m_Values.size(); ++i)
                    AddWord(value, m_Values[i]);
                char digits[17];
                std::snprintf(digits, sizeof(digits), "%016llx", static_cast<unsigned long long>(value));
                return digits;
            }

        private:
            using Words = std::array<uint64_t, 4>; // each has a value of its own, so that none waits for the one before

            static void Add(uint64_t& value, uint64_t added) { value = (value ^ added) * 0x100000001b3u; }
            static void AddWord(uint64_t& value, uint64_t word)
            {
                Add(value, word);
                value ^= value >> 32;
            }
            void AddWords(const char* text, size_t size)
            {
                Words words{};
                std::memcpy(words.data(), text, size); // little-endian, as the machines that run this
                for (size_t i = 0; i < words.size(); ++i)
                    AddWord(m_Values[i], words[i]);
            }

            bool m_TakesWords;
            Words m_Values{0xcbf29ce484222325u, 1, 2, 3};
        };

        // Text for a file that takes the place of the target when it is complete and safely on the disk, and not before.
        class ReplacingFile
        {
        public:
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
                for (int i = 0; m_File < 0 && (i == 0 || errno == EEXIST); ++i)
                {
                    m_Path = m_Target.string() + "." + std::to_string(i) + ".tmp";
                    RemoveAbandoned(m_Path);
                    m_File = open(m_Path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
                }
                if (m_File < 0)
                {
                    KeepError();
                    return;
                }
                flock(m_File, LOCK_EX | LOCK_NB); // as long as it is written
                struct stat old;
                if (stat(m_Target.c_str(), &old) == 0)
                    fchmod(m_File, old.st_mode & 07777); // whoever may read and write the document still may
            }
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
            std::string GetChecksum() const { return m_Checksum.GetText(); }
            bool TakePlace()
            {
                Flush();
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
                if (flock(file, LOCK_EX | LOCK_NB) == 0)
                    unlink(path.c_str());
                close(file);
            }
            void Flush()
            {
                for (std::string_view rest = m_Text; !rest.empty() && m_Error.empty();)
                {
                    const ssize_t written = write(m_File, rest.data(), rest.size());
                    if (written >= 0)
                        rest.remove_prefix(static_cast<size_t>(written));
                    else if (errno != EINTR)
                        KeepError();
                }
                m_Text.clear();
            }

            std::filesystem::path m_Target;
            std::string m_Path;
            int m_File = -1;
            std::string m_Text;
            Checksum m_Checksum{FormatVersion};
            std::string m_Error;
        };

        // Answers why the document can't be saved; nothing when it was.
        std::string SaveFile(IDocument& document, const std::string& path)
        {
            DocumentAccess::State& state = DocumentAccess::GetState(document);
            if (state.Transaction || state.IsBusy)
                return "a step is under way that may still be taken back";
            state.Regenerate(); // marks that wait for the next transaction are not stored
            std::vector<IElement*> elements = DocumentAccess::GetStoredElements(document);
            elements.insert(elements.begin(), &document.GetSettings());

            ReplacingFile file(path);
            file.WriteLine(R"({"Format":"ZundDocument","Version":)" + std::to_string(FormatVersion) + R"(,"Kind":")" +
                           (document.IsFamilyDocument() ? "Family" : "Project") + R"(","NextId":)" + std::to_string(DocumentAccess::GetNextId(document)) + '}');
            NdbTextWriter writer;
            std::string line;
            for (const IElement* const element : elements)
            {
                line.clear();
                if (!writer.Write(NdbObjectUtils::Save(*element), line))
                    return "element " + std::to_string(element->GetElementId().GetValue()) + " is nested too deeply";
                if (const std::string newClasses = writer.TakeClassTable(); !newClasses.empty())
                    file.WriteLine(newClasses);
                file.WriteLine(line);
                if (!file.GetError().empty())
                    return file.GetError();
            }
            file.WriteLine(R"({"Elements":)" + std::to_string(elements.size()) + R"(,"Checksum":")" + file.GetChecksum() + R"("})");
            return file.TakePlace() ? std::string() : file.GetError();
        }

        bool IsWhole(IElement& element)
        {
            struct Visitor final : NdbFieldVisitor
            {
                void VisitObject(NdbObject& object) override { IsWhole = IsWhole && object.IsComplete(); }
                bool SeesOnlyObjects() const override { return true; }
                bool IsWhole = true;
            } visitor;
            visitor.VisitObject(element);
            NdbObjectUtils::VisitState(element, visitor);
            return visitor.IsWhole;
        }

        // Loads each element as it comes. Those that point to a later one are read again when all are there.
        class DocumentReader : private NdbElementResolver
        {
        public:
            explicit DocumentReader(const std::string& path) : m_Buffer(size_t(1) << 18)
            {
                m_File.rdbuf()->pubsetbuf(m_Buffer.data(), static_cast<std::streamsize>(m_Buffer.size()));
                m_File.open(path, std::ios::binary);
            }

            // Null when the file can't be read to its end.
            OwnerPtr<IDocument> Read(bool asLink)
            {
                if (!ReadHead(asLink) || !ReadElements() || !FinishElements())
                    return nullptr;
                DocumentAccess::LoadElements(*m_Document, std::move(m_Elements), m_NextId);
                if (m_IsWithoutUpgradeSteps)
                    CountUpgradeStepsAsHad(*m_Document);
                return std::move(m_Document);
            }
            const std::string& GetError() const { return m_Error; }

        private:
            bool Fail(const std::string& error) { return m_Error = error, false; }
            bool FailInLine(const std::string& error) { return Fail("the file is damaged in line " + std::to_string(m_LineNumber) + ": " + error); }

            bool ReadHead(bool asLink)
            {
                if (!m_File)
                    return Fail(std::strerror(errno));
                // The first line of a foreign file may be all of it.
                char start[1000];
                m_File.getline(start, sizeof(start));
                m_Line = start;
                m_LineNumber = 1;
                const Json head = Json::parse(m_Line, nullptr, false);
                if (!m_File || !head.is_object() || head.value("Format", Json()) != "ZundDocument")
                    return Fail("the file is no document");
                const Json version = head.value("Version", Json());
                if (version.is_number_integer() && version > FormatVersion)
                    return Fail("the file was saved by a newer version of the program");
                const Json kind = head.value("Kind", Json());
                const Json nextId = head.value("NextId", Json());
                if (!version.is_number_integer() || version < 1 || (kind != "Project" && kind != "Family") || !nextId.is_number_integer() || nextId < 0 ||
                    nextId > DocUtil::FirstTransientId)
                    return FailInLine("the head is not complete");
                m_NextId = nextId.get<int64_t>();
                m_Document = std::make_unique<IDocument>(kind == "Family" ? IDocument::EnKind::Family
                                                         : asLink         ? IDocument::EnKind::LinkedProject
                                                                          : IDocument::EnKind::Project);
                m_IsWithoutUpgradeSteps = version < FirstVersionWithUpgradeSteps;
                m_Checksum = Checksum(version.get<int64_t>());
                m_Checksum.AddLine(m_Line);
                return true;
            }

            // Elements begin with the name of their class.
            bool IsClassTable() const
            {
                const size_t name = m_Line.find('"');
                return name != std::string::npos && m_Line.compare(name, 7, R"("Class")") != 0;
            }

            // An object whose class is not there would be lost, so the document is not opened without it.
            bool ReadClassTable()
            {
                if (!m_Text.ReadClassTable(m_Line))
                    return FailInLine(m_Text.GetError());
                for (const auto& [name, entry] : m_Text.GetClasses())
                {
                    if (!NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(entry.Id))
                        return Fail("the document needs the class " + name + ", whose module is not loaded");
                    if (entry.Version > NdbUpgradeManager::GetInstance()->GetCurrentVersion(entry.Id))
                        return Fail("the class " + name + " was saved by a newer version of its module");
                }
                return true;
            }

            bool ReadElements()
            {
                std::streamoff begin = m_File.tellg();
                if (!std::getline(m_File, m_Line))
                    return Fail("the file is not complete");
                size_t count = 0;
                for (std::string next; ++m_LineNumber, std::getline(m_File, next); m_Line.swap(next))
                {
                    if (IsClassTable() ? !ReadClassTable() : !ReadElement(count++ == 0, begin))
                        return false;
                    m_Checksum.AddLine(m_Line);
                    begin += static_cast<std::streamoff>(m_Line.size() + 1);
                }
                if (m_File.bad())
                    return Fail(std::strerror(errno));
                const Json end = Json::parse(m_Line, nullptr, false);
                if (!end.is_object() || !end.contains("Elements"))
                    return Fail("the file is not complete");
                const bool isAsSaved = end.contains("Checksum") ? end.size() == 2 && end["Checksum"] == m_Checksum.GetText() : end.size() == 1;
                if (count == 0 || end["Elements"] != count || !isAsSaved)
                    return Fail("the file is damaged: it has changed since it was saved");
                return true;
            }

            bool ReadElement(bool isSettings, std::streamoff begin)
            {
                const NdbValue* const value = m_Text.Read(m_Line);
                if (!value)
                    return FailInLine(m_Text.GetError());
                const auto* const object = value->As<NdbValue::Object>();
                if (isSettings && (!object || (*object)->Class != DocumentSettings::GetClassId()))
                    return FailInLine("the document's settings are missing");
                IElement* const element = isSettings ? &m_Document->GetSettings() : MakeElement(object ? object->get() : nullptr);
                m_LacksElement = false;
                if (!element || !LoadElement(*element, *value))
                    return false;
                if (m_LacksElement)
                    m_UnfinishedElements.push_back({element, begin, m_LineNumber});
                return true;
            }

            IElement* MakeElement(const NdbObjectMemoryModelGroupNode* stored)
            {
                const NdbClassSchema* const schema = stored ? NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(stored->Class) : nullptr;
                OwnerPtr<IElement> element = schema ? OwnerCast<IElement>(schema->CreateObject()) : nullptr;
                if (!element || ObjectCast<DocumentSettings>(element.get()))
                    return FailInLine("it is no element"), nullptr;
                const auto* const property = stored->FindProperty(L"ElementId");
                const int64_t* const id = property && property->Value ? property->Value->As<int64_t>() : nullptr;
                if (!id || *id < 0 || *id >= m_NextId)
                    return FailInLine("the element has no valid id"), nullptr;
                if (!m_ElementsById.emplace(ElementId(*id), element.get()).second)
                    return FailInLine("a second element has the id " + std::to_string(*id)), nullptr;
                DocumentAccess::SetElementId(*element, ElementId(*id));
                return m_Elements.emplace_back(std::move(element)).get();
            }

            bool LoadElement(IElement& element, const NdbValue& value)
            {
                const ElementId id = element.GetElementId();
                if (!NdbObjectUtils::LoadInto(element, value))
                    return FailInLine("the element can't be loaded");
                if (!IsWhole(element))
                    return FailInLine("the element lacks a part");
                return element.GetElementId() == id || FailInLine("the element has a second id");
            }

            bool FinishElements()
            {
                m_File.clear();
                for (const UnfinishedElement& unfinished : m_UnfinishedElements)
                {
                    m_LineNumber = unfinished.LineNumber;
                    m_File.seekg(unfinished.Begin);
                    if (!std::getline(m_File, m_Line))
                        return Fail("the file can't be read again");
                    const NdbValue* const value = m_Text.Read(m_Line);
                    if (!value)
                        return FailInLine(m_Text.GetError());
                    if (!LoadElement(*unfinished.Element, *value))
                        return false;
                }
                return true;
            }

            IElement* GetElement(const ElementId& id) override
            {
                const auto found = m_ElementsById.find(id);
                m_LacksElement = m_LacksElement || found == m_ElementsById.end();
                return found == m_ElementsById.end() ? nullptr : found->second;
            }

            struct UnfinishedElement
            {
                IElement* Element;
                std::streamoff Begin; // of its line
                size_t LineNumber;
            };

            std::vector<char> m_Buffer; // outlives the file
            std::ifstream m_File;
            std::string m_Line;
            size_t m_LineNumber = 0;
            Checksum m_Checksum{FormatVersion};
            NdbTextReader m_Text;
            OwnerPtr<IDocument> m_Document;
            int64_t m_NextId = 0;
            bool m_IsWithoutUpgradeSteps = false;
            std::vector<OwnerPtr<IElement>> m_Elements;
            std::unordered_map<ElementId, IElement*> m_ElementsById;
            std::vector<UnfinishedElement> m_UnfinishedElements;
            bool m_LacksElement = false; // the element that is being loaded points to one that is not there yet
            std::string m_Error;
        };

        OwnerPtr<IDocument> ReadFile(const std::string& path, bool asLink, std::string& error)
        {
            DocumentReader reader(path);
            OwnerPtr<IDocument> document = reader.Read(asLink);
            error = reader.GetError();
            return document;
        }

        // In a transaction, since steps move what is joined; but the user hasn't done it, and can't undo it.
        void Upgrade(IDocument& document)
        {
            const NdbDocUpgradeManager& manager = *NdbDocUpgradeManager::GetInstance();
            std::set<Guid>& stored = document.GetSettings().GetUpgradeStepsHad();
            if (std::ranges::all_of(manager.GetDocUpgraders(), [&](const NdbDocUpgrader* upgrader) { return stored.contains(upgrader->GetId()); }))
                return;
            std::set<Guid> stepsHad = stored;
            DocumentAccess::State& state = DocumentAccess::GetState(document);
            const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(&document, L"Upgrade", false);
            state.CanRefuse = false;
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
        OwnerPtr<IDocument> opened = ReadFile(ToUtf8(path), asLink, error);
        m_State->LastError = opened ? std::wstring() : L"The document " + path + L" can't be opened: " + FromUtf8(error);
        if (!opened)
            return nullptr;
        IDocument* const document = m_State->Add(std::move(opened));
        m_State->Raise(document, 1);
        Upgrade(*document);
        return document;
    }
} // namespace zund
