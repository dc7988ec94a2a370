// Where connectors, fittings and devices are once they have moved, while they still have their former places in the document.
#pragma once

#include <map>
#include <optional>

#include "TavoModelInterface/Neighbours/RefusalReason.h"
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

        // Where several elements were moved in ways that don't go together, or a curve can't follow: it has to keep its direction and a length that
        // curves may have. One that comes to point the other way is put in order by others, or the elbows and tees at its ends turn with it; they
        // need room, too.
        std::optional<RefusalReason> FindRefusal(bool arePutInOrderWhenReversed) const;
        static bool CanTurn(const IConnector& connector);

    private:
        bool IsTorn(const IConnector& connector) const;
        bool CanTurnRound(const IMepCurve& curve) const;

        ConnectorMoves m_ConnectorMoves;
        std::map<const zund::IElement*, zund::Vector3d> m_InstanceMoves; // they move as a whole
    };

    bool HasAllowedLength(double length);
} // namespace tavo
