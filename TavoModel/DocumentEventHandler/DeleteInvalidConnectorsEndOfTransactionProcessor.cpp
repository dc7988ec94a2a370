/*
 * Works at the end of a transaction on the curves, fittings and devices that it created or
 * changed. Dragged wires are cut loose first, then JointSettler gets its turn, and only what is
 * still wrong after it leads to a refusal, to an ending without the vain joints, or to a cut with
 * a message. Curve connectors left unused are merely noted by Process and removed by On just
 * before the commit. The change observer and the two members that remember ids and shown documents
 * carry state from one transaction to the next.
 */
#include "TavoModel/DocumentEventHandler/DeleteInvalidConnectorsEndOfTransactionProcessor.h"

#include "TavoModel/DocumentEventHandler/JointCheck.h"
#include "TavoModel/DocumentEventHandler/JointSettler.h"
#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepElementJoin.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundModel/Categories.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Adds both elements of each joint it cuts to the set, so that a message can point to
        // either side. What was in the set before stays, which lets several calls fill one set.
        void CutInvalidConnectors(IElement& element, std::set<ElementId>& cutIds)
        {
            for (IConnector* const connector : ConnectorUtils::GetAllConnectors(&element))
            {
                if (!connector)
                    Warn(L"opConnector为空");
                else if (connector->IsConnected() && !JointCheck::IsValidConnector(connector))
                    if (IConnector* const partner = connector->GetConnectedConnector()) // none while a linked file isn't loaded
                    {
                        // The partner's id has to be read before the connection is undone, as the
                        // connector can't name its partner afterwards.
                        cutIds.insert({element.GetElementId(), connector->GetConnectedElementId()});
                        connector->DisconnectFrom(partner);
                    }
            }
        }

        // Along curves, but for wires.
        std::vector<int32_t> FindUnusedConnectors(const IElement& element)
        {
            std::vector<int32_t> ids;
            // Connectors at the ends of a curve are of another type and stay, joined or not. Ids
            // are handed out instead of pointers, because the caller removes the connectors one
            // after another.
            if (TavoAndZundElementConverter::ToMepCurve(&element) && !TavoAndZundElementConverter::ToWire(&element))
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&element))
                    if (connector && connector->GetConnectorType() == ConnectorType::Curve && !connector->IsConnected())
                        ids.push_back(connector->GetConnectorId());
            return ids;
        }

        // Gathers the joints made in this transaction that didn't come together. Null connectors
        // may be passed on, as IsTriedInVain turns them down.
        std::vector<const IConnector*> GetConnectorsTriedInVain(const std::vector<IElement*>& elements)
        {
            std::vector<const IConnector*> connectors;
            for (const IElement* const element : elements)
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                    if (JointCheck::IsTriedInVain(connector))
                        connectors.push_back(connector);
            return connectors;
        }

        // Goes from the link to its proxies, from these to their joins, and takes the side of each
        // join that isn't the proxy. If a join has the proxy first and curve 12 second, curve 12
        // is listed. An element with two such joins is listed twice.
        std::vector<IElement*> GetElementsJoinedTo(const ILinkDocumentElement& link)
        {
            IDocument* const document = link.GetDocument();
            std::vector<IElement*> elements;
            if (const IMepElementJoinManager* const joins = IMepElementJoinManager::Get(std::as_const(document)))
                for (const ElementId& proxyId : link.GetProxyElementIds())
                    for (const ElementId& joinId : joins->GetMepElementJoinIds(proxyId))
                        if (const IMepElementJoin* const join = TavoAndZundElementConverter::ToMepElementJoin(document->GetElement(joinId)))
                            if (IElement* const element =
                                    document->GetElement(join->GetFirstElementId() == proxyId ? join->GetSecondElementId() : join->GetFirstElementId()))
                                elements.push_back(element);
            return elements;
        }
    } // namespace

    DeleteInvalidConnectorsEndOfTransactionProcessor::DeleteInvalidConnectorsEndOfTransactionProcessor(IDocument* document)
        : m_Id(GenerateId()), m_pDocument(document), m_changedElementsCollector(IElementsChangeObserver::Create())
    {
        if (!m_pDocument)
        {
            Warn(L"m_pDocument为空");
            return;
        }
        m_changedElementsCollector->StartObserve(m_pDocument);
        // The event is given this object itself, so the destructor has to take it out again before
        // the object goes.
        m_pDocument->GetTransactionEvent()->Add(this);
    }

    DeleteInvalidConnectorsEndOfTransactionProcessor::~DeleteInvalidConnectorsEndOfTransactionProcessor()
    {
        m_changedElementsCollector->StopObserve();
        if (m_pDocument)
            m_pDocument->GetTransactionEvent()->Delete(this);
    }

    // Both early returns leave before anything but wires is cut, before unused connectors are
    // noted and before the collected changes are cleared.
    void DeleteInvalidConnectorsEndOfTransactionProcessor::Process(IDocument* document)
    {
        if (!document)
            return void(Warn(L"pDoc为空"));
        std::vector<ElementId> created;
        std::vector<ElementId> changed;
        m_changedElementsCollector->CollectChangedElementIds(&created, nullptr, &changed);
        // One set for both lists, so that an element that was created and then changed is handled
        // once. Deleted elements aren't asked for.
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
        std::set<ElementId> draggedIds; // the user knows of them
        for (IElement* const element : elements)
            if (TavoAndZundElementConverter::ToWire(element)) // those that were dragged away don't go back
                CutInvalidConnectors(*element, draggedIds);
        JointSettler::Settle(*document, elements);
        MepNetworkUpdater* const updater = MepNetworkUpdaterManager::GetNetworkUpdater(document);
        // Asked after settling, so that a gap that could be closed is no reason to refuse. Without
        // an updater, or with one switched off, nothing is refused and bad joints go on to the
        // cutting below.
        if (updater && updater->IsSwitchedOn())
            if (const std::optional<RefusalReason> fault = JointCheck::FindFault(elements, created))
                return updater->Refuse(*fault);
        // Only joints that are new and failed are offered here. If EndWithout returns true, the
        // work ends and nothing more is cut.
        if (updater && m_VainJoints.EndWithout(GetConnectorsTriedInVain(elements), *document, *updater))
            return;
        RefusalReason cut{VainJoints::Reason, {}};
        for (IElement* const element : elements)
            CutInvalidConnectors(*element, cut.ElementIds);
        // Takes all the ids and not the filtered elements: a link is neither a curve nor an
        // instance, so a moved one would be missing there.
        CutWhatLinksHaveLeft(*document, ids, cut.ElementIds);
        if (!cut.ElementIds.empty())
            cut.Show(*document);
        for (const IElement* const element : elements)
            if (!FindUnusedConnectors(*element).empty())
                m_IdsWithUnused.insert(element->GetElementId());
        m_changedElementsCollector->ClearChangedElementIds(); // its own work needs no second look
    }

    // Not at the end of a step: a later one may still join them.
    void DeleteInvalidConnectorsEndOfTransactionProcessor::On(ITransactionEventArgs* args)
    {
        if (!args || args->GetEventKind() != ITransactionEventArgs::BeforeCommit || m_IdsWithUnused.empty())
            return;
        // The set is emptied before the work starts, so the next commit begins afresh. Elements
        // and connectors are looked up again, since a later step may have deleted the curve or
        // joined something to it. What isn't a curve yields no ids, so the conversion below has a
        // curve to work on.
        for (const ElementId& id : std::exchange(m_IdsWithUnused, {}))
            if (IElement* const element = TavoDocumentUtils::GetRawElement(m_pDocument, id))
                for (const int32_t connectorId : FindUnusedConnectors(*element))
                    TavoAndZundElementConverter::ToMepCurve(element)->RemoveCurveConnector(connectorId);
        // Removing connectors changes the curves again; without this the next Process would take
        // them for edits of the user.
        m_changedElementsCollector->ClearChangedElementIds();
    }

    // Links that were moved, and those that show another document, a revised one or one that wasn't loaded before.
    void DeleteInvalidConnectorsEndOfTransactionProcessor::CutWhatLinksHaveLeft(const IDocument& document, const std::set<ElementId>& changedIds,
                                                                                std::set<ElementId>& cutIds)
    {
        // Goes through every link, because the document behind it can change while the link
        // element itself isn't among the changed ones.
        for (const IElement* const element : document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_LINK_DOCUMENT_ELEMENT))
        {
            const auto* const link = ObjectCast<ILinkDocumentElement>(element);
            const IDocument* const linked = link ? link->GetLinkedDocument() : nullptr;
            if (!linked)
                continue;
            // If link 7 showed document 3 and now shows document 5, its joints are checked and 5
            // is stored; after that it is skipped until it changes or shows another one. A link
            // that isn't loaded never gets here and keeps its old entry.
            RuntimeId& shown = m_ShownDocuments[link->GetElementId()];
            if (shown == linked->GetRuntimeId() && !changedIds.contains(link->GetElementId()))
                continue;
            shown = linked->GetRuntimeId();
            for (IElement* const joined : GetElementsJoinedTo(*link))
                CutInvalidConnectors(*joined, cutIds);
        }
    }
} // namespace tavo
