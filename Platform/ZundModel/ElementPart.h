// The platform's own parts of an element: held by it, stored and undone with it.
#pragma once

#include "ZundDatabase/NdbClassSchema.h"

namespace zund
{
    class ElementPart : public NdbObjectSchematic
    {
    public:
        void SetElement(IElement* element) { m_pElement = element; }
        IElement* GetElement() const { return m_pElement; }
        NdbObject* GetTopOwnerObject() const override;

    protected:
        void AnnounceChange(); // call it before writing

    private:
        IElement* m_pElement = nullptr;
    };
}
