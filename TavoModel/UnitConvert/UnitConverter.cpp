/*
 * Registers the converter classes with Zund and holds the parts of their behaviour that don't
 * depend on the quantity, so they are compiled once and not per template instance. They work on
 * the IUnitConverter interface alone. From a converter the path leads over its owner element to
 * the document and on to that document's converter manager, which knows the digit grouping and the
 * converters it keeps. A display string is put together from number, plus sign and unit symbol, in
 * that order.
 */
#include "TavoModel/UnitConvert/UnitConverter.h"

#include "TavoModelInterface/IUnitConverterManager.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IElement.h"

using namespace zund;

// A quantity declared with TAVO_UNIT_CONVERTER in the header has its registration here, so a new
// one needs a line in both places.
ZUND_REGISTER_CLASS(tavo::AngleUnitConverter)
ZUND_REGISTER_CLASS(tavo::AngularVelocityUnitConverter)
ZUND_REGISTER_CLASS(tavo::AreaUnitConverter)
ZUND_REGISTER_CLASS(tavo::CurrentUnitConverter)
ZUND_REGISTER_CLASS(tavo::FlowUnitConverter)
ZUND_REGISTER_CLASS(tavo::FrequencyUnitConverter)
ZUND_REGISTER_CLASS(tavo::IlluminanceUnitConverter)
ZUND_REGISTER_CLASS(tavo::LengthUnitConverter)
ZUND_REGISTER_CLASS(tavo::LuminousFluxUnitConverter)
ZUND_REGISTER_CLASS(tavo::MassFlowUnitConverter)
ZUND_REGISTER_CLASS(tavo::MassUnitConverter)
ZUND_REGISTER_CLASS(tavo::NoiseUnitConverter)
ZUND_REGISTER_CLASS(tavo::PowerConsumptionValueUnitConverter)
ZUND_REGISTER_CLASS(tavo::PowerDensityUnitConverter)
ZUND_REGISTER_CLASS(tavo::PowerUnitConverter)
ZUND_REGISTER_CLASS(tavo::PressureIntensityUnitConverter)
ZUND_REGISTER_CLASS(tavo::RatioUnitConverter)
ZUND_REGISTER_CLASS(tavo::ResistanceUnitConverter)
ZUND_REGISTER_CLASS(tavo::SpecificEnergyUnitConverter)
ZUND_REGISTER_CLASS(tavo::SpecificFrictionUnitConverter)
ZUND_REGISTER_CLASS(tavo::SpeedUnitConverter)
ZUND_REGISTER_CLASS(tavo::TemperatureUnitConverter)
ZUND_REGISTER_CLASS(tavo::VoltageUnitConverter)
ZUND_REGISTER_CLASS(tavo::VolumeUnitConverter)

namespace tavo
{
    namespace
    {
        // False, after a warning, when the document can't say how it groups digits.
        bool GetDigitGrouping(const IUnitConverter& converter, DigitGroupingType& grouping)
        {
            // Set before the first return, so that the caller's variable has a value on the
            // failing paths too.
            grouping = DigitGroupingType::None;
            // Without grouping no document is needed, so such a converter can be displayed even if
            // it has no owner element.
            if (!converter.IsUseDigitGrouping())
                return true;
            const IElement* const pOwnerElement = converter.GetOwnerElement();
            if (!pOwnerElement)
                return Warn(L"pOwnerElement为空！");
            const IDocument* const pDoc = pOwnerElement->GetDocument();
            if (!pDoc)
                return Warn(L"pDoc为空！");
            const IUnitConverterManager* const pUnitConverterManager = IUnitConverterManager::Get(pDoc);
            if (!pUnitConverterManager)
                return Warn(L"pUnitConverterManager为空！");
            grouping = pUnitConverterManager->GetDigitGroupingType();
            return true;
        }
    } // namespace

    bool IsKeptByDocument(const IUnitConverter& converter)
    {
        // A missing element, document or manager makes the next pointer null and so ends in false,
        // without a warning.
        const IElement* const element = converter.GetOwnerElement();
        const IDocument* const document = element ? element->GetDocument() : nullptr;
        const IUnitConverterManager* const manager = document ? IUnitConverterManager::Get(document) : nullptr;
        // Compares addresses, not settings: a caller's own converter may have the same owner and
        // unit type and still isn't the one in the manager's map.
        return manager && manager->GetUnitConverter(converter.GetUnitTypeUid()) == &converter;
    }

    const UnitItem& GetEmptyUnitItem()
    {
        // Static, because callers receive a reference that has to outlive the call.
        static const UnitItem item;
        return item;
    }

    std::wstring GetDisplayString(const IUnitConverter& converter, double value, bool isPlusSignOnZero)
    {
        DigitGroupingType grouping;
        if (!GetDigitGrouping(converter, grouping))
            return {};
        std::wstring text = TavoUnitUtils::GetDisplayValueString(value, converter.GetPrecision(), grouping);
        const bool isPositive = MathUtils::IsGreaterThan(value, 0.0, Constants::DOUBLE_EPS);
        // Negative values get no sign here. Zero within DOUBLE_EPS gets a plus if the caller asks
        // for it; 5 becomes +5 when the converter uses the plus sign.
        if (converter.IsUsePlusSign() && (isPositive || (isPlusSignOnZero && MathUtils::IsZero(value, Constants::DOUBLE_EPS))))
            text = L"+" + text;

        const std::vector<std::wstring>& symbols = converter.GetCurrentUnitItem().Symbols;
        // A negative index turns into a huge size_t, so the one comparison below catches both ends
        // of the range, and an empty symbol list as well.
        const auto index = static_cast<size_t>(converter.GetCurrentUnitSymbolIndex());
        if (index >= symbols.size())
            return Warn(L"m_CurrentUnitSymbolIndex范围不合理！");
        // A unit may have an empty symbol; then the trailing space is left out too. With the
        // symbol mm, the text 5 becomes 5 mm.
        return symbols[index].empty() ? text : text + L" " + symbols[index];
    }
} // namespace tavo
