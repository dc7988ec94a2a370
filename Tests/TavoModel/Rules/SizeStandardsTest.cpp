/*
 * Checks the lists of wire, conduit, duct, cable tray and pipe sizes that belong to a project
 * document. Each test makes a document of its own and reaches the lists through the settings
 * objects fetched from it, so no change carries over to another test. Wire standards are followed
 * through adding, copying, deleting and undoing, with GetAreas turning a standard into a plain
 * list of numbers to compare. The last test feeds the lists values that can't be sizes and expects
 * them to stay as they were.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "Support/ProjectDocument.h"
#include "TavoModel/Conduit/ConduitSizeSettings.h"
#include "TavoModel/Wire/WireSizeSettings.h"
#include "TavoModelInterface/ICableTraySizeSettings.h"
#include "TavoModelInterface/IDuctSizeSettings.h"
#include "TavoModelInterface/IPipeSegment.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Keeps the order in which the settings return the sizes, so comparing the result also checks
    // their sorting.
    std::vector<double> GetAreas(const IWireSizeSettings& settings, const std::wstring& standard)
    {
        std::vector<double> areas;
        for (const IWireSize* const size : settings.GetWireSizes(standard))
            areas.push_back(size->GetCrossSectionalArea());
        return areas;
    }
} // namespace

TEST(SizeStandardsTest, NewDocumentsHaveTheStandardsOfWiresAndConduits)
{
    const ProjectDocument document;
    const IWireSizeSettings* const wires = IWireSizeSettings::GetWireSizeSettings(document);
    ASSERT_TRUE(wires);
    EXPECT_EQ(wires->GetAllStandardTypeWireSizes().size(), 1u);
    EXPECT_EQ(GetAreas(*wires, L"test_standard1"), (std::vector<double>{1.5, 2.5, 4, 6, 10, 16, 25, 35, 50, 70, 95, 120}));
    EXPECT_FALSE(WireSizeSettings::CreateWireSizeSettings({document, {}})) << "a document has one";

    const IConduitSizeSettings* const conduits = IConduitSizeSettings::GetConduitSizeSettings(document);
    ASSERT_TRUE(conduits);
    EXPECT_EQ(conduits->GetConduitSizeCount(L"SC"), 6);
    const auto sizes = conduits->GetConduitSizes(L"PVC");
    ASSERT_EQ(sizes.size(), 9u);
    EXPECT_EQ(sizes[5]->GetNominalDiameter(), 40);
    EXPECT_EQ(sizes[8]->GetInnerDiameter(), 99);
    EXPECT_EQ(sizes[8]->GetBendRadius(), 200);
    // Names of standards are case-sensitive, and an unknown one gives an empty list.
    EXPECT_TRUE(conduits->GetConduitSizes(L"pvc").empty());
}

TEST(SizeStandardsTest, StandardsAreAddedCopiedAndDeletedOnTheirOwn)
{
    const ProjectDocument document;
    IWireSizeSettings* const settings = IWireSizeSettings::GetWireSizeSettings(document);
    // The sizes come unsorted and with 1.5 twice; the standard keeps 1.5, 4 and 6, as the check of
    // "Site" below shows.
    EXPECT_TRUE(settings->AddOneWireStandard({L"Site", {{6}, {1.5}, {4}, {1.5}}}));
    EXPECT_FALSE(settings->AddOneWireStandard({L"Site", {}}));
    // The new name comes first, the source second. A name in use and a missing source are both
    // refused.
    EXPECT_TRUE(settings->CreateWireStandardTypeFromExisingStandardType(L"Copy", L"Site"));
    EXPECT_FALSE(settings->CreateWireStandardTypeFromExisingStandardType(L"Copy", L"test_standard1"));
    EXPECT_FALSE(settings->CreateWireStandardTypeFromExisingStandardType(L"Other", L"Missing"));

    EXPECT_TRUE(settings->AddWireSize(L"Copy", IWireSize::Create({2.5})));
    // 4.0001 differs from the 4 in the list by so little that it counts as the same size. The
    // pointer needs a name here, because the test looks at it again after the refusal.
    OwnerPtr<IWireSize> refused = IWireSize::Create({4.0001});
    EXPECT_FALSE(settings->AddWireSize(L"Copy", std::move(refused))) << "as large as another";
    EXPECT_TRUE(refused) << "stays with the caller";
    EXPECT_FALSE(settings->AddWireSize(L"Missing", IWireSize::Create({2.5})));
    EXPECT_FALSE(settings->AddWireSize(L"Copy", nullptr));
    EXPECT_TRUE(settings->DeleteWireSize(L"Copy", 6));
    EXPECT_FALSE(settings->DeleteWireSize(L"Copy", 6));
    // The copy began as 1.5, 4 and 6, gained 2.5 and lost 6. "Site" still has its 6, so the two
    // standards share no list.
    EXPECT_EQ(GetAreas(*settings, L"Copy"), (std::vector<double>{1.5, 2.5, 4}));
    EXPECT_EQ(GetAreas(*settings, L"Site"), (std::vector<double>{1.5, 4, 6}));

    EXPECT_TRUE(settings->DeleteWireStandardType(L"Site"));
    EXPECT_FALSE(settings->DeleteWireStandardType(L"Site"));
    EXPECT_FALSE(settings->ExistWireStandardType(L"Site"));
}

TEST(SizeStandardsTest, ChangesAreUndone)
{
    const ProjectDocument document;
    {
        // The inner scope ends the transaction before Undo is called. Both changes are committed
        // together, so a single undo takes back both.
        const auto transaction = IUserTransaction::Create(document, L"Sizes", false);
        IWireSizeSettings* const settings = IWireSizeSettings::GetWireSizeSettings(document);
        settings->DeleteWireSize(L"test_standard1", 16);
        settings->AddOneWireStandard({L"Site", {{6}}});
        ASSERT_TRUE(transaction->Commit());
    }
    ASSERT_TRUE(UndoRedoUtils::Undo(document));
    const IWireSizeSettings* const settings = IWireSizeSettings::GetWireSizeSettings(document);
    // Had the deletion of 16 stayed, 11 would be left.
    EXPECT_EQ(settings->GetWireSizeCount(L"test_standard1"), 12);
    EXPECT_FALSE(settings->ExistWireStandardType(L"Site"));
}

TEST(SizeStandardsTest, NoListOffersWhatIsNoSize)
{
    const ProjectDocument document;
    IWireSizeSettings& wires = *IWireSizeSettings::GetWireSizeSettings(document);
    IConduitSizeSettings& conduits = *IConduitSizeSettings::GetConduitSizeSettings(document);
    IDuctSizeSettings& ducts = *IDuctSizeSettings::GetDuctSizeSettings(document);
    ICableTraySizeSettings& trays = *ICableTraySizeSettings::GetCableTraySizeSettings(document);
    // The segment is created although its first size has NaN as nominal diameter; that entry is
    // dropped, and the count of 1 below is the 20.
    IPipeSegment& segment = *IPipeSegment::Create({document, L"Steel", {}, 0, {{NAN, 1, 2}, {20, 18, 22}}});
    const size_t ductCount = ducts.GetRoundDuctSizeSet().size();
    // NaN compares false with everything, so a test such as size <= 0 would not catch it; infinity
    // passes that test as well.
    for (const double size : {0.0, -5.0, double(NAN), double(INFINITY)})
    {
        EXPECT_FALSE(wires.AddWireSize(L"test_standard1", IWireSize::Create({size}))) << size;
        EXPECT_FALSE(conduits.AddConduitSize(L"SC", IConduitSize::Create({size, 1, 2, 3}))) << size;
        EXPECT_FALSE(ducts.AddRoundDuctSize(IMepSize::Create({size, 0, 0}))) << size;
        EXPECT_FALSE(trays.AddCableTraySize(CableTrayShape::Ladder, IMepSize::Create({size, 0, 0}))) << size;
        EXPECT_FALSE(segment.AddMepSize(IMepSize::Create({size, 1, 2}))) << size;
        EXPECT_FALSE(ducts.DeleteRoundDuctSize(size)) << size;
    }
    // A good nominal diameter is not enough: the other values must be finite too.
    EXPECT_FALSE(segment.AddMepSize(IMepSize::Create({25, 1, INFINITY})));
    EXPECT_EQ(segment.GetMepSizes().size(), 1u);
    EXPECT_EQ(ducts.GetRoundDuctSizeSet().size(), ductCount);
    // Bad entries don't refuse the whole standard. Of NaN, 4 and -1 only the 4 remains.
    EXPECT_TRUE(wires.AddOneWireStandard({L"Site", {{NAN}, {4}, {-1}}}));
    EXPECT_EQ(GetAreas(wires, L"Site"), std::vector<double>{4});
}
