// An air terminal sits on its duct's face while it is connected to the duct's side, and stands at a point of its own
// otherwise. It keeps its place in the world when it changes from one to the other.
#pragma once

#include "TavoModelInterface/IConnectorEvent.h"
#include "TavoModelInterface/IPostCopyEvent.h"

namespace tavo
{
    class AdjustAirterminalPositionConnectorEventHandler final : public IConnectorEventHandler
    {
    public:
        static AdjustAirterminalPositionConnectorEventHandler* Get();
        void On(IConnectorEventArgs* args) override;

    private:
        AdjustAirterminalPositionConnectorEventHandler() = default;
    };

    // A terminal that was copied without its duct.
    class AdjustAirterminalPositionPostCopyEventHandler final : public IPostCopyEventHandler
    {
    public:
        static AdjustAirterminalPositionPostCopyEventHandler* Get();
        void On(const IPostCopyEventArgs* args) override;

    private:
        AdjustAirterminalPositionPostCopyEventHandler() = default;
    };
} // namespace tavo
