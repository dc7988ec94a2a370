/*
 * Places an air terminal on the face of the duct it is connected to. The stored frame is local to
 * the duct, and the duct is found afresh through the terminal's connector, so the world position
 * follows the duct without being stored. Changes given in world terms are first brought into the
 * duct's frame, then SetBaseCoordinate puts the result back on the face. Only the position along
 * the duct is free; the other two coordinates follow from the section and from where the connector
 * points.
 */
#include "TavoModel/ElementPosition/AirTerminalPositionGeometry.h"

#include "TavoModel/ElementPosition/PositionGeometryUtils.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "ZundDatabase/NdbDataChange.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::AirTerminalPositionGeometry)

namespace tavo
{
    namespace Utils = PositionGeometryUtils;

    namespace
    {
        // The duct's start connector.
        const IConnector* GetFirstConnector(const IConnector& connectedConnector)
        {
            // The connected connector belongs to the duct, so its manager leads to the duct's
            // other connectors.
            const IConnectorManager* const pDuctConnectorManager = connectedConnector.GetOwnerConnectorManager();
            if (!pDuctConnectorManager)
                return Warn(L"pDuctConnectorManager为空");
            return pDuctConnectorManager->GetConnectorById(0);
        }

        // The point from which the duct is counted. It stays when the duct's start is dragged along the duct.
        const ICurve3d* GetCurve(const IElementPosition& position)
        {
            const IPositionGeometry* const pPositionGeometry = position.GetPositionGeometry();
            if (!pPositionGeometry)
                return Warn(L"pPositionGeometry为空");
            const ICurve3d* const pCurve3d = ObjectCast<ICurve3d>(pPositionGeometry->GetGeometry());
            if (!pCurve3d)
                return Warn(L"pCurve3d为空");
            return pCurve3d;
        }

        // Works in the duct's frame, where Z runs along the duct. The terminal sits on the face
        // opposite to its connector's direction: at width 400, direction (1, 0, 0) gives x = -200
        // and y = 0, and z is kept.
        Vector3d GetPlaceOnFace(const Vector3d& point, const Vector3d& direction, const ISectionData& section)
        {
            // A round section has one size, so the diameter stands in for both width and height.
            const bool isRound = section.GetSectionType() == SectionType::Round;
            const double width = isRound ? section.GetDiameter() : section.GetWidth();
            const double height = isRound ? section.GetDiameter() : section.GetHeight();
            if (Vector3dUtils::IsParallel(direction, Vector3d::UnitX, Constants::DOUBLE_EPS))
                return {-0.5 * width * direction.GetX(), 0, point.GetZ()};
            if (Vector3dUtils::IsParallel(direction, Vector3d::UnitY, Constants::DOUBLE_EPS))
                return {0, -0.5 * height * direction.GetY(), point.GetZ()};
            // A direction along neither axis picks no face, so the point stays where it was.
            return point;
        }
    } // namespace

    // Create itself does not put the frame on the face; AdjustToDuct does, and it needs a
    // connected duct.
    OwnerPtr<IAirTerminalPositionGeometry> AirTerminalPositionGeometry::Create(IElement* owner, const Coordinate3d& frame)
    {
        return std::make_unique<AirTerminalPositionGeometry>(owner, frame);
    }

    // --- the duct ---

    const IConnector* AirTerminalPositionGeometry::GetConnector() const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        const IMepInstance* const pMepInstance = TavoAndZundElementConverter::ToMepInstance(static_cast<const IElement*>(m_OwnerElement));
        if (!pMepInstance)
            return Warn(L"pMepInstance为空");
        const IConnectorManager* const pInstanceConnectorManager = pMepInstance->GetConnectorManager();
        if (!pInstanceConnectorManager)
            return Warn(L"pInstanceConnectorManager为空");
        return pInstanceConnectorManager->GetConnectorById(0);
    }

    // The duct's frame in the world: axes from its start connector, origin from its position
    // curve.
    Coordinate3d AirTerminalPositionGeometry::GetCoordinateOnDuct() const
    {
        const IConnector* const connector = GetConnector();
        const IConnector* const pConnectedConnector = connector ? connector->GetConnectedConnector() : nullptr;
        if (!pConnectedConnector)
            return Warn(L"pConnectedConnector为空");
        const IConnector* const pFirstDuctConnector = GetFirstConnector(*pConnectedConnector);
        if (!pFirstDuctConnector)
            return Warn(L"pFirstDuctConnector为空");
        const Coordinate3d frame = pFirstDuctConnector->GetCoordinate();
        const IElement* const pDuctElement = pFirstDuctConnector->GetOwnerElement();
        const IElementPosition* const pElementPosition = pDuctElement ? pDuctElement->GetElementPosition() : nullptr;
        if (!pElementPosition)
        {
            // Falls back to the connector's own frame, so the origin is then the connector's point
            // instead of the curve's.
            Warn(pDuctElement ? L"pElementPosition为空" : L"pDuctElement为空");
            return frame;
        }
        const ICurve3d* const curve = GetCurve(*pElementPosition);
        if (!curve)
            return frame;
        // The curve is local to the duct's position, so its point at parameter 0 has to be taken
        // into the world first.
        return Coordinate3d(pElementPosition->GetBaseCoordinate3d().GetWorldPoint(curve->GetPointByParameter(0)), frame.GetX(), frame.GetY());
    }

    // Changes only the origin of the frame; its axes stay. Each early return leaves the frame as
    // it was.
    void AirTerminalPositionGeometry::AdjustBaseCoordinateToDuct(Coordinate3d& frame) const
    {
        const IConnector* const pAirTerminalConnector = GetConnector();
        if (!pAirTerminalConnector)
            return void(Warn(L"pAirTerminalConnector为空"));
        const IConnector* const pDuctCurveConnector = pAirTerminalConnector->GetConnectedConnector();
        if (!pDuctCurveConnector)
            return void(Warn(L"pDuctCurveConnector为空"));
        const IConnector* const pDuctConnector = GetFirstConnector(*pDuctCurveConnector);
        if (!pDuctConnector)
            return void(Warn(L"pDuctConnector为空"));
        const OwnerPtr<ISectionData> opSectionData = pDuctConnector->GetSectionData();
        if (!opSectionData)
            return void(Warn(L"opSectionData为空"));
        // Uses the frame passed in, not the stored one, so a terminal that has just been turned is
        // put on the face its new direction calls for.
        Coordinate3d connectorFrame;
        TavoMathUtils::GetMepInstanceConnectorCoordinate(pAirTerminalConnector, frame, connectorFrame);
        frame.Set(GetPlaceOnFace(frame.GetOrigin(), connectorFrame.GetZ(), *opSectionData), frame.GetX(), frame.GetY());
    }

    // --- questions ---

    std::vector<Coordinate3d> AirTerminalPositionGeometry::GetWorldCoordinateSystems() const
    {
        Coordinate3d frame = m_BaseCoordinate;
        // From the duct's frame into the world. The list holds exactly one frame, which the
        // callers below rely on when they take the front.
        frame.Transform(GetCoordinateOnDuct().GetWorldMatrix());
        return {frame};
    }

    Matrix4d AirTerminalPositionGeometry::ComputeLocalToWorldCoordinateSystemTransformMatrix() const
    {
        return GetWorldCoordinateSystems().front().GetWorldMatrix();
    }

    Vector3d AirTerminalPositionGeometry::GetPointByIndex(int index) const
    {
        if (index != 0)
            return Warn(L"index有误");
        return GetWorldCoordinateSystems().front().GetOrigin();
    }

    // Accepts no other kind of plane than the single associated one.
    bool AirTerminalPositionGeometry::IsSupportedAssociatedPlane(const IPositionAssociatedPlane* plane) const
    {
        return ObjectCast<IMepPositionSingleAssociatedPlane>(plane) != nullptr;
    }

    // --- changes ---

    bool AirTerminalPositionGeometry::SetPointByIndex(int index, const Vector3d& worldPoint)
    {
        if (index >= GetControlPointCount())
            return Warn(L"index有误");
        // Only the origin moves. The part of the point that lies across the duct is lost again
        // when the frame is put back on the face.
        return SetBaseCoordinate(Coordinate3d(GetCoordinateOnDuct().GetLocalPoint(worldPoint), m_BaseCoordinate.GetX(), m_BaseCoordinate.GetY()));
    }

    bool AirTerminalPositionGeometry::Translate(const Vector3d& move)
    {
        // A zero or invalid move returns false, whereas an identity matrix given to Transform
        // returns true.
        return move.IsValid() && !move.IsZero(Constants::DOUBLE_EPS) && Transform(Matrix4d::MakeTranslate(move));
    }

    bool AirTerminalPositionGeometry::Transform(const Matrix4d& matrix)
    {
        if (matrix.IsIdentity())
            return true;
        // Without an owner there is no connector, and so no duct whose frame the matrix could be
        // brought into.
        if (!m_OwnerElement)
            return Warn(L"m_pOwnerElement为空");
        // The matrix is in world terms and the stored frame is not, so the matrix is rewritten for
        // the duct's frame first.
        return SetBaseCoordinate(Utils::TransformFrame(m_BaseCoordinate, Utils::ToLocal(matrix, GetCoordinateOnDuct())));
    }

    // On a duct 400 wide, a terminal at (-200, 0, 1000) moved by (30, 0, 500) in the duct's frame
    // would come to (-170, 0, 1500); it is stored as (-200, 0, 1500).
    bool AirTerminalPositionGeometry::SetBaseCoordinate(const Coordinate3d& frame)
    {
        Coordinate3d adjusted = frame;
        AdjustBaseCoordinateToDuct(adjusted);
        return AssignField(this, m_BaseCoordinate, adjusted);
    }

    // Puts the stored frame back on the face in place, for use when the duct's section or the
    // connection has changed.
    void AirTerminalPositionGeometry::AdjustToDuct()
    {
        AdjustBaseCoordinateToDuct(FieldForWrite(this, m_BaseCoordinate));
    }

    // Mirrors across the plane x = 0 of the duct's frame, which carries the terminal to the
    // opposite side. Nothing changes if the connector's frame cannot be worked out.
    void AirTerminalPositionGeometry::MirrorWithDuct()
    {
        Coordinate3d throat;
        if (!TavoMathUtils::GetMepInstanceConnectorCoordinate(GetConnector(), m_BaseCoordinate, throat))
            return;
        // One mirror reverses handedness, which suits a family that has a mirror sign. Without the
        // sign, a second mirror through the connector is multiplied in; two mirrors make a plain
        // motion, so the instance is turned, not reflected.
        Matrix4d matrix = Matrix4d::MakeMirror({}, Vector3d::UnitX);
        IElementParameters* const parameters = m_OwnerElement->GetElementParameters();
        const OwnerPtr<IParameter> mirrorSign = parameters->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
        if (IParameter::IsValidParameter(mirrorSign))
        {
            // The value is flipped, not set, so mirroring twice restores it. The parameter is a
            // separate object here and has to be handed back to take effect.
            mirrorSign->SetValueAsBool(!mirrorSign->GetValueAsBool());
            parameters->SetParameter(mirrorSign.get());
        }
        else // its family can only be turned
            matrix = Matrix4d::MakeMirror(throat.GetOrigin(), throat.GetX()) * matrix;
        // Goes through the setter so that the mirrored frame ends on the face again.
        SetBaseCoordinate(Utils::TransformFrame(m_BaseCoordinate, matrix));
        // Marked last, once the new frame is stored.
        IElementTransformationComponent::MarkTransformedRdId(m_OwnerElement);
    }
} // namespace tavo
