/*
 * Draws fittings from the parameters of an instance, and turns catalogues of them into registered
 * families, loaded types and routing rules. A draw function reads sections and angles and returns
 * a FittingDrawing of solid bodies, axis curves and ports. CreateShape makes graphics of the
 * bodies and axes, and CreateConnectors makes connectors of the ports; each gets a fresh drawing,
 * so the two agree as long as drawing depends on the instance alone. Ports have a fixed order,
 * with the two ends of a run first.
 */
#include "Host/FittingFamilies.h"

#include <algorithm>

#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;
using tavo::FittingPartType;

namespace host
{
    // Functions like this one serve as values of type Parameter: sections and catalogues hold a
    // pointer to one, and call it for the uid or the storage type. A null pointer stands for a
    // size that a section doesn't have. The definition is made at the first call, and later calls
    // return the same one.
    const IParameterDefinition* Radius()
    {
        static const IParameterDefinition* const definition = DefineFittingSize("PipeFitting.Radius", L"公称半径");
        return definition;
    }
    const IParameterDefinition* SecondRadius()
    {
        static const IParameterDefinition* const definition = DefineFittingSize("PipeFitting.SecondRadius", L"公称半径2");
        return definition;
    }
    // The full width, which ReadSection halves. Dampers use this and Height as well.
    const IParameterDefinition* Width()
    {
        static const IParameterDefinition* const definition = DefineFittingSize("DuctFitting.Width", L"公称宽度");
        return definition;
    }
    const IParameterDefinition* Height()
    {
        static const IParameterDefinition* const definition = DefineFittingSize("DuctFitting.Height", L"公称高度");
        return definition;
    }
    const IParameterDefinition* SecondWidth()
    {
        static const IParameterDefinition* const definition = DefineFittingSize("DuctFitting.SecondWidth", L"公称宽度2");
        return definition;
    }
    const IParameterDefinition* SecondHeight()
    {
        static const IParameterDefinition* const definition = DefineFittingSize("DuctFitting.SecondHeight", L"公称高度2");
        return definition;
    }
    // In radians: how far an elbow turns, or how a branch leaves the run. Duct fittings use it
    // too, whatever the name it is defined with.
    const IParameterDefinition* Angle()
    {
        static const IParameterDefinition* const definition = DefineFittingSize("PipeFitting.Angle", L"角度");
        return definition;
    }
    const IParameterDefinition* SecondAngle()
    {
        static const IParameterDefinition* const definition = DefineFittingSize("PipeFitting.SecondAngle", L"角度2");
        return definition;
    }

    namespace
    {
        constexpr double Pi = Constants::MATH_PI;
        constexpr double RightAngle = Pi / 2;

        // A missing or invalid parameter reads as 0, which CanBeMade rejects where it is the size
        // of a port. parameter itself may not be null: ReadSize tests for that, and ReadSection
        // tests Radius.
        double Read(const IInstance& instance, Parameter parameter)
        {
            const OwnerPtr<IParameter> value = instance.GetElementParameters()->GetParameterByUid(parameter()->GetUid());
            return IParameter::IsValidParameter(value) ? value->GetValueAsDouble() : 0;
        }

        OwnerPtr<IParameter> MakeParameter(Parameter parameter)
        {
            return IParameter::CreateParameter(nullptr, parameter()->GetStorageType(), {}, parameter()->GetUid(), ParameterProcessType::Type3);
        }

        // Half the width and half the height; of a round section both are its radius.
        struct Section
        {
            double Side;
            double Top;
            bool IsRound;

            // The profile lies around the frame's origin, so a tube's start point is the middle of
            // its section. The rectangle repeats its first corner to close the loop.
            OwnerPtr<IPolygon> MakeProfile() const // X along the width
            {
                OwnerPtr<IPolygon> profile = IPolygon::Create();
                if (IsRound)
                {
                    std::vector<OwnerPtr<ICurve2d>> circle;
                    circle.push_back(IArc2d::Create(Vector2d(), Side, 0, 2 * Pi, true));
                    profile->AddLoop(IPolyCurve::Create(std::move(circle)).get());
                }
                else
                    profile->AddLoop(IPolyCurve::Create(std::vector<Vector2d>{{-Side, -Top}, {Side, -Top}, {Side, Top}, {-Side, Top}, {-Side, -Top}}).get());
                return profile;
            }
        };

        Section ReadSection(const IInstance& instance, const SectionParameters& parameters)
        {
            // A section of 400 by 200 gives Side 200 and Top 100, while a radius is taken as it
            // is.
            if (!parameters.Radius)
                return {Read(instance, parameters.Width) / 2, Read(instance, parameters.Height) / 2, false};
            const double radius = Read(instance, parameters.Radius);
            return {radius, radius, true};
        }

        // up has to stand square to the way from start to end. In a rectangle it is the direction
        // of the height, and the width lies along up x way. The solid and its axis go in together,
        // so the lines shown at coarse detail follow the solids.
        void AddTube(FittingDrawing& drawing, const Vector3d& start, const Vector3d& end, const Vector3d& up, const Section& section)
        {
            const Vector3d way = end - start;
            drawing.Bodies.push_back(section.IsRound ? QoBodyBuilder::CreateSolidCylinder(start, end, section.Side)
                                                     : QoBodyBuilder::CreateExtrudeBody(Coordinate3d(start, up.Cross(way), up), section.MakeProfile().get(),
                                                                                        way, 0, way.GetLength()));
            drawing.Axes.push_back(ILine3d::Create(start, end));
        }

        void AddBentTube(FittingDrawing& drawing, std::vector<OwnerPtr<ICurve3d>> path, const Section& section)
        {
            // The sweep gets plain pointers while path still owns the curves; after it they move
            // on to become axes.
            std::vector<const ICurve3d*> curves;
            for (const OwnerPtr<ICurve3d>& curve : path)
                curves.push_back(curve.get());
            drawing.Bodies.push_back(QoBodyBuilder::CreateSweepBody(section.MakeProfile().get(), curves, Vector3d::UnitZ, 0));
            std::ranges::move(path, std::back_inserter(drawing.Axes));
        }

        // Its ends stand square to X, and the section's height along Y.
        void AddObliqueTube(FittingDrawing& drawing, const Vector3d& start, const Vector3d& end, const Section& section)
        {
            const Vector3d way = end - start;
            // For a rectangle these are the axes that AddTube uses for a way along X with Y up, so
            // the two halves of a transition line up.
            const Coordinate3d frame = section.IsRound ? Coordinate3d(start, Vector3d::UnitY, Vector3d::UnitZ)
                                                       : Coordinate3d(start, Vector3d::UnitY.Cross(Vector3d::UnitX), Vector3d::UnitY);
            // The profile stays in the YZ plane while it is pushed along the slanting way, so the
            // tube is sheared and not turned. From the origin to (150, 80, 0) it is pushed by 170.
            drawing.Bodies.push_back(QoBodyBuilder::CreateExtrudeBody(frame, section.MakeProfile().get(), way, 0, way.GetLength()));
            drawing.Axes.push_back(ILine3d::Create(start, end));
        }

        void AddCone(FittingDrawing& drawing, const Vector3d& start, double length, double startRadius, double endRadius)
        {
            // The area between the X axis and a line from startRadius to endRadius, turned once
            // around that axis. Equal radii give a cylinder.
            const OwnerPtr<IPolyCurve> outline = IPolyCurve::Create(std::vector<Vector2d>{{0, 0}, {length, 0}, {length, endRadius}, {0, startRadius}});
            const OwnerPtr<IPolygon> profile = IPolygon::Create();
            profile->AddLoop(outline.get());
            const OwnerPtr<ILine2d> axis = ILine2d::Create(Vector2d(), Vector2d(length, 0));
            drawing.Bodies.push_back(
                QoBodyBuilder::CreateRevolveBody(Coordinate3d(start, Vector3d::UnitX, Vector3d::UnitY), profile.get(), axis.get(), 0, 2 * Pi));
            drawing.Axes.push_back(ILine3d::Create(start, start + Vector3d::UnitX * length));
        }

        // The run lies along X. Each branch leaves it at its angle, the first one towards -Y, the second one towards +Y.
        FittingDrawing DrawJunction(const IInstance& instance, const FittingSections& sections, const std::vector<Parameter>& angles)
        {
            // The axes of run and branches meet at the origin. With a run radius of 150, a branch
            // of 100 and a right angle, the run reaches 100 + 75 = 175 to each side, and the
            // branch 150 + 50 = 200. At 45 degrees these grow to about 366 and 362.
            const Section run = ReadSection(instance, sections.Main);
            const Section branch = ReadSection(instance, sections.Second);
            FittingDrawing drawing;
            double half = 0;
            double side = -1;
            for (const Parameter parameter : angles)
            {
                const double angle = Read(instance, parameter);
                // Bounds the divisions below: as a branch comes to lie along the run its sine goes
                // to 0, and the lengths would grow without end.
                const double sine = std::max(std::sin(angle), 0.1);
                const double lean = std::abs(std::cos(angle));
                // The flatter the angle, the farther out the branch's wall meets that of the run.
                // The run reaches half its Side beyond that point, and the branch that needs most
                // decides for both ends.
                half = std::max(half, (branch.Side + run.Side * lean) / sine + run.Side / 2);
                const Vector3d away(std::cos(angle), side * std::sin(angle), 0);
                const Vector3d end = away * ((run.Side + branch.Side * lean) / sine + branch.Side / 2);
                drawing.Ports.push_back({end, away, Vector3d::UnitZ, sections.Second, parameter});
                AddTube(drawing, Vector3d(), end, Vector3d::UnitZ, branch);
                side = -side;
            }
            const Vector3d end = Vector3d::UnitX * half;
            // Put in front, since CreateConnectors links ports 0 and 1 and makes port 0 primary.
            // It can't be done earlier, as half is known once all branches are measured. In a
            // cross both ends carry the first angle.
            drawing.Ports.insert(drawing.Ports.begin(), {{-end, Vector3d::NegaUnitX, Vector3d::UnitZ, sections.Main, angles.front()},
                                                         {end, Vector3d::UnitX, Vector3d::UnitZ, sections.Main, angles.front()}});
            AddTube(drawing, -end, end, Vector3d::UnitZ, run);
            return drawing;
        }

        // False for a fitting without size, and for an elbow that turns right back.
        bool CanBeMade(const IInstance& instance, const FittingDrawing& drawing)
        {
            // Shape and connectors both ask this, so a fitting that fails gets neither. In an
            // elbow of 180 degrees tan(angle / 2) becomes huge, which puts the ports beyond
            // MAX_MODEL_SIZE.
            return std::ranges::all_of(drawing.Ports, [&](const FittingPort& port) {
                const Section section = ReadSection(instance, port.Section);
                return std::min(section.Side, section.Top) > Constants::DOUBLE_EPS && port.Point.GetLength() < Constants::MAX_MODEL_SIZE;
            });
        }

        // Solids where all is drawn to size, else lines.
        OwnerPtr<IGraphicsElementShape> CreateShape(const IInstance& instance, VisibilityType solidLevels, FittingDrawing drawing)
        {
            if (!CanBeMade(instance, drawing))
                return nullptr;
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->SetIsEdgeSnappable(true);
            if (const IGraphicsStyleManager* const styles = instance.GetDocument()->GetGraphicsStyleManager())
                shape->SetGraphicsStyleId(styles->GetGraphicsStyleIdByCategoryUid(instance.GetBasicInformation()->GetCategoryUid()));
            // Counted up after the null check in add, so ids start at 1 and have no gaps.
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
            // A body that couldn't be made is left out, while its axis still goes in.
            for (OwnerPtr<IBody>& body : drawing.Bodies)
                if (body)
                    add(IGraphicsBRepBody::Create(std::move(body)), solidLevels);
            // Axes take the detail levels that solids leave free: coarse and medium if solids show
            // at fine alone, else coarse. This counts on solidLevels being fine, or fine and
            // medium; with other values a level could show both or nothing.
            for (const OwnerPtr<ICurve3d>& axis : drawing.Axes)
                add(IGraphicsCurve3d::Create(axis.get()),
                    solidLevels == VisibilityType::Fine ? VisibilityType::Coarse | VisibilityType::Medium : VisibilityType::Coarse);
            return shape;
        }

        OwnerPtr<IParameterValueStorage> CreateConnectors(const IInstance& instance, const FittingCatalogue& catalogue, const FittingDrawing& drawing)
        {
            if (!CanBeMade(instance, drawing))
                return nullptr;
            OwnerPtr<IMEPConnectorCustomDatas> connectors = IMEPConnectorCustomDatas::Create();
            for (int32_t i = 0; const FittingPort& port : drawing.Ports)
            {
                // The catalogue decides the kind and sizes of a connector; what follows is the
                // same for all fittings.
                OwnerPtr<IMepConnectorData> connector = catalogue.CreateConnector(instance, port);
                // The id is the port's index, so a draw function that reorders its ports changes
                // which end an id names.
                connector->SetConnectorId(i);
                // The frame's third axis points out of the fitting. For away = X and up = Y, the
                // first axis is Y x X = -Z, and -Z x Y gives X again.
                connector->SetCoordinate(Coordinate3d(port.Point, port.Up.Cross(port.Away), port.Up));
                connector->SetIsPrimary(i == 0);
                // The ends of a run name each other by index. Branches, and the lone port of a
                // cap, get -1.
                connector->SetLinkedNumber(i < 2 && drawing.Ports.size() > 1 ? 1 - i : -1);
                connectors->AddData(std::move(connector));
                ++i;
            }
            return connectors;
        }

        // The folder tells apart families with the same name, such as the elbows of round and
        // rectangular ducts. Registering and loading both take the path from here, as it has to
        // match.
        std::wstring GetPath(const FittingCatalogue& catalogue, const FittingFamily& family)
        {
            return std::wstring(catalogue.Folder) + L"/" + family.Name;
        }

        FamilyDefinition MakeDefinition(const FittingCatalogue& catalogue, const FittingFamily& family)
        {
            FamilyDefinition definition;
            definition.Name = family.Name;
            definition.CategoryUid = catalogue.Category;
            for (const auto& [parameter, value] : family.Parameters)
            {
                definition.InstanceParameters.push_back(MakeParameter(parameter));
                definition.InstanceParameters.back()->SetValueAsDouble(value);
            }
            // The part type has to stay first, since front() sets it below. The other two are left
            // without a value.
            for (const Parameter parameter : {GetParamDef_FittingPartType, GetParamDef_CrossMethod, GetParamDef_KCoefficient})
                definition.TypeParameters.push_back(MakeParameter(parameter));
            definition.TypeParameters.front()->SetValueAsInt(static_cast<int>(family.PartType));
            // Both captures are references, here and below: the catalogue and its Families have to
            // stay in place for as long as the definition is used.
            definition.CreateShape = [&catalogue, &family](const IInstance& instance) {
                return CreateShape(instance, catalogue.SolidLevels, family.Draw(instance, family.Sections));
            };
            definition.CreateConnectors = [&catalogue, &family](const IInstance& instance) {
                return CreateConnectors(instance, catalogue, family.Draw(instance, family.Sections));
            };
            return definition;
        }
    } // namespace

    ConnectorSize ReadSize(const IInstance& instance, Parameter parameter)
    {
        return parameter ? ConnectorSize{Read(instance, parameter), parameter()->GetUid()} : ConnectorSize();
    }

    FittingDrawing DrawElbow(const IInstance& instance, const FittingSections& sections)
    {
        const Section section = ReadSection(instance, sections.Main);
        const double angle = Read(instance, Angle);
        // The origin is where the axes of both ends meet, and each end lies bend * tan(angle / 2)
        // from it. For a radius of 25 and a right angle, bend and leg are 75, and the ports stand
        // at (-75, 0, 0) and (0, 75, 0).
        const double bend = 3 * section.Side;
        const double leg = bend * std::tan(angle / 2);
        const Vector3d away(std::cos(angle), std::sin(angle), 0);
        FittingDrawing drawing;
        drawing.Ports = {{Vector3d::UnitX * -leg, Vector3d::NegaUnitX, Vector3d::UnitZ, sections.Main, Angle},
                         {away * leg, away, Vector3d::UnitZ, sections.Main, Angle}};
        // Without a turn both ports fall on the origin and there is no arc to draw. They are
        // returned all the same, so a fitting that has a size still gets its connectors.
        if (angle < Constants::ANGLE_EPS)
            return drawing;
        std::vector<OwnerPtr<ICurve3d>> path;
        // Centred beside the first port, in the example at (-75, 75), and drawn from -90 to 0
        // degrees.
        path.push_back(IArc3d::Create(Vector3d(-leg, bend, 0), Vector3d::UnitX, Vector3d::UnitY, bend, -RightAngle, angle - RightAngle, true));
        if (section.IsRound)
        {
            AddBentTube(drawing, std::move(path), section);
            return drawing;
        }
        // A rectangle is revolved instead of swept. The profile's X is the model's Y, so the line
        // at X = bend passes upright through the centre of the arc. A width of 400 gives a bend of
        // 600, with walls 400 and 800 away from that line.
        const OwnerPtr<ILine2d> axis = ILine2d::Create(Vector2d(bend, 0), Vector2d(bend, 1));
        drawing.Bodies.push_back(QoBodyBuilder::CreateRevolveBody(Coordinate3d(Vector3d::UnitX * -leg, Vector3d::UnitY, Vector3d::UnitZ),
                                                                  section.MakeProfile().get(), axis.get(), 0, angle));
        // The arc is still in path here, as AddBentTube, which moves it into the axes, wasn't
        // called.
        drawing.Axes.push_back(std::move(path.front()));
        return drawing;
    }

    FittingDrawing DrawTee(const IInstance& instance, const FittingSections& sections)
    {
        return DrawJunction(instance, sections, {Angle});
    }

    FittingDrawing DrawCross(const IInstance& instance, const FittingSections& sections)
    {
        return DrawJunction(instance, sections, {Angle, SecondAngle});
    }

    // An eccentric one narrows in its first half, and goes aside in the second. Where it isn't round at both ends, one section ends
    // in the middle, and the other begins.
    FittingDrawing DrawTransition(const IInstance& instance, const FittingSections& sections)
    {
        const Section first = ReadSection(instance, sections.Main);
        const Section second = ReadSection(instance, sections.Second);
        const double half = Read(instance, GetParamDef_TransitionLengthParameter) / 2;
        const Vector3d start(-half, 0, 0);
        const Vector3d end(half, Read(instance, GetParamDef_OffsetWidthParameter), Read(instance, GetParamDef_OffsetHeightParameter));
        const bool isStraight = std::hypot(end.GetY(), end.GetZ()) <= Constants::DOUBLE_EPS;
        const bool isRound = first.IsRound && second.IsRound;
        FittingDrawing drawing;
        drawing.Ports = {{start, Vector3d::NegaUnitX, Vector3d::UnitY, sections.Main}, {end, Vector3d::UnitX, Vector3d::UnitY, sections.Second}};
        // If straight, one cone covers the whole length: with a length of 300 it runs from X =
        // -150 to 150. Otherwise it ends at the origin with the second radius, where the oblique
        // tube takes over.
        if (isRound)
            AddCone(drawing, start, isStraight ? 2 * half : half, first.Side, second.Side);
        else
            AddTube(drawing, start, Vector3d(), Vector3d::UnitY, first);
        // Left out for a round straight transition, whose cone has reached the far end already.
        if (!isRound || !isStraight)
            AddObliqueTube(drawing, Vector3d(), end, second);
        return drawing;
    }

    // Stands on the axis of the main curve, and reaches out of it: the height of the main section lies along X.
    FittingDrawing DrawTap(const IInstance& instance, const FittingSections& sections)
    {
        const Section main = ReadSection(instance, sections.Main);
        const Section branch = ReadSection(instance, sections.Second);
        const Vector3d end(main.Top + branch.Side, 0, 0);
        FittingDrawing drawing;
        drawing.Ports = {{Vector3d(), Vector3d::NegaUnitX, Vector3d::UnitY, sections.Main}, {end, Vector3d::UnitX, Vector3d::UnitY, sections.Second}};
        // On a round main curve the tube starts inside, where its side wall meets the surface: for
        // radii of 150 and 100 at sqrt(22500 - 10000), about 112. A wider branch would give a
        // negative root, so it starts at the axis. On a rectangular curve the tube starts at the
        // face.
        const Vector3d start(main.IsRound ? std::sqrt(std::max(0.0, main.Top * main.Top - branch.Side * branch.Side)) : main.Top, 0, 0);
        AddTube(drawing, start, end, Vector3d::UnitY, branch);
        // Has to follow AddTube, whose axis it replaces: that one begins at start, away from the
        // origin.
        drawing.Axes.back() = ILine3d::Create(Vector3d(), end); // meets that of the main curve
        return drawing;
    }

    FittingDrawing DrawCap(const IInstance& instance, const FittingSections& sections)
    {
        const Section section = ReadSection(instance, sections.Main);
        FittingDrawing drawing;
        drawing.Ports = {{Vector3d(), Vector3d::NegaUnitX, Vector3d::UnitY, sections.Main}};
        // A plug half a Side deep: 75 for a radius of 150.
        AddTube(drawing, Vector3d(), Vector3d(section.Side / 2, 0, 0), Vector3d::UnitY, section);
        return drawing;
    }

    // Dips below the pipes that it joins, and keeps the water there.
    FittingDrawing DrawTrap(const IInstance& instance, const FittingSections& sections)
    {
        const Section section = ReadSection(instance, sections.Main);
        // Radius of the bends and unit of the grid in at(). Twice the Side leaves the inner wall a
        // radius of one Side. For a pipe of 25 the ports lie at X = -100 and 100, and the axis
        // dips to Y = -100.
        const double bend = 2 * section.Side;
        const auto at = [&](double x, double y) { return Vector3d(bend * x, bend * y, 0); };
        const double diagonal = std::sqrt(0.5);
        FittingDrawing drawing;
        drawing.Ports = {{at(-2, 0), Vector3d::NegaUnitX, Vector3d::UnitY, sections.Main}, {at(2, 0), Vector3d::UnitX, Vector3d::UnitY, sections.Main}};
        std::vector<OwnerPtr<ICurve3d>> path;
        // Each arc has a start, an end and a point between them. A quarter turns down, a half goes
        // round below and a quarter comes back up; they meet upright, so the sweep has no kinks.
        // The first centre is (-2, -1), from which 45 degrees up lies (diagonal - 2, diagonal -
        // 1).
        path.push_back(IArc3d::Create(at(-2, 0), at(-1, -1), at(diagonal - 2, diagonal - 1)));
        path.push_back(IArc3d::Create(at(-1, -1), at(1, -1), at(0, -2)));
        path.push_back(IArc3d::Create(at(1, -1), at(2, 0), at(2 - diagonal, diagonal - 1)));
        AddBentTube(drawing, std::move(path), section);
        return drawing;
    }

    FittingDrawing DrawUnion(const IInstance& instance, const FittingSections& sections)
    {
        const Section section = ReadSection(instance, sections.Main);
        const Vector3d end(section.Side / 2, 0, 0);
        FittingDrawing drawing;
        drawing.Ports = {{-end, Vector3d::NegaUnitX, Vector3d::UnitY, sections.Main}, {end, Vector3d::UnitX, Vector3d::UnitY, sections.Main}};
        // The sleeve is a fifth larger than the section, 30 for a radius of 25, while the ports
        // keep the true size for the connectors.
        AddTube(drawing, -end, end, Vector3d::UnitY, {1.2 * section.Side, 1.2 * section.Top, section.IsRound});
        return drawing;
    }

    // Don't pass a temporary: the definitions go on referring to catalogue after this returns.
    void RegisterFittingFamilies(const FittingCatalogue& catalogue)
    {
        for (const FittingFamily& family : catalogue.Families)
            FamilyLibrary::Register(GetPath(catalogue, family), MakeDefinition(catalogue, family));
    }

    FittingTypes LoadFittingFamilies(IDocument* document, const FittingCatalogue& catalogue)
    {
        // Makes each path known before Load asks for it, whether or not the families were
        // registered earlier.
        RegisterFittingFamilies(catalogue);
        FittingTypes types;
        for (const FittingFamily& family : catalogue.Families)
        {
            const IFamily* const loaded = FamilyLibrary::Load(document, GetPath(catalogue, family));
            IInstanceType* const type = loaded ? loaded->GetInstanceTypes().front() : nullptr;
            // One failure drops the whole result, so the caller gets a type for each family or an
            // empty map. SetUpType comes from the catalogue, since the kind of fitting type
            // depends on what is joined.
            if (!type || !catalogue.SetUpType(type, family.PartType))
                return {};
            types.emplace(family.PartType, type->GetElementId());
        }
        return types;
    }

    void AddFittingRules(const FittingTypes& types, tavo::RoutingPreferenceManagerInput& input)
    {
        using Group = tavo::RoutingPreferenceRuleGroupType;
        // These four shapes get a rule, while wyes, taps, caps and unions get none here. A shape
        // that types lacks is skipped, so an empty map adds nothing.
        for (const auto& [group, partType] : {std::pair(Group::Elbows, FittingPartType::Elbow), std::pair(Group::Junctions, FittingPartType::Tee),
                                              std::pair(Group::Crosses, FittingPartType::Cross), std::pair(Group::Transitions, FittingPartType::Transition)})
            if (const auto type = types.find(partType); type != types.end())
                input.Rules[group].push_back({Constants::MAX_MODEL_SIZE, -Constants::MAX_MODEL_SIZE, type->second});
    }
} // namespace host
