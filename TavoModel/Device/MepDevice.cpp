/*
 * Creates devices as the data of a component instance, links them to their owner, connectors and
 * systems, and chooses the calculators that keep them up to date. The connector manager holds the
 * connections and system memberships, so parent reports, copying and system queries pass through
 * it. GetCalculators reads the present connection and part type, which means that the set of
 * calculators depends on the state at the time of the call.
 */
#include "TavoModel/Device/MepDevice.h"

#include <algorithm>

#include "TavoModel/Device/AirTerminalTransformation.h"
#include "TavoModel/Device/DeviceWithinRun.h"
#include "TavoModel/Device/MepDeviceCalculators.h"
#include "TavoModel/Device/MepDeviceComponents.h"
#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepInstance/CreateMepInstance.h"
#include "TavoModel/MepSystem/MepSystemMembers.h"
#include "TavoModel/ParameterValidator/ZoomFactorParameterValidator.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/Copying.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepDevice)

    namespace
    {
        const AddedFields s_Version2(MepDevice::GetClassId(), 2, {L"ModelViewId"});

        constexpr int32_t PartOfSomeRun = 2;

        void AttachParameters(IInstance& instance)
        {
            IElementParameters& parameters = *instance.GetElementParameters();
            parameters.SetElementParametersCustomizer(std::make_unique<MepDeviceParametersCustomizer>(&instance));
            parameters.SetParameterGroupOverride(std::make_unique<MepDeviceParameterGroupBehavior>());
            const UniIdentity zoomFactor = GetParamDef_TwoDSymbol_ZoomFactorParameter()->GetUid();
            // Added only if the family has the parameter, and not a second time if an override is
            // already there.
            if (parameters.HasParameter(zoomFactor) && !parameters.HasParameterOverride(zoomFactor))
                parameters.AddParameterOverride(std::make_unique<ZoomFactorParameterValidatorCustomizedOverride>(zoomFactor));
        }
    } // namespace

    MepDevice* MepDevice::Create(const MepInstanceInput& input)
    {
        auto created = std::make_unique<MepDevice>();
        // Taken before the move below, which empties created; from then on the device belongs to
        // the instance and this pointer only refers to it.
        MepDevice* const device = created.get();
        IInstance* const pInstance = CreateMepInstance(input, L"MepDevice实例", GetImplementationUid(), std::move(created));
        if (!pInstance)
            return nullptr;
        // The processor, parameters, transformation and position points are attached only to an
        // instance that exists; a failure above leaves nothing to attach them to.
        pInstance->SetInstanceUpdateCustomProcessor(std::make_unique<DeviceUpdateCustomProcessorForConnectorData>());
        AttachParameters(*pInstance);
        pInstance->SetElementTransformationComponent(std::make_unique<MepDeviceTransformationComponent>());
        pInstance->SetElementPositionPoints(std::make_unique<MepDevicePositionPoints>(pInstance));
        return device;
    }

    MepDevice* MepDevice::CreateViewDevice(const MepInstanceInput& input, const ElementId& modelViewId)
    {
        // Checked before anything is created, so a bad view id leaves no device behind.
        if (!modelViewId.IsValid())
            return Warn(L"视图ElementId无效");
        MepDevice* const pDevice = Create(input);
        if (!pDevice)
            return Warn(L"创建pDevice失败");
        pDevice->SetModelViewId(modelViewId);
        return pDevice;
    }

    bool MepDevice::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"pOwnerElement为空");
        m_OwnerElement = element;
        // The connectors' manager has to know the same owner, so the element is passed on. Without
        // a manager the result is false although the owner has been set.
        return m_ConnectorManager ? m_ConnectorManager->SetOwnerElement(element) : static_cast<bool>(Warn(L"pConnectorManager为空"));
    }

    void MepDevice::ReportParents(IElementParentReporter& reporter) const
    {
        m_ConnectorManager->ReportParents(reporter);
        // Only a device that is tied to a view reports one; the others leave the id invalid.
        if (m_ModelViewId.IsValid())
            reporter.ReportStrong(m_ModelViewId);
    }

    void MepDevice::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // Read before the connector manager handles the deletion, since afterwards the deleted
        // systems may no longer be among its ids and the style would not be reset.
        const std::set<ElementId> systemIds = GetMepSystemIds();
        GetConnectorManager()->UpdateForWeakParentDeletion(deletedIds);
        if (std::ranges::any_of(systemIds, [&](const ElementId& id) { return deletedIds.contains(id); }))
            MepSystemMembers::ResetStyle(m_OwnerElement);
    }

    void MepDevice::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        m_ConnectorManager->Report(context, reporter);
    }

    void MepDevice::UpdateAfterCopy(const ICopyContext&)
    {
        // The connectors name their systems, but a system also keeps a list of its members, and
        // the copy must be entered there, too. Ids that lead to no system in this document are
        // passed over.
        for (const ElementId& id : GetMepSystemIds())
            if (IMepSystem* const system = MepSystemUtils::GetMepSystem(GetDocument(), id))
                system->GetElementIdsFW().insert(GetElementId());
    }

    std::set<ElementId> MepDevice::GetMepSystemIds() const
    {
        return MepSystemMembers::GetSystemIds(*m_ConnectorManager);
    }

    ElementId MepDevice::GetMepSystemId() const
    {
        const std::set<ElementId> ids = GetMepSystemIds();
        // First in the order of the ids, not of the connectors: with systems 12 and 7 it is 7. A
        // device without systems gives an invalid id.
        return ids.empty() ? ElementId() : *ids.begin();
    }

    bool MepDevice::SetMepSystemId(const ElementId& id)
    {
        // One id can't stand for a device whose connectors may differ, so the call is refused
        // before a connector is touched.
        if (DeviceUtils::IsDeviceCategory(GetCategoryUid()))
            return Warn(L"设备不应该调用此方法，请调用GetMepSystemIds");
        MepSystemMembers::SetSystemIds(*GetConnectorManager(), id);
        return true;
    }

    int32_t MepDevice::GetDevicePartType() const
    {
        const auto* const type = ObjectCast<IMepDeviceType>(static_cast<IExternalData*>(GetMepInstanceType()));
        // The -1 for a type that isn't a device type equals neither part type that GetCalculators
        // looks for, so such a device gets no position calculator.
        return type ? type->GetDevicePartType() : -1;
    }

    bool MepDevice::IsAirTerminal() const
    {
        return GetCategoryUid().GetGuid() == TavoCategoryUniIdentities::BICU_HVAC_AIR_TERMINAL.GetGuid();
    }

    RegenDataId MepDevice::GetReferencePlaneRdId() const
    {
        // The kind is created once, at the first call, and shared by all devices; the owner's
        // element makes the id differ from one device to the next.
        static const int s_Kind = CreateDataKinds(L"MepDevice", {L"ReferencePlane"}).front();
        return GetElementRdId(m_OwnerElement, s_Kind);
    }

    RegenDataId MepDevice::GetIndependentParameterUpdateRdId() const
    {
        static const int s_Kind = CreateDataKinds(L"MepDevice", {L"IndependentParameterUpdate"}).front();
        return GetElementRdId(m_OwnerElement, s_Kind);
    }

    void MepDevice::MarkIndependentParameterUpdateRdId()
    {
        // The size calculator has this id among its inputs, so marking it lets a valve take the
        // size of its run again.
        MarkElementRdId(m_OwnerElement, GetIndependentParameterUpdateRdId());
    }

    void MepDevice::GetCalculators(ICalculatorCollection* calculators) const
    {
        IDocument* const pDoc = GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空"));
        const RegenDataId transformed = IElementTransformationComponent::GetTransformedRdId(GetElementId());
        // as_const picks the read-only overload, because collecting calculators must not open the
        // connectors for writing.
        const IConnector* const first = std::as_const(*m_ConnectorManager).GetConnectorById(0);
        const IConnector* const connected = first ? first->GetConnectedConnector() : nullptr;
        // A terminal on a duct's side gets this calculator alone. The return matters: the position
        // calculator below has the same output id, and the two would compete for it.
        if (IsAirTerminal() && connected && connected->GetConnectorType() == ConnectorType::Curve)
            return calculators->AddCalculator(std::make_unique<AirTerminalTransformMatrixCalculator>(pDoc, transformed), false);

        IMepNetworkUpdater* const pMepNetworkUpdater = IMepNetworkUpdater::Get(pDoc);
        if (!pMepNetworkUpdater)
            return void(Warn(L"pMepNetworkUpdater为空"));
        // From here on no calculator is added if the updater says that this element needs none.
        if (!pMepNetworkUpdater->IsCalculatorNeedOpen(m_OwnerElement))
            return;
        const int32_t partType = GetDevicePartType();
        if (partType == DeviceWithinRun::PartType || partType == PartOfSomeRun)
            calculators->AddCalculator(std::make_unique<MepDevicePositionCalculator>(pDoc, transformed), false);
        // Separate from the position, with the driven parameters as its output: a device can be
        // kept on the axis of its run without taking its size.
        if (DeviceWithinRun::TakesSizeOfRun(*this))
            calculators->AddCalculator(
                std::make_unique<MepValveBreaksIntoDriveParameterCalculator>(pDoc, m_OwnerElement->GetElementParameters()->GetDrivenParametersRdId()), false);
        // Added for each device that gets this far, whatever its part type.
        calculators->AddCalculator(std::make_unique<MepDeviceReferencePlaneCalculator>(pDoc, GetReferencePlaneRdId()), false);
    }
} // namespace tavo
