// An open document: its elements, and the services and events that belong to it.
#pragma once

#include <map>
#include <set>

#include "ZundModel/DocumentEvents.h"
#include "ZundModel/IElement.h"

namespace zund
{
    class DocumentSettings;
    class IGraphicsStyleManager;

    using RuntimeId = int32_t; // the number of an open document, never given twice in a process

    class DocUtil
    {
    public:
        static constexpr int64_t FirstTransientId = int64_t(1) << 60;
        static bool IsTransientElementId(const ElementId& id) { return id.GetValue() >= FirstTransientId; }
    };

    class IDocument
    {
    public:
        enum class EnKind
        {
            Project,
            LinkedProject,
            Family
        };

        explicit IDocument(EnKind kind = EnKind::Project);
        ~IDocument();
        IDocument(const IDocument&) = delete;
        IDocument& operator=(const IDocument&) = delete;

        RuntimeId GetRuntimeId() const;
        bool IsFamilyDocument() const;
        bool IsProjectDocument() const;
        bool IsLinkedDocument() const;

        IElement* GetElement(const ElementId& id) const; // null for unknown, deleted and invalid ids
        std::vector<IElement*> GetElementsByCategory(const UniIdentity& category) const;
        std::vector<IElement*> GetAllElements() const; // in order of creation
        std::vector<IElement*> GetAuxiliaryElements() const;
        IElement* GetUniqueElement(const UniIdentity& identity) const;
        bool DeleteElement(const ElementId& id, bool flag = false);
        bool DeleteElements(const std::vector<ElementId>& ids, bool flag = false);

        IRegenerator* GetRegenerator() const;
        IGraphicsStyleManager* GetGraphicsStyleManager() const;
        ITransactionEvent* GetTransactionEvent() const;
        IUndoRedoEvent* GetUndoRedoEvent() const;
        ISpecificDbElementEvent* GetSpecificDbElementEvent() const;
        IElementModelShapeChangeEvent* GetElementModelShapeChangeEvent() const;
        bool AddElementsChangeEventHandler(int32_t changeKind, IElementsChangeEventHandler* handler);
        bool RemoveElementsChangeEventHandler(int32_t changeKind, IElementsChangeEventHandler* handler);

        // For the platform's own classes.
        IElement* AddElement(OwnerPtr<IElement> element, ElementCreationOptions options); // gives it its id and attaches it; never null
        void AnnounceChange(IElement& element);                                           // before it changes
        void OnCategoryChanged(IElement& element);                                        // keeps the look-up by category
        bool MakeElementUnique(IElement& element, const UniIdentity& identity);
        void RaiseModelShapeChange(const ElementId& id);
        void RaiseNewModelView(const ElementId& id);
        std::vector<IElement*> GetElementsOfType(const ElementId& typeId) const; // those whose type it is
        std::set<ElementId> GetRelatedElementIds(const ElementId& id) const;     // those that refer to it: parents reported, graphics
        DocumentSettings& GetSettings() const;

    private:
        friend class DocumentAccess; // transactions, undo, files: DocumentState.h
        struct State;
        std::unique_ptr<State> m_State;
    };

    class IDocumentManager
    {
    public:
        static IDocumentManager* Get();
        static void Set(IDocumentManager* manager); // for tests; null: Get answers null

        IDocumentManager();
        virtual ~IDocumentManager();
        virtual IDocumentEvent* GetDocumentEvent();
        IDocument* NewDocument(bool isFamily);
        IDocument* OpenDocument(const std::wstring& path, bool asLink);   // null when the file can't be read: GetLastError says why
        bool SaveDocument(IDocument* document, const std::wstring& path); // false, the old file as it was: likewise
        void CloseDocument(IDocument* document);
        std::vector<IDocument*> GetDocuments() const; // the current one, made or opened last, first
        const std::wstring& GetLastError() const;

    private:
        struct State;
        std::unique_ptr<State> m_State;
    };
} // namespace zund
