/*
 * Registers the test classes with the schema library and supplies the filled plant and the text
 * helpers the tests compare with. MakeFull chooses values that are easily lost in storage:
 * extremes of number types, empty and null entries, nested objects. ToText saves an object and
 * writes it as text, so two objects can be compared in one step.
 */
#include "Platform/ZundDatabase/Plant.h"

#include "ZundDatabase/NdbText.h"

// The class before its parent, as it happens in a module.
ZUND_REGISTER_CLASS(plant::Plant)
ZUND_REGISTER_CLASS(plant::Room)
ZUND_REGISTER_CLASS(plant::Valve)
ZUND_REGISTER_CLASS(plant::Spot)

namespace plant
{
    using namespace zund;

    OwnerPtr<Plant> Plant::MakeFull()
    {
        auto plant = std::make_unique<Plant>();
        plant->m_Name = L"锅炉房 \"A\"\n\U0001F525";
        // Replaces the "main" valve of the constructor, so loading has to bring back a null over a
        // default.
        plant->m_MainValve = nullptr;
        plant->m_IsOpen = true;
        plant->m_Byte = 255;
        plant->m_Count = std::numeric_limits<int32_t>::min();
        plant->m_Ticks = std::numeric_limits<int64_t>::min();
        plant->m_Mask = std::numeric_limits<uint64_t>::max();
        plant->m_Medium = EnMedium::Air;
        // The sum is not the double nearest to 0.3, so too few digits in the text would change it.
        plant->m_Flow = 0.1 + 0.2;
        plant->m_Category = UniIdentity(Guid{1, 2});
        plant->m_Paint = Color(1, 2, 3, 4);
        // Holds a very large number, a negative zero and the smallest double above zero.
        plant->m_Direction = Vector3d(1e300, -0.0, 5e-324);
        plant->m_Frame = Coordinate3d(Vector3d(1, 2, 3), Vector3d(0, 1, 0), Vector3d(0, 0, 1));
        plant->m_Entrance = Spot(3, {});
        plant->m_Parts.push_back(Valve::Make(L"first", 7, Valve::Make(L"inside", 8)));
        plant->m_Parts.push_back(nullptr);
        plant->m_Routes = {{Spot(1, {1.0}), Spot(2, {})}, {}};
        // 10.4 is within 0.5 of 10.0 and is not inserted, so the set holds 10.0 and 20.0.
        plant->m_Sizes.insert({10.0, 10.4, 20.0});
        plant->m_Labels = {{ElementId(7), {L"seven", L""}}, {ElementId(9), {}}};
        plant->m_PartsByLabel[L"a"] = Valve::Make(L"in a map", 7);
        plant->m_Flows = {{Spot(7, {0.5}), 3.0}};
        return plant;
    }

    std::string ToText(const NdbObject& object)
    {
        std::string text;
        NdbTextWriter().Write(NdbObjectUtils::Save(object), text);
        return text;
    }

    std::wstring LabelOf(const IPart* part)
    {
        const auto* const valve = ObjectCast<Valve>(part);
        // The const_cast is needed because Label() exists only as a non-const accessor; the label
        // is just copied. Parts of another kind give "none".
        return valve ? const_cast<Valve*>(valve)->Label() : L"none";
    }
} // namespace plant
