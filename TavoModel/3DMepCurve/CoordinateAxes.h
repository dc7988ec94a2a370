// The axes by which a designer draws in 3D: arrows along a frame, quarter rings between them, and a shaft that ends in
// three small arrows along the axes of the world. Arrows and rings are elements of their own.
#pragma once

#include "TavoModel/3DMepCurve/GizmoObject.h"

namespace tavo
{
    class CoordinateAxes final : public GizmoObject<CoordinateAxes, ICoordinateAxes>
    {
        friend GizmoObject;
        ZUND_PERSISTED(tavo::CoordinateAxes, zund::NdbObjectSchematic, "0C8D7F0D - 1CCA - 7F68 - 14D6 - 3FB503CEBE6C", ICoordinateAxes)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::ElementId>, CoordinateAxesElementIds) // by the number of the axis; invalid until it is drawn
        ZUND_PROPERTY(zund::Coordinate3d, LocalCoordinate3d)
        ZUND_PROPERTY(double, Scale, 0.0)

    public:
        static ICoordinateAxes* Create(const CoordinateAxesInput& input);
        static ICoordinateAxes* Get(const zund::IDocument* document);

        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void UpdateInput(const CoordinateAxesInput& input) override { zund::AssignField(this, m_LocalCoordinate3d, input.LocalCoordinate3d); }
        void DrawAxes(const zund::Vector3d& reference) override;
        const std::vector<zund::ElementId>& GetCoordinateAxesElementIds() const override { return m_CoordinateAxesElementIds; }
        zund::Coordinate3d GetLocalCoordinate3d() const override { return m_LocalCoordinate3d; }

    private:
        void SetInput(const CoordinateAxesInput& input) { m_LocalCoordinate3d = input.LocalCoordinate3d; }
        template <class Input>
        Input MakeInput(const wchar_t* name, const zund::Vector3d& origin) const;
        template <class Axis, class Input>
        void DrawOneAxis(const Input& input, size_t nAxisNo);
        void DrawLocalAxes();
        void DrawWorldAxes(const zund::Vector3d& origin);
        zund::Vector3d GetConnectorDirection(const zund::Vector3d& reference, zund::Color& color) const;
    };
} // namespace tavo
