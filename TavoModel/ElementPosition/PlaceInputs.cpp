/*
 * Appends to the caller's list the ids of the data that decide where an element stands.
 * ReportPlace gathers points, curve and position, then passes the plane to ReportPlane and takes
 * over its answer. Ids added before a false answer stay in the list.
 */
#include "TavoModel/ElementPosition/PlaceInputs.h"

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    bool ReportPlane(const IElement* plane, std::vector<RegenDataId>* ids)
    {
        if (!plane)
            return true;
        const IElementPositionReportComponent* const report = plane->GetPositionReportComponent();
        if (report)
            report->ReportRegenDataIds(ids);
        return report != nullptr;
    }

    bool ReportPlace(const IElement& element, std::vector<RegenDataId>* ids)
    {
        if (const IElementPositionPoints* const points = element.GetElementPositionPoints())
            for (int i = 0; i < points->GetControlPointCount(); ++i)
                ids->push_back(points->GetControlPointRdId(i));
        if (const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(&element)) // its ends go with the fittings there
            ids->push_back(curve->GetPositionRdId());
        const IElementPosition* const position = element.GetElementPosition();
        // Without a position there is no plane to ask for, so the points and the curve gathered so
        // far are a full answer.
        if (!position)
            return true;
        ids->push_back(position->GetAssociatedPlaneRdId());
        ids->push_back(position->GetPositionRdId());
        ids->push_back(position->GetAssociatedPlaneOffsetRdId());
        // A plane that the document doesn't find arrives as null, which ReportPlane counts as
        // success.
        return ReportPlane(element.GetDocument()->GetElement(IElementPosition::GetAssociatedPlaneId(&element)), ids);
    }
} // namespace tavo
