/*
 * Builds placeable devices in code. A table gives each kind its category, its functions for shape
 * and connectors and the places of those connectors, and from every row comes a family definition
 * that FamilyLibrary keeps by name. The definition holds callbacks, which read sizes from the
 * instance they are given and return its shape or its connectors. Loading registers the families
 * first, then hands back one type id per kind, which PlaceDevice turns into an instance on a
 * level.
 */
#include "Host/DeviceFamilies.h"

#include <algorithm>

#include "Host/FittingFamilies.h"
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
        // The uid is made from the string "Device.Radius", and GetRadius finds the value on an
        // instance by that uid. With another string, instances that hold the old uid would read as
        // 0.
        const IParameterDefinition* DeviceRadius()
        {
            static const IParameterDefinition* const definition =
                IParameterDefinition::Create(GuidUtils::FromName("Device.Radius"), L"公称半径", L"尺寸标注", ParameterStorageType::Double);
            return definition;
        }

        // Belongs to no document and has no value yet: callers that need one set it through back()
        // right after pushing the result.
        OwnerPtr<IParameter> MakeParameter(const IParameterDefinition* definition)
        {
            return IParameter::CreateParameter(nullptr, definition->GetStorageType(), {}, definition->GetUid(), ParameterProcessType::Type3);
        }

        double GetRadius(const IInstance& instance) // 0 where a damaged document has lost it
        {
            const OwnerPtr<IParameter> radius = instance.GetElementParameters()->GetParameterByUid(DeviceRadius()->GetUid());
            return radius ? radius->GetValueAsDouble() : 0;
        }

        // --- drawings ---

        using Shape = OwnerPtr<IGraphicsElementShape>;

        // The box reaches from corner by size along X, Y and Z, so one that is centred on the
        // origin needs a corner of minus half its size.
        Shape DrawBox(const Vector3d& corner, const Vector3d& size)
        {
            Shape shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            OwnerPtr<IGraphicsBRepBody> body =
                IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(Coordinate3d(corner, Vector3d::UnitX, Vector3d::UnitY), size));
            if (!body) // a size that was typed may be none
                return nullptr;
            body->SetGraphicsNodeId(GraphicsNodeId(1));
            shape->AddChild(std::move(body));
            return shape;
        }

        // Takes owners of different curve types, here lines and arcs. They stay with the caller,
        // whose temporaries live until the whole call expression ends, so the raw pointers hold
        // throughout the loop.
        template <class... Lines>
        Shape DrawSymbol(const Lines&... lines)
        {
            Shape shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            // The cast gives the pointers one type; a list that mixes ILine3d and IArc3d pointers
            // has none to deduce.
            for (const ICurve3d* const line : {static_cast<const ICurve3d*>(lines.get())...})
            {
                OwnerPtr<IGraphicsCurve3d> node = IGraphicsCurve3d::Create(line);
                node->SetVisibilityFilter(IGraphicsNodeVisibilityFilter::Create());
                shape->AddChild(std::move(node));
            }
            return shape;
        }
        OwnerPtr<ILine3d> Line(const Vector3d& start, const Vector3d& end)
        {
            return ILine3d::Create(start, end);
        }
        OwnerPtr<IArc3d> Circle(double radius)
        {
            return IArc3d::Create(Vector3d(), Vector3d::UnitX, Vector3d::UnitY, radius, 0, Constants::MATH_2PI, true);
        }

        // All sizes are multiples of the radius: with 25 the box runs from -50 to 50 along X. Its
        // ends match the places -2 and 2 in the table, which CreateConnectors scales by the same
        // radius.
        Shape DrawValve(const IInstance& instance)
        {
            const double radius = GetRadius(instance);
            return radius < Constants::DOUBLE_EPS ? nullptr : DrawBox(Vector3d(-2, -1.5, -1.5) * radius, Vector3d(4, 3, 3) * radius);
        }
        Shape DrawPump(const IInstance&)
        {
            // The faces at X = -200 and Z = 150 carry the two connectors of the table, so a change
            // of the box has to move them too.
            return DrawBox({-200, -150, -150}, {400, 300, 300});
        }
        Shape DrawRadiator(const IInstance&)
        {
            // Starts at X = 0 instead of around the origin: both connectors sit on that end face,
            // at heights 50 and 550.
            return DrawBox({0, -50, 0}, {1000, 100, 600});
        }
        Shape DrawLongRadiator(const IInstance&)
        {
            return DrawBox({0, -50, 0}, {1600, 100, 600});
        }
        Shape DrawWashbasin(const IInstance&)
        {
            // The underside lies at Z = 650, where the table puts the connector that faces down.
            return DrawBox({-250, -200, 650}, {500, 400, 200});
        }
        Shape DrawToilet(const IInstance&)
        {
            return DrawBox({-180, -300, 0}, {360, 600, 400});
        }

        // Shared by the drawing, by JoinThroat and by the type parameters in MakeDefinition, which
        // have to tell the same size.
        constexpr double ThroatWidth = 300;
        constexpr double ThroatHeight = 200;
        constexpr double TerminalDepth = 50;
        Shape DrawAirTerminal(const IInstance&)
        {
            return DrawBox({-ThroatWidth / 2, -ThroatHeight / 2, -TerminalDepth}, {ThroatWidth, ThroatHeight, TerminalDepth}); // under the duct
        }

        // The table puts the damper's connectors half of this to each side of the origin, on the
        // end faces of the box.
        constexpr double DamperLength = 200;
        double GetSize(const IInstance& instance, Parameter parameter)
        {
            return ReadSize(instance, parameter).Value;
        }
        Shape DrawDamper(const IInstance& instance)
        {
            // Added on every side: the default 500 by 250 gives a box of 560 by 310, with the
            // width along Y and the height along Z as in the connectors' frames.
            constexpr double frame = 30;
            const double width = GetSize(instance, Width) + 2 * frame, height = GetSize(instance, Height) + 2 * frame;
            return DrawBox({-DamperLength / 2, -width / 2, -height / 2}, {DamperLength, width, height});
        }

        // A circle with a cross.
        Shape DrawLamp(const IInstance&)
        {
            constexpr double radius = 200;
            // Brings the ends of the cross onto the circle: 200 / sqrt(2) is about 141.4 in X and
            // in Y.
            const double reach = radius / std::sqrt(2.0);
            return DrawSymbol(Circle(radius), Line({-reach, -reach, 0}, {reach, reach, 0}), Line({-reach, reach, 0}, {reach, -reach, 0}));
        }
        // A small circle with a hook.
        Shape DrawSwitch(const IInstance&)
        {
            // The hook starts at (42, 42), about 59.4 from the centre, so it meets the circle of
            // 60 at 45 degrees.
            return DrawSymbol(Circle(60), Line({42, 42, 0}, {200, 200, 0}), Line({200, 200, 0}, {260, 140, 0}));
        }
        // A box with a diagonal.
        Shape DrawBoard(const IInstance&)
        {
            const Vector3d a(-300, -100, 0), b(300, -100, 0), c(300, 100, 0), d(-300, 100, 0);
            return DrawSymbol(Line(a, b), Line(b, c), Line(c, d), Line(d, a), Line(a, c));
        }

        // --- connectors ---

        using Connector = OwnerPtr<IMepConnectorData>;

        Connector JoinPipe(const IInstance& instance)
        {
            OwnerPtr<IPipeConnectorData> connector = IPipeConnectorData::Create();
            connector->SetIsUseRadius(true);
            // The value travels with the uid of the parameter that it was read from.
            connector->SetRadius({GetRadius(instance), DeviceRadius()->GetUid()});
            return connector;
        }
        Connector JoinThroat(const IInstance&)
        {
            OwnerPtr<IDuctConnectorData> connector = IDuctConnectorData::Create();
            // These sizes are constants and not read from the instance, so they carry an empty
            // uid.
            connector->SetWidth({ThroatWidth, {}});
            connector->SetHeight({ThroatHeight, {}});
            return connector;
        }
        Connector JoinDuct(const IInstance& instance)
        {
            OwnerPtr<IDuctConnectorData> connector = IDuctConnectorData::Create();
            connector->SetWidth(ReadSize(instance, Width));
            connector->SetHeight(ReadSize(instance, Height));
            return connector;
        }
        Connector JoinWire(const IInstance&)
        {
            return IElectricalConnectorData::Create();
        }

        // One row of the table. Draw and CreateConnector get the instance on each call, so a row
        // holds no state of an instance.
        struct Family
        {
            Device Kind;
            const wchar_t* Name;
            UniIdentity Category;
            int32_t PartType; // 6 sits within a run
            Shape (*Draw)(const IInstance& instance);
            Connector (*CreateConnector)(const IInstance& instance);
            // Directions are unit vectors along an axis. The order matters: the first entry
            // becomes the primary connector, and the first two are linked to each other.
            std::vector<std::pair<Vector3d, Vector3d>> Connectors; // where, and which way out
            bool GrowsWithRadius = false;                          // then places are multiples of it
            double Radius = 25;                                    // at first
        };

        // Static, because the callbacks made in MakeDefinition keep references to the rows: the
        // vector has to outlive them, and its rows may not move.
        const std::vector<Family>& GetFamilies()
        {
            const Vector3d x = Vector3d::UnitX, z = Vector3d::UnitZ;
            // The last values of a row may be left out: then places are absolute and the radius
            // starts at 25, as for the pump.
            static const std::vector<Family> families{
                {Device::Valve, L"Valve", Categories::BICU_PLUMBING_PIPE_VALVE, 6, DrawValve, JoinPipe, {{{-2, 0, 0}, -x}, {{2, 0, 0}, x}}, true},
                {Device::Pump, L"Pump", Categories::BICU_PLUMBING_PUMP, -1, DrawPump, JoinPipe, {{{-200, 0, 0}, -x}, {{0, 0, 150}, z}}},
                {Device::Radiator, L"Radiator", Categories::BICU_HVAC_RADIATOR, -1, DrawRadiator, JoinPipe, {{{0, 0, 50}, -x}, {{0, 0, 550}, -x}}, false, 10},
                {Device::LongRadiator,
                 L"LongRadiator",
                 Categories::BICU_HVAC_RADIATOR,
                 -1,
                 DrawLongRadiator,
                 JoinPipe,
                 {{{0, 0, 50}, -x}, {{0, 0, 550}, -x}},
                 false,
                 10},
                {Device::AirTerminal, L"AirTerminal", Categories::BICU_HVAC_AIR_TERMINAL, -1, DrawAirTerminal, JoinThroat, {{{0, 0, 0}, z}}},
                {Device::Damper,
                 L"Damper",
                 Categories::BICU_HVAC_DUCT_VALVE,
                 6,
                 DrawDamper,
                 JoinDuct,
                 {{{-DamperLength / 2, 0, 0}, -x}, {{DamperLength / 2, 0, 0}, x}}},
                {Device::Washbasin, L"Washbasin", Categories::BICU_PLUMBING_PLUMBING_FIXTURE, -1, DrawWashbasin, JoinPipe, {{{0, 0, 650}, -z}}},
                {Device::Toilet, L"Toilet", Categories::BICU_PLUMBING_PLUMBING_FIXTURE, -1, DrawToilet, JoinPipe, {{{0, 0, 0}, -z}}, false, 50},
                {Device::Lamp, L"Lamp", Categories::BICU_ELECTRICAL_LIGHTING_FIXTURE, -1, DrawLamp, JoinWire, {{{0, 0, 0}, z}}},
                {Device::Switch, L"Switch", Categories::BICU_ELECTRICAL_SWITCH, -1, DrawSwitch, JoinWire, {{{0, 0, 0}, z}}},
                {Device::Board, L"Board", Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD, -1, DrawBoard, JoinWire, {{{0, 0, 0}, z}}},
            };
            return families;
        }

        // Runs the row's CreateConnector once for each place, and adds what all kinds have in
        // common: id, frame, primary flag and link.
        OwnerPtr<IParameterValueStorage> CreateConnectors(const Family& family, const IInstance& instance)
        {
            // For a valve of radius 25 the place (-2, 0, 0) becomes (-50, 0, 0).
            const double scale = family.GrowsWithRadius ? GetRadius(instance) : 1;
            OwnerPtr<IMEPConnectorCustomDatas> connectors = IMEPConnectorCustomDatas::Create();
            for (int32_t i = 0; const auto& [point, away] : family.Connectors)
            {
                Connector connector = family.CreateConnector(instance);
                // up has to stand square to away, or their cross product would be zero. So a
                // connector that faces up or down takes Y, the others Z. The frame's third axis
                // then points out: for away = Z, Y x Z gives X, and X x Y is Z again.
                const Vector3d up = std::abs(away.GetZ()) > 0.5 ? Vector3d::UnitY : Vector3d::UnitZ;
                // Ids go 1010, 1020 and so on by place in the row, so reordering a row's places
                // changes which connector an id names.
                connector->SetConnectorId(1010 + 10 * i);
                connector->SetCoordinate(Coordinate3d(point * scale, up.Cross(away), up));
                connector->SetIsPrimary(i == 0);
                // The link is an index and not an id: 0 names 1, and 1 names 0. A lone connector
                // has -1.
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
            // Every family gets the radius, also those joined by ducts or wires, whose connectors
            // don't read it.
            definition.InstanceParameters.push_back(MakeParameter(DeviceRadius()));
            definition.InstanceParameters.back()->SetValueAsDouble(family.Radius);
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
            // These are the definitions that duct fittings use as well, so JoinDuct and DrawDamper
            // can read them with ReadSize.
            if (family.Kind == Device::Damper)
                for (const auto& [parameter, size] : {std::pair(&Width, 500.0), std::pair(&Height, 250.0)})
                {
                    definition.InstanceParameters.push_back(MakeParameter(parameter()));
                    definition.InstanceParameters.back()->SetValueAsDouble(size);
                }
            definition.CreateShape = family.Draw;
            definition.CreateConnectors = [&family](const IInstance& instance) { return CreateConnectors(family, instance); };
            return definition;
        }
    } // namespace

    // LoadDeviceFamilies runs this too, so a name can be registered more than once, each time with
    // an equal definition.
    void RegisterDeviceFamilies()
    {
        for (const Family& family : GetFamilies())
            FamilyLibrary::Register(family.Name, MakeDefinition(family));
    }

    // All or nothing: if one family gives no usable type the map is empty, so a caller that gets a
    // filled one has an id for each Device. Families loaded before the failing one aren't taken
    // out of the document here.
    DeviceTypes LoadDeviceFamilies(IDocument* document)
    {
        RegisterDeviceFamilies();
        DeviceTypes types;
        for (const Family& family : GetFamilies())
        {
            const IFamily* const loaded = FamilyLibrary::Load(document, family.Name);
            // A loaded family has to have at least one type; the first is the one handed out.
            IInstanceType* const type = loaded ? loaded->GetInstanceTypes().front() : nullptr;
            if (!tavo::IMepDeviceType::Create(type))
                return {};
            type->GetBasicInformation()->SetName(L"标准"); // such types take the sizes of the run
            types.emplace(family.Kind, type->GetElementId());
        }
        return types;
    }

    // The id is the one that CreateConnectors gives to a first connector. No coordinate is set, so
    // the connector keeps the one it is created with.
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
        // typeId has to name an element of this document, as the instance takes its category from
        // it.
        input.CategoryUid = document->GetElement(typeId)->GetBasicInformation()->GetCategoryUid();
        input.Position = point;
        tavo::IMepDevice* const device = tavo::IMepDevice::Create(input);
        // The empty id tells the caller that nothing was placed.
        if (!device)
            return {};
        device->Regenerate();
        return device->GetElementId();
    }
} // namespace host
