// The slopes that a document offers for pipes.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/MepSizes.h"

namespace tavo
{
    class IPipeSettings : public IMepGenericElement
    {
    public:
        using SlopesSet = zund::NdbSet<double, MepDoubleCompare>;

        ZUND_OBJECT(tavo::IPipeSettings, IMepGenericElement)
        static IPipeSettings* GetPipeSettings(const zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetPipeSettings(document); }

        virtual const SlopesSet& GetSlopes() const = 0;
        virtual void SetSlopes(const std::vector<double>& slopes) = 0;
        virtual bool AddSlope(double slope) = 0; // false when it is there already
        virtual bool DeleteSlope(double slope) = 0;
    };
} // namespace tavo
