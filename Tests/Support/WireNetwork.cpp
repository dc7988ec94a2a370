/*
 * Builds a document of three storeys with electrical devices and wires in it. The constructor
 * registers the device family and then creates levels, plans and types in one transaction. Levels
 * and Plans share their index, and the Add methods turn a height or a storey number into it.
 * Adding a device or a wire, or moving elements, runs in a transaction of its own.
 */
#include "Support/WireNetwork.h"

#include <algorithm>
#include <cmath>

#include "Host/DeviceFamilies.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IWireType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/Family.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    namespace
    {
        constexpr double StoreyHeight = 3000;

        // Drawn around the instance's own origin, so the same circle serves whichever device asks
        // for it.
        OwnerPtr<IGraphicsElementShape> DrawCircle(const IInstance&)
        {
            OwnerPtr<IGraphicsArc> circle = IGraphicsArc::CreateByCenterAndRadius({}, Vector3d::UnitX, Vector3d::UnitY, 150, 0, Constants::MATH_2PI, true);
            circle->SetVisibilityFilter(IGraphicsNodeVisibilityFilter::Create());
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->AddChild(std::move(circle));
            return shape;
        }
    } // namespace

    WireNetwork::WireNetwork()
    {
        // Registered before the transaction below loads it by the same name. Boards use this
        // family too; they differ from lamps in category alone.
        FamilyDefinition family;
        family.Name = L"Lamp";
        family.CreateShape = DrawCircle;
        family.CreateConnectors = host::CreateElectricalConnector;
        FamilyLibrary::Register(L"Lamp", std::move(family));
        Change([&] {
            for (const std::wstring name : {L"1F", L"2F", L"3F"})
            {
                // The size before the insertion gives the heights 0, 3000 and 6000. The level is
                // stored first because the work plane of its plan is built on Levels.back().
                Levels.push_back(ruk::ILevel::Create(*this, name, StoreyHeight * static_cast<double>(Levels.size())));
                Plans.push_back(IModelView::Create(*this, IModelView::PlanViewType, name));
                Plans.back()->SetWorkPlaneId(IWorkPlane::Create(*this, Levels.back()->GetElementId())->GetElementId());
            }
            IInstanceType* const deviceType = FamilyLibrary::Load(*this, L"Lamp")->GetInstanceTypes().front();
            IMepDeviceType::Create(deviceType);
            m_DeviceTypeId = deviceType->GetElementId();
            WireTypeId = IWireType::Create({*this, L"Copper", 1, {L"4", L"1.5", L"2.5"}, {}})->GetElementId();
        });
    }

    IElement* WireNetwork::AddDevice(const UniIdentity& category, const Vector3d& point)
    {
        MepInstanceInput input;
        input.Document = *this;
        input.InstanceTypeId = m_DeviceTypeId;
        // Clamped before the cast, as a negative value cast to size_t would be undefined. 4500
        // gives 1.5 and so 2F, 3000 exactly is 2F as well, -200 goes to 1F and 9500 to 3F.
        input.AssociatedPlaneId = Levels[static_cast<size_t>(std::clamp(std::floor(point.GetZ() / StoreyHeight), 0.0, 2.0))]->GetElementId();
        input.CategoryUid = category;
        input.Position = point;
        IMepDevice* device = nullptr;
        Change([&] { device = IMepDevice::Create(input); });
        return device->GetElement();
    }

    IElement* WireNetwork::AddLamp(const Vector3d& point)
    {
        return AddDevice(TavoCategoryUniIdentities::BICU_ELECTRICAL_LIGHTING_FIXTURE, point);
    }

    IElement* WireNetwork::AddBoard(const Vector3d& point)
    {
        return AddDevice(TavoCategoryUniIdentities::BICU_ELECTRICAL_DISTRIBUTION_BOARD, point);
    }

    // Complete but for vertices and connectors. The view is the lowest plan until AddWire or
    // AddRiser replaces it.
    WireInput WireNetwork::MakeInput() const
    {
        WireInput input;
        input.Document = *this;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_ELECTRICAL_WIRE;
        input.TypeId = WireTypeId;
        input.ViewId = Plans.front()->GetElementId();
        input.CrossSectionalArea = 2.5;
        input.WireNumber = L"4+1";
        return input;
    }

    Wire* WireNetwork::AddWire(IElement* from, const std::vector<Vector3d>& points, IElement* to)
    {
        WireInput input = MakeInput();
        input.StartConnector = from ? GetConnector(from) : nullptr;
        input.VertexPoints = points;
        input.EndConnector = to ? GetConnector(to) : nullptr;
        // The start decides the storey, then the end, then the first vertex, so points may be
        // empty only if a device is given.
        const double height = from ? GetPlace(from).GetZ() : to ? GetPlace(to).GetZ() : points.front().GetZ();
        // Truncated without a clamp, so the height must lie from 0 to below 9000; 4500 gives plan
        // 1.
        input.ViewId = Plans[static_cast<size_t>(height / StoreyHeight)]->GetElementId();
        Wire* wire = nullptr;
        // The cast leaves null when Create returns null or another kind of wire.
        Change([&] { wire = dynamic_cast<Wire*>(IWire::Create(input)); });
        return wire;
    }

    // Storeys count from 0, so 0 to 2 runs from the plan of 1F to that of 3F. The wire has a
    // single vertex, and no connectors are set.
    Wire* WireNetwork::AddRiser(int fromStorey, int toStorey, const Vector3d& point)
    {
        WireInput input = MakeInput();
        input.ViewId = Plans[static_cast<size_t>(fromStorey)]->GetElementId();
        input.TargetViewId = Plans[static_cast<size_t>(toStorey)]->GetElementId();
        input.VertexPoints = {point};
        Wire* wire = nullptr;
        Change([&] { wire = dynamic_cast<Wire*>(IWire::Create(input)); });
        return wire;
    }

    bool WireNetwork::Move(const std::vector<IElement*>& elements, const Vector3d& move)
    {
        std::set<ElementId> ids;
        for (const IElement* const element : elements)
            ids.insert(element->GetElementId());
        const auto context = IElementMoveContext::CreateElementMoveContext(*this, ids, move);
        const auto transaction = IUserTransaction::Create(*this, L"Move", false);
        // Stops at the first element that refuses and then skips the commit; the transaction is
        // rolled back as it goes out of scope, which undoes the elements moved before.
        return std::ranges::all_of(elements, [&](IElement* element) { return element->GetTransformationComponent()->Translate(*context); }) &&
               transaction->Commit();
    }

    IConnector* WireNetwork::GetConnector(IElement* element, int32_t id)
    {
        return ConnectorUtils::GetConnectorManager(element)->GetConnectorById(id);
    }

    Vector3d WireNetwork::GetPlace(const IElement* element)
    {
        return ConnectorUtils::GetConnectorManager(element)->GetConnectorById(0)->GetCoordinate().GetOrigin();
    }
} // namespace sample
