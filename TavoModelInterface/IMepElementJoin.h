// Connections between an element of the main document and one of a linked document. The linked element is named by the
// proxy that stands for it in the main document, which holds the joins and finds them by either end.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class IMepElementJoin : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IMepElementJoin, IMepGenericElement)
        static IMepElementJoin* Create(const MepElementJoinInput& input) { return TavoIModelFactory::GetOrNone().CreateMepElementJoin(input); }

        virtual zund::ElementId GetOwnerElementId() const = 0;
        virtual zund::ElementId GetFirstElementId() const = 0;
        virtual void SetFirstElementId(const zund::ElementId& id) = 0;
        virtual int32_t GetFirstConnectorId() const = 0;
        virtual void SetFirstConnectorId(int32_t id) = 0;
        virtual zund::ElementId GetSecondElementId() const = 0;
        virtual void SetSecondElementId(const zund::ElementId& id) = 0;
        virtual int32_t GetSecondConnectorId() const = 0;
        virtual void SetSecondConnectorId(int32_t id) = 0;
    };

    // The joins of a document.
    class IMepElementJoinManager : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IMepElementJoinManager, IMepGenericElement)
        static IMepElementJoinManager* Get(zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetMepElementJoinManager(document); }
        static const IMepElementJoinManager* Get(const zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetMepElementJoinManager(document); }

        virtual void Add(const zund::ElementId& joinId) = 0;
        virtual void Delete(const zund::ElementId& joinId) = 0;
        virtual std::set<zund::ElementId> GetMepElementJoinIds(const zund::ElementId& elementId) const = 0;
        // The join between the two ends, in either order; the join that has the end; null when there is none.
        virtual IMepElementJoin* GetMepElementJoin(const zund::ElementId& firstElementId, int32_t firstConnectorId, const zund::ElementId& secondElementId,
                                                   int32_t secondConnectorId) const = 0;
        virtual IMepElementJoin* GetMepElementJoin(const zund::ElementId& elementId, int32_t connectorId) const = 0;
        // What is joined to the end: an invalid id when nothing is.
        virtual std::pair<zund::ElementId, int32_t> GetJoinedElementIdAndConnectorId(const zund::ElementId& elementId, int32_t connectorId) const = 0;
    };

    // Finds the proxies that stand for elements of linked documents.
    class ILinkElementToProxyMap
    {
    public:
        using LinkedElementKey = std::pair<std::wstring, zund::ElementId>; // the linked document's dataset id, and the element's id there

        static ILinkElementToProxyMap* Get() { return TavoIModelFactory::GetOrNone().GetLinkElementToProxyMap(); }
        virtual ~ILinkElementToProxyMap() = default;
        virtual zund::ElementId GetProxy(int32_t mainDocumentId, LinkedElementKey key) const = 0; // invalid when there is none
    };
} // namespace tavo
