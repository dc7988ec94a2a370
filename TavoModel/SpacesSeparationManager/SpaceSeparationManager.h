// Which spaces each separation scheme shows. Spaces that are deleted disappear from all.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/ISpaceSeparationManager.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    // What one scheme shows.
    class SpacesSeparationData final : public zund::NdbObjectSchematic
    {
        ZUND_PERSISTED(tavo::SpacesSeparationData, zund::NdbObjectSchematic, "CEC23282 - B507 - 4A92 - B141 - 0CF4ABF5B93F")
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, VisibleSpaceIds)

    public:
        // Nothing is checked here, so callers filter out invalid ids beforehand. Inserting an id
        // twice leaves one.
        void InsertVisibleSpaceId(const zund::ElementId& id) { zund::FieldForWrite(this, m_VisibleSpaceIds).insert(id); }
        void DeleteVisibleSpaceId(const zund::ElementId& id) { zund::FieldForWrite(this, m_VisibleSpaceIds).erase(id); }
        // This is the live set, not a copy: don't insert or delete through this object while
        // iterating over it.
        const std::set<zund::ElementId>& GetAllVisibleSpaceIds() const { return m_VisibleSpaceIds; }
    };

    // Owns the data of each scheme through a map keyed by the scheme's name. The shared ids lie
    // beside the map and aren't split by scheme, so dropping a scheme can't tell which of them it
    // brought in.
    class SpaceSeparationManager final : public zund::NdbObjectSchematic, public ISpaceSeparationManager
    {
        using SpacesByScheme = zund::NdbMap<std::wstring, zund::OwnerPtr<SpacesSeparationData>>;
        ZUND_PERSISTED(tavo::SpaceSeparationManager, zund::NdbObjectSchematic, "497079D4 - C136 - 4098 - B2CF - 34C66E6B2E9A", ISpaceSeparationManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, SharedSpaceIds)
        ZUND_PROPERTY_AS(L"zund::NdbMap<std::wstring,zund::OwnerPtr<tavo::SpacesSeparationData>>", SpacesByScheme, MapVisibleSpaces)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static ISpaceSeparationManager* Create(zund::IDocument* document); // null when the document has one
        static SpaceSeparationManager* Get(const zund::IDocument* document);

        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return true; }

        void CleanData(const std::set<std::wstring>& schemes) override;
        // The string is written only when the result is true.
        bool GetCurrentSeparationScheme(const zund::IModelView* view, std::wstring& scheme) const override;
        // Sorted by id, as a copy that later updates don't change.
        std::vector<zund::ElementId> GetAllVisibleSpaceIdsBySeparationScheme(const std::wstring& scheme) const override;
        std::vector<zund::ElementId> GetAllSharedSpaceIds() const override;
        // A flag of false marks a space as shared as well as visible. The result is false just
        // when the map is empty; invalid ids are skipped without changing it.
        bool UpdateDataAfterCreateSpaces(const std::wstring& scheme, const std::map<zund::ElementId, bool>& spaces) override;
        // False for an empty set or an unknown scheme. An id that the scheme doesn't show is no
        // failure.
        bool UpdateDataAfterDeleteSpaces(const std::wstring& scheme, const std::set<zund::ElementId>& spaces) override;
        // One of the two sets may be empty; with both empty nothing is done and the result is
        // false.
        bool UpdateDataAfterCreateSpaceSeparator(const std::wstring& scheme, const std::set<zund::ElementId>& shown,
                                                 const std::set<zund::ElementId>& hidden) override;
        // The shown spaces carry the same flag as in UpdateDataAfterCreateSpaces, because spaces
        // that come back may have to be registered as shared.
        bool UpdateDataAfterDeleteSpaceSeparator(const std::wstring& scheme, const std::set<zund::ElementId>& hidden,
                                                 const std::map<zund::ElementId, bool>& shown) override;

    private:
        // The result is still owned by the map.
        SpacesSeparationData* FindForWrite(const std::wstring& scheme); // a scheme that isn't known is warned of
        // Adds and never removes.
        void Show(SpacesSeparationData& data, const std::map<zund::ElementId, bool>& spaces);
    };
} // namespace tavo
