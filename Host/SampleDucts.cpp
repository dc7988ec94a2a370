/*
 * Draws five rectangular ducts at fixed places, puts them into one new mechanical system and joins
 * them with a tee, a transition and an elbow. The duct type and the system are made before the
 * ducts, because drawing a piece uses both. Fittings come last, once the ducts they connect are
 * known to exist.
 */
#include "Host/SampleDucts.h"

#include "Host/DuctFittingFamilies.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IDuctType.h"
#include "TavoModelInterface/IMechanicalSystem.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        constexpr double DuctHeight = 3200;

        ElementId CreateDuctType(IDocument& document)
        {
            DuctTypeInput input;
            input.Document = &document;
            input.Name = L"Sheet steel";
            input.SectionType = static_cast<int32_t>(SectionType::Rectangular);
            AddDuctFittingRules(LoadDuctFittingFamilies(&document), false, input.RoutingPreferenceInput);
            const IDuctType* const type = IDuctType::Create(input);
            return type ? type->GetElementId() : ElementId();
        }

        // Gives null if the system type can't be created; the type comes first because the system
        // refers to it by id.
        IMechanicalSystem* CreateSystem(IDocument& document)
        {
            MepSystemTypeInput type;
            type.Document = &document;
            type.Name = L"Supply air";
            type.SystemClassification = static_cast<MEPSystemClassification>(1);
            const IMechanicalSystemType* const created = IMechanicalSystemType::Create(type);
            return created ? IMechanicalSystem::Create({.Document = &document, .SystemTypeId = created->GetElementId()}) : nullptr;
        }
    } // namespace

    bool DrawDucts(IDocument& document, const ElementId& levelId)
    {
        DuctInput input;
        input.Document = &document;
        input.TypeId = CreateDuctType(document);
        input.LevelId = levelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_HVAC_DUCT;
        IMechanicalSystem* const system = CreateSystem(document);
        // A duct enters the system through its connector 0. Without a system the result is null
        // for each duct, so DrawDucts fails before it makes a fitting.
        const auto draw = [&](const Vector3d& start, const Vector3d& end, double width, double height) {
            input.StartPoint = start;
            input.EndPoint = end;
            input.Width = width;
            input.Height = height;
            IDuct* const duct = IDuct::Create(input);
            return duct && system && system->Add(duct->GetConnectorManager()->GetConnectorById(0)) ? duct : nullptr;
        };
        const double y = -4500;
        IDuct* const first = draw({0, y, DuctHeight}, {3000, y, DuctHeight}, 500, 250);
        IDuct* const second = draw({3000, y, DuctHeight}, {5500, y, DuctHeight}, 500, 250);
        IDuct* const narrow = draw({5500, y, DuctHeight}, {7000, y, DuctHeight}, 300, 200);
        IDuct* const branch = draw({3000, y, DuctHeight}, {3000, y - 1500, DuctHeight}, 250, 200);
        // This stays in the shared input, so the riser is drawn last; a horizontal duct drawn
        // after it would get the same normal.
        input.CurveNormal = Vector3d::UnitX; // the riser is as wide as the run
        // Drawn downwards from the run, so that its connector 0 lies where the first duct starts.
        IDuct* const riser = draw({0, y, DuctHeight}, {0, y, 0}, 500, 250);
        if (!first || !second || !narrow || !branch || !riser)
            return false;
        const auto end = [](IDuct* duct, int32_t id) { return duct->GetConnectorManager()->GetConnectorById(id); };
        // The tee is at x = 3000, where three ducts meet, and the transition at x = 5500, from 500
        // x 250 to 300 x 200. The elbow joins two starts, hence 0 and 0.
        return TavoFittingUtils::NewTeeFitting(end(first, 1), end(second, 0), end(branch, 0)) &&
               TavoFittingUtils::NewTransitionFitting(end(second, 1), end(narrow, 0)) && TavoFittingUtils::NewElbowFitting(end(first, 0), end(riser, 0));
    }
} // namespace host
