/*
 * Turns the text of a document file back into a document. DocumentReader reads the head, then lets
 * several threads take parts of whole lines in file order and load them at the same time, each
 * with an ElementLoader of its own. An element may point to one that isn't loaded yet, so such
 * elements are loaded a second time once all ids are known. Faults found in a part stay with it
 * until the threads are done; then they are looked at in file order, and the first one ends the
 * reading. The document is handed out when its lines, the last line and the pointers have passed.
 */
#include <algorithm>
#include <cerrno>
#include <deque>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "ZundDatabase/NdbText.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundFoundation/Threads.h"
#include "ZundModel/DocumentFile.h"
#include "ZundModel/DocumentState.h"

namespace zund
{
    namespace
    {
        using Json = nlohmann::json;

        constexpr int64_t FirstVersionWithUpgradeSteps = 3;

        // Elements begin with the name of their class.
        bool IsClassTable(std::string_view line)
        {
            // An element line starts {"Class":"GenericElement", and a table {"GenericElement":{,
            // so the first quoted word decides. A line without quotes counts as an element and
            // goes to ReadElement.
            const size_t name = line.find('"');
            return name != std::string_view::npos && line.compare(name, 7, R"("Class")") != 0;
        }

        // Looks at the element itself and then at the objects that VisitState hands over; one
        // incomplete object is enough for false.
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

        // Some lines of the file that follow each other, and what was made of them.
        struct Part
        {
            struct UnfinishedElement // points to another one
            {
                IElement* Element;
                std::string Line;
                size_t LineNumber;
            };

            std::string_view Text; // in the buffer of the thread that loads it
            size_t FirstLineNumber = 0;
            DocumentSettings* Settings = nullptr; // until they are loaded: they are the first element of all
            std::vector<OwnerPtr<IElement>> Elements;
            std::vector<std::pair<ElementId, size_t>> ElementLines; // their ids, and the numbers of the lines in which they stand
            std::vector<UnfinishedElement> UnfinishedElements;
            // The first fault in these lines; Load makes nothing of the lines after it.
            std::string Error;
        };

        using ElementsById = std::unordered_map<ElementId, IElement*>;

        std::string DescribeDamage(size_t lineNumber, const std::string& error)
        {
            return "the file is damaged in line " + std::to_string(lineNumber) + ": " + error;
        }

        // Makes elements of lines. Each thread has one of its own.
        class ElementLoader : private NdbElementResolver
        {
        public:
            ElementLoader(IDocument& document, int64_t nextId) : m_Document(document), m_NextId(nextId) {}

            // Classes that were described before the part that comes next.
            void ReadClassTables(const std::deque<std::string>& tables)
            {
                // The count goes on from the last call, so a loader reads each table of the shared
                // list once, and those from other threads' parts reach it too.
                for (; m_ClassTableCount < tables.size(); ++m_ClassTableCount)
                    m_Text.ReadClassTable(tables[m_ClassTableCount]); // what is wrong with it is told where it stands
            }

            void Load(Part& part)
            {
                m_pPart = &part;
                m_LineNumber = part.FirstLineNumber;
                ForEachLine(part.Text, [&](std::string_view line) {
                    if (part.Error.empty())
                        static_cast<void>(IsClassTable(line) ? ReadClassTable(line) : ReadElement(line));
                    ++m_LineNumber;
                });
            }

            // Now that all elements are there.
            bool Finish(Part& part, const ElementsById& elements)
            {
                m_pPart = &part;
                // From here on GetElement looks ids up instead of noting them as missing.
                m_pElements = &elements;
                // The same object is loaded again from its kept line, so pointers that others hold
                // to it stay good.
                for (const Part::UnfinishedElement& unfinished : part.UnfinishedElements)
                {
                    m_LineNumber = unfinished.LineNumber;
                    const NdbValue* const value = m_Text.Read(unfinished.Line);
                    if (!value || !LoadElement(*unfinished.Element, *value))
                        return false;
                }
                return true;
            }

        private:
            bool Fail(const std::string& error) { return m_pPart->Error = error, false; }
            bool FailInLine(const std::string& error) { return Fail(DescribeDamage(m_LineNumber, error)); }

            // An object whose class is not there would be lost, so the document is not opened without it.
            bool ReadClassTable(std::string_view line)
            {
                if (!m_Text.ReadClassTable(line))
                    return FailInLine(m_Text.GetError());
                // Checks every class known so far. Neither fault here is damage to the file, so
                // the messages name the class instead of the line. Older versions pass.
                for (const auto& [name, entry] : m_Text.GetClasses())
                {
                    if (!NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(entry.Id))
                        return Fail("the document needs the class " + name + ", whose module is not loaded");
                    if (entry.Version > NdbUpgradeManager::GetInstance()->GetCurrentVersion(entry.Id))
                        return Fail("the class " + name + " was saved by a newer version of its module");
                }
                return true;
            }

            bool ReadElement(std::string_view line)
            {
                const NdbValue* const value = m_Text.Read(line);
                if (!value)
                    return FailInLine(m_Text.GetError());
                const auto* const object = value->As<NdbValue::Object>();
                // Taken out at the first use, so that the part's later elements go through
                // MakeElement.
                DocumentSettings* const settings = std::exchange(m_pPart->Settings, nullptr);
                if (settings && (!object || (*object)->Class != DocumentSettings::GetClassId()))
                    return FailInLine("the document's settings are missing");
                IElement* const element = settings ? settings : MakeElement(object ? object->get() : nullptr);
                m_LacksElement = false;
                if (!element || !LoadElement(*element, *value))
                    return false;
                // The element stays in the part with its pointers unresolved, and Finish loads it
                // again. The line is copied, since the text lies in a buffer that the thread's
                // next part overwrites.
                if (m_LacksElement)
                    m_pPart->UnfinishedElements.push_back({element, std::string(line), m_LineNumber});
                return true;
            }

            IElement* MakeElement(const NdbObjectMemoryModelGroupNode* stored)
            {
                const NdbClassSchema* const schema = stored ? NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(stored->Class) : nullptr;
                OwnerPtr<IElement> element = schema ? OwnerCast<IElement>(schema->CreateObject()) : nullptr;
                // The settings belong to the document and are loaded in place, so a second set of
                // them is refused here.
                if (!element || ObjectCast<DocumentSettings>(element.get()))
                    return FailInLine("it is no element"), nullptr;
                const auto* const property = stored->FindProperty(L"ElementId");
                const int64_t* const id = property && property->Value ? property->Value->As<int64_t>() : nullptr;
                // With a NextId of 58, ids 0 to 57 pass and 58 is refused.
                if (!id || *id < 0 || *id >= m_NextId)
                    return FailInLine("the element has no valid id"), nullptr;
                // Set before the element is loaded: LoadElement compares against it, and
                // GetElement answers with the element itself for this id.
                DocumentAccess::SetElementId(*element, ElementId(*id));
                DocumentAccess::SetDocument(*element, m_Document);
                // Goes with the element added next: CheckLines reads both lists with the same
                // index.
                m_pPart->ElementLines.emplace_back(*id, m_LineNumber);
                return m_pPart->Elements.emplace_back(std::move(element)).get();
            }

            bool LoadElement(IElement& element, const NdbValue& value)
            {
                m_pElement = &element;
                // Kept from before, since the load may write the id too; a line that changes it is
                // refused below.
                const ElementId id = element.GetElementId();
                if (!NdbObjectUtils::LoadInto(element, value))
                    return FailInLine("the element can't be loaded");
                if (!IsWhole(element))
                    return FailInLine("the element lacks a part");
                if (element.GetElementId() != id)
                    return FailInLine("the element has a second id");
                element.SetOwners();
                return true;
            }

            // What an element holds points to it.
            IElement* GetElement(const ElementId& id) override
            {
                if (m_pElement->GetElementId() == id)
                    return m_pElement;
                // While parts load, a missing id may stand in another part, so it is noted for
                // Finish. Once the map is there, an id that it lacks gives null and no note.
                if (!m_pElements)
                    return m_LacksElement = true, nullptr;
                const auto found = m_pElements->find(id);
                return found == m_pElements->end() ? nullptr : found->second;
            }

            IDocument& m_Document;
            int64_t m_NextId;
            NdbTextReader m_Text;
            size_t m_ClassTableCount = 0;
            Part* m_pPart = nullptr;
            size_t m_LineNumber = 0;
            IElement* m_pElement = nullptr; // that is being loaded
            bool m_LacksElement = false;    // it points to one that may not be there yet
            const ElementsById* m_pElements = nullptr;
        };

        // Reads the file part by part. Several threads take parts of a large one, and load them at the same time.
        class DocumentReader
        {
        public:
            explicit DocumentReader(const std::string& path) : m_Path(path), m_File(path, std::ios::binary) {}

            OwnerPtr<IDocument> Read(bool asLink)
            {
                if (!ReadHead(asLink))
                    return nullptr;
                DocumentAccess::BeginLoading(*m_Document);
                LoadParts();
                // CheckLines comes first, so that a fault in a certain line is told rather than a
                // general mismatch of count or checksum. It also fills the map that FinishElements
                // needs.
                if (!CheckLines() || !CheckEnd() || !FinishElements())
                    return nullptr;
                std::vector<OwnerPtr<IElement>> elements;
                // The parts stand in file order, and so do the elements. The settings are not
                // among them.
                for (Part& part : m_Parts)
                    std::ranges::move(part.Elements, std::back_inserter(elements));
                DocumentAccess::LoadElements(*m_Document, std::move(elements), m_NextId);
                if (m_IsWithoutUpgradeSteps)
                    CountUpgradeStepsAsHad(*m_Document);
                return std::move(m_Document);
            }
            const std::string& GetError() const { return m_Error; }

        private:
            static constexpr size_t PartSize = size_t(1) << 20;

            bool Fail(const std::string& error) { return m_Error = error, false; }

            bool ReadHead(bool asLink)
            {
                if (!m_File)
                    return Fail(std::strerror(errno));
                // The first line of a foreign file may be all of it.
                char start[1000];
                // Takes up to 999 characters. A longer line sets failbit but not badbit, so it is
                // answered with "no document" and not as a reading error.
                m_File.getline(start, sizeof(start));
                if (m_File.bad())
                    return Fail(std::strerror(errno));
                const std::string_view line = start;
                // Without exceptions, text that is no JSON gives a discarded value, which is no
                // object.
                const Json head = Json::parse(line, nullptr, false);
                if (!m_File || !head.is_object() || head.value("Format", Json()) != "ZundDocument")
                    return Fail("the file is no document");
                // With a Json default, a missing or mistyped field throws nothing here; it fails
                // the comparisons below.
                const Json version = head.value("Version", Json());
                // Asked before the other fields, so that a newer head with different ones is still
                // called newer, not incomplete.
                if (version.is_number_integer() && version > DocumentFileVersion)
                    return Fail("the file was saved by a newer version of the program");
                const Json kind = head.value("Kind", Json());
                const Json nextId = head.value("NextId", Json());
                if (!version.is_number_integer() || version < 1 || (kind != "Project" && kind != "Family") || !nextId.is_number_integer() || nextId < 0 ||
                    nextId > DocUtil::FirstTransientId)
                    return Fail(DescribeDamage(1, "the head is not complete"));
                m_NextId = nextId.get<int64_t>();
                m_Document = std::make_unique<IDocument>(kind == "Family" ? IDocument::EnKind::Family
                                                         : asLink         ? IDocument::EnKind::LinkedProject
                                                                          : IDocument::EnKind::Project);
                m_IsWithoutUpgradeSteps = version < FirstVersionWithUpgradeSteps;
                // The file's version decides how the bytes are summed. The head is the first line
                // that counts, as SaveFile wrote it through WriteLine too.
                m_Checksum = DocumentFileChecksum(version.get<int64_t>());
                m_Checksum.AddLine(line);
                return true;
            }

            void LoadParts()
            {
                PrepareClassSchemas();
                std::error_code error;
                // One helper for each full MiB: a file of 3.5 MiB gives 3. One below 1 MiB gives
                // 0, so the calling thread has to take part in the work.
                const size_t partCount = std::filesystem::file_size(m_Path, error) / PartSize;
                RunInThreads(partCount, [this] {
                    ElementLoader loader(*m_Document, m_NextId);
                    std::string buffer;
                    // The buffer is used again for the next part, so part.Text is good until the
                    // next TakePart.
                    while (Part* const part = TakePart(loader, buffer))
                        loader.Load(*part);
                });
            }

            // The next whole lines; null without any. The last line of the file is left. While one thread looks through its part, the next one reads.
            Part* TakePart(ElementLoader& loader, std::string& buffer)
            {
                std::unique_lock reading(m_ReadingMutex);
                buffer.replace(0, m_Rest.size(), m_Rest);
                std::string_view text(buffer.data(), m_Rest.size());
                size_t end = std::string::npos;
                while (m_File && end == std::string::npos)
                {
                    const size_t size = text.size();
                    buffer.resize(std::max(buffer.size(), size + PartSize)); // which fills new room only
                    m_File.read(buffer.data() + size, PartSize);
                    if (m_File.bad())
                        m_ReadingError = errno; // each thread has one of its own
                    text = {buffer.data(), size + static_cast<size_t>(m_File.gcount())};
                    const size_t begin = size > 0 ? size - 1 : 0; // what stands before was searched: a line may be longer than many parts
                    // Leaves out the last byte: a line end there may close the last line of the
                    // file, which has to stay in m_Rest for CheckEnd. The next round searches that
                    // byte, as begin lies one before the new text. When "ab" and a line end are
                    // left over and "cd" is read, size is 3, begin is 2, and the line end is found
                    // at 2.
                    const size_t found = text.substr(begin, text.size() - begin - 1).rfind('\n');
                    end = found == std::string::npos ? found : begin + found;
                }
                // A copy, since the next part may be taken by another thread, with a buffer of its
                // own.
                m_Rest = text.substr(end + 1); // all without an end
                // At the end of the file m_Rest keeps the last line, so threads that still ask get
                // null as well.
                if (end == std::string::npos)
                    return nullptr;
                text = text.substr(0, end + 1);

                const std::lock_guard lookingThrough(m_Mutex);
                reading.unlock();
                // Comes before the loop adds this part's own tables. Load reads those where they
                // stand, and can tell the line of a faulty one.
                loader.ReadClassTables(m_ClassTables);
                Part& part = m_Parts.emplace_back();
                part.Text = text;
                part.FirstLineNumber = m_NextLineNumber;
                // The count is still 0 when earlier parts held class tables alone, so the settings
                // are offered to each part until one has an element.
                part.Settings = m_ElementCount == 0 ? &m_Document->GetSettings() : nullptr;
                ForEachLine(text, [&](std::string_view line) {
                    m_Checksum.AddLine(line);
                    if (IsClassTable(line))
                        m_ClassTables.emplace_back(line);
                    else
                        ++m_ElementCount;
                    ++m_NextLineNumber;
                });
                return &part;
            }

            // Tells the first fault of all, as if they were read one after the other.
            bool CheckLines()
            {
                m_ElementsById.reserve(m_ElementCount);
                for (const Part& part : m_Parts)
                {
                    // Elements are compared before the part's own fault is told, since none of
                    // them stands after it.
                    for (size_t i = 0; i < part.Elements.size(); ++i)
                        if (const auto& [id, lineNumber] = part.ElementLines[i]; !m_ElementsById.emplace(id, part.Elements[i].get()).second)
                            return Fail(DescribeDamage(lineNumber, "a second element has the id " + std::to_string(id.GetValue())));
                    if (!part.Error.empty())
                        return Fail(part.Error);
                }
                return true;
            }

            bool CheckEnd()
            {
                if (m_File.bad())
                    return Fail(std::strerror(m_ReadingError));
                // The line end that m_Rest may still have is white space to JSON.
                const Json end = Json::parse(m_Rest, nullptr, false);
                if (!end.is_object() || !end.contains("Elements"))
                    return Fail("the file is not complete");
                // A mangled checksum key leaves two members without the right name, so the file
                // isn't taken for one written by hand.
                const bool isAsSaved = end.contains("Checksum") ? end.size() == 2 && end["Checksum"] == m_Checksum.GetText() : end.size() == 1;
                // Even a document without other elements has its settings, so a count of 0 is
                // wrong as well.
                if (m_ElementCount == 0 || end["Elements"] != m_ElementCount || !isAsSaved)
                    return Fail("the file is damaged: it has changed since it was saved");
                return true;
            }

            bool FinishElements()
            {
                ElementLoader loader(*m_Document, m_NextId);
                loader.ReadClassTables(m_ClassTables);
                for (Part& part : m_Parts)
                    if (!loader.Finish(part, m_ElementsById))
                        return Fail(part.Error);
                return true;
            }

            std::string m_Path;
            OwnerPtr<IDocument> m_Document;
            int64_t m_NextId = 0;
            bool m_IsWithoutUpgradeSteps = false;
            std::string m_Error;

            std::mutex m_ReadingMutex; // guards the file
            std::ifstream m_File;
            std::string m_Rest;     // that was read, but not taken yet
            int m_ReadingError = 0; // why that failed

            std::mutex m_Mutex; // guards what is known of the lines; taken before the other one is given back, so that parts keep their order
            size_t m_NextLineNumber = 2;
            size_t m_ElementCount = 0;
            DocumentFileChecksum m_Checksum;
            std::deque<std::string> m_ClassTables;
            // A deque, since threads keep pointers to their parts while others append; a vector
            // would move them.
            std::deque<Part> m_Parts;
            ElementsById m_ElementsById;
        };
    } // namespace

    void PrepareClassSchemas()
    {
        // The call is made for what it works out, and its result is dropped. Both saving and
        // loading do this before they start threads.
        for (const NdbClassSchema* const schema : NdbClassSchemaLibraryOfCode::GetInstance()->GetClassSchemas())
            schema->GetUnstoredValues();
    }

    OwnerPtr<IDocument> ReadDocumentFile(const std::string& path, bool asLink, std::string& error)
    {
        DocumentReader reader(path);
        OwnerPtr<IDocument> document = reader.Read(asLink);
        // Empty after success, since just a fault sets it.
        error = reader.GetError();
        return document;
    }
} // namespace zund
