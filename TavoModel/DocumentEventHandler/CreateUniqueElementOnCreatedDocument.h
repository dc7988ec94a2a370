// Gives new documents the sizes that users start with, and the managers of which each document has one. Each kind knows its own.
#pragma once

#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class CreateUniqueElementOnCreatedDocument final : public zund::IDocumentEventHandler
    {
    public:
        static CreateUniqueElementOnCreatedDocument* Get();
        void On(zund::IDocumentEventArgs* args) override;

    private:
        void CreateGraphicsStyleManager(zund::IDocument* document);
        void CreateGraphicsElementShapeHolderManager(zund::IDocument* document);
        void CreateSpaceSeparationManager(zund::IDocument* document);
        void CreateUnitConverterManager(zund::IDocument* document);
        void CreateMepElementJoinManager(zund::IDocument* document);
    };
} // namespace tavo
