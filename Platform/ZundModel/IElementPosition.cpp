/*
 * Holds where an element is: a geometry with control points and a transform, and a plane that the
 * element is associated with, either of which may be missing. Readers then answer with a default
 * value. Changes to the geometry follow one order: the transaction step, the announcement for
 * undo, the change, and the mark on the position datum. When the plane's element is deleted, its
 * last frame is kept here, so that the base coordinate system can still be read.
 */
#include "ZundModel/IElementPosition.h"

#include "ZundModel/IDocument.h"
#include "ZundModel/TransactionSteps.h"

ZUND_REGISTER_CLASS(zund::IElementPosition)

namespace zund
{
    bool IElementPosition::Create(IElement* element, OwnerPtr<IPositionGeometry> geometry, OwnerPtr<IPositionAssociatedPlane> plane)
    {
        // A plane that the geometry doesn't support is refused before the element is touched, and
        // both arguments are then destroyed. With only one of the two given there is nothing to
        // compare.
        if (!element || (geometry && plane && !geometry->IsSupportedAssociatedPlane(plane.get())))
            return false;
        auto position = std::make_unique<IElementPosition>();
        position->m_Geometry = std::move(geometry);
        position->m_AssociatedPlane = std::move(plane);
        // The raw pointer is taken before the move empties the owning one. The marks below wait
        // until SetElementPosition has made the element the owner.
        IElementPosition* const attached = position.get();
        element->SetElementPosition(std::move(position));
        attached->Mark(attached->GetAssociatedPlaneRdId());
        attached->Mark(attached->GetPositionRdId());
        return true;
    }

    ElementId IElementPosition::GetAssociatedPlaneId(const IElement* element)
    {
        const IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
        // A default id stands for a missing element, a missing position and a missing plane alike.
        return position ? position->GetPlaneElementId() : ElementId();
    }

    ElementId IElementPosition::GetPlaneElementId() const
    {
        return m_AssociatedPlane ? m_AssociatedPlane->GetAssociatedPlaneId() : ElementId();
    }

    Coordinate3d IElementPosition::GetBaseCoordinate3d() const
    {
        if (!m_AssociatedPlane)
            return {};
        // The kept frame counts only while the plane still names the deleted element. If that was
        // element 12, its frame is given; once the plane names element 15, the ids differ and the
        // plane is asked again. Without the validity check, a plane with no element would match
        // the empty kept id and get a frame that was never kept.
        if (m_KeptPlaneId.IsValid() && m_KeptPlaneId == GetPlaneElementId())
            return m_KeptFrame.Get();
        return m_AssociatedPlane->GetBasePlaneCoordinate3d();
    }

    std::vector<Coordinate3d> IElementPosition::GetWorldCoordinateSystems() const
    {
        return m_Geometry ? m_Geometry->GetWorldCoordinateSystems() : std::vector<Coordinate3d>();
    }

    Matrix4d IElementPosition::ComputeLocalToWorldCoordinateSystemTransformMatrix() const
    {
        return m_Geometry ? m_Geometry->ComputeLocalToWorldCoordinateSystemTransformMatrix() : Matrix4d();
    }

    int IElementPosition::GetControlPointCount() const
    {
        return m_Geometry ? m_Geometry->GetControlPointCount() : 0;
    }

    Vector3d IElementPosition::GetPointByIndex(int index) const
    {
        return m_Geometry ? m_Geometry->GetPointByIndex(index) : Vector3d();
    }

    bool IElementPosition::SetPointByIndex(int index, const Vector3d& worldPoint)
    {
        if (!m_Geometry)
            return false;
        TransactionSteps::BeforeEdit(GetDocumentOfElement());
        // Copied before the change, because the geometry may move other points than the one asked
        // for, and the comparison below has to find them all.
        std::vector<Vector3d> oldPoints;
        for (int i = 0; i < GetControlPointCount(); ++i)
            oldPoints.push_back(GetPointByIndex(i));
        AnnounceChange();
        const bool isSet = m_Geometry->SetPointByIndex(index, worldPoint);
        Mark(GetPositionRdId());

        // Who hangs on a curve's end learns by the end's own datum that the curve was drawn out or turned.
        IElementPositionPoints* const points = GetElement() ? GetElement()->GetElementPositionPoints() : nullptr;
        // With a single point the position datum says everything. For a line from (0,0,0) to
        // (5,0,0) whose second point goes to (8,0,0) while the first stays, only index 1 is
        // marked. Should the number of points change, only indexes that exist before and after are
        // compared.
        if (points && oldPoints.size() > 1)
            for (int i = 0; i < GetControlPointCount() && i < static_cast<int>(oldPoints.size()); ++i)
                if (!Vector3dUtils::IsEqual(GetPointByIndex(i), oldPoints[static_cast<size_t>(i)], Constants::DOUBLE_EPS))
                    points->MarkControlPointRdId(i);
        return isSet;
    }

    // Moves the geometry as a whole, so the position datum alone is marked and not the control
    // points one by one, as SetPointByIndex does.
    bool IElementPosition::Translate(const Vector3d& move)
    {
        if (!m_Geometry)
            return false;
        TransactionSteps::BeforeEdit(GetDocumentOfElement());
        AnnounceChange();
        const bool isMoved = m_Geometry->Translate(move);
        Mark(GetPositionRdId());
        return isMoved;
    }

    bool IElementPosition::Transform(const Matrix4d& matrix)
    {
        if (!m_Geometry)
            return false;
        TransactionSteps::BeforeEdit(GetDocumentOfElement());
        AnnounceChange();
        const bool isTransformed = m_Geometry->Transform(matrix);
        Mark(GetPositionRdId());
        return isTransformed;
    }

    double IElementPosition::GetBasePlaneOffset() const
    {
        return m_AssociatedPlane ? m_AssociatedPlane->GetBasePlaneOffset() : 0.0;
    }

    void IElementPosition::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (m_AssociatedPlane && definitionIds)
            m_AssociatedPlane->ReportParameterDefinitions(definitionIds);
    }

    RegenDataId IElementPosition::GetAssociatedPlaneRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"AssociatedPlane", L"IElementPosition");
        return MakeRdId(kind);
    }

    RegenDataId IElementPosition::GetPositionRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Position", L"IElementPosition");
        return MakeRdId(kind);
    }

    RegenDataId IElementPosition::GetAssociatedPlaneOffsetRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"AssociatedPlaneOffset", L"IElementPosition");
        return MakeRdId(kind);
    }

    void IElementPosition::MarkAssociatedPlaneRdId()
    {
        MarkRegenData(GetElement(), GetAssociatedPlaneRdId());
    }

    void IElementPosition::MarkAssociatedPlaneOffsetRdId()
    {
        MarkRegenData(GetElement(), GetAssociatedPlaneOffsetRdId());
    }

    void IElementPosition::KeepFrameOfDeletedPlane(const std::set<ElementId>& deletedIds)
    {
        const ElementId planeId = GetPlaneElementId();
        // Nothing to do for a plane that stays, or for one whose frame is kept already; a repeated
        // call therefore neither announces nor marks again.
        if (!deletedIds.contains(planeId) || planeId == m_KeptPlaneId)
            return;
        // Read before m_KeptPlaneId is set: from then on GetBaseCoordinate3d answers with
        // m_KeptFrame, which would still be the former one.
        const Coordinate3d frame = GetBaseCoordinate3d();
        AnnounceChange();
        m_KeptPlaneId = planeId;
        m_KeptFrame.GetForWrite() = frame;
        Mark(GetAssociatedPlaneRdId()); // the plane may have moved before, and can't report it any more
    }

    void IElementPosition::SetOwnerOfParts(IElement* element)
    {
        // The geometry and the plane are told separately from the part itself, so a new kind of
        // owned object in this class has to be added here too.
        SetElement(element);
        if (m_Geometry)
            m_Geometry->SetOwnerElement(element);
        if (m_AssociatedPlane)
            m_AssociatedPlane->SetOwnerElement(element);
    }
} // namespace zund
