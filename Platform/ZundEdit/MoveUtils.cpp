/*
 * Moves one element in one of three ways: a grip through its behavior, another element through its
 * transformation component, or else by position and graphics. The way is chosen by what the
 * element is, and a failure does not lead on to the next one.
 */
#include "ZundEdit/MoveUtils.h"

#include "ZundModel/ElementMove.h"
#include "ZundModel/IElementShapeHandle.h"

namespace zund
{
    namespace
    {
        bool MoveByComponent(IElement& element, IElementTransformationComponent& component, const Vector3d& move, std::wstring& reason)
        {
            // The check comes first, so a refused element is never translated and the reason is
            // filled in.
            return component.CanBeMoved(&reason) &&
                   component.Translate(*IElementMoveContext::CreateElementMoveContext(element.GetDocument(), {element.GetElementId()}, move));
        }

        bool MoveGrip(const IElementShapeHandle& grip, const Vector3d& move)
        {
            IElementShapeHandleBehavior* const behavior = grip.GetElementShapeHandleBehavior();
            return behavior && behavior->Translate(*IElementMoveContext::CreateElementMoveContext(grip.GetDocument(), {grip.GetElementId()}, move));
        }
    } // namespace

    bool MoveUtils::MoveElement(IElement* element, const Vector3d& move, std::wstring* error)
    {
        std::wstring reason;
        if (element)
        {
            const auto* const grip = ObjectCast<IElementShapeHandle>(element);
            IElementTransformationComponent* const component = element->GetTransformationComponent();
            if (grip ? MoveGrip(*grip, move) : component ? MoveByComponent(*element, *component, move, reason) : MovePositionAndGraphics(*element, move))
                return true;
        }
        // Written only on failure. Only the component way supplies a reason; a null element or a
        // failed grip gets the general text.
        if (error)
            *error = reason.empty() ? L"构件无法移动" : reason;
        return false;
    }
} // namespace zund
