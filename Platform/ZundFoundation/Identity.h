// Identities of classes, categories, parameters, units and elements.
#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace zund
{
    // All zero is the invalid value, which is also what default construction gives.
    struct Guid
    {
        uint64_t High = 0;
        uint64_t Low = 0;
        // Orders by High first, then Low, so the members must stay in this order for sorted data
        // to keep its order.
        constexpr auto operator<=>(const Guid&) const = default;
    };

    class GuidUtils
    {
    public:
        static constexpr Guid GetInvalid() { return {}; }
        // "{8-4-4-4-12}" in any letter case; the invalid GUID for any other text.
        static Guid FromString(const std::wstring& text);
        static std::wstring ToString(const Guid& guid); // "{8-4-4-4-12}", upper case

        // The fixed GUID that belongs to a name: the same in every process and document.
        static constexpr Guid FromName(std::string_view name)
        {
            // Names are turned into identities by these constants and steps alone; a change to any
            // of them would give existing names other GUIDs.
            Guid guid{0xcbf29ce484222325u, 0x84222325cbf29ce4u};
            for (const char c : name)
            {
                // The cast to unsigned char keeps the result equal on platforms where char is
                // signed and where it is not. Low takes in the High just computed, so the two
                // lines cannot change places.
                guid.High = (guid.High ^ static_cast<unsigned char>(c)) * 0x100000001b3u;
                guid.Low = (guid.Low ^ static_cast<unsigned char>(c) ^ (guid.High >> 29)) * 0x9e3779b97f4a7c15u;
            }
            return guid;
        }

        // A GUID written in the source: hexadecimal digits count, blanks, dashes and braces do not.
        static constexpr Guid FromDigits(std::string_view text)
        {
            // The number of digits is not checked. Fewer than 32 end up right-aligned, so "1F"
            // gives Low 0x1F and High 0; with more than 32, the first ones are shifted out of
            // High.
            Guid guid;
            for (const char c : text)
            {
                int digit = -1;
                if (c >= '0' && c <= '9')
                    digit = c - '0';
                else if (c >= 'a' && c <= 'f')
                    digit = c - 'a' + 10;
                else if (c >= 'A' && c <= 'F')
                    digit = c - 'A' + 10;
                if (digit < 0)
                    continue;
                // Low's top four bits move into High before Low is shifted; in the other order
                // they would be lost.
                guid.High = (guid.High << 4) | (guid.Low >> 60);
                guid.Low = (guid.Low << 4) | static_cast<uint64_t>(digit);
            }
            return guid;
        }
    };

    // The identity of a persisted class.
    class ClassId
    {
    public:
        constexpr ClassId() = default;
        // Expects the form without braces. Whitespace anywhere in the text is dropped first, but a
        // text with braces gives the invalid GUID.
        explicit ClassId(const std::wstring& uidText);
        constexpr explicit ClassId(const Guid& guid) : m_Guid(guid) {}
        constexpr const Guid& GetGuid() const { return m_Guid; }
        constexpr auto operator<=>(const ClassId&) const = default;

    private:
        Guid m_Guid;
    };

    // The identity of a category, parameter definition, unit type or document-unique element.
    class UniIdentity
    {
    public:
        constexpr UniIdentity() = default;
        // Not explicit, unlike the constructor of ClassId: a Guid can be passed wherever a
        // UniIdentity is expected.
        constexpr UniIdentity(const Guid& guid) : m_Guid(guid) {}
        static UniIdentity Create(const Guid& guid, const std::wstring& name = L"");
        static const UniIdentity InvalidUid;

        constexpr const Guid& GetGuid() const { return m_Guid; }
        std::wstring GetGuidString() const { return GuidUtils::ToString(m_Guid); }
        constexpr bool IsValid() const { return m_Guid != Guid(); }
        constexpr bool HasSameValue(const UniIdentity& other) const { return *this == other; }
        constexpr auto operator<=>(const UniIdentity&) const = default;

    private:
        Guid m_Guid;
    };
    // Defined after the class because a constexpr object needs the complete type. Being a
    // constant, it is ready before any static that is initialized at run time.
    inline constexpr UniIdentity UniIdentity::InvalidUid{};

    // Negative values are invalid and zero is a valid id; a default-constructed id holds -1.
    class ElementId
    {
    public:
        constexpr ElementId() = default;
        constexpr explicit ElementId(int64_t value) : m_Value(value) {}
        static const ElementId InvalidID;
        static constexpr ElementId CreateInvalidId() { return {}; }

        // Wider than a comparison with InvalidID: -2 is invalid too, yet differs from InvalidID.
        constexpr bool IsValid() const { return m_Value >= 0; }
        constexpr int64_t GetValue() const { return m_Value; }
        constexpr auto operator<=>(const ElementId&) const = default;

    private:
        int64_t m_Value = -1;
    };
    inline constexpr ElementId ElementId::InvalidID{};
}
using zund::ElementId; // as documents name the type

template <>
struct std::hash<zund::ElementId>
{
    size_t operator()(const zund::ElementId& id) const noexcept { return std::hash<int64_t>()(id.GetValue()); }
};
template <>
struct std::hash<zund::Guid>
{
    // Low is multiplied before the halves are combined; a plain XOR would give 0 for each GUID
    // whose halves are equal.
    size_t operator()(const zund::Guid& guid) const noexcept { return static_cast<size_t>(guid.High ^ (guid.Low * 0x9e3779b97f4a7c15u)); }
};
template <>
struct std::hash<zund::UniIdentity>
{
    size_t operator()(const zund::UniIdentity& uid) const noexcept { return std::hash<zund::Guid>()(uid.GetGuid()); }
};
template <>
struct std::hash<zund::ClassId>
{
    size_t operator()(const zund::ClassId& id) const noexcept { return std::hash<zund::Guid>()(id.GetGuid()); }
};
