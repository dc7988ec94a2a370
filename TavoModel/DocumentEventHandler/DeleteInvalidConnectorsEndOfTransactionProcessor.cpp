#include "TavoModel/DocumentEventHandler/DeleteInvalidConnectorsEndOfTransactionProcessor.h"

#include "TavoModel/DocumentEventHandler/JointCheck.h"
#include "TavoModel/DocumentEventHandler/JointSettler.h"
#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoDocumentUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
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
                else if (!JointCheck::IsValidConnector(connector))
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
        JointSettler::Settle(*document, elements);
        MepNetworkUpdater* const updater = MepNetworkUpdaterManager::GetNetworkUpdater(document);
        if (updater && updater->IsSwitchedOn())
            if (const std::optional<JointFault> fault = JointCheck::FindFault(elements, created))
                return fault == JointFault::SizeStranded ? updater->Refuse(L"相邻管道无法连接新的管径!") : updater->Refuse();
        for (IElement* const element : elements)
            RemoveInvalidConnectors(*element);
        m_changedElementsCollector->ClearChangedElementIds(); // its own work needs no second look
    }
} // namespace tavo
