/*
 * Brings stored wrappers of older schema versions up to date and implements the larger methods of
 * the wrapper. The upgrade functions are registered by static objects, one for each version from 2
 * to 6, and version 6 also converts values, turning halftone numbers into fade values. The
 * wrapper's methods keep the ids of the proxy, the host view and the link element, report them as
 * parents, and edit or copy the style maps.
 */
#include "TavoModel/LinkView/MepLinkViewWrapper.h"

#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepLinkViewWrapper)

namespace tavo
{
    // --- older documents ---

    namespace
    {
        // Describes a schema step by property names alone, so an added property gets no value
        // here. The names must match the stored ones exactly.
        void Change(NdbClassSchemaChange& change, std::initializer_list<const wchar_t*> deleted, std::initializer_list<const wchar_t*> added)
        {
            for (const wchar_t* const name : deleted)
                change.AddPropertyChange(NdbDeletePropertyChange(name));
            for (const wchar_t* const name : added)
                change.AddPropertyChange(NdbAddPropertyChange(name));
        }

        // The integer part, of which the low eight bits count. Nothing for what is no number or beyond all integers.
        std::optional<uint8_t> ToFadeValue(double halftone)
        {
            constexpr double limit = 9223372036854775808.0; // 2^63
            // Casting a double outside the range of int64_t is undefined, hence the test first;
            // NaN and infinity fail it as well. For example, 60.9 gives 60, 300 gives 44 (300 -
            // 256) and -1.5 gives 255.
            return std::fabs(halftone) < limit ? std::optional(static_cast<uint8_t>(static_cast<int64_t>(halftone))) : std::nullopt;
        }

        // False when the old object lacks the property. One that a later version added without a value gives nothing.
        template <class Value>
        bool GetOldValue(const NdbObjectMemoryModelGroupNode* node, const std::wstring& name, Value& value)
        {
            const auto* const property = node ? node->FindProperty(name) : nullptr;
            // The value stays as the caller initialised it, so callers must start from something
            // that stands for "nothing", such as NaN or an empty map.
            if (property && !property->Value)
                return true;
            // The getter's failure turns into a warning and false, which makes the whole upgrade
            // return false.
            return NdbCustomUpgraderPropertyGetter<Value>::GetPropertyValue(node, name, value) || Warn(L"MepLinkViewWrapper版本5中没有属性" + name + L"?");
        }
        template <class Value>
        bool SetNewValue(NdbObjectMemoryModelGroupNode* node, const std::wstring& name, const Value& value)
        {
            return NdbCustomUpgraderPropertySetter<Value>::SetPropertyValue(node, name, value) ||
                   Warn(L"设置MepLinkViewWrapper版本6中属性" + name + L"的新值失败");
        }

        // Turns a map of names and halftones into a map of names and style objects. An old
        // property without a value leads to an empty new map.
        bool UpgradeStyles(const NdbObjectMemoryModelGroupNode* oldNode, NdbObjectMemoryModelGroupNode* newNode, const wchar_t* oldName, const wchar_t* newName)
        {
            NdbMap<std::wstring, double> halftones;
            if (!GetOldValue(oldNode, oldName, halftones))
                return false;
            IMepLinkViewWrapper::StylesByName styles;
            for (const auto& [name, halftone] : halftones)
            {
                auto style = std::make_unique<LinkViewGraphicsStyleData>();
                // A halftone that cannot be converted still yields an entry, with the fade value a
                // new style starts with.
                style->SetFadeValue(ToFadeValue(halftone).value_or(style->GetFadeValue()));
                styles.emplace(name, std::move(style));
            }
            return SetNewValue(newNode, newName, styles);
        }

        bool MepLinkViewWrapperVersion6Upgrader(const NdbObjectMemoryModelGroupNode* oldNode, NdbObjectMemoryModelGroupNode* newNode)
        {
            // NaN marks "no value": if GetOldValue leaves it untouched, ToFadeValue returns
            // nothing and FadeValue is not written.
            double halftone = std::numeric_limits<double>::quiet_NaN();
            if (!GetOldValue(oldNode, L"HalftoneValue", halftone))
                return false;
            const std::optional<uint8_t> fadeValue = ToFadeValue(halftone);
            // The parts run in this order and the first failure skips the rest. A missing fade
            // value does not count as a failure.
            return (!fadeValue || SetNewValue(newNode, L"FadeValue", *fadeValue)) &&
                   UpgradeStyles(oldNode, newNode, L"ObjectHalftoneMap", L"LinkViewGraphicsStyleModelObjectMap") &&
                   UpgradeStyles(oldNode, newNode, L"AnnotationHalftoneMap", L"LinkViewGraphicsStyleAnnotationMap");
        }

        void NDBUpgradeMepLinkViewWrapperToVersion6(const ClassId&, NdbClassSchemaChange& change)
        {
            // Of the deleted properties, the upgrader reads HalftoneValue, ObjectHalftoneMap and
            // AnnotationHalftoneMap. The contents of the two Mep maps are not carried over.
            Change(change, {L"HalftoneValue", L"ObjectHalftoneMap", L"AnnotationHalftoneMap", L"MepObjectHalftoneMap", L"MepSystemHalftoneMap"},
                   {L"FadeValue", L"LinkViewGraphicsStyleModelObjectMap", L"LinkViewGraphicsStyleAnnotationMap", L"CategoryToMepViewGraphicsStyle",
                    L"SystemTypeToMepViewGraphicsStyle", L"DisplayOptionMap"});
            change.AddCustomizedUpgrader(MepLinkViewWrapperVersion6Upgrader);
        }
        void NDBUpgradeMepLinkViewWrapperToVersion5(const ClassId&, NdbClassSchemaChange& change)
        {
            // Takes out again what version 4 added.
            Change(change, {L"ObjectStyleIdMap", L"AnnotationStyleIdMap"}, {});
        }
        void NDBUpgradeMepLinkViewWrapperToVersion4(const ClassId&, NdbClassSchemaChange& change)
        {
            Change(change, {}, {L"ObjectStyleIdMap", L"AnnotationStyleIdMap"});
        }
        void NDBUpgradeMepLinkViewWrapperToVersion3(const ClassId&, NdbClassSchemaChange& change)
        {
            // The first two maps are read by the version 6 upgrader. In a document older than
            // version 3 they come from this step without a value, which is the case GetOldValue
            // lets pass.
            Change(change, {}, {L"ObjectHalftoneMap", L"AnnotationHalftoneMap", L"MepObjectHalftoneMap", L"MepSystemHalftoneMap", L"Visibility"});
        }
        void NDBUpgradeMepLinkViewWrapperToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            // The old flag is not converted; HalftoneValue starts without a value.
            Change(change, {L"ApplyHalftone"}, {L"HalftoneValue"});
        }

        // These objects do their work by being constructed at program start, so nothing else
        // refers to them. Each ties a version number to the function that lists that version's
        // changes.
        const NdbClassSchemaVersion s_Version6(MepLinkViewWrapper::GetClassId(), 6, NDBUpgradeMepLinkViewWrapperToVersion6);
        const NdbClassSchemaVersion s_Version5(MepLinkViewWrapper::GetClassId(), 5, NDBUpgradeMepLinkViewWrapperToVersion5);
        const NdbClassSchemaVersion s_Version4(MepLinkViewWrapper::GetClassId(), 4, NDBUpgradeMepLinkViewWrapperToVersion4);
        const NdbClassSchemaVersion s_Version3(MepLinkViewWrapper::GetClassId(), 3, NDBUpgradeMepLinkViewWrapperToVersion3);
        const NdbClassSchemaVersion s_Version2(MepLinkViewWrapper::GetClassId(), 2, NDBUpgradeMepLinkViewWrapperToVersion2);
    } // namespace

    // --- the wrapper ---

    IMepLinkViewWrapper* MepLinkViewWrapper::Create(const MepLinkViewWrapperInput& input)
    {
        auto wrapper = std::make_unique<MepLinkViewWrapper>();
        // Kept because the unique_ptr is empty after the move below. The generic element owns the
        // object from then on, and the caller gets a pointer it must not delete.
        MepLinkViewWrapper* const created = wrapper.get();
        created->m_LinkViewProxyId = input.LinkViewProxyId;
        created->m_HostModelViewId = input.HostModelViewId;
        created->m_LinkDocuemntElementId = input.LinkDocumentElementId;
        const IElement* const pGenericElement = IGenericElement::Create(input.Document, std::move(wrapper), GetClassId().GetGuid(),
                                                                        TavoCategoryUniIdentities::BICU_LINK_VIEW_WRAPPER, OrdinaryElement);
        // If no element was created, the raw pointer must not be used any more, so null is
        // returned in its place.
        return pGenericElement ? created : Warn(L"pGenericElement is null");
    }

    void MepLinkViewWrapper::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // The ids are compared with the keys of this map, the one map here that is keyed by
        // element ids. The wrapper itself stays, and only the entries of the deleted system types
        // go.
        std::erase_if(FieldForWrite(this, m_SystemTypeToMepViewGraphicsStyle), [&](const auto& entry) { return deletedIds.contains(entry.first); });
    }

    void MepLinkViewWrapper::ReportParents(IElementParentReporter& reporter) const
    {
        // An id can be invalid, for instance the proxy's after SetLinkModelViewProxy was called
        // with null, and is then not reported.
        for (const ElementId& id : {m_LinkViewProxyId, m_HostModelViewId, m_LinkDocuemntElementId})
            if (id.IsValid())
                reporter.ReportStrong(id);
        // A generic lambda, because the maps differ in key type and hold two different style
        // classes. Null styles and styles without a valid graphics style id are skipped.
        const auto reportStyles = [&](const auto& styles) {
            for (const auto& [key, style] : styles)
                if (style && style->GetGraphicsStyleId().IsValid())
                    reporter.ReportWeak(style->GetGraphicsStyleId());
        };
        reportStyles(m_LinkViewGraphicsStyleModelObjectMap);
        reportStyles(m_LinkViewGraphicsStyleAnnotationMap);
        reportStyles(m_CategoryToMepViewGraphicsStyle);
        reportStyles(m_SystemTypeToMepViewGraphicsStyle);
        // Here the keys are elements too, so they are reported in addition to the styles' ids.
        // Being weak parents, they are matched by the erasing in UpdateForWeakParentDeletion.
        for (const auto& [systemTypeId, style] : m_SystemTypeToMepViewGraphicsStyle)
            if (systemTypeId.IsValid())
                reporter.ReportWeak(systemTypeId);
    }

    ILinkModelViewProxy* MepLinkViewWrapper::FindProxy() const
    {
        // Having no proxy is a normal state and gives null without a warning. With an id, the
        // proxy is looked up anew at each call, as no pointer to it is kept.
        if (!m_LinkViewProxyId.IsValid())
            return nullptr;
        const IDocument* const pDoc = GetDocument();
        return pDoc ? ObjectCast<ILinkModelViewProxy>(pDoc->GetElement(m_LinkViewProxyId)) : Warn(L"pDoc is null");
    }

    bool MepLinkViewWrapper::SetLinkModelViewProxy(const ILinkModelViewProxy* proxy)
    {
        // Null detaches the proxy by storing an invalid id. The host view and link element ids
        // then keep their last values.
        AssignField(this, m_LinkViewProxyId, proxy ? proxy->GetElementId() : ElementId());
        if (!proxy)
            return true;
        m_HostModelViewId = proxy->GetHostModelViewId();
        // A proxy without a link element leaves the former link id in place.
        if (const ILinkDocumentElement* const link = proxy->GetLinkDocumentElement())
            m_LinkDocuemntElementId = link->GetElementId();
        return true;
    }

    bool MepLinkViewWrapper::HasFadeValue(const StylesByName& styles, const std::wstring& name)
    {
        // An entry alone is not enough: the style must also be marked as overridden. An empty name
        // counts as having none.
        const LinkViewGraphicsStyleData* const style = name.empty() ? nullptr : Find(styles, name);
        return style && style->IsFadeValueOverridden();
    }

    bool MepLinkViewWrapper::SetFadeValueOf(StylesByName& styles, const std::wstring& name, uint8_t value)
    {
        if (name.empty())
            return false;
        // The index operator inserts a null pointer for a new name, which is why the style is
        // created right after; otherwise a null entry would stay in the map. The empty name is
        // refused before that, so it adds nothing.
        auto& style = FieldForWrite(this, styles)[name];
        if (!style)
            style = std::make_unique<LinkViewGraphicsStyleData>();
        style->SetFadeValueOverridden(true);
        style->SetFadeValue(value);
        return true;
    }

    // Drops the styles of all four maps, so that the one fade value is left to count. Display
    // options, visibility and the underlay flag stay as they are.
    void MepLinkViewWrapper::ResetGraphicsStylesAndSetFadeValue(uint8_t value)
    {
        Clear(m_LinkViewGraphicsStyleModelObjectMap);
        Clear(m_LinkViewGraphicsStyleAnnotationMap);
        ClearCategoryGraphicsStyles();
        ClearSystemTypeGraphicsStyles();
        SetFadeValue(value);
    }

    template <class Map>
    void MepLinkViewWrapper::AddMissing(Map& styles, const Map& source, IDocument* document)
    {
        // Entries already present win over those of the source. Each style is cloned for the
        // target document, so the two wrappers share no style object; a clone whose key is taken
        // is discarded.
        for (const auto& [key, style] : source)
            if (style)
                Add(styles, key, style->DeepClone(document));
            else
                Warn(L"pStyleData is null");
    }

    // Takes over settings but not identity: the proxy, host view and link element ids stay those
    // of this wrapper. Single values are overwritten, while the style maps are only filled up.
    void MepLinkViewWrapper::CopyFrom(IDocument* document, const IMepLinkViewWrapper* source)
    {
        if (!document)
            return void(Warn(L"pDocument is null"));
        if (!source)
            return void(Warn(L"pMepLinkViewWrapper is null"));
        SetDisplayOption(source->GetDisplayOption());
        // Has no effect while this wrapper has no valid proxy id, so the proxy must be set before
        // copying. A source without a proxy reports false.
        SetApplyUnderlay(source->GetApplyUnderlay());
        SetVisibility(source->GetVisibility());
        SetFadeValue(source->GetFadeValue());
        // Tabs that the source does not mention keep their option.
        for (const auto& [tab, option] : source->GetDisplayOptionMap())
            SetDisplayOption(tab, option);
        AddMissing(m_LinkViewGraphicsStyleModelObjectMap, source->GetLinkViewGraphicsStyleModelObjectMap(), document);
        AddMissing(m_LinkViewGraphicsStyleAnnotationMap, source->GetLinkViewGraphicsStyleAnnotationMap(), document);
        AddMissing(m_CategoryToMepViewGraphicsStyle, source->GetCategoryToMepViewGraphicsStyle(), document);
        AddMissing(m_SystemTypeToMepViewGraphicsStyle, source->GetSystemTypeToMepViewGraphicsStyle(), document);
    }
} // namespace tavo
