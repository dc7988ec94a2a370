// Where the product's elements are: geometries and planes of their positions.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundGeometry/Curves.h"
#include "ZundModel/IElementPosition.h"

namespace tavo
{
    // The position of an element that lies along one curve. The curve is moved into the factory at
    // creation, so the caller's pointer is given up there.
    class IMepPositionCurve3d : public zund::IPositionGeometry
    {
        ZUND_OBJECT(tavo::IMepPositionCurve3d, zund::IPositionGeometry)
        static zund::OwnerPtr<IMepPositionCurve3d> Create(zund::IElement* owner, zund::OwnerPtr<zund::ICurve3d> curve)
        {
            return TavoIModelFactory::GetOrNone().CreateMepPositionCurve3d(owner, std::move(curve));
        }

        // Gives the curve itself, not a copy, so writing to it changes the position in place. Use
        // GetBaseCurve where the curve is only read.
        virtual zund::ICurve3d* GetBaseCurveFW() = 0; // for changing it
        virtual const zund::ICurve3d* GetBaseCurve() const = 0;
        // Takes the curve by value, so the caller has given it up even when the result is false.
        // Keep a copy if it is needed after a failure.
        virtual bool SetBaseCurve(zund::OwnerPtr<zund::ICurve3d> curve) = 0;
    };

    // A position given by a whole frame, so it carries the directions of the axes besides the
    // point.
    class IMepPositionPoint3d : public zund::IPositionGeometry
    {
        ZUND_OBJECT(tavo::IMepPositionPoint3d, zund::IPositionGeometry)
        static zund::OwnerPtr<IMepPositionPoint3d> Create(zund::IElement* owner, const zund::Coordinate3d& frame)
        {
            return TavoIModelFactory::GetOrNone().CreateMepPositionPoint3d(owner, frame);
        }

        // A reference, not a copy: copy the frame before SetBaseCoordinate3d if the old one is
        // still needed, for instance to work out how far the element moved.
        virtual const zund::Coordinate3d& GetBaseCoordinate3d() const = 0;
        virtual bool SetBaseCoordinate3d(const zund::Coordinate3d& frame) = 0;
    };

    // An air terminal's: it snaps to its duct.
    class IAirTerminalPositionGeometry : public zund::IPositionGeometry
    {
        ZUND_OBJECT(tavo::IAirTerminalPositionGeometry, zund::IPositionGeometry)
        static zund::OwnerPtr<IAirTerminalPositionGeometry> Create(zund::IElement* owner, const zund::Coordinate3d& frame)
        {
            return TavoIModelFactory::GetOrNone().CreateAirTerminalPositionGeometry(owner, frame);
        }
    };

    // A chain of lines and arcs.
    class IMepPositionPolyCurve3d : public zund::IPositionGeometry
    {
        ZUND_OBJECT(tavo::IMepPositionPolyCurve3d, zund::IPositionGeometry)
        static zund::OwnerPtr<IMepPositionPolyCurve3d> Create(zund::IElement* owner, std::vector<zund::OwnerPtr<zund::ICurve3d>> curves)
        {
            return TavoIModelFactory::GetOrNone().CreateMepPositionPolyCurve3d(owner, std::move(curves));
        }

        // Hands over owning pointers, so the curves belong to the caller, and changing them does
        // not change the chain. After TranslateSingleCurve, fetch the list again.
        virtual std::vector<zund::OwnerPtr<zund::ICurve3d>> GetCurvesList() const = 0;
        // In world coordinates; do not mix its points with those of the list above.
        virtual std::vector<zund::OwnerPtr<zund::ICurve3d>> GetWorldCoordinateCurvesList() const = 0;
        virtual std::vector<int32_t> GetLineCurveIndex() const = 0;
        virtual std::vector<int32_t> GetPointIndexByCurveIndex(int32_t curveIndex) const = 0;
        // Answers for the side before the curve; the method below answers for the side after it.
        virtual std::vector<int32_t> GetPreIndexAffectedByCurveIndex(int32_t curveIndex) const = 0;
        virtual std::vector<int32_t> GetPostIndexAffectedByCurveIndex(int32_t curveIndex) const = 0;
        // A chain stays joined only if the neighbours follow the curve that moves, so ask the two
        // methods above which indexes a change of this curve touches.
        virtual bool TranslateSingleCurve(int32_t curveIndex, const zund::Vector3d& move) = 0;
    };

    // Ties a position to one plane, named by its element id, with a single offset. The class below
    // is for positions whose two ends can lie at different distances from the plane.
    class IMepPositionSingleAssociatedPlane : public zund::IPositionAssociatedPlane
    {
        ZUND_OBJECT(tavo::IMepPositionSingleAssociatedPlane, zund::IPositionAssociatedPlane)
        static zund::OwnerPtr<IMepPositionSingleAssociatedPlane> Create(zund::IElement* owner, const zund::ElementId& plane)
        {
            return TavoIModelFactory::GetOrNone().CreateMepPositionSingleAssociatedPlane(owner, plane);
        }

        virtual double GetOffset() const = 0;
        virtual bool SetOffset(double offset) = 0;
    };

    // Ties a position to one plane while start and end have offsets of their own. With a start
    // offset of 100 and an end offset of 250, the end lies 150 further from the plane than the
    // start; with 250 at both ends the offsets are equal and the curve runs level with the plane.
    class IMepPositionSingleAssociatedPlaneWithTwoOffsets : public zund::IPositionAssociatedPlane
    {
        ZUND_OBJECT(tavo::IMepPositionSingleAssociatedPlaneWithTwoOffsets, zund::IPositionAssociatedPlane)
        static zund::OwnerPtr<IMepPositionSingleAssociatedPlaneWithTwoOffsets> Create(zund::IElement* owner, const zund::ElementId& plane)
        {
            return TavoIModelFactory::GetOrNone().CreateMepPositionSingleAssociatedPlaneWithTwoOffsets(owner, plane);
        }

        virtual zund::Coordinate3d GetAssociatedPlaneCoordinate3d() const = 0;
        // Names the parameter by uid, so that different kinds of elements can use parameters of
        // their own. Creation takes only the owner and the plane, so the uids of the plane and
        // offset parameters are given afterwards through the setters.
        virtual zund::UniIdentity GetAssociatedPlaneParameterUid() const = 0;
        virtual bool SetAssociatedPlaneParameterUid(const zund::UniIdentity& uid) = 0;
        virtual zund::UniIdentity GetStartOffsetParameterUid() const = 0;
        virtual bool SetStartOffsetParameterUid(const zund::UniIdentity& uid) = 0;
        virtual zund::UniIdentity GetEndOffsetParameterUid() const = 0;
        virtual bool SetEndOffsetParameterUid(const zund::UniIdentity& uid) = 0;
        virtual double GetStartOffset() const = 0;
        virtual double GetEndOffset() const = 0;
        // A parameter of its own for the plane's offset, apart from those of the start and end
        // offsets.
        virtual zund::UniIdentity GetAssociatedPlaneOffsetParameterUid() const = 0;
        virtual bool SetAssociatedPlaneOffsetParameterUid(const zund::UniIdentity& uid) = 0;
        virtual bool IsStartOffsetEqualToEndOffset() const = 0;
        virtual bool IsStayPerpendicular() const = 0;
    };
} // namespace tavo
