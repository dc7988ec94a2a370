// What every element says about itself: name, category and type; visibility; small named values; styles of its own.
#pragma once

#include "ZundDatabase/NdbRare.h"
#include "ZundModel/ElementPart.h"
#include "ZundModel/Regeneration.h"

namespace zund
{
    class IElementBasicInformation : public ElementPart
    {
        ZUND_PERSISTED(zund::IElementBasicInformation, zund::NdbObjectSchematic, "75F62222-368C-456C-B5AC-64818BB79ADA")
        ZUND_PROPERTY(std::wstring, Name)
        ZUND_PROPERTY(zund::UniIdentity, CategoryUid)
        ZUND_PROPERTY(ElementId, TypeId)
        ZUND_PROPERTY(zund::UniIdentity, ImplementationUid)
        ZUND_PROPERTY(bool, IsExcluded, false)

    public:
        ElementId GetElementId() const;
        const std::wstring& GetName() const { return m_Name; }
        bool SetName(const std::wstring& name);
        const UniIdentity& GetCategoryUid() const { return m_CategoryUid; }
        bool SetCategoryUid(const UniIdentity& uid);
        ElementId GetTypeId() const { return m_TypeId; }
        void SetTypeId(const ElementId& id);
        IElement* GetTypeElement() const;
        void SetImplementationUid(const UniIdentity& uid);
        const UniIdentity& GetImplementationUid() const { return m_ImplementationUid; }
        bool IsExcluded() const { return m_IsExcluded; } // left alone by handlers and calculators, its parameters read-only
        void SetIsExcluded(bool isExcluded);
        RegenDataId GetBasicInformationRdId() const; // marked when type, name or category change
    };

    class IElementStatus : public ElementPart
    {
        ZUND_PERSISTED(zund::IElementStatus, zund::NdbObjectSchematic, "8E29BA50-E522-4D77-9967-1CAB4BFD8E31")
        ZUND_PROPERTY(bool, IsVisible, true)
        ZUND_PROPERTY(bool, IsModifiable, true)
        ZUND_PROPERTY(bool, CanBeDeleted, true)
        ZUND_PROPERTY(bool, CanBeMoved, true)
        ZUND_PROPERTY(bool, CanBeRotated, true)

    public:
        void SetStatusFlag(bool isVisible); // false hides the element in every view
        bool IsVisible() const { return m_IsVisible; }
        bool IsModifiable() const { return m_IsModifiable; }
        bool CanBeDeleted() const { return m_CanBeDeleted; }
        bool CanBeMoved() const { return m_CanBeMoved; }
        bool CanBeRotated() const { return m_CanBeRotated; }
        void SetIsModifiable(bool value);
        void SetCanBeDeleted(bool value);
        void SetCanBeMoved(bool value);
        void SetCanBeRotated(bool value);
        void SetHostSwitch1(bool) {}
        void SetHostSwitch2(bool) {}
        void SetHostSwitch3(bool) {}
        void SetHostSwitch4(bool) {}
    };

    class IElementAttributes : public ElementPart
    {
        using Integers = NdbRare<NdbMap<std::wstring, int32_t>>;
        using Texts = NdbRare<NdbMap<std::wstring, std::wstring>>;
        ZUND_PERSISTED(zund::IElementAttributes, zund::NdbObjectSchematic, "DA2B45E6-1DD4-4AB1-BB9F-9F601B2BAF86")
        ZUND_PROPERTY(Integers, Integers)
        ZUND_PROPERTY(Texts, Texts)

    public:
        void SetInt(const std::wstring& key, int32_t value);
        bool GetInt(const std::wstring& key, int32_t& value) const;
        bool HasAttribute(const std::wstring& name) const;
        bool AddAttribute(const std::wstring& name, const std::wstring& value);
        bool SetAttributeValue(const std::wstring& name, const std::wstring& value);
    };

    // The styles that the element uses in place of its category's.
    class IGraphicsStyleOverride : public ElementPart
    {
        using StyleIdsByGuid = NdbRare<NdbMap<Guid, ElementId>>;
        ZUND_PERSISTED(zund::IGraphicsStyleOverride, zund::NdbObjectSchematic, "9A8CC87D-1B65-4BB9-9C52-4F8347FAC9FB")
        ZUND_PROPERTY(ElementId, OverrideStyleId)
        ZUND_PROPERTY(StyleIdsByGuid, OverrideStyleIdsByGuid)

    public:
        ElementId GetOverrideStyleId() const { return m_OverrideStyleId; }
        void SetOverrideStyleId(const ElementId& styleId);
        const std::map<Guid, ElementId>& GetOverrideStyleIdsByGuid() const { return m_OverrideStyleIdsByGuid.Get(); }
        void SetOverrideStyleIdByGuid(const Guid& key, const ElementId& styleId); // an invalid key means the element's own style, an invalid id removes
        void SetOverrideFlag(bool) {}
    };
} // namespace zund
