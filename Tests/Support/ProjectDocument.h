// A new project document, with all that the module does for one.
#pragma once

#include <filesystem>

#include <unistd.h>

#include "ZundFoundation/Text.h"
#include "ZundModel/IDocument.h"

extern "C" void InitializeAddin();

class ProjectDocument
{
public:
    // Going through GetManager initializes the module before the first document is created.
    ProjectDocument() : m_pDocument(GetManager().NewDocument(false)) {}
    // Takes over an open document.
    explicit ProjectDocument(zund::IDocument* document) : m_pDocument(document) {}
    // Closes a document that was handed in as well, so whoever handed it over must not close it
    // again. Copies are deleted because two of them would close the same document.
    ~ProjectDocument() { GetManager().CloseDocument(m_pDocument); }
    ProjectDocument(const ProjectDocument&) = delete;
    ProjectDocument& operator=(const ProjectDocument&) = delete;

    zund::IDocument* operator->() const { return m_pDocument; }
    zund::IDocument& operator*() const { return *m_pDocument; }
    operator zund::IDocument*() const { return m_pDocument; }

    // What others find in the document once it is saved.
    static zund::IDocument* SaveAndOpen(zund::IDocument* document, bool asLink = false)
    {
        // The process id keeps test programs that run at the same time apart; calls within one
        // process use the same path again.
        const std::filesystem::path path = std::filesystem::temp_directory_path() / ("project" + std::to_string(getpid()));
        const bool isSaved = GetManager().SaveDocument(document, zund::FromUtf8(path.string()));
        // Null if saving failed. The caller has to close what is returned, for instance by giving
        // it to a ProjectDocument.
        zund::IDocument* const opened = isSaved ? GetManager().OpenDocument(zund::FromUtf8(path.string()), asLink) : nullptr;
        std::filesystem::remove(path);
        return opened;
    }

    static zund::IDocumentManager& GetManager()
    {
        // A local static is initialized once, so InitializeAddin runs on the first call only,
        // before the manager is fetched.
        [[maybe_unused]] static const bool s_IsReady = (InitializeAddin(), true);
        return *zund::IDocumentManager::Get();
    }

private:
    zund::IDocument* m_pDocument;
};
