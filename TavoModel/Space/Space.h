// A room. Its levels, offsets and height are in the position of its element; its plan is what its references enclose around
// its point, or the last outline that they did.
#pragma once

#include "TavoModelInterface/ISpace.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundGeometry/Polygon.h"

namespace zund
{
    class IGraphicsBRepBody;
}

namespace tavo
{
    class Space final : public zund::NdbObjectSchematic, public ISpace
    {
        ZUND_PERSISTED(tavo::Space, zund::NdbObjectSchematic, "02B26E89 - 9B13 - 4A5A - AB01 - AB3E9C272A87", ISpace)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::ElementId>, ReferenceElementIds)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IPolyCurve>, SpaceProfile)
        ZUND_PROPERTY(std::wstring, SpaceName)
        ZUND_PROPERTY(int32_t, SpaceNumber, 0)
        ZUND_PROPERTY(SpaceFuctionType, SpaceFunction, SpaceFuctionType())
        ZUND_PROPERTY(std::wstring, SpaceNotes, L"无")
        ZUND_PROPERTY(ElementId, BuildingStoreyId)
        ZUND_PROPERTY(zund::Vector3d, Position)
        ZUND_PROPERTY(tavo::SpaceStatus, Status, tavo::SpaceStatus::NotComputed)
        ZUND_PROPERTY(zund::OwnerPtr<tavo::ISpaceBodyCustomizer>, SpaceBodyCustomizer)
        ZUND_PROPERTY(std::wstring, SpaceFunctionName)
        ZUND_PROPERTY(std::wstring, SpaceFunctionTypeName)

    public:
        static Space* Create(const SpaceInput& input); // null, and nothing left in the document, when it fails
        static ISpace* Get(zund::IElement* element);
        static const ISpace* Get(const zund::IElement* element) { return Get(const_cast<zund::IElement*>(element)); }

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, m_pOwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return true; }

        zund::ElementId GetOwnerElementId() const override { return GetElementId(); }
        const std::vector<zund::ElementId>& GetReferenceElementIds() const override { return m_ReferenceElementIds; }
        void SetReferenceElementIds(const std::vector<zund::ElementId>& ids) override;
        zund::Vector3d GetPosition() const override { return m_Position; }
        void SetPosition(const zund::Vector3d& position) override;
        SpaceStatus GetStatus() const override { return m_Status; }
        void SetStatus(SpaceStatus status) { zund::AssignField(this, m_Status, status); }
        std::wstring GetSpaceName() const override { return m_SpaceName; }
        void SetSpaceName(const std::wstring& name) { zund::AssignField(this, m_SpaceName, name); }
        int32_t GetSpaceNumber() const override { return m_SpaceNumber; }
        void SetSpaceNumber(int32_t number) override { zund::AssignField(this, m_SpaceNumber, number); }
        std::wstring GetSpaceNotes() const override { return m_SpaceNotes; }
        void SetSpaceNotes(const std::wstring& notes) override { zund::AssignField(this, m_SpaceNotes, notes); }
        SpaceFuctionType GetSpaceFunction() const override { return m_SpaceFunction; }
        void SetSpaceFunction(SpaceFuctionType function) { zund::AssignField(this, m_SpaceFunction, function); }
        std::wstring GetSpaceFunctionName() const override { return m_SpaceFunctionName; }
        void SetSpaceFunctionName(const std::wstring& name) override { zund::AssignField(this, m_SpaceFunctionName, name); }
        std::wstring GetSpaceFunctionTypeName() const override { return m_SpaceFunctionTypeName; }
        void SetSpaceFunctionTypeName(const std::wstring& name) override { zund::AssignField(this, m_SpaceFunctionTypeName, name); }
        IMepSpaceFunction* GetMepSpaceFunction() const override;
        zund::ElementId GetBuildingStoreyId() const override { return m_BuildingStoreyId; }
        void SetBuildingStoreyId(const zund::ElementId& id) override { zund::AssignField(this, m_BuildingStoreyId, id); }

        // Levels, offsets and height.
        const zund::IPositionTwoAssociatedPlanes* GetPositionTwoAssociatedPlanes() const override;
        zund::IPositionTwoAssociatedPlanes* GetPositionTwoAssociatedPlanesFW(); // for changing it; a missing one is warned of
        bool SetAssociatedPlaneId(const zund::ElementId& id);                   // like the others refused when no height would be left
        bool SetTopAssociatedPlaneId(const zund::ElementId& id);                // the invalid id: a height of its own, for now the present one
        double GetOffset() const override;
        bool SetOffset(double offset) override;
        double GetTopOffset() const override;
        bool SetTopOffset(double offset) override; // refused without an upper level
        double GetHeight() const override;
        bool SetHeight(double height) override;

        // Measures of what is drawn.
        double GetArea() const override;
        double GetPerimeter() const override;
        double GetVolume() const override;
        zund::Vector3d GetCenter() const override;

        // Plan and body.
        const zund::IPolyCurve* GetSpaceProfile() const override { return m_SpaceProfile.get(); }
        void SetSpaceProfile(zund::OwnerPtr<zund::IPolyCurve> profile) override { zund::AssignField(this, m_SpaceProfile, std::move(profile)); }
        ISpaceBodyCustomizer* GetSpaceBodyCustomizer() const override { return m_SpaceBodyCustomizer.get(); }
        bool SetSpaceBodyCustomizer(zund::OwnerPtr<ISpaceBodyCustomizer> customizer) override;
        void SaveSpaceProfile(const zund::IPolygon& region);    // its outline
        zund::OwnerPtr<zund::IPolygon> GetStoredRegion() const; // what stands in for a region that isn't found; null when nothing does
        virtual zund::OwnerPtr<zund::IBody> CreateSpaceBody() const;
        void RegenGRep() override { DrawBody(CreateSpaceBody()); }
        void UpdateRegion(); // finds it anew, where the element stands now, and draws it

        RegenDataId GetIndependentParameterUpdateRdId() const override;
        void MarkIndependentParameterUpdateRdId() override;
        RegenDataId GetReferenceElementIdsRdId() const;
        void MarkSpaceNameRdId();

    private:
        bool HasRoomFor(double loss) const;
        zund::OwnerPtr<zund::IGraphicsBRepBody> GetDrawnBody() const; // null when nothing is drawn
        zund::OwnerPtr<zund::IPolygon> GetPresentRegion() const;
        void FollowElement();
        void DrawBody(zund::OwnerPtr<zund::IBody> body);
        static void AdjustBodyVisibility(zund::IGraphicsBRepBody& body);
    };
} // namespace tavo
