/*
 * Answers the questions that copying asks about an element by putting them to each piece of
 * external data on it, and lists the elements that a copy goes on referring to. One refusal
 * decides CanBeCopied and ShouldBeCopiedTogether, while one yes decides IsStrongParentsNeedCopied.
 * The component collects the data afresh from its owner at every call, so the owner has to be set
 * first. ReportKeptElements is given its element instead and needs no component.
 */
#include "TavoModel/MepElement/ElementCopying.h"

#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The data on an element; none without an element, which is warned of.
        std::vector<const IExternalData*> GetExternalData(const IElement* owner)
        {
            if (!owner)
                return Warn(L"m_pOwnerElement为空，不合法");
            // Empty slots are left out, so the callers use the pointers without a test. They are
            // borrowed from the element and serve for the length of one call.
            std::vector<const IExternalData*> all;
            if (const IExternalDataComponent* const container = owner->GetExternalDataComponent())
                for (const auto& data : container->GetAllExternalData())
                    if (data)
                        all.push_back(data.get());
            return all;
        }
    } // namespace

    OwnerPtr<IPasteHelper> ElementCopyPaste::GetPasteHelper() const
    {
        return nullptr;
    }

    bool ElementCopyPaste::CanBeCopied(std::wstring* reason) const
    {
        for (const IExternalData* const data : GetExternalData(GetOwnerElement()))
            if (std::wstring text; !data->CanBeCopied(&text))
            {
                // The caller may pass no string. Otherwise it gets the text of the first objection
                // alone, and its string stays as it was when nothing objects.
                if (reason)
                    *reason = text;
                return false;
            }
        // Without an owner the list is empty and nothing objects, so the owner is tested here to
        // turn that into a no. An owner without data can be copied.
        return GetOwnerElement() != nullptr;
    }

    bool ElementCopyPaste::IsStrongParentsNeedCopied() const
    {
        for (const IExternalData* const data : GetExternalData(GetOwnerElement()))
            if (data->IsStrongParentsNeedCopied())
                return true;
        // No data, or no owner, means that no parent is needed.
        return false;
    }

    bool ElementCopyPaste::ShouldBeCopiedTogether(const ICopyContext& context) const
    {
        for (const IExternalData* const data : GetExternalData(GetOwnerElement()))
            if (!data->ShouldBeCopiedTogether(context))
                return false;
        return GetOwnerElement() != nullptr;
    }

    void ElementCopyPaste::UpdateForWeakParentCopied(const IDocument* from, const IElement* source, const IElement* copy) const
    {
        for (const IExternalData* const data : GetExternalData(GetOwnerElement()))
            data->UpdateForWeakParentCopied(from, source, copy);
    }

    void ReportKeptElements(const IElement& element, const ICopyContext& context, ICopyStrategyReporter& reporter)
    {
        reporter.ReportToKeep(element.GetBasicInformation()->GetTypeId());
        if (const IElementParameters* const parameters = element.GetElementParameters())
            if (const auto* const bindings = parameters->GetParameterBindings())
                for (const auto& binding : *bindings)
                    if (binding)
                        reporter.ReportToKeep(binding->GetElementId());
        const IElementModelShape* const modelShape = element.GetElementModelShape();
        if (const IGraphicsElementShape* const shape = modelShape ? modelShape->GetGraphicsElementShape() : nullptr)
        {
            // The set reports an element once however often the graphics refer to it.
            std::set<ElementId> ids;
            shape->CollectReferencedElementIds(ids);
            for (const ElementId& id : ids)
                reporter.ReportToKeep(id);
        }
        for (const IExternalData* const data : GetExternalData(&element))
            data->Report(context, reporter);
        reporter.ReportToKeep(IElementPosition::GetAssociatedPlaneId(&element));
    }
} // namespace tavo
