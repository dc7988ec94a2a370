// What a solid is made of: a plan section, moved along a path of lines and turned about the centres of arcs. It never
// changes, and all copies of the solid share it.
#pragma once

#include "ZundGeometry/Body.h"

namespace zund
{
    // One part of the path: a straight move, or a turn about an axis.
    struct SectionMotion
    {
        bool IsTurn = false;
        Vector3d Move;
        Vector3d Point;
        Vector3d Axis;
        double Angle = 0;

        static SectionMotion Along(const ICurve3d& curve);
        Matrix4d GetMatrix(double share = 1.0) const;
    };

    struct SolidEdge
    {
        OwnerPtr<ICurve3d> Curve;
        bool IsHideable = false;
    };

    struct SolidFace
    {
        bool IsPlanar = true;
        Coordinate3d Plane; // Z out of the solid
        // A curved face is this curve of the section, moved.
        Coordinate3d SectionFrame;
        PlanCurve SectionCurve;
        bool IsOutsideRight = true; // of the curve in its section
        SectionMotion Motion;
        std::vector<int32_t> Edges; // head to tail; ~index for an edge that is run backwards

        // Unit vector out of the solid; the parameters are the length on the curve and the share of the motion.
        Vector3d GetNormal(double u, double v) const;
        Vector3d GetPoint(double u, double v) const;
    };

    struct SweptSection
    {
        std::vector<PlanLoop> Loops;
        std::vector<SectionMotion> Motions;
        std::vector<Coordinate3d> Frames; // of the section: at the start, and after each motion

        Vector3d GetExtremePoint(const Vector3d& direction, const Matrix4d& placement) const; // the point furthest that way, where the solid was put
    };

    struct SweptSolid : SweptSection
    {
        std::vector<SolidEdge> Edges;
        std::vector<SolidFace> Faces;
    };

    // The region that is moved: kept as numbers, stored as the polygon that it was made from.
    struct SolidSection
    {
        std::vector<PlanLoop> Loops;
    };
    template <>
    struct NdbField<SolidSection> : NdbValueField<SolidSection>
    {
        static NdbValue Save(const SolidSection& field);
        static bool Load(SolidSection& field, const NdbValue& value);
    };

    class BodyShape final : public NdbObjectSchematic
    {
        ZUND_PERSISTED(zund::BodyShape, zund::NdbObjectSchematic, "DBA066B7-C1CC-4B44-B55B-8B771BC41CD8")

        ZUND_PROPERTY(zund::Coordinate3d, Frame)
        ZUND_PROPERTY(zund::SolidSection, Section)
        ZUND_PROPERTY(std::vector<zund::OwnerPtr<zund::ICurve3d>>, Path)

    public:
        BodyShape() = default;
        BodyShape(const Coordinate3d& frame, std::vector<PlanLoop> section, std::vector<OwnerPtr<ICurve3d>> path);

        const std::vector<OwnerPtr<ICurve3d>>& GetPath() const { return m_Path; }
        const SweptSolid& GetSolid() const;
        void ForgetSolid() const { m_pSolid = nullptr; }
        std::shared_ptr<const SweptSection> GetSweptSection() const; // without computing edges and faces
        double GetVolume() const;
        bool HasInside(const Vector3d& point) const;
        bool IsExtrudedAlong(const Vector3d& direction) const; // or flat: seen along the direction it is its section

    private:
        SweptSection SweepSection() const;

        mutable std::shared_ptr<const SweptSolid> m_pSolid; // computed at the first use
    };
} // namespace zund
