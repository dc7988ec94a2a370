/*
 * Creates the transient elements that stand for grips and ties each one to its master element and
 * to the behaviour that it owns. Regeneration meets a handle in two ways: through the data ids of
 * its position, master and index, and through the calculators and parents that the behaviour adds
 * to those of the base class. Setting a position marks the position id, so that whatever depends
 * on it can be computed again.
 */
#include "ZundModel/IElementShapeHandle.h"

#include "ZundModel/Categories.h"

ZUND_REGISTER_CLASS(zund::IElementShapeHandle)

namespace zund
{
    IElementShapeHandle* IElementShapeHandle::Create(IDocument* document, const zund::ElementId& masterId, int index,
                                                     OwnerPtr<IElementShapeHandleBehavior> behavior)
    {
        if (!document)
            return nullptr;
        auto created = std::make_unique<IElementShapeHandle>();
        created->m_MasterElementId = masterId;
        created->m_IndexInMasterElement = index;
        // The document owns the element from here on, and handle only points to it.
        auto* const handle = ObjectCast<IElementShapeHandle>(document->AddElement(std::move(created), TransientElement));
        handle->GetBasicInformation()->SetCategoryUid(BuiltInCategoryUniIdentities::BICU_AUXILIARY_ELEMENT);
        handle->AnnounceChange(); // its calculators come with the behaviour
        handle->m_Behavior = std::move(behavior);
        // A handle without behaviour is valid; it then adds no calculators and reports no parents
        // beyond the base class and its master.
        if (handle->m_Behavior)
        {
            BindObjects(handle, handle->m_Behavior);
            handle->m_Behavior->SetElementShapeHandleId(handle->GetElementId());
        }
        return handle;
    }

    void IElementShapeHandle::SetPosition(const Vector3d& position)
    {
        // There is no comparison with the old position, so setting the same point again also marks
        // the id.
        AnnounceChange();
        m_Position = position;
        GetDocument()->GetRegenerator()->MarkRegenDataId(GetPositionRdId());
    }

    RegenDataId IElementShapeHandle::GetPositionRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Position", L"IElementShapeHandle");
        return {GetElementId(), kind, -1};
    }
    RegenDataId IElementShapeHandle::GetMasterRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Master", L"IElementShapeHandle");
        return {GetElementId(), kind, -1};
    }
    RegenDataId IElementShapeHandle::GetIndexRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Index", L"IElementShapeHandle");
        return {GetElementId(), kind, -1};
    }

    void IElementShapeHandle::CollectCalculators(ICalculatorCollection& calculators) const
    {
        IElement::CollectCalculators(calculators);
        if (m_Behavior)
            m_Behavior->GetCalculators(&calculators);
    }

    void IElementShapeHandle::ReportParents(IElementParentReporter& reporter) const
    {
        IElement::ReportParents(reporter);
        // A handle that was given no valid master reports none.
        if (m_MasterElementId.IsValid())
            reporter.ReportStrong(m_MasterElementId);
        if (m_Behavior)
            m_Behavior->ReportParents(reporter);
    }
} // namespace zund
