/*
 * Spaces hangers along one pipe and puts a casing around the middle of another. Both ids are
 * resolved to pipes before anything is placed, so an id of another kind of element ends it early.
 * Hangers already made are not removed here if a later step fails.
 */
#include "Host/SampleHangers.h"

#include "Host/HangerFamilies.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepProvisionOpening.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;

namespace host
{
    bool AddHangersAndSleeve(IDocument& document, const ElementId& levelId, const ElementId& hungId, const ElementId& sleevedId)
    {
        constexpr double Gap = 1000;
        const HangerTypes types = LoadHangerFamilies(&document);
        const IPipe* const hung = TavoAndZundElementConverter::ToPipe(document.GetElement(hungId));
        const IPipe* const sleeved = TavoAndZundElementConverter::ToPipe(document.GetElement(sleevedId));
        if (!hung || !sleeved)
            return false;

        MepSupportHangerInput hanger;
        hanger.Document = &document;
        hanger.InstanceTypeId = types.Hanger;
        hanger.AssociatedPlaneId = levelId;
        hanger.CategoryUid = TavoCategoryUniIdentities::BICU_UNIVERSAL_SUPPORT_HANGER;
        hanger.MepCurveIds = {hungId};
        const Vector3d way = hung->GetEndPoint() - hung->GetStartPoint();
        // Starting at half a gap keeps hangers off the pipe's ends: a pipe of 3000 gets them at
        // 500, 1500 and 2500. One of 500 or less gets none, which isn't a failure, and a length of
        // zero never reaches the division.
        for (double distance = Gap / 2; distance < way.GetLength(); distance += Gap)
        {
            // Dividing by the length turns the way into a unit direction times the distance,
            // whichever way the pipe runs.
            hanger.Position = hung->GetStartPoint() + way * (distance / way.GetLength());
            if (!IMepSupportHanger::Create(hanger))
                return false;
        }

        MepInstanceInput sleeve;
        sleeve.Document = &document;
        sleeve.InstanceTypeId = types.Casing;
        sleeve.AssociatedPlaneId = levelId;
        sleeve.CategoryUid = TavoCategoryUniIdentities::BICU_PROVISION_CASING_OPENING;
        sleeve.Position = (sleeved->GetStartPoint() + sleeved->GetEndPoint()) * 0.5;
        IMepProvisionOpeningNew* const opening = IMepProvisionOpeningNew::Create(sleeve);
        // The casing learns its direction and its pipe only after it is created, and success needs
        // both.
        return opening && opening->SetDirection(sleeved->GetEndPoint() - sleeved->GetStartPoint()) && opening->SetMepCurveIds({sleevedId});
    }
} // namespace host
