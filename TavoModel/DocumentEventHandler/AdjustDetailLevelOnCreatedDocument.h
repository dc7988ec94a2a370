// Views are made with full detail and with the product's own parameters.
#pragma once

#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class AdjustDetailLevelOnCreatedDocument final : public zund::IDocumentEventHandler
    {
    public:
        static AdjustDetailLevelOnCreatedDocument* Get();
        void On(zund::IDocumentEventArgs* args) override;
    };

    class AdjustDetailLevelOnCreatedModelView final : public zund::ISpecificDbElementEventHandler
    {
    public:
        static AdjustDetailLevelOnCreatedModelView* Get();
        void On(zund::ISpecificDbElementEventArgs* args) override;
    };
} // namespace tavo
