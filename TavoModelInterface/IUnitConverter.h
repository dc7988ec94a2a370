// Shows the stored values of one unit type in the unit that the user chose, and reads what the user types.
#pragma once

#include "TavoModelInterface/Units.h"
#include "ZundDatabase/NdbObject.h"

namespace tavo
{
    // Works between the standard unit, in which parsing gives its result, the current unit, in
    // which text is shown, and units named by an index. Code that knows the quantity can use the
    // typed interfaces made by the macro below instead of indices.
    class IUnitConverter : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IUnitConverter, zund::IDbObject)

        virtual bool SetOwnerElement(zund::IElement* element) = 0;
        virtual zund::IElement* GetOwnerElement() const = 0;
        // The key by which IUnitConverterManager finds a converter. It has no setter here, since a
        // different unit type calls for a different converter.
        virtual zund::UniIdentity GetUnitTypeUid() const = 0;
        virtual double GetPrecision() const = 0;
        virtual bool SetPrecision(double precision) = 0;
        virtual int32_t GetCurrentUnitIndex() const = 0;
        // Chooses the unit by number, for code that holds a converter without knowing its
        // quantity; SetCurrentUnit in the derived interfaces does it with the quantity's own
        // enumeration.
        virtual bool SetCurrentUnitByIndex(int32_t index) = 0;
        // Comes by reference, so ask again after changing the unit rather than keeping it.
        virtual const UnitItem& GetCurrentUnitItem() const = 0;
        // The symbol is a choice of its own beside the unit, with a separate index that starts at
        // 0 in the creation data.
        virtual bool SetCurrentUnitSymbolIndex(int32_t index) = 0;
        virtual int32_t GetCurrentUnitSymbolIndex() const = 0;
        // The value is in the given unit, -1 for the standard unit; the text is in the current one.
        virtual std::wstring GetDisplayStringByValue(double value, int32_t unit, bool isPlusSignOnZero) const = 0;
        // The result tells whether the text could be read, so check it before using the value.
        // With metres as the standard unit and millimetres as the current one, "1500" gives 1.5.
        virtual bool ParseDisplayStringToStandard(std::wstring text, double& value) const = 0;
        virtual bool IsUseDigitGrouping() const = 0;
        virtual bool SetIsUseDigitGrouping(bool value) = 0;
        virtual bool IsUsePlusSign() const = 0;
        virtual bool SetIsUsePlusSign(bool value) = 0;
        virtual const std::vector<UnitItem>& GetUnitEnumItems() const = 0;
        // With metres as the standard unit and the index of millimetres, 2500 gives 2.5. The
        // number comes back through the reference, and the returned bool says whether it can be
        // used.
        virtual bool ConvertCustomToStandardUnit(double value, int32_t unit, double& result) const = 0;
        // The way back: 2.5 with the same index gives 2500.
        virtual bool ConvertStandardToCustomUnit(double value, int32_t unit, double& result) const = 0;
    };

    // For each quantity its converter's interface, ILengthUnitConverter, and what one is made from, LengthUnitConverterCreationData.
#define TAVO_QUANTITY_CONVERTER(Quantity, FirstUnit)                                                                                                           \
    class I##Quantity##UnitConverter : public IUnitConverter                                                                                                   \
    {                                                                                                                                                          \
        ZUND_OBJECT(tavo::I##Quantity##UnitConverter, IUnitConverter)                                                                                          \
        virtual tavo::Quantity##Unit GetCurrentUnit() const = 0;                                                                                               \
        virtual bool SetCurrentUnit(tavo::Quantity##Unit unit) = 0;                                                                                            \
        virtual tavo::Quantity##Unit GetStandardUnit() const = 0;                                                                                              \
    };                                                                                                                                                         \
    struct Quantity##UnitConverterCreationData                                                                                                                 \
    {                                                                                                                                                          \
        zund::IElement* OwnerElement = nullptr;                                                                                                                \
        zund::UniIdentity UnitTypeUid;                                                                                                                         \
        double Precision = 1.0;                                                                                                                                \
        tavo::Quantity##Unit CurrentUnit{FirstUnit};                                                                                                           \
        int32_t CurrentUnitSymbolIndex = 0;                                                                                                                    \
        tavo::Quantity##Unit StandardUnit{FirstUnit};                                                                                                          \
        bool IsUsePlusSign = false;                                                                                                                            \
        bool IsUseDigitGrouping = false;                                                                                                                       \
    };
    // Expands the macro for each entry of the list, with the quantity's name and its first unit.
    // An entry Length needs an enumeration LengthUnit to be declared already, because the name is
    // pasted together. In the creation data the current and the standard unit both start as that
    // first unit, so values show unconverted until one of them is set otherwise. The owner starts
    // as null and the unit type is left to whoever fills the data in. A new quantity belongs in
    // the list, not here.
    TAVO_QUANTITIES(TAVO_QUANTITY_CONVERTER)
#undef TAVO_QUANTITY_CONVERTER
} // namespace tavo
