#include "TavoModel/UnitConvert/UnitFactors.h"

#include <array>
#include <span>

#include "ZundFoundation/Constants.h"

namespace tavo
{
    namespace
    {
        constexpr int MaxPower = 12;
        constexpr double PowersOfTen[] = {1e-12, 1e-11, 1e-10, 1e-9, 1e-8, 1e-7, 1e-6, 1e-5, 1e-4, 1e-3, 1e-2, 1e-1, 1e0,
                                          1e1,   1e2,   1e3,   1e4,  1e5,  1e6,  1e7,  1e8,  1e9,  1e10, 1e11, 1e12};

        // The factors of units that are powers of ten of each other, row by row; a row is the unit converted from.
        template <int... Powers>
        constexpr auto DecimalFactors = [] {
            constexpr int powers[] = {Powers...};
            std::array<double, sizeof...(Powers) * sizeof...(Powers)> factors{};
            size_t i = 0;
            for (const int from : powers)
                for (const int to : powers)
                    factors[i++] = PowersOfTen[MaxPower + from - to];
            return factors;
        }();

        constexpr double Pi = zund::Constants::MATH_PI;
        constexpr double AngleFactors[] = {1, Pi / 180, 180 / Pi, 1};
        constexpr double AngularVelocityFactors[] = {1, 30 / Pi, Pi / 30, 1};
        constexpr double SpeedFactors[] = {1, 3.6, 0.2777777777777778, 1};
        constexpr double FlowFactors[] = {1, 60, 3.6, 0.016666666666666666, 1, 0.06, 0.2777777777777778, 16.666666666666668, 1};
        constexpr double MassFlowFactors[] = {1, 3600, 3.6, 0.0002777777777777778, 1, 0.001, 0.2777777777777778, 1000, 1};
        // clang-format off
        constexpr double PressureFactors[] = {
            1,       1,       0.000001,    0.001,    0.01,    9.869232667160129e-6,  0.007500637554192106, 0.00001,    0.000101971,
            1,       1,       0.000001,    0.001,    0.01,    9.869232667160129e-6,  0.007500637554192106, 0.00001,    0.000101971,
            1000000, 1000000, 1,           1000,     10000,   9.869232667160128,     7500.637554192106,    10,         101.971,
            1000,    1000,    0.001,       1,        10,      0.009869232667160128,  7.500637554192106,    0.01,       0.101971,
            100,     100,     0.0001,      0.1,      1,       0.0009869232667160128, 0.7500637554192107,   0.001,      0.0101971,
            101325,  101325,  0.101325,    101.325,  1013.25, 1,                     760.0021001785152,    1.01325,    10.332211,
            133.322, 133.322, 0.000133322, 0.133322, 1.33322, 0.0013157858376511226, 1,                    0.00133322, 0.01359498,
            100000,  100000,  0.1,         100,      1000,    0.9869232667160128,    750.0637554192106,    1,          10.1971,
            9806.71, 9806.71, 0.00980671,  9.80671,  98.0671, 0.09678471,            73.55658,             0.0980671,  1};
        // clang-format on

        std::span<const double> GetFactors(UnitCategory quantity)
        {
            switch (quantity)
            {
            case UnitCategory::Length:
                return DecimalFactors<6, 3, 2, 1, 0, -3>;
            case UnitCategory::Area:
                return DecimalFactors<0, -2, -4, -6, 6, 4, 2>;
            case UnitCategory::Volume:
                return DecimalFactors<0, -3, -6, -9, -3, -6>;
            case UnitCategory::Mass:
                return DecimalFactors<0, -3, -6, -9, 3>;
            case UnitCategory::Power:
                return DecimalFactors<0, 3, 6, 0, 3, 6>;
            case UnitCategory::Voltage:
                return DecimalFactors<0, 3>;
            case UnitCategory::Current:
                return DecimalFactors<3, 0, -3, -6>;
            case UnitCategory::Resistance:
                return DecimalFactors<6, 3, 0, -3, -6>;
            case UnitCategory::Ratio:
                return DecimalFactors<1, 0>;
            case UnitCategory::Angle:
                return AngleFactors;
            case UnitCategory::AngularVelocity:
                return AngularVelocityFactors;
            case UnitCategory::Speed:
                return SpeedFactors;
            case UnitCategory::Flow:
                return FlowFactors;
            case UnitCategory::MassFlow:
                return MassFlowFactors;
            case UnitCategory::PressureIntensity:
                return PressureFactors;
            case UnitCategory::Illuminance:
            case UnitCategory::LuminousFlux:
            case UnitCategory::Noise:
            case UnitCategory::SpecificEnergy:
            case UnitCategory::Frequency:
            case UnitCategory::PowerDensity:
            case UnitCategory::SpecificFriction:
            case UnitCategory::PowerConsumptionValue:
                return DecimalFactors<0>;
            case UnitCategory::Temperature: // not by factors
                break;
            }
            return {};
        }

        double ConvertTemperature(double value, TemperatureUnit from, TemperatureUnit to)
        {
            using enum TemperatureUnit;
            if (from == Celsius && to == Fahrenheit)
                return value * 1.8 + 32;
            if (from == Celsius && to == Kelvin)
                return value + 273.15;
            if (from == Fahrenheit && to == Celsius)
                return (value - 32) / 1.8;
            if (from == Fahrenheit && to == Kelvin)
                return (value + 459.67) / 1.8;
            if (from == Kelvin && to == Celsius)
                return value - 273.15;
            if (from == Kelvin && to == Fahrenheit)
                return value * 1.8 - 459.67;
            return value;
        }
    } // namespace

    int32_t GetUnitCount(UnitCategory quantity)
    {
        return static_cast<int32_t>(TavoUnitDefinitionUtils::GetUnitEnumItemsByUnitCategory(quantity).size());
    }

    bool ConvertUnit(UnitCategory quantity, double value, int32_t from, int32_t to, double& result)
    {
        const int32_t count = GetUnitCount(quantity);
        if (from < 0 || from >= count || to < 0 || to >= count)
            return false;
        if (quantity == UnitCategory::Temperature)
            result = ConvertTemperature(value, TemperatureUnit(from), TemperatureUnit(to));
        else
            result = value * GetFactors(quantity)[static_cast<size_t>(from * count + to)];
        return true;
    }
} // namespace tavo
