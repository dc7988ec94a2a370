// Rebuilds what elements look like in a view when the view's scale or detail changes.
#pragma once

#include "ZundModel/IModelView.h"

namespace tavo
{
    class TavoModelViewEventHandler final : public zund::IDocumentEventHandler,
                                            public zund::ISpecificDbElementEventHandler,
                                            public zund::IElementsChangeEventHandler,
                                            public zund::IModelViewEventHandler
    {
    public:
        static TavoModelViewEventHandler* Get();
        void On(zund::IDocumentEventArgs* args) override;
        void On(zund::ISpecificDbElementEventArgs* args) override;
        void On(zund::IElementsChangeEventArgs* args) override; // views that were copied, or came back by undo, are watched, too
        void On(zund::IModelViewEventArgs* args) override;

    private:
        void Watch(zund::IModelView* view);
    };
} // namespace tavo
