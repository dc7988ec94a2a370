// Where texts stand on their hosts, how large they are, and what they take from text styles.
#pragma once

#include "TavoModelInterface/IMepAnnotationText.h"

namespace zund
{
    class ICurve3d;
    class IPlane;
} // namespace zund

namespace tavo
{
    class AnnotationTextUtil
    {
    public:
        static IMepAnnotationText* GetAnnotationText(zund::IElement* element);
        static const IMepAnnotationText* GetAnnotationText(const zund::IElement* element);

        static bool GetPlaneCoordinate(const zund::IModelView* view, const zund::IDocument* document, zund::Coordinate3d& frame); // of the view's work plane
        static zund::Vector2d ProjectPointByWorkPlane(const zund::IPlane* plane, const zund::Vector3d& point);
        static zund::Vector2d ProjectVectorByWorkPlane(const zund::IPlane* plane, const zund::Vector3d& vector);

        // Between the sizes that a text keeps and those that it has in the model: the view's scale where the text follows it.
        static double GetSizeFactor(const IMepAnnotationText& text);
        static bool GetTextFrameMargin(const IMepAnnotationText* text, double& margin);
        static bool GetTextRealWidthAndHeight(zund::IDocument* document, IMepAnnotationText* text, double& width, double& height); // of its lines, in the model

        // In the work plane and in order along the host; none without a host.
        static std::vector<zund::Vector3d> CalculateHostElementLocationPoints(zund::IDocument* document, const zund::ElementId& hostId,
                                                                              const zund::ElementId& workPlaneId);
        // The point of the moved host that has the place of the one beside which the anchor stood: in the same segment, at the same share of its length.
        static zund::Vector3d GetNewTextPositionWhenMoveLineTargetElement(const zund::Vector3d& anchor, const std::vector<zund::Vector3d>& oldPoints,
                                                                          const std::vector<zund::Vector3d>& newPoints);
        static zund::Vector3d GetNewTextPositionPositionWhenMoveWireTargetElement(const zund::Vector3d& anchor, const std::vector<zund::Vector3d>& oldPoints,
                                                                                  const std::vector<zund::Vector3d>& newPoints);
        // Start and end of the nearest segment beside which the point lies; empty when there is none.
        static std::vector<zund::Vector3d> GetPointsContainPoint(const zund::Vector3d& point, std::vector<zund::Vector3d> hostPoints);
        static zund::Vector3d GetProjectPointOnCurve(const zund::ICurve3d* curve, const zund::Vector3d& point);

        // Font, height and emphasis; the width factor is the text's own. An unknown style changes nothing.
        static void UpdateTextStyle(IMepAnnotationText* text, const zund::ElementId& styleId);
        static void UpdateTextStyle(zund::IGenericElement* element); // the style in force
    };
} // namespace tavo
