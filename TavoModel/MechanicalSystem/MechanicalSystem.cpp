/*
 * Supplies what the MepSystemObject base works with for duct systems: their kind, a checked way to
 * create one, the panel for an element and the parameter table. Create looks at the document and
 * then at the system type, and only then hands the input to the base to build the system. The
 * table ties each parameter to a getter of the class and, where it can be edited, to a setter.
 */
#include "TavoModel/MechanicalSystem/MechanicalSystem.h"

#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MechanicalSystem)
    ZUND_REGISTER_CLASS(MechanicalSystemCustomizableParameterBehavior)

    const MepSystemKind& MechanicalSystem::GetKind()
    {
        static const MepSystemKind kind{TavoCategoryUniIdentities::BICU_HVAC_MECHANICAL_SYSTEM, L"临时管道系统", {ConnectorDomain::Duct}};
        return kind;
    }

    IMechanicalSystem* MechanicalSystem::Create(const MepSystemInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        // An id whose element doesn't convert to a mechanical system type ends here, before
        // anything has been built.
        if (!TavoAndZundElementConverter::ToMechanicalSystemType(input.Document->GetElement(input.SystemTypeId)))
            return Warn(L"无效MepSystemTypeId");
        return MepSystemObject::Create(input);
    }

    void MechanicalSystem::AttachPanel(IElement& element)
    {
        element.GetElementParameters()->SetElementParametersCustomizer(std::make_unique<MechanicalSystemCustomizableParameterBehavior>());
    }

    const NativeParameterTable<MechanicalSystem>& MechanicalSystem::GetParameters()
    {
        using Self = MechanicalSystem;
        using enum ParameterStorageType;
        constexpr auto Process3 = ParameterProcessType::Type3;
        // The element count is derived from the id set, so its row has false and no writer; flow
        // and static pressure have true and a setter.
        static constexpr NativeParameter<Self> rows[]{
            {GetParamDef_ElementCount, Integer, Process3, false, ReadValue<&Self::GetElementCount>, nullptr},
            {GetParamDef_FlowParameter, Double, Process3, true, ReadValue<&Self::GetFlow>, WriteValue<&Self::SetFlow>},
            {GetParamDef_StaticPressureParameter, Double, Process3, true, ReadValue<&Self::GetStaticPressure>, WriteValue<&Self::SetStaticPressure>},
        };
        static constexpr NativeParameterTable<Self> table(rows);
        return table;
    }
} // namespace tavo
