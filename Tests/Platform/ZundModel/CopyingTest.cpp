/*
 * Tests what the copy operator does with an element and with the references it holds. Notes name
 * other notes in lists that say whether the target is copied along, kept or reset, and a test
 * component attached to a note can refuse copying or take part in pasting. The component and its
 * paste helper write their calls to a shared log, from which the last test reads the order of the
 * steps. The fixture opens a document in the global manager and closes it again.
 */
#include <gtest/gtest.h>

#include "Platform/ZundModel/NoteElement.h"
#include "ZundModel/IGenericElement.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using test::NoteElement;

namespace test
{
    // Filled by CopyPaste and its Helper, and emptied nowhere. The last test compares the whole
    // log, so a test that makes copies with this component before it would have to clear the log.
    static std::vector<std::string> s_Calls;

    // A component whose two flags are set per note: whether the note can be copied at all, and
    // whether it comes along when an element that refers to it is copied. The flags are persisted
    // properties, the owner is not.
    class CopyPaste : public NdbObjectSchematic, public IElementCopyPasteComponent
    {
        ZUND_PERSISTED(test::CopyPaste, zund::NdbObjectSchematic, "5C3E6B0A-74C8-4B7F-8E0B-0D0B4D3F1A03", zund::IElementCopyPasteComponent)
        ZUND_PROPERTY(bool, CanBeCopied, true)
        ZUND_PROPERTY(bool, IsTogether, true)

    public:
        class Helper : public IPasteHelper
        {
            bool TranslateAlongZDirection(const IPasteMoveContext& move) override
            {
                // The comma expression logs the call and then returns true. The distance is cut to
                // a whole number so that the log reads "raise 3000".
                return s_Calls.push_back("raise " + std::to_string(int(move.GetVerticalDistance()))), true;
            }
            bool TranslateInXYPlane(const IPasteMoveContext& move) override
            {
                return s_Calls.push_back("move " + std::to_string(int(move.GetXYOffset().GetX()))), true;
            }
        };

        CopyPaste() = default;
        CopyPaste(bool canBeCopied, bool isTogether) : m_CanBeCopied(canBeCopied), m_IsTogether(isTogether) {}
        bool SetOwnerElement(IElement* element) override { return m_pOwner = element, true; }
        const IElement* GetOwnerElement() const override { return m_pOwner; }
        IElement* GetOwnerElement() override { return m_pOwner; }
        OwnerPtr<IPasteHelper> GetPasteHelper() const override { return std::make_unique<Helper>(); }
        void UpdateAfterCopy(const ICopyContext&) override
        {
            // The test lets the source point to itself. In a finished copy that pointer leads to
            // the copy, so "too early" means that the call came while it still led to the source.
            auto* const note = static_cast<NoteElement*>(m_pOwner);
            s_Calls.push_back(note->GetNext() == note ? "after copy" : "too early");
        }
        void UpdateForWeakParentCopied(const IDocument*, const IElement*, const IElement*) const override {}
        bool ShouldBeCopiedTogether(const ICopyContext&) const override { return m_IsTogether; }
        bool IsStrongParentsNeedCopied() const override { return false; }
        // Writes the reason even when copying is allowed, so the caller has to pass a string.
        bool CanBeCopied(std::wstring* reason) const override { return *reason = L"fixed", m_CanBeCopied; }

    private:
        // Not owned; it points back to the element that holds this component.
        IElement* m_pOwner = nullptr;
    };
    ZUND_REGISTER_CLASS(CopyPaste)
} // namespace test

using namespace test;

namespace
{
    class CopyingTest : public testing::Test
    {
    protected:
        // The document belongs to the manager, so it is closed here rather than deleted.
        ~CopyingTest() override { IDocumentManager::Get()->CloseDocument(&m_Document); }
        NoteElement& Add(const wchar_t* text) { return *NoteElement::Create(m_Document, text); }
        NoteElement* Get(const ElementId& id) const { return ObjectCast<NoteElement>(m_Document.GetElement(id)); }

        IDocument& m_Document = *IDocumentManager::Get()->NewDocument(false);
        ICopyOperator& m_Operator = *ICopyOperator::Get();
    };
} // namespace

TEST_F(CopyingTest, CopiesReferToCopiesToTheSameElementsOrToNothing)
{
    NoteElement& source = Add(L"source");
    NoteElement& part = Add(L"part");
    NoteElement& shared = Add(L"shared");
    NoteElement& left = Add(L"left");
    NoteElement& unnamed = Add(L"unnamed");
    source.GetToCopy() = {part.GetElementId()};
    source.GetToKeep() = {shared.GetElementId()};
    source.GetToReset() = {left.GetElementId(), part.GetElementId()};
    // A pointer to itself has to become a pointer of the copy to the copy, not back to the source.
    source.GetNext() = &source;
    part.GetNext() = &source;
    part.GetToReset() = {source.GetElementId()}; // it is copied anyway
    // The three parts cover the three outcomes for an id: part is copied, left is to be reset, and
    // unnamed stands in none of the lists.
    source.AddPart().GetNoteId() = part.GetElementId();
    source.AddPart().GetNoteId() = left.GetElementId();
    source.AddPart().GetNoteId() = unnamed.GetElementId();
    source.GetBasicInformation()->SetName(L"name");

    std::map<ElementId, ElementId> announced;
    ICopyOperator::SetCopiedCallback([&](IDocument*, const std::map<ElementId, ElementId>& ids) { announced = ids; });
    const size_t before = m_Document.GetAllElements().size();
    NoteElement* const copy = ObjectCast<NoteElement>(m_Operator.CopyElement(&source));
    // The callback holds a reference to a local variable and is set for the whole operator, so it
    // must be gone before the test ends.
    ICopyOperator::SetCopiedCallback(nullptr);
    ASSERT_TRUE(copy && copy != &source);
    // Two more elements: the copies of source and part. The notes to keep or to reset are not
    // copied.
    EXPECT_EQ(m_Document.GetAllElements().size(), before + 2);
    ASSERT_EQ(announced.size(), 2u);
    EXPECT_EQ(announced[source.GetElementId()], copy->GetElementId());
    NoteElement* const partCopy = Get(announced[part.GetElementId()]);
    ASSERT_TRUE(partCopy);

    EXPECT_EQ(copy->GetToCopy(), std::set{partCopy->GetElementId()});
    EXPECT_EQ(copy->GetToKeep(), std::set{shared.GetElementId()});
    // left became the invalid id, but part has a copy, and being copied wins over being reset.
    EXPECT_EQ(copy->GetToReset(), (std::set{ElementId::InvalidID, partCopy->GetElementId()}));
    EXPECT_EQ(copy->GetNext(), copy);
    EXPECT_EQ(partCopy->GetNext(), copy);
    EXPECT_EQ(copy->GetParts()[0]->GetOwner(), copy);
    EXPECT_EQ(copy->GetParts()[0]->GetNoteId(), partCopy->GetElementId());
    // left is reset here too, although the part itself says nothing about it: the list of the note
    // decides for the ids in its parts.
    EXPECT_EQ(copy->GetParts()[1]->GetNoteId(), ElementId::InvalidID);
    EXPECT_EQ(copy->GetParts()[2]->GetNoteId(), unnamed.GetElementId());
    EXPECT_EQ(copy->GetBasicInformation()->GetName(), L"name");
    EXPECT_EQ(source.GetNext(), &source);
    EXPECT_EQ(source.GetParts()[1]->GetNoteId(), left.GetElementId());
}

TEST_F(CopyingTest, ComponentsDecideWhatIsCopied)
{
    NoteElement& source = Add(L"source");
    NoteElement& apart = Add(L"apart");
    NoteElement& refusing = Add(L"refusing");
    // This one may be copied, but not along with another element; the next one may not be copied
    // at all.
    apart.SetElementCopyPasteComponent(std::make_unique<CopyPaste>(true, false));
    refusing.SetElementCopyPasteComponent(std::make_unique<CopyPaste>(false, true));
    source.GetToCopy() = {apart.GetElementId(), refusing.GetElementId()};

    EXPECT_FALSE(m_Operator.CopyElement(&refusing));
    // One copy comes out of four ids: refusing can't be copied, the empty id names nothing, and
    // the second mention of source adds nothing.
    const auto copies = m_Operator.CopyElements(&m_Document, {source.GetElementId(), refusing.GetElementId(), ElementId(), source.GetElementId()});
    ASSERT_EQ(copies.size(), 1u);
    // Both references turn into the invalid id, and the set holds it once.
    EXPECT_EQ(Get(copies.begin()->second)->GetToCopy(), std::set{ElementId::InvalidID}) << "a copy doesn't share what belongs to its source";
}

TEST_F(CopyingTest, AnUndoRemovesCopies)
{
    NoteElement& source = Add(L"source");
    const UniIdentity identity(Guid{7, 7});
    ElementUtils::MakeElementUnique(&source, identity);
    // Begun after the source was made, so that the undo takes back the copy and leaves the source.
    OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(&m_Document, L"copy", true);
    const ElementId copyId = m_Operator.CopyElement(&source)->GetElementId();
    ASSERT_TRUE(transaction->Commit());
    // The identity stays with the source, since two elements can't share it.
    EXPECT_EQ(m_Document.GetUniqueElement(identity), &source);
    EXPECT_TRUE(Get(copyId));
    EXPECT_TRUE(UndoRedoUtils::Undo(&m_Document));
    EXPECT_FALSE(Get(copyId));
    EXPECT_EQ(m_Document.GetUniqueElement(identity), &source);
}

TEST_F(CopyingTest, PasteHelpersMoveTheirCopies)
{
    NoteElement& source = Add(L"source");
    source.GetNext() = &source;
    source.SetElementCopyPasteComponent(std::make_unique<CopyPaste>());
    // The offset is split: its height 3000 goes to the vertical move and its X of 5 to the move in
    // the plane, in this order and after the references are settled.
    ASSERT_EQ(m_Operator.CopyElements(&m_Document, {source.GetElementId()}, ElementId(), Vector3d(5, 0, 3000)).size(), 1u);
    EXPECT_EQ(s_Calls, (std::vector<std::string>{"after copy", "raise 3000", "move 5"}));
}
