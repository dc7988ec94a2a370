/*
 * Offers the frame gap, the frame's visibility and the fit type of an annotation text as
 * parameters of its element. Reading builds a parameter from the fields kept here. Writing goes to
 * the text first and reaches the field only if the text accepts the value, so that the two don't
 * drift apart.
 */
#include "TavoModelInterface/TextParametersCustomizer.h"

#include "TavoModelInterface/AnnotationTextUtil.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundDatabase/NdbDataChange.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::TextParametersCustomizer)

namespace tavo
{
    namespace
    {
        int GetId(const IParameterDefinition* definition)
        {
            return IParameterDefinitionLibrary::GetIdOfUid(definition->GetUid());
        }
        int GetFrameGapId()
        {
            return GetId(GetParamDef_TavoTextFrameGapBuiltInParameter());
        }
        int GetFrameVisibleId()
        {
            return GetId(GetParamDef_TavoTextFrameVisibleBuiltInParameter());
        }
        int GetFitTypeId()
        {
            return GetId(GetParamDef_TavoTextFitTypeBuiltInParameter());
        }
    } // namespace

    // Like the two setters below, this changes the field alone; the text itself is changed in
    // SetNativeParameter.
    void TextParametersCustomizer::SetFrameGap(double gap)
    {
        AssignField(this, m_FrameGap, gap);
    }

    void TextParametersCustomizer::SetFrameVisible(bool value)
    {
        AssignField(this, m_FrameVisible, value);
    }

    void TextParametersCustomizer::SetTextFitType(tavo::TextFitType type)
    {
        AssignField(this, m_TextFitType, type);
    }

    // Appends to the list without clearing it. A further parameter has to be added here and in
    // both methods below, which choose by the same ids.
    void TextParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return void(Warn(L"pParamDefIds为空"));
        definitionIds->insert(definitionIds->end(), {GetFrameVisibleId(), GetFrameGapId(), GetFitTypeId()});
    }

    OwnerPtr<IParameter> TextParametersCustomizer::GetNativeParameter(int definitionId) const
    {
        const auto make = [&](ParameterStorageType storage) {
            return IParameter::CreateParameter(m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr, storage, {.Flag3 = true},
                                               IParameterDefinitionLibrary::GetUidOfId(definitionId), ParameterProcessType::Type3);
        };
        OwnerPtr<IParameter> parameter;
        // The parameter is made inside the condition, so only for the id that matches. If making
        // it fails, no other branch matches either, and the invalid parameter is returned, as for
        // an unknown id.
        if (definitionId == GetFrameGapId() && (parameter = make(ParameterStorageType::Double)))
            parameter->SetValueAsDouble(m_FrameGap);
        else if (definitionId == GetFrameVisibleId() && (parameter = make(ParameterStorageType::Boolean)))
            parameter->SetValueAsBool(m_FrameVisible);
        else if (definitionId == GetFitTypeId() && (parameter = make(ParameterStorageType::Integer)))
            parameter->SetValueAsInt(static_cast<int>(m_TextFitType));
        return parameter ? std::move(parameter) : IParameter::CreateInvalidParameter();
    }

    bool TextParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        IMepAnnotationText* const text = AnnotationTextUtil::GetAnnotationText(m_OwnerElement);
        if (!parameter || !text)
            return Warn(parameter ? L"pAnnotationText为空" : L"pParameter为空");
        const int definitionId = parameter->GetParameterDefinitionId();
        if (definitionId == GetFrameGapId())
        {
            const double gap = parameter->GetValueAsDouble();
            // The one gap serves for all four margins. Only a refusal here fills in the error
            // text.
            if (text->SetBorderMargins(gap, gap, gap, gap))
                return SetFrameGap(gap), true;
            if (error)
                *error = L"文字边框间距不能小于0";
            return false;
        }
        if (definitionId == GetFrameVisibleId())
        {
            const bool isVisible = parameter->GetValueAsBool();
            // The comma expression stores the field only after the text has shown or hidden its
            // border, and yields true whatever the setter does.
            return (isVisible ? text->ShowBorder() : text->HideBorder()) && (SetFrameVisible(isVisible), true);
        }
        if (definitionId != GetFitTypeId())
            return false;
        const auto type = static_cast<tavo::TextFitType>(parameter->GetValueAsInt());
        // The text knows only whether it wraps, so every type but NoWrap turns wrapping on; which
        // of them was chosen is kept in the field alone.
        return text->SetIsAutoWrap(type != tavo::TextFitType::NoWrap) && (SetTextFitType(type), true);
    }
} // namespace tavo
