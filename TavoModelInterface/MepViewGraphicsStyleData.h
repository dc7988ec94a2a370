// Records of how a view shows the elements of one kind.
#pragma once

#include "TavoModelInterface/CreationInputs.h"

namespace tavo
{
    // One record serves two uses: for a category it is read and written with a display rule, for a
    // system type without one. The overridden flags are in neither tuple, so setting a whole tuple
    // leaves them as they were.
    class MepViewGraphicsStyleData : public zund::NdbObjectSchematic
    {
        // Each property is kept in a member named m_ and the property's name, which the methods
        // below use directly.
        ZUND_PERSISTED(tavo::MepViewGraphicsStyleData, zund::NdbObjectSchematic, "81A63C72-E927-4522-BAD9-45979018CD2A")
        ZUND_PROPERTY(GraphicsStyleDisplayRule, DisplayRule, GraphicsStyleDisplayRule::Default)
        ZUND_PROPERTY(bool, IsVisible, true)
        ZUND_PROPERTY(uint8_t, FadeValue, 0)
        ZUND_PROPERTY(GraphicsStyleDetailLevel, DetailLevel, GraphicsStyleDetailLevel::Default)
        ZUND_PROPERTY(bool, LineWidthOverridden, false)
        ZUND_PROPERTY(bool, LineColorOverridden, false)
        ZUND_PROPERTY(bool, LineTypeOverridden, false)
        ZUND_PROPERTY(bool, FaceColorOverridden, false)
        ZUND_PROPERTY(bool, FacePatternOverridden, false)
        ZUND_PROPERTY(bool, FaceTransparencyOverridden, false)
        ZUND_PROPERTY(ElementId, GraphicsStyleId)

    public:
        MepViewGraphicsStyleData() = default;
        explicit MepViewGraphicsStyleData(const CategoryStyleTuple& value) { SetMepViewGraphicsStyleForCategory(value); }
        // The display rule isn't part of this tuple and stays at its default.
        explicit MepViewGraphicsStyleData(const SystemTypeStyleTuple& value) { SetMepViewGraphicsStyleForSystemType(value); }

        CategoryStyleTuple GetMepViewGraphicsStyleForCategory() const { return {m_DisplayRule, m_IsVisible, m_FadeValue, m_DetailLevel, m_GraphicsStyleId}; }
        void SetMepViewGraphicsStyleForCategory(const CategoryStyleTuple& value)
        {
            // The order must be that of CategoryStyleTuple. Flags and numbers convert into each
            // other, so two swapped members could still compile and land in the wrong place.
            std::tie(m_DisplayRule, m_IsVisible, m_FadeValue, m_DetailLevel, m_GraphicsStyleId) = value;
        }
        SystemTypeStyleTuple GetMepViewGraphicsStyleForSystemType() const { return {m_IsVisible, m_FadeValue, m_DetailLevel, m_GraphicsStyleId}; }
        void SetMepViewGraphicsStyleForSystemType(const SystemTypeStyleTuple& value)
        {
            // Leaves m_DisplayRule alone, so a record that was set for a category before keeps its
            // rule.
            std::tie(m_IsVisible, m_FadeValue, m_DetailLevel, m_GraphicsStyleId) = value;
        }

        GraphicsStyleDisplayRule GetDisplayRule() const { return m_DisplayRule; }
        void SetDisplayRule(GraphicsStyleDisplayRule value) { m_DisplayRule = value; }
        bool GetIsVisible() const { return m_IsVisible; }
        void SetIsVisible(bool value) { m_IsVisible = value; }
        unsigned char GetFadeValue() const { return m_FadeValue; }
        void SetFadeValue(unsigned char value) { m_FadeValue = value; }
        GraphicsStyleDetailLevel GetDetailLevel() const { return m_DetailLevel; }
        void SetDetailLevel(GraphicsStyleDetailLevel value) { m_DetailLevel = value; }
        zund::ElementId GetGraphicsStyleId() const { return m_GraphicsStyleId; }
        void SetGraphicsStyleId(const zund::ElementId& value) { m_GraphicsStyleId = value; }

        // The flags from here on are only notes: setting one neither changes the graphics style
        // nor checks that the style differs.
        bool IsLineWidthOverridden() const { return m_LineWidthOverridden; }
        void MarkLineWidthOverriddenOrNot(bool value) { m_LineWidthOverridden = value; }
        bool IsLineColorOverridden() const { return m_LineColorOverridden; }
        void MarkLineColorOverriddenOrNot(bool value) { m_LineColorOverridden = value; }
        bool IsLineTypeOverridden() const { return m_LineTypeOverridden; }
        void MarkLineTypeOverriddenOrNot(bool value) { m_LineTypeOverridden = value; }
        bool IsFaceColorOverridden() const { return m_FaceColorOverridden; }
        void MarkFaceColorOverriddenOrNot(bool value) { m_FaceColorOverridden = value; }
        bool IsFacePatternOverridden() const { return m_FacePatternOverridden; }
        void MarkFacePatternOverriddenOrNot(bool value) { m_FacePatternOverridden = value; }
        bool IsFaceTransparencyOverridden() const { return m_FaceTransparencyOverridden; }
        void MarkFaceTransparencyOverriddenOrNot(bool value) { m_FaceTransparencyOverridden = value; }
        bool IsNoneOverridden() const
        {
            // Looks at the six flags only. A record that is invisible or has a fade value of 50
            // still counts as not overridden here. A new flag has to be added to this condition
            // too.
            return !m_LineWidthOverridden && !m_LineColorOverridden && !m_LineTypeOverridden && !m_FaceColorOverridden && !m_FacePatternOverridden &&
                   !m_FaceTransparencyOverridden;
        }

        // Copies all members as they are and doesn't use the document: the copy names the same
        // graphics style id, which a caller copying into another document has to replace if the
        // style has another id there.
        zund::OwnerPtr<MepViewGraphicsStyleData> DeepClone(zund::IDocument*) const { return std::make_unique<MepViewGraphicsStyleData>(*this); }
    };

    // Of a linked document's view.
    class LinkViewGraphicsStyleData : public zund::NdbObjectSchematic
    {
        ZUND_PERSISTED(tavo::LinkViewGraphicsStyleData, zund::NdbObjectSchematic, "5F8246B2-61E5-4760-8C10-608D5C916BDB")
        ZUND_PROPERTY(uint8_t, FadeValue, 0)
        ZUND_PROPERTY(bool, FadeValueOverridden, false)
        ZUND_PROPERTY(ElementId, GraphicsStyleId)

    public:
        uint8_t GetFadeValue() const { return m_FadeValue; }
        // Doesn't set the overridden flag; whoever wants the value to count as overridden calls
        // SetFadeValueOverridden as well.
        void SetFadeValue(uint8_t value) { m_FadeValue = value; }
        bool IsFadeValueOverridden() const { return m_FadeValueOverridden; }
        void SetFadeValueOverridden(bool value) { m_FadeValueOverridden = value; }
        zund::ElementId GetGraphicsStyleId() const { return m_GraphicsStyleId; }
        void SetGraphicsStyleId(const zund::ElementId& value) { m_GraphicsStyleId = value; }
        // As above, the style id is copied unchanged and the document isn't used.
        zund::OwnerPtr<LinkViewGraphicsStyleData> DeepClone(zund::IDocument*) const { return std::make_unique<LinkViewGraphicsStyleData>(*this); }
    };
} // namespace tavo
