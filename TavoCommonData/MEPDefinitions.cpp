#include "TavoCommonData/MEPDefinitions.h"

namespace tavo
{
    namespace
    {
        constexpr struct
        {
            int Classification;
            const wchar_t* Name;
        } ClassificationNames[] = {
            {-1, L"未定义"},
            // Ventilation and air conditioning: air, then water and refrigerant.
            {1, L"送风"},
            {2, L"回风"},
            {3, L"排风"},
            {4, L"新风"},
            {5, L"排烟"},
            {6, L"消防补风"},
            {7, L"加压送风"},
            {8, L"除尘"},
            {9, L"厨房排油烟"},
            {10, L"其他通风"},
            {11, L"空调供水"},
            {12, L"空调回水"},
            {13, L"制冷剂"},
            {14, L"冷凝水"},
            // Water, drainage, fire fighting.
            {21, L"给水"},
            {22, L"热水"},
            {23, L"热水回水"},
            {24, L"中水"},
            {25, L"污水"},
            {26, L"废水"},
            {27, L"雨水"},
            {28, L"通气"},
            {29, L"消火栓"},
            {30, L"自动喷淋"},
            {31, L"气体灭火"},
            {32, L"消防水炮"},
            {33, L"水幕"},
            {34, L"循环水"},
            {35, L"燃气"},
            {36, L"压力污水"},
            {37, L"压力废水"},
            {38, L"虹吸雨水"},
            {39, L"直饮水"},
            {40, L"其他管道"},
            // Electricity.
            {41, L"照明"},
            {42, L"应急照明"},
            {43, L"动力"},
            {44, L"插座"},
            {45, L"空调配电"},
            {46, L"消防配电"},
            {47, L"火灾自动报警"},
            {48, L"消防广播"},
            {49, L"综合布线"},
            {50, L"安全防范"},
            {51, L"有线电视"},
            {52, L"楼宇自控"},
            {53, L"停车场管理"},
            {54, L"公共广播"},
            {55, L"电话"},
            {56, L"计算机网络"},
            {57, L"防雷"},
            {58, L"接地"},
            {59, L"等电位联结"},
            {60, L"其他电气"},
        };

        void AddRange(std::map<MEPSystemClassification, std::wstring>& list, int first, int last)
        {
            for (const auto& [classification, name] : ClassificationNames)
                if (classification >= first && classification <= last)
                    list.emplace(MEPSystemClassification(classification), name);
        }
    } // namespace

    std::map<int, std::wstring> MEPDisciplineDefinition::GetDisciplineNameList()
    {
        return {{1, L"暖通"}, {2, L"给排水"}, {3, L"电气"}};
    }

    std::wstring MEPSystemClassificationDefinition::GetSystemClassificationName(MEPSystemClassification classification)
    {
        for (const auto& [known, name] : ClassificationNames)
            if (MEPSystemClassification(known) == classification)
                return name;
        return {};
    }

    std::map<MEPSystemClassification, std::wstring> MEPSystemClassificationDefinition::GetAvailableSystemClassificationList(int discipline)
    {
        std::map<MEPSystemClassification, std::wstring> list;
        if (discipline == 1)
            AddRange(list, 1, 14);
        else if (discipline == 2)
            AddRange(list, 21, 40);
        else if (discipline == 3)
            AddRange(list, 41, 60);
        return list;
    }

    std::set<MEPSystemClassification> MEPSystemClassificationDefinition::GetAvailableSystemClassificationListBySystemClassificationType(
        MEPSystemClassificationType type)
    {
        std::map<MEPSystemClassification, std::wstring> list;
        switch (type)
        {
        case MEPSystemClassificationType::Piping:
            AddRange(list, 11, 14);
            AddRange(list, 21, 40);
            break;
        case MEPSystemClassificationType::Mechanical:
            AddRange(list, 1, 10);
            break;
        case MEPSystemClassificationType::WireAndConduit:
        case MEPSystemClassificationType::CableTray:
            AddRange(list, 41, 60);
            break;
        }
        std::set<MEPSystemClassification> classifications;
        for (const auto& entry : list)
            classifications.insert(entry.first);
        return classifications;
    }
} // namespace tavo
