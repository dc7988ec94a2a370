/*
 * Keeps one display rule per category in a persisted map, on a manager that is created and found
 * as a unique object of its document. Edits reach the map through FieldForWrite, while lookups
 * read the field directly and so ask for no write access.
 */
#include "TavoModel/GraphicsStyle/MepGraphicsStyleManager.h"

#include "TavoModel/MepElement/UniqueElement.h"
#include "ZundDatabase/NdbDataChange.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepGraphicsStyleManager)

namespace tavo
{
    IMepGraphicsStyleManager* MepGraphicsStyleManager::Create(const MepGraphicsStyleManagerInput& input)
    {
        return CreateUniqueObject<MepGraphicsStyleManager>(input.Document);
    }

    IMepGraphicsStyleManager* MepGraphicsStyleManager::Get(const IDocument* document)
    {
        return GetUniqueObject<MepGraphicsStyleManager>(document);
    }

    bool MepGraphicsStyleManager::SetDisplayRules(const std::map<UniIdentity, GraphicsStyleDisplayRule>& rules)
    {
        Rules copy = rules; // it may be the manager's own map
        // The whole map is replaced: a category missing from the given rules loses the one it had.
        FieldForWrite(this, m_DisplayRulesMap) = std::move(copy);
        return true;
    }

    bool MepGraphicsStyleManager::SetDisplayRule(const UniIdentity& category, const GraphicsStyleDisplayRule& rule)
    {
        FieldForWrite(this, m_DisplayRulesMap)[category] = rule;
        return true;
    }

    bool MepGraphicsStyleManager::GetDisplayRule(const UniIdentity& category, GraphicsStyleDisplayRule& rule) const
    {
        const auto found = m_DisplayRulesMap.find(category);
        // Without an entry, rule keeps the value the caller gave it.
        if (found == m_DisplayRulesMap.end())
            return false;
        rule = found->second;
        return true;
    }

    bool MepGraphicsStyleManager::DeleteDisplayRule(const UniIdentity& category)
    {
        // A map holds a key at most once, so erase gives 1 or 0, and 0 (no such rule) returns
        // false.
        return FieldForWrite(this, m_DisplayRulesMap).erase(category) == 1;
    }
} // namespace tavo
