/*
 * Keeps, per separation scheme, the ids of the spaces the scheme shows, and beside that one set of
 * shared space ids for the whole manager. The four update methods move ids in and out of a single
 * scheme's set after spaces or separators were created or deleted. UpdateDataAfterCreateSpaces
 * makes the entry of a new scheme, so it has to run before the other three can change that scheme.
 * ReportParents names the stored ids as weak parents, and UpdateForWeakParentDeletion takes
 * deleted ones out again. The getters hand out copies without invalid ids.
 */
#include "TavoModel/SpacesSeparationManager/SpaceSeparationManager.h"

#include <algorithm>

#include "TavoModel/MepElement/UniqueElement.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(SpacesSeparationData)
    ZUND_REGISTER_CLASS(SpaceSeparationManager)

    namespace
    {
        // The result keeps the ascending order of the set and has no duplicates: an invalid id, 5
        // and 9 give 5 and 9.
        std::vector<ElementId> GetValidIds(const std::set<ElementId>& ids)
        {
            std::vector<ElementId> valid;
            std::ranges::copy_if(ids, std::back_inserter(valid), &ElementId::IsValid);
            return valid;
        }
    } // namespace

    ISpaceSeparationManager* SpaceSeparationManager::Create(IDocument* document)
    {
        return CreateUniqueObject<SpaceSeparationManager>(document);
    }

    SpaceSeparationManager* SpaceSeparationManager::Get(const IDocument* document)
    {
        return GetUniqueObject<SpaceSeparationManager>(document);
    }

    void SpaceSeparationManager::ReportParents(IElementParentReporter& reporter) const
    {
        if (!m_OwnerElement)
            return void(Warn(L"pOwnerElement为空"));
        ElementUtils::ReportParents(m_OwnerElement, reporter);
        // Collecting into one set first means that a space shown by several schemes, or shown and
        // shared, is reported once. A shared id is reported even when no scheme shows it now.
        std::set<ElementId> ids = m_SharedSpaceIds;
        for (const auto& [scheme, data] : m_MapVisibleSpaces)
            if (data)
                ids.insert(data->GetAllVisibleSpaceIds().begin(), data->GetAllVisibleSpaceIds().end());
        for (const ElementId& id : ids)
            reporter.ReportWeak(id);
    }

    void SpaceSeparationManager::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        if (!m_OwnerElement)
            return void(Warn(L"pOwnerElement为空"));
        ElementUtils::UpdateForWeakParentDeletion(m_OwnerElement, deletedIds);
        for (const ElementId& id : deletedIds)
        {
            // Erasing an id that isn't there does nothing, so the deleted ids needn't be sorted by
            // scheme. A scheme whose set becomes empty keeps its entry.
            FieldForWrite(this, m_SharedSpaceIds).erase(id);
            for (const auto& [scheme, data] : m_MapVisibleSpaces)
                if (data)
                    data->DeleteVisibleSpaceId(id);
        }
    }

    void SpaceSeparationManager::CleanData(const std::set<std::wstring>& schemes)
    {
        // The scheme's entry goes with its data, but ids it added to the shared set stay there.
        // Afterwards the scheme counts as unknown until spaces are created in it again.
        for (const std::wstring& scheme : schemes)
            FieldForWrite(this, m_MapVisibleSpaces).erase(scheme);
    }

    bool SpaceSeparationManager::GetCurrentSeparationScheme(const IModelView* view, std::wstring& scheme) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        const IElementParameters* const pElementParameters = view->GetElementParameters();
        if (!pElementParameters)
            return Warn(L"pElementParameters为空");
        const OwnerPtr<IParameter> opParameter = pElementParameters->GetParameterByUid(GetParamDef_SpaceSeparationScheme()->GetUid());
        if (!IParameter::IsValidParameter(opParameter))
            return Warn(L"opParameter为空");
        // The parameter's integer is an index into this table: 0 is the first scheme and 2 the
        // last, while -1 and 3 are refused. On refusal the caller's string is left as it was.
        static constexpr const wchar_t* Names[] = {L"方案一", L"方案二", L"方案三"};
        const int index = opParameter->GetValueAsInt();
        if (index < 0 || index >= static_cast<int>(std::size(Names)))
            return Warn(L"分割方案设置值失败");
        scheme = TranslatorManager::Get()->Translate(L"TavoModel", Names[index]);
        return true;
    }

    std::vector<ElementId> SpaceSeparationManager::GetAllVisibleSpaceIdsBySeparationScheme(const std::wstring& scheme) const
    {
        const auto found = m_MapVisibleSpaces.find(scheme);
        // An unknown scheme is an ordinary case here and gives an empty list without a warning,
        // unlike in FindForWrite.
        return found != m_MapVisibleSpaces.end() && found->second ? GetValidIds(found->second->GetAllVisibleSpaceIds()) : std::vector<ElementId>();
    }

    std::vector<ElementId> SpaceSeparationManager::GetAllSharedSpaceIds() const
    {
        return GetValidIds(m_SharedSpaceIds);
    }

    SpacesSeparationData* SpaceSeparationManager::FindForWrite(const std::wstring& scheme)
    {
        // Looked up by reading first, so a failed search neither opens the map for writing nor
        // adds an empty entry, as operator[] would. The map keeps ownership of the result, so the
        // pointer must not be held past CleanData.
        const auto found = m_MapVisibleSpaces.find(scheme);
        if (found == m_MapVisibleSpaces.end() || !found->second)
            return Warn(L"找不到该分割方案下的空间数据。");
        return FieldForWrite(this, m_MapVisibleSpaces).at(scheme).get();
    }

    void SpaceSeparationManager::Show(SpacesSeparationData& data, const std::map<ElementId, bool>& spaces)
    {
        // The flag says whether the scheme owns the space. With 7 true and 8 false, both become
        // visible and 8 also becomes shared. A later call with 8 true doesn't take it out of the
        // shared set.
        for (const auto& [id, isOwn] : spaces)
        {
            if (!id.IsValid())
                continue;
            data.InsertVisibleSpaceId(id);
            if (!isOwn)
                FieldForWrite(this, m_SharedSpaceIds).insert(id);
        }
    }

    bool SpaceSeparationManager::UpdateDataAfterCreateSpaces(const std::wstring& scheme, const std::map<ElementId, bool>& spaces)
    {
        // Checked before the map is touched, because operator[] below would otherwise leave an
        // entry for a scheme without spaces.
        if (spaces.empty())
            return false;
        // A reference to the slot in the map, so the object made below is stored there at once.
        OwnerPtr<SpacesSeparationData>& data = FieldForWrite(this, m_MapVisibleSpaces)[scheme];
        if (!data)
            data = std::make_unique<SpacesSeparationData>();
        Show(*data, spaces);
        return true;
    }

    bool SpaceSeparationManager::UpdateDataAfterDeleteSpaces(const std::wstring& scheme, const std::set<ElementId>& spaces)
    {
        // An empty set skips the search and so fails without a warning. The shared set isn't
        // changed here; deleted spaces leave it through UpdateForWeakParentDeletion.
        SpacesSeparationData* const data = spaces.empty() ? nullptr : FindForWrite(scheme);
        if (!data)
            return false;
        for (const ElementId& id : spaces)
            data->DeleteVisibleSpaceId(id);
        return true;
    }

    bool SpaceSeparationManager::UpdateDataAfterCreateSpaceSeparator(const std::wstring& scheme, const std::set<ElementId>& shown,
                                                                     const std::set<ElementId>& hidden)
    {
        SpacesSeparationData* const data = shown.empty() && hidden.empty() ? nullptr : FindForWrite(scheme);
        if (!data)
            return false;
        // Shown ids go in before hidden ones come out, so an id in both sets ends up hidden. These
        // ids carry no ownership flag, and the shared set stays as it is.
        for (const ElementId& id : GetValidIds(shown))
            data->InsertVisibleSpaceId(id);
        for (const ElementId& id : hidden)
            data->DeleteVisibleSpaceId(id);
        return true;
    }

    bool SpaceSeparationManager::UpdateDataAfterDeleteSpaceSeparator(const std::wstring& scheme, const std::set<ElementId>& hidden,
                                                                     const std::map<ElementId, bool>& shown)
    {
        SpacesSeparationData* const data = shown.empty() && hidden.empty() ? nullptr : FindForWrite(scheme);
        if (!data)
            return false;
        // The reverse order of the separator's creation: hidden ids come out first, so an id given
        // in both ends up visible.
        for (const ElementId& id : hidden)
            data->DeleteVisibleSpaceId(id);
        Show(*data, shown);
        return true;
    }
} // namespace tavo
