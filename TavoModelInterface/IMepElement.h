// What all product objects say about the element that carries them, and the ways in which one can hang on an element:
// as the object of an element of its own, as data on a type, as data on an instance of a family.
#pragma once

#include "TavoModelInterface/IConnector.h"
#include "ZundModel/Family.h"

namespace tavo
{
    class IMepObject
    {
    public:
        ZUND_CLASS_TYPE(tavo::IMepObject)
        virtual void* QueryObject(const char* classType) const;
        virtual ~IMepObject() = default;
    };

    class IMepElement : public IMepObject
    {
    public:
        ZUND_OBJECT(tavo::IMepElement, IMepObject)
        virtual zund::IElement* GetElement() { return nullptr; } // for changing it
        virtual const zund::IElement* GetElement() const { return nullptr; }
        virtual bool SetName(const std::wstring& name);
        virtual std::wstring GetName() const;
        virtual bool IsTransient() const;

        zund::ElementId GetElementId() const;
        zund::IDocument* GetDocument() const;
        zund::UniIdentity GetCategoryUid() const;
        zund::IGraphicsElementShape* GetGraphicsElementShape() const; // null before the first regeneration
        void Regenerate();
    };

    // Objects that are an element of their own: curves, insulations, systems, settings, managers.
    class IMepGenericElement : public IMepElement, public zund::IExternalObject
    {
    public:
        ZUND_OBJECT(tavo::IMepGenericElement, IMepElement, zund::IExternalObject)
        zund::IElement* GetElement() override { return GetOwnerElement(); }
        const zund::IElement* GetElement() const override { return GetOwnerElement(); }
        virtual zund::ElementId GetTypeId() const;
        virtual bool SetTypeId(zund::ElementId id);
    };

    // Data that brings its element no parameters and no calculators, and is copied with it. What a kind has, it overrides.
    class MepExternalData : public zund::IExternalData
    {
    public:
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        void GetCalculators(zund::ICalculatorCollection*) const override {}
        void ReportParameterDefinitions(std::vector<int>*) const override {}
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter*, std::wstring*) override { return false; }
        bool IsParameterModifiable(int) const override { return true; }
        void Report(const zund::ICopyContext&, zund::ICopyStrategyReporter&) const override {}
        void UpdateAfterCopy(const zund::ICopyContext&) override {}
        void UpdateForWeakParentCopied(const zund::IDocument*, const zund::IElement*, const zund::IElement*) const override {}
        bool ShouldBeCopiedTogether(const zund::ICopyContext&) const override { return true; }
        bool IsStrongParentsNeedCopied() const override { return true; }
        bool CanBeCopied(std::wstring*) const override { return true; }
        bool Transform(const zund::Matrix4d&) override { return true; }
    };

    // Data on a type element.
    class IMepType : public MepExternalData, public IMepElement
    {
    public:
        ZUND_OBJECT(tavo::IMepType, zund::IExternalData, IMepElement)
        zund::IElement* GetElement() override { return GetOwnerElement(); }
        const zund::IElement* GetElement() const override { return GetOwnerElement(); }
    };

    class IMepGenericElementType : public IMepType
    {
    public:
        ZUND_OBJECT(tavo::IMepGenericElementType, IMepType)
        virtual zund::IGenericType* GetGenericType() { return zund::ObjectCast<zund::IGenericType>(GetElement()); }
        virtual const zund::IGenericType* GetGenericType() const { return zund::ObjectCast<zund::IGenericType>(GetElement()); }
    };

    // Its presence marks the type of the product's fittings, devices, openings and hangers.
    class IMepInstanceType : public IMepType
    {
    public:
        ZUND_OBJECT(tavo::IMepInstanceType, IMepType)
        virtual zund::IInstanceType* GetInstanceType() { return zund::ObjectCast<zund::IInstanceType>(GetElement()); }
        virtual const zund::IInstanceType* GetInstanceType() const { return zund::ObjectCast<zund::IInstanceType>(GetElement()); }
    };

    // Data on an instance of a family: fittings, devices, openings, support hangers.
    class IMepInstance : public MepExternalData, public IMepElement
    {
    public:
        ZUND_OBJECT(tavo::IMepInstance, zund::IExternalData, IMepElement)
        zund::IElement* GetElement() override { return GetOwnerElement(); }
        const zund::IElement* GetElement() const override { return GetOwnerElement(); }
        virtual IConnectorManager* GetConnectorManager() = 0; // for changing it; null for one without connectors
        virtual const IConnectorManager* GetConnectorManager() const = 0;
        virtual zund::ElementId GetMepSystemId() const = 0;

        zund::IInstance* GetInstance() const;
        IMepInstanceType* GetMepInstanceType() const;
    };
} // namespace tavo
