// The converters of all quantities. They behave alike: each quantity brings only its class, its interface and its units.
#pragma once

#include "TavoModel/UnitConvert/UnitFactors.h"
#include "TavoModelInterface/IUnitConverter.h"
#include "TavoModelInterface/TavoUnitUtils.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Whether the converter is one of the document's. Callers can have converters of their own.
    bool IsKeptByDocument(const IUnitConverter& converter);
    // Lets GetCurrentUnitItem return a reference even when the current unit has no item.
    const UnitItem& GetEmptyUnitItem();
    // The value is in the converter's current unit.
    std::wstring GetDisplayString(const IUnitConverter& converter, double value, bool isPlusSignOnZero);

    // TConverter is the quantity's own class.
    template <class TConverter, class TInterface, class TUnit, class TCreationData>
    class UnitConverter : public zund::NdbObjectSchematic, public TInterface
    {
    public:
        using Fields = UnitConverter;
        using CreationData = TCreationData;
        using NdbSelf = UnitConverter;
        // Must stay on the line directly above the first property. The macro at the end of this
        // header hooks in at NdbFirstLine + 1, which is that property's line; a line put in
        // between would break the match.
        static constexpr int NdbFirstLine = __LINE__;
        // The element is referred to by a plain pointer and isn't owned. The current and standard
        // units below start from a default-constructed creation record, so a quantity's default
        // units are defined in one place.
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::UniIdentity, UnitTypeUid)
        ZUND_PROPERTY(double, Precision, 1.0)
        ZUND_PROPERTY_AS(TConverter::UnitTypeText, TUnit, CurrentUnit, TCreationData().CurrentUnit) // known by the quantity's own enumeration
        ZUND_PROPERTY(int32_t, CurrentUnitSymbolIndex, 0)
        ZUND_PROPERTY_AS(TConverter::UnitTypeText, TUnit, StandardUnit, TCreationData().StandardUnit)
        ZUND_PROPERTY(Bool, IsUsePlusSign, false)
        ZUND_PROPERTY(Bool, IsUseDigitGrouping, true)

    public:
        // The record's symbol and plus sign are not taken: a new converter shows the first symbol and no plus sign.
        static zund::OwnerPtr<TInterface> Create(TCreationData input)
        {
            // Refused at the start, since the owner element is the converter's way to its document
            // and to the digit grouping.
            if (!input.OwnerElement)
                return zund::Warn(L"OwnerElement为空！");
            // The manager finds converters by this id, so one without a valid id could not be
            // looked up.
            if (!input.UnitTypeUid.IsValid())
                return zund::Warn(L"UnitTypeUid无效！");
            // Makes the quantity's own class, not this template's, so the object has the type that
            // is registered and persisted.
            auto converter = std::make_unique<TConverter>();
            converter->SetOwnerElement(input.OwnerElement);
            // Written to the field directly: the overrides below offer a getter for the unit type
            // but no setter. The standard unit is treated in the same way.
            zund::AssignField(converter.get(), converter->m_UnitTypeUid, input.UnitTypeUid);
            // Goes through the check in the setter. A precision of 0 is refused there with a
            // warning, and the converter is still created, with its default of 1.0.
            converter->SetPrecision(input.Precision);
            converter->SetCurrentUnit(input.CurrentUnit);
            zund::AssignField(converter.get(), converter->m_StandardUnit, input.StandardUnit);
            converter->SetIsUseDigitGrouping(input.IsUseDigitGrouping);
            return converter;
        }

        // Changing a caller's own converter changes nothing of the document, though it knows the same element.
        zund::NdbObject* GetTopOwnerObject() const override { return IsKeptByDocument(*this) ? zund::NdbObjectSchematic::GetTopOwnerObject() : nullptr; }

        // A plain assignment, where the other setters use AssignField. The comma expression makes
        // the result true for a null element as well.
        bool SetOwnerElement(zund::IElement* element) override { return m_OwnerElement = element, true; }
        zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        zund::UniIdentity GetUnitTypeUid() const override { return m_UnitTypeUid; }

        double GetPrecision() const override { return m_Precision; }
        bool SetPrecision(double precision) override
        {
            // Written as a negated comparison so that NaN is refused too: NaN > 0 is false, but so
            // is NaN <= 0, which would let it pass.
            if (!(precision > 0))
                return zund::Warn(L"精度必须大于0！");
            return zund::AssignField(this, m_Precision, precision);
        }

        TUnit GetCurrentUnit() const override { return m_CurrentUnit; }
        TUnit GetStandardUnit() const override { return m_StandardUnit; }
        bool SetCurrentUnit(TUnit unit) override
        {
            // The symbol index counts within the symbols of one unit, so it can't survive a change
            // of unit. Index 2 from a unit with three symbols would lie outside the list of a unit
            // with one, and GetDisplayString would give no text. The returned value is that of the
            // index assignment.
            zund::AssignField(this, m_CurrentUnit, unit);
            return SetCurrentUnitSymbolIndex(0);
        }
        // The enumeration value doubles as the position in GetUnitEnumItems, so enumerators and
        // items have to stay in the same order.
        int32_t GetCurrentUnitIndex() const override { return static_cast<int32_t>(m_CurrentUnit); }
        bool SetCurrentUnitByIndex(int32_t index) override
        {
            // Checked before the cast, as a cast would accept a number without an enumerator. With
            // five units, 0 to 4 pass, while -1 and 5 are refused.
            if (index < 0 || index >= GetUnitCount(TConverter::Quantity))
                return zund::Warn(L"index范围不合理！");
            return SetCurrentUnit(static_cast<TUnit>(index));
        }
        int32_t GetCurrentUnitSymbolIndex() const override { return m_CurrentUnitSymbolIndex; }
        // Takes the index as it is. The range is checked on use, in GetDisplayString, against the
        // symbols of the unit current at that time.
        bool SetCurrentUnitSymbolIndex(int32_t index) override { return zund::AssignField(this, m_CurrentUnitSymbolIndex, index); }

        // The list is found by the quantity alone, so converters of the same quantity work with
        // the same units whatever their settings.
        const std::vector<UnitItem>& GetUnitEnumItems() const override { return TavoUnitDefinitionUtils::GetUnitEnumItemsByUnitCategory(TConverter::Quantity); }
        const UnitItem& GetCurrentUnitItem() const override
        {
            // The unsigned cast lets a single comparison reject negative values along with those
            // past the end.
            const auto index = static_cast<size_t>(m_CurrentUnit);
            if (index < GetUnitEnumItems().size())
                return GetUnitEnumItems()[index];
            zund::Warn(L"当前单位项不存在！");
            // The function returns a reference and so needs an object to refer to even in the
            // failing case; callers don't have to test for null.
            return GetEmptyUnitItem();
        }

        bool IsUseDigitGrouping() const override { return m_IsUseDigitGrouping; }
        bool SetIsUseDigitGrouping(bool value) override { return zund::AssignField(this, m_IsUseDigitGrouping, value); }
        bool IsUsePlusSign() const override { return m_IsUsePlusSign; }
        bool SetIsUsePlusSign(bool value) override { return zund::AssignField(this, m_IsUsePlusSign, value); }

        // The unit is a position in the quantity's enumeration, as GetCurrentUnitIndex gives it.
        // False means that the conversion was refused, so test it before using the result.
        bool ConvertCustomToStandardUnit(double value, int32_t unit, double& result) const override
        {
            return Convert(value, unit, static_cast<int32_t>(m_StandardUnit), result);
        }
        bool ConvertStandardToCustomUnit(double value, int32_t unit, double& result) const override
        {
            return Convert(value, static_cast<int32_t>(m_StandardUnit), unit, result);
        }
        // In the current unit; -1 stands for the standard unit.
        double GetUnitConvertResult(double value, int32_t unit) const
        {
            // Starts at 0, so the function returns a defined number even if a refused conversion
            // leaves it untouched. Failure shows as a warning and not in the return value.
            double result = 0;
            // -1 is replaced before the conversion; other numbers go on to Convert as they are and
            // are judged there.
            Convert(value, unit == -1 ? static_cast<int32_t>(m_StandardUnit) : unit, GetCurrentUnitIndex(), result);
            return result;
        }

        std::wstring GetDisplayStringByValue(double value, int32_t unit, bool isPlusSignOnZero) const override
        {
            // Converts first and formats second, because GetDisplayString applies precision and
            // symbol to a number already in the current unit. With standard unit 4, current unit 1
            // and unit -1, the value is converted from 4 to 1 and then formatted.
            return GetDisplayString(*this, GetUnitConvertResult(value, unit), isPlusSignOnZero);
        }
        bool ParseDisplayStringToStandard(std::wstring text, double& value) const override
        {
            // Stays -1 when the text names no unit, which the last line of this function relies
            // on.
            int unit = -1;
            double number = 0;
            if (!TavoUnitUtils::ParseDisplayString(text, GetUnitEnumItems(), unit, number))
                return false;
            // A number without a unit is read in the current unit, as the user sees it. Here -1
            // thus means the current unit, unlike in GetUnitConvertResult, where it means the
            // standard one. With current unit 1 and standard unit 4, a bare 5 is converted from 1
            // to 4.
            return ConvertCustomToStandardUnit(number, unit == -1 ? GetCurrentUnitIndex() : unit, value);
        }

    private:
        static bool Convert(double value, int32_t from, int32_t to, double& result)
        {
            // Warn runs only if ConvertUnit returns false, and its own false then becomes the
            // result. Both directions and the display pass through here, so a bad unit is reported
            // in one place.
            return ConvertUnit(TConverter::Quantity, value, from, to, result) || zund::Warn(L"单位枚举值范围不合理！");
        }
    };

// Name is pasted into several identifiers that must exist: Angle gives the class
// AngleUnitConverter and needs IAngleUnitConverter, tavo::AngleUnit,
// AngleUnitConverterCreationData and UnitCategory::Angle. The class passes itself to the template,
// which reads Quantity and UnitTypeText back from it. AddNdbPropertyAt adds the fields declared in
// the template to the schema of the quantity's class, since the properties are not declared in
// that class itself.
#define TAVO_UNIT_CONVERTER(Name, Uid)                                                                                                                         \
    class Name##UnitConverter final : public UnitConverter<Name##UnitConverter, I##Name##UnitConverter, tavo::Name##Unit, Name##UnitConverterCreationData>     \
    {                                                                                                                                                          \
        ZUND_PERSISTED(tavo::Name##UnitConverter, zund::NdbObjectSchematic, Uid, I##Name##UnitConverter)                                                       \
    public:                                                                                                                                                    \
        static constexpr UnitCategory Quantity = UnitCategory::Name;                                                                                           \
        static constexpr const wchar_t* UnitTypeText = L"" #Name "Unit";                                                                                       \
        template <int = 0>                                                                                                                                     \
        static void AddNdbPropertyAt(zund::AtLine<NdbFirstLine + 1>, zund::NdbClassSchema* schema)                                                             \
        {                                                                                                                                                      \
            zund::AddNdbProperties<Fields>(schema);                                                                                                            \
        }                                                                                                                                                      \
    };
    // The Uid goes into ZUND_PERSISTED together with the class name, so treat both as part of the
    // stored form and don't reuse a Uid for another quantity.
    TAVO_UNIT_CONVERTER(Angle, "54E233CB - B4EB - 4EE8 - 9631 - 6B05047C0E5D")
    TAVO_UNIT_CONVERTER(AngularVelocity, "859D4583 - 2AB2 - 498A - 8E87 - 60CC53DD642C")
    TAVO_UNIT_CONVERTER(Area, "19B81F96 - 2641 - 41CF - 95F1 - 98017A3929B7")
    TAVO_UNIT_CONVERTER(Current, "E7350599 - E1F1 - 4A95 - 8B58 - 8C45F106D974")
    TAVO_UNIT_CONVERTER(Flow, "2E7E9670 - A106 - 4C9B - 9552 - E7A9CB0F6FA7")
    TAVO_UNIT_CONVERTER(Frequency, "CA3C2F59 - 99EE - 41BC - A61E - 96A78F74F40F")
    TAVO_UNIT_CONVERTER(Illuminance, "C03C2F04 - 299E - 45BD - 8725 - BF8930B72FDB")
    TAVO_UNIT_CONVERTER(Length, "B4061A5B - E6E9 - 4B1E - 8A29 - F9FE613FBB54")
    TAVO_UNIT_CONVERTER(LuminousFlux, "14B76CA0 - 3D59 - 47AB - BE18 - CC0E51742179")
    TAVO_UNIT_CONVERTER(MassFlow, "98E9382C - C980 - 410A - 90EF - 1557623044C2")
    TAVO_UNIT_CONVERTER(Mass, "663E83DF - C77A - 459B - B3CC - BEEFDCA7DB93")
    TAVO_UNIT_CONVERTER(Noise, "1E47C313 - BDE2 - 42E0 - 80D5 - BB4084055ECF")
    TAVO_UNIT_CONVERTER(PowerConsumptionValue, "B9B5578A - 7874 - 4476 - 934E - 90CA0D47DBCB")
    TAVO_UNIT_CONVERTER(PowerDensity, "8889A3A6 - 2892 - 4026 - A648 - 41BD0A7E50B3")
    TAVO_UNIT_CONVERTER(Power, "E510D347 - EEDA - 422C - 8EBF - 42A9F25547E0")
    TAVO_UNIT_CONVERTER(PressureIntensity, "44EB9DBD - 86F6 - 4D6B - A495 - 0B928C78EA1B")
    TAVO_UNIT_CONVERTER(Ratio, "909E24F7 - 27F5 - 42E2 - AEE8 - 5264C259F89A")
    TAVO_UNIT_CONVERTER(Resistance, "CC0A90D4 - C92D - 49AA - 8F94 - 27E75BF52D57")
    TAVO_UNIT_CONVERTER(SpecificEnergy, "7864201B - 9D4F - 4E58 - 86E2 - 8EF60285E787")
    TAVO_UNIT_CONVERTER(SpecificFriction, "54480F6F - 8BC7 - 46E8 - BFB9 - CF2864C8A452")
    TAVO_UNIT_CONVERTER(Speed, "431B6FDB - 4856 - 4638 - 92C0 - C27806376877")
    TAVO_UNIT_CONVERTER(Temperature, "6F17F3F0 - 83B7 - 4BD2 - 8EB0 - 55BE6EB330BC")
    TAVO_UNIT_CONVERTER(Voltage, "1A1595FC - 3F9E - 43CC - 85BD - B0B245A920B3")
    TAVO_UNIT_CONVERTER(Volume, "3EA41F9B - FF4B - 429A - AD98 - 9AEA6F08B531")
#undef TAVO_UNIT_CONVERTER
} // namespace tavo
