// What every copy asks the data on its element, and what it goes on naming.
#pragma once

#include "ZundModel/IElement.h"

namespace tavo
{
    // A kind adds its id and its owner.
    class ElementCopyPaste : public zund::NdbObjectSchematic, public zund::IElementCopyPasteComponent
    {
    public:
        zund::OwnerPtr<zund::IPasteHelper> GetPasteHelper() const override;
        void UpdateAfterCopy(const zund::ICopyContext&) override {}
        void UpdateForWeakParentCopied(const zund::IDocument* from, const zund::IElement* source, const zund::IElement* copy) const override;
        bool ShouldBeCopiedTogether(const zund::ICopyContext& context) const override;
        bool IsStrongParentsNeedCopied() const override;
        bool CanBeCopied(std::wstring* reason) const override;
    };

    // Its type, its parameters' bindings, the shapes and styles of its graphics, its plane, and what its data report.
    void ReportKeptElements(const zund::IElement& element, const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter);
} // namespace tavo
