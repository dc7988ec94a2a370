/*
 * Places boards, lamps and switches and wires them up, and separately draws the trays and conduits
 * that lead to the same switch places. The two halves share only the constants and GetSwitchPlace,
 * so a switch that moves takes its conduit along. Wiring goes storey by storey: the board of one
 * storey is kept until the next is drawn, and then a riser joins the two. Heights in the constants
 * count from the floor of a storey, which is added where they are used.
 */
#include "Host/SampleElectricity.h"

#include "Host/CableTrayFittingFamilies.h"
#include "Host/PipeFittingFamilies.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/ICableTray.h"
#include "TavoModelInterface/ICableTrayType.h"
#include "TavoModelInterface/IConduit.h"
#include "TavoModelInterface/IConduitType.h"
#include "TavoModelInterface/IDistributionBoardRelationships.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/IWireType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        constexpr double TrayY = 6600;
        constexpr double SwitchHeight = 1300;
        constexpr double LampHeight = 2800;
        const Vector3d BoardPlace(600, 6750, 1500);
        const Vector3d RiserPlace(-300, 6750, 0);

        // Beside the door.
        Vector3d GetSwitchPlace(int room, bool isNorth)
        {
            constexpr double distance = 200; // from the middle of the corridor's wall
            return {room * FloorPlan::RoomWidth + 1000, isNorth ? FloorPlan::CorridorNorth + distance : FloorPlan::CorridorSouth - distance, SwitchHeight};
        }

        ElementId CreateTrayType(IDocument& document)
        {
            CableTrayTypeInput input{&document, L"Channel", {}, CableTrayShape::Channel};
            AddCableTrayFittingRules(LoadCableTrayFittingFamilies(&document), CableTrayShape::Channel, input.RoutingPreference);
            const ICableTrayType* const type = ICableTrayType::Create(input);
            return type ? type->GetElementId() : ElementId();
        }
        ElementId CreateConduitType(IDocument& document)
        {
            ConduitTypeInput input{&document, L"Steel conduit", {}, L"SC"};
            AddFittingRules(LoadConduitFittingFamilies(&document), input.RoutingPreference);
            const IConduitType* const type = IConduitType::Create(input);
            return type ? type->GetElementId() : ElementId();
        }

        // Holds references to the project and the device types, so both must outlive it.
        class Wiring
        {
        public:
            Wiring(const Project& project, const DeviceTypes& devices) : m_Project(project), m_Devices(devices)
            {
                if (const IWireType* const type = IWireType::Create({&project.Document, L"Copper", 1, {L"1.5", L"2.5", L"4"}, {}}))
                    m_Input.TypeId = type->GetElementId();
                m_Input.Document = &project.Document;
                m_Input.CategoryUid = TavoCategoryUniIdentities::BICU_ELECTRICAL_WIRE;
                // These settings are common to all wires. Join and DrawRiser change a copy, so
                // that connectors or vertices of one wire don't get into the next.
                m_Input.CrossSectionalArea = 2.5;
                m_Input.WireNumber = L"3";
            }

            // One circuit for each side of the corridor: from the board to the first room, and on from lamp to lamp.
            ElementId DrawStorey(const Storey& storey)
            {
                const ElementId board = Place(Device::Board, storey, BoardPlace);
                for (const bool isNorth : {false, true})
                {
                    // Starting again at the board gives the second side a circuit of its own
                    // instead of extending the first.
                    ElementId last = board;
                    for (int room = 0; room < m_Project.RoomsOnASide; ++room)
                    {
                        // In room 0 the lamps are at x = 1000 and 3600 on the south side, and at
                        // 1750 and 4350 on the north side.
                        const double left = room * FloorPlan::RoomWidth + (isNorth ? 1750 : 1000), y = isNorth ? FloorPlan::CorridorNorth + 2400 : FloorPlan::CorridorSouth - 2400;
                        for (const double x : {left, left + 2600})
                        {
                            const ElementId lamp = Place(Device::Lamp, storey, {x, y, LampHeight});
                            if (!Join(storey, last, lamp))
                                return {};
                            // Comparing doubles for equality works here because the first x is a
                            // plain copy of left. It gives one switch to a room, wired to its
                            // first lamp; a room thus has three wires, and a storey with three
                            // rooms on a side has 18.
                            if (x == left && !Join(storey, Place(Device::Switch, storey, GetSwitchPlace(room, isNorth)), lamp))
                                return {};
                            // The next lamp is wired to this one, also across the wall to the next
                            // room.
                            last = lamp;
                        }
                    }
                }
                return board;
            }

            // The riser is one wire that belongs to the plans of both storeys. Its connector 0 is
            // joined to the lower board in the lower plan and its connector 1 to the upper board
            // in the upper plan. The boards are related to each other only after these wires
            // exist.
            bool DrawRiser(const Storey& from, const ElementId& fromBoard, const Storey& to, const ElementId& toBoard)
            {
                WireInput input = m_Input;
                input.ViewId = from.PlanId;
                input.TargetViewId = to.PlanId;
                input.VertexPoints = {RiserPlace};
                const IWire* const riser = IWire::Create(input);
                return riser && Join(from, GetConnector(fromBoard, 0), GetConnector(riser->GetElementId(), 0)) &&
                       Join(to, GetConnector(riser->GetElementId(), 1), GetConnector(toBoard, 0)) &&
                       IDistributionBoardRelationships::Get(&m_Project.Document)->Connect(fromBoard, toBoard, nullptr);
            }

        private:
            // Takes a point with its height above the floor and lifts it to the storey.
            ElementId Place(Device kind, const Storey& storey, const Vector3d& point)
            {
                return PlaceDevice(&m_Project.Document, m_Devices.at(kind), storey.LevelId, point + Vector3d::UnitZ * storey.Floor);
            }
            IConnector* GetConnector(const ElementId& elementId, int32_t id)
            {
                IConnectorManager* const manager = ConnectorUtils::GetConnectorManager(m_Project.Document.GetElement(elementId));
                return manager ? manager->GetConnectorById(id) : nullptr;
            }
            bool Join(const Storey& storey, const ElementId& from, const ElementId& to) { return Join(storey, GetConnector(from, 0), GetConnector(to, 0)); }
            bool Join(const Storey& storey, IConnector* from, IConnector* to)
            {
                WireInput input = m_Input;
                input.ViewId = storey.PlanId;
                input.StartConnector = from;
                input.EndConnector = to;
                // A missing connector makes this fail before a wire is created.
                return from && to && IWire::Create(input);
            }

            const Project& m_Project;
            const DeviceTypes& m_Devices;
            WireInput m_Input; // what all wires have in common
        };
    } // namespace

    // A tray from the board along the corridor; from there a conduit to each switch.
    bool DrawTraysAndConduits(const Project& project)
    {
        constexpr double height = 2700;
        CableTrayInput tray;
        tray.Document = &project.Document;
        tray.TypeId = CreateTrayType(project.Document);
        tray.CategoryUid = TavoCategoryUniIdentities::BICU_CABLETRAY_CURVE;
        tray.Width = 200;
        tray.Height = 100;
        ConduitInput conduit;
        conduit.Document = &project.Document;
        conduit.TypeId = CreateConduitType(project.Document);
        conduit.CategoryUid = TavoCategoryUniIdentities::BICU_CONDUIT_CURVE;
        for (const Storey& storey : project.Storeys)
        {
            // DrawPath passes a diameter to each piece; a tray has none, so the 0 given below is
            // ignored.
            const auto drawTray = [&](const Vector3d& start, const Vector3d& end, int) -> IMepCurve* {
                tray.LevelId = storey.LevelId;
                tray.StartPoint = start;
                tray.EndPoint = end;
                const Vector3d along = Vector3d(end - start).Normalize();
                // Along x, Y x X is -Z, and times -1 it is +Z. For the rising piece, Y x Z is X,
                // so the normal is -X. A tray along y would get a zero vector, so paths here must
                // keep to x and z.
                tray.CurveNormal = Vector3d::UnitY.Cross(along) * -1; // it opens upwards
                return ICableTray::Create(tray);
            };
            const double z = storey.Floor + height;
            // The tray starts 300 above the board's place, which is 1800 above the floor, and
            // rises to 2700 before it turns into the corridor.
            const Vector3d atBoard(BoardPlace.GetX(), TrayY, storey.Floor + BoardPlace.GetZ() + 300);
            if (DrawPath({atBoard, {atBoard.GetX(), TrayY, z}, {project.GetLength() - 500, TrayY, z}}, 0, drawTray).empty())
                return false;
            const auto drawConduit = [&](const Vector3d& start, const Vector3d& end, int diameter) -> IMepCurve* {
                conduit.LevelId = storey.LevelId;
                conduit.StartPoint = start;
                conduit.EndPoint = end;
                conduit.Diameter = diameter;
                return IConduit::Create(conduit);
            };
            for (int room = 0; room < project.RoomsOnASide; ++room)
                for (const bool isNorth : {false, true})
                {
                    const Vector3d place = GetSwitchPlace(room, isNorth);
                    const double x = place.GetX(), y = place.GetY(), top = z + 100;
                    // The conduit leaves 100 above the tray's line, at 2800 above the floor,
                    // crosses to the wall and ends at 1400, which is 100 above the switch's place.
                    if (DrawPath({{x, TrayY, top}, {x, y, top}, {x, y, storey.Floor + place.GetZ() + 100}}, 20, drawConduit).empty())
                        return false;
                }
        }
        return true;
    }

    bool DrawWiring(const Project& project, const DeviceTypes& devices)
    {
        Wiring wiring(project, devices);
        ElementId fed;
        for (size_t i = 0; i < project.Storeys.size(); ++i)
        {
            const ElementId board = wiring.DrawStorey(project.Storeys[i]);
            // The lowest storey has no board to be fed from, so three storeys get two risers. This
            // relies on the storeys being listed from the bottom up.
            if (!board.IsValid() || (i > 0 && !wiring.DrawRiser(project.Storeys[i - 1], fed, project.Storeys[i], board)))
                return false;
            fed = board;
        }
        return true;
    }
} // namespace host
