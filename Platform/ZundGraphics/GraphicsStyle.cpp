/*
 * Makes graphics styles in a document and moves their data records in and out by copying. A caller
 * never gets hold of the record inside a style: reading hands out a clone, and writing copies the
 * state of the given record back. The record itself changes silently, while the setters of the
 * style elements announce a change before they make it.
 */
#include "ZundGraphics/GraphicsStyle.h"

#include "ZundModel/Categories.h"
#include "ZundModel/IDocument.h"

ZUND_REGISTER_CLASS(zund::IGraphicsStyleData)
ZUND_REGISTER_CLASS(zund::IGraphicsStyle)
ZUND_REGISTER_CLASS(zund::GStyleElement)

namespace zund
{
    OwnerPtr<IGraphicsStyleData> IGraphicsStyleData::Create()
    {
        return std::make_unique<IGraphicsStyleData>();
    }

    OwnerPtr<IGraphicsStyleData> IGraphicsStyleData::Clone() const
    {
        return OwnerCast<IGraphicsStyleData>(NdbObjectUtils::Clone(*this));
    }

    // Arguments are matched by position alone, and many neighbours share a type, so two swapped
    // numbers or modes still compile. A new value has to be added at the same place in the
    // declaration, the definition and the calls. Nothing is announced here, since the record does
    // not know whether a style holds it.
    IGraphicsStyleData& IGraphicsStyleData::Reset(const zund::Color& color, double number, const zund::Color& colorB, double number4, const std::wstring& text5,
                                                  const zund::Color& colorC, double number7, const std::wstring& text8, const zund::Color& color9,
                                                  const std::wstring& hatchPatternName, double number11, double number12, const zund::Color& color13,
                                                  const std::wstring& text14, double number15, double number16, LineWidthMode lineWidthMode17,
                                                  LineWidthMode lineWidthMode18, double number19, double number20, double number21,
                                                  SmartColorMode smartColorMode22, SmartColorMode smartColorMode23, SmartColorMode smartColorMode24,
                                                  bool tooltipTextFlag, SmartColorMode smartColorMode26, SmartColorMode smartColorMode27,
                                                  const zund::Color& color28, double number29, const std::wstring& lineTypeName, LineWidthMode lineWidthMode31,
                                                  double number32, SmartColorMode smartColorMode33, const zund::Color& color34, SmartColorMode smartColorMode35,
                                                  const IGraphicsStyleDataValiditySettings*, int viewportSetting, int textColorMode, int frameColorMode,
                                                  int setting40, int setting41, int setting42)
    {
        m_Color = color;
        m_Number = number;
        m_ColorB = colorB;
        m_Number4 = number4;
        m_Text5 = text5;
        m_ColorC = colorC;
        m_Number7 = number7;
        m_Text8 = text8;
        m_Color9 = color9;
        m_HatchPatternName = hatchPatternName;
        m_Number11 = number11;
        m_Number12 = number12;
        m_Color13 = color13;
        m_Text14 = text14;
        m_Number15 = number15;
        m_Number16 = number16;
        m_LineWidthMode17 = lineWidthMode17;
        m_LineWidthMode18 = lineWidthMode18;
        m_Number19 = number19;
        m_Number20 = number20;
        m_Number21 = number21;
        m_SmartColorMode22 = smartColorMode22;
        m_SmartColorMode23 = smartColorMode23;
        m_SmartColorMode24 = smartColorMode24;
        m_TooltipTextFlag = tooltipTextFlag;
        m_SmartColorMode26 = smartColorMode26;
        m_SmartColorMode27 = smartColorMode27;
        m_Color28 = color28;
        m_Number29 = number29;
        m_LineTypeName = lineTypeName;
        m_LineWidthMode31 = lineWidthMode31;
        m_Number32 = number32;
        m_SmartColorMode33 = smartColorMode33;
        m_Color34 = color34;
        m_SmartColorMode35 = smartColorMode35;
        m_ViewportSetting = viewportSetting;
        m_TextColorMode = textColorMode;
        m_FrameColorMode = frameColorMode;
        m_Setting40 = setting40;
        m_Setting41 = setting41;
        m_Setting42 = setting42;
        // Returning the record itself lets a caller go on with the chained setters, or pass the
        // result straight to SetGraphicsStyleData.
        return *this;
    }

    IGraphicsStyle* IGraphicsStyle::Create(IDocument* document, ElementCreationOptions options)
    {
        // Without a document there is nothing that could own the element, so none is made.
        if (!document)
            return nullptr;
        // The document takes over the new element. The pointer returned below is only borrowed,
        // and the caller must not delete it.
        IElement* const element = document->AddElement(std::make_unique<GStyleElement>(), options);
        // This files the element itself under styles. The category the style is meant for is a
        // separate field, which stays at its default until SetCategoryUid is called.
        element->GetBasicInformation()->SetCategoryUid(BuiltInCategoryUniIdentities::BICU_STYLE_ELEMENT);
        return ObjectCast<IGraphicsStyle>(element);
    }

    OwnerPtr<IGraphicsStyleData> IGraphicsStyle::GetGraphicsStyleData() const
    {
        // The caller owns the clone and may change it freely without the style noticing.
        return m_GraphicsStyleData.Clone();
    }

    void IGraphicsStyle::SetGraphicsStyleData(const IGraphicsStyleData& data)
    {
        // The announcement comes before the write, here and in SetCategoryUid. Keep that order in
        // new setters, so that the old state is still in place when the change is announced.
        AnnounceChange();
        // The state is copied into the record the style already holds. The argument stays with the
        // caller, who may go on changing it or use it for another style.
        NdbObjectUtils::CopyState(m_GraphicsStyleData, data);
    }

    void GStyleElement::SetCategoryUid(const UniIdentity& uid)
    {
        AnnounceChange();
        m_CategoryUid = uid;
    }
} // namespace zund
