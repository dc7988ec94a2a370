/*
 * Draws the supply air storey by storey: first the branches of the rooms, then the main that they
 * hang on, and at the end the riser that joins the mains. The order matters because DrawRun is
 * given stops, and a stop needs the finished branch that is joined there. The last branch of a
 * main and the topmost main are no stops but are joined by an elbow, since the run ends there. All
 * ducts come from one Ducts object, which gives them their type and puts them into one system.
 */
#include "Host/SampleAir.h"

#include "Host/DuctFittingFamilies.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IDuctType.h"
#include "TavoModelInterface/IMechanicalSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        // Height of the duct axes above the floor of their storey.
        constexpr double DuctHeight = 3250;
        constexpr double MainY = 5900;
        constexpr double RiserX = -900;

        struct Size
        {
            double Width;
            double Height;
        };
        // From wide to narrow, so a higher index is a smaller duct. BranchSize is the last index,
        // and getSize below counts on that.
        constexpr std::array<Size, 4> Sizes{{{600, 300}, {450, 300}, {350, 250}, {300, 200}}};
        constexpr int BranchSize = 3;

        // The fittings are loaded first because the routing rules of the new type refer to them.
        // Gives an invalid id if the type can't be created.
        ElementId CreateDuctType(IDocument& document)
        {
            DuctTypeInput input;
            input.Document = &document;
            input.Name = L"Sheet steel";
            input.SectionType = static_cast<int32_t>(SectionType::Rectangular);
            AddDuctFittingRules(LoadDuctFittingFamilies(&document), false, input.RoutingPreferenceInput);
            const IDuctType* const type = IDuctType::Create(input);
            return type ? type->GetElementId() : ElementId();
        }

        // Holds what all ducts share: the type, the system type and the one system. It must
        // outlive the functions that On returns, as they use it through this.
        class Ducts
        {
        public:
            explicit Ducts(IDocument& document) : m_Document(document), m_TypeId(CreateDuctType(document))
            {
                MepSystemTypeInput type;
                type.Document = &document;
                type.Name = L"Supply air";
                type.SystemCode = L"SA";
                type.SystemClassification = MEPSystemClassification::SupplyAir;
                type.GraphicsStyleId = CreateStyle(document, {0, 130, 140, 255});
                if (const IMechanicalSystemType* const created = IMechanicalSystemType::Create(type))
                    m_SystemTypeId = created->GetElementId();
            }

            // What stands is as wide as the duct that it leads to.
            DrawPiece On(const Storey& storey, const Vector3d& normalOfRisers = Vector3d::UnitX)
            {
                // The storey is captured by reference and has to outlive the returned function;
                // the normal is copied, so a temporary may be passed for it.
                return [=, this, &storey](const Vector3d& start, const Vector3d& end, int size) -> IMepCurve* {
                    DuctInput input;
                    input.Document = &m_Document;
                    input.TypeId = m_TypeId;
                    input.LevelId = storey.LevelId;
                    input.CategoryUid = TavoCategoryUniIdentities::BICU_HVAC_DUCT;
                    input.StartPoint = start;
                    input.EndPoint = end;
                    input.Width = Sizes[size].Width;
                    input.Height = Sizes[size].Height;
                    // A vertical duct is a mere point in plan, so its direction doesn't tell which
                    // way its width lies. The normal settles that.
                    if (start.Vec2d() == end.Vec2d())
                        input.CurveNormal = normalOfRisers;
                    IDuct* const duct = IDuct::Create(input);
                    // The system is made with the first duct that succeeds, and later ducts join
                    // it. A duct that can't be added counts as failed and gives null.
                    if (duct && !m_pSystem)
                        m_pSystem = IMechanicalSystem::Create({.Document = &m_Document, .SystemTypeId = m_SystemTypeId});
                    return duct && m_pSystem && m_pSystem->Add(GetStart(duct)) ? duct : nullptr;
                };
            }

        private:
            IDocument& m_Document;
            ElementId m_TypeId, m_SystemTypeId;
            IMechanicalSystem* m_pSystem = nullptr;
        };

        // From the main into the room: a damper behind the wall, and an air terminal in the ceiling.
        IMepCurve* DrawBranch(const Project& project, const Storey& storey, const DeviceTypes& devices, Ducts& ducts, double x, bool isNorth)
        {
            constexpr double reach = 100, ceiling = 2750;
            const Vector3d way = isNorth ? Vector3d::UnitY : -Vector3d::UnitY;
            const Vector3d start(x, MainY, storey.Floor + DuctHeight), damperPlace = start + way * 2200, end = start + way * 3600;
            const auto place = [&](Device kind, const Vector3d& point) {
                return TavoAndZundElementConverter::ToMepDevice(
                    project.Document.GetElement(PlaceDevice(&project.Document, devices.at(kind), storey.LevelId, point)));
            };
            const DrawPiece draw = ducts.On(storey, way);
            // Both ducts stop 100 short of the damper's centre, which leaves room for its body: to
            // the south the first ends at 3800 and the next begins at 3600.
            IMepCurve* const first = draw(start, damperPlace - way * reach, BranchSize);
            const std::vector<IMepCurve*> last =
                DrawPath({damperPlace + way * reach, end, {end.GetX(), end.GetY(), storey.Floor + ceiling}}, BranchSize, draw);
            IMepDevice* const damper = place(Device::Damper, damperPlace);
            IMepDevice* const terminal = place(Device::AirTerminal, {end.GetX(), end.GetY(), storey.Floor + ceiling});
            if (!first || last.empty() || !damper || !terminal)
                return nullptr;
            // The damper is turned into the direction of the branch before anything is joined to
            // it, by +90 degrees to the north and -90 to the south, so its ports already lie in
            // line with the ducts.
            damper->GetOwnerElement()->GetTransformationComponent()->Rotate(damperPlace, Vector3d::UnitZ, (isNorth ? 1 : -1) * Constants::MATH_PI / 2);
            return ConnectToPort(GetEnd(first), damper) && ConnectToPort(GetStart(last.front()), damper) && ConnectToPort(GetEnd(last.back()), terminal) ? first
                                                                                                                                                     : nullptr;
        }
    } // namespace

    bool DrawSupplyAir(const Project& project, const DeviceTypes& devices, SupplyAir& air)
    {
        // With four rooms on a side, rooms 0 to 3 get the sizes 0, 0, 1 and 2, that is widths of
        // 600, 600, 450 and 350. The lower bound of 0 keeps longer corridors at the widest size
        // until the last rooms.
        const auto getSize = [&](int room) { return std::max(0, BranchSize - project.RoomsOnASide + room); }; // the main gets smaller towards its end
        Ducts ducts(project.Document);
        std::vector<Stop> riserStops;
        for (const Storey& storey : project.Storeys)
        {
            const double height = storey.Floor + DuctHeight;
            std::vector<Stop> stops;
            for (int room = 0; room < project.RoomsOnASide; ++room)
            {
                for (const bool isNorth : {false, true})
                {
                    IMepCurve* const branch = DrawBranch(project, storey, devices, ducts, room * FloorPlan::RoomWidth + (isNorth ? 3400 : 2300), isNorth);
                    if (!branch)
                        return false;
                    stops.push_back({branch->GetStartPoint(), branch, getSize(room)});
                }
                // A stop without a branch only changes the size, at the border to the next room.
                // None follows the last room, so the last stop is always a branch.
                if (room + 1 < project.RoomsOnASide && getSize(room + 1) != getSize(room))
                    stops.push_back({{(room + 1) * FloorPlan::RoomWidth, MainY, height}, nullptr, getSize(room + 1)});
            }
            // The last branch to the north ends the main. It is taken out of the stops, as an
            // elbow joins it and not a tee. This relies on at least one room on a side.
            const Stop corner = stops.back();
            stops.pop_back();
            const std::vector<IMepCurve*> main = DrawRun({RiserX, MainY, height}, corner.Point, getSize(0), stops, ducts.On(storey));
            if (main.empty() || !TavoFittingUtils::NewElbowFitting(GetEnd(main.back()), GetStart(corner.Branch)))
                return false;
            // The main begins at the riser, so its first piece is what the riser has to join on
            // this storey.
            riserStops.push_back({main.front()->GetStartPoint(), main.front(), getSize(0)});
            air.MainIds.push_back(GetIds(main));
        }
        // The riser ends at the topmost main in the same way: that one gets an elbow, those below
        // are stops. With a single storey no stops remain.
        const Stop top = riserStops.back();
        riserStops.pop_back();
        const std::vector<IMepCurve*> riser =
            DrawRun({RiserX, MainY, project.Storeys.front().Floor}, top.Point, getSize(0), riserStops, ducts.On(project.Storeys.front()));
        return !riser.empty() && TavoFittingUtils::NewElbowFitting(GetEnd(riser.back()), GetStart(top.Branch));
    }
} // namespace host
