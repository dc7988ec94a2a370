/*
 * Draws three parametric families, a hanger and two kinds of wall opening, and makes each into a
 * type that a document can use. A family is a constant record of name, category, sizes and drawing
 * function; registering it gives the library callbacks that read the sizes from an instance and
 * build its solids. Loading registers first, then fetches each family by the same name and turns
 * its first type into one of the product's kinds. The setters at the end write the same parameters
 * that the drawing functions read.
 */
#include "Host/HangerFamilies.h"

#include <algorithm>

#include "TavoModelInterface/IMepProvisionOpening.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;
using Categories = tavo::TavoCategoryUniIdentities;

namespace host
{
    namespace
    {
        // The id is derived from the name, and sizes are looked up by that id alone. Another name
        // would give another id, and values stored under the old one would no longer be found; the
        // text is not part of the id.
        template <size_t Length>
        const IParameterDefinition* Define(const char (&name)[Length], const wchar_t* text)
        {
            return IParameterDefinition::Create(GuidUtils::FromName(name), text, L"尺寸标注", ParameterStorageType::Double);
        }
        const IParameterDefinition* Width() // what hangers are given
        {
            static const IParameterDefinition* const definition = Define("Hanger.Width", L"B");
            return definition;
        }
        const IParameterDefinition* RodLength()
        {
            static const IParameterDefinition* const definition = Define("Hanger.RodLength", L"H");
            return definition;
        }
        // Shared by the void and the casing, so one setter serves both.
        const IParameterDefinition* Diameter()
        {
            static const IParameterDefinition* const definition = Define("Opening.Diameter", L"直径");
            return definition;
        }

        double ReadSize(const IInstance& instance, const IParameterDefinition* size) // 0 where a damaged document has lost it
        {
            const OwnerPtr<IParameter> parameter = instance.GetElementParameters()->GetParameterByUid(size->GetUid());
            return parameter ? parameter->GetValueAsDouble() : 0;
        }

        // Changes the parameter object and then hands it back to the element. The element must
        // have this parameter, so call it only for instances of a family that lists the size.
        void SetSize(IElement& element, const IParameterDefinition* size, double value)
        {
            const OwnerPtr<IParameter> written = element.GetElementParameters()->GetParameterByUid(size->GetUid());
            written->SetValueAsDouble(value);
            element.GetElementParameters()->SetParameter(written.get());
        }

        using Bodies = std::vector<OwnerPtr<IBody>>;

        // A rail across the curve, just under it, on two rods.
        Bodies DrawHanger(const IInstance& instance)
        {
            constexpr double Rail = 20;
            // The rail reaches 20 past the width on each side, which leaves room for the rods. For
            // a width of 200, half is 120 and the rail runs from -120 to 120; its top lies at
            // height 0.
            const double half = ReadSize(instance, Width()) / 2 + Rail, rodLength = ReadSize(instance, RodLength());
            Bodies bodies;
            bodies.push_back(
                QoBodyBuilder::CreateSolidCuboid(Coordinate3d({-half, -Rail / 2, -Rail}, Vector3d::UnitX, Vector3d::UnitY), {2 * half, Rail, Rail}));
            // Each rod stands in the middle of the 20 at its end of the rail. For a width of 200
            // they are at -110 and 110 with a radius of 5, so they stay 5 clear of what is
            // carried.
            for (const double x : {Rail / 2 - half, half - Rail / 2})
                bodies.push_back(QoBodyBuilder::CreateSolidCylinder({x, 0, 0}, {x, 0, rodLength}, Rail / 4));
            return bodies;
        }

        // What runs through a wall: as long as the opening, and 20 more at each end, in its direction.
        struct Tube
        {
            explicit Tube(const IInstance& instance) : Radius(ReadSize(instance, Diameter()) / 2)
            {
                constexpr double Overhang = 20;
                double length = 100;
                // An instance that isn't an opening keeps the defaults, a length of 100 along X,
                // so there is still something to draw.
                if (const auto* const opening = tavo::TavoAndZundElementConverter::ToProvisionOpeningNew(&instance))
                {
                    Direction = opening->GetDirection();
                    length = opening->GetLength();
                }
                // The direction has to be of unit length for the overhang to measure 20. An
                // opening 240 long gives a tube that starts at -20 and is 280 long, so it ends at
                // 260.
                Start = Direction * -Overhang;
                Length = length + 2 * Overhang;
            }
            double Radius;
            Vector3d Direction = Vector3d::UnitX;
            Vector3d Start;
            double Length;
        };

        Bodies DrawVoid(const IInstance& instance)
        {
            const Tube tube(instance);
            Bodies bodies;
            bodies.push_back(QoBodyBuilder::CreateSolidCylinder(tube.Start, tube.Start + tube.Direction * tube.Length, tube.Radius));
            return bodies;
        }

        Bodies DrawCasing(const IInstance& instance)
        {
            const Tube tube(instance);
            const OwnerPtr<IPolygon> ring = IPolygon::Create();
            // The outer circle comes first and the inner one makes the hole, 2 further in. A
            // diameter of 200 gives radii of 100 and 98.
            for (const double radius : {tube.Radius, tube.Radius - 2})
            {
                std::vector<OwnerPtr<ICurve2d>> circle;
                circle.push_back(IArc2d::Create(Vector2d(), radius, 0, 2 * Constants::MATH_PI, true));
                ring->AddLoop(IPolyCurve::Create(std::move(circle)).get());
            }
            // Any axis square to the direction will do, as the ring is round. Z can't be used for
            // a tube that is nearly upright, since the cross product would shrink towards zero and
            // have no direction to normalize; X takes its place there. For a tube along X, across
            // is -Y and the second axis is -Z, whose cross product is X again, the direction of
            // the extrusion.
            const Vector3d across = tube.Direction.Cross(std::fabs(tube.Direction.GetZ()) > 0.9 ? Vector3d::UnitX : Vector3d::UnitZ).Normalize();
            Bodies bodies;
            bodies.push_back(QoBodyBuilder::CreateExtrudeBody(Coordinate3d(tube.Start, across, tube.Direction.Cross(across)), ring.get(), tube.Direction, 0,
                                                              tube.Length));
            return bodies;
        }

        // Sizes serves twice: Register declares its entries as instance parameters with these
        // first values, and CreateShape tests each of them before drawing.
        struct Family
        {
            const wchar_t* Name;
            const UniIdentity& Category;
            std::vector<std::pair<const IParameterDefinition*, double>> Sizes; // as they are at first
            Bodies (*Draw)(const IInstance& instance);
        };
        const Family& GetHanger()
        {
            static const Family family{L"支吊架", Categories::BICU_UNIVERSAL_SUPPORT_HANGER, {{Width(), 200}, {RodLength(), 500}}, DrawHanger};
            return family;
        }
        const Family& GetVoid()
        {
            static const Family family{L"孔洞", Categories::BICU_PROVISION_VOID_OPENING, {{Diameter(), 200}}, DrawVoid};
            return family;
        }
        const Family& GetCasing()
        {
            static const Family family{L"套管", Categories::BICU_PROVISION_CASING_OPENING, {{Diameter(), 200}}, DrawCasing};
            return family;
        }

        OwnerPtr<IGraphicsElementShape> CreateShape(const Family& family, const IInstance& instance)
        {
            // At a diameter of 5 the casing's radii are 2.5 and 0.5. The limit holds for every
            // size of a family, and a lost parameter, which reads as 0, also ends here with no
            // shape at all.
            constexpr double Smallest = 5; // leaves a hole in a casing
            if (std::ranges::any_of(family.Sizes, [&](const auto& size) { return ReadSize(instance, size.first) < Smallest; }))
                return nullptr;
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            if (const IGraphicsStyleManager* const styles = instance.GetDocument()->GetGraphicsStyleManager())
                shape->SetGraphicsStyleId(styles->GetGraphicsStyleIdByCategoryUid(family.Category));
            // Ids count from 1 in the order in which the bodies are drawn: a hanger's rail is 1,
            // its rods 2 and 3. Changing that order in a drawing function changes which body has
            // which id.
            int32_t nodeId = 0;
            for (OwnerPtr<IBody>& body : family.Draw(instance))
            {
                OwnerPtr<IGraphicsBRepBody> node = IGraphicsBRepBody::Create(std::move(body));
                node->SetGraphicsNodeId(GraphicsNodeId(++nodeId));
                shape->AddChild(std::move(node));
            }
            return shape;
        }

        void Register(const Family& family)
        {
            FamilyDefinition definition;
            definition.Name = family.Name;
            definition.CategoryUid = family.Category;
            for (const auto& [size, value] : family.Sizes)
            {
                definition.InstanceParameters.push_back(
                    IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, size->GetUid(), ParameterProcessType::Type3));
                definition.InstanceParameters.back()->SetValueAsDouble(value);
            }
            // Keeps a reference to the family, not a copy, so the family must outlive the
            // library's use of it. The static records returned by GetHanger, GetVoid and GetCasing
            // do.
            definition.CreateShape = [&family](const IInstance& instance) { return CreateShape(family, instance); };
            // An opening reports the data of its section size as an input of its shape; a hanger
            // adds nothing.
            definition.ReportInputs = [](const IInstance& instance, std::vector<RegenDataId>* ids) {
                if (const auto* const opening = tavo::TavoAndZundElementConverter::ToProvisionOpeningNew(&instance))
                    ids->push_back(opening->GetSectionSizeRdId());
            };
            FamilyLibrary::Register(family.Name, std::move(definition));
        }

        // Type is the product's kind that the family's first type becomes. The id is invalid if
        // that fails.
        template <class Type>
        ElementId Load(IDocument* document, const Family& family)
        {
            const IFamily* const loaded = FamilyLibrary::Load(document, family.Name);
            IInstanceType* const type = loaded ? loaded->GetInstanceTypes().front() : nullptr;
            return Type::Create(type) ? type->GetElementId() : ElementId();
        }
    } // namespace

    void RegisterHangerFamilies()
    {
        for (const Family* const family : {&GetHanger(), &GetVoid(), &GetCasing()})
            Register(*family);
    }

    HangerTypes LoadHangerFamilies(IDocument* document)
    {
        RegisterHangerFamilies();
        // The order must follow the fields of HangerTypes: all three are plain ids, so a swap
        // would still compile.
        return {Load<tavo::IMepSupportHangerType>(document, GetHanger()), Load<tavo::IMepProvisionOpeningTypeNew>(document, GetVoid()),
                Load<tavo::IMepProvisionOpeningTypeNew>(document, GetCasing())};
    }

    void SetOpeningDiameter(IElement& opening, double diameter)
    {
        SetSize(opening, Diameter(), diameter);
    }

    void SetRodLength(IElement& hanger, double length)
    {
        SetSize(hanger, RodLength(), length);
    }
} // namespace host
