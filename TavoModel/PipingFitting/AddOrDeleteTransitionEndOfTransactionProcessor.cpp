/*
 * Collects the ids of curves and MEP instances whose model shape changes in one document and, when
 * processed, has a TransitionManager first add and then delete transitions around them. The
 * shape-change handler fills the set and the deletion handler takes ids out again. Process hands
 * out copies of the set and empties it when the work is done. The handlers are registered only if
 * the document is not a linked one; otherwise the set stays empty and Process returns early.
 */
#include "TavoModel/PipingFitting/AddOrDeleteTransitionEndOfTransactionProcessor.h"

#include "TavoModel/PipingFitting/TransitionManager.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

namespace tavo
{
    AddOrDeleteTransitionEndOfTransactionProcessor::AddOrDeleteTransitionEndOfTransactionProcessor(IDocument* document)
        : m_Id(GenerateId()), m_pDocument(document)
    {
        if (!m_pDocument)
            Warn(L"m_pDocument为空");
        if (!m_pDocument || m_pDocument->IsLinkedDocument())
            return;
        m_pDocument->GetElementModelShapeChangeEvent()->Add(this);
        m_pDocument->AddElementsChangeEventHandler(IElementsChangeEvent::Deleted, this);
    }

    AddOrDeleteTransitionEndOfTransactionProcessor::~AddOrDeleteTransitionEndOfTransactionProcessor()
    {
        if (!m_pDocument)
            return;
        m_pDocument->GetElementModelShapeChangeEvent()->Delete(this);
        m_pDocument->RemoveElementsChangeEventHandler(IElementsChangeEvent::Deleted, this);
    }

    void AddOrDeleteTransitionEndOfTransactionProcessor::On(IElementModelShapeChangeEventArgs* args)
    {
        const IElement* const element = args ? m_pDocument->GetElement(args->GetElementId()) : nullptr;
        // Excluded elements are not collected, nor are those that are neither curve nor instance.
        // An element that changes several times is kept once.
        if (element && !element->GetBasicInformation()->IsExcluded() &&
            (TavoAndZundElementConverter::ToMepCurve(element) || TavoAndZundElementConverter::ToMepInstance(element)))
            m_ChangedIds.insert(element->GetElementId());
    }

    void AddOrDeleteTransitionEndOfTransactionProcessor::On(IElementsChangeEventArgs* args)
    {
        if (!args)
            return;
        for (const IElement* const element : args->GetChangedElements())
            if (element)
                m_ChangedIds.erase(element->GetElementId());
    }

    void AddOrDeleteTransitionEndOfTransactionProcessor::Process(IDocument* document)
    {
        if (!document)
            return void(Warn(L"pDoc为空"));
        if (m_ChangedIds.empty())
            return;
        const TransitionManager manager(true);
        manager.AddTransitionsBetweenConnnectorsIfNeeded(document, std::unordered_set(m_ChangedIds)); // they grow and shrink by the work itself
        for (bool isAnyDeleted = true; isAnyDeleted;) // what then comes into line may need no transition any more, either
        {
            // The set is copied afresh in each round, so ids that came or went during one round
            // are seen by the next. The round that deletes nothing ends the loop, but still
            // regenerates.
            isAnyDeleted = manager.DeleteTransitionsBetweenConnnectorsIfNeeded(document, std::unordered_set(m_ChangedIds));
            document->GetRegenerator()->Regenerate();
        }
        std::unordered_set<ElementId>().swap(m_ChangedIds); // a cleared set stays as wide as it was: each later run would pay for it
    }
} // namespace tavo
