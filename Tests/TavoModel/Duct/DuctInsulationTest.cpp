/*
 * Checks that insulation takes its size from the duct it is on, and that insulation on a fitting
 * outlives the exchange of that fitting. Ducts are made in a sample document, and insulation of
 * thickness 25 is added in a transaction. The duct is then changed in a later transaction, and the
 * insulation is read again without being touched by the test. What is checked is therefore the
 * work done when a transaction ends.
 */
#include <gtest/gtest.h>

#include "Support/DuctDocument.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IDuctInsulation.h"
#include "TavoModelInterface/IMepFittingInsulation.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;
using namespace tavo;

// Round or rectangular, and turned as the duct is.
TEST(DuctInsulationTest, WrapsTheSectionOfItsDuct)
{
    sample::DuctDocument document;
    Duct* const flat = document.AddDuct(document.MakeRectangular({0, 0, 3000}, {4000, 0, 3000}, 500, 300));
    Duct* const round = document.AddDuct(document.MakeRound({0, 2000, 3000}, {4000, 2000, 3000}, 200));
    // Commits before returning, so the shape is complete when it is measured.
    const auto wrap = [&](const Duct* duct) {
        IDuctInsulation* insulation = nullptr;
        document.Change([&] {
            insulation = IDuctInsulation::Create({document, duct->GetElementId(), {}, 25, TavoCategoryUniIdentities::BICU_HVAC_DUCT_INSULATION, {}});
        });
        return insulation;
    };
    // Measures the box around the shape. The ducts run along X, so Y and Z give the size of the
    // section.
    const auto getSize = [](const IDuctInsulation* insulation) {
        Box3d box;
        insulation->GetGraphicsElementShape()->GetBox(box);
        return box.GetSize();
    };
    const IDuctInsulation* const ofFlat = wrap(flat);
    const IDuctInsulation* const ofRound = wrap(round);
    // The thickness counts on both sides: 500 + 2 * 25 = 550 and 300 + 2 * 25 = 350. The round one
    // has 200 + 2 * 25 = 250.
    EXPECT_EQ(ofFlat->GetInsulationSize(), L"550 mm X 350 mm");
    EXPECT_EQ(ofRound->GetInsulationSize(), L"250 mm");
    EXPECT_NEAR(getSize(ofFlat).GetY(), 550, 1e-6);
    EXPECT_NEAR(getSize(ofFlat).GetZ(), 350, 1e-6);
    EXPECT_NEAR(getSize(ofRound).GetY(), 250, 1e-6);
    // Turns the section about the axis of the duct, so that its height now lies along Y. The
    // insulation must follow: its extent there goes from 550 to 350.
    document.Change([&] { EXPECT_TRUE(flat->SetCurveNormal(Vector3d::UnitY)); });
    EXPECT_NEAR(getSize(ofFlat).GetY(), 350, 1e-6);
    EXPECT_EQ(flat->GetDuctInsulationId(), ofFlat->GetElementId());
    // The two made here and the four types, which share the category.
    EXPECT_EQ(document->GetElementsByCategory(TavoCategoryUniIdentities::BICU_HVAC_DUCT_INSULATION).size(), 6u); // with the four types of a new project
}

TEST(DuctInsulationTest, StaysWhereAnotherTransitionTakesThePlaceOfTheFirst)
{
    sample::DuctDocument document;
    Duct* const wide = document.AddDuct(document.MakeRectangular({0, 0, 0}, {3000, 0, 0}, 400));
    Duct* const narrow = document.AddDuct(document.MakeRectangular({3000, 0, 0}, {6000, 0, 0}, 300));
    document.Change([&] { TavoFittingUtils::NewTransitionFitting(sample::GetConnector(wide, 1), sample::GetConnector(narrow, 0)); });
    // Asks for the fitting anew each time, because the transition is replaced further down and a
    // pointer to the first would no longer be good.
    const auto getTransition = [&] { return document.GetFittings().front(); };
    const ElementId formerId = getTransition()->GetElementId();
    document.Change([&] { IMepFittingInsulation::Create({document, formerId, {}, 25, TavoCategoryUniIdentities::BICU_HVAC_DUCT_INSULATION, {}}); });
    // One side becomes round while the other stays rectangular, so the transition between them has
    // to be another one.
    document.Change([&] { EXPECT_TRUE(narrow->SetTypeId(document.RoundTypeId)); });
    // Makes sure that the fitting really was exchanged; otherwise the last check would prove
    // nothing.
    EXPECT_NE(getTransition()->GetElementId(), formerId);
    // The new transition must name an insulation that exists in the document, though the test gave
    // one only to the former.
    EXPECT_TRUE(document->GetElement(getTransition()->GetMepFittingInsulationId()));
}
