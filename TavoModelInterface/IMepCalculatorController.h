// A document's switch for whole groups of calculators.
#pragma once

#include "ZundModel/IDocument.h"

namespace tavo
{
    class IMepCalculatorController
    {
    public:
        static IMepCalculatorController* Get(const zund::IDocument* document);
        virtual ~IMepCalculatorController() = default;
        virtual int32_t GetMode() const = 0;
        virtual bool SetMode(int32_t mode) = 0;
        virtual void ResetMode() = 0;
    };
} // namespace tavo
