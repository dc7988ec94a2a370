/*
 * Places a board and four lamps on each storey, wires them in a chain and links the boards from
 * storey to storey. The constructor loads the two device types, creates the wire type and fills an
 * input that later wires copy. DrawStorey hands back the id of its board, and DrawWiring keeps it
 * as the feeding board for the next riser. A failed step ends the drawing with false.
 */
#include "Host/SampleWiring.h"

#include <algorithm>

#include "Host/DeviceFamilies.h"
#include "RukView/ILevel.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IDistributionBoardRelationships.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/IWireType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        constexpr double LampHeight = 2800;
        constexpr double BoardHeight = 1500;
        const Vector3d BoardPlace(400, 5400, BoardHeight);
        const Vector3d RiserPlace(400, 8400, 0);

        // --- families ---

        void AddLine(IGraphicsElementShape& shape, const ICurve3d& curve)
        {
            OwnerPtr<IGraphicsCurve3d> line = IGraphicsCurve3d::Create(&curve);
            line->SetVisibilityFilter(IGraphicsNodeVisibilityFilter::Create());
            shape.AddChild(std::move(line));
        }

        // A circle with a cross.
        OwnerPtr<IGraphicsElementShape> DrawLamp(const IInstance&)
        {
            constexpr double radius = 200;
            // The share of the radius on either axis, about 141.4, so that the strokes of the
            // cross end on the circle of radius 200.
            const double reach = radius / std::sqrt(2.0);
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            AddLine(*shape, *IArc3d::Create(Vector3d(), Vector3d::UnitX, Vector3d::UnitY, radius, 0, Constants::MATH_2PI, true));
            AddLine(*shape, *ILine3d::Create({-reach, -reach, 0}, {reach, reach, 0}));
            AddLine(*shape, *ILine3d::Create({-reach, reach, 0}, {reach, -reach, 0}));
            return shape;
        }

        // A box with a diagonal.
        OwnerPtr<IGraphicsElementShape> DrawBoard(const IInstance&)
        {
            const std::vector<Vector3d> corners{{-300, -100, 0}, {300, -100, 0}, {300, 100, 0}, {-300, 100, 0}};
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            // The remainder closes the outline: after corner 3 comes corner 0.
            for (size_t i = 0; i < corners.size(); ++i)
                AddLine(*shape, *ILine3d::Create(corners[i], corners[(i + 1) % corners.size()]));
            AddLine(*shape, *ILine3d::Create(corners[0], corners[2]));
            return shape;
        }

        // Registers the family under its name and then loads it by that name, so the order
        // matters. Its first instance type is made a device type; where that fails, an invalid id
        // comes back.
        ElementId LoadFamily(IDocument& document, const std::wstring& name, const UniIdentity& category,
                             OwnerPtr<IGraphicsElementShape> (*draw)(const IInstance&))
        {
            FamilyDefinition definition;
            definition.Name = name;
            definition.CategoryUid = category;
            definition.CreateShape = draw;
            definition.CreateConnectors = CreateElectricalConnector;
            FamilyLibrary::Register(name, std::move(definition));
            IInstanceType* const type = FamilyLibrary::Load(&document, name)->GetInstanceTypes().front();
            return IMepDeviceType::Create(type) ? type->GetElementId() : ElementId();
        }

        // --- wires ---

        class Wiring
        {
        public:
            // Device types and wire type are created once here and shared by the storeys; a second
            // object would register and load the families again.
            explicit Wiring(IDocument& document) : m_Document(document)
            {
                using Categories = TavoCategoryUniIdentities;
                m_LampTypeId = LoadFamily(document, L"Lamp", Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, DrawLamp);
                m_BoardTypeId = LoadFamily(document, L"Board", Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD, DrawBoard);
                if (const IWireType* const type = IWireType::Create({&document, L"Copper", 1, {L"1.5", L"2.5", L"4"}, {}}))
                    m_Input.TypeId = type->GetElementId();
                m_Input.Document = &document;
                m_Input.CategoryUid = Categories::BICU_ELECTRICAL_WIRE;
                m_Input.CrossSectionalArea = 2.5;
                m_Input.WireNumber = L"3";
            }

            // The board of the storey, from which one wire leads from lamp to lamp through both rooms.
            ElementId DrawStorey(const Storey& storey)
            {
                const ElementId board = Place(m_BoardTypeId, storey, BoardPlace);
                ElementId last = board;
                // The order of the points is the order of the wire: from the board to (2200,
                // 6000), north, across to X 5000 and back south to (5000, 6000).
                for (const Vector3d& point :
                     {Vector3d(2200, 6000, LampHeight), Vector3d(2200, 8000, LampHeight), Vector3d(5000, 8000, LampHeight), Vector3d(5000, 6000, LampHeight)})
                {
                    const ElementId lamp = Place(m_LampTypeId, storey, point);
                    // The lamp's id is checked first, since GetConnector goes through the element.
                    // Connector 0 serves both the wire that arrives and the one that leaves.
                    if (!lamp.IsValid() || !Join(storey, GetConnector(last, 0), GetConnector(lamp, 0)))
                        return {};
                    last = lamp;
                }
                return board;
            }

            // The riser is a wire of its own with one vertex and two views. Its connector 0 is
            // joined to the lower board in that storey's plan, its connector 1 to the upper board
            // in the other plan; the boards themselves are related last, after the wires between
            // them exist.
            bool DrawRiser(const Storey& from, const ElementId& fromBoard, const Storey& to, const ElementId& toBoard)
            {
                WireInput input = m_Input;
                input.ViewId = from.PlanId;
                input.TargetViewId = to.PlanId;
                input.VertexPoints = {RiserPlace};
                const IWire* const riser = IWire::Create(input);
                return riser && Join(from, GetConnector(fromBoard, 0), GetConnector(riser->GetElementId(), 0)) &&
                       Join(to, GetConnector(riser->GetElementId(), 1), GetConnector(toBoard, 0)) &&
                       IDistributionBoardRelationships::Get(&m_Document)->Connect(fromBoard, toBoard, nullptr);
            }

        private:
            ElementId Place(const ElementId& typeId, const Storey& storey, const Vector3d& point)
            {
                // Heights are given above the level, so its elevation is added: a lamp at 2800 on
                // a level at 3600 goes to 6400.
                const double elevation = ruk::LevelUtils::GetLevelById(&m_Document, storey.LevelId)->GetElevation();
                return PlaceDevice(&m_Document, typeId, storey.LevelId, point + Vector3d::UnitZ * elevation);
            }
            IConnector* GetConnector(const ElementId& elementId, int32_t id)
            {
                return ConnectorUtils::GetConnectorManager(m_Document.GetElement(elementId))->GetConnectorById(id);
            }
            bool Join(const Storey& storey, IConnector* from, IConnector* to)
            {
                // A copy, so that the view and connectors of one wire don't get into the next.
                WireInput input = m_Input;
                input.ViewId = storey.PlanId;
                input.StartConnector = from;
                input.EndConnector = to;
                return from && to && IWire::Create(input);
            }

            // Held by reference, so the document has to outlive this object.
            IDocument& m_Document;
            ElementId m_LampTypeId, m_BoardTypeId;
            WireInput m_Input; // what all wires have in common
        };
    } // namespace

    // An empty list gives true, though the families are loaded all the same.
    bool DrawWiring(IDocument& document, const std::vector<Storey>& storeys)
    {
        Wiring wiring(document);
        ElementId fed;
        for (size_t i = 0; i < storeys.size(); ++i)
        {
            const ElementId board = wiring.DrawStorey(storeys[i]);
            // The first storey has no riser. With three storeys the risers go from the first to
            // the second and from the second to the third, so a board is fed by the one below it
            // and not straight from the lowest.
            if (!board.IsValid() || (i > 0 && !wiring.DrawRiser(storeys[i - 1], fed, storeys[i], board)))
                return false;
            fed = board;
        }
        return true;
    }
} // namespace host
