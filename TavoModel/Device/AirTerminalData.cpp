/*
 * Keeps an air terminal's coordinates on its duct and tells a copy operation which plane must come
 * along with the terminal. The lookup of the owner's id and the report for copying need
 * m_OwnerElement and give up with a warning while it is null.
 */
#include "TavoModel/Device/AirTerminalData.h"

#include "ZundModel/Copying.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(AirTerminalData)

    ElementId AirTerminalData::GetOwnerElementId() const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        return m_OwnerElement->GetElementId();
    }

    const Coordinate3d& AirTerminalData::GetDuctConnectorCoordinate(int32_t index) const
    {
        // Unlike the setter, this doesn't check: a negative index turns into a huge size_t before
        // at() sees it, so callers must pass 0 or 1.
        return m_DuctConnectorCoordinates.at(static_cast<size_t>(index));
    }

    bool AirTerminalData::SetDuctConnectorCoordinate(int32_t index, const Coordinate3d& frame)
    {
        if (index < 0 || static_cast<size_t>(index) >= m_DuctConnectorCoordinates.size())
            return Warn(L"无效index");
        // Write access goes through FieldForWrite, not straight to the member; a rejected index
        // has left the coordinates as they were.
        FieldForWrite(this, m_DuctConnectorCoordinates)[static_cast<size_t>(index)] = frame;
        return true;
    }

    // A plane on the face of an element that is copied, too, comes along.
    void AirTerminalData::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        if (!m_OwnerElement || !m_OwnerElement->GetDocument())
            return void(Warn(L"pOwnerElement为空"));
        const ElementId planeId = IElementPosition::GetAssociatedPlaneId(m_OwnerElement);
        const auto* const plane = ObjectCast<IReferencePlane>(m_OwnerElement->GetDocument()->GetElement(planeId));
        const OwnerPtr<INodeReference> face = plane ? plane->GetNodeReference() : nullptr;
        // A plane that lies on no face, or on one whose element stays behind, is not reported, nor
        // is one that is in the copy already.
        if (face && context.IsElementInCopy(face->GetElementId()) && !context.IsElementInCopy(planeId))
            reporter.ReportToCopy(planeId);
    }
} // namespace tavo
