/*
 * Keeps the text style of the texts on curves and finds or makes the type element that holds it.
 * CreateAndGetMepAnnotationTypeId tries the id remembered for the document, then a search of the
 * category, and creates a type only when both fail. Creation, the loss of a style and an edit of
 * the parameter all set the style through SetStyleElementId, which also marks the regeneration
 * datum that stands for it.
 */
#include "TavoModel/MepAnnotationText/MepAnnotationTextType.h"

#include "TavoModel/MepAnnotationText/TavoAnnotatiaonTextTypeRegenerationComponent.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepElement/PerDocument.h"
#include "TavoModel/MepElement/TypeElement.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "VynModelBase/TextStyle.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepAnnotationTextType)

namespace tavo
{
    namespace
    {
        // Styles in deletedIds are passed over even if they carry the default name. The result is
        // an invalid id when no style is left under that name.
        ElementId FindDefaultStyleId(const IDocument* document, const std::set<ElementId>& deletedIds = {})
        {
            for (const ruk::TextStyle* const style : ruk::TextStyleManager::Get(document)->GetTextStyles())
                if (style->GetStyleName() == ruk::TextStyleManager::DefaultStyleName && !deletedIds.contains(style->GetOwnerElementId()))
                    return style->GetOwnerElementId();
            return {};
        }

        ElementId FindTypeId(const IDocument* document)
        {
            for (const IType* const type : TavoDocumentUtils::GetTypesByCategory(document, TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES))
                if (TavoAndZundElementConverter::ToMepAnnotationTextType(type))
                    return type->GetElementId();
            return {};
        }

        ElementId CreateTypeId(IDocument* document)
        {
            const IMepAnnotationTextType* const pMepType = IMepAnnotationTextType::Create({document, L"文字样式"});
            return pMepType ? pMepType->GetElementId() : Warn(L"pMepType为空");
        }
    } // namespace

    IMepAnnotationTextType* MepAnnotationTextType::Create(const MepAnnotationTextTypeInput& input)
    {
        auto* const type = CreateTypeElement<MepAnnotationTextType>(input.Document, input.Name, TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES);
        if (!type)
            return nullptr;
        // SetStyleElementId marks a datum of m_OwnerElement, and the next line dereferences it, so
        // CreateTypeElement must have set the owner by now.
        type->SetStyleElementId(FindDefaultStyleId(input.Document));
        type->m_OwnerElement->SetElementRegenerationComponent(std::make_unique<TavoAnnotatiaonTextTypeRegenerationComponent>());
        return type;
    }

    ElementId MepAnnotationTextType::CreateAndGetMepAnnotationTypeId(IDocument* document, bool isInTransaction)
    {
        if (!document)
            return Warn(L"pDoc为空");
        // Texts are of the same category: among many of them the type would be found late.
        static PerDocument<ElementId> s_Ids;
        // A reference into the store, so the assignments to id below also fill it for the next
        // call.
        ElementId& id = s_Ids.Get(document);
        // The remembered id is tested on each call, since the type may have been deleted or its
        // creation undone in the meantime. A stale id leads on to the search.
        if (TavoAndZundElementConverter::ToMepAnnotationTextType(document->GetElement(id)))
            return id;
        id = FindTypeId(document);
        if (id.IsValid())
            return id;
        // Inside the caller's transaction no second one is opened. If creation fails, an invalid
        // id is stored, which fails the test above on the next call, so the search is simply
        // repeated.
        if (isInTransaction)
            return id = CreateTypeId(document);
        const OwnerPtr<IUserTransaction> opUserTransaction = IUserTransaction::Create(document, L"创建线上文字标注类型", true);
        if (!opUserTransaction)
            return Warn(L"opUserTransaction为空");
        const ElementId created = CreateTypeId(document);
        if (!created.IsValid())
            return {};
        if (!opUserTransaction->Commit())
            return Warn(L"创建线上文字标注类型事务失败");
        // Stored only after the commit: a failed commit must not leave the id of a type that was
        // never kept.
        return id = created;
    }

    void MepAnnotationTextType::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        if (!deletedIds.contains(m_StyleElementId))
            return;
        ElementId id = FindDefaultStyleId(GetDocument(), deletedIds);
        // Runs to some effect only if the default style is gone too. The first surviving style
        // makes id valid, and later rounds then change nothing: with the default deleted and A and
        // B left, A is taken. If no style survives, the type gets an invalid id.
        for (const ruk::TextStyle* const style : ruk::TextStyleManager::Get(GetDocument())->GetTextStyles())
            if (!id.IsValid() && !deletedIds.contains(style->GetOwnerElementId()))
                id = style->GetOwnerElementId();
        SetStyleElementId(id);
    }

    void MepAnnotationTextType::SetStyleElementId(ElementId id)
    {
        // The result of AssignField isn't looked at, so the datum is marked even when the id is
        // the same as before.
        AssignField(this, m_StyleElementId, id);
        MarkElementRdId(m_OwnerElement, GetStyleElementIdRdId());
    }

    RegenDataId MepAnnotationTextType::GetStyleElementIdRdId() const
    {
        // The kind is created once and shared by all types; the owner's element id tells their
        // data apart.
        static const int s_Kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"StyleElementId", L"MepAnnotationTextType");
        return {m_OwnerElement ? m_OwnerElement->GetElementId() : ElementId(), s_Kind, -1};
    }

    bool MepAnnotationTextType::ChooseStyle(const ElementId& id)
    {
        ruk::TextStyleManager* const pTextStyleManager = ruk::TextStyleManager::Get(GetDocument());
        if (!pTextStyleManager)
            return Warn(L"pTextStyleManager为空");
        // Checked before anything is set, so a refused id leaves the old style in place.
        if (!pTextStyleManager->GetTextStyle(id))
            return RefuseValue(L"文字样式不正确");
        SetStyleElementId(id);
        pTextStyleManager->SetForceUpdateText(true);
        return true;
    }

    const NativeParameterTable<MepAnnotationTextType>& MepAnnotationTextType::GetParameters()
    {
        using Self = MepAnnotationTextType;
        static constexpr NativeParameter<Self> rows[]{{GetParamDef_TavoTextStyleBuiltInParameter, ParameterStorageType::ElementId, ParameterProcessType::Type3,
                                                       true, ReadValue<&Self::GetStyleElementId>, WriteValue<&Self::ChooseStyle>}};
        static constexpr NativeParameterTable<Self> table(rows);
        return table;
    }
} // namespace tavo
