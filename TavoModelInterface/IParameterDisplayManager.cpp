/*
 * Keeps one table of parameter displays for the whole process; the document is only tested for
 * null.
 */
#include "TavoModelInterface/IParameterDisplayManager.h"

using namespace zund;

namespace tavo
{
    IParameterDisplayManager* IParameterDisplayManager::Get(IDocument* document)
    {
        // Allocated once and never deleted, so it outlives other static objects at exit.
        static auto& manager = *new IParameterDisplayManager();
        return document ? &manager : nullptr;
    }

    IParameterDisplay* IParameterDisplayManager::GetParameterDisplay(const UniIdentity& key) const
    {
        // Uses find because operator[] would insert an empty entry.
        const auto found = m_Displays.find(key);
        return found != m_Displays.end() ? found->second.get() : nullptr;
    }

    void IParameterDisplayManager::SetParameterDisplay(const UniIdentity& key, OwnerPtr<IParameterDisplay> display)
    {
        // A null display removes the entry.
        if (display)
            m_Displays[key] = std::move(display);
        else
            m_Displays.erase(key);
    }
} // namespace tavo
