/*
 * Ties a text style to the annotation type that uses it, within regeneration. The component gives
 * the type one calculator, whose output is the type's style datum and whose input is the change
 * datum of the style it names. A change of the style so reaches whatever depends on the type,
 * though no value is computed on the way.
 */
#include "TavoModel/MepAnnotationText/TavoAnnotatiaonTextTypeRegenerationComponent.h"

#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCalculatorBase.h"
#include "VynModelBase/TextStyle.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::TavoAnnotatiaonTextTypeRegenerationComponent)

namespace tavo
{
    namespace
    {
        // Passes a change of the text style on to the type's datum, which the texts read.
        class TavoAnnotationTextTypeUpdateByStyleCalculator final : public TavoCalculatorBase
        {
        public:
            using TavoCalculatorBase::TavoCalculatorBase;
            // The style is looked up from the type on each call, so the input follows when another
            // style has been chosen. If the manager, the type or the style is missing, no input is
            // reported.
            void ReportInputDataIds(std::vector<RegenDataId>* ids) const override
            {
                const ruk::TextStyleManager* const pTextStyleManager = ruk::TextStyleManager::Get(GetDocument());
                if (!pTextStyleManager)
                    return void(Warn(L"pTextStyleManager为空"));
                const IMepAnnotationTextType* const pMepAnnotationTextType = TavoAndZundElementConverter::ToMepAnnotationTextType(GetTarget());
                if (!pMepAnnotationTextType)
                    return void(Warn(L"pMepAnnotationTextType为空"));
                const ruk::TextStyle* const pTextStyle = pTextStyleManager->GetTextStyle(pMepAnnotationTextType->GetStyleElementId());
                if (!pTextStyle)
                    return void(Warn(L"pTextStyle为空"));
                ids->push_back(pTextStyle->GetStyleChangeRdId());
            }
            // Nothing to compute: the type stores just the style's id, which stays the same when
            // the style itself is edited. The link between input and output is what counts.
            void Execute() override {}
            std::wstring GetCalculatorName() const override { return L"TavoAnnotationTextTypeUpdateByStyleCalculator"; }
        };
    } // namespace

    void TavoAnnotatiaonTextTypeRegenerationComponent::GetCalculators(ICalculatorCollection* calculators) const
    {
        if (!m_OwnerElement)
            return void(Warn(L"GetOwnerElement()为空"));
        const IMepAnnotationTextType* const pMepAnnotationTextType = TavoAndZundElementConverter::ToMepAnnotationTextType(m_OwnerElement);
        if (!pMepAnnotationTextType)
            return void(Warn(L"pMepAnnotationTextType为空"));
        // The output is the datum that SetStyleElementId marks, so choosing another style and
        // editing the current one reach dependents by the same way.
        calculators->AddCalculator(
            std::make_unique<TavoAnnotationTextTypeUpdateByStyleCalculator>(m_OwnerElement->GetDocument(), pMepAnnotationTextType->GetStyleElementIdRdId()),
            false);
    }
} // namespace tavo
