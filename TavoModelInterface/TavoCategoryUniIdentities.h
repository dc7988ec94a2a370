// The categories of the product, and the codes that order them in a tree of disciplines, categories and sub-categories.
#pragma once

#include <map>

#include "ZundFoundation/Identity.h"

namespace tavo
{
    constexpr zund::Guid GetCategoryGuid(std::string_view name)
    {
        return zund::GuidUtils::FromName(name);
    }
    constexpr zund::Guid GetCategoryGuid(std::string_view, std::string_view guid)
    {
        return zund::GuidUtils::FromDigits(guid);
    }

    struct TavoCategoryUniIdentities
    {
        static constexpr zund::UniIdentity BICU_TAVO{GetCategoryGuid("BICU_TAVO")}; // above all others, without a code
#define TAVO_CATEGORY(Code, Name, ...) static constexpr zund::UniIdentity Name{GetCategoryGuid(#Name __VA_OPT__(, ) __VA_ARGS__)};
#include "TavoModelInterface/CategoryTable.inc"
#undef TAVO_CATEGORY

        static const std::map<int32_t, zund::UniIdentity>& GetCategoryCodes();
    };
} // namespace tavo
