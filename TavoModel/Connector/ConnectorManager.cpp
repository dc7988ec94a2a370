/*
 * Keeps the connectors of one element, numbers them and finds them again by number or by distance.
 * AddConnector gives each its owner and the next number, which is why a curve must get its start
 * and end first: they become 0 and 1. The searches share FindByDistance and differ in the point
 * they measure to and in whether ends alone count. Reports on parents and copying are passed on to
 * the connectors, while the marking methods tell the document's regenerator that a connection was
 * made or undone.
 */
#include "TavoModel/Connector/ConnectorManager.h"

#include <algorithm>

#include "TavoModel/Connector/Connector.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::ConnectorManager)

namespace tavo
{
    namespace
    {
        using Connectors = std::vector<OwnerPtr<IConnector>>;

        // Goes through the list once and keeps the best connector so far. The comparison decides
        // between nearest and farthest, and getPoint says where a connector counts as lying. The
        // result is null if the list is empty or nothing in it qualifies.
        template <class Compare, class GetPoint>
        const IConnector* FindByDistance(const Connectors& connectors, const Vector3d& point, bool isEndWanted, Compare isBetter, GetPoint getPoint)
        {
            const IConnector* found = nullptr;
            double foundDistance = 0;
            for (const auto& opConnector : connectors)
            {
                if (!opConnector)
                {
                    Warn(L"opConnector为空");
                    continue;
                }
                if (isEndWanted && opConnector->GetConnectorType() != ConnectorType::End)
                    continue;
                const double distance = Vector3dUtils::Distance(point, getPoint(*opConnector));
                // The first candidate is taken without comparing, because the starting distance of
                // 0 could not be beaten by a nearer one. Later ones must be strictly better: with
                // distances 5, 3, 3 and std::less the second connector is found and the third does
                // not replace it.
                if (found && !isBetter(distance, foundDistance))
                    continue;
                found = opConnector.get();
                foundDistance = distance;
            }
            return found;
        }

        Vector3d GetPlace(const IConnector& connector)
        {
            return connector.GetCoordinate().GetOrigin();
        }

        // Runs the action on the connectors that are of class Connector, since the reporting
        // methods are called on that class and not on IConnector. Empty or foreign entries give a
        // warning and are passed over.
        template <class Action>
        void ForEachConnector(const Connectors& connectors, Action action)
        {
            for (const auto& opConnector : connectors)
                if (const Connector* const pConnector = ObjectCast<Connector>(opConnector.get()))
                    action(*pConnector);
                else
                    Warn(L"无效pConnector指针");
        }
    } // namespace

    // Two demands: the element has a place, and if it is a curve, its connectors are numbered as
    // the rest of the code expects. For a fitting or device the place is enough.
    bool ConnectorManager::IsComplete() const
    {
        const IElementPosition* const position = m_OwnerElement ? m_OwnerElement->GetElementPosition() : nullptr;
        if ((!position || !position->GetPositionGeometry()) && !TavoAndZundElementConverter::ToWire(m_OwnerElement)) // wires have points instead
            return false;
        if (!TavoAndZundElementConverter::ToMepCurve(m_OwnerElement))
            return true;
        // End must go together with number 0 or 1, in both directions: a Curve connector numbered
        // 1 fails, and so does an End connector numbered 2.
        const auto isSound = [](const auto& connector) {
            return (connector->GetConnectorType() == ConnectorType::End) == (connector->GetConnectorId() == 0 || connector->GetConnectorId() == 1);
        };
        return GetConnectorById(0) && GetConnectorById(1) && std::ranges::all_of(m_Connectors, isSound);
    }

    // Checks everything before it changes anything, so a refused connector leaves the list and the
    // next number as they were.
    bool ConnectorManager::AddConnector(OwnerPtr<IConnector> connector)
    {
        if (!connector)
            return Warn(L"无效opConnector指针");
        Connector* const added = ObjectCast<Connector>(connector.get());
        if (!added)
            return Warn(L"无效opConnectorCast指针");
        if (!m_OwnerElement)
            return Warn(L"无效pOwnerElement指针");
        Connectors& connectors = GetConnectorsFW();
        // Owner and number are set before the connector joins the list; its coordinate on a curve
        // is worked out from both.
        added->SetOwnerElement(m_OwnerElement);
        added->SetConnectorId(m_NextConnectorId++);
        connectors.push_back(std::move(connector));
        return true;
    }

    // Takes a connector out of the middle of a curve. The others keep their numbers, and the freed
    // one is not given again, because m_NextConnectorId is not turned back.
    bool ConnectorManager::RemoveCurveConnector(int32_t connectorId)
    {
        if (connectorId < 2)
            return Warn(L"不能删除管线的起末连接点");
        if (!TavoAndZundElementConverter::ToMepCurve(m_OwnerElement))
            return Warn(L"只能删除管线上的连接点");
        IConnector* const connector = GetConnectorById(connectorId);
        if (!connector)
            return false;
        if (connector->GetConnectorType() != ConnectorType::Curve)
            return Warn(L"只能删除管线上类型为ConnectorType::Curve连接点");
        // The connections must be undone while the connector still exists; erasing it from the
        // list destroys it, and its partners would still be connected to it.
        for (IConnector* const connected : connector->GetAllConnectedConnectors())
            connector->DisconnectFrom(connected);
        std::erase_if(GetConnectorsFW(), [&](const auto& opConnector) { return opConnector && opConnector->GetConnectorId() == connectorId; });
        return true;
    }

    // Sets the owner here and in the connectors already present, which keep an owner pointer of
    // their own. Later ones get it from AddConnector.
    bool ConnectorManager::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"无效pOwnerElement");
        m_OwnerElement = element;
        for (const auto& connector : m_Connectors)
            if (connector)
                connector->SetOwnerElement(element);
            else
                Warn(L"无效connector指针");
        return true;
    }

    const IConnector* ConnectorManager::GetConnectorById(int32_t id) const
    {
        // Numbers are given in turn: as long as none was removed, each connector stands at the place of its number.
        if (const IConnector* const expected = id >= 0 && static_cast<size_t>(id) < m_Connectors.size() ? m_Connectors[id].get() : nullptr)
            if (expected->GetConnectorId() == id)
                return expected;
        // After a removal the places no longer match the numbers. If 2 is taken out of 0, 1, 2, 3,
        // connector 3 stands at place 2: a search for 3 finds nothing at place 3 and goes through
        // the list, and a search for 2 meets number 3 there and ends with null.
        for (const auto& connector : m_Connectors)
            if (!connector)
                Warn(L"无效connector指针");
            else if (connector->GetConnectorId() == id)
                return connector.get();
        return nullptr;
    }

    const IConnector* ConnectorManager::GetNearestEndConnector(const Vector3d& point) const
    {
        return FindByDistance(m_Connectors, point, true, std::less<>(), GetPlace);
    }

    const IConnector* ConnectorManager::GetFarthestEndConnector(const Vector3d& point) const
    {
        return FindByDistance(m_Connectors, point, true, std::greater<>(), GetPlace);
    }

    // Measures to the point that ConnectorUtils gives for the linked element's proxy, so the point
    // searched from must be in those same coordinates.
    const IConnector* ConnectorManager::GetNearestConnector(const Vector3d& point, const ILinkElementProxy* proxy) const
    {
        return FindByDistance(m_Connectors, point, false, std::less<>(),
                              [proxy](const IConnector& connector) { return ConnectorUtils::GetLinkedConnectorPoint(&connector, proxy); });
    }

    const IConnector* ConnectorManager::GetNearestConnectorInModelView(const Vector3d& point, const IModelView* view) const
    {
        return FindByDistance(m_Connectors, point, false, std::less<>(),
                              [view](const IConnector& connector) { return ConnectorUtils::GetConnectorCoordinateForModelView(&connector, view).GetOrigin(); });
    }

    const IConnector* ConnectorManager::GetFarthestConnector(const Vector3d& point) const
    {
        return FindByDistance(m_Connectors, point, false, std::greater<>(), GetPlace);
    }

    void ConnectorManager::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        std::vector<int32_t> ids; // what hears of a disconnection may change the list
        for (const auto& connector : GetConnectorsFW())
            if (connector)
                ids.push_back(connector->GetConnectorId());
            else
                Warn(L"opConnector为空");
        // Looks each connector up anew by its number, since a pointer kept from the first loop
        // could belong to one that has been removed meanwhile. One that is gone gives a warning.
        for (const int32_t id : ids)
            if (Connector* const pConnector = ObjectCast<Connector>(GetConnectorById(id)))
                pConnector->UpdateForWeakParentDeletion(deletedIds);
            else
                Warn(L"无效pConnector指针");
    }

    void ConnectorManager::ReportParents(IElementParentReporter& reporter) const
    {
        ForEachConnector(m_Connectors, [&](const Connector& connector) { connector.ReportParents(reporter); });
    }

    void ConnectorManager::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        ForEachConnector(m_Connectors, [&](const Connector& connector) { connector.Report(context, reporter); });
    }

    RegenDataId ConnectorManager::GetConnectedRdId() const
    {
        // The kind is created on the first call and then shared by all managers; what tells their
        // ids apart is the owner's element id.
        static const int dataKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Connected", L"ConnectorManager");
        return GetRdId(dataKind);
    }

    RegenDataId ConnectorManager::GetDisConnectedRdId() const
    {
        static const int dataKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"DisConnected", L"ConnectorManager");
        return GetRdId(dataKind);
    }

    // Puts together the owner's element id and the kind. Without an owner it warns and uses a
    // default element id, so the result then stands for no particular element.
    RegenDataId ConnectorManager::GetRdId(int dataKind) const
    {
        if (!m_OwnerElement)
            Warn(L"pOwnerElement为空");
        return {m_OwnerElement ? m_OwnerElement->GetElementId() : ElementId(), dataKind, -1};
    }

    bool ConnectorManager::MarkConnectedRdId()
    {
        return Mark(GetConnectedRdId());
    }

    bool ConnectorManager::MarkDisConnectedRdId()
    {
        return Mark(GetDisConnectedRdId());
    }

    // Returns false if there is no owner or the owner is in no document, as there is then no
    // regenerator to tell.
    bool ConnectorManager::Mark(const RegenDataId& id) const
    {
        const IDocument* const document = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        return document && document->GetRegenerator()->MarkRegenDataId(id);
    }
} // namespace tavo
