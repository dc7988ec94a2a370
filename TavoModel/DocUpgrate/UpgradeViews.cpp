// What the views of a document hide and how they look at it; the texts in them.
#include <algorithm>

#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModelInterface/IDisplayPickFilterSettings.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "RukView/ILevel.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Uids = TavoCategoryUniIdentities;
        using Converter = TavoAndZundElementConverter;

        // Marks each element visible in each model view by its own id, so the work is views times
        // elements: 20 views and 500 elements make 10000 calls. The list must hold no null,
        // because the pointers are used untested.
        void ShowElements(const IDocument& document, const std::vector<IElement*>& elements)
        {
            for (IModelView* const view : IModelView::GetAllModelViews(&document))
                for (const IElement* const element : elements)
                    view->SetElementVisibility(element->GetElementId(), true);
        }

        // A null node and a node whose data is of another kind, such as a text label, both give a
        // default UniIdentity. Callers can therefore compare the result without a test of their
        // own, and the function can serve as the projection of std::ranges::count further down.
        UniIdentity GetCategory(const IDisplayPickFilterTreeNode* node)
        {
            const auto* const data = node ? ObjectCast<IDisplayPickFilterTreeNodeUniIdentityData>(node->GetNodeData()) : nullptr;
            return data ? data->GetValue() : UniIdentity();
        }

        // What the settings hide, the views hide themselves.
        void HideCategories(const IDocument& document, const IDisplayPickFilterGroupTreeNode& group)
        {
            // Descendants rather than children, so that leaves below nested groups are reached as
            // well. The nested groups themselves fail the cast to a leaf and are passed over.
            for (const IDisplayPickFilterTreeNode* const node : group.GetDescendants())
            {
                const auto* const leaf = ObjectCast<IDisplayPickFilterLeafTreeNode>(node);
                if (!leaf)
                    continue;
                const UniIdentity category = GetCategory(leaf);
                if (!category.IsValid())
                {
                    Warn(L"pUniIdentityNodeData is null");
                    continue;
                }
                // Only entries marked false lead to a lookup of the view and to a change. Nothing
                // is shown again here: a category that a view already hides stays hidden even
                // where the settings say visible.
                for (const auto& [viewId, isVisible] : leaf->GetVisibleInModelView())
                    if (auto* const view = isVisible ? nullptr : ObjectCast<IModelView>(document.GetElement(viewId)))
                        view->HideCategory(category, true);
            }
        }

        // Labels of system types end with the GUID that stands for them now.
        void ReplaceLabel(IDisplayPickFilterTreeNode& node)
        {
            // A GUID written without braces has 36 characters: 32 hexadecimal digits and 4
            // hyphens. From a label of 40 characters the first 4 are dropped and the rest is put
            // in braces for parsing.
            constexpr size_t length = 36;
            const auto* const data = ObjectCast<IDisplayPickFilterTreeNodeStringData>(std::as_const(node).GetNodeData());
            const std::wstring label = data ? data->GetValue() : std::wstring();
            // The length has to be tested before the subtraction, which is unsigned: for a label
            // of 10 characters, 10 - 36 would wrap round to a huge position and substr would
            // throw.
            const Guid guid = label.size() < length ? Guid() : GuidUtils::FromString(L"{" + label.substr(label.size() - length) + L"}");
            // The new data replaces the whole label, including the text in front of the GUID. A
            // node whose label gives the invalid GUID keeps its data as it is.
            if (guid != GuidUtils::GetInvalid())
                node.SetNodeData(IDisplayPickFilterTreeNodeUniIdentityData::Create(UniIdentity::Create(guid)));
        }

        // Elements that do not convert are reported and left out, so callers get no null wrapper.
        // The else belongs to the inner if, the one that tests the conversion.
        std::vector<IMepLinkViewWrapper*> GetLinkViewWrappers(const IDocument& document)
        {
            std::vector<IMepLinkViewWrapper*> wrappers;
            for (IElement* const element : TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, Uids::BICU_LINK_VIEW_WRAPPER))
                if (IMepLinkViewWrapper* const wrapper = Converter::ToLinkViewWrapper(element))
                    wrappers.push_back(wrapper);
                else
                    Warn(L"pWrapper is null");
            return wrappers;
        }
    } // namespace

    void DocUpgradeElementVisibility(IDocument& document)
    {
        // Works by category, so elements outside these categories keep the visibility they have in
        // each view.
        for (const UniIdentity& category : {Uids::BICU_PIPE_CURVE, Uids::BICU_PIPE_FLEX_CURVR, Uids::BICU_PIPE_FITTING, Uids::BICU_PIPE_INSULATION,
                                            ruk::BuiltInCategoryUniIdentities::BICU_NEW_ELEVATION, ruk::BuiltInCategoryUniIdentities::BICU_NEW_GRID})
            ShowElements(document, TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, category));
    }

    void DocUpgradePickDisplayData(IDocument& document)
    {
        // The named filter goes from all model views before the settings are looked up, so a
        // document without settings or without a category tree loses it too.
        for (IModelView* const view : IModelView::GetAllModelViews(&document))
            view->RemoveElementVisibilityFilter(L"TAVODocumentModelViewVisibilityFilter");
        IDisplayPickFilterSettings* const settings = IDisplayPickFilterSettings::Get(&document);
        // Without settings the tree is null as well. A non-null tree therefore also proves that
        // settings can be used further down, where it is not tested again.
        const IDisplayPickFilterGroupTreeNode* const categories =
            settings ? std::as_const(*settings).GetTree(DisplayPickFilterTreeType::CategoryTree) : nullptr;
        if (!categories)
            return;
        for (const IDisplayPickFilterTreeNode* const child : categories->GetChildren())
            if (const auto* const group = ObjectCast<IDisplayPickFilterGroupTreeNode>(child))
                HideCategories(document, *group);
        IDisplayPickFilterGroupTreeNode* const systemTypes = settings->GetTree(DisplayPickFilterTreeType::SystemTypeTree);
        constexpr size_t disciplineCount = 3;
        // The children are indexed below, so their number is tested first. A tree with two
        // children ends the upgrade here: its labels stay, and the elements are not shown either.
        if (!systemTypes || systemTypes->GetChildren().size() < disciplineCount)
            return;
        ShowElements(document, document.GetAllElements());
        // Only the first three children are treated as disciplines, and only the nodes directly
        // below them are converted; nodes further down keep their labels.
        for (size_t i = 0; i < disciplineCount; ++i)
            if (auto* const discipline = ObjectCast<IDisplayPickFilterGroupTreeNode>(systemTypes->GetChildren()[i]))
            {
                for (IDisplayPickFilterTreeNode* const node : discipline->GetChildren())
                    if (node)
                        ReplaceLabel(*node);
            }
    }

    void DocUpgradeDisplayPickFilterTree(IDocument& document)
    {
        IDisplayPickFilterSettings* const settings = IDisplayPickFilterSettings::Get(&document);
        IDisplayPickFilterGroupTreeNode* const root = settings ? settings->GetTree(DisplayPickFilterTreeType::CategoryTree) : nullptr;
        if (!root)
            return;
        for (IDisplayPickFilterTreeNode* const child : root->GetChildren())
        {
            auto* const group = ObjectCast<IDisplayPickFilterGroupTreeNode>(child);
            if (!group)
                continue;
            // This is a copy of the list, so removing a node from the group below does not disturb
            // the loop that runs over it.
            const std::vector<IDisplayPickFilterTreeNode*> nodes = group->GetChildren();
            const bool isCategory = ObjectCast<IDisplayPickFilterTreeNodeUniIdentityData>(std::as_const(*group).GetNodeData()) != nullptr;
            // A group goes if it stands for BICU_GROUP, or if it has no category of its own and
            // BICU_SPACE is among its direct children. A group that has a category stays even with
            // such a child. Only a BICU_UNIVERSAL group that stays is searched for 3D coordinates
            // to remove.
            if (GetCategory(group) == Uids::BICU_GROUP || (!isCategory && std::ranges::count(nodes, Uids::BICU_SPACE, GetCategory)))
                root->RemoveChild(group->GetId());
            else if (GetCategory(group) == Uids::BICU_UNIVERSAL)
                for (const IDisplayPickFilterTreeNode* const node : nodes)
                    if (GetCategory(node) == Uids::BICU_3D_COORDINATE)
                        group->RemoveChild(node->GetId());
        }
    }

    void DocUpgradeLinkViewWrapper(IDocument& document)
    {
        for (IMepLinkViewWrapper* const wrapper : GetLinkViewWrappers(document))
        {
            ILinkModelViewProxy* const proxy = wrapper->GetLinkModelViewProxy();
            if (!proxy)
            {
                Warn(L"pViewProxy is null");
                continue;
            }
            // Only wrappers still at Option0 are converted; one with another option keeps both
            // that option and its switches. The proxy is tested for null first, because it is
            // asked here whether it is invalid.
            if (proxy->IsInvalid() || wrapper->GetDisplayOption() != MepLinkViewDisplayOption::Option0)
                continue;
            wrapper->SetDisplayOption(MepLinkViewDisplayOption::Default);
            proxy->SetSwitch1(true);
            proxy->SetSwitch2(true);
            proxy->SetSwitch3(true);
        }
    }

    // The wrappers store which views they are of.
    void DocUpgradeLinkViewWrapper7(IDocument& document)
    {
        for (IMepLinkViewWrapper* const wrapper : GetLinkViewWrappers(document))
        {
            // A wrapper with an invalid proxy id has nothing to store and is passed over without a
            // word. A valid id that leads to no proxy is reported instead.
            if (wrapper->IsLinkViewProxyIdInvalid())
                continue;
            // The proxy is read from the wrapper and handed straight back to it: the call to the
            // setter is what makes the wrapper store its views, although the proxy stays the same.
            const ILinkModelViewProxy* const proxy = wrapper->GetLinkModelViewProxy();
            if (!proxy)
                Warn(L"pViewProxy is null");
            else if (!wrapper->SetLinkModelViewProxy(proxy))
                Warn(L"Fail to set link model view proxy");
        }
    }

    // Some sections were mirrored.
    void DocUpgradeCheckSectionViewDirection(IDocument& document)
    {
        // In a right-handed frame X cross Y is Z; a mirrored one gives -Z. With X (1,0,0), Y
        // (0,0,-1) and Z (0,-1,0) the product is (0,1,0), which is -Z, so Y becomes (0,0,1) and
        // the product (0,-1,0), which is Z. Frames that are right-handed already are not touched.
        for (IModelView* const view : IModelView::GetAllModelViews(&document))
            if (view->GetViewType() == IModelView::SectionViewType &&
                Vector3dUtils::IsEqual(view->GetDirectionX().Cross(view->GetDirectionY()), -view->GetDirectionZ(), Constants::DOUBLE_EPS))
                view->SetDirectionY(-view->GetDirectionY());
    }

    // Three steps set and cleared it; this is what they come to.
    void DocUpgradeViewSettings(IDocument& document)
    {
        for (IModelView* const view : IModelView::GetAllModelViews(&document))
        {
            const std::wstring type = view->GetViewType();
            // Both conditions count: a plan of another kind gets the flag cleared, as does a view
            // of kind 1 that is neither plan nor section. Views with an empty type are left alone,
            // and a view is written to only if its flag differs.
            const bool isSet = view->GetViewKind() == 1 && (type == IModelView::PlanViewType || type == IModelView::SectionViewType);
            if (!type.empty() && view->GetViewSettings().Flag != isSet)
                view->SetViewSettings({isSet});
        }
    }

    void DocUpgradeModelViewContourLineThrehold(IDocument& document)
    {
        // The old threshold is not looked at, so whatever was set is lost, except in views of kind
        // 2.
        for (IModelView* const view : IModelView::GetAllModelViews(&document))
            if (view->GetViewKind() != 2)
                view->SetContourLineThreshold(-1);
    }

    // All texts on curves get one type, which has the style of the first that has one.
    void DocUpgradeAnnotationTextType(IDocument& document)
    {
        std::vector<IElement*> texts =
            TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, Uids::BICU_COMMON_CURVE_TEXT_NOTES);
        // The comma expression reports the element and then yields true, so that it is erased.
        // What remains converts to an annotation text, which getStyleId relies on when it uses the
        // result untested.
        std::erase_if(texts, [](IElement* element) { return !Converter::ToMepAnnotationText(element) && (Warn(L"pMepAnnotationText为空"), true); });
        if (texts.empty())
            return;
        // Created only once there is a text to use it, so a document without such texts gets no
        // new type from here.
        const ElementId typeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(&document, true);
        IMepAnnotationTextType* const type = Converter::ToMepAnnotationTextType(document.GetElement(typeId));
        if (!type)
            return void(Warn(L"pMepAnnotationTextType为空"));
        const auto getStyleId = [](const IElement* text) { return Converter::ToMepAnnotationText(text)->GetStyleElementIdDeprecate(); };
        // A style id counts only if its element still exists. If text A points to a missing style,
        // B to style 12 and C to style 15, the type takes 12, and A, B and C all get that type. If
        // none has a style, the type keeps the one it came with.
        const auto styled = std::ranges::find_if(texts, [&](const IElement* text) { return document.GetElement(getStyleId(text)) != nullptr; });
        if (styled != texts.end())
            type->SetStyleElementId(getStyleId(*styled));
        for (const IElement* const text : texts)
            text->GetBasicInformation()->SetTypeId(typeId);
    }
} // namespace tavo
