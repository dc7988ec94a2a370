/*
 * Wraps given pipes and the fittings on them in insulation, and lays a floor coil as one chain of
 * lines and half circles. The two functions are independent and share no state. Both stop at the
 * first element that can't be created and leave what was made before to the caller.
 */
#include "Host/SampleHeating.h"

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/ICoilPipe.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepFittingInsulation.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        constexpr double Thickness = 30;

        // Takes the first element found in the insulation category, or gives an empty id if there
        // is none.
        ElementId FindInsulationType(const IDocument& document)
        {
            const std::vector<IElement*> found = document.GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_INSULATION);
            return found.empty() ? ElementId() : found.front()->GetElementId();
        }
    } // namespace

    bool InsulatePipesAndFittings(IDocument& document, const std::vector<ElementId>& pipeIds)
    {
        const ElementId typeId = FindInsulationType(document);
        const UniIdentity& category = TavoCategoryUniIdentities::BICU_PIPE_INSULATION;
        // A fitting between two of the pipes is found from both of them; the set makes sure that
        // it is insulated once.
        std::set<ElementId> fittingIds;
        for (const ElementId& id : pipeIds)
        {
            if (!IPipeInsulation::Create({&document, id, typeId, Thickness, category, OrdinaryElement}))
                return false;
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(document.GetElement(id)))
                if (TavoAndZundElementConverter::ToMepFitting(connector->GetConnectedElement()))
                    fittingIds.insert(connector->GetConnectedElementId());
        }
        for (const ElementId& id : fittingIds)
            if (!IMepFittingInsulation::Create({&document, id, typeId, Thickness, category, OrdinaryElement}))
                return false;
        return true;
    }

    // To and fro across the floor, each way 200 mm from the last.
    bool LayCoilPipe(IDocument& document, const ElementId& levelId, const ElementId& pipeTypeId)
    {
        constexpr double Left = 300, Right = 2300, Gap = 200;
        CoilPipeInput input;
        input.Document = &document;
        input.TypeId = pipeTypeId;
        input.AssociatedPlaneId = levelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_COILPIPE_CURVE;
        input.Offset = 50;
        input.Diameter = 20;
        // Eight ways and seven bends make 15 curves. The ways lie at y = 2000 to 3400, and each
        // curve starts where the one before ends, so the pipe is continuous.
        for (int way = 0; way < 8; ++way)
        {
            const bool isBack = way % 2 != 0;
            const double from = isBack ? Right : Left, to = isBack ? Left : Right, y = 2000 + way * Gap;
            input.Curves.push_back(ILine3d::Create({from, y, 0}, {to, y, 0}));
            // No bend follows the last way. The third point lies half a gap outside the ends,
            // which makes a half circle of radius 100: after way 0 it goes from (2300, 2000)
            // through (2400, 2100) to (2300, 2200), and after way 1 it bulges to x = 200.
            if (way < 7)
                input.Curves.push_back(IArc3d::Create(Vector3d(to, y, 0), Vector3d(to, y + Gap, 0), Vector3d(to + (isBack ? -Gap : Gap) / 2, y + Gap / 2, 0)));
        }
        return ICoilPipe::Create(input) != nullptr;
    }
} // namespace host
