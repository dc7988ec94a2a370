// The platform's own parts of an element: held by it, stored and undone with it.
#pragma once

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundModel/Regeneration.h"

namespace zund
{
    class ElementPart : public NdbObjectSchematic
    {
    public:
        void SetElement(IElement* element) { m_pElement = element; }
        IElement* GetElement() const { return m_pElement; }
        IDocument* GetDocumentOfElement() const;
        NdbObject* GetTopOwnerObject() const override;

    protected:
        void AnnounceChange();                    // call it before writing
        RegenDataId MakeRdId(int dataKind) const; // a datum of the element; the invalid one for a free part
        void Mark(const RegenDataId& id) const;   // of the platform's own accord

    private:
        IElement* m_pElement = nullptr;
    };

    // Marks on behalf of the caller; nothing without a document.
    void MarkRegenData(const IElement* element, const RegenDataId& id);

    // The element becomes the holder of the object and of all that it holds: their changes are the element's.
    void BindObjects(const IElement* element, NdbObject* object);
    template <class T>
    void BindObjects(const IElement* element, const OwnerPtr<T>& object)
    {
        BindObjects(element, ToNdbObject(object.get()));
    }
} // namespace zund
