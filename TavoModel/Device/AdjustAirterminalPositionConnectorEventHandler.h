// An air terminal sits on its duct's face while it is connected to the duct's side, and stands at a point of its own
// otherwise. It keeps its place in the world when it changes from one to the other.
#pragma once

#include "TavoModelInterface/IConnectorEvent.h"
#include "TavoModelInterface/IPostCopyEvent.h"

namespace tavo
{
    // Give the terminal such a position on the plane, at the same place in the world.
    void PutAirTerminalOnDuct(zund::IElement& terminal, const zund::ElementId& planeId, const zund::Coordinate3d& place);
    void PutAirTerminalAtPoint(zund::IElement& terminal, const zund::ElementId& planeId, const zund::Coordinate3d& place);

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
