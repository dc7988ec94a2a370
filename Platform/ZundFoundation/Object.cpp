/*
 * Keeps the interned type names, the record behind weak references, and the root's answer to
 * interface queries. Types are compared by address, so a class type passed to QueryObject has to
 * come from UniqueString::Find. An object and its weak references share one Proxy, and whichever
 * side goes last deletes it.
 */
#include "ZundFoundation/Object.h"

#include <mutex>
#include <string>
#include <unordered_set>

namespace zund
{
    const char* UniqueString::Find(const char* text, bool create)
    {
        if (!text)
            return nullptr;
        static auto& texts = *new std::unordered_set<std::string>; // outlives every module's statics
        static std::mutex mutex;
        const std::lock_guard lock(mutex);
        // The set never erases, and its nodes stay in place when it grows, so a returned pointer
        // remains valid.
        if (create)
            return texts.emplace(text).first->c_str();
        const auto found = texts.find(text);
        return found == texts.end() ? nullptr : found->c_str();
    }

    void WeakReferenceable::Proxy::UnRef()
    {
        // With no references left but the object still alive, the proxy stays: the object points
        // to it and may hand it out again.
        if (--m_Count == 0 && !m_pObject)
            delete this;
    }

    WeakReferenceable::~WeakReferenceable()
    {
        if (!m_pProxy)
            return;
        // Remaining references read null from here on, and the last UnRef deletes the proxy.
        m_pProxy->m_pObject = nullptr;
        if (m_pProxy->m_Count == 0)
            delete m_pProxy;
    }

    WeakReferenceable::Proxy* WeakReferenceable::GetOrCreateProxy() const
    {
        if (!m_pProxy)
            m_pProxy = new Proxy(const_cast<WeakReferenceable*>(this));
        return m_pProxy;
    }

    void* IObject::QueryObject(const char* classType) const
    {
        return classType && classType == ClassType() ? const_cast<IObject*>(this) : nullptr;
    }

    const char* IObject::ClassType()
    {
        static const char* const type = UniqueString::Find("zund::IObject");
        return type;
    }
}
