// Rooms of the building: what they are called, how high they are, what bounds them and what they measure.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"
#include "ZundGeometry/Body.h"

namespace zund
{
    class IPositionTwoAssociatedPlanes;
}

namespace tavo
{
    class IMepSpaceFunction;

    // What a space asks for its geometry. The space owns it.
    class ISpaceBodyCustomizer : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::ISpaceBodyCustomizer, zund::IDbObject)
        virtual bool SetOwnerElement(zund::IElement* element) = 0;
        virtual const zund::IElement* GetOwnerElement() const = 0;
        virtual zund::IElement* GetOwnerElement() = 0;
        virtual void ReportInputDataIds(std::vector<RegenDataId>& ids) const = 0; // appends those of what bounds the space
        virtual zund::OwnerPtr<zund::IBody> CreateSpaceBody() const = 0;          // null when there is nothing to draw
        virtual zund::OwnerPtr<zund::IPolygon> ComputeSpaceRegion() const = 0;    // in plan; null when the references don't enclose the space
        virtual zund::OwnerPtr<zund::IBody> CreateBodyOfRegion(const zund::IPolygon* region) const = 0; // without one that of the stored outline
    };

    class ISpace : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::ISpace, IMepGenericElement)
        static const zund::UniIdentity& GetImplementationUid();
        static ISpace* Create(const SpaceInput& input);

        virtual zund::ElementId GetOwnerElementId() const = 0;
        virtual const std::vector<zund::ElementId>& GetReferenceElementIds() const = 0; // what bounds it: walls, columns, separators
        virtual void SetReferenceElementIds(const std::vector<zund::ElementId>& ids) = 0;
        virtual zund::Vector3d GetPosition() const = 0; // a point within it
        virtual SpaceStatus GetStatus() const = 0;
        virtual double GetOffset() const = 0;    // above the lower level
        virtual double GetTopOffset() const = 0; // above the upper level
        virtual double GetHeight() const = 0;

        // 0 before the first regeneration.
        virtual double GetArea() const = 0;
        virtual double GetPerimeter() const = 0; // with that of the holes
        virtual double GetVolume() const = 0;

        virtual std::wstring GetSpaceName() const = 0;
        virtual int32_t GetSpaceNumber() const = 0;
        virtual void SetSpaceNumber(int32_t number) = 0;
        virtual std::wstring GetSpaceNotes() const = 0;
        virtual void SetSpaceNotes(const std::wstring& notes) = 0;
        virtual SpaceFuctionType GetSpaceFunction() const = 0;
        virtual zund::ElementId GetBuildingStoreyId() const = 0;
        virtual void SetBuildingStoreyId(const zund::ElementId& id) = 0;
        virtual zund::Vector3d GetCenter() const = 0;
        virtual const zund::IPolyCurve* GetSpaceProfile() const = 0; // the last outline that was found or given; null when none
        virtual void SetSpaceProfile(zund::OwnerPtr<zund::IPolyCurve> profile) = 0;
        virtual ISpaceBodyCustomizer* GetSpaceBodyCustomizer() const = 0;
        virtual bool SetSpaceBodyCustomizer(zund::OwnerPtr<ISpaceBodyCustomizer> customizer) = 0;
        virtual RegenDataId GetIndependentParameterUpdateRdId() const = 0;
        virtual void MarkIndependentParameterUpdateRdId() = 0;

        // The document's space function with these two names; null when it has none.
        virtual std::wstring GetSpaceFunctionName() const = 0;
        virtual void SetSpaceFunctionName(const std::wstring& name) = 0;
        virtual std::wstring GetSpaceFunctionTypeName() const = 0;
        virtual void SetSpaceFunctionTypeName(const std::wstring& name) = 0;
        virtual IMepSpaceFunction* GetMepSpaceFunction() const = 0;

        virtual const zund::IPositionTwoAssociatedPlanes* GetPositionTwoAssociatedPlanes() const = 0;
        virtual void RegenGRep() = 0;
        virtual void SetPosition(const zund::Vector3d& position) = 0;
        virtual bool SetTopOffset(double offset) = 0;
        virtual bool SetOffset(double offset) = 0;
        virtual bool SetHeight(double height) = 0; // moves the top
    };
} // namespace tavo
