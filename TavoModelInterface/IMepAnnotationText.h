// Texts that stand on pipes, ducts, cable trays, conduits and wires in one view and show the code of their system, and the
// types that give texts their style.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    class IMepAnnotationText : public MepExternalData
    {
    public:
        ZUND_OBJECT(tavo::IMepAnnotationText, zund::IExternalData)
        static const zund::UniIdentity& GetImplementationUid();
        static IMepAnnotationText* Create(const MepAnnotationTextInput& input);

        virtual const zund::ElementId& GetStyleElementId() const = 0; // in force: that of the text's type
        virtual RegenDataId GetStyleElementIdRdId() const = 0;
        virtual RegenDataId GetTextStyleChangeRdId() const = 0;
        virtual RegenDataId GetStyleElementIdDeprecateRdId() const = 0;
        virtual zund::ElementId GetStyleElementIdDeprecate() const = 0; // with which the text was made
        virtual void SetWorkPlaneId(zund::ElementId id) = 0;
        virtual zund::ElementId GetWorkPlaneId() const = 0;
        virtual bool SetHostElementId(zund::ElementId id) = 0; // an invalid id frees the text; one that names nothing is refused
        virtual zund::ElementId GetHostElementId() const = 0;
        // Along the host where the point lies beside it, so far to the left of its reading direction; else at the point, along the work plane's X axis.
        virtual void SetTextDirectionAndPosition(const zund::Vector3d& point, double offset) = 0;
        virtual zund::OwnerPtr<zund::IGraphicsElementShape> GetAnnotationTextGrep() const = 0;
        virtual void SetHostElementLocationPositions(const std::vector<zund::Vector3d>& points) = 0;

        // The format, which the platform's rich text holds. Setters answer whether it took the value.
        virtual void GetBorderMargins(double& left, double& top, double& right, double& bottom) const = 0;
        virtual bool SetBorderMargins(double left, double top, double right, double bottom) = 0;
        virtual bool SetTextAreaWidth(double width) = 0;
        virtual double GetTextAreaWidth() const = 0;
        virtual bool SetTextAreaHeight(double height) = 0;
        virtual double GetTextAreaHeight() const = 0;
        virtual zund::Vector3d GetDirection() const = 0;
        virtual bool SetAnchorPosition(const zund::Vector3d& position) = 0;
        virtual zund::Vector3d GetAnchorPosition() const = 0;
        virtual zund::ElementId GetGraphicsStyleId() const = 0;
        virtual bool SetGraphicsStyleId(const zund::ElementId& id) = 0;
        virtual bool SetFontFileName(const std::wstring& name) = 0;
        virtual std::wstring GetFontFileName() const = 0;
        virtual bool SetBigFont(const std::wstring& name) = 0;
        virtual std::wstring GetBigFont() const = 0;
        virtual bool SetCharHeight(double height, std::wstring* error) = 0;
        virtual double GetCharHeight() const = 0;
        virtual bool Bold() = 0;
        virtual bool IsBold() const = 0;
        virtual bool UnBold() = 0;
        virtual bool Italic() = 0;
        virtual bool IsItalic() const = 0;
        virtual bool UnItalic() = 0;
        virtual bool UnderLine() = 0;
        virtual bool IsUnderLine() const = 0;
        virtual bool DeUnderLine() = 0;
        virtual double GetWidthFactor() const = 0;
        virtual bool SetWidthFactor(double factor, std::wstring* error) = 0;
        virtual bool SetLineSpaceScale(double scale) = 0;
        virtual double GetLineSpaceScale() const = 0;
        virtual void SetCharSizeChangeWithViewScale(bool value) = 0;
        virtual bool IsCharSizeChangeWithViewScale() const = 0;
        virtual bool SetCharacterSpacing(double spacing) = 0;
        virtual double GetCharacterSpacing() const = 0;
        virtual bool SetHorizontalAnchorPointType(int32_t type) = 0;
        virtual int32_t GetHorizontalAnchorPointType() const = 0;
        virtual bool SetVerticalAnchorPointType(int32_t type) = 0;
        virtual int32_t GetVerticalAnchorPointType() const = 0;
        virtual bool SetCadStyleString(const std::wstring& content) = 0;
        virtual std::wstring GetCadStyleString() const = 0;
        virtual bool HideBorder() = 0;
        virtual bool ShowBorder() = 0;
        virtual bool SetIsAutoWrap(bool value) = 0;
        virtual bool IsAutoWrap() const = 0;
        virtual bool SetHorizontalAlignmentType(int32_t type) = 0;
        virtual int32_t GetHorizontalAlignmentType() const = 0;
        virtual bool SetVerticalAlignmentType(int32_t type) = 0;
        virtual int32_t GetVerticalAlignmentType() const = 0;
        virtual bool SetIsUpdateLocalTextStyle(bool value) = 0;

        virtual zund::IDocument* GetDocument() const = 0;
        virtual zund::ElementId GetModelViewId() const = 0;
        virtual void SetModelViewId(const zund::ElementId& id) = 0; // the text then lies in that view's work plane
        virtual bool IsMovable() const { return true; }
        virtual bool IsRotatable() const { return true; }
        virtual bool TransformText(const zund::Matrix4d& matrix) { return Transform(matrix); }
        virtual bool SetIsEnableBackgroundFill(bool value) = 0;
        virtual bool IsEnableBackgroundFill() const = 0;
        virtual bool SetBackgroundFillColor(const zund::Color& color) = 0;
        virtual zund::Color GetBackgroundFillColor() const = 0;
        virtual bool SetIsBackgroundFillTransparency(bool value) = 0;
        virtual bool IsBackgroundFillTransparency() const = 0;
        virtual bool SetDirection(const zund::Vector3d& direction) = 0;
        virtual bool SetIsEnableThemeDefaultColor(bool value) = 0;
        virtual std::vector<zund::Vector3d> GetReferencePoints() const { return {}; }
        virtual zund::ElementId GetOwnerElementId() const = 0;
        virtual const zund::UniIdentity& GetOwnerCategoryUid() const = 0;
        virtual const std::wstring& GetOwnerName() const = 0;
    };

    class IMepAnnotationTextType : public IMepGenericElementType
    {
    public:
        ZUND_OBJECT(tavo::IMepAnnotationTextType, IMepGenericElementType)
        static IMepAnnotationTextType* Create(const MepAnnotationTextTypeInput& input);
        // The document's type, made when it has none: within the transaction that is open, or in one of its own. Invalid when that fails.
        static zund::ElementId CreateAndGetMepAnnotationTypeId(zund::IDocument* document, bool isInTransaction);

        virtual zund::ElementId& GetStyleElementIdFW() = 0;
        virtual const zund::ElementId& GetStyleElementId() const = 0;
        virtual void SetStyleElementId(zund::ElementId id) = 0; // all texts of the type follow
        virtual RegenDataId GetStyleElementIdRdId() const = 0;
    };
} // namespace tavo
