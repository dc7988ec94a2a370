/*
 * Collects disconnected connectors and changed elements while a transaction runs, and brings the
 * MEP systems into line in two stages. Process handles the end of a step: it adjusts the systems
 * of the split connectors, notes the systems that are now empty and marks the system boxes as
 * outdated. The noted systems are deleted only just before the commit. The end of the transaction,
 * undo and redo drop the collected changes. The constructor subscribes to the document's events
 * and the destructor has to undo this.
 */
#include "TavoModel/MepSystem/AdjustMepSystemEndOfTransactionProcessor.h"

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

namespace tavo
{
    AdjustMepSystemEndOfTransactionProcessor::AdjustMepSystemEndOfTransactionProcessor(IDocument* document)
        : m_Id(GenerateId()), m_pDocument(document), m_ElementsChangeObserver(IElementsChangeObserver::Create())
    {
        // Without a document nothing is subscribed and there are no boxes; the destructor returns
        // early on the same condition.
        if (!m_pDocument)
        {
            Warn(L"m_pDocument为空");
            return;
        }
        // If this event is missing, only splits go unnoticed; the other subscriptions are still
        // made.
        if (IConnectorEvent* const pConnectorEvent = IConnectorEventManager::Get()->GetConnectorEvent(m_pDocument))
            pConnectorEvent->Add(static_cast<IConnectorEventHandler*>(this));
        else
            Warn(L"pConnectorEvent为空");
        m_SystemBoxes = std::make_unique<SystemBoxes>(*m_pDocument);
        m_ElementsChangeObserver->StartObserve(m_pDocument);
        m_pDocument->GetTransactionEvent()->Add(static_cast<ITransactionEventHandler*>(this));
        m_pDocument->GetUndoRedoEvent()->Add(static_cast<IUndoRedoEventHandler*>(this));
    }

    AdjustMepSystemEndOfTransactionProcessor::~AdjustMepSystemEndOfTransactionProcessor()
    {
        if (!m_pDocument)
            return;
        IConnectorEventManager* const manager = IConnectorEventManager::Get();
        // The manager may be null by now, so it is tested here before use.
        if (IConnectorEvent* const pConnectorEvent = manager ? manager->GetConnectorEvent(m_pDocument) : nullptr)
            pConnectorEvent->Delete(static_cast<IConnectorEventHandler*>(this));
        m_ElementsChangeObserver->StopObserve();
        m_pDocument->GetTransactionEvent()->Delete(static_cast<ITransactionEventHandler*>(this));
        m_pDocument->GetUndoRedoEvent()->Delete(static_cast<IUndoRedoEventHandler*>(this));
    }

    void AdjustMepSystemEndOfTransactionProcessor::On(IConnectorEventArgs* args)
    {
        if (!args || args->GetEventType() != IConnectorEventArgs::AfterDisconnect)
            return;
        IConnector* const first = args->GetFirstConnector();
        IConnector* const second = args->GetSecondConnector();
        if (!first || !second)
            return void(Warn(first ? L"pConnector2为空" : L"pConnector1为空"));
        // A connection between two documents is not one network to be split here.
        if (ConnectorUtils::IsInTwoDocument(first, second))
            return;
        // Both sides are noted, since either may need a system of its own. Cable trays are left
        // out. The set keeps a connector once, however often it is disconnected.
        for (IConnector* const connector : {first, second})
            if (connector->GetConnectorDomain() != ConnectorDomain::CableTray)
                m_SplitConnectors.emplace(std::as_const(*connector).GetOwnerElement()->GetElementId(), connector->GetConnectorId());
    }

    void AdjustMepSystemEndOfTransactionProcessor::Process(IDocument*)
    {
        // Comes first, as it can change which systems have members. Reset has to come last,
        // because NoteEmptyMepSystems reads the changes that it clears.
        UpdateMepSystemOfSplitConnectors();
        NoteEmptyMepSystems();
        m_SystemBoxes->MarkOutdated();
        Reset();
    }

    void AdjustMepSystemEndOfTransactionProcessor::UpdateMepSystemOfSplitConnectors()
    {
        std::set<IConnector*> connectors;
        // Ids are turned into connectors only now. Entries whose element yields no connector
        // manager, or whose connector no longer exists, drop out.
        for (const auto& [id, connectorId] : m_SplitConnectors)
            if (IConnectorManager* const manager = ConnectorUtils::GetConnectorManager(m_pDocument->GetElement(id)))
                if (IConnector* const connector = manager->GetConnectorById(connectorId))
                    connectors.insert(connector);
        if (!connectors.empty())
            MepSystemUtils::AdjustMepSystemWhenSplitConnectors(connectors);
    }

    void AdjustMepSystemEndOfTransactionProcessor::NoteEmptyMepSystems()
    {
        std::vector<ElementId> created;
        std::vector<ElementId> changed;
        m_ElementsChangeObserver->CollectChangedElementIds(&created, nullptr, &changed);
        created.insert(created.end(), changed.begin(), changed.end());
        // Adds to what earlier steps have noted; ids that are not of a system fail the test.
        std::ranges::copy_if(created, std::inserter(m_EmptyIds, m_EmptyIds.end()), [&](const ElementId& id) { return IsEmptyMepSystem(id); });
    }

    void AdjustMepSystemEndOfTransactionProcessor::DeleteEmptyMepSystems()
    {
        // The member is emptied before the deletion, so that ids noted while it runs are not lost
        // or handled twice.
        std::set<ElementId> emptyIds = std::exchange(m_EmptyIds, {});
        // Tested again because things may have changed since: a system noted as empty in step one
        // and given a pipe in step two is kept.
        std::erase_if(emptyIds, [&](const ElementId& id) { return !IsEmptyMepSystem(id); });
        if (!emptyIds.empty())
            m_pDocument->DeleteElements({emptyIds.begin(), emptyIds.end()}, false);
    }

    bool AdjustMepSystemEndOfTransactionProcessor::IsEmptyMepSystem(const ElementId& id) const
    {
        const IMepSystem* const system = TavoAndZundElementConverter::ToMepSystem(std::as_const(*m_pDocument).GetElement(id));
        return system && system->IsEmpty();
    }

    // Leaves m_EmptyIds alone, since Process calls this after each step and the noted systems must
    // last until the commit.
    void AdjustMepSystemEndOfTransactionProcessor::Reset()
    {
        m_SplitConnectors.clear();
        m_ElementsChangeObserver->ClearChangedElementIds();
    }

    void AdjustMepSystemEndOfTransactionProcessor::On(ITransactionEventArgs* args)
    {
        // Still inside the transaction, so the deletion is committed together with the changes
        // that emptied the systems.
        if (args && args->GetEventKind() == ITransactionEventArgs::BeforeCommit)
            DeleteEmptyMepSystems();
        if (args && args->GetEventKind() == ITransactionEventArgs::Over)
            Reset();
    }

    void AdjustMepSystemEndOfTransactionProcessor::On(IUndoRedoEventArgs* args)
    {
        // Changes replayed by undo or redo must not be taken for new ones by the next Process.
        if (args && (args->GetEventKind() == IUndoRedoEventArgs::AfterUndo || args->GetEventKind() == IUndoRedoEventArgs::AfterRedo))
            Reset();
    }
} // namespace tavo
