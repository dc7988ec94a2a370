/*
 * Sets up a document with one level and fills it with solids that serve as the bounds of spaces.
 * AddRoom builds four walls and returns their ids, MakeInput turns such ids and a point into the
 * input for a space, and GetSpace finds the space behind an element id. Adding walls opens no
 * transaction, which leaves that to the caller's Change.
 */
#include "Support/SpaceDocument.h"

#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    SpaceDocument::SpaceDocument()
    {
        Change([&] { Level = ruk::ILevel::Create(*this, L"1F", 0); });
    }

    IElement* SpaceDocument::AddWall(double x, double y, double width, double depth, double height) const
    {
        const Coordinate3d corner({x, y, 0}, Vector3d::UnitX, Vector3d::UnitY);
        auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->AddChild(IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(corner, {width, depth, height})));
        return IPureGraphicsElement::Create(*this, std::move(shape), OrdinaryElement);
    }

    std::vector<ElementId> SpaceDocument::AddRoom(const Vector2d& corner) const
    {
        const double x = corner.GetX(), y = corner.GetY();
        std::vector<ElementId> ids;
        // The far walls start at 3800 and 4800, which with their 200 makes 4000 and 5000 outside.
        // The clear inside is 4600 by 3600, and the walls overlap at the corners.
        for (const IElement* const wall :
             {AddWall(x, y, 5000, 200), AddWall(x, y + 3800, 5000, 200), AddWall(x, y, 200, 4000), AddWall(x + 4800, y, 200, 4000)})
            ids.push_back(wall->GetElementId());
        return ids;
    }

    SpaceInput SpaceDocument::MakeInput(const std::vector<ElementId>& referenceIds, const Vector3d& point) const
    {
        SpaceInput input;
        input.Document = *this;
        input.BottomAssociatedPlaneId = Level->GetElementId();
        input.Position = point;
        input.Height = 3000;
        input.ReferenceElementIds = referenceIds;
        return input;
    }

    // Null when the element is not a generic element.
    Space* SpaceDocument::GetSpace(const ElementId& id) const
    {
        auto* const element = ObjectCast<IGenericElement>((*this)->GetElement(id));
        return element ? ObjectCast<Space>(element->GetExternalObject()) : nullptr;
    }
} // namespace sample
