#include "TavoModel/Pipe/Pipe.h"

#include "TavoModel/MepCurve/MepCurveObjectUtils.h"
#include "TavoModel/MepCurve/MepCurveRegenGRepUtils.h"
#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/Pipe/PipeComponents.h"
#include "TavoModel/Pipe/PipeGRepHolderKey.h"
#include "TavoModel/PipingSystem/PipingSystem.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(Pipe)

    namespace
    {
        void NDBUpgradePipeToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"SerialNumber"));
        }
        void NDBUpgradePipeToVersion3(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"CurveSimplifyEnum"));
        }
        const NdbClassSchemaVersion s_Version2(Pipe::GetClassId(), 2, NDBUpgradePipeToVersion2);
        const NdbClassSchemaVersion s_Version3(Pipe::GetClassId(), 3, NDBUpgradePipeToVersion3);

        IGenericElement* CreateElement(const PipeInput& input)
        {
            IGenericElement* const element =
                IGenericElement::Create(input.Document, std::make_unique<Pipe>(), Pipe::GetClassId().GetGuid(), input.CreationOption);
            if (!element)
                return Warn(L"创建IGenericElement失败");
            CreationGuard guard(element);
            element->GetBasicInformation()->SetTypeId(input.TypeId);
            if (!MepCurveObjectUtils::SetUpElement(element, input.StatusFlag, input.CategoryUid, IPipe::GetImplementationUid()))
                return nullptr;
            element->SetElementViewSpecificShapeComponent(std::make_unique<PipeViewSpecificShapeComponent>());
            element->SetElementCopyStrategyComponent(std::make_unique<PipeCopyStrategyComponent>(element));
            element->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<PipeParametersCustomizer>(element));
            element->GetElementParameters()->SetParameterGroupOverride(std::make_unique<PipeParameterGroupBehavior>());
            MepCurveObjectUtils::AddCalculatedParameters(element,
                                                         {GetParamDef_FlowParameter(), GetParamDef_FlowVelocityParameter(), GetParamDef_PressureLossParameter(),
                                                          GetParamDef_SpecificFrictionParameter(), GetParamDef_RoughnessParameter(),
                                                          GetParamDef_FrictionFactorParameter(), GetParamDef_ReynoldsNumberParameter()});
            guard.Complete();
            return element;
        }

        Vector3d ApplySlope(const PipeInput& input)
        {
            const Vector3d run = input.EndPoint - input.StartPoint;
            const double length = std::hypot(run.GetX(), run.GetY());
            if (!input.UseSlope || MathUtils::IsZero(input.Slope, Constants::DOUBLE_EPS) || MathUtils::IsZero(length, Constants::DOUBLE_EPS))
                return input.EndPoint;
            return {input.EndPoint.GetX(), input.EndPoint.GetY(), input.StartPoint.GetZ() + length * input.Slope / 100};
        }
    } // namespace

    Pipe* Pipe::Create(const PipeInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        IGenericElement* const element = CreateElement(input);
        if (!element)
            return Warn(L"创建pPipe失败");
        CreationGuard guard(element);
        auto* const pipe = ObjectCast<Pipe>(element->GetExternalObject());
        pipe->SetBuildingStoreyId(input.LevelId);
        if (!MepElementPositionUtils::CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(
                element, input.LevelId, {input.StartPoint, ApplySlope(input)}, input.PlacementFlag, input.PlacementValue))
            return Warn(L"PositionBehavior创建失败");
        pipe->SetSectionSize(input); // a size that can't be found leaves the pipe its own
        MepCurveObjectUtils::AddEndConnectors(pipe->GetConnectorManager());
        guard.Complete();
        return pipe;
    }

    bool Pipe::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"无效pOwnerElement");
        m_OwnerElement = element;
        if (m_ConnectorManager)
            m_ConnectorManager->SetOwnerElement(element);
        return true;
    }

    void Pipe::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        IPipe::UpdateForWeakParentDeletion(deletedIds);
        if (deletedIds.contains(m_MepSystemId))
        {
            SetMepSystemId(ElementId());
            MepSystemMembers::ResetStyle(m_OwnerElement);
        }
        if (deletedIds.contains(m_PipeInsulationId))
            SetPipeInsulationId(ElementId());
        if (deletedIds.contains(m_BuildingStoreyId))
            SetBuildingStoreyId(ElementId());
    }

    void Pipe::ReportParents(IElementParentReporter& reporter) const
    {
        IPipe::ReportParents(reporter);
        for (const ElementId& id : {m_MepSystemId, m_PipeInsulationId, m_BuildingStoreyId})
            if (id.IsValid())
                reporter.ReportWeak(id);
    }

    bool Pipe::SetConnectorManager(OwnerPtr<IConnectorManager> manager)
    {
        if (!manager)
            return Warn(L"opConnectorManager指针为空");
        MepCurveObjectUtils::DisconnectAll(m_ConnectorManager.get());
        if (m_OwnerElement)
            manager->SetOwnerElement(m_OwnerElement);
        return AssignField(this, m_ConnectorManager, std::move(manager));
    }

    IConnector* Pipe::AddCurveConnector(const Vector3d& point)
    {
        return MepCurveObjectUtils::AddCurveConnector(this, point);
    }

    bool Pipe::RemoveCurveConnector(int32_t connectorId)
    {
        return MepCurveObjectUtils::RemoveCurveConnector(GetConnectorManager(), connectorId);
    }

    bool Pipe::SetMepSystemId(const ElementId& id)
    {
        AssignField(this, m_MepSystemId, id);
        MarkMepSystemChangeRdId();
        return true;
    }

#define TAVO_PIPE_DATUM(Name)                                                                                                                                  \
    RegenDataId Pipe::Get##Name##RdId() const                                                                                                                  \
    {                                                                                                                                                          \
        static const int dataKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"" #Name, L"Pipe");                                                          \
        return GetElementRdId(m_OwnerElement, dataKind);                                                                                                       \
    }
#define TAVO_PIPE_MARK(Name)                                                                                                                                   \
    void Pipe::Mark##Name##RdId()                                                                                                                              \
    {                                                                                                                                                          \
        MarkElementRdId(m_OwnerElement, Get##Name##RdId());                                                                                                    \
    }
    TAVO_PIPE_DATUM(IndependentParameterUpdate)
    TAVO_PIPE_MARK(IndependentParameterUpdate)
    TAVO_PIPE_DATUM(SectionSize)
    TAVO_PIPE_MARK(SectionSize)
    TAVO_PIPE_DATUM(Slope)
    TAVO_PIPE_MARK(Slope)
    TAVO_PIPE_DATUM(MepSystemChange)
    TAVO_PIPE_MARK(MepSystemChange)
    TAVO_PIPE_DATUM(Position)
    TAVO_PIPE_DATUM(ReferencePlane)
    TAVO_PIPE_DATUM(CurveConnectorPosition)
#undef TAVO_PIPE_MARK
#undef TAVO_PIPE_DATUM

    bool Pipe::RegenGRep()
    {
        return MepCurveRegenGRepUtils::RegenModelGRep(*this, std::make_unique<PipeGRepHolderKey>(GetDiameter(), GetLength(), GetCurveSimplifyEnum()),
                                                      TavoCategoryUniIdentities::BICU_PIPE_CURVE,
                                                      [this](IGraphicsElementShape& shape, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points) {
                                                          return MepCurveRegenGRepUtils::AddRoundCurve(*this, GetDiameter(), shape, ids, points);
                                                      });
    }

    void Pipe::ReportGraphicsInputs(std::vector<RegenDataId>* ids) const
    {
        ids->push_back(GetSlopeRdId());
        if (const auto* const system = ObjectCast<PipingSystem>(MepSystemUtils::GetPipingSystem(GetDocument(), m_MepSystemId)))
            ids->push_back(system->GetMepSystemUpdateCalculatorRdId());
    }
} // namespace tavo
