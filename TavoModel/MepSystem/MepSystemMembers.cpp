#include "TavoModel/MepSystem/MepSystemMembers.h"

#include <algorithm>

#include "TavoModel/MepSystem/MepSystemComponents.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/ICableTraySystem.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepGraphicsStyleManager.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        bool CanBeMember(const IElement* element, const IConnector& connector, const MepSystemKind& kind)
        {
            return kind.Domains.contains(connector.GetConnectorDomain()) &&
                   (Converter::ToMepCurve(element) || Converter::ToMepFitting(element) || Converter::ToMepDevice(element));
        }

        // Electrical connectors of devices carry no system: circuits tell what they belong to.
        bool CarriesSystemId(const IElement* element, const IConnector& connector)
        {
            return connector.GetConnectorDomain() != ConnectorDomain::Electrical || !Converter::ToMepDevice(element);
        }

        // Those of a device's electrical connectors belong to the system of their wires.
        bool BelongsTo(const IElement* element, const IConnector& connector, const ElementId& systemId)
        {
            if (CarriesSystemId(element, connector))
                return connector.GetMepSystemId() == systemId;
            return std::ranges::any_of(connector.GetAllConnectedConnectors(),
                                       [&](const IConnector* each) { return each && each->GetMepSystemId() == systemId; });
        }

        void SetSystemId(IElement* element, IConnector& connector, const ElementId& systemId)
        {
            if (!Converter::ToMepFitting(element))
                connector.SetMepSystemId(systemId);
            else
                for (IConnector* const each : ConnectorUtils::GetAllConnectors(element))
                    if (each)
                        each->SetMepSystemId(systemId);
        }

        IMepSystemType* GetStyleTypeOfDevice(const IElement& device)
        {
            return DeviceUtils::CanGraphicsStyleSetByMepSystem(device.GetBasicInformation()->GetCategoryUid())
                       ? DeviceUtils::GetSingleSystemTypeOfDevice(device.GetDocument(), device.GetElementId())
                       : nullptr;
        }

        // Whether the element's style may follow the system's type, and whether it is set as that of a curve or fitting.
        std::pair<bool, bool> GetStyleFlags(const IElement& element, const IConnector& connector)
        {
            if (Converter::ToMepDevice(&element))
                return {GetStyleTypeOfDevice(element) != nullptr, false};
            return {true, connector.GetConnectorDomain() != ConnectorDomain::Electrical};
        }

        bool AddMember(IMepSystem& system, const MepSystemKind& kind, IConnector* connector)
        {
            if (!connector)
                return Warn(L"pConnector为空");
            IElement* const pElement = connector->GetOwnerElement();
            if (!pElement)
                return Warn(L"pElement为空");
            if (pElement->GetDocument() != system.GetDocument())
                return Warn(L"连接点不在系统所在的文档中");
            if (!CanBeMember(pElement, *connector, kind))
                return Warn(L"暂不支持的类型");
            if (const ElementId oldId = connector->GetMepSystemId(); oldId.IsValid() && oldId != system.GetElementId())
            {
                IMepSystem* const pOldSystem = MepSystemUtils::GetMepSystem(system.GetDocument(), oldId);
                if (!pOldSystem || pOldSystem->GetClassGuid() != system.GetClassGuid())
                    return Warn(L"pOldSystem为空");
                pOldSystem->Delete(connector);
            }
            if (CarriesSystemId(pElement, *connector))
                SetSystemId(pElement, *connector, system.GetElementId());
            system.GetElementIdsFW().insert(pElement->GetElementId());
            return true;
        }
    } // namespace

    bool MepSystemMembers::Add(IMepSystem& system, const MepSystemKind& kind, IConnector* connector)
    {
        if (!system.GetDocument())
            return Warn(L"pDoc为空");
        if (!AddMember(system, kind, connector))
            return false;
        const IMepSystemType* const pSysType = kind.DoMembersTakeStyleOfSystem ? system.GetSystemType() : nullptr;
        if (!pSysType) // it has no style to give
            return true;
        const IElement& member = *connector->GetOwnerElement();
        const auto [followsType, isByGuid] = GetStyleFlags(member, *connector);
        DeviceUtils::SetElementGraphicsStyle(system.GetDocument(), member.GetElementId(), pSysType->GetElementId(), followsType, isByGuid,
                                             pSysType->GetMepDiscipline());
        return true;
    }

    std::map<ElementId, std::pair<bool, bool>> MepSystemMembers::Add(IMepSystem& system, const MepSystemKind& kind, const std::set<IConnector*>& connectors)
    {
        if (!system.GetDocument())
            return Warn(L"pDoc为空");
        std::map<ElementId, std::pair<bool, bool>> added;
        for (IConnector* const connector : connectors)
            if (AddMember(system, kind, connector))
                added.emplace(connector->GetOwnerElement()->GetElementId(), GetStyleFlags(*connector->GetOwnerElement(), *connector));
        return added;
    }

    bool MepSystemMembers::Delete(IMepSystem& system, const MepSystemKind& kind, IConnector* connector)
    {
        if (!connector)
            return Warn(L"pConnector为空");
        IElement* const pElement = connector->GetOwnerElement();
        if (!pElement)
            return Warn(L"pElement为空");
        const ElementId systemId = system.GetElementId();
        if (CarriesSystemId(pElement, *connector))
        {
            if (connector->GetMepSystemId() != systemId)
                return Warn(L"不在系统里怎么移除?");
            SetSystemId(pElement, *connector, ElementId());
            if (kind.DoMembersTakeStyleOfSystem)
                ResetStyle(pElement);
        }
        const std::vector<IConnector*> connectors = ConnectorUtils::GetAllConnectors(pElement);
        if (std::ranges::none_of(connectors, [&](const IConnector* each) { return each && each != connector && BelongsTo(pElement, *each, systemId); }))
            system.GetElementIdsFW().erase(pElement->GetElementId());
        return true;
    }

    std::set<ElementId> MepSystemMembers::GetSystemIds(const IConnectorManager& connectors)
    {
        std::set<ElementId> ids;
        const auto add = [&](const IConnector* connector) {
            if (connector && connector->GetMepSystemId().IsValid())
                ids.insert(connector->GetMepSystemId());
        };
        for (const OwnerPtr<IConnector>& connector : connectors.GetConnectors())
            if (!connector)
                Warn(L"connector为空");
            else if (connector->GetConnectorDomain() != ConnectorDomain::Electrical)
                add(connector.get());
            else
                for (const IConnector* const connected : std::as_const(*connector).GetAllConnectedConnectors())
                    add(connected);
        return ids;
    }

    void MepSystemMembers::ResetStyle(const IElement* element)
    {
        if (!element)
            return void(Warn(L"pElement为空"));
        IGraphicsStyleOverride* const style = element->GetGraphicsStyleOverride();
        if (!Converter::ToMepDevice(element))
            return style->SetOverrideStyleIdByGuid(UniIdentity::InvalidUid.GetGuid(), ElementId());
        const IMepGraphicsStyleManager* const manager = IMepGraphicsStyleManager::Get(element->GetDocument());
        GraphicsStyleDisplayRule rule{};
        const bool isBySystemType =
            manager && manager->GetDisplayRule(element->GetBasicInformation()->GetCategoryUid(), rule) && rule == GraphicsStyleDisplayRule::BySystemType;
        const IMepSystemType* const type = isBySystemType ? GetStyleTypeOfDevice(*element) : nullptr;
        style->SetOverrideStyleId(type ? type->GetGraphicsStyleId() : ElementId());
    }

    void MepSystemMembers::ChangeStyle(const IElement& system, const ElementId& from, const ElementId& to)
    {
        const IMepSystem* const members = Converter::ToMepSystem(&system);
        if (!members || ObjectCast<ICableTraySystem>(members)) // trays keep their own
            return;
        for (const ElementId& id : members->GetElementIds())
        {
            const IElement* const member = system.GetDocument()->GetElement(id);
            IGraphicsStyleOverride* const style = member ? member->GetGraphicsStyleOverride() : nullptr;
            if (style && style->GetOverrideStyleId() == from && (from.IsValid() || !Converter::ToMepDevice(member) || GetStyleTypeOfDevice(*member)))
                style->SetOverrideStyleId(to);
        }
    }

    void MepSystemMembers::ReportParents(const IMepSystem& system, IElementParentReporter& reporter)
    {
        if (!system.GetElement())
            return void(Warn(L"pOwnerElement为空"));
        ElementUtils::ReportParents(system.GetElement(), reporter);
        for (const ElementId& id : system.GetElementIds())
            reporter.ReportWeak(id);
    }

    void MepSystemMembers::UpdateForWeakParentDeletion(IMepSystem& system, const std::set<ElementId>& deletedIds)
    {
        if (!system.GetElement())
            return void(Warn(L"pOwnerElement为空"));
        ElementUtils::UpdateForWeakParentDeletion(system.GetElement(), deletedIds);
        const std::set<ElementId>& members = system.GetElementIds();
        if (std::ranges::any_of(deletedIds, [&](const ElementId& id) { return members.contains(id); }))
            std::erase_if(system.GetElementIdsFW(), [&](const ElementId& id) { return deletedIds.contains(id); });
    }

    void MepSystemMembers::SetUpElement(IElement& element, const MepSystemKind& kind, const MepSystemInput& input)
    {
        IElementBasicInformation* const information = element.GetBasicInformation();
        information->SetName(input.CreationOption == OrdinaryElement ? MepSystemUtils::CreateNewSystemName(input.Document, input.SystemTypeId)
                                                                     : kind.TemporaryName);
        information->SetTypeId(input.SystemTypeId);
        IElementStatus* const status = element.GetElementStatus();
        status->SetHostSwitch1(false);
        status->SetHostSwitch2(false);
        status->SetHostSwitch3(false);
        status->SetHostSwitch4(false);
        element.SetElementRegenerationComponent(std::make_unique<MepSystemRegenerationComponent>());
        element.SetElementCopyStrategyComponent(std::make_unique<MepSystemCopyStrategyComponent>());
    }
} // namespace tavo
