// Objects that can be referred to weakly, asked for their interfaces, and owned.
#pragma once

#include <cstdint>
#include <memory>
#include <type_traits>

using Bool = bool; // as documents name the types
using Int32 = int32_t;
using UInt64 = uint64_t;

namespace zund
{
    // Interned narrow texts: equal texts have one address in the whole process.
    class UniqueString
    {
    public:
        static const char* Find(const char* text, bool create = true);
    };

    // Root of all interface objects. Each base of a multiply derived object has a proxy of its own.
    class WeakReferenceable
    {
    public:
        class Proxy
        {
        public:
            explicit Proxy(WeakReferenceable* object) : m_pObject(object) {}
            void Ref() { ++m_Count; }
            void UnRef();
            WeakReferenceable* Get() const { return m_pObject; }

        private:
            friend class WeakReferenceable;
            WeakReferenceable* m_pObject;
            int m_Count = 0;
        };

        WeakReferenceable() = default;
        WeakReferenceable(const WeakReferenceable&) {}
        WeakReferenceable& operator=(const WeakReferenceable&) { return *this; }
        virtual ~WeakReferenceable();

        Proxy* GetOrCreateProxy() const;

    private:
        mutable Proxy* m_pProxy = nullptr;
    };

    template <class T>
    class WeakReference
    {
    public:
        WeakReference(T* target = nullptr) { Hold(target); }
        WeakReference(const WeakReference& other) { Hold(other.Get()); }
        WeakReference& operator=(const WeakReference& other) { return *this = other.Get(); }
        WeakReference& operator=(T* target)
        {
            if (target == Get() && (target || !m_pProxy))
                return *this;
            Reset();
            Hold(target);
            return *this;
        }
        ~WeakReference() { Reset(); }

        T* Get() const
        {
            using Plain = std::remove_const_t<T>;
            return m_pProxy && m_pProxy->Get() ? static_cast<Plain*>(m_pProxy->Get()) : nullptr;
        }
        void Reset()
        {
            if (m_pProxy)
                m_pProxy->UnRef();
            m_pProxy = nullptr;
        }

    private:
        void Hold(T* target)
        {
            if (!target)
                return;
            m_pProxy = target->GetOrCreateProxy();
            m_pProxy->Ref();
        }

        WeakReferenceable::Proxy* m_pProxy = nullptr;
    };

    template <class T>
    using OwnerPtr = std::unique_ptr<T>;

    // Root of all interfaces: they are found by their interned class type.
    class IObject : public WeakReferenceable
    {
    public:
        ~IObject() override = default;
        virtual void* QueryObject(const char* classType) const;
        static const char* ClassType();
    };

    template <class Base>
    void* QueryBase(const Base& object, const char* classType)
    {
        return object.Base::QueryObject(classType);
    }

    // The answer of a class with these bases: itself, else the first of its bases that knows the type.
    template <class T, class... Bases>
    void* QueryObjectAndBases(const T* object, const char* classType)
    {
        if (!classType)
            return nullptr;
        if (classType == T::ClassType())
            return const_cast<T*>(object);
        void* found = nullptr;
        static_cast<void>((((found = QueryBase<Bases>(*object, classType)) != nullptr) || ...));
        return found;
    }

    template <class T, class U>
    auto ObjectCast(U* object)
    {
        using Target = std::conditional_t<std::is_const_v<U>, const T, T>;
        return object ? static_cast<Target*>(static_cast<T*>(object->QueryObject(T::ClassType()))) : nullptr;
    }

    // Hands the object on as a T; destroys it when it is none.
    template <class T, class U>
    OwnerPtr<T> OwnerCast(OwnerPtr<U> object)
    {
        T* target = ObjectCast<T>(object.get());
        if (target)
            static_cast<void>(object.release());
        return OwnerPtr<T>(target);
    }
}

// Stands in the body of every interface: its class type, and what it answers for itself and its bases.
#define ZUND_CLASS_TYPE(QualifiedName)                                              \
    static const char* ClassType()                                                  \
    {                                                                               \
        static const char* const type = ::zund::UniqueString::Find(#QualifiedName); \
        return type;                                                                \
    }

#define ZUND_OBJECT(QualifiedName, ...)                                                      \
public:                                                                                      \
    ZUND_CLASS_TYPE(QualifiedName)                                                           \
    void* QueryObject(const char* classType) const override                                  \
    {                                                                                        \
        return ::zund::QueryObjectAndBases<QualifiedName, __VA_ARGS__>(this, classType);     \
    }
