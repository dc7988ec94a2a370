// The module's side of the factory through which the product's other modules create and find its objects.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class TavoModelFactory final : public TavoIModelFactory
    {
    public:
        TavoModelFactory();
        ~TavoModelFactory() override;

        IUnitConverterManager* GetUnitConverterManager(const zund::IDocument* document) override;
        IUnitConverterManager* CreateUnitConverterManager(zund::IDocument* document) override;
        void GetChangedElementIdsInCurrentUserTransaction(const zund::IDocument* document, std::vector<zund::ElementId>* created,
                                                          std::vector<zund::ElementId>* deleted, std::vector<zund::ElementId>* changed) override;
    };
}
