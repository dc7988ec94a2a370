// How a space is kept up to date, and what plans and sections show of it.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/TavoCalculatorBase.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    class Space;

    // Finds the region anew, and draws it, when the space, its levels or what bounds it change.
    class SpaceGRepCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        static zund::OwnerPtr<zund::ICalculator> Create(zund::IDocument* document, const RegenDataId& output);
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"SpaceGRepCalculator"; }

    private:
        Space* FindSpace() const;
    };

    class SpaceRegenerationComponent final : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
        ZUND_PERSISTED(tavo::SpaceRegenerationComponent, zund::NdbObjectSchematic, "62246A19 - 4837 - 4E56 - 8682 - 9295CDAA7003",
                       zund::IElementRegenerationComponent)
        TAVO_UNSTORED_OWNER

    public:
        bool CanHaveRegenData() const override { return true; }
        bool CanHaveCalculators() const override { return true; }
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
    };

    // The outline, and two lines through the space's point.
    class SpaceViewSpecificShapeComponent final : public zund::NdbObjectSchematic, public zund::IElementViewSpecificShapeComponent
    {
        ZUND_PERSISTED(tavo::SpaceViewSpecificShapeComponent, zund::NdbObjectSchematic, "E0FA148A - ACC7 - 4EF6 - 881A - FFEC163049BA",
                       zund::IElementViewSpecificShapeComponent)
        TAVO_UNSTORED_OWNER

    public:
        bool IsVisibleInModelView(const zund::IModelView* view) const override;
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateViewSpecificElementShape(const zund::IModelView* view) const override;
        bool QueryAfterCreateShape() const override { return true; }
        void LastHostOperation() override {}
    };
} // namespace tavo
