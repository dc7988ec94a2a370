#include "TavoModel/DocumentEventHandler/DeleteInvalidConnectorsEndOfTransactionProcessor.h"

#include <cmath>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double GreatestElectricalDistance = 500;
        constexpr double GreatestDistance = 10;
        constexpr double GreatestAngle = Constants::MATH_PI / 180 * 5;

        bool IsBeingReversed(const IConnector& connector)
        {
            IMepCurveReverseProcessorManager* const pMepCurveReverseProcessorManager = IMepCurveReverseProcessorManager::Get();
            if (!pMepCurveReverseProcessorManager)
                return Warn(L"pMepCurveReverseProcessorManager为空");
            const IElement* const pOwnerElement = connector.GetOwnerElement();
            return pOwnerElement && pMepCurveReverseProcessorManager->GetMepCurveReverseProcessor(pOwnerElement->GetDocument());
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
        const double limit = connector->GetConnectorDomain() == ConnectorDomain::Electrical ? GreatestElectricalDistance : GreatestDistance;
        const Coordinate3d own = connector->GetCoordinate();
        const Coordinate3d other = ConnectorUtils::GetConnectedCoordinate(*connector);
        const Vector3d gap = own.GetOrigin() - other.GetOrigin();
        if (TavoAndZundElementConverter::ToWire(connector->GetOwnerElement()) || TavoAndZundElementConverter::ToWire(partner->GetOwnerElement()))
            return MathUtils::IsLessThan(std::hypot(gap.GetX(), gap.GetY()), limit, Constants::DOUBLE_EPS); // wires are drawn in plan
        if (MathUtils::IsGreaterThan(gap.GetLength(), limit, Constants::DOUBLE_EPS))
            return false;
        const double angle = Vector3dUtils::GetAngle(own.GetZ() * -1, other.GetZ());
        return !MathUtils::IsGreaterThan(angle, GreatestAngle, Constants::DOUBLE_EPS) ||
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
        for (const ElementId& id : ids)
        {
            IElement* const element = TavoDocumentUtils::GetRawElement(document, id);
            if (element && !element->GetBasicInformation()->IsExcluded() &&
                (TavoAndZundElementConverter::ToMepInstance(element) || TavoAndZundElementConverter::ToMepCurve(element)))
                RemoveInvalidConnectors(*element);
        }
        m_changedElementsCollector->ClearChangedElementIds(); // its own work needs no second look
    }
} // namespace tavo
