#include "TavoModel/PipingSystem/PipingSystem.h"

#include "TavoModelInterface/TavoCategoryUniIdentities.h"

ZUND_REGISTER_CLASS(tavo::PipingSystem)

namespace tavo
{
    const MepSystemKind& PipingSystem::GetKind()
    {
        static const MepSystemKind kind{TavoCategoryUniIdentities::BICU_PIPING_SYSTEM, L"临时管道系统", {ConnectorDomain::Piping}};
        return kind;
    }

    RegenDataId PipingSystem::GetMepSystemUpdateCalculatorRdId() const
    {
        static const int s_Kind = CreateDataKind(L"MepSystemUpdateCalculator");
        return GetElementRdId(m_OwnerElement, s_Kind);
    }
} // namespace tavo
