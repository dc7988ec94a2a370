/*
 * Sets up a new document in two steps: the product's categories are hung into the document's
 * category tree, then a graphics style is created for them if it is a project document. Both steps
 * walk the same code table, Categories::GetCategoryCodes(). A style starts from default data,
 * which a static table overrides for some categories, while another static set names the
 * categories to leave out. Both steps can also be called on their own, and the manager itself
 * holds no state.
 */
#include "TavoModel/GraphicsStyle/TavoGraphicsStyleAndMaterialSettingManager.h"

#include <algorithm>
#include <optional>

#include "TavoModelInterface/MepViewGraphicsStyleUtils.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/Categories.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Categories = TavoCategoryUniIdentities;

        constexpr Color Black(0, 0, 0, 255);
        constexpr Color Grey(128, 128, 128, 255);
        constexpr Color Olive(128, 128, 0, 255);
        constexpr Color Green(0, 255, 0, 255);
        constexpr Color Cyan(0, 255, 255, 255);
        constexpr Color Blue(50, 50, 200, 255);
        constexpr Color Red(200, 50, 50, 255);

        // One row of the style table. An empty optional means that the value in freshly created
        // style data is left as it is, which is not the same as setting black or zero.
        struct CategoryStyle
        {
            UniIdentity Category;
            Color ColorA;
            Color ColorB;
            std::optional<Color> ColorC;
            std::optional<double> Number;
        };

        // All other categories have the plain style.
        const std::vector<CategoryStyle>& GetCategoryStyles()
        {
            // Built at the first call and shared from then on. The lookup takes the first row that
            // matches, so a second row for the same category would have no effect. As an example,
            // the BICU_PIPE_CURVE row sets green as ColorA and black as ColorB and ColorC, and
            // leaves the number alone.
            static const std::vector<CategoryStyle> styles{
                {Categories::BICU_PROVISION_VOID_OPENING, Olive, Olive, Olive, 0.5},
                {Categories::BICU_PROVISION_CASING_OPENING, Black, Black, Black, 0.5},
                {Categories::BICU_3D_COORDINATE, Black, Black, Black, {}},
                {Categories::BICU_UNIVERSAL_SUPPORT_HANGER, Grey, Grey, Grey, {}},
                {Categories::BICU_PIPE_CURVE, Green, Black, Black, {}},
                {Categories::BICU_PIPE_FLEX_CURVR, Green, Black, Black, {}},
                {Categories::BICU_PIPE_FITTING, Green, Black, Black, {}},
                {Categories::BICU_CABLETRAY_CURVE, Blue, Black, Black, {}},
                {Categories::BICU_CABLETRAY_FITTING, Blue, Black, Black, {}},
                {Categories::BICU_CONDUIT_CURVE, Red, Black, Black, {}},
                {Categories::BICU_CONDUIT_FITTING, Red, Black, Black, {}},
                {Categories::BICU_HVAC_DUCT, Cyan, Black, Black, {}},
                {Categories::BICU_HVAC_DUCT_FITTING, Cyan, Black, Black, {}},
                {Categories::BICU_COMMON_CURVE_TEXT_NOTES, Black, Black, {}, {}},
            };
            return styles;
        }

        // Nothing of these categories is drawn.
        const std::set<UniIdentity>& GetCategoriesWithoutStyle()
        {
            static const std::set<UniIdentity> categories{
                Categories::BICU_ELECTRICAL_COMPONENT, Categories::BICU_OTHER,        Categories::BICU_SYSTEM,
                Categories::BICU_PIPE_SEGMENT,         Categories::BICU_ELEMENT_JOIN, Categories::BICU_LINK_VIEW_WRAPPER};
            return categories;
        }

        // Changes the style of a category that belongs to the platform and not to the product. It
        // relies on its caller having checked that the document has a style manager. Each missing
        // piece ends it with a warning and false, before anything is changed.
        bool ModifyZundGraphicsStyle(IDocument* document)
        {
            IGraphicsStyleManager* const pStyleManager = document->GetGraphicsStyleManager();
            const ElementId styleElementId = pStyleManager->GetGraphicsStyleIdByCategoryUid(BuiltInCategoryUniIdentities::BICU_DRAWING_VIEWPORT);
            if (!styleElementId.IsValid())
                return Warn(L"styleElementId无效");
            auto* const pStyleElement = ObjectCast<IGraphicsStyle>(document->GetElement(styleElementId));
            if (!pStyleElement)
                return Warn(L"pStyleElement为空");
            const OwnerPtr<IGraphicsStyleData> opViewportStyleData = pStyleElement->GetGraphicsStyleData();
            if (!opViewportStyleData)
                return Warn(L"opViewportStyleData为空");
            opViewportStyleData->PrepareViewportSetting();
            opViewportStyleData->SetViewportSetting(2);
            // The data was handed out as an object owned by this function, so the changed settings
            // have to be set back on the style element.
            pStyleElement->SetGraphicsStyleData(*opViewportStyleData);
            return true;
        }
    } // namespace

    TavoGraphicsStyleAndMaterialSettingManager* TavoGraphicsStyleAndMaterialSettingManager::Get()
    {
        // Made at the first call and alive until the program ends. Callers get a plain pointer to
        // it and must not delete it.
        static TavoGraphicsStyleAndMaterialSettingManager manager;
        return &manager;
    }

    void TavoGraphicsStyleAndMaterialSettingManager::On(IDocumentEventArgs* args)
    {
        // Events of other kinds, such as those for documents that are not new, pass without a
        // warning.
        if (!args || args->GetEventKind() != IDocumentEventArgs::New)
            return;
        IDocument* const pDoc = args->GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空"));
        // The categories enter the tree before styles are made for them. This step has no check of
        // the document kind, so it also runs for documents that the style step then turns away.
        UpdateCategaryUidTreeForProject(pDoc);
        InitializeGraphicsStyleAndGraphicsMaterialOfBuiltInCategories(pDoc);
    }

    void TavoGraphicsStyleAndMaterialSettingManager::InitializeGraphicsStyleAndGraphicsMaterialOfBuiltInCategories(IDocument* document)
    {
        if (!document)
            return void(Warn(L"pDoc指针为空"));
        if (!document->IsProjectDocument())
            return;
        IGraphicsStyleManager* const pStyleMgr = document->GetGraphicsStyleManager();
        if (!pStyleMgr)
            return void(Warn(L"pStyleMgr为空"));
        for (const auto& [code, category] : Categories::GetCategoryCodes())
        {
            // Tested before any style data is created. These categories still get their place in
            // the tree and in GetCategoryUidSet.
            if (GetCategoriesWithoutStyle().contains(category))
                continue;
            const OwnerPtr<IGraphicsStyleData> data = IGraphicsStyleData::Create();
            // Searches the rows by their Category member. Reaching the end is a normal case: the
            // data then goes on with its defaults.
            const auto own = std::ranges::find(GetCategoryStyles(), category, &CategoryStyle::Category);
            if (own != GetCategoryStyles().end())
            {
                data->SetColor(own->ColorA).SetColorB(own->ColorB);
                if (own->ColorC)
                    data->SetColorC(*own->ColorC);
                if (own->Number)
                    data->SetNumber(*own->Number);
            }
            MepViewGraphicsStyleUtils::CreateGraphicStyleForCategroy(pStyleMgr, category, *data);
        }
        // Runs once after the loop. Its result is not used, so a failure there leaves the styles
        // created above in place.
        ModifyZundGraphicsStyle(document);
    }

    void TavoGraphicsStyleAndMaterialSettingManager::UpdateCategaryUidTreeForProject(IDocument* document)
    {
        const ICategoryLibrary* const pCategoryLibary = ICategoryLibrary::Get(document);
        if (!pCategoryLibary)
            return void(Warn(L"pCategoryLibary==nullptr"));
        IUidTree* const pUiTree = pCategoryLibary->GetUiTree();
        if (!pUiTree)
            return void(Warn(L"pUiTree==nullptr"));
        // The product's own category has to hang below the root first, because the loop attaches
        // the top-level categories to it.
        IUidTree::AddChildUid(pUiTree, pUiTree->GetRootUid(), Categories::BICU_TAVO);
        const std::map<int32_t, UniIdentity>& codes = Categories::GetCategoryCodes();
        // The map is sorted by code, and a parent's code is its child's rounded down, hence the
        // smaller one for positive codes.
        for (const auto& [code, category] : codes) // parents come before their children
        {
            // Integer division cuts off the last three digits, or the last six when the last three
            // are already zero. A code of 2003004 would get the parent 2003000, that one 2000000,
            // and 2000000 would get itself, which marks a top-level category.
            const int32_t parentCode = code % 1000 != 0 ? code / 1000 * 1000 : code / 1000000 * 1000000;
            // A code equal to its own parent goes below BICU_TAVO. For the others, at() throws if
            // the parent code is not in the table, so a new code needs entries for the levels
            // above it too.
            IUidTree::AddChildUid(pUiTree, parentCode == code ? Categories::BICU_TAVO : codes.at(parentCode), category);
        }
    }

    const std::set<UniIdentity>& TavoGraphicsStyleAndMaterialSettingManager::GetCategoryUidSet()
    {
        // The lambda runs once, at the first call; later calls return the same set. It takes in
        // the categories without a style as well.
        static const std::set<UniIdentity> categories = [] {
            std::set<UniIdentity> all;
            for (const auto& [code, category] : Categories::GetCategoryCodes())
                all.insert(category);
            return all;
        }();
        return categories;
    }
} // namespace tavo
