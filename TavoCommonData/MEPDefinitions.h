// The disciplines and system classifications of building services, with the names that users see.
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>

namespace tavo
{
    enum class MEPSystemClassification : int32_t;

    enum class MEPSystemClassificationType : int32_t
    {
        Piping = 1,
        WireAndConduit = 2,
        CableTray = 3,
        Mechanical = 4
    };

    class MEPDisciplineDefinition
    {
    public:
        static std::map<int, std::wstring> GetDisciplineNameList();
    };

    class MEPSystemClassificationDefinition
    {
    public:
        static std::wstring GetSystemClassificationName(MEPSystemClassification classification); // empty for an unknown one
        static std::map<MEPSystemClassification, std::wstring> GetAvailableSystemClassificationList(int discipline);
        static std::set<MEPSystemClassification> GetAvailableSystemClassificationListBySystemClassificationType(MEPSystemClassificationType type);
    };
} // namespace tavo
