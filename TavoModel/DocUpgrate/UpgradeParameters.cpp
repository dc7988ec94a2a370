// Parameters of documents of earlier versions: elements, types and views get those that new ones have and lose those that were
// dropped. Where a parameter has got another name or another kind of value, the value that the user gave it stays.
#include <algorithm>

#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModel/DocUpgrate/ParameterHolder.h"
#include "TavoModel/Duct/Duct.h"
#include "TavoModel/MepElement/LeadingNumber.h"
#include "TavoModel/Pipe/Pipe.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/ISpace.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Categories = TavoCategoryUniIdentities;
        using Converter = TavoAndZundElementConverter;

        // What a new parameter is made with, besides its definition.
        struct Making
        {
            // These defaults apply wherever empty braces are passed, as UpdateElements does for
            // devices and spaces. Steps for types and views name their own attributes.
            ParameterAttributes Attributes{.Flag3 = true};
            ParameterProcessType ProcessType = ParameterProcessType::Type3;
        };
        // Sets one flag more than the default, for parameters that sit on types. The process type
        // isn't part of it and has to be given separately where it differs.
        constexpr ParameterAttributes AttributesOfTypes{.Flag1 = true, .Flag3 = true};

        // One row of an upgrade table. Adding comes before dropping, so a definition in both lists
        // would end up dropped. The definitions are only pointed to, not owned.
        struct CategoryParameters
        {
            UniIdentity Category;
            std::vector<const IParameterDefinition*> Added;
            std::vector<const IParameterDefinition*> Dropped;
        };

        // Old and new are two definitions for the same quantity, and the value moves from one to
        // the other. In CategoryParameters, by contrast, dropped and added parameters have nothing
        // to do with each other.
        struct RenamedParameter
        {
            UniIdentity Category;
            const IParameterDefinition* Old;
            const IParameterDefinition* New;
            const wchar_t* Missing; // warns of an element without the old one
        };

        std::vector<IElement*> GetElements(const IDocument& document, const UniIdentity& category)
        {
            return TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, category);
        }

        // Of a category's types, and of what its families give to new ones.
        std::vector<ParameterHolder> GetTypeHolders(const IDocument& document, const UniIdentity& category)
        {
            // The last argument selects the families' parameters for types; GetElementHolders
            // passes false for those of instances. Families have to be covered too, or types made
            // from them later would lack the change.
            std::vector<ParameterHolder> holders = ParameterHolder::GetOfFamilies(document, category, true);
            for (const IType* const type : TavoDocumentUtils::GetTypesByCategory(&document, category))
                if (ObjectCast<const IInstanceType>(type))
                    holders.emplace_back(*type);
            return holders;
        }

        // Likewise of its devices and spaces.
        std::vector<ParameterHolder> GetElementHolders(const IDocument& document, const UniIdentity& category)
        {
            std::vector<ParameterHolder> holders = ParameterHolder::GetOfFamilies(document, category, false);
            for (const IElement* const element : GetElements(document, category))
                if (Converter::ToMepDevice(element) || Converter::ToSpace(element))
                    holders.emplace_back(*element);
            return holders;
        }

        // Kind of value and identity come from the definition, so the result has today's kind
        // whatever an older parameter had. Attributes and process type come from the caller.
        OwnerPtr<IParameter> MakeParameter(const ParameterHolder& holder, const IParameterDefinition* definition, const Making& making)
        {
            return IParameter::CreateParameter(holder.GetDocument(), definition->GetStorageType(), making.Attributes, definition->GetUid(), making.ProcessType);
        }

        // Without a value: a family that is loaded anew may have one.
        void AddParameter(const ParameterHolder& holder, const IParameterDefinition* definition, const Making& making)
        {
            // A parameter that is already there keeps its value and attributes, so running a step
            // again adds nothing twice. Its kind of value isn't compared here; that is the task of
            // UpdateKind.
            if (holder.Find(definition))
                return;
            const OwnerPtr<IParameter> parameter = MakeParameter(holder, definition, making);
            // Clears the value that the new parameter was created with, and must happen before it
            // is handed to the holder.
            parameter->SetParameterValueStorage(nullptr);
            if (!holder.Add(*parameter))
                Warn(L"Add embedded parameter failed");
        }

        // No value passes from a dropped parameter to an added one. Where the user's value has to
        // survive, use ReplaceParameter instead.
        void UpdateParameters(const std::vector<ParameterHolder>& holders, const CategoryParameters& wanted, const Making& making)
        {
            for (const ParameterHolder& holder : holders)
            {
                for (const IParameterDefinition* const definition : wanted.Added)
                    AddParameter(holder, definition, making);
                // Many holders never had the parameter; testing first keeps the drop to those that
                // do.
                for (const IParameterDefinition* const definition : wanted.Dropped)
                    if (holder.Find(definition))
                        holder.Drop(definition->GetUid());
            }
        }

        void UpdateTypes(const IDocument& document, const std::vector<CategoryParameters>& wanted, const Making& making)
        {
            // The holders are gathered anew for each row, so a row sees what the rows before it
            // have changed.
            for (const CategoryParameters& parameters : wanted)
                UpdateParameters(GetTypeHolders(document, parameters.Category), parameters, making);
        }

        void UpdateElements(const IDocument& document, const std::vector<CategoryParameters>& wanted)
        {
            // The empty braces give the defaults of Making, which is how parameters of elements
            // differ from those of types here.
            for (const CategoryParameters& parameters : wanted)
                UpdateParameters(GetElementHolders(document, parameters.Category), parameters, {});
        }

        // A text counts as the number that it begins with.
        double ReadNumber(const IParameter& parameter)
        {
            // Decided by how the stored parameter holds its value, not by what its definition says
            // today, because the two can differ in an older document.
            const ParameterStorageType kind = parameter.GetParameterType()->GetStorageType();
            if (kind != ParameterStorageType::Text && kind != ParameterStorageType::Text2)
                return parameter.GetValueAsDouble();
            // With the text "80 W" the result is 80. A text that begins with no number is
            // reported, and the upgrade goes on.
            const std::optional<double> number = GetLeadingNumber(parameter.GetValueAsString());
            return number ? *number : static_cast<double>(Warn(L"参数值不是数字"));
        }

        // The old parameter gives way to one of the definition, with its value; if that is refused, it stays.
        void ReplaceParameter(const ParameterHolder& holder, const IParameter& old, const IParameterDefinition* definition, const Making& making)
        {
            // The replacement gets its value before the old parameter is touched, so a refused
            // value leaves the holder as it was.
            const OwnerPtr<IParameter> replacement = MakeParameter(holder, definition, making);
            if (!replacement->SetValueAsDouble(ReadNumber(old)))
                return void(Warn(L"SetValueAsDouble failed"));
            // Three outcomes. If the old one can't be dropped, it is still in place and the
            // function ends quietly. If it is dropped and the new one is stored, the work is done;
            // a parameter of the new definition that already exists is overwritten with the old
            // value. Only if storing fails does control reach the lines below.
            if (!holder.Drop(old.GetParameterDefinitionUid()) || (holder.Find(definition) ? holder.Set(*replacement) : holder.Add(*replacement)))
                return;
            Warn(L"Add embedded parameter failed");
            // Puts the dropped parameter back, so that the user's value isn't lost. This works
            // because the caller owns the object that it found, and that object outlives the drop.
            holder.Add(old);
        }

        // The parameter has today's kind of value afterwards.
        void UpdateKind(const ParameterHolder& holder, const IParameterDefinition* definition)
        {
            // A holder without the parameter doesn't get one here, and one whose kind already
            // matches is left untouched, so repeating the step changes nothing.
            const OwnerPtr<IParameter> old = holder.Find(definition);
            if (!old || old->GetParameterType()->GetStorageType() == definition->GetStorageType())
                return;
            // Attributes and process type are taken over from the old parameter; only the kind of
            // value changes. A factor stored as the text "0.8" becomes the number 0.8.
            const OwnerPtr<IParameter> parameter = MakeParameter(holder, definition, {old->GetAttributes(), old->GetProcessType()});
            // If the value is refused, the replacement isn't tried and the old parameter stays.
            // Both failures give the same warning.
            if (!parameter->SetValueAsDouble(ReadNumber(*old)) || !holder.Replace(*parameter))
                Warn(L"Add embedded parameter failed");
        }

        void AddToViews(const IDocument& document, const IParameterDefinition* definition)
        {
            // Each view turns into a holder by itself when passed on. A view that already has the
            // parameter keeps its setting.
            for (const IModelView* const view : IModelView::GetAllModelViews(&document))
                AddParameter(*view, definition, {{.Flag2 = true, .Flag3 = true}});
        }

        void ReplaceLampPower(const IDocument& document)
        {
            // Lamp types without the old power are skipped and don't get the new parameter. Where
            // it exists, its value and attributes carry over, while the process type is set anew.
            for (const ParameterHolder& type : GetTypeHolders(document, Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE))
                if (const OwnerPtr<IParameter> power = type.Find(GetParamDef_PowerParameter()))
                    ReplaceParameter(type, *power, GetParamDef_LightDevicePowerParameter(), {power->GetAttributes(), ParameterProcessType::Type4});
        }

        void RenumberAccessoryTypes(const IDocument& document)
        {
            // Only the stored number changes, from 19 to 36; types with any other number stay as
            // they are. After the change no type matches the old number, so a second run finds
            // nothing to do.
            constexpr int oldNumber = 19, newNumber = 36;
            // What Find returns is an object held here, so the changed number must be written back
            // with Set; without that call the type would keep the old one.
            for (const ParameterHolder& type : GetTypeHolders(document, Categories::BICU_PLUMBING_OTHER_ACCESSORY))
                if (const OwnerPtr<IParameter> kind = type.Find(GetParamDef_WaterPipeAttachmentTypeParameter()); kind && kind->GetValueAsInt() == oldNumber)
                    if (!kind->SetValueAsInt(newNumber) || !type.Set(*kind))
                        Warn(L"SetParameter failed");
        }
    } // namespace

    void AddParameterDefinitions(IDocument& document)
    {
        // The definitions belong to the document's library, so each document needs them
        // registered. Without a library there is nowhere to put them, and the step ends with a
        // warning.
        IParameterDefinitionLibrary* const library = IParameterDefinitionLibrary::Get(&document);
        if (!library)
            return void(Warn(L"pParameterDefLib为空"));
// The table is included with this macro in force, so each of its rows turns into one call: a row
// named PowerParameter registers GetParamDef_PowerParameter(). The other columns are swallowed by
// the dots. A parameter that is added to the table is registered without a change here.
#define TAVO_PARAMETER(Name, ...) library->AddParameterDefinition(GetParamDef_##Name());
#include "TavoModelInterface/ParameterTable.inc"
#undef TAVO_PARAMETER
    }

    void DocUpgradeParameters(IDocument& document)
    {
        // The category query can return elements that aren't pipes of ours, hence the conversion
        // test before the parameters are added. Ducts are handled in the same way below.
        for (IElement* const element : GetElements(document, Categories::BICU_PIPE_CURVE))
            if (Converter::ToPipe(element))
                Pipe::AddCalculatedParameters(element);
        for (IElement* const element : GetElements(document, Categories::BICU_HVAC_DUCT))
            if (Converter::ToDuct(element))
                Duct::AddCalculatedParameters(element);
    }

    void DocUpgradeModelViewParameters(IDocument& document)
    {
        // Views that were given the parameter earlier are passed over, and for the others it is
        // added without a value.
        AddToViews(document, GetParamDef_SpaceSeparationScheme());
    }

    void DocUpgradeDisciplineModeParameter(IDocument& document)
    {
        AddToViews(document, GetParamDef_DisciplineModeParameter());
    }

    void DocUpgradeKdParameterAndInstallationTypeParameter(IDocument& document)
    {
        // The families come in addition to the placed boards, so that boards placed later start
        // with the same kind of value as those converted below.
        for (const ParameterHolder& family : ParameterHolder::GetOfFamilies(document, Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD, false))
            UpdateKind(family, GetParamDef_KdParameter());
        for (const IElement* const board : GetElements(document, Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD))
            UpdateKind(*board, GetParamDef_KdParameter());
        // This parameter occurs in all device categories, so the whole document is walked instead
        // of a list of categories. Families are recognised by their category and treated as
        // holders of instance parameters, hence the false; other elements count if they are
        // devices.
        for (IElement* const element : document.GetAllElements())
            if (auto* const family = ObjectCast<IFamily>(element); family && DeviceUtils::IsDeviceCategory(family->GetBasicInformation()->GetCategoryUid()))
                UpdateKind({*family, false}, GetParamDef_InstallationStyleParameter());
            else if (Converter::ToMepDevice(element))
                UpdateKind(*element, GetParamDef_InstallationStyleParameter());
    }

    void DocUpgradeEmbeddedParameters(IDocument& document)
    {
// Builds one row from the bare names. The name of the old parameter also becomes part of the
// warning, as the neighbouring literals merge into one wide string: for Old = KdParameter it reads
// "opKdParameter为空".
#define TAVO_RENAMED(Category, Old, New)                                                                                                                       \
    {                                                                                                                                                          \
        Categories::Category, GetParamDef_##Old(), GetParamDef_##New(), L"op" #Old L"为空"                                                                   \
    }
        // Radiators and boilers end up with the same two heating parameters but start from
        // different ones, so each category needs its own rows. Each row is handled by itself; a
        // failure in one doesn't hold back its partner.
        const RenamedParameter renamed[] = {
            TAVO_RENAMED(BICU_HVAC_RADIATOR, HeatingSupplyWaterDesignTemperatureParameter, HeatingModeSupplyWaterDesignTemperatureParameter),
            TAVO_RENAMED(BICU_HVAC_RADIATOR, HeatingRetureWaterDesignTemperatureParameter, HeatingModeReturnWaterDesignTemperatureParameter),
            TAVO_RENAMED(BICU_HVAC_BOILER, SupplyWaterDesignTemperatureParameter, HeatingModeSupplyWaterDesignTemperatureParameter),
            TAVO_RENAMED(BICU_HVAC_BOILER, ReturnWaterDesignTemperatureParameter, HeatingModeReturnWaterDesignTemperatureParameter),
            TAVO_RENAMED(BICU_HVAC_CHILLER, ChilledReturnWaterDesignTemperatureParameter, CoolingModeReturnWaterDesignTemperatureParameter),
            TAVO_RENAMED(BICU_HVAC_CHILLER, ChilledSupplyWaterDesignTemperatureParameter, CoolingModeSupplyWaterDesignTemperatureParameter),
        };
#undef TAVO_RENAMED
        for (const RenamedParameter& parameter : renamed)
        {
            // Tells whether the old parameter was found, not whether the replacement succeeded;
            // ReplaceParameter reports its own failures.
            const auto rename = [&](const ParameterHolder& holder) {
                const OwnerPtr<IParameter> old = holder.Find(parameter.Old);
                // The new parameter gets the default attributes, not those of the old one, unlike
                // in UpdateKind.
                if (old)
                    ReplaceParameter(holder, *old, parameter.New, {});
                // The local pointer still holds the found object after the replacement, as
                // ReplaceParameter only borrows it, so the test remains valid.
                return old != nullptr;
            };
            // The result is ignored here: a family without the old parameter is passed over
            // quietly, while a placed element without it is reported below.
            std::ranges::for_each(ParameterHolder::GetOfFamilies(document, parameter.Category, false), rename);
            // Takes all elements of the category, without the test for devices that
            // GetElementHolders makes.
            for (const IElement* const element : GetElements(document, parameter.Category))
                if (!rename(*element))
                    Warn(parameter.Missing);
        }
    }

    void DocUpgradeForStandardCodeV3_1(IDocument& document)
    {
        const auto power = GetParamDef_PowerParameter();
        // Shaft and motor power make way for a single power. The two values aren't merged or
        // carried over; the new parameter starts empty.
        const std::vector oldPowers{GetParamDef_ShaftPowerParameter(), GetParamDef_MotorPowerParameter()};
        const auto weight = GetParamDef_weightParameter();
        const auto operatingWeight = GetParamDef_OperatingWeightParameter();
        const auto nominalVolume = GetParamDef_NominalVolumeParameter();
        const auto effectiveVolume = GetParamDef_EffectiveVolumeParameter();
        const auto totalTankVolume = GetParamDef_AirTankTotalVolumeParameter();
        const auto adjustableTankVolume = GetParamDef_AirTankAdjustableVolumeParameter();
        // In each row the first list is added and the second dropped. A pump type, for example,
        // gains the power and loses the two older ones, while a chiller type only gains the
        // weight.
        UpdateTypes(document,
                    {
                        {Categories::BICU_HVAC_CHILLER, {weight}, {}},
                        {Categories::BICU_HVAC_COOLING_TOWER, {weight}, {}},
                        {Categories::BICU_HVAC_HEAT_PUMP, {operatingWeight}, {}},
                        {Categories::BICU_HVAC_BOILER, {weight}, {}},
                        {Categories::BICU_HVAC_HEAT_EXCHANGE, {operatingWeight}, {}},
                        {Categories::BICU_HVAC_PUMP, {power}, oldPowers},
                        {Categories::BICU_HVAC_PRESSURE_STABILIZER_EQUIPMENT, {nominalVolume, power, totalTankVolume}, oldPowers},
                        {Categories::BICU_PLUMBING_PUMP, {power}, oldPowers},
                        {Categories::BICU_PLUMBING_COMBINED_WATER_SUPPLY_UNIT, {power, totalTankVolume}, oldPowers},
                        {Categories::BICU_PLUMBING_PRESSURE_STABILIZER, {nominalVolume, power, totalTankVolume}, oldPowers},
                        {Categories::BICU_PLUMBING_COLLECTING_HOIST, {nominalVolume, power}, oldPowers},
                        {Categories::BICU_PLUMBING_WATER_SUPPLY_TREATMENT_EQUIPMENT, {power}, oldPowers},
                        {Categories::BICU_PLUMBING_WATER_DRAINAGE_TREATMENT_EQUIPMENT, {power}, oldPowers},
                    },
                    {AttributesOfTypes, ParameterProcessType::Type4});
        RenumberAccessoryTypes(document);
        // Lamps are kept out of the table above because their power has a value to preserve, which
        // the table's adding and dropping would lose.
        ReplaceLampPower(document);
        // The counterpart for placed elements. Of the volumes, the nominal and the total one went
        // to the types above, the effective and the adjustable one go to the elements. Fans lose
        // their air volume and get three design values, which start empty.
        UpdateElements(document,
                       {
                           {Categories::BICU_HVAC_PRESSURE_STABILIZER_EQUIPMENT, {effectiveVolume, adjustableTankVolume}, {}},
                           {Categories::BICU_HVAC_FAN,
                            {GetParamDef_DesignAirVolumeParameter(), GetParamDef_DesignStaticPressureParameter(), GetParamDef_DesignFullPressureParameter()},
                            {GetParamDef_AirVolumeParameter()}},
                           {Categories::BICU_HVAC_PIPE_OTHER_ACCESSORY, {GetParamDef_LocalDragCoefficientParameter()}, {}},
                           {Categories::BICU_PLUMBING_PRESSURE_STABILIZER, {effectiveVolume, adjustableTankVolume}, {}},
                           {Categories::BICU_PLUMBING_COLLECTING_HOIST, {effectiveVolume}, {}},
                           {Categories::BICU_PLUMBING_COMBINED_WATER_SUPPLY_UNIT, {adjustableTankVolume}, {}},
                       });
    }

    void DocUpgradeForStandardCodeV3_3(IDocument& document)
    {
        const auto explosionProof = GetParamDef_IsExplosionProofParameter();
        // Only the attributes are given, so the process type is the default of Making, not the one
        // that DocUpgradeForStandardCodeV3_1 uses for types.
        UpdateTypes(document,
                    {
                        {Categories::BICU_HVAC_RADIATOR, {GetParamDef_MonolithicRadiatorAreaParameter()}, {}},
                        {Categories::BICU_HVAC_FAN, {explosionProof}, {}},
                        {Categories::BICU_PLUMBING_PLUMBING_FIXTURE,
                         {GetParamDef_IsSelfWaterSealParameter(), GetParamDef_WaterSealDepthParameter(), GetParamDef_FlushVolumeParameter()},
                         {}},
                        {Categories::BICU_PLUMBING_SPRINKLER, {GetParamDef_ResponseTimeIndexTypeParameter()}, {}},
                        {Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, {explosionProof}, {}},
                        {Categories::BICU_ELECTRICAL_SWITCH, {explosionProof}, {}},
                        {Categories::BICU_ELECTRICAL_DETECTION, {explosionProof}, {}},
                    },
                    {AttributesOfTypes});
        // The row for spaces works because GetElementHolders accepts spaces as well as devices;
        // elements of any other sort would be filtered out there.
        UpdateElements(document, {
                                     {Categories::BICU_HVAC_AIR_TERMINAL, {GetParamDef_AirTerminalsArrowDirectionTypeParameter()}, {}},
                                     {Categories::BICU_SPACE, {GetParamDef_WinterIndoorHeatingLoadIndicatorsParameter()}, {}},
                                 });
    }

    void DocUpgradeParametersToDevice14_5(IDocument& document)
    {
        // Naming the attributes replaces the default of Making as a whole, so its Flag3 isn't set
        // by it here. That is why these two parameters don't use AttributesOfTypes.
        UpdateTypes(document,
                    {{Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, {GetParamDef_IsBuiltinBatteryParameter(), GetParamDef_IsWaterproofParameter()}, {}}},
                    {{.Flag1 = true}, ParameterProcessType::Type4});
        // A call of its own, since one call applies the same attributes and process type to all of
        // its rows and these differ from those above.
        UpdateTypes(document, {{Categories::BICU_PLUMBING_GAS_EXTINGUISHING, {GetParamDef_PowerParameter()}, {}}}, {AttributesOfTypes});
        // These two belong to the placed devices rather than to their types, and are made with the
        // default attributes.
        UpdateElements(document, {
                                     {Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, {GetParamDef_PowerFactorParameter()}, {}},
                                     {Categories::BICU_ELECTRICAL_TRANSFORMER_EQUIPMENT, {GetParamDef_EquipmentCapacityParameter()}, {}},
                                 });
    }
} // namespace tavo
