// What the types of pipes, ducts, cable trays and conduits have in common: their routing preferences.
#pragma once

#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepElement/TypeElement.h"
#include "TavoModel/Rules/RoutingPreferenceManager.h"
#include "TavoModelInterface/IMepCurve.h"

// Stands in the body of a type with the persisted fields OwnerElement and ProjectSettingRecordId; `Manager` is the one with its preferences.
#define TAVO_MEP_CURVE_TYPE(Manager)                                                                                                                           \
public:                                                                                                                                                        \
    bool SetOwnerElement(zund::IElement* element) override                                                                                                     \
    {                                                                                                                                                          \
        if (!element)                                                                                                                                          \
            return zund::Warn(L"pOwnerElement为空");                                                                                                           \
        m_OwnerElement = element;                                                                                                                              \
        return !m_##Manager || m_##Manager->SetOwnerElement(element);                                                                                          \
    }                                                                                                                                                          \
    zund::IElement* GetOwnerElement() override                                                                                                                 \
    {                                                                                                                                                          \
        return zund::FieldForWrite(this, m_OwnerElement);                                                                                                      \
    }                                                                                                                                                          \
    const zund::IElement* GetOwnerElement() const override                                                                                                     \
    {                                                                                                                                                          \
        return m_OwnerElement;                                                                                                                                 \
    }                                                                                                                                                          \
    IRoutingPreferenceManager* GetRoutingPreferenceManager() override                                                                                          \
    {                                                                                                                                                          \
        return zund::FieldForWrite(this, m_##Manager).get();                                                                                                   \
    }                                                                                                                                                          \
    const IRoutingPreferenceManager* GetRoutingPreferenceManager() const override                                                                              \
    {                                                                                                                                                          \
        return m_##Manager.get();                                                                                                                              \
    }                                                                                                                                                          \
    virtual bool SetRoutingPreferenceManager(zund::OwnerPtr<IRoutingPreferenceManager> manager)                                                                \
    {                                                                                                                                                          \
        return manager ? zund::AssignField(this, m_##Manager, std::move(manager)) : zund::Warn(L"opRoutingPrefreference为空");                                 \
    }                                                                                                                                                          \
    zund::UniIdentity GetProjectSettingRecordId() const override                                                                                               \
    {                                                                                                                                                          \
        return m_ProjectSettingRecordId;                                                                                                                       \
    }                                                                                                                                                          \
    bool SetProjectSettingRecordId(const zund::UniIdentity& id) override                                                                                       \
    {                                                                                                                                                          \
        m_ProjectSettingRecordId = id;                                                                                                                         \
        return true;                                                                                                                                           \
    }

namespace tavo
{
    // Null, and nothing left behind, when a rule names no part.
    template <class Type>
    Type* CreateMepCurveType(zund::IDocument* document, const std::wstring& name, const zund::UniIdentity& category, RoutingPreferenceManagerInput preferences)
    {
        Type* const type = CreateTypeElement<Type>(document, name, category);
        if (!type)
            return nullptr;
        preferences.Owner = type->GetOwnerElement();
        CreationGuard guard(preferences.Owner);
        zund::OwnerPtr<IRoutingPreferenceManager> opRoutingPreferenceManager = RoutingPreferenceManager::Create(preferences);
        if (!opRoutingPreferenceManager)
            return zund::Warn(L"opRoutingPreferenceManager为空");
        type->SetRoutingPreferenceManager(std::move(opRoutingPreferenceManager));
        guard.Complete();
        return type;
    }
} // namespace tavo
