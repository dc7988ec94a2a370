// How one model view shows the product's elements: an entry for each category and for each system type. Hangs on the view.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/MepViewGraphicsStyleData.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    // Two separate sets of entries share this interface: those of categories, keyed by
    // UniIdentity, and those of system types, keyed by ElementId. Each set has its own calls to
    // add, read, set, delete and clear entries, and its own tuple for a whole entry. The override
    // marks for lines and faces use one name for both sets, and the type of the key picks the set.
    class IMepViewGraphicsStyle : public MepExternalData
    {
        // The parent named to the macro is zund::IExternalData, while the C++ base is
        // MepExternalData.
        ZUND_OBJECT(tavo::IMepViewGraphicsStyle, zund::IExternalData)
        static zund::OwnerPtr<IMepViewGraphicsStyle> Create() { return TavoIModelFactory::GetOrNone().CreateMepViewGraphicsStyle(); }
        // Gives a raw pointer, unlike the overload without arguments, which hands the caller an
        // OwnerPtr and with it the ownership of the new style.
        static IMepViewGraphicsStyle* Create(const MepViewGraphicsStyleCreationData& input)
        {
            return TavoIModelFactory::GetOrNone().CreateMepViewGraphicsStyle(input);
        }

        // Both maps come back by value, so editing one leaves the style as it was; changes go
        // through the calls below. Fetch a map once before a loop, since each call returns a new
        // one.
        virtual std::map<zund::UniIdentity, MepViewGraphicsStyleData> GetCategoryToMepViewGraphicsStyle() const = 0;
        virtual std::map<zund::ElementId, MepViewGraphicsStyleData> GetSystemTypeToMepViewGraphicsStyle() const = 0;
        // The readers put what they find into value and use the return for success, so check the
        // return before using value.
        virtual bool GetMepViewGraphicsStyleByCategoryUid(const zund::UniIdentity& category, CategoryStyleTuple& value) const = 0;
        virtual bool GetDisplayRuleByCategoryUid(const zund::UniIdentity& category, GraphicsStyleDisplayRule& value) const = 0;
        // Two bools are in play: the return says whether the call succeeded, and value says
        // whether the category is visible. A hidden category is a true return with value false.
        virtual bool GetIsVisibleByCategoryUid(const zund::UniIdentity& category, bool& value) const = 0;
        virtual bool GetFadeValueByCategoryUid(const zund::UniIdentity& category, unsigned char& value) const = 0;
        virtual bool GetGraphicsStyleIdByCategoryUid(const zund::UniIdentity& category, zund::ElementId& value) const = 0;
        virtual bool GetDetailLevelByCategoryUid(const zund::UniIdentity& category, GraphicsStyleDetailLevel& value) const = 0;
        // Passes a whole entry at once; the setters after it each pass one part of it.
        virtual bool SetMepViewGraphicsStyleByCategoryUid(const zund::UniIdentity& category, const CategoryStyleTuple& value) = 0;
        virtual bool SetDisplayRuleByCategoryUid(const zund::UniIdentity& category, GraphicsStyleDisplayRule value) = 0;
        virtual bool SetIsVisibleByCategoryUid(const zund::UniIdentity& category, bool value) = 0;
        // The fade is an unsigned char, 0 to 255. A larger number wraps when it is converted: 256
        // would arrive as 0.
        virtual bool SetFadeValueByCategoryUid(const zund::UniIdentity& category, unsigned char value) = 0;
        virtual bool SetGraphicsStyleIdByCategoryUid(const zund::UniIdentity& category, const zund::ElementId& value) = 0;
        virtual bool SetDetailLevelByCategoryUid(const zund::UniIdentity& category, GraphicsStyleDetailLevel value) = 0;
        // Takes the full tuple, as no call adds an entry from a single part.
        virtual bool AddMepViewGraphicsStyleByCategoryUid(const zund::UniIdentity& category, const CategoryStyleTuple& value) = 0;
        // Has no key, as it is meant for the category entries together; system types have a clear
        // call of their own.
        virtual bool ClearMepViewGraphicsStylesByCategoryUid() = 0;
        virtual bool DeleteMepViewGraphicsStyleByCategoryUid(const zund::UniIdentity& category) = 0;
        // Marks exist for six aspects: width, colour and type of lines, and colour, pattern and
        // transparency of faces. Passing false takes a mark away, so there is no separate call for
        // that.
        virtual bool MarkLineWidthOverriddenOrNot(const zund::ElementId& systemTypeId, bool value) = 0;
        virtual bool MarkLineWidthOverriddenOrNot(const zund::UniIdentity& category, bool value) = 0;
        virtual bool MarkLineColorOverriddenOrNot(const zund::ElementId& systemTypeId, bool value) = 0;
        virtual bool MarkLineColorOverriddenOrNot(const zund::UniIdentity& category, bool value) = 0;
        virtual bool MarkLineTypeOverriddenOrNot(const zund::ElementId& systemTypeId, bool value) = 0;
        virtual bool MarkLineTypeOverriddenOrNot(const zund::UniIdentity& category, bool value) = 0;
        virtual bool MarkFaceColorOverriddenOrNot(const zund::ElementId& systemTypeId, bool value) = 0;
        virtual bool MarkFaceColorOverriddenOrNot(const zund::UniIdentity& category, bool value) = 0;
        virtual bool MarkFacePatternOverriddenOrNot(const zund::ElementId& systemTypeId, bool value) = 0;
        virtual bool MarkFacePatternOverriddenOrNot(const zund::UniIdentity& category, bool value) = 0;
        virtual bool MarkFaceTransparencyOverriddenOrNot(const zund::ElementId& systemTypeId, bool value) = 0;
        virtual bool MarkFaceTransparencyOverriddenOrNot(const zund::UniIdentity& category, bool value) = 0;
        // Here the return is the mark itself. A caller can't tell from false alone whether there
        // is an entry for the key, unlike with the getters that fill a value.
        virtual bool IsLineWidthOverridden(const zund::ElementId& systemTypeId) const = 0;
        virtual bool IsLineWidthOverridden(const zund::UniIdentity& category) const = 0;
        virtual bool IsLineColorOverridden(const zund::ElementId& systemTypeId) const = 0;
        virtual bool IsLineColorOverridden(const zund::UniIdentity& category) const = 0;
        virtual bool IsLineTypeOverridden(const zund::ElementId& systemTypeId) const = 0;
        virtual bool IsLineTypeOverridden(const zund::UniIdentity& category) const = 0;
        virtual bool IsFaceColorOverridden(const zund::ElementId& systemTypeId) const = 0;
        virtual bool IsFaceColorOverridden(const zund::UniIdentity& category) const = 0;
        virtual bool IsFacePatternOverridden(const zund::ElementId& systemTypeId) const = 0;
        virtual bool IsFacePatternOverridden(const zund::UniIdentity& category) const = 0;
        virtual bool IsFaceTransparencyOverridden(const zund::ElementId& systemTypeId) const = 0;
        virtual bool IsFaceTransparencyOverridden(const zund::UniIdentity& category) const = 0;
        // One question in place of the six above; note that true here means that nothing is
        // overridden.
        virtual bool IsNoneOverridden(const zund::ElementId& systemTypeId) const = 0;
        virtual bool IsNoneOverridden(const zund::UniIdentity& category) const = 0;
        virtual bool HasMepViewGraphicsStyleByCategoryUid() const = 0;
        // From here on the calls mirror those for categories, except that system types have no
        // display rule.
        virtual bool GetMepViewGraphicsStyleBySystemTypeId(const zund::ElementId& systemTypeId, SystemTypeStyleTuple& value) const = 0;
        virtual bool GetIsVisibleBySystemTypeId(const zund::ElementId& systemTypeId, bool& value) const = 0;
        virtual bool GetFadeValueBySystemTypeId(const zund::ElementId& systemTypeId, unsigned char& value) const = 0;
        // Key and result are both ElementIds: the system type comes first, and the style's id is
        // written to the second.
        virtual bool GetGraphicsStyleIdBySystemTypeId(const zund::ElementId& systemTypeId, zund::ElementId& value) const = 0;
        virtual bool GetDetailLevelBySystemTypeId(const zund::ElementId& systemTypeId, GraphicsStyleDetailLevel& value) const = 0;
        virtual bool SetMepViewGraphicsStyleBySystemTypeId(const zund::ElementId& systemTypeId, const SystemTypeStyleTuple& value) = 0;
        virtual bool SetIsVisibleBySystemTypeId(const zund::ElementId& systemTypeId, bool value) = 0;
        virtual bool SetFadeValueBySystemTypeId(const zund::ElementId& systemTypeId, unsigned char value) = 0;
        // Both arguments are constant ElementIds, so the compiler accepts them in the wrong order;
        // pass the system type first and the style second.
        virtual bool SetGraphicsStyleIdBySystemTypeId(const zund::ElementId& systemTypeId, const zund::ElementId& value) = 0;
        virtual bool SetDetailLevelBySystemTypeId(const zund::ElementId& systemTypeId, GraphicsStyleDetailLevel value) = 0;
        virtual bool AddMepViewGraphicsStyleBySyetemTypeId(const zund::ElementId& systemTypeId, const SystemTypeStyleTuple& value) = 0;
        virtual bool ClearMepViewGraphicsStylesBySystemTypeId() = 0;
        virtual bool DeleteMepViewGraphicsStyleBySystemTypeId(const zund::ElementId& systemTypeId) = 0;
        // Concerns system types alone; a view style may answer differently for its categories.
        virtual bool HasMepViewGraphicsStyleBySystemTypeId() const = 0;
    };
} // namespace tavo
