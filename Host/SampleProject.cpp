/*
 * Draws runs of MEP curves from lists of points and joins the pieces with fittings. A straight run
 * gets tees and transitions, a path with corners gets elbows; in both, the caller's draw function
 * makes the pieces, and the fittings follow once these stand. The joints rest on connector ids, 0
 * for the start of a curve and 1 for its end, so a draw function has to keep the direction it is
 * given.
 */
#include "Host/SampleProject.h"

#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;
using namespace tavo;

namespace host
{
    IConnector* GetStart(IMepCurve* curve)
    {
        return curve->GetConnectorManager()->GetConnectorById(0);
    }
    IConnector* GetEnd(IMepCurve* curve)
    {
        return curve->GetConnectorManager()->GetConnectorById(1);
    }

    bool ConnectToPort(IConnector* curveEnd, IMepDevice* device)
    {
        return device && curveEnd->ConnectTo(device->GetConnectorManager()->GetNearestConnector(curveEnd->GetCoordinate().GetOrigin(), nullptr));
    }

    // Stops must be in order from start to end, since n of them cut the run into n + 1 pieces.
    // From 0 to 9000 in size 65, with stops at 3000 (size 50) and 6000 (size 40), the pieces are 0
    // to 3000 in 65, 3000 to 6000 in 50 and 6000 to 9000 in 40.
    std::vector<IMepCurve*> DrawRun(const Vector3d& start, const Vector3d& end, int size, const std::vector<Stop>& stops, const DrawPiece& draw)
    {
        std::vector<IMepCurve*> pieces;
        Vector3d from = start;
        for (size_t i = 0; i <= stops.size(); ++i)
        {
            const Vector3d to = i < stops.size() ? stops[i].Point : end;
            pieces.push_back(draw(from, to, size));
            if (!pieces.back())
                return {};
            from = to;
            size = i < stops.size() ? stops[i].Size : size;
        }
        for (size_t i = 0; i < stops.size(); ++i)
        {
            IConnector *const before = GetEnd(pieces[i]), *const behind = GetStart(pieces[i + 1]);
            // The tee takes connector 0 of the branch, so the branch has to be drawn beforehand,
            // and away from the stop.
            if (!(stops[i].Branch ? TavoFittingUtils::NewTeeFitting(before, behind, GetStart(stops[i].Branch))
                                  : TavoFittingUtils::NewTransitionFitting(before, behind)))
                return {};
        }
        return pieces;
    }

    // Four corners give three pieces and two elbows; fewer than two give an empty result, the same
    // as a failure.
    std::vector<IMepCurve*> DrawPath(const std::vector<Vector3d>& corners, int size, const DrawPiece& draw)
    {
        std::vector<IMepCurve*> pieces;
        for (size_t i = 1; i < corners.size(); ++i)
        {
            pieces.push_back(draw(corners[i - 1], corners[i], size));
            if (!pieces.back())
                return {};
        }
        for (size_t i = 1; i < pieces.size(); ++i)
            if (!TavoFittingUtils::NewElbowFitting(GetEnd(pieces[i - 1]), GetStart(pieces[i])))
                return {};
        return pieces;
    }

    std::vector<ElementId> GetIds(const std::vector<IMepCurve*>& curves)
    {
        std::vector<ElementId> ids;
        for (const IMepCurve* const curve : curves)
            ids.push_back(curve->GetElementId());
        return ids;
    }

    ElementId CreateStyle(IDocument& document, const Color& color)
    {
        IGraphicsStyle* const style = IGraphicsStyle::Create(&document, OrdinaryElement);
        const OwnerPtr<IGraphicsStyleData> data = style->GetGraphicsStyleData();
        data->SetColor(color);
        style->SetGraphicsStyleData(*data);
        return style->GetElementId();
    }

    void SetColor(IDocument& document, const UniIdentity& category, const Color& color)
    {
        document.GetGraphicsStyleManager()->SetGraphicsStyleIdByCategoryUid(category, CreateStyle(document, color));
    }
} // namespace host
