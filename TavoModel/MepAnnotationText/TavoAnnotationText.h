// A text on a pipe, duct, cable tray, conduit or wire. It is data on the element of a rich text, which holds all of its
// format; what it adds is the host, the view's work plane, and the host's points beside which the text has its place.
#pragma once

#include "TavoModelInterface/IMepAnnotationText.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IDrawingAnnotationText.h"

namespace tavo
{
    class MepAnnotationTextType;

    class MepAnnotationText final : public zund::NdbObjectSchematic, public IMepAnnotationText
    {
        ZUND_PERSISTED(tavo::MepAnnotationText, zund::NdbObjectSchematic, "B491FF3E - 9F60 - 4F55 - B7E5 - C90417B4DACE", IMepAnnotationText)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, WorkPlaneId)
        ZUND_PROPERTY(ElementId, HostElementId)
        ZUND_PROPERTY(ElementId, StyleElementIdDeprecate)
        ZUND_PROPERTY(zund::NdbVector<zund::Vector3d>, HostElementLocationPositions)

        using Text = zund::IDrawingAnnotationText;

        // The rich text's own operation of the same meaning; `missing` is the answer without a rich text.
        template <class Value>
        Value Get(Value (Text::*operation)() const, std::type_identity_t<Value> missing, std::source_location where = std::source_location::current()) const
        {
            const Text* const text = GetInternalText();
            if (!text)
                zund::Warn(L"pInternalText为空", where);
            return text ? (text->*operation)() : missing;
        }
        template <class Result, class... Values>
        auto Set(Result (Text::*operation)(Values...), std::source_location where = std::source_location::current())
        {
            return [this, operation, where](Values... values) -> Result {
                Text* const text = GetInternalText();
                return text ? (text->*operation)(values...) : static_cast<Result>(zund::Warn(L"pInternalText为空", where));
            };
        }

    public:
        MepAnnotationText() = default;
        MepAnnotationText(zund::IElement* owner, const zund::ElementId& styleId) : m_pOwnerElement(owner), m_StyleElementIdDeprecate(styleId) {}
        static IMepAnnotationText* Create(const MepAnnotationTextInput& input); // null, and nothing left in the document, when it fails

        Text* GetInternalText();
        const Text* GetInternalText() const { return const_cast<MepAnnotationText*>(this)->GetInternalText(); }
        void FollowHost();       // to where the text's place along it is now; beside a host that stays, the text stays where it was dragged
        void StandInWorkPlane(); // below or above where it is
        void StandBesideHost();  // along it, as far from it as the view's scale wants
        void FollowScale();      // when it changed; at the same one, a new copy stands as far aside as the original
        void TakeCodeOfSystem(); // of the host's

        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int) const override { return nullptr; }
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
        void UpdateAfterCopy(const zund::ICopyContext& context) override;
        bool IsStrongParentsNeedCopied() const override { return false; }
        bool Transform(const zund::Matrix4d& matrix) override;

        const zund::ElementId& GetStyleElementId() const override;
        RegenDataId GetStyleElementIdRdId() const override;
        RegenDataId GetTextStyleChangeRdId() const override;
        RegenDataId GetTextHostElementMovedRdId() const;
        RegenDataId GetTextContentChangeRdId() const;
        RegenDataId GetStyleElementIdDeprecateRdId() const override;
        zund::ElementId GetStyleElementIdDeprecate() const override { return m_StyleElementIdDeprecate; }
        void SetWorkPlaneId(zund::ElementId id) override { zund::AssignField(this, m_WorkPlaneId, id); }
        zund::ElementId GetWorkPlaneId() const override { return m_WorkPlaneId; }
        bool SetHostElementId(zund::ElementId id) override;
        zund::ElementId GetHostElementId() const override { return m_HostElementId; }
        void SetTextDirectionAndPosition(const zund::Vector3d& point, double offset) override;
        zund::OwnerPtr<zund::IGraphicsElementShape> GetAnnotationTextGrep() const override;
        void SetHostElementLocationPositions(const std::vector<zund::Vector3d>& points) override;

        void GetBorderMargins(double& left, double& top, double& right, double& bottom) const override;
        bool SetBorderMargins(double left, double top, double right, double bottom) override { return Set(&Text::SetBorderMargins)(left, top, right, bottom); }
        bool SetTextAreaWidth(double width) override { return Set(&Text::SetTextAreaWidth)(width); }
        double GetTextAreaWidth() const override { return Get(&Text::GetTextAreaWidth, 1.0); }
        bool SetTextAreaHeight(double height) override { return Set(&Text::SetTextAreaHeight)(height); }
        double GetTextAreaHeight() const override { return Get(&Text::GetTextAreaHeight, 1.0); }
        zund::Vector3d GetDirection() const override { return Get(&Text::GetDirection, {}); }
        bool SetAnchorPosition(const zund::Vector3d& position) override { return Set(&Text::SetAnchorPosition)(position); }
        zund::Vector3d GetAnchorPosition() const override { return Get(&Text::GetAnchorPosition, {}); }
        zund::ElementId GetGraphicsStyleId() const override { return Get(&Text::GetGraphicsStyleId, {}); }
        bool SetGraphicsStyleId(const zund::ElementId& id) override { return Set(&Text::SetGraphicsStyleId)(id); }
        bool SetFontFileName(const std::wstring& name) override { return Set(&Text::SetFontFileName)(name); }
        std::wstring GetFontFileName() const override { return Get(&Text::GetFontFileName, {}); }
        bool SetBigFont(const std::wstring& name) override { return Set(&Text::SetBigFont)(name); }
        std::wstring GetBigFont() const override { return Get(&Text::GetBigFont, {}); }
        bool SetCharHeight(double height, std::wstring* error) override { return Set(&Text::SetCharHeight)(height, error); }
        double GetCharHeight() const override { return Get(&Text::GetCharHeight, 1.0); }
        bool Bold() override { return Set(&Text::Bold)(); }
        bool IsBold() const override { return Get(&Text::IsBold, false); }
        bool UnBold() override { return Set(&Text::UnBold)(); }
        bool Italic() override { return Set(&Text::Italic)(); }
        bool IsItalic() const override { return Get(&Text::IsItalic, false); }
        bool UnItalic() override { return Set(&Text::UnItalic)(); }
        bool UnderLine() override { return Set(&Text::UnderLine)(); }
        bool IsUnderLine() const override { return Get(&Text::IsUnderLine, false); }
        bool DeUnderLine() override { return Set(&Text::DeUnderLine)(); }
        double GetWidthFactor() const override { return Get(&Text::GetWidthFactor, 1.0); }
        bool SetWidthFactor(double factor, std::wstring* error) override { return Set(&Text::SetWidthFactor)(factor, error); }
        bool SetLineSpaceScale(double scale) override { return Set(&Text::SetLineSpaceScale)(scale); }
        double GetLineSpaceScale() const override { return Get(&Text::GetLineSpaceScale, 1.0); }
        void SetCharSizeChangeWithViewScale(bool value) override { Set (&Text::SetCharSizeChangeWithViewScale)(value); }
        bool IsCharSizeChangeWithViewScale() const override { return Get(&Text::IsCharSizeChangeWithViewScale, false); }
        bool SetCharacterSpacing(double spacing) override { return Set(&Text::SetCharacterSpacing)(spacing); }
        double GetCharacterSpacing() const override { return Get(&Text::GetCharacterSpacing, 1.0); }
        bool SetHorizontalAnchorPointType(int32_t type) override { return Set(&Text::SetHorizontalAnchorPointType)(type); }
        int32_t GetHorizontalAnchorPointType() const override { return Get(&Text::GetHorizontalAnchorPointType, 0); }
        bool SetVerticalAnchorPointType(int32_t type) override { return Set(&Text::SetVerticalAnchorPointType)(type); }
        int32_t GetVerticalAnchorPointType() const override { return Get(&Text::GetVerticalAnchorPointType, 0); }
        bool SetCadStyleString(const std::wstring& content) override { return Set(&Text::SetCadStyleString)(content); }
        std::wstring GetCadStyleString() const override { return Get(&Text::GetCadStyleString, {}); }
        bool HideBorder() override { return Set(&Text::HideBorder)(); }
        bool ShowBorder() override { return Set(&Text::ShowBorder)(); }
        bool SetIsAutoWrap(bool value) override { return Set(&Text::SetIsAutoWrap)(value); }
        bool IsAutoWrap() const override { return Get(&Text::IsAutoWrap, false); }
        bool SetHorizontalAlignmentType(int32_t type) override { return Set(&Text::SetHorizontalAlignmentType)(type); }
        int32_t GetHorizontalAlignmentType() const override { return Get(&Text::GetHorizontalAlignmentType, 0); }
        bool SetVerticalAlignmentType(int32_t type) override { return Set(&Text::SetVerticalAlignmentType)(type); }
        int32_t GetVerticalAlignmentType() const override { return Get(&Text::GetVerticalAlignmentType, 0); }
        bool SetIsUpdateLocalTextStyle(bool value) override { return Set(&Text::SetIsUpdateLocalTextStyle)(value); }

        zund::IDocument* GetDocument() const override { return m_pOwnerElement ? m_pOwnerElement->GetDocument() : nullptr; }
        zund::ElementId GetModelViewId() const override { return Get(&Text::GetModelViewId, {}); }
        void SetModelViewId(const zund::ElementId& id) override;
        bool SetIsEnableBackgroundFill(bool value) override { return Set(&Text::SetIsEnableBackgroundFill)(value); }
        bool IsEnableBackgroundFill() const override { return Get(&Text::IsEnableBackgroundFill, false); }
        bool SetBackgroundFillColor(const zund::Color& color) override { return Set(&Text::SetBackgroundFillColor)(color); }
        zund::Color GetBackgroundFillColor() const override { return Get(&Text::GetBackgroundFillColor, {}); }
        bool SetIsBackgroundFillTransparency(bool value) override { return Set(&Text::SetIsBackgroundFillTransparency)(value); }
        bool IsBackgroundFillTransparency() const override { return Get(&Text::IsBackgroundFillTransparency, false); }
        bool SetDirection(const zund::Vector3d& direction) override { return Set(&Text::SetDirection)(direction); }
        bool SetIsEnableThemeDefaultColor(bool value) override { return Set(&Text::SetIsEnableThemeDefaultColor)(value); }
        zund::ElementId GetOwnerElementId() const override { return m_pOwnerElement ? m_pOwnerElement->GetElementId() : zund::ElementId(); }
        const zund::UniIdentity& GetOwnerCategoryUid() const override;
        const std::wstring& GetOwnerName() const override;

    private:
        const MepAnnotationTextType* FindType() const;
        zund::Vector3d ProjectOnWorkPlane(const zund::Vector3d& point) const;

        bool m_IsNew = false;               // until its first regeneration
        zund::ElementId m_ViewIdOfOriginal; // likewise, of a copy
    };
} // namespace tavo
