// Air terminals of documents of earlier versions stood on a plane of their own on the duct's face. They get the place on their duct
// that new ones have, and go with it.
#include <cmath>

#include "QoFamilyService/MepConnectorData.h"
#include "TavoModel/Device/AdjustAirterminalPositionConnectorEventHandler.h"
#include "TavoModel/Device/AirTerminalData.h"
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/Categories.h"
#include "ZundModel/Family.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Converter = TavoAndZundElementConverter;

        std::vector<IElement*> GetAirTerminals(const IDocument& document)
        {
            return TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, TavoCategoryUniIdentities::BICU_HVAC_AIR_TERMINAL);
        }

        // The duct on whose face the plane lies, else the one to whose side the terminal is connected.
        IElement* FindDuct(const IDocument& document, const IReferencePlane* plane, IConnector* linked)
        {
            // Without a plane, only a connector on the side of a curve leads to the duct. A
            // terminal joined to something else, or to nothing, gives null and stays where it is.
            if (!plane)
                return linked && linked->GetConnectorType() == ConnectorType::Curve ? linked->GetOwnerElement() : nullptr;
            const OwnerPtr<INodeReference> opNodeReference = plane->GetNodeReference();
            if (!opNodeReference)
                return Warn(L"opNodeReference为空");
            IElement* const pDuctElement = document.GetElement(opNodeReference->GetElementId());
            return pDuctElement ? pDuctElement : static_cast<IElement*>(Warn(L"pDuctElement为空"));
        }

        // What lies beyond the duct's faces isn't joined to it.
        bool IsWithinReach(const Vector3d& point, const IMepCurve& duct)
        {
            // Connector 0 serves as the frame of the section: the point is taken into its local
            // coordinates, where x and y run across the duct. The local z is not looked at, so
            // this says nothing about the ends of the duct.
            const IConnector* const start = duct.GetConnectorManager()->GetConnectorById(0);
            const OwnerPtr<ISectionData> section = start ? start->GetSectionData() : nullptr;
            if (!section)
                return Warn(L"opSectionData为空");
            const Vector3d place = start->GetCoordinate().GetLocalPoint(point);
            // In a round section only the distance from the axis counts, so x and y are taken
            // together and not each against its own limit.
            if (section->GetSectionType() == SectionType::Round)
                return std::hypot(place.GetX(), place.GetY()) <= section->GetDiameter() / 2 + TavoConstants::MaxJointGap;
            // Half the size is the limit, as the local origin lies on the axis. With a width of
            // 400 and a height of 200, the point (150, 100) is within reach even without the gap,
            // while (250, 0) is so only if the gap is at least 50.
            return std::abs(place.GetX()) <= section->GetWidth() / 2 + TavoConstants::MaxJointGap &&
                   std::abs(place.GetY()) <= section->GetHeight() / 2 + TavoConstants::MaxJointGap;
        }

        // Makes a connector on the duct at the terminal's own connector and joins the two. When it
        // returns false, the duct has no connector more than before.
        bool ConnectToSide(IConnector& connector, IElement& ductElement)
        {
            IMepCurve* const pDuct = Converter::ToMepCurve(&ductElement);
            if (!pDuct)
                return Warn(L"pDuct为空");
            if (!IsWithinReach(connector.GetCoordinate().GetOrigin(), *pDuct))
                return false;
            IConnector* const onCurve = pDuct->AddCurveConnector(connector.GetCoordinate().GetOrigin());
            // Covers two outcomes at once: false if no connector could be made, true if it was
            // made and joined. Only a made but unjoined one goes on to the removal below.
            if (!onCurve || connector.ConnectTo(onCurve))
                return onCurve != nullptr;
            // Otherwise the duct would keep a connector on its side that leads to nothing.
            pDuct->RemoveCurveConnector(onCurve->GetConnectorId());
            return false;
        }

        // True when the terminal needs its old plane no more.
        bool PutOnPlaneOfDuct(IElement& terminal, const IReferencePlane* oldPlane)
        {
            IMepDevice* const pAirTerminal = Converter::ToMepDevice(&terminal);
            IConnector* const pAirTerminalConnector = pAirTerminal ? pAirTerminal->GetConnectorManager()->GetConnectorById(0) : nullptr;
            if (!pAirTerminalConnector)
                return Warn(pAirTerminal ? L"pAirTerminalConnector为空" : L"pAirTerminal为空");
            // The connected connector may be null here; FindDuct looks at it only when there is no
            // old plane.
            IElement* const duct = FindDuct(*terminal.GetDocument(), oldPlane, pAirTerminalConnector->GetConnectedConnector());
            if (!duct)
                return false;
            // The plane that the duct itself stands on replaces the terminal's own one.
            const ElementId planeId = IElementPosition::GetAssociatedPlaneId(duct);
            const IElementPosition* const pAirTerminalElementPosition = terminal.GetElementPosition();
            if (!planeId.IsValid() || !pAirTerminalElementPosition)
                return Warn(L"pAirTerminalElementPosition为空");
            // Read before the terminal is put on the new plane, so that it keeps the place it has
            // in the world.
            const std::vector<Coordinate3d> worldCoordinates = pAirTerminalElementPosition->GetWorldCoordinateSystems();
            if (worldCoordinates.empty())
                return Warn(L"worldCoordinates为空");
            // A terminal that is already connected is not connected again, which would give the
            // duct a second connector.
            const bool isOnDuct = pAirTerminalConnector->IsConnected() || ConnectToSide(*pAirTerminalConnector, *duct);
            // A terminal that could not be joined still goes to the duct's plane, but as one that
            // merely stands at a point. Both ways count as success, since both take it off its old
            // plane.
            const auto put = isOnDuct ? PutAirTerminalOnDuct : PutAirTerminalAtPoint;
            put(terminal, planeId, worldCoordinates.front());
            return true;
        }
    } // namespace

    void DocUpgradeAirTerminalData(IDocument& document)
    {
        for (IElement* const terminal : GetAirTerminals(document))
        {
            IExternalDataComponent* const component = terminal->GetExternalDataComponent();
            // An entry of another type counts as missing and is replaced. Terminals that have the
            // right data keep it, so a second run does nothing.
            if (ObjectCast<AirTerminalData>(component->GetExternalData(TavoExternalDataKey::MepTerminalData)))
                continue;
            OwnerPtr<AirTerminalData> data = AirTerminalData::Create();
            // The owner must be set first, because the pointer is given away in the next
            // statement.
            data->SetOwnerElement(terminal);
            component->SetExternalData(TavoExternalDataKey::MepTerminalData, std::move(data));
        }
    }

    void DocUpgradeNewAirterminal(IDocument& document)
    {
        // Old planes are only noted in the loop and deleted after it. Several terminals may stand
        // on one plane, and those still to come need it to find their duct.
        std::set<ElementId> oldPlaneIds;
        for (IElement* const terminal : GetAirTerminals(document))
        {
            terminal->GetExternalDataComponent()->RemoveExternalData(TavoExternalDataKey::MepTerminalData);
            // Must be read before the move, after which the terminal is associated with the duct's
            // plane.
            const ElementId planeId = IElementPosition::GetAssociatedPlaneId(terminal);
            const auto* const plane = ObjectCast<IReferencePlane>(document.GetElement(planeId));
            // The move stands first in the condition so that it also happens for a terminal
            // without a plane, which can still find its duct through its connection.
            if (PutOnPlaneOfDuct(*terminal, plane) && plane)
                oldPlaneIds.insert(planeId);
        }
        if (oldPlaneIds.empty())
            return;
        // Say that terminals A and B share a plane, A is moved and B fails. The plane was noted
        // because of A, but B is still associated with it, so it is taken off the list and stays.
        for (const IElement* const element : document.GetAllElements())
            oldPlaneIds.erase(IElementPosition::GetAssociatedPlaneId(element)); // another one still stands there
        if (!oldPlaneIds.empty())
            document.DeleteElements({oldPlaneIds.begin(), oldPlaneIds.end()});
    }

    void DocUpgradeAirTerminalFamily(IDocument& document)
    {
        for (IElement* const terminal : GetAirTerminals(document))
        {
            const OwnerPtr<IParameter> parameter =
                terminal->GetElementParameters()->GetParameterByUid(GetParamDef_OutputCustomDataBuiltInParameter()->GetUid());
            // A terminal without this parameter is passed over with a warning, and the loop goes
            // on with the next.
            if (!IParameter::IsValidParameter(parameter))
            {
                Warn(L"获取自定义参数失败");
                continue;
            }
            const auto* const definitions = ObjectCast<IMEPConnectorCustomDatas>(parameter->GetParameterValueStorage());
            const IMepConnectorData* const first = definitions ? definitions->GetData(0) : nullptr;
            if (!first)
                continue; // the family has no connectors
            // Every connector of the terminal gets the coordinate of the first definition,
            // whatever its own index.
            for (IConnector* const connector : ConnectorUtils::GetAllConnectors(terminal))
                connector->SetConnector2dCoordinate(L"", first->GetCoordinate());
        }
    }

    void DocUpgradeDuctTeeFamily(IDocument& document)
    {
        for (IElement* const element : document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_FAMILY_CONFIG_ELEMENT))
        {
            const auto* const config = ObjectCast<IFamilyConfigElement>(element);
            // The name has only to contain this text, so families with something before or after
            // it are reloaded too.
            if (!config || config->GetFamilyName().find(L"矩形风管T形三通-法兰") == std::wstring::npos)
                continue;
            LoadFamilyInfos infos;
            infos.Path = config->GetFamilyFilePath(&document);
            std::wstring error;
            // A family that can't be reloaded is reported with its path and the reason, and
            // doesn't keep the others from being tried.
            if (!FamilyUtils::ReloadFamily(&document, infos, error, nullptr))
                Warn((L" 族" + infos.Path + L"更新失败:" + error).c_str());
        }
    }
} // namespace tavo
