/*
 * Defines a wall as a family instance with two parameters, length and height, from which its shape
 * is drawn as a box along X. Registration gives the library the definition with its draw function;
 * loading then brings the family into a document and yields the type that BuildWall makes
 * instances of. Place and direction belong to the instance's position, not to the shape.
 */
#include "Host/WallFamily.h"

#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace host
{
    namespace
    {
        constexpr const wchar_t* Name = L"Wall";

        const IParameterDefinition* Length()
        {
            // Made on the first call and kept, so that registering, reading and writing use the
            // same uid. The uid comes from the text, so a changed text would no longer find the
            // parameter in existing walls.
            static const IParameterDefinition* const definition =
                IParameterDefinition::Create(GuidUtils::FromName("Wall.Length"), L"长度", L"尺寸标注", ParameterStorageType::Double);
            return definition;
        }
        const IParameterDefinition* Height()
        {
            static const IParameterDefinition* const definition =
                IParameterDefinition::Create(GuidUtils::FromName("Wall.Height"), L"高度", L"尺寸标注", ParameterStorageType::Double);
            return definition;
        }

        double Read(const IInstance& wall, const IParameterDefinition* parameter)
        {
            return wall.GetElementParameters()->GetParameterByUid(parameter->GetUid())->GetValueAsDouble();
        }
        void Write(IInstance& wall, const IParameterDefinition* parameter, double value)
        {
            // The parameter comes as an object the caller owns, so the new value has to be handed
            // back through SetParameter.
            const OwnerPtr<IParameter> written = wall.GetElementParameters()->GetParameterByUid(parameter->GetUid());
            written->SetValueAsDouble(value);
            wall.GetElementParameters()->SetParameter(written.get());
        }

        // Along X, half a thickness longer at both ends, so that corners are closed.
        OwnerPtr<IGraphicsElementShape> DrawWall(const IInstance& wall)
        {
            // A wall of length 5000 reaches from X -100 to 5100 and from Y -100 to 100.
            constexpr double half = WallThickness / 2;
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->AddChild(IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(
                Coordinate3d({-half, -half, 0}, Vector3d::UnitX, Vector3d::UnitY), {Read(wall, Length()) + WallThickness, WallThickness, Read(wall, Height())})));
            return shape;
        }
    } // namespace

    void RegisterWallFamily()
    {
        FamilyDefinition definition;
        definition.Name = Name;
        definition.CategoryUid = WallCategory;
        for (const IParameterDefinition* const parameter : {Length(), Height()})
        {
            definition.InstanceParameters.push_back(
                IParameter::CreateParameter(nullptr, parameter->GetStorageType(), {}, parameter->GetUid(), ParameterProcessType::Type3));
            // Length and height both stand at 3000 until BuildWall writes the real values.
            definition.InstanceParameters.back()->SetValueAsDouble(3000);
        }
        definition.CreateShape = DrawWall;
        FamilyLibrary::Register(Name, std::move(definition));
    }

    ElementId LoadWallFamily(IDocument* document)
    {
        RegisterWallFamily();
        const IFamily* const family = FamilyLibrary::Load(document, Name);
        return family ? family->GetInstanceTypes().front()->GetElementId() : ElementId();
    }

    // Start and end must differ, since the direction is their difference scaled to length one.
    ElementId BuildWall(IDocument* document, const ElementId& typeId, const ElementId& levelId, const Vector2d& start, const Vector2d& end, double height)
    {
        auto* const type = ObjectCast<IInstanceType>(document->GetElement(typeId));
        if (!type)
            return {};
        IInstance* const wall = type->CreateInstance(Name, false, OrdinaryElement, false);
        const Vector3d along(Vector2d(end - start).Normalize(), 0);
        // Z cross along points to the left of the wall: for one along X it is Y, so the axes of
        // the box follow the line.
        if (!IElementPosition::CreatePoint2dOnSingleAssociatedPlanePositionBehavior(wall, levelId, Vector3d(start, 0), along, Vector3d::UnitZ.Cross(along), 0))
            return {};
        // From (0, 0) to (3000, 4000) this is 5000; DrawWall adds the thickness itself.
        Write(*wall, Length(), (end - start).GetLength());
        Write(*wall, Height(), height);
        return wall->GetElementId();
    }

    // Finds the walls by category, so those of all levels get the same height; elements that are
    // no instances are passed over.
    void SetWallHeights(const IDocument& document, double height)
    {
        for (IElement* const element : document.GetElementsByCategory(WallCategory))
            if (auto* const wall = ObjectCast<IInstance>(element))
                Write(*wall, Height(), height);
    }
} // namespace host
