/*
 * Works out how far an element moves when its plane or its offset changes, and sets up the event
 * that tells of it. Both constructors here reduce their input to a vector and delegate to the
 * constructor that stores it. The manager registers an event for each served document when it is
 * created or opened; Announce finds the event again by document.
 */
#include "TavoModel/ElementPosition/ElementTranslateEvent.h"

#include <optional>

#include "TavoModel/MepElement/ServedDocument.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The refusal is the text to warn with when the level has a report component that yields
        // no frame.
        std::optional<Coordinate3d> GetPlane(const IElement& element, const ElementId& planeId, const wchar_t* refusal)
        {
            const IElement* const pLevelElement = element.GetDocument()->GetElement(planeId);
            if (!pLevelElement)
            {
                const IElementPosition* const position = element.GetElementPosition();
                // The element's own base frame stands in for the lost level. This helps with the
                // old plane because the announcement precedes the change of id, so the position
                // still names it.
                if (position && planeId.IsValid() && position->GetPlaneElementId() == planeId) // deleted, but the element still stands there
                    return position->GetBaseCoordinate3d();
                Warn(L"pLevelElement为空");
                return std::nullopt;
            }
            const IElementPositionReportComponent* const pReport = pLevelElement->GetPositionReportComponent();
            Coordinate3d plane;
            if (pReport && pReport->GetCoordinate3d(plane))
                return plane;
            Warn(pReport ? refusal : L"pElementPositionReportComponent为空");
            return std::nullopt;
        }

        Vector3d GetMoveBetweenPlanes(const Coordinate3d& from, const Coordinate3d& to)
        {
            // Parallel planes may still face opposite ways; the positive dot product rules that
            // out.
            const bool areAlike = Vector3dUtils::IsParallel(from.GetZ(), to.GetZ(), Constants::DOUBLE_EPS) &&
                                  MathUtils::IsGreaterThan(from.GetZ().Dot(to.GetZ()), 0, Constants::DOUBLE_EPS);
            if (!areAlike)
                return Warn(L"变换前后参照平面必须平行同向");
            // Keeps only the part of the shift along the normal, which has to be of unit length.
            // From origin (0, 0, 0) with Z upwards to (500, 200, 3000) the move is (0, 0, 3000).
            return from.GetZ() * (to.GetOrigin() - from.GetOrigin()).Dot(from.GetZ());
        }

        Vector3d GetMoveWithPlane(const IElement* element, const ElementId& oldPlaneId, const ElementId& newPlaneId)
        {
            if (!element)
                return Warn(L"pElement为空");
            if (!element->GetDocument())
                return Warn(L"pDoc为空");
            const std::optional<Coordinate3d> oldPlane = GetPlane(*element, oldPlaneId, L"GetCoordinate3d失败");
            // Looked up only if the old plane was found, so that one failure doesn't warn twice.
            const std::optional<Coordinate3d> newPlane = oldPlane ? GetPlane(*element, newPlaneId, L"success为空") : std::nullopt;
            return newPlane ? GetMoveBetweenPlanes(*oldPlane, *newPlane) : Vector3d();
        }

        Vector3d GetMoveOffPlane(const IElement* element, double rise)
        {
            if (!element)
                return Warn(L"pElement为空");
            const IElementPosition* const pElementPosition = element->GetElementPosition();
            if (!pElementPosition)
                return Warn(L"pElementPosition为空");
            // The offset counts along the Z of the element's base frame, not the world's: from 200
            // to 500 it is 300 along that axis.
            return pElementPosition->GetBaseCoordinate3d().GetZ() * rise;
        }
    } // namespace

    ElementTranslateEventArgs::ElementTranslateEventArgs(IElement* element, const ElementId& oldPlaneId, const ElementId& newPlaneId)
        : ElementTranslateEventArgs(element, GetMoveWithPlane(element, oldPlaneId, newPlaneId))
    {
    }

    ElementTranslateEventArgs::ElementTranslateEventArgs(IElement* element, double oldOffset, double newOffset)
        : ElementTranslateEventArgs(element, GetMoveOffPlane(element, newOffset - oldOffset))
    {
    }

    ElementTranslateEventManager* ElementTranslateEventManager::Get()
    {
        // Created on first use and shared by all callers.
        static ElementTranslateEventManager manager;
        return &manager;
    }

    void ElementTranslateEventManager::On(IDocumentEventArgs* args)
    {
        const IDocument* const pDoc = GetServedDocument(args);
        // Other document events pass without effect. The runtime id in the name keeps the events
        // of several open documents apart.
        if (pDoc && IsNewOrOpened(*args))
            RegisterElementTranslateEvent(
                pDoc, std::make_unique<ElementTranslateEvent>(L"ElementTranslateEventOfDocument" + std::to_wstring(pDoc->GetRuntimeId()), this));
    }
} // namespace tavo
