/*
 * Turns the connector definitions of a family into connectors on an instance and keeps existing
 * ones in step with them. An update reads the definitions from a parameter of the instance, splits
 * those in plan from those in space, and lets the caller's function put the latter in order.
 * Existing connectors are then matched by order or by id before anything is changed, matched ones
 * are refreshed in place, and connectors are made for definitions left over. Refreshing and making
 * share the same conversion of domain, section and plan coordinates, so both read a definition
 * alike.
 */
#include "TavoModel/MepInstance/InstanceConnectorUtils.h"

#include <algorithm>

#include "TavoModel/Connector/ConnectorInfo.h"
#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/Connector/InstanceConnector.h"
#include "TavoModel/Connector/SectionData.h"
#include "TavoModel/ParameterValidator/SectionSizeValidator.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Definitions = InstanceConnectorUtils::Definitions;
        constexpr const wchar_t* NotSupported = L"暂时不支持解析族中定义的此类连接点";
        constexpr auto ConduitClassification = MEPSystemClassification::OtherElectrical;

        // The section is stored by diameter, whichever size the family defines. A radius of 50 is
        // stored as a diameter of 100, with the flag for radius set and the binding still pointing
        // to the radius parameter, so whoever writes back through that binding has to heed the
        // flag.
        OwnerPtr<ISectionData> MakeRound(const MepRoundConnectorData& data)
        {
            const ConnectorSize size = data.IsUseRadius() ? data.GetRadius() : data.GetDiameter();
            return std::make_unique<SectionData>(data.IsUseRadius() ? size.Value * 2 : size.Value, data.GetAngle().Value, data.IsUseRadius(),
                                                 size.BindingParameterUid, data.GetAngle().BindingParameterUid);
        }

        OwnerPtr<ISectionData> MakeWide(const ConnectorSize& width, const ConnectorSize& height, const ConnectorSize& angle, SectionType type)
        {
            return std::make_unique<SectionData>(width.Value, height.Value, angle.Value, width.BindingParameterUid, height.BindingParameterUid,
                                                 angle.BindingParameterUid, type);
        }

        // From the definition itself, else from its counterpart in plan, else as in space.
        void SetInstanceConnector2dCoordinate(InstanceConnector& connector, const IMepConnectorData& definition,
                                              const InstanceConnectorUtils::Definitions2d& definitions2d)
        {
            if (definition.Has2dCoordinate())
            {
                connector.SetConnector2dCoordinate(L"", definition.Get2dCoordinate());
                connector.SetConnector2dCoordinates(definition.GetViewSpecific2dCoordinates());
                return;
            }
            // The plan definition that belongs to this connector is the one with the same
            // connector id; its position in the list plays no part.
            const auto counterpart =
                std::ranges::find_if(definitions2d, [&](const auto* item) { return item && item->GetConnectorId() == definition.GetConnectorId(); });
            if (counterpart == definitions2d.end())
                return void(connector.SetConnector2dCoordinate(L"", definition.GetCoordinate()));
            connector.SetConnector2dCoordinate(L"", (*counterpart)->GetCoordinate());
            connector.SetConnector2dCoordinates((*counterpart)->GetViewSpecific2dCoordinates());
        }
        // What each connector belongs to; false, with a warning, when one has no definition.
        bool FindDefinitions(const std::vector<OwnerPtr<IConnector>>& connectors, const Definitions& order, ConnectorMatch match, Definitions& found)
        {
            // By order, the result is either empty, when the instance has no connectors yet, or
            // the whole order. In the first case the caller makes all connectors anew. In the
            // second the counts must agree, since connector i is paired with definition i: three
            // connectors against four definitions are refused.
            if (match == ConnectorMatch::ByOrder)
            {
                if (!connectors.empty() && connectors.size() != order.size())
                    return Warn(L"水管构件的连接点个数不匹配");
                found = connectors.empty() ? Definitions() : order;
                return true;
            }
            for (const OwnerPtr<IConnector>& connector : connectors)
            {
                // Each entry of the order is read without a null check, so a sort function used
                // with matching by id must leave out the null entries it was given. A null
                // connector matches nothing and makes the whole match fail.
                const auto definition =
                    std::ranges::find_if(order, [&](const auto* each) { return connector && each->GetConnectorId() == connector->GetConnectionDataId(); });
                if (definition == order.end())
                    return Warn(L"opConnectorArr中不应有mep3dConnectors中不存在的连接点业务信息Id!");
                // Added in the order of the connectors, so that both lists can be walked with one
                // index afterwards.
                found.push_back(*definition);
            }
            return true;
        }

        // In the panel that has them: the instance's or its type's.
        void RefuseOddSizes(const IInstance& instance, const std::vector<OwnerPtr<IConnector>>& connectors)
        {
            const IElement* const type = instance.GetBasicInformation()->GetTypeElement();
            // A size is bound through up to three parameters: diameter or radius, width, and
            // height. Those not bound have an invalid uid and are skipped. Each valid one is
            // offered to the parameters of both the instance and its type.
            for (const OwnerPtr<IConnector>& connector : connectors)
                if (const OwnerPtr<ISectionData> section = connector ? connector->GetSectionData() : nullptr)
                    for (const UniIdentity& uid :
                         {section->GetDiameterOrRadiusBindingParameterUid(), section->GetWidthBindingParameterUid(), section->GetHeightBindingParameterUid()})
                        for (const IElement* const element : {static_cast<const IElement*>(&instance), type})
                            if (element && uid.IsValid())
                                SectionSizeOverride::AddTo(*element->GetElementParameters(), uid);
        }
    } // namespace

    bool InstanceConnectorUtils::UpdateConnectors(IInstance* instance, SortDefinitions sort, ConnectorMatch match)
    {
        if (!instance)
            return Warn(L"无效的参数");
        const OwnerPtr<IParameter> param = instance->GetElementParameters()->GetParameterByUid(GetParamDef_OutputCustomDataBuiltInParameter()->GetUid());
        if (!IParameter::IsValidParameter(param))
            return Warn(L"获取自定义参数失败");
        const auto* const customDatas = ObjectCast<IMEPConnectorCustomDatas>(param->GetParameterValueStorage());
        // Having no definitions counts as success, and connectors that are already there are left
        // alone.
        if (!customDatas)
            return true; // the family has no connectors
        const IMepInstance* const mepInstance = TavoAndZundElementConverter::ToMepInstance(std::as_const(instance));
        if (!mepInstance)
            return Warn(L"无效Mep构件实例");
        // Announced by what is changed on it, not here: mostly nothing is.
        auto* const pConnectorManager = const_cast<ConnectorManager*>(ObjectCast<ConnectorManager>(mepInstance->GetConnectorManager()));
        if (!pConnectorManager)
            return Warn(L"无效pConnectorManager指针");

        Definitions byPlace;
        Definitions2d definitions2d;
        for (int i = 0; i < customDatas->GetCount(); ++i)
        {
            const IMepConnectorData* const definition = customDatas->GetData(i);
            const auto* const definition2d = ObjectCast<IMepConnectorData2d>(definition);
            if (definition2d)
                definitions2d.push_back(definition2d);
            // A plan definition leaves a null in its place, so that indices still agree with those
            // of the family. Definitions A, plan of A, B become A, null, B here, and the sort
            // function can pick by fixed positions.
            byPlace.push_back(definition2d ? nullptr : definition);
        }
        const Definitions order = sort(*instance, byPlace);
        // A differing count is reported but does not stop the update, because a connector without
        // a counterpart in plan falls back to its coordinate in space.
        if (!definitions2d.empty() && definitions2d.size() != order.size())
            Warn(L"二维连接点的个数与三维连接点的个数不一致");

        const std::vector<OwnerPtr<IConnector>>& connectors = std::as_const(*pConnectorManager).GetConnectors();
        Definitions found;
        // All matching is done before the first change, so a failure here leaves no connector half
        // updated.
        if (!FindDefinitions(connectors, order, match, found))
            return false;
        // Existing connectors are changed in place and not replaced, which keeps their connections
        // to other elements.
        for (size_t i = 0; i < found.size(); ++i)
            SetConnectorFromZundConnectorData(connectors[i].get(), found[i], definitions2d);
        // What no connector was matched to is new. With connectors of ids 1 and 2 and definitions
        // 1, 2 and 3 matched by id, the first two are refreshed above and 3 is added here. The
        // loop runs over the definitions because adding changes the manager's list.
        for (const IMepConnectorData* const definition : order)
            if (std::ranges::find(found, definition) == found.end())
                if (OwnerPtr<IConnector> connector = ConvertZundConnectorData(definition, definitions2d))
                    pConnectorManager->AddConnector(std::move(connector));
        // Comes after the additions so that the sizes of new connectors are covered too.
        RefuseOddSizes(*instance, connectors);
        return true;
    }

    // The domain follows from the interface that the definition implements. A kind not listed
    // gives Invalid with a warning, and a new kind has to be added here as well as in the
    // conversion of sections.
    ConnectorDomain InstanceConnectorUtils::GetDomainFromZundConnectorData(const IMepConnectorData* definition)
    {
        if (ObjectCast<IPipeConnectorData>(definition))
            return ConnectorDomain::Piping;
        if (ObjectCast<IDuctConnectorData>(definition))
            return ConnectorDomain::Duct;
        if (ObjectCast<ICableTrayConnectorData>(definition))
            return ConnectorDomain::CableTray;
        if (ObjectCast<IConduitConnectorData>(definition))
            return ConnectorDomain::Conduit;
        if (ObjectCast<IElectricalConnectorData>(definition))
            return ConnectorDomain::Electrical;
        Warn(NotSupported);
        return ConnectorDomain::Invalid;
    }

    OwnerPtr<ISectionData> InstanceConnectorUtils::GetSectionDataFromZundConnectorData(const IMepConnectorData* definition)
    {
        // Ducts must be tested before the general round case: a duct definition also passes as
        // round connector data, so a rectangular or oval duct would otherwise be read as round.
        // The shape number decides which of its sizes are used.
        if (const auto* const duct = ObjectCast<IDuctConnectorData>(definition))
            switch (duct->GetSectionShape())
            {
            case 0:
                return MakeWide(duct->GetWidth(), duct->GetHeight(), duct->GetAngle(), SectionType::Rectangular);
            case 1:
                return MakeRound(*duct);
            case 2:
                return MakeWide(duct->GetEllipseWidth(), duct->GetEllipseHeight(), duct->GetAngle(), SectionType::Oval);
            default:
                return Warn(NotSupported);
            }
        if (const auto* const round = ObjectCast<MepRoundConnectorData>(definition))
            return MakeRound(*round);
        if (const auto* const tray = ObjectCast<ICableTrayConnectorData>(definition))
            return MakeWide(tray->GetWidth(), tray->GetHeight(), tray->GetAngle(), SectionType::Rectangular);
        // Electrical connectors have no sizes to read, so they get a default section in place of a
        // null one.
        if (ObjectCast<IElectricalConnectorData>(definition))
            return std::make_unique<SectionData>();
        return Warn(NotSupported);
    }

    OwnerPtr<IConnector> InstanceConnectorUtils::ConvertZundConnectorData(const IMepConnectorData* definition, const Definitions2d& definitions2d)
    {
        if (!definition)
            return Warn(L"pConnectorData为空");
        auto connector = std::make_unique<InstanceConnector>(definition->GetCoordinate(), GetSectionDataFromZundConnectorData(definition),
                                                             GetDomainFromZundConnectorData(definition));
        connector->SetName(definition->GetName());
        connector->SetConnectorInfo(std::make_unique<ConnectorInfo>(definition->IsPrimary(), false, definition->GetLinkedNumber()));
        // This id is what a later update by id looks for; without it the connector would find no
        // definition and that update would fail.
        connector->SetConnectionDataId(definition->GetConnectorId());
        if (const auto* const flow = ObjectCast<MepFlowConnectorData>(definition))
        {
            // Classification and flow direction are converted by number, so the values of the
            // family's enumerations and the ones used here have to stay equal.
            connector->SetSystemClassification(static_cast<MEPSystemClassification>(flow->GetSystemClassification()));
            connector->SetFlowDirectionType(static_cast<FlowDirectionType>(flow->GetFlowDirection()));
        }
        else if (const auto* const electrical = ObjectCast<IElectricalConnectorData>(definition))
            connector->SetSystemClassification(static_cast<MEPSystemClassification>(electrical->GetSystemClassification()));
        else if (ObjectCast<IConduitConnectorData>(definition))
            connector->SetSystemClassification(ConduitClassification);
        SetInstanceConnector2dCoordinate(*connector, *definition, definitions2d);
        return connector;
    }

    void InstanceConnectorUtils::SetConnectorFromZundConnectorData(IConnector* connector, const IMepConnectorData* definition,
                                                                   const Definitions2d& definitions2d)
    {
        if (!connector)
            return void(Warn(L"pConnector为空"));
        if (!definition)
            return void(Warn(L"pConnectorData为空"));
        // A refresh can't turn a connector into one of another domain. On a mismatch, for instance
        // a pipe definition paired with a duct connector, it warns and leaves the connector as it
        // was.
        if (GetDomainFromZundConnectorData(definition) != connector->GetConnectorDomain())
            return void(Warn(L"专业信息不匹配"));
        auto* const instanceConnector = ObjectCast<InstanceConnector>(connector);
        if (!instanceConnector)
            return void(Warn(L"仅支持InstanceConnector类"));
        instanceConnector->SetBaseCoordinate(definition->GetCoordinate());
        // The section is built anew from the definition, so sizes and parameter bindings are
        // replaced together and can't drift apart.
        instanceConnector->SetSectionData(GetSectionDataFromZundConnectorData(definition));
        SetInstanceConnector2dCoordinate(*instanceConnector, *definition, definitions2d);
    }
} // namespace tavo
