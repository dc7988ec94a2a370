#include "ZundEdit/MoveUtils.h"

#include "ZundModel/ElementMove.h"

namespace zund
{
    namespace
    {
        bool MoveByComponent(IElement& element, IElementTransformationComponent& component, const Vector3d& move, std::wstring& reason)
        {
            return component.CanBeMoved(&reason) &&
                   component.Translate(*IElementMoveContext::CreateElementMoveContext(element.GetDocument(), {element.GetElementId()}, move));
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
