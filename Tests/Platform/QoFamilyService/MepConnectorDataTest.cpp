/*
 * Saves a set of connector definitions and checks the loaded copy: order, concrete kinds, and the
 * values of the one filled-in connector. The set takes ownership of each definition, so the test
 * reads everything back by index and finds the kind by casting.
 */
#include "QoFamilyService/MepConnectorData.h"

#include <gtest/gtest.h>

using namespace zund;

TEST(ConnectorDefinitions, AreStoredInTheFamilysOrderWithTheirKindsAndBindings)
{
    const UniIdentity width(GuidUtils::FromName("width"));
    auto duct = IDuctConnectorData::Create();
    duct->SetConnectorId(3);
    duct->SetLinkedNumber(1);
    duct->SetWidth({320.0, width});
    duct->SetViewSpecific2dCoordinates({{L"平面", Coordinate3d(Vector3d(1, 2, 3), Vector3d::UnitX)}});
    auto definitions = IMEPConnectorCustomDatas::Create();
    definitions->AddData(std::move(duct));
    definitions->AddData(IMepConnectorData2d::Create());
    definitions->AddData(nullptr);

    const auto loaded = OwnerCast<IMEPConnectorCustomDatas>(NdbObjectUtils::Load(NdbObjectUtils::Save(*definitions)));
    ASSERT_EQ(loaded->GetCount(), 3);
    const auto* const loadedDuct = ObjectCast<IDuctConnectorData>(loaded->GetData(0));
    ASSERT_TRUE(loadedDuct);
    EXPECT_EQ(loadedDuct->GetConnectorId(), 3);
    EXPECT_EQ(loadedDuct->GetLinkedNumber(), 1);
    EXPECT_EQ(loadedDuct->GetWidth(), (ConnectorSize{320.0, width}));
    EXPECT_EQ(loadedDuct->GetViewSpecific2dCoordinates().at(L"平面").GetOrigin().GetY(), 2.0);
    EXPECT_FALSE(ObjectCast<IPipeConnectorData>(loaded->GetData(0)));
    EXPECT_TRUE(ObjectCast<IMepConnectorData2d>(loaded->GetData(1)));
    // Index 2 is the null that was added; it keeps its place and counts towards the 3. Indexes 3
    // and -1 lie outside the list and answer null in the same way.
    for (const int none : {2, 3, -1})
        EXPECT_EQ(loaded->GetData(none), nullptr);
}
