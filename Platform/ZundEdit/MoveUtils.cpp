#include "ZundEdit/MoveUtils.h"

#include "ZundGraphics/GraphicsNodes.h"

namespace zund
{
    namespace
    {
        bool MoveByComponent(IElement& element, IElementTransformationComponent& component, const Vector3d& move, std::wstring& reason)
        {
            return component.CanBeMoved(&reason) &&
                   component.Translate(*IElementMoveContext::CreateElementMoveContext(element.GetDocument(), {element.GetElementId()}, move));
        }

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
    } // namespace

    bool MoveUtils::MoveElement(IElement* element, const Vector3d& move, std::wstring* error)
    {
        std::wstring reason;
        if (element)
        {
            IElementTransformationComponent* const component = element->GetTransformationComponent();
            if (component ? MoveByComponent(*element, *component, move, reason) : MovePositionAndGraphics(*element, move))
                return true;
        }
        if (error)
            *error = reason.empty() ? L"构件无法移动" : reason;
        return false;
    }
} // namespace zund
