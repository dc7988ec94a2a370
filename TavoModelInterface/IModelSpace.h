// Design regions of a storey: an outline in the plan with a bottom and a height, and what a sprinkler designer notes on them.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"

namespace zund
{
    class IBody;
}

namespace tavo
{
    class IModelSpace : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IModelSpace, IMepGenericElement)
        static const zund::UniIdentity& GetImplementationUid();
        static IModelSpace* Create(const ModelSpaceInput& input);

        virtual bool MarkBodyRdId() = 0;
        virtual RegenDataId GetBodyRdId() const = 0;
        virtual std::wstring GetMaxHeight() const = 0;
        virtual std::wstring GetRisklevel() const = 0;
        virtual int32_t GetIsCeiling() const = 0;
        virtual std::wstring GetStrName() const = 0;
        virtual double GetArea() const = 0; // in square metres, as the standard area
        virtual double GetK() const = 0;
        virtual double GetSprayPress() const = 0;
        virtual void SetMaxHeight(const std::wstring& text) = 0;
        virtual void SetStandardArea(double area) = 0; // the one that is wanted
        virtual void SetIsCeiling(int32_t value) = 0;
        virtual void SetRisklevel(const std::wstring& text) = 0;
        virtual const zund::IBody* GetBody() const = 0;
        virtual double GetSprayingIntensity() const = 0;
        virtual void SetK(double value) = 0;
        virtual void SetStrName(const std::wstring& name) = 0;
        virtual void SetBuildingType(const std::wstring& text) = 0;
        virtual void SetSprayingIntensity(double value) = 0;
        virtual void SetSprayPress(double value) = 0;
        virtual void SetLevelId(zund::ElementId id) = 0;
        virtual zund::ElementId GetOwnerElementId() const = 0;
    };
} // namespace tavo
