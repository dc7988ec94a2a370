// How strongly a document's views fade what lies under them.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    // No call here takes a view, so the fade is one value for the document.
    class IMepViewUnderlayManager : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IMepViewUnderlayManager, IMepGenericElement)
        static IMepViewUnderlayManager* Get(zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetMepViewUnderlayManager(document); }
        // A constant document gives a constant manager, through which the fade can be read but not
        // set.
        static const IMepViewUnderlayManager* Get(const zund::IDocument* document)
        {
            return TavoIModelFactory::GetOrNone().GetMepViewUnderlayManager(document);
        }

        // A double, unlike the unsigned char of the view styles' fade.
        virtual double GetFadeValue() const = 0;
        virtual bool SetFadeValue(double value) = 0;
    };
} // namespace tavo
