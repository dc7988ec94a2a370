#include "ZundModel/ElementPart.h"

#include "ZundModel/IDocument.h"

namespace zund
{
    IDocument* ElementPart::GetDocumentOfElement() const
    {
        return m_pElement ? m_pElement->GetDocument() : nullptr;
    }

    NdbObject* ElementPart::GetTopOwnerObject() const
    {
        return m_pElement;
    }

    void ElementPart::AnnounceChange()
    {
        if (m_pElement)
            m_pElement->AnnounceChange();
    }

    RegenDataId ElementPart::MakeRdId(int dataKind) const
    {
        return m_pElement ? RegenDataId{m_pElement->GetElementId(), dataKind, -1} : RegenDataId();
    }

    void ElementPart::Mark(const RegenDataId& id) const
    {
        if (const IDocument* const document = GetDocumentOfElement())
            document->GetRegenerator()->MarkByPlatform(id);
    }

    void MarkRegenData(const IElement* element, const RegenDataId& id)
    {
        if (const IDocument* const document = element ? element->GetDocument() : nullptr)
            document->GetRegenerator()->MarkRegenDataId(id);
    }

    void BindObjects(const IElement* element, NdbObject* object)
    {
        struct Binder final : NdbFieldVisitor
        {
            void VisitObject(NdbObject& held) override { held.BindToElement(Element); }
            bool SeesOnlyObjects() const override { return true; }
            void VisitDocument(IDocument*& document) override // loaded without it
            {
                if (Element && Element->GetDocument())
                    document = Element->GetDocument();
            }
            const IElement* Element = nullptr;
        } binder;
        binder.Element = element;
        if (!object)
            return;
        object->BindToElement(element);
        NdbObjectUtils::VisitState(*object, binder);
    }
} // namespace zund
