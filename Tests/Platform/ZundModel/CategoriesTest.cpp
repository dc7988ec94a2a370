/*
 * Tests how a document keeps its categories in a tree and ties a graphics style to one of them.
 * The tree is reached through the document's category library, and a UID added to the tree can
 * then be looked up in the library as a category. The second test goes through the style manager
 * and expects the link to be readable from the style as well.
 */
#include "ZundModel/Categories.h"

#include <gtest/gtest.h>

#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace
{
    constexpr UniIdentity Plumbing = GuidUtils::FromName("Plumbing"), Pipes = GuidUtils::FromName("Pipes"), Valves = GuidUtils::FromName("Valves"),
                          Gates = GuidUtils::FromName("Gates");
}

TEST(UidTree, OrdersTheCategoriesOfADocument)
{
    IDocument document;
    ICategoryLibrary& library = *ICategoryLibrary::Get(&document);
    IUidTree& tree = *library.GetUiTree();
    // Refused because Plumbing isn't in the tree yet; a parent has to be added before its
    // children.
    EXPECT_FALSE(IUidTree::AddChildUid(&tree, Plumbing, Pipes));
    EXPECT_TRUE(IUidTree::AddChildUid(&tree, tree.GetRootUid(), Plumbing));
    EXPECT_TRUE(IUidTree::AddChildUid(&tree, Plumbing, Valves));
    EXPECT_TRUE(IUidTree::AddChildUid(&tree, Plumbing, Pipes));
    EXPECT_TRUE(IUidTree::AddChildUid(&tree, Valves, Gates));
    // Gates already hangs under Valves, and a UID can't have a second place.
    EXPECT_FALSE(IUidTree::AddChildUid(&tree, Plumbing, Gates));

    EXPECT_EQ(tree.GetChildUids(Plumbing), (std::vector{Valves, Pipes}));
    // Depth first: Gates comes right after its parent Valves and before Pipes, which was added
    // later.
    EXPECT_EQ(tree.GetDescendantUids(Plumbing), (std::vector{Valves, Gates, Pipes}));
    EXPECT_EQ(tree.GetParentUid(Gates), Valves);
    EXPECT_FALSE(tree.GetParentUid(tree.GetRootUid()).IsValid());

    // A category added by its UID alone has no name yet, and can get one.
    EXPECT_EQ(library.GetCategory(Valves)->GetName(), L"");
    EXPECT_TRUE(library.UpdateCategory(ICategory::Create(Valves, Plumbing, L"阀门", L"")));
    EXPECT_EQ(library.GetCategory(Valves)->GetName(), L"阀门");

    // Removing Valves takes Gates below it along, while the root can't be removed.
    EXPECT_TRUE(tree.RemoveUid(Valves));
    EXPECT_FALSE(tree.ContainsUid(Gates));
    EXPECT_EQ(tree.GetChildUids(Plumbing), std::vector{Pipes});
    EXPECT_FALSE(tree.RemoveUid(tree.GetRootUid()));
}

TEST(GraphicsStyleManager, AStyleLearnsItsCategory)
{
    IDocument document;
    const IGraphicsStyle* const style = IGraphicsStyle::Create(&document, OrdinaryElement);
    EXPECT_FALSE(document.GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(Pipes).IsValid());
    document.GetGraphicsStyleManager()->SetGraphicsStyleIdByCategoryUid(Pipes, style->GetElementId());
    EXPECT_EQ(document.GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(Pipes), style->GetElementId());
    EXPECT_EQ(ObjectCast<GStyleElement>(style)->GetCategoryUid(), Pipes);
}
