// Values that earlier versions kept in other units: a head of 20 m is still one of 20 m afterwards.
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModel/DocUpgrate/ParameterHolder.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoUnitUtils.h"
#include "ZundModel/Categories.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Categories = TavoCategoryUniIdentities;

        // Unit is a plain int because it can come from the enum for pressure, flow, power, current
        // or mass, and it has a meaning only along with the unit type of the definition. An entry
        // may therefore hold only definitions of the quantity that its enum measures.
        struct FormerUnit
        {
            int Unit;
            std::vector<const IParameterDefinition*> Definitions;
        };

        // Reads the stored number as one in formerUnit and writes the same quantity in the
        // standard unit. Nothing records that this was done: with a standard unit a thousand times
        // smaller, 3 becomes 3000, and a second run would make it 3000000. So a value may pass
        // through here just once.
        void ConvertValue(const ParameterHolder& holder, int formerUnit, const IParameterDefinition* definition)
        {
            // No warning, since callers try whole lists of definitions on holders that may have
            // few of them.
            const OwnerPtr<IParameter> parameter = holder.Find(definition);
            if (!parameter)
                return;
            // Integers are let through along with doubles, and both are read and written as
            // doubles below.
            const ParameterStorageType kind = parameter->GetParameterType()->GetStorageType();
            if (kind != ParameterStorageType::Double && kind != ParameterStorageType::Integer)
                return void(Warn(L"参数存储类型不正确"));
            const double former = parameter->GetValueAsDouble();
            const double value = TavoUnitUtils::ConvertToStandardUnitValue(holder.GetDocument(), definition->GetUnitTypeUid(), former, formerUnit);
            // An exact comparison is enough: the values are equal if the former unit is the
            // standard one, and for 0 where the units differ by a factor.
            if (value == former) // mostly nothing: the element stays untouched
                return;
            // The holder is written to only if the parameter has taken the value. After a failure
            // the loop in ConvertValues still goes on to the next definition.
            if (!parameter->SetValueAsDouble(value) || !holder.Set(*parameter))
                Warn(L"SetParameter failed");
        }

        // Elements, types and families share this path; an element or a type turns into a
        // ParameterHolder by implicit conversion at the call.
        void ConvertValues(const ParameterHolder& holder, const FormerUnit& former)
        {
            for (const IParameterDefinition* const definition : former.Definitions)
                ConvertValue(holder, former.Unit, definition);
        }

        // Takes the elements in the document first, then the holders of the category's families,
        // which are asked for with false here and with true for types.
        void ConvertValuesOfElements(const IDocument& document, const UniIdentity& category, const FormerUnit& former)
        {
            for (const IElement* const element : TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, category))
                ConvertValues(*element, former);
            for (const ParameterHolder& family : ParameterHolder::GetOfFamilies(document, category, false))
                ConvertValues(family, former);
        }

        // The counterpart for types. The overload below calls it for each leaf category and each
        // entry of its list.
        void ConvertValuesOfTypes(const IDocument& document, const UniIdentity& category, const FormerUnit& former)
        {
            for (const IType* const type : TavoDocumentUtils::GetTypesByCategory(&document, category))
                ConvertValues(*type, former);
            for (const ParameterHolder& family : ParameterHolder::GetOfFamilies(document, category, true))
                ConvertValues(family, former);
        }

        // Types of the categories that have no others below them.
        void ConvertValuesOfTypes(const IDocument& document, const std::vector<FormerUnit>& units)
        {
            // A missing library and a missing tree share one exit, where the warning tells which
            // it was; no value is converted then.
            const ICategoryLibrary* const pCategoryLibary = ICategoryLibrary::Get(&document);
            const IUidTree* const pUiTree = pCategoryLibary ? pCategoryLibary->GetUiTree() : nullptr;
            if (!pUiTree)
                return void(Warn(pCategoryLibary ? L"pUiTree==nullptr" : L"pCategoryLibary==nullptr"));
            // Each entry is tried on each leaf category, so the list needn't say which category
            // has which parameter. For the same reason a definition may stand in one entry only:
            // in two, its values would be converted twice.
            for (const UniIdentity& category : pUiTree->GetDescendantUids(Categories::BICU_TAVO))
                if (pUiTree->GetChildUids(category).empty())
                    for (const FormerUnit& former : units)
                        ConvertValuesOfTypes(document, category, former);
        }
    } // namespace

    void DocUpgradeParameterUnit(IDocument& document)
    {
        // The first two calls convert values of elements, the later ones those of types. The two
        // rated flows occur in both, once for fixtures and once for types.
        ConvertValuesOfElements(document, Categories::BICU_PIPE_CURVE, {int(PressureIntensityUnit::Kilopascal), {GetParamDef_PressureLossParameter()}});
        ConvertValuesOfElements(document, Categories::BICU_PLUMBING_PLUMBING_FIXTURE,
                                {int(FlowUnit::LitrePerSecond), {GetParamDef_RatedWaterFlowParameter(), GetParamDef_DrainageRatedFlowParameter()}});
        // The flow parameter is converted for the types of these nine categories and isn't in the
        // list below; if it were added there, those that are leaves would be converted a second
        // time.
        for (const UniIdentity& category :
             {Categories::BICU_PLUMBING_PRESSURE_STABILIZER, Categories::BICU_PLUMBING_FIRE_PUMP_ADAPTER, Categories::BICU_PLUMBING_FIRE_MONITOR,
              Categories::BICU_PLUMBING_FLOOR_DRAIN, Categories::BICU_PLUMBING_ROOF_DRAIN, Categories::BICU_PLUMBING_OTHER_ACCESSORY,
              Categories::BICU_HVAC_PRESSURE_STABILIZER_EQUIPMENT, Categories::BICU_HVAC_PIPE_OTHER_ACCESSORY, Categories::BICU_HVAC_DUCT_OTHER_ACCESSORY})
            ConvertValuesOfTypes(document, category, {int(FlowUnit::LitrePerSecond), {GetParamDef_FlowParameter()}});
        // Grouped by former unit, so pressure has two entries, one in megapascals and one in
        // metres of water. A head of 20 metres is about 196 kPa; under megapascals the same 20
        // would count as 20000 kPa.
        ConvertValuesOfTypes(document,
                             {
                                 {int(PowerUnit::Kilowatt),
                                  {GetParamDef_DesignHeatingLoadParameter(), GetParamDef_StandardParameter(), GetParamDef_RatedHeatingLoadParameter(),
                                   GetParamDef_HeatExchangeCapacityParameter(), GetParamDef_HeatReleaseParameter(), GetParamDef_RatedCoolingLoadParameter(),
                                   GetParamDef_DesignCoolingLoadParameter(), GetParamDef_ActualSpaceLoadParameter(), GetParamDef_MotorPowerParameter(),
                                   GetParamDef_MaximumPowerParameter(), GetParamDef_ActualLightingLoadParameter(), GetParamDef_PowerParameter(),
                                   GetParamDef_MinimumPowerParameter(), GetParamDef_CoolingPowerParameter(), GetParamDef_HeatingPowerParameter(),
                                   GetParamDef_BallastPowerParameter(), GetParamDef_PowerSourceParameter(), GetParamDef_ShaftPowerParameter()}},
                                 {int(CurrentUnit::Ampere), {GetParamDef_CurrentParameter()}},
                                 {int(PressureIntensityUnit::Megapascal),
                                  {GetParamDef_CondenserRatedWorkingPressureParameter(), GetParamDef_EvaporatorRatedWorkingPressureParameter(),
                                   GetParamDef_CoolingModeRatedWorkingPressureParameter(), GetParamDef_HeatingModeRatedWorkingPressureParameter(),
                                   GetParamDef_BoltPressureParameter(), GetParamDef_RatedWorkingPressureParameter(), GetParamDef_WorkPressureParameter(),
                                   GetParamDef_NozzlePressureParameter()}},
                                 {int(FlowUnit::LitrePerSecond),
                                  {GetParamDef_DrainageRatedFlowParameter(), GetParamDef_RatedWaterFlowParameter(), GetParamDef_NozzleFlowParameter(),
                                   GetParamDef_OutflowParameter()}},
                                 {int(PressureIntensityUnit::MetreOfWater), {GetParamDef_HeadParameter()}},
                             });
    }

    void DocUpgradeParameters7(IDocument& document)
    {
        // The two weight functions whose names differ only in case are both listed. None of these
        // four is used in DocUpgradeParameterUnit.
        ConvertValuesOfTypes(document, {{int(MassUnit::Tonne),
                                         {GetParamDef_WeightParameter(), GetParamDef_weightParameter(), GetParamDef_OperatingWeightParameter(),
                                          GetParamDef_WaterTankWeightParameter()}}});
    }
} // namespace tavo
