// A new project document, with all that the module does for one.
#pragma once

#include "ZundModel/IDocument.h"

extern "C" void InitializeAddin();

class ProjectDocument
{
public:
    ProjectDocument() : m_pDocument(GetManager().NewDocument(false)) {}
    // Takes over an open document.
    explicit ProjectDocument(zund::IDocument* document) : m_pDocument(document) {}
    ~ProjectDocument() { GetManager().CloseDocument(m_pDocument); }
    ProjectDocument(const ProjectDocument&) = delete;
    ProjectDocument& operator=(const ProjectDocument&) = delete;

    zund::IDocument* operator->() const { return m_pDocument; }
    zund::IDocument& operator*() const { return *m_pDocument; }
    operator zund::IDocument*() const { return m_pDocument; }

    static zund::IDocumentManager& GetManager()
    {
        [[maybe_unused]] static const bool s_IsReady = (InitializeAddin(), true);
        return *zund::IDocumentManager::Get();
    }

private:
    zund::IDocument* m_pDocument;
};
