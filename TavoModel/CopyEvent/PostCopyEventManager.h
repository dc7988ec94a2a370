// Announces copied elements to the handlers of the document into which they were copied, so that relations between the
// sources can be built among the copies.
#pragma once

#include "TavoModel/MepElement/DocumentEventRegistry.h"
#include "TavoModelInterface/IPostCopyEvent.h"

namespace tavo
{
    // Carries one copy operation to the handlers: the document and a map from the id of each
    // source to the id of its copy. The map is held by value, so the caller's own may change or go
    // while handlers run. The document is only pointed to and must outlive the arguments.
    class PostCopyEventArgs final : public zund::EventArgs<IPostCopyEventArgs>
    {
        ZUND_OBJECT(PostCopyEventArgs, IPostCopyEventArgs)
        PostCopyEventArgs(zund::IDocument* document, const std::map<zund::ElementId, zund::ElementId>& copies) : m_pDocument(document), m_Copies(copies) {}
        zund::IDocument* GetDocument() const override { return m_pDocument; }
        // The reference is valid only as long as these arguments.
        const std::map<zund::ElementId, zund::ElementId>& GetElementIdMap() const override { return m_Copies; }

    private:
        zund::IDocument* m_pDocument;
        std::map<zund::ElementId, zund::ElementId> m_Copies;
    };

    class PostCopyEvent final : public zund::Event<IPostCopyEventManager, IPostCopyEvent, IPostCopyEventHandler, PostCopyEventArgs>
    {
    public:
        using Event::Event;
        // Takes the interface and checks for the concrete arguments before it dispatches them.
        void Emit(IPostCopyEventArgs* args) override;
    };

    // Keeps one event per document, so copying in one document does not reach the handlers of
    // another. On fills the registry as documents are created or opened.
    class PostCopyEventManager final : public IPostCopyEventManager, public zund::IDocumentEventHandler
    {
        ZUND_OBJECT(PostCopyEventManager, IPostCopyEventManager)
        static PostCopyEventManager* Get();

        IPostCopyEvent* GetPostCopyEvent(const zund::IDocument* document) override { return m_Events.Find(document); }
        void RegisterPostCopyEvent(const zund::IDocument* document, zund::OwnerPtr<IPostCopyEvent> event) { m_Events.Register(document, std::move(event)); }
        void On(zund::IDocumentEventArgs* args) override;

    private:
        // Private, so that Get hands out the sole instance and all callers share one registry.
        PostCopyEventManager() = default;
        DocumentEventRegistry<IPostCopyEvent> m_Events{L"PostCopyEvent"};
    };
} // namespace tavo
