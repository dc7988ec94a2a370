#include "ZundModel/ElementParts.h"

#include <algorithm>

#include "ZundModel/IDocument.h"
#include "ZundModel/TypeChange.h"

ZUND_REGISTER_CLASS(zund::IElementBasicInformation)
ZUND_REGISTER_CLASS(zund::IElementStatus)
ZUND_REGISTER_CLASS(zund::IElementAttributes)
ZUND_REGISTER_CLASS(zund::IGraphicsStyleOverride)

namespace zund
{
    namespace
    {
        std::vector<const TypeChangeHandler*>& GetTypeChangeHandlers()
        {
            static auto* const handlers = new std::vector<const TypeChangeHandler*>();
            return *handlers;
        }

        // Of the class of its present type, and of the category of that or its own: neither a level nor a pipe type can size a cable tray.
        bool CanHaveType(const IElement& element, const IElement& present, const IElement* type)
        {
            const auto isOfCategoryOf = [&](const IElement& other) {
                return type->GetBasicInformation()->GetCategoryUid() == other.GetBasicInformation()->GetCategoryUid();
            };
            return type && type->GetClassSchema() == present.GetClassSchema() && (isOfCategoryOf(element) || isOfCategoryOf(present)) &&
                   std::ranges::all_of(GetTypeChangeHandlers(), [&](const auto* handler) { return handler->CanHaveType(element, *type); });
        }
    } // namespace

    TypeChangeHandler::TypeChangeHandler()
    {
        GetTypeChangeHandlers().push_back(this);
    }

    TypeChangeHandler::~TypeChangeHandler()
    {
        std::erase(GetTypeChangeHandlers(), this);
    }

    ElementId IElementBasicInformation::GetElementId() const
    {
        return GetElement() ? GetElement()->GetElementId() : ElementId();
    }

    bool IElementBasicInformation::SetName(const std::wstring& name)
    {
        AnnounceChange();
        m_Name = name;
        Mark(GetBasicInformationRdId());
        return true;
    }

    bool IElementBasicInformation::SetCategoryUid(const UniIdentity& uid)
    {
        AnnounceChange();
        m_CategoryUid = uid;
        if (IDocument* const document = GetDocumentOfElement())
            document->OnCategoryChanged(*GetElement());
        Mark(GetBasicInformationRdId());
        return true;
    }

    void IElementBasicInformation::SetTypeId(const ElementId& id)
    {
        const IElement* const present = id != m_TypeId ? GetTypeElement() : nullptr;
        if (present && !CanHaveType(*GetElement(), *present, present->GetDocument()->GetElement(id)))
            return void(Warn(L"The element " + std::to_wstring(GetElementId().GetValue()) + L" can't have the type " + std::to_wstring(id.GetValue())));
        AnnounceChange();
        m_TypeId = id;
        Mark(GetBasicInformationRdId());
        if (const IElementParameters* const parameters = GetElement() ? GetElement()->GetElementParameters() : nullptr)
            Mark(parameters->GetDrivenParametersRdId()); // those of the type drive it, too
        if (present)
            for (const TypeChangeHandler* const handler : GetTypeChangeHandlers())
                handler->FollowType(*GetElement(), *present);
    }

    IElement* IElementBasicInformation::GetTypeElement() const
    {
        const IDocument* const document = GetDocumentOfElement();
        return document ? document->GetElement(m_TypeId) : nullptr;
    }

    void IElementBasicInformation::SetImplementationUid(const UniIdentity& uid)
    {
        AnnounceChange();
        m_ImplementationUid = uid;
    }

    void IElementBasicInformation::SetIsExcluded(bool isExcluded)
    {
        AnnounceChange();
        m_IsExcluded = isExcluded;
    }

    RegenDataId IElementBasicInformation::GetBasicInformationRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"BasicInformation", L"IElementBasicInformation");
        return MakeRdId(kind);
    }

    void IElementStatus::SetStatusFlag(bool isVisible)
    {
        AnnounceChange();
        m_IsVisible = isVisible;
    }

    void IElementStatus::SetIsModifiable(bool value)
    {
        AnnounceChange();
        m_IsModifiable = value;
    }

    void IElementStatus::SetCanBeDeleted(bool value)
    {
        AnnounceChange();
        m_CanBeDeleted = value;
    }

    void IElementStatus::SetCanBeMoved(bool value)
    {
        AnnounceChange();
        m_CanBeMoved = value;
    }

    void IElementStatus::SetCanBeRotated(bool value)
    {
        AnnounceChange();
        m_CanBeRotated = value;
    }

    void IElementAttributes::SetInt(const std::wstring& key, int32_t value)
    {
        AnnounceChange();
        m_Integers.GetForWrite()[key] = value;
    }

    bool IElementAttributes::GetInt(const std::wstring& key, int32_t& value) const
    {
        const auto found = m_Integers.Get().find(key);
        if (found == m_Integers.Get().end())
            return false;
        value = found->second;
        return true;
    }

    bool IElementAttributes::HasAttribute(const std::wstring& name) const
    {
        return m_Texts.Get().contains(name);
    }

    bool IElementAttributes::AddAttribute(const std::wstring& name, const std::wstring& value)
    {
        if (HasAttribute(name))
            return false;
        AnnounceChange();
        m_Texts.GetForWrite()[name] = value;
        return true;
    }

    bool IElementAttributes::SetAttributeValue(const std::wstring& name, const std::wstring& value)
    {
        if (!HasAttribute(name))
            return false;
        AnnounceChange();
        m_Texts.GetForWrite()[name] = value;
        return true;
    }

    void IGraphicsStyleOverride::SetOverrideStyleId(const ElementId& styleId)
    {
        AnnounceChange();
        m_OverrideStyleId = styleId;
    }

    void IGraphicsStyleOverride::SetOverrideStyleIdByGuid(const Guid& key, const ElementId& styleId)
    {
        if (key == GuidUtils::GetInvalid())
            return SetOverrideStyleId(styleId);
        AnnounceChange();
        if (styleId.IsValid())
            m_OverrideStyleIdsByGuid.GetForWrite()[key] = styleId;
        else
            m_OverrideStyleIdsByGuid.GetForWrite().erase(key);
    }
} // namespace zund
