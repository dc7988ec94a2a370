/*
 * Draws a channel run as separate trays and joins them with three elbows and a tee; a ladder
 * beside it stays unconnected. One input object is shared by the draws and changed between them,
 * so the order of the statements decides which type and normal a tray gets. Fittings come last,
 * once it is known that no tray is null.
 */
#include "Host/SampleTrays.h"

#include <algorithm>

#include "Host/CableTrayFittingFamilies.h"
#include "TavoModelInterface/ICableTray.h"
#include "TavoModelInterface/ICableTrayType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        constexpr double TrayHeight = 3000;

        ElementId CreateTrayType(IDocument& document, const CableTrayFittingTypes& fittings, const std::wstring& name, CableTrayShape shape)
        {
            CableTrayTypeInput input{&document, name, {}, shape};
            // The rules have to be in the input before the type is created from it.
            AddCableTrayFittingRules(fittings, shape, input.RoutingPreference);
            const ICableTrayType* const type = ICableTrayType::Create(input);
            return type ? type->GetElementId() : ElementId();
        }
    } // namespace

    bool DrawTrays(IDocument& document, const ElementId& levelId)
    {
        const CableTrayFittingTypes fittings = LoadCableTrayFittingFamilies(&document);
        CableTrayInput input;
        input.Document = &document;
        input.LevelId = levelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_CABLETRAY_CURVE;
        input.Width = 300;
        input.Height = 100;
        // Captures the input by reference, so a type or normal set between two calls holds for the
        // trays after it.
        const auto draw = [&](const Vector3d& start, const Vector3d& end) {
            input.StartPoint = start;
            input.EndPoint = end;
            return ICableTray::Create(input);
        };
        input.TypeId = CreateTrayType(document, fittings, L"Channel", CableTrayShape::Channel);
        ICableTray* const first = draw({0, -9000, TrayHeight}, {2000, -9000, TrayHeight});
        ICableTray* const left = draw({2000, -9000, TrayHeight}, {2000, -7500, TrayHeight});
        ICableTray* const right = draw({2000, -7500, TrayHeight}, {4000, -7500, TrayHeight});
        // Goes on in the same line; the cut at X 4000 gives the tee two ends to join, and the
        // branch starts there too.
        ICableTray* const last = draw({4000, -7500, TrayHeight}, {6500, -7500, TrayHeight});
        ICableTray* const branch = draw({4000, -7500, TrayHeight}, {4000, -9000, TrayHeight});
        input.CurveNormal = Vector3d::UnitX; // opens to where the run was going
        ICableTray* const riser = draw({6500, -7500, TrayHeight}, {6500, -7500, 0});
        // Back to vertical for the level ladder; the riser needed another normal, since it runs
        // along Z itself.
        input.CurveNormal = Vector3d::UnitZ;
        input.TypeId = CreateTrayType(document, fittings, L"Ladder", CableTrayShape::Ladder);
        ICableTray* const ladder = draw({0, -10000, TrayHeight}, {6500, -10000, TrayHeight});
        const ICableTray* const trays[] = {first, left, right, last, branch, riser, ladder};
        if (std::ranges::count(trays, nullptr) > 0)
            return false;
        // Id 0 is the end at StartPoint, 1 that at EndPoint: the first elbow sits at (2000,
        // -9000), where one tray ends and the next starts.
        const auto end = [](ICableTray* tray, int32_t id) { return tray->GetConnectorManager()->GetConnectorById(id); };
        return TavoFittingUtils::NewElbowFitting(end(first, 1), end(left, 0)) && TavoFittingUtils::NewElbowFitting(end(left, 1), end(right, 0)) &&
               TavoFittingUtils::NewTeeFitting(end(right, 1), end(last, 0), end(branch, 0)) &&
               TavoFittingUtils::NewElbowFitting(end(last, 1), end(riser, 0));
    }
} // namespace host
