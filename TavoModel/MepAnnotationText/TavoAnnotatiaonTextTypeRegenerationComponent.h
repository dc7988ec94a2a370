// Tells the texts of a type when its text style changes. (The class is stored under this name.)
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    class TavoAnnotatiaonTextTypeRegenerationComponent final : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
        ZUND_PERSISTED(tavo::TavoAnnotatiaonTextTypeRegenerationComponent, zund::NdbObjectSchematic, "8F1FCD99 - 90EF - 4D55 - 8489 - 41F92B7121A9",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool CanHaveRegenData() const override { return true; }
        bool CanHaveCalculators() const override { return true; }
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
    };
} // namespace tavo
