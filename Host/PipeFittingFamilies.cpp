#include "Host/PipeFittingFamilies.h"

#include <algorithm>

#include "QoFamilyService/MepConnectorData.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Family.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;
using tavo::FittingPartType;

namespace host
{
    namespace
    {
        constexpr double Pi = Constants::MATH_PI;
        constexpr double RightAngle = Pi / 2;

        // --- driving parameters ---

        using Parameter = const IParameterDefinition* (*)();

        template <size_t Length>
        const IParameterDefinition* Define(const char (&name)[Length], const wchar_t* text)
        {
            return IParameterDefinition::Create(GuidUtils::FromName(name), text, L"尺寸标注", ParameterStorageType::Double);
        }
        const IParameterDefinition* Radius()
        {
            static const IParameterDefinition* const definition = Define("PipeFitting.Radius", L"公称半径");
            return definition;
        }
        const IParameterDefinition* SecondRadius() // of a branch, or of the other end of a transition
        {
            static const IParameterDefinition* const definition = Define("PipeFitting.SecondRadius", L"公称半径2");
            return definition;
        }
        const IParameterDefinition* Angle()
        {
            static const IParameterDefinition* const definition = Define("PipeFitting.Angle", L"角度");
            return definition;
        }
        const IParameterDefinition* SecondAngle()
        {
            static const IParameterDefinition* const definition = Define("PipeFitting.SecondAngle", L"角度2");
            return definition;
        }

        double Read(const IInstance& instance, Parameter parameter)
        {
            const OwnerPtr<IParameter> value = instance.GetElementParameters()->GetParameterByUid(parameter()->GetUid());
            return IParameter::IsValidParameter(value) ? value->GetValueAsDouble() : 0;
        }

        OwnerPtr<IParameter> MakeParameter(Parameter parameter)
        {
            return IParameter::CreateParameter(nullptr, parameter()->GetStorageType(), {}, parameter()->GetUid(), ParameterProcessType::Type3);
        }

        // --- what a family draws, in its own coordinates ---

        struct Port
        {
            Vector3d Point;
            Vector3d Away; // out of the fitting
            Vector3d Up;
            Parameter Radius = nullptr;
            Parameter Angle = nullptr;
        };
        struct Drawing
        {
            std::vector<Port> Ports; // the main one, the one linked to it, then the others
            std::vector<OwnerPtr<IBody>> Bodies;
            std::vector<OwnerPtr<ICurve3d>> Axes;

            void AddTube(const Vector3d& start, const Vector3d& end, double radius)
            {
                Bodies.push_back(QoBodyBuilder::CreateSolidCylinder(start, end, radius));
                Axes.push_back(ILine3d::Create(start, end));
            }
            void AddBentTube(std::vector<OwnerPtr<ICurve3d>> path, double radius);
            void AddObliqueTube(const Vector3d& start, const Vector3d& end, double radius); // its ends stand square to X
            void AddCone(const Vector3d& start, double length, double startRadius, double endRadius);
        };

        OwnerPtr<IPolygon> MakeDisc(double radius)
        {
            std::vector<OwnerPtr<ICurve2d>> circle;
            circle.push_back(IArc2d::Create(Vector2d(), radius, 0, 2 * Pi, true));
            OwnerPtr<IPolygon> disc = IPolygon::Create();
            disc->AddLoop(IPolyCurve::Create(std::move(circle)).get());
            return disc;
        }

        void Drawing::AddBentTube(std::vector<OwnerPtr<ICurve3d>> path, double radius)
        {
            std::vector<const ICurve3d*> curves;
            for (const OwnerPtr<ICurve3d>& curve : path)
                curves.push_back(curve.get());
            Bodies.push_back(QoBodyBuilder::CreateSweepBody(MakeDisc(radius).get(), curves, Vector3d::UnitZ, 0));
            std::ranges::move(path, std::back_inserter(Axes));
        }

        void Drawing::AddObliqueTube(const Vector3d& start, const Vector3d& end, double radius)
        {
            const Vector3d way = end - start;
            Bodies.push_back(
                QoBodyBuilder::CreateExtrudeBody(Coordinate3d(start, Vector3d::UnitY, Vector3d::UnitZ), MakeDisc(radius).get(), way, 0, way.GetLength()));
            Axes.push_back(ILine3d::Create(start, end));
        }

        void Drawing::AddCone(const Vector3d& start, double length, double startRadius, double endRadius)
        {
            const OwnerPtr<IPolyCurve> outline = IPolyCurve::Create(std::vector<Vector2d>{{0, 0}, {length, 0}, {length, endRadius}, {0, startRadius}});
            const OwnerPtr<IPolygon> profile = IPolygon::Create();
            profile->AddLoop(outline.get());
            const OwnerPtr<ILine2d> axis = ILine2d::Create(Vector2d(), Vector2d(length, 0));
            Bodies.push_back(QoBodyBuilder::CreateRevolveBody(Coordinate3d(start, Vector3d::UnitX, Vector3d::UnitY), profile.get(), axis.get(), 0, 2 * Pi));
            Axes.push_back(ILine3d::Create(start, start + Vector3d::UnitX * length));
        }

        Drawing DrawElbow(const IInstance& instance)
        {
            const double radius = Read(instance, Radius);
            const double angle = Read(instance, Angle);
            const double bend = 3 * radius;
            const double leg = bend * std::tan(angle / 2);
            const Vector3d away(std::cos(angle), std::sin(angle), 0);
            Drawing drawing;
            drawing.Ports = {{Vector3d::UnitX * -leg, Vector3d::NegaUnitX, Vector3d::UnitZ, Radius, Angle}, {away * leg, away, Vector3d::UnitZ, Radius, Angle}};
            if (angle < Constants::ANGLE_EPS)
                return drawing;
            std::vector<OwnerPtr<ICurve3d>> path;
            path.push_back(IArc3d::Create(Vector3d(-leg, bend, 0), Vector3d::UnitX, Vector3d::UnitY, bend, -RightAngle, angle - RightAngle, true));
            drawing.AddBentTube(std::move(path), radius);
            return drawing;
        }

        // The run lies along X. Each branch leaves it at its angle, the first one towards -Y, the second one towards +Y.
        Drawing DrawJunction(const IInstance& instance, const std::vector<Parameter>& angles)
        {
            const double radius = Read(instance, Radius);
            const double branchRadius = Read(instance, SecondRadius);
            Drawing drawing;
            double half = 0;
            double side = -1;
            for (const Parameter parameter : angles)
            {
                const double angle = Read(instance, parameter);
                const double sine = std::max(std::sin(angle), 0.1);
                const double lean = std::abs(std::cos(angle));
                half = std::max(half, (branchRadius + radius * lean) / sine + radius / 2);
                const Vector3d away(std::cos(angle), side * std::sin(angle), 0);
                const Vector3d end = away * ((radius + branchRadius * lean) / sine + branchRadius / 2);
                drawing.Ports.push_back({end, away, Vector3d::UnitZ, SecondRadius, parameter});
                drawing.AddTube(Vector3d(), end, branchRadius);
                side = -side;
            }
            const Vector3d end = Vector3d::UnitX * half;
            drawing.Ports.insert(drawing.Ports.begin(), {{-end, Vector3d::NegaUnitX, Vector3d::UnitZ, Radius, angles.front()},
                                                         {end, Vector3d::UnitX, Vector3d::UnitZ, Radius, angles.front()}});
            drawing.AddTube(-end, end, radius);
            return drawing;
        }

        Drawing DrawTee(const IInstance& instance)
        {
            return DrawJunction(instance, {Angle});
        }

        Drawing DrawCross(const IInstance& instance)
        {
            return DrawJunction(instance, {Angle, SecondAngle});
        }

        // An eccentric one narrows in its first half, and goes aside in the second.
        Drawing DrawTransition(const IInstance& instance)
        {
            const double radius = Read(instance, Radius);
            const double endRadius = Read(instance, SecondRadius);
            const double half = Read(instance, GetParamDef_TransitionLengthParameter) / 2;
            const Vector3d start(-half, 0, 0);
            const Vector3d end(half, Read(instance, GetParamDef_OffsetWidthParameter), Read(instance, GetParamDef_OffsetHeightParameter));
            const bool isStraight = std::hypot(end.GetY(), end.GetZ()) <= Constants::DOUBLE_EPS;
            Drawing drawing;
            drawing.Ports = {{start, Vector3d::NegaUnitX, Vector3d::UnitY, Radius}, {end, Vector3d::UnitX, Vector3d::UnitY, SecondRadius}};
            drawing.AddCone(start, isStraight ? 2 * half : half, radius, endRadius);
            if (!isStraight)
                drawing.AddObliqueTube(Vector3d(), end, endRadius);
            return drawing;
        }

        // Stands on the axis of the main pipe, and reaches out of it.
        Drawing DrawTap(const IInstance& instance)
        {
            const double mainRadius = Read(instance, Radius);
            const double radius = Read(instance, SecondRadius);
            const Vector3d end(mainRadius + radius, 0, 0);
            Drawing drawing;
            drawing.Ports = {{Vector3d(), Vector3d::NegaUnitX, Vector3d::UnitY, Radius}, {end, Vector3d::UnitX, Vector3d::UnitY, SecondRadius}};
            const Vector3d start(std::sqrt(std::max(0.0, mainRadius * mainRadius - radius * radius)), 0, 0);
            drawing.Bodies.push_back(QoBodyBuilder::CreateSolidCylinder(start, end, radius));
            drawing.Axes.push_back(ILine3d::Create(Vector3d(), end)); // meets that of the main pipe
            return drawing;
        }

        Drawing DrawCap(const IInstance& instance)
        {
            const double radius = Read(instance, Radius);
            Drawing drawing;
            drawing.Ports = {{Vector3d(), Vector3d::NegaUnitX, Vector3d::UnitY, Radius}};
            drawing.AddTube(Vector3d(), Vector3d(radius / 2, 0, 0), radius);
            return drawing;
        }

        // Dips below the pipes that it joins, and keeps the water there.
        Drawing DrawTrap(const IInstance& instance)
        {
            const double radius = Read(instance, Radius);
            const double bend = 2 * radius;
            const auto at = [&](double x, double y) { return Vector3d(bend * x, bend * y, 0); };
            const double diagonal = std::sqrt(0.5);
            Drawing drawing;
            drawing.Ports = {{at(-2, 0), Vector3d::NegaUnitX, Vector3d::UnitY, Radius}, {at(2, 0), Vector3d::UnitX, Vector3d::UnitY, Radius}};
            std::vector<OwnerPtr<ICurve3d>> path;
            path.push_back(IArc3d::Create(at(-2, 0), at(-1, -1), at(diagonal - 2, diagonal - 1)));
            path.push_back(IArc3d::Create(at(-1, -1), at(1, -1), at(0, -2)));
            path.push_back(IArc3d::Create(at(1, -1), at(2, 0), at(2 - diagonal, diagonal - 1)));
            drawing.AddBentTube(std::move(path), radius);
            return drawing;
        }

        Drawing DrawUnion(const IInstance& instance)
        {
            const double radius = Read(instance, Radius);
            const Vector3d end(radius / 2, 0, 0);
            Drawing drawing;
            drawing.Ports = {{-end, Vector3d::NegaUnitX, Vector3d::UnitY, Radius}, {end, Vector3d::UnitX, Vector3d::UnitY, Radius}};
            drawing.AddTube(-end, end, 1.2 * radius);
            return drawing;
        }

        // --- the families ---

        struct Family
        {
            FittingPartType PartType;
            const wchar_t* Name;
            Drawing (*Draw)(const IInstance& instance);
            std::vector<std::pair<Parameter, double>> Parameters; // with their first values
        };

        const std::vector<Family>& GetFamilies()
        {
            static const std::vector<Family> families{
                {FittingPartType::Elbow, L"弯头", DrawElbow, {{Radius, 50}, {Angle, RightAngle}}},
                {FittingPartType::Tee, L"三通", DrawTee, {{Radius, 50}, {SecondRadius, 50}, {Angle, RightAngle}}},
                {FittingPartType::Cross, L"四通", DrawCross, {{Radius, 50}, {SecondRadius, 50}, {Angle, RightAngle}, {SecondAngle, RightAngle}}},
                {FittingPartType::Transition,
                 L"变径",
                 DrawTransition,
                 {{Radius, 50},
                  {SecondRadius, 40},
                  {GetParamDef_TransitionLengthParameter, 100},
                  {GetParamDef_OffsetWidthParameter, 0},
                  {GetParamDef_OffsetHeightParameter, 0}}},
                {FittingPartType::Tap, L"接头", DrawTap, {{Radius, 50}, {SecondRadius, 25}}},
                {FittingPartType::Cap, L"管帽", DrawCap, {{Radius, 50}}},
                {FittingPartType::Trap, L"存水弯", DrawTrap, {{Radius, 50}}},
                {FittingPartType::Union, L"活接头", DrawUnion, {{Radius, 50}}},
            };
            return families;
        }

        std::wstring GetPath(const Family& family)
        {
            return std::wstring(L"水管管件/") + family.Name;
        }

        // False for a fitting without size, and for an elbow that turns right back.
        bool CanBeMade(const IInstance& instance, const Drawing& drawing)
        {
            return std::ranges::all_of(drawing.Ports, [&](const Port& port) {
                return Read(instance, port.Radius) > Constants::DOUBLE_EPS && port.Point.GetLength() < Constants::MAX_MODEL_SIZE;
            });
        }

        // Solids where all is drawn to size, else lines.
        OwnerPtr<IGraphicsElementShape> CreateShape(const IInstance& instance, Drawing drawing)
        {
            if (!CanBeMade(instance, drawing))
                return nullptr;
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->SetIsEdgeSnappable(true);
            if (const IGraphicsStyleManager* const styles = instance.GetDocument()->GetGraphicsStyleManager())
                shape->SetGraphicsStyleId(styles->GetGraphicsStyleIdByCategoryUid(instance.GetBasicInformation()->GetCategoryUid()));
            int32_t nodeId = 0;
            const auto add = [&](OwnerPtr<IGraphicsNode> node, VisibilityType levels) {
                if (!node)
                    return;
                node->SetGraphicsNodeId(GraphicsNodeId(++nodeId));
                node->SetIsSnappable(true);
                node->SetIsEdgeSnappable(true);
                node->SetVisibilityFilter(IGraphicsNodeVisibilityFilter::Create(static_cast<uint32_t>(levels)));
                shape->AddChild(std::move(node));
            };
            for (OwnerPtr<IBody>& body : drawing.Bodies)
                if (body)
                    add(IGraphicsBRepBody::Create(std::move(body)), VisibilityType::Fine);
            for (const OwnerPtr<ICurve3d>& axis : drawing.Axes)
                add(IGraphicsCurve3d::Create(axis.get()), VisibilityType::Coarse | VisibilityType::Medium);
            return shape;
        }

        OwnerPtr<IParameterValueStorage> CreateConnectors(const IInstance& instance, const Drawing& drawing)
        {
            if (!CanBeMade(instance, drawing))
                return nullptr;
            const auto getSize = [&](Parameter parameter) {
                return parameter ? ConnectorSize{Read(instance, parameter), parameter()->GetUid()} : ConnectorSize();
            };
            OwnerPtr<IMEPConnectorCustomDatas> connectors = IMEPConnectorCustomDatas::Create();
            for (int32_t i = 0; const Port& port : drawing.Ports)
            {
                OwnerPtr<IPipeConnectorData> connector = IPipeConnectorData::Create();
                connector->SetConnectorId(i);
                connector->SetCoordinate(Coordinate3d(port.Point, port.Up.Cross(port.Away), port.Up));
                connector->SetIsPrimary(i == 0);
                connector->SetLinkedNumber(i < 2 && drawing.Ports.size() > 1 ? 1 - i : -1);
                connector->SetIsUseRadius(true);
                connector->SetRadius(getSize(port.Radius));
                connector->SetAngle(getSize(port.Angle));
                connectors->AddData(std::move(connector));
                ++i;
            }
            return connectors;
        }

        FamilyDefinition MakeDefinition(const Family& family)
        {
            FamilyDefinition definition;
            definition.Name = family.Name;
            definition.CategoryUid = tavo::TavoCategoryUniIdentities::BICU_PIPE_FITTING;
            for (const auto& [parameter, value] : family.Parameters)
            {
                definition.InstanceParameters.push_back(MakeParameter(parameter));
                definition.InstanceParameters.back()->SetValueAsDouble(value);
            }
            for (const Parameter parameter : {GetParamDef_FittingPartType, GetParamDef_CrossMethod, GetParamDef_KCoefficient})
                definition.TypeParameters.push_back(MakeParameter(parameter));
            definition.TypeParameters.front()->SetValueAsInt(static_cast<int>(family.PartType));
            definition.CreateShape = [draw = family.Draw](const IInstance& instance) { return CreateShape(instance, draw(instance)); };
            definition.CreateConnectors = [draw = family.Draw](const IInstance& instance) { return CreateConnectors(instance, draw(instance)); };
            return definition;
        }
    } // namespace

    void RegisterPipeFittingFamilies()
    {
        for (const Family& family : GetFamilies())
            FamilyLibrary::Register(GetPath(family), MakeDefinition(family));
    }

    PipeFittingTypes LoadPipeFittingFamilies(IDocument* document)
    {
        RegisterPipeFittingFamilies();
        PipeFittingTypes types;
        for (const Family& family : GetFamilies())
        {
            const IFamily* const loaded = FamilyLibrary::Load(document, GetPath(family));
            IInstanceType* const type = loaded ? loaded->GetInstanceTypes().front() : nullptr;
            tavo::IPipeFittingType* const fittingType = type ? tavo::IPipeFittingType::Create(type) : nullptr;
            if (!fittingType)
                return {};
            fittingType->SetPartType(family.PartType);
            types.emplace(family.PartType, type->GetElementId());
        }
        return types;
    }

    void AddPipeFittingRules(const PipeFittingTypes& types, tavo::RoutingPreferenceManagerInput& input)
    {
        using Group = tavo::RoutingPreferenceRuleGroupType;
        for (const auto& [group, partType] : {std::pair(Group::Elbows, FittingPartType::Elbow), std::pair(Group::Junctions, FittingPartType::Tee),
                                              std::pair(Group::Crosses, FittingPartType::Cross), std::pair(Group::Transitions, FittingPartType::Transition)})
            input.Rules[group].push_back({Constants::MAX_MODEL_SIZE, -Constants::MAX_MODEL_SIZE, types.at(partType)});
    }
} // namespace host
