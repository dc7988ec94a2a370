/*
 * Stores what the piping systems of one type have in common: classification, flow conversion mode,
 * graphics style, system code and four single-line riser symbols. The flow conversion mode is
 * simply assigned, whereas the setter of a riser symbol also marks a datum on the type's element,
 * so that what depends on the symbol can be brought up to date. The parameter table uses the same
 * getters and setters, so a change made through a parameter takes the same path as a direct call.
 */
#pragma once

#include "TavoModel/MepSystem/MepSystemTypeObject.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

namespace tavo
{
    class PipingSystemType final : public MepSystemTypeObject<PipingSystemType, IPipingSystemType>
    {
        // The base template needs this to reach the private members of the class.
        friend MepSystemTypeObject;
        ZUND_PERSISTED(tavo::PipingSystemType, zund::NdbObjectSchematic, "5FEF6C1B - 82B6 - 4101 - 8E6E - 907A889D2D32", IPipingSystemType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(MEPSystemClassification, SystemClassification, MEPSystemClassification::None)
        ZUND_PROPERTY(FlowConversionMode, FlowConversionMode, FlowConversionMode::Default)
        ZUND_PROPERTY(zund::UniIdentity, ProjectSettingRecordId)
        ZUND_PROPERTY(ElementId, GraphicsStyleId)
        ZUND_PROPERTY(std::wstring, SystemCode)
        ZUND_PROPERTY(AscendDescentSymbol, SingleLineDescentSymbol, AscendDescentSymbol::CircleWithThreeQuarterBend)
        ZUND_PROPERTY(AscendDescentSymbol, SingleLineAscendSymbol, AscendDescentSymbol::Circle)
        ZUND_PROPERTY(AscendDescentTSymbol, SingleLineTDescentSymbol, AscendDescentTSymbol::TWithSemicircle)
        ZUND_PROPERTY(AscendDescentTSymbol, SingleLineTAscendSymbol, AscendDescentTSymbol::Circle)

    public:
        // The same category identity that PipingSystem::GetKind uses for the systems, so a change
        // here has to be matched there.
        static constexpr zund::UniIdentity s_Category = TavoCategoryUniIdentities::BICU_PIPING_SYSTEM;
        static constexpr MEPSystemClassificationType s_ClassificationType = MEPSystemClassificationType::Piping;
        // The table has rows for the classification, the flow conversion mode and the four riser
        // symbols, but none for the graphics style or the system code.
        static const NativeParameterTable<PipingSystemType>& GetParameters();

        tavo::FlowConversionMode GetFlowConversionMode() const override { return m_FlowConversionMode; }
        // Marks no datum, unlike the setters of the riser symbols below.
        bool SetFlowConversionMode(tavo::FlowConversionMode mode) override { return zund::AssignField(this, m_FlowConversionMode, mode); }

        // Each riser symbol has a datum of its own, which the graphics of pipes depend on.
#define TAVO_RISER_SYMBOL(Type, Name)                                                                                                                          \
    Type Get##Name() const override                                                                                                                            \
    {                                                                                                                                                          \
        return m_##Name;                                                                                                                                       \
    }                                                                                                                                                          \
    bool Set##Name(Type symbol) override                                                                                                                       \
    {                                                                                                                                                          \
        MarkElementRdId(m_OwnerElement, Get##Name##RdId());                                                                                                    \
        return zund::AssignField(this, m_##Name, symbol);                                                                                                      \
    }                                                                                                                                                          \
    RegenDataId Get##Name##RdId() const                                                                                                                        \
    {                                                                                                                                                          \
        static const int s_Kind = CreateDataKind(L"" #Name);                                                                                                   \
        return GetElementRdId(m_OwnerElement, s_Kind);                                                                                                         \
    }
        // Each use of the macro writes a getter, a setter and a function for the datum's id. In
        // this first one the name is turned into the wide string SingleLineDescentSymbol, under
        // which the data kind is created. The kind is a static inside the function, so it is
        // created once for all types, while the owner element sets the ids of two types apart. The
        // setter marks the datum before it assigns, and does so even when the new symbol equals
        // the old one.
        TAVO_RISER_SYMBOL(AscendDescentSymbol, SingleLineDescentSymbol)
        TAVO_RISER_SYMBOL(AscendDescentSymbol, SingleLineAscendSymbol)
        TAVO_RISER_SYMBOL(AscendDescentTSymbol, SingleLineTDescentSymbol)
        TAVO_RISER_SYMBOL(AscendDescentTSymbol, SingleLineTAscendSymbol)
#undef TAVO_RISER_SYMBOL
    };
} // namespace tavo
