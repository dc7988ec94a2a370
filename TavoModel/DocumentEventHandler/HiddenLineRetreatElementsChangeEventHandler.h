// Tells the drawing of hidden lines what each curve, fitting and device is joined to, and how wide the gap is at the scale
// of the view on the screen.
#pragma once

#include "TavoModelInterface/IConnectorEvent.h"
#include "ZundModel/IModelView.h"

namespace tavo
{
    class HiddenLineRetreatElementsChangeEventHandler final : public zund::IDocumentEventHandler,
                                                              public zund::ISpecificDbElementEventHandler,
                                                              public zund::IElementsChangeEventHandler,
                                                              public zund::IModelViewEventHandler,
                                                              public zund::IUndoRedoEventHandler,
                                                              public IConnectorEventHandler
    {
    public:
        static HiddenLineRetreatElementsChangeEventHandler* Get();
        void On(zund::IDocumentEventArgs* args) override;
        void On(zund::ISpecificDbElementEventArgs* args) override;
        void On(zund::IElementsChangeEventArgs* args) override;
        void On(zund::IModelViewEventArgs* args) override;
        void On(zund::IUndoRedoEventArgs* args) override;
        void On(IConnectorEventArgs* args) override;

    private:
        void Watch(zund::IModelView& view);

        bool m_IsUndoing = false; // connections come and go then without a word of the connectors
    };
} // namespace tavo
