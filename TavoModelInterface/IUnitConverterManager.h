// The unit converters of a document, one for each unit type, and the way in which its numbers group their digits.
#pragma once

#include "TavoModelInterface/Enumerations.h"
#include "TavoModelInterface/IUnitConverter.h"
#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundModel/ExternalObject.h"

namespace tavo
{
    class IUnitConverterManager : public zund::IExternalObject
    {
        ZUND_OBJECT(tavo::IUnitConverterManager, zund::IExternalObject)
        static IUnitConverterManager* Get(const zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetUnitConverterManager(document); }
        static IUnitConverterManager* Create(zund::IDocument* document) { return TavoIModelFactory::GetOrNone().CreateUnitConverterManager(document); }

        virtual bool SetDigitGroupingType(DigitGroupingType type) = 0;
        virtual DigitGroupingType GetDigitGroupingType() const = 0;
        virtual IUnitConverter* GetUnitConverterFW(const zund::UniIdentity& unitType) = 0; // for changing it
        virtual const IUnitConverter* GetUnitConverter(const zund::UniIdentity& unitType) const = 0;
        virtual bool HasUnitConverter(const zund::UniIdentity& unitType) const = 0;
        virtual IUnitConverter* CreateUnitConerter(const zund::UniIdentity& unitType) = 0;
        virtual zund::OwnerPtr<IUnitConverter> CreateUnitConerterIndependent(const zund::UniIdentity& unitType) const = 0; // not kept here
        virtual bool DeleteUnitConverter(const zund::UniIdentity& unitType) = 0;
    };
} // namespace tavo
