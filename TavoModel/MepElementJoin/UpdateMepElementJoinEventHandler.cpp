/*
 * Keeps the joins of a document in step with connectors that are connected or disconnected across
 * the border to a linked document. For each such event, FindSides sorts the two connectors into
 * the main and the linked side and looks up the join manager and the linked element's proxy.
 * Connecting then creates a join and files it with the manager, while disconnecting deletes the
 * join's element. Connectors within one document, or both in linked ones, need no join and pass
 * without any change.
 */
#include "TavoModel/MepElementJoin/UpdateMepElementJoinEventHandler.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElementJoin.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundModel/Categories.h"
#include "ZundModel/LinkedDocuments.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The two connectors sorted by document, whichever way round the event named them. When
        // MainDocument is set, Joins is set as well, but ProxyId may still be invalid, so the
        // users of this check it against the document.
        struct Sides
        {
            IDocument* MainDocument = nullptr; // null for connectors between which there are no joins
            IMepElementJoinManager* Joins = nullptr;
            ElementId MainElementId;
            int32_t MainConnectorId = 0;
            ElementId ProxyId; // invalid: the linked element has none
            int32_t LinkedConnectorId = 0;
        };

        Sides FindSides(const IConnector* first, const IConnector* second, bool isConnecting)
        {
            const IElement* elements[2] = {first->GetOwnerElement(), second->GetOwnerElement()};
            for (const IElement* const element : elements)
            {
                if (!element)
                    return Warn(L"pOwnerElement为空");
                if (!element->GetDocument())
                    return Warn(L"pDoc为空");
            }
            // The ordinary case of a connection within one document, hence no warning.
            if (elements[0]->GetDocument() == elements[1]->GetDocument())
                return {};
            const bool areLinked[2] = {elements[0]->GetDocument()->IsLinkedDocument(), elements[1]->GetDocument()->IsLinkedDocument()};
            if (areLinked[0] && areLinked[1])
            {
                // Warned about on connecting only; on disconnecting there is no join to remove.
                if (isConnecting)
                    Warn(L"两个连接点的文档都是链接文档还未支持");
                return {};
            }
            if (!areLinked[0] && !areLinked[1])
                return Warn(L"pMainDoc为空");
            if (areLinked[0])
            {
                // Connectors and elements are swapped together, so that index 0 and `first` both
                // mean the main document from here on.
                std::swap(first, second);
                std::swap(elements[0], elements[1]);
            }

            Sides sides;
            sides.MainDocument = elements[0]->GetDocument();
            sides.Joins = IMepElementJoinManager::Get(sides.MainDocument);
            if (!sides.Joins)
                return Warn(L"pElementJoinManager为空");
            const std::wstring linkDocDatasetId = TavoDocumentUtils::GetLinkDocumentDatasetId(sides.MainDocument, elements[1]->GetDocument());
            if (linkDocDatasetId.empty())
                return Warn(L"linkDocDatasetId为空");
            sides.MainElementId = elements[0]->GetElementId();
            sides.MainConnectorId = first->GetConnectorId();
            // The map takes in new proxies after a commit, so one that was created in the running
            // transaction isn't found yet.
            sides.ProxyId = ILinkElementToProxyMap::Get()->GetProxy(sides.MainDocument->GetRuntimeId(), {linkDocDatasetId, elements[1]->GetElementId()});
            sides.LinkedConnectorId = second->GetConnectorId();
            return sides;
        }

        // Of a building that is shown several times, joins know each element in one place only: that of its proxy.
        bool IsAtOtherCopy(const IDocument& project, const IConnector& first, const IConnector& second)
        {
            // Exactly one of the two is in a linked document, because FindSides has found a main
            // document before this is called.
            const IConnector& linked = first.IsInLinkDocument() ? first : second;
            const Vector3d own = (first.IsInLinkDocument() ? second : first).GetCoordinate().GetOrigin();
            // The distance to the linked connector at the place that joins know, against which the
            // other copies are measured.
            const double distance = Vector3dUtils::Distance(own, ConnectorUtils::GetCoordinateIn(project, linked).GetOrigin());
            return std::ranges::any_of(project.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_LINK_DOCUMENT_ELEMENT), [&](const IElement* element) {
                const auto* const link = ObjectCast<ILinkDocumentElement>(element);
                // Links to other documents don't matter, only further copies of the same one.
                if (!link || link->GetLinkedDocument() != linked.GetOwnerElement()->GetDocument())
                    return false;
                const Vector3d place = Vector3dUtils::TransformPoint(linked.GetCoordinate().GetOrigin(), link->GetLinkTransform());
                // Another copy counts only if it is nearer by more than the gap. With the known
                // place 5000 away and a copy at 0, the answer is yes for any gap below 5000.
                // Copies about equally near don't count, and neither does the known place itself.
                return Vector3dUtils::Distance(own, place) < distance - TavoConstants::MaxJointGap;
            });
        }

        void UpdateMepElementJoinConnected(const Sides& sides)
        {
            // Without a proxy there is nothing a join could refer to. A join that exists already
            // is kept, so connecting the same pair twice doesn't make a second one.
            if (!ObjectCast<ILinkElementProxy>(sides.MainDocument->GetElement(sides.ProxyId)) ||
                sides.Joins->GetMepElementJoin(sides.MainElementId, sides.MainConnectorId, sides.ProxyId, sides.LinkedConnectorId))
                return;
            const IMepElementJoin* const join =
                IMepElementJoin::Create({sides.MainDocument, sides.MainElementId, sides.MainConnectorId, sides.ProxyId, sides.LinkedConnectorId});
            if (!join)
                return void(Warn(L"pMepElementJoin为空"));
            // Add reads the ends from the join, so it comes after the creation.
            sides.Joins->Add(join->GetOwnerElementId());
        }

        void UpdateMepElementJoinDisConnected(const Sides& sides)
        {
            if (!sides.MainDocument->GetElement(sides.ProxyId))
                return void(Warn(L"pElemProxy为空"));
            const IMepElementJoin* const join =
                sides.Joins->GetMepElementJoin(sides.MainElementId, sides.MainConnectorId, sides.ProxyId, sides.LinkedConnectorId);
            if (!join)
                return void(Warn(L"pMepElementJoin为空"));
            // The manager isn't told here. It reports its joins as weak parents, so the deletion
            // reaches its UpdateForWeakParentDeletion, which clears both entries.
            sides.MainDocument->DeleteElement(join->GetOwnerElementId());
        }
    } // namespace

    UpdateMepElementJoinEventHandler* UpdateMepElementJoinEventHandler::Get()
    {
        static UpdateMepElementJoinEventHandler handler;
        return &handler;
    }

    void UpdateMepElementJoinEventHandler::On(IConnectorEventArgs* args)
    {
        if (!args || !args->GetFirstConnector() || !args->GetSecondConnector())
            return;
        // Both events come before the change itself. Other kinds of event are ignored.
        const bool isConnecting = args->GetEventType() == IConnectorEventArgs::BeforeConnect;
        if (!isConnecting && args->GetEventType() != IConnectorEventArgs::BeforeDisconnect)
            return;
        const Sides sides = FindSides(args->GetFirstConnector(), args->GetSecondConnector(), isConnecting);
        if (!sides.MainDocument)
            return;
        // Checked before a join is made, since it would tie the element to the wrong copy.
        // Disconnecting skips this check, so an existing join can be removed wherever the copies
        // lie.
        if (isConnecting && IsAtOtherCopy(*sides.MainDocument, *args->GetFirstConnector(), *args->GetSecondConnector()))
            return NotificationUtils::PostNotification(2, L"该链接模型被多次链接，只能与其第一个副本中的构件相连！");
        isConnecting ? UpdateMepElementJoinConnected(sides) : UpdateMepElementJoinDisConnected(sides);
    }
} // namespace tavo
