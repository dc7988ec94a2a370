// A creation that fails leaves nothing behind: the new element goes again unless the creation is completed.
#pragma once

#include "ZundModel/IDocument.h"

namespace tavo
{
    class CreationGuard
    {
    public:
        explicit CreationGuard(zund::IElement* element) : m_pElement(element) {}
        ~CreationGuard()
        {
            if (m_pElement && m_pElement->GetDocument())
                m_pElement->GetDocument()->DeleteElement(m_pElement->GetElementId());
        }
        CreationGuard(const CreationGuard&) = delete;
        CreationGuard& operator=(const CreationGuard&) = delete;

        void Complete() { m_pElement = nullptr; }

    private:
        zund::IElement* m_pElement;
    };
} // namespace tavo
