#include "ZundModel/ElementMove.h"

#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IElement.h"

namespace zund
{
    bool MovePositionAndGraphics(IElement& element, const Vector3d& move)
    {
        IElementPosition* const position = element.GetElementPosition();
        if (position)
            position->Translate(move);
        IElementModelShape* const modelShape = element.GetElementModelShape();
        OwnerPtr<IGraphicsElementShape> shape = modelShape ? modelShape->CloneGraphicsElementShape() : nullptr;
        if (!shape)
            return position != nullptr;
        shape->Transform(Matrix4d::MakeTranslate(move));
        modelShape->SetGraphicsElementShape(std::move(shape));
        return true;
    }
} // namespace zund
