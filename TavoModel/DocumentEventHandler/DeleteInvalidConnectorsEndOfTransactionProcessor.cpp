#include "TavoModel/DocumentEventHandler/DeleteInvalidConnectorsEndOfTransactionProcessor.h"

#include <algorithm>
#include <cmath>

#include "TavoModel/Connector/Connector.h"
#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"
#include "TavoModel/PipingFitting/TransitionManager.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/FollowingMoves.h"
#include "TavoModelInterface/ICableTray.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double GreatestSettledAngle = 1e-9; // radians
        constexpr int MostRounds = 12;                // the shorter the curves between large fittings, the more it takes them to come to rest

        bool IsBeingReversed(const IConnector& connector)
        {
            IMepCurveReverseProcessorManager* const pMepCurveReverseProcessorManager = IMepCurveReverseProcessorManager::Get();
            if (!pMepCurveReverseProcessorManager)
                return Warn(L"pMepCurveReverseProcessorManager为空");
            const IElement* const pOwnerElement = connector.GetOwnerElement();
            return pOwnerElement && pMepCurveReverseProcessorManager->GetMepCurveReverseProcessor(pOwnerElement->GetDocument());
        }

        // Whether the joint takes the place of an older one, in a run that was put in order.
        bool IsRejoined(const IConnector& connector)
        {
            const IElement& element = *connector.GetOwnerElement();
            const MepNetworkUpdater* const updater = MepNetworkUpdaterManager::GetNetworkUpdater(element.GetDocument());
            return updater && (updater->IsRejoined(element.GetElementId()) || updater->IsRejoined(connector.GetConnectedElementId()));
        }

        // Whether the joint is older than the transaction: then the edit that tears it is refused.
        bool IsFormerJoint(const IConnector& connector)
        {
            const IElement& element = *connector.GetOwnerElement();
            if (IsRejoined(connector))
                return true;
            const IElement* const former = UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId());
            const IElement* const partner = connector.GetConnectedElement();
            const bool isBridged = FittingPartTypeUtils::IsTransitionFitting(TavoAndZundElementConverter::ToMepFitting(partner)) &&
                                   !UserTransactionUtils::GetFormerElement(element.GetDocument(), partner->GetElementId()); // it has come between
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(former), [&](const IConnector* old) {
                return old && old->GetConnectorId() == connector.GetConnectorId() &&
                       (isBridged ? old->GetConnectedElementId().IsValid() : old->GetConnectedElementId() == connector.GetConnectedElementId());
            });
        }

        bool HasNewSize(const IConnector& connector)
        {
            const IElement& element = *connector.GetOwnerElement();
            const IElement* const former = UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId());
            if (const IMepCurve* const old = TavoAndZundElementConverter::ToMepCurve(former))
            {
                const IMepCurve& curve = *TavoAndZundElementConverter::ToMepCurve(&element);
                return old->GetDiameter() != curve.GetDiameter() || old->GetWidth() != curve.GetWidth() || old->GetHeight() != curve.GetHeight();
            }
            for (const IConnector* const old : ConnectorUtils::GetAllConnectors(former))
                if (const OwnerPtr<ISectionData> section = old && old->GetConnectorId() == connector.GetConnectorId() ? old->GetSectionData() : nullptr)
                    return !section->IsEqual(connector.GetSectionData().get());
            return false;
        }

        // Of what is joined: neither adapts to the other, as transitions do. Two devices are left to the designer.
        bool AreRigid(const IElement& element, const IElement& partner)
        {
            using Utils = FittingPartTypeUtils;
            const IMepFitting* const fittings[] = {TavoAndZundElementConverter::ToMepFitting(&element), TavoAndZundElementConverter::ToMepFitting(&partner)};
            if (std::ranges::any_of(fittings, [](const IMepFitting* fitting) { return Utils::IsTransitionFitting(fitting) || Utils::IsUnionFitting(fitting); }))
                return false;
            const auto isBent = [](const IMepFitting* fitting) {
                return Utils::IsElbowFitting(fitting) || Utils::IsTeeFitting(fitting) || Utils::IsCrossFitting(fitting);
            };
            return TavoAndZundElementConverter::ToMepCurve(&element) ||
                   (!TavoAndZundElementConverter::ToMepCurve(&partner) && std::ranges::any_of(fittings, isBent));
        }

        // Whether a size was changed, or ducts or instances were joined, that no transition can bridge.
        bool IsSizeStranded(const IElement& element, bool isNew)
        {
            const bool isKnown = isNew || UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId());
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(&element), [&](const IConnector* connector) {
                const IConnector* const partner = connector && !connector->IsConnectedViaElementJoin() ? connector->GetConnectedConnector() : nullptr;
                if (!partner || connector->GetConnectorDomain() == ConnectorDomain::Electrical) // wires have no size
                    return false;
                const bool isFormerJoint = IsFormerJoint(*connector);
                const bool isChecked = connector->GetConnectorDomain() == ConnectorDomain::Duct || InternalTavoElementUtils::IsJoinedDirectly(*connector);
                if (!isFormerJoint && (!isKnown || !isChecked))
                    return false;
                return AreRigid(element, *partner->GetOwnerElement()) &&
                       (!isFormerJoint || IsRejoined(*connector) || HasNewSize(*connector) || HasNewSize(*partner)) &&
                       TransitionManager::NeedAddTransition(connector, partner);
            });
        }

        bool IsAskew(const IConnector* connector)
        {
            const IConnector* const partner = connector ? connector->GetConnectedConnector() : nullptr;
            return partner && Connector::AreTwisted(*connector, *partner);
        }

        std::optional<Vector3d> FindNormal(const IElement* element) // of a duct or cable tray
        {
            const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(element);
            const auto* const duct = ObjectCast<IDuct>(curve);
            const auto* const tray = ObjectCast<ICableTray>(curve);
            return duct ? std::optional(duct->GetCurveNormal()) : tray ? std::optional(tray->GetCurveNormal()) : std::nullopt;
        }

        Vector3d GetDirection(const IElement& element)
        {
            const IElementPosition& position = *element.GetElementPosition();
            return (position.GetPointByIndex(1) - position.GetPointByIndex(0)).Normalize();
        }

        // Whether a curve was rolled or turned so that its section stands askew to what it is joined to, or the fitting between them to that.
        bool IsTwisted(const IElement& element)
        {
            const std::optional<Vector3d> normal = FindNormal(&element);
            const IElement* const former = normal ? UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId()) : nullptr;
            const std::optional<Vector3d> old = FindNormal(former);
            if (!old || (Vector3dUtils::IsEqual(*old, *normal, Constants::DOUBLE_EPS) &&
                         Vector3dUtils::IsEqual(GetDirection(*former), GetDirection(element), Constants::ANGLE_EPS)))
                return false;
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(&element), [](const IConnector* connector) {
                const IElement* const neighbour = connector ? connector->GetConnectedElement() : nullptr;
                return IsAskew(connector) ||
                       (TavoAndZundElementConverter::ToMepFitting(neighbour) && std::ranges::any_of(ConnectorUtils::GetAllConnectors(neighbour), IsAskew));
            });
        }

        std::vector<Vector3d> GetPlaces(const std::vector<IElement*>& elements)
        {
            std::vector<Vector3d> places;
            for (const IElement* const element : elements)
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                    places.push_back(connector ? connector->GetCoordinate().GetOrigin() : Vector3d());
            return places;
        }

        // Where joints are exact, regenerating them again moves nothing.
        std::vector<IElement*> GetUnsettled(const std::vector<IElement*>& elements)
        {
            std::vector<IElement*> unsettled;
            std::ranges::copy_if(elements, std::back_inserter(unsettled), [](const IElement* element) {
                return std::ranges::any_of(ConnectorUtils::GetAllConnectors(element), [](const IConnector* connector) {
                    return !Connector::IsExactWithin(connector, Constants::DOUBLE_EPS, GreatestSettledAngle);
                });
            });
            return unsettled;
        }

        // Others made room for it then, perhaps after they were drawn.
        bool WasMadeRoomFor(const IElement* element)
        {
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(element), [](const IConnector* connector) {
                return connector && InternalTavoElementUtils::IsJoinedDirectly(*connector) && HasNewSize(*connector);
            });
        }

        // Transitions have come by now where they can. Of two curves that are joined without a fitting, one comes to the other.
        void PutEndsOntoCurves(const IElement& element)
        {
            auto* const curve = const_cast<IMepCurve*>(TavoAndZundElementConverter::ToMepCurve(&element));
            if (!TavoMepCurveUtils::IsStraight(curve))
                return;
            for (const int32_t id : {0, 1})
            {
                const IConnector* const connector = std::as_const(*curve).GetConnectorManager()->GetConnectorById(id);
                const IConnector* const partner = FollowingMoves::GetPartner(connector);
                if (!partner || !TavoAndZundElementConverter::ToMepCurve(partner->GetOwnerElement()) || partner->GetConnectorType() == ConnectorType::Curve ||
                    Connector::IsExactWithin(connector, Constants::DOUBLE_EPS, Constants::MATH_PI) ||
                    !DeleteInvalidConnectorsEndOfTransactionProcessor::IsValidConnector(connector))
                    continue;
                const Vector3d place = partner->GetCoordinate().GetOrigin();
                id == 0 ? curve->SetStartPoint(place) : curve->SetEndPoint(place);
            }
        }

        // A calculator runs once in a regeneration; what it would do about later changes is done here.
        void Settle(const IDocument& document, const std::vector<IElement*>& elements)
        {
            const bool isRoomMade = std::ranges::any_of(elements, WasMadeRoomFor);
            for (int round = 0; round < MostRounds; ++round)
            {
                const std::vector<IElement*> open = isRoomMade ? elements : GetUnsettled(elements);
                if (open.empty())
                    return;
                std::vector<ElementId> ids;
                for (const IElement* const element : open)
                    ids.push_back(element->GetElementId());
                const std::vector<Vector3d> places = GetPlaces(open);
                for (const IElement* const element : open)
                    PutEndsOntoCurves(*element);
                document.GetRegenerator()->RegenerateElements(ids);
                if (std::ranges::equal(places, GetPlaces(open),
                                       [](const Vector3d& a, const Vector3d& b) { return Vector3dUtils::IsEqual(a, b, Constants::DOUBLE_EPS); }))
                    return;
            }
        }

        // What is joined along a curve has to lie on it.
        bool IsOnCurve(const IConnector& connector)
        {
            const IConnector* const partner = connector.GetConnectedConnector();
            const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(connector.GetOwnerElement());
            if (!partner || !curve || connector.GetConnectorType() != ConnectorType::Curve || TavoAndZundElementConverter::ToWire(connector.GetOwnerElement()))
                return true;
            const Vector3d start = curve->GetStartPoint();
            const Vector3d end = curve->GetEndPoint();
            Vector3d place = partner->GetCoordinate().GetOrigin();
            if (FollowingMoves::IsAirTerminalOnDuct(*partner->GetOwnerElement())) // on its face
                place = start + TavoMathUtils::GetProjectVector(place - start, end - start);
            return std::abs(Vector3dUtils::Distance(start, place) + Vector3dUtils::Distance(place, end) - Vector3dUtils::Distance(start, end)) <=
                   TavoConstants::TavoLengthTolerance;
        }

        // A transition whose length was typed as zero or less: its pipes would lie within each other.
        bool IsInsideOut(const IElement& element)
        {
            const IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(&element);
            const std::vector<const IConnector*> ends =
                FittingPartTypeUtils::IsTransitionFitting(fitting) ? ConnectorUtils::GetAllConnectors(&element) : std::vector<const IConnector*>();
            if (ends.size() != 2 || !ends[0] || !ends[1] || !ConnectorUtils::HasConnectedConnector(&element))
                return false;
            const Coordinate3d start = ends[0]->GetCoordinate();
            return !((ends[1]->GetCoordinate().GetOrigin() - start.GetOrigin()).Dot(-start.GetZ()) > Constants::DOUBLE_EPS); // true for what is no number
        }

        bool IsTorn(const IElement& element)
        {
            return IsInsideOut(element) || std::ranges::any_of(ConnectorUtils::GetAllConnectors(&element), [](const IConnector* connector) {
                       return connector && connector->IsConnected() && connector->GetConnectorDomain() != ConnectorDomain::Electrical &&
                              (!DeleteInvalidConnectorsEndOfTransactionProcessor::IsValidConnector(connector) || !IsOnCurve(*connector)) &&
                              IsFormerJoint(*connector);
                   });
        }

        void RemoveInvalidConnectors(IElement& element)
        {
            IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(&element);
            const bool isWire = TavoAndZundElementConverter::ToWire(&element) != nullptr;
            std::vector<int32_t> unused;
            for (IConnector* const connector : ConnectorUtils::GetAllConnectors(&element))
            {
                if (!connector)
                    Warn(L"opConnector为空");
                else if (!connector->IsConnected())
                {
                    if (curve && !isWire && connector->GetConnectorType() == ConnectorType::Curve)
                        unused.push_back(connector->GetConnectorId());
                }
                else if (!DeleteInvalidConnectorsEndOfTransactionProcessor::IsValidConnector(connector))
                {
                    if (IConnector* const partner = connector->GetConnectedConnector())
                        connector->DisconnectFrom(partner);
                    else
                        Warn(L"pConnectedConnector为空");
                }
            }
            for (const int32_t id : unused)
                curve->RemoveCurveConnector(id);
        }
    } // namespace

    DeleteInvalidConnectorsEndOfTransactionProcessor::DeleteInvalidConnectorsEndOfTransactionProcessor(IDocument* document)
        : m_Id(GenerateId()), m_changedElementsCollector(IElementsChangeObserver::Create())
    {
        if (document)
            m_changedElementsCollector->StartObserve(document);
        else
            Warn(L"m_pDocument为空");
    }

    DeleteInvalidConnectorsEndOfTransactionProcessor::~DeleteInvalidConnectorsEndOfTransactionProcessor()
    {
        m_changedElementsCollector->StopObserve();
    }

    bool DeleteInvalidConnectorsEndOfTransactionProcessor::IsValidConnector(const IConnector* connector)
    {
        if (!connector)
            return Warn(L"pConnector为空");
        const IConnector* const partner = connector->GetConnectedConnector();
        if (!partner || partner->GetConnectorDomain() != connector->GetConnectorDomain())
            return false;
        if (connector->GetConnectorType() == ConnectorType::Curve || partner->GetConnectorType() == ConnectorType::Curve)
            return true;
        const double limit = connector->GetConnectorDomain() == ConnectorDomain::Electrical ? FollowingMoves::MaxElectricalGap : TavoConstants::MaxJointGap;
        const Coordinate3d own = connector->GetCoordinate();
        const Coordinate3d other = ConnectorUtils::GetConnectedCoordinate(*connector);
        const Vector3d gap = own.GetOrigin() - other.GetOrigin();
        if (TavoAndZundElementConverter::ToWire(connector->GetOwnerElement()) || TavoAndZundElementConverter::ToWire(partner->GetOwnerElement()))
            return MathUtils::IsLessThan(std::hypot(gap.GetX(), gap.GetY()), limit, Constants::DOUBLE_EPS); // wires are drawn in plan
        if (MathUtils::IsGreaterThan(gap.GetLength(), limit, Constants::DOUBLE_EPS))
            return false;
        const double angle = Vector3dUtils::GetAngle(own.GetZ() * -1, other.GetZ());
        return !MathUtils::IsGreaterThan(angle, TavoConstants::MaxJointAngle, Constants::DOUBLE_EPS) ||
               (MathUtils::IsEqual(angle, Constants::MATH_PI, Constants::DOUBLE_EPS) && IsBeingReversed(*connector));
    }

    void DeleteInvalidConnectorsEndOfTransactionProcessor::Process(IDocument* document)
    {
        if (!document)
            return void(Warn(L"pDoc为空"));
        std::vector<ElementId> created;
        std::vector<ElementId> changed;
        m_changedElementsCollector->CollectChangedElementIds(&created, nullptr, &changed);
        std::set<ElementId> ids(created.begin(), created.end());
        ids.insert(changed.begin(), changed.end());
        std::vector<IElement*> elements;
        for (const ElementId& id : ids)
        {
            IElement* const element = TavoDocumentUtils::GetRawElement(document, id);
            if (element && !element->GetBasicInformation()->IsExcluded() &&
                (TavoAndZundElementConverter::ToMepInstance(element) || TavoAndZundElementConverter::ToMepCurve(element)))
                elements.push_back(element);
        }
        MepNetworkUpdater* const updater = MepNetworkUpdaterManager::GetNetworkUpdater(document);
        Settle(*document, elements);
        if (updater && updater->IsSwitchedOn())
        {
            if (std::ranges::any_of(elements, [](const IElement* element) { return IsTorn(*element) || IsTwisted(*element); }))
                return updater->Refuse();
            if (std::ranges::any_of(elements, [&](const IElement* element) {
                    return IsSizeStranded(*element, std::ranges::find(created, element->GetElementId()) != created.end());
                }))
                return updater->Refuse(L"相邻管道无法连接新的管径!");
        }
        for (IElement* const element : elements)
            RemoveInvalidConnectors(*element);
        m_changedElementsCollector->ClearChangedElementIds(); // its own work needs no second look
    }
} // namespace tavo
