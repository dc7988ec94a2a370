/*
 * Finds the board that supplies a wire by searching outwards through its electrical connections.
 * The search collects the boards it meets, nearest first, and doesn't go on beyond a board. The
 * nearest one is the answer unless another board found is its parent in the relationships of the
 * document; then that parent is taken.
 */
#include "TavoModelInterface/DistributionBoardUtils.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IDistributionBoardRelationships.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The boards at which the circuit of an element ends, the nearest first.
        std::vector<const IElement*> GetBoardsAround(const IElement* start)
        {
            // A breadth-first search: reached is both the queue and the list of what was visited,
            // so boards come out in order of the number of joints from the start.
            std::vector<const IElement*> boards;
            std::vector<const IElement*> reached{start};
            // Marks an element when it is queued, not when it is looked at, so a loop in the
            // circuit neither queues it twice nor keeps the search running.
            std::set<const IElement*> known{start};
            // Goes by index because reached grows within the loop, which would invalidate
            // iterators.
            for (size_t i = 0; i < reached.size(); ++i)
                if (TavoElectricalCategoryUtil::IsElectricalDistributionBoard(reached[i]))
                    boards.push_back(reached[i]);
                else
                    for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(reached[i]))
                        if (connector && connector->GetConnectorDomain() == ConnectorDomain::Electrical)
                            for (const IConnector* const partner : connector->GetAllConnectedConnectors())
                                if (partner->GetOwnerElement() && known.insert(partner->GetOwnerElement()).second)
                                    reached.push_back(partner->GetOwnerElement());
            return boards;
        }
    } // namespace

    IMepDevice* DistributionBoardUtils::GetMainDistributionBoardOfWire(const IWire* wire)
    {
        const IElement* const element = wire ? wire->GetElement() : nullptr;
        const std::vector<const IElement*> boards = element ? GetBoardsAround(element) : std::vector<const IElement*>();
        if (boards.empty())
            return nullptr;
        // With boards {B2, B1} and B1 a parent of B2, the answer is B1; without such a relation it
        // stays B2. The step is taken once, so a parent of B1 isn't looked for.
        const IElement* main = boards.front();
        if (const IDistributionBoardRelationships* const relations = IDistributionBoardRelationships::Get(main->GetDocument()))
        {
            const std::vector<ElementId> parents = relations->GetParents(main->GetElementId());
            const auto parent = std::ranges::find_if(boards, [&](const IElement* board) {
                // Ids are compared only within one document, since the same id may stand for
                // another element in another document.
                return board->GetDocument() == main->GetDocument() && std::ranges::count(parents, board->GetElementId()) != 0;
            });
            if (parent != boards.end())
                main = *parent;
        }
        return TavoAndZundElementConverter::ToMepDevice(const_cast<IElement*>(main));
    }
} // namespace tavo
