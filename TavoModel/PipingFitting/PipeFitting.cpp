#include "TavoModel/PipingFitting/PipeFitting.h"

#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepElement/MepComponentUtils.h"
#include "TavoModel/MepSystem/MepSystemMembers.h"
#include "TavoModel/PipingFitting/FittingCalculators.h"
#include "TavoModel/PipingFitting/MepFittingComponents.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/Copying.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeFitting)

    namespace
    {
        void NDBUpgradePipeFittingToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"ModelViewId"));
        }
        const NdbClassSchemaVersion s_Version2(PipeFitting::GetClassId(), 2, NDBUpgradePipeFittingToVersion2);
    } // namespace

    PipeFitting* PipeFitting::Create(const PipeFittingInput& input)
    {
        auto created = std::make_unique<PipeFitting>();
        PipeFitting* const fitting = created.get();
        return CreateFittingInstance(input, L"PipeFitting实例", GetImplementationUid(), std::move(created)) ? fitting : nullptr;
    }

    PipeFitting* PipeFitting::CreateViewPipeFitting(const PipeFittingInput& input, const ElementId& modelViewId)
    {
        if (!modelViewId.IsValid())
            return Warn(L"视图ElementId无效");
        PipeFitting* const pFitting = Create(input);
        if (!pFitting)
            return Warn(L"创建pFitting失败");
        pFitting->SetModelViewId(modelViewId);
        return pFitting;
    }

    bool PipeFitting::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"无效pOwnerElement");
        m_OwnerElement = element;
        if (!m_ConnectorManager)
            return Warn(L"无效pConnectorMng");
        m_ConnectorManager->SetOwnerElement(element);
        return true;
    }

    void PipeFitting::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        if (deletedIds.contains(GetMepSystemId()))
            MepSystemMembers::ResetStyle(m_OwnerElement);
        IPipeFitting::UpdateForWeakParentDeletion(deletedIds);
        if (m_MepFittingInsulationId.IsValid() && deletedIds.contains(m_MepFittingInsulationId))
            SetMepFittingInsulationId(ElementId());
    }

    void PipeFitting::ReportParents(IElementParentReporter& reporter) const
    {
        IPipeFitting::ReportParents(reporter);
        if (m_MepFittingInsulationId.IsValid())
            reporter.ReportWeak(m_MepFittingInsulationId);
        if (m_ModelViewId.IsValid())
            reporter.ReportStrong(m_ModelViewId);
    }

    void PipeFitting::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        IPipeFitting::Report(context, reporter);
        if (m_MepFittingInsulationId.IsValid())
            reporter.ReportToCopy(m_MepFittingInsulationId);
    }

    void PipeFitting::GetCalculators(ICalculatorCollection* calculators) const
    {
        using enum FittingPartType;
        AddFittingCalculators(*this, {Elbow, Transition, Tee, Tap, Cross, Cap, Trap, Union}, calculators);
    }

    MEPDisciplineId PipeFitting::GetMepDiscipline() const
    {
        return MepComponentUtils::GetMepDiscipline(GetDocument(), GetMepSystemId());
    }

    RegenDataId PipeFitting::GetShouldUpdateDriveParameterLaterRdId() const
    {
        static const int dataKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"ShouldUpdateDriveParameterLater", L"PipeFitting");
        return GetElementRdId(m_OwnerElement, dataKind);
    }
} // namespace tavo
