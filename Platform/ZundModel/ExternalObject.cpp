#include "ZundModel/ExternalObject.h"

#include <algorithm>

ZUND_REGISTER_CLASS(zund::IExternalDataComponent)

namespace zund
{
    void IExternalDataComponent::SetExternalData(const std::wstring& key, OwnerPtr<IExternalData> data)
    {
        AnnounceChange();
        IExternalData* const attached = data.get();
        const auto found = std::ranges::find(m_Keys, key);
        if (found != m_Keys.end())
            m_Data[static_cast<size_t>(found - m_Keys.begin())].swap(data); // the replaced one goes when its successor is in place
        else
        {
            m_Keys.push_back(key);
            m_Data.push_back(std::move(data));
        }
        if (!attached)
            return;
        BindObjects(GetElement(), ToNdbObject(attached));
        attached->SetOwnerElement(GetElement());
    }

    IExternalData* IExternalDataComponent::GetExternalData(const std::wstring& key)
    {
        const auto found = std::ranges::find(m_Keys, key);
        return found != m_Keys.end() ? m_Data[static_cast<size_t>(found - m_Keys.begin())].get() : nullptr;
    }

    const IExternalData* IExternalDataComponent::GetExternalData(const std::wstring& key) const
    {
        return const_cast<IExternalDataComponent*>(this)->GetExternalData(key);
    }

    void IExternalDataComponent::RemoveExternalData(const std::wstring& key)
    {
        const auto found = std::ranges::find(m_Keys, key);
        if (found == m_Keys.end())
            return;
        AnnounceChange();
        m_Data.erase(m_Data.begin() + (found - m_Keys.begin()));
        m_Keys.erase(found);
    }
} // namespace zund
