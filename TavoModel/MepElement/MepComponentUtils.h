// What the components of several kinds of elements share: parameters that tell of an element's system, the size of a fitting,
// and where fittings stand in plan views.
#pragma once

#include <array>

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    class MepComponentUtils
    {
    public:
        static MEPDisciplineId GetMepDiscipline(const zund::IDocument* document, const zund::ElementId& systemId); // that of the system's type
        static zund::OwnerPtr<zund::IParameter> GetSystemCodeParameter(const zund::ElementId& systemId, zund::IDocument* document);
        static zund::OwnerPtr<zund::IParameter> GetSystemNameParameter(const zund::ElementId& systemId, zund::IDocument* document);
        static zund::OwnerPtr<zund::IParameter> GetSystemTypeParameter(const zund::ElementId& systemId, zund::IDocument* document);
        static zund::OwnerPtr<zund::IParameter> GetMepFittingSizeParameter(zund::IDocument* document, const zund::IElement* ownerElement,
                                                                           const IMepInstance* instance);

        static bool GetConnectedConnector2dCoordinate(const IConnector* connector, zund::Coordinate3d& out, const std::wstring& viewKey);
        // Whether a transition is drawn the other way round. The points: its connectors 0 and 1, then what they are joined to, as drawn.
        static bool IsTransitionInverseIn2D(const std::wstring& viewKey, const IMepFitting* fitting, std::array<zund::Vector3d, 4>& points);
        // Moves the ends of a curve's plan graphics onto the symbols that they are joined to, which keep their size on the sheet.
        static void ZoomsToViewScale(const IMepCurve* curve, const zund::IModelView* view, zund::Vector3d& start, zund::Vector3d& end, bool doStart,
                                     bool doEnd);
    };
} // namespace tavo
