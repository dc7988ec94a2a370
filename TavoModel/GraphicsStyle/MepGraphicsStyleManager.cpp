#include "TavoModel/GraphicsStyle/MepGraphicsStyleManager.h"

#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundDatabase/NdbDataChange.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepGraphicsStyleManager)

namespace tavo
{
    IMepGraphicsStyleManager* MepGraphicsStyleManager::Create(const MepGraphicsStyleManagerInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        if (Get(input.Document))
            return Warn(L"已有uniqeElement-MepGraphicsStyleManager");
        auto opMepGraphicsStyleManager = std::make_unique<MepGraphicsStyleManager>();
        MepGraphicsStyleManager* const manager = opMepGraphicsStyleManager.get();
        IGenericElement* const element = IGenericElement::Create(input.Document, std::move(opMepGraphicsStyleManager), GetClassId().GetGuid(), OrdinaryElement);
        if (!element)
            return Warn(L"pGenericElement为空");
        CreationGuard guard(element);
        if (!ElementUtils::MakeElementUnique(element, GetClassId().GetGuid()))
            return Warn(L"转变成唯一对象失败");
        guard.Complete();
        return manager;
    }

    IMepGraphicsStyleManager* MepGraphicsStyleManager::Get(const IDocument* document)
    {
        if (!document)
            return Warn(L"pDocument为空");
        return ObjectCast<IMepGraphicsStyleManager>(
            TavoDocumentUtils::GetUniqueMepGenericElementByClassId(const_cast<IDocument*>(document), GetClassId().GetGuid()));
    }

    bool MepGraphicsStyleManager::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"pOwnerElement为空");
        m_OwnerElement = element;
        return true;
    }

    bool MepGraphicsStyleManager::SetDisplayRules(const std::map<UniIdentity, GraphicsStyleDisplayRule>& rules)
    {
        Rules copy = rules; // it may be the manager's own map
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
        if (found == m_DisplayRulesMap.end())
            return false;
        rule = found->second;
        return true;
    }

    bool MepGraphicsStyleManager::DeleteDisplayRule(const UniIdentity& category)
    {
        return FieldForWrite(this, m_DisplayRulesMap).erase(category) == 1;
    }
} // namespace tavo
