#include "ZundDatabase/NdbValue.h"

#include <algorithm>
#include <unordered_map>

#include "ZundFoundation/Text.h"

namespace zund
{
    NdbName::NdbName(const std::wstring& text)
    {
        static auto& names = *new std::unordered_map<std::wstring, Texts>; // outlives every module's statics
        auto found = names.find(text);
        if (found == names.end())
            found = names.emplace(text, Texts{text, ToUtf8(text)}).first;
        m_pTexts = &found->second;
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
        const auto found = std::ranges::find_if(Properties, [&](const Property& property) { return static_cast<const std::wstring&>(property.Name) == name; });
        return found == Properties.end() ? nullptr : &*found;
    }
} // namespace zund
