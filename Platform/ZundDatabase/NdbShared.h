// A large field, which an object, its copies and its states for undo share until one of them writes it.
#pragma once

#include <memory>

#include "ZundDatabase/NdbField.h"

namespace zund
{
    template <class T>
    class NdbShared
    {
    public:
        const T& Get() const { return *m_Value; }
        T& GetForWrite() // unshares it first
        {
            if (m_Value.use_count() > 1)
                m_Value = std::make_shared<T>(*m_Value);
            m_Stamp = std::make_shared<char>();
            return *m_Value;
        }
        const std::shared_ptr<const void>& GetStamp() const { return m_Stamp; } // another one after each write, and again the old one after its undo

    private:
        std::shared_ptr<T> m_Value = std::make_shared<T>();
        std::shared_ptr<const void> m_Stamp = std::make_shared<char>();
    };

    template <class T>
    struct NdbField<NdbShared<T>>
    {
        using Shared = NdbShared<T>;
        static constexpr int Kind = NdbField<T>::Kind, NumberKind = NdbField<T>::NumberKind, BaseType = NdbField<T>::BaseType;
        static void Copy(Shared& target, const Shared& source) { target = source; }
        static void Exchange(Shared& a, Shared& b) { std::swap(a, b); }
        static void Visit(Shared& field, NdbFieldVisitor& visitor) requires NdbVisits<T>
        {
            if (visitor.SeesOnlyObjects())
                return;
            T visited = field.Get();
            NdbField<T>::Visit(visited, visitor);
            if (visited != field.Get())
                field.GetForWrite() = std::move(visited);
        }
        static NdbValue Save(const Shared& field) { return NdbField<T>::Save(field.Get()); }
        static bool Load(Shared& field, const NdbValue& value) { return NdbField<T>::Load(field.GetForWrite(), value); }
    };
} // namespace zund
