/*
 * Tests saving documents to files and opening them again. A file is a series of JSON lines: a
 * head, the classes with their versions, the settings and the elements, and an end line with a
 * count and a checksum. The tests save and compare files, write old ones by hand to run the
 * upgrades, and damage good ones to see which error is told. The fixture gives them a folder of
 * their own, records the document events and reaches the manager through short helpers. Schema
 * changes and upgrade steps are registered globally and outlast the test that adds them.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "Platform/ZundModel/NoteElement.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundFoundation/Text.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/DocumentSettings.h"
#include "ZundModel/Family.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using test::NoteElement;

namespace
{
    // The fixture is itself the event handler, so a test can check in m_Events what the manager
    // announced. Tests clear the list before the action they look at, because making a document is
    // announced as well.
    class DocumentFileTest : public testing::Test, protected IDocumentEventHandler
    {
    protected:
        DocumentFileTest()
        {
            std::filesystem::create_directories(m_Folder);
            m_Manager.GetDocumentEvent()->Add(static_cast<IDocumentEventHandler*>(this));
        }
        ~DocumentFileTest() override
        {
            // Unregistered first, because closing the documents below still sends events and the
            // manager outlives this object.
            m_Manager.GetDocumentEvent()->Delete(static_cast<IDocumentEventHandler*>(this));
            for (IDocument* const document : m_Manager.GetDocuments())
                m_Manager.CloseDocument(document);
            std::filesystem::remove_all(m_Folder);
        }
        // Keeps the kind of the event only; opening a document is kind 1.
        void On(IDocumentEventArgs* args) override { m_Events.push_back(args->GetEventKind()); }

        std::string GetPath(const std::string& name) const { return (m_Folder / name).string(); }
        std::string Read(const std::string& name) const
        {
            std::ifstream file(GetPath(name));
            return {std::istreambuf_iterator<char>(file), {}};
        }
        // The temporary stream is closed at the end of the statement, so the text is in the file
        // before a test opens it.
        void Write(const std::string& name, const std::string& text) const { std::ofstream(GetPath(name)) << text; }
        bool Save(IDocument* document, const std::string& name) { return m_Manager.SaveDocument(document, FromUtf8(GetPath(name))); }
        std::string GetError() const { return ToUtf8(m_Manager.GetLastError()); }
        IDocument* Open(const std::string& name, bool asLink = false) { return m_Manager.OpenDocument(FromUtf8(GetPath(name)), asLink); }

        IDocumentManager& m_Manager = *IDocumentManager::Get();
        // The process id keeps test programs that run at the same time out of each other's
        // folders.
        std::filesystem::path m_Folder = std::filesystem::temp_directory_path() / ("documents" + std::to_string(getpid()));
        std::vector<int> m_Events;
    };

    // Gives the first note with exactly this text, or null. It is used where a test doesn't know
    // the id.
    NoteElement* FindNote(const IDocument& document, const std::wstring& text)
    {
        for (IElement* const element : document.GetAllElements())
            if (NoteElement* const note = ObjectCast<NoteElement>(element); note && note->GetText() == text)
                return note;
        return nullptr;
    }

    // Files identify a class by this id besides its name, so it has to match the one under which
    // the class is registered.
    constexpr const char* NoteUid = "{5C3E6B0A-74C8-4B7F-8E0B-0D0B4D3F1A02}";
    constexpr const char* SettingsUid = "{80FC9E1B-DBE2-4A5F-ABA0-BE0E4595A6DE}";

    // A document of an earlier version, as one would write it by hand.
    std::string MakeOldDocument(unsigned noteVersion, const std::string& lines, const std::string& stepsHad = "", int format = 3)
    {
        // The lines are the head, the classes, the settings with the steps they already had, and
        // whatever the caller adds. NextId is 100, so the ids in those lines have to be lower. The
        // caller also writes the end line, whose count includes the settings: one note makes
        // "Elements":2.
        return R"({"Format":"ZundDocument","Version":)" + std::to_string(format) +
               R"(,"Kind":"Project","NextId":100})"
               "\n"
               R"({"DocumentSettings":{"Id":")" +
               std::string(SettingsUid) + R"(","Version":1},"Note":{"Id":")" + NoteUid + R"(","Version":)" + std::to_string(noteVersion) +
               "}}\n"
               R"({"Class":"DocumentSettings","UpgradeStepsHad":[)" +
               stepsHad + "]}\n" + lines;
    }
} // namespace

TEST_F(DocumentFileTest, OpensEqualToWhatWasSaved)
{
    IDocument* const document = m_Manager.NewDocument(false);
    NoteElement* const first = NoteElement::Create(*document, L"第一 \"one\"\n");
    // A transient element lives in the open document but is not written to the file.
    NoteElement* const preview = NoteElement::Create(*document, L"preview", TransientElement);
    NoteElement* const second = NoteElement::Create(*document, L"second");
    // The sum is not the double nearest to 0.3, so it comes back equal only if enough digits are
    // written.
    first->GetSize() = 0.1 + 0.2;
    first->GetNext() = second; // to an element further down
    second->GetNext() = first;
    first->AddPart().GetWeights() = {{L"a", 1e300}, {L"b", -0.0}};
    first->AddPart().GetNoteId() = second->GetElementId();
    first->GetToKeep() = {second->GetElementId(), ElementId(5)};
    // Takes the highest id and is deleted again. The file must still remember that the id was
    // used, which the last check of this test relies on.
    const ElementId lastId = NoteElement::Create(*document, L"deleted")->GetElementId();
    document->DeleteElement(lastId);
    ASSERT_TRUE(Save(document, "a")) << GetError();
    m_Events.clear();

    IDocument* const opened = Open("a");
    ASSERT_TRUE(opened) << GetError();
    // Opening sends one event, and none for the elements it brings in.
    EXPECT_EQ(m_Events, std::vector<int>{1});
    EXPECT_EQ(m_Manager.GetDocuments().front(), opened);
    ASSERT_TRUE(Save(opened, "b"));
    // Saving the opened document gives the same bytes, which also covers the values that are not
    // compared one by one below.
    EXPECT_EQ(Read("a"), Read("b"));

    auto* const openedFirst = ObjectCast<NoteElement>(opened->GetElement(first->GetElementId()));
    auto* const openedSecond = ObjectCast<NoteElement>(opened->GetElement(second->GetElementId()));
    ASSERT_TRUE(openedFirst && openedSecond);
    EXPECT_EQ(openedFirst->GetSize(), 0.1 + 0.2);
    EXPECT_EQ(openedFirst->GetNext(), openedSecond);
    EXPECT_EQ(openedSecond->GetNext(), openedFirst);
    EXPECT_EQ(openedFirst->GetParts()[1]->GetOwner(), openedFirst);
    EXPECT_EQ(openedFirst->GetDocument(), opened);
    EXPECT_FALSE(opened->GetElement(preview->GetElementId()));
    // Loading is not a step that the user could undo.
    EXPECT_TRUE(UndoRedoUtils::GetUndoEntityBriefs(opened).empty());
    EXPECT_GT(NoteElement::Create(*opened, L"new")->GetElementId(), lastId) << "ids are never given twice";
}

TEST_F(DocumentFileTest, OpensLargeFilesInPartsAndTellsTheirFirstFault)
{
    IDocument* const document = m_Manager.NewDocument(false);
    std::vector<NoteElement*> notes;
    // 45 notes of 50,000 characters make more than two million characters. Each text starts with
    // its number and a dot, by which the damage below finds it.
    for (int i = 0; i < 45; ++i)
        notes.push_back(NoteElement::Create(*document, std::to_wstring(i) + std::wstring(50'000, L'.')));
    // Links reach 17 notes ahead and wrap around: note 0 points to 17, and note 30 points back to
    // 2. They thus cross the parts of the file in both directions.
    for (size_t i = 0; i < notes.size(); ++i)
        notes[i]->GetNext() = notes[(i + 17) % notes.size()];
    ASSERT_TRUE(Save(document, "a"));
    IDocument* const opened = Open("a");
    ASSERT_TRUE(opened) << GetError();
    EXPECT_EQ(opened->GetAllElements().size(), document->GetAllElements().size());
    ASSERT_TRUE(Save(opened, "b"));
    // Compared inside EXPECT_TRUE so that a failure doesn't print both files.
    EXPECT_TRUE(Read("a") == Read("b"));

    std::string damaged = Read("a");
    // Replaces the opening quote of three texts, the last one first. Whichever part is read first,
    // the error has to name the earliest damaged line.
    for (const char* const text : {"\"40.", "\"25.", "\"5."})
        damaged.at(damaged.find(text)) = '?';
    // The line breaks before the first question mark, plus one, since lines count from 1.
    const std::string line = std::to_string(std::count(damaged.begin(), damaged.begin() + static_cast<std::ptrdiff_t>(damaged.find('?')), '\n') + 1);
    Write("damaged", damaged);
    EXPECT_FALSE(Open("damaged"));
    EXPECT_NE(GetError().find("in line " + line + ':'), std::string::npos) << GetError();
}

TEST_F(DocumentFileTest, DescribesClassesThatComeUpAmongManyElements)
{
    IDocument* const document = m_Manager.NewDocument(false);
    for (int i = 0; i < 1500; ++i)
        NoteElement::Create(*document, std::to_wstring(i));
    // The only work plane comes after 1500 notes, so its class turns up late in the writing, yet
    // the reader needs the description to make the element.
    const ElementId planeId = IWorkPlane::Create(document, {})->GetElementId();
    for (int i = 0; i < 500; ++i)
        NoteElement::Create(*document, std::to_wstring(i));
    ASSERT_TRUE(Save(document, "a")) << GetError();
    IDocument* const opened = Open("a");
    ASSERT_TRUE(opened) << GetError();
    EXPECT_TRUE(ObjectCast<IWorkPlane>(opened->GetElement(planeId)));
    ASSERT_TRUE(Save(opened, "b"));
    EXPECT_TRUE(Read("a") == Read("b"));
}

TEST_F(DocumentFileTest, KeepsTheKindOfTheDocument)
{
    ASSERT_TRUE(Save(m_Manager.NewDocument(false), "project"));
    ASSERT_TRUE(Save(m_Manager.NewDocument(true), "family"));
    // Being a link is decided by the caller on opening; the file only says project or family.
    const IDocument* const link = Open("project", true);
    const IDocument* const family = Open("family");
    ASSERT_TRUE(link && family);
    EXPECT_TRUE(link->IsProjectDocument() && link->IsLinkedDocument() && !link->IsFamilyDocument());
    EXPECT_TRUE(family->IsFamilyDocument() && !family->IsProjectDocument() && !family->IsLinkedDocument());
}

TEST_F(DocumentFileTest, OpensThroughAllVersionsOfAClass)
{
    // The changes lead from version 1 to 2 and from 2 to 3. They are inserted in the wrong order
    // below, and the manager has to apply them by version.
    NdbClassSchemaChange renamed(2);
    renamed.AddPropertyChange(NdbRenamePropertyChange(L"Width", L"Size"));
    NdbClassSchemaChange customised(3);
    customised.AddPropertyChange(NdbDeletePropertyChange(L"Code"));
    customised.AddPropertyChange(NdbAddPropertyChange(L"Text"));
    // Code is deleted by the same change, so the value is read from the old node and the text made
    // of it is put into the new one. If reading fails, nothing is written and the upgrader reports
    // false.
    customised.AddCustomizedUpgrader([](const NdbObjectMemoryModelGroupNode* oldNode, NdbObjectMemoryModelGroupNode* newNode) {
        int32_t code = 0;
        return NdbCustomUpgraderPropertyGetter<int32_t>::GetPropertyValue(oldNode, L"Code", code) &&
               NdbCustomUpgraderPropertySetter<std::wstring>::SetPropertyValue(newNode, L"Text", L"code " + std::to_wstring(code));
    });
    NdbUpgradeManager::GetInstance()->InsertClassSchemaChange(NoteElement::GetClassId(), customised);
    NdbUpgradeManager::GetInstance()->InsertClassSchemaChange(NoteElement::GetClassId(), renamed);

    // Width 32 becomes Size 32 in the first change, and Code 12 becomes the text "code 12" in the
    // second.
    Write("old", MakeOldDocument(1, R"({"Class":"Note","ElementId":7,"Width":32,"Code":12})"
                                    "\n"
                                    R"({"Elements":2})"
                                    "\n"));
    const IDocument* const document = Open("old");
    ASSERT_TRUE(document) << GetError();
    auto* const note = ObjectCast<NoteElement>(document->GetElement(ElementId(7)));
    ASSERT_TRUE(note);
    EXPECT_EQ(note->GetSize(), 32);
    EXPECT_EQ(note->GetText(), L"code 12");
}

TEST_F(DocumentFileTest, KnowsTheChecksumOfEarlierVersions)
{
    const auto write = [&](int id) {
        // The checksum stays the same while the id varies. It fits the file with id 7, so the one
        // with id 8 must be refused as changed.
        Write("old", MakeOldDocument(1, R"({"Class":"Note","ElementId":)" + std::to_string(id) + "}\n" + R"({"Elements":2,"Checksum":"c2ddcfb2f99195f7"})"));
    };
    write(7);
    EXPECT_TRUE(Open("old")) << GetError();
    write(8);
    EXPECT_FALSE(Open("old"));
    EXPECT_NE(GetError().find("has changed"), std::string::npos) << GetError();
}

TEST_F(DocumentFileTest, RunsUpgradeStepsOnceAndAfterTheirPredecessors)
{
    const Guid first{1, 1}, second{2, 2}, had{3, 3};
    // The steps outlive this test, so they must not refer to a local variable; being static, the
    // string needs no capture.
    static std::wstring s_Steps; // steps stay registered
    const auto add = [](const Guid& id, const wchar_t* name, const Guid& predecessor) {
        auto step = std::make_unique<NdbDocUpgrader>(id, name, [name](void* document) {
            s_Steps += name;
            NoteElement::Create(*static_cast<IDocument*>(document), name);
        });
        step->AddPreId(predecessor);
        NdbDocUpgradeManager::GetInstance()->AddDocUpgrader(std::move(step));
    };
    // Added against their order: second needs first, and first needs had.
    add(second, L"second ", first);
    add(first, L"first ", had);
    add(had, L"had ", Guid());

    // The settings list had as done. It is therefore not run again, but still counts as the
    // predecessor that first waits for.
    Write("old", MakeOldDocument(1, R"({"Elements":1})", '"' + ToUtf8(GuidUtils::ToString(had)) + '"'));
    IDocument* const document = Open("old");
    ASSERT_TRUE(document) << GetError();
    EXPECT_EQ(s_Steps, L"first second ");
    EXPECT_TRUE(FindNote(*document, L"second "));
    // The steps made notes, but the user can't undo them.
    EXPECT_TRUE(UndoRedoUtils::GetUndoEntityBriefs(document).empty());
    // Neither file runs a step again: the upgraded document was saved with the steps it had, and a
    // new document needs none.
    ASSERT_TRUE(Save(document, "new") && Open("new") && Save(m_Manager.NewDocument(false), "fresh") && Open("fresh"));
    EXPECT_EQ(s_Steps, L"first second ");

    // A document opened as a link doesn't record the steps as had, even when it is saved, so they
    // run when the saved file is opened as a document of its own.
    IDocument* const link = Open("old", true);
    ASSERT_TRUE(link && Save(link, "link"));
    s_Steps.clear();
    ASSERT_TRUE(Open("link"));
    EXPECT_EQ(s_Steps, L"first second ") << "steps may have passed over the link";

    s_Steps.clear();
    // The last argument makes this a file of format 1, for which no step is run although the list
    // of steps had is empty.
    Write("earlier", MakeOldDocument(1, R"({"Elements":1})", "", 1));
    ASSERT_TRUE(Open("earlier"));
    EXPECT_EQ(s_Steps, L"") << "the first formats held values of today";
}

TEST_F(DocumentFileTest, RefusesDamagedAndForeignFiles)
{
    IDocument* const document = m_Manager.NewDocument(false);
    NoteElement::Create(*document, L"one");
    NoteElement::Create(*document, L"two");
    ASSERT_TRUE(Save(document, "good"));
    const std::string good = Read("good");
    // Changes the first occurrence in a fresh copy of the good file. It also cuts out the
    // checksum, since otherwise the file would be refused as changed before the fault in question
    // is met. The long literal only serves to give the length, as a checksum has 16 digits.
    const auto replace = [&](const std::string& from, const std::string& to, bool keepsChecksum = false) {
        std::string text = good;
        EXPECT_NE(text.find(from), std::string::npos) << from;
        text.replace(text.find(from), from.size(), to);
        return keepsChecksum ? text : text.erase(text.find(",\"Checksum"), std::string(R"(,"Checksum":"0123456789abcdef")").size());
    };
    const std::string lastId = std::to_string(FindNote(*document, L"two")->GetElementId().GetValue());
    const std::string firstId = std::to_string(FindNote(*document, L"one")->GetElementId().GetValue());
    const std::string idOfTwo = R"("ElementId":)" + lastId;
    const size_t settings = good.find(R"({"Class":"DocumentSettings")");
    // The start of the end line: the search begins before the final line break, which would
    // otherwise be found itself.
    const size_t lastLine = good.rfind('\n', good.size() - 2) + 1;

    // Each case names a part of the error that is expected. For "newer class" a 9 is put before
    // the digits of the version, which makes it larger whatever it is. "line lost" keeps the count
    // but drops the checksum, so the count alone has to give the loss away. "line twice" leaves
    // the checksum in and is still told as a second id.
    const struct
    {
        const char* Name;
        std::string Text;
        const char* Error;
    } cases[] = {
        {"empty", "", "no document"},
        {"picture", "\x89PNG\r\n\x1a\n" + std::string(5000, '\xff'), "no document"},
        {"other JSON", R"({"Format":"Drawing","Version":1})", "no document"},
        {"newer format", replace(R"("Version":4)", R"("Version":5)"), "newer version"},
        {"newer class", replace(std::string(NoteUid) + R"(","Version":)", std::string(NoteUid) + R"(","Version":9)"), "class NoteElement was saved by a newer"},
        {"module missing", replace(NoteUid, "{00000000-0000-0000-0000-00000000000A}"), "needs the class NoteElement"},
        {"no end line", good.substr(0, lastLine), "not complete"},
        {"cut in a line", good.substr(0, lastLine - 10), "not complete"},
        {"cut after the head", good.substr(0, good.find('\n') + 1), "not complete"},
        {"changed letter", replace("two", "twi", true), "has changed"},
        {"changed letter in the end line", replace("Checksum", "Checksun", true), "has changed"},
        {"line lost", good.substr(0, good.rfind('\n', lastLine - 2) + 1) + good.substr(lastLine, good.find(',', lastLine) - lastLine) + "}", "has changed"},
        {"second id", replace(idOfTwo, R"("ElementId":)" + firstId), "a second element has the id "},
        {"line twice", good.substr(0, lastLine) + good.substr(good.rfind('\n', lastLine - 2) + 1), "a second element has the id "},
        {"two ids", replace(idOfTwo, idOfTwo + R"(,"ElementId":)" + firstId), "has a second id"},
        {"negative id", replace(idOfTwo, R"("ElementId":-5)"), "no valid id"},
        {"id beyond the next", replace(idOfTwo, R"("ElementId":99999)"), "no valid id"},
        {"bad value", replace("\"two\"", "two"), "damaged in line"},
        {"no settings", good.substr(0, settings) + good.substr(good.find('\n', settings) + 1), "settings are missing"},
    };
    // Saving and making documents above has been recorded, and the check below wants to see no
    // event at all.
    m_Events.clear();
    const size_t openDocuments = m_Manager.GetDocuments().size();
    for (const auto& damaged : cases)
    {
        Write("damaged", damaged.Text);
        EXPECT_FALSE(Open("damaged")) << damaged.Name;
        EXPECT_NE(GetError().find(damaged.Error), std::string::npos) << damaged.Name << ": " << GetError();
    }
    EXPECT_FALSE(Open("missing"));
    EXPECT_FALSE(Open("."));
    EXPECT_NE(GetError().find("directory"), std::string::npos) << GetError();
    // A refused file leaves no half-read document behind in the manager, and nobody is told of
    // one.
    EXPECT_EQ(m_Manager.GetDocuments().size(), openDocuments);
    EXPECT_TRUE(m_Events.empty());
    EXPECT_TRUE(Open("good"));
    // A successful opening clears the error of the failed ones before it.
    EXPECT_TRUE(m_Manager.GetLastError().empty());
}

TEST_F(DocumentFileTest, StoresWhatWasNotRegeneratedYetAndNothingThatMayBeTakenBack)
{
    FamilyDefinition valve;
    valve.CreateShape = [](const IInstance&) {
        auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->AddChild(IGraphicsLine::Create(Vector3d(), Vector3d(1, 0, 0)));
        return shape;
    };
    // Families are registered for the whole program; a document then loads one by name.
    FamilyLibrary::Register(L"valve", std::move(valve));
    IDocument* const document = m_Manager.NewDocument(false);
    const IFamily* const valves = FamilyLibrary::Load(document, L"valve");
    const ElementId id = valves->GetInstanceTypes().at(0)->CreateInstance(L"V1", true, OrdinaryElement, true)->GetElementId();
    // Nothing was committed, so the shape of the instance is still to be made. The opened document
    // has to have it nevertheless.
    ASSERT_TRUE(Save(document, "a")) << GetError(); // as an upgraded document may be, without any transaction
    const IDocument* const opened = Open("a");
    ASSERT_TRUE(opened) << GetError();
    EXPECT_TRUE(opened->GetElement(id)->GetElementModelShape()->GetGraphicsElementShape());

    // While a transaction is open its changes may still be rolled back, so saving is refused until
    // it ends.
    const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(document, L"", false);
    EXPECT_FALSE(Save(document, "a"));
    transaction->RollBack();
    EXPECT_TRUE(Save(document, "a"));
}

TEST_F(DocumentFileTest, AFailedSaveLeavesTheOldFile)
{
    IDocument* const document = m_Manager.NewDocument(false);
    ASSERT_TRUE(Save(document, "a")) << GetError();
    // The save has to carry these permissions over to the new file, which is checked further down.
    std::filesystem::permissions(GetPath("a"), std::filesystem::perms(0660)); // shared with colleagues
    const std::string old = Read("a");
    NoteElement::Create(*document, std::wstring(100000, L'x'));

    // A full disk.
    std::signal(SIGXFSZ, SIG_IGN);
    // With the signal ignored, a write beyond the limit fails with an error instead of ending the
    // process.
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // Lowers the soft limit only. The hard limit stays as it is, because a process without
    // privileges couldn't raise it again. 20,000 bytes are too few for the note of 100,000
    // characters.
    const rlimit small{20000, limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_FALSE(Save(document, "a"));
    // The limit holds for the whole process, so it is lifted before anything else is written.
    setrlimit(RLIMIT_FSIZE, &limit);
    EXPECT_FALSE(m_Manager.GetLastError().empty());
    EXPECT_EQ(Read("a"), old);

    // The target is a directory with something in it, which a file can't replace.
    std::filesystem::create_directories(GetPath("folder/inside"));
    EXPECT_FALSE(Save(document, "folder"));
    EXPECT_FALSE(Save(document, "missing/a"));
    // The two entries are the file "a" and the directory "folder".
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(m_Folder), {}), 2) << "nothing unfinished is left";
    Write("a.0.tmp", "saved by a program that was ended");
    EXPECT_TRUE(Save(document, "a"));
    EXPECT_FALSE(std::filesystem::exists(GetPath("a.0.tmp")));
    EXPECT_EQ(std::filesystem::status(GetPath("a")).permissions(), std::filesystem::perms(0660));
    // 255 bytes is the usual limit for a file name, so a temporary name made by adding to this one
    // would be too long.
    EXPECT_TRUE(Save(document, std::string(255, 'a'))) << GetError();

    // Others may write to the folder, so the refusal below has to come from the read-only file and
    // not from the folder.
    std::filesystem::permissions(m_Folder, std::filesystem::perms(0777));
    std::filesystem::permissions(GetPath("a"), std::filesystem::perms(0444));
    // Permissions don't hold root back, so the test gives up its rights for a moment. For another
    // user the call fails and changes nothing, and the read-only file stops that user anyway.
    const bool wasRoot = seteuid(65534) == 0; // who may write everything
    EXPECT_FALSE(Save(document, "a"));
    // Root takes its rights back, which the clean-up of the folder may need.
    EXPECT_TRUE(!wasRoot || seteuid(0) == 0);
}
