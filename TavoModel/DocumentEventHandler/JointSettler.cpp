/*
 * Moves the ends of straight curves onto the curves they are joined to and regenerates the
 * elements, round after round, until their connectors stand still, no inexact joint is left or the
 * rounds run out. Settle drives this: each round picks the elements to work on, notes the origins
 * of their connectors, lets ends be shifted, regenerates and compares the origins again. Nothing
 * is stored between calls; what one round hands to the next is the geometry of the elements
 * themselves.
 */
#include "TavoModel/DocumentEventHandler/JointSettler.h"

#include <algorithm>

#include "TavoModel/Connector/Connector.h"
#include "TavoModel/DocumentEventHandler/JointCheck.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/Neighbours/FollowingMoves.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double GreatestSettledAngle = 1e-9; // radians
        constexpr int MostRounds = 60;                // the shorter the curves between large fittings, the more it takes them to come to rest

        std::vector<Vector3d> GetPlaces(const std::vector<IElement*>& elements)
        {
            // Holds one entry for each connector, in the order of the elements, so that lists
            // taken before and after a round can be compared place by place. A null connector gets
            // a default vector, which keeps the entries behind it aligned.
            std::vector<Vector3d> places;
            for (const IElement* const element : elements)
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                    places.push_back(connector ? connector->GetCoordinate().GetOrigin() : Vector3d());
            return places;
        }

        // A wire that was dragged a little way off its lamp goes back to it.
        bool IsAtRest(const IConnector* connector)
        {
            const IConnector* const partner = connector ? connector->GetConnectedConnector() : nullptr;
            // For the end of a wire only the position counts. If its angle were measured as below,
            // a wire that meets its partner at a slant would count as unsettled.
            if (partner && connector->GetConnectorType() == ConnectorType::End && TavoAndZundElementConverter::ToWire(connector->GetOwnerElement()))
                return Vector3dUtils::IsEqual(connector->GetCoordinate().GetOrigin(), ConnectorUtils::GetConnectedCoordinate(*connector).GetOrigin(),
                                              Constants::DOUBLE_EPS);
            return Connector::IsExactWithin(connector, Constants::DOUBLE_EPS, GreatestSettledAngle);
        }

        // Where joints are exact, regenerating them again moves nothing.
        std::vector<IElement*> GetUnsettled(const std::vector<IElement*>& elements)
        {
            std::vector<IElement*> unsettled;
            std::ranges::copy_if(elements, std::back_inserter(unsettled), [](const IElement* element) {
                // all_of holds for an empty list, so an element without connectors counts as
                // settled.
                return !std::ranges::all_of(ConnectorUtils::GetAllConnectors(element), IsAtRest);
            });
            return unsettled;
        }

        // Others made room for it then, perhaps after they were drawn.
        bool WasMadeRoomFor(const IElement* element)
        {
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(element), [](const IConnector* connector) {
                return connector && ConnectorUtils::IsJoinedDirectly(*connector) && JointCheck::HasNewSize(*connector);
            });
        }

        // Transitions have come by now where they can. Of two curves that are joined without a fitting, one comes to the other; to a linked one only
        // when they are joined, and no further than one can't see.
        void PutEndsOntoCurves(const IElement& element)
        {
            auto* const curve = const_cast<IMepCurve*>(TavoAndZundElementConverter::ToMepCurve(&element));
            if (!TavoMepCurveUtils::IsStraight(curve))
                return;
            for (const int32_t id : {0, 1})
            {
                const IConnector* const connector = std::as_const(*curve).GetConnectorManager()->GetConnectorById(id);
                const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::Anywhere);
                // An angle limit of pi lets any direction pass, so only a gap in position gets an
                // end moved. Ends at fittings and other partners that are no curves are left to
                // the regeneration.
                if (!partner || !TavoAndZundElementConverter::ToMepCurve(partner->GetOwnerElement()) ||
                    Connector::IsExactWithin(connector, Constants::DOUBLE_EPS, Constants::MATH_PI) || !JointCheck::IsValidConnector(connector))
                    continue;
                const Vector3d place = ConnectorUtils::GetConnectedCoordinate(*connector).GetOrigin();
                const std::optional<ConnectorUtils::Anchor> anchor = ConnectorUtils::GetAnchor(*connector);
                // Without an anchor the end may move any distance. With one it moves only if the
                // anchor is new and the gap is no larger than MaxUnseenOffset.
                if (anchor && (!anchor->IsNew || Vector3dUtils::Distance(place, connector->GetCoordinate().GetOrigin()) > TavoConstants::MaxUnseenOffset))
                    continue;
                id == 0 ? curve->SetStartPoint(place) : curve->SetEndPoint(place);
            }
        }
    } // namespace

    void JointSettler::Settle(const IDocument& document, const std::vector<IElement*>& elements)
    {
        // Asked once, before any round moves something. If it holds, each round takes all
        // elements, even those whose joints are exact, and only standstill or the limit of rounds
        // ends the loop.
        const bool isRoomMade = std::ranges::any_of(elements, WasMadeRoomFor);
        for (int round = 0; round < MostRounds; ++round)
        {
            const std::vector<IElement*> open = isRoomMade ? elements : GetUnsettled(elements);
            if (open.empty())
                return;
            std::vector<ElementId> ids;
            for (const IElement* const element : open)
                ids.push_back(element->GetElementId());
            // Has to come before the ends are shifted, so that those shifts count as movement too
            // and not just what the regeneration does.
            const std::vector<Vector3d> places = GetPlaces(open);
            for (const IElement* const element : open)
                PutEndsOntoCurves(*element);
            document.GetRegenerator()->RegenerateElements(ids);
            // Lists of different length are unequal, so a connector gained or lost also leads to
            // another round. Standstill ends the work even if a joint is still inexact, such as
            // one whose anchor forbids the move.
            if (std::ranges::equal(places, GetPlaces(open),
                                   [](const Vector3d& a, const Vector3d& b) { return Vector3dUtils::IsEqual(a, b, Constants::DOUBLE_EPS); }))
                return;
        }
    }
} // namespace tavo
