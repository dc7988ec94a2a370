// Copies of distribution boards that are copied with the wire between them feed each other as the boards do.
#pragma once

#include "TavoModelInterface/IPostCopyEvent.h"
#include "ZundModel/IDocument.h"

namespace tavo
{
    class AdjustDistributionBoardRelationshipsPostCopyEventHandler final : public IPostCopyEventHandler, public zund::IDocumentEventHandler
    {
        ZUND_OBJECT(AdjustDistributionBoardRelationshipsPostCopyEventHandler, IPostCopyEventHandler)
        static AdjustDistributionBoardRelationshipsPostCopyEventHandler* Get();
        void On(const IPostCopyEventArgs* args) override;
        void On(zund::IDocumentEventArgs* args) override; // joins the document's event while it is open

    private:
        AdjustDistributionBoardRelationshipsPostCopyEventHandler() = default;
    };
} // namespace tavo
