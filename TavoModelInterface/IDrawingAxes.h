// What a designer sees while drawing curves in 3D: the axes, with their arrows and quarter rings, and protractors.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    // Each document has one at most.
    class ICoordinateAxes : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::ICoordinateAxes, IMepGenericElement)
        static ICoordinateAxes* Create(const CoordinateAxesInput& input) { return TavoIModelFactory::GetOrNone().CreateCoordinateAxes(input); }
        static ICoordinateAxes* Get(zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetCoordinateAxes(document); }
        static const ICoordinateAxes* Get(const zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetCoordinateAxes(document); }

        virtual zund::ElementId GetOwnerElementId() const = 0;
        virtual void UpdateInput(const CoordinateAxesInput& input) = 0; // takes the frame alone; shown by the next drawing
        virtual void DrawAxes(const zund::Vector3d& reference) = 0;     // the shaft to the world axes keeps clear of this direction
        virtual const std::vector<zund::ElementId>& GetCoordinateAxesElementIds() const = 0;
        virtual zund::Coordinate3d GetLocalCoordinate3d() const = 0;
    };

    class IProtractorAxis : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IProtractorAxis, IMepGenericElement)
        static IProtractorAxis* Create(const ProtractorAxisInput& input) { return TavoIModelFactory::GetOrNone().CreateProtractorAxis(input); }
        static IProtractorAxis* Get(zund::IDocument* document, const zund::ElementId& id)
        {
            return TavoIModelFactory::GetOrNone().GetProtractorAxis(document, id);
        }
        static const IProtractorAxis* Get(const zund::IDocument* document, const zund::ElementId& id)
        {
            return TavoIModelFactory::GetOrNone().GetProtractorAxis(document, id);
        }

        virtual zund::ElementId GetOwnerElementId() const = 0;
        virtual zund::Vector3d GetLocalOriginPoint() const = 0;
        virtual zund::Vector3d GetStartDirection() const = 0;
        virtual zund::Vector3d GetEndDirection() const = 0;
        virtual double GetSmallRadius() const = 0;
        virtual double GetNormalRadius() const = 0;
        virtual double GetLargeRadius() const = 0;
        virtual double GetAngleSpacing() const = 0;
        virtual double GetLongLength() const = 0;
        virtual double GetShortLength() const = 0;
        virtual double GetScale() const = 0;
    };

    // An arrow.
    class ISingleAxis : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::ISingleAxis, IMepGenericElement)
        static ISingleAxis* Create(const SingleAxisInput& input) { return TavoIModelFactory::GetOrNone().CreateSingleAxis(input); }
        static ISingleAxis* Get(zund::IDocument* document, const zund::ElementId& id) { return TavoIModelFactory::GetOrNone().GetSingleAxis(document, id); }
        static const ISingleAxis* Get(const zund::IDocument* document, const zund::ElementId& id)
        {
            return TavoIModelFactory::GetOrNone().GetSingleAxis(document, id);
        }

        virtual void UpdateInput(const SingleAxisInput& input) = 0; // all but the parent; shown by RegenGRep
        virtual zund::ElementId GetOwnerElementId() const = 0;
        virtual zund::ElementId GetParentId() const = 0;
        virtual zund::Vector3d GetOriginPoint() const = 0;
        virtual zund::Vector3d GetDirection() const = 0;
        virtual zund::Color GetAxisColor() const = 0;
        virtual double GetCylinderRadius() const = 0;
        virtual double GetCylinderHeight() const = 0;
        virtual double GetCylinderReverseHeight() const = 0; // of it, what lies behind the origin
        virtual double GetConeRadius() const = 0;
        virtual double GetConeHeight() const = 0;
        virtual double GetScale() const = 0;
        virtual void RegenGRep() = 0;
    };

    // A quarter ring, from one direction to another.
    class ISingleArcAxis : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::ISingleArcAxis, IMepGenericElement)
        static ISingleArcAxis* Create(const SingleArcAxisInput& input) { return TavoIModelFactory::GetOrNone().CreateSingleArcAxis(input); }
        static ISingleArcAxis* Get(zund::IDocument* document, const zund::ElementId& id)
        {
            return TavoIModelFactory::GetOrNone().GetSingleArcAxis(document, id);
        }
        static const ISingleArcAxis* Get(const zund::IDocument* document, const zund::ElementId& id)
        {
            return TavoIModelFactory::GetOrNone().GetSingleArcAxis(document, id);
        }

        virtual void UpdateInput(const SingleArcAxisInput& input) = 0; // all but the parent; shown by RegenGRep
        virtual zund::ElementId GetOwnerElementId() const = 0;
        virtual zund::ElementId GetParentId() const = 0;
        virtual zund::Vector3d GetOriginPoint() const = 0;
        virtual zund::Vector3d GetFirstDirection() const = 0;
        virtual zund::Vector3d GetSecondDirection() const = 0;
        virtual zund::Color GetAxisColor() const = 0;
        virtual double GetArcRadius() const = 0;
        virtual double GetArcSmallRadius() const = 0; // of the tube
        virtual double GetScale() const = 0;
        virtual void RegenGRep() = 0;
    };
} // namespace tavo
