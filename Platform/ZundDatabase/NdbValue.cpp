/*
 * Gives stored values a comparison that tolerates rounding, and stored objects a lookup of
 * properties by name. Names are interned in one table for the whole process, so comparing two
 * NdbName objects compares pointers. Lookups by plain text compare the characters instead and
 * leave that table alone.
 */
#include "ZundDatabase/NdbValue.h"

#include <algorithm>
#include <mutex>
#include <unordered_map>

#include "ZundFoundation/Text.h"
#include "ZundMath/MathUtils.h"

namespace zund
{
    namespace
    {
        // Applies to doubles alone; integers and texts must match exactly.
        constexpr double RoundingTolerance = 1e-9;
    } // namespace

    NdbName::NdbName(const std::wstring& text)
    {
        static auto& names = *new std::unordered_map<std::wstring, Texts>; // outlives every module's statics
        static std::mutex mutex;
        const std::lock_guard lock(mutex);
        auto found = names.find(text);
        if (found == names.end())
            found = names.emplace(text, Texts{text, ToUtf8(text)}).first;
        // The address stays valid when the map grows, since unordered_map never moves its elements
        // and none is erased here.
        m_pTexts = &found->second;
    }

    bool NdbValue::IsNear(const NdbValue& other) const
    {
        const auto isNear = [&]<class T>(const T& value) {
            const T& otherValue = *other.As<T>();
            if constexpr (std::is_same_v<T, double>)
                return MathUtils::IsEqual(value, otherValue, RoundingTolerance);
            else if constexpr (std::is_same_v<T, Array>)
                return std::ranges::equal(value, otherValue, &NdbValue::IsNear);
            else if constexpr (std::is_same_v<T, Object>)
                return value->Class == otherValue->Class && std::ranges::equal(value->Properties, otherValue->Properties, [](const auto& a, const auto& b) {
                           // A property without a value counts as null. Properties must come in
                           // the same order; the versions of the objects are not compared.
                           return a.Name == b.Name && a.Value.value_or(NdbValue()).IsNear(b.Value.value_or(NdbValue()));
                       });
            else
                return value == otherValue;
        };
        // The types must match first, because isNear dereferences As<T>() unchecked. So the
        // integer 1 is not near the double 1.0.
        return m_Value.index() == other.m_Value.index() && std::visit(isNear, m_Value);
    }

    void NdbObjectMemoryModelGroupNode::AddProperty(const std::wstring& name)
    {
        if (!FindProperty(name))
            Properties.push_back({name, std::nullopt});
    }

    void NdbObjectMemoryModelGroupNode::SetProperty(const std::wstring& name, NdbValue value)
    {
        if (Property* const property = FindProperty(name))
            property->Value = std::move(value);
        else
            Properties.push_back({name, std::move(value)});
    }

    NdbObjectMemoryModelGroupNode::Property* NdbObjectMemoryModelGroupNode::FindProperty(const std::wstring& name)
    {
        return const_cast<Property*>(std::as_const(*this).FindProperty(name));
    }

    const NdbObjectMemoryModelGroupNode::Property* NdbObjectMemoryModelGroupNode::FindProperty(const std::wstring& name) const
    {
        // Without the cast, the text would be turned into an NdbName, which takes the lock and
        // adds every searched name to the table. The pointer returned below is good only until
        // Properties changes its size.
        const auto found = std::ranges::find_if(Properties, [&](const Property& property) { return static_cast<const std::wstring&>(property.Name) == name; });
        return found == Properties.end() ? nullptr : &*found;
    }
} // namespace zund
