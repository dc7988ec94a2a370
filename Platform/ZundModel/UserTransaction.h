// Steps that the user can undo, what runs at their end, and what the user is told.
#pragma once

#include <string>
#include <vector>

#include "ZundModel/IDocument.h"

namespace zund
{
    class IUserTransaction : public IObject
    {
        ZUND_OBJECT(zund::IUserTransaction, IObject)
        static OwnerPtr<IUserTransaction> Create(IDocument* document, const std::wstring& name, bool flag); // null when one is open already
        virtual bool Commit() = 0;                                                                          // false when it was refused: then it is rolled back
        virtual void RollBack() = 0;                                                                        // destroying it without a commit does the same
    };

    class IEndOfTransactionProcessor : public IObject
    {
        ZUND_OBJECT(zund::IEndOfTransactionProcessor, IObject)
        static int64_t GenerateId();
        virtual int64_t GetId() const = 0;
        virtual void Process(IDocument* document) = 0;
    };

    // Type 3: what the user sees once, at the end of the transaction.
    class ITransactionError : public IObject
    {
        ZUND_OBJECT(zund::ITransactionError, IObject)
        static OwnerPtr<ITransactionError> CreateGeneralError(int type, const std::wstring& text);
        virtual int GetType() const = 0;
        virtual const std::wstring& GetText() const = 0;
    };

    class UserTransactionUtils
    {
    public:
        static bool AddEndOfProcessorAfterRegenerateAll(IDocument* document, OwnerPtr<IEndOfTransactionProcessor> processor, bool flag);
        static bool DeleteEndOfProcessor(IDocument* document, int64_t processorId);
        static void PostTransactionError(IDocument* document, OwnerPtr<ITransactionError> error);
        static void RefuseTransaction(IDocument* document, OwnerPtr<ITransactionError> error); // at its end it leaves nothing but what the user is told
        // The element as it was when the present transaction began, without a document. Null for one that is new or unchanged.
        static const IElement* GetFormerElement(const IDocument* document, const ElementId& id);

        static std::vector<IEndOfTransactionProcessor*> GetEndOfProcessors(const IDocument* document); // in the order in which they run

        // What left the module, for the host and for tests.
        static const std::vector<int64_t>& GetDeletedProcessorIds();                                            // in order, of all documents
        static const std::vector<OwnerPtr<ITransactionError>>& GetTransactionErrors(const IDocument* document); // shown to the user so far
    };

    struct UndoRedoEntityBrief
    {
        int32_t Id = 0;
        std::wstring Name;
    };
    class UndoRedoUtils
    {
    public:
        static std::vector<UndoRedoEntityBrief> GetUndoEntityBriefs(const IDocument* document); // newest first
        static bool ClearUndos(IDocument* document, int32_t id, std::wstring* message);         // drops that entry and the older ones
        static bool Undo(IDocument* document);
        static bool Redo(IDocument* document);
    };

    class UserTransactionGroupUtils
    {
    public:
        static bool IsInActive(const IDocument* document, int32_t& id, std::wstring& name);
        static void SetIsInActive(bool isInActive); // for tests
    };

    struct Notification
    {
        int Type = 0;
        std::wstring Text;
        std::vector<std::wstring> Items;
    };
    class NotificationUtils
    {
    public:
        static void PostNotification(int type, const std::wstring& text, const std::vector<std::wstring>& items = {});
        static const std::vector<Notification>& GetNotifications();
        static void ClearNotifications();
    };

    // Records which elements of a document change.
    class IElementsChangeObserver : public IObject
    {
        ZUND_OBJECT(zund::IElementsChangeObserver, IObject)
        static OwnerPtr<IElementsChangeObserver> Create();
        virtual void StartObserve(IDocument* document) = 0;
        virtual void StopObserve() = 0;
        virtual void CollectChangedElementIds(std::vector<ElementId>* created, std::vector<ElementId>* deleted, std::vector<ElementId>* changed) const = 0;
        virtual void ClearChangedElementIds() = 0;
    };

    class IElementRelationships
    {
    public:
        static IElementRelationships* GetElementRelationshipsFW(IDocument* document);
        std::set<ElementId> GetRelatedElementIds(const ElementId& id) const;
        explicit IElementRelationships(IDocument* document) : m_pDocument(document) {}

    private:
        IDocument* m_pDocument;
    };
} // namespace zund
