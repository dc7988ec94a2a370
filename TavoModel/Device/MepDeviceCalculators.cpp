#include "TavoModel/Device/MepDeviceCalculators.h"

#include <algorithm>

#include "TavoModel/ElementPosition/PlaceInputs.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;
    using Ids = std::vector<RegenDataId>;

    namespace
    {
        struct BrokenCurve
        {
            const IConnector* OfCurve;  // where the curve meets the device, or the transition before it
            const IConnector* OfDevice; // which faces the curve
            OwnerPtr<ISectionData> Section;
        };

        double GetSize(const ISectionData& section)
        {
            return section.GetSectionType() == SectionType::Round ? section.GetDiameter() : section.GetWidth() * section.GetHeight();
        }

        bool IsComparable(const ISectionData& section)
        {
            return section.GetSectionType() == SectionType::Round || section.GetSectionType() == SectionType::Rectangular;
        }

        // The curves that the device breaks into, in the order of their ids.
        std::vector<BrokenCurve> GetValveBreaksMepCurves(const IMepDevice& device)
        {
            std::vector<BrokenCurve> curves;
            const IConnectorManager* const connectors = device.GetConnectorManager();
            if (device.GetDevicePartType() != PartWithinRun || !connectors)
                return curves;
            for (const OwnerPtr<IConnector>& owned : connectors->GetConnectors())
            {
                const IConnector* const connector = owned.get();
                if (!connector || connector->GetConnectorDomain() == ConnectorDomain::Electrical || !connector->IsConnected())
                    continue;
                const IConnector* const peer = ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
                if (peer && Converter::ToMepCurve(peer->GetOwnerElement()))
                    if (OwnerPtr<ISectionData> section = peer->GetSectionData())
                        curves.push_back({peer, connector, std::move(section)});
            }
            std::ranges::stable_sort(curves, {}, [](const BrokenCurve& curve) { return curve.OfCurve->GetOwnerElement()->GetElementId(); });
            return curves;
        }

        // The last of equal ones; null unless the device joins several of one shape.
        const BrokenCurve* FindLarger(const std::vector<BrokenCurve>& curves)
        {
            if (curves.size() < 2)
                return nullptr;
            const BrokenCurve* larger = &curves.front();
            for (const BrokenCurve& curve : curves)
            {
                if (!IsComparable(*curve.Section) || curve.Section->GetSectionType() != larger->Section->GetSectionType())
                    return Warn(L"Illegal section types!");
                if (!MathUtils::IsGreaterThan(GetSize(*larger->Section), GetSize(*curve.Section), Constants::DOUBLE_EPS))
                    larger = &curve;
            }
            return larger;
        }

        // What the device is connected to, now and from now on.
        template <class Visitor>
        void ReportConnected(const IMepDevice& device, Ids& ids, Visitor visit)
        {
            const IConnectorManager* const pConnectorManager = device.GetConnectorManager();
            if (!pConnectorManager)
                return void(Warn(L"pConnectorManager为空"));
            ids.push_back(pConnectorManager->GetConnectedRdId());
            for (const OwnerPtr<IConnector>& owned : pConnectorManager->GetConnectors())
            {
                const IConnector* const connector = owned.get();
                if (!connector || !connector->IsConnected() || connector->IsConnectedViaElementJoin())
                    continue;
                const IElement* const element = connector->GetConnectedElement();
                if (!element)
                {
                    Warn(L"pConnectedElement为空");
                    continue;
                }
                const IMepFitting* const fitting = Converter::ToMepFitting(element);
                if (const IMepCurve* const curve = Converter::ToMepCurve(element))
                    ids.push_back(curve->GetSectionSizeRdId());
                else if (fitting && fitting->GetFittingPartType() == FittingPartType::Transition)
                    ids.push_back(fitting->GetShouldUpdateDriveParameterLaterRdId());
                visit(*element);
            }
        }

        IMepDevice* FindDevice(const ICalculator& calculator)
        {
            IMepDevice* const pMepDevice = Converter::ToMepDevice(calculator.GetTarget());
            return pMepDevice ? pMepDevice : static_cast<IMepDevice*>(Warn(L"pMepDevice为空"));
        }
    } // namespace

    void MepDevicePositionCalculator::ReportInputDataIds(Ids* ids) const
    {
        const IMepDevice* const device = FindDevice(*this);
        if (!device)
            return;
        ReportConnected(*device, *ids, [&](const IElement& element) {
            if (const IElementPosition* const position = element.GetElementPosition())
                ids->push_back(position->GetPositionRdId());
        });
        ReportPlane(GetDocument()->GetElement(IElementPosition::GetAssociatedPlaneId(GetTarget())), ids);
    }

    void MepDevicePositionCalculator::Execute()
    {
        const IMepDevice* const device = FindDevice(*this);
        if (!device)
            return;
        const std::vector<BrokenCurve> curves = GetValveBreaksMepCurves(*device);
        const BrokenCurve* const larger = FindLarger(curves);
        if (!larger)
            return;
        const Coordinate3d axis = larger->OfCurve->GetCoordinate();
        const Vector3d aside = larger->OfDevice->GetCoordinate().GetOrigin() - axis.GetOrigin();
        const Vector3d move = TavoMathUtils::GetProjectVector(aside, axis.GetZ()) - aside;
        if (move.IsZero(Constants::DOUBLE_EPS))
            return;
        IElementPosition* const pElementPosition = GetTarget()->GetElementPosition();
        if (!pElementPosition)
            return void(Warn(L"pElementPosition为空"));
        pElementPosition->Translate(move);
    }

    void MepValveBreaksIntoDriveParameterCalculator::ReportInputDataIds(Ids* ids) const
    {
        if (const IMepDevice* const device = FindDevice(*this))
            ReportConnected(*device, *ids, [](const IElement&) {});
    }

    void MepValveBreaksIntoDriveParameterCalculator::Execute()
    {
        const IMepDevice* const device = FindDevice(*this);
        if (!device)
            return;
        const std::vector<BrokenCurve> curves = GetValveBreaksMepCurves(*device);
        const BrokenCurve* const larger = FindLarger(curves);
        if (!larger)
            return;
        // For work that may turn out to change nothing: the element is not announced as changed.
        auto* const main = const_cast<IConnector*>(device->GetConnectorManager()->GetConnectorById(0));
        if (!main)
            return void(Warn(L"主连接点为空"));
        const ISectionData& section = *larger->Section;
        if (section.GetSectionType() == SectionType::Round)
            return void(ConnectorUtils::ModifyConnectorRadiusBindingParameter(main, section.GetDiameter() / 2));
        const bool isTurned = !Vector3dUtils::IsParallel(main->GetCoordinate().GetY(), larger->OfCurve->GetCoordinate().GetY(), Constants::DOUBLE_EPS);
        ConnectorUtils::ModifyConnectorWidthAndHeightBindingParameter(main, isTurned ? section.GetHeight() : section.GetWidth(),
                                                                      isTurned ? section.GetWidth() : section.GetHeight());
    }

    void MepDeviceReferencePlaneCalculator::ReportInputDataIds(Ids* ids) const
    {
        if (FindDevice(*this))
            ReportPlane(GetDocument()->GetElement(IElementPosition::GetAssociatedPlaneId(GetTarget())), ids);
    }
} // namespace tavo
