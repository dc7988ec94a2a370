// How one view shows a view of a linked document: whether at all, how faded, and in which styles.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/MepViewGraphicsStyleData.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace zund
{
    // Only pointers to it pass through here, so the declaration is enough; code that calls its
    // methods needs the full class.
    class ILinkModelViewProxy;
}

namespace tavo
{
    // Holds settings at several levels: for the linked view as a whole, by tab, by name for model
    // objects and annotations, by category and by system type. The maps own the style records, so
    // the pointers that the style getters give are borrowed and must not be kept longer than the
    // record.
    class IMepLinkViewWrapper : public IMepGenericElement
    {
    public:
        using StylesByName = zund::NdbMap<std::wstring, zund::OwnerPtr<LinkViewGraphicsStyleData>>;
        using StylesByCategory = zund::NdbMap<zund::UniIdentity, zund::OwnerPtr<MepViewGraphicsStyleData>>;
        using StylesBySystemType = zund::NdbMap<zund::ElementId, zund::OwnerPtr<MepViewGraphicsStyleData>>;

        ZUND_OBJECT(tavo::IMepLinkViewWrapper, IMepGenericElement)
        static IMepLinkViewWrapper* Create(const MepLinkViewWrapperInput& input) { return TavoIModelFactory::GetOrNone().CreateMepLinkViewWrapper(input); }

        virtual void CopyFrom(zund::IDocument* document, const IMepLinkViewWrapper* source) = 0; // its settings, and the styles that are missing here
        // Takes no tab and so speaks for the view as a whole; the overload with a tab further down
        // sets the option of that tab.
        virtual bool SetDisplayOption(MepLinkViewDisplayOption option) = 0;
        virtual MepLinkViewDisplayOption GetDisplayOption() const = 0;
        virtual bool SetVisibility(bool isVisible) = 0;
        virtual bool GetVisibility() const = 0;
        // Depends on the linked view, so give the wrapper its proxy before turning the underlay
        // on.
        virtual bool SetApplyUnderlay(bool isUnderlay) = 0; // false without a linked view
        virtual bool GetApplyUnderlay() const = 0;
        // The type limits the value to 0 to 255, and a larger integer wraps when it is converted:
        // 300 arrives as 44. Check the range before the call.
        virtual bool SetFadeValue(uint8_t value) = 0;
        virtual uint8_t GetFadeValue() const = 0;

        // The linked view, and where it shows.
        virtual zund::ILinkModelViewProxy* GetLinkModelViewProxy() = 0;
        virtual const zund::ILinkModelViewProxy* GetLinkModelViewProxy() const = 0;
        virtual bool IsLinkViewProxyIdInvalid() const = 0;
        virtual bool SetLinkModelViewProxy(const zund::ILinkModelViewProxy* proxy) = 0; // null: none any more
        virtual zund::ElementId GetHostModelViewId() const = 0;
        virtual zund::ElementId GetLinkDocumentElementId() const = 0;

        // By the names of model objects and annotations. A state tells whether there is a fade value of its own.
        virtual uint8_t GetModelObjectFadeState(const std::wstring& name) const = 0;
        // Model objects and annotations have separate methods and maps, so a name has to be used
        // with the methods of its own kind.
        virtual bool SetModelObjectFadeValue(const std::wstring& name, uint8_t value) = 0;
        virtual uint8_t GetAnnotationFadeState(const std::wstring& name) const = 0;
        virtual bool SetAnnotationFadeValue(const std::wstring& name, uint8_t value) = 0;
        virtual void ResetGraphicsStylesAndSetFadeValue(uint8_t value) = 0;
        // Takes the name alone, without saying whether it is a model object's or an annotation's,
        // unlike the two fade states above.
        virtual uint8_t GetFadeState(const std::wstring& name) const = 0;
        virtual bool HasLinkViewGraphicsStyle(const std::wstring& name) const = 0;

        virtual const zund::NdbMap<MepLinkViewTabOption, MepLinkViewDisplayOption>& GetDisplayOptionMap() const = 0;
        virtual MepLinkViewDisplayOption GetDisplayOption(MepLinkViewTabOption tab) const = 0;
        virtual void SetDisplayOption(MepLinkViewTabOption tab, MepLinkViewDisplayOption option) = 0;

        // Those that answer a writable record announce a change. A record that is refused stays with the caller.
        virtual const StylesByName& GetLinkViewGraphicsStyleModelObjectMap() const = 0;
        // Gives the record in place, so what the caller writes changes the wrapper at once. On a
        // wrapper that is not const, the compiler picks this overload even for a mere read; read
        // through a const pointer so that no change is announced.
        virtual LinkViewGraphicsStyleData* GetModelObjectGraphicsStyle(const std::wstring& name) = 0;
        virtual const LinkViewGraphicsStyleData* GetModelObjectGraphicsStyle(const std::wstring& name) const = 0;
        // The rvalue reference moves nothing by itself; ownership passes only when the
        // implementation takes the record. That is how a refused record can stay in the caller's
        // pointer, which would be impossible with a parameter by value.
        virtual bool AddModelObjectGraphicsStyle(const std::wstring& name, zund::OwnerPtr<LinkViewGraphicsStyleData>&& style) = 0;
        virtual const StylesByName& GetLinkViewGraphicsStyleAnnotationMap() const = 0;
        virtual LinkViewGraphicsStyleData* GetAnnotationGraphicsStyle(const std::wstring& name) = 0;
        virtual const LinkViewGraphicsStyleData* GetAnnotationGraphicsStyle(const std::wstring& name) const = 0;
        virtual bool AddAnnotationGraphicsStyle(const std::wstring& name, zund::OwnerPtr<LinkViewGraphicsStyleData>&& style) = 0;
        // Keyed by the category's identity instead of a name, and with another record type than
        // the two maps above, so records cannot be passed between them.
        virtual const StylesByCategory& GetCategoryToMepViewGraphicsStyle() const = 0;
        virtual MepViewGraphicsStyleData* GetCategoryGraphicsStyle(const zund::UniIdentity& category) = 0;
        virtual const MepViewGraphicsStyleData* GetCategoryGraphicsStyle(const zund::UniIdentity& category) const = 0;
        virtual bool AddCategoryGraphicsStyle(const zund::UniIdentity& category, zund::OwnerPtr<MepViewGraphicsStyleData>&& style) = 0;
        // The map owns its records, so pointers from GetCategoryGraphicsStyle must not be used
        // after this.
        virtual bool ClearCategoryGraphicsStyles() = 0;
        virtual const StylesBySystemType& GetSystemTypeToMepViewGraphicsStyle() const = 0;
        virtual MepViewGraphicsStyleData* GetSystemTypeGraphicsStyle(const zund::ElementId& systemTypeId) = 0;
        virtual const MepViewGraphicsStyleData* GetSystemTypeGraphicsStyle(const zund::ElementId& systemTypeId) const = 0;
        virtual bool AddSystemTypeGraphicsStyle(const zund::ElementId& systemTypeId, zund::OwnerPtr<MepViewGraphicsStyleData>&& style) = 0;
        virtual bool ClearSystemTypeGraphicsStyles() = 0;
    };
} // namespace tavo
