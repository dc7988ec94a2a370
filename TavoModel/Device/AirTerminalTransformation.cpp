/*
 * Decides how an air terminal answers a move and puts it back on its duct afterwards. The
 * component looks up what connector 0 is joined to and then stands still, slides along the duct or
 * moves like other instances. The calculator reports the connection and the duct's shape as its
 * inputs, and on execution leaves the work to the terminal's position geometry.
 */
#include "TavoModel/Device/AirTerminalTransformation.h"

#include "TavoModel/ElementPosition/AirTerminalPositionGeometry.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoTransformContext.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(AirTerminalTransformationComponent)

    namespace
    {
        const IConnector* FindConnector(const IElement* terminal)
        {
            const IMepDevice* const pMepDevice = TavoAndZundElementConverter::ToMepDevice(terminal);
            if (!pMepDevice)
                return Warn(L"pMepDevice为空");
            // Only connector 0 is looked at, here and thus in the component and the calculator.
            return pMepDevice->GetConnectorManager()->GetConnectorById(0);
        }

        AirTerminalPositionGeometry* FindGeometry(IElement* terminal)
        {
            IElementPosition* const pElementPosition = terminal ? terminal->GetElementPosition() : nullptr;
            if (!pElementPosition)
                return Warn(L"pElementPosition为空");
            auto* const pPositionGeometry = ObjectCast<AirTerminalPositionGeometry>(pElementPosition->GetPositionGeometry());
            // Warn's result is cast so that both branches of the conditional have the same pointer
            // type.
            return pPositionGeometry ? pPositionGeometry : static_cast<AirTerminalPositionGeometry*>(Warn(L"pPositionGeometry为空"));
        }
    } // namespace

    const IConnector* AirTerminalTransformationComponent::GetConnectedConnector() const
    {
        const IConnector* const connector = FindConnector(m_OwnerElement);
        // Null both without a connector and without a connection; callers treat the two alike, as
        // a terminal that is free to move.
        return connector ? connector->GetConnectedConnector() : nullptr;
    }

    bool AirTerminalTransformationComponent::CanBeTransformed() const
    {
        const IConnector* const connected = GetConnectedConnector();
        return !connected || !TavoTransformContext::Get().IsTransformElementId(connected->GetOwnerElement()->GetElementId());
    }

    bool AirTerminalTransformationComponent::Translate(const IElementMoveContext& context)
    {
        // Standing still counts as success, or moving a duct and its terminal together would be
        // reported as failed.
        if (!CanBeTransformed())
            return true;
        const IConnector* const connected = GetConnectedConnector();
        // Sliding is for the end of a duct only. A terminal on a duct's side, on another instance
        // or on nothing takes the whole move.
        if (!connected || connected->GetConnectorType() != ConnectorType::End || ObjectCast<IInstance>(connected->GetOwnerElement()))
            return MepInstanceTransformationComponent::Translate(context);
        const Vector3d axis = connected->GetCoordinate().GetZ();
        // Keeps the part of the move along the connector's Z: with Z (1, 0, 0), a move of (3, 4,
        // 0) becomes (3, 0, 0). This holds for a Z of length 1.
        return Transform(Matrix4d::MakeTranslate(axis * context.GetMoveVector().Dot(axis)));
    }

    bool AirTerminalTransformationComponent::Transform(const Matrix4d& matrix)
    {
        return !CanBeTransformed() || MepInstanceTransformationComponent::Transform(matrix);
    }

    void AirTerminalTransformMatrixCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IMepDevice* const pMepDevice = TavoAndZundElementConverter::ToMepDevice(GetTarget());
        if (!pMepDevice)
            return void(Warn(L"pMepDevice为空"));
        // Reported even while nothing is connected, so that a later connection is noticed; the
        // duct's shape can be added only once there is a duct.
        ids->push_back(pMepDevice->GetConnectorManager()->GetConnectedRdId());
        const IConnector* const connector = FindConnector(GetTarget());
        if (const IElement* const duct = connector ? connector->GetConnectedElement() : nullptr)
            ids->push_back(duct->GetElementModelShape()->GetGraphicsShapeRdId());
    }

    void AirTerminalTransformMatrixCalculator::Execute()
    {
        if (AirTerminalPositionGeometry* const geometry = FindGeometry(GetTarget()))
            geometry->AdjustToDuct();
    }
} // namespace tavo
