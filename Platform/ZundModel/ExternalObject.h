// The product's own objects on elements: the one that a generic element carries, and data under keys on any element.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundModel/ElementPart.h"

namespace zund
{
    class ICalculatorCollection;
    class ICopyContext;
    class ICopyStrategyReporter;
    class IParameter;
    class Matrix4d;

    // An object names the elements that it depends on.
    class IElementParentReporter
    {
    public:
        virtual ~IElementParentReporter() = default;
        virtual void ReportWeak(const ElementId& id) = 0;   // the reporting element survives the deletion, and is told of it
        virtual void ReportStrong(const ElementId& id) = 0; // the reporting element is deleted together with that one
    };

    class IExternalObject : public IDbObject
    {
        ZUND_OBJECT(zund::IExternalObject, IDbObject)
        virtual bool SetOwnerElement(IElement* element) = 0;
        virtual IElement* GetOwnerElement() = 0;
        virtual const IElement* GetOwnerElement() const = 0;
        virtual void UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds) = 0;
        virtual void ReportParents(IElementParentReporter& reporter) const = 0;
        virtual bool LastHostQuery() const = 0;
    };

    class IExternalData : public IDbObject
    {
        ZUND_OBJECT(zund::IExternalData, IDbObject)
        virtual bool SetOwnerElement(IElement* element) = 0;
        virtual IElement* GetOwnerElement() = 0;
        virtual const IElement* GetOwnerElement() const = 0;
        virtual void UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds) = 0;
        virtual void ReportParents(IElementParentReporter& reporter) const = 0;
        virtual void GetCalculators(ICalculatorCollection* calculators) const = 0;
        virtual void ReportParameterDefinitions(std::vector<int>* definitionIds) const = 0;
        virtual OwnerPtr<IParameter> GetNativeParameter(int definitionId) const = 0;
        virtual bool SetNativeParameter(const IParameter* parameter, std::wstring* error) = 0;
        virtual bool IsParameterModifiable(int definitionId) const = 0;
        virtual void Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const = 0;
        virtual void UpdateAfterCopy(const ICopyContext& context) = 0;
        virtual void UpdateForWeakParentCopied(const IDocument* document, const IElement* parent, const IElement* copiedParent) const = 0;
        virtual bool ShouldBeCopiedTogether(const ICopyContext& context) const = 0;
        virtual bool IsStrongParentsNeedCopied() const = 0;
        virtual bool CanBeCopied(std::wstring* reason) const = 0;
        virtual bool Transform(const Matrix4d& matrix) = 0;
    };

    class IExternalDataComponent : public ElementPart
    {
        ZUND_PERSISTED(zund::IExternalDataComponent, zund::NdbObjectSchematic, "5EDA3103-A23B-435D-B793-76CDAD6DB039")
        ZUND_PROPERTY(zund::NdbVector<std::wstring>, Keys)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<zund::IExternalData>>, Data)

    public:
        void SetExternalData(const std::wstring& key, OwnerPtr<IExternalData> data); // replaces what the key held; a null one stays as an entry
        IExternalData* GetExternalData(const std::wstring& key);
        const IExternalData* GetExternalData(const std::wstring& key) const;
        void RemoveExternalData(const std::wstring& key);
        const std::vector<OwnerPtr<IExternalData>>& GetAllExternalData() const { return m_Data; } // in order of attaching
    };
} // namespace zund
