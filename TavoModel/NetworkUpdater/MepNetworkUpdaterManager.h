// Gives every project document its network updater while it is open.
#pragma once

#include "TavoModel/NetworkUpdater/MepNetworkUpdater.h"

namespace tavo
{
    class MepNetworkUpdaterManager final : public zund::IDocumentEventHandler
    {
    public:
        static MepNetworkUpdaterManager* Get();
        static MepNetworkUpdater* GetNetworkUpdater(const zund::IDocument* document);
        // Before an element's curve gives way to another one, both in the coordinates of the frame.
        static void OnCurveChange(const zund::IElement* element, const zund::ICurve3d& curve, const zund::Coordinate3d& frame);
        void On(zund::IDocumentEventArgs* args) override;
    };
} // namespace tavo
