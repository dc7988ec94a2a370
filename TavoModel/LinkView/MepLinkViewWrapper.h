// Keeps how a view of a linked document is shown in a view of this one.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Persisted settings of one linked view: ids that tie it to its proxy, host view and link
    // element, display values for the whole view, and maps with finer styles by name, category or
    // system type. The maps own their style objects, so pointers handed out live only as long as
    // the entry. Changes made after creation should go through AssignField or FieldForWrite, for
    // which the private helpers at the end serve most setters.
    class MepLinkViewWrapper final : public zund::NdbObjectSchematic, public IMepLinkViewWrapper
    {
        using OptionsByTab = zund::NdbMap<MepLinkViewTabOption, MepLinkViewDisplayOption>;
        // The property names below are part of the stored form, and the schema upgraders spell
        // some of them as strings, for example FadeValue. Renaming, adding or removing one
        // therefore also touches the upgrade code.
        ZUND_PERSISTED(tavo::MepLinkViewWrapper, zund::NdbObjectSchematic, "B8AE08D4 - B9B8 - 4E2D - 97B8 - 97B9562CFE5C", IMepLinkViewWrapper)
        ZUND_PROPERTY_AS(L"zund::IElement *", zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, LinkViewProxyId)
        ZUND_PROPERTY(MepLinkViewDisplayOption, DisplayOption, MepLinkViewDisplayOption::Default)
        ZUND_PROPERTY(Bool, ApplyUnderlay, false)
        ZUND_PROPERTY(Bool, Visibility, true)
        ZUND_PROPERTY(ElementId, HostModelViewId)
        ZUND_PROPERTY(ElementId, LinkDocuemntElementId)
        ZUND_PROPERTY(uint8_t, FadeValue, 60)
        ZUND_PROPERTY_AS(L"zund::NdbMap<MepLinkViewTabOption,MepLinkViewDisplayOption>", OptionsByTab, DisplayOptionMap)
        ZUND_PROPERTY_AS(L"zund::NdbMap<std::wstring,zund::OwnerPtr<LinkViewGraphicsStyleData>>", StylesByName, LinkViewGraphicsStyleModelObjectMap)
        ZUND_PROPERTY_AS(L"zund::NdbMap<std::wstring,zund::OwnerPtr<LinkViewGraphicsStyleData>>", StylesByName, LinkViewGraphicsStyleAnnotationMap)
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::UniIdentity,zund::OwnerPtr<MepViewGraphicsStyleData>>", StylesByCategory, CategoryToMepViewGraphicsStyle)
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::ElementId,zund::OwnerPtr<MepViewGraphicsStyleData>>", StylesBySystemType, SystemTypeToMepViewGraphicsStyle)

    public:
        // Returns null when the element that is to hold the wrapper cannot be created.
        static IMepLinkViewWrapper* Create(const MepLinkViewWrapperInput& input);

        bool SetOwnerElement(zund::IElement* element) override { return SetOwner(m_OwnerElement, element); }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return true; }

        void CopyFrom(zund::IDocument* document, const IMepLinkViewWrapper* source) override;
        // True also when the option was already set, in which case nothing is written.
        bool SetDisplayOption(MepLinkViewDisplayOption option) override { return SetIfDifferent(m_DisplayOption, option); }
        MepLinkViewDisplayOption GetDisplayOption() const override { return m_DisplayOption; }
        bool SetVisibility(bool isVisible) override { return SetIfDifferent(m_Visibility, isVisible); }
        bool GetVisibility() const override { return m_Visibility; }
        // False means there is no valid proxy id, and the stored flag is then unchanged.
        bool SetApplyUnderlay(bool isUnderlay) override { return m_LinkViewProxyId.IsValid() && SetIfDifferent(m_ApplyUnderlay, isUnderlay); }
        // The flag is masked while there is no proxy: a stored true reads as false, and shows
        // again once a valid proxy id is set.
        bool GetApplyUnderlay() const override { return m_LinkViewProxyId.IsValid() && m_ApplyUnderlay; }
        bool SetFadeValue(uint8_t value) override { return zund::AssignField(this, m_FadeValue, value); }
        uint8_t GetFadeValue() const override { return m_FadeValue; }

        // Both forms do the same lookup and can return null, even if the stored id is valid.
        zund::ILinkModelViewProxy* GetLinkModelViewProxy() override { return FindProxy(); }
        const zund::ILinkModelViewProxy* GetLinkModelViewProxy() const override { return FindProxy(); }
        // Looks at the id alone and does not check that the proxy can still be found.
        bool IsLinkViewProxyIdInvalid() const override { return !m_LinkViewProxyId.IsValid(); }
        bool SetLinkModelViewProxy(const zund::ILinkModelViewProxy* proxy) override;
        ElementId GetHostModelViewId() const override { return m_HostModelViewId; }
        ElementId GetLinkDocumentElementId() const override { return m_LinkDocuemntElementId; }

        // Despite the return type this is a yes or no, 1 or 0, and not the fade value itself.
        uint8_t GetModelObjectFadeState(const std::wstring& name) const override { return HasFadeValue(m_LinkViewGraphicsStyleModelObjectMap, name); }
        bool SetModelObjectFadeValue(const std::wstring& name, uint8_t value) override
        {
            return SetFadeValueOf(m_LinkViewGraphicsStyleModelObjectMap, name, value);
        }
        // Gives 1 or 0 as well, from the annotation map.
        uint8_t GetAnnotationFadeState(const std::wstring& name) const override { return HasFadeValue(m_LinkViewGraphicsStyleAnnotationMap, name); }
        bool SetAnnotationFadeValue(const std::wstring& name, uint8_t value) override
        {
            return SetFadeValueOf(m_LinkViewGraphicsStyleAnnotationMap, name, value);
        }
        void ResetGraphicsStylesAndSetFadeValue(uint8_t value) override;
        uint8_t GetFadeState(const std::wstring& name) const override
        {
            // The model object map takes precedence as soon as it has the name, overridden or not.
            // If a name is in both maps and only the annotation style is overridden, the result is
            // 0.
            const bool isModelObject = m_LinkViewGraphicsStyleModelObjectMap.contains(name);
            return HasFadeValue(isModelObject ? m_LinkViewGraphicsStyleModelObjectMap : m_LinkViewGraphicsStyleAnnotationMap, name);
        }
        bool HasLinkViewGraphicsStyle(const std::wstring& name) const override
        {
            // Asks for an entry in either map, whether or not its fade value is overridden, so
            // this can be true where GetFadeState gives 0.
            return !name.empty() && (m_LinkViewGraphicsStyleModelObjectMap.contains(name) || m_LinkViewGraphicsStyleAnnotationMap.contains(name));
        }

        const OptionsByTab& GetDisplayOptionMap() const override { return m_DisplayOptionMap; }
        MepLinkViewDisplayOption GetDisplayOption(MepLinkViewTabOption tab) const override
        {
            // Uses find because the index operator would insert an option for a tab that was
            // merely asked about. NoEntry lets the caller tell such a tab from one set to Default.
            const auto found = m_DisplayOptionMap.find(tab);
            return found == m_DisplayOptionMap.end() ? MepLinkViewDisplayOption::NoEntry : found->second;
        }
        void SetDisplayOption(MepLinkViewTabOption tab, MepLinkViewDisplayOption option) override
        {
            // Adds the tab or overwrites its option; the option for the whole view,
            // m_DisplayOption, is separate and stays.
            zund::FieldForWrite(this, m_DisplayOptionMap)[tab] = option;
        }

// Writes the same accessors for each style map: the map itself, a lookup in a mutable and a const
// form, and an add. The mutable lookup asks for write access even if the key is missing, because
// the caller may change the style through the pointer; code that only reads should use a const
// wrapper. Adding does not replace: it returns false for a key that is present, and the style then
// stays with the caller.
#define TAVO_LINK_VIEW_STYLES(Kind, Key, Data, Map)                                                                                                            \
    const decltype(m_##Map)& Get##Map() const override                                                                                                         \
    {                                                                                                                                                          \
        return m_##Map;                                                                                                                                        \
    }                                                                                                                                                          \
    Data* Get##Kind##GraphicsStyle(const Key& key) override                                                                                                    \
    {                                                                                                                                                          \
        return Find(zund::FieldForWrite(this, m_##Map), key);                                                                                                  \
    }                                                                                                                                                          \
    const Data* Get##Kind##GraphicsStyle(const Key& key) const override                                                                                        \
    {                                                                                                                                                          \
        return Find(m_##Map, key);                                                                                                                             \
    }                                                                                                                                                          \
    bool Add##Kind##GraphicsStyle(const Key& key, zund::OwnerPtr<Data>&& style) override                                                                       \
    {                                                                                                                                                          \
        return Add(m_##Map, key, std::move(style));                                                                                                            \
    }
        // Kind names the lookup and the add, Map the field and its getter. This line gives
        // GetLinkViewGraphicsStyleModelObjectMap, both forms of GetModelObjectGraphicsStyle, and
        // AddModelObjectGraphicsStyle.
        TAVO_LINK_VIEW_STYLES(ModelObject, std::wstring, LinkViewGraphicsStyleData, LinkViewGraphicsStyleModelObjectMap)
        TAVO_LINK_VIEW_STYLES(Annotation, std::wstring, LinkViewGraphicsStyleData, LinkViewGraphicsStyleAnnotationMap)
        TAVO_LINK_VIEW_STYLES(Category, zund::UniIdentity, MepViewGraphicsStyleData, CategoryToMepViewGraphicsStyle)
        TAVO_LINK_VIEW_STYLES(SystemType, ElementId, MepViewGraphicsStyleData, SystemTypeToMepViewGraphicsStyle)
#undef TAVO_LINK_VIEW_STYLES
        bool ClearCategoryGraphicsStyles() override
        {
            // True even if the map was empty; pointers from GetCategoryGraphicsStyle are invalid
            // afterwards.
            return Clear(m_CategoryToMepViewGraphicsStyle);
        }
        bool ClearSystemTypeGraphicsStyles() override
        {
            // Ends the life of the styles in this map in the same way, while the system types
            // themselves are not touched.
            return Clear(m_SystemTypeToMepViewGraphicsStyle);
        }

    private:
        template <class Value>
        bool SetIfDifferent(Value& field, const Value& value)
        {
            // An equal value skips the write and still counts as success, so the result tells
            // whether the field now holds the value.
            return field == value || zund::AssignField(this, field, value);
        }
        template <class Map>
        static typename Map::mapped_type::element_type* Find(const Map& styles, const typename Map::key_type& key)
        {
            // Null stands for a missing key as well as for an entry without a style. The pointer
            // is mutable even for a const map, since constness of the map does not extend to what
            // its entries point to; the const getters add it back in their return type.
            const auto found = styles.find(key);
            return found == styles.end() ? nullptr : found->second.get();
        }
        template <class Map>
        bool Add(Map& styles, const typename Map::key_type& key, typename Map::mapped_type&& style)
        {
            // The key is tested first, so a refused add asks for no write access and does not move
            // from the style.
            return !styles.contains(key) && zund::FieldForWrite(this, styles).emplace(key, std::move(style)).second;
        }
        template <class Map>
        bool Clear(Map& styles)
        {
            // The argument must be one of this object's own maps, as write access is asked for on
            // behalf of this object. The same holds for Add and SetFadeValueOf.
            zund::FieldForWrite(this, styles).clear();
            return true;
        }
        // Defined in the source file, where CopyFrom uses it; a call from another source file
        // would find no definition.
        template <class Map>
        void AddMissing(Map& styles, const Map& source, zund::IDocument* document);

        zund::ILinkModelViewProxy* FindProxy() const;
        // Static, as it needs just the map it is given, so the const getters can pass either name
        // map.
        static bool HasFadeValue(const StylesByName& styles, const std::wstring& name);
        // Creates the entry if the name is new and marks it as overridden, which is what
        // HasFadeValue looks for. Returns false for an empty name.
        bool SetFadeValueOf(StylesByName& styles, const std::wstring& name, uint8_t value);
    };
} // namespace tavo
