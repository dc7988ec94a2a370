/*
 * Keeps a document's unit converters in a map with one entry per unit type and creates them from a
 * table of defaults. CreateDefaults makes the manager and then asks it for a converter for each
 * known unit type. A request looks up the table row, whose function builds the converter of the
 * right quantity on the manager's owner element. The converter then either goes into the map or is
 * handed to the caller as an independent one. Accessors that give out something changeable go
 * through FieldForWrite, while the const lookup reads the map directly.
 */
#include "TavoModel/UnitConvert/UnitConverterManager.h"

#include <algorithm>

#include "TavoModel/MepElement/UniqueElement.h"
#include "TavoModel/UnitConvert/UnitConverter.h"

using namespace zund;

// Registered like the converters, as the manager is itself a Zund class.
ZUND_REGISTER_CLASS(tavo::UnitConverterManager)

namespace tavo
{
    namespace
    {
        // A row of the default table. Units are plain integers here because rows of different
        // quantities, each with its own enumeration, share one vector.
        struct UnitTypeDefaults
        {
            UniIdentity UnitType;
            // Points to the MakeConverter instance for the quantity and so carries the converter's
            // class, which the row's type can't show.
            OwnerPtr<IUnitConverter> (*Make)(IElement* owner, const UnitTypeDefaults& defaults);
            // A position in the quantity's unit enumeration. Reordering an enumeration would
            // change the meaning of the rows without a compile error.
            int32_t CurrentUnit;
            int32_t StandardUnit; // the one in which documents store the values
            double Precision;
        };

        // Turns a row back into the typed creation record of one quantity. The instances have the
        // same signature whatever the converter, which is what allows the table to hold pointers
        // to them.
        template <class Converter>
        OwnerPtr<IUnitConverter> MakeConverter(IElement* owner, const UnitTypeDefaults& defaults)
        {
            typename Converter::CreationData input;
            // May be null if the manager has no owner element yet; Converter::Create then refuses
            // the record with a warning.
            input.OwnerElement = owner;
            input.UnitTypeUid = defaults.UnitType;
            // decltype picks the enumeration of this quantity, so the same line serves converters
            // with different unit types.
            input.CurrentUnit = static_cast<decltype(input.CurrentUnit)>(defaults.CurrentUnit);
            input.StandardUnit = static_cast<decltype(input.StandardUnit)>(defaults.StandardUnit);
            // The record's other members, such as digit grouping, keep the defaults of the
            // creation data.
            input.Precision = defaults.Precision;
            return Converter::Create(input);
        }

        const std::vector<UnitTypeDefaults>& GetDefaults()
        {
            // Built on the first call and then kept for the life of the program. A row gives unit
            // type, maker, current unit, standard unit and precision: jet range has 1, 4, 0.1, so
            // it is stored in unit 4 and shown in unit 1 to 0.1. Changing the current unit or
            // precision affects the display of new converters, but changing a standard unit would
            // give stored values another meaning.
            static const std::vector<UnitTypeDefaults> defaults{
                {GetUnitUid_TavoLength(), MakeConverter<LengthUnitConverter>, 4, 4, 1.0},
                {GetUnitUid_TavoWaterLevel(), MakeConverter<LengthUnitConverter>, 4, 4, 1.0},
                {GetUnitUid_TavoThickness(), MakeConverter<LengthUnitConverter>, 4, 4, 0.1},
                {GetUnitUid_TavoInterFaceSize(), MakeConverter<LengthUnitConverter>, 4, 4, 0.1},
                {GetUnitUid_TavoJetRange(), MakeConverter<LengthUnitConverter>, 1, 4, 0.1},
                {GetUnitUid_TavoRoughness(), MakeConverter<LengthUnitConverter>, 4, 4, 0.001},
                {GetUnitUid_TavoArea(), MakeConverter<AreaUnitConverter>, 0, 3, 0.01},
                {GetUnitUid_TavoHeatExchangeArea(), MakeConverter<AreaUnitConverter>, 0, 3, 0.1},
                {GetUnitUid_TavoWireArea(), MakeConverter<AreaUnitConverter>, 3, 3, 0.1},
                {GetUnitUid_TavoAirVolume(), MakeConverter<FlowUnitConverter>, 2, 2, 0.1},
                {GetUnitUid_TavoFlowRate(), MakeConverter<FlowUnitConverter>, 2, 2, 0.1},
                {GetUnitUid_TavoGasConsumption(), MakeConverter<FlowUnitConverter>, 2, 2, 0.01},
                {GetUnitUid_TavoHeatingLoad(), MakeConverter<PowerUnitConverter>, 1, 0, 1.0},
                {GetUnitUid_TavoCoolingLoad(), MakeConverter<PowerUnitConverter>, 1, 0, 1.0},
                {GetUnitUid_TavoPower(), MakeConverter<PowerUnitConverter>, 1, 0, 0.001},
                {GetUnitUid_TavoLampPower(), MakeConverter<PowerUnitConverter>, 0, 0, 1.0},
                {GetUnitUid_TavoApparentPower(), MakeConverter<PowerUnitConverter>, 4, 0, 1.0},
                {GetUnitUid_TavoConsumptionPower(), MakeConverter<PowerConsumptionValueUnitConverter>, 0, 0, 0.01},
                {GetUnitUid_TavoPressure(), MakeConverter<PressureIntensityUnitConverter>, 3, 0, 1.0},
                {GetUnitUid_TavoWindPressure(), MakeConverter<PressureIntensityUnitConverter>, 0, 0, 0.1},
                {GetUnitUid_TavoHead(), MakeConverter<PressureIntensityUnitConverter>, 2, 0, 0.001},
                {GetUnitUid_TavoVolume(), MakeConverter<VolumeUnitConverter>, 0, 3, 0.01},
                {GetUnitUid_TavoCubage(), MakeConverter<VolumeUnitConverter>, 0, 3, 0.01},
                {GetUnitUid_TavoVolumeCapacity(), MakeConverter<VolumeUnitConverter>, 4, 3, 1.0},
                {GetUnitUid_TavoAngle(), MakeConverter<AngleUnitConverter>, 0, 1, 0.01},
                {GetUnitUid_TavoSlope(), MakeConverter<RatioUnitConverter>, 0, 0, 0.01},
                {GetUnitUid_TavoEfficiency(), MakeConverter<RatioUnitConverter>, 0, 0, 0.01},
                {GetUnitUid_TavoHumidity(), MakeConverter<RatioUnitConverter>, 0, 0, 0.1},
                {GetUnitUid_TavoFlowVelocity(), MakeConverter<SpeedUnitConverter>, 0, 0, 0.1},
                {GetUnitUid_TavoWindSpeed(), MakeConverter<SpeedUnitConverter>, 0, 0, 0.1},
                {GetUnitUid_TavoElectricity(), MakeConverter<CurrentUnitConverter>, 1, 2, 1.0},
                {GetUnitUid_TavoTemperature(), MakeConverter<TemperatureUnitConverter>, 0, 0, 1.0},
                {GetUnitUid_TavoColourTemperature(), MakeConverter<TemperatureUnitConverter>, 2, 2, 1.0},
                {GetUnitUid_TavoSpecificEnthalphy(), MakeConverter<SpecificEnergyUnitConverter>, 0, 0, 1.0},
                {GetUnitUid_TavoWeight(), MakeConverter<MassUnitConverter>, 0, 1, 0.1},
                {GetUnitUid_TavoNoise(), MakeConverter<NoiseUnitConverter>, 0, 0, 1.0},
                {GetUnitUid_TavoSpecificFrictionalResistance(), MakeConverter<SpecificFrictionUnitConverter>, 0, 0, 0.01},
                {GetUnitUid_TavoResistance(), MakeConverter<ResistanceUnitConverter>, 2, 2, 1.0},
                {GetUnitUid_TavoLuminousFlux(), MakeConverter<LuminousFluxUnitConverter>, 0, 0, 1.0},
                {GetUnitUid_TavoFrequency(), MakeConverter<FrequencyUnitConverter>, 0, 0, 1.0},
                {GetUnitUid_TavoWattDensity(), MakeConverter<PowerDensityUnitConverter>, 0, 0, 0.01},
                {GetUnitUid_TavoLoadIndicators(), MakeConverter<PowerDensityUnitConverter>, 0, 0, 0.01},
                {GetUnitUid_TavoSoundIntensity(), MakeConverter<PowerDensityUnitConverter>, 0, 0, 0.1},
                {GetUnitUid_TavoIlluminance(), MakeConverter<IlluminanceUnitConverter>, 0, 0, 1.0},
                {GetUnitUid_TavoOilConsumption(), MakeConverter<MassFlowUnitConverter>, 1, 1, 0.01},
                {GetUnitUid_TavoRotateSpeed(), MakeConverter<AngularVelocityUnitConverter>, 1, 1, 1.0},
            };
            return defaults;
        }
    } // namespace

    IUnitConverterManager* UnitConverterManager::Create(IDocument* document)
    {
        return CreateUniqueObject<UnitConverterManager>(document);
    }

    void UnitConverterManager::CreateDefaults(IDocument* document)
    {
        // The manager must have its owner element by the time converters are requested, since they
        // are built on it and a null one is refused.
        IUnitConverterManager* const pUnitConverterManager = Create(document);
        if (!pUnitConverterManager)
            return void(Warn(L"pUnitConverterManager创建失败"));
        // Results are not tested: a unit type without a table row, or one already in the map,
        // leads to a warning, and the loop goes on with the rest.
        for (const auto& [unitType, name] : TavoUnitDefinitionUtils::GetAllTavoUnitTypes())
            pUnitConverterManager->CreateUnitConerter(unitType);
    }

    IUnitConverterManager* UnitConverterManager::Get(const IDocument* document)
    {
        return GetUniqueObject<UnitConverterManager>(document);
    }

    // Converters hold their own copy of the element pointer, so a new owner has to be passed on to
    // them. A stale pointer would lead them to the wrong document when they look for the digit
    // grouping.
    bool UnitConverterManager::SetOwnerElement(IElement* element)
    {
        // Refused before anything is changed, so the former owner stays in place.
        if (!element)
            return Warn(L"pOwnerElement为空");
        m_OwnerElement = element;
        for (const auto& [unitType, converter] : FieldForWrite(this, m_UnitTypeUidToUnitConverterMap))
        {
            // An empty entry ends the loop with a warning. The manager and the converters visited
            // before it have the new element by then.
            if (!converter)
                return Warn(L"unitConvert为空");
            converter->SetOwnerElement(element);
        }
        return true;
    }

    IElement* UnitConverterManager::GetOwnerElement()
    {
        return FieldForWrite(this, m_OwnerElement);
    }

    // One setting for the document: GetDisplayString asks the manager for it at display time, so
    // converters that use digit grouping follow a change without being touched.
    bool UnitConverterManager::SetDigitGroupingType(tavo::DigitGroupingType type)
    {
        return AssignField(this, m_DigitGroupingType, type);
    }

    // For callers that mean to change the converter; the const overload below is for reading. The
    // map keeps ownership, so the pointer is good until the entry is deleted.
    IUnitConverter* UnitConverterManager::GetUnitConverterFW(const UniIdentity& unitType)
    {
        const auto& converters = FieldForWrite(this, m_UnitTypeUidToUnitConverterMap);
        // Uses find, as operator[] would insert an empty entry for an unknown unit type, and
        // SetOwnerElement stops at such an entry.
        const auto found = converters.find(unitType);
        return found == converters.end() ? nullptr : found->second.get();
    }

    const IUnitConverter* UnitConverterManager::GetUnitConverter(const UniIdentity& unitType) const
    {
        const auto found = m_UnitTypeUidToUnitConverterMap.find(unitType);
        return found == m_UnitTypeUidToUnitConverterMap.end() ? nullptr : found->second.get();
    }

    IUnitConverter* UnitConverterManager::CreateUnitConerter(const UniIdentity& unitType)
    {
        if (!unitType.IsValid())
            return Warn(L"UnitTypeUid无效！");
        auto& converters = FieldForWrite(this, m_UnitTypeUidToUnitConverterMap);
        // Checked before anything is built, so an existing converter keeps its settings. The
        // caller gets a failure, not the existing object.
        if (converters.contains(unitType))
            return Warn(L"当前TavoUnitType对应的converter已存在！");
        OwnerPtr<IUnitConverter> converter = CreateUnitConerterIndependent(unitType);
        if (!converter)
            return Warn(L"UnitConverter创建失败！");
        // The move leaves the local pointer empty, so the result is read from the new map entry.
        // The caller may use it, but the map owns it.
        return converters.emplace(unitType, std::move(converter)).first->second.get();
    }

    // The caller owns the result, and the map doesn't change. Such a converter shares the
    // manager's owner element, yet IsKeptByDocument is false for it, so changing it doesn't count
    // as a change to the document.
    OwnerPtr<IUnitConverter> UnitConverterManager::CreateUnitConerterIndependent(const UniIdentity& unitType) const
    {
        if (!unitType.IsValid())
            return Warn(L"UnitTypeUid无效！");
        const auto& all = GetDefaults();
        // The first matching row wins, so a second row for the same unit type would have no
        // effect.
        const auto defaults = std::find_if(all.begin(), all.end(), [&](const UnitTypeDefaults& entry) { return entry.UnitType == unitType; });
        if (defaults == all.end())
            return Warn(L"暂不支持此单位！");
        // The row is passed to its own maker, which reads units and precision from it. The owner
        // may still be null here, which shows as an empty result below.
        OwnerPtr<IUnitConverter> converter = defaults->Make(m_OwnerElement, *defaults);
        if (!converter)
            return Warn(L"UnitConverter创建失败！");
        return converter;
    }

    bool UnitConverterManager::DeleteUnitConverter(const UniIdentity& unitType)
    {
        // erase returns the number of entries removed, 0 or 1 for a map with unique keys, so an
        // unknown unit type gives false. Removal destroys the converter, and pointers obtained for
        // it earlier must no longer be used.
        return FieldForWrite(this, m_UnitTypeUidToUnitConverterMap).erase(unitType) == 1;
    }
} // namespace tavo
