/*
 * Carries the feeding relation between distribution boards over to their copies. The handler has
 * two entry points: document events add it to the document's post-copy event or take it off, and
 * the post-copy event then hands it the map from source to copy. A relation is repeated only if
 * parent and child were both copied and their copies share a connected element.
 */
#include "TavoModel/DistributionBoard/AdjustDistributionBoardRelationshipsPostCopyEventHandler.h"

#include <algorithm>

#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IDistributionBoardRelationships.h"
#include "TavoModelInterface/TavoCategoryUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // What is connected to the board's first connector.
        std::set<const IElement*> GetWires(const IDocument& document, const ElementId& boardId)
        {
            // A set, so an element joined through several connectors counts once. A board without
            // a first connector gives an empty set and so shares nothing with another board.
            std::set<const IElement*> wires;
            if (const IConnector* const connector = ConnectorUtils::GetConnector(std::as_const(document).GetElement(boardId), 0))
                for (const IConnector* const partner : connector->GetAllConnectedConnectors())
                    wires.insert(partner->GetOwnerElement());
            return wires;
        }

        // True if at least one element is joined to both boards. With wires {1, 2} at the first
        // and {2, 3} at the second, element 2 connects them.
        bool IsTwoDistributionBoardsConnected(const IDocument& document, const ElementId& first, const ElementId& second)
        {
            const std::set<const IElement*> wires = GetWires(document, second);
            return std::ranges::any_of(GetWires(document, first), [&](const IElement* wire) { return wires.contains(wire); });
        }
    } // namespace

    AdjustDistributionBoardRelationshipsPostCopyEventHandler* AdjustDistributionBoardRelationshipsPostCopyEventHandler::Get()
    {
        // One object serves all documents, so the pointer taken off the event at closing is the
        // one that was added at opening.
        static AdjustDistributionBoardRelationshipsPostCopyEventHandler handler;
        return &handler;
    }

    void AdjustDistributionBoardRelationshipsPostCopyEventHandler::On(const IPostCopyEventArgs* args)
    {
        if (!args)
            return;
        const IDocument* const pDocument = args->GetDocument();
        if (!pDocument)
            return void(Warn(L"pDocument为空"));
        // Only the source is tested for being a board; its copy is entered without a test of its
        // own.
        std::map<ElementId, ElementId> boards; // from source to copy
        for (const auto& [sourceId, copyId] : args->GetElementIdMap())
            if (TavoElectricalCategoryUtil::IsElectricalDistributionBoard(pDocument->GetElement(sourceId)))
                boards.emplace(sourceId, copyId);
        // Most copying has nothing to do with boards, and then the relationships are not even
        // looked up.
        if (boards.empty())
            return;
        IDistributionBoardRelationships* const pDistributionBoardRelationships = IDistributionBoardRelationships::Get(pDocument);
        if (!pDistributionBoardRelationships)
            return void(Warn(L"pDistributionBoardRelationships为空"));
        // If board 10 feeds 11 and they were copied to 20 and 21, then 20 is connected to 21,
        // provided that a wire joins the copies. A child that was not copied has no entry in the
        // map and is passed over, so a copied parent does not take on the original child.
        for (const auto& [parent, copiedParent] : boards)
            for (const ElementId& child : pDistributionBoardRelationships->GetChildren(parent))
                if (const auto copiedChild = boards.find(child);
                    copiedChild != boards.end() && IsTwoDistributionBoardsConnected(*pDocument, copiedParent, copiedChild->second))
                    pDistributionBoardRelationships->Connect(copiedParent, copiedChild->second, nullptr);
    }

    void AdjustDistributionBoardRelationshipsPostCopyEventHandler::On(IDocumentEventArgs* args)
    {
        const IDocument* const pDoc = GetServedDocument(args);
        // The arguments are read only after a document was found. Events other than closing,
        // creating and opening are dropped by the next test.
        const bool isClosing = pDoc && args->GetEventKind() == IDocumentEventArgs::Closing;
        if (!pDoc || (!isClosing && !IsNewOrOpened(*args)))
            return;
        IPostCopyEventManager* const pPostCopyEventManager = IPostCopyEventManager::Get();
        IPostCopyEvent* const pPostCopyEvent = pPostCopyEventManager ? pPostCopyEventManager->GetPostCopyEvent(pDoc) : nullptr;
        if (!pPostCopyEvent)
            return void(Warn(L"pPostCopyEvent为空"));
        // Adding and deleting mirror each other, so the handler stays on the event only between
        // opening and closing.
        isClosing ? pPostCopyEvent->Delete(this) : pPostCopyEvent->Add(this);
    }
} // namespace tavo
