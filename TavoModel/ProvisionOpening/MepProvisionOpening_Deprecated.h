// An opening of old documents: an element of its own, drawn when it is created and whenever it is elsewhere.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/ProvisionOpening/ProvisionOpeningObject.h"
#include "ZundGeometry/Body.h"

namespace tavo
{
    // The accessors come from the base template, while the fields they work on are declared here.
    // Values that the base refuses leave these defaults in place.
    class MepProvisionOpening_Deprecated final : public ProvisionOpeningObject<MepProvisionOpening_Deprecated, IMepProvisionOpening_Deprecated>
    {
        // The base reads and writes the private fields below through a reference to this class, so
        // it has to be a friend.
        friend ProvisionOpeningObject;
        ZUND_PERSISTED(tavo::MepProvisionOpening_Deprecated, zund::NdbObjectSchematic, "A63A420C - D1EC - 416F - A193 - 9A28F6A2B9AC",
                       IMepProvisionOpening_Deprecated)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::ElementId>, MepCurveIds)
        ZUND_PROPERTY(zund::NdbVector<zund::ElementId>, StructureIds)
        ZUND_PROPERTY(SectionType, SectionType, SectionType::Round)
        ZUND_PROPERTY(zund::Vector3d, Direction, 1, 0, 0)
        ZUND_PROPERTY(zund::Vector3d, UpDirection, 0, 0, 1)
        ZUND_PROPERTY(double, Length, 100)
        ZUND_PROPERTY(double, AdditionalLength, 40) // of the body, half of it beyond each end
        ZUND_PROPERTY(double, Diameter, 100)
        ZUND_PROPERTY(double, Width, 100)
        ZUND_PROPERTY(double, Height, 100)
        ZUND_PROPERTY(double, Thickness, 2) // of a casing's wall

    public:
        // The element owns the opening that is returned, so the caller must not delete it.
        // Directions that aren't perpendicular are one cause of failure.
        static MepProvisionOpening_Deprecated* Create(const MepProvisionOpeningInput& input); // null, and nothing left in the document, when it fails

        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }
        // Rebuilds the body from the current fields and puts it on the owner element, which must
        // be set. It warns and keeps the former shape when no body can be made.
        void RegenGRep();

    private:
        // Both builders expect unit axes across the direction, with the origin in the middle of
        // the section where the nominal length begins.
        zund::OwnerPtr<zund::IBody> CreateVoid(const zund::Coordinate3d& section) const;
        zund::OwnerPtr<zund::IBody> CreateCasing(const zund::Coordinate3d& section) const;
    };

    // Create attaches one to each opening element, so that the element can be redrawn after its
    // creation.
    class ProvisionOpeningRegeneration final : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
        ZUND_PERSISTED(tavo::ProvisionOpeningRegeneration, zund::NdbObjectSchematic, "3D0B7E52 - 96C1 - 4F8A - B2E7 - 51A8C4D96F03",
                       zund::IElementRegenerationComponent)
        TAVO_UNSTORED_OWNER

    public:
        bool CanHaveRegenData() const override { return true; }
        bool CanHaveCalculators() const override { return true; }
        // The owner must be set before this is called, as the output id and the document are taken
        // from it.
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
    };
} // namespace tavo
