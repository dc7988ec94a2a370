// Which spaces each separation scheme of a document shows, and which are shared. Whoever creates and deletes spaces and
// separators tells it.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace zund
{
    class IModelView;
}

namespace tavo
{
    class ISpaceSeparationManager : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::ISpaceSeparationManager, IMepGenericElement)
        static ISpaceSeparationManager* Get(zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetSpaceSeparationManager(document); }
        static const ISpaceSeparationManager* Get(const zund::IDocument* document)
        {
            return TavoIModelFactory::GetOrNone().GetSpaceSeparationManager(document);
        }

        virtual void CleanData(const std::set<std::wstring>& schemes) = 0; // forgets them
        virtual bool GetCurrentSeparationScheme(const zund::IModelView* view, std::wstring& scheme) const = 0;
        virtual std::vector<zund::ElementId> GetAllVisibleSpaceIdsBySeparationScheme(const std::wstring& scheme) const = 0;
        virtual std::vector<zund::ElementId> GetAllSharedSpaceIds() const = 0;

        // A space that comes with false is shared. Only the first of these makes a scheme known.
        virtual bool UpdateDataAfterCreateSpaces(const std::wstring& scheme, const std::map<zund::ElementId, bool>& spaces) = 0;
        virtual bool UpdateDataAfterDeleteSpaces(const std::wstring& scheme, const std::set<zund::ElementId>& spaces) = 0;
        virtual bool UpdateDataAfterCreateSpaceSeparator(const std::wstring& scheme, const std::set<zund::ElementId>& shown,
                                                         const std::set<zund::ElementId>& hidden) = 0;
        virtual bool UpdateDataAfterDeleteSpaceSeparator(const std::wstring& scheme, const std::set<zund::ElementId>& hidden,
                                                         const std::map<zund::ElementId, bool>& shown) = 0;
    };
} // namespace tavo
