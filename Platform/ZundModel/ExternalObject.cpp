#include "ZundModel/ExternalObject.h"

#include <algorithm>
#include <limits>

ZUND_REGISTER_CLASS(zund::IExternalDataComponent)

namespace zund
{
    namespace
    {
        constexpr size_t NotFound = std::numeric_limits<size_t>::max();

        // A damaged document may have keys without data, and data without keys.
        template <class Data>
        size_t FindKey(const std::vector<std::wstring>& keys, const Data& data, const std::wstring& key)
        {
            const auto found = std::ranges::find(keys, key);
            const auto index = static_cast<size_t>(found - keys.begin());
            return found != keys.end() && index < data.size() ? index : NotFound;
        }
    } // namespace

    void IExternalDataComponent::SetExternalData(const std::wstring& key, OwnerPtr<IExternalData> data)
    {
        AnnounceChange();
        IExternalData* const attached = data.get();
        const size_t index = FindKey(m_Keys, m_Data, key);
        if (index != NotFound)
            m_Data[index].swap(data); // the replaced one goes when its successor is in place
        else
        {
            const size_t count = std::min(m_Keys.size(), m_Data.size());
            m_Keys.resize(count);
            m_Data.resize(count);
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
        const size_t index = FindKey(m_Keys, m_Data, key);
        return index != NotFound ? m_Data[index].get() : nullptr;
    }

    const IExternalData* IExternalDataComponent::GetExternalData(const std::wstring& key) const
    {
        return const_cast<IExternalDataComponent*>(this)->GetExternalData(key);
    }

    void IExternalDataComponent::RemoveExternalData(const std::wstring& key)
    {
        const size_t index = FindKey(m_Keys, m_Data, key);
        if (index == NotFound)
            return;
        AnnounceChange();
        m_Data.erase(m_Data.begin() + static_cast<ptrdiff_t>(index));
        m_Keys.erase(m_Keys.begin() + static_cast<ptrdiff_t>(index));
    }
} // namespace zund
