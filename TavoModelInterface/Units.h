// Physical quantities with their units, and the unit types of the product: what a number in a document means.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "ZundFoundation/Identity.h"

// All quantities: X(name, index of the unit with which a converter starts).
#define TAVO_QUANTITIES(X)                                                                                                                                     \
    X(Angle, 0)                                                                                                                                                \
    X(AngularVelocity, 0)                                                                                                                                      \
    X(Area, 0)                                                                                                                                                 \
    X(Current, 0)                                                                                                                                              \
    X(Flow, 0)                                                                                                                                                 \
    X(Frequency, 0)                                                                                                                                            \
    X(Illuminance, 0)                                                                                                                                          \
    X(Length, 4)                                                                                                                                               \
    X(LuminousFlux, 0)                                                                                                                                         \
    X(MassFlow, 0)                                                                                                                                             \
    X(Mass, 0)                                                                                                                                                 \
    X(Noise, 0)                                                                                                                                                \
    X(PowerConsumptionValue, 0)                                                                                                                                \
    X(PowerDensity, 0)                                                                                                                                         \
    X(Power, 0)                                                                                                                                                \
    X(PressureIntensity, 0)                                                                                                                                    \
    X(Ratio, 0)                                                                                                                                                \
    X(Resistance, 0)                                                                                                                                           \
    X(SpecificEnergy, 0)                                                                                                                                       \
    X(SpecificFriction, 0)                                                                                                                                     \
    X(Speed, 0)                                                                                                                                                \
    X(Temperature, 0)                                                                                                                                          \
    X(Volume, 0)                                                                                                                                               \
    X(Voltage, 0)

// Declares one getter for each row of the table; Units.cpp expands the same table into the
// definitions, so a new row needs no further declaration here. The #undef afterwards lets the next
// user of the table give the macro its own meaning.
#define TAVO_UNIT_TYPE(Name, Text) const zund::UniIdentity& GetUnitUid_Tavo##Name();
#include "TavoModelInterface/UnitTypeTable.inc"
#undef TAVO_UNIT_TYPE

namespace tavo
{
    // The numbers are written out and have gaps: Angle is 3 and Mass is 5. An entry put between
    // others therefore shifts none of them. A number from a gap, cast to this type, has no list in
    // GetUnitEnumItemsByUnitCategory and gets the empty one.
    enum class UnitCategory : int32_t
    {
        Length = 0,
        Area = 1,
        Volume = 2,
        Angle = 3,
        Mass = 5,
        Temperature = 6,
        Speed = 7,
        Flow = 8,
        Power = 11,
        PressureIntensity = 15,
        Illuminance = 16,
        LuminousFlux = 18,
        Noise = 20,
        Voltage = 21,
        Current = 22,
        Resistance = 23,
        SpecificEnergy = 30,
        Ratio = 35,
        Frequency = 36,
        PowerDensity = 38,
        SpecificFriction = 39,
        PowerConsumptionValue = 40,
        AngularVelocity = 41,
        MassFlow = 42
    };

    // The value of a unit is its index in the list of its category. Stored in documents.
    enum class LengthUnit : int32_t
    {
        Kilometre,
        Metre,
        Decimetre,
        Centimetre,
        // Index 4, the value TAVO_QUANTITIES gives for Length; the other quantities there start
        // with index 0.
        Millimetre,
        Micrometre
    };
    // Not sorted by size: the square kilometre follows the square millimetre at 4. Sorting the
    // entries would turn stored numbers into other units.
    enum class AreaUnit : int32_t
    {
        SquareMetre,
        SquareDecimetre,
        SquareCentimetre,
        SquareMillimetre,
        SquareKilometre,
        Hectare,
        Are
    };
    // A litre equals a cubic decimetre and a millilitre a cubic centimetre, yet they are separate
    // entries with their own symbols. A conversion factor alone therefore doesn't tell which unit
    // was chosen.
    enum class VolumeUnit : int32_t
    {
        CubicMetre,
        CubicDecimetre,
        CubicCentimetre,
        CubicMillimetre,
        Litre,
        Millilitre
    };
    // Index 0 is the degree, so a number meant for trigonometric functions of the standard library
    // has to be converted first: 180 degrees are about 3.1416 radians.
    enum class AngleUnit : int32_t
    {
        Degree,
        Radian
    };
    // The kilotonne stands last although it is the largest; the tonne holds index 0.
    enum class MassUnit : int32_t
    {
        Tonne,
        Kilogram,
        Gram,
        Milligram,
        Kilotonne
    };
    // The scales differ in their zero points too, so a factor alone can't convert them: 0 °C is 32
    // °F and 273.15 K.
    enum class TemperatureUnit : int32_t
    {
        Celsius,
        Fahrenheit,
        Kelvin
    };
    // 1 m/s is 3.6 km/h.
    enum class SpeedUnit : int32_t
    {
        MetrePerSecond,
        KilometrePerHour
    };
    // 1 L/s is 60 L/min or 3.6 m³/h.
    enum class FlowUnit : int32_t
    {
        LitrePerSecond,
        LitrePerMinute,
        CubicMetrePerHour
    };
    // Real power in watts and apparent power in volt-amperes share one category. The same prefix
    // lies three entries apart: Kilowatt is 1, KilovoltAmpere is 4.
    enum class PowerUnit : int32_t
    {
        Watt,
        Kilowatt,
        Megawatt,
        VoltAmpere,
        KilovoltAmpere,
        MegavoltAmpere
    };
    // Pascal and NewtonPerSquareMetre are the same size and differ in name and symbol, so index 0
    // and index 1 stand for equal numbers. One atmosphere is 101325 of either.
    enum class PressureIntensityUnit : int32_t
    {
        Pascal,
        NewtonPerSquareMetre,
        Megapascal,
        Kilopascal,
        Hectopascal,
        Atmosphere,
        MillimetreOfMercury,
        Bar,
        MetreOfWater
    };
    // With a single unit in the category, 0 is the one index that fits its list.
    enum class IlluminanceUnit : int32_t
    {
        Lux
    };
    enum class LuminousFluxUnit : int32_t
    {
        Lumen
    };
    enum class NoiseUnit : int32_t
    {
        Decibel
    };
    enum class VoltageUnit : int32_t
    {
        Volt,
        Kilovolt
    };
    // Starts with the largest unit, so index 0 means kiloampere and not ampere: a stored 0 beside
    // the number 2 stands for 2000 A.
    enum class CurrentUnit : int32_t
    {
        Kiloampere,
        Ampere,
        Milliampere,
        Microampere
    };
    // Falls from large to small by a factor of 1000 per step, which puts the plain ohm at index 2.
    enum class ResistanceUnit : int32_t
    {
        Megaohm,
        Kiloohm,
        Ohm,
        Milliohm,
        Microohm
    };
    enum class SpecificEnergyUnit : int32_t
    {
        KilojoulePerKilogram
    };
    // The same ratio reads ten times larger in permille: 5 % is 50 ‰.
    enum class RatioUnit : int32_t
    {
        Percent,
        Permille
    };
    enum class FrequencyUnit : int32_t
    {
        Hertz
    };
    enum class PowerDensityUnit : int32_t
    {
        WattPerSquareMetre
    };
    enum class SpecificFrictionUnit : int32_t
    {
        PascalPerMetre
    };
    // Power per volume flow: the cubic metre per hour is the divisor as a whole, as the brackets
    // in the symbol W/(m³/h) show.
    enum class PowerConsumptionValueUnit : int32_t
    {
        WattPerCubicMetrePerHour
    };
    // One revolution is 2π radians, so 60 r/min are about 6.283 rad/s.
    enum class AngularVelocityUnit : int32_t
    {
        RadianPerSecond,
        RevolutionPerMinute
    };
    // 1 kg/s is 3600 kg/h or 3.6 t/h.
    enum class MassFlowUnit : int32_t
    {
        KilogramPerSecond,
        KilogramPerHour,
        TonnePerHour
    };

    // One entry of a category's list. It doesn't carry its own index or category; both follow from
    // where it stands.
    struct UnitItem
    {
        std::wstring Name;
        // The default is one empty symbol rather than an empty list, so an item given just a name
        // still has a first symbol to read.
        std::vector<std::wstring> Symbols = {L""}; // an empty symbol shows no unit
    };

    class TavoUnitDefinitionUtils
    {
    public:
        // The reference points into a table that lives until the process ends, so callers may keep
        // it.
        static const std::vector<UnitItem>& GetUnitEnumItemsByUnitCategory(UnitCategory category); // empty for an unknown one
        // Returns a new map on each call; a caller that looks up often should keep the result.
        static std::map<zund::UniIdentity, std::wstring> GetAllTavoUnitTypes();
    };
} // namespace tavo
