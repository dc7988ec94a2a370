/*
 * Keeps devices on the axis of their run and at its size, and draws the points for their grips.
 * Each calculator first reports the data it depends on, and Execute then works from the state at
 * that time. Position and size share ReportConnected for their inputs and DeviceWithinRun for the
 * choice of the curve, so both follow the same one. Data that Execute relies on must be among the
 * reported inputs, or a change to it won't bring the calculator back.
 */
#include "TavoModel/Device/MepDeviceCalculators.h"

#include "TavoModel/Device/DeviceWithinRun.h"
#include "TavoModel/ElementPosition/NeighbourUpdater.h"
#include "TavoModel/ElementPosition/PlaceInputs.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Categories.h"
#include "ZundModel/IElementShapeHandle.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;
    using Ids = std::vector<RegenDataId>;

    namespace
    {
        // What the device is connected to, now and from now on.
        template <class Visitor>
        void ReportConnected(const IMepDevice& device, Ids& ids, Visitor visit)
        {
            const IConnectorManager* const pConnectorManager = device.GetConnectorManager();
            // Without a manager no input is reported, not even the id for later connections.
            if (!pConnectorManager)
                return void(Warn(L"pConnectorManager为空"));
            // Comes before the loop and doesn't depend on it: a device with no partner yet must
            // still notice its first connection.
            ids.push_back(pConnectorManager->GetConnectedRdId());
            for (const OwnerPtr<IConnector>& owned : pConnectorManager->GetConnectors())
            {
                // Asks for partners within this document only; a connector without one adds no
                // input.
                const IConnector* const partner = ConnectorUtils::GetPartner(owned.get(), Joined::InDocument);
                if (!partner)
                    continue;
                const IElement* const element = partner->GetOwnerElement();
                const IMepFitting* const fitting = Converter::ToMepFitting(element);
                // A curve counts with its section size. Of the fittings only a transition adds an
                // input here, as the device looks through it to the curve beyond; other partners
                // are merely visited.
                if (const IMepCurve* const curve = Converter::ToMepCurve(element))
                    ids.push_back(curve->GetSectionSizeRdId());
                else if (fitting && fitting->GetFittingPartType() == FittingPartType::Transition)
                    ids.push_back(fitting->GetShouldUpdateDriveParameterLaterRdId());
                // Lets each calculator add what it alone needs of the partner, such as its
                // position.
                visit(*element);
            }
        }

        void ReportOwnPosition(const ICalculator& calculator, Ids& ids)
        {
            // An element without a position is passed over silently.
            if (const IElementPosition* const position = calculator.GetTarget()->GetElementPosition())
                ids.push_back(position->GetPositionRdId());
        }

        IMepDevice* FindDevice(const ICalculator& calculator)
        {
            IMepDevice* const pMepDevice = Converter::ToMepDevice(calculator.GetTarget());
            // The cast gives both branches one type; callers just return on null, as the warning
            // has been given here.
            return pMepDevice ? pMepDevice : static_cast<IMepDevice*>(Warn(L"pMepDevice为空"));
        }
    } // namespace

    void MepDevicePositionCalculator::ReportInputDataIds(Ids* ids) const
    {
        const IMepDevice* const device = FindDevice(*this);
        if (!device)
            return;
        // The visitor adds to the same list that ReportConnected fills, once for each partner
        // found.
        ReportConnected(*device, *ids, [&](const IElement& element) {
            if (const IElementPosition* const position = element.GetElementPosition())
                ids->push_back(position->GetPositionRdId());
            if (const IMepCurve* const curve = Converter::ToMepCurve(&element))
                ids->push_back(curve->GetReferencePlaneRdId()); // whose calculator looks first what a level has moved
        });
        ReportPlane(GetDocument()->GetElement(IElementPosition::GetAssociatedPlaneId(GetTarget())), ids);
        ReportOwnPosition(*this, *ids); // turned, its connectors may go aside, and likewise with its size
        // A change to the family's graphics can shift the connectors within the instance, so its
        // shape is an input as well.
        if (const auto* const instance = ObjectCast<IInstance>(GetTarget()))
            ids->push_back(instance->GetSymbolGRepComponent()->GetGraphicsShapeRdId());
    }

    void MepDevicePositionCalculator::Execute()
    {
        // A valve that has risen with its level would go back to a pipe that is still to follow.
        const IMepDevice* const device = FindDevice(*this);
        // A postponed device is left untouched in this run. The check has to precede the reading
        // of the connectors, whose places may not be final yet.
        if (!device || NeighbourUpdater::Get(GetDocument())->PostponeIfClosed(*GetTarget()))
            return;
        // None for a device that joins fewer than two usable curves or curves of different shapes;
        // the move then stays zero.
        const std::optional<DeviceWithinRun::Curve> larger = DeviceWithinRun::FindLarger(DeviceWithinRun::GetCurves(*device));
        const Vector3d place = larger ? larger->OfDevice->GetCoordinate().GetOrigin() : Vector3d();
        // A fixed end draws the connector right onto its point, otherwise the device moves only
        // sideways and keeps its place along the run. For a connector at (5, 2, 0) and an end at
        // the origin pointing along X, that is (-5, -2, 0) or (0, -2, 0).
        const Vector3d move = !larger               ? Vector3d()
                              : larger->End.IsFixed ? larger->End.Point - place // it belongs to a linked document
                                                    : DeviceWithinRun::GetMoveOntoAxis(place, larger->End);
        // Leaves a device that is already in place unwritten, so that rounding remainders don't
        // move it over and over.
        if (move.IsZero(Constants::DOUBLE_EPS))
            return;
        IElementPosition* const pElementPosition = GetTarget()->GetElementPosition();
        if (!pElementPosition)
            return void(Warn(L"pElementPosition为空"));
        pElementPosition->Translate(move);
    }

    void MepValveBreaksIntoDriveParameterCalculator::ReportInputDataIds(Ids* ids) const
    {
        const IMepDevice* const device = FindDevice(*this);
        if (!device)
            return;
        // The visitor is empty because the places of the partners don't matter for the size; their
        // sections and connections are reported all the same.
        ReportConnected(*device, *ids, [](const IElement&) {});
        ids->push_back(device->GetIndependentParameterUpdateRdId()); // a size that was typed
        ReportOwnPosition(*this, *ids);                              // turned, its width lies along the height of the run
    }

    void MepValveBreaksIntoDriveParameterCalculator::Execute()
    {
        const IMepDevice* const device = FindDevice(*this);
        if (!device)
            return;
        // Chosen anew here and not handed over by the position calculator, so neither depends on
        // the other having run first.
        const std::optional<DeviceWithinRun::Curve> larger = DeviceWithinRun::FindLarger(DeviceWithinRun::GetCurves(*device));
        if (!larger)
            return;
        // For work that may turn out to change nothing: the element is not announced as changed.
        auto* const main = const_cast<IConnector*>(device->GetConnectorManager()->GetConnectorById(0));
        // Only connector 0 is written. The size is worked out for its orientation, with width and
        // height swapped if it is turned across the run.
        if (main)
            DeviceWithinRun::GetSize(*device, *larger).WriteTo(*main);
        else
            Warn(L"主连接点为空");
    }

    void MepDeviceReferencePlaneCalculator::ReportInputDataIds(Ids* ids) const
    {
        // The plane's id is looked up at the time of the report; a target that isn't a device adds
        // no input.
        if (FindDevice(*this))
            ReportPlane(GetDocument()->GetElement(IElementPosition::GetAssociatedPlaneId(GetTarget())), ids);
    }

    // --- grips ---

    OwnerPtr<ICalculator> MepDeviceGripPointGRepCalculator::Create(IDocument* document, const RegenDataId& output)
    {
        // Has the form of a factory function, so that it can be passed on where a calculator is
        // made from a document and an output id.
        return std::make_unique<MepDeviceGripPointGRepCalculator>(document, output);
    }

    void MepDeviceGripPointGRepCalculator::ReportInputDataIds(Ids* ids) const
    {
        // The handle's position is the only input: the point is drawn again when the grip moves. A
        // target that is no handle adds nothing.
        if (const auto* const handle = ObjectCast<IElementShapeHandle>(GetTarget()))
            ids->push_back(handle->GetPositionRdId());
    }

    void MepDeviceGripPointGRepCalculator::Execute()
    {
        const auto* const pElementShapeHandle = ObjectCast<IElementShapeHandle>(GetTarget());
        if (!pElementShapeHandle)
            return void(Warn(L"pElementShapeHandle为空"));
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Transient);
        // The shape is built from scratch at each run, with a single point at the handle's present
        // position.
        shape->AddChild(IGraphicsPoint::Create(pElementShapeHandle->GetPosition()));
        // Ties the graphics to the handle's own element, not to the device.
        shape->SetElementId(pElementShapeHandle->GetElementId());
        // Without a style manager the point is still drawn, only with no style set here.
        if (const IGraphicsStyleManager* const styles = GetDocument()->GetGraphicsStyleManager())
            shape->SetGraphicsStyleId(styles->GetGraphicsStyleIdByCategoryUid(BuiltInCategoryUniIdentities::BICU_AUXILIARY_ELEMENT));
        // Ownership passes to the handle's model shape, so shape must not be used after this line.
        pElementShapeHandle->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
    }

    OwnerPtr<ICalculator> MepDeviceGripPointPositionCalculator::Create(IDocument* document, const RegenDataId& output)
    {
        // Same signature as the factory for the grip's graphics, but for the calculator of its
        // position.
        return std::make_unique<MepDeviceGripPointPositionCalculator>(document, output);
    }
} // namespace tavo
