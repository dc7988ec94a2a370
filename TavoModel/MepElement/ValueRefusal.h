// Why a panel's value isn't taken: the setter that refuses it knows the reason, and the user reads it.
#pragma once

#include <functional>
#include <string>

#include "ZundFoundation/Debug.h"

namespace tavo
{
    constexpr const wchar_t* WrongLevel = L"参照标高不正确";
    constexpr const wchar_t* OnlyShown = L"该参数不能修改";

    // `return RefuseValue(L"直径不能小于0");`, in words for users. Developers are warned with it, too.
    zund::Refusal RefuseValue(const std::wstring& reason, std::source_location where = std::source_location::current());

    bool IsHeight(double height); // no number is refused, nor is what lies so far off that lengths get lost there
    // Whether a section can be so large. The reason is that of a size which isn't above 0.
    bool IsSectionSize(double size, const std::wstring& reason, std::source_location where = std::source_location::current());

    // What `write` answers. If that is false, the error is the last reason that was named meanwhile, or a general one.
    bool WriteOrTellWhy(std::wstring* error, const std::function<bool()>& write);
} // namespace tavo
