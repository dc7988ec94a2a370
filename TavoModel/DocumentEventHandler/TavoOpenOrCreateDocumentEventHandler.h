// Prepares how a document shows the product's parameters.
#pragma once

#include "TavoModelInterface/TavoUnitUtils.h"
#include "ZundModel/IDocument.h"

namespace tavo
{
    class TavoOpenOrCreateDocumentEventHandler final : public zund::IDocumentEventHandler
    {
    public:
        static TavoOpenOrCreateDocumentEventHandler* Get()
        {
            static TavoOpenOrCreateDocumentEventHandler handler;
            return &handler;
        }

        void On(zund::IDocumentEventArgs* args) override
        {
            if (!args)
                return;
            zund::IDocument* const pDoc = args->GetDocument();
            if (!pDoc)
                return void(zund::Warn(L"pDoc为空"));
            if (!pDoc->IsFamilyDocument() && (args->GetEventKind() == 0 || args->GetEventKind() == 1))
                TavoUnitUtils::InitializeParameterDisplay(pDoc);
        }
    };
} // namespace tavo
