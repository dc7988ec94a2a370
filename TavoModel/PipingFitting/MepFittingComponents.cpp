#include "TavoModel/PipingFitting/MepFittingComponents.h"

#include <algorithm>

#include "QoFamilyService/MepConnectorData.h"
#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepInstance/InstanceConnectorUtils.h"
#include "TavoModel/MepInstance/MepInstanceViewSpecificShapeComponent.h"
#include "TavoModelInterface/IMepInstanceBuildingStoreyData.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepFittingUpdateCustomProcessorForConnectorData)
    ZUND_REGISTER_CLASS(MepFittingPositionPoints)
    ZUND_REGISTER_CLASS(MepFittingTransformationComponent)

    namespace
    {
        using Definitions = std::vector<const IMepConnectorData*>;

        double GetDirectionAngle(const IMepConnectorData& definition)
        {
            const double angle = Vector3dUtils::GetAngle(Vector3d::NegaUnitX, definition.GetCoordinate().GetZ(), Vector3d::UnitZ);
            return MathUtils::IsEqual(angle, 2 * Constants::MATH_PI, TavoConstants::TavoAngleRadianTolerance) ? 0 : angle;
        }

        // Definitions of one direction keep the family's order.
        void InsertByDirection(Definitions& sorted, const IMepConnectorData* definition)
        {
            const double angle = GetDirectionAngle(*definition);
            const auto next = std::ranges::find_if(sorted, [&](const IMepConnectorData* other) {
                return MathUtils::IsLessThan(angle, GetDirectionAngle(*other), TavoConstants::TavoAngleRadianTolerance);
            });
            sorted.insert(next, definition);
        }

        // In the order of the fitting's connectors. Null entries stand for places that hold no definition in space.
        Definitions SortFittingConnectors(const Definitions& byPlace)
        {
            const IMepConnectorData* main = nullptr;
            for (const IMepConnectorData* const definition : byPlace)
                if (definition && definition->IsPrimary())
                    main = definition;
            const IMepConnectorData* linked = nullptr;
            if (!main)
                Warn(L"不存在主连接点?");
            else if (const int32_t place = main->GetLinkedNumber(); place >= 0 && static_cast<size_t>(place) < byPlace.size())
                linked = byPlace[static_cast<size_t>(place)];
            if (linked == main)
                linked = nullptr;

            Definitions others;
            for (const IMepConnectorData* const definition : byPlace)
                if (definition && definition != main && definition != linked)
                    InsertByDirection(others, definition);
            if (main && !linked && !others.empty())
                Warn(main->GetLinkedNumber() < 0 ? L"不存在与主连接点link的连接点?" : L"link连接点不存在?");
            if (linked)
                others.insert(others.begin(), linked);
            if (main)
                others.insert(others.begin(), main);
            return others;
        }
    } // namespace

    IInstance* CreateFittingInstance(const MepInstanceInput& input, const std::wstring& name, const UniIdentity& implementationUid,
                                     OwnerPtr<IMepFitting> fitting)
    {
        if (!input.Document)
            return Warn(L"pDoc为空");
        auto* const pInstanceType = ObjectCast<IInstanceType>(input.Document->GetElement(input.InstanceTypeId));
        if (!pInstanceType)
            return Warn(L"pInstanceType为空");
        IInstance* const pInstance = pInstanceType->CreateInstance(name, input.CreationFlag, input.CreationOption, false);
        if (!pInstance)
            return Warn(L"pInstance为空");
        CreationGuard guard(pInstance);
        if (input.CategoryUid.IsValid())
            pInstance->GetBasicInformation()->SetCategoryUid(input.CategoryUid);
        pInstance->GetBasicInformation()->SetImplementationUid(implementationUid);
        fitting->SetOwnerElement(pInstance);
        fitting->SetName(pInstanceType->GetBasicInformation()->GetName());
        pInstance->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepInstance, std::move(fitting));
        if (!MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(pInstance, input.AssociatedPlaneId, input.Offset, input.Position))
            return Warn(L"PositionBehavior创建失败");
        pInstance->GetElementStatus()->SetStatusFlag(input.StatusFlag);

        pInstance->SetElementPositionPoints(std::make_unique<MepFittingPositionPoints>(pInstance));
        pInstance->SetInstanceUpdateCustomProcessor(std::make_unique<MepFittingUpdateCustomProcessorForConnectorData>());
        pInstance->SetElementTransformationComponent(std::make_unique<MepFittingTransformationComponent>());
        pInstance->SetElementViewSpecificShapeComponent(std::make_unique<MepInstanceViewSpecificShapeComponent>());
        IMepInstanceBuildingStoreyData::Create(pInstance, input.AssociatedPlaneId);
        pInstance->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<MepFittingParametersCustomizer>(pInstance));
        pInstance->GetElementParameters()->SetParameterGroupOverride(std::make_unique<MepFittingParameterGroupBehavior>());
        guard.Complete();
        return pInstance;
    }

    bool MepFittingUpdateCustomProcessorForConnectorData::PostProcess(IInstance* instance)
    {
        if (!instance)
            return Warn(L"无效的参数");
        const OwnerPtr<IParameter> param = instance->GetElementParameters()->GetParameterByUid(GetParamDef_OutputCustomDataBuiltInParameter()->GetUid());
        if (!IParameter::IsValidParameter(param))
            return Warn(L"获取自定义参数失败");
        const auto* const customDatas = ObjectCast<IMEPConnectorCustomDatas>(param->GetParameterValueStorage());
        if (!customDatas)
            return true; // the family has no connectors

        Definitions byPlace;
        InstanceConnectorUtils::Definitions2d definitions2d;
        for (int i = 0; i < customDatas->GetCount(); ++i)
        {
            const IMepConnectorData* const definition = customDatas->GetData(i);
            const auto* const definition2d = ObjectCast<IMepConnectorData2d>(definition);
            if (definition2d)
                definitions2d.push_back(definition2d);
            byPlace.push_back(definition2d ? nullptr : definition);
        }
        const Definitions order = SortFittingConnectors(byPlace);
        if (order.empty())
            return Warn(L"水管构件的连接点个数不对");
        if (!definitions2d.empty() && definitions2d.size() != order.size())
            Warn(L"二维连接点的个数与三维连接点的个数不一致");

        const IMepInstance* const fitting = TavoAndZundElementConverter::ToMepInstance(std::as_const(instance));
        if (!fitting)
            return Warn(L"无效Mep构件实例");
        auto* const pConnectorManager = const_cast<ConnectorManager*>(ObjectCast<ConnectorManager>(fitting->GetConnectorManager()));
        if (!pConnectorManager)
            return Warn(L"无效pConnectorManager指针");
        const std::vector<OwnerPtr<IConnector>>& connectors = std::as_const(*pConnectorManager).GetConnectors();
        if (connectors.empty())
        {
            for (const IMepConnectorData* const definition : order)
                pConnectorManager->AddConnector(InstanceConnectorUtils::ConvertZundConnectorData(definition, definitions2d));
            return true;
        }
        if (connectors.size() != order.size())
            return Warn(L"水管构件的连接点个数不匹配");
        for (size_t i = 0; i < order.size(); ++i)
            InstanceConnectorUtils::SetConnectorFromZundConnectorData(connectors[i].get(), order[i], definitions2d);
        return true;
    }

    // --- grips ---

    int MepFittingPositionPoints::GetControlPointCount() const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        const IMepInstance* const pPipeFitting = TavoAndZundElementConverter::ToMepInstance(std::as_const(m_OwnerElement));
        if (!pPipeFitting)
            return Warn(L"pPipeFitting为空");
        const IConnectorManager* const pConnectorManager = pPipeFitting->GetConnectorManager();
        return pConnectorManager ? static_cast<int>(pConnectorManager->GetConnectors().size()) : static_cast<int>(Warn(L"pConnectorManager为空"));
    }

    const IConnector* MepFittingPositionPoints::FindConnector(int index) const
    {
        const int count = GetControlPointCount();
        if (count == 0)
            return nullptr;
        if (index < 0 || index >= count)
            return Warn(L"无效index");
        const IMepInstance* const fitting = TavoAndZundElementConverter::ToMepInstance(std::as_const(m_OwnerElement));
        const IConnector* const pConnetor = fitting->GetConnectorManager()->GetConnectors()[static_cast<size_t>(index)].get();
        return pConnetor ? pConnetor : static_cast<const IConnector*>(Warn(L"pConnetor为空"));
    }

    Vector3d MepFittingPositionPoints::GetControlPoint(int index) const
    {
        const IConnector* const connector = FindConnector(index);
        return connector ? connector->GetCoordinate().GetOrigin() : Vector3d();
    }

    void MepFittingPositionPoints::SetControlPoint(int index, const Vector3d& point)
    {
        const IConnector* const connector = FindConnector(index);
        if (!connector)
            return;
        const IElementPosition* const pElementPosition = m_OwnerElement->GetElementPosition();
        if (!pElementPosition)
            return void(Warn(L"pElementPosition为空"));
        IElementPositionPoints* const pBasePointionPoints = GetBaseElementPositionPointsFW();
        if (!pBasePointionPoints)
            return void(Warn(L"pBasePointionPoints为空"));
        const Vector3d move = point - connector->GetCoordinate().GetOrigin();
        pBasePointionPoints->SetControlPoint(0, pElementPosition->GetPointByIndex(0) + move);
        MarkControlPointRdId(index);
    }
} // namespace tavo
