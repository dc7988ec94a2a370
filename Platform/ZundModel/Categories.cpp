#include "ZundModel/Categories.h"

#include <algorithm>

#include "ZundModel/DocumentSettings.h"

ZUND_REGISTER_CLASS(zund::ICategory)
ZUND_REGISTER_CLASS(zund::IUidTree)
ZUND_REGISTER_CLASS(zund::ICategoryLibrary)

namespace zund
{
    namespace
    {
        constexpr UniIdentity RootUid{GuidUtils::FromName("BICU_ROOT")};

        std::vector<std::pair<UniIdentity, std::wstring>>& GetBuiltInCategories()
        {
            using Categories = BuiltInCategoryUniIdentities;
            static auto* const categories = new std::vector<std::pair<UniIdentity, std::wstring>>{
                {Categories::BICU_STYLE_ELEMENT, L"图形样式"},
                {Categories::BICU_FAMILY_CONFIG_ELEMENT, L"族"},
                {Categories::BICU_MODEL_VIEW, L"视图"},
                {Categories::BICU_LINK_DOCUMENT_ELEMENT, L"链接"},
                {Categories::BICU_IMPORTED_CAD_OBJECT, L"导入对象"},
                {Categories::BICU_DRAWING_VIEWPORT, L"视口"},
                {Categories::BICU_AUXILIARY_ELEMENT, L"辅助对象"},
                {Categories::BICU_ELEMENT_GREP_HOLDER_MANAGER, L""},
                {Categories::BICU_ELEMENT_GREP_HOLDER_LOOKUP_TABLE, L""},
                {Categories::BICU_ELEMENT_GREP_HOLDER, L""},
            };
            return *categories;
        }

        bool s_IsManagerMissing = false;
    } // namespace

    OwnerPtr<ICategory> ICategory::Create(const UniIdentity& uid, const UniIdentity& parentUid, const std::wstring& name, const std::wstring& description)
    {
        auto category = std::make_unique<ICategory>();
        category->m_Uid = uid;
        category->m_ParentUid = parentUid;
        category->m_Name = name;
        category->m_Description = description;
        return category;
    }

    OwnerPtr<ICategory> ICategory::Create(const UniIdentity& uid, const std::wstring& name, const std::wstring& description)
    {
        return Create(uid, UniIdentity(), name, description);
    }

    IUidTree::IUidTree()
    {
        m_ChildUids[RootUid];
        for (const auto& [uid, name] : GetBuiltInCategories())
        {
            m_ChildUids[RootUid].push_back(uid);
            m_ChildUids[uid];
        }
    }

    const UniIdentity& IUidTree::GetRootUid() const
    {
        return RootUid;
    }

    bool IUidTree::AddChildUid(IUidTree* tree, const UniIdentity& parent, const UniIdentity& child)
    {
        if (!tree || !child.IsValid() || !tree->ContainsUid(parent) || tree->ContainsUid(child))
            return false;
        tree->AnnounceChange();
        tree->m_ChildUids[parent].push_back(child);
        tree->m_ChildUids[child];
        if (auto* const settings = ObjectCast<DocumentSettings>(tree->GetElement()))
            settings->GetCategoryLibrary().AddCategory(ICategory::Create(child, parent, L"", L""));
        return true;
    }

    bool IUidTree::ContainsUid(const UniIdentity& uid) const
    {
        return m_ChildUids.contains(uid);
    }

    UniIdentity IUidTree::GetParentUid(const UniIdentity& uid) const
    {
        for (const auto& [parent, children] : m_ChildUids)
            if (std::ranges::find(children, uid) != children.end())
                return parent;
        return {};
    }

    std::vector<UniIdentity> IUidTree::GetChildUids(const UniIdentity& uid) const
    {
        const auto found = m_ChildUids.find(uid);
        return found != m_ChildUids.end() ? found->second : std::vector<UniIdentity>();
    }

    std::vector<UniIdentity> IUidTree::GetDescendantUids(const UniIdentity& uid) const
    {
        std::vector<UniIdentity> descendants;
        for (const UniIdentity& child : GetChildUids(uid))
        {
            descendants.push_back(child);
            std::ranges::copy(GetDescendantUids(child), std::back_inserter(descendants));
        }
        return descendants;
    }

    bool IUidTree::RemoveUid(const UniIdentity& uid)
    {
        if (uid == RootUid || !ContainsUid(uid))
            return false;
        AnnounceChange();
        std::erase(m_ChildUids[GetParentUid(uid)], uid);
        for (const UniIdentity& descendant : GetDescendantUids(uid))
            m_ChildUids.erase(descendant);
        m_ChildUids.erase(uid);
        return true;
    }

    ICategoryLibrary::ICategoryLibrary()
    {
        for (const auto& [uid, name] : GetBuiltInCategories())
            m_Categories[uid] = ICategory::Create(uid, RootUid, name, L"");
    }

    bool ICategoryLibrary::AddBuiltInCategory(const UniIdentity& uid, const std::wstring& name)
    {
        GetBuiltInCategories().emplace_back(uid, name);
        return true;
    }

    ICategoryLibrary* ICategoryLibrary::Get(const IDocument* document)
    {
        return document ? &document->GetSettings().GetCategoryLibrary() : nullptr;
    }

    IUidTree* ICategoryLibrary::GetUiTree() const
    {
        auto* const tree = const_cast<IUidTree*>(&m_UiTree);
        tree->SetElement(GetElement());
        return tree;
    }

    ICategory* ICategoryLibrary::GetCategory(const UniIdentity& uid) const
    {
        const auto found = m_Categories.find(uid);
        return found != m_Categories.end() ? found->second.get() : nullptr;
    }

    bool ICategoryLibrary::AddCategory(OwnerPtr<ICategory> category)
    {
        if (!category || !category->GetUid().IsValid() || GetCategory(category->GetUid()))
            return false;
        AnnounceChange();
        const UniIdentity uid = category->GetUid();
        m_Categories[uid] = std::move(category);
        return true;
    }

    bool ICategoryLibrary::UpdateCategory(OwnerPtr<ICategory> category)
    {
        if (!category || !GetCategory(category->GetUid()))
            return false;
        AnnounceChange();
        const UniIdentity uid = category->GetUid();
        m_Categories[uid] = std::move(category);
        return true;
    }

    IImplementationUidTreeManager* IImplementationUidTreeManager::Get()
    {
        static auto* const manager = new IImplementationUidTreeManager;
        return s_IsManagerMissing ? nullptr : manager;
    }

    void IImplementationUidTreeManager::SetIsMissing(bool isMissing)
    {
        s_IsManagerMissing = isMissing;
    }

    void IImplementationUidTreeManager::AddImplementationUid(const UniIdentity& parent, const UniIdentity& child)
    {
        if (const std::pair link(parent, child); std::ranges::find(m_Links, link) == m_Links.end())
            m_Links.push_back(link);
    }

    void LinkImplementationUid(const UniIdentity& parent, const UniIdentity& child, const std::string& parentName, const std::string& className)
    {
        if (IImplementationUidTreeManager* const manager = IImplementationUidTreeManager::Get())
            return manager->AddImplementationUid(parent, child);
        const std::string function =
            "zund::ImplementationUidTreeRegisterHelper<class zund::" + parentName + ",class tavo::" + className + ">::ImplementationUidTreeRegisterHelper";
        DebugMessageMgr::GetDebugMessageMgr()->ShowDebugWarn(__FILE__, __LINE__, function.c_str(), L"Implementation uid tree manager is null.", "",
                                                             "2020-04-13");
    }
} // namespace zund
