#include "Host/DeviceFamilies.h"

#include <algorithm>

#include "QoFamilyService/MepConnectorData.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundGeometry/Body.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IDocument.h"

using namespace zund;
using Categories = tavo::TavoCategoryUniIdentities;

namespace host
{
    namespace
    {
        const IParameterDefinition* Radius()
        {
            static const IParameterDefinition* const definition =
                IParameterDefinition::Create(GuidUtils::FromName("Device.Radius"), L"公称半径", L"尺寸标注", ParameterStorageType::Double);
            return definition;
        }

        OwnerPtr<IParameter> MakeParameter(const IParameterDefinition* definition)
        {
            return IParameter::CreateParameter(nullptr, definition->GetStorageType(), {}, definition->GetUid(), ParameterProcessType::Type3);
        }

        double GetRadius(const IInstance& instance)
        {
            return instance.GetElementParameters()->GetParameterByUid(Radius()->GetUid())->GetValueAsDouble();
        }

        struct Family
        {
            Device Kind;
            const wchar_t* Name;
            UniIdentity Category;
            int32_t PartType; // 6 sits within a run
            std::pair<Vector3d, Vector3d> Box;
            std::vector<std::pair<Vector3d, Vector3d>> Connectors; // where, and which way out
            bool GrowsWithRadius = false;                          // then places are multiples of it
        };

        constexpr double ThroatWidth = 300;
        constexpr double ThroatHeight = 200;

        const std::vector<Family>& GetFamilies()
        {
            static const std::vector<Family> families{
                {Device::Valve,
                 L"Valve",
                 Categories::BICU_PLUMBING_PIPE_VALVE,
                 6,
                 {{-2, -1.5, -1.5}, {4, 3, 3}},
                 {{{-2, 0, 0}, Vector3d::NegaUnitX}, {{2, 0, 0}, Vector3d::UnitX}},
                 true},
                {Device::Pump,
                 L"Pump",
                 Categories::BICU_PLUMBING_PUMP,
                 -1,
                 {{-200, -150, -150}, {400, 300, 300}},
                 {{{-200, 0, 0}, Vector3d::NegaUnitX}, {{0, 0, 150}, Vector3d::UnitZ}}},
                {Device::Radiator,
                 L"Radiator",
                 Categories::BICU_HVAC_RADIATOR,
                 -1,
                 {{0, -50, 0}, {1000, 100, 600}},
                 {{{0, 0, 50}, Vector3d::NegaUnitX}, {{0, 0, 550}, Vector3d::NegaUnitX}}},
                {Device::AirTerminal,
                 L"AirTerminal",
                 Categories::BICU_HVAC_AIR_TERMINAL,
                 -1,
                 {{-ThroatWidth / 2, -ThroatHeight / 2, 0}, {ThroatWidth, ThroatHeight, 50}},
                 {{{0, 0, 50}, Vector3d::UnitZ}}},
            };
            return families;
        }

        double GetScale(const Family& family, const IInstance& instance)
        {
            return family.GrowsWithRadius ? GetRadius(instance) : 1;
        }

        OwnerPtr<IGraphicsElementShape> CreateShape(const Family& family, const IInstance& instance)
        {
            const double scale = GetScale(family, instance);
            if (scale < Constants::DOUBLE_EPS)
                return nullptr;
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            const Coordinate3d corner(family.Box.first * scale, Vector3d::UnitX, Vector3d::UnitY);
            OwnerPtr<IGraphicsBRepBody> body = IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(corner, family.Box.second * scale));
            body->SetGraphicsNodeId(GraphicsNodeId(1));
            shape->AddChild(std::move(body));
            return shape;
        }

        OwnerPtr<IMepConnectorData> CreateConnector(const Family& family, const IInstance& instance)
        {
            if (family.Kind == Device::AirTerminal)
            {
                OwnerPtr<IDuctConnectorData> connector = IDuctConnectorData::Create();
                connector->SetWidth({ThroatWidth, {}});
                connector->SetHeight({ThroatHeight, {}});
                return connector;
            }
            OwnerPtr<IPipeConnectorData> connector = IPipeConnectorData::Create();
            connector->SetIsUseRadius(true);
            connector->SetRadius({GetRadius(instance), Radius()->GetUid()});
            return connector;
        }

        OwnerPtr<IParameterValueStorage> CreateConnectors(const Family& family, const IInstance& instance)
        {
            OwnerPtr<IMEPConnectorCustomDatas> connectors = IMEPConnectorCustomDatas::Create();
            for (int32_t i = 0; const auto& [point, away] : family.Connectors)
            {
                OwnerPtr<IMepConnectorData> connector = CreateConnector(family, instance);
                const Vector3d up = std::abs(away.GetZ()) > 0.5 ? Vector3d::UnitY : Vector3d::UnitZ;
                connector->SetConnectorId(1010 + 10 * i);
                connector->SetCoordinate(Coordinate3d(point * GetScale(family, instance), up.Cross(away), up));
                connector->SetIsPrimary(i == 0);
                connector->SetLinkedNumber(i < 2 && family.Connectors.size() > 1 ? 1 - i : -1);
                connectors->AddData(std::move(connector));
                ++i;
            }
            return connectors;
        }

        FamilyDefinition MakeDefinition(const Family& family)
        {
            FamilyDefinition definition;
            definition.Name = family.Name;
            definition.CategoryUid = family.Category;
            definition.InstanceParameters.push_back(MakeParameter(Radius()));
            definition.InstanceParameters.back()->SetValueAsDouble(25);
            definition.TypeParameters.push_back(MakeParameter(GetParamDef_DevicePartType()));
            definition.TypeParameters.back()->SetValueAsInt(family.PartType);
            if (family.Kind == Device::AirTerminal)
            {
                definition.TypeParameters.push_back(MakeParameter(GetParamDef_ThroatWidthParameter()));
                definition.TypeParameters.back()->SetValueAsDouble(ThroatWidth);
                definition.TypeParameters.push_back(MakeParameter(GetParamDef_ThroatHeightParameter()));
                definition.TypeParameters.back()->SetValueAsDouble(ThroatHeight);
                definition.TypeParameters.push_back(MakeParameter(GetParamDef_EndTuyereSizeParameter()));
            }
            definition.CreateShape = [&family](const IInstance& instance) { return CreateShape(family, instance); };
            definition.CreateConnectors = [&family](const IInstance& instance) { return CreateConnectors(family, instance); };
            return definition;
        }
    } // namespace

    void RegisterDeviceFamilies()
    {
        for (const Family& family : GetFamilies())
            FamilyLibrary::Register(family.Name, MakeDefinition(family));
    }

    DeviceTypes LoadDeviceFamilies(IDocument* document)
    {
        RegisterDeviceFamilies();
        DeviceTypes types;
        for (const Family& family : GetFamilies())
        {
            const IFamily* const loaded = FamilyLibrary::Load(document, family.Name);
            IInstanceType* const type = loaded ? loaded->GetInstanceTypes().front() : nullptr;
            if (!tavo::IMepDeviceType::Create(type))
                return {};
            type->GetBasicInformation()->SetName(L"标准"); // such types take the sizes of the run
            types.emplace(family.Kind, type->GetElementId());
        }
        return types;
    }

    OwnerPtr<IParameterValueStorage> CreateElectricalConnector(const IInstance&)
    {
        OwnerPtr<IElectricalConnectorData> connector = IElectricalConnectorData::Create();
        connector->SetConnectorId(1010);
        connector->SetIsPrimary(true);
        OwnerPtr<IMEPConnectorCustomDatas> connectors = IMEPConnectorCustomDatas::Create();
        connectors->AddData(std::move(connector));
        return connectors;
    }

    ElementId PlaceDevice(IDocument* document, const ElementId& typeId, const ElementId& levelId, const Vector3d& point)
    {
        tavo::MepInstanceInput input;
        input.Document = document;
        input.InstanceTypeId = typeId;
        input.AssociatedPlaneId = levelId;
        input.CategoryUid = document->GetElement(typeId)->GetBasicInformation()->GetCategoryUid();
        input.Position = point;
        tavo::IMepDevice* const device = tavo::IMepDevice::Create(input);
        if (!device)
            return {};
        device->Regenerate();
        return device->GetElementId();
    }
} // namespace host
