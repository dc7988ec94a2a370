/*
 * Defines the identities of the product's unit types and the lists of units for the quantities.
 * UnitTypeTable.inc is expanded twice with different meanings of TAVO_UNIT_TYPE: first into one
 * uid getter per row, later into the statements that fill a map from uid to text. Between them
 * stands the table of names and symbols, in which a unit is found by its position, so it has to
 * agree with the enums in Units.h.
 */
#include "TavoModelInterface/Units.h"

// A row named Foo becomes GetUnitUid_TavoFoo, with an identity made from the name "TavoUnitFoo".
// Renaming a row therefore changes its identity, while changing Text does not. The static constant
// keeps the returned reference valid after the call.
#define TAVO_UNIT_TYPE(Name, Text)                                                                                                                             \
    const zund::UniIdentity& GetUnitUid_Tavo##Name()                                                                                                           \
    {                                                                                                                                                          \
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("TavoUnit" #Name)};                                                                   \
        return uid;                                                                                                                                            \
    }
#include "TavoModelInterface/UnitTypeTable.inc"
#undef TAVO_UNIT_TYPE

namespace tavo
{
    const std::vector<UnitItem>& TavoUnitDefinitionUtils::GetUnitEnumItemsByUnitCategory(UnitCategory category)
    {
        using enum UnitCategory;
        // Built on the first call and deliberately not deleted, so the returned references stay
        // valid even while other statics are destroyed at exit. Order matters: millimetre is entry
        // 4 of Length because LengthUnit::Millimetre is 4. New units belong at the end of a list
        // and of its enum.
        static const auto& items = *new std::map<UnitCategory, std::vector<UnitItem>>{
            {Length, {{L"千米", {L"km"}}, {L"米", {L"m"}}, {L"分米", {L"dm"}}, {L"厘米", {L"cm"}}, {L"毫米", {L"mm"}}, {L"微米", {L"μm"}}}},
            {Area,
             {{L"平方米", {L"m²"}},
              {L"平方分米", {L"dm²"}},
              {L"平方厘米", {L"cm²"}},
              {L"平方毫米", {L"mm²"}},
              {L"平方千米", {L"km²"}},
              {L"公顷", {L"ha"}},
              {L"公亩", {L"a"}}}},
            {Volume, {{L"立方米", {L"m³"}}, {L"立方分米", {L"dm³"}}, {L"立方厘米", {L"cm³"}}, {L"立方毫米", {L"mm³"}}, {L"升", {L"L"}}, {L"毫升", {L"mL"}}}},
            {Angle, {{L"度", {L"°"}}, {L"弧度", {L"rad"}}}},
            {Mass, {{L"吨", {L"t"}}, {L"千克", {L"kg"}}, {L"克", {L"g"}}, {L"毫克", {L"mg"}}, {L"千吨", {L"kt"}}}},
            {Temperature, {{L"摄氏度", {L"℃"}}, {L"华氏度", {L"℉"}}, {L"开尔文", {L"K"}}}},
            {Speed, {{L"米每秒", {L"m/s"}}, {L"千米每小时", {L"km/h"}}}},
            {Flow, {{L"升每秒", {L"L/s"}}, {L"升每分", {L"L/min"}}, {L"立方米每小时", {L"m³/h"}}}},
            {Power, {{L"瓦", {L"W"}}, {L"千瓦", {L"kW"}}, {L"兆瓦", {L"MW"}}, {L"伏安", {L"VA"}}, {L"千伏安", {L"kVA"}}, {L"兆伏安", {L"MVA"}}}},
            {PressureIntensity,
             {{L"帕", {L"Pa"}},
              {L"牛每平方米", {L"N/m²"}},
              {L"兆帕", {L"MPa"}},
              {L"千帕", {L"kPa"}},
              {L"百帕", {L"hPa"}},
              {L"标准大气压", {L"atm"}},
              {L"毫米汞柱", {L"mmHg"}},
              {L"巴", {L"bar"}},
              {L"米水柱", {L"mH₂O"}}}},
            {Illuminance, {{L"勒克斯", {L"lx"}}}},
            {LuminousFlux, {{L"流明", {L"lm"}}}},
            {Noise, {{L"分贝", {L"dB"}}}},
            {Voltage, {{L"伏", {L"V"}}, {L"千伏", {L"kV"}}}},
            {Current, {{L"千安", {L"kA"}}, {L"安", {L"A"}}, {L"毫安", {L"mA"}}, {L"微安", {L"μA"}}}},
            {Resistance, {{L"兆欧", {L"MΩ"}}, {L"千欧", {L"kΩ"}}, {L"欧", {L"Ω"}}, {L"毫欧", {L"mΩ"}}, {L"微欧", {L"μΩ"}}}},
            {SpecificEnergy, {{L"千焦每千克", {L"kJ/kg"}}}},
            {Ratio, {{L"百分比", {L"%"}}, {L"千分比", {L"‰"}}}},
            {Frequency, {{L"赫兹", {L"Hz"}}}},
            {PowerDensity, {{L"瓦每平方米", {L"W/m²"}}}},
            {SpecificFriction, {{L"帕每米", {L"Pa/m"}}}},
            {PowerConsumptionValue, {{L"瓦每立方米每小时", {L"W/(m³/h)"}}}},
            {AngularVelocity, {{L"弧度每秒", {L"rad/s"}}, {L"转每分", {L"r/min"}}}},
            {MassFlow, {{L"千克每秒", {L"kg/s"}}, {L"千克每小时", {L"kg/h"}}, {L"吨每小时", {L"t/h"}}}}};
        static const auto& none = *new std::vector<UnitItem>();
        // Looks up without inserting. The number 4, for instance, is no UnitCategory, so it ends
        // at the shared empty list.
        const auto found = items.find(category);
        return found == items.end() ? none : found->second;
    }

    std::map<zund::UniIdentity, std::wstring> TavoUnitDefinitionUtils::GetAllTavoUnitTypes()
    {
        // Made anew for the caller, who may change it freely.
        std::map<zund::UniIdentity, std::wstring> types;
// The getters lie in the global namespace and are found from here. If two rows had the same uid,
// emplace would keep the first text.
#define TAVO_UNIT_TYPE(Name, Text) types.emplace(GetUnitUid_Tavo##Name(), Text);
#include "TavoModelInterface/UnitTypeTable.inc"
#undef TAVO_UNIT_TYPE
        return types;
    }
} // namespace tavo
