/*
 * Checks that a text hosted by a wire behaves as one hosted by a pipe, although a wire can have
 * bends. The text must choose the right segment, keep its place on it when a vertex moves, and
 * show the code of the system the wire belongs to. Both tests build the network first and then
 * change it in transactions.
 */
#include "Support/Near.h"
#include "Support/WireNetwork.h"
#include "TavoModelInterface/AnnotationTextUtil.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;

TEST(TextOnWireTest, KeepsItsPlaceBetweenTwoBends)
{
    sample::WireNetwork network;
    // Set explicitly, because the expected distance of 157.5 from the wire holds at 1:100.
    network.Plans[0]->SetViewScale(0.01);
    const Wire* const wire = network.AddWire(nullptr, {{0, 0, 0}, {2000, 0, 0}, {2000, 2000, 0}, {4000, 2000, 0}}, nullptr);
    ASSERT_NE(wire, nullptr);
    const ElementId wireId = wire->GetElementId();
    const IMepAnnotationText* text = nullptr;
    network.Change([&] {
        MepAnnotationTextInput input;
        input.Document = network;
        input.ModelViewId = network.Plans[0]->GetElementId();
        input.HostElementId = wireId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES;
        input.CadStyleString = L"WL1";
        input.TextAreaHeight = 3.5;
        input.Position = {2100, 500, 0};
        text = IMepAnnotationText::Create(input);
    });
    ASSERT_NE(text, nullptr);
    // The nearest segment is the middle one, at x = 2000, so x = 2000 - 157.5, a quarter of the
    // way up.
    EXPECT_TRUE(IsNear(text->GetAnchorPosition(), {1842.5, 500, 0}));
    EXPECT_TRUE(IsNear(text->GetDirection(), Vector3d::UnitY));
    // The middle segment grows from 2000 to 4000, and a quarter of it is now y = 1000.
    network.Change([&] { const_cast<Wire*>(wire)->SetVertex(2, {2000, 4000, 0}); });
    EXPECT_TRUE(IsNear(text->GetAnchorPosition(), {1842.5, 1000, 0}));
}

TEST(TextOnWireTest, ShowsTheCodeOfItsSystem)
{
    sample::WireNetwork network;
    Wire* const wire = network.AddWire(nullptr, {{0, 0, 0}, {2000, 0, 0}}, nullptr);
    IWireAndConduitSystemType* type = nullptr;
    const IMepAnnotationText* text = nullptr;
    network.Change([&] {
        type = IWireAndConduitSystemType::Create({network, MEPSystemClassification::Lighting, L"Lighting", {}, L"ZM"});
        // The wire joins the system before the text is created, so the "?" is replaced from the
        // start.
        IWireAndConduitSystem::Create({network, OrdinaryElement, type->GetElementId()})->Add(sample::WireNetwork::GetConnector(wire->GetElement()));
        MepAnnotationTextInput input;
        input.Document = network;
        input.ModelViewId = network.Plans[0]->GetElementId();
        input.HostElementId = wire->GetElementId();
        input.CategoryUid = TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES;
        input.CadStyleString = L"?";
        input.TextAreaHeight = 3.5;
        text = IMepAnnotationText::Create(input);
    });
    ASSERT_NE(text, nullptr);
    EXPECT_EQ(text->GetCadStyleString(), L"ZM");
    // Nothing touches the wire or the text here; the new code has to reach the text through the
    // system.
    network.Change([&] { type->SetSystemCode(L"ZM2"); });
    EXPECT_EQ(text->GetCadStyleString(), L"ZM2");
}
