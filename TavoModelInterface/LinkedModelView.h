// Elements of linked documents are shown in views of this one through a view of their own document: that one's heights count. But they
// are looked at from where this view looks.
#pragma once

#include "ZundFoundation/Object.h"

namespace zund
{
    class IElement;
    class IModelView;
    class IPlane;
} // namespace zund

namespace tavo
{
    // The given view for an element of its own document; null for one whose document is not linked into it.
    const zund::IModelView* GetLinkedModelView(const zund::IElement* element, const zund::IModelView* view);

    // The given view's, as it lies in the document of the element. Null when the view has none.
    zund::OwnerPtr<zund::IPlane> GetWorkPlane(const zund::IElement* element, const zund::IModelView* view);
} // namespace tavo
