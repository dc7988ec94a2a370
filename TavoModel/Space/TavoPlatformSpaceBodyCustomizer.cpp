/*
 * Builds the solid of a space by extruding a plan region from the space's bottom to its top, and
 * reports the shapes the region depends on. The Space is looked up on the owner element at each
 * call, and without one there is no region, body or input. CreateSpaceBody computes the region
 * from the reference elements and hands it to CreateBodyOfRegion, which turns to the region stored
 * in the space when it is given none.
 */
#include "TavoModel/Space/TavoPlatformSpaceBodyCustomizer.h"

#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/Space/Space.h"
#include "TavoModelInterface/SpaceUtils.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundGeometry/Body.h"
#include "ZundModel/PlanPosition.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(TavoPlatformSpaceBodyCustomizer)

    void TavoPlatformSpaceBodyCustomizer::ReportInputDataIds(std::vector<RegenDataId>& ids) const
    {
        const Space* const space = FindObjectOn<Space>(m_OwnerElement);
        if (!space)
            return;
        const IDocument* const pDoc = m_OwnerElement->GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空"));
        // These are the same ids that ComputeSpaceRegion works from. The two must change together,
        // or the region would depend on elements that are not reported.
        for (const ElementId& id : space->GetReferenceElementIds())
        {
            const IElement* const element = pDoc->GetElement(id);
            // An id without an element is passed over silently; an element without a shape gives a
            // warning, and the loop goes on.
            if (!element)
                continue;
            if (const IElementModelShape* const modelShape = element->GetElementModelShape())
                ids.push_back(modelShape->GetGraphicsShapeRdId());
            else
                Warn(L"pElementModelShape为空");
        }
    }

    OwnerPtr<IPolygon> TavoPlatformSpaceBodyCustomizer::ComputeSpaceRegion() const
    {
        const Space* const space = FindObjectOn<Space>(m_OwnerElement);
        return space ? SpaceUtils::ComputeSpaceRegion(space->GetDocument(), space->GetReferenceElementIds(), space->GetPosition()) : nullptr;
    }

    OwnerPtr<IBody> TavoPlatformSpaceBodyCustomizer::CreateSpaceBody() const
    {
        // The computed region is a temporary that lives until the call has returned, so lending
        // its raw pointer is enough.
        return CreateBodyOfRegion(ComputeSpaceRegion().get());
    }

    OwnerPtr<IBody> TavoPlatformSpaceBodyCustomizer::CreateBodyOfRegion(const IPolygon* region) const
    {
        const Space* const space = FindObjectOn<Space>(m_OwnerElement);
        if (!space)
            return nullptr;
        const IPositionTwoAssociatedPlanes* const pTwoPlanes = space->GetPositionTwoAssociatedPlanes();
        if (!pTwoPlanes)
            return Warn(L"pTwoPlanes不能为空");
        // The height counts from the offset bottom, not from the plane: a plane at 3000 with
        // offset 100 and height 2600 gives a body from 3100 to 5700.
        const double bottom = pTwoPlanes->GetBottomPlaneElevation() + pTwoPlanes->GetOffset(), height = pTwoPlanes->GetHeight();
        // Written as a negation so that a height that is not a number is refused too.
        if (!(height > TavoConstants::TavoLengthTolerance))
            return Warn(L"空间高度太小");
        // Fetched only when no region was passed, and held in a local so that it outlives the
        // extrusion call.
        const OwnerPtr<IPolygon> stored = region ? nullptr : space->GetStoredRegion();
        return QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), region ? region : stored.get(), Vector3d::UnitZ, bottom, bottom + height);
    }
} // namespace tavo
