/*
 * Builds the pipe type, the heating and the drains of the building from straight pieces that are
 * collected into piping systems. Branches are drawn before the main they leave, and mains before
 * their riser, because the start points of the finished pieces become the stops of the next run.
 * That is why branches and mains are drawn away from the pipe that feeds them, or, for drains,
 * that they empty into. A failure shows as an empty list, a null or false, and is passed up
 * without undoing earlier pieces. Insulation is a separate step that finds fittings through the
 * pipes' connectors.
 */
#include "Host/SamplePiping.h"

#include "Host/PipeFittingFamilies.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepFittingInsulation.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        // Draws the pipes of one system.
        class PipeSystem
        {
        public:
            PipeSystem(IDocument& document, const ElementId& pipeTypeId, MepSystemTypeInput type, const Color& color) : m_Document(document)
            {
                type.Document = &document;
                // The type was passed by value, so the document and the style can be filled in
                // here without touching the caller's input.
                type.GraphicsStyleId = CreateStyle(document, color);
                if (const IPipingSystemType* const created = IPipingSystemType::Create(type))
                    m_SystemTypeId = created->GetElementId();
                m_Input.Document = &document;
                m_Input.TypeId = pipeTypeId;
                m_Input.CategoryUid = TavoCategoryUniIdentities::BICU_PIPE_CURVE;
            }

            // The function returned keeps this object and the storey by reference, so both must
            // outlive it. Functions for different storeys share one system, which is how the mains
            // of all storeys and their riser come to be in it.
            DrawPiece On(const Storey& storey)
            {
                return [this, &storey](const Vector3d& start, const Vector3d& end, int diameter) -> IMepCurve* {
                    // A copy, so that the level, ends and diameter of one piece don't stay for the
                    // next.
                    PipeInput input = m_Input;
                    input.LevelId = storey.LevelId;
                    input.StartPoint = start;
                    input.EndPoint = end;
                    input.Diameter = diameter;
                    IPipe* const pipe = IPipe::Create(input);
                    if (pipe && !m_pSystem) // it exists as long as it has members
                        m_pSystem = IPipingSystem::Create({.Document = &m_Document, .SystemTypeId = m_SystemTypeId});
                    // A pipe that can't join the system counts as failed, although it has been
                    // created.
                    return pipe && m_pSystem && m_pSystem->Add(GetStart(pipe)) ? pipe : nullptr;
                };
            }

        private:
            IDocument& m_Document;
            ElementId m_SystemTypeId;
            IPipingSystem* m_pSystem = nullptr;
            PipeInput m_Input;
        };

        // The point must already include the storey's floor. Gives null if what was placed isn't a
        // device.
        IMepDevice* Place(const Project& project, const ElementId& typeId, const Storey& storey, const Vector3d& point)
        {
            return TavoAndZundElementConverter::ToMepDevice(project.Document.GetElement(PlaceDevice(&project.Document, typeId, storey.LevelId, point)));
        }

        // --- heating ---

        // What differs between the pipes to the radiators and those back.
        struct HeatingWay
        {
            double Height;   // of the mains above the floor
            double Y;        // of the mains
            double RiserX;   // in the shaft
            double Distance; // of the pipe down from the radiator
            double PortHeight;
        };
        // The two ways differ in each value, which keeps their pipes apart: the mains lie 100
        // apart in height and 250 in plan. The port heights count from the radiator's place, so
        // with RadiatorHeight the ports are 650 and 150 above the floor.
        constexpr HeatingWay Flow{3000, 4900, -800, 200, 550};
        constexpr HeatingWay Return{2900, 5150, -500, 400, 50};
        constexpr double RadiatorHeight = 100;
        constexpr int MainDiameter = 50;
        constexpr int BranchDiameter = 20;
        constexpr double ValvePlace = 600;

        struct Radiator
        {
            IMepDevice* Device;
            Vector3d Place;
        };

        // From the main along the ceiling to the window, down and to the radiator.
        IMepCurve* DrawBranch(const Storey& storey, const HeatingWay& way, const Radiator& radiator, const DrawPiece& draw)
        {
            const double x = radiator.Place.GetX() - way.Distance, y = radiator.Place.GetY(), top = storey.Floor + way.Height,
                         port = radiator.Place.GetZ() + way.PortHeight;
            // For a radiator at (2000, 250) the flow goes from (1800, 4900) at height 3000 to y =
            // 250, down to 650 and across to x = 2000. The return comes down at x = 1600.
            const std::vector<IMepCurve*> path =
                DrawPath({{x, way.Y, top}, {x, y, top}, {x, y, port}, {radiator.Place.GetX(), y, port}}, BranchDiameter, draw);
            // The first piece is returned because its start lies on the main, where the caller has
            // to connect it.
            return !path.empty() && ConnectToPort(GetEnd(path.back()), radiator.Device) ? path.front() : nullptr;
        }

        // The main of a storey, from the riser on: a valve, and branches to all radiators, the last of them around a corner.
        std::vector<IMepCurve*> DrawMain(const Project& project, const Storey& storey, const HeatingWay& way, const std::vector<Radiator>& radiators,
                                           const ElementId& valveTypeId, const DrawPiece& draw)
        {
            std::vector<Stop> stops;
            for (const Radiator& radiator : radiators)
            {
                IMepCurve* const branch = DrawBranch(storey, way, radiator, draw);
                if (!branch)
                    return {};
                stops.push_back({branch->GetStartPoint(), branch, MainDiameter});
            }
            // There must be at least one radiator, as back() needs an element. The last one, in
            // the north of the last room, is farthest from the riser; the main ends there, so it
            // gets an elbow instead of being a stop on the way.
            const Stop corner = stops.back();
            stops.pop_back();
            // The pipes stop 50 short of the valve's middle on either side: the inlet ends at x =
            // 550 and the main goes on from 650, so that the valve fits between them.
            const Vector3d valvePoint(ValvePlace, way.Y, storey.Floor + way.Height), reach(2 * MainDiameter / 2, 0, 0);
            std::vector<IMepCurve*> main = DrawRun(valvePoint + reach, corner.Point, MainDiameter, stops, draw);
            IMepCurve* const inlet = draw({way.RiserX, way.Y, valvePoint.GetZ()}, valvePoint - reach, MainDiameter);
            IMepDevice* const valve = Place(project, valveTypeId, storey, valvePoint);
            // An empty main is ruled out first, since back() and front() are used after it.
            if (main.empty() || !inlet || !TavoFittingUtils::NewElbowFitting(GetEnd(main.back()), GetStart(corner.Branch)) ||
                !ConnectToPort(GetEnd(inlet), valve) || !ConnectToPort(GetStart(main.front()), valve))
                return {};
            // With the inlet in front, the first piece starts at the riser, which DrawHeating and
            // DrawRiser rely on.
            main.insert(main.begin(), inlet);
            return main;
        }

        // Needs the mains from the lowest storey to the highest. Those below the top are stops on
        // the way, and the top one is joined by an elbow, since the riser ends there. With one
        // storey there are no stops, only the elbow.
        bool DrawRiser(const Project& project, const HeatingWay& way, const std::vector<IMepCurve*>& mains, const DrawPiece& draw)
        {
            std::vector<Stop> stops;
            for (IMepCurve* const main : mains)
                stops.push_back({main->GetStartPoint(), main, MainDiameter});
            const Stop top = stops.back();
            stops.pop_back();
            const std::vector<IMepCurve*> riser =
                DrawRun({way.RiserX, way.Y, project.Storeys.front().Floor + 300}, top.Point, MainDiameter, stops, draw);
            // The riser is drawn upwards, so the end of its last piece meets the start of the top
            // main.
            return !riser.empty() && TavoFittingUtils::NewElbowFitting(GetEnd(riser.back()), GetStart(top.Branch));
        }

        // --- drains ---

        constexpr double Fall = 0.02;
        constexpr int DrainDiameter = 100;
        constexpr double DrainDepth = -200; // at the first fixture, below the floor
        const Vector2d StackPlace(-900, 6600);
    } // namespace

    // Gives an empty id if the document has no pipe segments, before any fitting family is loaded.
    // Otherwise the last segment found is used.
    ElementId CreatePipeType(IDocument& document)
    {
        const std::vector<IElement*> segments = document.GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_SEGMENT);
        if (segments.empty())
            return {};
        PipeTypeInput input;
        input.Document = &document;
        input.Name = L"Steel";
        AddPipeFittingRules(LoadPipeFittingFamilies(&document), input.RoutingPreferenceInput);
        // Set after the fitting rules, and replaces whatever they may have put in this group.
        input.RoutingPreferenceInput.Rules[RoutingPreferenceRuleGroupType::Segments] = {{1000, 0, segments.back()->GetElementId()}};
        const IPipeType* const type = IPipeType::Create(input);
        return type ? type->GetElementId() : ElementId();
    }

    bool DrawHeating(const Project& project, const ElementId& pipeTypeId, const DeviceTypes& devices, Heating& heating)
    {
        // Radiators are placed once, before either system, because flow and return connect to the
        // same devices. The key is the storey's address, so the list of storeys must not change
        // while this runs.
        std::map<const Storey*, std::vector<Radiator>> radiators;
        for (const Storey& storey : project.Storeys)
            for (int room = 0; room < project.RoomsOnASide; ++room)
                for (const bool isNorth : {false, true})
                {
                    constexpr double distance = 250; // from the middle of the wall
                    // South radiators stand 250 from y = 0 and north ones 250 inside the north
                    // side. Their x differs by 800 within a room, so that their branches leave the
                    // main at different places.
                    const Vector3d place(room * FloorPlan::RoomWidth + (isNorth ? 2800 : 2000), isNorth ? FloorPlan::North - distance : distance,
                                         storey.Floor + RadiatorHeight);
                    IMepDevice* const radiator = Place(project, devices.at(Device::Radiator), storey, place);
                    if (!radiator)
                        return false;
                    radiators[&storey].push_back({radiator, place});
                    // The ids are appended and nothing is cleared, so the result should start
                    // empty; after a failure it may be partly filled.
                    heating.RadiatorIds.push_back(radiator->GetElementId());
                }
        PipeSystem flow(project.Document, pipeTypeId, {{}, MEPSystemClassification::HvacWaterFlow, L"Heating flow", {}, L"HF"}, {200, 30, 30, 255});
        PipeSystem back(project.Document, pipeTypeId, {{}, MEPSystemClassification::HvacWaterReturn, L"Heating return", {}, L"HR"}, {40, 70, 200, 255});
        for (const auto& [way, system] : {std::pair(&Flow, &flow), std::pair(&Return, &back)})
        {
            std::vector<IMepCurve*> mains;
            for (const Storey& storey : project.Storeys)
            {
                const std::vector<IMepCurve*> main = DrawMain(project, storey, *way, radiators[&storey], devices.at(Device::Valve), system->On(storey));
                if (main.empty())
                    return false;
                // Just the inlet is needed for the riser, because it starts there.
                mains.push_back(main.front());
                // Only the flow is recorded, one list for each storey from the lowest up. The
                // inlet is left out, so a list starts behind the valve. It is never empty, since
                // DrawMain succeeds only with at least one piece there.
                if (way == &Flow)
                    heating.MainIds.push_back(GetIds({main.begin() + 1, main.end()}));
            }
            // The riser follows once all mains of this way exist. Its pieces belong to the level
            // of the lowest storey, even where they pass higher ones.
            if (!DrawRiser(project, *way, mains, system->On(project.Storeys.front())))
                return false;
        }
        return true;
    }

    bool InsulatePipesAndFittings(IDocument& document, const std::vector<ElementId>& pipeIds)
    {
        constexpr double thickness = 20;
        const UniIdentity& category = TavoCategoryUniIdentities::BICU_PIPE_INSULATION;
        const std::vector<IElement*> types = document.GetElementsByCategory(category);
        const ElementId typeId = types.empty() ? ElementId() : types.front()->GetElementId();
        // Fittings are gathered first and insulated after the pipes. An elbow that joins two of
        // the pipes is met twice but must be insulated once.
        std::set<ElementId> fittingIds;
        for (const ElementId& id : pipeIds)
        {
            if (!IPipeInsulation::Create({&document, id, typeId, thickness, category, OrdinaryElement}))
                return false;
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(document.GetElement(id)))
                if (TavoAndZundElementConverter::ToMepFitting(connector->GetConnectedElement()))
                    fittingIds.insert(connector->GetConnectedElementId());
        }
        for (const ElementId& id : fittingIds)
            if (!IMepFittingInsulation::Create({&document, id, typeId, thickness, category, OrdinaryElement}))
                return false;
        return true;
    }

    // In the first northern room of each storey: fixtures along the wall, a drain that falls by 2 % under the floor, and the stack in the shaft.
    bool DrawDrains(const Project& project, const ElementId& pipeTypeId, const DeviceTypes& devices)
    {
        constexpr double fixtureX = 500, drainX = 1100, firstY = FloorPlan::North - 700, lastY = FloorPlan::CorridorNorth + 300;
        PipeSystem drains(project.Document, pipeTypeId, {{}, MEPSystemClassification::Sewage, L"Drainage", {}, L"W"}, {130, 90, 40, 255});
        std::vector<Stop> stackStops;
        for (const Storey& storey : project.Storeys)
        {
            const DrawPiece draw = drains.On(storey);
            // The height depends on the distance from the start of the run, so fixtures and corner
            // lie on one slope: 200 below the floor at the start and 224 after 1200.
            const auto getHeight = [&](double way) { return storey.Floor + DrainDepth - Fall * way; };
            std::vector<Stop> stops;
            for (int i = 0; i < 3; ++i)
            {
                const double y = firstY - 600 - i * 1000, distance = drainX - fixtureX;
                // Going 600 across and 600 along gives the 45°. The joints are 1200, 2200 and 3200
                // from the start, at heights of -224, -244 and -264 from the floor.
                const Vector3d joint(drainX, y - distance, getHeight(firstY - (y - distance))); // at 45°
                // The slanted piece is 600 times the root of 2 long, about 849, so its upper end
                // is about 17 higher than the joint and it falls like the run.
                const Vector3d below(fixtureX, y, joint.GetZ() + Fall * distance * std::sqrt(2.0));
                const bool isToilet = i < 2;
                IMepDevice* const fixture = Place(project, devices.at(isToilet ? Device::Toilet : Device::Washbasin), storey, {fixtureX, y, storey.Floor});
                const IConnector* const port = fixture ? fixture->GetConnectorManager()->GetConnectorById(0) : nullptr;
                const std::vector<IMepCurve*> path =
                    port ? DrawPath({joint, below, port->GetCoordinate().GetOrigin()}, isToilet ? DrainDiameter : 50, draw) : std::vector<IMepCurve*>();
                if (path.empty() || !ConnectToPort(GetEnd(path.back()), fixture))
                    return false;
                stops.push_back({joint, path.front(), DrainDiameter});
            }
            const Vector3d corner(drainX, lastY, getHeight(firstY - lastY));
            // The fall goes on along the slanting way to the stack, measured in plan from the
            // corner.
            const Vector3d inStack(StackPlace, corner.GetZ() - Fall * (StackPlace - corner.Vec2d()).GetLength());
            const std::vector<IMepCurve*> run = DrawRun({drainX, firstY, getHeight(0)}, corner, DrainDiameter, stops, draw);
            // Drawn from the stack to the corner, so that its start can be a stop of the stack.
            // Two ends therefore meet in the elbow below.
            IMepCurve* const last = draw(inStack, corner, DrainDiameter);
            if (run.empty() || !last || !TavoFittingUtils::NewElbowFitting(GetEnd(run.back()), GetEnd(last)))
                return false;
            stackStops.push_back({inStack, last, DrainDiameter});
        }
        // The stack goes from 900 below the lowest floor to one storey height above the highest.
        // It is drawn last because it needs the points where the storeys' drains reach it.
        const double foot = project.Storeys.front().Floor - 900, top = project.Storeys.back().Floor + FloorPlan::StoreyHeight;
        return !DrawRun({StackPlace.GetX(), StackPlace.GetY(), foot}, {StackPlace.GetX(), StackPlace.GetY(), top}, DrainDiameter, stackStops,
                        drains.On(project.Storeys.front()))
                    .empty();
    }
} // namespace host
