// The level on which a fitting, a device or any other element with one point stands, and its height above it.
#pragma once

#include "TavoModel/ElementPosition/AssociatedPlane.h"

namespace tavo
{
    // Ties an element to one plane by id and answers for its height above it. The owner pointer,
    // the plane id and two parameter Uids are kept here, while the height is fetched through the
    // owner on each call and so can't go stale. The private overrides hand the Uids and the height
    // getter to the shared AssociatedPlane base.
    class MepPositionSingleAssociatedPlane final : public zund::NdbObjectSchematic, public AssociatedPlane<IMepPositionSingleAssociatedPlane>
    {
        ZUND_PERSISTED(tavo::MepPositionSingleAssociatedPlane, zund::NdbObjectSchematic, "5DDE75D9 - D2F2 - 44DA - AB3F - 1BCD0D243252",
                       IMepPositionSingleAssociatedPlane)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, AssociatedPlaneId)
        ZUND_PROPERTY(zund::UniIdentity, AssociatedPlaneParameterUid)
        ZUND_PROPERTY(zund::UniIdentity, AssociatedPlaneOffsetParameterUid)

    public:
        static zund::OwnerPtr<IMepPositionSingleAssociatedPlane> Create(zund::IElement* owner, const ElementId& planeId);
        // Leaves the owner null, and GetOffset and SetOffset refuse until SetOwnerElement has been
        // called.
        MepPositionSingleAssociatedPlane() = default;
        MepPositionSingleAssociatedPlane(zund::IElement* owner, const ElementId& planeId);

        zund::OwnerPtr<zund::IPositionAssociatedPlane> Clone() const override { return std::make_unique<MepPositionSingleAssociatedPlane>(*this); }
        // The plane id and the parameter Uids stay, so a clone given to another element keeps its
        // plane.
        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        zund::Coordinate3d GetBasePlaneCoordinate3d() const override;
        // With a single height the base plane offset and the offset are the same value, so both
        // pairs of calls share one path.
        double GetBasePlaneOffset() const override { return GetOffset(); }
        bool SetBasePlaneOffset(double offset) override { return SetOffset(offset); }
        ElementId GetAssociatedPlaneId() const override { return m_AssociatedPlaneId; }
        bool SetAssociatedPlaneId(const ElementId& id) override; // the element moves with its new plane
        double GetOffset() const override;
        bool SetOffset(double offset) override;

    private:
        const zund::UniIdentity& GetPlaneUid() const override { return m_AssociatedPlaneParameterUid; }
        // One entry, which pairs the offset parameter with the function that reads its value.
        std::vector<Height> GetHeights() const override { return {{m_AssociatedPlaneOffsetParameterUid, &IMepPositionSingleAssociatedPlane::GetOffset}}; }
    };
} // namespace tavo
