/*
 * Keeps, for each new or opened document that is not a family, a list of the straight ways through
 * accessories being deleted. The list is filled before the deletion, while the connections can
 * still be read, and is fetched through GetHandler by the code that closes the runs. It lasts for
 * one transaction: the end of the transaction empties it, and so does undo or redo.
 */
#include "TavoModel/DocumentEventHandler/AccessoryDeletionOnCreatedDocument.h"

#include <algorithm>

#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Compares the GUIDs alone, so a difference in any other part of the identities does not
        // matter.
        bool IsAccessoryCategory(const UniIdentity& category)
        {
            using Categories = TavoCategoryUniIdentities;
            return std::ranges::any_of(std::initializer_list<UniIdentity>{Categories::BICU_PLUMBING_PIPE_VALVE, Categories::BICU_PLUMBING_OTHER_ACCESSORY,
                                                                          Categories::BICU_HVAC_PIPE_VALVE, Categories::BICU_HVAC_PIPE_OTHER_ACCESSORY,
                                                                          Categories::BICU_HVAC_VALVE_AND_ACCESSORY, Categories::BICU_HVAC_DUCT_VALVE},
                                       [&](const UniIdentity& each) { return each.GetGuid() == category.GetGuid(); });
        }

        // The axes must be opposite and the line between the origins must run along them. Origins
        // (0,0,0) and (200,0,0) with axes (-1,0,0) and (1,0,0) pass; with the second origin at
        // (200,50,0) the sides are offset and fail. The sides of an elbow already fail on their
        // axes.
        bool IsStraight(const IConnector& first, const IConnector& second)
        {
            const Coordinate3d frame = first.GetCoordinate();
            const Coordinate3d other = second.GetCoordinate();
            return first.GetConnectorDomain() == second.GetConnectorDomain() && Vector3dUtils::IsEqual(frame.GetZ(), -other.GetZ(), Constants::DOUBLE_EPS) &&
                   Vector3dUtils::IsParallel(other.GetOrigin() - frame.GetOrigin(), frame.GetZ(), Constants::DOUBLE_EPS);
        }
    } // namespace

    AccessoryDeletionElementsChangeEventHandler::AccessoryDeletionElementsChangeEventHandler(IDocument* document) : m_pDocument(document)
    {
        // It has to be the event before deletion, because NoteWaysThrough reads the neighbours
        // from the connectors of the element itself.
        m_pDocument->AddElementsChangeEventHandler(IElementsChangeEvent::BeforeDeletion, this);
        m_pDocument->GetTransactionEvent()->Add(this);
        m_pDocument->GetUndoRedoEvent()->Add(this);
    }

    void AccessoryDeletionElementsChangeEventHandler::On(IElementsChangeEventArgs* args)
    {
        if (args)
            for (const IElement* const element : args->GetChangedElements())
                if (element && !element->GetBasicInformation()->IsExcluded() && TavoAndZundElementConverter::ToMepDevice(element) &&
                    IsAccessoryCategory(element->GetBasicInformation()->GetCategoryUid()))
                    NoteWaysThrough(*element);
    }

    void AccessoryDeletionElementsChangeEventHandler::NoteWaysThrough(const IElement& element)
    {
        std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(&element);
        // Sides that are open, or whose neighbour is no longer in the document, leave nothing to
        // join.
        std::erase_if(connectors,
                      [&](const IConnector* each) { return !each || !each->IsConnected() || !m_pDocument->GetElement(each->GetConnectedElementId()); });
        // Starting at i + 1 takes each pair once. A cross with all four sides connected gives two
        // ways, one for each straight direction, while a side branch pairs with nothing.
        for (size_t i = 0; i < connectors.size(); ++i)
            for (size_t j = i + 1; j < connectors.size(); ++j)
                if (IsStraight(*connectors[i], *connectors[j]))
                    m_AccessoryJoinDatas.push_back({connectors[i]->GetConnectedElementId(), connectors[j]->GetConnectedElementId(),
                                                    connectors[i]->GetConnectedConnectorId(), connectors[j]->GetConnectedConnectorId()});
    }

    void AccessoryDeletionElementsChangeEventHandler::On(ITransactionEventArgs* args)
    {
        // Otherwise the next transaction would try to close these gaps again.
        if (args && args->GetEventKind() == ITransactionEventArgs::Over)
            m_AccessoryJoinDatas.clear();
    }

    void AccessoryDeletionElementsChangeEventHandler::On(IUndoRedoEventArgs*)
    {
        // Undo and redo change the document under the noted ways, so the ids in them can no longer
        // be relied on.
        m_AccessoryJoinDatas.clear();
    }

    AccessoryDeletionOnCreatedDocument* AccessoryDeletionOnCreatedDocument::Get()
    {
        static AccessoryDeletionOnCreatedDocument handler;
        return &handler;
    }

    void AccessoryDeletionOnCreatedDocument::On(IDocumentEventArgs* args)
    {
        IDocument* const document = GetNonFamilyDocument(args);
        if (document && IsNewOrOpened(*args))
            m_Handlers.Register(document, std::make_unique<AccessoryDeletionElementsChangeEventHandler>(document));
    }
} // namespace tavo
