#include "Host/HangerFamilies.h"

#include "TavoModelInterface/IMepProvisionOpening.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;
using Categories = tavo::TavoCategoryUniIdentities;

namespace host
{
    namespace
    {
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
        const IParameterDefinition* Diameter()
        {
            static const IParameterDefinition* const definition = Define("Opening.Diameter", L"直径");
            return definition;
        }

        using Bodies = std::vector<OwnerPtr<IBody>>;

        // A rail across the curve, just under it, on two rods.
        Bodies DrawHanger(double width)
        {
            constexpr double Rail = 20;
            constexpr double RodLength = 500;
            const double half = width / 2 + Rail;
            Bodies bodies;
            bodies.push_back(
                QoBodyBuilder::CreateSolidCuboid(Coordinate3d({-half, -Rail / 2, -Rail}, Vector3d::UnitX, Vector3d::UnitY), {2 * half, Rail, Rail}));
            for (const double x : {Rail / 2 - half, half - Rail / 2})
                bodies.push_back(QoBodyBuilder::CreateSolidCylinder({x, 0, 0}, {x, 0, RodLength}, Rail / 4));
            return bodies;
        }

        // Both lie along X, 20 longer at each end than the wall is thick.
        constexpr double WallThickness = 100;
        constexpr double Overhang = 20;

        Bodies DrawVoid(double diameter)
        {
            Bodies bodies;
            bodies.push_back(QoBodyBuilder::CreateSolidCylinder({-Overhang, 0, 0}, {WallThickness + Overhang, 0, 0}, diameter / 2));
            return bodies;
        }

        Bodies DrawCasing(double diameter)
        {
            const OwnerPtr<IPolygon> ring = IPolygon::Create();
            for (const double radius : {diameter / 2, diameter / 2 - 2})
            {
                std::vector<OwnerPtr<ICurve2d>> circle;
                circle.push_back(IArc2d::Create(Vector2d(), radius, 0, 2 * Constants::MATH_PI, true));
                ring->AddLoop(IPolyCurve::Create(std::move(circle)).get());
            }
            Bodies bodies;
            bodies.push_back(QoBodyBuilder::CreateExtrudeBody(Coordinate3d(Vector3d(), Vector3d::UnitY, Vector3d::UnitZ), ring.get(), Vector3d::UnitX,
                                                              -Overhang, WallThickness + Overhang));
            return bodies;
        }

        struct Family
        {
            const wchar_t* Name;
            const UniIdentity& Category;
            const IParameterDefinition* Size;
            Bodies (*Draw)(double size);
        };
        const Family& GetHanger()
        {
            static const Family family{L"支吊架", Categories::BICU_UNIVERSAL_SUPPORT_HANGER, Width(), DrawHanger};
            return family;
        }
        const Family& GetVoid()
        {
            static const Family family{L"孔洞", Categories::BICU_PROVISION_VOID_OPENING, Diameter(), DrawVoid};
            return family;
        }
        const Family& GetCasing()
        {
            static const Family family{L"套管", Categories::BICU_PROVISION_CASING_OPENING, Diameter(), DrawCasing};
            return family;
        }

        OwnerPtr<IGraphicsElementShape> CreateShape(const Family& family, const IInstance& instance)
        {
            constexpr double Smallest = 5; // leaves a hole in a casing
            const double size = instance.GetElementParameters()->GetParameterByUid(family.Size->GetUid())->GetValueAsDouble();
            if (size < Smallest)
                return nullptr;
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            if (const IGraphicsStyleManager* const styles = instance.GetDocument()->GetGraphicsStyleManager())
                shape->SetGraphicsStyleId(styles->GetGraphicsStyleIdByCategoryUid(family.Category));
            int32_t nodeId = 0;
            for (OwnerPtr<IBody>& body : family.Draw(size))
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
            definition.InstanceParameters.push_back(
                IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, family.Size->GetUid(), ParameterProcessType::Type3));
            definition.InstanceParameters.back()->SetValueAsDouble(200);
            definition.CreateShape = [&family](const IInstance& instance) { return CreateShape(family, instance); };
            FamilyLibrary::Register(family.Name, std::move(definition));
        }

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
        return {Load<tavo::IMepSupportHangerType>(document, GetHanger()), Load<tavo::IMepProvisionOpeningTypeNew>(document, GetVoid()),
                Load<tavo::IMepProvisionOpeningTypeNew>(document, GetCasing())};
    }
} // namespace host
