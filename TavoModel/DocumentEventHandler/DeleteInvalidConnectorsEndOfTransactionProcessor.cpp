#include "TavoModel/DocumentEventHandler/DeleteInvalidConnectorsEndOfTransactionProcessor.h"

#include <algorithm>
#include <cmath>

#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double GreatestElectricalDistance = 500;

        bool IsBeingReversed(const IConnector& connector)
        {
            IMepCurveReverseProcessorManager* const pMepCurveReverseProcessorManager = IMepCurveReverseProcessorManager::Get();
            if (!pMepCurveReverseProcessorManager)
                return Warn(L"pMepCurveReverseProcessorManager为空");
            const IElement* const pOwnerElement = connector.GetOwnerElement();
            return pOwnerElement && pMepCurveReverseProcessorManager->GetMepCurveReverseProcessor(pOwnerElement->GetDocument());
        }

        // Whether the joint is older than the transaction: then the edit that tears it is refused.
        bool IsFormerJoint(const IConnector& connector)
        {
            const IElement& element = *connector.GetOwnerElement();
            const IElement* const former = UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId());
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(former), [&](const IConnector* old) {
                return old && old->GetConnectorId() == connector.GetConnectorId() && old->GetConnectedElementId() == connector.GetConnectedElementId();
            });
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
            const Vector3d place = partner->GetCoordinate().GetOrigin();
            return std::abs(Vector3dUtils::Distance(start, place) + Vector3dUtils::Distance(place, end) - Vector3dUtils::Distance(start, end)) <=
                   TavoConstants::TavoLengthTolerance;
        }

        bool IsTorn(const IElement& element)
        {
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(&element), [](const IConnector* connector) {
                return connector && connector->IsConnected() && connector->GetConnectorDomain() != ConnectorDomain::Electrical &&
                       (!DeleteInvalidConnectorsEndOfTransactionProcessor::IsValidConnector(connector) || !IsOnCurve(*connector)) && IsFormerJoint(*connector);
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
        const double limit = connector->GetConnectorDomain() == ConnectorDomain::Electrical ? GreatestElectricalDistance : TavoConstants::MaxJointGap;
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
        if (updater && updater->IsSwitchedOn() && std::ranges::any_of(elements, [](const IElement* element) { return IsTorn(*element); }))
            return updater->Refuse();
        for (IElement* const element : elements)
            RemoveInvalidConnectors(*element);
        m_changedElementsCollector->ClearChangedElementIds(); // its own work needs no second look
    }
} // namespace tavo
