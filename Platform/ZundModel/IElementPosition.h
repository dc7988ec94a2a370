// Where an element is: a geometry, in the coordinates of the plane that it is associated with. Nothing is stored
// twice, so an element follows a level that moves.
#pragma once

#include "ZundDatabase/NdbRare.h"
#include "ZundMath/Coordinate3d.h"
#include "ZundModel/ElementPart.h"
#include "ZundModel/IParameter.h"
#include "ZundModel/Regeneration.h"

namespace zund
{
    class IGeometry;
    class IPositionAssociatedPlane;

    class IPositionGeometry : public IDbObject
    {
        ZUND_OBJECT(zund::IPositionGeometry, IDbObject)
        virtual OwnerPtr<IPositionGeometry> Clone() const = 0;
        virtual bool SetOwnerElement(IElement* element) = 0;
        virtual IElement* GetOwnerElement() const = 0;
        virtual IElement* GetOwnerElement() = 0;
        virtual std::vector<Coordinate3d> GetWorldCoordinateSystems() const = 0;
        virtual std::vector<Coordinate3d> GetLocalCoordinateSystems() const = 0;
        virtual Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const = 0;
        virtual int GetControlPointCount() const = 0;
        virtual Vector3d GetPointByIndex(int index) const = 0; // world coordinates
        virtual bool SetPointByIndex(int index, const Vector3d& worldPoint) = 0;
        virtual bool Translate(const Vector3d& move) = 0;
        virtual bool Transform(const Matrix4d& matrix) = 0;
        virtual bool SetGeometry(const IGeometry* geometry) = 0; // raises no event, marks nothing
        virtual const IGeometry* GetGeometry() const = 0;        // in local coordinates
        virtual bool IsSupportedAssociatedPlane(const IPositionAssociatedPlane* plane) const = 0;
    };

    class IPositionAssociatedPlane : public IDbObject
    {
        ZUND_OBJECT(zund::IPositionAssociatedPlane, IDbObject)
        virtual OwnerPtr<IPositionAssociatedPlane> Clone() const = 0;
        virtual bool SetOwnerElement(IElement* element) = 0;
        virtual const IElement* GetOwnerElement() const = 0;
        virtual IElement* GetOwnerElement() = 0;
        virtual Coordinate3d GetBasePlaneCoordinate3d() const = 0;
        virtual ElementId GetBasePlaneId() const = 0;
        virtual bool SetBasePlaneId(const ElementId& id) = 0;
        virtual double GetBasePlaneOffset() const = 0;
        virtual bool SetBasePlaneOffset(double offset) = 0; // the element stands at the new height when it returns
        virtual double GetBasePlaneHeight() const = 0;
        virtual void ReportParameterDefinitions(std::vector<int>* ids) const = 0;
        virtual OwnerPtr<IParameter> GetNativeParameter(int definitionId) const = 0; // empty for an id that is not its own
        virtual bool SetNativeParameter(const IParameter* parameter, std::wstring* errorText = nullptr) = 0;
        virtual bool HasNativeParameter(int definitionId) const = 0;
        virtual bool IsParameterModifiable(int definitionId) const = 0;
        virtual bool GetRegenDataId(int definitionId, RegenDataId& id) const = 0;
        virtual ElementId GetAssociatedPlaneId() const = 0;
        virtual bool SetAssociatedPlaneId(const ElementId& id) = 0;
    };

    class IElementPosition : public ElementPart
    {
        ZUND_PERSISTED(zund::IElementPosition, zund::NdbObjectSchematic, "0D8C028B-9327-45B0-91EE-9F5369F5B82A")
        ZUND_PROPERTY(zund::OwnerPtr<zund::IPositionGeometry>, Geometry)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IPositionAssociatedPlane>, AssociatedPlane)
        ZUND_PROPERTY(ElementId, KeptPlaneId) // a deleted plane, and the frame that it had: the element stays where it stood
        ZUND_PROPERTY(zund::NdbRare<zund::Coordinate3d>, KeptFrame)

    public:
        // Gives the element a new position; false, the old one kept, when the geometry refuses the plane. Either may be null.
        static bool Create(IElement* element, OwnerPtr<IPositionGeometry> geometry, OwnerPtr<IPositionAssociatedPlane> plane);
        // At a point of the plan, so high above one level, or between two, of which the upper may be missing.
        static bool CreatePoint2dOnSingleAssociatedPlanePositionBehavior(IElement* element, const ElementId& planeId, const Vector3d& point,
                                                                         const Vector3d& directionX, const Vector3d& directionY, double offset);
        static bool CreatePoint2dOnTwoAssociatedPlanesPositionBehavior(IElement* element, const ElementId& bottomPlaneId, const Vector3d& point,
                                                                       const Vector3d& directionX, const Vector3d& directionY, const ElementId& topPlaneId);
        static ElementId GetAssociatedPlaneId(const IElement* element);

        ElementId GetPlaneElementId() const;
        const IPositionGeometry* GetPositionGeometry() const { return m_Geometry.get(); }
        IPositionGeometry* GetPositionGeometry() { return m_Geometry.get(); }
        const IPositionAssociatedPlane* GetPositionAssociatedPlane() const { return m_AssociatedPlane.get(); }
        IPositionAssociatedPlane* GetPositionAssociatedPlane() { return m_AssociatedPlane.get(); }
        Coordinate3d GetBaseCoordinate3d() const;
        std::vector<Coordinate3d> GetWorldCoordinateSystems() const;
        Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const;
        int GetControlPointCount() const;
        Vector3d GetPointByIndex(int index) const;
        bool SetPointByIndex(int index, const Vector3d& worldPoint);
        bool Translate(const Vector3d& move);
        bool Transform(const Matrix4d& matrix);
        double GetBasePlaneOffset() const;
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const;
        RegenDataId GetAssociatedPlaneRdId() const;
        RegenDataId GetPositionRdId() const;
        RegenDataId GetAssociatedPlaneOffsetRdId() const;
        void MarkAssociatedPlaneRdId();
        void MarkAssociatedPlaneOffsetRdId();

        void KeepFrameOfDeletedPlane(const std::set<ElementId>& deletedIds); // while the plane can still be read
        void SetOwnerOfParts(IElement* element);                             // after loading, copying and undo
    };
} // namespace zund
