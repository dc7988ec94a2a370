// Where the categories of a document hang, what they are called, and what belongs to them.
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModel/GraphicsStyle/TavoGraphicsStyleAndMaterialSettingManager.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/Categories.h"
#include "ZundModel/Family.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Uids = TavoCategoryUniIdentities;
        using StyleManager = TavoGraphicsStyleAndMaterialSettingManager;

        // Holds bare pointers, so it is meant for string literals, which outlive the call. Id is
        // the text of a GUID and is parsed only in RenameCategories.
        struct CategoryName
        {
            const wchar_t* Id;
            const wchar_t* Name;
        };

        // Null is allowed and only warned of, so callers can pass on what they get without a
        // check.
        void SetCategory(IElement* element, const UniIdentity& category)
        {
            if (!element)
                return void(Warn(L"pElement为空"));
            if (!element->GetBasicInformation()->SetCategoryUid(category))
                Warn(L"Set categoryUid failed");
        }

        // The uid stays the same and only the names change, so whatever refers to the category by
        // uid still finds it.
        void RenameCategory(IDocument& document, const UniIdentity& uid, const std::wstring& name)
        {
            ICategoryLibrary& library = *ICategoryLibrary::Get(&document);
            const ICategory* const category = library.GetCategory(uid);
            if (!category)
                return void(Warn(L"pOldCategory为空"));
            // The elements are passed over as well in this case, which keeps a repeated upgrade
            // short.
            if (category->GetName() == name)
                return;
            // The new category is created with its parent, so the parent is looked up first. A
            // category that doesn't hang in the tree is not renamed.
            const UniIdentity parent = library.GetUiTree()->GetParentUid(uid);
            if (!parent.IsValid())
                return void(Warn(L"ParentCategoryUid is not valid"));
            // The second text is built from the name: 线管 gives 线管类别.
            if (!library.UpdateCategory(ICategory::Create(uid, parent, name, name + L"类别")))
                return void(Warn(L"Update category failed"));
            // Reached only after the library has taken the new category. The elements are given
            // the uid that they already have.
            for (IElement* const element : TavoDocumentUtils::GetElementsByCategoryExceptElementProxy(&document, uid))
                SetCategory(element, uid);
        }

        void RenameCategories(IDocument& document, std::initializer_list<CategoryName> names)
        {
            for (const auto& [id, name] : names)
                RenameCategory(document, UniIdentity::Create(GuidUtils::FromString(id)), name);
        }
    } // namespace

    // Notes the categories that aren't the product's own, takes the product's out, lets the style
    // manager hang them anew and then puts the noted ones back under their parents. The steps
    // can't change places.
    void DocRebuildTavoCategoryUidTree(IDocument& document)
    {
        IUidTree* const tree = ICategoryLibrary::Get(&document)->GetUiTree();
        const std::set<UniIdentity>& products = StyleManager::GetCategoryUidSet();
        std::vector<std::pair<UniIdentity, UniIdentity>> others; // with their parents, which come first
        // Has to be done before the removal, as the parent of a uid can be read only while it
        // hangs in the tree. A category under one of the product's would otherwise have no way
        // back.
        for (const UniIdentity& uid : tree->GetDescendantUids(tree->GetRootUid()))
            if (!products.contains(uid))
                others.emplace_back(tree->GetParentUid(uid), uid);
        for (const UniIdentity& uid : products)
            tree->RemoveUid(uid);
        StyleManager::Get()->UpdateCategaryUidTreeForProject(&document);
        for (const auto& [parent, uid] : others)
            IUidTree::AddChildUid(tree, parent, uid); // back where it was; nothing for those that never left
        StyleManager::Get()->InitializeGraphicsStyleAndGraphicsMaterialOfBuiltInCategories(&document);
    }

    void DocUpgradeCategoryUidTreeIncrementally1(IDocument& document)
    {
        StyleManager::Get()->InitializeGraphicsStyleAndGraphicsMaterialOfBuiltInCategories(&document);
        // Only this one link is added, and the other categories keep their parents.
        IUidTree::AddChildUid(ICategoryLibrary::Get(&document)->GetUiTree(), Uids::BICU_OTHER, Uids::BICU_COMMON_CURVE_TEXT_NOTES);
    }

    void DocUpgradeCategoryUidTreeIncrementally2(IDocument& document)
    {
        // Elements that carry this category are not changed here, only the tree.
        ICategoryLibrary::Get(&document)->GetUiTree()->RemoveUid(Uids::BICU_3D_COORDINATE);
    }

    void DocUpgradeCategoryName(IDocument& document)
    {
        RenameCategories(document, {{L"{2A02AAB0-EF75-4F59-A98D-FC4CEEF6A312}", L"线管"}, {L"{63827232-1D8A-4DD0-9436-56CCF1E6D4C0}", L"线管配件"}});
    }

    void DocUpgradeCategoryName14_4(IDocument& document)
    {
        RenameCategories(document, {{L"{352A4869-DB3C-4F31-8B40-54475A99DE04}", L"标记"},
                                    {L"{3906F486-4C1F-48C1-B593-F602E83AB405}", L"配电柜(箱)"},
                                    {L"{99DFECA1-FCFE-4D94-9D2B-0F944B655315}", L"孔洞"}});
    }

    // Ordinary faucets are accessories.
    void DocUpgradeSpigotCagetory(IDocument& document)
    {
        for (IFamily* const family : TavoDocumentUtils::GetFamliesByCategory(&document, Uids::BICU_PLUMBING_PLUMBING_FIXTURE))
        {
            // The whole name must match, so a family whose name merely contains these words keeps
            // its category.
            if (family->GetBasicInformation()->GetName() != L"普通龙头")
                continue;
            // Types and instances carry category uids of their own, so changing the family alone
            // would leave them under the old category.
            for (IInstanceType* const type : family->GetInstanceTypes())
            {
                for (IInstance* const instance : type->GetInstances())
                    SetCategory(instance, Uids::BICU_PLUMBING_OTHER_ACCESSORY);
                SetCategory(type, Uids::BICU_PLUMBING_OTHER_ACCESSORY);
            }
            SetCategory(family, Uids::BICU_PLUMBING_OTHER_ACCESSORY);
        }
    }

    // The layers of imported drawings have styles, and need categories.
    void DocUpgradeImportCadLayerCategory(IDocument& document)
    {
        ICategoryLibrary& library = *ICategoryLibrary::Get(&document);
        for (const IElement* const element : document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_STYLE_ELEMENT))
        {
            const auto* const style = ObjectCast<GStyleElement>(element);
            // The uid is checked before the library is asked. Where several styles share a missing
            // category, the first one adds it and the others then find it, so it is added once.
            // The names are left empty.
            if (style && style->GetCategoryUid().IsValid() && !library.GetCategory(style->GetCategoryUid()))
                library.AddCategory(ICategory::Create(style->GetCategoryUid(), L"", L""));
        }
    }

    // Imported drawings are built anew when they move.
    void DocUpgradeCadImportElements(IDocument& document)
    {
        const Vector3d move(100, 0, 0);
        std::wstring error;
        // The way back is tried only if the way out succeeded: (100, 0, 0), then (-100, 0, 0). A
        // drawing that can't be moved at all stays in place without a warning; the warning is for
        // one that went out and didn't return.
        for (IElement* const element : document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_IMPORTED_CAD_OBJECT))
            if (MoveUtils::MoveElement(element, move, &error) && !MoveUtils::MoveElement(element, -move, &error))
                Warn(error);
    }
} // namespace tavo
