// Elements: all that a document holds. An element's parts and components are persisted fields of it, so that it is
// saved, loaded, copied and undone as a whole.
#pragma once

#include "ZundModel/ElementComponents.h"
#include "ZundModel/ElementParts.h"
#include "ZundModel/ExternalObject.h"
#include "ZundModel/IElementModelShape.h"
#include "ZundModel/IElementParameters.h"
#include "ZundModel/IElementPosition.h"

namespace zund
{
    class IDocument;

    // What a double click on an element starts. Nothing here runs commands.
    class ICommand
    {
    public:
        virtual ~ICommand() = default;
    };
    class ICommandBehavior : public IObject
    {
        ZUND_OBJECT(zund::ICommandBehavior, IObject)
        static int32_t GetDoubleClickCommandType() { return 1; }
        virtual void SetCommand(int32_t, OwnerPtr<ICommand>) {}
    };

    // Ordinary elements are stored; transient ones (drag previews, gizmos, styles of one drawing) are neither stored nor undone.
    enum ElementCreationOptions : int32_t
    {
        OrdinaryElement = 0,
        TransientElement = 1
    };

    class IElement : public NdbObjectSchematic, public IObject
    {
        ZUND_PERSISTED(zund::IElement, zund::NdbObjectSchematic, "9D14253E-2875-4898-9C3D-9D2C8567ECF7", zund::IObject)
        ZUND_PROPERTY(ElementId, ElementId)
        ZUND_PROPERTY(zund::UniIdentity, UniqueIdentity) // of a document-unique element
        ZUND_PROPERTY(zund::IElementBasicInformation, BasicInformation)
        ZUND_PROPERTY(zund::IElementStatus, Status)
        ZUND_PROPERTY(zund::IElementParameters, Parameters)
        ZUND_PROPERTY(zund::IElementModelShape, ModelShape)
        ZUND_PROPERTY(zund::IExternalDataComponent, ExternalData)
        ZUND_PROPERTY(zund::IElementAttributes, Attributes)
        ZUND_PROPERTY(zund::IGraphicsStyleOverride, GraphicsStyleOverride)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementPosition>, Position)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementPositionPoints>, PositionPoints)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementTransformationComponent>, TransformationComponent)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementRegenerationComponent>, RegenerationComponent)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementViewSpecificShapeComponent>, ViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementCopyStrategyComponent>, CopyStrategyComponent)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementCopyPasteComponent>, CopyPasteComponent)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementDeletionComponent>, DeletionComponent)
        ZUND_PROPERTY(zund::NdbRare<zund::NdbVector<zund::OwnerPtr<zund::INoElementIdDbObject>>>, StoredComponents) // kinds that only stored documents bring, kept unchanged

    public:
        IElement();
        ~IElement() override;
        IElement(const IElement&) = delete;
        IElement& operator=(const IElement&) = delete;

        virtual zund::ElementId GetElementId() const { return m_ElementId; }
        virtual IDocument* GetDocument() const { return m_pDocument; }
        virtual IElementBasicInformation* GetBasicInformation() const { return const_cast<IElementBasicInformation*>(&m_BasicInformation); }
        virtual IElementStatus* GetElementStatus() const { return const_cast<IElementStatus*>(&m_Status); }
        virtual IElementParameters* GetElementParameters() const { return const_cast<IElementParameters*>(&m_Parameters); }
        virtual IElementModelShape* GetElementModelShape() const { return const_cast<IElementModelShape*>(&m_ModelShape); }
        virtual IExternalDataComponent* GetExternalDataComponent() const { return const_cast<IExternalDataComponent*>(&m_ExternalData); }
        virtual IElementAttributes* GetAttributes() const { return const_cast<IElementAttributes*>(&m_Attributes); }
        virtual IGraphicsStyleOverride* GetGraphicsStyleOverride() const { return const_cast<IGraphicsStyleOverride*>(&m_GraphicsStyleOverride); }
        virtual ICommandBehavior* GetCommandBehavior() const { return nullptr; }
        virtual IElementPosition* GetElementPosition() const { return m_Position.get(); }
        virtual IElementPositionReportComponent* GetPositionReportComponent() const { return m_PositionReportComponent.get(); }
        virtual IElementPositionPoints* GetElementPositionPoints() const { return m_PositionPoints.get(); }
        virtual IElementTransformationComponent* GetTransformationComponent() const { return m_TransformationComponent.get(); }
        virtual IElementViewSpecificShapeComponent* GetElementViewSpecificShapeComponent() const { return m_ViewSpecificShapeComponent.get(); }
        IElementRegenerationComponent* GetElementRegenerationComponent() const { return m_RegenerationComponent.get(); }
        IElementCopyStrategyComponent* GetElementCopyStrategyComponent() const { return m_CopyStrategyComponent.get(); }
        IElementCopyPasteComponent* GetElementCopyPasteComponent() const { return m_CopyPasteComponent.get(); }
        IElementDeletionComponent* GetElementDeletionComponent() const { return m_DeletionComponent.get(); }

        // Each takes the component over, destroys the one that it replaces, and makes this element its owner.
        void SetElementPosition(OwnerPtr<IElementPosition> position);
        void SetElementPositionPoints(OwnerPtr<IElementPositionPoints> component);
        void SetElementTransformationComponent(OwnerPtr<IElementTransformationComponent> component);
        void SetElementRegenerationComponent(OwnerPtr<IElementRegenerationComponent> component);
        void SetElementViewSpecificShapeComponent(OwnerPtr<IElementViewSpecificShapeComponent> component);
        void SetElementCopyStrategyComponent(OwnerPtr<IElementCopyStrategyComponent> component);
        void SetElementCopyPasteComponent(OwnerPtr<IElementCopyPasteComponent> component);
        void SetElementDeletionComponent(OwnerPtr<IElementDeletionComponent> component);
        void SetPositionReportComponent(OwnerPtr<IElementPositionReportComponent> component); // not stored: attached again by whatever gives it
        void SetElementSnapComponent(OwnerPtr<IElementSnapComponent> component);
        void SetElementOffsetComponent(OwnerPtr<IElementOffsetComponent> component);
        void SetElementAlignComponent(OwnerPtr<IElementAlignComponent> component);
        void SetElementTrimComponent(OwnerPtr<IElementTrimComponent> component);
        void SetElementUiManipulatorComponent(OwnerPtr<IElementUiManipulatorComponent> component);

        NdbObject* GetTopOwnerObject() const override { return const_cast<IElement*>(this); }
        bool IsTransient() const;
        const UniIdentity& GetUniqueIdentity() const { return m_UniqueIdentity; }

        // For the platform. What kinds of elements add to the parts above:
        void SetOwners();            // on all that it holds, once it has its document: after loading, by several threads at once, copying and undo
        virtual void OnAttached() {} // it is in its document, its owners are set
        void Attach() { SetOwners(), OnAttached(); }
        virtual void OnClosing() {} // with its document: it lets go of what it shares with others, since several threads destroy the elements
        virtual void CollectCalculators(ICalculatorCollection& calculators) const; // the component's or the external data's, and the platform's own steps
        virtual void ReportParents(IElementParentReporter& reporter) const;        // of the element and of all product objects on it
        virtual void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds);
        virtual void ReportCopy(const ICopyContext& context, ICopyStrategyReporter& reporter) const;
        void AnnounceChange(); // keeps the state for undo; the element counts as changed in this transaction

    protected:
        // The product objects on the element, for SetOwners and the parent reports.
        virtual IExternalObject* GetAttachedObject() const { return nullptr; }

    private:
        friend class DocumentAccess;
        IDocument* m_pDocument = nullptr;
        OwnerPtr<IElementPositionReportComponent> m_PositionReportComponent;
    };
}
