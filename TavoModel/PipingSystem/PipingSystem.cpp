/*
 * Defines what sets a piping system apart from other MEP systems: its kind, its parameter table,
 * its parameter panel and a calculator that links it to its type. The calculator computes nothing;
 * it declares symbol data of the type and the system's type reference as inputs of a datum that
 * belongs to the system. Pipe graphics can then depend on that one datum and still follow a change
 * of these inputs.
 */
#include "TavoModel/PipingSystem/PipingSystem.h"

#include "TavoModel/MepSystem/MepSystemComponents.h"
#include "TavoModel/PipingSystem/PipingSystemType.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

ZUND_REGISTER_CLASS(tavo::PipingSystem)
ZUND_REGISTER_CLASS(tavo::PipingSystemCustomizableParameterBehavior)

using namespace zund;

namespace tavo
{
    namespace
    {
        // A change of the type's riser symbols is one of the system, on which the graphics of its pipes depend.
        class MepSystemUpdateCalculator final : public MepSystemCalculator
        {
        public:
            using MepSystemCalculator::MepSystemCalculator;
            std::wstring GetCalculatorName() const override { return L"MepSystemUpdateCalculator"; }
            void ReportInputDataIds(std::vector<RegenDataId>* ids) const override
            {
                // A system without a type, or with a type of another class, reports no inputs.
                const IMepSystem* const system = GetSystem();
                const auto* const type = system ? ObjectCast<PipingSystemType>(system->GetSystemType()) : nullptr;
                if (type)
                    ids->insert(ids->end(),
                                {type->GetSingleLineDescentSymbolRdId(), type->GetSingleLineTDescentSymbolRdId(), GetTypeRdId(system->GetElement())});
            }
            void Execute() override {}
        };
    } // namespace

    const MepSystemKind& PipingSystem::GetKind()
    {
        // Built on the first call and shared by all piping systems from then on.
        static const MepSystemKind kind{TavoCategoryUniIdentities::BICU_PIPING_SYSTEM, L"临时管道系统", {ConnectorDomain::Piping}};
        return kind;
    }

    void PipingSystem::AttachPanel(IElement& element)
    {
        // A new panel object is made for each call and handed over to the parameters of the
        // element.
        element.GetElementParameters()->SetElementParametersCustomizer(std::make_unique<PipingSystemCustomizableParameterBehavior>());
    }

    const NativeParameterTable<PipingSystem>& PipingSystem::GetParameters()
    {
        using Self = PipingSystem;
        constexpr auto Double = ParameterStorageType::Double;
        constexpr auto Process3 = ParameterProcessType::Type3;
        // The volume row has no writer, unlike the three rows above it, whose values go back
        // through the setters of PipingSystem.
        static constexpr NativeParameter<Self> rows[]{
            {GetParamDef_FixtureUnitsParameter, Double, Process3, true, ReadValue<&Self::GetFixtureUnits>, WriteValue<&Self::SetFixtureUnits>},
            {GetParamDef_FlowParameter, Double, Process3, true, ReadValue<&Self::GetFlow>, WriteValue<&Self::SetFlow>},
            {GetParamDef_StaticPressureParameter, Double, Process3, true, ReadValue<&Self::GetStaticPressure>, WriteValue<&Self::SetStaticPressure>},
            {GetParamDef_VolumeParameter, Double, ParameterProcessType::Type4, false, ReadValue<&Self::GetVolume>, nullptr},
        };
        static constexpr NativeParameterTable<Self> table(rows);
        return table;
    }

    void PipingSystem::AddCalculators(ICalculatorCollection* calculators) const
    {
        // The calculator is registered under the same id that GetMepSystemUpdateCalculatorRdId
        // gives to dependents, so the two must stay in step.
        calculators->AddCalculator(std::make_unique<MepSystemUpdateCalculator>(GetDocument(), GetMepSystemUpdateCalculatorRdId()), false);
    }

    RegenDataId PipingSystem::GetMepSystemUpdateCalculatorRdId() const
    {
        // The data kind is created once and shared by all systems; the owner element sets the ids
        // of two systems apart.
        static const int s_Kind = CreateDataKind(L"MepSystemUpdateCalculator");
        return GetElementRdId(m_OwnerElement, s_Kind);
    }
} // namespace tavo
