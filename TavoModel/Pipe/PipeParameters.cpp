#include <cmath>

#include "TavoModel/MepElement/MepComponentUtils.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModel/Pipe/Pipe.h"
#include "TavoModel/Pipe/PipeComponents.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoCommonData/MEPDefinitions.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeCopyStrategyComponent)
    ZUND_REGISTER_CLASS(PipeParameterGroupBehavior)
    ZUND_REGISTER_CLASS(PipeParametersCustomizer)

    namespace
    {
        using Value = OwnerPtr<IParameter>;
        using enum ParameterStorageType;
        constexpr auto Process3 = ParameterProcessType::Type3;
        constexpr auto Process4 = ParameterProcessType::Type4;

        template <double (Pipe::*Get)() const>
        bool ReadNumber(const Pipe& pipe, Value& value)
        {
            return value->SetValueAsDouble((pipe.*Get)());
        }

        template <bool (Pipe::*Set)(double)>
        bool WriteNumber(Pipe& pipe, const IParameter& value)
        {
            return (pipe.*Set)(value.GetValueAsDouble());
        }

        // The pipe keeps the old diameter when its segment has no size for the new one.
        template <double (Pipe::*Get)() const, bool (Pipe::*Set)(double)>
        bool WriteLineDiameter(Pipe& pipe, const IParameter& value)
        {
            const double old = (pipe.*Get)();
            if ((pipe.*Set)(value.GetValueAsDouble()))
                return true;
            if ((pipe.*Get)() != old)
                (pipe.*Set)(old);
            return false;
        }

        bool ReadSystemType(const Pipe& pipe, Value& value)
        {
            const IElement* const element = pipe.GetDocument()->GetElement(pipe.GetMepSystemId());
            if (!element)
                return value->SetValueAsElementId({});
            const IPipingSystem* const pPipingSystem = TavoAndZundElementConverter::ToPipingSystem(element);
            if (!pPipingSystem)
                return Warn(L"pPipingSystem为空");
            const IPipingSystemType* const pPipingSystemType = pPipingSystem->GetSystemType();
            return pPipingSystemType ? value->SetValueAsElementId(pPipingSystemType->GetElementId()) : static_cast<bool>(Warn(L"pPipingSystemType为空"));
        }

        bool ReadSystemClassification(const Pipe& pipe, Value& value)
        {
            auto classification = MEPSystemClassification::None;
            if (const IElement* const element = pipe.GetDocument()->GetElement(pipe.GetMepSystemId()))
            {
                const IPipingSystem* const pPipeSystem = TavoAndZundElementConverter::ToPipingSystem(element);
                if (!pPipeSystem)
                    return Warn(L"pPipeSystem为空");
                const IPipingSystemType* const pPipeSystemType = pPipeSystem->GetSystemType();
                if (!pPipeSystemType)
                    return Warn(L"pPipeSystemType为空");
                classification = pPipeSystemType->GetSystemClassification();
            }
            return value->SetValueAsString(MEPSystemClassificationDefinition::GetSystemClassificationName(classification));
        }

        bool ReadSystemName(const Pipe& pipe, Value& value)
        {
            value = MepComponentUtils::GetSystemNameParameter(pipe.GetMepSystemId(), pipe.GetDocument());
            return value != nullptr;
        }

        bool ReadSystemCode(const Pipe& pipe, Value& value)
        {
            value = MepComponentUtils::GetSystemCodeParameter(pipe.GetMepSystemId(), pipe.GetDocument());
            return value != nullptr;
        }

        // Null with `isMissing` for a pipe without insulation.
        const IInsulationLiningBase* FindInsulation(const Pipe& pipe, bool& isMissing)
        {
            const IElement* const element = pipe.GetDocument()->GetElement(pipe.GetPipeInsulationId());
            isMissing = !element;
            const auto* const insulation = element ? TavoAndZundElementConverter::ToPipeInsulation<IInsulationLiningBase>(element) : nullptr;
            if (element && !insulation)
                Warn(L"pPipeInsulation为空");
            return insulation;
        }

        bool ReadInsulationSize(const Pipe& pipe, Value& value)
        {
            bool isMissing = false;
            const IInsulationLiningBase* const insulation = FindInsulation(pipe, isMissing);
            return (insulation || isMissing) && value->SetValueAsString(insulation ? insulation->GetInsulationSize() : L"0 mm");
        }

        bool ReadInsulationThickness(const Pipe& pipe, Value& value)
        {
            bool isMissing = false;
            const IInsulationLiningBase* const insulation = FindInsulation(pipe, isMissing);
            return (insulation || isMissing) && value->SetValueAsDouble(insulation ? insulation->GetThickness() : 0);
        }

        bool ReadInsulationType(const Pipe& pipe, Value& value)
        {
            const IElement* const element = pipe.GetDocument()->GetElement(pipe.GetPipeInsulationId());
            if (!element)
                return value->SetValueAsString(L"未定义");
            const IElement* const pPipeInsulationType = element->GetBasicInformation()->GetTypeElement();
            return pPipeInsulationType ? value->SetValueAsString(pPipeInsulationType->GetBasicInformation()->GetName())
                                       : static_cast<bool>(Warn(L"pPipeInsulationType为空"));
        }

        constexpr NativeParameter<Pipe> s_Rows[] = {
            {GetParamDef_SystemTypeValueListParameter, ParameterStorageType::ElementId, Process3, true, ReadSystemType,
             [](Pipe&, const IParameter&) { return true; }}, // whoever offers the list changes the system
            {GetParamDef_SystemNameParameter, Text, Process3, false, ReadSystemName, nullptr},
            {GetParamDef_SystemCodeParameter, Text, Process3, false, ReadSystemCode, nullptr},
            {GetParamDef_SystemClassificationParameter, Text, Process4, false, ReadSystemClassification, nullptr},
            {GetParamDef_MaterialParameter, Text, Process3, false, [](const Pipe&, Value& value) { return value->SetValueAsString(L""); }, nullptr},
            {GetParamDef_TopHeightParameter, Double, Process3, true, ReadNumber<&Pipe::GetTopHeight>, WriteNumber<&Pipe::SetTopHeight>},
            {GetParamDef_CenterHeightParameter, Double, Process3, true, ReadNumber<&Pipe::GetCenterHeight>, WriteNumber<&Pipe::SetCenterHeight>},
            {GetParamDef_BottomHeightParameter, Double, Process3, true, ReadNumber<&Pipe::GetBottomHeight>, WriteNumber<&Pipe::SetBottomHeight>},
            {GetParamDef_StartCenterHeightParameter, Double, Process3, false, ReadNumber<&Pipe::GetCenterHeight>, nullptr},
            {GetParamDef_EndCenterHeightParameter, Double, Process3, false, ReadNumber<&Pipe::GetEndCenterHeight>, nullptr},
            {GetParamDef_SizeParameter, Text, Process3, false, [](const Pipe& pipe, Value& value) { return value->SetValueAsString(pipe.GetSizeString()); },
             nullptr},
            {GetParamDef_DiameterListParameter, Double, Process3, true, ReadNumber<&Pipe::GetDiameter>, WriteNumber<&Pipe::SetDiameter>},
            {GetParamDef_DiameterParameter, Double, Process4, false, ReadNumber<&Pipe::GetDiameter>, nullptr},
            {GetParamDef_TrachealPipeDiameterParameter, Double, Process3, true, ReadNumber<&Pipe::GetTrachealPipeDiameter>,
             WriteLineDiameter<&Pipe::GetTrachealPipeDiameter, &Pipe::SetTrachealPipeDiameter>},
            {GetParamDef_FluidPipeDiameterParameter, Double, Process3, true, ReadNumber<&Pipe::GetFluidPipeDiameter>,
             WriteLineDiameter<&Pipe::GetFluidPipeDiameter, &Pipe::SetFluidPipeDiameter>},
            {GetParamDef_InsideDiameterParameter, Double, Process3, false, ReadNumber<&Pipe::GetInnerDiameter>, nullptr},
            {GetParamDef_OuterDiameterParameter, Double, Process3, false, ReadNumber<&Pipe::GetOuterDiameter>, nullptr},
            {GetParamDef_SlopeParameter, Double, Process3, false,
             [](const Pipe& pipe, Value& value) { return value->SetValueAsDouble(std::abs(pipe.GetSlope())); },
             [](Pipe& pipe, const IParameter& value) { return pipe.SetSlope(std::abs(value.GetValueAsDouble())); }},
            {GetParamDef_LengthParameter, Double, Process3, false, ReadNumber<&Pipe::GetLength>, nullptr},
            {GetParamDef_SurfaceAreaParameter, Double, Process3, false, ReadNumber<&Pipe::GetSurfaceArea>, nullptr},
            {GetParamDef_SerialNumberParameter, Text, Process3, true,
             [](const Pipe& pipe, Value& value) { return value->SetValueAsString(pipe.GetSerialNumber()); },
             [](Pipe& pipe, const IParameter& value) { return pipe.SetSerialNumber(value.GetValueAsString()); }},
            {GetParamDef_InsulationSizeParameter, Text, Process3, false, ReadInsulationSize, nullptr},
            {GetParamDef_InsulationThicknessParameter, Double, Process3, false, ReadInsulationThickness, nullptr},
            {GetParamDef_InsulationTypeParameter, Text, Process3, false, ReadInsulationType, nullptr},
        };
        constexpr NativeParameterTable<Pipe> s_Parameters(s_Rows);

        Pipe* ToPipe(IElement* owner)
        {
            auto* const pGenericElement = ObjectCast<IGenericElement>(owner);
            if (!pGenericElement)
                return Warn(L"pGenericElement为空");
            auto* const pPipe = ObjectCast<Pipe>(pGenericElement->GetExternalObject());
            return pPipe ? pPipe : static_cast<Pipe*>(Warn(L"pPipe为空"));
        }
    } // namespace

    void PipeCopyStrategyComponent::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        MepCurveCopyStrategyComponent::Report(context, reporter);
        if (const Pipe* const pipe = ToPipe(m_pOwnerElement))
            reporter.ReportToCopy(pipe->GetPipeInsulationId());
    }

    void PipeParameterGroupBehavior::AdjustParameterGroup(const std::vector<ParameterGroup>& groups, std::vector<ParameterGroup>& adjusted) const
    {
        adjusted.clear();
        for (const ParameterGroup& group : groups)
        {
            if (group.first == L"基本属性")
                continue;
            ParameterGroup shown;
            shown.first = group.first;
            for (const OwnerPtr<IParameter>& parameter : group.second)
            {
                if (!parameter)
                {
                    Warn(L"param为空");
                    continue;
                }
                const UniIdentity uid = parameter->GetParameterDefinitionUid();
                if (uid != GetParamDef_OffsetParameter()->GetUid() && uid != GetParamDef_StartOffsetParameter()->GetUid() &&
                    uid != GetParamDef_EndOffsetParameter()->GetUid())
                    shown.second.push_back(parameter->Clone());
            }
            adjusted.push_back(std::move(shown));
        }
    }

    void PipeParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return void(Warn(L"pParamDefUids为空"));
        const Pipe* const pipe = ToPipe(m_OwnerElement);
        if (!pipe)
            return;
        const IConnectorManager* const pConnectorManager = pipe->GetConnectorManager();
        if (!pConnectorManager)
            return void(Warn(L"pConnectorManager为空"));
        const IConnector* const pConnector0 = pConnectorManager->GetConnectorById(0);
        if (!pConnector0)
            return void(Warn(L"pConnector0为空"));

        const auto report = [&](std::initializer_list<const IParameterDefinition*> definitions) {
            for (const IParameterDefinition* const definition : definitions)
                definitionIds->push_back(IParameterDefinitionLibrary::GetIdOfUid(definition->GetUid()));
        };
        report({GetParamDef_TopHeightParameter(), GetParamDef_CenterHeightParameter(), GetParamDef_BottomHeightParameter(),
                GetParamDef_StartCenterHeightParameter(), GetParamDef_EndCenterHeightParameter(), GetParamDef_SlopeParameter(), GetParamDef_SizeParameter()});
        if (MepSystemUtils::GetConnectorRealSystemClassification(pConnector0) == MEPSystemClassification::Refrigerant)
            report({GetParamDef_DiameterParameter(), GetParamDef_TrachealPipeDiameterParameter(), GetParamDef_FluidPipeDiameterParameter()});
        else
            report({GetParamDef_DiameterListParameter()});
        report({GetParamDef_InsideDiameterParameter(), GetParamDef_OuterDiameterParameter(), GetParamDef_LengthParameter(), GetParamDef_SurfaceAreaParameter(),
                GetParamDef_SystemClassificationParameter(), GetParamDef_SystemTypeValueListParameter(), GetParamDef_SystemNameParameter(),
                GetParamDef_SystemCodeParameter(), GetParamDef_InsulationSizeParameter(), GetParamDef_InsulationThicknessParameter(),
                GetParamDef_InsulationTypeParameter(), GetParamDef_SerialNumberParameter()});
        MepCurveParametersCustomizer::ReportParameterDefinitions(definitionIds);
    }

    OwnerPtr<IParameter> PipeParametersCustomizer::GetNativeParameter(int definitionId) const
    {
        const Pipe* const pipe = ToPipe(m_OwnerElement);
        if (!pipe)
            return nullptr;
        return GetDocument() ? s_Parameters.Read(*pipe, GetDocument(), definitionId) : static_cast<OwnerPtr<IParameter>>(Warn(L"pDoc为空"));
    }

    bool PipeParametersCustomizer::IsParameterModifiable(int definitionId) const
    {
        if (!m_OwnerElement)
            return Warn(L"pElement为空");
        const NativeParameter<Pipe>* const row = s_Parameters.Find(definitionId);
        return !m_OwnerElement->GetBasicInformation()->IsExcluded() && (!row || row->IsModifiable);
    }

    bool PipeParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        MepCurveParametersCustomizer::SetNativeParameter(parameter, error);
        if (!parameter)
            return Warn(L"pParameter为空");
        Pipe* const pipe = ToPipe(m_OwnerElement);
        return pipe && s_Parameters.Write(*pipe, *parameter, error);
    }
} // namespace tavo
