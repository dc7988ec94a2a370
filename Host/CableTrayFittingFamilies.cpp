/*
 * Defines the fittings of channel and ladder cable trays and draws them from their parameters. One
 * table, s_Shapes, drives it all: MakeCatalogue turns each entry into a family with default sizes,
 * once for channels and once for ladders, and AddCableTrayFittingRules walks the same table to
 * sort loaded types into routing groups. When an instance is drawn, Draw lets the entry's function
 * place the ports, then TrayBuilder derives the sheets, rails and rungs from those ports alone,
 * and finally the axes are added. A new shape therefore needs a table entry and, if its ports are
 * new, a function to place them.
 */
#include "Host/CableTrayFittingFamilies.h"

#include <algorithm>

#include "Host/FittingTypes.h"
#include "TavoModelInterface/ICableTrayFitting.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using tavo::FittingPartType;

namespace host
{
    namespace
    {
        constexpr double RightAngle = Constants::MATH_PI / 2;
        constexpr double Clearance = 100; // from the edge of a tray to where the next one begins, so that cables can bend

        const IParameterDefinition* Length()
        {
            static const IParameterDefinition* const definition = DefineFittingSize("CableTrayFitting.Length", L"桥架长度");
            return definition;
        }

        // A port names parameters, not numbers, so the sizes are read from the instance here.
        // DrawStraight leaves port.Angle null, which ReadSize has to accept.
        OwnerPtr<IMepConnectorData> CreateConnector(const IInstance& instance, const FittingPort& port)
        {
            OwnerPtr<ICableTrayConnectorData> connector = ICableTrayConnectorData::Create();
            connector->SetWidth(ReadSize(instance, port.Section.Width));
            connector->SetHeight(ReadSize(instance, port.Section.Height));
            connector->SetAngle(ReadSize(instance, port.Angle));
            return connector;
        }

        // --- sheets, rails and rungs, drawn in the plane in which the fitting branches or bends ---

        // Where a tray joins the fitting. Left and right are seen from the middle.
        struct Mouth
        {
            Vector3d Left;
            Vector3d Right;
            Vector3d Away;
            double Bottom = 0; // along the normal of the plane
            double Top = 0;
            bool IsOpenLeft = false; // where the tray's open side lies in the plane
            bool IsOpenRight = false;
        };

        // Turns a port into coordinates of the plane. A tray whose open side looks along the
        // normal spans its width in the plane and its height along the normal; one that stands on
        // edge does the reverse. A tray of 200 by 100 thus gives a mouth 200 wide and 100 deep
        // when flat, but 100 wide and 200 deep on edge.
        Mouth MakeMouth(const IInstance& instance, const Coordinate3d& plane, const FittingPort& port)
        {
            const double width = ReadSize(instance, port.Section.Width).Value;
            const double height = ReadSize(instance, port.Section.Height).Value;
            const Vector3d point = plane.GetLocalPoint(port.Point);
            const Vector3d away = plane.GetLocalVector(port.Away);
            const Vector3d up = plane.GetLocalVector(port.Up);
            const bool isFlat = std::abs(up.GetZ()) > 0.5;
            // A quarter turn counterclockwise: a mouth that looks along X has its left towards Y.
            const Vector3d left = Vector3d::UnitZ.Cross(away);
            const Vector3d half = left * ((isFlat ? width : height) / 2);
            const double depth = isFlat ? height : width;
            // The height is dropped here because Bottom and Top carry it.
            const Vector3d foot(point.Vec2d(), 0);
            return {foot + half, foot - half, away, point.GetZ() - depth / 2, point.GetZ() + depth / 2, up.Dot(left) > 0.5, up.Dot(left) < -0.5};
        }

        // Reads the ports of the drawing it is given and appends to its bodies. It keeps only a
        // reference, so the drawing must outlive it, and the ports must be complete before Build
        // is called.
        class TrayBuilder
        {
        public:
            TrayBuilder(FittingDrawing& drawing, const Coordinate3d& plane, bool isLadder)
                : m_Drawing(drawing), m_Plane(plane), m_IsLadder(isLadder), m_Thickness(isLadder ? 20 : 2.5)
            {
            }

            void Build(const IInstance& instance)
            {
                std::vector<Mouth> mouths;
                for (const FittingPort& port : m_Drawing.Ports)
                    mouths.push_back(MakeMouth(instance, m_Plane, port));
                // Counterclockwise by direction, so the left of each mouth faces the right of the
                // next. A mouth towards -X may come out as -pi or pi; either way it stands at one
                // end of the list, and the list is read as a ring.
                std::ranges::sort(mouths, {}, [](const Mouth& mouth) { return std::atan2(mouth.Away.GetY(), mouth.Away.GetX()); });
                // The extremes of all mouths, so that one depth covers ports of different size or
                // height.
                m_Bottom = std::ranges::min(mouths, {}, &Mouth::Bottom).Bottom;
                m_Top = std::ranges::max(mouths, {}, &Mouth::Top).Top;
                const bool isFlat = std::ranges::none_of(mouths, [](const Mouth& mouth) { return mouth.IsOpenLeft || mouth.IsOpenRight; });

                std::vector<Vector3d> outline;
                for (size_t i = 0; i < mouths.size(); ++i)
                {
                    const Mouth& mouth = mouths[i];
                    const Mouth& next = mouths[(i + 1) % mouths.size()];
                    const std::vector<Vector3d> edge = GetEdge(mouth, next);
                    outline.push_back(mouth.Right);
                    // The last point of the edge is left out, since it is the right of the next
                    // mouth, which adds it in its own turn.
                    outline.insert(outline.end(), edge.begin(), edge.end() - 1);
                    // Where both mouths are open towards this edge, the trays' open side runs
                    // along it, so it gets no sheet. On an inside bend that is the inner edge.
                    if (!mouth.IsOpenLeft || !next.IsOpenRight)
                        for (size_t j = 1; j < edge.size(); ++j)
                            AddSide(edge[j - 1], edge[j], isFlat);
                    // A flat ladder has no floor, only a rung across each mouth. Walking from
                    // right to left puts the fitting on the left, as AddStrip requires.
                    if (isFlat && m_IsLadder)
                        AddStrip(mouth.Right, mouth.Left, m_Bottom + m_Thickness);
                }
                // In a flat fitting this plate is the floor. On edge, it and the one at the top
                // are the two side walls, and AddSide makes the floor.
                if (!isFlat || !m_IsLadder)
                    AddPlate(outline, m_Bottom, m_Bottom + m_Thickness);
                if (!isFlat)
                    AddPlate(outline, m_Top - m_Thickness, m_Top);
            }

        private:
            // From one mouth counterclockwise to the next: straight, but round an outer corner.
            static std::vector<Vector3d> GetEdge(const Mouth& from, const Mouth& to)
            {
                // For unit vectors this is the sine of the angle between the mouths. It is
                // negative when the way round to the next mouth is more than half a turn, which is
                // the outer side of a bend.
                const double turn = from.Away.Cross(to.Away).GetZ();
                if (turn > -Constants::ANGLE_EPS)
                    return {from.Left, to.Right};
                // The middle point is where the edges of both trays, made longer, cross. In a
                // right-angled bend 200 wide, the edge starts at (-200, -100) and must reach (100,
                // 200); the quotient is 300 / -1, and going -300 along -X gives the corner (100,
                // -100).
                return {from.Left, from.Left + from.Away * ((to.Right - from.Left).Cross(to.Away).GetZ() / turn), to.Right};
            }
            void AddSide(const Vector3d& start, const Vector3d& end, bool isFlat)
            {
                const Vector3d rung = (end - start).Normalize() * m_Thickness;
                // Side walls, and the floor of a channel on edge, are closed along their whole
                // length. The floor of a ladder on edge is only a rung at each end of the edge;
                // the second starts one thickness early so as to finish at the end.
                if (isFlat || !m_IsLadder)
                    AddStrip(start, end, m_Top);
                else
                    for (const Vector3d& foot : {start, end - rung})
                        AddStrip(foot, foot + rung, m_Top);
            }
            // Along an edge, the fitting on its left.
            void AddStrip(const Vector3d& start, const Vector3d& end, double top)
            {
                // The thickness grows into the fitting, so the outer size stays that of the trays.
                const Vector3d inwards = Vector3d::UnitZ.Cross(end - start).Normalize() * m_Thickness;
                AddPlate({start, end, end + inwards, start + inwards}, m_Bottom, top);
            }
            // Corners are in coordinates of m_Plane. Their Z is ignored, as bottom and top give
            // the extent along the normal.
            void AddPlate(const std::vector<Vector3d>& corners, double bottom, double top)
            {
                std::vector<Vector2d> points;
                for (const Vector3d& corner : corners)
                    points.push_back(corner.Vec2d());
                const OwnerPtr<IPolygon> profile = IPolygon::Create();
                if (const OwnerPtr<IPolyCurve> outline = IPolyCurve::Create(points))
                    profile->AddLoop(outline.get());
                m_Drawing.Bodies.push_back(QoBodyBuilder::CreateExtrudeBody(m_Plane, profile.get(), m_Plane.GetZ(), bottom, top));
            }

            FittingDrawing& m_Drawing;
            Coordinate3d m_Plane;
            bool m_IsLadder;
            double m_Thickness;
            double m_Bottom = 0;
            double m_Top = 0;
        };

        // --- the shapes ---

        // What the open side of the tray at connector 0 looks to.
        enum class Opening
        {
            Up,    // Z: the fitting lies flat
            Left,  // Y: of a vertical bend, its inner side
            Right, // -Y: its outer side, or that of the branch
        };

        // In the plane, leaving at an angle to X.
        FittingPort MakePort(double reach, double angle, Opening opening, const SectionParameters& section, Parameter boundAngle)
        {
            const Vector3d away(std::cos(angle), std::sin(angle), 0);
            const Vector3d left(-std::sin(angle), std::cos(angle), 0);
            // The open side turns with the port: at a right angle, Left means -X, so it stays on
            // the inner side of the bend all the way through.
            return {away * reach, away, opening == Opening::Up ? Vector3d::UnitZ : opening == Opening::Left ? left : -left, section, boundAngle};
        }

        // Point and Away are reversed but Up is kept, so the opening is named as seen when passing
        // through along X, and both ends of a run open to the same side.
        FittingPort MakeFirstPort(double reach, Opening opening, const SectionParameters& section, Parameter boundAngle)
        {
            FittingPort port = MakePort(reach, 0, opening, section, boundAngle);
            port.Point = -port.Point;
            port.Away = -port.Away;
            return port;
        }

        // Half of what the tray spans in the drawing plane, by the same choice between width and
        // height as in MakeMouth.
        double ReadHalf(const IInstance& instance, const SectionParameters& section, Opening opening)
        {
            return ReadSize(instance, opening == Opening::Up ? section.Width : section.Height).Value / 2;
        }

        FittingDrawing DrawBend(const IInstance& instance, const FittingSections& sections, Opening opening)
        {
            const double angle = ReadSize(instance, Angle).Value;
            // The distance from the corner at which an arc of radius half the tray plus Clearance
            // would touch both axes. A width of 200 gives (100 + 100) * 1 = 200 at a right angle
            // and about 83 at 45 degrees. The angle must stay below a half turn, where the tangent
            // has no limit.
            const double reach = (ReadHalf(instance, sections.Main, opening) + Clearance) * std::tan(angle / 2);
            return {{MakeFirstPort(reach, opening, sections.Main, Angle), MakePort(reach, angle, opening, sections.Main, Angle)}, {}, {}};
        }

        // The first branch leaves towards -Y, the second one towards Y.
        FittingDrawing DrawJunction(const IInstance& instance, const FittingSections& sections, Opening opening, const std::vector<Parameter>& angles)
        {
            const double run = ReadHalf(instance, sections.Main, opening);
            const double branch = ReadHalf(instance, sections.Second, opening);
            std::vector<FittingPort> branches;
            double half = 0;
            double side = -1;
            for (const Parameter parameter : angles)
            {
                const double angle = ReadSize(instance, parameter).Value;
                // The floor of 0.1 keeps the lengths below finite when the branch is nearly
                // parallel to the run.
                const double sine = std::max(std::sin(angle), 0.1);
                const double lean = std::abs(std::cos(angle));
                // How far along the run the slanted branch reaches, plus Clearance. With both 200
                // wide, a right angle gives 100 / 1 + 100 = 200, and 45 degrees about 341. The
                // larger value of all branches counts, so the run's ends stay equally far from the
                // middle.
                half = std::max(half, (branch + run * lean) / sine + Clearance);
                branches.push_back(MakePort((run + branch * lean) / sine + Clearance, side * angle, opening, sections.Second, parameter));
                side = -side;
            }
            // The run's two ends come first and the branches after them, which is why the branches
            // are gathered apart until half is final.
            FittingDrawing drawing{
                {MakeFirstPort(half, opening, sections.Main, angles.front()), MakePort(half, 0, opening, sections.Main, angles.front())}, {}, {}};
            std::ranges::move(branches, std::back_inserter(drawing.Ports));
            return drawing;
        }

        FittingDrawing DrawTee(const IInstance& instance, const FittingSections& sections, Opening opening)
        {
            return DrawJunction(instance, sections, opening, {Angle});
        }

        FittingDrawing DrawCross(const IInstance& instance, const FittingSections& sections, Opening opening)
        {
            return DrawJunction(instance, sections, opening, {Angle, SecondAngle});
        }

        FittingDrawing DrawStraight(const IInstance& instance, const FittingSections& sections, Opening opening)
        {
            const double half = ReadSize(instance, Length).Value / 2;
            const Vector3d aside(0, ReadSize(instance, GetParamDef_OffsetWidthParameter).Value, ReadSize(instance, GetParamDef_OffsetHeightParameter).Value);
            FittingDrawing drawing{{MakeFirstPort(half, opening, sections.Main, nullptr), MakePort(half, 0, opening, sections.Second, nullptr)}, {}, {}};
            // Only the position shifts. The direction stays X, so both ends remain parallel.
            drawing.Ports[1].Point = drawing.Ports[1].Point + aside;
            return drawing;
        }

        using Group = tavo::RoutingPreferenceRuleGroupType;

        struct Shape
        {
            FittingPartType OfChannel; // that of ladders is 1000 higher
            Group RuleGroup;
            const wchar_t* Name;
            FittingDrawing (*DrawPorts)(const IInstance& instance, const FittingSections& sections, Opening opening);
            Opening OpenSide;
        };
        // Vertical tees open along the branch, which leaves towards -Y: Right looks to the branch,
        // Left away from it. The drawing functions in the catalogue refer to these entries, which
        // last as long as the program.
        constexpr Shape s_Shapes[] = {
            {FittingPartType::ChannelHorizontalElbow, Group::Elbows, L"水平弯通", DrawBend, Opening::Up},
            {FittingPartType::ChannelVerticalInsideElbow, Group::VerticalInsideBends, L"上弯通", DrawBend, Opening::Left},
            {FittingPartType::ChannelVerticalOutsideElbow, Group::VerticalOutsideBends, L"下弯通", DrawBend, Opening::Right},
            {FittingPartType::ChannelTee, Group::Junctions, L"水平三通", DrawTee, Opening::Up},
            {FittingPartType::ChannelVerticalUpTee, Group::VerticalUpwardJunctions, L"上垂直三通", DrawTee, Opening::Right},
            {FittingPartType::ChannelVerticalDownTee, Group::VerticalDownwardJunctions, L"下垂直三通", DrawTee, Opening::Left},
            {FittingPartType::ChannelCross, Group::Crosses, L"水平四通", DrawCross, Opening::Up},
            {FittingPartType::ChannelTransition, Group::Transitions, L"变径", DrawStraight, Opening::Left},
            {FittingPartType::ChannelUnion, Group::Unions, L"连接片", DrawStraight, Opening::Left},
        };

        FittingPartType GetPartType(const Shape& shape, bool isLadder)
        {
            return static_cast<FittingPartType>(static_cast<int32_t>(shape.OfChannel) + (isLadder ? 1000 : 0));
        }

        FittingDrawing Draw(const IInstance& instance, const FittingSections& sections, const Shape& shape, bool isLadder)
        {
            static const Coordinate3d s_FromAbove(Vector3d(), Vector3d::UnitX, -Vector3d::UnitZ);
            const bool isStraight = shape.DrawPorts == DrawStraight;
            FittingDrawing drawing = shape.DrawPorts(instance, sections, shape.OpenSide);
            TrayBuilder(drawing, isStraight ? s_FromAbove : Coordinate3d(), isLadder).Build(instance);
            // The axes of bends and junctions meet at the origin. A straight fitting may be
            // offset, so its axes meet halfway: ports at (-50, 0, 0) and (50, 100, 0) give (0, 50,
            // 0).
            const Vector3d middle = isStraight ? (drawing.Ports[0].Point + drawing.Ports[1].Point) * 0.5 : Vector3d();
            for (const FittingPort& port : drawing.Ports)
                drawing.Axes.push_back(ILine3d::Create(middle, port.Point));
            return drawing;
        }

        FittingCatalogue MakeCatalogue(bool isLadder)
        {
            FittingCatalogue catalogue{isLadder ? L"梯式桥架管件" : L"槽式桥架管件",
                                       tavo::TavoCategoryUniIdentities::BICU_CABLETRAY_FITTING,
                                       VisibilityType::Fine | VisibilityType::Medium,
                                       SetUpFittingType<tavo::ICableTrayFittingType>,
                                       CreateConnector,
                                       {}};
            const SectionParameters main{nullptr, Width, Height};
            const SectionParameters second{nullptr, SecondWidth, SecondHeight};
            for (const Shape& shape : s_Shapes)
            {
                const bool isUnion = shape.OfChannel == FittingPartType::ChannelUnion;
                // The lambda holds the table entry by reference but isLadder by value, as the
                // latter is gone when this function returns.
                FittingFamily family{GetPartType(shape, isLadder),
                                     shape.Name,
                                     [&shape, isLadder](const IInstance& instance, const FittingSections& sections) {
                                         return Draw(instance, sections, shape, isLadder);
                                     },
                                     {main, isUnion ? main : second},
                                     {{Width, 200}, {Height, 100}}};
                const auto add = [&](std::initializer_list<std::pair<Parameter, double>> parameters) {
                    family.Parameters.insert(family.Parameters.end(), parameters);
                };
                if (shape.DrawPorts != DrawStraight)
                    add({{Angle, RightAngle}});
                else
                    add({{Length, 100}});
                // Bends and unions have one section throughout, so they get no second size. A tee
                // ends up with width, height, angle and the second pair; a cross gets the second
                // angle as well.
                if (shape.DrawPorts != DrawBend && !isUnion)
                    add({{SecondWidth, 200}, {SecondHeight, 100}});
                if (shape.DrawPorts == DrawCross)
                    add({{SecondAngle, RightAngle}});
                if (shape.OfChannel == FittingPartType::ChannelTransition)
                    add({{GetParamDef_OffsetWidthParameter, 0}, {GetParamDef_OffsetHeightParameter, 0}});
                catalogue.Families.push_back(std::move(family));
            }
            return catalogue;
        }

        const FittingCatalogue& GetCatalogue(bool isLadder)
        {
            // Built on the first call and indexed by the flag, so channels must come first.
            // Registering and loading thereby use the same catalogue.
            static const FittingCatalogue catalogues[] = {MakeCatalogue(false), MakeCatalogue(true)};
            return catalogues[isLadder];
        }
    } // namespace

    void RegisterCableTrayFittingFamilies()
    {
        for (const bool isLadder : {false, true})
            RegisterFittingFamilies(GetCatalogue(isLadder));
    }

    CableTrayFittingTypes LoadCableTrayFittingFamilies(IDocument* document)
    {
        // Channels first, then ladders: the order has to match the members of
        // CableTrayFittingTypes.
        return {LoadFittingFamilies(document, GetCatalogue(false)), LoadFittingFamilies(document, GetCatalogue(true))};
    }

    void AddCableTrayFittingRules(const CableTrayFittingTypes& types, tavo::CableTrayShape shape, tavo::RoutingPreferenceManagerInput& input)
    {
        const bool isLadder = shape == tavo::CableTrayShape::Ladder;
        const FittingTypes& ofShape = isLadder ? types.Ladder : types.Channel;
        // A shape whose type was not loaded is passed over. Rules are appended, so those already
        // in a group stay ahead of these.
        for (const Shape& fitting : s_Shapes)
            if (const auto type = ofShape.find(GetPartType(fitting, isLadder)); type != ofShape.end())
                input.Rules[fitting.RuleGroup].push_back({Constants::MAX_MODEL_SIZE, -Constants::MAX_MODEL_SIZE, type->second});
    }
} // namespace host
