/*
 * Gives a coil pipe handles for moving single curves of its path. A handle knows its master
 * element and the index of its curve; the behavior finds the pipe through these on each call and
 * keeps only ids. UpdatePosition sets the handle on the middle of a straight curve, and Translate
 * moves that curve in the pipe's position, then the handle, then regenerates the pipe. A move that
 * would pull a joined end away from its place is taken back.
 */
#include "TavoModel/Pipe/CoilPipeGripPoint.h"

#include "TavoModel/GraphicsStyle/TransientStyle.h"
#include "TavoModel/MepElement/GripPointPositionCalculator.h"
#include "TavoModelInterface/ICoilPipe.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundFoundation/Text.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(CoilPipeGripPointBehavior)

    namespace
    {
        // A null handle or one without a document gives null, so callers may pass on what
        // GetElementShapeHandle returned and test only the master.
        IElement* FindMaster(const IElementShapeHandle* handle)
        {
            return handle && handle->GetDocument() ? handle->GetDocument()->GetElement(handle->GetMasterElementId()) : nullptr;
        }

        // Adds only a name; the calculation is that of the base class.
        class CoilPipeGripPointPositionCalculator final : public GripPointPositionCalculator
        {
        public:
            using GripPointPositionCalculator::GripPointPositionCalculator;
            std::wstring GetCalculatorName() const override { return L"CoilPipeGripPointPositionCalculator"; }
        };

        // Whether an end that is joined has left its place.
        bool IsTornOff(const ICoilPipe& coilPipe, const std::array<Vector3d, 2>& ends)
        {
            // Connector 0 belongs to the start and connector 1 to the end, so this array, the one
            // passed in and the connector ids must keep the same order.
            const std::array<Vector3d, 2> now{coilPipe.GetStartPoint(), coilPipe.GetEndPoint()};
            for (int i = 0; i < 2; ++i)
            {
                const IConnector* const connector = coilPipe.GetConnectorManager()->GetConnectorById(i);
                // An open end may move freely, and a shift within the length tolerance does not
                // count.
                if (connector && connector->IsConnected() && !Vector3dUtils::IsEqual(now[i], ends[i], TavoConstants::TavoLengthTolerance))
                    return true;
            }
            return false;
        }
    } // namespace

    IElementShapeHandle* CoilPipeGripPointBehavior::GetElementShapeHandle() const
    {
        if (!m_Document)
            return Warn(L"m_Document为空");
        auto* const pElement = ObjectCast<IElementShapeHandle>(m_Document->GetElement(m_ElementShapeHandleId));
        return pElement ? pElement : static_cast<IElementShapeHandle*>(Warn(L"pElement为空"));
    }

    void CoilPipeGripPointBehavior::GetCalculators(ICalculatorCollection* calculators) const
    {
        if (const IElementShapeHandle* const handle = GetElementShapeHandle())
            calculators->AddCalculator(std::make_unique<CoilPipeGripPointPositionCalculator>(handle->GetDocument(), handle->GetPositionRdId()), false);
    }

    void CoilPipeGripPointBehavior::ReportParents(IElementParentReporter& reporter) const
    {
        // The view is a parent only where one is set; a handle without a view reports none.
        if (m_ModelViewId.IsValid())
            reporter.ReportStrong(m_ModelViewId);
    }

    void CoilPipeGripPointBehavior::UpdatePosition()
    {
        IElementShapeHandle* const handle = GetElementShapeHandle();
        const IElement* const pMasterElement = FindMaster(handle);
        const IElementPosition* const pElementPosition = pMasterElement ? pMasterElement->GetElementPosition() : nullptr;
        if (!pElementPosition)
            return void(Warn(L"pElementPosition为空"));
        const auto* const path = ObjectCast<IMepPositionPolyCurve3d>(pElementPosition->GetPositionGeometry());
        // The handle's index is that of its curve in the chain. The handle is not null here, as
        // without it no master would have been found above.
        const std::vector<int32_t> points = path ? path->GetPointIndexByCurveIndex(handle->GetIndexInMasterElement()) : std::vector<int32_t>();
        // A line from (0, 0, 0) to (400, 0, 0) puts the handle at (200, 0, 0). For an arc, or a
        // path that is no chain, the handle stays where it is.
        if (points.size() == 2) // an arc has three
            handle->SetPosition((pElementPosition->GetPointByIndex(points[0]) + pElementPosition->GetPointByIndex(points[1])) * 0.5);
    }

    void CoilPipeGripPointBehavior::GetNearestPoint(Vector3d& point) const
    {
        if (const IElementShapeHandle* const handle = GetElementShapeHandle())
            point = handle->GetPosition();
    }

    bool CoilPipeGripPointBehavior::Translate(const IElementMoveContext& context)
    {
        IElementShapeHandle* const handle = GetElementShapeHandle();
        IElement* const pMasterElement = FindMaster(handle);
        ICoilPipe* const pCoilPipe = TavoAndZundElementConverter::ToCoilPipe(pMasterElement);
        if (!pCoilPipe)
            return Warn(L"pCoilPipe为空");
        IElementPosition* const pElementPosition = pMasterElement->GetElementPosition();
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        const Vector3d& move = context.GetMoveVector();
        if (auto* const path = ObjectCast<IMepPositionPolyCurve3d>(pElementPosition->GetPositionGeometry()))
        {
            const int32_t index = handle->GetIndexInMasterElement();
            // The ends are noted before the move, because afterwards the pipe only reports the new
            // ones.
            const std::array<Vector3d, 2> ends{pCoilPipe->GetStartPoint(), pCoilPipe->GetEndPoint()};
            if (!path->TranslateSingleCurve(index, move))
                return false;
            // Whether a joined end shifts is seen only from the result, so the curve is moved
            // first and checked afterwards.
            if (IsTornOff(*pCoilPipe, ends))
            {
                // The opposite vector takes the curve back. Handle and graphics have not been
                // touched yet, so nothing else needs undoing.
                path->TranslateSingleCurve(index, -move);
                NotificationUtils::PostNotification(2, TranslatorManager::Get()->Translate(L"TavoModel", L"盘管的端部已连接，不能移动该管段！"));
                return false;
            }
        }
        // The handle follows only after the curve has been moved and kept, so the two stay
        // together.
        handle->SetPosition(handle->GetPosition() + move);
        // The graphics are built from the path, so the pipe has to be regenerated to show the
        // move.
        pMasterElement->GetDocument()->GetRegenerator()->RegenerateElements({pMasterElement->GetElementId()});
        return true;
    }

    OwnerPtr<IGraphicsElementShape> CoilPipeGripPointBehavior::CreateGrahicsElementShapeInModelView(const IModelView*) const
    {
        const IElementShapeHandle* const handle = GetElementShapeHandle();
        if (!TavoAndZundElementConverter::ToCoilPipe(FindMaster(handle)))
            return Warn(L"pCoilPipe为空");
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Transient);
        // The handle is drawn as a point at its stored position, which UpdatePosition and
        // Translate keep up to date.
        shape->AddChild(IGraphicsPoint::Create(handle->GetPosition()));
        shape->SetElementId(handle->GetElementId());
        shape->SetGraphicsStyleId(GetTransientStyleId(m_Document, Color(0, 0, 255, 255)));
        return shape;
    }
} // namespace tavo
