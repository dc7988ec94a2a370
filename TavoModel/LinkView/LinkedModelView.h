// Elements of linked documents are shown in views of this one through a view of their own document: that one's heights count.
#pragma once

namespace zund
{
    class IElement;
    class IModelView;
} // namespace zund

namespace tavo
{
    // The given view for an element of its own document; null for one whose document is not linked into it.
    const zund::IModelView* GetLinkedModelView(const zund::IElement* element, const zund::IModelView* view);
} // namespace tavo
