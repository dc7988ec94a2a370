/*
 * Joins elements to a system and takes them out again, keeping the ids on the connectors and the
 * system's own list in step. Both forms of Add go through AddMember, which has a former system
 * delete the connector, then writes the new id, then extends the list. The form for one connector
 * also gives the style of the system's type, while the form for a set hands back the style flags.
 * Delete clears the id first, since what keeps an element in the system is read from its
 * connectors. A failed check ends in Warn, whose result serves as false or as an empty collection.
 */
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
#include "TavoModelInterface/IWire.h"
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

        // What a wire leads to. Such devices come and go with their wires.
        std::vector<IConnector*> GetWiredDevices(IElement& element)
        {
            std::vector<IConnector*> devices;
            if (Converter::ToWire(&element))
                for (IConnector* const connector : ConnectorUtils::GetAllConnectors(&element))
                    std::ranges::copy_if(connector->GetAllConnectedConnectors(), std::back_inserter(devices), [&](const IConnector* connected) {
                        // Devices whose connectors carry an id of their own are left out, as they
                        // need a call of their own to join or leave.
                        return !ConnectorUtils::IsInTwoDocument(connector, connected) && !MepSystemUtils::CarriesMepSystemId(*connected);
                    });
            return devices;
        }

        // False while another connector than the deleted one keeps the element in the system.
        bool DeleteMember(IMepSystem& system, const IElement& element, const IConnector& deleted)
        {
            // The deleted connector is left out by address: one that carries no id was not cleared
            // beforehand and may still report the system.
            const auto keeps = [&](const IConnector* each) {
                return each && each != &deleted && MepSystemUtils::GetMepSystemIds(*each).contains(system.GetElementId());
            };
            // The check comes first, so the list is taken for writing only once nothing keeps the
            // element. An id that was not listed gives false too.
            return std::ranges::none_of(ConnectorUtils::GetAllConnectors(&element), keeps) && system.GetElementIdsFW().erase(element.GetElementId()) != 0;
        }

        void SetSystemId(IElement* element, IConnector& connector, const ElementId& systemId)
        {
            // Clearing goes the same way: with an invalid id a fitting loses it on all its ends at
            // once, so that no other end keeps it in the system when DeleteMember asks.
            if (!Converter::ToMepFitting(element))
                connector.SetMepSystemId(systemId);
            else
                for (IConnector* const each : ConnectorUtils::GetAllConnectors(element))
                    if (each)
                        each->SetMepSystemId(systemId);
        }

        // Null if the device's category does not let the system set its style, or if no single
        // type is found for it. Callers take null as no style to follow.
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
            // A curve joined by an electrical connector gives {true, false}, by one of another
            // domain {true, true}.
            return {true, connector.GetConnectorDomain() != ConnectorDomain::Electrical};
        }

        // Those that have joined: the connector, and those of devices that it is wired to.
        std::vector<IConnector*> AddMember(IMepSystem& system, const MepSystemKind& kind, IConnector* connector)
        {
            // The checks come before the first change, so a refused connector stays in the system
            // it was in, and the result is empty.
            if (!connector)
                return Warn(L"pConnector为空");
            IElement* const pElement = connector->GetOwnerElement();
            if (!pElement)
                return Warn(L"pElement为空");
            if (pElement->GetDocument() != system.GetDocument())
                return Warn(L"连接点不在系统所在的文档中");
            if (!CanBeMember(pElement, *connector, kind))
                return Warn(L"暂不支持的类型");
            // The id of this same system is no obstacle: the steps below then write the same
            // values again.
            if (const ElementId oldId = connector->GetMepSystemId(); oldId.IsValid() && oldId != system.GetElementId())
            {
                IMepSystem* const pOldSystem = MepSystemUtils::GetMepSystem(system.GetDocument(), oldId);
                if (!pOldSystem || pOldSystem->GetClassGuid() != system.GetClassGuid())
                    return Warn(L"pOldSystem为空");
                // Must run while the connector still has the old id. Delete refuses a connector
                // with the id of another system, so with the new id set first the element would
                // stay listed in both.
                pOldSystem->Delete(connector);
            }
            std::vector<IConnector*> joined{connector};
            // A connector that carries no id joins by the list alone. A wire that carries one
            // brings its devices along: with one such device at each of two ends, three connectors
            // have joined.
            if (MepSystemUtils::CarriesMepSystemId(*connector))
            {
                SetSystemId(pElement, *connector, system.GetElementId());
                std::ranges::copy(GetWiredDevices(*pElement), std::back_inserter(joined));
            }
            for (const IConnector* const each : joined)
                system.GetElementIdsFW().insert(each->GetOwnerElement()->GetElementId());
            return joined;
        }
    } // namespace

    // The result tells whether the connector joined, not whether a style was given.
    bool MepSystemMembers::Add(IMepSystem& system, const MepSystemKind& kind, IConnector* connector)
    {
        if (!system.GetDocument())
            return Warn(L"pDoc为空");
        const std::vector<IConnector*> joined = AddMember(system, kind, connector);
        const IMepSystemType* const pSysType = kind.DoMembersTakeStyleOfSystem ? system.GetSystemType() : nullptr;
        if (!pSysType) // it has no style to give
            return !joined.empty();
        for (const IConnector* const each : joined)
        {
            // Comes after AddMember, as a device's type is looked up by its element id, with the
            // new membership already written.
            const IElement& member = *each->GetOwnerElement();
            const auto [followsType, isByGuid] = GetStyleFlags(member, *each);
            DeviceUtils::SetElementGraphicsStyle(system.GetDocument(), member.GetElementId(), pSysType->GetElementId(), followsType, isByGuid,
                                                 pSysType->GetMepDiscipline());
        }
        return !joined.empty();
    }

    // Sets no style itself: the map holds, by element, the flags that the other Add would pass to
    // SetElementGraphicsStyle. A refused connector adds nothing, and the rest still join.
    std::map<ElementId, std::pair<bool, bool>> MepSystemMembers::Add(IMepSystem& system, const MepSystemKind& kind, const std::set<IConnector*>& connectors)
    {
        if (!system.GetDocument())
            return Warn(L"pDoc为空");
        // An element that joins by two connectors keeps the flags of the one that comes first,
        // since emplace does not overwrite.
        std::map<ElementId, std::pair<bool, bool>> added;
        for (IConnector* const connector : connectors)
            for (const IConnector* const joined : AddMember(system, kind, connector))
                added.emplace(joined->GetOwnerElement()->GetElementId(), GetStyleFlags(*joined->GetOwnerElement(), *joined));
        return added;
    }

    // True means that the request was valid, even if another connector keeps the element in the
    // list.
    bool MepSystemMembers::Delete(IMepSystem& system, const MepSystemKind& kind, IConnector* connector)
    {
        if (!connector)
            return Warn(L"pConnector为空");
        IElement* const pElement = connector->GetOwnerElement();
        if (!pElement)
            return Warn(L"pElement为空");
        std::vector<IConnector*> leaving{connector};
        if (MepSystemUtils::CarriesMepSystemId(*connector))
        {
            if (connector->GetMepSystemId() != system.GetElementId())
                return Warn(L"不在系统里怎么移除?");
            // Cleared before DeleteMember reads the connectors, or the other ends of a fitting
            // would still name the system and keep it listed.
            SetSystemId(pElement, *connector, ElementId());
            std::ranges::copy(GetWiredDevices(*pElement), std::back_inserter(leaving));
        }
        // DeleteMember stands first in the condition, so that the list is updated also for kinds
        // whose members take no style. The connector's own element has its style reset even while
        // another connector keeps it in the system; a wired device only when it has really left.
        for (const IConnector* const each : leaving)
            if ((DeleteMember(system, *each->GetOwnerElement(), *connector) || each == connector) && kind.DoMembersTakeStyleOfSystem)
                ResetStyle(each->GetOwnerElement());
        return true;
    }

    std::set<ElementId> MepSystemMembers::GetSystemIds(const IConnectorManager& connectors)
    {
        std::set<ElementId> ids;
        for (const OwnerPtr<IConnector>& connector : connectors.GetConnectors())
            if (connector)
                ids.merge(MepSystemUtils::GetMepSystemIds(*connector));
            else
                Warn(L"connector为空");
        return ids;
    }

    // Writes the connectors' side of the membership alone; the system's list is left to the
    // caller.
    void MepSystemMembers::SetSystemIds(IConnectorManager& connectors, const ElementId& id)
    {
        for (const OwnerPtr<IConnector>& connector : connectors.GetConnectorsFW())
            if (connector)
                connector->SetMepSystemId(id);
            else
                Warn(L"connector为空");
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
        // Without a manager, without a rule for the category or with another rule, the device ends
        // up with no override.
        const bool isBySystemType =
            manager && manager->GetDisplayRule(element->GetBasicInformation()->GetCategoryUid(), rule) && rule == GraphicsStyleDisplayRule::BySystemType;
        // The device may still belong to another system, so a type is looked up anew before the
        // style is given up.
        const IMepSystemType* const type = isBySystemType ? GetStyleTypeOfDevice(*element) : nullptr;
        style->SetOverrideStyleId(type ? type->GetGraphicsStyleId() : ElementId());
    }

    // With from 5 and to 7, a curve that shows 5 gets 7, while one overridden with 9 keeps 9. An
    // invalid from matches members without an override.
    void MepSystemMembers::ChangeStyle(const IElement& system, const ElementId& from, const ElementId& to)
    {
        const IMepSystem* const members = Converter::ToMepSystem(&system);
        if (!members || ObjectCast<ICableTraySystem>(members)) // trays keep their own
            return;
        for (const ElementId& id : members->GetElementIds())
        {
            const IElement* const member = system.GetDocument()->GetElement(id);
            IGraphicsStyleOverride* const style = member ? member->GetGraphicsStyleOverride() : nullptr;
            const IMepDevice* const device = Converter::ToMepDevice(member);
            const bool isBetweenSystems = device && device->GetMepSystemIds().size() > 1; // it has no style while they are of two types
            if (!style || (style->GetOverrideStyleId() != from && (!isBetweenSystems || style->GetOverrideStyleId().IsValid())))
                continue;
            // A device takes the style of the type found for it now, not the one passed in, so a
            // caller that changes a type's style must store it in the type before calling.
            const IMepSystemType* const type = device ? GetStyleTypeOfDevice(*member) : nullptr;
            style->SetOverrideStyleId(!device ? to : type ? type->GetGraphicsStyleId() : ElementId());
        }
    }

    void MepSystemMembers::ReportParents(const IMepSystem& system, IElementParentReporter& reporter)
    {
        if (!system.GetElement())
            return void(Warn(L"pOwnerElement为空"));
        ElementUtils::ReportParents(system.GetElement(), reporter);
        // Weak, so that a deleted member is dropped from the list by UpdateForWeakParentDeletion
        // and the system itself can stay.
        for (const ElementId& id : system.GetElementIds())
            reporter.ReportWeak(id);
    }

    void MepSystemMembers::UpdateForWeakParentDeletion(IMepSystem& system, const std::set<ElementId>& deletedIds)
    {
        if (!system.GetElement())
            return void(Warn(L"pOwnerElement为空"));
        ElementUtils::UpdateForWeakParentDeletion(system.GetElement(), deletedIds);
        // Looked through read-only first, because GetElementIdsFW marks the list as changed even
        // if nothing is erased from it.
        const std::set<ElementId>& members = system.GetElementIds();
        if (std::ranges::any_of(deletedIds, [&](const ElementId& id) { return members.contains(id); }))
            std::erase_if(system.GetElementIdsFW(), [&](const ElementId& id) { return deletedIds.contains(id); });
    }

    void MepSystemMembers::SetUpElement(IElement& element, const MepSystemKind& kind, const MepSystemInput& input)
    {
        IElementBasicInformation* const information = element.GetBasicInformation();
        // An ordinary system gets a new name made from its document and type; any other creation
        // option gives the fixed name of the kind.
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
