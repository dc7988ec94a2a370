#pragma once

#include "ZundModel/IDocument.h"

namespace tavo
{
    // Family documents, and those that are no projects, get none of the module's per-document services.
    inline bool IsServedDocument(const zund::IDocument& document)
    {
        return !document.IsFamilyDocument() && document.IsProjectDocument();
    }

    // The document is there from now on.
    inline bool IsNewOrOpened(const zund::IDocumentEventArgs& args)
    {
        return args.GetEventKind() == zund::IDocumentEventArgs::New || args.GetEventKind() == zund::IDocumentEventArgs::Opened;
    }

    // The document of an event; null for a family.
    inline zund::IDocument* GetNonFamilyDocument(const zund::IDocumentEventArgs* args)
    {
        if (!args)
            return nullptr;
        zund::IDocument* const pDoc = args->GetDocument();
        if (!pDoc)
            return zund::Warn(L"pDoc为空");
        return pDoc->IsFamilyDocument() ? nullptr : pDoc;
    }

    // Likewise; null for one that is not served.
    inline zund::IDocument* GetServedDocument(const zund::IDocumentEventArgs* args)
    {
        zund::IDocument* const pDoc = GetNonFamilyDocument(args);
        return pDoc && IsServedDocument(*pDoc) ? pDoc : nullptr;
    }
} // namespace tavo
