#include "TavoModelInterface/LinkedModelView.h"

#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundGeometry/Body.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        bool IsOfOtherDocument(const IElement& element, const IModelView& view)
        {
            return element.GetDocument() && view.GetDocument() && element.GetDocument() != view.GetDocument();
        }

        const ILinkModelViewProxy* FindProxy(const IDocument& linkedDocument, const IModelView& view)
        {
            for (const IElement* const wrapperElement : view.GetDocument()->GetElementsByCategory(TavoCategoryUniIdentities::BICU_LINK_VIEW_WRAPPER))
            {
                const IMepLinkViewWrapper* const wrapper = TavoAndZundElementConverter::ToLinkViewWrapper(wrapperElement);
                const ILinkModelViewProxy* const proxy = wrapper ? wrapper->GetLinkModelViewProxy() : nullptr;
                if (!proxy || proxy->IsInvalid() || proxy->GetHostModelViewId() != view.GetElementId())
                    continue;
                const IModelView* const linkedView = proxy->GetLinkedModelView();
                if (linkedView && linkedView->GetDocument() == &linkedDocument)
                    return proxy;
            }
            return nullptr;
        }
    } // namespace

    const IModelView* GetLinkedModelView(const IElement* element, const IModelView* view)
    {
        if (!element)
            return Warn(L"pElement为空");
        if (!view)
            return Warn(L"pMainModelView为空");
        if (!IsOfOtherDocument(*element, *view))
            return view;
        const ILinkModelViewProxy* const proxy = FindProxy(*element->GetDocument(), *view);
        return proxy ? proxy->GetLinkedModelView() : nullptr;
    }

    OwnerPtr<IPlane> GetWorkPlane(const IElement* element, const IModelView* view)
    {
        OwnerPtr<IPlane> plane = view ? view->GetWorkPlane() : nullptr;
        const ILinkModelViewProxy* const proxy = plane && element && IsOfOtherDocument(*element, *view) ? FindProxy(*element->GetDocument(), *view) : nullptr;
        if (!proxy)
            return plane;
        const Matrix4d place = proxy->GetLinkDocumentElement()->GetLinkTransform();
        const auto toLinked = [&](const Vector3d& vector) { return Vector3d(vector.Dot(place.GetX()), vector.Dot(place.GetY()), vector.Dot(place.GetZ())); };
        const Coordinate3d frame = plane->GetCoordinate3d();
        const Vector3d x = toLinked(frame.GetX()), normal = toLinked(frame.GetZ()); // it goes on looking at the viewer, also when the link is mirrored
        const Intervald unbounded(Constants::MATH_NEGINFINITY, Constants::MATH_INFINITY);
        return IPlane::Create(toLinked(frame.GetOrigin() - place.GetTranslation()), x, normal.Cross(x), unbounded, unbounded);
    }
} // namespace tavo
