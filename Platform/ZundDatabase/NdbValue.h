// Stored values: each describes its own type, so that old documents can be read without their classes.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "ZundFoundation/Identity.h"

namespace zund
{
    class NdbObjectMemoryModelGroupNode;

    // The name of a stored property. Equal names share one text, so that large documents keep and compare them at no cost.
    class NdbName
    {
    public:
        NdbName(const std::wstring& text);
        NdbName(const wchar_t* text) : NdbName(std::wstring(text)) {}

        operator const std::wstring&() const { return m_pTexts->Wide; }
        const std::string& GetUtf8() const { return m_pTexts->Utf8; }
        bool operator==(const NdbName&) const = default;

    private:
        struct Texts
        {
            std::wstring Wide;
            std::string Utf8;
        };
        const Texts* m_pTexts;
    };

    class NdbValue
    {
    public:
        using Array = std::vector<NdbValue>;
        using Object = std::shared_ptr<const NdbObjectMemoryModelGroupNode>;

        NdbValue() = default; // null
        NdbValue(bool value) : m_Value(value) {}
        NdbValue(int value) : m_Value(int64_t(value)) {}
        NdbValue(int64_t value) : m_Value(value) {}
        NdbValue(double value) : m_Value(value) {}
        NdbValue(std::wstring value) : m_Value(std::move(value)) {}
        NdbValue(const wchar_t* value) : m_Value(std::wstring(value)) {}
        NdbValue(Array value) : m_Value(std::move(value)) {}
        NdbValue(Object value) : m_Value(std::move(value)) {}

        bool IsNull() const { return std::holds_alternative<std::monostate>(m_Value); }
        bool IsEmpty() const { return IsNull() || (As<Array>() && As<Array>()->empty()); } // null or an empty list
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
        bool IsNear(const NdbValue& other) const; // equal but for the rounding of numbers

    private:
        std::variant<std::monostate, bool, int64_t, double, std::wstring, Array, Object> m_Value;
    };

    // One stored object: its class, the version of that class, and its properties by name.
    class NdbObjectMemoryModelGroupNode
    {
    public:
        struct Property
        {
            NdbName Name;
            std::optional<NdbValue> Value; // none: added by a later version, keeps what the constructor gives it
        };

        ClassId Class;
        unsigned Version = 1;
        std::vector<Property> Properties;

        void AddProperty(const std::wstring& name);                 // without a value; nothing when it is there
        void SetProperty(const std::wstring& name, NdbValue value); // adds or replaces
        Property* FindProperty(const std::wstring& name);
        const Property* FindProperty(const std::wstring& name) const;
    };
} // namespace zund
