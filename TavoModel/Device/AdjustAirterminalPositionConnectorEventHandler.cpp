/*
 * Switches an air terminal between two kinds of position: on the curve of a duct while it is
 * attached along it, and at a free point otherwise. The connector handler reacts to connecting and
 * disconnecting, the copy handler to copies that arrive without their duct. Both read a world
 * place first and then replace position and transformation component together, since the two have
 * to fit each other. The terminal thus changes what it depends on while it keeps its place.
 */
#include "TavoModel/Device/AdjustAirterminalPositionConnectorEventHandler.h"

#include <algorithm>

#include "TavoModel/Device/AirTerminalTransformation.h"
#include "TavoModel/Device/MepDeviceComponents.h"
#include "TavoModel/ElementPosition/AirTerminalPositionGeometry.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoMathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The terminal of a connected pair with the connector on the opposite side. Both stay null
        // if neither element is a terminal.
        struct ConnectedTerminal
        {
            IElement* Terminal = nullptr;
            const IConnector* Other = nullptr;
        };

        ConnectedTerminal FindTerminal(IConnector& first, IConnector& second)
        {
            IElement* const pElement1 = first.GetOwnerElement();
            if (!pElement1)
                return Warn(L"pElement1为空");
            IElement* const pElement2 = second.GetOwnerElement();
            if (!pElement2)
                return Warn(L"pElement2为空");
            const auto isTerminal = [](const IElement& element) {
                return element.GetBasicInformation()->GetCategoryUid().GetGuid() == TavoCategoryUniIdentities::BICU_HVAC_AIR_TERMINAL.GetGuid();
            };
            // If both elements are terminals, the first one wins and only that one is handled.
            if (isTerminal(*pElement1))
                return {pElement1, &second};
            if (isTerminal(*pElement2))
                return {pElement2, &first};
            return {};
        }

        bool IsBeingDeleted(const IElement& element)
        {
            // Covers the whole current user transaction, so an element deleted by an earlier step
            // of the same command counts, too.
            std::vector<ElementId> deletedIds;
            TavoElementUtils::GetChangedElementIdsInCurrentUserTransaction(element.GetDocument(), nullptr, &deletedIds, nullptr);
            return std::ranges::find(deletedIds, element.GetElementId()) != deletedIds.end();
        }

        // None where the level was deleted or goes, too: the terminal would drop by its height.
        ElementId GetRemainingPlaneId(const IElement& terminal)
        {
            const ElementId id = IElementPosition::GetAssociatedPlaneId(&terminal);
            const IElement* const plane = std::as_const(*terminal.GetDocument()).GetElement(id);
            return plane && !IsBeingDeleted(*plane) ? id : ElementId();
        }
    } // namespace

    // The position is created with a default coordinate, which is only a placeholder. The
    // adjustment comes last because it has to work on the new position and transformation
    // component.
    void PutAirTerminalOnDuct(IElement& terminal, const ElementId& planeId, const Coordinate3d& place)
    {
        MepElementPositionUtils::CreateCoordinateOnCurve3dOnPositionSingleAssociatedPlanePosition(&terminal, planeId, Coordinate3d());
        terminal.SetElementTransformationComponent(std::make_unique<AirTerminalTransformationComponent>());
        TavoMathUtils::AdjustElementToCoordinate(&terminal, place, false);
    }

    // Without a move that its neighbours would follow.
    void PutAirTerminalAtPoint(IElement& terminal, const ElementId& planeId, const Coordinate3d& place)
    {
        MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(&terminal, planeId, Coordinate3d());
        terminal.SetElementTransformationComponent(std::make_unique<MepDeviceTransformationComponent>());
        // Fetched only now, since the call above has given the terminal a new position.
        IElementPosition& position = *terminal.GetElementPosition();
        Coordinate3d frame = place;
        // Turns the world place into one relative to the base of the position. With unturned axes
        // and a base at height 3000, a place at height 5800 becomes 2800.
        frame.Transform(position.GetBaseCoordinate3d().GetLocalMatrix());
        if (auto* const point = ObjectCast<IMepPositionPoint3d>(position.GetPositionGeometry()))
            point->SetBaseCoordinate3d(frame);
    }

    AdjustAirterminalPositionConnectorEventHandler* AdjustAirterminalPositionConnectorEventHandler::Get()
    {
        static AdjustAirterminalPositionConnectorEventHandler handler;
        return &handler;
    }

    void AdjustAirterminalPositionConnectorEventHandler::On(IConnectorEventArgs* args)
    {
        if (!args || !args->GetFirstConnector() || !args->GetSecondConnector())
            return;
        // Disconnecting is handled before it happens, while the terminal can still be placed by
        // way of its duct.
        const bool isConnected = args->GetEventType() == IConnectorEventArgs::AfterConnect;
        if (!isConnected && args->GetEventType() != IConnectorEventArgs::BeforeDisconnect)
            return;
        const auto [terminal, other] = FindTerminal(*args->GetFirstConnector(), *args->GetSecondConnector());
        if (!terminal)
            return;
        if (!terminal->GetDocument())
            return void(Warn(L"pDoc为空"));
        // Those of earlier versions have a place on their duct also at its end.
        const bool changesPlace = isConnected ? other->GetConnectorType() == ConnectorType::Curve : ConnectorUtils::IsAirTerminalOnDuct(*terminal);
        // A terminal joined to the end of a curve keeps its position when connecting, as only a
        // connector of type Curve counts. One that is being deleted is left alone, since a new
        // position would be wasted on it.
        if (!changesPlace || IsBeingDeleted(*terminal))
            return;
        const IElementPosition* const pElementPosition = terminal->GetElementPosition();
        if (!pElementPosition)
            return void(Warn(L"pElementPosition为空"));
        // A copy taken before the switch, so it stays valid when the old position is replaced.
        const std::vector<Coordinate3d> worldCoordinates = pElementPosition->GetWorldCoordinateSystems();
        if (worldCoordinates.empty())
            return void(Warn(L"worldCoordinates为空"));
        const auto put = isConnected ? PutAirTerminalOnDuct : PutAirTerminalAtPoint;
        // The plane id is an argument and therefore read from the old position before put replaces
        // it.
        put(*terminal, GetRemainingPlaneId(*terminal), worldCoordinates.front());
    }

    AdjustAirterminalPositionPostCopyEventHandler* AdjustAirterminalPositionPostCopyEventHandler::Get()
    {
        static AdjustAirterminalPositionPostCopyEventHandler handler;
        return &handler;
    }

    void AdjustAirterminalPositionPostCopyEventHandler::On(const IPostCopyEventArgs* args)
    {
        if (!args || !args->GetDocument())
            return void(Warn(L"pDoc为空"));
        for (const auto& [sourceId, copyId] : args->GetElementIdMap())
        {
            const IElement* const source = args->GetDocument()->GetElement(sourceId);
            IElement* const copy = args->GetDocument()->GetElement(copyId);
            // Each step yields null if the one before did, so copies that are no air terminals on
            // a duct drop out without a warning.
            const IElementPosition* const position = copy ? copy->GetElementPosition() : nullptr;
            const auto* const geometry = position ? ObjectCast<AirTerminalPositionGeometry>(position->GetPositionGeometry()) : nullptr;
            const IConnector* const connector = geometry ? geometry->GetConnector() : nullptr;
            // A copy whose connector is joined to something came along with its duct and stays on
            // it. A lone copy still has a duct position without a duct, so its place is taken from
            // the source instead.
            if (source && source->GetElementPosition() && connector && !connector->GetConnectedConnector())
                PutAirTerminalAtPoint(*copy, IElementPosition::GetAssociatedPlaneId(copy), source->GetElementPosition()->GetWorldCoordinateSystems().front());
        }
    }
} // namespace tavo
