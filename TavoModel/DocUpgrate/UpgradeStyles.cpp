// The line types and hatch patterns of a document, and the styles that name them.
#include <algorithm>
#include <span>
#include <unordered_map>

#include "IndependentTag/IIndependentTag.h"
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModel/MepSystem/MepSystemTypeObject.h"
#include "TavoModelInterface/CommonModelUtils.h"
#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "TavoModelInterface/IMepViewGraphicsStyle.h"
#include "TavoModelInterface/MepViewGraphicsStyleUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/Categories.h"
#include "ZundModel/Family.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Uids = TavoCategoryUniIdentities;
        using TagUids = tag::IndependentTagCategoryUniIdentities;
        using Names = std::unordered_map<std::wstring, std::wstring>; // new ones by old ones

        // Swaps each name that is a key of its map and tells the caller whether data has to be
        // written back. It takes one step per call: with A to B and B to C in a map, A becomes B.
        // An empty map leaves its kind of name alone.
        bool Rename(IGraphicsStyleData& data, const Names& lineTypes, const Names& hatchPatterns)
        {
            const auto lineType = lineTypes.find(data.GetLineTypeName());
            if (lineType != lineTypes.end())
                data.SetLineTypeName(lineType->second);
            const auto hatchPattern = hatchPatterns.find(data.GetHatchPatternName());
            if (hatchPattern != hatchPatterns.end())
                data.SetHatchPatternName(hatchPattern->second);
            return lineType != lineTypes.end() || hatchPattern != hatchPatterns.end();
        }

        void RenameInStyle(IGraphicsStyle& style, const Names& lineTypes, const Names& hatchPatterns)
        {
            // The caller owns this data, so a new name reaches the style only through
            // SetGraphicsStyleData, which is skipped if neither name is in the maps.
            const OwnerPtr<IGraphicsStyleData> data = style.GetGraphicsStyleData();
            if (Rename(*data, lineTypes, hatchPatterns))
                style.SetGraphicsStyleData(*data);
        }

        void RenameInOverrides(const std::vector<IModelView*>& views, const std::vector<UniIdentity>& categories, const Names& lineTypes,
                               const Names& hatchPatterns)
        {
            // Null stands for a view without an override for the category; the test must stay
            // before Rename, which dereferences the data.
            for (const UniIdentity& category : categories)
                for (IModelView* const view : views)
                    if (OwnerPtr<IGraphicsStyleData> data = view->GetCategoryGraphicsStyleOverride(category); data && Rename(*data, lineTypes, hatchPatterns))
                        view->SetCategoryGraphicsStyleOverride(category, std::move(data));
        }

        // Whoever made them: what they name is gone.
        void RenameInAllStyles(const IDocument& document, const Names& lineTypes, const Names& hatchPatterns)
        {
            for (IElement* const element : document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_STYLE_ELEMENT))
                if (auto* const style = ObjectCast<IGraphicsStyle>(element))
                    RenameInStyle(*style, lineTypes, hatchPatterns);
            // Starts from the root of the tree, so overrides for categories outside the product
            // are covered too, unlike in RenameInStyles.
            const IUidTree& tree = *ICategoryLibrary::Get(&document)->GetUiTree();
            RenameInOverrides(IModelView::GetAllModelViews(&document), tree.GetDescendantUids(tree.GetRootUid()), lineTypes, hatchPatterns);
        }

        // All that the product draws, but for the components of switchboards, whose styles stay as they are.
        std::vector<UniIdentity> GetCategoriesWithStyles(const IDocument& document)
        {
            const IUidTree& tree = *ICategoryLibrary::Get(&document)->GetUiTree();
            std::vector<UniIdentity> categories;
            for (const UniIdentity& root :
                 {Uids::BICU_TAVO, TagUids::BICU_TAG_PLUMBING, TagUids::BICU_TAG_HVAC, TagUids::BICU_TAG_ELECTRICAL, TagUids::BICU_TAG_COMMON})
            {
                categories.push_back(root);
                std::ranges::copy(tree.GetDescendantUids(root), std::back_inserter(categories));
            }
            // Looks one level up: the component category and its direct children go.
            // RenameInStyles uses this list for category styles, view overrides and category
            // records, so the exception holds in the three alike.
            std::erase_if(categories, [&](const UniIdentity& uid) {
                return uid == Uids::BICU_ELECTRICAL_COMPONENT || tree.GetParentUid(uid) == Uids::BICU_ELECTRICAL_COMPONENT;
            });
            return categories;
        }

        std::vector<const IMepSystemType*> GetSystemTypes(const IDocument& document)
        {
            std::vector<const IMepSystemType*> types;
            for (const UniIdentity& category : SystemCategories)
                for (IType* const type : TavoDocumentUtils::GetTypesByCategory(&document, category))
                    if (const IMepSystemType* const systemType = TavoAndZundElementConverter::ToMepSystemType(type))
                        types.push_back(systemType);
            return types;
        }

        // In the styles of system types and categories, and in those that single views have for them, also for linked documents.
        void RenameInStyles(IDocument& document, const Names& lineTypes, const Names& hatchPatterns)
        {
            // An invalid id is passed over silently, a valid one that leads to no graphics style
            // draws a warning. A style may be reached more than once; the second visit looks up
            // the name the first one left, and changes nothing as long as no new name is also an
            // old one.
            const auto renameInStyle = [&](const ElementId& styleId) {
                if (!styleId.IsValid())
                    return;
                auto* const style = ObjectCast<IGraphicsStyle>(document.GetElement(styleId));
                if (!style)
                    return void(Warn(L"pGraphicsStyle为空"));
                RenameInStyle(*style, lineTypes, hatchPatterns);
            };
            const std::vector<IModelView*> views = IModelView::GetAllModelViews(&document);
            for (const IMepSystemType* const type : GetSystemTypes(document))
            {
                renameInStyle(type->GetGraphicsStyleId());
                for (const IModelView* const view : views)
                    renameInStyle(view->GetElementOverrideStyleId(type->GetElementId()));
            }
            const std::vector<UniIdentity> categories = GetCategoriesWithStyles(document);
            for (const UniIdentity& category : categories)
                renameInStyle(document.GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(category));
            // Overrides are data inside the views, with no style id to follow, so they can't go
            // through renameInStyle.
            RenameInOverrides(views, categories, lineTypes, hatchPatterns);
            // Views and link wrappers both offer the two maps, but one holds its records directly
            // and the other holds something to be dereferenced; getRecord evens that out. Category
            // records are filtered by the list from above, records of system types are not.
            const auto renameInRecords = [&](const auto& ofView, const auto& getRecord) {
                for (const auto& [category, record] : ofView.GetCategoryToMepViewGraphicsStyle())
                    if (std::ranges::count(categories, category) > 0)
                        renameInStyle(getRecord(record).GetGraphicsStyleId());
                for (const auto& [systemTypeId, record] : ofView.GetSystemTypeToMepViewGraphicsStyle())
                    renameInStyle(getRecord(record).GetGraphicsStyleId());
            };
            for (const IModelView* const view : views)
                if (const auto* const ofView =
                        ObjectCast<IMepViewGraphicsStyle>(view->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepViewGraphicsStyle)))
                    renameInRecords(*ofView, std::identity());
            // The return type auto& hands on a reference; without it the lambda would return the
            // record by value.
            const auto dereference = [](const auto& record) -> auto& { return *record; };
            for (const IElement* const element : document.GetElementsByCategory(Uids::BICU_LINK_VIEW_WRAPPER))
                if (const IMepLinkViewWrapper* const ofLink = TavoAndZundElementConverter::ToLinkViewWrapper(element))
                    renameInRecords(*ofLink, dereference);
        }

        // The pointer may be null, so callers can pass on the result of a lookup as it is. The
        // attribute sits on the element that owns the pattern; it is set if already there and
        // added if not, so a second run does no harm.
        void MarkAsProduct(StylePattern* pattern)
        {
            if (!pattern)
                return;
            IElementAttributes& attributes = *pattern->GetOwnerElement()->GetAttributes();
            const bool isMarked =
                attributes.HasAttribute(L"product") ? attributes.SetAttributeValue(L"product", L"tavo") : attributes.AddAttribute(L"product", L"tavo");
            if (!isMarked)
                Warn(L"set attribute failed");
        }

        // Callers clone what they need beforehand and don't touch the pattern after this call.
        void Delete(IDocument& document, StylePattern& pattern)
        {
            document.DeleteElement(pattern.GetOwnerElement()->GetElementId());
        }

        // Old is the name that styles may still hold, New the one they get. Both point to string
        // literals, which live as long as the program.
        struct LineTypeName
        {
            const wchar_t* Old;
            const wchar_t* New;
        };
        // The names of a pair differ in one character, 划 against 画. Here the line type with the
        // old name survives and takes over the data of the other; in s_Duplicates the old one is
        // deleted.
        constexpr LineTypeName s_OtherSpellings[] = {{L"单点长划线 (DashDot)", L"单点长画线 (DashDot)"}, {L"双点长划线 (Divide)", L"双点长画线 (Divide)"}};
        // The first four pairs differ in their brackets and the space before them, one also in
        // case; the last joins two different names. No New in either table is also an Old, so the
        // single step that Rename takes leads to the final name.
        constexpr LineTypeName s_Duplicates[] = {{L"实线（StraightLine）", L"实线 (StraightLine)"},
                                                 {L"虚线（Dashed）", L"虚线 (Dashed)"},
                                                 {L"单点长画线（Dashdot）", L"单点长画线 (DashDot)"},
                                                 {L"双点长画线（Divide）", L"双点长画线 (Divide)"},
                                                 {L"轴线（CENTER）", L"网格线 (GridLine)"}};
    } // namespace

    void DocUpgradeLineTypesAndHatchPatterns(IDocument& document)
    {
        // The hatch patterns are loaded only once the line types have been; one warning stands for
        // either failure.
        if (!CommonModelUtils::LoadProductLineTypes(&document) || !CommonModelUtils::LoadHatchPatterns(&document))
            Warn(L"The product's line types and hatch patterns can't be read");
    }

    void DocUpgradeLineTypeAndHatchPatternNames(IDocument& document)
    {
        // The table is included twice with one of the two macros empty each time, so it fills both
        // maps: here line type rows become pairs and hatch pattern rows vanish. The macros are
        // undefined after each pass because the next one gives them another meaning. The map is
        // built on the first call and then kept.
        static const Names lineTypes{
#define TAVO_CAD_LINE_TYPE(Cad, Own) {Cad, Own},
#define TAVO_CAD_HATCH_PATTERN(Cad, Own)
#include "TavoModel/DocUpgrate/CadNameTable.inc"
#undef TAVO_CAD_LINE_TYPE
#undef TAVO_CAD_HATCH_PATTERN
        };
        // The second pass, with the roles swapped. The CAD name is the key, so a style that holds
        // it gets the product's own name.
        static const Names hatchPatterns{
#define TAVO_CAD_LINE_TYPE(Cad, Own)
#define TAVO_CAD_HATCH_PATTERN(Cad, Own) {Cad, Own},
#include "TavoModel/DocUpgrate/CadNameTable.inc"
#undef TAVO_CAD_LINE_TYPE
#undef TAVO_CAD_HATCH_PATTERN
        };
        // Not RenameInAllStyles: just the styles of system types and product categories, and what
        // views and links set for them, are searched for CAD names.
        RenameInStyles(document, lineTypes, hatchPatterns);
    }

    void DocUpgradeHatchPatternScale(IDocument& document)
    {
        for (const std::wstring& name : CommonModelUtils::GetAllHatchPatterns(&document))
            if (IFillPattern* const pattern = IFillPattern::GetFillPatternByName(&document, name))
            {
                // The change is made on a clone that the pattern then takes over, so the rest of
                // the definition is carried along and the scale becomes 1, whatever it was.
                OwnerPtr<IFillPatternData> data = pattern->GetFillPatternData()->Clone();
                data->SetScale(1);
                pattern->SetFillPatternData(std::move(data));
            }
    }

    void DocUpgradeLineTypeAndHatchPattern2(IDocument& document)
    {
        // Goes by name alone: whichever pattern in the document bears the name of a product
        // definition gets the mark. Definitions that the document lacks give null, which
        // MarkAsProduct accepts.
        for (const auto& definition : CommonModelUtils::ReadHatchPatterns())
            MarkAsProduct(IFillPattern::GetFillPatternByName(&document, definition->GetName()));
        for (const auto& definition : CommonModelUtils::ReadLineTypes())
            MarkAsProduct(ILineTypeNew::GetLineTypeByName(&document, definition->GetName()));
    }

    void DocUpgradeSolidHatchPattern(IDocument& document)
    {
        // Looked up by the translated name, so the result depends on the language in which the
        // translator answers.
        IFillPattern* const pattern = IFillPattern::GetFillPatternByName(&document, TranslatorManager::Get()->Translate(L"TavoModel", L"实体填充"));
        if (!pattern)
            return;
        OwnerPtr<IFillPatternData> data = pattern->GetFillPatternData()->Clone();
        data->SetIsSolidFill(true);
        pattern->SetFillPatternData(std::move(data));
    }

    void DocUpgradeUnifiedLineTypes(IDocument& document)
    {
        // Asks the document anew on each call, which matters because the steps below delete line
        // types and hand their data to others.
        const auto find = [&](const std::wstring& name) { return ILineTypeNew::GetLineTypeByName(&document, name); };
        if (ILineTypeNew* const dashed = find(L"虚线 (Dashed)"))
            for (OwnerPtr<ILineTypeData>& definition : CommonModelUtils::ReadLineTypes())
                if (definition->GetName() == L"虚线 (Dashed)")
                {
                    // Ownership passes to the line type, so the definition can't be used again;
                    // the search ends at the first match.
                    dashed->SetLineTypeData(std::move(definition));
                    break;
                }
        // Must run before the duplicates: the new names here are standards there, so 单点长画线
        // (DashDot) is settled before 单点长画线（Dashdot） is measured against it.
        for (const auto& [oldName, newName] : s_OtherSpellings)
        {
            ILineTypeNew* const kept = find(oldName);
            ILineTypeNew* const merged = find(newName);
            // With just the old spelling present nothing is merged, and the last step adds no pair
            // for it either, since its line type still exists.
            if (!kept || !merged)
                continue;
            // The order counts: clone while merged exists, delete it, then give its data to kept.
            // The data carries the name, so at no time do two line types claim the same one.
            OwnerPtr<ILineTypeData> data = merged->GetLineTypeData()->Clone();
            Delete(document, *merged);
            kept->SetLineTypeData(std::move(data));
        }
        // A duplicate is deleted only if its standard is there to stand in for it.
        for (const auto& [duplicate, standard] : s_Duplicates)
            if (ILineTypeNew* const lineType = find(duplicate); lineType && find(standard))
                Delete(document, *lineType);

        // Built from what the document holds now, not from what was deleted above, so styles
        // naming a line type that went before this call are mended too. With 虚线（Dashed） gone and
        // 虚线 (Dashed) present the pair is taken; with both gone it isn't, as the new name would
        // lead nowhere.
        Names names; // of line types that are gone
        // Arrays of two and five rows are different types; the spans give them a common one, which
        // the braced list needs.
        for (const auto& table : {std::span<const LineTypeName>(s_OtherSpellings), std::span<const LineTypeName>(s_Duplicates)})
            for (const auto& [oldName, newName] : table)
                if (!find(oldName) && find(newName))
                    names.emplace(oldName, newName);
        RenameInAllStyles(document, names, {});
    }

    // The texts and frames beside the pointer have settings of their own.
    void DocUpgradeStyleElements(IDocument& document)
    {
        for (IElement* const element : document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_STYLE_ELEMENT))
        {
            auto* const style = ObjectCast<IGraphicsStyle>(element);
            if (!style)
                continue;
            const std::wstring& name = element->GetBasicInformation()->GetName();
            const OwnerPtr<IGraphicsStyleData> data = style->GetGraphicsStyleData();
            if (name == L"MouseTooltipsTextGStyleElement")
            {
                // Texts and frames each set the mode of their own part and skip the general
                // upgrade in the last branch.
                data->SetTooltipTextFlag(true);
                data->SetTextColorMode(2);
            }
            else if (name == L"MouseTooltipsFrameGStyleElement")
                data->SetFrameColorMode(2);
            else
                MepViewGraphicsStyleUtils::UpgradeGraphicsStyleSmartColorMode(*data);
            // Written back in each of the three cases, whether or not a value has changed.
            style->SetGraphicsStyleData(*data);
        }
    }

    void DocUpgradeFamilyConfigurations(IDocument& document)
    {
        // Sets the flag and leaves the rest of the configuration alone.
        for (IElement* const element : document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_FAMILY_CONFIG_ELEMENT))
            if (auto* const configuration = ObjectCast<IFamilyConfigElement>(element))
                configuration->SetUpgradeFlag(true);
    }

    void DocUpgradeSoilPattern(IDocument& document)
    {
        // The name is taken out of styles and view overrides first, so that none of them still
        // holds it when the pattern is deleted. This runs even if the document has no such
        // pattern, and so also clears names left over from one deleted before. The empty first map
        // keeps line types out of it.
        RenameInAllStyles(document, {}, {{L"土壤", L""}});
        if (IFillPattern* const soil = IFillPattern::GetFillPatternByName(&document, L"土壤"))
            Delete(document, *soil);
    }
} // namespace tavo
