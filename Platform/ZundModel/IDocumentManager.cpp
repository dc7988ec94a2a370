// The documents of the process, and the event by which all of them are heard.
#include <algorithm>

#include "ZundModel/DocumentState.h"

namespace zund
{
    namespace
    {
        // Answers a reference to the pointer itself, so that Set can replace it. The first manager
        // is made on the first call, even if that call comes from Set.
        IDocumentManager*& GetManager()
        {
            static IDocumentManager* manager = new IDocumentManager();
            return manager;
        }
    } // namespace

    IDocumentManager* IDocumentManager::Get()
    {
        return GetManager();
    }

    void IDocumentManager::Set(IDocumentManager* manager)
    {
        // Neither deletes the former manager nor takes over the new one: both remain the caller's
        // concern.
        GetManager() = manager;
    }

    IDocumentManager::IDocumentManager() : m_State(std::make_unique<State>()) {}

    IDocumentManager::~IDocumentManager() = default;

    IDocumentEvent* IDocumentManager::GetDocumentEvent()
    {
        return &m_State->DocumentEvent;
    }

    IDocument* IDocumentManager::State::Add(OwnerPtr<IDocument> document)
    {
        // Added at the end, which GetDocuments relies on to list the newest first. The list owns
        // the document, callers get a bare pointer.
        Documents.push_back(std::move(document));
        return Documents.back().get();
    }

    void IDocumentManager::State::Raise(IDocument* document, int kind)
    {
        DocumentEventArgs args(document, kind);
        DocumentEvent.Dispatch(&args);
    }

    IDocument* IDocumentManager::NewDocument(bool isFamily)
    {
        IDocument* const document = m_State->Add(std::make_unique<IDocument>(isFamily ? IDocument::EnKind::Family : IDocument::EnKind::Project));
        // Prepared before the event, so handlers of New meet a finished document.
        PrepareNewDocument(*document);
        m_State->Raise(document, IDocumentEventArgs::New);
        return document;
    }

    void IDocumentManager::CloseDocument(IDocument* document)
    {
        const auto find = [&] {
            return std::find_if(m_State->Documents.begin(), m_State->Documents.end(), [&](const auto& open) { return open.get() == document; });
        };
        // Only addresses are compared, so a pointer to a document closed earlier is ignored
        // without being read.
        if (!document || find() == m_State->Documents.end())
            return;
        // Both events come while the document is still open and listed, so handlers can still read
        // it.
        m_State->Raise(document, IDocumentEventArgs::Closing);
        m_State->Raise(document, IDocumentEventArgs::ClosingLast);
        const auto position = find(); // handlers may have opened and closed others
        if (position == m_State->Documents.end())
            return;
        // Taken out of the list before it is destroyed at the end of this method, so nothing that
        // runs during its destruction finds it among the open documents.
        const OwnerPtr<IDocument> closed = std::move(*position);
        m_State->Documents.erase(position);
    }

    std::vector<IDocument*> IDocumentManager::GetDocuments() const
    {
        std::vector<IDocument*> documents;
        for (auto document = m_State->Documents.rbegin(); document != m_State->Documents.rend(); ++document)
            documents.push_back(document->get());
        return documents;
    }

    const std::wstring& IDocumentManager::GetLastError() const
    {
        return m_State->LastError;
    }
} // namespace zund
