// The relations between the distribution boards of a document, on an element of which each document has one.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IDistributionBoardRelationships.h"
#include "TavoModelInterface/Records.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    // Each relation is stored from both sides, so that parents and children are each found with
    // one lookup. Code that changes the maps has to change both and drop a key with its last id.
    class DistributionBoardRelationships final : public zund::NdbObjectSchematic, public IDistributionBoardRelationships
    {
        using Relations = zund::NdbMap<zund::ElementId, TavoNdbElementIdVector>; // no list is empty
        ZUND_PERSISTED(tavo::DistributionBoardRelationships, zund::NdbObjectSchematic, "E6FEC504 - 945E - 4265 - 9F3C - B74A7D84E182",
                       IDistributionBoardRelationships)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::ElementId,TavoNdbElementIdVector>", Relations, ParentsMap)  // by child
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::ElementId,TavoNdbElementIdVector>", Relations, ChildrenMap) // by parent
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static DistributionBoardRelationships* Create(zund::IDocument* document);
        static DistributionBoardRelationships* Get(const zund::IDocument* document);

        // The boards directly above, not those further up; empty for a board that nothing feeds.
        std::vector<zund::ElementId> GetParents(const zund::ElementId& child) const override;
        std::vector<zund::ElementId> GetChildren(const zund::ElementId& parent) const override;
        // Changes nothing. Connect asks it as well, so it needn't be called first.
        bool CanConnect(const zund::ElementId& parent, const zund::ElementId& child, std::wstring* message) const;
        // An invalid id is warned of and leaves the message untouched; a refused connection fills
        // it.
        bool Connect(const zund::ElementId& parent, const zund::ElementId& child, std::wstring* message) override;
        // Takes the two boards in either order. False, with a warning, if neither feeds the other.
        bool Disconnect(const zund::ElementId& first, const zund::ElementId& second) override;
        // Doesn't close the gap: the boards that fed this one aren't connected to those it fed.
        bool DeleteRelationships(const zund::ElementId& id);
        // Fills the message only when the maps disagree or hold an empty list.
        bool CheckConsistency(std::wstring& message) const override;
        std::wstring GetDebugString() const override;

        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }
    };
} // namespace tavo
