/*
 * Ties an element to its components and passes questions about parents, copying and deletion on to
 * the objects attached to it. Component setters go through Replace or ReplaceStored, with one
 * exception; these announce the change, exchange the component and give the new one its owner.
 * SetOwners sets such back pointers in one go for parts that are already in place. ReportParents
 * and UpdateForWeakParentDeletion share one walk over the external object and the external data.
 */
#include "ZundModel/IElement.h"

#include "ZundModel/Copying.h"
#include "ZundModel/DocumentState.h"
#include "ZundModel/IGenericElement.h"

ZUND_REGISTER_CLASS(zund::IElement)

namespace zund
{
    namespace
    {
        // Chosen over the template below for positions, which name their setter differently and
        // have parts that need the owner too.
        void SetOwner(IElement& element, IElementPosition& position)
        {
            position.SetElement(&element);
            position.SetOwnerOfParts(&element);
        }
        template <class Component>
        void SetOwner(IElement& element, Component& component)
        {
            component.SetOwnerElement(&element);
        }

        template <class Component>
        void Replace(IElement& element, OwnerPtr<Component>& held, OwnerPtr<Component> component)
        {
            // Announced while the old component is still in place. After the swap, component holds
            // the old one; null as the new one merely removes it. Without a document the old one
            // is destroyed on return.
            element.AnnounceChange();
            std::swap(held, component);
            if (held)
            {
                BindObjects(&element, held);
                SetOwner(element, *held);
            }
            // The old one may be at work: components are exchanged while they move their element.
            if (IDocument* const document = element.GetDocument())
                DocumentAccess::GetState(*document).Discard(std::move(component));
        }

        template <class Component>
        void ReplaceStored(IElement& element, std::vector<OwnerPtr<INoElementIdDbObject>>& stored, OwnerPtr<Component> component)
        {
            element.AnnounceChange();
            // At most one component of a kind stays in the shared list, and null just removes it.
            // The erased one is destroyed at once, not passed to Discard as in Replace.
            std::erase_if(stored, [](const auto& held) { return ObjectCast<Component>(held.get()) != nullptr; });
            if (!component)
                return;
            BindObjects(&element, component);
            component->SetOwnerElement(&element);
            stored.push_back(std::move(component));
        }

        // Whether a product object names one of the elements as weak parent.
        class WeakParentQuery final : public IElementParentReporter
        {
        public:
            // Keeps a reference to the set, which has to outlive the query.
            explicit WeakParentQuery(const std::set<ElementId>& ids) : m_Ids(ids) {}
            void ReportWeak(const ElementId& id) override { m_IsFound |= m_Ids.contains(id); }
            void ReportStrong(const ElementId&) override {}
            template <class Object>
            bool IsTrueFor(const Object& object)
            {
                // One query serves several objects, so the hit of the previous one is cleared
                // first.
                m_IsFound = false;
                object.ReportParents(*this);
                return m_IsFound;
            }

        private:
            const std::set<ElementId>& m_Ids;
            bool m_IsFound = false;
        };

        // The element's external object and all its external data; actions may attach further data.
        template <class Action>
        void ForEachProductObject(IExternalObject* object, const IExternalDataComponent* container, Action action)
        {
            if (object)
                action(*object);
            // Size and list are read again each round, because an action that attaches data may
            // move the vector's storage and would invalidate iterators. Data appended meanwhile is
            // visited too.
            for (size_t i = 0; container && i < container->GetAllExternalData().size(); ++i)
                if (IExternalData* const data = container->GetAllExternalData()[i].get())
                    action(*data);
        }
    } // namespace

    IElement::IElement()
    {
        // These parts are members of the element itself, so they can get their back pointer on
        // construction.
        for (ElementPart* const part : std::initializer_list<ElementPart*>{&m_BasicInformation, &m_Status, &m_Parameters, &m_ModelShape, &m_ExternalData,
                                                                           &m_Attributes, &m_GraphicsStyleOverride})
            part->SetElement(this);
    }

    IElement::~IElement() = default;

    void IElement::SetElementPosition(OwnerPtr<IElementPosition> position)
    {
        Replace(*this, m_Position, std::move(position));
    }
    void IElement::SetElementPositionPoints(OwnerPtr<IElementPositionPoints> component)
    {
        Replace(*this, m_PositionPoints, std::move(component));
    }
    void IElement::SetElementTransformationComponent(OwnerPtr<IElementTransformationComponent> component)
    {
        Replace(*this, m_TransformationComponent, std::move(component));
    }
    void IElement::SetElementRegenerationComponent(OwnerPtr<IElementRegenerationComponent> component)
    {
        Replace(*this, m_RegenerationComponent, std::move(component));
    }
    void IElement::SetElementViewSpecificShapeComponent(OwnerPtr<IElementViewSpecificShapeComponent> component)
    {
        Replace(*this, m_ViewSpecificShapeComponent, std::move(component));
    }
    void IElement::SetElementCopyStrategyComponent(OwnerPtr<IElementCopyStrategyComponent> component)
    {
        Replace(*this, m_CopyStrategyComponent, std::move(component));
    }
    void IElement::SetElementCopyPasteComponent(OwnerPtr<IElementCopyPasteComponent> component)
    {
        Replace(*this, m_CopyPasteComponent, std::move(component));
    }
    void IElement::SetElementDeletionComponent(OwnerPtr<IElementDeletionComponent> component)
    {
        Replace(*this, m_DeletionComponent, std::move(component));
    }
    void IElement::SetPositionReportComponent(OwnerPtr<IElementPositionReportComponent> component)
    {
        // Only held: no change is announced and no owner set, and SetOwners leaves it out too.
        m_PositionReportComponent = std::move(component);
    }
    void IElement::SetElementSnapComponent(OwnerPtr<IElementSnapComponent> component)
    {
        ReplaceStored(*this, m_StoredComponents.GetForWrite(), std::move(component));
    }
    void IElement::SetElementOffsetComponent(OwnerPtr<IElementOffsetComponent> component)
    {
        ReplaceStored(*this, m_StoredComponents.GetForWrite(), std::move(component));
    }
    void IElement::SetElementAlignComponent(OwnerPtr<IElementAlignComponent> component)
    {
        ReplaceStored(*this, m_StoredComponents.GetForWrite(), std::move(component));
    }
    void IElement::SetElementTrimComponent(OwnerPtr<IElementTrimComponent> component)
    {
        ReplaceStored(*this, m_StoredComponents.GetForWrite(), std::move(component));
    }
    void IElement::SetElementUiManipulatorComponent(OwnerPtr<IElementUiManipulatorComponent> component)
    {
        ReplaceStored(*this, m_StoredComponents.GetForWrite(), std::move(component));
    }

    bool IElement::IsTransient() const
    {
        return DocUtil::IsTransientElementId(GetElementId());
    }

    void IElement::AnnounceChange()
    {
        // An element outside a document has nobody to tell, so its components can be set
        // beforehand.
        if (m_pDocument)
            m_pDocument->AnnounceChange(*this);
    }

    void IElement::SetOwners()
    {
        BindObjects(this, this);
        m_Parameters.SetOwnerOfComponents(this);
        // Runs over the components in the order given and skips those that are null; the overload
        // of SetOwner follows from the type of each.
        const auto setOwner = [this](const auto&... components) { ((components ? SetOwner(*this, *components) : void()), ...); };
        setOwner(m_Position, m_PositionPoints, m_TransformationComponent, m_RegenerationComponent, m_ViewSpecificShapeComponent, m_CopyStrategyComponent,
                 m_CopyPasteComponent, m_DeletionComponent);
        // The entries are cast to reach SetOwnerElement; one that is no IElementComponent is left
        // alone.
        for (const auto& stored : m_StoredComponents.Get())
            if (auto* const component = dynamic_cast<IElementComponent*>(stored.get()))
                component->SetOwnerElement(this);
        ForEachProductObject(GetAttachedObject(), &m_ExternalData, [this](auto& object) { object.SetOwnerElement(this); });
    }

    void IElement::CollectCalculators(ICalculatorCollection& calculators) const
    {
        // Without a regeneration component the calculators come from ElementUtils. With one, both
        // of its answers must be yes, else nothing is collected; there is no fallback.
        if (!m_RegenerationComponent)
            ElementUtils::GetCalculators(this, &calculators);
        else if (m_RegenerationComponent->CanHaveRegenData() && m_RegenerationComponent->CanHaveCalculators())
            m_RegenerationComponent->GetCalculators(&calculators);
    }

    void IElement::ReportParents(IElementParentReporter& reporter) const
    {
        ElementUtils::ReportParents(this, reporter);
        ForEachProductObject(GetAttachedObject(), &m_ExternalData, [&](const auto& object) { object.ReportParents(reporter); });
    }

    void IElement::UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds)
    {
        if (m_Position)
            m_Position->KeepFrameOfDeletedPlane(deletedIds);
        WeakParentQuery query(deletedIds);
        ForEachProductObject(GetAttachedObject(), &m_ExternalData, [&](auto& object) {
            // An object is told only if it reports one of the deleted ids as weak parent. A rich
            // text whose style is deleted passes this test and then clears its style id.
            if (query.IsTrueFor(object))
                object.UpdateForWeakParentDeletion(deletedIds);
        });
    }

    void IElement::ReportCopy(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        // Ids are passed on without a check whether they are set.
        reporter.ReportToKeep(m_BasicInformation.GetTypeId());
        reporter.ReportToKeep(m_GraphicsStyleOverride.GetOverrideStyleId());
        for (const auto& [key, styleId] : m_GraphicsStyleOverride.GetOverrideStyleIdsByGuid())
            reporter.ReportToKeep(styleId);
        // External data can report further ids for the copy; empty slots are skipped.
        for (const OwnerPtr<IExternalData>& data : m_ExternalData.GetAllExternalData())
            if (data)
                data->Report(context, reporter);
    }
} // namespace zund
