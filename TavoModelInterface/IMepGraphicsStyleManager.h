// How the elements of each category take their graphics style.
#pragma once

#include <map>

#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    // Keeps display rules by category, at most one for each, since they are handed in and out as a
    // map whose key is the category's identity.
    class IMepGraphicsStyleManager : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IMepGraphicsStyleManager, IMepGenericElement)
        static IMepGraphicsStyleManager* Get(zund::IDocument* document);
        static const IMepGraphicsStyleManager* Get(const zund::IDocument* document);
        virtual bool SetDisplayRules(const std::map<zund::UniIdentity, GraphicsStyleDisplayRule>& rules) = 0;
        virtual bool SetDisplayRule(const zund::UniIdentity& category, const GraphicsStyleDisplayRule& rule) = 0;
        // A reference to the map, not a copy: copy it first if the rules are still needed after a
        // change.
        virtual const std::map<zund::UniIdentity, GraphicsStyleDisplayRule>& GetDisplayRulesMap() const = 0;
        // The rule comes back through the second argument, so look at the result before using it.
        virtual bool GetDisplayRule(const zund::UniIdentity& category, GraphicsStyleDisplayRule& rule) const = 0;
        virtual bool DeleteDisplayRule(const zund::UniIdentity& category) = 0;
        virtual bool HasDisplayRule(const zund::UniIdentity& category) const = 0;
        virtual void ClearDisplayRules() = 0;
    };
} // namespace tavo
