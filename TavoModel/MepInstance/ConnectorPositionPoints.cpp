/*
 * Maps grip numbers onto an instance's list of connectors, so that grip i stands at the origin of
 * connector i. Reading and dragging both go through one lookup, which relies on the count to tell
 * whether owner, instance and connector manager are there. A drag changes no connector directly:
 * it shifts the base point of the instance by the distance the grip was moved.
 */
#include "TavoModel/MepInstance/ConnectorPositionPoints.h"

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

namespace tavo
{
    int ConnectorPositionPoints::GetControlPointCount() const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        const IMepInstance* const pMepInstance = TavoAndZundElementConverter::ToMepInstance(std::as_const(m_OwnerElement));
        if (!pMepInstance)
            return Warn(L"pMepInstance为空");
        const IConnectorManager* const pConnectorManager = pMepInstance->GetConnectorManager();
        return pConnectorManager ? static_cast<int>(pConnectorManager->GetConnectors().size()) : static_cast<int>(Warn(L"pConnectorManager为空"));
    }

    const IConnector* ConnectorPositionPoints::FindConnector(int index) const
    {
        const int count = GetControlPointCount();
        if (count == 0)
            return nullptr;
        if (index < 0 || index >= count)
            return Warn(L"无效index");
        const IMepInstance* const instance = TavoAndZundElementConverter::ToMepInstance(std::as_const(m_OwnerElement));
        // A count above zero has already shown that the instance and its manager exist, so neither
        // is checked again here.
        const IConnector* const pConnetor = instance->GetConnectorManager()->GetConnectors()[static_cast<size_t>(index)].get();
        return pConnetor ? pConnetor : static_cast<const IConnector*>(Warn(L"pConnetor为空"));
    }

    Vector3d ConnectorPositionPoints::GetControlPoint(int index) const
    {
        const IConnector* const connector = FindConnector(index);
        return connector ? connector->GetCoordinate().GetOrigin() : Vector3d();
    }

    void ConnectorPositionPoints::SetControlPoint(int index, const Vector3d& point)
    {
        const IConnector* const connector = FindConnector(index);
        if (!connector)
            return;
        const IElementPosition* const pElementPosition = m_OwnerElement->GetElementPosition();
        if (!pElementPosition)
            return void(Warn(L"pElementPosition为空"));
        IElementPositionPoints* const pBasePointionPoints = GetBaseElementPositionPointsFW();
        if (!pBasePointionPoints)
            return void(Warn(L"pBasePointionPoints为空"));
        // The grip's shift is applied to the base point. With a connector at (100, 0, 0) dragged
        // to (150, 0, 0), the move is (50, 0, 0), and a base point at (20, 0, 0) goes to (70, 0,
        // 0).
        const Vector3d move = point - connector->GetCoordinate().GetOrigin();
        pBasePointionPoints->SetControlPoint(0, pElementPosition->GetPointByIndex(0) + move);
        MarkControlPointRdId(index);
    }
} // namespace tavo
