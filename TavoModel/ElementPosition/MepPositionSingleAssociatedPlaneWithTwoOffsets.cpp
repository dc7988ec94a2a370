/*
 * Gives an element with two heights a start and an end offset above one plane. For a curve these
 * are the heights of its two ends; for a chain they are its lowest and highest grip, wherever
 * these lie along it. Both are read from the position geometry through the owner on each call.
 * SetBasePlaneOffset has the geometry shift itself, after the checks and the announcement, and
 * marks the position once that has worked.
 */
#include "TavoModel/ElementPosition/MepPositionSingleAssociatedPlaneWithTwoOffsets.h"

#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "TavoModel/ElementPosition/MepPositionCurve3d.h"
#include "TavoModel/ElementPosition/MepPositionPolyCurve3d.h"
#include "TavoModel/ElementPosition/PositionGeometryUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepPositionSingleAssociatedPlaneWithTwoOffsets)

namespace tavo
{
    namespace
    {
        // Warns about the missing owner or position itself, so callers need only test for null.
        const IElementPosition* GetPosition(const IElement* owner)
        {
            if (!owner)
                return Warn(L"pElement为空");
            const IElementPosition* const pPosition = owner->GetElementPosition();
            if (!pPosition)
                return Warn(L"pPosition为空");
            return pPosition;
        }

        const IPositionGeometry* GetGeometry(const IElement* owner)
        {
            const IElementPosition* const position = GetPosition(owner);
            return position ? position->GetPositionGeometry() : nullptr;
        }

        // The end is 0 for the start of the curve and 1 for its end, used directly as an index
        // into the frames. Fewer than two frames are refused first, so the index holds.
        double GetCurveHeight(const MepPositionCurve3d& curve, size_t end)
        {
            const std::vector<Coordinate3d> ends = curve.GetLocalCoordinateSystems();
            if (ends.size() < 2)
                return Warn(L"GetLocalCoordinateSystems失败");
            return ends[end].GetOrigin().GetZ();
        }

        // The list has at most one frame, as the chain's height questions return one or none. The
        // caller passes the message so that the warning names the question that failed.
        double GetChainHeight(const std::vector<Coordinate3d>& points, const wchar_t* refusal)
        {
            if (points.empty())
                return Warn(refusal);
            return points.front().GetOrigin().GetZ();
        }
    } // namespace

    OwnerPtr<IMepPositionSingleAssociatedPlaneWithTwoOffsets> MepPositionSingleAssociatedPlaneWithTwoOffsets::Create(IElement* owner, const ElementId& planeId)
    {
        if (!owner)
            return Warn(L"无效pOwnerElement");
        // An element of this kind can't be created without a plane.
        if (!planeId.IsValid())
            return Warn(L"无效associatedPlaneId");
        return std::make_unique<MepPositionSingleAssociatedPlaneWithTwoOffsets>(owner, planeId);
    }

    // The start and the end height each have a parameter of their own, besides the one for the
    // common offset.
    MepPositionSingleAssociatedPlaneWithTwoOffsets::MepPositionSingleAssociatedPlaneWithTwoOffsets(IElement* owner, const ElementId& planeId)
        : m_pOwnerElement(owner), m_AssociatedPlaneId(planeId), m_AssociatedPlaneParameterUid(GetParamDef_ReferenceLevelParameter()->GetUid()),
          m_StartOffsetParameterUid(GetParamDef_StartOffsetParameter()->GetUid()), m_EndOffsetParameterUid(GetParamDef_EndOffsetParameter()->GetUid()),
          m_AssociatedPlaneOffsetParameterUid(GetParamDef_OffsetParameter()->GetUid())
    {
    }

    // A chain with grips at 2.4, 2.0 and 2.7 has a start offset of 2.0, though its first grip lies
    // at 2.4, and an end offset of 2.7.
    double MepPositionSingleAssociatedPlaneWithTwoOffsets::GetStartOffset() const
    {
        const IPositionGeometry* const geometry = GetGeometry(m_pOwnerElement);
        if (const auto* const curve = ObjectCast<MepPositionCurve3d>(geometry))
            return GetCurveHeight(*curve, 0);
        if (const auto* const chain = ObjectCast<MepPositionPolyCurve3d>(geometry))
            return GetChainHeight(chain->GetLowestLocalCoordinateSystems(), L"GetLowestLocalCoordinateSystems失败");
        // Another geometry, or none, also gives 0, so a 0 alone doesn't show that a height was
        // read.
        return 0.0;
    }

    double MepPositionSingleAssociatedPlaneWithTwoOffsets::GetEndOffset() const
    {
        const IPositionGeometry* const geometry = GetGeometry(m_pOwnerElement);
        if (const auto* const curve = ObjectCast<MepPositionCurve3d>(geometry))
            return GetCurveHeight(*curve, 1);
        if (const auto* const chain = ObjectCast<MepPositionPolyCurve3d>(geometry))
            return GetChainHeight(chain->GetHightestLocalCoordinateSystems(), L"GetHightestLocalCoordinateSystems失败");
        return 0.0;
    }

    bool MepPositionSingleAssociatedPlaneWithTwoOffsets::SetBasePlaneOffset(double offset)
    {
        if (!m_pOwnerElement)
            return Warn(L"pElement为空");
        if (!m_pOwnerElement->GetDocument())
            return Warn(L"pDoc为空");
        IElementPosition* const pPosition = m_pOwnerElement->GetElementPosition();
        if (!pPosition)
            return Warn(L"pPosition为空");
        auto* const curve = ObjectCast<MepPositionCurve3d>(pPosition->GetPositionGeometry());
        auto* const chain = ObjectCast<MepPositionPolyCurve3d>(pPosition->GetPositionGeometry());
        // The test of the casts has to come first: once one has succeeded, the geometry isn't null
        // and can be asked for its frames. A chain without frames has no lowest grip to measure
        // the shift from, so it is refused before anything is announced.
        if ((!curve && !chain) || pPosition->GetPositionGeometry()->GetLocalCoordinateSystems().empty() || !IsHeight(offset))
            return false;

        TransactionSteps::BeforeEdit(m_pOwnerElement->GetDocument());
        // The old height must be read while the geometry still has it.
        ElementTranslateEventManager::Announce(m_pOwnerElement, GetBasePlaneOffset(), offset);
        // A chain puts its lowest grip at the offset and keeps its shape: heights of 2.0 and 2.7
        // become 3.0 and 3.7 for an offset of 3.0. On failure the position isn't marked.
        if (!(curve ? curve->SetOffset(offset) : chain->SetOffset(offset)))
            return false;
        pPosition->MarkAssociatedPlaneOffsetRdId();
        return true;
    }

    bool MepPositionSingleAssociatedPlaneWithTwoOffsets::SetAssociatedPlaneId(const ElementId& id)
    {
        // The last argument is fixed here, while the plane with one offset passes true just when
        // both the old and the new id are valid.
        return AssociatedPlaneUtils::ChangePlane(m_pOwnerElement, this, m_AssociatedPlaneId, id, true);
    }

    bool MepPositionSingleAssociatedPlaneWithTwoOffsets::SetAssociatedPlaneParameterUid(const UniIdentity& uid)
    {
        // This and the three setters below change which parameter is tied to a value. The geometry
        // and its heights stay as they are.
        return AssignField(this, m_AssociatedPlaneParameterUid, uid);
    }

    bool MepPositionSingleAssociatedPlaneWithTwoOffsets::SetStartOffsetParameterUid(const UniIdentity& uid)
    {
        return AssignField(this, m_StartOffsetParameterUid, uid);
    }

    bool MepPositionSingleAssociatedPlaneWithTwoOffsets::SetEndOffsetParameterUid(const UniIdentity& uid)
    {
        return AssignField(this, m_EndOffsetParameterUid, uid);
    }

    bool MepPositionSingleAssociatedPlaneWithTwoOffsets::SetAssociatedPlaneOffsetParameterUid(const UniIdentity& uid)
    {
        return AssignField(this, m_AssociatedPlaneOffsetParameterUid, uid);
    }

    bool MepPositionSingleAssociatedPlaneWithTwoOffsets::IsStartOffsetEqualToEndOffset() const
    {
        // The heights come from computed geometry, so they are compared within a length tolerance
        // and not exactly. For a chain, equal offsets mean that its grips are level, as the lowest
        // and the highest are compared.
        return MathUtils::IsEqual(GetEndOffset(), GetStartOffset(), TavoConstants::TavoLengthTolerance);
    }

    bool MepPositionSingleAssociatedPlaneWithTwoOffsets::IsStayPerpendicular() const
    {
        const IElementPosition* const position = GetPosition(m_pOwnerElement);
        if (!position)
            return false;
        const auto* const pPositionCurve3d = ObjectCast<MepPositionCurve3d>(position->GetPositionGeometry());
        if (!pPositionCurve3d)
            return Warn(L"pPositionCurve3d为空");
        // A base curve that isn't a line gives null here and answers false without a warning. A
        // chain has been refused above with one.
        const ILine3d* const line = ObjectCast<ILine3d>(pPositionCurve3d->GetBaseCurve());
        return line && Vector3dUtils::IsParallel(line->GetDirection(), Vector3d::UnitZ, Constants::DOUBLE_EPS);
    }
} // namespace tavo
