// Stored values: each describes its own type, so that old documents can be read without their classes.
#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "ZundFoundation/Identity.h"

namespace zund
{
    class NdbObjectMemoryModelGroupNode;

    class NdbValue
    {
    public:
        using Array = std::vector<NdbValue>;
        using Object = std::shared_ptr<const NdbObjectMemoryModelGroupNode>;

        NdbValue() = default; // null
        NdbValue(bool value) : m_Value(value) {}
        NdbValue(int64_t value) : m_Value(value) {}
        NdbValue(double value) : m_Value(value) {}
        NdbValue(std::wstring value) : m_Value(std::move(value)) {}
        NdbValue(Array value) : m_Value(std::move(value)) {}
        NdbValue(Object value) : m_Value(std::move(value)) {}

        bool IsNull() const { return std::holds_alternative<std::monostate>(m_Value); }
        // The value when it is of this type, else null.
        template <class T>
        const T* As() const
        {
            return std::get_if<T>(&m_Value);
        }
        template <class T>
        T* As()
        {
            return std::get_if<T>(&m_Value);
        }

    private:
        std::variant<std::monostate, bool, int64_t, double, std::wstring, Array, Object> m_Value;
    };

    // One stored object: its class, the version of that class, and its properties by name.
    class NdbObjectMemoryModelGroupNode
    {
    public:
        struct Property
        {
            std::wstring Name;
            std::optional<NdbValue> Value; // none: added by a later version, keeps what the constructor gives it
        };

        ClassId Class;
        unsigned Version = 1;
        std::vector<Property> Properties;

        void AddProperty(const std::wstring& name);
        void SetProperty(const std::wstring& name, NdbValue value); // adds or replaces
        Property* FindProperty(const std::wstring& name);
        const Property* FindProperty(const std::wstring& name) const;
    };
}
