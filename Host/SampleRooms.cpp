/*
 * Builds a box of four walls, splits it with a separator line and places a space on either side.
 * The ids of walls and separator go into one list of bounds that both spaces are created with, so
 * these are drawn first. At the end the separation manager is updated under the scheme name that
 * the separator was given.
 */
#include "Host/SampleRooms.h"

#include "TavoModelInterface/ISpace.h"
#include "TavoModelInterface/ISpaceSeparationManager.h"
#include "TavoModelInterface/ISpaceSeparator.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        constexpr double WallHeight = 3000;
        constexpr double WallThickness = 200;

        ElementId DrawWall(IDocument& document, const Vector3d& corner, double width, double depth)
        {
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->AddChild(IGraphicsBRepBody::Create(
                QoBodyBuilder::CreateSolidCuboid(Coordinate3d(corner, Vector3d::UnitX, Vector3d::UnitY), {width, depth, WallHeight})));
            return IPureGraphicsElement::Create(&document, std::move(shape), OrdinaryElement)->GetElementId();
        }
    } // namespace

    bool DrawRooms(IDocument& document, const ElementId& levelId)
    {
        const double width = 6000, depth = 4000;
        // Less one thickness, so that the far walls end on the outer edge: the eastern one covers
        // X 5800 to 6000, the northern one Y 8800 to 9000.
        const Vector3d corner(0, 5000, 0), east(width - WallThickness, 0, 0), north(0, depth - WallThickness, 0);
        std::vector<ElementId> bounds{DrawWall(document, corner, width, WallThickness), DrawWall(document, corner + north, width, WallThickness),
                                      DrawWall(document, corner, WallThickness, depth), DrawWall(document, corner + east, WallThickness, depth)};

        const std::wstring scheme = L"方案一";
        // Half the width along the outer southern edge, (3000, 5000); the line runs from there to
        // Y 9000 and so crosses both walls, leaving no gap beside them.
        const Vector3d middle = corner + Vector3d(width / 2, 0, 0);
        SpaceSeparatorInput separator;
        separator.Document = &document;
        separator.SchemeName = scheme;
        separator.AssociatedPlaneId = levelId;
        separator.Curve = ILine3d::Create(middle, middle + Vector3d(0, depth, 0));
        const ISpaceSeparator* const drawn = ISpaceSeparator::Create(&separator);
        if (!drawn)
            return false;
        bounds.push_back(drawn->GetElementId());

        std::map<ElementId, bool> spaces;
        for (const double side : {-1.0, 1.0})
        {
            SpaceInput input;
            input.Document = &document;
            input.BottomAssociatedPlaneId = levelId;
            // A quarter of the width to either side of the separator: X 1500 and 4500, both at Y
            // 7000, the middle of the depth.
            input.Position = middle + Vector3d(side * width / 4, depth / 2, 0);
            input.Height = WallHeight;
            input.SpaceName = side < 0 ? L"办公室" : L"会议室";
            input.SpaceNumber = side < 0 ? 101 : 102;
            input.ReferenceElementIds = bounds;
            const ISpace* const space = ISpace::Create(input);
            if (!space)
                return false;
            spaces[space->GetElementId()] = true;
        }
        return ISpaceSeparationManager::Get(&document)->UpdateDataAfterCreateSpaces(scheme, spaces);
    }
} // namespace host
