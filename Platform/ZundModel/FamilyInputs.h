// What the functions of a family read besides the parameters: the product's own data on an instance. When these change, it is updated, too.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ZundModel/Regeneration.h"

namespace zund
{
    class IInstance;

    class FamilyInputs
    {
    public:
        using Reporter = std::function<void(const IInstance&, std::vector<RegenDataId>*)>;
        static void Register(const std::wstring& path, Reporter reporter); // replaces what stood under the path of the family
        static void Report(const IInstance& instance, std::vector<RegenDataId>* ids);
    };
} // namespace zund
