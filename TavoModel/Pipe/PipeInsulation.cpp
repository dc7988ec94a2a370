/*
 * Creates the insulation around a pipe and draws it as a cylinder. Create finds the pipe, lets the
 * shared CreateAround build the element with the components listed here, and then records the new
 * id on the pipe, so that each of the two knows the other. Size text and graphics are both worked
 * out from the host pipe when asked for, and neither comes about without one.
 */
#include "TavoModel/Pipe/PipeInsulation.h"

#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundFoundation/Text.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeInsulation)
    ZUND_REGISTER_CLASS(PipeInsulationCopyStrategyComponent)
    ZUND_REGISTER_CLASS(PipeInsulationParametersCustomizer)
    ZUND_REGISTER_CLASS(PipeInsulationRegenerationComponent)

    namespace
    {
        const AddedFields s_Version2(PipeInsulation::GetClassId(), 2, {L"CurveSimplifyEnum"});

        // Tells CreateAround which component classes a pipe's insulation gets; the template finds
        // them by these alias names.
        struct Components
        {
            using Regeneration = PipeInsulationRegenerationComponent;
            using Customizer = PipeInsulationParametersCustomizer;
            using CopyStrategy = PipeInsulationCopyStrategyComponent;
        };
    } // namespace

    PipeInsulation* PipeInsulation::Create(const PipeInsulationInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        IPipe* const pPipe = TavoAndZundElementConverter::ToPipe(input.Document->GetElement(input.PipeId));
        if (!pPipe)
            return Warn(L"pPipe为空");
        // The pipe's present insulation id goes along, so the shared code can take account of
        // insulation that is already there.
        PipeInsulation* const pPipeInsulation = CreateAround<Components>(pPipe, pPipe->GetPipeInsulationId(), input);
        if (!pPipeInsulation)
            return Warn(L"创建pPipeInsulation失败");
        // Only reached with a finished insulation, so a failed creation leaves the pipe's id as it
        // was.
        pPipe->SetPipeInsulationId(pPipeInsulation->GetElementId());
        return pPipeInsulation;
    }

    std::wstring PipeInsulation::GetInsulationSize() const
    {
        const IPipe* const pHostPipe = GetHost();
        // Diameter plus the thickness on both sides: 100 with a thickness of 20 gives "140 mm".
        // Without a host the text is empty.
        return pHostPipe ? StringUtil::ToWString(pHostPipe->GetDiameter() + 2 * GetThickness(), 0) + L" mm" : std::wstring();
    }

    bool PipeInsulation::RegenGRep()
    {
        const IPipe* const pHostPipe = GetHost();
        if (!pHostPipe)
            return false;
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        // The radius takes the thickness once: 100 / 2 + 20 = 70, which agrees with the size text.
        shape->AddChild(
            TavoGraphicsNodeUtils::CreateCylinder(pHostPipe->GetStartPoint(), pHostPipe->GetEndPoint(), pHostPipe->GetDiameter() / 2 + GetThickness()));
        return InsulationUtils::SetGraphics(m_OwnerElement, std::move(shape), TavoCategoryUniIdentities::BICU_PIPE_INSULATION);
    }
} // namespace tavo
