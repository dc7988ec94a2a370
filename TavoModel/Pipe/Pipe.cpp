/*
 * Creates pipe elements and tells the graphics side what a pipe's shape depends on. Create works
 * out the sloped end point, has the shared curve code make the element, hangs the pipe's own
 * components on it and sets the section size last. The other methods serve regeneration: they
 * report the data that the graphics follow, make the key of the shape and add the riser symbol
 * through PipeRiserSymbol.
 */
#include "TavoModel/Pipe/Pipe.h"

#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModel/Pipe/PipeComponents.h"
#include "TavoModel/Pipe/PipeGRepHolderKey.h"
#include "TavoModel/Pipe/PipeRiserSymbol.h"
#include "TavoModel/PipingSystem/PipingSystem.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(Pipe)

    namespace
    {
        // Stored version 2 adds SerialNumber and version 3 CurveSimplifyEnum; the strings must
        // match the property names in the class.
        const AddedFields s_Version2(Pipe::GetClassId(), 2, {L"SerialNumber"});
        const AddedFields s_Version3(Pipe::GetClassId(), 3, {L"CurveSimplifyEnum"});

        // Gives the end point with its height replaced by start height plus plan length times
        // slope in percent. From (0, 0, 0) to (3000, 4000, 50) at slope 2 the plan length is 5000,
        // so the end height becomes 100.
        Vector3d ApplySlope(const PipeInput& input)
        {
            const Vector3d run = input.EndPoint - input.StartPoint;
            const double length = std::hypot(run.GetX(), run.GetY());
            // A vertical run has no plan length for a slope to act on, so its end point stays as
            // given.
            if (!input.UseSlope || MathUtils::IsZero(input.Slope, Constants::DOUBLE_EPS) || MathUtils::IsZero(length, Constants::DOUBLE_EPS))
                return input.EndPoint;
            return {input.EndPoint.GetX(), input.EndPoint.GetY(), input.StartPoint.GetZ() + length * input.Slope / 100};
        }
    } // namespace

    Pipe* Pipe::Create(const PipeInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        PipeInput sloped = input;
        sloped.EndPoint = ApplySlope(input);
        Pipe* const pipe = MepCurveObjectUtils::CreateElement<Pipe>(sloped, IPipe::GetImplementationUid());
        if (!pipe)
            return Warn(L"创建pPipe失败");
        // The components come after the element because several of them take it in their
        // constructors.
        IElement* const element = pipe->GetOwnerElement();
        element->SetElementViewSpecificShapeComponent(std::make_unique<PipeViewSpecificShapeComponent>());
        element->SetElementCopyStrategyComponent(std::make_unique<PipeCopyStrategyComponent>(element));
        element->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<PipeParametersCustomizer>(element));
        element->GetElementParameters()->SetParameterGroupOverride(std::make_unique<PipeParameterGroupBehavior>());
        AddCalculatedParameters(element);
        pipe->SetSectionSize(input); // a size that can't be found leaves the pipe its own
        return pipe;
    }

    void Pipe::AddCalculatedParameters(IElement* element)
    {
        MepCurveObjectUtils::AddCalculatedParameters(element,
                                                     {GetParamDef_FlowParameter(), GetParamDef_FlowVelocityParameter(), GetParamDef_PressureLossParameter(),
                                                      GetParamDef_SpecificFrictionParameter(), GetParamDef_RoughnessParameter(),
                                                      GetParamDef_FrictionFactorParameter(), GetParamDef_ReynoldsNumberParameter()});
    }

    void Pipe::ReportGraphicsInputs(std::vector<RegenDataId>* ids) const
    {
        // The system's id is added only when the pipe's system id leads to a PipingSystem; the
        // slope's is added regardless.
        ids->push_back(GetSlopeRdId());
        if (const auto* const system = ObjectCast<PipingSystem>(MepSystemUtils::GetPipingSystem(GetDocument(), m_MepSystemId)))
            ids->push_back(system->GetMepSystemUpdateCalculatorRdId());
    }

    OwnerPtr<IGraphicsElementShapeHolderKey> Pipe::CreateHolderKey() const
    {
        return std::make_unique<PipeGRepHolderKey>(m_Diameter, GetLength(), m_CurveSimplifyEnum);
    }

    bool Pipe::AddRiserSymbol(IGraphicsElementShape& shape, GRepNodeIdManager& ids, const IModelView& view) const
    {
        MepCurveGeometryUtils::AddRoundRiserSymbol(*this, shape, ids, view, [&](const Coordinate3d&, const Vector3d& centre, double diameter) {
            return PipeRiserSymbol::CreatePipeVerticalGNodeGroup(&ids, &view, this, centre, diameter);
        });
        // True even when no symbol could be made, since the result of the drawing isn't looked at.
        return true;
    }
} // namespace tavo
