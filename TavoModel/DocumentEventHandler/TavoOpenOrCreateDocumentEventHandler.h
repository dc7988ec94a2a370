// Prepares how a document shows the product's parameters.
#pragma once

#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModelInterface/TavoUnitUtils.h"

namespace tavo
{
    // Has the parameter display set up for a document that is new or opened and that
    // GetNonFamilyDocument lets through. Other events change nothing, and one shared handler, made
    // at the first call of Get, serves them.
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
            zund::IDocument* const pDoc = GetNonFamilyDocument(args);
            if (pDoc && IsNewOrOpened(*args))
                TavoUnitUtils::InitializeParameterDisplay(pDoc);
        }
    };
} // namespace tavo
