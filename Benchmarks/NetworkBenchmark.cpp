// What dragging a pipe costs whose ten neighbours follow, and the ten hangers under it, and what it costs when it comes past the next pipe: the
// same in a large network as in a small one.
#include "Host/HangerFamilies.h"
#include "Measure.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallNetwork.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/UserTransaction.h"
#include "ZundUiView/UiView.h"

using namespace zund;

namespace
{
    // The distance between two rungs and also between the two rails. Curves end 50 short of each
    // corner, which leaves room for the fitting.
    constexpr double Step = 2000;
    const Vector3d East(1, 0, 0), North(0, 1, 0);

    // Places the hangers every 100 from the pipe's first point to the north, so the pipe must lead
    // north and be long enough: ten hangers reach 900 along a rung of 1900.
    void AddHangers(IDocument* document, const IElement& pipe, int count)
    {
        tavo::MepSupportHangerInput input;
        input.Document = document;
        input.InstanceTypeId = host::LoadHangerFamilies(document).Hanger;
        input.AssociatedPlaneId = pipe.GetElementPosition()->GetPlaneElementId();
        input.CategoryUid = tavo::TavoCategoryUniIdentities::BICU_UNIVERSAL_SUPPORT_HANGER;
        input.MepCurveIds = {pipe.GetElementId()};
        for (int i = 0; i < count; ++i)
        {
            input.Position = pipe.GetElementPosition()->GetPointByIndex(0) + North * (i * 100);
            tavo::IMepSupportHanger::Create(input);
        }
    }

    // A ladder that leads east. Every third rung goes on past both rails, to a cap. Of those the middle one is handed out, to be dragged
    // to the east: both its crosses, the pipes beyond them and their caps go along, and the four pipes of the rails are stretched.
    const IElement* DrawLadder(const ProjectDocument& document, int elementCount, int hangerCount)
    {
        sample::SmallNetwork network(document);
        // Three rungs take 19 elements: 3 rungs, 6 pieces of rail, 6 fittings, and for the longer
        // rung 2 pipes and 2 caps. So 20 elements would give 3 rungs, raised to 4, and 20,000 give
        // 3,156.
        const int rungCount = std::max(4, elementCount / 19 * 3);
        // Gives a rung near the middle whose number leaves 1 when divided by 3, so one of those
        // that go on past the rails: number 1 of 4, and 1,579 of 3,156. AddHangers relies on it
        // being found.
        const int draggedRung = rungCount / 6 * 3 + 1;
        const IElement* dragged = nullptr;
        for (int i = 0; i < rungCount; ++i)
        {
            const Vector3d south = East * (i * Step);
            const IElement* const rung = network.AddCurve(south + North * 50, south + North * (Step - 50));
            for (const Vector3d& outwards : {-North, North})
            {
                const Vector3d corner = outwards.GetY() < 0 ? south : south + North * Step;
                // A piece of rail leads to the next rung, so the last rung draws none.
                if (i + 1 < rungCount)
                    network.AddCurve(corner + East * 50, corner + East * (Step - 50));
                // Both directions of the rail are given even at the first and last rung, where one
                // of them has no pipe and that side of the tee stays open.
                std::vector<Vector3d> directions{-East, East, -outwards};
                if (i % 3 == 1)
                {
                    directions.push_back(outwards);
                    network.AddCurve(corner + outwards * 50, corner + outwards * (Step - 50));
                    network.AddFitting(tavo::FittingPartType::Cap, corner + outwards * Step, {-outwards});
                }
                // Three directions make a tee; the fourth, towards the cap, makes a cross.
                network.AddFitting(directions.size() == 3 ? tavo::FittingPartType::Tee : tavo::FittingPartType::Cross, corner, directions);
            }
            if (i == draggedRung)
                dragged = rung;
        }
        // Comes after all curves and fittings are there, as each joint needs the pieces on both of
        // its sides.
        network.Join();
        AddHangers(document, *dragged, hangerCount);
        IUserTransaction::Create(document, L"Draws them", true)->Commit();
        return dragged;
    }

    // Moves the pipe by `distance` to the east and back in turn, each time in a transaction with
    // its commit, so the ladder doesn't wander off over many rounds.
    double MeasureDrag(int elementCount, int hangerCount, double distance = 100)
    {
        const ProjectDocument document;
        const IElement* const dragged = DrawLadder(document, elementCount, hangerCount);
        double direction = 1;
        return MeasureSeconds([&] {
            const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(document, L"Drag", true);
            dragged->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({direction * distance, 0, 0}));
            direction = -direction;
            if (!transaction->Commit())
                std::abort(); // nothing would be measured
        });
    }

    double MeasurePreviewStep(int elementCount)
    {
        const ProjectDocument document;
        const IElement* const dragged = DrawLadder(document, elementCount, 0);
        const OwnerPtr<IUiDocument> uiDocument = IUiDocument::Create(document);
        const OwnerPtr<IUiView> view = IUiView::Create(uiDocument.get(), IModelView::Create(document, IModelView::PlanViewType), nullptr);
        // Moves a shadow of the pipe and not the pipe itself, so unlike MeasureDrag a step needs
        // no transaction and no commit.
        IElement* const preview = tavo::IMepNetworkUpdater::Get(document)->CreateElementShadow(view.get(), dragged->GetElementId());
        double direction = 1;
        return MeasureSeconds([&] {
            // A move context is made for each step, and making it is part of the measured time.
            const auto step = IElementMoveContext::CreateElementMoveContext(document, {preview->GetElementId()}, East * (direction * 100));
            direction = -direction;
            if (!preview->GetTransformationComponent()->Translate(*step))
                std::abort(); // nothing would be measured
        });
    }
} // namespace

int main()
{
    const double small = MeasureDrag(20, 0);
    bool isGood = ReportRatio("Dragging one pipe in a network of 20,000 elements against 20", MeasureDrag(20000, 0), small, 1.5);
    const double smallStep = MeasurePreviewStep(20);
    isGood &= ReportRatio("One step of a drag preview in a network of 20,000 elements against 20", MeasurePreviewStep(20000), smallStep, 1.5);
    const double smallWithHangers = MeasureDrag(20, 10);
    isGood &= ReportRatio("Dragging one pipe with ten hangers in a network of 20,000 elements against 20", MeasureDrag(20000, 10), smallWithHangers, 1.5);
    // Switched on only now and never off again, so the measurements above run without it, and the
    // small and the large network below both run with it.
    DebugMode::Find(L"DealWithCrossFitting")->IsOn = true;
    // One and a half steps are 3000: the dragged rung of the small network goes from 2000 to 5000,
    // past the next one at 4000 and short of the one at 6000.
    const double smallPast = MeasureDrag(20, 0, 1.5 * Step);
    isGood &= ReportRatio("Dragging one pipe past the next in a network of 20,000 elements against 20", MeasureDrag(20000, 0, 1.5 * Step), smallPast, 1.5);
    return isGood ? 0 : 1;
}
