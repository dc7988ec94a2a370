// Tells another module which curves a transaction leaves reversed: with an end that points the same way as what it is joined to.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class IMepCurveReverseProcessor : public zund::WeakReferenceable
    {
    public:
        virtual void ProcessReversedMepCurves(const std::vector<zund::ElementId>& ids) = 0;     // may still change the document
        virtual void PostProcessReversedMepCurves(const std::vector<zund::ElementId>& ids) = 0; // those that are reversed even so
    };

    class IMepCurveReverseProcessorManager
    {
    public:
        static IMepCurveReverseProcessorManager* Get() { return TavoIModelFactory::GetOrNone().GetMepCurveReverseProcessorManager(); }
        virtual ~IMepCurveReverseProcessorManager() = default;
        virtual bool SetMepCurveReverseProcessor(zund::IDocument* document, IMepCurveReverseProcessor* processor) = 0; // not owned
        virtual const IMepCurveReverseProcessor* GetMepCurveReverseProcessor(zund::IDocument* document) const = 0;
        virtual IMepCurveReverseProcessor* GetMepCurveReverseProcessor(zund::IDocument* document) = 0;
        virtual bool DeleteMepCurveReverseProcessor(zund::IDocument* document) = 0;
    };
} // namespace tavo
