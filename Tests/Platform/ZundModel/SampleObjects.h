// Small persisted objects for tests of documents: a box with parents, and lids that know nothing of the element that holds them.
#pragma once

#include <functional>

#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IGenericElement.h"
#include "ZundModel/UserTransaction.h"

namespace sample
{
    // Its setter can announce a change only for the lid itself, so finding the element that holds
    // it is left to the document.
    class Lid : public zund::NdbObjectSchematic
    {
        ZUND_PERSISTED(sample::Lid, zund::NdbObjectSchematic, "4F0F4B0E-4E43-4B6B-9E26-0E0C4A6B1A01")
        ZUND_PROPERTY(double, Height, 1.0)

    public:
        double GetHeight() const { return m_Height; }
        void SetHeight(double height) { zund::AssignField(this, m_Height, height); }
    };

    // The content of a generic element, which owns the box and is known to it through
    // SetOwnerElement. Its fields are declared as properties and its setters go through
    // AssignField, with one deliberate exception for tests of undo.
    class Box : public zund::NdbObjectSchematic, public zund::IExternalObject
    {
        ZUND_PERSISTED(sample::Box, zund::NdbObjectSchematic, "4F0F4B0E-4E43-4B6B-9E26-0E0C4A6B1A02", zund::IExternalObject)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(double, Width, 1.0)
        ZUND_PROPERTY(ElementId, StrongParentId)
        ZUND_PROPERTY(ElementId, WeakParentId)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<sample::Lid>>, Lids)

    public:
        static zund::IElement* Create(zund::IDocument& document, const zund::ElementId& strongParentId = {}, const zund::ElementId& weakParentId = {},
                                      const zund::UniIdentity& category = {}, zund::ElementCreationOptions options = zund::OrdinaryElement)
        {
            auto box = std::make_unique<Box>();
            // Both parents are written straight into the fields before the element exists, so
            // ReportParents can already name them when the element is created.
            box->m_StrongParentId = strongParentId;
            box->m_WeakParentId = weakParentId;
            // The box passes to the element, and callers get the element back; Get leads from
            // there to the box.
            return zund::IGenericElement::Create(&document, std::move(box), GetClassId().GetGuid(), category, options);
        }
        // Meant for elements made by Create: the result of the inner cast is used without a check.
        static Box* Get(zund::IElement* element) { return zund::ObjectCast<Box>(zund::ObjectCast<zund::IGenericElement>(element)->GetExternalObject()); }

        double GetWidth() const { return m_Width; }
        void SetWidth(double width) { zund::AssignField(this, m_Width, width); }
        // Writes the field without an announcement. A test calls it after an announced change, to
        // see that undo records the final value and not the announced one.
        void SetWidthUnannounced(double width) { m_Width = width; }
        void SetWeakParentId(const zund::ElementId& id) { zund::AssignField(this, m_WeakParentId, id); }
        std::vector<zund::OwnerPtr<Lid>>& GetLids() { return m_Lids; }
        // Announces the change before handing out the list, so use this to add or remove lids.
        // GetLids is enough to read them or to reach a lid that announces its own changes.
        std::vector<zund::OwnerPtr<Lid>>& GetLidsForWrite() { return zund::FieldForWrite(this, m_Lids); }

        bool SetOwnerElement(zund::IElement* element) override
        {
            m_pOwnerElement = element;
            return true;
        }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override
        {
            // The hook is optional and runs before the id is cleared, so it can still see which
            // weak parent the box had.
            if (OnWeakParentDeletion)
                OnWeakParentDeletion(deletedIds);
            m_WeakParentId = {};
        }
        void ReportParents(zund::IElementParentReporter& reporter) const override
        {
            // Ids are reported as they are, including empty ones for a box without parents.
            reporter.ReportStrong(m_StrongParentId);
            reporter.ReportWeak(m_WeakParentId);
        }
        bool LastHostQuery() const override { return false; }

        std::function<void(const std::set<zund::ElementId>&)> OnWeakParentDeletion;
    };

    // Runs the action as one transaction.
    inline bool Change(zund::IDocument& document, const std::function<void()>& action, const std::wstring& name = L"Change")
    {
        const zund::OwnerPtr<zund::IUserTransaction> transaction = zund::IUserTransaction::Create(&document, name, false);
        // Without a transaction the action doesn't run at all, so false can mean that nothing was
        // tried or that the commit failed. If the action throws, the transaction is destroyed
        // without a commit.
        if (!transaction)
            return false;
        action();
        return transaction->Commit();
    }

    // Any event handler from a function.
    template <class THandler, class TArgs>
    class Handler final : public THandler
    {
    public:
        explicit Handler(std::function<void(TArgs&)> action) : m_Action(std::move(action)) {}
        void On(TArgs* args) override { m_Action(*args); }

    private:
        std::function<void(TArgs&)> m_Action;
    };
    using ElementsChangeHandler = Handler<zund::IElementsChangeEventHandler, zund::IElementsChangeEventArgs>;
    using TransactionHandler = Handler<zund::ITransactionEventHandler, zund::ITransactionEventArgs>;
    using UndoRedoHandler = Handler<zund::IUndoRedoEventHandler, zund::IUndoRedoEventArgs>;
    using DocumentHandler = Handler<zund::IDocumentEventHandler, zund::IDocumentEventArgs>;

    // Passed on by owning pointer, so a test that needs the id later has to read it first.
    class Processor final : public zund::IEndOfTransactionProcessor
    {
    public:
        explicit Processor(std::function<void(zund::IDocument&)> action) : m_Action(std::move(action)) {}
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument* document) override { m_Action(*document); }

    private:
        // Drawn once at construction, so GetId returns the same number for the whole life of the
        // processor.
        int64_t m_Id = GenerateId();
        std::function<void(zund::IDocument&)> m_Action;
    };
} // namespace sample
