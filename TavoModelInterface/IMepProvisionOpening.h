// Provision openings: the holes and sleeves that curves need through walls and slabs. New ones are instances of families; those of
// old documents are elements of their own. Both say and take the same.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundMath/Vector.h"

namespace tavo
{
    template <class Base>
    class ProvisionOpeningInterface : public Base
    {
    public:
        // Over the element's point position. False without one.
        virtual zund::Vector3d GetPositionPoint() const; // in the world
        virtual bool SetPositionPoint(const zund::Vector3d& point);
        virtual zund::ElementId GetAssociatedPlaneId() const;
        virtual bool SetAssociatedPlaneId(const zund::ElementId& id); // the opening moves with its new plane
        virtual double GetBottomOffset() const;
        virtual bool SetBottomOffset(double offset);

        // Elements that are deleted stay named.
        virtual const std::vector<zund::ElementId>& GetMepCurveIds() const = 0;
        virtual bool SetMepCurveIds(const std::vector<zund::ElementId>& ids) = 0;
        virtual const std::vector<zund::ElementId>& GetStructureIds() const = 0;
        virtual bool SetStructureIds(const std::vector<zund::ElementId>& ids) = 0;

        virtual SectionType GetSectionType() const = 0;
        virtual bool SetSectionType(int32_t type) = 0;                  // round or rectangular
        virtual const zund::Vector3d& GetDirection() const = 0;         // of the length, a unit vector
        virtual bool SetDirection(const zund::Vector3d& direction) = 0; // of any length but 0
        virtual const zund::Vector3d& GetUpDirection() const = 0;       // of the section's height, likewise
        virtual bool SetUpDirection(const zund::Vector3d& direction) = 0;
        virtual double GetLength() const = 0;
        virtual bool SetLength(double length) = 0; // sizes are greater than 0
        virtual double GetDiameter() const = 0;
        virtual bool SetDiameter(double diameter) = 0;
        virtual double GetWidth() const = 0;
        virtual bool SetWidth(double width) = 0;
        virtual double GetHeight() const = 0;
        virtual bool SetHeight(double height) = 0;

        virtual RegenDataId GetSectionSizeRdId() const = 0;
        virtual void MarkSectionSizeRdId() = 0;
        virtual RegenDataId GetPositionRdId() const = 0;
        virtual RegenDataId GetReferencePlaneRdId() const = 0;
    };
    extern template class ProvisionOpeningInterface<IMepInstance>;
    extern template class ProvisionOpeningInterface<IMepGenericElement>;

    class IMepProvisionOpeningNew : public ProvisionOpeningInterface<IMepInstance>
    {
    public:
        ZUND_OBJECT(tavo::IMepProvisionOpeningNew, IMepInstance)
        static const zund::UniIdentity& GetImplementationUid()
        {
            static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IMepProvisionOpeningNew")};
            return uid;
        }
        static IMepProvisionOpeningNew* Create(const MepInstanceInput& input) { return TavoIModelFactory::GetOrNone().CreateMepProvisionOpeningNew(input); }
    };

    class IMepProvisionOpeningTypeNew : public IMepInstanceType
    {
    public:
        ZUND_OBJECT(tavo::IMepProvisionOpeningTypeNew, IMepInstanceType)
        static IMepProvisionOpeningTypeNew* Create(zund::IInstanceType* type) { return TavoIModelFactory::GetOrNone().CreateMepProvisionOpeningTypeNew(type); }
    };

    class IMepProvisionOpening_Deprecated : public ProvisionOpeningInterface<IMepGenericElement>
    {
    public:
        ZUND_OBJECT(tavo::IMepProvisionOpening_Deprecated, IMepGenericElement)
        static IMepProvisionOpening_Deprecated* Create(const MepProvisionOpeningInput& input)
        {
            return TavoIModelFactory::GetOrNone().CreateMepProvisionOpening_Deprecated(input);
        }
    };
} // namespace tavo
