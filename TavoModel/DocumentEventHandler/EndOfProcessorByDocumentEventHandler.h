// Equips every new or opened document with what runs at the end of its transactions, and takes it away when the document closes.
#pragma once

#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class EndOfProcessorByDocumentEventHandler final : public zund::IDocumentEventHandler
    {
    public:
        static EndOfProcessorByDocumentEventHandler* Get();
        void On(zund::IDocumentEventArgs* args) override;
    };
} // namespace tavo
