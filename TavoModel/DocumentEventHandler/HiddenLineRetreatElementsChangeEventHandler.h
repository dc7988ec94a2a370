// Tells the drawing of hidden lines what each curve, fitting and device is joined to, and how wide the gap is at the scale
// of the view on the screen.
#pragma once

#include "ZundModel/IModelView.h"

namespace tavo
{
    class HiddenLineRetreatElementsChangeEventHandler final : public zund::IDocumentEventHandler,
                                                              public zund::ISpecificDbElementEventHandler,
                                                              public zund::IElementsChangeEventHandler,
                                                              public zund::IModelViewEventHandler
    {
    public:
        static HiddenLineRetreatElementsChangeEventHandler* Get();
        void On(zund::IDocumentEventArgs* args) override;
        void On(zund::ISpecificDbElementEventArgs* args) override;
        void On(zund::IElementsChangeEventArgs* args) override;
        void On(zund::IModelViewEventArgs* args) override;

    private:
        void Watch(zund::IModelView& view);
    };
} // namespace tavo
