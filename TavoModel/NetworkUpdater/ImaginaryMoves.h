// Where connectors, fittings and devices are once they have moved, while they still have their former places in the document.
#pragma once

#include <map>

#include "ZundMath/Vector.h"

namespace zund
{
    class IElement;
}

namespace tavo
{
    class IConnector;
    class IMepCurve;
    class IMepInstance;

    using ConnectorMoves = std::map<const IConnector*, zund::Vector3d>;

    class ImaginaryMoves
    {
    public:
        ImaginaryMoves() = default;
        explicit ImaginaryMoves(const ConnectorMoves& moves);

        bool IsEmpty() const { return m_ConnectorMoves.empty(); }
        zund::Vector3d GetMove(const zund::IElement* instance) const;
        zund::Vector3d GetOrigin(const IConnector& connector) const;
        zund::Vector3d GetOrigin(const IMepInstance& instance) const;
        zund::Vector3d GetZDirection(const IConnector& connector) const; // outwards
        bool IsReversed(const IMepCurve& curve) const;                   // it points through what it is joined to

        // Whether a curve may come to point the other way: the elbows and tees at its ends turn with it, and have room.
        bool CanTurnRound(const IMepCurve& curve) const;
        static bool CanTurn(const IConnector& connector);

    private:
        ConnectorMoves m_ConnectorMoves;
        std::map<const zund::IElement*, zund::Vector3d> m_InstanceMoves; // they move as a whole
    };
} // namespace tavo
