// The categories of a document and the tree that orders them; the process-wide tree of implementations.
#pragma once

#include "ZundModel/ElementPart.h"

namespace zund
{
    struct BuiltInCategoryUniIdentities
    {
        static constexpr UniIdentity BICU_STYLE_ELEMENT{GuidUtils::FromName("BICU_STYLE_ELEMENT")};
        static constexpr UniIdentity BICU_FAMILY_CONFIG_ELEMENT{GuidUtils::FromName("BICU_FAMILY_CONFIG_ELEMENT")};
        static constexpr UniIdentity BICU_MODEL_VIEW{GuidUtils::FromName("BICU_MODEL_VIEW")};
        static constexpr UniIdentity BICU_LINK_DOCUMENT_ELEMENT{GuidUtils::FromName("BICU_LINK_DOCUMENT_ELEMENT")};
        static constexpr UniIdentity BICU_IMPORTED_CAD_OBJECT{GuidUtils::FromName("BICU_IMPORTED_CAD_OBJECT")};
        static constexpr UniIdentity BICU_DRAWING_VIEWPORT{GuidUtils::FromName("BICU_DRAWING_VIEWPORT")};
        static constexpr UniIdentity BICU_AUXILIARY_ELEMENT{GuidUtils::FromName("BICU_AUXILIARY_ELEMENT")};
        static constexpr UniIdentity BICU_ELEMENT_GREP_HOLDER_MANAGER{GuidUtils::FromName("BICU_ELEMENT_GREP_HOLDER_MANAGER")};
        static constexpr UniIdentity BICU_ELEMENT_GREP_HOLDER_LOOKUP_TABLE{GuidUtils::FromName("BICU_ELEMENT_GREP_HOLDER_LOOKUP_TABLE")};
        static constexpr UniIdentity BICU_ELEMENT_GREP_HOLDER{GuidUtils::FromName("BICU_ELEMENT_GREP_HOLDER")};
    };

    class ICategory : public NdbObjectSchematic, public IObject
    {
        ZUND_PERSISTED(zund::ICategory, zund::NdbObjectSchematic, "322A3BD7-C94A-4AE8-86CF-BDC1BE44CC2E", zund::IObject)
        ZUND_PROPERTY(zund::UniIdentity, Uid)
        ZUND_PROPERTY(zund::UniIdentity, ParentUid)
        ZUND_PROPERTY(std::wstring, Name)
        ZUND_PROPERTY(std::wstring, Description)

    public:
        static OwnerPtr<ICategory> Create(const UniIdentity& uid, const UniIdentity& parentUid, const std::wstring& name, const std::wstring& description);
        static OwnerPtr<ICategory> Create(const UniIdentity& uid, const std::wstring& name, const std::wstring& description);
        const UniIdentity& GetUid() const { return m_Uid; }
        const UniIdentity& GetParentUid() const { return m_ParentUid; }
        const std::wstring& GetName() const { return m_Name; }
        const std::wstring& GetDescription() const { return m_Description; }
    };

    class ICategoryLibrary;

    // Each UID stands in the tree once. Lists go parents before children, children in the order in which they were added.
    class IUidTree : public ElementPart
    {
        using ChildUids = NdbMap<UniIdentity, NdbVector<UniIdentity>>;
        ZUND_PERSISTED(zund::IUidTree, zund::NdbObjectSchematic, "19A17CE8-FAE0-42D4-A8A5-5EAB6AC98458")
        ZUND_PROPERTY(ChildUids, ChildUids)

    public:
        IUidTree();
        const UniIdentity& GetRootUid() const;
        static bool AddChildUid(IUidTree* tree, const UniIdentity& parent,
                                const UniIdentity& child); // also makes a nameless category for a UID that the library lacks
        bool ContainsUid(const UniIdentity& uid) const;
        UniIdentity GetParentUid(const UniIdentity& uid) const;
        std::vector<UniIdentity> GetChildUids(const UniIdentity& uid) const;
        std::vector<UniIdentity> GetDescendantUids(const UniIdentity& uid) const;
        bool RemoveUid(const UniIdentity& uid); // with everything below
    };

    class ICategoryLibrary : public ElementPart
    {
        using CategoriesByUid = NdbMap<UniIdentity, OwnerPtr<ICategory>>;
        ZUND_PERSISTED(zund::ICategoryLibrary, zund::NdbObjectSchematic, "143E3039-4446-410E-8F96-3A9730B1A447")
        ZUND_PROPERTY(CategoriesByUid, Categories)
        ZUND_PROPERTY(zund::IUidTree, UiTree)

    public:
        ICategoryLibrary();                                                               // holds the built-in categories
        static bool AddBuiltInCategory(const UniIdentity& uid, const std::wstring& name); // for all new documents, under the tree's root
        static ICategoryLibrary* Get(const IDocument* document);
        IUidTree* GetUiTree() const;
        ICategory* GetCategory(const UniIdentity& uid) const;
        bool AddCategory(OwnerPtr<ICategory> category);
        bool UpdateCategory(OwnerPtr<ICategory> category); // replaces the one of the same UID; false when there is none
    };

    // Which implementation UID stands under which, for the life of the process.
    class IImplementationUidTreeManager
    {
    public:
        static IImplementationUidTreeManager* Get();
        static void SetIsMissing(bool isMissing);                                       // for tests: Get answers null
        void AddImplementationUid(const UniIdentity& parent, const UniIdentity& child); // nothing for a link that is there: modules may be loaded again
        const std::vector<std::pair<UniIdentity, UniIdentity>>& GetLinks() const { return m_Links; }

    private:
        std::vector<std::pair<UniIdentity, UniIdentity>> m_Links;
    };

    void LinkImplementationUid(const UniIdentity& parent, const UniIdentity& child, const std::string& parentName, const std::string& className);

    template <class Parent, class Class>
    class ImplementationUidTreeRegisterHelper
    {
    public:
        ImplementationUidTreeRegisterHelper(const wchar_t* parentName, const wchar_t* className)
        {
            const std::wstring parent = parentName;
            const std::wstring name = className;
            LinkImplementationUid(Parent::GetImplementationUid(), Class::GetImplementationUid(), std::string(parent.begin(), parent.end()),
                                  std::string(name.begin(), name.end()));
        }
    };
} // namespace zund
