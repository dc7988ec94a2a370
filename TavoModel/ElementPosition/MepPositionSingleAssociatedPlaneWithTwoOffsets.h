// The level on which a curve or a chain of curves lies, with the heights of its start and end above it. The user sets one
// height, that of the start; the end keeps its rise.
#pragma once

#include "TavoModel/ElementPosition/AssociatedPlane.h"

namespace tavo
{
    // None of the heights is a field here. The class keeps the owner, the plane's id and the Uids
    // of four parameters, while the start and end offsets are asked for through their getters. A
    // maintainer who adds a parameter with a height has to enter it in GetHeights as well.
    class MepPositionSingleAssociatedPlaneWithTwoOffsets final : public zund::NdbObjectSchematic,
                                                                 public AssociatedPlane<IMepPositionSingleAssociatedPlaneWithTwoOffsets>
    {
        using Interface = IMepPositionSingleAssociatedPlaneWithTwoOffsets;
        ZUND_PERSISTED(tavo::MepPositionSingleAssociatedPlaneWithTwoOffsets, zund::NdbObjectSchematic, "4771CED2 - 6D2F - 4841 - AEBF - BC4EDA39D6D5",
                       IMepPositionSingleAssociatedPlaneWithTwoOffsets)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, AssociatedPlaneId)
        ZUND_PROPERTY(zund::UniIdentity, AssociatedPlaneParameterUid)
        ZUND_PROPERTY(zund::UniIdentity, StartOffsetParameterUid)
        ZUND_PROPERTY(zund::UniIdentity, EndOffsetParameterUid)
        ZUND_PROPERTY(zund::UniIdentity, AssociatedPlaneOffsetParameterUid)

    public:
        static zund::OwnerPtr<IMepPositionSingleAssociatedPlaneWithTwoOffsets> Create(zund::IElement* owner, const ElementId& planeId);
        // Leaves the owner null, so SetOwnerElement has to follow before anything that needs the
        // element.
        MepPositionSingleAssociatedPlaneWithTwoOffsets() = default;
        MepPositionSingleAssociatedPlaneWithTwoOffsets(zund::IElement* owner, const ElementId& planeId);

        zund::OwnerPtr<zund::IPositionAssociatedPlane> Clone() const override
        {
            // The copy takes over the plane id and the parameter Uids, and the owner pointer too.
            // It points to the same element as the original until SetOwnerElement gives it another
            // one.
            return std::make_unique<MepPositionSingleAssociatedPlaneWithTwoOffsets>(*this);
        }
        // The comma assigns first and then answers true, so null is accepted as well and detaches
        // the position. The pointer is a plain one: the position doesn't own its element.
        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        // For a sloping curve this is the height of one end, not a mean: with the start at 2700
        // and the end at 2750 it answers 2700.
        double GetBasePlaneOffset() const override { return GetStartOffset(); }
        bool SetBasePlaneOffset(double offset) override;
        ElementId GetAssociatedPlaneId() const override { return m_AssociatedPlaneId; }
        bool SetAssociatedPlaneId(const ElementId& id) override; // the element moves with its new plane

        zund::Coordinate3d GetAssociatedPlaneCoordinate3d() const override { return GetBasePlaneCoordinate3d(); }
        zund::UniIdentity GetAssociatedPlaneParameterUid() const override { return m_AssociatedPlaneParameterUid; }
        bool SetAssociatedPlaneParameterUid(const zund::UniIdentity& uid) override;
        zund::UniIdentity GetStartOffsetParameterUid() const override { return m_StartOffsetParameterUid; }
        bool SetStartOffsetParameterUid(const zund::UniIdentity& uid) override;
        zund::UniIdentity GetEndOffsetParameterUid() const override { return m_EndOffsetParameterUid; }
        bool SetEndOffsetParameterUid(const zund::UniIdentity& uid) override;
        double GetStartOffset() const override; // of a chain, the height of its lowest point
        double GetEndOffset() const override;   // and of its highest
        zund::UniIdentity GetAssociatedPlaneOffsetParameterUid() const override { return m_AssociatedPlaneOffsetParameterUid; }
        bool SetAssociatedPlaneOffsetParameterUid(const zund::UniIdentity& uid) override;
        bool IsStartOffsetEqualToEndOffset() const override;
        bool IsStayPerpendicular() const override; // a riser

    private:
        // Hands out a reference to the member, which holds no longer than this object. The public
        // getter answers a copy.
        const zund::UniIdentity& GetPlaneUid() const override { return m_AssociatedPlaneParameterUid; }
        std::vector<Height> GetHeights() const override
        {
            // Pairs each height parameter with the getter that supplies its value. The first two
            // give the same number, since GetBasePlaneOffset answers GetStartOffset. The pointers
            // name functions of the interface, and as these are virtual, the call still ends in
            // the overrides of this class.
            return {{m_AssociatedPlaneOffsetParameterUid, &Interface::GetBasePlaneOffset},
                    {m_StartOffsetParameterUid, &Interface::GetStartOffset},
                    {m_EndOffsetParameterUid, &Interface::GetEndOffset}};
        }
    };
} // namespace tavo
