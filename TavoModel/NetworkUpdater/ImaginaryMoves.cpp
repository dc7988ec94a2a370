/*
 * Answers questions about geometry after a move without touching the document: the former place is
 * read there, and the move is added from a map. The constructor derives the moves of whole
 * fittings and devices from those of their connectors. On the moved origins rest the directions of
 * straight curves, on these the test for a reversed curve, and CanTurnRound then tells whether
 * such a curve could stay as it is, with its fittings turned.
 */
#include "TavoModel/NetworkUpdater/ImaginaryMoves.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;

        // What isn't in the map hasn't moved, so a missing key gives zero and is no error.
        template <class Key>
        Vector3d FindMove(const std::map<Key, Vector3d>& moves, Key key)
        {
            const auto found = moves.find(key);
            return found == moves.end() ? Vector3d::Zero : found->second;
        }
    } // namespace

    ImaginaryMoves::ImaginaryMoves(const ConnectorMoves& moves) : m_ConnectorMoves(moves)
    {
        for (const auto& [connector, move] : m_ConnectorMoves)
        {
            const IElement* const element = connector->GetOwnerElement();
            // Curves are left out, since their two ends may move differently and no single move
            // would describe them. GetMove therefore gives zero for a curve.
            if (!Converter::ToMepInstance(element))
                continue;
            // The first connector met sets the move of the instance. Later ones are merely
            // compared with it, and a difference brings a warning but doesn't change the move.
            const auto [known, isNew] = m_InstanceMoves.try_emplace(element, move);
            if (!isNew && !Vector3dUtils::IsEqual(known->second, move, Eps))
                Warn(L"不是刚体变换?");
        }
    }

    Vector3d ImaginaryMoves::GetMove(const IElement* instance) const
    {
        return FindMove(m_InstanceMoves, instance);
    }

    Vector3d ImaginaryMoves::GetOrigin(const IConnector& connector) const
    {
        return connector.GetCoordinate().GetOrigin() + FindMove(m_ConnectorMoves, &connector);
    }

    Vector3d ImaginaryMoves::GetOrigin(const IMepInstance& instance) const
    {
        const IElement* const element = instance.GetOwnerElement();
        const IElementPosition* const pElementPosition = element ? element->GetElementPosition() : nullptr;
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        return pElementPosition->GetPointByIndex(0) + GetMove(element);
    }

    Vector3d ImaginaryMoves::GetZDirection(const IConnector& connector) const
    {
        const IMepCurve* const curve = Converter::ToMepCurve(connector.GetOwnerElement());
        if (!TavoMepCurveUtils::IsStraight(curve)) // the ends of a path look along its first and last piece
            return connector.GetCoordinate().GetZ();
        // The ends of a curve have the ids 0 and 1, so 1 - id is the opposite one. For a straight
        // curve the method may be asked about these two only.
        const IConnector* const pOtherConnector = ConnectorUtils::GetConnector(*curve, 1 - connector.GetConnectorId());
        if (!pOtherConnector)
            return Warn(L"pOtherConnector为空");
        // From the other end to this one, hence outwards. With end 0 at 0 and end 1 moved from 10
        // to -5, end 1 now looks towards -1 instead of +1, though its coordinate system in the
        // document still says +1.
        return (GetOrigin(connector) - GetOrigin(*pOtherConnector)).Normalize();
    }

    // Joined connectors face each other, unless the curve is reversed.
    bool ImaginaryMoves::IsReversed(const IMepCurve& curve) const
    {
        for (const int32_t id : {0, 1})
        {
            const IConnector* const end = ConnectorUtils::GetConnector(curve, id);
            const IConnector* const partner = ConnectorUtils::GetPartner(end, Joined::InNetwork);
            // Facing directions give -1, and a right angle 0; a positive value means that both
            // look the same way. One such end is enough.
            if (partner && GetZDirection(*end).Dot(GetZDirection(*partner)) > Eps)
                return true;
        }
        return false;
    }

    // An elbow, or a tee at its branch: at right angles it fits as well when the curve there points the other way. Where cable trays lead up or
    // down, they would then open to the wrong side.
    bool ImaginaryMoves::CanTurn(const IConnector& connector)
    {
        const IMepFitting* const fitting = Converter::ToMepFitting(connector.GetOwnerElement());
        const bool isBranch = FittingPartTypeUtils::IsTeeFitting(fitting) && connector.GetConnectorId() == 2;
        if (!isBranch && !FittingPartTypeUtils::IsElbowFitting(fitting))
            return false;
        // Compares an elbow's two ends with each other, and a tee's branch, which has id 2, with
        // connector 0 on its run.
        const IConnector* const other = fitting->GetConnectorManager()->GetConnectorById(connector.GetConnectorId() == 0 ? 1 : 0);
        const auto isSquare = [&](const Vector3d& direction) {
            // Close to a right angle the cosine is nearly the deviation in radians, so it can be
            // held against a tolerance for angles.
            return std::abs(connector.GetCoordinate().GetZ().Dot(direction)) < TavoConstants::TavoAngleRadianTolerance;
        };
        return other && isSquare(other->GetCoordinate().GetZ()) &&
               (connector.GetConnectorDomain() != ConnectorDomain::CableTray || isSquare(other->GetCoordinate().GetY()));
    }

    // Whether the fittings at the ends of a reversed curve turn with it, and leave room for it between them.
    bool ImaginaryMoves::CanTurnRound(const IMepCurve& curve) const
    {
        // Both ends are dereferenced unchecked, so the curve must have connectors 0 and 1.
        double room = Vector3dUtils::Distance(GetOrigin(*ConnectorUtils::GetConnector(curve, 0)), GetOrigin(*ConnectorUtils::GetConnector(curve, 1)));
        for (const int32_t id : {0, 1})
            if (const IConnector* const partner = ConnectorUtils::GetPartner(ConnectorUtils::GetConnector(curve, id), Joined::InNetwork))
            {
                if (!CanTurn(*partner))
                    return false;
                const IMepInstance& instance = *Converter::ToMepInstance(partner->GetOwnerElement());
                // Turning puts the joint on the other side of the fitting's centre, which takes
                // twice its distance from there. With ends 1000 apart and both joints 100 from
                // their centres, 1000 - 200 - 200 = 600 is left. An end without a partner takes
                // nothing.
                room -= 2 * Vector3dUtils::Distance(GetOrigin(*partner), GetOrigin(instance));
            }
        return TavoMepCurveUtils::HasAllowedLength(room);
    }
} // namespace tavo
