/*
 * Finds curves that point the wrong way at a joint after a change and hands their ids to the
 * processor registered for the document. Setting a processor also subscribes the manager to the
 * document's transactions and starts an observer that gathers changed elements. On then reads the
 * observer at each event, works out the reversed curves and calls the processor, once while the
 * transaction is still open and again after the commit. One entry per document ties processor and
 * observer together, and both calls depend on it.
 */
#include "TavoModel/DocumentEventHandler/MepCurveReverseProcessorManager.h"

#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        bool CanBeReversed(const IElement* element) // wires have no direction
        {
            return TavoAndZundElementConverter::ToMepCurve(element) && !TavoAndZundElementConverter::ToWire(element);
        }

        // The curves among the elements, and those that are connected to them.
        std::set<ElementId> GetAffectedMepCurveIds(const IDocument& document, const std::vector<ElementId>& ids)
        {
            // A set, because a curve can be found several times: as a changed element itself and
            // through instances at either end.
            std::set<ElementId> curveIds;
            for (const ElementId& id : ids)
            {
                // An id may no longer lead to an element, so it is looked up and passed over if
                // nothing is found.
                const IElement* const element = document.GetElement(id);
                if (!element)
                    continue;
                if (CanBeReversed(element))
                    curveIds.insert(id);
                // Only instances pass the search on to their neighbours. A changed curve adds
                // itself, not the curves joined to it.
                const IMepInstance* const instance = TavoAndZundElementConverter::ToMepInstance(element);
                const IConnectorManager* const manager = instance ? instance->GetConnectorManager() : nullptr;
                if (manager)
                    for (const OwnerPtr<IConnector>& connector : manager->GetConnectors())
                    {
                        const IElement* const partner = connector ? std::as_const(*connector).GetConnectedElement() : nullptr;
                        if (CanBeReversed(partner))
                            curveIds.insert(partner->GetElementId());
                    }
            }
            return curveIds;
        }

        // The Z axes of two properly joined connectors point against each other. With an own axis
        // of (1,0,0), a partner at (-1,0,0) gives a dot product of -1 and is in order, while one
        // at (1,0,0) gives 1 and means reversed. Axes that are not parallel, as at a slanted
        // joint, never count as reversed, nor does an open end.
        bool IsReversed(const IConnector* end)
        {
            if (!end || !end->GetConnectedConnector())
                return false;
            const Vector3d own = end->GetCoordinate().GetZ();
            const Vector3d other = ConnectorUtils::GetConnectedCoordinate(*end).GetZ();
            return Vector3dUtils::IsParallel(own, other, Constants::DOUBLE_EPS) && own.Dot(other) > 0;
        }

        std::vector<ElementId> GetReversedMepCurveIds(const IDocument& document, const std::vector<ElementId>& ids)
        {
            std::vector<ElementId> reversed;
            for (const ElementId& id : GetAffectedMepCurveIds(document, ids))
            {
                const IElement* const element = document.GetElement(id);
                // The conversion needs no null check, since only ids of elements that passed
                // CanBeReversed get into the set.
                const IConnectorManager* const manager = TavoAndZundElementConverter::ToMepCurve(element)->GetConnectorManager();
                // A curve without a manager is reported and skipped, and the others are still
                // examined. One reversed end, 0 or 1, is enough for a curve to be listed, and
                // excluded curves are left out.
                if (!manager)
                    Warn(L"pConnectorManager为空");
                else if (!element->GetBasicInformation()->IsExcluded() &&
                         (IsReversed(manager->GetConnectorById(0)) || IsReversed(manager->GetConnectorById(1))))
                    reversed.push_back(id);
            }
            return reversed;
        }
    } // namespace

    MepCurveReverseProcessorManager* MepCurveReverseProcessorManager::Get()
    {
        // Documents keep this address as their event handler, so the one instance has to stay
        // where it is.
        static MepCurveReverseProcessorManager manager;
        return &manager;
    }

    bool MepCurveReverseProcessorManager::SetMepCurveReverseProcessor(IDocument* document, IMepCurveReverseProcessor* processor)
    {
        if (!document)
            return Warn(L"pDocument为空");
        if (!processor)
            return Warn(L"pMepCurveReverseProcessor为空");
        Entry& entry = m_Entries.Get(document);
        entry.Processor = processor;
        // A second call for the same document only swaps the processor: subscribing again would
        // register the handler twice. A document that is not served keeps its processor and can be
        // asked for it, but gets no observer, so On does nothing for it.
        if (!entry.Observer && IsServedDocument(*document))
        {
            document->GetTransactionEvent()->Add(this);
            entry.Observer = IElementsChangeObserver::Create();
            entry.Observer->StartObserve(document);
        }
        return true;
    }

    const IMepCurveReverseProcessor* MepCurveReverseProcessorManager::GetMepCurveReverseProcessor(IDocument* document) const
    {
        // The cast picks the other overload, which only looks things up and changes nothing.
        return const_cast<MepCurveReverseProcessorManager*>(this)->GetMepCurveReverseProcessor(document);
    }

    IMepCurveReverseProcessor* MepCurveReverseProcessorManager::GetMepCurveReverseProcessor(IDocument* document)
    {
        if (!document)
            return Warn(L"pDocument为空");
        // Null can mean that no entry exists or that the entry's weak reference no longer leads to
        // a processor.
        const Entry* const entry = m_Entries.Find(document);
        return entry ? entry->Processor.Get() : nullptr;
    }

    bool MepCurveReverseProcessorManager::DeleteMepCurveReverseProcessor(IDocument* document)
    {
        if (!document)
            return Warn(L"pDocument为空");
        // Succeeds even if no processor was set. The observer goes with the entry, so a later call
        // to set a processor subscribes afresh.
        m_Entries.Remove(document);
        document->GetTransactionEvent()->Delete(this);
        return true;
    }

    void MepCurveReverseProcessorManager::On(ITransactionEventArgs* args)
    {
        if (!args || args->GetEventKind() == ITransactionEventArgs::Over)
            return;
        const auto* const pTransactionEvent = ObjectCast<ITransactionEvent>(args->GetEvent());
        if (!pTransactionEvent)
            return void(Warn(L"pTransactionEvent为空"));
        const IDocument* const pDocument = pTransactionEvent->GetDocument();
        if (!pDocument)
            return void(Warn(L"pDocument为空"));
        const Entry* const entry = m_Entries.Find(pDocument);
        if (!entry || !entry->Observer)
            return;
        const bool isOver = args->GetEventKind() == ITransactionEventArgs::AfterCommit;
        std::vector<ElementId> ids;
        std::vector<ElementId> changed;
        entry->Observer->CollectChangedElementIds(&ids, nullptr, &changed);
        // Cleared before the exits below, so that changes don't pile up over transactions when
        // there is no processor or nothing is reversed. Before the commit they are kept, because
        // the call after it has to see them again.
        if (isOver)
            entry->Observer->ClearChangedElementIds();
        IMepCurveReverseProcessor* const processor = entry->Processor.Get();
        if (!processor)
            return;
        ids.insert(ids.end(), changed.begin(), changed.end());
        const std::vector<ElementId> reversed = GetReversedMepCurveIds(*pDocument, ids);
        if (reversed.empty())
            return;
        // Every kind of event that gets here, other than AfterCommit, counts as still inside the
        // transaction.
        if (!isOver)
            return processor->ProcessReversedMepCurves(reversed);
        processor->PostProcessReversedMepCurves(reversed);
        // The entry is looked up anew because the old pointer would dangle if it had been removed.
        // Clearing again keeps changes made during the call above from being taken for those of
        // the next transaction.
        const Entry* const left = m_Entries.Find(pDocument); // the processor may have taken itself out
        if (left && left->Observer)
            left->Observer->ClearChangedElementIds();
    }
} // namespace tavo
