#pragma once

#include "ZundModel/IDocument.h"

namespace tavo
{
    // Family documents, and those that are no projects, get none of the module's per-document services.
    inline bool IsServedDocument(const zund::IDocument& document)
    {
        return !document.IsFamilyDocument() && document.IsProjectDocument();
    }
} // namespace tavo
