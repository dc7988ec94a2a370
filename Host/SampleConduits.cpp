/*
 * Draws five conduits in a fixed layout on one storey and joins them with two elbows and a tee.
 * The type is made first, since the pieces share one input that carries its id. Then the pieces
 * are drawn, and last the fittings, which need connectors of pieces that already exist. The level
 * is only handed on; no height is shifted by it here.
 */
#include "Host/SampleConduits.h"

#include "Host/PipeFittingFamilies.h"
#include "TavoModelInterface/IConduit.h"
#include "TavoModelInterface/IConduitType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        constexpr double ConduitHeight = 3300;
        constexpr double BoardHeight = 1600;

        ElementId CreateConduitType(IDocument& document)
        {
            ConduitTypeInput input{&document, L"Steel conduit", {}, L"SC"};
            // The rules have to be in the input before the type is created from it.
            AddFittingRules(LoadConduitFittingFamilies(&document), input.RoutingPreference);
            const IConduitType* const type = IConduitType::Create(input);
            return type ? type->GetElementId() : ElementId();
        }
    } // namespace

    bool DrawConduits(IDocument& document, const ElementId& levelId)
    {
        ConduitInput input;
        input.Document = &document;
        input.TypeId = CreateConduitType(document);
        input.LevelId = levelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_CONDUIT_CURVE;
        // Only the ends and the diameter change from piece to piece; the rest stays in the shared
        // input.
        const auto draw = [&](const Vector3d& start, const Vector3d& end, double diameter) {
            input.StartPoint = start;
            input.EndPoint = end;
            input.Diameter = diameter;
            return IConduit::Create(input);
        };
        const double y = 5400;
        IConduit* const riser = draw({800, y, BoardHeight}, {800, y, ConduitHeight}, 100);
        IConduit* const first = draw({800, y, ConduitHeight}, {3000, y, ConduitHeight}, 100);
        IConduit* const second = draw({3000, y, ConduitHeight}, {5500, y, ConduitHeight}, 35);
        IConduit* const branch = draw({3000, y, ConduitHeight}, {3000, y + 2000, ConduitHeight}, 35);
        IConduit* const last = draw({5500, y, ConduitHeight}, {5500, y + 2000, ConduitHeight}, 35);
        // Checked before the fittings, which reach for connectors through these pointers.
        if (!riser || !first || !second || !branch || !last)
            return false;
        // Connector 0 is taken as the start of a piece and 1 as its end, so the drawing direction
        // decides which ids meet: the riser ends at (800, 5400, 3300), where the first piece
        // starts.
        const auto end = [](IConduit* conduit, int32_t id) { return conduit->GetConnectorManager()->GetConnectorById(id); };
        return TavoFittingUtils::NewElbowFitting(end(riser, 1), end(first, 0)) &&
               TavoFittingUtils::NewTeeFitting(end(first, 1), end(second, 0), end(branch, 0)) &&
               TavoFittingUtils::NewElbowFitting(end(second, 1), end(last, 0));
    }
} // namespace host
