/*
 * Checks when two sections count as equal, and that a section stored in its first version still
 * loads with its parameter binding.
 */
#include "TavoModel/Connector/SectionData.h"

#include <gtest/gtest.h>

#include "ZundDatabase/NdbUpgrade.h"

using namespace zund;
using namespace tavo;

TEST(SectionDataTest, IsEqualInShapeAndSizesOnly)
{
    const UniIdentity uid(Guid{3, 4});
    const SectionData rectangle(3, 2, 0);
    // Differs from the plain rectangle by 1e-9 in height and by its bindings. Neither may matter
    // for equality.
    const SectionData boundRectangle(3, 2 + 1e-9, 1, uid, uid, uid, SectionType::Rectangular);
    const SectionData ellipse(3, 2, 0, {}, {}, {}, SectionType::Oval);
    const SectionData unset;
    EXPECT_TRUE(rectangle.IsEqual(&boundRectangle));
    EXPECT_FALSE(rectangle.IsEqual(&ellipse));
    EXPECT_FALSE(SectionData(3, 0).IsEqual(&rectangle));
    // A section without a shape equals nothing, not even itself.
    EXPECT_FALSE(unset.IsEqual(&unset));
    EXPECT_FALSE(rectangle.IsEqual(nullptr));
    EXPECT_EQ(boundRectangle.Clone()->GetHeightBindingParameterUid(), uid);
}

TEST(SectionDataTest, OfTheFirstVersionKeepsItsBinding)
{
    const UniIdentity uid(Guid{3, 4});
    // Holds the property under its old name. Loading as version 1 has to carry the uid over to the
    // shared diameter-or-radius binding and mark it as one for the radius.
    NdbObjectMemoryModelGroupNode stored;
    stored.SetProperty(L"SectionType", NdbField<SectionType>::Save(SectionType::Round));
    stored.SetProperty(L"DiameterBindingParameterUid", NdbField<UniIdentity>::Save(uid));
    const OwnerPtr<NdbObject> loaded = NdbUpgradeManager::GetInstance()->LoadObject(SectionData::GetClassId(), 1, stored);
    const auto* const section = ObjectCast<SectionData>(loaded.get());
    ASSERT_TRUE(section);
    EXPECT_EQ(section->GetDiameterOrRadiusBindingParameterUid(), uid);
    EXPECT_TRUE(section->IsUseRadiusUid());
}
