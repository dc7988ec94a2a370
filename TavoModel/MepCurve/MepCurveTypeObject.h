// What the types of pipes, ducts, cable trays and conduits have in common: their routing preferences. A kind adds its fields,
// OwnerElement and ProjectSettingRecordId among them, and names the one with its preferences as GetPreferencesField.
#pragma once

#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepElement/TypeElement.h"
#include "TavoModel/Rules/RoutingPreferenceManager.h"
#include "TavoModelInterface/IMepCurve.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Handles owner, project setting record and routing preferences once for several kinds of
    // curve type, while the fields themselves lie in the derived class. GetSelf reaches them by a
    // static cast, so Self must be the very class that derives from this template. CreateType
    // makes the element first, then preferences that name it as owner, and hands these over to the
    // type.
    template <class Self, class Interface>
    class MepCurveTypeObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        bool SetOwnerElement(zund::IElement* element) override
        {
            if (!element)
                return zund::Warn(L"pOwnerElement为空");
            GetSelf().m_OwnerElement = element;
            // The preferences must name the same owner as the type, so they are told too. A type
            // that has none yet is no failure.
            IRoutingPreferenceManager* const preferences = GetSelf().GetPreferencesField().get();
            return !preferences || preferences->SetOwnerElement(element);
        }
        // The getters that allow changes go through FieldForWrite, and the const ones read the
        // field directly; take a const object when only reading.
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        IRoutingPreferenceManager* GetRoutingPreferenceManager() override { return zund::FieldForWrite(this, GetSelf().GetPreferencesField()).get(); }
        const IRoutingPreferenceManager* GetRoutingPreferenceManager() const override
        {
            // The cast lets the const getter use the same GetPreferencesField as the others; the
            // result is const again.
            return const_cast<MepCurveTypeObject*>(this)->GetSelf().GetPreferencesField().get();
        }
        virtual bool SetRoutingPreferenceManager(zund::OwnerPtr<IRoutingPreferenceManager> manager)
        {
            // Takes ownership. A null manager is refused, and the present one stays.
            return manager ? zund::AssignField(this, GetSelf().GetPreferencesField(), std::move(manager)) : zund::Warn(L"opRoutingPrefreference为空");
        }
        zund::UniIdentity GetProjectSettingRecordId() const override { return GetSelf().m_ProjectSettingRecordId; }
        bool SetProjectSettingRecordId(const zund::UniIdentity& id) override
        {
            GetSelf().m_ProjectSettingRecordId = id;
            return true;
        }

    protected:
        // Null, and nothing left behind, when a rule names no part.
        static Self* CreateType(zund::IDocument* document, const std::wstring& name, const zund::UniIdentity& category,
                                RoutingPreferenceManagerInput preferences)
        {
            Self* const type = CreateTypeElement<Self>(document, name, category);
            if (!type)
                return nullptr;
            // The owner has to be in the input before Create reads it. The input is a copy, so the
            // caller's own stays as it was.
            preferences.Owner = type->GetOwnerElement();
            // Covers the return below: until Complete is called, the new element counts as
            // unfinished and doesn't stay.
            CreationGuard guard(preferences.Owner);
            zund::OwnerPtr<IRoutingPreferenceManager> opRoutingPreferenceManager = RoutingPreferenceManager::Create(preferences);
            if (!opRoutingPreferenceManager)
                return zund::Warn(L"opRoutingPreferenceManager为空");
            type->SetRoutingPreferenceManager(std::move(opRoutingPreferenceManager));
            guard.Complete();
            return type;
        }

    private:
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
