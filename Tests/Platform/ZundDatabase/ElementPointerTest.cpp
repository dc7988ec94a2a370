/*
 * Checks the pointers between persisted objects and elements: who owns an object, how stored ids
 * become pointers, and how an announced field change is undone. Boiler is an element that owns
 * parts, while Burner only points to elements. Both are registered here, which loading by class id
 * relies on.
 */
#include <gtest/gtest.h>

#include "Platform/ZundDatabase/Plant.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/UserTransaction.h"

namespace plant
{
    class Boiler final : public zund::IElement
    {
        ZUND_PERSISTED(plant::Boiler, zund::IElement, "0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0005")
        PLANT_FIELD(zund::NdbVector<zund::OwnerPtr<IPart>>, Parts)
    };

    class Burner final : public zund::NdbObjectSchematic
    {
        ZUND_PERSISTED(plant::Burner, zund::NdbObjectSchematic, "0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0006")
        PLANT_FIELD(zund::IDocument*, Document)
        PLANT_FIELD(zund::IElement*, Owner)
        PLANT_FIELD(zund::NdbVector<zund::IElement*>, Neighbours)
    };
} // namespace plant

ZUND_REGISTER_CLASS(plant::Boiler)
ZUND_REGISTER_CLASS(plant::Burner)

using namespace plant;
using namespace zund;

TEST(ElementPointer, AnObjectKnowsTheElementThatHoldsIt)
{
    Valve valve;
    Burner burner;
    EXPECT_EQ(valve.GetTopOwnerObject(), nullptr);
    auto bound = std::make_unique<Boiler>();
    {
        // Lives shorter than the burner, so Owner is set back to null before this block ends.
        Boiler named;
        valve.BindToElement(bound.get());
        burner.BindToElement(bound.get());
        EXPECT_EQ(valve.GetTopOwnerObject(), bound.get());
        EXPECT_EQ(burner.GetTopOwnerObject(), bound.get());
        // An element named in the Owner field goes before the one the object was bound to.
        burner.Owner() = &named;
        EXPECT_EQ(burner.GetTopOwnerObject(), &named);
        burner.Owner() = nullptr;
    }
    // Valve outlives the element it is bound to; the binding must then read as null and not
    // dangle.
    bound.reset();
    EXPECT_EQ(valve.GetTopOwnerObject(), nullptr);
    EXPECT_TRUE(AssignField(&valve, valve.Label(), L"free")); // announces to nobody
}

TEST(ElementPointer, LoadedPointersNameElementsThatMayComeLater)
{
    struct Resolver : NdbElementResolver
    {
        IElement* GetElement(const ElementId& id) override { return id == ElementId(7) ? &Later : nullptr; }
        Boiler Later;
    };
    auto node = std::make_shared<NdbObjectMemoryModelGroupNode>();
    node->Class = Burner::GetClassId();
    node->SetProperty(L"Owner", 7);
    node->SetProperty(L"Neighbours", NdbValue::Array{7, 8, NdbValue()});
    // Load is not given the resolver. That one exists while loading is enough, as the last check
    // shows: without it the same node yields a null Owner.
    const auto load = [&] { return OwnerCast<Burner>(NdbObjectUtils::Load(NdbValue::Object(node))); };
    {
        Resolver resolver;
        const auto burner = load();
        EXPECT_EQ(burner->Owner(), &resolver.Later);
        // Id 8, which the resolver doesn't know, and the empty value both become null but keep
        // their places, so the list still has three entries.
        EXPECT_EQ(burner->Neighbours(), (std::vector<IElement*>{&resolver.Later, nullptr, nullptr}));
    }
    EXPECT_EQ(load()->Owner(), nullptr);
}

TEST(ElementPointer, AnAnnouncedChangeIsUndoneWithoutMovingTheObject)
{
    IDocument document;
    auto made = std::make_unique<Boiler>();
    made->Parts().push_back(Valve::Make(L"before"));
    // This raw pointer is used up to the end of the test, so undo and redo must write into the
    // same valve and not replace it.
    auto* const valve = ObjectCast<Valve>(made->Parts()[0].get());
    document.AddElement(std::move(made), OrdinaryElement);

    std::vector<NdbDataChange> changes;
    NdbDataChangeUtils::SetRecorder(&changes);
    const auto transaction = IUserTransaction::Create(&document, L"rename", false);
    AssignField(valve, valve->Label(), L"after");
    // The recorder points at a local vector and is taken off before Commit, so the three records
    // stem from opening the transaction and from the one assignment.
    NdbDataChangeUtils::SetRecorder(nullptr);
    ASSERT_EQ(changes.size(), 3u);
    EXPECT_EQ(changes[1].Kind, NdbDataChange::EnKind::PreChange);
    EXPECT_EQ(changes[1].Object, valve);
    ASSERT_TRUE(transaction->Commit());

    ASSERT_TRUE(UndoRedoUtils::Undo(&document));
    EXPECT_EQ(valve->Label(), L"before");
    ASSERT_TRUE(UndoRedoUtils::Redo(&document));
    EXPECT_EQ(valve->Label(), L"after");
}
