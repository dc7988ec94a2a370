/*
 * Keeps a curve's graphics, ends, plane and connectors in step with what they depend on. In each
 * calculator ReportInputDataIds lists the data that the output is derived from, and Execute does
 * the work on the target curve. The ids chain the calculators: the one for positions lists the
 * reference plane's id, which is the output of another, so a moved level is dealt with before the
 * ends are adjusted. The document's NeighbourUpdater is the state they share: the plane's
 * calculator tells it of a move, and two later ones ask it whether to put their work off.
 */
#include "TavoModel/MepCurve/MepCurveCalculators.h"

#include "TavoModel/ElementPosition/NeighbourUpdater.h"
#include "TavoModel/ElementPosition/PlaceInputs.h"
#include "TavoModel/MepCurve/MepCurveKind.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundModel/Family.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // The graphics of the family instance that a connector is joined to; a joined curve gives nothing.
        void ReportConnectedInstance(const IElement* connected, std::vector<RegenDataId>* ids)
        {
            const IInstance* const instance = ObjectCast<IInstance>(connected);
            if (!instance)
                return;
            const IGraphicsElementShapeComponent* const graphics = instance->GetBaseGRepComponent();
            if (!graphics)
                return void(Warn(L"pBaseGrepComponent为空"));
            ids->push_back(graphics->GetGraphicsShapeRdId());
        }

        // Of a device: one that doesn't wait for the curve itself, as those within a run or along it do.
        bool IsAtEnd(const IConnector& connector, const IElement& connected)
        {
            // The last test matters for a valve or accessory that sits at the curve's end: its
            // connector isn't of the Curve type and it is a device, yet it waits for the curve.
            // Were the curve to wait for it too, the two would depend on each other in a circle.
            return connector.GetConnectorType() != ConnectorType::Curve && Converter::ToMepDevice(&connected) &&
                   !DeviceUtils::IsAccessoryOrValve(connected.GetBasicInformation()->GetCategoryUid());
        }
    } // namespace

    template <class Derived>
    IMepCurve* MepCurveCalculator<Derived>::GetCurve() const
    {
        // The method is const but hands out a curve that can be changed, since Execute needs one;
        // the reports take it through GetConstCurve.
        IElement* const element = GetTarget();
        if (!element)
            return Warn(L"pGenericElement为空");
        IMepCurve* const curve = Converter::ToMepCurve(element);
        if (!curve)
            return Warn(L"pMepCurve为空");
        return curve;
    }

    template <class Derived>
    bool MepCurveCalculator<Derived>::PostponeIfClosed() const
    {
        NeighbourUpdater* const updater = NeighbourUpdater::Get(GetDocument());
        // Without an updater or a target the answer is false, and the caller goes on to GetCurve,
        // which warns of a missing target. The target is tested before it is dereferenced.
        return updater && GetTarget() && updater->PostponeIfClosed(*GetTarget());
    }

    void MepCurveGRepCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IElement* const element = GetTarget();
        if (!element)
            return void(Warn(L"pGenericElement为空"));
        const IElementBasicInformation* const information = element->GetBasicInformation();
        if (!information)
            return void(Warn(L"pElementBasicInformation为空"));
        // Ids are pushed as they are found, so a return further down leaves those already in the
        // list.
        ids->push_back(information->GetBasicInformationRdId());
        const IMepCurve* const curve = Converter::ToMepCurve(element);
        if (!curve)
            return void(Warn(L"pMepCurve为空"));
        ids->push_back(curve->GetSectionSizeRdId());
        if (const IConnectorManager* const connectors = curve->GetConnectorManager()) // a free end is drawn, a joined one is not
            ids->insert(ids->end(), {connectors->GetConnectedRdId(), connectors->GetDisConnectedRdId()});
        // When the place can't be reported, the transformation and the kind's own inputs are left
        // out as well.
        if (!ReportPlace(*element, ids))
            return;
        // MepCurveTransformationComponent marks this id at the end of a successful move, and that
        // is how a moved curve comes to be redrawn.
        if (element->GetTransformationComponent())
            ids->push_back(IElementTransformationComponent::GetTransformedRdId(element->GetElementId()));
        if (const auto* const kind = dynamic_cast<const MepCurveKind*>(curve))
            kind->ReportGraphicsInputs(ids);
    }

    void MepCurveGRepCalculator::Execute()
    {
        IMepCurve* const curve = GetCurve();
        if (!curve)
            return;
        // How a curve is drawn is left to its kind, so a curve that isn't a MepCurveKind is warned
        // of and keeps the graphics it has.
        auto* const kind = dynamic_cast<MepCurveKind*>(curve);
        if (!kind)
            return void(Warn(L"还未实现相关逻辑"));
        kind->RegenGRep();
    }

    void MepCurvePositionCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IMepCurve* const curve = GetConstCurve();
        if (!curve)
            return;
        // The target needs no test of its own here: GetConstCurve gave a curve, which it does only
        // for an existing target.
        const IElementPosition* const position = GetTarget()->GetElementPosition();
        if (!position)
            return void(Warn(L"pElementPosition为空"));
        if (!ReportPlane(GetDocument()->GetElement(position->GetPlaneElementId()), ids))
            return;
        const IConnectorManager* const pConnectorManager = curve->GetConnectorManager();
        if (!pConnectorManager)
            return void(Warn(L"pConnectorManager为空"));
        ids->push_back(curve->GetReferencePlaneRdId()); // whose calculator looks first what a level has moved
        ids->push_back(pConnectorManager->GetConnectedRdId());
        // Looks at the connectors that aren't of the Curve type. Those that are belong to
        // CurveConnectorPositionCalculator, which moves them along with their partners; here they
        // would make the curve's ends wait for what merely sits along it.
        for (const auto& owned : pConnectorManager->GetConnectors())
        {
            const IConnector* const connector = owned.get();
            if (!connector)
                Warn(L"opConnector为空");
            else if (connector->GetConnectorType() != ConnectorType::Curve)
                if (const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InDocument))
                    ReportConnectedInstance(partner->GetOwnerElement(), ids);
        }
    }

    void MepCurvePositionCalculator::Execute()
    {
        // PostponeIfClosed is asked before the curve is fetched. When it is true the curve is null
        // and the ends stay as they are in this run; adjusting them now would use neighbours that
        // have yet to follow the level.
        if (IMepCurve* const curve = PostponeIfClosed() ? nullptr : GetCurve())
            InternalTavoElementUtils::AdjustMepCurveWhileConnectedConnectorChanged(curve);
    }

    void MepCurveReferencePlaneCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        if (!GetConstCurve())
            return;
        const IElementPosition* const position = GetTarget()->GetElementPosition();
        if (!position)
            return void(Warn(L"pElementPosition为空"));
        ids->push_back(position->GetAssociatedPlaneRdId());
        // The result isn't looked at, unlike in the position calculator: even if the curve's own
        // plane can't be reported, the planes of its neighbours still have to be.
        ReportPlane(GetDocument()->GetElement(position->GetPlaneElementId()), ids);
        // Takes in the connectors along the curve too, because a neighbour there can also stand on
        // a level that moves.
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(std::as_const(*this).GetTarget()))
            if (const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InDocument))
            {
                const IElement& connected = *partner->GetOwnerElement();
                ReportPlane(GetDocument()->GetElement(IElementPosition::GetAssociatedPlaneId(&connected)), ids);
                // The plane of every joined neighbour counts, but the graphics only of a device at
                // the end. For a valve in the run just its plane is listed.
                if (IsAtEnd(*connector, connected))
                    ReportConnectedInstance(&connected, ids);
            }
    }

    void MepCurveReferencePlaneCalculator::Execute()
    {
        // The curve itself isn't changed here. The move is handed to the updater, which
        // PostponeIfClosed asks later on; without an updater nothing is done.
        NeighbourUpdater* const updater = NeighbourUpdater::Get(GetDocument());
        if (const IMepCurve* const curve = updater ? GetConstCurve() : nullptr)
            updater->OnNeighbourMoved(*curve);
    }

    void CurveConnectorPositionCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IMepCurve* const curve = GetConstCurve();
        if (!curve)
            return;
        const IConnectorManager* const pConnectorManager = curve->GetConnectorManager();
        if (!pConnectorManager)
            return void(Warn(L"pConnectorManager为空"));
        // The counterpart of the loop in MepCurvePositionCalculator: here the connectors of the
        // Curve type count and the others are passed over, so between them the two calculators
        // cover both sorts.
        for (const auto& owned : pConnectorManager->GetConnectors())
        {
            const IConnector* const connector = owned.get();
            if (!connector)
                Warn(L"opConnector为空");
            else if (connector->GetConnectorType() == ConnectorType::Curve)
                ReportConnectedInstance(connector->GetConnectedElement(), ids);
        }
    }

    void CurveConnectorPositionCalculator::Execute()
    {
        IMepCurve* const curve = PostponeIfClosed() ? nullptr : GetCurve();
        if (!curve)
            return;
        IConnectorManager* const pConnectorManager = curve->GetConnectorManager();
        if (!pConnectorManager)
            return void(Warn(L"pConnectorManager为空"));
        // A connector along the curve that has no partner keeps its place. The type is tested
        // first, so the connectors at the ends are left to the position calculator.
        for (const auto& connector : pConnectorManager->GetConnectorsFW())
            if (!connector)
                Warn(L"opConnector为空");
            else if (connector->GetConnectorType() == ConnectorType::Curve)
                if (ConnectorUtils::GetPartner(connector.get(), Joined::Anywhere))
                    connector->MoveTo(TavoMepCurveUtils::GetPlaceOfJoined(*connector));
    }

    void MepCurveSystemTypeCodeChangeCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IMepCurve* const curve = GetConstCurve();
        if (!curve)
            return;
        // A curve that belongs to no system gives no element here. That is an ordinary state, so
        // it ends without a warning and without inputs.
        const IElement* const element = GetDocument()->GetElement(curve->GetMepSystemId());
        if (!element)
            return;
        const IMepSystem* const pMepSystem = Converter::ToMepSystem(element);
        if (!pMepSystem)
            return void(Warn(L"pMepSystem为空"));
        // Execute does nothing for this calculator; its use is the link itself. The code's id goes
        // in, the curve's own id for a system change comes out, and whatever lists the latter
        // follows the code.
        if (const RegenDataId id = pMepSystem->GetMepSystemTypeCodeUpdateRdId(); id.OwnerElementId.IsValid()) // ventilation and trays have no codes
            ids->push_back(id);
    }
} // namespace tavo
