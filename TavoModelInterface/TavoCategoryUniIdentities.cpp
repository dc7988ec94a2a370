/*
 * Builds the map from category codes to identities out of the category table, on the first call.
 */
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

namespace tavo
{
    const std::map<int32_t, zund::UniIdentity>& TavoCategoryUniIdentities::GetCategoryCodes()
    {
        // Never deleted, so the reference stays good while other static data is destroyed at exit.
        static const auto& codes = *new std::map<int32_t, zund::UniIdentity>{
#define TAVO_CATEGORY(Code, Name, ...) {Code, Name},
#include "TavoModelInterface/CategoryTable.inc"
#undef TAVO_CATEGORY
        };
        return codes;
    }
} // namespace tavo
