// Gives new documents the sizes that users start with, and the managers of which each document has one. Each kind knows its own. What
// an opened document lacks of these, it gets, too.
#pragma once

#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class CreateUniqueElementOnCreatedDocument final : public zund::IDocumentEventHandler
    {
    public:
        static CreateUniqueElementOnCreatedDocument* Get();
        void On(zund::IDocumentEventArgs* args) override;
    };
} // namespace tavo
