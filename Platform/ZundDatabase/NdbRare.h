// A field in which few objects have a value: the others spend a pointer on it.
#pragma once

#include "ZundDatabase/NdbField.h"

namespace zund
{
    // Holds a T on the heap only once somebody asks to write it; reading an empty field yields one
    // default T shared by all fields of that type. The NdbField specialization keeps this up when
    // fields are copied, exchanged, visited, saved and loaded, so an empty field behaves like a T
    // with default values.
    template <class T>
    class NdbRare
    {
    public:
        const T& Get() const // that of a new object where there is none
        {
            static const auto* const none = new T();
            return m_Value ? *m_Value : *none;
        }
        T& GetForWrite()
        {
            if (!m_Value)
                m_Value = std::make_unique<T>();
            return *m_Value;
        }

    private:
        friend struct NdbField<NdbRare<T>>;
        OwnerPtr<T> m_Value;
    };

    template <class T>
    struct NdbField<NdbRare<T>>
    {
        using Rare = NdbRare<T>;
        static constexpr int Kind = NdbField<T>::Kind, NumberKind = NdbField<T>::NumberKind, BaseType = NdbField<T>::BaseType;
        static void Copy(Rare& target, const Rare& source)
        {
            // Emptied first, so that an empty source leaves an empty target, and a filled one is
            // copied into a new T.
            target.m_Value.reset();
            if (source.m_Value)
                NdbField<T>::Copy(target.GetForWrite(), *source.m_Value);
        }
        static void Exchange(Rare& a, Rare& b)
        {
            // With a value on one side only, the pointers change places and the empty side moves
            // over.
            if (a.m_Value && b.m_Value)
                NdbField<T>::Exchange(*a.m_Value, *b.m_Value);
            else
                std::swap(a.m_Value, b.m_Value);
        }
        static void Visit(Rare& field, NdbFieldVisitor& visitor) requires NdbVisits<T>
        {
            if (field.m_Value)
                NdbField<T>::Visit(*field.m_Value, visitor);
        }
        static NdbValue Save(const Rare& field) { return NdbField<T>::Save(field.Get()); }
        static bool Load(Rare& field, const NdbValue& value)
        {
            static const auto* const none = new NdbValue(NdbField<T>::Save(T()));
            // A value near the saved default frees the memory instead of storing it.
            if (!value.IsNear(*none))
                return NdbField<T>::Load(field.GetForWrite(), value);
            field.m_Value.reset();
            return true;
        }
    };
} // namespace zund
