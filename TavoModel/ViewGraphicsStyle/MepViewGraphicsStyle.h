// Keeps how one view shows the product's elements, by category and by system type.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IMepViewGraphicsStyle.h"

namespace tavo
{
    class MepViewGraphicsStyle final : public zund::NdbObjectSchematic, public IMepViewGraphicsStyle
    {
        using Category = zund::UniIdentity;
        using SystemTypeId = zund::ElementId;
        using Data = MepViewGraphicsStyleData;
        using CategoryStyles = zund::NdbMap<Category, Data>;
        using SystemTypeStyles = zund::NdbMap<SystemTypeId, Data>;
        ZUND_PERSISTED(tavo::MepViewGraphicsStyle, zund::NdbObjectSchematic, "6BF96974 - 4107 - 48AE - AB85 - 3DA20C7E1097", IMepViewGraphicsStyle)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::UniIdentity,MepViewGraphicsStyleData>", CategoryStyles, CategoryToMepViewGraphicsStyle)
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::ElementId,MepViewGraphicsStyleData>", SystemTypeStyles, SystemTypeToMepViewGraphicsStyle)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static zund::OwnerPtr<IMepViewGraphicsStyle> Create() { return std::make_unique<MepViewGraphicsStyle>(); }
        static IMepViewGraphicsStyle* Create(const MepViewGraphicsStyleCreationData& input); // on the view, which has none yet

        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool IsStrongParentsNeedCopied() const override { return false; }

        CategoryStyles GetCategoryToMepViewGraphicsStyle() const override { return m_CategoryToMepViewGraphicsStyle; }
        SystemTypeStyles GetSystemTypeToMepViewGraphicsStyle() const override { return m_SystemTypeToMepViewGraphicsStyle; }
        bool HasMepViewGraphicsStyleByCategoryUid() const override { return !m_CategoryToMepViewGraphicsStyle.empty(); }
        bool HasMepViewGraphicsStyleBySystemTypeId() const override { return !m_SystemTypeToMepViewGraphicsStyle.empty(); }
        bool AddMepViewGraphicsStyleByCategoryUid(const Category& key, const CategoryStyleTuple& value) override { return Add(key, value); }
        bool AddMepViewGraphicsStyleBySyetemTypeId(const SystemTypeId& key, const SystemTypeStyleTuple& value) override { return Add(key, value); }
        bool DeleteMepViewGraphicsStyleByCategoryUid(const Category& key) override { return Delete(key); }
        bool DeleteMepViewGraphicsStyleBySystemTypeId(const SystemTypeId& key) override { return Delete(key); }
        bool ClearMepViewGraphicsStylesByCategoryUid() override { return Clear(m_CategoryToMepViewGraphicsStyle); }
        bool ClearMepViewGraphicsStylesBySystemTypeId() override { return Clear(m_SystemTypeToMepViewGraphicsStyle); }

        // A value of an entry. Setting it makes the entry where there is none; the other values are those of a new record.
#define TAVO_STYLE_VALUE(Name, ByKey, Key, Type, Argument, Getter, Setter)                                                                                     \
    bool Get##Name##ByKey(const Key& key, Type& value) const override                                                                                          \
    {                                                                                                                                                          \
        const Data* const entry = Find(key);                                                                                                                   \
        return entry && (value = entry->Getter(), true);                                                                                                       \
    }                                                                                                                                                          \
    bool Set##Name##ByKey(const Key& key, Argument value) override                                                                                             \
    {                                                                                                                                                          \
        zund::FieldForWrite(this, GetStyles(key))[key].Setter(value);                                                                                          \
        return true;                                                                                                                                           \
    }
#define TAVO_STYLE_VALUES(ByKey, Key)                                                                                                                          \
    TAVO_STYLE_VALUE(IsVisible, ByKey, Key, bool, bool, GetIsVisible, SetIsVisible)                                                                            \
    TAVO_STYLE_VALUE(FadeValue, ByKey, Key, unsigned char, unsigned char, GetFadeValue, SetFadeValue)                                                          \
    TAVO_STYLE_VALUE(GraphicsStyleId, ByKey, Key, zund::ElementId, const zund::ElementId&, GetGraphicsStyleId, SetGraphicsStyleId)                             \
    TAVO_STYLE_VALUE(DetailLevel, ByKey, Key, GraphicsStyleDetailLevel, GraphicsStyleDetailLevel, GetDetailLevel, SetDetailLevel)
        TAVO_STYLE_VALUES(ByCategoryUid, Category)
        TAVO_STYLE_VALUES(BySystemTypeId, SystemTypeId)
        TAVO_STYLE_VALUE(DisplayRule, ByCategoryUid, Category, GraphicsStyleDisplayRule, GraphicsStyleDisplayRule, GetDisplayRule, SetDisplayRule)
        TAVO_STYLE_VALUE(MepViewGraphicsStyle, ByCategoryUid, Category, CategoryStyleTuple, const CategoryStyleTuple&, GetMepViewGraphicsStyleForCategory,
                         SetMepViewGraphicsStyleForCategory)
        TAVO_STYLE_VALUE(MepViewGraphicsStyle, BySystemTypeId, SystemTypeId, SystemTypeStyleTuple, const SystemTypeStyleTuple&,
                         GetMepViewGraphicsStyleForSystemType, SetMepViewGraphicsStyleForSystemType)
#undef TAVO_STYLE_VALUES
#undef TAVO_STYLE_VALUE

        // What of an entry's graphics style counts. There must be an entry.
#define TAVO_STYLE_MARK(Name)                                                                                                                                  \
    bool Mark##Name##OverriddenOrNot(const SystemTypeId& key, bool value) override                                                                             \
    {                                                                                                                                                          \
        return Mark(key, &Data::Mark##Name##OverriddenOrNot, value);                                                                                           \
    }                                                                                                                                                          \
    bool Mark##Name##OverriddenOrNot(const Category& key, bool value) override                                                                                 \
    {                                                                                                                                                          \
        return Mark(key, &Data::Mark##Name##OverriddenOrNot, value);                                                                                           \
    }                                                                                                                                                          \
    bool Is##Name##Overridden(const SystemTypeId& key) const override                                                                                          \
    {                                                                                                                                                          \
        return IsMarked(key, &Data::Is##Name##Overridden);                                                                                                     \
    }                                                                                                                                                          \
    bool Is##Name##Overridden(const Category& key) const override                                                                                              \
    {                                                                                                                                                          \
        return IsMarked(key, &Data::Is##Name##Overridden);                                                                                                     \
    }
        TAVO_STYLE_MARK(LineWidth)
        TAVO_STYLE_MARK(LineColor)
        TAVO_STYLE_MARK(LineType)
        TAVO_STYLE_MARK(FaceColor)
        TAVO_STYLE_MARK(FacePattern)
        TAVO_STYLE_MARK(FaceTransparency)
#undef TAVO_STYLE_MARK
        bool IsNoneOverridden(const SystemTypeId& key) const override
        {
            return IsMarked(key, &Data::IsNoneOverridden);
        }
        bool IsNoneOverridden(const Category& key) const override
        {
            return IsMarked(key, &Data::IsNoneOverridden);
        }

    private:
        CategoryStyles& GetStyles(const Category&)
        {
            return m_CategoryToMepViewGraphicsStyle;
        }
        const CategoryStyles& GetStyles(const Category&) const
        {
            return m_CategoryToMepViewGraphicsStyle;
        }
        SystemTypeStyles& GetStyles(const SystemTypeId&)
        {
            return m_SystemTypeToMepViewGraphicsStyle;
        }
        const SystemTypeStyles& GetStyles(const SystemTypeId&) const
        {
            return m_SystemTypeToMepViewGraphicsStyle;
        }
        static const wchar_t* GetMissingText(const Category&)
        {
            return L"该categoryUid的视图对象样式不存在，请先创建";
        }
        static const wchar_t* GetMissingText(const SystemTypeId&)
        {
            return L"该syetemType的视图对象样式不存在，请先创建";
        }

        template <class Key>
        const Data* Find(const Key& key) const
        {
            const auto& styles = GetStyles(key);
            const auto found = styles.find(key);
            return found == styles.end() ? nullptr : &found->second;
        }
        template <class Key, class Tuple>
        bool Add(const Key& key, const Tuple& value)
        {
            if (Find(key))
                return zund::Warn(L"该categoryUid的视图对象样式已存在，添加失败");
            return zund::FieldForWrite(this, GetStyles(key)).emplace(key, Data(value)).second;
        }
        template <class Key>
        bool Delete(const Key& key)
        {
            return Find(key) && zund::FieldForWrite(this, GetStyles(key)).erase(key) == 1;
        }
        template <class Styles>
        bool Clear(Styles& styles)
        {
            zund::FieldForWrite(this, styles).clear();
            return true;
        }
        template <class Key>
        bool Mark(const Key& key, void (Data::*mark)(bool), bool value)
        {
            if (!Find(key))
                return zund::Warn(GetMissingText(key));
            (zund::FieldForWrite(this, GetStyles(key))[key].*mark)(value);
            return true;
        }
        template <class Key>
        bool IsMarked(const Key& key, bool (Data::*isMarked)() const) const
        {
            const Data* const entry = Find(key);
            return entry ? (entry->*isMarked)() : zund::Warn(GetMissingText(key));
        }
    };
} // namespace tavo
